#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "framework/EventDispatcher.h"
#include "framework/IPushNotification.h"

#include <memory>

class IGameBackendService;
class IPersistencyService;

namespace PushNotificationService {
std::shared_ptr<IPushNotification> GetPlatformService();
}

// Stands in the scene, where the push provider finds it, and passes each new token on.
class PushNotificationServiceListenerBase : public engine::Component {
public:
	void Init(engine::Callback<const std::string &> callback) { m_callback = std::move(callback); }
	void OnTokenReceived(const std::string &token) { m_callback(token); }

private:
	engine::Callback<const std::string &> m_callback;
};

// The listener with the name and the operation that the provider on Android looks for.
class PushNotificationServicePlatformAndroidListener final : public PushNotificationServiceListenerBase {
public:
	void onTokenRefresh(const std::string &refreshedToken) { OnTokenReceived(refreshedToken); }

	static void Describe(engine::Description<PushNotificationServicePlatformAndroidListener> &d);
};

// Keeps the device's push token, and registers each new one with the game backend once that has signed the player in. A
// registration that has failed waits for another token.
class PushNotificationServiceBase : public IPushNotification, public engine::Referable {
public:
	static constexpr const char *KEY__DEVICE_TOKEN = "key_device_token";
	static constexpr const char *KEY__DEVICE_REGISTERED = "key_push_device_registered";

	bool IsRegistered() override;
	// Gives the stored token.
	std::string GetToken() override;
	void Start() override;
	void Destroy() override;

protected:
	// Stores the token and registers it.
	void TakeToken(const std::string &token);

	engine::Ref<engine::SceneObject> m_permissionListenerGo;

private:
	void RegisterTokenWithBackend(const std::string &token);
	void PostToken(const std::string &token);
	void OnSignInEnded(const std::string &event, const EventDispatcher::EventPayload &);

	IPersistencyService *m_db = nullptr;
	IGameBackendService *m_backend = nullptr;
	// It is set while a registration is under way, or waits for the sign-in.
	bool m_isRegisteringDevice = false;
};

// Takes the token from the device's push provider, which needs no permission and no call to register.
class PushNotificationServicePlatformAndroid final : public PushNotificationServiceBase {
public:
	void Register() override {}
	bool HasPermission() override { return true; }
	bool IsAvailable() override;
	// Asks the provider, and takes its token when that is a new one.
	std::string GetToken() override;
	// The store and the backend are looked up at the start, so nothing comes before it.
	void Awake() override {}
	void Start() override;

private:
	void OnTokenReceived(const std::string &token);
};

// Stands for a device that gets no push messages. It holds nothing to set up or to free.
class PushNotificationServiceMock : public IPushNotification {
public:
	void Register() override;
	bool IsRegistered() override { return false; }
	bool IsAvailable() override { return false; }
	bool HasPermission() override { return false; }
	std::string GetToken() override { return {}; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
