#pragma once

#include "sync/backend/AbstractGameBackendServiceModule.h"

// Registers a device for push messages at the real game backend, or at a mock one.
class IPushNotificationRemoteAdapter {
public:
	virtual ~IPushNotificationRemoteAdapter() = default;
	// A success brings the registration's id.
	virtual void RegisterClient(const std::string &pushId, engine::Callback<const std::string &> onSuccess,
								BackendErrorCallback onError) = 0;
};

namespace PushNotificationRemoteAdapterFactory {
std::shared_ptr<IPushNotificationRemoteAdapter> Create(const std::string &adapterName);
}

// Tells the game backend the push token of a device that is signed in.
class PushNotificationGBSModule final : public AdaptedBackendModule<IPushNotificationRemoteAdapter> {
public:
	PushNotificationGBSModule()
		: AdaptedBackendModule("PushNotification", PushNotificationRemoteAdapterFactory::Create) {}

	void RegisterClient(const std::string &pushId, engine::Callback<const std::string &> onSuccess,
						BackendErrorCallback onError) {
		if (CanAsk(onError))
			adapter->RegisterClient(pushId, onSuccess, onError);
	}
};
