// The friend hub against this machine's game server: as it is shipped, and with nothing shut.

#include "Hub.h"
#include "engine/random/Random.h"
#include "engine/text/Strings.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/user/IUserService.h"
#include "platform/Clipboard.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"
#include "support/services/FullFriendService.h"
#include "ui/dialogs/PopupManager.h"
#include "world/camera/CameraManager.h"

#include <nlohmann/json.hpp>

#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Hub;
using namespace testing;

namespace {

// Picks out the game server's requests in the journal, and names it when its mode or answers are
// set.
constexpr const char *SERVER = "game_server";
constexpr double DAY = 24 * 3600;

// Fetched on each call, because the tests here don't all run with the same service.
ISocialModuleFriendService &Service() {
	return *HwServices::GetFriendService();
}

// The paths that the game server was asked for since the last question.
Texts Sent() {
	ArrivedAt(SERVER);
	Texts paths;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.service == SERVER)
			paths.push_back(request.path);
	// Paths already returned don't come again. Tests also call this just to forget the requests
	// made so far.
	LoopbackServer::ClearJournal();
	return paths;
}

// The shipped game gives nobody a camp name, and without one the button opens nothing for a player who is signed in.
void OpenAsShipped() {
	PopupManager::Show(ModalDialogDefinition::Create("FriendHub")->SetPersist(true), PopupAdditionMode::STACK);
	Journey::Run(0.5f);
}

// The first run gives the spinner time to appear, as a wait begun too early would end at once. The
// last one lets the rows be laid out. A failed ASSERT leaves only this function, and the test goes
// on.
void AwaitList(const char *tab) {
	Journey::Run(0.1f);
	ASSERT_TRUE(Goes(std::string(tab) + "/Spinner"));
	Journey::Run(0.1f);
}

// One run of the game on that player's own device, in the camp.
std::string As(const std::string &player, double later, const std::function<void(FullFriendService &)> &play) {
	return LiveOn(player, [&] {
		FullFriendService &friends = FullFriendService::Hire();
		Journey journey({.place = "Level_Home", .tips = false, .later = later});
		// The name stays on the player's device, so it is given in the first run only.
		if (!friends.HasCampProfileBeenSet())
			friends.NameCamp(player, player == "Alder" ? "Profile_picture_3" : "Profile_picture_6");
		play(friends);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
}

void OpenInbox() {
	Open();
	Tap("InboxButton");
	AwaitList("InboxTab");
}

// Carries words from one running game to another.
class Line {
public:
	// A line must exist before the fork, so that both games hold the same pipe. It carries words
	// one way, and talking back takes a second one.
	Line() { EXPECT_EQ(pipe(m_ends), 0); }
	void Say(const std::string &words) const { EXPECT_GT(write(m_ends[1], words.data(), words.size()), 0); }
	// Gives up when the other game seems to have died.
	std::string Hear() const {
		// Waits up to two minutes. Poll returns 0 when the time is up, and read returns 0 once the
		// pipe has ended; both throw.
		pollfd wait{m_ends[0], POLLIN, 0};
		// At most 63 of the 64 zeroed bytes are filled, so the words always end in a zero. Words
		// said twice before one hearing may arrive joined, which is why the two games take turns.
		char words[64] = {};
		if (poll(&wait, 1, 120'000) != 1 || read(m_ends[0], words, sizeof words - 1) <= 0)
			throw std::runtime_error("The other game says nothing.");
		return words;
	}

private:
	int m_ends[2];
};

// Alder's half of the meeting, which runs in the forked game. It gives its tag away, hears that
// the request was made, accepts it and says so.
void BeFound(FullFriendService &friends, const Line &in, const Line &out) {
	out.Say(friends.GetMyUserModel()->Tag);
	in.Hear();
	// Fetches the request first, so that the button has something to count when it is shown.
	friends.Refresh();
	ShowButton();
	EXPECT_EQ(TextOf("OpenHub/Badge"), "1");
	TakePicture("hub-button");
	OpenInbox();
	Tap(PartOf("Briar", "Request/Accept"));
	// The inbox is empty once the acceptance has gone through, and only then may Briar be told.
	EXPECT_TRUE(Comes("InboxTab/Empty"));
	EXPECT_FALSE(IsShown("InboxButton/Badge"));
	out.Say("accepted");
}

// Briar's half, in the game that runs the test. Each Hear waits for the matching Say in BeFound,
// so the steps of both keep their order.
void Seek(FullFriendService &friends, const Line &in, const Line &out) {
	const std::string tag = in.Hear();
	Open();
	Tap("FindButton");
	AwaitList("FindTab");
	// Typed as a player might copy it: a tag like K7TQ2MWX9A becomes " k7tq 2mwx9a ".
	Search(engine::ToLower(" " + tag.substr(0, 4) + " " + tag.substr(4) + " "));
	AwaitList("FindTab");
	EXPECT_THAT(List(), ElementsAre("Alder 155"));
	// Noted before the press, as the row may go once its invitation is sent.
	const std::string id = Rows().at(0)->User()->Id;
	Tap(PartOf("Alder", "Stranger/Add"));
	// Alder may only be told once the server has answered, or its inbox could still be empty.
	EXPECT_TRUE(Journey::Wait([&] { return friends.Book().IsPending(id); }));
	out.Say("asked");

	in.Hear();
	// Forgets what was sent so far, so that the check below sees the inbox's requests alone.
	Sent();
	Tap("InboxButton");
	AwaitList("InboxTab");
	// The news of the acceptance is listed, and then deleted.
	EXPECT_THAT(Sent(), ElementsAre("/v2/notification", "/v2/notification"));
	EXPECT_TRUE(friends.Book().IsFriend(id));
	EXPECT_FALSE(friends.Book().IsPending(id));
}

void SendGiftToAlder(FullFriendService &) {
	Open();
	AwaitList("FriendsTab");
	// The screen draws by chance too, so the gift's draw is set right at the press.
	engine::Random::SetNextDraws({0.5});
	// The name's parent is the row itself, which carries the handler of the gift button.
	PartOf("Alder", "Name")->Parent()->Get<Component_Lumo_FriendScrollItem>()->OnSendGiftClicked();
	ASSERT_TRUE(Journey::Wait([] { return PartOf("Alder", "Friend/Gift/Sent")->IsActive(); }));
	// The allowance is five a day, so the first gift of a day leaves four.
	EXPECT_EQ(TextOf("Gifts/Left"), "4");
	Journey::Run(0.4f);
	TakePicture("hub-gift-sent");
}

} // namespace

TEST(HubAsShipped, HasNoButtonAndOnlySpins) {
	EmptyCamp camp;
	Hatch("Dragon_Crimson_3_Root");
	camp.Enter("Level_Home");
	camp.Run(1.5f);
	EXPECT_FALSE(IsShown("OpenHub"));
	EXPECT_FALSE(IsShown("Place_Friends/Shown"));

	// Drops what the game sent while starting, so that the last check speaks of the hub alone.
	Sent();
	OpenAsShipped();
	EXPECT_EQ(TextOf("FriendsTab/Count"), "Friends: 0");
	EXPECT_EQ(TextOf("Gifts/Left"), "5");
	TakePicture("hub-as-shipped");
	// Two seconds in each tab must bring neither rows nor an end to the spinner.
	for (auto [button, tab] :
		 {std::pair("InboxButton", "InboxTab"), {"FriendsButton", "FriendsTab"}, {"FindButton", "FindTab"}}) {
		Tap(button);
		camp.Run(2);
		EXPECT_TRUE(IsShown(std::string(tab) + "/Spinner")) << tab;
		EXPECT_THAT(Rows(), IsEmpty());
	}
	EXPECT_THAT(TextOf("MyTag/Tag"), AllOf(SizeIs(10), Service().GetMyUserModel()->Tag));
	// A search mustn't reach the server either, though the tag is typed in full.
	Search("FERN4HOLLY");
	EXPECT_THAT(Sent(), IsEmpty());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(HubAsShipped, AnInvitationCountsWhenTheHubStaysOpenForFiveSeconds) {
	Spy &spy = Spy::Hire();
	EmptyCamp camp;
	OpenAsShipped();
	Sent();
	Tap("Invite");
	EXPECT_THAT(Clipboard::Text(), AllOf(HasSubstr(Service().GetMyUserModel()->Tag),
										 EndsWith(BrightmarrowAppConfig::FRIENDS_INVITE_URL()), HasSubstr("://")));
	// Closed after three seconds, the hub forgets the invitation. Six more seconds in a newly
	// opened hub must not make it count.
	camp.Run(3);
	TakePicture("hub-invite");
	Close();
	OpenAsShipped();
	EXPECT_FALSE(IsShown("Copied"));
	camp.Run(6);
	EXPECT_THAT(Sent(), IsEmpty());

	Tap("Invite");
	// 4.7 seconds are too few, and the 0.5 after the change of tab brings the sum to 5.2, past the
	// five that are needed.
	camp.Run(4.7f);
	EXPECT_THAT(Sent(), IsEmpty());
	// The dragon's panel is hidden in another tab, and has its news all the same.
	Tap("InboxButton");
	camp.Run(0.5f);
	EXPECT_THAT(Sent(), ElementsAre("/v2/rpc/send_social_network_invite"));
	Tap("FriendsButton");
	// One invitation of the four that make a dragon.
	EXPECT_EQ(Shown("Dragon/Fill")->Get<engine::UISprite>()->FillAmount(), 0.25f);
	EXPECT_THAT(TextOf("Dragon/Rule"), StartsWith("Your next invitation counts in 2"));
	EXPECT_THAT(Events(spy), ElementsAre("native_message"));
	TakePicture("hub-invited");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(HubAsShipped, IsOfflineWithoutItsServerAndTriesOneSignInPerOpening) {
	// Set before the camp starts, so that the game begins without being signed in.
	LoopbackServer::SetMode(SERVER, "error");
	EmptyCamp camp;
	for (const char *mode : {"error", "broken", "offline", ""}) {
		LoopbackServer::SetMode(SERVER, mode);
		// Empties the journal, so the sign-ins counted below belong to this opening.
		Sent();
		Open();
		camp.Run(2);
		EXPECT_TRUE(IsShown("FriendHub/Offline")) << mode;
		EXPECT_FALSE(IsShown("FriendHub/Online")) << mode;
		// Other requests may be in the journal too, but there must be exactly one sign-in.
		EXPECT_THAT(Sent(), Contains("/v2/account/authenticate/device").Times(1)) << mode;
		TakePicture("hub-offline");
		Close();
	}
	// The last sign-in may still be under way when the loop ends, and the hub below needs it.
	ASSERT_TRUE(Journey::Wait([] { return Service().IsAuthenticated(); }));
	OpenAsShipped();
	EXPECT_TRUE(IsShown("FriendsTab"));
	EXPECT_EQ(TextOf("Dragon/Left"), "9 left");
}

TEST(HubButton, ShowsABanUntilItsEndAndRefusesEvenThen) {
	// A first, separate run leaves the ban in the saved state, so that the camp below finds it
	// when it starts.
	Live([] {
		Journey journey;
		LocalState state;
		state.Put("moderation/incidents", HwServices::GetUserService()->GetUserID(),
				  {{"state", "BANNED"},
				   {"incidentTag", "case-1"},
				   {"reasonId", "offensive_camp"},
				   {"expireTimestamp", TimeUtils::GetEpochTimestamp() + 1000}});
		state.Commit();
	});
	// The friend server doesn't answer at all in this test, so the ban has to show without it.
	LoopbackServer::SetMode(SERVER, "offline");
	EmptyCamp camp;
	ArrivedAt("moderation");
	ShowButton();
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Banned"); }, 1));
	TakePicture("hub-button-banned");
	Tap("Banned");
	Tap("Modal_BanReceived/Close");

	// The ban was set to end 1000 seconds after the first run, so skipping as many passes its end.
	camp.SkipTime(1000);
	EXPECT_TRUE(Journey::Wait([] { return !IsShown("Banned"); }, 1.1f));
	Open();
	EXPECT_FALSE(IsShown("FriendHub"));
}

TEST(TwoCopies, MeetByTagAndExchangeGifts) {
	// Both games run at the same time for the meeting.
	Line toAlder, toBriar;
	// Forked before either game starts, so each has its own state and they share just the two
	// lines.
	const pid_t alder = fork();
	if (alder == 0) {
		// An exception must not leave this block, or the child would carry on with the parent's
		// tests.
		EXPECT_NO_THROW(As("Alder", 0, [&](FullFriendService &friends) { BeFound(friends, toAlder, toBriar); }));
		// Ends the child at once, without the rest of the test run, and hands its failures over as
		// the exit status.
		_exit(HasFailure());
	}
	As("Briar", 0, [&](FullFriendService &friends) { Seek(friends, toBriar, toAlder); });
	int end = -1;
	// The status is 0 only if the child ended normally and without failures. A child that crashed
	// leaves another value, and the later steps need the friendship made here.
	waitpid(alder, &end, 0);
	ASSERT_EQ(end, 0);

	As("Briar", 0, SendGiftToAlder);
	As("Alder", 0, [](FullFriendService &) {
		// A new player's view is locked.
		CameraManager::Instance->isLocked = false;
		OpenInbox();
		// The kind that follows from the draw of 0.5 set in SendGiftToAlder.
		EXPECT_EQ(Rows().at(0)->Gift()->GiftId, "Life_Orb_1_Root");
		Tap(PartOf("Briar", "GiftOffer/Collect"));
		ASSERT_TRUE(Goes("FriendHub"));
		// Alder's first gift becomes the dragon, whatever its kind was.
		EXPECT_THAT(Orbs(), ElementsAre("Dragon_Friend_0"));
		EXPECT_THAT(CameraManager::Instance->State, AnyOf(CameraStateID::GlideToFollowTarget, CameraStateID::Follow));
		Journey::Run(2);
		TakePicture("hub-gift-dropped");
	});
	// A day and a second later the allowance is full again, so the same steps can expect four left
	// once more.
	As("Briar", DAY + 1, SendGiftToAlder);
	// The first orb has outlived the kill that followed its claim.
	As("Alder", 0, [](FullFriendService &) {
		OpenInbox();
		Tap(PartOf("Briar", "GiftOffer/Collect"));
		ASSERT_TRUE(Goes("FriendHub"));
		// The second gift keeps its own kind and lies beside the first orb.
		EXPECT_THAT(Orbs(), UnorderedElementsAre("Dragon_Friend_0", "Life_Orb_1_Root"));
	});
	As("Briar", 0, [](FullFriendService &friends) {
		friends.Refresh();
		for (const char *kind : {"Dreamflower_1", "Elder_Tree_1", "Autumn_Tree_Leaf"}) {
			// Skips a day before each gift, so that none of the three meets the limit of the day
			// before.
			Journey::SkipTime(DAY + 1);
			friends.SendGiftToUser(friends.Book().GetList().at(0), {"", kind}, nullptr, nullptr);
			ArrivedAt(SERVER);
		}
	});
	As("Alder", 0, [](FullFriendService &) {
		OpenInbox();
		Tap("CollectAll");
		ASSERT_TRUE(Goes("FriendHub"));
		// Three gifts make one orb, with the kinds in the order they were sent. With the two from
		// before that makes three orbs.
		EXPECT_THAT(Orbs(), AllOf(SizeIs(3), Contains("Dreamflower_1 Elder_Tree_1 Autumn_Tree_Leaf")));
	});
}

TEST(FriendsTab, OrdersByPowerAndBlocksThroughItsDialogs) {
	FullFriendService &friends = FullFriendService::Hire();
	EmptyCamp camp;
	// A camp name is needed for the button to open the hub.
	friends.NameCamp("Fern's Nook");
	friends.Befriend("FERN4HOLLY");
	friends.Befriend("EMBER9PEAK");
	Open();
	AwaitList("FriendsTab");
	// The player's own row is ranked among the others, but the count of three leaves it out.
	EXPECT_THAT(List(), ElementsAre("Fern's Nook 245", "Ember Peak 93", "Mirt's Camp -59", "Fern Hollow -211"));
	EXPECT_EQ(TextOf("FriendsTab/Count"), "Friends: 3");

	// A gift that finds a full inbox is not used up.
	LoopbackServer::FixAnswer(SERVER, "send_gift", R"({"payload": "{\"status_code\": -2}"})");
	Tap(PartOf("Ember Peak", "Friend/Gift"));
	EXPECT_EQ(Dismiss(), ScriptLocalization::Dialogs::Friend_Cant_Send_Gift_Desc());
	AwaitList("FriendsTab");
	EXPECT_EQ(TextOf("Gifts/Left"), "5");
	EXPECT_TRUE(PartOf("Ember Peak", "Friend/Gift/Available")->IsActive());

	Tap(PartOf("Ember Peak", "Friend/Report"));
	Tap("Modal_BlockOrReport/Block");
	Tap("Modal_BlockUnBlock/Confirm");
	ArrivedAt(SERVER);
	// Leaving the tab and coming back loads the list anew, now without the blocked friend.
	Tap("InboxButton");
	Tap("FriendsButton");
	AwaitList("FriendsTab");
	EXPECT_EQ(TextOf("FriendsTab/Count"), "Friends: 2");
	// Two friends and the player's own row.
	EXPECT_THAT(List(), SizeIs(3));
	Tap("Edit");
	// With reporting on, edit mode shows only those who are blocked.
	EXPECT_THAT(List(), ElementsAre("Ember Peak 245"));
	EXPECT_EQ(TextOf("Toggles/Block"), "Unblock");

	Tap(PartOf("Ember Peak", "Toggles/Block"));
	Tap("Modal_BlockUnBlock/Confirm");
	ArrivedAt(SERVER);
	// Save ends edit mode, and the list is loaded again before the next look at who is blocked.
	Tap("Save");
	AwaitList("FriendsTab");
	Tap("Edit");
	EXPECT_THAT(List(), IsEmpty());

	// To the server, one who was unblocked is a stranger again.
	friends.Befriend("EMBER9PEAK");
	friends.Befriend("MOON7BROOK");
	Tap("Save");
	AwaitList("FriendsTab");
	// Two friends were left after the block, and the two befriended just now make four.
	EXPECT_EQ(TextOf("FriendsTab/Count"), "Friends: 4");
	ArrivedAt(SERVER);
	camp.Run(0.1f);
	TakePicture("hub-friends-full");
	EXPECT_THAT(camp.Reports(), IsEmpty());
}
