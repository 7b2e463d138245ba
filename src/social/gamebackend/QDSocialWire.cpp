/*
 * Sends a message's JSON to the backend and sorts what comes back. Backend errors go to onError,
 * while an opened reply goes to the reader, whose refusal also ends in onError.
 */
#include "social/gamebackend/QDSocialWire.h"

#include "sync/backend/RemoteAdapters.h"

#include <nlohmann/json.hpp>

namespace QDSocialWire {

namespace {

// None when the reply lacks "result" or "data".
std::optional<Reply> Open(const BackendClient::Response &response) {
	try {
		// A missing responseData becomes null and then an empty record text, which is still a
		// reply; the reader decides whether that is enough.
		engine::Json record = response.Data().value("responseData", engine::Json());
		return Reply{RemoteAdapters::OptionalText(response.Result(), "status").value_or(""),
					 RemoteAdapters::OptionalText(response.Result(), "type").value_or(""),
					 record.is_null() ? "" : engine::PrintJson(record)};
	} catch (const std::exception &) {
		return std::nullopt;
	}
}

} // namespace

void Exchange(const Message &message, const LogWriter &logger, std::function<bool(const Reply &)> read,
			  BackendErrorCallback onError) {
	// Captures by value, since the answer may come after Exchange has returned and its reference
	// parameters are gone.
	auto answer = [=](const BackendClient::Response &response) {
		std::string finished = "Finished calling " + message.title;
		if (response.HasErrors()) {
			if (message.logsErrors)
				logger.Info(finished + " with error: \n\t- Error Response: " + response.Errors());
			return onError(GameBackendServiceException(finished + " with error! Error details: " + response.Errors(),
													   response.Errors()));
		}
		std::optional<Reply> reply = Open(response);
		if (reply && message.logsReply)
			logger.Info(finished + ": \n\t- Response: " + engine::PrintJson(response.Result()));
		// The reader runs only if the reply could be opened.
		if (!reply || !read(*reply))
			onError(GameBackendServiceException(finished + " with a reply that can't be read."));
	};
	BackendClient::LogEventRequest(message.name)
		.Set(QDSocialGBSModuleConsts::GSEvent::COMMON__ATTR__REQUEST_DATA, message.requestData)
		.Send(answer);
}

} // namespace QDSocialWire
