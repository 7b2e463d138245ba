// The partner's account service: it lets everybody in, and gives each player a number that lasts.

#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// Each player's number lies under their id of the messaging platform. The shelf "account/players" of earlier versions
// has the same number on every machine.
constexpr const char *PLAYERS = "account/numbers";
constexpr int64_t BEFORE_THE_FIRST = 1000;
// A real partner hears these numbers too. The game holds 32 bits of them.
constexpr uint64_t FIRSTS = 2'000'000'000;

Reply LogIn(Call &call) {
	std::string openID = call.Query("open_id");
	Json number = call.state.Get(PLAYERS, openID);
	bool isNew = number.is_null();
	if (isNew) {
		number = BEFORE_THE_FIRST + call.state.Next(PLAYERS, FIRSTS);
		call.state.Put(PLAYERS, openID, number);
	}
	return Json{{"info", ""},    {"status", 1},       {"userid", number}, {"newuser", int(isNew)},
				{"headurl", ""}, {"account", openID}, {"user_type", 41}};
}

const Entry ACCOUNT({
	.name = "account",
	.routes = {{"GET", "/login/login", LogIn}},
	.masked = {"*id", "*name", "headurl", "buffhd"},
});

} // namespace
