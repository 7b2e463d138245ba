// How the device signs in: at the game backend, or at a mock that lets everybody in.

#include "framework/store/IPersistencyService.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

using namespace GameBackendServiceConsts;
using BackendClient::LogEventRequest;
using BackendClient::Response;
namespace Utils = GameBackendServiceUtils;

namespace {

constexpr auto Log = GameBackendService::Log;

// The sign-in by the id that the game has made for this device.
class ModifiedDeviceAuthentication final : public BackendClient::DeviceAuthenticationRequest {
public:
	void SetDeviceId(std::string deviceId) { m_deviceId = std::move(deviceId); }
};

// A device's id alone signs its player in, so the log gets only its beginning.
std::string Shortened(const std::string &deviceId) {
	// An id such as "abcdef12" is logged as "abcd...". An empty one gives just the dots, since
	// substr from 0 doesn't throw.
	return deviceId.substr(0, 4) + "...";
}

// The player stays who they were at the first start, whatever the device reports later. Empty leaves it to the client.
std::string ChooseDeviceId() {
	std::string current = BackendClient::DeviceId();
	if (std::optional<std::string> stored = Utils::GetStoredDeviceID()) {
		if (*stored != current) {
			Log("Device ID seems to be changed for some reason, but will still use the stored one for the "
				"DeviceAuthenticationRequest");
			Log("Stored device ID: " + Shortened(*stored) + " | current device ID: " + Shortened(current));
		}
		return *stored;
	}
	Log("Device ID is not stored locally, will try to save it now");
	// Nothing is stored here, so the next sign-in looks for an id again.
	if (current.empty()) {
		Log("Current device ID is null, which is weird. Won't save it like this");
		return "";
	}
	IPersistencyService *store = Utils::GetLocalDBProvider();
	// The current id is given out only once it has been handed to the store. Without a store the
	// request keeps the client's own choice.
	if (!store) {
		Log("Can't save the device ID because the DB instance is null");
		return "";
	}
	store->SetString(DB__DEVICE_ID, current, true);
	Log("Saved the device ID");
	return current;
}

// The id that was stored first stays. A different one from a later reply is logged but doesn't
// replace it, although m_playerId already holds the new one.
void RememberPlayerId(IPersistencyService &store, const std::string &playerId) {
	if (std::optional<std::string> stored = Utils::GetGameSparksDeviceAuthPlayerID()) {
		Log("Stored GameSparks Player ID is: " + *stored);
		if (*stored != playerId) {
			Log("GameSparks Player ID found in the response is: " + playerId);
			Log("Stored GameSparks Player ID is different from the one found in the response. This is not normal.");
		}
		return;
	}
	Log("Saving GameSparks Player ID to the local database. Player ID is: " + playerId);
	// Caught here, so that the log tells of a failed save. The caller's handler would report it as
	// an id that could not be read.
	try {
		store.SetString(DB__PLAYER_ID, playerId, true);
	} catch (const std::exception &failure) {
		Log(std::string("Could not save GameSparks Player ID to the local database. Error details: ") + failure.what());
	}
}

// A reply without the member counts as a new player, and so does one where it is null or of
// another type, because reading that throws.
bool IsNewPlayer(const Response &response) {
	try {
		return response.Json().value("newPlayer", true);
	} catch (const std::exception &failure) {
		Log(std::string("Could not read GameSparks newPlayer from the response. Error details: ") + failure.what());
		return true;
	}
}

// The flag is written only after a reply without errors. After a failure it stays unset, and the
// next sign-in sends the mapping again.
void OnUserMapped(IPersistencyService *store, const Response &response) {
	if (response.HasErrors())
		return Log("Failed to map Tarnquill User ID with the GameSparks ID due to an error from the backend. Error "
				   "details: " +
				   response.Errors());
	Log("Successfully mapped Tarnquill User ID with the GameSparks ID. Response: " + response.JSONString());
	if (store)
		store->SetBool(DB__MAPPING_SUCCEEDED, true, true);
	else
		Log("DB is not ready; so cannot save the mapping status.");
}

// Tells the backend who its player is to the makers, at every sign-in until that has worked once.
void MapUser(IPersistencyService *store, bool isNewPlayer) {
	// Without a store the flag can't be read, so the mapping is sent even if it has worked before.
	if (store && store->GetBool(DB__MAPPING_SUCCEEDED))
		return Log("GameSparks Player is already mapped with Tarnquill User");
	Log(store ? "GameSparks Player is not mapped with Tarnquill User yet. This will be done now (for the first and "
				"only time)."
			  : "Could not verify whether GameSparls Player is mapped with Tarnquill user or not; so will do the "
				"mapping just to be sure.");
	std::optional<std::string> user = Utils::GetTarnquillUserID();
	if (!user)
		return Log("Failed to map Tarnquill User ID with the GameSparks ID. Will try next time.");
	// The reply's handler holds the bare store pointer, so the store must live until the reply has
	// come. The flag for a new user travels as the text "True" or "False", not as a boolean.
	LogEventRequest("mapUserWithTarnquill")
		.Set("tarnquillUserID", *user)
		.Set("newUser", isNewPlayer ? "True" : "False")
		.Send([store](const Response &response) { OnUserMapped(store, response); });
}

// Signs the device in at the game backend, and asks there about its player.
class GameSparksAuthenticationRemoteAdapter final : public IAuthenticationRemoteAdapter, public engine::Referable {
public:
	bool IsAuthenticated() const override { return BackendClient::IsAuthenticated(); }
	std::string PlayerId() const override { return m_playerId; }
	void Authenticate(engine::Callback<> onSuccess, BackendErrorCallback onError) override;
	void IsPlayerActive(PlayerActiveCallback onSuccess, BackendErrorCallback onError) override;

private:
	using Self = GameSparksAuthenticationRemoteAdapter;

	void SignIn(bool isAvailable);
	void OnSignInReply(const Response &response);

	// Kept as members because the sign-in may go on after Authenticate has returned. A reply goes
	// to the callbacks set last, even if its request was sent under earlier ones.
	engine::Callback<> m_onSuccess;
	BackendErrorCallback m_onError;
	std::string m_playerId;
};

void GameSparksAuthenticationRemoteAdapter::Authenticate(engine::Callback<> onSuccess, BackendErrorCallback onError) {
	m_onSuccess = std::move(onSuccess);
	m_onError = std::move(onError);
	// An available client signs in at once. Otherwise SignIn waits as the handler, and gets the
	// availability as its argument.
	if (BackendClient::IsAvailable())
		SignIn(true);
	else
		BackendClient::SetAvailabilityHandler({this, &Self::SignIn});
}

void GameSparksAuthenticationRemoteAdapter::SignIn(bool isAvailable) {
	if (!m_onSuccess || !m_onError)
		return Log("You should have defined onSuccess and onError actions.");
	// The callbacks are kept after this error, so a later call with true can still sign in.
	if (!isAvailable)
		return m_onError(GameBackendServiceException("GameSparks core is not available yet!"));
	// This comes before the check for an existing login, so that a device id not stored yet is
	// saved even when no request is sent.
	std::string deviceId = ChooseDeviceId();
	// Success is reported without a request, so there is no reply from which to read the player's
	// id or start the mapping.
	if (Utils::IsAuthenticated()) {
		Log("Already authenticated with GameSparks, so won't try to do another DeviceAuthenticationRequest");
		return m_onSuccess();
	}
	ModifiedDeviceAuthentication request;
	if (!deviceId.empty()) {
		Log("There is a device ID stored locally, so will use it to complete the DeviceAuthenticationRequest");
		request.SetDeviceId(deviceId);
	}
	request.Send({this, &Self::OnSignInReply});
}

// Takes the reply in a fixed order: errors end it, then the player's id is read, the mapping is
// sent, and success is reported last. So the success callback can already ask for PlayerId.
void GameSparksAuthenticationRemoteAdapter::OnSignInReply(const Response &response) {
	if (response.HasErrors()) {
		GameBackendServiceException failure("Authentication failed! Error details: " + response.Errors(),
											response.Errors());
		Log(failure.what());
		return m_onError(failure);
	}
	Log("Authentication succeeded.");
	IPersistencyService *store = Utils::GetLocalDBProvider();
	if (store) {
		// A missing userId makes at() throw. That is only logged, and the sign-in still counts as
		// successful.
		try {
			m_playerId = response.Json().at("userId");
			RememberPlayerId(*store, m_playerId);
		} catch (const std::exception &failure) {
			Log(std::string("Could not read GameSparks Player ID from the response. Error details: ") + failure.what());
		}
	}
	// The result of the mapping isn't passed to the caller. A failed mapping doesn't turn the
	// sign-in into an error.
	MapUser(store, IsNewPlayer(response));
	m_onSuccess();
}

void GameSparksAuthenticationRemoteAdapter::IsPlayerActive(PlayerActiveCallback onSuccess,
														   BackendErrorCallback onError) {
	if (!IsAuthenticated())
		return onError(GameBackendServiceException(
			"Device must be authenticated before checking whether the user is active or not."));
	std::optional<std::string> user = Utils::GetTarnquillUserID();
	if (!user)
		return onError(GameBackendServiceException(
			"Failed to tell whether the player is active or not; because Tarnquill User ID is null."));
	// Gives back a call with its arguments bound as copies, so it doesn't depend on the data any
	// more. {"isActive": false, "reason": "moved"} becomes onSuccess(false, "moved"). A missing
	// isActive counts as not active, and an active player gets an empty reason.
	auto read = [onSuccess](const engine::Json &data) {
		bool isActive = data.value("isActive", false);
		return std::bind(onSuccess, isActive,
						 isActive ? "" : RemoteAdapters::OptionalText(data, "reason").value_or(""));
	};
	LogEventRequest("isPlayerActive")
		.Set("tarnquillUserID", *user)
		.Send(RemoteAdapters::Reading(
			"IsPlayerActive", "Failed to tell whether the player is active or not due to an error from the backend",
			onError, read));
}

// Lets everybody in without asking anyone.
class MockAuthenticationRemoteAdapter final : public IAuthenticationRemoteAdapter {
public:
	bool IsAuthenticated() const override { return m_isAuthenticated; }
	std::string PlayerId() const override { return m_playerId; }
	// The state is set before the callback, which runs before this method returns and so already
	// finds the player signed in. The error callback is never used.
	void Authenticate(engine::Callback<> onSuccess, BackendErrorCallback) override {
		m_isAuthenticated = true;
		m_playerId = "mockPlayerId";
		onSuccess();
	}
	// Answers yes even before a sign-in, unlike the adapter above, which reports an error then.
	void IsPlayerActive(PlayerActiveCallback onSuccess, BackendErrorCallback) override { onSuccess(true, ""); }

private:
	bool m_isAuthenticated = false;
	std::string m_playerId;
};

} // namespace

// Choose gets both classes and picks by the adapter's name, so callers know only the interface.
std::shared_ptr<IAuthenticationRemoteAdapter>
AuthenticationRemoteAdapterFactory::Create(const std::string &adapterName) {
	return RemoteAdapters::Choose<IAuthenticationRemoteAdapter, GameSparksAuthenticationRemoteAdapter,
								  MockAuthenticationRemoteAdapter>(
		adapterName, "[AuthenticationRemoteAdapterFactory] Using the mock adapter for authentication.");
}
