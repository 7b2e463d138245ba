// Who takes the device's push token: the game backend, or a mock that forgets it.

#include "sync/backend/PushNotificationGBSModule.h"
#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

using namespace RemoteAdapters;

namespace {

// Tells the game backend the device's token.
class GameSparksPushNotificationRemoteAdapter final : public IPushNotificationRemoteAdapter {
public:
	void RegisterClient(const std::string &pushId, engine::Callback<const std::string &> onSuccess,
						BackendErrorCallback onError) override {
		auto request = RequestOfUser("pushNotificationsRegisterClient",
									 "Failed to register the client for push notifications", onError);
		if (!request)
			return;
		auto read = [onSuccess](const engine::Json &data) {
			return std::bind(onSuccess, data.at("registrationId").get<std::string>());
		};
		request->Set("clientPlatform", GameBackendServiceUtils::GetPlatform())
			.Set("pushID", pushId)
			.Send(Reading("RegisterClient", "Could not register the client for push notifications", onError, read));
	}
};

// Accepts each token and forgets it.
class MockPushNotificationRemoteAdapter final : public IPushNotificationRemoteAdapter {
public:
	void RegisterClient(const std::string &, engine::Callback<const std::string &> onSuccess,
						BackendErrorCallback) override {
		onSuccess("MockRegistrationIdFromClient");
	}
};

} // namespace

std::shared_ptr<IPushNotificationRemoteAdapter>
PushNotificationRemoteAdapterFactory::Create(const std::string &adapterName) {
	return Choose<IPushNotificationRemoteAdapter, GameSparksPushNotificationRemoteAdapter,
				  MockPushNotificationRemoteAdapter>(
		adapterName, "[PushNotificationRemoteAdapterFactory] Using the mock adapter for push notifications.");
}
