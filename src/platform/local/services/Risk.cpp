// The parent firm's risk service: it lets every address pass that isn't on its list. Only tests put one there.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// The listed addresses, with any value.
constexpr const char *LISTED = "risk/listed";

Reply Refuse(const char *error) {
	return Reply({{"success", false}, {"error", error}}, 400);
}

Reply Screen(Call &call) {
	std::string message = call.Query("msg");
	if (call.Query("client") != "vesk")
		return Refuse("unknown client");
	if (!engine::SameDigest(engine::ToBase64Url(engine::HmacSha1(call.Setting("risk.key"), message)),
							call.Query("sig")))
		return Refuse("wrong signature");
	Json asked = engine::TryReadJson(engine::FromBase64Url(message).value_or(""));
	if (!asked.is_object() || !asked["ip_address"].is_string())
		return Refuse("no address");
	bool isListed = !call.state.Get(LISTED, asked["ip_address"].get<std::string>()).is_null();
	return Json{{"success", true},
				{"prob_cb", "0"},
				{"action", isListed ? "reject" : "screen"},
				{"reason", isListed ? "listed" : ""}};
}

const Entry RISK({.name = "risk", .routes = {{"GET", "/riskservice/riskservice", Screen}}, .masked = {"msg", "sig"}});

} // namespace
