/*
 * Turns a finished reply into JSON, throwing at the first step that fails: the request, the
 * status, then the parsing.
 */
#include "framework/web/Pending.h"

#include "engine/core/Exception.h"
#include "framework/web/HttpAdapter.h"

#include <nlohmann/json.hpp>

std::shared_ptr<engine::Json> JsonOfReply(const HttpReply &reply) {
	const engine::WebReply &answer = reply.Result();
	if (!answer.Succeeded())
		throw engine::Exception("The reply has the status " + std::to_string(answer.Status()) + ".");
	auto json = std::make_shared<engine::Json>(engine::TryReadJson(answer.Body()));
	// Unreadable text comes back as a discarded value, which must not reach the caller.
	if (json->is_discarded())
		throw engine::Exception("The reply is no JSON.");
	return json;
}
