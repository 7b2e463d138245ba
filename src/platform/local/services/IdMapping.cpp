// The parent firm's id mapping: it gives each of the game's users a lasting id of the firm's.

#include "platform/local/LocalService.h"
#include "platform/local/PersonalData.h"

using namespace LocalService;

namespace {

constexpr const char *IDS = "id_mapping/ids";
constexpr int64_t BEFORE_FIRST_ID = 70'000'000'000;
// The firm's real services hear these ids too.
constexpr uint64_t FIRST_IDS = 1'000'000'000'000'000;

// Network 50 is that of the game's user ids, and 18 the firm's own.
Reply Map(Call &call) {
	Json body = call.JsonBody(), answer = Json::object();
	if (body.at("fromNetwork") != 50)
		return Reply::Status(400);
	for (const std::string &user : body.at("uids").get<std::vector<std::string>>()) {
		if (call.state.Get(IDS, user).is_null())
			call.state.Put(IDS, user, std::to_string(BEFORE_FIRST_ID + call.state.Next(IDS, FIRST_IDS)));
		answer[user]["18"] = call.state.Get(IDS, user);
	}
	return answer;
}

Json TellOfUser(LocalState &state, const std::string &userId) {
	return state.Get(IDS, userId);
}

void ForgetUser(LocalState &state, const std::string &userId) {
	state.Erase(IDS, userId);
}

const PersonalData::Entry PLAYER_IDS({"player_id", TellOfUser, ForgetUser});

const Entry ID_MAPPING({.name = "id_mapping", .routes = {{"POST", "/ruvs/map", Map}}, .masked = {"uids"}});

} // namespace
