#include "sync/backend/GameBackend.h"

#include "social/gamebackend/QDSocialGBSModule.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/PersistencyGBSModule.h"
#include "sync/backend/PushNotificationGBSModule.h"

namespace GameBackend {

namespace {

IGameBackendService *s_service = nullptr;

template <class T>
struct Cached {
	std::shared_ptr<T> Get() {
		if (!module && s_service) {
			module = s_service->GetModule<T>();
			isEnabled = true;
		}
		return module;
	}

	std::shared_ptr<T> module;
	bool isEnabled = false;
};

Cached<AuthenticationGBSModule> s_authentication;
Cached<CommonGBSModule> s_common;
Cached<PersistencyGBSModule> s_persistency;
Cached<PushNotificationGBSModule> s_pushNotification;
Cached<QDSocialGBSModule> s_social;

} // namespace

void Init(IGameBackendService *service) {
	if (!s_service)
		s_service = service;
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

std::shared_ptr<QDSocialGBSModule> QDSocialModule() {
	return s_social.Get();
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

bool QDSocialModuleEnabled() {
	return s_social.isEnabled;
}

} // namespace GameBackend
