#pragma once

#include <memory>

class AuthenticationGBSModule;
class CommonGBSModule;
class IGameBackendService;
class PersistencyGBSModule;
class PushNotificationGBSModule;
class QDSocialGBSModule;

// The way to the game backend's modules for those who are no services. Each module is none until the service has it,
// and is kept from then on.
namespace GameBackend {

// Only the first service counts.
void Init(IGameBackendService *service);

std::shared_ptr<AuthenticationGBSModule> AuthenticationModule();
std::shared_ptr<CommonGBSModule> CommonModule();
std::shared_ptr<PersistencyGBSModule> PersistencyModule();
std::shared_ptr<PushNotificationGBSModule> PushNotificationModule();
std::shared_ptr<QDSocialGBSModule> QDSocialModule();

// Whether the service was asked for the module, whatever it has answered.
bool AuthenticationModuleEnabled();
bool CommonModuleEnabled();
bool PersistencyModuleEnabled();
bool PushNotificationModuleEnabled();
bool QDSocialModuleEnabled();

} // namespace GameBackend
