#pragma once

#include "sync/backend/AbstractGameBackendServiceModule.h"

#include <map>

// What the makers have set for an application at the game backend.
struct RemoteAppSettings {
	std::string CurrentVersion;
	bool ForceUpdate = false;
	std::map<std::string, std::string> DataMap;
};

// Small questions to the game backend. A payload comes back unchanged, so that a caller can tell its requests apart.
class ICommonRemoteAdapter {
public:
	// Takes the payload, and the time since the Unix epoch in seconds and in milliseconds.
	using TimeCallback = engine::Callback<const std::string &, std::optional<double>, std::optional<double>>;
	using SettingsCallback = engine::Callback<const RemoteAppSettings &>;
	// Takes the payload and the address.
	using AddressCallback = engine::Callback<const std::string &, const std::string &>;

	virtual ~ICommonRemoteAdapter() = default;
	virtual void GetCurrentServerUTC(const std::string &callbackPayload, TimeCallback onSuccess,
									 BackendErrorCallback onError) = 0;
	virtual void GetApplicationSettings(const std::string &applicationID, SettingsCallback onSuccess,
										BackendErrorCallback onError) = 0;
	virtual void GetClientIP(const std::string &callbackPayload, AddressCallback onSuccess,
							 BackendErrorCallback onError) = 0;
};

namespace CommonRemoteAdapterFactory {
std::shared_ptr<ICommonRemoteAdapter> Create(const std::string &adapterName);
}

// Offers its adapter's operations to a player who is signed in. With the mock adapter each of them throws.
class CommonGBSModule final : public AdaptedBackendModule<ICommonRemoteAdapter>, public ICommonRemoteAdapter {
public:
	CommonGBSModule() : AdaptedBackendModule("Common", CommonRemoteAdapterFactory::Create) {}

	void GetCurrentServerUTC(const std::string &callbackPayload, TimeCallback onSuccess,
							 BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->GetCurrentServerUTC(callbackPayload, onSuccess, onError);
	}
	void GetApplicationSettings(const std::string &applicationID, SettingsCallback onSuccess,
								BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->GetApplicationSettings(applicationID, onSuccess, onError);
	}
	void GetClientIP(const std::string &callbackPayload, AddressCallback onSuccess,
					 BackendErrorCallback onError) override {
		if (CanAsk(onError))
			adapter->GetClientIP(callbackPayload, onSuccess, onError);
	}
};
