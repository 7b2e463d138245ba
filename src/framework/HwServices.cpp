/*
 * Supplies the asset bundle service in a form that has no bundles, so callers run their usual path
 * and find nothing there. Loading requests answer through their callback before they return, and
 * progress is never reported.
 */
#include "framework/HwServices.h"

#include "framework/IAssetBundleService.h"

namespace {

// Ready, with an asset map that lists nothing: everything comes from the built-in resources.
class NoBundles final : public IAssetBundleService {
public:
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	bool IsReady() override { return true; }
	bool IsAssetBundleLoaded(std::string_view) override { return false; }
	bool IsAssetBundled(std::string_view) override { return false; }
	engine::Def<const AssetMapBundle> GetBundleInfoForAsset(std::string_view) override { return nullptr; }
	void LoadAssetBundleAsync(const std::string &name, AssetBundleProgressEvent, AssetBundleLoadedEvent response) override {
		// The null pointer tells the caller that the named bundle did not load.
		response(name, nullptr);
	}
	void LoadAssetBundlesAsync(const std::vector<std::string> &, AssetBundleProgressEvent,
		AssetBundlesLoadedEvent response) override {
		response({}, "");
	}
	void UnloadAssetBundle(std::string_view) override {}
	void UnloadAllAssetBundles() override {}
	engine::Ref<engine::Resource> GetAssetOfKind(std::string_view, std::string_view) override { return nullptr; }
	void GetAssetsOfKindAsync(std::string_view, const std::vector<std::string> &names, AssetBundleProgressEvent,
		engine::Callback<const AssetsByName &, const std::string &> response) override {
		// Asking for no names succeeds with an empty result; any name at all gives the error text.
		response({}, names.empty() ? "" : "requested unknown assets");
	}
};

} // namespace

IAssetBundleService *HwServices::GetAssetBundleService() {
	// Made on the first call and kept until the program ends. Callers share this one object and
	// must not delete it.
	static NoBundles service;
	return &service;
}
