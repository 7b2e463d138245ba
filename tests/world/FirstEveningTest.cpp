// A new player's first evening, with the tips on and nothing set by hand: from the first frame through towers, camp and
// first dragon to the first challenge. In between the system kills the game.

#include "OnTheMap.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "support/Challenges.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/towers/Component_GrubbetTower.h"

#include <gmock/gmock.h>

using namespace OnTheMap;
using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;
using Sights = std::vector<std::string>;

namespace {

WorldMapManager::Tower TowerUnderArrow() {
	if (Journey::Place() == "map")
		for (const auto &[type, towers] : Map().grubbetTowers)
			for (const WorldMapManager::Tower &tower : towers)
				if (tower->arrow)
					return tower;
	return nullptr;
}

// Does the one thing that the screen asks for, and says what that was. Empty when it asks for nothing.
std::string Answer() {
	auto cinematics = Journey::Place() == "map" ? Hud().HwCinematicController_
												: InLevel_UIEventHandler::Instance()->HwCinematicController_;
	if (cinematics->IsInTakeover()) {
		Tap("Takeover/OK");
		return "takeover";
	}
	if (cinematics->IsInCinematic()) {
		EXPECT_TRUE(Journey::Wait([&] { return !cinematics->IsInCinematic(); }, 6));
		return "cinematic";
	}
	for (auto [button, sight] :
		 {std::pair{"Controls/Next", "tip"}, {"Controls/Done", "tip"}, {"ModalSetDragonName/Confirm", "name"}})
		if (IsShown(button)) {
			Tap(button);
			return sight;
		}
	if (IsShown("Victory")) {
		std::string header = TextOf("Victory/Ribbon");
		Journey::Run(2, 0.1f);
		TapAt({20, 300});
		return header;
	}
	if (WorldMapManager::Tower tower = TowerUnderArrow()) {
		for (int i = 0; i < Component_GrubbetTower::k_tapsToDestroy; i++)
			TapAt(OnScreen(tower->Object()) + Vec2(0, 50));
		return "tower";
	}
	return "";
}

// Answers until the screen has asked for nothing for so long.
Sights FollowTheScreen(float seconds) {
	constexpr float GLANCE = 0.9f;
	Sights sights;
	for (float quiet = 0; quiet < seconds && sights.size() < 20; quiet += GLANCE) {
		Journey::Run(GLANCE, 0.1f);
		std::string sight = Answer();
		if (sight.empty())
			continue;
		quiet = 0;
		if (sights.empty() || sights.back() != sight)
			sights.push_back(sight);
	}
	return sights;
}

// The level must be in view, if its panel isn't open already.
void Enter(Journey &journey, const std::string &name) {
	if (!Hud().LevelInfoPanelScript->IsShowingFor("Level_" + name))
		Tap("Level_" + name + "/Touch/Island");
	Tap("LevelInfo/Play");
	journey.Arrive();
	ASSERT_EQ(Journey::Place(), "Level_" + name);
}

void Win(Journey &journey) {
	Wayfarer(Wayfarer::Manner::Careful).Play(480);
	ASSERT_EQ(Journey::Current()->State(), LevelStateID::Complete);
	ASSERT_TRUE(Merger::LeaveWinScreen());
	journey.Arrive();
	// The arrow comes before the pulse, and this player waits for both.
	journey.Run(1, 0.1f);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// What the map shows after the win.
Sights Play(Journey &journey, const std::string &name) {
	Enter(journey, name);
	Win(journey);
	return FollowTheScreen(8);
}

void TheMeadows() {
	Journey journey;
	EXPECT_THAT(FollowTheScreen(2), ElementsAre("takeover", "tip"));
	Win(journey);
	EXPECT_THAT(FollowTheScreen(3), IsEmpty());
	// Nothing lies under the lock that could answer.
	TapAt(OnScreen(Shown("LevelInfo/Slots/B")));
	EXPECT_THAT(Play(journey, "Start_2"), ElementsAre("cinematic", "tower", "tip", "cinematic"));
	Enter(journey, "Start_3");
	Win(journey);
	EXPECT_TRUE(journey.Wait([] { return IsShown("TowerPulse"); }, 2));
}

void TheWayToTheCamp() {
	Journey journey;
	EXPECT_EQ(Map().GetTowersDestroyedProgress("camp"), "2/5") << "the tower that was left standing is gone";
	EXPECT_THAT(FollowTheScreen(3), IsEmpty());
	for (const char *name : {"Start_4", "Grasslands_1"})
		EXPECT_THAT(Play(journey, name), ElementsAre("cinematic", "tower")) << name;
	EXPECT_THAT(Play(journey, "Grasslands_2"), ElementsAre("cinematic", "tower", "Your camp is healed!"));

	Enter(journey, "Home");
	EXPECT_THAT(FollowTheScreen(4), ElementsAre("tip"));
	auto eggs = ThingsOf("Dragon_Rock_0");
	ASSERT_EQ(eggs.size(), 3u);
	auto alone = std::ranges::min(eggs, {}, [](auto egg) { return Moves::GroupOf(egg).size(); });
	Moves::Carry(alone, eggs[eggs[0] == alone]->Position2D());
	EXPECT_THAT(FollowTheScreen(6), ElementsAre("tip", "cinematic", "name"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
	engine::Engine::Pause(true);
}

void TheChestAndTheChallenge() {
	Journey journey;
	ASSERT_EQ(Journey::Place(), "Level_Home");
	EXPECT_EQ(Monster::Monsters.size(), 1u);
	FollowTheScreen(5);
	Tap("ExitToWorld");
	journey.Arrive();
	EXPECT_THAT(Play(journey, "Grasslands_3"), ElementsAre("cinematic", "tower", "The chest is free!"));
	Enter(journey, "Grasslands_4_Challenge1");
	StartTheClock();
	Win(journey);
}

TEST(FirstEvening, LeadsFromTheFirstFrameToTheFirstChallenge) {
	for (auto life : {TheMeadows, TheWayToTheCamp, TheChestAndTheChallenge})
		Live(life);
	Journey journey;
	const std::string &next = After("Level_Grasslands_4");
	EXPECT_TRUE(Place(next)->Object()->IsActive());
	EXPECT_TRUE(IsShown("ChallengeTrophy_1"));
	EXPECT_EQ(TextOf("HUD/Stars"), "22");
	EXPECT_TRUE(IsShown("LootChest"));
	EXPECT_GE(Currencies::Energy(), 4) << "enough for two more levels";
	Tap(next + "/Touch/Island");
	Tap("LevelInfo/Slots/B/Touch");
	journey.Run(0.5f);
	TakePicture("reward-slot");
	EXPECT_THAT(TextOnScreen(), testing::HasSubstr(LevelDataManager::Get(next)->FreeRewardEgg->Name()));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
