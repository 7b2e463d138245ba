#pragma once

#include "sync/backend/AbstractGameBackendServiceModule.h"

// Takes whether the player's cloud record is still this device's, and if not, the backend's reason.
using PlayerActiveCallback = engine::Callback<bool, const std::string &>;

// Signs the device in at the real game backend or at a mock one, and asks whether the cloud copy is still its own.
class IAuthenticationRemoteAdapter {
public:
	virtual ~IAuthenticationRemoteAdapter() = default;
	virtual bool IsAuthenticated() const = 0;
	virtual std::string PlayerId() const = 0;
	virtual void Authenticate(engine::Callback<> onSuccess, BackendErrorCallback onError) = 0;
	virtual void IsPlayerActive(PlayerActiveCallback onSuccess, BackendErrorCallback onError) = 0;
};

namespace AuthenticationRemoteAdapterFactory {
std::shared_ptr<IAuthenticationRemoteAdapter> Create(const std::string &adapterName);
}

// Signs this device in at the game backend. Every other module refuses to work until it has.
class AuthenticationGBSModule final : public AdaptedBackendModule<IAuthenticationRemoteAdapter> {
public:
	// One of these events follows the callback of each sign-in.
	static constexpr const char *EVENT__AUTH_SUCCESS = "hwevent-gbs-auth-success";
	static constexpr const char *EVENT__AUTH_ERROR = "hwevent-gbs-auth-error";

	AuthenticationGBSModule() : AdaptedBackendModule("Authentication", AuthenticationRemoteAdapterFactory::Create) {}

	bool IsAuthenticated() const { return adapter && adapter->IsAuthenticated(); }
	// The backend's id of the player is empty before the first sign-in.
	std::string PlayerId() const { return adapter ? adapter->PlayerId() : ""; }
	// The two callbacks replace those of the call before. They run again whenever the connection is lost or back.
	void Authenticate(engine::Callback<> onSuccess, BackendErrorCallback onError);
	void IsPlayerActive(PlayerActiveCallback onSuccess, BackendErrorCallback onError);

private:
	bool HasAdapter(const BackendErrorCallback &onError) const;
};
