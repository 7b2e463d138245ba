// The game backend's scripts for the older friend service: profiles, friendships, gifts and camps.
//
// Players are known here by their user ids, and only the device that a user id belongs to may speak for it. The
// neighbours have profiles too, and accept every request at once.

#include "engine/bytes/SecureRandom.h"
#include "platform/local/NeighbourCamps.h"
#include "platform/local/ParentFirm.h"
#include "platform/local/PersonalData.h"
#include "platform/local/services/GameBackend.h"

#include <algorithm>
#include <random>

using namespace LocalGameBackend;
using namespace LocalService;

namespace {

// A user has "profile", as it is sent, and "player", the device whose cloud copy holds their camp.
constexpr const char *USERS = "game_backend/users";
// For each user, an object with "source" and "status" for every other whom they have befriended or blocked.
constexpr const char *TIES = "game_backend/ties";
// Both have "from" and "to", and lie under their keys until they are answered.
constexpr const char *REQUESTS = "game_backend/friend_requests";
constexpr const char *GIFTS = "game_backend/gifts";

// These numbers are stored in each tie and sent along in the friend lists, so a new order would
// change the meaning of ties already kept.
enum Friendship { ACTIVE, HIDDEN, BLOCKED };
// The numbers come from the message's "responseType". There is no 2, and AnswerRequest refuses it
// like any other number it doesn't know.
enum RequestAnswer { ACCEPT = 0, REJECT = 1, REJECT_AND_BLOCK = 3 };
// Numbered apart from RequestAnswer: 1 turns down a friend request but accepts a gift.
enum GiftAnswer { CONSUMED = 1, REJECTED = 2 };

// One message, and what it can learn and change.
struct Message {
	// Members are set in the order of their declaration, so "data" must stay declared before "me",
	// which reads it. Text that isn't a JSON object makes at() throw here, before a script runs.
	explicit Message(Event &event)
		: event(event), state(event.call.state), data(engine::TryReadJson(event.Text("requestData"))),
		  me(data.at("hwClientID")) {}

	// Throws if the member is missing or isn't a string.
	std::string Text(const char *member) const { return data.at(member); }

	// All profiles, the neighbours' first.
	std::vector<Json> Profiles() const;
	// Null for an id that nobody has.
	Json FindProfile(const std::string &id) const;
	// Refuses the message for an id that nobody has, so callers needn't check for null.
	Json Profile(const std::string &id) const;
	// The tag of the neighbour with that id; empty for a player.
	std::string NeighbourTag(const std::string &id) const;
	// The id in that member, which must be another player's.
	std::string Other(const char *member) const;

	Json TiesOf(const std::string &id) const;
	// Looks at one side only: what the first has noted about the second. The other direction is a
	// tie of its own.
	bool Is(const std::string &id, const std::string &other, Friendship status) const;
	// Writes the first one's side alone and replaces whatever tie was there. A friendship needs
	// two calls.
	void Tie(const std::string &id, const std::string &other, const std::string &source, Friendship status);
	void Untie(const std::string &id, const std::string &other);
	// Drops what waits on that shelf from the one to the other, and tells whether there was any.
	bool Drop(const char *shelf, const std::string &from, const std::string &to);
	void Befriend(const std::string &other, const std::string &source);
	void Block(const std::string &other);

	// Both are references, so a message must not outlive its event.
	Event &event;
	LocalState &state;
	Json data;
	// The id that the message claims for its sender. CheckSender compares it with the device.
	std::string me;
};

// ---- Profiles ----

Json ProfileOf(const std::string &id, const std::string &tag, const std::string &picture, const std::string &campName,
			   Json figures) {
	// The camp's name goes out twice, also as the player's name. ChangeProfile keeps the two equal
	// later on.
	return {{"hwProfileID", id},    {"playerTag", tag}, {"profilePictureURL", picture},     {"playerName", campName},
			{"campName", campName}, {"profileType", 0}, {"metaProfile", std::move(figures)}};
}

Json Figures(int stars, int dragonPower, int score, int dragonsDiscovered, const std::string &bestLevel) {
	return {{"starCount", stars},
			{"dragonPower", dragonPower},
			{"score", score},
			{"dragonsDiscovered", dragonsDiscovered},
			{"bestLevelID", bestLevel}};
}

// A served picture wins over a plain one. A neighbour without a camp name gets an empty one, which
// puts them in the latter part of Suggest's list.
Json ProfileOfNeighbour(const Call &call, const Json &block) {
	std::string picture = block.contains("Served Picture") ? ParentFirm::PictureAddress(call, block["Served Picture"])
														   : block.value("Picture", "");
	return ProfileOf(block.at("User ID"), block.at("name"), picture, block.value("Camp Name", ""),
					 Figures(block.at("Stars"), block.at("Dragon Power"), block.at("Score"),
							 block.at("Dragons Discovered"), block.value("Best Level", "")));
}

std::vector<Json> Message::Profiles() const {
	std::vector<Json> profiles;
	for (const Json &neighbour : event.call.Offers("neighbour"))
		profiles.push_back(ProfileOfNeighbour(event.call, neighbour));
	for (const auto &[id, user] : state.All(USERS))
		profiles.push_back(user.at("profile"));
	return profiles;
}

Json Message::FindProfile(const std::string &id) const {
	// Players are found by their key, without building every profile. After this, the search below
	// can only hit a neighbour.
	if (Json user = state.Get(USERS, id); !user.is_null())
		return user.at("profile");
	for (const Json &profile : Profiles())
		if (profile.at("hwProfileID") == id)
			return profile;
	return nullptr;
}

Json Message::Profile(const std::string &id) const {
	Json profile = FindProfile(id);
	if (profile.is_null())
		Refuse("ERROR_PLAYER_NOT_FOUND");
	return profile;
}

std::string Message::NeighbourTag(const std::string &id) const {
	for (const Json &neighbour : event.call.Offers("neighbour"))
		if (neighbour.at("User ID") == id)
			return neighbour.at("name");
	return "";
}

std::string Message::Other(const char *member) const {
	// Compared before the lookup, so nobody can befriend, block or send a gift to themselves.
	if (Text(member) == me)
		Refuse("ERROR_INVALID_PLAYER_ID");
	return Profile(Text(member)).at("hwProfileID");
}

std::string NewTag() {
	// These are 32 characters, without I, O, 0 and 1. As 256 is a multiple of 32, the remainder
	// below makes each of them equally likely; a set of another size might not. The byte 200 gives
	// 200 % 32 = 8, which is J.
	constexpr std::string_view CHARACTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
	std::string tag;
	for (unsigned char chance : engine::SecureRandomBytes(10))
		tag += CHARACTERS[chance % CHARACTERS.size()];
	return tag;
}

// A new player's camp gets a name here, for the game opens the hub to nobody without one.
Json Enable(Message &m) {
	Json user = m.state.Get(USERS, m.me);
	if (user.is_null()) {
		std::string tag = NewTag();
		// Takes the portrait, 1 to 10, from the code of the tag's last character: A is 65, so 1 +
		// 5 makes "Profile_picture_6".
		std::string portrait = "Profile_picture_" + std::to_string(1 + tag.back() % 10);
		user = {{"profile", ProfileOf(m.me, tag, portrait, "Camp " + tag.substr(0, 4), Figures(0, 0, 0, 0, ""))}};
	}
	// Set for known users as well, so enabling again from another device that CheckSender lets
	// through moves the user there. GetCamp then reads that device's copy.
	user["player"] = m.event.playerId;
	m.state.Put(USERS, m.me, user);
	return {{"profileData", user.at("profile")}};
}

// Relies on CheckSender having refused an unknown user, for otherwise "user" would be null here.
// The update replaces whole members: a new "metaProfile" takes the place of the old one and isn't
// merged with it.
Json ChangeProfile(Message &m, const Json &members) {
	Json user = m.state.Get(USERS, m.me);
	user.at("profile").update(members);
	user["profile"]["playerName"] = user["profile"].at("campName");
	m.state.Put(USERS, m.me, user);
	return {{"profileData", user.at("profile")}};
}

Json SetCampName(Message &m) {
	return ChangeProfile(m, {{"campName", m.Text("campName")}});
}

Json SetPicture(Message &m) {
	return ChangeProfile(m, {{"profilePictureURL", m.Text("profilePictureURL")}});
}

Json SetCampNameAndPicture(Message &m) {
	// This is stored before SetPicture reads the user again, so the answer of the second call
	// shows both changes.
	SetCampName(m);
	return SetPicture(m);
}

Json SetFigures(Message &m) {
	const Json &given = m.data.at("metaProfile");
	// A best level that is missing and one that is null both become an empty string.
	std::string bestLevel = given.value("bestLevelID", Json()).is_null() ? "" : given.at("bestLevelID");
	return ChangeProfile(m, {{"metaProfile", Figures(given.at("starCount"), given.at("dragonPower"), given.at("score"),
													 given.at("dragonsDiscovered"), bestLevel)}});
}

Json GetProfile(Message &m) {
	return {{"profileData", m.Profile(m.Text("hwClientIDToGet"))}};
}

Json GetProfiles(Message &m) {
	Json profiles = Json::array();
	// Ids that nobody has are left out, so the list may be shorter than the one asked for.
	for (const Json &id : m.data.at("hwClientIDsToGet"))
		if (Json profile = m.FindProfile(id); !profile.is_null())
			profiles.push_back(profile);
	return {{"profileDataList", profiles}};
}

// The game would wait for ever after an answer without a profile.
Json FindByTag(Message &m) {
	// Neighbours come first in Profiles, so one of them wins if a player has the same tag.
	for (const Json &profile : m.Profiles())
		if (profile.at("playerTag") == m.Text("playerTag"))
			return {{"profileData", profile}};
	Refuse("ERROR_PLAYER_NOT_FOUND");
}

Json GetCamp(Message &m) {
	std::string id = m.Profile(m.Text("hwClientIDToGet")).at("hwProfileID");
	CampFiles camp = NeighbourCamp(m.event.call, m.NeighbourTag(id)).value_or(CampFiles());
	// Someone whom the player has blocked gets past this with an empty camp, and so the same error
	// as for a player who has stored none. "save_data" is JSON kept as text within the copy, hence
	// the second reading.
	if (Json user = m.state.Get(USERS, id); !user.is_null() && !m.Is(id, m.me, BLOCKED))
		if (Json files = engine::TryReadJson(DataOf(m.state, user.at("player")).value("save_data", ""));
			files.is_object())
			camp = {files.value("Level_Home", ""), files.value("_ownedMonsters", "")};
	// Both parts are needed; a camp with only one of them counts as missing.
	if (camp.home.empty() || camp.dragons.empty())
		Refuse("ERROR_CAMP_NOT_FOUND");
	return {{"playerHomeSaveData", camp.home}, {"playerMonstersSaveData", camp.dragons}};
}

// ---- Friendships ----

Json Message::TiesOf(const std::string &id) const {
	// Someone without ties gets an empty object, so callers can use contains() and erase() without
	// a check for null.
	Json ties = state.Get(TIES, id);
	return ties.is_null() ? Json::object() : ties;
}

bool Message::Is(const std::string &id, const std::string &other, Friendship status) const {
	Json ties = TiesOf(id);
	return ties.contains(other) && ties[other].at("status") == int(status);
}

void Message::Tie(const std::string &id, const std::string &other, const std::string &source, Friendship status) {
	Json ties = TiesOf(id);
	ties[other] = {{"source", source}, {"status", int(status)}};
	state.Put(TIES, id, ties);
}

void Message::Untie(const std::string &id, const std::string &other) {
	Json ties = TiesOf(id);
	ties.erase(other);
	state.Put(TIES, id, ties);
}

bool Message::Drop(const char *shelf, const std::string &from, const std::string &to) {
	bool wasThere = false;
	// Goes on after the first hit, so that several entries between the same two all go.
	for (const auto &[key, waiting] : state.All(shelf))
		if (waiting.at("from") == from && waiting.at("to") == to) {
			state.Erase(shelf, key);
			wasThere = true;
		}
	return wasThere;
}

void Message::Befriend(const std::string &other, const std::string &source) {
	// Checked before anything is written, so a refusal leaves requests and ties as they were. A
	// block on either side is enough.
	if (Is(me, other, BLOCKED) || Is(other, me, BLOCKED))
		Refuse("ERROR_PLAYER_BLOCKED");
	// Requests in both directions go, or one of them could still be answered after the two are
	// friends.
	Drop(REQUESTS, me, other);
	Drop(REQUESTS, other, me);
	Tie(me, other, source, ACTIVE);
	Tie(other, me, source, ACTIVE);
}

void Message::Block(const std::string &other) {
	Drop(REQUESTS, me, other);
	Drop(REQUESTS, other, me);
	// Only gifts from the blocked player are dropped. Those the sender has given to them stay.
	Drop(GIFTS, other, me);
	Tie(me, other, "", BLOCKED);
	// If the other has blocked the sender too, their tie is that block, and untying it would lift
	// it. Otherwise their side of a friendship ends here.
	if (!Is(other, me, BLOCKED))
		Untie(other, me);
}

Json AddFriend(Message &m) {
	m.Befriend(m.Other("hwClientIDToAddAsFriend"), m.Text("friendSource"));
	return Json::object();
}

// Two who have asked each other are friends. Whoever is blocked doesn't learn it.
Json SendRequest(Message &m) {
	// The key is made up front since every answer carries one, even where no request is stored
	// under it.
	std::string other = m.Other("hwClientIDToAddAsFriend"), source = m.Text("friendSource"), key = engine::NewGuid();
	// A repeated request replaces the former one, so at most one waits, under the newest key.
	m.Drop(REQUESTS, m.me, other);
	// The order counts: Drop runs only if the other is a player. If they had asked first, it
	// removes their request and returns true, and the two become friends at once.
	if (!m.NeighbourTag(other).empty() || m.Drop(REQUESTS, other, m.me))
		m.Befriend(other, source);
	else if (m.Is(m.me, other, BLOCKED))
		Refuse("ERROR_PLAYER_BLOCKED");
	else if (!m.TiesOf(other).contains(m.me))
		m.state.Put(REQUESTS, key, {{"from", m.me}, {"to", other}, {"source", source}});
	return {{"friendRequestData",
			 {{"playerID_1", m.me}, {"playerID_2", other}, {"status", 0}, {"source", source}, {"requestKey", key}}}};
}

// Takes what waits for the sender under that key off its shelf.
Json Take(Message &m, const char *shelf, const std::string &key) {
	Json waiting = m.state.Get(shelf, key);
	// A key that waits for someone else gets the same error as one that doesn't exist.
	if (waiting.is_null() || waiting.at("to") != m.me)
		Refuse("ERROR_REQUEST_NOT_FOUND");
	m.state.Erase(shelf, key);
	return waiting;
}

Json AnswerRequest(Message &m) {
	Json request = Take(m, REQUESTS, m.Text("requestKey"));
	int answer = m.data.at("responseType");
	if (answer == ACCEPT)
		m.Befriend(request.at("from"), request.at("source"));
	else if (answer == REJECT_AND_BLOCK)
		m.Block(request.at("from"));
	else if (answer != REJECT)
		Refuse("ERROR_INVALID_DATA");
	return {{"requestKey", m.Text("requestKey")}};
}

Json GetRequests(Message &m) {
	Json received = Json::array(), sent = Json::array();
	for (const auto &[key, request] : m.state.All(REQUESTS)) {
		if (request.at("from") == m.me)
			sent.push_back(request.at("to"));
		if (request.at("to") == m.me)
			received.push_back({{"requesterPlayerProfile", m.Profile(request.at("from"))},
								{"requestStatus", 0},
								{"friendSource", request.at("source")},
								{"requestKey", key}});
	}
	return {{"activeFriendRequestsList", received}, {"activeSentFriendRequestsIDList", sent}};
}

Json BlockPlayer(Message &m) {
	m.Block(m.Other("hwClientIDToBlock"));
	return Json::object();
}

// The two are strangers then.
Json UnblockPlayer(Message &m) {
	// Unties only a block, so this message can't end a friendship. The other's own block, if there
	// is one, stays.
	if (std::string other = m.Other("hwClientIDToUnblock"); m.Is(m.me, other, BLOCKED))
		m.Untie(m.me, other);
	return Json::object();
}

Json RemoveFriend(Message &m) {
	// Unties only a friendship, so that removing someone doesn't lift a block.
	if (std::string other = m.Other("hwClientIDToRemove"); m.Is(m.me, other, ACTIVE)) {
		m.Untie(m.me, other);
		m.Untie(other, m.me);
	}
	return Json::object();
}

Json GetFriends(Message &m) {
	constexpr struct {
		Friendship status;
		const char *flag, *list;
	} LISTS[] = {{ACTIVE, "fetchActiveFriendsListFlag", "activeFriendsList"},
				 {HIDDEN, "fetchHiddenFriendsListFlag", "hiddenFriendsList"},
				 {BLOCKED, "fetchBlockedPlayerListFlag", "blockedPlayersList"}};
	Json ties = m.TiesOf(m.me), lists = Json::object();
	for (const auto &[status, flag, list] : LISTS) {
		if (m.data.at(flag) != true)
			continue;
		lists[list] = Json::array();
		for (const auto &tie : ties.items())
			if (tie.value().at("status") == int(status)) {
				// This changes the local copy of the ties, and the profile isn't stored with them.
				// It is null for someone who can't be found, which keeps the rest of the list
				// going.
				tie.value()["profileData"] = m.FindProfile(tie.key());
				lists[list].push_back(tie.value());
			}
	}
	return lists;
}

// Strangers with a camp name come first, and among equals the day decides.
Json Suggest(Message &m) {
	// Collects the ids to leave out: friends, blocked players, the sender and those already asked.
	// Only the keys matter, hence the null values.
	Json known = m.TiesOf(m.me);
	known[m.me] = nullptr;
	// The copy keeps the list alive during the loop. A reference into the temporary answer would
	// not.
	for (const Json &asked : Json(GetRequests(m).at("activeSentFriendRequestsIDList")))
		known[asked.get<std::string>()] = nullptr;
	std::vector<Json> strangers = m.Profiles();
	std::erase_if(strangers, [&](const Json &profile) {
		std::string id = profile.at("hwProfileID");
		return known.contains(id) || m.Is(id, m.me, BLOCKED);
	});
	// The seed is the number of whole days, so the order holds for a day as long as the list is
	// the same: 172800 and 259199 both give 2, and 259200 gives 3.
	std::ranges::shuffle(strangers, std::minstd_rand(uint32_t(m.event.call.now / 86400)));
	// Must be stable, or the shuffled order within the two groups would be lost.
	std::ranges::stable_partition(strangers, [](const Json &profile) { return profile.at("campName") != ""; });
	// Keeps the count within the list: 10 asked of 3 strangers gives 3, and -1 gives none. Without
	// the upper bound, resize would add null profiles.
	strangers.resize(size_t(std::clamp(m.data.at("count").get<int>(), 0, int(strangers.size()))));
	return {{"randomPlayersList", strangers}};
}

// ---- Gifts ----

// How many may be sent is the game's own to say. What goes to a neighbour is taken at once.
Json SendGift(Message &m) {
	std::string other = m.Other("hwClientIDToSendGift"), key = engine::NewGuid();
	if (!m.Is(m.me, other, ACTIVE))
		Refuse("ERROR_NOT_FRIENDS");
	// The answer has a key for a neighbour's gift too, but nothing waits under it.
	if (m.NeighbourTag(other).empty())
		m.state.Put(GIFTS, key, {{"from", m.me}, {"to", other}, {"gift", m.Text("giftID")}});
	return {{"giftRequestKey", key}};
}

// The two names choose the direction: "to" and "from" list what the sender has received, "from"
// and "to" what they have given.
Json GiftsWhere(Message &m, const char *ownSide, const char *otherSide) {
	Json gifts = Json::array();
	for (const auto &[key, gift] : m.state.All(GIFTS))
		if (gift.at(ownSide) == m.me)
			gifts.push_back({{"participantPlayerProfile", m.Profile(gift.at(otherSide))},
							 {"giftID", gift.at("gift")},
							 {"status", 0},
							 {"type", 0},
							 {"requestKey", key}});
	return gifts;
}

Json GetGifts(Message &m) {
	Json lists = Json::object();
	if (m.data.at("fetchSentGiftsListFlag") == true)
		lists["sentGiftsList"] = GiftsWhere(m, "from", "to");
	if (m.data.at("fetchReceivedGiftsListFlag") == true)
		lists["receivedGiftsList"] = GiftsWhere(m, "to", "from");
	return lists;
}

// The number is checked and sent back. Either answer takes the gift off its shelf.
int AnswerToGifts(const Message &m) {
	int answer = m.data.at("responseType");
	if (answer != CONSUMED && answer != REJECTED)
		Refuse("ERROR_INVALID_DATA");
	return answer;
}

Json AnswerGift(Message &m) {
	Take(m, GIFTS, m.Text("giftKey"));
	return {{"giftKey", m.Text("giftKey")}, {"responseType", AnswerToGifts(m)}};
}

Json AnswerAllGifts(Message &m) {
	Json keys = Json::array();
	// The list is complete before the first gift is taken, so erasing from the shelf doesn't
	// disturb the loop.
	for (const Json &gift : GiftsWhere(m, "to", "from")) {
		Take(m, GIFTS, gift.at("requestKey"));
		keys.push_back(gift.at("requestKey"));
	}
	return {{"giftKeys", keys}, {"responseType", AnswerToGifts(m)}};
}

// Two names lead to Enable. RunSocialScript compares the functions, not the names, so both may
// take a new id.
const std::map<std::string, Json (*)(Message &)> SCRIPTS = {
	{"ADHOC_qdSocialEnableSocialModuleForPlayer", Enable},
	{"qdSocialEnableSocialModuleForPlayer", Enable},
	{"qdSocialGetPlayerProfile", GetProfile},
	{"qdSocialGetPlayerProfileList", GetProfiles},
	{"qdSocialGetPlayerProfileByTag", FindByTag},
	{"qdSocialUpdatePlayerProfileCampName", SetCampName},
	{"qdSocialUpdatePlayerProfilePicture", SetPicture},
	{"qdSocialUpdatePlayerProfileCampData", SetCampNameAndPicture},
	{"qdSocialUpdatePlayerMetaProfile", SetFigures},
	{"qdSocialGetPlayerCampData", GetCamp},
	{"qdSocialAddPlayerAsFriend", AddFriend},
	{"qdSocialSendFriendRequest", SendRequest},
	{"qdSocialRespondFriendRequest", AnswerRequest},
	{"qdSocialBlockPlayer", BlockPlayer},
	{"qdSocialUnblockPlayer", UnblockPlayer},
	{"qdSocialRemoveFriend", RemoveFriend},
	{"qdSocialSendGift", SendGift},
	{"qdSocialGetFriendLists", GetFriends},
	{"qdSocialGetGiftLists", GetGifts},
	{"qdSocialRespondGiftRequest", AnswerGift},
	{"qdSocialRespondGiftRequestBulk", AnswerAllGifts},
	{"qdSocialGetFriendRequests", GetRequests},
	{"qdSocialGetRandomFriendSuggestions", Suggest},
};

// A device speaks for the user whom it was mapped to. The mapping may still be on its way when a new user is enabled,
// so an id that nobody has is anybody's to take.
void CheckSender(Message &m, bool isEnabling) {
	Json user = m.state.Get(USERS, m.me);
	// An unknown id passes only when it is being enabled, isn't empty and isn't a neighbour's. A
	// known one passes from the device it was last enabled on, or from a device that MapUser has
	// mapped to it.
	bool isOwner = user.is_null() ? isEnabling && !m.me.empty() && m.NeighbourTag(m.me).empty()
								  : user.at("player") == m.event.playerId || m.event.player.value("user", "") == m.me;
	if (!isOwner)
		Refuse("ERROR_INVALID_PLAYER_ID");
}

// ---- What a player may ask for, and have deleted ----

Json TellOfUser(LocalState &state, const std::string &userId) {
	Json user = state.Get(USERS, userId);
	if (user.is_null())
		return nullptr;
	// "friends" is null for a user who never had a tie.
	return {{"profile", user.at("profile")}, {"friends", state.Get(TIES, userId)}};
}

void ForgetUser(LocalState &state, const std::string &userId) {
	state.Erase(USERS, userId);
	state.Erase(TIES, userId);
	// Takes the user out of everyone else's ties too, and writes back only those that had one.
	// Otherwise friends would keep a tie without a profile.
	for (auto &[id, ties] : state.All(TIES))
		if (ties.erase(userId) > 0)
			state.Put(TIES, id, ties);
	for (const char *shelf : {REQUESTS, GIFTS})
		for (const auto &[key, waiting] : state.All(shelf))
			if (waiting.at("from") == userId || waiting.at("to") == userId)
				state.Erase(shelf, key);
}

const PersonalData::Entry PROFILES({"older_friends", TellOfUser, ForgetUser});

// Bears the same name as the entry with the routes in GameBackend.cpp, and adds no route, only
// names to mask.
const Entry IDS_IN_MESSAGES({.name = "game_backend", .masked = {"hwClientID*"}});

} // namespace

// The event is looked up before its data is read, so an unknown one is refused whatever it holds.
// Then the sender is checked, the script runs, and its answer gets the time.
Reply LocalGameBackend::RunSocialScript(Event &event) {
	auto script = SCRIPTS.find(event.key);
	if (script == SCRIPTS.end())
		Refuse("ERROR_UNKNOWN_EVENT");
	Message message(event);
	// Players of the game server have no profile here, and may look at camps all the same.
	if (script->second != GetCamp || !message.FindProfile(message.me).is_null())
		CheckSender(message, script->second == Enable);
	Json answer = script->second(message);
	answer["responseTimestamp"] = event.call.now;
	return Done({{"responseData", std::move(answer)}});
}
