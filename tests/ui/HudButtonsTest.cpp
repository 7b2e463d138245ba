// The shared spot, and the small buttons and views that few players or none come to see.

#include "support/Journey.h"

#include "ads_crm/crm/HwHelpshiftDelegate.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/billing/DailyPass.h"
#include "engine/core/Description.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/input/Input.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/HwDate.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/RewardParts.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/hud/buttons/HUD_Button_Ad.h"
#include "ui/hud/buttons/LinkButtons.h"
#include "ui/tips/GuideBubbles.h"
#include "ui/tips/HwScreenTakeoverAnimation.h"

#include <gmock/gmock.h>

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char *DISCOVERY = "Place_SharedSpot/Discovery";

// The full path also reaches what is hidden. The ad test fetches a button this way that IsShown
// has just denied, and then switches it on.
Ref<SceneObject> OnHud(const std::string &path) {
	return engine::Scenes::Find("Interface/HUD/" + path);
}

} // namespace

// The choice for the spot is walked through in turn: nothing on the map, the discovery in a level,
// the gems as soon as a pass has some to give, and the discovery again once the gems are dealt
// with.
TEST(SharedSpot, GoesToDailyGemsBeforeADiscoveryAndToNoDiscoveryOnTheMap) {
	Journey journey({.place = "map", .tips = false});
	Menu_ItemsDiscovered::AddToNewDiscoveryList(MatchObjectDefinition::Definitions["Green_Tree_2"]);
	// The list already holds a discovery here, so NONE comes from being on the map and not from
	// having nothing to show.
	EXPECT_EQ(HUDButtonSpotManager::Instance()->GetButtonThatShouldBeShowing(), HUDButtonSharedSpotIDs::NONE);

	// The discovery was waiting before the level began.
	journey.Enter("Level_Home");
	journey.Run(4);
	EXPECT_TRUE(IsShown(DISCOVERY));
	TakePicture("discovery-button");

	Ref<SceneObject> gems = InLevel_UIEventHandler::Instance()->DailyPassHudButton;
	// The pass goes straight into the static instance, and the spot is then asked to choose anew.
	DailyPass::Instance = DailyPass{.GemsPerDay = 25, .TotalDaysStartedWith = 30, .DaysLeftToCollect = 30};
	DailyPass::Instance->LastUpdatedTime = HwDate::UtcNow();
	// No frame runs between this call and the two checks, so the buttons have to change places
	// within the call itself.
	HUDButtonSpotManager::Instance()->UpdateButtonVisibility();
	EXPECT_TRUE(gems->IsActive());
	EXPECT_FALSE(IsShown(DISCOVERY));
	// This time nobody calls UpdateButtonVisibility. Tapping the gems and going back has to be
	// enough to hand the spot to the discovery.
	Tap(gems);
	journey.Run(1);
	PressBack();
	journey.Run(1);
	EXPECT_FALSE(gems->IsActive());
	EXPECT_TRUE(IsShown(DISCOVERY));
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// The list is emptied without telling the button, which therefore still stands there to be
	// tapped. The tap must take it away and leave exactly one report.
	Menu_ItemsDiscovered::NewDiscoveryList.clear();
	Tap(DISCOVERY);
	EXPECT_FALSE(IsShown(DISCOVERY));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("the Discovery Queue is empty")));
}

TEST(HudButtons, TheAdAsksFirstAndThenGivesUpTheSpot) {
	Journey journey({.place = "Level_Home", .tips = false});
	EXPECT_FALSE(IsShown("Ad"));
	OnHud("Place_SharedSpot/Ad")->SetActive(true);
	journey.Run(0.1f);
	Ref<HUD_Button_Ad> button = HUD_Button_Ad::Instance();
	button->RefreshButtonRewardIcon();
	journey.Run(4);
	TakePicture("ad-button");
	// MatchesRegex compares the whole name, so it must begin with Dragon_ and end in _0. Which
	// dragon is drawn stays open.
	EXPECT_THAT(button->m_drawnButtonIcon->PrefabNameOfDrawnObject(), testing::MatchesRegex("Dragon_.*_0"));

	Tap("Ad");
	journey.Run(0.5f);
	TakePicture("ad-question");
	// The button has to be gone while the question is still unanswered, not after the Green button
	// further down.
	EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Script::Dialog_WatchAdConfirm_Body()));
	EXPECT_FALSE(IsShown("Ad"));
	Tap("Buttons/Green");
	journey.Run(0.5f);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudButtons, TheLinksAreHiddenAndOpenTheirPagesOnlyAfterAYes) {
	// Declared before the journey and so destroyed after it, because the opener below writes into
	// it by reference.
	std::vector<std::string> opened;
	Journey journey({.place = "map", .tips = false});
	Links::SetOpener([&](const std::string &address) {
		opened.push_back(address);
		return true;
	});
	EXPECT_FALSE(IsShown("Discuss") || IsShown("Hashtag"));
	// The map's HUD hides them once more, half a second after it has come.
	journey.Run(0.6f);
	Discuss_Button::Instance()->ButtonContainerObj->SetActive(true);
	Twitter_Button::Instance()->ButtonContainerObj->SetActive(true);
	// Each link is tapped twice, first answered with Red and then with Green. Four questions must
	// lead to two addresses; a Red that opened its page would make the list longer.
	for (const char *link : {"Discuss", "Hashtag"}) {
		Tap(link);
		Tap("Buttons/Red");
		Tap(link);
		journey.Run(0.5f);
		TakePicture(std::string("link-") + link);
		Tap("Buttons/Green");
	}
	// %23 is the escaped # of the hashtag. A bare # would start the fragment of the address and
	// never reach the search.
	EXPECT_THAT(opened, ElementsAre(Deployment::Get().discussion_page, testing::EndsWith("/search?q=%23Wyrmhold")));
	EXPECT_THAT(journey.Reports(), IsEmpty());
	// The opener refers to the local list, so it has to be taken out before the test returns.
	Links::SetOpener(nullptr);
}

TEST(HudButtons, TheMailPipGoesForGoodWhenAllIsRead) {
	Journey journey({.place = "map", .tips = false});
	journey.Run(0.1f);
	Ref<engine::UISprite> letter = OnHud("Place_Settings/MailPip/Letter")->Get<engine::UISprite>();
	EXPECT_FALSE(letter->Enabled());
	// The order of the rows matters: 2 unread show the letter, 0 hides it, and 3 after that must
	// not bring it back.
	for (auto [unread, isShown] : {std::pair{2, true}, {0, false}, {3, false}}) {
		HwHelpshiftDelegate::Instance()->onNotificationCountChanged.Fire(unread);
		journey.Run(0.1f);
		EXPECT_EQ(letter->Enabled(), isShown) << unread;
		if (isShown)
			TakePicture("mail-pip");
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(HudButtons, ARewardShowsItsTooltipUnderTheMouse) {
	Journey journey({.tips = false});
	Ref<SceneObject> reward = engine::Instantiate("Round_Gold", OnHud("Place_Friends"));
	// One new object is stored as the component's tooltip and kept here too, so that the test can
	// watch it. It is switched off first, which leaves showing it to the mouse.
	Ref<SceneObject> tooltip = reward->Add<Component_RewardObject>()->tooltip = SceneObject::Create("Tooltip", reward);
	tooltip->SetActive(false);
	for (auto [mouse, isShown] : {std::pair{OnScreen(reward), true}, {{640, 360}, false}}) {
		engine::Input::FeedMouseMove(mouse);
		journey.Run(0.2f);
		EXPECT_EQ(tooltip->IsActive(), isShown);
	}
}

TEST(GuideBubbles, ShowTheLevelsGoalAndAnInfoLineOnlyWhenThereIsOne) {
	Journey journey({.place = "Level_Grasslands_1", .tips = false});
	journey.Run(4);
	auto goal = engine::Instantiate("GuideBubble_Goal", OnHud("Place_Discuss"))->Get<HwGoalSpeechBubble>();
	auto words = engine::Instantiate("GuideBubble_Generic", OnHud("Place_Console"))->Get<HwGenericSpeechBubble>();
	goal->Object()->SetActive(true);
	words->Object()->SetActive(true);
	goal->SetInfo("Green_Tree_1", 12);
	words->SetInfo("UI_Icon_Camp", "1/5", "Towers to topple");
	journey.Run(0.5f);
	TakePicture("guide-bubbles");
	// SetInfo was given Green_Tree_1, yet the icon is the lantern: the picture comes from the goal
	// of the level. The 12 is taken over as it was given.
	EXPECT_EQ(goal->icon->PrefabNameOfDrawnObject(), "Sun_Lantern_4");
	EXPECT_EQ(TextOf("Bubble/Count"), "12");
	EXPECT_EQ(TextOf("Bubble/Info"), "Towers to topple");
	words->SetInfo("UI_Icon_Star", "2/5", "");
	// No frame has run since SetInfo, so that call has to hide the line itself.
	EXPECT_FALSE(IsShown("Bubble/Info"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(ScreenTakeover, EndsWithItsButtonAndCallsBackOnce) {
	Journey journey({.tips = false});
	int confirmed = 0;
	// The first pass confirms twice by direct calls and the second by a real tap, without Init.
	// Only the first can count, so confirmed must end at 1.
	for (bool hasCallback : {true, false}) {
		Ref<SceneObject> lesson = engine::Instantiate("ScreenTakeover", engine::Scenes::Find("Interface/Modals"));
		if (hasCallback) {
			lesson->Get<HwScreenTakeoverAnimation>()->Init([&] { confirmed++; });
			lesson->Get<HwScreenTakeoverAnimation>()->OnTutorialConfirmClicked();
			lesson->Get<HwScreenTakeoverAnimation>()->OnTutorialConfirmClicked();
		} else {
			journey.Run(0.1f);
			// The tap goes to the place of the Exit button while the takeover is open.
			// LevelOptions staying closed at the end shows that it did not get through.
			TapAt(OnScreen(Shown("Exit")));
			Tap(lesson->Find("Confirm"));
		}
		journey.Run(0.3f);
		// The Ref turns false once its object is destroyed, so this asks for the takeover to be
		// gone and not merely hidden.
		EXPECT_FALSE(lesson);
	}
	EXPECT_EQ(confirmed, 1);
	EXPECT_FALSE(IsShown("LevelOptions"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
