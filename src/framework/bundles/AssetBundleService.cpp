/*
 * Answers requests for bundles and for the assets inside them, and holds the loaded bundles by
 * name in m_loadedBundleMap. Requests for assets are turned into bundle names through the asset
 * map, bundle names are widened by their dependencies, and what isn't held yet goes to the
 * downloader factory. Its answer fills the map before the caller's response runs, so a response
 * can take assets out at once. Failures are gathered into one error text that goes along with
 * whatever did load.
 */
#include "framework/bundles/AssetBundleService.h"

#include "engine/log/CrashReporter.h"
#include "framework/bundles/AssetBundle.h"
#include "framework/bundles/AssetBundleDownloader.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"

#include <algorithm>

using AssetBundleUtility::LogError;
using BundlesByName = std::unordered_map<std::string, AssetBundleHandle>;

namespace {

constexpr const char *UNKNOWN_BUNDLES = "requested unknown bundles";
constexpr const char *UNKNOWN_ASSETS = "requested unknown assets";

// Joins the reasons with commas, as in "requested unknown bundles, requested unknown assets".
void AddError(std::string &error, const char *text) {
	error += error.empty() ? text : std::string(", ") + text;
}

// A name keeps its first place, which keeps dependencies ahead of the bundles that need them.
void AddOnce(std::vector<std::string> &names, const std::string &name) {
	if (std::find(names.begin(), names.end(), name) == names.end())
		names.push_back(name);
}

engine::Ref<engine::Resource> LoadAssetFromAssetBundle(std::string_view kind, std::string_view assetName,
													   const AssetBundleHandle &bundle) {
	// A bundle that failed to load was reported by its download, so only an asset missing from a
	// loaded one is logged here.
	if (!bundle)
		return nullptr;
	engine::Ref<engine::Resource> asset = bundle->Get(kind, assetName);
	if (!asset)
		LogError("Asset bundle=" + bundle->Name() +
				 " appears to have loaded correctly but it failed to load asset=" + std::string(assetName));
	return asset;
}

} // namespace

bool AssetBundleService::IsReady() {
	return AssetMap::IsLoaded();
}

bool AssetBundleService::IsAssetBundleLoaded(std::string_view bundleName) {
	return m_loadedBundleMap.contains(bundleName);
}

bool AssetBundleService::IsAssetBundled(std::string_view assetName) {
	return bool(AssetMap::TryGetBundleInfoForAsset(assetName));
}

engine::Def<const AssetMapBundle> AssetBundleService::GetBundleInfoForAsset(std::string_view assetName) {
	return AssetMap::TryGetBundleInfoForAsset(assetName);
}

void AssetBundleService::LoadAssetBundleAsync(const std::string &bundleName, AssetBundleProgressEvent progress,
											  AssetBundleLoadedEvent response) {
	LoadAssetBundlesAsync({bundleName}, progress,
						  [bundleName, response](const BundlesByName &bundles, const std::string &error) {
							  auto found = bundles.find(bundleName);
							  // Any error withholds the bundle, even when it arrived and only a
							  // dependency failed. It stays in m_loadedBundleMap all the same. A
							  // name without an entry in the result gives none too.
							  response(bundleName, error.empty() && found != bundles.end() ? found->second : nullptr);
						  });
}

void AssetBundleService::LoadAssetBundlesAsync(const std::vector<std::string> &bundleNames,
											   AssetBundleProgressEvent progress, AssetBundlesLoadedEvent response) {
	// What a bundle needs comes before it.
	std::vector<std::string> names;
	for (const std::string &name : bundleNames) {
		engine::Def<const AssetMapBundle> bundle = AssetMap::TryGetBundleInfo(name);
		if (!bundle)
			continue;
		// With "a" needing "x" and "y", and "b" needing "y", a request for "a" and "b" gives x, y,
		// a, b. Only the row's own deps are added, so a row has to list everything that its bundle
		// needs.
		for (const std::string &needed : bundle->deps)
			AddOnce(names, needed);
		AddOnce(names, name);
	}

	bool didAnyFail = false;
	BundlesByName result;
	std::vector<engine::Def<const AssetMapBundle>> toLoad;
	for (const std::string &name : names) {
		if (auto loaded = m_loadedBundleMap.find(name); loaded != m_loadedBundleMap.end()) {
			result[name] = loaded->second;
		} else if (engine::Def<const AssetMapBundle> bundle = AssetMap::TryGetBundleInfo(name)) {
			toLoad.push_back(bundle);
		} else {
			LogError("Requested unknown asset bundle: " + name);
			didAnyFail = true;
		}
	}
	// With nothing to fetch, the response runs before this method returns. Callers must be ready
	// for an answer both now and later.
	if (toLoad.empty()) {
		response(result, didAnyFail ? UNKNOWN_BUNDLES : "");
		return;
	}
	// The callback uses this service, which therefore has to outlive the request.
	AssetBundleDownloaderFactory::RequestAssetBundles(
		std::move(toLoad), progress,
		[this, result, didAnyFail, response](const BundlesByName &loaded, const std::string &downloadError) {
			// Starts with the bundles held when the request was made. Their handles were captured,
			// so they are handed over even if they were unloaded in the meantime.
			BundlesByName all = result;
			std::string error = downloadError;
			if (didAnyFail)
				AddError(error, UNKNOWN_BUNDLES);
			for (const auto &[name, bundle] : loaded) {
				// Failed bundles come with an empty handle. Keeping them out of the map lets
				// IsAssetBundleLoaded go by the name alone.
				if (!bundle)
					continue;
				// Requests that share a download each get here, and only the first one logs it.
				if (!m_loadedBundleMap.contains(name))
					engine::CrashReporter::Log("Loaded asset bundle: " + name);
				all[name] = m_loadedBundleMap[name] = bundle;
			}
			response(all, error);
		});
}

void AssetBundleService::UnloadAssetBundle(std::string_view bundleName) {
	auto found = m_loadedBundleMap.find(bundleName);
	// Only the service's own handle goes. Whoever else holds the bundle keeps it.
	if (found != m_loadedBundleMap.end())
		m_loadedBundleMap.erase(found);
}

void AssetBundleService::UnloadAllAssetBundles() {
	m_loadedBundleMap.clear();
}

engine::Ref<engine::Resource> AssetBundleService::GetAssetOfKind(std::string_view kind, std::string_view assetName) {
	// Never starts a download: the asset's bundle has to be loaded beforehand, or the result is
	// none.
	engine::Def<const AssetMapBundle> bundle = AssetMap::TryGetBundleInfoForAsset(assetName);
	if (!bundle) {
		LogError("Asset not found in the asset map: " + std::string(assetName));
		return nullptr;
	}
	auto loaded = m_loadedBundleMap.find(bundle->name);
	if (loaded == m_loadedBundleMap.end()) {
		LogError("Tried to load asset=" + std::string(assetName) + " before loading bundle=" + bundle->name);
		return nullptr;
	}
	return LoadAssetFromAssetBundle(kind, assetName, loaded->second);
}

void AssetBundleService::GetAssetsOfKindAsync(std::string_view kind, const std::vector<std::string> &assetNames,
											  AssetBundleProgressEvent progress,
											  engine::Callback<const AssetsByName &, const std::string &> response) {
	bool didAnyFail = false;
	// Remembers which bundle each asset is in, so that the callback needn't ask the asset map,
	// which may have been replaced by then.
	std::vector<std::pair<std::string, std::string>> bundleOfAsset;
	std::vector<std::string> bundleNames;
	for (const std::string &name : assetNames) {
		if (engine::Def<const AssetMapBundle> bundle = AssetMap::TryGetBundleInfoForAsset(name)) {
			bundleOfAsset.emplace_back(name, bundle->name);
			AddOnce(bundleNames, bundle->name);
		} else {
			LogError("Asset not found in the asset map: " + name);
			didAnyFail = true;
		}
	}
	// The kind is copied into a string, because the text behind the view may be gone when the
	// callback runs.
	LoadAssetBundlesAsync(bundleNames, progress,
						  [kind = std::string(kind), didAnyFail, bundleOfAsset,
						   response](const BundlesByName &bundles, const std::string &bundleError) {
							  std::string error = bundleError;
							  if (didAnyFail)
								  AddError(error, UNKNOWN_ASSETS);
							  AssetsByName assets;
							  // An asset whose bundle failed gets an entry with none, while one
							  // that the asset map doesn't know gets no entry.
							  for (const auto &[asset, bundle] : bundleOfAsset) {
								  auto loaded = bundles.find(bundle);
								  assets[asset] = loaded == bundles.end()
													  ? nullptr
													  : LoadAssetFromAssetBundle(kind, asset, loaded->second);
							  }
							  response(assets, error);
						  });
}
