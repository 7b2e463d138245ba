// Players meet at the game server: its rules, the calls that lead there, and the books that they fill.

#include "support/services/GameServer.h"
#include "engine/log/CrashReporter.h"
#include "engine/text/Json.h"
#include "platform/SocialKit.h"
#include "platform/local/LocalSocialKit.h"
#include "social/HwGiftManager.h"
#include "social/gameserver/HwNakamaSessionApi.h"
#include "support/Journey.h"
#include "support/services/FullFriendService.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace LocalGameServer;
using namespace testing;
using GameServer::Notification;
using User = FullFriendService::User;
using Users = FullFriendService::Users;

namespace {

// Drives the friend service against a local game server and compares the server's answers with
// what reaches the friend book and the inbox. The service under test acts for the player of the
// running game, while an OtherPlayer holds a session of its own and calls the server directly.
// AnswerTo and Await turn callbacks and pending calls into plain results, so that one step is
// finished before the next begins. Moving the clock reaches the daily limits, and fixed or lost
// answers reach the failures.
constexpr int HOUR = 3600;

// Gives what a request tells its callback.
template <class... Told, class Request>
std::tuple<std::decay_t<Told>...> AnswerTo(Request request) {
	// The callback shares the slot, so an answer that comes after the wait has given up still
	// finds it. Decayed types keep copies, as references could end with the callback.
	auto answer = std::make_shared<std::optional<std::tuple<std::decay_t<Told>...>>>();
	request(engine::Callback<Told...>([answer](Told... told) { answer->emplace(told...); }));
	Journey::Wait([&] { return answer->has_value(); });
	return answer->value();
}

// Success tells nothing and failure tells a code. Both go through one callback, with 0 standing
// for success, so the result is a single GiftErrorCode.
GiftErrorCode SendGift(FullFriendService &friends, User to) {
	auto [code] = AnswerTo<int>([&](engine::Callback<int> done) {
		friends.SendGiftToUser(to, {to->Id, "Life_Orb_1_Root"}, [done] { done(0); }, done);
	});
	return GiftErrorCode(code);
}

// One start of the game on a device of that name. All devices share one set of services.
std::string OnDevice(const std::string &name, const std::function<void(FullFriendService &)> &play) {
	// What play gives to Tell comes back as the result, which carries a tag from one start to the
	// next. Reports that a step expects must be read inside play, since an empty list is demanded
	// after it.
	return LiveOn(name, [&] {
		FullFriendService &friends = FullFriendService::Hire();
		Journey journey;
		play(friends);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
}

class AtTheGameServer : public Test {
protected:
	std::string MyId() { return friends.GetMyUserModel()->Id; }
	// The other player's request goes first, so Befriend accepts it and both are friends at once.
	// The other way round the friendship would only be pending.
	User Meet(OtherPlayer &other) {
		other.Add(MyId());
		return friends.Befriend(other.Tag());
	}
	bool Parses(std::vector<Notification> notifications) {
		bool succeeded = false;
		Await(friends.ParseNotifications(std::move(notifications), succeeded));
		return succeeded;
	}
	std::tuple<bool, Users> Suggestions() {
		return AnswerTo<bool, const Users &>([&](auto done) { friends.Api().FindSuggestions(done); });
	}
	std::tuple<bool, User> Search(const std::string &tag) {
		return AnswerTo<bool, User>([&](auto done) { friends.Api().FindUser(tag, done); });
	}

	FullFriendService &friends = FullFriendService::Hire();
	Journey journey;
};

TEST(TwoDevices, BecomeFriendsAndPassAGiftOverRestarts) {
	const std::string tagOfA = OnDevice("a", [](FullFriendService &friends) {
		friends.NameCamp("Ann's Nook");
		Tell(friends.GetMyUserModel()->Tag);
	});
	OnDevice("b", [&](FullFriendService &friends) {
		friends.NameCamp("Bo's Bay");
		User ann = friends.Befriend(tagOfA);
		EXPECT_EQ(ann->CampName, "Ann's Nook");
		EXPECT_TRUE(friends.HasInviteBeenSent(ann));
		// Ann hasn't accepted yet, and a pending friend can't be given anything.
		EXPECT_EQ(SendGift(friends, ann), GiftErrorCode::ServerError);
	});
	OnDevice("a", [](FullFriendService &friends) {
		EXPECT_TRUE(friends.HasCampProfileBeenSet());
		friends.Refresh();
		auto request = std::dynamic_pointer_cast<HwFriendRequestModel>(friends.Inbox().GetList(5).at(0));
		EXPECT_EQ(request->From->CampName, "Bo's Bay");
		AnswerTo<const std::string &>([&](auto done) { friends.RespondFriendRequest(request, 0, done, nullptr); });
		friends.Refresh();
		EXPECT_EQ(friends.GetRequestCount(), 0);
	});
	OnDevice("b", [&](FullFriendService &friends) {
		friends.Refresh();
		User ann = friends.Book().GetFriendByTag(tagOfA, false);
		ASSERT_TRUE(ann);
		EXPECT_EQ(SendGift(friends, ann), GiftErrorCode::Success);
		EXPECT_TRUE(friends.HasUserBeenSentGift(ann));
		EXPECT_EQ(friends.GetNumberOfGiftsLeftToSend(), 4);
	});
	OnDevice("a", [](FullFriendService &friends) {
		friends.Refresh();
		// A second refresh must not list the unclaimed gift twice.
		friends.Refresh();
		ASSERT_EQ(friends.GetRequestCount(), 1);
		auto gift = std::dynamic_pointer_cast<HwGiftRequestModel>(friends.Inbox().GetList(5).at(0));
		EXPECT_EQ(gift->From->CampName + " " + gift->GiftID, "Bo's Bay Life_Orb_1_Root");
		AnswerTo<const FullFriendService::Keys &>(
			[&](auto done) { friends.RespondGiftRequest(gift->RequestKey, 1, done, nullptr); });
		// A claimed gift must be gone from the server too, or this refresh would bring it back.
		friends.Refresh();
		EXPECT_EQ(friends.GetRequestCount(), 0);
	});
}

TEST_F(AtTheGameServer, AnAcceptanceMovesThePlayerToTheFriendsOnceItsNotificationIsDeleted) {
	OtherPlayer ann("Ann");
	friends.Befriend(ann.Tag());
	EXPECT_THAT(ann.Inbox(), ElementsAre(Field(&Notification::code, -2)));
	ann.Add(MyId());

	NotificationResponse listed;
	Await(friends.Api().GetNotifications(10, "", listed));
	ASSERT_THAT(listed.notifications, ElementsAre(Field(&Notification::code, -3)));
	// The deletion gets an answer that is no JSON. Parsing still succeeds, but Ann stays pending,
	// so the same notification can be handled again below.
	LoopbackServer::FixAnswer(SERVICE, "notification", "<html>");
	EXPECT_TRUE(Parses(listed.notifications));
	EXPECT_THAT(journey.Reports(), ElementsAre(StartsWith("[Nakama] consume notification failed: ")));
	EXPECT_TRUE(friends.Book().IsPending(ann.Id()));

	// A cursor gives only what is newer.
	ann.SendGift(MyId());
	NotificationResponse newer;
	Await(friends.Api().GetNotifications(10, listed.cursor, newer));
	EXPECT_THAT(newer.notifications, ElementsAre(Field(&Notification::code, 10)));

	EXPECT_TRUE(Parses(listed.notifications));
	EXPECT_FALSE(friends.Book().IsPending(ann.Id()));
	EXPECT_EQ(friends.Book().GetFriendById(ann.Id())->CampName, "Ann");
	Await(friends.Api().GetNotifications(10, "", listed));
	EXPECT_THAT(listed.notifications, ElementsAre(Field(&Notification::code, 10)));

	EXPECT_FALSE(friends.Inbox().IsStale());
	// 31 seconds are enough to make the inbox stale but not to empty the book, which stops
	// counting as populated within the next 600.
	journey.SkipTime(31);
	EXPECT_TRUE(friends.Inbox().IsStale() && friends.Book().IsPopulated());
	journey.SkipTime(600);
	EXPECT_FALSE(friends.Book().IsPopulated());
}

TEST_F(AtTheGameServer, WhatHasNoSenderOrNoGiftStaysOutOfTheInbox) {
	const std::string fern = friends.Befriend("FERN4HOLLY")->Id, ember = friends.Find("EMBER9PEAK")->Id;
	// Each entry holds id, code, sender and content. Only n4 and n6 get into the inbox: n1 lacks
	// the gift, n2 the sender, n3 and n5 name a user who doesn't exist, and n7 has a code that the
	// inbox doesn't take.
	const std::vector<Notification> notifications = {{"n1", 10, fern, "{}"},
													 {"n2", 10, "", R"({"gift_id": "Grass_1"})"},
													 {"n3", 10, "gone", R"({"gift_id": "Grass_1"})"},
													 {"n4", 10, fern, R"({"gift_id": "Grass_1"})"},
													 {"n5", -2, "gone", ""},
													 {"n6", -2, ember, ""},
													 {"n7", 99, fern, ""}};
	LoopbackServer::ClearJournal();
	EXPECT_TRUE(Parses(notifications));
	Journey::AwaitReplies();
	EXPECT_THAT(friends.Inbox().GetList(9), ElementsAre(Pointee(Field(&HwBaseRequestModel::RequestKey, "n4")),
														Pointee(Field(&HwBaseRequestModel::RequestKey, "n6"))));
	// Only the request without a known sender is deleted at the server. The faulty gifts are
	// reported and left there.
	EXPECT_THAT(Requests("DELETE notification"), ElementsAre(Field(&LoopbackServer::Request::query, "ids=n5")));
	EXPECT_THAT(journey.Reports(),
				IsSupersetOf<Matcher<std::string>>(
					{HasSubstr("Received gift [id=n1] with invalid data: {}"), HasSubstr("Received gift [id=n2]"),
					 HasSubstr("[Nakama] Received a gift but failed to find friend ID=gone, gift=Grass_1")}));
	EXPECT_EQ(engine::CrashReporter::Records().back().name, "Missing sender data in frined request");
	EXPECT_EQ(engine::CrashReporter::Records().back().reason,
			  R"(Sender ID's: ["gone"] coming from notifications: ["n5"])");

	// Here the lookup of the sender itself fails. Nothing is known about the user, so the parsing
	// fails as a whole, unlike with n5, whose sender is known to be missing.
	LoopbackServer::LoseAnswer(SERVICE, "/v2/user");
	EXPECT_FALSE(Parses({{"n8", -2, "another", ""}}));
}

TEST_F(AtTheGameServer, FiveGiftsADayGoToFiveFriendsWithRoomInTheirInbox) {
	Users neighbours;
	for (const char *tag : {"FERN4HOLLY", "EMBER9PEAK", "MOON7BROOK", "OTTER3COVE", "WREN2QUIET"})
		neighbours.push_back(friends.Befriend(tag));
	OtherPlayer ann("Ann");
	User friendAnn = Meet(ann);
	EXPECT_EQ(SendGift(friends, neighbours[0]), GiftErrorCode::Success);
	EXPECT_EQ(SendGift(friends, neighbours[0]), GiftErrorCode::RecipientAlreadySent);
	// The first gift starts a period of 24 hours. Four more after 23 hours fill the limit of five,
	// and the refused second gift to the same friend took no place.
	journey.SkipTime(23 * HOUR);
	for (size_t i = 1; i < neighbours.size(); i++)
		EXPECT_EQ(SendGift(friends, neighbours[i]), GiftErrorCode::Success);
	EXPECT_EQ(SendGift(friends, friendAnn), GiftErrorCode::RecipientLimitReached);

	// The period began with the first gift. Ann never looks into her inbox.
	journey.SkipTime(HOUR);
	for (int day = 0; day < 10; day++) {
		EXPECT_EQ(SendGift(friends, friendAnn), GiftErrorCode::Success) << day;
		journey.SkipTime(24 * HOUR);
		// A session doesn't outlast the skipped days, so the player signs in again each time. Ann
		// doesn't, and at the end her call is refused with code 16.
		AnswerTo<bool>([&](auto done) { friends.Authenticate(done); });
	}
	// Ten unread gifts fill Ann's inbox. The refused eleventh doesn't use up one of the day's
	// gifts, as the empty recipients show.
	EXPECT_EQ(SendGift(friends, friendAnn), GiftErrorCode::RecipientInboxFull);
	AnswerTo<bool>([&](auto done) { friends.Authenticate(done); });
	EXPECT_THAT(friends.GetMyUserModel()->GiftRecipients, IsEmpty());
	EXPECT_THAT([&] { ann.Inbox(); }, Throws<GameServer::ApiError>(Field(&GameServer::ApiError::grpcCode, 16)));
}

TEST_F(AtTheGameServer, FourInvitationsEarnARewardNineTimes) {
	OtherPlayer ann("Ann");
	int rewards = 0;
	for (int invitation = 1; invitation <= 40; invitation++) {
		// Only the server's clock runs, so Ann signs in again.
		LoopbackServer::SetClockOffset(invitation * 23 * HOUR);
		if (invitation % 7 == 0)
			ann = OtherPlayer("Ann");
		ASSERT_EQ(ann.Call("send_social_network_invite").status_code, 0);
		// The claim is tried after each invitation and must fail in between: 3 invitations give 0
		// rewards, 4 give 1, 36 give 9, and 40 still give 9.
		rewards += ann.Call("claim_social_reward").status_code == 0;
		ASSERT_EQ(rewards, std::min(9, invitation / 4));
	}
}

TEST_F(AtTheGameServer, NothingOfABlockedPlayerArrivesUntilTheBlockIsLifted) {
	OtherPlayer rascal("Rascal");
	User user = Meet(rascal);
	rascal.SendGift(MyId());
	AnswerTo<>([&](auto done) { friends.BlockPlayer(user, done, nullptr); });
	// Rascal drops the friendship and asks again, which must not lift the block.
	Await(rascal.client.DeleteFriends(rascal.session, {MyId()}));
	rascal.Add(MyId());
	EXPECT_EQ(rascal.SendGift(MyId()), -1);
	EXPECT_NE(rascal.Call("find_user_by_tag", Request::Of("tag", friends.GetMyUserModel()->Tag)).status_code, 0);
	// Clearing makes the refresh build the inbox from the server alone, so the gift from before
	// the block would show if it were still delivered.
	friends.Inbox().Clear();
	friends.Refresh();
	EXPECT_EQ(friends.GetRequestCount(), 0);
	// The last argument lets blocked players be found as well.
	EXPECT_FALSE(friends.Book().GetFriendByTag(rascal.Tag(), false));
	EXPECT_TRUE(friends.Book().GetFriendByTag(rascal.Tag(), true));

	AnswerTo<>([&](auto done) { friends.UnblockPlayer(user, done, nullptr); });
	rascal.Add(MyId());
	friends.Refresh();
	ASSERT_EQ(friends.GetRequestCount(), 1);
	// A request is declined by its sender's tag.
	bool succeeded = false;
	Await(friends.Api().DeclineInvitation(rascal.Tag(), friends.Inbox().GetList(1)[0]->RequestKey, true, succeeded));
	friends.Inbox().Clear();
	friends.Refresh();
	EXPECT_TRUE(succeeded && friends.Book().GetFriendById(rascal.Id())->IsBlocked);
	EXPECT_EQ(friends.GetRequestCount(), 0);
}

TEST_F(AtTheGameServer, StrangersWithACampNameAreSuggestedFirstAndALongListComesWhole) {
	OtherPlayer nameless("");
	friends.Befriend("EMBER9PEAK");
	const Users users = std::get<Users>(Suggestions());
	std::vector<std::string> tags;
	for (const User &user : users)
		tags.push_back(user->Tag);
	ASSERT_THAT(tags,
				ElementsAre("FERN4HOLLY", "MOON7BROOK", "OTTER3COVE", nameless.Tag(), "WREN2QUIET", "MOSS5STONE"));
	EXPECT_THAT(users[0]->GetStats(), FieldsAre("Level_Grasslands_5", 120, 9, 8400, 14));
	EXPECT_THAT(users[1]->ProfilePicUrl, StartsWith("http://"));

	engine::Json crowd;
	tags.clear();
	for (int i = 0; i < 130; i++)
		crowd.push_back({{"name", tags.emplace_back("CROWD" + std::to_string(i))}});
	// Ember has to go first, or the list would hold 131 friends.
	Await(friends.Session().client.DeleteFriends(friends.Session().session, {}, {"EMBER9PEAK"}));
	LoopbackServer::SetOffers("neighbour", engine::PrintJson(crowd));
	Await(friends.Session().client.AddFriends(friends.Session().session, {}, tags));
	LoopbackServer::ClearJournal();
	friends.Refresh();
	// The list comes in pages. 130 friends take two requests, and the last name shows that the
	// second page was added in order.
	EXPECT_THAT(Requests("GET friend"), SizeIs(2));
	ASSERT_THAT(friends.Book().GetList(), SizeIs(130));
	EXPECT_EQ(friends.Book().GetList().back()->Tag, "CROWD129");
}

TEST_F(AtTheGameServer, AVisitGivesWhatTheHostHasStored) {
	auto visitTo = [&](const std::string &id) {
		VisitResponse visit;
		Await(friends.Api().VisitFriend(id, visit));
		return visit;
	};
	OtherPlayer ann("Ann");
	EXPECT_FALSE(visitTo(ann.Id()).success);
	ann.Call("save_upload", R"({"data": {"Level_Home": "home", "_ownedMonsters": "dragons"}})");
	EXPECT_THAT(visitTo(ann.Id()), FieldsAre(true, FieldsAre("home", "dragons")));
	Await(ann.client.BlockFriends(ann.session, {MyId()}));
	EXPECT_FALSE(visitTo(ann.Id()).success);

	const std::string neighbour = friends.Find("FERN4HOLLY")->Id;
	const VisitData fern = visitTo(neighbour).data;
	EXPECT_TRUE(FullFriendService::ProcessFriendCamp(fern.camp, fern.dragons));
	// A camp that is only an empty list fails the visit without a report.
	LoopbackServer::SetOffers("camp", "[]");
	EXPECT_FALSE(visitTo(neighbour).success);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(AtTheGameServer, ALinkWithImportBringsTheFriendsOfTheSocialNetwork) {
	auto link = [](const GameServer::Client &client, const GameServer::Session &session, const char *member) {
		// The current token belongs to whoever logged in last, so it must be read before the next
		// login.
		LocalSocialKit::LogIn(member);
		Await(client.LinkFacebook(session, SocialKit::CurrentAccessToken().value().TokenString, true));
	};
	OtherPlayer tobin("Tobin"), garrick("Garrick");
	link(tobin.client, tobin.session, "7002");
	link(garrick.client, garrick.session, "7005");
	// The player links last, when the server already knows both accounts. Only Tobin is a friend
	// of 7001 in the network, so Garrick isn't imported.
	link(friends.Session().client, *friends.Session().session, "7001");
	friends.Refresh();
	EXPECT_THAT(friends.Book().GetList(), ElementsAre(Pointee(Field(&HwUserModel::CampName, "Tobin"))));
}

TEST(GameServerErrors, LeaveOutWhatMayBeAToken) {
	EXPECT_STREQ(GameServer::ApiError(401, 16, "Bad token \"dG9rZW4tb2YtdGhlLXBsYXllcg\"").what(),
				 "The game server answered 401 with code 16. Bad token \"...\"");
}

TEST_F(AtTheGameServer, AnswersOfAnotherShapeFailOnlyTheirOwnRequest) {
	// A list holds no users, which counts as an empty answer and not as a failure.
	FixCall("find_random_suggestions", R"({"status_code": 0, "payload": [1]})");
	EXPECT_THAT(Suggestions(), FieldsAre(true, IsEmpty()));
	// The quote and the backslash must be escaped in the request. Then it is a plain search that
	// finds nobody and reports nothing.
	EXPECT_THAT(Search(R"(NO"BODY\)"), FieldsAre(false, IsNull()));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	const std::pair<const char *, const char *> suggestions[] = {
		{R"({"status_code": 4})", "[Nakama] find suggestions returned code=4"},
		{R"({"payload": {"users": 3}})", "[Nakama] find suggestions failed: "},
		{R"({"payload": {"users": [null]}})", "[Nakama] find suggestions failed: "}};
	for (auto [envelope, line] : suggestions) {
		FixCall("find_random_suggestions", envelope);
		EXPECT_THAT(Suggestions(), FieldsAre(false, IsEmpty()));
		// Reading the reports empties them, so each pass sees just its own line.
		EXPECT_THAT(journey.Reports(), ElementsAre(StartsWith(line)));
	}
	FixCall("find_user_by_tag", R"({"status_code": 0, "payload": {"user": []}})");
	EXPECT_THAT(Search("FERN4HOLLY"), FieldsAre(false, IsNull()));
	EXPECT_THAT(journey.Reports(), ElementsAre(StartsWith("[Nakama] find user failed: ")));

	VisitResponse visit;
	FixCall("friend_visit", R"({"status_code": 0, "payload": {"camp": "a", "dragons": "b"}})");
	Await(friends.Api().VisitFriend("somebody", visit));
	EXPECT_FALSE(visit.success);

	// Those who are disabled, or in a state that the game doesn't know, are left out. Damaged metadata is a failure.
	bool succeeded = false;
	LoopbackServer::FixAnswer(SERVICE, "/v2/friend",
							  R"({"friends": [{"user": {"id": "a", "new": 1}}, {"user": {"id": "b"}, "state": 9},
								  {"user": {"id": "c", "metadata": "{\"disabled\": true}"}}]})");
	Await(friends.FetchFriends(succeeded));
	EXPECT_THAT(friends.Book().GetList(), ElementsAre(Pointee(Field(&HwUserModel::Id, "a"))));
	LoopbackServer::FixAnswer(SERVICE, "/v2/friend", R"({"friends": [{"user": {"id": "d", "metadata": "{"}}]})");
	EXPECT_ANY_THROW(Await(friends.FetchFriends(succeeded)));

	// The notification of an invitation stays when the answer to it fails.
	Journey::AwaitReplies();
	LoopbackServer::ClearJournal();
	// Nobody can befriend themselves, so this fails. The journal below then holds no deletion of
	// n1.
	Await(friends.Api().AcceptInvitation(MyId(), "n1", succeeded));
	EXPECT_FALSE(succeeded);
	// Without a session the gift fails before a request leaves, so the journal gets no entry for
	// it.
	friends.Session().Invalidate();
	EXPECT_EQ(SendGift(friends, friends.GetMyUserModel()), GiftErrorCode::ServerError);
	EXPECT_THAT(Names(), ElementsAre("POST friend"));
	EXPECT_THAT(journey.Reports(), ElementsAre(StartsWith("[Nakama] accept invitation failed: "),
											   StartsWith("[Nakama] send gift failed: ")));
}

} // namespace
