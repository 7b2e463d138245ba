// The back key, and what the game asks by itself.

#include "support/Journey.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/text/Numbers.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/MakeDef.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwNotifications.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "platform/RatingPackage.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_World.h"
#include "support/services/Spy.h"
#include "world/camera/CameraManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
namespace Script = ScriptLocalization::Script;

namespace {

const Departure ON_THE_MAP = {.place = "map", .tips = false};

// What the dialog on screen says once things have settled; empty without one.
std::string Dialog() {
	// Every call lets the game run for 0.6 s, so the tests also use it to wait after a tap. A
	// dialog made from any other template than these two counts as none.
	Journey::Run(0.6f);
	for (const char *dialog : {"ModalDialogGeneric2Button", "ModalDialogGeneric1Button"})
		if (IsShown(dialog))
			return TextOf(std::string(dialog) + "/Text/View");
	return "";
}

// Does what the map does after a win, for a player with that many. The game has fewer levels, so there are extra ones.
std::string AskedAt(int wins) {
	// Wins can only be added, so a journey has to ask in rising order. With 3 wins and 5 wanted,
	// it adds Extra_3 and Extra_4: each addition raises the count, which keeps the names apart.
	// Asking for the same number again adds nothing.
	while (LevelDataManager::GetNumLevelsWon() < wins) {
		engine::Def<LevelData> level = MakeDef<LevelData>();
		level->TimesWon = 1;
		LevelDataManager::LevelData.Add("Extra_" + engine::ToText(LevelDataManager::GetNumLevelsWon()), level);
	}
	// The win is marked as fresh for every call, as the map would find it after a real one.
	Game::Instance->m_levelJustWon = "Level_Start_1";
	WorldMapManager::Instance()->TryShowRatingsDialog_AndClearLevelJustWonID();
	return Dialog();
}

} // namespace

TEST(BackKey, ClosesADialogLeavesALevelAndThenAsksToQuit) {
	// What the first run passes to Tell comes back from Live as text, to be compared with what the
	// second run loads.
	std::string view = Live([] {
		Journey journey({.place = "Level_Start_2", .tips = false});
		Tap("Exit");
		journey.Run(0.5f);
		// The first press may only close the dialog of the exit button. The second one leaves the
		// level.
		PressBack();
		journey.Run(0.5f);
		EXPECT_EQ(journey.Place(), "Level_Start_2");
		PressBack();
		journey.Arrive();
		// Everything below presses keys meant for the map, so a failure here ends the first run at
		// once.
		ASSERT_EQ(journey.Place(), "map");
		EXPECT_EQ(Dialog(), "");

		PressBack();
		EXPECT_EQ(Dialog(), Script::Android_BackExitConfirm_Body());
		TakePicture("quit");
		PressBack();
		EXPECT_EQ(Dialog(), "");
		PressBack();
		Tap("Buttons/Red");
		EXPECT_EQ(Dialog(), "");
		// Both ways of declining, the back key and the red button, must leave the shutdown
		// untouched.
		EXPECT_FALSE(Game::IsShuttingDown);

		// Moves the camera to a place of its own, so that the position found after the restart can
		// only come from what was saved on quitting.
		CameraManager::Instance->CenterAt(3, 18);
		journey.Run(1);
		Tell(engine::ToText(CameraManager::Instance->Object()->Position().y));
		PressBack();
		Tap("Buttons/Green");
		EXPECT_TRUE(engine::Engine::IsQuitting() && Game::IsShuttingDown);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	// No place is given, so the game itself chooses where to start, and that must be where the
	// player quit.
	Journey journey;
	EXPECT_EQ(journey.Place(), "map");
	EXPECT_EQ(engine::ToText(HwSaveLoad::LoadWorldMap()->m_cameraData->m_position.y), view);
}

TEST(BackKey, LeadsHomeFromAFriendsCampAndNowhereFromAWin) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	Game::Instance->LevelCompleted();
	// The level has just been won, and back must not lead out of it while the win is being shown.
	PressBack();
	journey.Run(1);
	EXPECT_EQ(journey.Place(), "Level_Start_2");

	journey.LeaveForMap();
	journey.Enter("Level_Start_1");
	// Only the state is changed, the board is still that of Level_Start_1. Back must go by the
	// state and lead to the camp instead of the map.
	Game::GameState = GameStateID::InFriendCamp;
	journey.Run(1);
	PressBack();
	journey.Arrive();
	EXPECT_EQ(journey.Place(), "Level_Home");
}

TEST(BackKey, ThePathCanBeWalkedBackToTheQuestion) {
	using Path = AndroidBackPathItem;
	Journey journey({.place = "Level_Start_1", .tips = false});
	// The path is laid by hand, the oldest place first and the present one last. Walking back
	// therefore leads to the map and then to Level_Start_2.
	Path::ResetAndInitStack();
	Path::AddLevel("Level_Start_2");
	Path::AddWorldMap();
	Path::AddLevel("Level_Start_1");
	Path::AndroidBackButtonPressed();
	journey.Arrive();
	EXPECT_EQ(journey.Place(), "map");

	// A step that can't be paid for stays.
	Currencies::SetEnergy(0);
	Path::AndroidBackButtonPressed();
	journey.Run(0.5f);
	// One entry is left, the one for Level_Start_2. The failed try must keep it, or the next press
	// would have nowhere to go.
	EXPECT_EQ(Path::BackButtonStack.size(), 1u);
	PressBack();
	journey.Run(0.5f);
	// The same step now succeeds and costs one of the three, which leaves 2.
	Currencies::SetEnergy(3);
	Path::AndroidBackButtonPressed();
	journey.Arrive();
	EXPECT_EQ(journey.Place(), "Level_Start_2");
	EXPECT_EQ(Currencies::Energy(), 2);
	// With the path used up, back asks to quit even though the player is in a level.
	Path::AndroidBackButtonPressed();
	EXPECT_EQ(Dialog(), Script::Android_BackExitConfirm_Body());
}

TEST(Prompts, ComeAtTheirWinsAndEachOnlyOnce) {
	Live([] {
		Journey journey(ON_THE_MAP);
		// One win short of 24 must stay silent. The pairs 23 and 24, and 39 and 40, pin down the
		// exact counts.
		EXPECT_EQ(AskedAt(23), "");
		EXPECT_EQ(AskedAt(24), Script::Dialog_PreRate_Body());
		TakePicture("pre-rate");
		Tap("Buttons/Green");
		EXPECT_EQ(Dialog(), "");
		// The same count with a fresh win asks nothing more, as the question has been answered.
		EXPECT_EQ(AskedAt(24), "");
		EXPECT_EQ(AskedAt(25), Script::Notifications_AskPermission_Body_1());
		TakePicture("ask-reminders");
		Tap("Buttons/Red");
		EXPECT_EQ(Dialog(), Script::Notifications_Ask_Denied_Body());
		PressBack();
		EXPECT_EQ(Dialog(), "");
	});
	// A second run of the same player. What was asked before must stay asked, and AskedAt fills up
	// from however many wins this run starts with.
	Journey journey(ON_THE_MAP);
	EXPECT_EQ(AskedAt(39), "");
	EXPECT_EQ(AskedAt(40), Script::Notifications_AskPermission_Body_2());
	Tap("Buttons/Green");
	EXPECT_EQ(Dialog(), Script::Notifications_Ask_Confirmed_Body());
	// Agreeing alone doesn't switch the reminders on. That happens only when the notice after it
	// is closed.
	EXPECT_FALSE(Game::Instance->Notifications->isLocalNotificationsOn());
	PressBack();
	EXPECT_EQ(Dialog(), "");
	EXPECT_TRUE(Game::Instance->Notifications->isLocalNotificationsOn());

	// Makes the first question look as if it had never been asked. It must still stay away,
	// because there is nothing left to ask for.
	Game::Instance->NotificationPermissionPromptShown_1 = false;
	EXPECT_EQ(AskedAt(41), "") << "they are on already";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Prompts, EachWayOutOfTheRatingQuestionSendsOneEvent) {
	Spy &spy = Spy::Hire();
	Journey journey(ON_THE_MAP);
	for (auto [button, answer] :
		 {std::pair{"Buttons/Green", "Yes"}, {"Buttons/Red", "No"}, {"Modals/Close", "Close"}}) {
		SCOPED_TRACE(button);
		// The count stays at 24 in all three rounds, so without the reset the second round would
		// get no question.
		RatingPackage::Reset();
		spy.heard.clear();
		EXPECT_EQ(AskedAt(24), Script::Dialog_PreRate_Body());
		Tap(button);
		// Both are plain character pointers, so one side is made a string to compare the text and
		// not the address. Only this answer leads on to a second question, which back closes.
		if (answer == std::string("No")) {
			EXPECT_EQ(Dialog(), Script::Dialog_SendFeedback_Body());
			PressBack();
		}
		EXPECT_EQ(Dialog(), "");
		std::vector<std::string> sent;
		// The spy hears other events too, so only those of this dialog are kept. Closing the
		// feedback question must not add another.
		for (const auto &[name, report] : spy.heard)
			if (report["screen"] == "PreRatingDialog")
				sent.push_back(report["type"]);
		EXPECT_THAT(sent, ElementsAre(answer));
		// Closing the question counts as declining, just like the red button. After any of the
		// three answers it isn't due again for this version.
		EXPECT_EQ(RatingPackage::HasDeclinedAnyVersion(), answer != std::string("Yes"));
		EXPECT_FALSE(RatingPackage::ShouldPromptForRating());
	}
	// The last round ended with a refusal, yet a new version makes the question due again.
	RatingPackage::Start("the next version");
	EXPECT_TRUE(RatingPackage::ShouldPromptForRating());
	EXPECT_THAT(journey.Reports(), IsEmpty());

	// The list of reports was empty a moment ago, so the failed rating must add exactly one, and
	// the player must see no dialog about it.
	LocalRating::SetFailure(RatingPackage::Error::NetworkError);
	AskedAt(24);
	Tap("Buttons/Green");
	EXPECT_EQ(Dialog(), "");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("NetworkError")));
}
