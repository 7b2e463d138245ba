#pragma once

#include "engine/core/Callback.h"
#include "engine/resources/Resources.h"
#include "framework/IService.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class AssetBundle;
struct AssetMapBundle;

// How far the loading of bundles has come.
struct AssetBundleProgressEventData {
	// From 0 to 1.
	float progress = 0;
	uint64_t bytes = 0;
	std::string bundleName;
	int numCachedRemaining = 0;
};

using AssetBundleHandle = std::shared_ptr<AssetBundle>;
using AssetBundleProgressEvent = engine::Callback<const AssetBundleProgressEventData &>;
// Takes the bundle's name, and the bundle, or none when loading it failed.
using AssetBundleLoadedEvent = engine::Callback<const std::string &, AssetBundleHandle>;
// Takes the loaded bundles by their names, and what went wrong, which is empty when nothing did.
using AssetBundlesLoadedEvent =
	engine::Callback<const std::unordered_map<std::string, AssetBundleHandle> &, const std::string &>;
using AssetsByName = std::unordered_map<std::string, engine::Ref<engine::Resource>>;

// Content by name: which bundle holds it, loading bundles, and taking things out of loaded ones. A bundle stays loaded
// once it is.
class IAssetBundleService : public virtual IService {
public:
	virtual bool IsReady() = 0;
	virtual bool IsAssetBundleLoaded(std::string_view bundleName) = 0;
	virtual bool IsAssetBundled(std::string_view assetName) = 0;
	virtual engine::Def<const AssetMapBundle> GetBundleInfoForAsset(std::string_view assetName) = 0;
	// Answers inside the call when everything is loaded already.
	virtual void LoadAssetBundleAsync(const std::string &bundleName, AssetBundleProgressEvent progress,
									  AssetBundleLoadedEvent response) = 0;
	virtual void LoadAssetBundlesAsync(const std::vector<std::string> &bundleNames, AssetBundleProgressEvent progress,
									   AssetBundlesLoadedEvent response) = 0;
	virtual void UnloadAssetBundle(std::string_view bundleName) = 0;
	virtual void UnloadAllAssetBundles() = 0;

	// These two do the work of the functions below. They name the resource's kind, such as "template" or "text".
	virtual engine::Ref<engine::Resource> GetAssetOfKind(std::string_view kind, std::string_view assetName) = 0;
	virtual void GetAssetsOfKindAsync(std::string_view kind, const std::vector<std::string> &assetNames,
									  AssetBundleProgressEvent progress,
									  engine::Callback<const AssetsByName &, const std::string &> response) = 0;

	// Gives none unless the asset's bundle is loaded.
	template <class T>
	engine::Ref<T> GetAsset(std::string_view assetName) {
		return GetAssetOfKind(T::KIND, assetName).template As<T>();
	}
	template <class T>
	std::unordered_map<std::string, engine::Ref<T>> GetAssets(const std::vector<std::string> &assetNames) {
		std::unordered_map<std::string, engine::Ref<T>> assets;
		for (const std::string &name : assetNames)
			assets[name] = GetAsset<T>(name);
		return assets;
	}
	template <class T>
	void GetAssetAsync(const std::string &assetName, AssetBundleProgressEvent progress,
					   engine::Callback<const std::string &, engine::Ref<T>> response) {
		GetAssetsOfKindAsync(T::KIND, {assetName}, progress,
							 [assetName, response](const AssetsByName &assets, const std::string &error) {
								 auto found = assets.find(assetName);
								 bool good = error.empty() && found != assets.end();
								 response(assetName, good ? found->second.template As<T>() : engine::Ref<T>());
							 });
	}
	template <class T>
	void GetAssetsAsync(
		const std::vector<std::string> &assetNames, AssetBundleProgressEvent progress,
		engine::Callback<const std::unordered_map<std::string, engine::Ref<T>> &, const std::string &> response) {
		GetAssetsOfKindAsync(T::KIND, assetNames, progress,
							 [response](const AssetsByName &assets, const std::string &error) {
								 std::unordered_map<std::string, engine::Ref<T>> typed;
								 for (auto &[name, asset] : assets)
									 typed[name] = asset.template As<T>();
								 response(typed, error);
							 });
	}
};
