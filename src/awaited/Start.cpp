/*
 * Answers asset bundle questions as if there were no bundles: none is loaded, no asset is bundled,
 * and lookups give null. Loading calls still respond, and do so before they return, so a caller
 * that waits for the response can go on.
 */
#include "awaited/Awaited.h"
#include "framework/bundles/AssetBundleService.h"

AWAITED bool AssetBundleService::IsAssetBundleLoaded(std::string_view) {
	return false;
}
AWAITED bool AssetBundleService::IsAssetBundled(std::string_view) {
	return false;
}
AWAITED engine::Def<const AssetMapBundle> AssetBundleService::GetBundleInfoForAsset(std::string_view) {
	return nullptr;
}
AWAITED void AssetBundleService::LoadAssetBundleAsync(const std::string &bundleName, AssetBundleProgressEvent,
	AssetBundleLoadedEvent response) {
	// The response runs inside this call, so whatever it uses must be set up beforehand. The null
	// means that no bundle came with the name, and the progress event is not raised.
	response(bundleName, nullptr);
}
AWAITED void AssetBundleService::LoadAssetBundlesAsync(const std::vector<std::string> &, AssetBundleProgressEvent,
	AssetBundlesLoadedEvent response) {
	// The collection is empty however many names were asked for, so the response can't expect an
	// entry for each.
	response({}, "");
}
AWAITED void AssetBundleService::UnloadAssetBundle(std::string_view) {}
AWAITED void AssetBundleService::UnloadAllAssetBundles() {}
AWAITED engine::Ref<engine::Resource> AssetBundleService::GetAssetOfKind(std::string_view, std::string_view) {
	return nullptr;
}
AWAITED void AssetBundleService::GetAssetsOfKindAsync(std::string_view, const std::vector<std::string> &,
	AssetBundleProgressEvent, engine::Callback<const AssetsByName &, const std::string &> response) {
	// No requested asset appears in the result, so the response has to look names up and allow for
	// a miss.
	response({}, "");
}
