#pragma once

#include "sync/backend/IGameBackendService.h"

class AuthenticationGBSModule;
class CommonGBSModule;
class PersistencyGBSModule;
class PushNotificationGBSModule;
class QDSocialGBSModule;

// The way to the game backend's modules for those who are no services. Each module is none until the service has it,
// and is kept from then on.
namespace GameBackend {

// Only the first service counts.
void Init(IGameBackendService *service);
// A null pointer before Init.
IGameBackendService *Service();

// Asks the service for its module until there is one.
template <class T>
struct KeptModule {
	std::shared_ptr<T> Get() {
		if (!module && Service()) {
			module = Service()->GetModule<T>();
			isEnabled = true;
		}
		return module;
	}

	std::shared_ptr<T> module;
	bool isEnabled = false;
};

std::shared_ptr<AuthenticationGBSModule> AuthenticationModule();
std::shared_ptr<CommonGBSModule> CommonModule();
std::shared_ptr<PersistencyGBSModule> PersistencyModule();
std::shared_ptr<PushNotificationGBSModule> PushNotificationModule();
// social/gamebackend/, whose module this is, defines its two functions.
std::shared_ptr<QDSocialGBSModule> QDSocialModule();

// Whether the service was asked for the module, whatever it has answered.
bool AuthenticationModuleEnabled();
bool CommonModuleEnabled();
bool PersistencyModuleEnabled();
bool PushNotificationModuleEnabled();
bool QDSocialModuleEnabled();

} // namespace GameBackend
