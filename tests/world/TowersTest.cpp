// Wins strike the grubbets' towers, three taps topple one, and the last of each type frees something.

#include "OnTheMap.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Widget.h"
#include "save/HwSaveLoad.h"
#include "support/Owned.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/services/Spy.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"
#include "world/input/InputManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"
#include "world/map/HwIvroHud.h"
#include "world/towers/Component_GrubbetTower.h"
#include "world/towers/Component_LevelLootChest_InWorld.h"

#include <gmock/gmock.h>

using namespace OnTheMap;
using engine::Ref;
using engine::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Tower = WorldMapManager::Tower;

namespace {

void TapTower(Tower tower) {
	TapAt(OnScreen(tower->Object()) + Vec2(0, 50));
}

bool IsInCinematic() {
	return Hud().HwCinematicController_->IsInCinematic();
}

// Watches the pulse, and taps three times.
void Topple(Tower tower) {
	// Taps during the pulse's cinematic would be lost, so its beginning and its end are both
	// awaited. A failed ASSERT leaves only this helper; the test that called it goes on with the
	// failure noted.
	ASSERT_TRUE(Journey::Wait(IsInCinematic, 3));
	ASSERT_TRUE(Journey::Wait([] { return !IsInCinematic(); }, 6));
	for (int i = 0; i < 3; i++)
		TapTower(tower);
}

void ReadTip() {
	// The tip must have two pages: Next leads to the second, and Done is tapped there.
	ASSERT_TRUE(Journey::Wait([] { return Hud().TomeTipWindowComponent->IsShowing(); }, 5));
	Tap("Controls/Next");
	Journey::Run(0.5f);
	TakePicture("map-tip");
	Tap("Controls/Done");
}

void CloseCelebration(const char *picture) {
	Journey::Run(2);
	TakePicture(picture);
	TapAt({20, 300});
	EXPECT_FALSE(IsShown("Victory"));
}

// What the guide says when he is tapped.
std::string AskTheGuide() {
	// A tap on the portrait closes a bubble that is open, so an old one is hidden first. The
	// answer is the progress and the text joined by a space, or an empty string when he stays
	// silent.
	Hud().ivroHud->HideGenericBubble();
	Tap("Guide/Portrait");
	Journey::Run(0.4f);
	return IsShown("GenericBubble") ? TextOf("GenericBubble/Info") + ' ' + TextOf("GenericBubble/Text") : "";
}

// Gives each step taken on the map as its id and number, such as "camp_tower_1 2", in the order
// heard. Steps reported from other levels are left out.
std::vector<std::string> StepsHeardBy(const Spy &spy) {
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "first_steps" && report["level"] == "world_map")
			steps.push_back(report.Values("tutorial_id step_number"));
	return steps;
}

TEST(Towers, TheFirstIsStruckToppledAndTalkedOf) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = "Level_Start_2", .tips = false});
	WinAllBefore("Level_Start_2");
	// The level is really completed and its win screen left, where most of the other tests use
	// ComeFromWinning to set the win by hand.
	Game::Instance->LevelCompleted();
	ASSERT_TRUE(Merger::LeaveWinScreen());
	journey.Arrive();
	// The journey began without tips. They are switched on after the win and the arrival, in time
	// for the tip that ReadTip waits for once the tower has fallen.
	Game::TutorialOn = true;
	Tower tower = Map().campGrubbetTowers.at(0);

	ASSERT_TRUE(journey.Wait([] { return IsShown("TowerPulse"); }, 3));
	EXPECT_TRUE(IsShown("TopBar/Black"));
	journey.Run(1.1f);
	TakePicture("pulse");
	// 1.1 seconds have already run, so the pulse is in the air for about 2 in all. If it never
	// ended, SecondsUntil would give up at about 20 and the check would fail instead of hanging.
	EXPECT_NEAR(1.1f + SecondsUntil([] { return !IsShown("TowerPulse"); }), 2, 0.1f);
	journey.Run(0.2f);
	TakePicture("pulse-hit");
	// The cinematic still runs, so a tap on the island neither ends it nor opens the panel.
	TapAt(OnScreen(Place("Level_Start_2")->Object()));
	EXPECT_TRUE(IsInCinematic());
	EXPECT_EQ(Hud().LevelInfoPanelScript->GetCurrentLevelID(), "");
	ASSERT_TRUE(journey.Wait([] { return !IsInCinematic(); }, 3));
	ASSERT_TRUE(tower->arrow);
	EXPECT_NEAR(engine::Distance(tower->arrow->Position().XY(), tower->Object()->Position().XY() + Vec2(0, 1.2f)), 0,
				0.001f);
	TakePicture("tower-waits");
	TapTower(Map().campGrubbetTowers.at(1));
	EXPECT_EQ(Map().campGrubbetTowers.at(1)->tapCount, 0) << "its level isn't won";

	for (const char *shout : {"Hey!", "Stop it!"}) {
		TapTower(tower);
		EXPECT_EQ(tower->animation->animator->CurrentClip(), "Tap");
		journey.Run(0.2f);
		TakePicture("tower-tapped");
		EXPECT_EQ(TextOf("Camp1/Words"), shout);
	}
	// Held so that its end can be seen: the Ref turns empty when the arrow is destroyed.
	Ref<engine::SceneObject> arrow = tower->arrow;
	TapTower(tower);
	// One tap more than needed. It must not disturb the fall, so the clip is still the one that
	// the third tap began.
	TapTower(tower);
	EXPECT_EQ(tower->animation->animator->CurrentClip(), "Destroy");
	EXPECT_FALSE(arrow);
	journey.Run(1.2f);
	TakePicture("tower-falls");
	// The 1.4 stands for the time since the toppling tap, 1.2 of it run just above. The tip opens
	// about 3 seconds after that tap.
	EXPECT_NEAR(1.4f + SecondsUntil([] { return Hud().TomeTipWindowComponent->IsShowing(); }), 3, 0.2f);
	EXPECT_FALSE(tower->Object()->IsActive());

	ReadTip();
	ASSERT_TRUE(journey.Wait([] { return IsShown("GenericBubble"); }, 4));
	journey.Run(0.5f);
	TakePicture("bubble");
	EXPECT_EQ(TextOf("GenericBubble/Info"), "1/5");
	EXPECT_THAT(TextOf("GenericBubble/Text"), HasSubstr("4 to go"));
	EXPECT_THAT(StepsHeardBy(spy), ElementsAre("camp_tower_1 2"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, EachLevelStrikesItsOwnAlsoWithoutTips) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = "map", .width = 960, .tips = false});
	// Counts the towers used so far of each type and serves as the index of the next: the first
	// camp level takes tower 0, the second tower 1. This needs the levels to come in the same
	// order as the towers within their type.
	std::map<std::string, size_t> fallen;
	for (engine::Def<LevelData> level : LevelDataManager::LevelsThatDestroyGrubbetTowers) {
		SCOPED_TRACE(level->LevelID);
		ComeFromWinning(journey, level->LevelID);
		Tower tower = Map().grubbetTowers.at(level->GrubbetTowerID).at(fallen[level->GrubbetTowerID]++);
		EXPECT_LT(engine::Distance(tower->Object()->Position().XY(), Place(level->LevelID)->m_originalPosition.XY()),
				  4);
		ASSERT_TRUE(journey.Wait([] { return IsShown("TowerPulse"); }, 3));
		EXPECT_LT(
			engine::Distance(Shown("TowerPulse")->Position().XY(), Place(level->LevelID)->m_originalPosition.XY()),
			0.1f);
		Topple(tower);
		EXPECT_TRUE(tower->HasFallen());
		EXPECT_FALSE(IsShown("LevelInfo")) << "no place's button lies over it";
	}
	// Each round moves on as soon as its tower falls. The camp's healing comes some 3 seconds
	// later, so its step "camp_unlocked 8", which another test hears, is missing here.
	EXPECT_THAT(StepsHeardBy(spy),
				ElementsAre("camp_tower_1 2", "camp_tower_2 3", "camp_tower_3 5", "camp_tower_4 6", "camp_tower_5 7",
							"level_rewards_tower_1 10", "level_quests_tower_1 12", "level_quests_tower_2 13",
							"level_quests_tower_3 14", "mirt_tower_1 16", "mirt_tower_2 17", "mirt_tower_3 18"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, ThePulseFliesInAnArc) {
	Journey journey({.place = "map", .tips = false});
	// No level is won yet, so no tower waits: the call only leaves a report.
	Map().ShootGrubbetTowerPulse("camp");
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("No tower of the type camp waits")));

	LevelDataManager::Get("Level_Start_2")->TimesWon = 1;
	WorldMapManager::RefreshTowerActiveState();
	// The ends are set by hand so that the arc can be reckoned. Halfway between (2, 20) and (6,
	// 21) is (4, 20.5), and the pulse must pass 1.125 above it, at 21.625.
	Place("Level_Start_2")->Object()->SetPosition({2, 20, 0});
	Map().campGrubbetTowers.at(0)->Object()->SetPosition({6, 21, 0});
	Map().ShootGrubbetTowerPulse("camp");
	float nearest = 100;
	// The flight takes about 2 seconds for some 4 units, so frames of 0.004 seconds move the pulse
	// by about 0.01. With longer ones it could skip past the point by more than the 0.02 allowed.
	// The loop ends when the pulse is destroyed.
	for (Ref<engine::SceneObject> pulse = Shown("TowerPulse"); pulse; journey.Run(0.004f, 0.004f)) {
		nearest = std::min(nearest, engine::Distance(pulse->Position().XY(), Vec2(4, 21.625f)));
		EXPECT_FALSE(Map().campGrubbetTowers.at(0)->arrow) << "the arrow that was due waits for the hit";
	}
	EXPECT_LT(nearest, 0.02f);
}

TEST(Towers, OfTwoThatWaitEitherMayFallFirst) {
	Journey journey({.place = "map", .tips = false});
	// Everything before these two levels counts as won and its towers as fallen. The two wins set
	// by hand then leave the third and fourth camp towers waiting together.
	WinAllBefore("Level_Start_4");
	for (const char *level : {"Level_Start_4", "Level_Grasslands_1"})
		LevelDataManager::Get(level)->TimesWon = 1;
	WorldMapManager::RefreshTowerActiveState();
	journey.LeaveForMap();
	LookAt(14.5f);
	journey.Run(1.2f);
	Tower earlier = Map().campGrubbetTowers.at(2), later = Map().campGrubbetTowers.at(3);
	EXPECT_TRUE(earlier->arrow && later->arrow);

	// A mouse does it too.
	engine::Input::FeedMouseMove(OnScreen(later->Object()));
	// Even turns press the button and odd ones release it. The count before each turn is 0, 1, 1,
	// 2, 2, 3, so a tap counts at the press and not again at the release.
	for (int i = 0; i < 6; i++) {
		EXPECT_EQ(later->tapCount, (i + 1) / 2);
		engine::Input::FeedMouseButton(engine::MouseButton::Left, i % 2 == 0);
		journey.Run(0.1f);
	}
	// Two towers were gone before and this is the third, though the one before it in the row still
	// stands.
	EXPECT_EQ(Map().GetTowersDestroyedProgress("camp"), "3/5");
	Map().ShowArrowsOverActiveTowers();
	EXPECT_FALSE(later->arrow);
	journey.Run(3.5f);
	EXPECT_TRUE(Hud().LevelInfoPanelScript->IsShowingFor("Level_Grasslands_2"));

	journey.LeaveForMap();
	// On the next visit the towers are gone in their own order: the fourth was toppled, but the
	// third is missing and the fourth stands again.
	EXPECT_FALSE(Map().campGrubbetTowers.at(2)->Object()->IsActive());
	EXPECT_TRUE(Map().campGrubbetTowers.at(3)->Object()->IsActive());
}

TEST(Towers, TheCampCountsDownAndIsHealedByTheFifth) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = "map", .tips = false});
	// The named level is the next to be won and counts itself: from Level_Start_4 there are three
	// wins up to Level_Grasslands_2, and from that one a single win. Before Level_Start_3 there is
	// no countdown yet.
	for (auto [next, words] : {std::pair{"Level_Start_3", ""},
							   {"Level_Start_4", "Win 3 more levels to reach your camp"},
							   {"Level_Grasslands_2", "Win 1 more level to reach your camp"}}) {
		WinAllBefore(next);
		journey.LeaveForMap();
		LookAt(18);
		TakePicture("countdown");
		EXPECT_EQ(IsShown("CampCountdown/Plate") ? TextOf("CampCountdown") : "", words);
	}
	ComeFromWinning(journey, "Level_Grasslands_2");
	EXPECT_FALSE(IsShown("CampCountdown/Plate"));
	Topple(Map().campGrubbetTowers.at(4));
	TakePicture("camp-locked");
	Ref<WorldMapLocation> camp = Place("Level_Home");
	EXPECT_TRUE(camp->Sprite_NotComplete->IsActive());
	// Switched off by hand, so that finding it active below proves that the healing turned it on.
	Hud().CampLevelArrow->SetActive(false);

	EXPECT_NEAR(SecondsUntil([] { return Map().IsCampHealing; }), 3, 0.2f);
	EXPECT_TRUE(camp->Sprite_Complete->IsActive());
	journey.Run(0.7f);
	TakePicture("camp-heals");
	// 0.7 seconds of the healing have already run, so it lasts about 3.7 in all. The healed
	// picture of the camp is there from its start, not from its end.
	EXPECT_NEAR(SecondsUntil([] { return !Map().IsCampHealing; }), 3, 0.1f);
	EXPECT_FALSE(IsShown("CampHealing"));
	EXPECT_TRUE(Hud().CampLevelArrow->IsActive());
	journey.Run(1);
	TakePicture("camp-healed");
	EXPECT_EQ(TextOf("Victory/Ribbon"), "Your camp is healed!");
	EXPECT_THAT(StepsHeardBy(spy), ElementsAre("camp_tower_5 7", "camp_unlocked 8"));
	EXPECT_THAT(AskTheGuide(), HasSubstr("0/1 The grubbets have chained up a chest"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, TheChestFliesToTheHudAndFallsInTheCamp) {
	Journey journey({.place = "Level_Home", .tips = false});
	// Counted while the journey is still in the camp, as the camp may hold chests of its own. At
	// the end there must be exactly one more.
	size_t chests = ThingsOf("Treasure_Chest").size();
	ComeFromWinning(journey, "Level_Grasslands_3");
	EXPECT_FALSE(IsShown("LootChest"));
	Topple(Map().chestGrubbetTowers.at(0));
	Ref<engine::SceneObject> chest = Map().levelLootChest->Object();
	ASSERT_TRUE(journey.Wait([] { return !Map().levelLootChest->fx; }, 4));
	journey.Run(0.2f);
	TakePicture("chest-freed");
	ASSERT_TRUE(journey.Wait([&] { return !chest->IsActive(); }, 2));
	// The chest has just been switched off but keeps its last position, which must be within 20 of
	// the button on the HUD.
	EXPECT_LT(engine::Distance(OnScreen(chest), OnScreen(Hud().levelLootChest)), 20);
	CloseCelebration("chest-popup");
	EXPECT_EQ(TextOf("LootChest"), "1");
	EXPECT_TRUE(Hud().LevelInfoPanelScript->IsShowingFor("Level_Grasslands_4_Challenge1"));

	journey.Enter("Level_Home");
	EXPECT_TRUE(journey.Wait([&] { return ThingsOf("Treasure_Chest").size() == chests + 1; }, 10));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, TheChestIsThePlayersFromTheWinOn) {
	// The first session ends with the level won and the tower still standing. The second finds the
	// chest gone from the map and counted on the button, though nobody toppled the tower in
	// between.
	Live([] {
		Journey journey({.place = "Level_Grasslands_3", .tips = false});
		WinAllBefore("Level_Grasslands_3");
		Game::Instance->LevelCompleted();
		ASSERT_TRUE(Merger::LeaveWinScreen());
		journey.Arrive();
		EXPECT_TRUE(Map().levelLootChest->Object()->IsActive());
	});
	Journey journey({.place = "map", .tips = false});
	EXPECT_FALSE(Map().levelLootChest->Object()->IsActive());
	EXPECT_TRUE(IsShown("LootChest"));
	journey.Enter("Level_Home");
	journey.Run(3);
	EXPECT_EQ(Owned("Treasure_Chest"), 1);
}

TEST(Towers, WhoGoesToTheCampFirstHasTheChestOnce) {
	Journey journey({.place = "map", .tips = false});
	ComeFromWinning(journey, "Level_Grasslands_3");
	journey.Enter("Level_Home");
	journey.Run(3);
	// The visit to the camp came before the tower fell, so the chest is already there. Toppling
	// the tower afterwards must neither show the button nor add to this number.
	int chests = Owned("Treasure_Chest");
	journey.LeaveForMap();
	LookAt(Place("Level_Grasslands_3")->m_originalPosition.x);
	journey.Run(1.2f);
	for (int i = 0; i < 3; i++)
		TapTower(Map().chestGrubbetTowers.at(0));
	ASSERT_TRUE(journey.Wait([] { return !Map().levelLootChest->Object()->IsActive(); }, 10));
	journey.Run(1);
	EXPECT_FALSE(IsShown("LootChest"));
	journey.Enter("Level_Home");
	journey.Run(3);
	EXPECT_EQ(Owned("Treasure_Chest"), chests);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, AfterTheStarsTheGuideIsSilentUntilHeHearsOfTheMerchant) {
	Journey journey({.place = "map"});
	ComeFromWinning(journey, "Level_Grasslands_7");
	EXPECT_THAT(AskTheGuide(), HasSubstr("2/3 Topple the towers that dim the stars.\n1 to go"));
	Topple(Map().starGrubbetTowers.at(2));
	journey.Run(3);
	// The next level's panel waits for the celebration to be closed.
	EXPECT_FALSE(IsShown("LevelInfo"));
	CloseCelebration("stars-popup");
	EXPECT_TRUE(Hud().LevelInfoPanelScript->IsShowingFor("Level_Grasslands_8"));
	EXPECT_EQ(AskTheGuide(), "");

	ComeFromWinning(journey, "Level_Outskirts_1");
	ReadTip();
	ASSERT_TRUE(journey.Wait([] { return IsShown("GenericBubble"); }, 5));
	journey.Run(0.5f);
	TakePicture("merchant");
	EXPECT_EQ(TextOf("GenericBubble/Info"), "0/3");
	// With the bubble open, a tap on the guide closes it instead of asking him again.
	Tap("Guide/Portrait");
	EXPECT_FALSE(IsShown("GenericBubble"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, TheShipIsRescued) {
	Journey journey({.place = "map", .tips = false});
	ComeFromWinning(journey, "Level_Outskirts_4");
	EXPECT_FALSE(WorldMapManager::IsMirtRescued());
	Topple(Map().mirtGrubbetTowers.at(2));
	// The ship counts as rescued from the moment its last tower falls, before the cinematic has
	// begun. Leaving early therefore can't undo it.
	EXPECT_TRUE(WorldMapManager::IsMirtRescued());
	ASSERT_TRUE(journey.Wait(IsInCinematic, 4));
	EXPECT_FALSE(Map().mirtsShip->IsActive());
	for (const char *picture : {"rescue-1", "rescue-2"}) {
		journey.Run(1.5f);
		TakePicture(picture);
		EXPECT_TRUE(IsShown("MirtRescue"));
	}
	EXPECT_NEAR(CameraManager::Instance->X(), Map().mirtGrubbetTowers.at(2)->Object()->Position().x - 4, 0.1f);
	journey.Run(1.5f);
	EXPECT_EQ(TextOf("Victory/Ribbon"), "Mirt is saved!");
	CloseCelebration("rescue-popup");
	EXPECT_NEAR(CameraManager::Instance->X(), Place("Level_Home")->m_originalPosition.x, 2);
	EXPECT_TRUE(Hud().CampLevelArrow->IsActive());
	EXPECT_EQ(AskTheGuide(), "");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, WhoLeavesDuringAFallOrARescueKeepsChestHudAndZoom) {
	Journey journey({.place = "map", .tips = false});
	for (auto [level, seconds] : {std::pair{"Level_Grasslands_3", 1.0f}, {"Level_Outskirts_4", 4.5f}}) {
		ComeFromWinning(journey, level);
		Topple(Map().grubbetTowers.at(LevelDataManager::Get(level)->GrubbetTowerID).back());
		journey.Run(seconds);
		// The bool compares as 1 or 0. One second into the fall the chest is already counted,
		// though it hasn't reached the HUD. In the second round the count is 0, as the chest was
		// handed over in the camp.
		EXPECT_EQ(Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount, seconds < 3) << "the chest isn't lost";
		journey.Enter("Level_Home");
		EXPECT_TRUE(IsShown("ExitToWorld"));
		EXPECT_FALSE(InputManager::IsZoomDisabled);
		// Gives whatever the interrupted scene still had pending time to run in the camp, where it
		// would show up among the reports.
		journey.Run(5);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Towers, AreGoneAfterARestartWithAllThatTheyHeld) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		EXPECT_TRUE(Map().levelLootChest->Object()->IsActive() && Map().mirtsShip->IsActive());
		WinAllBefore("Level_Outskirts_5");
		// WinAllBefore writes only to the rows in memory, so each row is saved by hand for the
		// next session to load.
		for (auto &[id, level] : LevelDataManager::LevelData)
			HwSaveLoad::SaveLevelStats(level->GetSaveDataObject(), id);
	});
	Journey journey({.place = "map", .tips = false});
	for (const auto &[type, towers] : Map().grubbetTowers)
		for (const Tower &tower : towers)
			EXPECT_FALSE(tower->Object()->IsActive()) << type;
	EXPECT_FALSE(Map().levelLootChest->Object()->IsActive());
	EXPECT_FALSE(Map().mirtsShip->IsActive());
	EXPECT_TRUE(Place("Level_Home")->Sprite_Complete->IsActive());
	EXPECT_TRUE(WorldMapManager::IsMirtRescued());
}

} // namespace
