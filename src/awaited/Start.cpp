#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/ABTestService.h"
#include "analytics/abtests/HwABTestUtils.h"
#include "app/Game.h"
#include "awaited/Awaited.h"
#include "compliance/GDPRClientService.h"
#include "engine/core/Log.h"
#include "framework/CallNextFrame.h"
#include "framework/EventDispatcher.h"
#include "framework/bundles/AssetBundleService.h"

// Nobody signs in yet.
AWAITED void GDPRClientService::Awake() {}
AWAITED void GDPRClientService::Start() {
	CallNextFrame([] { EventDispatcher::DispatchEvent(GDPRClientServiceConsts::EVENT__BOOT_COMPLETE); });
}

AWAITED bool Util::IsEEAUser(const std::optional<std::string> &) {
	return false;
}

AWAITED ABTestService::ABTestService(RegisterSuccessCallback, RegisterErrorCallback, ExitTestCallback,
	ABTestBootFlowCompletedCallback) {}
AWAITED bool ABTestService::ForceToExitCurrentTest() {
	return false;
}
AWAITED void ABTestService::Awake() {}
AWAITED void ABTestService::Start() {
	m_isABTestLoaded = true;
}
AWAITED void ABTestService::Destroy() {}
AWAITED void HwABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess() {}
AWAITED void HwABTestUtils::ReadPersistedABTestConfigToContext() {}
AWAITED void HwABTestUtils::DeleteAllABTestData() {}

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
	response(bundleName, nullptr);
}
AWAITED void AssetBundleService::LoadAssetBundlesAsync(const std::vector<std::string> &, AssetBundleProgressEvent,
	AssetBundlesLoadedEvent response) {
	response({}, "");
}
AWAITED void AssetBundleService::UnloadAssetBundle(std::string_view) {}
AWAITED void AssetBundleService::UnloadAllAssetBundles() {}
AWAITED engine::Ref<engine::Resource> AssetBundleService::GetAssetOfKind(std::string_view, std::string_view) {
	return nullptr;
}
AWAITED void AssetBundleService::GetAssetsOfKindAsync(std::string_view, const std::vector<std::string> &,
	AssetBundleProgressEvent, engine::Callback<const AssetsByName &, const std::string &> response) {
	response({}, "");
}

AWAITED void Game::ShowFatalFailurePopup() {
	engine::Log::Error("The game can't go on.");
}
