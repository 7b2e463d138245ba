// The parent firm's push contacts: for each of its players it keeps the device at which they were last to be reached.

#include "platform/local/ParentFirm.h"
#include "platform/local/PersonalData.h"

using namespace LocalService;

namespace {

constexpr const char *CONTACTS = "parent_firm/push_contacts";

// A deletion names the game's user, and may have removed their player id before it comes here.
Json UserOf(LocalState &state, const std::string &playerId) {
	for (const auto &[user, id] : state.All("id_mapping/ids"))
		if (id == playerId)
			return user;
	return nullptr;
}

Reply KeepContact(Call &call) {
	const std::string &player = call.Place("player");
	ParentFirm::CheckToken(call, player, call.Place("app"));
	Json sent = call.JsonBody(), contact = {{"user", UserOf(call.state, player)}};
	for (const char *name : {"device_id", "locale", "platform", "token"})
		contact[name] = sent.at(name).get<std::string>();
	call.state.Put(CONTACTS, player, contact);
	return Json::object();
}

// The token is a key to the device, and so it stands in no letter.
Json TellOfUser(LocalState &state, const std::string &userId) {
	for (auto &[player, contact] : state.All(CONTACTS))
		if (contact.at("user") == userId) {
			contact.erase("token");
			return contact;
		}
	return nullptr;
}

void ForgetUser(LocalState &state, const std::string &userId) {
	for (const auto &[player, contact] : state.All(CONTACTS))
		if (contact.at("user") == userId)
			state.Erase(CONTACTS, player);
}

const PersonalData::Entry DEVICES({"push", TellOfUser, ForgetUser});

const Entry PUSH_CONTACTS({
	.name = "parent_firm",
	.routes = {{"PUT", "/messaging/v1/app/{app}/channel/pn/id/{player}", KeepContact}},
	.masked = {"player", "device_id"},
});

} // namespace
