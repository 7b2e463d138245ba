// The way from one scene to the next can take long. Whatever happens meanwhile, the player comes where they asked to go
// last, and nothing is saved or counted twice.

#include "support/Journey.h"
#include "support/LateBundles.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "framework/ServiceLocator.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncManager.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Late : public testing::Test {
protected:
	// Installed when the fixture is built, so it is in place before a test starts its journey.
	std::shared_ptr<LateBundles> bundles = LateBundles::Install();
};

} // namespace

TEST_F(Late, OnlyTheLastRequestIsAnswered) {
	Journey journey;
	journey.LeaveForMap();
	// Switched on only when the map is reached, so that the way there is answered without help.
	bundles->isLate = true;
	for (const char *id : {"Level_Grasslands_2", "Level_Start_2", "Level_Grasslands_1"})
		Game::Instance->LoadLevel(id);
	// Answers go by the order of asking, from 0, and the count runs on: the request further down
	// is number 3.
	ASSERT_EQ(bundles->waiting.size(), 3u);
	journey.Reports();

	// A failure and a success for levels nobody wants any more. Neither may end the loading or
	// change the scene.
	bundles->Answer(0, "no network");
	bundles->Answer(1);
	journey.Run(1);
	EXPECT_EQ(Game::GameState, GameStateID::LoadingLevel);
	EXPECT_EQ(engine::Scenes::Current(), "Scene_WorldMap");
	bundles->Answer(2);
	journey.Arrive();
	EXPECT_EQ(Journey::Place(), "Level_Grasslands_1");
	EXPECT_TRUE(GoalManager::ProgressAllowed());

	// One that comes when the player is somewhere else.
	Game::Instance->LoadLevel("Level_Start_2");
	journey.LeaveForMap();
	bundles->Answer(3);
	journey.Run(1);
	EXPECT_EQ(Journey::Place(), "map");
	// The single failure is reported twice, and the answers that came too late add nothing.
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("no network"), HasSubstr("no network")));
}

TEST_F(Late, AThankYouIsSeenOnceTheLoadingScreenHasGone) {
	Journey journey({.place = "map", .tips = false});
	bundles->isLate = true;
	Game::Instance->LoadLevel("Level_Start_2");
	// Shown while the level is still on its way, so the message has to live through the change of
	// scene.
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button("Thank you!", "Here it is.")->SetOutlastsScene(true),
		PopupAdditionMode::STACK);
	journey.Run(1);
	bundles->Answer(0);
	EXPECT_TRUE(journey.Wait([] { return IsShown("Modals/Confirm"); }, 3));
	EXPECT_EQ(Journey::Place(), "Level_Start_2");
}

TEST_F(Late, ALevelIsLeftOnceHoweverLongTheWayTakes) {
	Journey journey;
	LevelData &level = *LevelDataManager::LevelData["Level_Start_1"];
	journey.Run(1);
	bundles->isLate = true;
	Game::Instance->LoadLevel("Level_Start_2");
	journey.Run(1);
	// The exit counts when the player asks to leave, though the new level has not come yet.
	EXPECT_EQ(level.TimesExitedWithoutEnd, 1);
	// A call comes in, and then the window is closed.
	Journey::Current()->UpdatePointsCount(30);
	engine::Engine::Pause(true);
	engine::Engine::Pause(false);
	engine::Engine::Quit();
	EXPECT_EQ(level.TimesExitedWithoutEnd, 1);
	EXPECT_EQ(HwSaveLoad::LoadLevelData("Level_Start_1")->m_currentPoints, 0);
}

TEST_F(Late, NobodySetsOutOnceNothingCanBeStored) {
	Journey journey;
	journey.LeaveForMap();
	journey.Reports();
	int energy = Currencies::Energy();
	HwSyncManager::Instance->ThrowInternalError("SAVE_FAILED", "the disk is full");
	// The answer is true although nobody travels, so the energy is what shows that nothing was
	// charged.
	EXPECT_TRUE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost("Level_Start_2", true));
	EXPECT_EQ(Currencies::Energy(), energy);
	EXPECT_THAT(journey.Reports(), Contains(HasSubstr("Refusing to load level: HwSyncManager is disconnected!")));
	journey.Run(1);
	EXPECT_EQ(engine::Scenes::Current(), "Scene__Error");
	EXPECT_TRUE(Game::Instance->fatalFailurePopup->IsActive());
}
