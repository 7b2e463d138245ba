// The older friend service and the game backend's social messages, against the backend of this machine.

#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "framework/Context.h"
#include "framework/HwException.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "platform/BackendClient.h"
#include "platform/local/LocalState.h"
#include "social/HwGiftManager.h"
#include "social/HwRequestModels.h"
#include "social/gamebackend/HwSocialFriendsService.h"
#include "social/gamebackend/QDSocialGBSModule.h"
#include "support/Journey.h"
#include "support/services/Arrivals.h"
#include "support/services/Backend.h"
#include "support/services/Visits.h"
#include "sync/backend/GameBackend.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace testing;
using engine::Json;
using Module = QDSocialGBSModule;
using Service = HwSocialFriendsService;

namespace {

constexpr double HOUR = 3600;
// Two players whom the backend of this machine knows from the start. In the friend lists below
// they appear as FERN4HOLLY and EMBER9PEAK.
const std::string FERN_ID = "20000000000000000000000000000001", EMBER_ID = "20000000000000000000000000000002";

// The comma expression chooses the older service before the base class starts the game. The
// members are set up after the base, so they find a running game, and me has to stay below service
// because it reads from it.
struct OlderJourney : Journey {
	OlderJourney() : Journey((ChooseOlderFriendService(), Departure{.tips = false})) {}

	Service &service = OlderFriendService();
	std::string me = service.GetMyUserModel()->Id;
};

// What came of one message: a reply, an error text, or neither if the wait ran out. The arrow goes
// through value(), which throws when there is no reply, so a test that reads a field of a failed
// message fails there instead of reading nonsense.
template <class Response>
struct Outcome {
	const Response *operator->() const { return &reply.value(); }

	std::optional<Response> reply;
	std::string error;
};

// Sends a message with that payload through the module, and waits for its outcome.
template <class Request, class... Payload>
auto AskOf(Module &module, void (Module::*operation)(Request), Payload... payload) {
	Outcome<typename Request::Response> outcome;
	(module.*operation)(Request(
		payload..., [&](const auto &reply) { outcome.reply.emplace(reply); },
		[&](const GameBackendServiceException &failure) { outcome.error = failure.what(); }));
	// Either callback ends the wait. A refusal or a mocked answer may already have arrived during
	// the call itself, and then there is nothing to wait for.
	Journey::Wait([&] { return outcome.reply || !outcome.error.empty(); });
	return outcome;
}

// Sends through the module that the game itself uses. A test with a module of its own calls AskOf
// directly.
template <class Request, class... Payload>
auto Ask(void (Module::*operation)(Request), Payload... payload) {
	return AskOf(*GameBackend::QDSocialModule(), operation, payload...);
}

// Calls an operation of the service that answers with one value. None stands for its error callback.
template <class T, class... Given, class... Arguments>
std::optional<T> Call(void (Service::*operation)(Given...), Arguments... arguments) {
	// T has to be named by the caller, because it occurs only in the result and inside the
	// callback, where it cannot be deduced. The types of the operation's parameters are deduced
	// from the member pointer.
	std::optional<T> answer;
	bool hasFailed = false;
	(OlderFriendService().*operation)(arguments..., [&](const T &value) { answer = value; }, [&] { hasFailed = true; });
	// An operation that calls neither callback fails the test here. Otherwise its empty result
	// would look the same as an error.
	EXPECT_TRUE(Journey::Wait([&] { return answer || hasFailed; }));
	return answer;
}

// Another player, who has asked to be the friend of this one and has sent them so many gifts.
void AddAdmirer(const std::string &id, const std::string &me, int gifts = 0) {
	// Writes straight into the state of the local backend, with no message sent. The request gets
	// the key "from ann" for ann, and the gifts get "gift 1", "gift 2" and so on. Those gift keys
	// carry no player id, so in these tests ann alone brings gifts. The profile is left without a
	// meta profile, which a later test relies on.
	LocalState state;
	state.Put("game_backend/users", id,
			  {{"profile", {{"hwProfileID", id}, {"playerTag", "TAG" + id}, {"campName", "Camp " + id}}},
			   {"player", "elsewhere"}});
	state.Put("game_backend/friend_requests", "from " + id, {{"from", id}, {"to", me}, {"source", "INGAME"}});
	for (int gift = 1; gift <= gifts; gift++)
		state.Put("game_backend/gifts", "gift " + std::to_string(gift), {{"from", id}, {"to", me}, {"gift", "Plum"}});
	state.Commit();
}

// The payload travels as JSON text inside an attribute, so it is parsed once more here. At least
// one such message must have been sent before, since back() needs an element.
Json LastRequestData(const std::string &message) {
	return engine::ReadJson(Backend::Requests(message).back().attributes.at("requestData"));
}

// Counts by a part of the name, so names with a prefix such as ADHOC_ are included. The result is
// a running total: to learn whether a step sent anything, compare the counts before and after it.
size_t CountSocialMessages() {
	ArrivedAt(Backend::SERVICE);
	return size_t(
		std::ranges::count_if(Backend::Names(), [](auto &name) { return name.find("qdSocial") != name.npos; }));
}

// Keeps the order of the list, so the result can be checked for order as well as for content.
std::vector<std::string> TagsOf(const auto &users) {
	std::vector<std::string> tags;
	for (const auto &user : users)
		tags.push_back(user->Tag);
	return tags;
}

} // namespace

// Changes the player's own profile message by message, reads it back by id, and then looks up
// others by list, by tag and by suggestion. The later reads depend on the earlier updates, so the
// order of the steps matters.
TEST(SocialMessages, ThoseOfProfilesComeBackFilled) {
	OlderJourney journey;
	auto enabled = Ask(&Module::EnableSocialModuleForPlayer);
	EXPECT_EQ(enabled->PlayerProfile->HwClientID, journey.me);
	EXPECT_EQ(enabled->PlayerProfile->PlayerTag, journey.service.GetMyUserModel()->Tag);
	EXPECT_EQ(enabled->Status + " " + enabled->Type, "ok ok");
	EXPECT_GT(enabled->ResponseTimestamp, 0);

	EXPECT_EQ(Ask(&Module::UpdatePlayerProfileCampName, "Nook")->PlayerProfile->CampName, "Nook");
	EXPECT_EQ(Ask(&Module::UpdatePlayerProfilePictureURL, "Profile_picture_3")->PlayerProfile->ProfilePictureURL,
			  "Profile_picture_3");
	EXPECT_THAT(Backend::Requests("qdSocialUpdatePlayerProfilePicture"), SizeIs(1));
	EXPECT_EQ(Ask(&Module::UpdatePlayerProfileCampData, "Dell", "Profile_picture_4")->PlayerProfile->CampName, "Dell");
	// All the figures differ, so two that were swapped on the way would show up. The comparison is
	// made on the dumped text, which fixes the order of the fields too.
	Ask(&Module::UpdatePlayerMetaProfile, PlayerMetaProfileRO{1, 2, 3, 4, "Level_Start_2"});
	Json sent = LastRequestData("qdSocialUpdatePlayerMetaProfile");
	EXPECT_EQ(sent["metaProfile"].dump(),
			  R"({"starCount":1,"dragonPower":2,"score":3,"dragonsDiscovered":4,"bestLevelID":"Level_Start_2"})");
	EXPECT_EQ(sent["hwClientID"], journey.me);
	// A lower bound in seconds, which a time of zero or one counted from the start of the game
	// would miss.
	EXPECT_GT(sent["requestTimestamp"], 1'700'000'000);

	// Copied out of the reply, because the outcome it belongs to is gone at the end of this
	// statement.
	PlayerProfileRO mine = *Ask(&Module::GetPlayerProfileByID, journey.me)->PlayerProfile;
	// The later update with both values has replaced "Nook" and Profile_picture_3.
	EXPECT_EQ(mine.CampName + " " + mine.ProfilePictureURL, "Dell Profile_picture_4");
	EXPECT_EQ(mine.MetaProfile->Score, 3);
	// Three ids go out and two profiles come back: an unknown id is left out of the list and
	// causes no error. An empty list of ids is a valid request as well.
	auto listed = Ask(&Module::GetPlayerProfileByIDList, std::vector<std::string>{EMBER_ID, "nobody", FERN_ID});
	ASSERT_THAT(listed->PlayerProfiles, SizeIs(2));
	EXPECT_EQ(listed->PlayerProfiles[0].MetaProfile->DragonPower, 900);
	EXPECT_THAT(Ask(&Module::GetPlayerProfileByIDList, std::vector<std::string>())->PlayerProfiles, IsEmpty());
	EXPECT_EQ(Ask(&Module::GetPlayerProfileByTag, FERN)->PlayerProfile->CampName, "Fern Hollow");
	// Asking for a single unknown player is an error, unlike the list above. The text names the
	// operation and then carries the backend's details as JSON.
	EXPECT_THAT(Ask(&Module::GetPlayerProfileByTag, "NOBODY").error,
				AllOf(StartsWith("Finished calling GetPlayerProfileByTag with error! Error details: {"),
					  HasSubstr("ERROR_PLAYER_NOT_FOUND")));
	auto camp = Ask(&Module::GetPlayerCampData, FERN_ID);
	EXPECT_THAT(camp->PlayerHomeSaveData, Not(IsEmpty()));
	EXPECT_THAT(camp->PlayerMonstersSaveData, Not(IsEmpty()));

	// Those with a camp name come first.
	auto suggested = Ask(&Module::GetRandomFriendSuggestions, 5)->RandomFriendSuggestions;
	// Guards the indices below. The fourth suggestion has a camp name and the fifth has none, so
	// the two lie on either side of the boundary.
	ASSERT_THAT(suggested, SizeIs(5));
	EXPECT_NE(suggested[3].CampName, "");
	EXPECT_EQ(suggested[4].CampName, "");

	// Both ids were sent in the messages above, so the journal had the occasion to write them
	// down. Its lines on social messages may contain neither.
	std::string journal = *engine::Files::Read(engine::Files::Join(engine::Files::DataFolder(), "loopback.log"));
	for (std::string_view line : engine::Split(journal, '\n'))
		if (line.find("qdSocial") != line.npos)
			EXPECT_THAT(std::string(line), Not(AnyOf(HasSubstr(journey.me), HasSubstr(FERN_ID))));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Three players ask for friendship and get three different answers. Two known neighbours are then
// added, and the lists are compared before and after blocking, unblocking and removing. Gifts come
// last, because they need the friendship with ann.
TEST(SocialMessages, ThoseOfFriendsAndGiftsChangeWhatTheyName) {
	OlderJourney journey;
	AddAdmirer("ann", journey.me, 3);
	AddAdmirer("bob", journey.me);
	AddAdmirer("cat", journey.me);
	// Puts both lists into one text: the tags of the friends, a slash, the tags of the blocked
	// players, a slash. "TAGann /FERN4HOLLY /" thus means one friend and one blocked player.
	auto lists = [] {
		auto reply = Ask(&Module::GetFriendLists, true, true, true);
		std::string tags;
		for (const auto &list : {reply->ActiveFriendsList, reply->BlockedPlayersList}) {
			for (const FriendPlayerProfileRO &entry : list)
				tags += entry.ProfileData->PlayerTag + " ";
			tags += "/";
		}
		return tags;
	};

	EXPECT_EQ(Ask(&Module::GetFriendRequests)->ActiveFriendRequestsList.at(1).RequesterPlayerProfile->PlayerTag,
			  "TAGbob");
	// The lists below show what the answers do: 0 makes ann a friend, 1 turns bob down, and 3 puts
	// cat among the blocked.
	EXPECT_EQ(Ask(&Module::RespondFriendRequest, "from ann", 0)->RequestKey, "from ann");
	EXPECT_TRUE(Ask(&Module::RespondFriendRequest, "from bob", 1).reply);
	EXPECT_TRUE(Ask(&Module::RespondFriendRequest, "from cat", 3).reply);
	// The request from bob has been answered already, so it can no longer be accepted.
	EXPECT_FALSE(Ask(&Module::RespondFriendRequest, "from bob", 0).reply);
	EXPECT_TRUE(Ask(&Module::AddPlayerAsFriend, FERN_ID, "FACEBOOK").reply);
	// This player becomes a friend at once, as the list below shows, while the request to bob
	// stays among those sent and unanswered.
	EXPECT_EQ(Ask(&Module::SendFriendRequest, EMBER_ID, "INGAME")->SendFriendRequest->PlayerID2, EMBER_ID);
	Ask(&Module::SendFriendRequest, "bob", "INGAME");
	EXPECT_THAT(Ask(&Module::GetFriendRequests)->ActiveSentFriendRequestsIDList, ElementsAre("bob"));
	EXPECT_EQ(lists(), "TAGann FERN4HOLLY EMBER9PEAK /TAGcat /");
	// Twenty are asked for and four come: a shortage of players shortens the list and is no error.
	EXPECT_THAT(Ask(&Module::GetRandomFriendSuggestions, 20)->RandomFriendSuggestions, SizeIs(4));

	// Unblocking does not bring friendship, so cat ends up in neither list. Blocking takes a
	// friend out of the first list and puts them in the second, and removing a friend blocks
	// nobody.
	EXPECT_TRUE(Ask(&Module::UnblockPlayer, "cat").reply);
	EXPECT_TRUE(Ask(&Module::BlockPlayer, FERN_ID).reply);
	EXPECT_TRUE(Ask(&Module::RemoveFriend, EMBER_ID).reply);
	EXPECT_EQ(lists(), "TAGann /FERN4HOLLY /");

	EXPECT_THAT(Ask(&Module::SendGift, "bob", "Plum").error, HasSubstr("ERROR_NOT_FRIENDS"));
	std::string key = Ask(&Module::SendGift, "ann", "Grass_1")->GiftRequestKey;
	auto gifts = Ask(&Module::GetGiftLists, true, true);
	ASSERT_THAT(gifts->SentGiftsList, SizeIs(1));
	EXPECT_EQ(gifts->SentGiftsList[0].RequestKey + gifts->SentGiftsList[0].GiftID, key + "Grass_1");
	EXPECT_THAT(gifts->ReceivedGiftsList, SizeIs(3));
	EXPECT_FALSE(Ask(&Module::RespondGiftRequest, key, 1).reply) << "A gift is its receiver's to take.";
	// Taken out singly, so that the bulk answer below has just the other two gifts left to name.
	EXPECT_EQ(Ask(&Module::RespondGiftRequest, "gift 2", 2)->GiftKey, "gift 2");
	EXPECT_THAT(Ask(&Module::RespondGiftRequestBulk, 1)->value().GiftKeys, ElementsAre("gift 1", "gift 3"));
	EXPECT_THAT(Ask(&Module::GetGiftLists, true, false)->ReceivedGiftsList, IsEmpty());
}

// The messages are put together by hand, because the module fills in the player's own id. The
// backend has to refuse a foreign id both for a player added by the test and for one it knew
// before, and both for reading and for enabling.
TEST(SocialMessages, NobodySpeaksForAnotherPlayer) {
	OlderJourney journey;
	AddAdmirer("ann", journey.me);
	for (const char *message : {"qdSocialGetFriendRequests", "qdSocialEnableSocialModuleForPlayer"})
		for (const std::string &victim : {std::string("ann"), FERN_ID}) {
			std::string errors;
			BackendClient::LogEventRequest(message)
				.Set("requestData", Json{{"hwClientID", victim}}.dump())
				.Send([&](const BackendClient::Response &reply) { errors = reply.JSONString(); });
			journey.Wait([&] { return !errors.empty(); });
			EXPECT_THAT(errors, HasSubstr("ERROR_INVALID_PLAYER_ID")) << message << " as " << victim;
		}
}

TEST(SocialMessages, AreRefusedOrMockedWithoutBeingSent) {
	Journey journey;
	// Without a sign-in the modules's refusals below would all speak of authentication, since that
	// is checked before the content of a request.
	ASSERT_TRUE(journey.Wait(BackendClient::IsAuthenticated));
	// Builds the text that the module adds to its own refusals, such as "...
	// [module:QDSocialGBSModule][request:SendGiftRequest]".
	auto refusal = [](const std::string &reason, const std::string &request) {
		return reason + " [module:QDSocialGBSModule][request:" + request + "]";
	};
	EXPECT_EQ(Ask(&Module::GetRandomFriendSuggestions, 0).error,
			  refusal("Request cannot be valdiated.", "GetRandomFriendSuggestionsRequest"));
	EXPECT_EQ(Ask(&Module::GetPlayerProfileByID, "").error,
			  refusal("Request cannot be valdiated.", "GetPlayerProfileByIDGBSRequest"));
	EXPECT_THAT(Ask(&Module::RespondGiftRequestBulk, -1).error, HasSubstr("valdiated"));
	EXPECT_THROW(GameBackend::QDSocialModule()->validateRequest(nullptr), HwException);
	// Callbacks may be left out where the request changes something on the backend. A request that
	// just fetches a list is invalid without them, as nobody would receive the list.
	RespondGiftRequestRequest unheard("key", 1, nullptr, nullptr);
	GetFriendRequestsRequest pointless;
	EXPECT_TRUE(GameBackend::QDSocialModule()->validateRequest(&unheard));
	EXPECT_FALSE(GameBackend::QDSocialModule()->validateRequest(&pointless));

	// Has to be in the context before Awake, where the module takes up its adapter. Until then the
	// module refuses with "Adapter is not set on module."
	ContextBuilder().BeginContext("ctx/gamebackend").PutData("gameBackendAdapter", "Mock", true).EndContext();
	Module mocked;
	EXPECT_EQ(AskOf(mocked, &Module::BlockPlayer, "ann").error,
			  refusal("Adapter is not set on module.", "BlockPlayerRequest"));
	mocked.Awake();
	bool isAnswered = false;
	// The mock answers within the call, so no wait is needed. The flag turns true only if the
	// callback ran and its reply held no profile.
	mocked.GetPlayerProfileByTag({FERN, [&](const auto &reply) { isAnswered = !reply.PlayerProfile; }, nullptr});
	EXPECT_TRUE(isAnswered);
	EXPECT_TRUE(AskOf(mocked, &Module::RespondGiftRequestBulk, 1)->has_value());

	// The empty gift below would also fail validation. That the refusal speaks of authentication
	// shows which check comes first.
	BackendClient::Disconnect();
	EXPECT_EQ(Ask(&Module::SendGift, "", "").error,
			  refusal("You must authenticate to the backend service first.", "SendGiftRequest"));
	EXPECT_EQ(CountSocialMessages(), 0u) << "As the game ships, nothing else sends one either.";
}

// Feeds the module replies that lack something. An operation with a typed reply turns that into an
// error, while the bulk answer, the generic way, hands on an empty reply.
TEST(SocialMessages, ARecordThatIsMissingIsAnErrorButForTheGenericWay) {
	OlderJourney journey;
	// The gaps lie deeper each time: no data, data without a response, and a response whose key is
	// a list where text is expected.
	for (const char *answer : {R"({"scriptData":{"result":{}}})", R"({"scriptData":{"result":{"data":{}}}})",
							   R"({"scriptData":{"result":{"data":{"responseData":{"giftRequestKey":[]}}}}})"}) {
		Backend::FixAnswer("qdSocialSendGift", answer);
		EXPECT_THAT(Ask(&Module::SendGift, "ann", "Plum").error, StartsWith("Finished calling SendGift")) << answer;
	}
	Backend::FixData("qdSocialRespondGiftRequestBulk", "{}");
	EXPECT_FALSE(Ask(&Module::RespondGiftRequestBulk, 1)->has_value());
	// A true error still reaches the error callback in the generic way. Its text then names the
	// message and not the operation.
	Backend::FixError("qdSocialRespondGiftRequestBulk", "ERROR_BUSY");
	EXPECT_THAT(Ask(&Module::RespondGiftRequestBulk, 1).error,
				StartsWith("Finished calling qdSocialRespondGiftRequestBulk with error! Error details: "));
	// With no result at all, the reply counts as a lost connection.
	Backend::FixAnswer("qdSocialSendGift", R"({"scriptData":{}})");
	EXPECT_THAT(Ask(&Module::SendGift, "ann", "Plum").error, HasSubstr(BackendClient::NO_CONNECTION));
}

// The first run stores figures and tells its tag. The second one signs in again and must find the
// same player with those figures, which it has not set itself.
TEST(OlderService, EnablesThePlayerOnceAndLeavesTheGameServerAlone) {
	std::string tag = Live([] {
		OlderJourney journey;
		EXPECT_TRUE(journey.service.HasCampProfileBeenSet());
		journey.service.SetUserStats(8, 7, 600, 2, "Level_Start_3", nullptr, nullptr);
		EXPECT_TRUE(journey.Wait([&] { return journey.service.GetMyUserModel()->Score == 600; }));
		// Announces the sign-in a second time. The count below stays at one, so a repeated event
		// does not enable the player again.
		EventDispatcher::DispatchEvent("hwevent-gbs-auth-success");
		ArrivedAt(Backend::SERVICE);
		EXPECT_THAT(Backend::Requests("ADHOC_qdSocialEnableSocialModuleForPlayer"), SizeIs(1));
		EXPECT_THAT(LoopbackServer::Journal(), Not(Contains(Field(&LoopbackServer::Request::service, "game_server"))));
		Tell(journey.service.GetMyUserModel()->Tag);
	});
	OlderJourney journey;
	const HwUserModel &me = *journey.service.GetMyUserModel();
	EXPECT_EQ(me.Tag, tag);
	EXPECT_THAT((std::array{me.DragonPower, me.StarCount, me.DragonsDiscovered}), ElementsAre(8, 7, 2));
}

// Follows the allowance of five gifts: refused for a stranger, counted for friends, used up, and
// given back after 24 hours.
TEST(OlderService, FiveGiftsBeginADayWithoutAny) {
	OlderJourney journey;
	Service &service = journey.service;
	// The answer is 1 for a success, the code for a failure, and 0 for silence.
	auto give = [&](std::shared_ptr<HwUserModel> user) {
		// The frames that run after the arrival give the callbacks their chance. If the outcome is
		// still 0 after them, the service kept silent.
		int outcome = 0;
		service.SendGiftToUser(user, {user->Id, "Plum", ""}, [&] { outcome = 1; }, [&](int code) { outcome = code; });
		ArrivedAt(Backend::SERVICE);
		journey.Run(0.1f);
		return outcome;
	};
	Service::Users neighbours = *Call<Service::Users>(&Service::GetFindFriendsList, 6);
	// Not a friend yet, hence the failure code. The invitations below make friends of the
	// neighbours, and the same gift then succeeds.
	EXPECT_EQ(give(neighbours[0]), -1);
	for (const auto &user : neighbours)
		Call<std::shared_ptr<HwFriendRequestModel>>(&Service::InviteFriend, user, "INGAME");

	EXPECT_EQ(give(neighbours[0]), 1);
	// A second gift to the same friend is dropped without a word and costs nothing, so four of
	// five are left.
	EXPECT_EQ(give(neighbours[0]), 0);
	EXPECT_EQ(service.GetNumberOfGiftsLeftToSend(), 4);
	EXPECT_FALSE(service.IsGiftingInCooldown());
	EXPECT_EQ(HwServices::GetDB()->GetString(""), "[\"" + neighbours[0]->Id + "\"]");
	// Once the lists have been fetched, the first neighbour can be given to again, as the loop
	// shows for i = 0.
	Call<Service::GiftRequests>(&Service::GetGiftRequestLists);
	// These four and the one before make five. The friend at index 5 has had nothing yet and still
	// gets nothing, so it is the allowance that stops the gift.
	for (size_t i = 0; i < 4; i++)
		EXPECT_EQ(give(neighbours[i]), 1);
	EXPECT_EQ(give(neighbours[5]), 0);

	// Leaves one hour and 30 seconds of the 24 hours. The half minute keeps the text at "1h 0m"
	// although the test itself takes some time; at exactly 23 hours it could already read 59
	// minutes.
	journey.SkipTime(23 * HOUR - 30);
	EXPECT_EQ(service.GetNumberOfGiftsLeftToSend(), 0);
	EXPECT_THAT(service.GetFormattedGiftCooldown(), HasSubstr("\n1h 0m"));
	// The server tells whole seconds, so its time may lie one behind.
	journey.SkipTime(HOUR + 31);
	// The first attempt after the wait still meets silence. After it the allowance stands at five
	// and the list of receivers is empty, and the same gift then goes through.
	EXPECT_EQ(give(neighbours[5]), 0);
	EXPECT_EQ(service.GetNumberOfGiftsLeftToSend(), 5);
	EXPECT_EQ(HwServices::GetDB()->GetString(""), "[]");
	EXPECT_EQ(give(neighbours[5]), 1);
}

// Answers two friend requests and two gifts in the service's own models, and watches when the
// service asks for its friend list to be fetched again.
TEST(OlderService, ListsRequestsAndGiftsAndAnswersThem) {
	OlderJourney journey;
	Service &service = journey.service;
	AddAdmirer("ann", journey.me, 2);
	AddAdmirer("bob", journey.me);
	auto requests = *Call<Service::FriendRequests>(&Service::GetFriendsRequestsList);
	ASSERT_THAT(requests, SizeIs(2));
	EXPECT_EQ(requests[0]->From->CampName, "Camp ann");
	EXPECT_EQ(requests[0]->From->DragonPower, 0) << "Her profile has no figures.";
	// Compares pointers: the request refers to the player's own model and not to a copy.
	EXPECT_EQ(requests[0]->To, service.GetMyUserModel());
	// Turning somebody down leaves the friend list as it was, so no refresh is due. Accepting with
	// 0 changes it, and the refresh stays due until GetFriendLists has run.
	EXPECT_EQ(Call<std::string>(&Service::RespondFriendRequest, requests[1], 1), "from bob");
	EXPECT_FALSE(service.NeedsRefresh());
	Call<std::string>(&Service::RespondFriendRequest, requests[0], 0);
	EXPECT_TRUE(service.NeedsRefresh());
	auto friends = *Call<Service::Friends>(&Service::GetFriendLists);
	ASSERT_THAT(TagsOf(friends), ElementsAre("TAGann"));
	EXPECT_EQ(friends[0]->Source, "INGAME");
	EXPECT_FALSE(service.NeedsRefresh());

	auto gifts = *Call<Service::GiftRequests>(&Service::GetGiftRequestLists);
	ASSERT_THAT(gifts, SizeIs(2));
	EXPECT_EQ(gifts[0]->From->Id + gifts[0]->GiftID, "annPlum");
	EXPECT_THAT(Call<Service::Keys>(&Service::RespondGiftRequest, gifts[0]->RequestKey, 1), Optional(IsEmpty()));
	// The same gift cannot be answered twice. The second try ends in the error callback.
	EXPECT_EQ(Call<Service::Keys>(&Service::RespondGiftRequest, gifts[0]->RequestKey, 1), std::nullopt);
	// No keys are named, yet the one gift that was left is gone afterwards: an empty list stands
	// for all of them.
	EXPECT_THAT(Call<Service::Keys>(&Service::RespondGiftRequestBulk, Service::Keys(), 1), Optional(IsEmpty()));
	EXPECT_THAT(*Call<Service::GiftRequests>(&Service::GetGiftRequestLists), IsEmpty());
}

// Suggestions are kept for 24 hours. Within that time invited players drop out and nobody takes
// their place.
TEST(OlderService, SuggestsTheSamePlayersForADay) {
	OlderJourney journey;
	auto suggestions = [] { return *Call<Service::Users>(&Service::GetFindFriendsList, 2); };
	auto invite = [](auto user) {
		Call<std::shared_ptr<HwFriendRequestModel>>(&Service::InviteFriend, user, "INGAME");
	};
	Service::Users first = suggestions();
	journey.SkipTime(23 * HOUR);
	invite(first.at(0));
	EXPECT_THAT(TagsOf(suggestions()), ElementsAre(first.at(1)->Tag));
	invite(first[1]);
	// With both players invited the kept list is empty. The equal counts show that even then the
	// service does not ask the backend for others.
	size_t sent = CountSocialMessages();
	EXPECT_THAT(suggestions(), IsEmpty());
	EXPECT_EQ(CountSocialMessages(), sent);
	// Completes the 24 hours, after which two new players come, neither of them from the first
	// list.
	journey.SkipTime(HOUR);
	EXPECT_THAT(TagsOf(suggestions()), AllOf(SizeIs(2), Each(Not(AnyOfArray(TagsOf(first))))));
}
