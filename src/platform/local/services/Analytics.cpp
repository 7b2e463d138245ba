// The makers' analytics, which take the records of their client, and the play metrics, which take custom events. The
// journal is all that keeps either.

#include "platform/local/LocalService.h"

#include <algorithm>
#include <array>

using namespace LocalService;

namespace {

constexpr std::array RECORD_KEYS = {"t", "u", "a", "e", "s", "d", "p"};
constexpr std::array TYPE_CODES = {"i", "l", "c", "r", "s"};

Reply TakeRecord(Call &call) {
	const Json record = call.JsonBody();
	bool isRecord = record.size() == RECORD_KEYS.size() &&
					std::ranges::all_of(RECORD_KEYS, [&](const char *key) { return record.contains(key); }) &&
					std::ranges::any_of(TYPE_CODES, [&](const char *code) { return record.at("e") == code; });
	return isRecord ? Reply::Bytes("ok", "text/plain") : Reply::Status(400);
}

Reply TakeCustomEvent(Call &call) {
	const Json event = call.JsonBody();
	return Reply::Status(event.at("name").is_string() && event.at("parameters").is_object() ? 200 : 400);
}

const Entry ANALYTICS({
	.name = "analytics",
	.routes = {{"POST", "/", TakeRecord}, {"POST", "/id-mapping", TakeRecord}},
	.masked = {"u", "adid", "idfa", "idfa_gaid", "receipt", "signature"},
});

const Entry METRICS({.name = "metrics", .routes = {{"POST", "/", TakeCustomEvent}}});

} // namespace
