// The hub's tabs, with answers that come late, fail or repeat.

#include "Hub.h"
#include "engine/web/Web.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/store/IPersistencyService.h"
#include "social/ui/Component_Lumo_FriendHub.h"
#include "social/ui/Component_Lumo_InboxTab.h"
#include "social/ui/FriendScreens.h"

using namespace Hub;
using namespace testing;
using namespace ScriptLocalization;
using Friend = HwUserModel::Friend;
using Inbox = Component_Lumo_InboxTab;

namespace {

// The hub must have asked for its inbox before, or there is no callback to call. The count is set
// first, so that it agrees with the list when the answer arrives. Calling this again stands for a
// refresh.
void Fill(Prompted &hub, const ISocialModuleFriendService::Requests &requests) {
	hub.service.requestCount = int(requests.size());
	hub.service.inbox(requests);
	Journey::Run(0.1f);
}

bool CanPress(engine::Ref<engine::SceneObject> button) {
	return button->Get<engine::Button>()->Enabled();
}

} // namespace

// Follows one friends list through an empty answer, a full one, refused gifts, a used-up gift
// allowance, failed visits and a failed reload. The steps build on each other, as the callbacks of
// the first request serve throughout.
TEST(FriendsTab, ShowsEachFriendAsTheyAreAndOnlyOneGiftOrVisitIsUnderWay) {
	Prompted hub;
	// The brackets look like colour markup and must appear on screen as typed. The power shows
	// grouped as 12,345 and the stars as 1371, which is 12345 / 9 rounded down.
	auto rascal = Somebody<Friend>("[ff0000]Ivy[-]", 6, 12345), far = Somebody<Friend>("Far Shore", 1, 7);
	far->ProfilePicUrl = "ftp://elsewhere";
	hub.service.friends({});
	Journey::Run(0.1f);
	TakePicture("hub-friends-empty");
	// An empty answer still leaves two rows: the player's own, without any friend buttons, and
	// Mirt's Camp, which can't be given a gift or reported.
	EXPECT_FALSE(PartOf("Mirt's Camp", "Friend/Gift")->IsActive());
	EXPECT_FALSE(PartOf("Mirt's Camp", "Friend/Report")->IsActive());
	EXPECT_FALSE(PartOf("Fern's Nook", "Friend")->IsActive());
	EXPECT_EQ(PartOf("Fern's Nook", "Name")->Parent()->Get<engine::UISprite>()->SpriteName(), "YourProfileTint");

	hub.service.friends({far, rascal, Somebody<Friend>("Otter's Cove", 4, 3)});
	Journey::Run(0.1f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("[ff0000]Ivy[-]\n12,345\n1371\n"));
	EXPECT_EQ(PartOf("Far Shore", "Name")->Get<engine::Label>()->Color_(), (engine::Color{0, 0, 1, 1}));
	EXPECT_TRUE(PartOf("Far Shore", "Portrait/Frame")->IsActive());

	// The second press comes while the first gift is unanswered, and must not become a request.
	Tap(PartOf(rascal->Name, "Friend/Gift"));
	Tap(PartOf("Far Shore", "Friend/Gift"));
	EXPECT_THAT(hub.service.Asked(), ElementsAre("gift to " + rascal->Name));
	// This code has a message of its own and leaves no report, unlike the two in the loop.
	hub.service.refuseGift(-2);
	EXPECT_EQ(Dismiss(), Dialogs::Friend_Cant_Send_Gift_Desc());
	// A known code is reported by its name, an unknown one by its number. Each round also needs
	// the button to work again after the refusal before it.
	for (auto [code, name] : {std::pair(-3, "RecipientLimitReached"), {-77, "-77"}}) {
		Tap(PartOf("Far Shore", "Friend/Gift"));
		hub.service.refuseGift(code);
		EXPECT_EQ(Dismiss(), Script::Friend_Generic_Error());
		EXPECT_THAT(hub.camp.Reports(), ElementsAre(std::string("Failed to send gift, result=") + name));
	}

	// The last gift's answer finds its row gone.
	Tap(PartOf("Far Shore", "Friend/Gift"));
	hub.service.friends({far, rascal});
	Journey::Run(0.1f);
	// The prompter doesn't count gifts itself, so the model is changed by hand before the answer
	// makes the hub read it. Five recipients use up the allowance: Far Shore is among them and
	// shows as sent, the other friend only as disabled. The reset lies 80000 seconds ahead, so the
	// limit still holds.
	hub.service.GetMyUserModel()->GiftRecipients = {"a", "b", "c", "d", "Far Shore"};
	hub.service.GetMyUserModel()->GiftResetTimestamp = TimeUtils::GetEpochTimestamp() + 80000;
	hub.service.succeed();
	EXPECT_THAT(Events(hub.spy), ElementsAre("send_gift"));
	EXPECT_TRUE(PartOf("Far Shore", "Friend/Gift/Sent")->IsActive());
	EXPECT_TRUE(PartOf(rascal->Name, "Friend/Gift/Disabled")->IsActive());
	EXPECT_FALSE(CanPress(PartOf(rascal->Name, "Friend/Gift")));
	EXPECT_TRUE(Journey::Wait([] { return IsShown("NoGifts"); }, 1.1f));
	TakePicture("hub-friends-no-gifts");

	// Drops the gift requests noted so far, so that the rounds below see visits alone.
	hub.service.Asked();
	// A second round shows that a failed visit lets the next one start.
	for (int round = 0; round < 2; round++) {
		Tap(PartOf("Far Shore", "Friend/Visit"));
		Tap(PartOf("Mirt's Camp", "Friend/Visit"));
		EXPECT_THAT(hub.service.Asked(), ElementsAre("visit Far Shore"));
		hub.service.fail();
		EXPECT_EQ(Dismiss(), Dialogs::Friend_NoCamp_Error());
	}

	// A failure after a full list has to clear the rows as well as show the error.
	hub.service.failFriends();
	Journey::Run(0.1f);
	EXPECT_THAT(Rows(), IsEmpty());
	EXPECT_TRUE(IsShown("FriendsTab/Error"));
	EXPECT_FALSE(IsShown("FriendsTab/Spinner"));
	TakePicture("hub-friends-failed");
	EXPECT_THAT(hub.camp.Reports(), IsEmpty());
}

// With reporting switched off, a press on Block takes effect without a dialog, and edit mode lists
// friends who aren't blocked.
TEST(FriendsTab, WithoutReportingEditModeListsAllAndBlocksAtOnce) {
	Prompted hub;
	HwServices::GetDB()->SetBool(QDConsts::REPORTING_ENABLED, false);
	hub.service.friends({Somebody<Friend>("Ash"), Somebody<Friend>("Birch", 5, 900)});
	Tap("Edit");
	// The stronger friend comes first, although the answer named Ash before Birch.
	EXPECT_THAT(List(), ElementsAre("Birch 245", "Ash 93"));
	EXPECT_FALSE(IsShown("Invite"));
	// The sprites are those expected after each press: blocked, unblocked, blocked again.
	for (const char *sprite : {"SimpleButtonGreen", "SimpleButtonOrange", "SimpleButtonGreen"}) {
		Tap(PartOf("Ash", "Toggles/Block"));
		EXPECT_EQ(PartOf("Ash", "Toggles/Block")->Get<engine::UISprite>()->SpriteName(), sprite);
	}
	EXPECT_THAT(hub.service.Asked(), ElementsAre("block Ash", "unblock Ash", "block Ash"));
	TakePicture("hub-friends-editing");

	// Both ways out must end edit mode, or the hub would come back with Save in place of Invite.
	// The last press in the loop enters edit mode again, so that the next way out has something to
	// end.
	for (auto leave : {Close, PressBack}) {
		leave();
		ASSERT_TRUE(Goes("FriendHub"));
		Open();
		EXPECT_TRUE(IsShown("Invite"));
		EXPECT_FALSE(IsShown("Save"));
		Tap("Edit");
	}
}

TEST(FriendHub, ALongListBeginsAtItsTopWheneverItComes) {
	Prompted hub;
	ISocialModuleFriendService::Friends friends;
	ISocialModuleFriendService::Requests requests;
	// From 'a' up to but not including 'j' makes nine rows, more than the view holds.
	for (char name = 'a'; name < 'j'; name++) {
		friends.push_back(Somebody<Friend>({name}));
		requests.push_back(Gift({name}));
	}
	// A drag amount of 0 is the top of the list and 1 its end. The short run lets the new rows be
	// laid out before it is read.
	auto scrolled = [](const std::string &tab) {
		Journey::Run(0.1f);
		return Shown(tab + "/View")->Get<engine::ScrollView>()->DragAmount().y;
	};
	hub.service.friends(friends);
	EXPECT_NEAR(scrolled("FriendsTab"), 0, 0.001f);

	// The inbox's answer finds its tab hidden, and the next one is as long.
	Tap("InboxButton");
	Tap("FindButton");
	Fill(hub, requests);
	Tap("InboxButton");
	Fill(hub, requests);
	EXPECT_NEAR(scrolled("InboxTab"), 0, 0.001f);
}

// Covers the empty and failed inbox, then every kind of answer that collects nothing, so no orb
// may lie in the camp at the end.
TEST(InboxTab, ListsWhatWaitsAndAnswersRequests) {
	Prompted hub("InboxButton");
	// The second round shows that an empty list also replaces the error, not just the other way
	// round.
	for (int round = 0; round < 2; round++) {
		Fill(hub, {});
		EXPECT_TRUE(IsShown("InboxTab/Empty"));
		EXPECT_FALSE(CanPress(Shown("CollectAll")));
		TakePicture("hub-inbox-empty");
		hub.service.failInbox();
		EXPECT_TRUE(IsShown("InboxTab/Error"));
		EXPECT_FALSE(IsShown("InboxTab/Empty"));
		TakePicture("hub-inbox-failed");
	}

	Fill(hub, {Wish("Ash"), Gift("Birch"), Wish("Cedar"), Gift("Dune"), Wish("Elm")});
	EXPECT_THAT(List(), ElementsAre("Ash 245", "Birch 93", "Cedar -59", "Dune -211", "Elm -363"));
	// Only Birch and Dune sent gifts, hence 2 of 10, while the pip counts all five requests.
	EXPECT_EQ(TextOf("InboxTab/Gifts"), "2/10");
	EXPECT_EQ(TextOf("InboxButton/Pip"), "5");
	TakePicture("hub-inbox-full");
	// Again five requests, as many as are listed, and the rows are expected to stay as they were.
	// The presses below need the old ones.
	Fill(hub, {Gift("V"), Gift("W"), Gift("X"), Gift("Y"), Gift("Z")});
	EXPECT_EQ(List().front(), "Ash 245");

	const std::pair<const char *, const char *> presses[] = {{"Ash", "Request/Accept"},
															 {"Cedar", "Request/Decline"},
															 {"Elm", "Request/Block"},
															 {"Birch", "GiftOffer/Decline"}};
	for (auto [name, button] : presses) {
		Tap(PartOf(name, button));
		hub.service.succeed();
		// Time for the answered row to leave and the others to move up, before the next one is
		// looked for.
		Journey::Run(0.6f);
	}
	// For a friend request 0 accepts and 1 declines; for a gift 1 collects and 2 declines.
	// Blocking a sender is a decline followed by the block itself.
	EXPECT_THAT(hub.service.Asked(),
				ElementsAre("request 0 Ash", "request 1 Cedar", "request 1 Elm", "block Elm", "gifts 2 Birch"));
	EXPECT_THAT(Events(hub.spy),
				ElementsAre("accept_invitation", "reject_invitation", "block_invitation", "reject_gift"));
	EXPECT_THAT(List(), ElementsAre("Dune 245"));

	// Blocking through the report dialogs also declines the gift that was reported.
	Tap(PartOf("Dune", "GiftOffer/Report"));
	Tap("Modal_BlockOrReport/Block");
	Tap("Modal_BlockUnBlock/Confirm");
	EXPECT_THAT(hub.service.Asked(), ElementsAre("gifts 2 Dune", "block Dune"));
	// Answers the declined gift, since the block left these callbacks alone.
	hub.service.succeed();
	Tap("InboxButton");
	Fill(hub, {});
	Journey::Run(0.5f);
	EXPECT_THAT(Rows(), IsEmpty());
	EXPECT_TRUE(IsShown("InboxTab/Empty"));
	EXPECT_THAT(Orbs(), IsEmpty());
	EXPECT_THAT(hub.camp.Reports(), IsEmpty());
}

TEST(InboxTab, AClaimDropsOneOrbWhateverHappensMeanwhile) {
	Prompted hub("InboxButton");
	Fill(hub, {Gift("Ash"), Gift("Birch", "Green_Tree_1"), Gift("Cedar", "Elder_Tree_1")});
	// Pressed twice before any answer, but only one request may go out, or the gift would be
	// claimed twice.
	Tap(PartOf("Ash", "GiftOffer/Collect"));
	Tap(PartOf("Ash", "GiftOffer/Collect"));
	EXPECT_THAT(hub.service.Asked(), ElementsAre("gifts 1 Ash"));
	hub.service.fail();
	EXPECT_EQ(Dismiss(), Script::Friend_Generic_Error());
	EXPECT_FALSE(Inbox::HasEverReceivedGift());

	// A refresh replaces the rows while the second try is under way.
	Tap("InboxButton");
	Tap(PartOf("Ash", "GiftOffer/Collect"));
	// Two requests where three were listed, so the rows do change. Ash's new row must still know
	// that its claim is under way.
	Fill(hub, {Gift("Ash"), Gift("Birch", "Green_Tree_1")});
	Tap(PartOf("Ash", "GiftOffer/Collect"));
	EXPECT_THAT(hub.service.Asked(), ElementsAre("gifts 1 Ash"));
	hub.service.succeed();
	EXPECT_TRUE(Goes("FriendHub"));
	// The first gift a player ever collects turns into the friend dragon, so Ash's Dreamflower_1
	// doesn't appear.
	EXPECT_THAT(Orbs(), ElementsAre("Dragon_Friend_0"));

	// The player leaves the camp before the answer.
	Open();
	Tap("InboxButton");
	// No new answer is given here. Birch is what remains of the last list once Ash is taken out.
	Journey::Run(0.6f);
	EXPECT_THAT(List(), ElementsAre("Birch 245"));
	Tap(PartOf("Birch", "GiftOffer/Collect"));
	// Hub and camp are both gone when the answer comes, so the gift has to be kept until the camp
	// is entered again.
	Close();
	hub.camp.LeaveForMap();
	hub.service.succeed();
	hub.camp.Enter("Level_Home");
	// Looks into the bundles directly, since Orbs would skip an orb that has no label yet.
	EXPECT_TRUE(Journey::Wait([] {
		return std::ranges::any_of(DrawnObject::GetAllDrawnObjects(), [](engine::Ref<DrawnObject> thing) {
			return thing->HasCategory(CategoryID::LootOrbs) &&
				   thing->CustomLootBundle()->Kinds().at(0)->PrefabName == "Green_Tree_1";
		});
	}));
	EXPECT_THAT(hub.camp.Reports(), IsEmpty());
}

TEST(InboxTab, CollectAllDropsOneOrbAlsoOfRowsOutOfSight) {
	Prompted hub("InboxButton");
	// A friend request on top, then a gift of a kind without a definition, then nine good ones:
	// eleven rows, too many to be seen at once.
	ISocialModuleFriendService::Requests requests{Wish("Ash"), Gift("Odd", "Plum_Of_Nowhere")};
	for (char name = 'a'; name < 'j'; name++)
		requests.push_back(Gift({name}));
	Fill(hub, requests);
	// The blank after the letter makes the whole name match, as List puts one between name and
	// height.
	EXPECT_THAT(List(), Not(Contains(StartsWith("i "))));
	Shown("InboxTab/View")->Get<engine::ScrollView>()->SetDragAmount(0, 1);
	Journey::Run(0.1f);
	EXPECT_THAT(List(), AllOf(Contains(StartsWith("i ")), Not(Contains(StartsWith("Ash ")))));
	TakePicture("hub-inbox-scrolled");

	Tap("CollectAll");
	hub.service.fail();
	Dismiss();
	Tap("InboxButton");
	Tap("CollectAll");
	Tap("CollectAll");
	// One request from the failed try and one from the second, whose repeated press is ignored.
	// The keys include Odd and the rows out of sight, but not Ash, who sent no gift.
	EXPECT_THAT(hub.service.Asked(), AllOf(SizeIs(2), Each("gifts 1 Odd a b c d e f g h i")));
	hub.service.succeed();
	EXPECT_TRUE(Goes("FriendHub"));
	// With a request on top nothing becomes the first gift.
	EXPECT_THAT(Orbs(), ElementsAre(MatchesRegex("(Dreamflower_1 ?){9}")));
	EXPECT_FALSE(Inbox::HasEverReceivedGift());
	// Ten gifts were accepted, Odd among them, though only nine have a kind to put in the orb.
	EXPECT_THAT(Events(hub.spy), AllOf(SizeIs(10), Each("accept_gift")));
	EXPECT_THAT(hub.camp.Reports(),
				ElementsAre(HasSubstr("Tried to collect friend gift but definition does not exist: Plum_Of_Nowhere")));

	Open();
	Tap("InboxButton");
	Journey::Run(0.6f);
	EXPECT_THAT(List(), ElementsAre("Ash 245"));
	// Hidden rows count here too, so the ten collected ones must really be gone.
	EXPECT_THAT(Shown("InboxTab")->GetAllBelow<Component_Lumo_FriendScrollItem>(true), SizeIs(1));

	Fill(hub, {Gift("Birch"), Gift("Cedar")});
	Tap("CollectAll");
	// Already true before the service has answered.
	EXPECT_TRUE(Inbox::HasEverReceivedGift());
	hub.service.succeed();
	Journey::Run(0.1f);
	// Birch is on top this time and becomes the dragon, while Cedar's gift keeps its own kind.
	EXPECT_THAT(Orbs(), Contains("Dragon_Friend_0 Dreamflower_1"));
}

TEST(InboxTab, AGiftThatArrivesOnTheMapIsCountedByTheChestThere) {
	Journey journey({.place = "map", .tips = false});
	FriendScreens::Receive({"Plum_Of_Nowhere"});
	EXPECT_FALSE(IsShown("LootChest"));
	// Of the two, only the kind that has a definition is counted, and with it the chest appears.
	FriendScreens::Receive({"Plum_Of_Nowhere", "Dreamflower_1"});
	EXPECT_EQ(TextOf("LootChest"), "1");
}

// Goes through one visit to the tab: failed and full suggestions, an invitation, searches by tag,
// and the list running out. Each step starts from the rows that the one before left.
TEST(FindFriendsTab, SuggestsSearchesAndAdds) {
	Prompted hub("FindButton");
	hub.service.failSuggestions();
	EXPECT_TRUE(IsShown("FindTab/Error"));
	TakePicture("hub-find-failed");

	auto nameless = Somebody("Nameless");
	// Somebody without a camp name is left out, and the rows after close up without a gap.
	nameless->CampName = "";
	hub.service.suggest({Somebody("Ash", 2), nameless, Somebody("Birch", 5), Somebody("Cedar", 8)});
	EXPECT_THAT(List(), ElementsAre("Ash 160", "Birch 8", "Cedar -144"));
	Tap(PartOf("Ash", "Stranger/Add"));
	EXPECT_THAT(hub.service.Asked(), ElementsAre("invite Ash INGAME"));
	// The button changes at the press, before the invitation is answered.
	EXPECT_TRUE(PartOf("Ash", "Stranger/Added")->IsActive());
	TakePicture("hub-find-full");
	hub.service.succeed();
	Journey::Run(0.6f);
	EXPECT_THAT(List(), ElementsAre("Birch 160", "Cedar 8"));
	EXPECT_THAT(Events(hub.spy), ElementsAre("add_friend"));

	Search("   ");
	EXPECT_THAT(hub.service.Asked(), IsEmpty());
	// Blanks are dropped and letters made capital before the request, so this finds the tag
	// K7TQ2MWX9A. Blanks alone, as above, ask for nothing.
	Search(" k7tq 2mwx9a ");
	EXPECT_THAT(hub.service.Asked(), ElementsAre("find K7TQ2MWX9A"));
	hub.service.find(hub.service.GetMyUserModel());
	// A search result has a place of its own, at 155, where the first suggestion lies at 160. The
	// player's own row can't be added.
	EXPECT_THAT(List(), ElementsAre("Fern's Nook 155"));
	EXPECT_FALSE(PartOf("Fern's Nook", "Stranger")->IsActive());
	TakePicture("hub-find-myself");

	// A new answer leaves no earlier result over the list.
	hub.service.suggest({Somebody("Dune")});
	Journey::Run(0.1f);
	EXPECT_THAT(List(), ElementsAre("Dune 160"));
	// Hidden rows are counted as well, and since only Dune shows, the other one must be hidden.
	EXPECT_THAT(Shown("FindTab")->GetAllBelow<Component_Lumo_FriendScrollItem>(true), SizeIs(2));

	Search("nobody");
	hub.service.fail();
	EXPECT_TRUE(IsShown("NotFound"));
	TakePicture("hub-find-nobody");
	// Clearing also brings the suggestions back, or Dune couldn't be pressed below.
	Tap("Clear");
	EXPECT_EQ(Shown("FindTab/Input")->Get<engine::TextInput>()->Value(), "");
	Tap(PartOf("Dune", "Stranger/Add"));
	hub.service.succeed();
	Journey::Run(0.6f);
	EXPECT_TRUE(IsShown("ComeBack"));
	EXPECT_TRUE(IsShown("FindTab/Refresh"));
	TakePicture("hub-find-empty");

	// Once a minute a list of which nothing shows counts as used up.
	hub.service.suggest({Somebody("Elm")});
	Search("fir");
	hub.service.find(Somebody("Fir"));
	// Long enough for the check that runs once a minute, while Fir's result lies over the list
	// with Elm.
	Journey::Run(60, 0.5f);
	EXPECT_TRUE(IsShown("ComeBack"));
	EXPECT_THAT(hub.camp.Reports(), IsEmpty());
}

TEST(SocialDragon, IsClaimedOnceWhenDueAndNeverAfterTheNinth) {
	Prompted hub;
	const std::string withEgg = std::string(MESSAGE) + "FocalObj";
	auto me = hub.service.GetMyUserModel();
	// Changes to the model don't reach the screen by themselves here, so the test asks the view to
	// update after each one.
	auto view = Shown("FriendHub")->Get<Component_Lumo_FriendHub>();
	Tap("DragonInfo");
	EXPECT_EQ(Dismiss(withEgg), Dialogs::Friend_Social_Dragon_Desc());

	// Four invitations make a dragon, so three fill the bar to 0.75 and nothing is claimed. Eight
	// of nine dragons are taken, which leaves one.
	me->InvitesSent = 3;
	me->RewardsClaimed = 8;
	view->UpdateSocialInvitesUI();
	EXPECT_EQ(Shown("Dragon/Fill")->Get<engine::UISprite>()->FillAmount(), 0.75f);
	EXPECT_EQ(TextOf("Dragon/Left"), "1 left");
	EXPECT_THAT(hub.service.Asked(), IsEmpty());

	me->InvitesSent = 8;
	view->UpdateSocialInvitesUI();
	hub.service.fail();
	EXPECT_EQ(Dismiss(), Script::Friend_Generic_Error());
	// Two updates while the new claim is unanswered must ask once. With the failed claim that
	// makes two requests in all.
	view->UpdateSocialInvitesUI();
	view->UpdateSocialInvitesUI();
	EXPECT_THAT(hub.service.Asked(), ElementsAre("dragon", "dragon"));
	// The model as it stands after the claim: 8 - 4 = 4 invitations remain, enough for another
	// dragon, but the ninth was the last, so no further claim may follow.
	me->InvitesSent = 4;
	me->RewardsClaimed = 9;
	hub.service.succeed();
	Journey::Run(0.6f);
	TakePicture("hub-dragon");
	EXPECT_THAT(Dismiss(withEgg), HasSubstr("Friend Egg"));
	EXPECT_THAT(Orbs(), ElementsAre("Dragon_Friend_0"));
	EXPECT_THAT(Events(hub.spy), ElementsAre("get_social_dragon"));
	EXPECT_THAT(hub.service.Asked(), IsEmpty());
	EXPECT_FALSE(IsShown("Lower/Dragon"));
	EXPECT_THAT(hub.camp.Reports(), IsEmpty());
}

TEST(FriendHub, WithoutANetworkNothingIsAskedAndThePlayerIsTold) {
	Prompted hub("InboxButton");
	Fill(hub, {Gift("Ash")});
	// Cut off only after the list has come, so that there is a gift to collect.
	engine::Web::SetReachable(false);
	Tap("CollectAll");
	EXPECT_EQ(Dismiss(), Dialogs::Friends_Connection_Error());
	EXPECT_THAT(hub.service.Asked(), IsEmpty());
	EXPECT_FALSE(Inbox::HasEverReceivedGift());
	EXPECT_TRUE(IsShown("FriendHub/Offline"));

	// Takes the forced state back, so that reopening finds the network again. The hub then starts
	// on its friends tab, although it was closed on the inbox.
	engine::Web::SetReachable(std::nullopt);
	Close();
	Open();
	EXPECT_TRUE(IsShown("FriendsTab"));
	EXPECT_FALSE(IsShown("FriendHub/Offline"));
}
