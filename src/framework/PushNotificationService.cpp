/*
 * Brings the device's push token from the provider to the game backend. A token arrives either
 * through the listener object in the scene or when GetToken asks the provider, and both ways lead
 * to TakeToken, which stores it and registers it. If the backend hasn't signed the player in yet,
 * the registration waits for one of the SIGN_IN_EVENTS. m_isRegisteringDevice spans the wait and
 * the request, so that one registration runs at a time. Start has to come before the other calls,
 * since they use the store and the backend without a test.
 */
#include "framework/PushNotificationService.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/PushPlugin.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/PushNotificationGBSModule.h"

#include <algorithm>
#include <array>

namespace Log = engine::Log;

namespace {

// Both outcomes are listened for, so a waiting registration ends whether the sign-in works or not.
constexpr std::array SIGN_IN_EVENTS = {AuthenticationGBSModule::EVENT__AUTH_SUCCESS,
									   AuthenticationGBSModule::EVENT__AUTH_ERROR};
constexpr const char *REGISTERING = "[PushService] Backend authenticate success, registering client...";
// The provider's services are missing, switched off, not genuine or out of reach. Those that want an update still work.
constexpr std::array UNAVAILABLE_STATES = {1, 3, 9, 16};

// Empty when the provider has none, or fails.
std::string FetchToken() {
	// Names the call in progress, so that the one handler below can log which of the two failed.
	const char *step = "checking instantiating";
	try {
		PushPlugin::InstanceId *instance = PushPlugin::GetInstance();
		step = "getting token from";
		return instance ? instance->GetToken() : "";
	} catch (const std::exception &failure) {
		Log::Info(std::string("[PushService] Error occured while ") + step + " FirebaseInstanceId: " + failure.what());
		return "";
	}
}

} // namespace

std::shared_ptr<IPushNotification> PushNotificationService::GetPlatformService() {
	return std::make_shared<PushNotificationServicePlatformAndroid>();
}

// ---- The token's way to the backend ----

void PushNotificationServiceBase::Start() {
	m_db = HwServices::GetDB();
	m_backend = HwServices::GetGameBackendService();
}

void PushNotificationServiceBase::Destroy() {
	// The member is emptied in the same step, because Start takes a listener that is still set for
	// one in the scene and makes no other.
	engine::Destroy(std::exchange(m_permissionListenerGo, nullptr));
}

bool PushNotificationServiceBase::IsRegistered() {
	return m_db->GetBool(KEY__DEVICE_REGISTERED);
}

std::string PushNotificationServiceBase::GetToken() {
	return m_db->GetString(KEY__DEVICE_TOKEN);
}

void PushNotificationServiceBase::TakeToken(const std::string &token) {
	// Storing comes first: a token that arrives during the wait for the sign-in is turned away by
	// the flag below, but OnSignInEnded reads the token afresh and so posts the newer one.
	m_db->SetString(KEY__DEVICE_TOKEN, token, true);
	RegisterTokenWithBackend(token);
}

void PushNotificationServiceBase::RegisterTokenWithBackend(const std::string &token) {
	// The exchange sets the flag and gives its former value, so a call during a running
	// registration stops here. Each way out of a registration has to clear the flag, or later
	// tokens would never be posted.
	if (std::exchange(m_isRegisteringDevice, true))
		return;
	if (m_backend->IsAvailable() && m_backend->IsAuthenticated()) {
		Log::Warning(REGISTERING);
		PostToken(token);
		return;
	}
	Log::Info("[PushService] Waiting for backend authentication");
	for (const char *event : SIGN_IN_EVENTS)
		EventDispatcher::AddEventListener(event, {this, &PushNotificationServiceBase::OnSignInEnded});
}

void PushNotificationServiceBase::OnSignInEnded(const std::string &event, const EventDispatcher::EventPayload &) {
	bool isSignedIn = event == AuthenticationGBSModule::EVENT__AUTH_SUCCESS;
	// Built from the same object and method as the listener that was added, so that the removal
	// can match it. Both events are dropped, whichever came, or the other would stay behind for a
	// later sign-in.
	EventDispatcher::EventDispatchAction listener(this, &PushNotificationServiceBase::OnSignInEnded);
	for (const char *name : SIGN_IN_EVENTS)
		EventDispatcher::RemoveEventListener(name, listener);
	if (isSignedIn) {
		Log::Warning(REGISTERING);
		// GetToken is virtual, so the Android service asks its provider again here. A new token is
		// stored on the way, and the flag, which is still set, keeps that call from starting a
		// second registration.
		PostToken(GetToken());
	} else {
		m_isRegisteringDevice = false;
		Log::Warning("[PushService] Backend failed to authenticate");
	}
}

void PushNotificationServiceBase::PostToken(const std::string &token) {
	auto onSuccess = [this](const std::string &) {
		m_isRegisteringDevice = false;
		m_db->SetBool(KEY__DEVICE_REGISTERED, true, true);
		Log::Info("[PushService] Successfully registered device");
	};
	auto onError = [this](const GameBackendServiceException &failure) {
		m_isRegisteringDevice = false;
		Log::Error(std::string("[PushService] Error while registering device: ") + failure.what());
	};
	// Without the module no request goes out that could answer, so onError is called directly to
	// clear the flag.
	if (std::shared_ptr<PushNotificationGBSModule> module = m_backend->GetModule<PushNotificationGBSModule>())
		module->RegisterClient(token, {engine::Ref(this), onSuccess}, {engine::Ref(this), onError});
	else
		onError(GameBackendServiceException("The game backend has no push module."));
}

// ---- The provider ----

void PushNotificationServicePlatformAndroid::Start() {
	PushNotificationServiceBase::Start();
	if (m_permissionListenerGo) {
		Log::Info("[PushService] Listener is already in scene");
		return;
	}
	// The provider finds the listener by this object name, and calls it by the operation name
	// given in Describe.
	m_permissionListenerGo = engine::SceneObject::Create(PushPlugin::LISTENER_OBJECT);
	m_permissionListenerGo->KeepOverScenes();
	m_permissionListenerGo->Add<PushNotificationServicePlatformAndroidListener>()->Init(
		{this, &PushNotificationServicePlatformAndroid::OnTokenReceived});
}

void PushNotificationServicePlatformAndroid::OnTokenReceived(const std::string &token) {
	Log::Info("[PushService] Received push token");
	TakeToken(token);
}

std::string PushNotificationServicePlatformAndroid::GetToken() {
	// Reading the token can start a registration. With "A" stored, a fetched "B" is stored,
	// registered and returned, while an empty answer or another "A" gives "A" and changes nothing.
	std::string stored = PushNotificationServiceBase::GetToken(), fetched = FetchToken();
	if (fetched.empty() || fetched == stored)
		return stored;
	TakeToken(fetched);
	return fetched;
}

bool PushNotificationServicePlatformAndroid::IsAvailable() {
	try {
		return std::ranges::count(UNAVAILABLE_STATES, PushPlugin::ServicesState()) == 0;
	} catch (const std::exception &failure) {
		Log::Info(std::string("[PushService] Error occured while checking google play services availability: ") +
				  failure.what());
		// A failed check counts as unavailable, so callers needn't handle an exception.
		return false;
	}
}

void PushNotificationServiceMock::Register() {
	Log::Info("[PushService] [Mock] Registering for push notification");
}

void PushNotificationServicePlatformAndroidListener::Describe(
	engine::Description<PushNotificationServicePlatformAndroidListener> &d) {
	d.Operation(PushPlugin::LISTENER_OPERATION, &PushNotificationServicePlatformAndroidListener::onTokenRefresh);
}
REGISTER_COMPONENT(PushNotificationServicePlatformAndroidListener)
