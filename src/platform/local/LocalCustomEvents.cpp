/*
 * Turns an event with its parameters into a JSON object and posts it to the metrics address,
 * unless a switch makes it refuse.
 */
#include "platform/local/LocalCustomEvents.h"

#include "engine/text/Json.h"
#include "engine/web/Web.h"
#include "platform/CustomEvents.h"
#include "platform/Deployment.h"

#include <nlohmann/json.hpp>

namespace {

bool s_refuses = false;

} // namespace

void LocalCustomEvents::SetTooManyRequests(bool refuses) {
	s_refuses = refuses;
}

CustomEvents::Result CustomEvents::Send(std::string_view name, const Parameters &parameters) {
	if (s_refuses)
		return Result::TooManyRequests;
	engine::Json values = engine::Json::object();
	for (const auto &[key, value] : parameters)
		values[key] = std::visit([](const auto &textOrNumber) { return engine::Json(textOrNumber); }, value);
	// The outcome of the post isn't looked at, so Ok doesn't say that the event has arrived.
	engine::Web::PostJson(Deployment::Get().metrics.address + "/",
						  engine::PrintJson({{"name", name}, {"parameters", values}}));
	return Result::Ok;
}
