/*
 * Starts the framework and, once it is up, the game's own services. Init() stores the caller's
 * callback, listens for the framework's completion event, fills the configuration and starts
 * HwApp. The event leads to InitHwAppCallback(), which loads the service batch, runs the launch
 * steps that lean on it, sets the ready flag and calls back. A standard exception thrown while
 * Init() starts things goes to OnStartFailed(), which HwApp also receives as its own failure
 * callback.
 */
#include "framework/HwServices.h"

#include "ads_crm/ads/TobrinvaleAdAdapter.h"
#include "ads_crm/crm/CRMAttributeManagementService.h"
#include "ads_crm/crm/CRMService.h"
#include "ads_crm/crm/CRMUserSegmentationService.h"
#include "ads_crm/crm/MessagingService.h"
#include "ads_crm/offers/CRMOfferManagementService.h"
#include "ads_crm/offers/OlvetCRMServiceForOffer.h"
#include "analytics/GameStatsService.h"
#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/HwABTestUtils.h"
#include "app/Game.h"
#include "app/start/ContextInitializer.h"
#include "app/start/HwServices_GameServer.h"
#include "app/start/HwServices_Wipe.h"
#include "cloud/HwCloudSaveFix.h"
#include "compliance/identity/InstrumentsSDKService.h"
#include "compliance/identity/OFACIntegrationService.h"
#include "compliance/identity/RUVService.h"
#include "compliance/moderation/PictoloomService.h"
#include "economy/bundles/BundleService.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/EventDispatcher.h"
#include "framework/HwApp.h"
#include "framework/HwUtils.h"
#include "framework/PushNotificationService.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundleService.h"
#include "framework/log/HwStartupLogging.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/TimerService.h"
#include "framework/user/IUserService.h"
#include "level/HwLevelDBService.h"
#include "platform/Deployment.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/FacebookAdapterService.h"
#include "social/gamebackend/HwSocialFriendsService.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "sync/backend/GameBackendService.h"

namespace HwServices {

namespace {

// Goes from false to true once in a run, after the services are loaded; nothing here sets it back.
bool s_isReady = false;
// Set in Init() before the listener is added, so it is there when the event arrives. It must not
// be empty, as calling an empty std::function throws.
std::function<bool()> s_initCallback;

// Without its services the game can't go on: the player learns it, instead of waiting for ever.
void OnStartFailed(const std::exception &failure) {
	engine::Log::Exception(failure);
	engine::CrashReporter::RecordException(failure);
	// A start can fail before there is a Game. Then the failure is logged and recorded, but no
	// popup appears.
	if (Game::Instance)
		Game::Instance->ShowFatalFailurePopup();
}

// The instance data that comes with the call is not used; HwABTestUtils does the storing and
// loading itself.
void OnABRegisterSuccess(std::shared_ptr<ABTestInstanceData>) {
	HwABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess();
}

// The code and the message are dropped. A failed registration ends like leaving a test: all stored
// test data goes.
void OnABRegisterFail(int, const std::string &) {
	HwABTestUtils::DeleteAllABTestData();
}

void OnABExitTest(const std::string &, const std::string &) {
	HwABTestUtils::DeleteAllABTestData();
}

// Nothing of the game waits for the end of the tests' start.
void OnABTestBootFlowCompleted() {}

std::shared_ptr<ISocialModuleFriendService> CreateFriendService() {
	// With friends at the game backend the service needs no Nakama session. Otherwise it shares
	// the one that the cloud service gets, so both work on the same sign-in.
	if (Deployment::Get().friends.AreAtGameBackend())
		return std::make_shared<HwSocialFriendsService>();
	return std::make_shared<HwNakamaFriendService>(NakamaSession());
}

void LoadGameServices() {
	// Made ahead of the batch because the analytics provider has to be registered on the concrete
	// adapter before it is loaded as IAdvertising.
	auto advertising = std::make_shared<TobrinvaleAdAdapter>();
	advertising->RegisterProvider(GetAnalytics());
	const IFacebook::Texts readPermissions = {FacebookAdapterService::PUBLIC_PROFILE_PERMISSION,
											  FacebookAdapterService::USER_FRIENDS_PERMISSION};

	// A service may lean on all that stand before it.
	ServiceBatch batch;
	// The type in angle brackets is the key by which a getter finds the service, so it must be the
	// interface that the getter names. Put a new service after those it needs.
	batch.Add<IFacebook>(std::make_shared<FacebookAdapterService>(readPermissions))
		.Add<IAdvertising>(advertising)
		.Add<IGameBackendService>(std::make_shared<GameBackendService>())
		.Add<IPushNotification>(PushNotificationService::GetPlatformService())
		.Add<ICRMService>(std::make_shared<CRMService>())
		.Add<IGameStatsService>(std::make_shared<GameStatsService>())
		.Add<IBundleService>(std::make_shared<BundleService>())
		.Add<ITimerService>(std::make_shared<TimerService>())
		.Add<ISocialModuleFriendService>(CreateFriendService())
		.Add<ICloudService>(std::make_shared<HwNakamaCloudService>(NakamaSession()))
		.Add<IStartupLogging>(std::make_shared<HwStartupLogging>())
		.Add<IRUVService>(std::make_shared<RUVService>())
		.Add<ICRMServiceForOffer>(std::make_shared<OlvetCRMServiceForOffer>())
		.Add<ICRMOfferManagementService>(std::make_shared<CRMOfferManagementService>())
		.Add<ICRMAttributeManagementService>(std::make_shared<CRMAttributeManagementService>())
		.Add<IAssetBundleService>(std::make_shared<AssetBundleService>())
		.Add<IMessagingService>(std::make_shared<MessagingService>())
		.Add<ICRMUserSegmentationService>(std::make_shared<CRMUserSegmentationService>())
		.Add<IPictoloomService>(std::make_shared<PictoloomService>())
		.Add<IInstrumentsSDKService>(std::make_shared<InstrumentsSDKService>())
		.Add<IOFACIntegrationService>(std::make_shared<OFACIntegrationService>())
		.Add<ILevelDBService>(std::make_shared<HwLevelDBService>());
	// The locator learns of the batch here. Getters for these services are of use only after this
	// call.
	ServiceLocator::Instance().LoadServices(batch);
}

void FetchUserSegments() {
	// Both callbacks capture nothing, so they can run after this function has returned without
	// holding on to anything of it.
	GetCRMUserSegmentationService()->FetchUserSegments(
		[] {
			std::string segments;
			// Every segment is followed by a space: "a" and "b" give "a b ", and an empty list
			// gives an empty text.
			for (const std::string &segment : GetCRMUserSegmentationService()->GetUserSegments())
				segments += segment + " ";
			engine::Log::Info("---------------->> FetchUserSegments.SUCCESS!!");
			engine::Log::Info("---------------->> Segments: " + segments);
		},
		[] { engine::Log::Info("---------------->> FetchUserSegments.ERROR!!"); });
}

void InitHwAppCallback(const std::string &, const EventDispatcher::EventPayload &) {
	HwAnalyticsHelper::SendLoadEvent("core_services_init", "1");
	// This must come before the steps below: the bundle, Facebook, segment and messaging getters
	// all ask for services from this batch.
	LoadGameServices();

	HwCloudSaveFix::OnLaunch(GetDB());
	HwABTestUtils::ReadPersistedABTestConfigToContext();
	GetBundleService()->RefreshBundleData();
	GetFacebookAdapter()->Initialize();
	HwUtils::CreateFPSCounter();
	// The user's id is set on the crash reporter only now, so a failure in a step above is
	// recorded before this call has set it.
	engine::CrashReporter::SetUserId(GetUserService()->GetUserID());
	// The fetch's result decides nothing here: the game becomes ready whether it succeeds or
	// fails.
	FetchUserSegments();
	// Set before the callback, so that isReady() is already true for whatever the callback starts.
	s_isReady = true;
	// Stage "1" is sent before the services are loaded and "2" after, so "1" without "2" points to
	// a start that stopped in between.
	HwAnalyticsHelper::SendLoadEvent("additional_services_init", "2");
	// The returned bool is ignored; returning false stops nothing.
	s_initCallback();
	GetMessagingService()->SavePushNotificationContact();
}

} // namespace

void Init(std::function<bool()> initCallback) {
	s_initCallback = std::move(initCallback);
	// The listener is added before HwApp::Init(), or an event raised during that call would be
	// missed.
	EventDispatcher::AddEventListener(CoreAppConsts::EVENT_HWAPP_INIT_COMPLETE, &InitHwAppCallback);
	HwAppConfig config;
	config.HwAppID = BrightmarrowAppConfig::APPLICATION_ID_TARNQUILL;
	config.OnABTestRegisterSuccessCallback = &OnABRegisterSuccess;
	config.OnABTestRegisterFailCallback = &OnABRegisterFail;
	config.OnABTestExitTestCallback = &OnABExitTest;
	config.OnABTestBootFlowCompletedCallback = &OnABTestBootFlowCompleted;
	config.OnDeleteDataFromDeviceCallback = &OnDeleteDataFromDeviceCallback;
	config.OnStartFailedCallback = &OnStartFailed;
	// This catches what the two calls throw directly. Failures that HwApp meets later come through
	// OnStartFailedCallback, and both ways end in the same function.
	try {
		ContextInitializer::Initialize();
		HwApp::Init(config);
	} catch (const std::exception &failure) {
		OnStartFailed(failure);
	}
}

bool isReady() {
	return s_isReady;
}

} // namespace HwServices
