// The messaging platform: it trades the plug-in's code for a token, and the token for the player's public profile.

#include "engine/bytes/Hash.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// It is no word of any log, so that a search can tell that none holds it.
constexpr const char *TOKEN = "local-access-token";

// The platform answers with status 200 whatever has gone wrong.
Reply Error(int code, const char *message) {
	return Json{{"errcode", code}, {"errmsg", message}};
}

Reply GiveToken(Call &call) {
	if (call.Query("appid") != call.Setting("messaging.app_id"))
		return Error(40013, "invalid appid");
	if (!engine::SameDigest(call.Query("secret"), call.Setting("messaging.app_secret")))
		return Error(40125, "invalid appsecret");
	return Json{{"access_token", TOKEN},
				{"expires_in", "7200"},
				{"refresh_token", TOKEN},
				{"openid", call.Offers("profile").at(0).at("name")},
				{"scope", "local"}};
}

Reply GiveProfile(Call &call) {
	if (call.Query("access_token") != TOKEN)
		return Error(40001, "invalid credential");
	for (const Json &profile : call.Offers("profile")) {
		if (profile.at("name") == call.Query("openid"))
			return Json{{"openid", profile.at("name")},
						{"nickname", profile.at("Nickname")},
						{"sex", profile.at("Sex")},
						{"province", ""},
						{"city", ""},
						{"country", ""},
						{"headimgurl", ""},
						{"privilege", Json::array()},
						{"unionid", profile.at("Union ID")}};
	}
	return Error(40003, "invalid openid");
}

const Entry MESSAGING({
	.name = "messaging",
	.routes = {{"GET", "/sns/oauth2/access_token", GiveToken}, {"GET", "/sns/userinfo", GiveProfile}},
	.masked = {"appid", "code", "openid"},
});

} // namespace
