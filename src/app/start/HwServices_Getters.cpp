/*
 * Gives the game its services by interface type, through ServiceLocator. The getters keep no copy:
 * they ask the locator at each call, so a service that is loaded later is found by the next call.
 * GetAssetBundleService() differs, as it first checks whether the service exists and otherwise
 * hands out NoBundles, whose answers come at once and without any bundle. The raw pointers give
 * the caller no ownership.
 */
#include "framework/HwServices.h"

#include "ads_crm/ads/IAdvertising.h"
#include "ads_crm/crm/ICRMAttributeManagementService.h"
#include "ads_crm/crm/ICRMService.h"
#include "ads_crm/crm/ICRMUserSegmentationService.h"
#include "ads_crm/crm/IMessagingService.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/ICRMServiceForOffer.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/IGameStatsService.h"
#include "analytics/abtests/IABTestService.h"
#include "compliance/data_policy/IGDPRClientService.h"
#include "compliance/identity/IOFACIntegrationService.h"
#include "compliance/identity/IRUVService.h"
#include "compliance/moderation/IPictoloomService.h"
#include "economy/bundles/IBundleService.h"
#include "framework/IAssetBundleService.h"
#include "framework/IPushNotification.h"
#include "framework/ServiceLocator.h"
#include "framework/log/HwStartupLogging.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "framework/user/IUserService.h"
#include "level/ILevelDBService.h"
#include "social/ICloudService.h"
#include "social/IFacebook.h"
#include "social/ISocialModuleFriendService.h"
#include "sync/backend/IGameBackendService.h"

namespace {

// Stands for the bundles' service. It is ready, with an asset map that lists nothing, so everything comes from the
// built-in resources: there is nothing to set up, to unload or to free.
class NoBundles final : public IAssetBundleService {
public:
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

	// True from the start, so code that waits for the bundles before it goes on does not hang.
	bool IsReady() override { return true; }
	// This stays false even after LoadAssetBundleAsync has answered, because that answer carries
	// no bundle.
	bool IsAssetBundleLoaded(std::string_view) override { return false; }
	bool IsAssetBundled(std::string_view) override { return false; }
	engine::Def<const AssetMapBundle> GetBundleInfoForAsset(std::string_view) override { return nullptr; }
	// The answer comes before this method returns, so the caller must have all that its callback
	// uses in place before the call. The progress callback is never called.
	void LoadAssetBundleAsync(const std::string &name, AssetBundleProgressEvent,
							  AssetBundleLoadedEvent response) override {
		// The name is handed back with a null bundle, so the callback has to cope with null.
		response(name, nullptr);
	}
	void LoadAssetBundlesAsync(const std::vector<std::string> &, AssetBundleProgressEvent,
							   AssetBundlesLoadedEvent response) override {
		// The names are not looked at: whatever was asked for, the result is empty and comes at
		// once.
		response({}, "");
	}
	void UnloadAssetBundle(std::string_view) override {}
	void UnloadAllAssetBundles() override {}
	engine::Ref<engine::Resource> GetAssetOfKind(std::string_view, std::string_view) override { return nullptr; }
	void GetAssetsOfKindAsync(std::string_view, const std::vector<std::string> &names, AssetBundleProgressEvent,
							  engine::Callback<const AssetsByName &, const std::string &> response) override {
		// One name or more gets the message, since no asset can be found here; an empty list asks
		// for nothing unknown and gets none. The map of assets is empty in both cases.
		response({}, names.empty() ? "" : "requested unknown assets");
	}
};

} // namespace

namespace HwServices {

// LoadGameServices() does not add this service, yet InitHwAppCallback() hands it to
// HwCloudSaveFix, so it must be in the locator before the game's own batch.
IPersistencyService *GetDB() {
	return ServiceLocator::Instance().GetService<IPersistencyService>();
}

IUserService *GetUserService() {
	return ServiceLocator::Instance().GetService<IUserService>();
}

IAnalyticsService *GetAnalytics() {
	// LoadGameServices() asks for this before it loads its batch, to register it with the
	// advertising adapter. Analytics must therefore be registered earlier.
	return ServiceLocator::Instance().GetService<IAnalyticsService>();
}

IGDPRClientService *GetGDPRService() {
	return ServiceLocator::Instance().GetService<IGDPRClientService>();
}

IABTestService *GetABTestService() {
	return ServiceLocator::Instance().GetService<IABTestService>();
}

IFacebook *GetFacebookAdapter() {
	return ServiceLocator::Instance().GetService<IFacebook>();
}

IAdvertising *GetAds() {
	// The key is the interface, not the class behind it: the adapter is added as IAdvertising and
	// found under that type.
	return ServiceLocator::Instance().GetService<IAdvertising>();
}

IGameBackendService *GetGameBackendService() {
	return ServiceLocator::Instance().GetService<IGameBackendService>();
}

IPushNotification *GetPushNotification() {
	return ServiceLocator::Instance().GetService<IPushNotification>();
}

ICRMService *GetCRMService() {
	return ServiceLocator::Instance().GetService<ICRMService>();
}

IGameStatsService *GetGameStatsService() {
	return ServiceLocator::Instance().GetService<IGameStatsService>();
}

IBundleService *GetBundleService() {
	return ServiceLocator::Instance().GetService<IBundleService>();
}

ITimerService *GetTimerService() {
	return ServiceLocator::Instance().GetService<ITimerService>();
}

ISocialModuleFriendService *GetFriendService() {
	return ServiceLocator::Instance().GetService<ISocialModuleFriendService>();
}

ICloudService *GetCloudService() {
	return ServiceLocator::Instance().GetService<ICloudService>();
}

IStartupLogging *GetStartupLogging() {
	return ServiceLocator::Instance().GetService<IStartupLogging>();
}

IRUVService *GetRUVService() {
	return ServiceLocator::Instance().GetService<IRUVService>();
}

// The lookup is by the general offer interface. The Olvet class is merely what the batch adds
// under it, so another one could take its place without a change here.
ICRMServiceForOffer *GetOlvetCrmServiceForOffer() {
	return ServiceLocator::Instance().GetService<ICRMServiceForOffer>();
}

ICRMOfferManagementService *GetCRMOfferService() {
	return ServiceLocator::Instance().GetService<ICRMOfferManagementService>();
}

ICRMAttributeManagementService *GetCRMAttributeService() {
	return ServiceLocator::Instance().GetService<ICRMAttributeManagementService>();
}

// Templates and texts are asked for before any service runs, and by tests that start none.
IAssetBundleService *GetAssetBundleService() {
	// Made at the first call and kept until the program ends, so the pointer stays valid. Nobody
	// may delete it.
	static NoBundles noBundles;
	ServiceLocator &services = ServiceLocator::Instance();
	// The answer changes once the real service is loaded. A caller that keeps the pointer from
	// before would go on talking to NoBundles, so ask again for each use.
	return services.HasService<IAssetBundleService>() ? services.GetService<IAssetBundleService>() : &noBundles;
}

IMessagingService *GetMessagingService() {
	return ServiceLocator::Instance().GetService<IMessagingService>();
}

// FetchUserSegments() asks for this service again inside its success callback instead of capturing
// the pointer.
ICRMUserSegmentationService *GetCRMUserSegmentationService() {
	return ServiceLocator::Instance().GetService<ICRMUserSegmentationService>();
}

IPictoloomService *GetPictoloomService() {
	return ServiceLocator::Instance().GetService<IPictoloomService>();
}

IOFACIntegrationService *GetOFACService() {
	return ServiceLocator::Instance().GetService<IOFACIntegrationService>();
}

// The batch adds HwLevelDBService under this interface as its last entry, after all other services
// of the game.
ILevelDBService *GetLevelTestToolService() {
	return ServiceLocator::Instance().GetService<ILevelDBService>();
}

} // namespace HwServices
