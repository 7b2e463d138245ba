#pragma once

#include "platform/BackendClient.h"
#include "sync/backend/GameBackendService.h"
#include "sync/backend/GameBackendServiceException.h"
#include "sync/backend/GameBackendServiceUtils.h"

#include <functional>
#include <optional>

// What the adapters of the game backend's modules have in common.
namespace RemoteAdapters {

// The real adapter for the name "Gamesparks", and the mock for any other.
template <class Interface, class Real, class Mock>
std::shared_ptr<Interface> Choose(const std::string &adapterName, const char *mockLine) {
	if (adapterName == GameBackendServiceConsts::ADAPTER__GAMESPARKS)
		return std::make_shared<Real>();
	GameBackendService::LogMock(mockLine);
	return std::make_shared<Mock>();
}

// Begins a request in the name of the maker's user. Without a login or a user the callback is told why, and there is no
// request. The failure begins that message, as "Failed to get data for save_data" does.
std::optional<BackendClient::LogEventRequest> RequestOfUser(std::string eventKey, const std::string &failure,
															const BackendErrorCallback &onError);

// The exception for an error reply: the failure, ". Error details: " and the backend's error object.
GameBackendServiceException ErrorOf(const std::string &failure, const BackendClient::Response &response);

// Takes what it needs from a reply's data, and gives the call that tells of the success. It throws when the data lacks
// something, so what the caller's own callback throws can't be taken for a damaged reply.
using DataReader = std::function<std::function<void()>(const engine::Json &data)>;
// Handles the reply to an operation such as "GetData". The failure begins the message for an error reply.
BackendClient::Answer Reading(std::string operation, std::string failure, BackendErrorCallback onError,
							  DataReader read);

// None for a member that is absent or null. One of another type throws.
std::optional<std::string> OptionalText(const engine::Json &object, const std::string &member);

} // namespace RemoteAdapters
