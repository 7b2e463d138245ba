#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

using BackendClient::LogEventRequest;
using BackendClient::Response;

namespace RemoteAdapters {

std::optional<LogEventRequest> RequestOfUser(std::string eventKey, const std::string &failure,
											 const BackendErrorCallback &onError) {
	if (!BackendClient::IsAuthenticated()) {
		onError(GameBackendServiceException(
			"You are not authenticated to the GameSparks service. You must complete the authentication to continue."));
		return std::nullopt;
	}
	std::optional<std::string> user = GameBackendServiceUtils::GetTarnquillUserID();
	if (!user) {
		onError(GameBackendServiceException(failure +
											", because Tarnquill User ID could not be get from the user service."));
		return std::nullopt;
	}
	return LogEventRequest(std::move(eventKey)).Set("tarnquillUserID", *user);
}

GameBackendServiceException ErrorOf(const std::string &failure, const Response &response) {
	return GameBackendServiceException(failure + ". Error details: " + response.Errors(), response.Errors());
}

BackendClient::Answer Reading(std::string operation, std::string failure, BackendErrorCallback onError,
							  DataReader read) {
	return [=](const Response &response) {
		if (response.HasErrors())
			return onError(ErrorOf(failure, response));
		std::function<void()> succeed;
		try {
			succeed = read(response.Data());
		} catch (const std::exception &damage) {
			return onError(GameBackendServiceException("Could not read response of " + operation +
													   ". Error details: " + damage.what()));
		}
		succeed();
	};
}

std::optional<std::string> OptionalText(const engine::Json &object, const std::string &member) {
	auto found = object.find(member);
	return found == object.end() || found->is_null() ? std::nullopt : std::optional(found->get<std::string>());
}

} // namespace RemoteAdapters
