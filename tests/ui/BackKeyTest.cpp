// The back key, pressed again and again from every screen.

#include "app/Game.h"
#include "compliance/data_policy/IGDPRClientService.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"
#include "framework/HwServices.h"
#include "support/players/Reach.h"
#include "support/services/FullFriendService.h"
#include "support/services/LiveEvents.h"
#include "support/services/Visits.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;

namespace {

using Names = std::vector<std::string>;

// Explores a screen by tapping what is within reach, and checks that the back key closes what
// opened, changes no currency, and finally leads out or asks first. Screen does the exploring, up
// to three taps deep, and Sweep checks the way out afterwards. Both rest on a goThere function
// that brings the player back to the place if needed: its true answer tells that a tap or a key
// had led away. Buttons are remembered by their path from the root, so they can be found again
// after a dialog or the whole scene was rebuilt. The tests after the sweeps play out single cases
// of quick presses and of dialogs on top of each other.
std::string PathOf(Ref<engine::SceneObject> object) {
	return object->Parent() ? PathOf(object->Parent()) + "/" + object->Name() : object->Name();
}

// What answers to a tap: buttons, and the islands of the map.
std::vector<Ref<engine::Widget>> ButtonsWithinReach() {
	std::vector<Ref<engine::Widget>> buttons = engine::Scenes::FindAll<engine::Widget>();
	std::erase_if(buttons, [](Ref<engine::Widget> button) {
		return !button->Get<engine::TouchListener>() || !IsWithinReach(button->Object());
	});
	return buttons;
}

bool LiesAnythingOpen() {
	// Any one of these signs is enough, since not everything that opens needs to be a counted
	// popup.
	return ModalDialogCounter::AreAnyPopupsShowing() || WithinReach("Close") || IsShown("GenericBubble");
}

std::vector<int> Purse() {
	return {Currencies::Emblems(), Currencies::Stone(), Currencies::Premium(), Currencies::Energy()};
}

// Opens all that the buttons of a screen open, and what the buttons in there open, and closes it with the back key.
class Screen {
public:
	// That one answers false when the player was there already.
	explicit Screen(std::function<bool()> goThere) : m_goThere(std::move(goThere)) {
		// The place has to be reached before the first search for buttons. Whether the player was
		// there already doesn't matter here.
		m_goThere();
		// What has just come takes no taps yet.
		Journey::Run(0.7f);
	}

	// The first call taps nothing and answers the screen's own buttons, the second those that one
	// of them brings up, and the third only opens and closes. A path is answered once in the whole
	// run, so a button that shows in several dialogs is followed from the first one only.
	void CloseAll() {
		for (const std::string &button : OpenAndClose({}))
			for (const std::string &inside : OpenAndClose({button}))
				OpenAndClose({button, inside});
	}
	int Opened() const { return m_opened; }

private:
	// Answers the buttons that have come to light.
	Names OpenAndClose(const Names &taps) {
		SCOPED_TRACE(testing::PrintToString(taps));
		// The taps start from the bare screen each time, because the call before closed what it
		// had opened.
		for (const std::string &path : taps) {
			std::vector<Ref<engine::Widget>> buttons = ButtonsWithinReach();
			auto button = std::ranges::find(buttons, path, [](auto b) { return PathOf(b->Object()); });
			// A button can be gone by now. The remaining taps are dropped, and what is open so far
			// is still checked.
			if (button == buttons.end())
				break;
			TapAt(OnScreen((*button)->Object()));
			Journey::Run(0.7f, 0.1f);
		}
		// Some buttons are there to leave.
		if (m_goThere())
			return {};
		Names found;
		// insert() tells by its second value whether the path is new, so known buttons are not
		// answered again.
		for (Ref<engine::Widget> button : ButtonsWithinReach())
			if (std::string path = PathOf(button->Object()); m_known.insert(path).second)
				found.push_back(path);
		// Taken after the taps, so what they cost or earn doesn't count: only closing must leave
		// the purse alone.
		std::vector<int> purse = Purse();
		m_opened += LiesAnythingOpen();
		// Dialogs may lie on top of each other, hence several presses. The limit of six ends the
		// loop when something doesn't close.
		for (int press = 0; LiesAnythingOpen() && press < 6; press++) {
			PressBack();
			Journey::Run(0.5f, 0.1f);
			// Each press may close something but must not leave the place.
			EXPECT_FALSE(m_goThere());
		}
		EXPECT_FALSE(LiesAnythingOpen()) << TextOnScreen();
		EXPECT_EQ(Purse(), purse);
		return found;
	}

	std::function<bool()> m_goThere;
	std::set<std::string> m_known;
	int m_opened = 0;
};

// Then the key leads out, and asks before that quits the game.
void Sweep(Journey &journey, std::function<bool()> goThere, int dialogs, bool asks) {
	Screen screen(std::move(goThere));
	screen.CloseAll();
	// A sweep that found next to nothing would pass all the checks above, so a least number of
	// finds is demanded.
	EXPECT_GE(screen.Opened(), dialogs);
	std::vector<int> purse = Purse();
	PressBack();
	// Either the key starts a scene change at once, or a popup with the question is up half a
	// second later, but not both.
	EXPECT_EQ(Game::IsChangingScenes, !asks);
	journey.Run(0.5f);
	EXPECT_EQ(ModalDialogCounter::AreAnyPopupsShowing(), asks);
	EXPECT_EQ(Purse(), purse);
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

void Sweep(Journey &journey, const std::string &place, int dialogs, bool asks) {
	SCOPED_TRACE(place);
	auto goThere = [&] {
		// The place is only asked for once a change of scenes is over.
		if (Game::IsChangingScenes)
			journey.Arrive();
		if (journey.Place() == place)
			return false;
		place == "map" ? journey.LeaveForMap() : journey.Enter(place);
		journey.Run(1);
		return true;
	};
	Sweep(journey, goThere, dialogs, asks);
}

} // namespace

TEST(BackKeySweep, ConfirmsTheTakeoverOfTheFirstStart) {
	Journey journey;
	ASSERT_TRUE(IsShown("Takeover"));
	PressBack();
	journey.Run(1);
	EXPECT_FALSE(IsShown("Takeover"));
	EXPECT_THAT(TextOnScreen(), testing::HasSubstr("1/2"));
	EXPECT_EQ(journey.Place(), "Level_Start_1");
	EXPECT_FALSE(Game::IsChangingScenes);
}

TEST(BackKeySweep, ClosesAllInALevelAndOnTheMap) {
	Journey journey({.tips = false});
	// This sweep ends by leaving the level, and goThere of the next one lets that change arrive
	// before it looks where the player is.
	Sweep(journey, "Level_Start_2", 20, false);
	Sweep(journey, "map", 20, true);
}

TEST(BackKeySweep, ClosesAllInTheCamp) {
	Journey journey({.tips = false});
	Sweep(journey, "Level_Home", 20, false);
}

TEST(BackKeySweep, ClosesAllInALiveEvent) {
	EventJourney journey;
	Sweep(journey, TestEvent::LEVEL, 20, false);
}

TEST(BackKeySweep, ClosesAllInAFriendsCamp) {
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey({.place = "Level_Home", .tips = false});
	// Does the work of the goThere in the named sweep, but knows the place by the game's state and
	// reaches it by a visit. True again means that the player had to be brought back.
	auto visit = [&] {
		if (Game::IsChangingScenes)
			Journey::Wait([] { return !Game::IsChangingScenes; });
		if (Game::GameState == GameStateID::InFriendCamp)
			return false;
		friends.VisitCamp(friends.Find(FERN), nullptr, nullptr);
		bool hasArrived = ArriveAtFriend();
		journey.Run(1);
		return hasArrived;
	};
	Sweep(journey, visit, 2, false);
}

// A machine that is slow, or a quick finger, brings the second press before the question is there.
TEST(BackKeySweep, AsksOnlyOnceWhetherToQuit) {
	Journey journey({.place = "map", .tips = false});
	journey.Run(1);
	// Down, up, down, up, one frame each: the second press comes two frames after the first.
	for (bool isDown : {true, false, true, false}) {
		engine::Input::FeedKey(engine::Key::Back, isDown);
		engine::Engine::Step(Journey::FRAME);
	}
	journey.Run(0.5f);
	// The second press must neither add another question nor close the first.
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);
}

TEST(BackKeySweep, LeavesOnlyOnePlaceWithTwoQuickPresses) {
	FullFriendService &friends = FullFriendService::Hire();
	Journey journey({.place = "Level_Home", .tips = false});
	friends.VisitCamp(friends.Find(FERN), nullptr, nullptr);
	ASSERT_TRUE(ArriveAtFriend());
	// The first pair of presses leads from the friend's camp home, the second from there to the
	// map. If the later press of a pair counted as well, it would lead one place further or bring
	// up a dialog.
	for (const char *next : {"Level_Home", "map"}) {
		journey.Run(1);
		PressBack();
		journey.Run(0.2f);
		PressBack();
		journey.Arrive();
		journey.Run(0.3f);
		EXPECT_EQ(Journey::Place(), next);
		EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	}
}

TEST(BackKeySweep, AQuickSecondPressOfTheKeyThatHasClosedADialogStaysInTheLevel) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	journey.Run(1);
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
					   PopupAdditionMode::ENQUEUE);
	journey.Run(1);
	PressBack();
	journey.Run(0.2f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	// With the dialog gone, this press would otherwise be the one that leaves the level.
	PressBack();
	journey.Run(0.3f);
	EXPECT_FALSE(Game::IsChangingScenes);
	EXPECT_EQ(Journey::Place(), "Level_Start_2");
}

TEST(BackKeySweep, ClosesAMessageAndNotTheWaysOutOfTheLevelBeneathIt) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	Tap("Exit");
	journey.Run(0.5f);
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
					   PopupAdditionMode::ENQUEUE);
	journey.Run(1);
	// The values tell whether the level's options are still open after each press: the first takes
	// the message, the second the options.
	for (bool isStillOpen : {true, false}) {
		PressBack();
		journey.Run(1);
		EXPECT_EQ(IsShown("LevelOptions"), isStillOpen);
	}
	EXPECT_EQ(Journey::Place(), "Level_Start_2");
}

// They stand far from the scene's interface.
TEST(BackKeySweep, ClosesThePrivacySettingsAndNotTheMessageBeneathThem) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
					   PopupAdditionMode::ENQUEUE);
	journey.Run(1);
	HwServices::GetGDPRService()->ShowPrivacyPolicySettings();
	journey.Run(1);
	// The first press closes the settings and leaves the message, the second closes the message.
	for (bool isStillOpen : {true, false}) {
		PressBack();
		journey.Run(1);
		EXPECT_FALSE(IsShown("PrivacySettingsDialog"));
		EXPECT_EQ(IsShown("ModalDialogGeneric1Button"), isStillOpen);
	}
}
