#include "sync/backend/GameBackend.h"

#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/PersistencyGBSModule.h"
#include "sync/backend/PushNotificationGBSModule.h"

namespace GameBackend {

namespace {

IGameBackendService *s_service = nullptr;

KeptModule<AuthenticationGBSModule> s_authentication;
KeptModule<CommonGBSModule> s_common;
KeptModule<PersistencyGBSModule> s_persistency;
KeptModule<PushNotificationGBSModule> s_pushNotification;

} // namespace

void Init(IGameBackendService *service) {
	if (!s_service)
		s_service = service;
}

IGameBackendService *Service() {
	return s_service;
}

std::shared_ptr<AuthenticationGBSModule> AuthenticationModule() {
	return s_authentication.Get();
}

std::shared_ptr<CommonGBSModule> CommonModule() {
	return s_common.Get();
}

std::shared_ptr<PersistencyGBSModule> PersistencyModule() {
	return s_persistency.Get();
}

std::shared_ptr<PushNotificationGBSModule> PushNotificationModule() {
	return s_pushNotification.Get();
}

bool AuthenticationModuleEnabled() {
	return s_authentication.isEnabled;
}

bool CommonModuleEnabled() {
	return s_common.isEnabled;
}

bool PersistencyModuleEnabled() {
	return s_persistency.isEnabled;
}

bool PushNotificationModuleEnabled() {
	return s_pushNotification.isEnabled;
}

} // namespace GameBackend
