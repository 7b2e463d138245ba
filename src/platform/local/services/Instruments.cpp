// The makers' instruments: they tell callers their own address.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// The server listens on the loopback address alone, so that is where every caller comes from.
constexpr const char *CALLER = "127.0.0.1";

Reply TellAddress(Call &call) {
	std::string secret = call.signsWrongly ? "" : call.Setting("instruments.shared_secret");
	std::string digest = engine::Md5(std::to_string(call.now) + "-" + CALLER + "-" + secret);
	return Json{{"status", "ok"},
				{"responseTimestamp", call.now},
				{"header", engine::ToBase64(engine::ToHex(digest))},
				{"ipAddress", CALLER}};
}

const Entry INSTRUMENTS({.name = "instruments", .routes = {{"GET", "/ip", TellAddress}}});

} // namespace
