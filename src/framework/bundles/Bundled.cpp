#include "foundation/assets/Bundled.h"

#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundleUtility.h"

namespace Bundled {

bool Exist() {
	return ServiceLocator::Instance().HasService<IAssetBundleService>();
}

bool Has(std::string_view name) {
	return HwServices::GetAssetBundleService()->IsAssetBundled(name);
}

engine::Ref<engine::Resource> Get(std::string_view kind, std::string_view name) {
	return HwServices::GetAssetBundleService()->GetAssetOfKind(kind, name);
}

void GetAsync(std::string_view kind, const std::vector<std::string> &names,
			  engine::Callback<const Assets &, const std::string &> callback) {
	HwServices::GetAssetBundleService()->GetAssetsOfKindAsync(kind, names, {}, std::move(callback));
}

void ClearCache() {
	AssetBundleUtility::ClearCache();
}

} // namespace Bundled
