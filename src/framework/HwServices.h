#pragma once

#include <functional>

class IABTestService;
class IAdvertising;
class IAnalyticsService;
class IAssetBundleService;
class IBundleService;
class ICRMAttributeManagementService;
class ICRMOfferManagementService;
class ICRMService;
class ICRMServiceForOffer;
class ICRMUserSegmentationService;
class ICloudService;
class IFacebook;
class IGDPRClientService;
class IGameBackendService;
class IGameStatsService;
class ILevelDBService;
class IMessagingService;
class IOFACIntegrationService;
class IPersistencyService;
class IPictoloomService;
class IPushNotification;
class IRUVService;
class ISocialModuleFriendService;
class IStartupLogging;
class ITimerService;
class IUserService;

// The way to every service of the game. It starts them all, and then gives the game its turn.
namespace HwServices {

// Starts the framework and, once the player has signed in, the game's own services. Then it calls back.
void Init(std::function<bool()> initCallback);
// Tells whether all services run.
bool isReady();

// Each throws HwException 10002 until its service runs.
IPersistencyService *GetDB();
IUserService *GetUserService();
IAnalyticsService *GetAnalytics();
IGDPRClientService *GetGDPRService();
IABTestService *GetABTestService();
IFacebook *GetFacebookAdapter();
IAdvertising *GetAds();
IGameBackendService *GetGameBackendService();
IPushNotification *GetPushNotification();
ICRMService *GetCRMService();
IGameStatsService *GetGameStatsService();
IBundleService *GetBundleService();
ITimerService *GetTimerService();
ISocialModuleFriendService *GetFriendService();
ICloudService *GetCloudService();
IStartupLogging *GetStartupLogging();
IRUVService *GetRUVService();
ICRMServiceForOffer *GetOlvetCrmServiceForOffer();
ICRMOfferManagementService *GetCRMOfferService();
ICRMAttributeManagementService *GetCRMAttributeService();
IAssetBundleService *GetAssetBundleService();
IMessagingService *GetMessagingService();
ICRMUserSegmentationService *GetCRMUserSegmentationService();
IPictoloomService *GetPictoloomService();
IOFACIntegrationService *GetOFACService();
ILevelDBService *GetLevelTestToolService();

} // namespace HwServices
