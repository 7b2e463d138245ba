#pragma once

#include "framework/HwLogger.h"
#include "social/gamebackend/QDSocialRequests.h"

#include <functional>

// How a social message goes to the game backend, and how its reply becomes a record. Exactly one of a request's two
// callbacks is called.
namespace QDSocialWire {

// A reply without errors. Its record is a JSON text, which is empty when there is none.
struct Reply {
	// None when the record is missing or damaged.
	template <class Response>
	std::optional<Response> As() const {
		std::optional<Response> response = record.empty() ? std::nullopt : HwJson::Deserialize<Response>(record);
		if (response) {
			response->Status = status;
			response->Type = type;
		}
		return response;
	}

	std::string status;
	std::string type;
	std::string record;
};

// What is sent, and how its exchange is logged.
struct Message {
	std::string name;
	std::string requestData;
	// What the log and the exceptions call it.
	std::string title;
	bool logsErrors = true;
	bool logsReply = true;
};
// The reader answers whether it could use the reply.
void Exchange(const Message &message, const LogWriter &logger, std::function<bool(const Reply &)> read,
			  BackendErrorCallback onError);

template <class Request>
void Send(const char *message, const char *operation, const Request &request, const LogWriter &logger) {
	using Response = typename Request::Response;
	// A camp's reply carries whole save files.
	constexpr bool LOGS_REPLY = !std::is_same_v<Response, GetPlayerCampDataResponse>;
	auto read = [onSuccess = request.SuccessCallback](const Reply &reply) {
		std::optional<Response> response = reply.As<Response>();
		if (response)
			onSuccess(*response);
		return response.has_value();
	};
	Exchange({message, HwJson::Serialize(request), operation, true, LOGS_REPLY}, logger, read, request.ErrorCallback);
}

// The generic way, for any message. A reply without a record counts as a success.
template <class Response>
void call(const char *message, const std::string &requestData,
		  engine::Callback<const std::optional<Response> &> onSuccess, BackendErrorCallback onError,
		  const LogWriter &logger) {
	auto read = [onSuccess](const Reply &reply) {
		std::optional<Response> response = reply.As<Response>();
		bool isSound = response || reply.record.empty();
		if (isSound)
			onSuccess(response);
		return isSound;
	};
	Exchange({message, requestData, message, false}, logger, read, onError);
}

} // namespace QDSocialWire
