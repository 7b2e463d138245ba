// The sign-in at the game server, as every start makes it, and what becomes of it when something is wrong.

#include "app/Game.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/text/Json.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/local/LocalState.h"
#include "platform/local/PersonalData.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "support/Journey.h"
#include "support/LogListener.h"
#include "support/services/Arrivals.h"
#include "support/services/FullFriendService.h"
#include "support/services/GameServer.h"
#include "support/services/SocialDoubles.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <filesystem>

using namespace LocalGameServer;
using namespace testing;
using Texts = std::vector<std::string>;

namespace {

constexpr const char *TOKEN = HwNakamaSessionApi::KEY_SESSION_AUTH_TOKEN;
constexpr int DAY = 24 * 3600;
// The requests of a sign-in that starts without a token, in the order that Asked() gives them.
// With a usable token the first one falls away.
const Texts WHOLE_SIGN_IN = {"sign-in", "GET account", "set_tarnquill_id", "is_child", "get_metadata"};

ISocialModuleFriendService &Friends() {
	return *HwServices::GetFriendService();
}

std::string Token() {
	return engine::Preferences::GetText(TOKEN);
}

// What the server has been asked since the last question. Two calls leave together, and are put in their order here.
Texts Asked() {
	// Waiting first keeps a late request from slipping into the next question. The journal is
	// emptied at the end, so a test that wants details from Requests() has to read them before it
	// calls this.
	Journey::AwaitReplies();
	Texts names = Names();
	// Turns a closing "get_metadata", "is_child" around, so that the tests can compare with one
	// fixed order. Other endings are left alone.
	if (names.size() >= 2 && names.back() == "is_child" && names[names.size() - 2] == "get_metadata")
		std::swap(names.back(), names[names.size() - 2]);
	LoopbackServer::ClearJournal();
	return names;
}

bool SignsIn() {
	// Shared with the callback, so that an answer arriving after the wait has run out still has
	// somewhere to go. No answer at all fails the expectation and counts as false.
	auto answer = std::make_shared<std::optional<bool>>();
	Friends().Authenticate([answer](bool isSignedIn) { *answer = isSignedIn; });
	EXPECT_TRUE(Journey::Wait([&] { return answer->has_value(); }));
	return answer->value_or(false);
}

// Checks what a sign-in leaves: the state of the service, the model of the player and the token in
// the preferences.
void ExpectSignedOut() {
	EXPECT_FALSE(Friends().IsAuthenticated());
	EXPECT_FALSE(Friends().GetMyUserModel());
	EXPECT_FALSE(engine::Preferences::Has(TOKEN));
}

TEST(SignIn, MakesAnAccountOnceAndKeepsItsTokenForAWeek) {
	// Receives the id and the token, with a space between them, from the first run, for comparison
	// with the later ones.
	const std::string first = Live([] {
		Journey journey({.tips = false});
		Journey::AwaitReplies();
		EXPECT_EQ(Requests("sign-in").at(0).query, "create=true");
		// The body is a JSON string that itself contains JSON, so it is read twice.
		const std::string payload = engine::ReadJson(Requests("set_tarnquill_id").at(0).body);
		EXPECT_EQ(engine::ReadJson(payload).at("tarnquill_id"), HwServices::GetUserService()->GetUserID());
		EXPECT_EQ(Requests("get_metadata").at(0).method, "GET");
		auto me = Friends().GetMyUserModel();
		ASSERT_TRUE(me && Friends().IsAuthenticated());
		EXPECT_THAT(
			ArrivedReports("type linked_id"),
			Contains(ResultOf([](const Report &link) { return link.Values("type linked_id"); }, "nakama " + me->Id)));
		EXPECT_EQ(Asked(), WHOLE_SIGN_IN);
		EXPECT_THAT(me->Tag, MatchesRegex("[A-Z0-9]{10}"));
		EXPECT_FALSE(Friends().HasCampProfileBeenSet());
		EXPECT_THAT(journey.Reports(), IsEmpty());
		Tell(me->Id + " " + Token());
	});
	Live([&] {
		// Six days are within the week, so the token is used again and the sign-in starts with the
		// account.
		Journey journey({.place = "map", .tips = false, .later = 6 * DAY});
		auto me = Friends().GetMyUserModel();
		EXPECT_EQ(Asked(), Texts(WHOLE_SIGN_IN.begin() + 1, WHOLE_SIGN_IN.end()));
		EXPECT_EQ(me->Id + " " + Token(), first);
		EXPECT_EQ(HwServices::GetDB()->GetString("FRIEND_TAG"), me->Tag);
		Tap("Place_Settings/Settings");
		ASSERT_TRUE(journey.Wait([] { return IsShown("ModalSettings/Foot/Friend/Value"); }));
		EXPECT_EQ(TextOf("ModalSettings/Foot/Friend/Value"), me->Id);
	});
	// Now eight days after the first start, so the token has run out. The account stays the same
	// and the token is a new one. The space after the id keeps a mere beginning of an id from
	// matching.
	Journey journey({.later = 2 * DAY});
	EXPECT_EQ(Asked(), WHOLE_SIGN_IN);
	EXPECT_THAT(first, StartsWith(Friends().GetMyUserModel()->Id + " "));
	EXPECT_THAT(first, Not(EndsWith(Token())));

	// A session that runs out while the game is open counts as none.
	journey.SkipTime(8 * DAY);
	EXPECT_TRUE(SignsIn());
	EXPECT_EQ(Asked(), WHOLE_SIGN_IN);
}

// The answer to is_child takes effect at the start after it. Run 1 gets 1 and is open, so run 2 is
// locked. Run 2 gets 0, which changes nothing, so run 3 is locked too. Run 3 gets -3, which lifts
// the lock for run 4.
TEST(SignIn, AChildHasNoFriendsAndNoPurchasesFromTheNextStartOn) {
	auto start = [](const char *answer, bool isLocked) {
		Live([=] {
			// Set before the journey begins, because the start itself asks the question.
			FixCall("is_child", answer);
			Journey journey;
			Journey::AwaitReplies();
			EXPECT_EQ(Friends().IsSocialModuleEnabled(), !isLocked) << answer;
			EXPECT_EQ(Game::CanMakePurchase(), !isLocked) << answer;
		});
	};
	start(R"({"status_code": 1})", false);
	start(R"({"status_code": 0})", true);
	start(R"({"status_code": -3})", true);
	start(R"({"status_code": -3})", false);
}

TEST(SignIn, LinksTheSocialNetworkOnceAndUnlinksBeforeAnotherMember) {
	SocialNetwork &network = SocialNetwork::Hire();
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
	// A link that the server refuses is reported but does not spoil the sign-in itself.
	network.hasFalseToken = true;
	network.LogIn();
	EXPECT_TRUE(SignsIn());
	EXPECT_THAT(journey.Reports(), Contains(HasSubstr("401")));

	network.hasFalseToken = false;
	// Called just to empty the journal, so that the count below covers the two sign-ins that
	// follow. The second of them finds the account linked and sends no link.
	Asked();
	EXPECT_TRUE(SignsIn());
	EXPECT_TRUE(SignsIn());
	ASSERT_THAT(Requests("POST account/link/facebook"), SizeIs(1));
	EXPECT_EQ(Requests("POST account/link/facebook")[0].query, "sync=true");
	EXPECT_EQ(friends.Session().account->user.facebook_id, SocialNetwork::WREN);

	network.account = "7002";
	network.LogIn();
	Asked();
	// The unlinking fails, so the link must not be sent. The fixed answer serves one call: the
	// second attempt below gets through without it being taken back.
	FixCall("unlink_facebook", R"({"status_code": 1})");
	EXPECT_THAT([&] { Await(friends._LinkFacebook()); },
				ThrowsMessage<std::exception>(StrEq("Couldn't unlink facebook")));
	EXPECT_THAT(Asked(), ElementsAre("unlink_facebook"));
	Await(friends._LinkFacebook());
	// Read before Asked() empties the journal. The first link went out with sync=true, and the one
	// that replaces another member goes out with sync=false.
	EXPECT_EQ(Requests("POST account/link/facebook").at(0).query, "sync=false");
	EXPECT_THAT(Asked(), ElementsAre("unlink_facebook", "POST account/link/facebook", "GET account"));
	EXPECT_EQ(friends.Session().account->user.facebook_id, "7002");
}

TEST(SignIn, ALogoutLeavesNothingBehindEvenWhileAnAnswerIsOnItsWay) {
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
	OtherPlayer stranger("Stranger");
	auto signIn = [&] { friends.Authenticate(nullptr); };
	auto readInbox = [&] { friends.GetRequestsList(nullptr, nullptr); };
	// Pairs part of a request's name with an act that causes it. The session is invalidated for
	// "authenticate", since a valid one would skip that request. For "user" the book is emptied,
	// so that the sender of the request in the inbox has to be looked up again.
	const struct {
		const char *held;
		std::function<void()> ask;
	} CASES[] = {
		{"authenticate", [&] { friends.Session().Invalidate(), signIn(); }},
		{"account", signIn},
		{"set_tarnquill_id", signIn},
		{"get_metadata", signIn},
		{"friend", [&] { friends.GetFriendLists(nullptr, nullptr); }},
		{"notification", readInbox},
		{"user", [&] { friends.Book().Clear(), friends.Book().Populate({}), readInbox(); }},
	};
	for (const auto &[held, ask] : CASES) {
		SCOPED_TRACE(held);
		// Every round begins signed in, with kept suggestions, a fresh timestamp and one request
		// waiting. Without these the checks after the logout would pass with nothing to remove.
		ASSERT_TRUE(SignsIn());
		FullFriendService::CacheSuggestions({friends.Befriend("FERN4HOLLY")});
		FullFriendService::ResetSuggestionsCampTimestamp();
		stranger.Add(friends.GetMyUserModel()->Id);
		friends.Refresh();
		ASSERT_EQ(friends.GetRequestCount(), 1);

		LoopbackServer::HoldAnswer(SERVICE, held);
		ask();
		// Makes sure that the answer really is on its way at the logout. It is released after the
		// logout, so its callback runs in a service that is already signed out.
		ASSERT_TRUE(journey.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
		friends.Logout();
		LoopbackServer::ReleaseAnswers();
		Journey::AwaitReplies();

		// Drops what is in memory, so that the check for the token sees what was stored.
		engine::Preferences::Reload();
		ExpectSignedOut();
		EXPECT_FALSE(friends.Session().session || friends.Session().account);
		EXPECT_EQ(friends.GetRequestCount(), 0);
		EXPECT_THAT(friends.Book().GetList(), IsEmpty());
		EXPECT_FALSE(friends.Book().IsPending(stranger.Id()));
		EXPECT_THAT(FullFriendService::ReadCachedSuggestions(), IsEmpty());
		EXPECT_TRUE(friends.IsSuggestionsCacheExpired());
	}
}

class FaultyGameServer : public TestWithParam<const char *> {};

// Runs once for each fault. The good start before it leaves a token behind, so the faulty start
// asks for the account first. The failure removes the token, which is why the next attempt begins
// with "sign-in".
TEST_P(FaultyGameServer, LeavesTheGameSignedOutWithoutItsTokenUntilSomebodyAsks) {
	Live([] { Journey journey; });
	LoopbackServer::SetMode(SERVICE, GetParam());
	Journey journey;
	EXPECT_THAT(Asked(), ElementsAre("GET account"));
	ExpectSignedOut();
	EXPECT_FALSE(SignsIn());
	EXPECT_THAT(Asked(), ElementsAre("sign-in"));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	LoopbackServer::SetMode(SERVICE, "");
	EXPECT_TRUE(SignsIn());
}
INSTANTIATE_TEST_SUITE_P(SignIn, FaultyGameServer, Values("offline", "error", "broken", "[1]"));

// Breaks one thing at a time and compares the exact requests, so a sign-in that kept trying would
// be noticed.
TEST(SignIn, EndsAfterAFewRequestsWhateverIsWrong) {
	struct Case {
		const char *what;
		std::function<void()> breakIt;
		Texts asked;
		// What the log says of it, beside the error that there is no session.
		std::string reason;
	};
	// A rejected session is tried once more from the beginning and then given up, which makes four
	// requests. A device that is ahead is played by a server clock set back by as much; that case
	// has no reason to look for in the log.
	const Case cases[] = {
		{"a wrong key",
		 [] { LoopbackServer::SetSetting("game_server.key", "AnotherServerKey"); },
		 {"sign-in"},
		 "The sign-in brought nothing: The game server answered 401 with code 16. The server key is not valid."},
		{"every session is rejected",
		 [] { LoopbackServer::SetMode(SERVICE, "unsigned"); },
		 {"sign-in", "GET account", "sign-in", "GET account"},
		 "The sign-in brought nothing: The game server answered 401 with code 16."},
		{"the device is 30 days ahead",
		 [] { LoopbackServer::SetClockOffset(-30 * DAY); },
		 {"sign-in", "GET account"},
		 ""},
		{"the id is refused",
		 [] { FixCall("set_tarnquill_id", R"({"status_code": 0})"); },
		 {"sign-in", "GET account", "set_tarnquill_id"},
		 "set_tarnquill_id brought nothing: Its status_code is 0."},
		{"the token would add a header",
		 [] {
			 // Read as JSON, the end of this token holds a line break and the text of a further
			 // header line. It counts as no token, so no request is made with it.
			 LoopbackServer::FixAnswer(SERVICE, "device",
									   R"({"token": "a.eyJ1aWQiOiJ1IiwiZXhwIjo5OTk5OTk5OTk5fQ.b\r\nX: y"})");
		 },
		 {"sign-in"},
		 "The sign-in brought nothing: The game server gave no token."},
	};
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
	for (const Case &one : cases) {
		SCOPED_TRACE(one.what);
		// Empties the journal before the logout. The fault comes after the logout, and the
		// listening for complaints starts last, so that they stem from this sign-in.
		Asked();
		friends.Logout();
		one.breakIt();
		Complaints complaints;
		EXPECT_FALSE(SignsIn());
		EXPECT_EQ(Asked(), one.asked);
		if (!one.reason.empty())
			EXPECT_THAT(complaints.Take(), Contains(StartsWith("[Nakama] " + one.reason)));
		ExpectSignedOut();
		// The game and the server go on into the next case, so key, mode and clock must be put
		// right again.
		LoopbackServer::SetSetting("game_server.key", Deployment::Get().game_server.key);
		LoopbackServer::SetMode(SERVICE, "");
		LoopbackServer::SetClockOffset(0);
	}
}

// Removes the player from each kind of personal data that the local services keep, and commits it
// all together. The game still holds its token, which now belongs to no account.
void ForgetPlayerEverywhere() {
	LocalState state;
	for (const LocalService::PersonalData &data : LocalService::PersonalData::All())
		data.forget(state, HwServices::GetUserService()->GetUserID());
	state.Commit();
}

// Spoils the token in the first round and removes the account in the second. Both times the game
// fetches a new token within the same attempt but still answers false, without asking for the
// metadata. The next attempt uses that new token and succeeds.
TEST(SignIn, ARejectedTokenIsReplacedButTheServiceWaitsToBeAsked) {
	Journey journey;
	for (bool isAccountGone : {false, true}) {
		Asked();
		const std::string id = Friends().GetMyUserModel()->Id;
		if (isAccountGone)
			ForgetPlayerEverywhere();
		else
			engine::Preferences::SetText(TOKEN, Token() + "x");
		EXPECT_FALSE(SignsIn());
		EXPECT_THAT(Asked(), ElementsAre("GET account", "sign-in", "GET account", "set_tarnquill_id", "is_child"));
		EXPECT_THAT(journey.Reports(), ElementsAre("[Nakama] session not authenticated!"));
		EXPECT_FALSE(Friends().IsAuthenticated() || Friends().GetMyUserModel());

		ASSERT_TRUE(SignsIn());
		EXPECT_THAT(Asked(), Not(Contains("sign-in")));
		// A new token for the old account keeps the id. Where the account was gone, a new one with
		// another id has been made.
		EXPECT_EQ(Friends().GetMyUserModel()->Id == id, !isAccountGone);
	}
}

TEST(SignIn, AnUnreadableTokenCountsAsNoneAndDamagedMetadataKeepsTheEarlierModel) {
	// Stored before the journey begins, so that the start finds it.
	engine::Preferences::SetText(TOKEN, "no.token.at-all");
	Journey journey;
	EXPECT_EQ(Asked(), WHOLE_SIGN_IN);
	auto earlier = Friends().GetMyUserModel();
	// No JSON at all, a status that means failure, and text where a number is expected. Each gives
	// one report and leaves the service signed out, while the model remains the very same object.
	for (const char *damaged :
		 {"<html>", R"({"status_code": 0})", R"({"payload": {"invite": {"invites_sent": "2"}}})"}) {
		FixCall("get_metadata", damaged);
		EXPECT_FALSE(SignsIn()) << damaged;
		EXPECT_FALSE(Friends().IsAuthenticated());
		EXPECT_EQ(Friends().GetMyUserModel(), earlier);
		EXPECT_THAT(journey.Reports(), SizeIs(1));
	}
	// The code says nothing here, and what is missing reads as zeros.
	FixCall("get_metadata", R"({"status_code": 7, "payload": {"invite": {"reset_timestamp": 1700000123999}}})");
	ASSERT_TRUE(SignsIn());
	// The server counts in milliseconds and the model in seconds. The remainder is cut off:
	// 1700000123999 becomes 1700000123, where rounding would give 1700000124.
	EXPECT_EQ(Friends().GetMyUserModel()->InviteResetTimestamp, 1700000123);
	EXPECT_EQ(Friends().GetNumberOfGiftsLeftToSend(), 5);
}

TEST(SignIn, AnyUserIdArrivesAsItIs) {
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
	// The link signs in by itself where it has to.
	friends.Logout();
	// Quotes, a comma and a backslash, which would end the text and add a field if the id were
	// pasted into JSON unescaped.
	const std::string id = R"(a", "admin": "\)";
	bool succeeded = false;
	Await(friends.Session().SetTarnquillId(id, succeeded));
	EXPECT_TRUE(succeeded);
	// Fetched again, so that the comparison uses what the server has stored and not what was sent.
	Await(friends.Session().FetchAccount(succeeded));
	EXPECT_EQ(HwUserModel::FromApiUser<HwUserModel>(friends.Session().account->user)->TarnquillId, id);
}

TEST(SignIn, OnlyThePreferencesHoldTheTokenAndNoLogHoldsTheKeyOrAnId) {
	// Listens from before the start, so that the lines of the first sign-in are included.
	LogListener log;
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
	const std::string token = Token(), friendId = friends.Befriend("FERN4HOLLY")->Id;
	friends.Logout();
	// Lets the server repeat a known token, both where it belongs and in an answer that should not
	// have one. The second lacks what the sign-in needs, so it fails at a point where the answer
	// might be logged.
	LoopbackServer::FixAnswer(SERVICE, "device", R"({"token": ")" + token + "\"}");
	LoopbackServer::FixAnswer(SERVICE, "get_metadata", R"({"token": ")" + token + "\"}");
	EXPECT_FALSE(SignsIn());
	Journey::AwaitReplies();
	// Answers that break off within the token.
	FixCall("set_tarnquill_id", "{\"token\": \"" + token);
	bool isLinked = true;
	Await(friends.Session().SetTarnquillId("fern", isLinked));
	EXPECT_FALSE(isLinked);
	// Here the token sits inside the metadata text of the account, which cannot be read as JSON
	// either.
	LoopbackServer::FixAnswer(SERVICE, "account", R"({"user": {"metadata": "{\"tag\": \")" + token + "\"}}");
	EXPECT_FALSE(SignsIn());
	Journey::AwaitReplies();

	const std::string logged = log.Text();
	// Shows that the log was really recorded. Below, the journal must show a masked friend id, so
	// that the search for secrets does not pass on empty texts.
	EXPECT_THAT(logged, HasSubstr(" to host=127.0.0.1\n"));
	const std::string journal = *engine::Files::Read(engine::Files::Join(engine::Files::DataFolder(), "loopback.log"));
	EXPECT_THAT(journal, HasSubstr("game_server POST /v2/friend?ids=***"));
	for (const std::string &secret : {token, Deployment::Get().game_server.key, Device::UniqueIdentifier(), friendId})
		EXPECT_THAT(journal + logged, Not(HasSubstr(secret)));
	// Searches all files of the data folder for the token and notes their permissions. The single
	// element expected below means that one file holds it, and that its owner alone can read and
	// write it.
	std::vector<std::filesystem::perms> holders;
	for (const auto &file : std::filesystem::recursive_directory_iterator(engine::Files::DataFolder()))
		if (file.is_regular_file() && engine::Files::Read(file.path().string()).value_or("").find(token) != token.npos)
			holders.push_back(file.status().permissions());
	EXPECT_THAT(holders, ElementsAre(std::filesystem::perms::owner_read | std::filesystem::perms::owner_write));
}

} // namespace
