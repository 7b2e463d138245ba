#pragma once

#include "framework/AbstractService.h"
#include "framework/IAssetBundleService.h"

#include <map>
#include <string>

// Loads bundles with what they depend on, and keeps them for the run.
class AssetBundleService : public AbstractService, public IAssetBundleService {
public:
	bool IsReady() override;
	bool IsAssetBundleLoaded(std::string_view bundleName) override;
	bool IsAssetBundled(std::string_view assetName) override;
	engine::Def<const AssetMapBundle> GetBundleInfoForAsset(std::string_view assetName) override;
	void LoadAssetBundleAsync(const std::string &bundleName, AssetBundleProgressEvent progress,
							  AssetBundleLoadedEvent response) override;
	void LoadAssetBundlesAsync(const std::vector<std::string> &bundleNames, AssetBundleProgressEvent progress,
							   AssetBundlesLoadedEvent response) override;
	void UnloadAssetBundle(std::string_view bundleName) override;
	void UnloadAllAssetBundles() override;
	engine::Ref<engine::Resource> GetAssetOfKind(std::string_view kind, std::string_view assetName) override;
	void GetAssetsOfKindAsync(std::string_view kind, const std::vector<std::string> &assetNames,
							  AssetBundleProgressEvent progress,
							  engine::Callback<const AssetsByName &, const std::string &> response) override;
	// The service is ready once the asset map is, and has nothing of its own to set up or to free.
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

private:
	std::map<std::string, AssetBundleHandle, std::less<>> m_loadedBundleMap;
};
