#include "foundation/assets/TextAsset.h"

#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"

engine::Ref<engine::TextResource> TextAsset::Find(std::string_view assetName, std::string_view builtInName) {
	IAssetBundleService *bundles = HwServices::GetAssetBundleService();
	if (bundles->IsAssetBundled(assetName))
		if (engine::Ref<engine::TextResource> asset = bundles->GetAsset<engine::TextResource>(assetName))
			return asset;
	return engine::Resources::Get<engine::TextResource>(builtInName);
}
