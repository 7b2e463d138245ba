// Every command in every place: it has its effect where it belongs, and does nothing anywhere else.

#include "Typing.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/Monster.h"
#include "devtools/commands/Commands.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/widgets/UIRoot.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/DEBUG.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "platform/RatingPackage.h"
#include "support/LateBundles.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/tips/TomeTip.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

#include <set>

using namespace testing;

namespace {

// FIRST_SCREEN is before the player's data is loaded, and UNDER_WAY the loading screen between two scenes.
enum Place { LEVEL = 1, CAMP = 2, MAP = 4, UNDER_WAY = 8, FIRST_SCREEN = 16 };
// Each place is one bit, so a row can name several at once: BOARDS is 3, SCENES 7, LOADED 15 and
// ANYWHERE 31. A row with 0 belongs nowhere and must do nothing in any place.
constexpr int BOARDS = LEVEL | CAMP, SCENES = BOARDS | MAP, LOADED = SCENES | UNDER_WAY,
			  ANYWHERE = LOADED | FIRST_SCREEN;

// What was logged since the line was typed, and those of these lines that its row was looking for.
Texts s_lines, s_expected;

// One command line with the proof that it worked. `hasEffect` may carry state, such as a starting
// count, so rows are made anew for each test and not shared.
struct Row {
	const char *line;
	int places;
	// It is false before the line. After the line it is true in those places, and in no other.
	std::function<bool()> hasEffect;
	// Runs before the line, wherever the player's data is loaded.
	std::function<void()> prepare = [] {};
};

// The effect is that a number grows. The count starts when the effect is first asked for.
std::function<bool()> Grows(std::function<int()> number, int by = 1) {
	// The first call stores the number and gives false. With 5 objects and `by` 2 it turns true at
	// 7. To watch something shrink, pass it negated: from -3 to -2 is growth. A condition passed
	// as 0 or 1 has to start at 0, for from 1 it cannot grow.
	return [=, before = std::optional<int>()]() mutable {
		before = before.value_or(number());
		return number() >= *before + by;
	};
}

// The lines found also go to `s_expected`, which excuses them when `TryEveryCommand` looks through
// the reports. Before the line is typed `s_lines` is empty, so this is false then.
std::function<bool()> Logs(std::string text) {
	return [=] {
		std::ranges::copy_if(s_lines, std::back_inserter(s_expected), Matches(HasSubstr(text)));
		return !s_expected.empty();
	};
}

std::function<bool()> Says(std::string text) {
	return [=] { return TextOnScreen().find(text) != std::string::npos; };
}

// The flag is kept by reference and read at each call, so it has to outlive the row, as a static
// does.
std::function<bool()> Is(const bool &flag, bool value = true) {
	return [&flag, value] { return flag == value; };
}

// The amount must match exactly. Rows use unlikely ones such as 901, because a player who already
// had that much would fail the check made before the line.
std::function<bool()> Holds(CurrencyID currency, int amount) {
	return [=] { return Currencies::CurrencyAmounts[currency] == amount; };
}

std::function<bool()> IsCapped(CurrencyID currency, int cap) {
	return [=] { return Currencies::CurrencyCaps[currency] == cap; };
}

engine::Def<MatchObjectDefinition> Kind(const char *name) {
	return MatchObjectDefinition::TryGetDef(name);
}

// Counts all drawn objects, whatever their kind, so a row gives the least number that must be
// added.
std::function<bool()> Spawns(int count) {
	return Grows([] { return int(DrawnObject::GetAllDrawnObjects().size()); }, count);
}

// Without a board the answer is 0, so the rows for tiles can be asked on the map or the first
// screen too.
int DeadCells() {
	return Board::Exists() ? int(Board::Instance()->DeadCells.size()) : 0;
}

int CompleteGoals() {
	return int(std::ranges::count_if(GoalManager::AllGoals, [](engine::Def<Goal> goal) { return goal->Complete(); }));
}

std::vector<Row> PlayerRows() {
	using enum CurrencyID;
	// With -1 the count is negated, so that taking a kind away counts as growth: 500 kinds
	// becoming 499 is -500 growing to -499.
	auto gainsKinds = [](int sign) {
		return Grows([=] { return sign * int(MatchObjectDefinition::Definitions.Count()); });
	};
	// The order matters. Green_Tree_1 is removed just before the lines that add kinds again:
	// Green_Tree_2 was not removed, so adding it gains nothing, and Green_Tree_1 then comes back.
	// A cap of -5 is to leave no stone, and the earlier stone rows see to it that there is some to
	// lose. `Grows` is used there because stone that was 0 from the start must not pass for an
	// effect.
	return {
		{"SetPremium 901", LOADED, Holds(Premium, 901)},
		{"SetStone 90002", LOADED, Holds(Stone, 90002)},
		{"SetCoins 90003", LOADED, Holds(Emblems, 90003)},
		{"SetEnergy 2", LOADED, Holds(Energy, 2)},
		{"SetCapCoins 77", LOADED, IsCapped(Emblems, 77)},
		{"SetCapStone 78", LOADED, IsCapped(Stone, 78)},
		{"SetCapStone -5", LOADED, Grows([] { return int(Currencies::CurrencyAmounts[Stone] == 0); })},
		{"SetEnergySecsLeft 30", LOADED,
		 [] { return Currencies::s_nextEnergyTime && std::abs(Currencies::s_nextEnergyTime->SecondsLeft() - 30) < 3; }},
		{"SetLifeSecsLeft 30", ANYWHERE, Logs("'Life' currency is deprecated!")},
		{"SetStars 44", LOADED, [] { return LevelDataManager::TotalLevelStarsEarned == 44; }},
		{"SetDragonPower 3", LOADED, [] { return DrawnObject::TotalDragonPower == 3; }},
		{"RewardBringHome Dreamflower_2", LOADED,
		 Grows([] { return Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount; })},
		{"DiscoverObj Dreamflower_4", LOADED, Grows([] { return int(Menu_ItemsDiscovered::NewDiscoveryList.size()); })},
		{"DiscoverObj Nothing", LOADED, Logs("[CHEAT] Nothing definition does not exist")},
		{"DiscoverAll", LOADED,
		 [] {
			 // The definition may be absent where nothing is loaded, so it is tested before its
			 // state is read.
			 return Kind("Green_Tree_5") && Kind("Green_Tree_5")->m_discoveryState == DiscoveryItemStateID::Discovered;
		 }},
		{"RemoveMatchObjectData Green_Tree_1", LOADED, gainsKinds(-1)},
		{"ReAddMatchObjectData Green_Tree_2", 0, gainsKinds(1)},
		{"ReAddMatchObjectData Green_Tree_1", LOADED, gainsKinds(1)},
		{"RemoveDreamflowerData", LOADED, gainsKinds(-1)},
		{"ReAddDreamflowerData", LOADED, gainsKinds(1)},
	};
}

std::vector<Row> StoredRows() {
	// The row's preparation puts an entry in the list, so emptiness goes from 0 to 1 when the
	// command clears it. Where no data is loaded nothing is prepared, and a list that is empty
	// from the start stays at 1 and shows no effect.
	auto empties = [](auto &list) { return Grows([&list] { return int(list.empty()); }); };
	// Negated, so that losing timers counts as growth: 3 timers give -3, and none give 0. The
	// service is asked for its list once the game is loaded, and before that the count stays 0.
	auto timers = [] { return Game::IsLoaded() ? -int(HwServices::GetTimerService()->GetTimerIDList().size()) : 0; };
	return {
		{"Shop_ResetOneTimePurchases", LOADED, empties(ShopSaveManager::HardCoinIDsPurchased),
		 [] { ShopSaveManager::HardCoinIDsPurchased = {"tiny"}; }},
		{"Shop_ResetUnlocks", LOADED, empties(ShopSaveManager::PlayerActivatedUnlocks),
		 [] { ShopSaveManager::PlayerActivatedUnlocks = {"eggs"}; }},
		{"Shop_ResetTimedShop", LOADED, Logs("reset timed shop entries")},
		{"DailyPass_SetDaysLeft 4", LOADED,
		 [] { return DailyPass::Instance && DailyPass::Instance->DaysLeftToCollect == 4; },
		 [] {
			 // The two DailyPass rows that follow have no preparation of their own and work on the
			 // pass made here, so they must stay behind it.
			 engine::DateTime now = HwDate::UtcNow();
			 DailyPass::Instance = DailyPass{5, 30, 1, 29, now, now, now};
		 }},
		{"DailyPass_ClearToday", LOADED, DailyPass::HasGemsToCollectToday},
		{"DailyPass_Clear", LOADED, Grows([] { return int(!DailyPass::Instance); })},
		{"DeleteSavedVictoryChests", LOADED,
		 Grows([] { return int(!VictoryChestManager::chestsInventory[0].IsNotEmpty()); }),
		 [] { VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T1"); }},
		{"SpawnNextDailyChest", LOADED, [] { return Game::IsLoaded() && HwDailyChestsManager::IsDailyChestUnlocked(); },
		 HwDailyChestsManager::ResetDailyChestTimer},
		{"ResetTutorial", LOADED, empties(TomeTip::TipsShownBefore), [] { TomeTip::TipsShownBefore = {"Tip_Home"}; }},
		// The player has switched the tips off.
		{"ShowTutorial Tip_EvilFog", 0, TomeTip::AnyTutorialShowing},
		{"DumpTimerData", LOADED, Logs("DumpTimerData:")},
		{"RemoveTimersFromDisk", LOADED, Grows(timers),
		 [] {
			 // Makes sure that there is a timer to lose, for with an empty list the command would
			 // show no effect.
			 HwServices::GetTimerService()->AddTimer(std::make_shared<TimerData>("egg", HwDate::UtcNow(), 99), true);
		 }},
		{"TryShowRatingDialog", LOADED, Logs("The requirements for showing the Rating prompt have not been met yet.")},
		{"ShowRatingDialog", LOADED, [] { return !RatingPackage::ShouldPromptForRating(); }},
		{"ResetRatingDialog", LOADED, Grows([] { return int(RatingPackage::ShouldPromptForRating()); })},
	};
}

std::vector<Row> SwitchRows() {
	using namespace ConsoleCommandsNew;
	// ToggleUI has two rows for this: the first hides the roots and the second brings them back.
	// The second is needed, because later rows read texts from the screen.
	auto shownRoots = [](int sign) {
		return Grows([=] { return sign * int(engine::Scenes::FindAll<engine::UIRoot>().size()); });
	};
	// Switches stay as a row leaves them, so several rows undo an earlier one. WakeAll needs
	// RelaxAll and SleepAll before it, or its effect would be there already. The speed 1e30 is
	// held to 100, and after 0 the speed returns to 1 so that time runs for the rows behind.
	return {
		{"ToggleMatching", ANYWHERE, Is(DEBUG::DisableMatching)},
		{"WorldMapFreePan", ANYWHERE, Is(DEBUG::CameraBoundsUnlocked)},
		{"ToggleCameraDebug", SCENES, Says(") Zoom: ")},
		{"ToggleCameraDebug", ANYWHERE, [] { return !DEBUG::CameraDebugStateEnabled && !Says(") Zoom: ")(); }},
		{"ToggleLevelUnlocks", MAP, Is(DEBUG::UnlockAllLevels)},
		{"ToggleUI", ANYWHERE, shownRoots(-1)},
		{"ToggleUI", ANYWHERE, shownRoots(1)},
		{"ShakeCamera 1 0.5", SCENES,
		 [before = std::optional<engine::Vec3>()]() mutable {
			 // The first call remembers where the camera stands, and later calls compare with
			 // that. During a change of scenes, or without a camera, the origin stands in, so a
			 // camera that merely comes or goes with a scene is not taken for a shake.
			 engine::Ref<engine::Camera> camera = engine::Camera::Main();
			 engine::Vec3 now = camera && !Game::IsChangingScenes ? camera->Object()->Position() : engine::Vec3();
			 before = before.value_or(now);
			 return now != *before;
		 }},
		{"TimeScale 1e30", ANYWHERE, [] { return engine::Clock::TimeScale() == 100; }},
		{"TimeScale 0", ANYWHERE, [] { return engine::Clock::TimeScale() == 0; }},
		{"TimeScale 1", ANYWHERE, [] { return engine::Clock::TimeScale() == 1; }},
		{"SetQualityLow true", ANYWHERE, Is(Game::IsOnLowQuality)},
		{"ToggleChallengesTestMode", ANYWHERE, Is(TEST_CHALLENGES_MODE_ENABLED)},
		{"ToggleAlwaysProgressionDupe", ANYWHERE, Is(TEST_ALWAYS_PROGRESSION_DUPE)},
		{"DisableGoalProgress", ANYWHERE, Grows([] { return -GoalManager::s_progressAllowedLock; })},
		{"EnableGoalProgress", ANYWHERE, Grows([] { return GoalManager::s_progressAllowedLock; })},
		{"RelaxAll 1", ANYWHERE, Is(DEBUG::ForceAllMonstersToRelax)},
		{"SleepAll true", ANYWHERE, Is(DEBUG::ForceAllMonstersToSleep)},
		{"WakeAll", ANYWHERE, [] { return !DEBUG::ForceAllMonstersToRelax && !DEBUG::ForceAllMonstersToSleep; }},
		{"ToggleAutonomy", ANYWHERE, Is(Monster::Cheat_AllAutonomyOn, false)},
	};
}

std::vector<Row> BoardRows() {
	auto isUnfogging = [] {
		// The test for an empty list is needed, since `all_of` holds for no areas at all and would
		// report an effect in a place without fog.
		auto areas = engine::Scenes::FindAll<Component_FogArea>(true);
		return !areas.empty() && std::ranges::all_of(areas, [](auto area) { return area->m_inCompletionPhase; });
	};
	// KillTiles comes before the healing rows, which need dead cells to heal, and HealTiles must
	// leave some for HealAllLand. Without a board there are 0 dead cells, so the condition of
	// HealAllLand starts at 1 and cannot grow. EnemiesOn likewise needs EnemiesOff before it.
	return {
		{"SpawnObjectType Dreamflower_1 2", BOARDS, Spawns(2)},
		{"SpawnMass Green_Tree_2", BOARDS, Spawns(1)},
		{"SpawnInBubble Dreamflower_1", BOARDS, Spawns(1)},
		{"SpawnFromList Dreamflower_2,Green_Tree_1 1,2", BOARDS, Spawns(3)},
		{"SpawnFromList_Ex a 1", BOARDS, Logs("Either the IDs string array or Counts int array were null.")},
		{"SpawnFlowers", BOARDS, Spawns(3)},
		{"NextOnslaught", LEVEL, Spawns(1)},
		{"ForceAnEnemy", LEVEL, Spawns(1)},
		{"SpawnNextEnemy", LEVEL, Spawns(1)},
		{"EnemiesOff", LEVEL, Is(DEBUG::EnemiesOff)},
		{"EnemiesOn", LEVEL, Grows([] { return int(!DEBUG::EnemiesOff); })},
		{"KillTiles 2", BOARDS, Grows(DeadCells, 2)},
		{"HealTiles 3", BOARDS, Grows([] { return -DeadCells(); }, 3)},
		{"HealAllLand", BOARDS, Grows([] { return int(DeadCells() == 0); })},
		{"SetTimesWonSinceLastReward 6", BOARDS,
		 [] { return Game::InLevelOrHome() && Journey::Current()->Data->TimesWonSinceLastReward == 6; }},
		{"SkipQuestFromChain 9", 0, Grows(CompleteGoals)},
		{"SkipQuestFromChain 0", BOARDS, Grows(CompleteGoals)},
		{"AddCampStars 2", CAMP, Grows(CompleteGoals, 2)},
		{"AddCampStars_ForChain C 1", CAMP, Grows(CompleteGoals)},
		{"UnfogAll", CAMP, isUnfogging},
	};
}

// Dialogs lie on top of each other, and the last lines leave nothing as it was.
std::vector<Row> LastRows() {
	auto isPaying = [] { return Billing::Instance && Billing::Instance->PackBeingPaid(); };
	// Things being destroyed are counted while they are dying, so the row need not wait until they
	// have left the list.
	auto dying = [] {
		return int(
			std::ranges::count_if(DrawnObject::GetAllDrawnObjects(), [](auto thing) { return thing->IsDying(); }));
	};
	// The back button needs the dialog that DeleteAllSaves opened just before, and has worked once
	// its text is gone. SpawnAllDragons and SpawnAllObjects merely ask, and their confirmed forms
	// do the spawning, which gives DestroyAllObjects its ten things or more. Win comes after the
	// board rows because it completes the level.
	return {
		{"ShowDiscoveryPopupForObj Dreamflower_1", SCENES, [] { return IsShown("ModalDiscovery"); }},
		{"SpawnAllObjects", BOARDS, Says("Do you really want to spawn ALL OBJECTS?")},
		{"SpawnAllDragons", BOARDS, Says("Do you really want to spawn ALL DRAGONS?")},
		{"ShowPreRateDialog", SCENES, Says(":|")},
		{"DeleteAllSaves", SCENES, Says("Do you want to delete ALL SAVE DATA?")},
		{"SimulateAndroidBackButtonPress", SCENES, Grows([] { return int(!Says("ALL SAVE DATA")()); })},
		{"TestPurchase nothing", LOADED, Logs("Could not find purchasable item definition with Corva IAP ID: nothing")},
		{"TestPurchase", LOADED, [=] { return isPaying() && Billing::Instance->PackBeingPaid()->CorvaID == "tiny"; }},
		{"SpawnAllDragons_Confirmed", BOARDS, Spawns(10)},
		{"SpawnAllObjects_Confirmed", BOARDS, Spawns(30)},
		{"DestroyAllObjects", BOARDS, Grows(dying, 10)},
		{"Win", LEVEL, [] { return Game::InLevelOrHome() && Journey::Current()->State() == LevelStateID::Complete; }},
		{"WinNextLevel", MAP, Logs("auto-win selected level")},
	};
}

std::vector<Row> AllRows() {
	std::vector<Row> rows;
	// Switches come first, and the rows that upset most come last. All rows of a test share one
	// game, so moving a group changes what the later ones find.
	for (auto subject : {SwitchRows, PlayerRows, StoredRows, BoardRows, LastRows})
		std::ranges::move(subject(), std::back_inserter(rows));
	return rows;
}

void TryEveryCommand(Journey &journey, Place place) {
	OpenConsole(ConsoleCommandsNew::Table());
	journey.Run(1);
	// Listening begins once the console is open, so what its opening logs is not put down to the
	// first command.
	LogListener log;
	for (const Row &row : AllRows()) {
		// On the first screen there is no player's data for the preparations to write to, so they
		// are left out.
		if (place & LOADED)
			row.prepare();
		s_lines = s_expected = {};
		// This call is needed for more than its check: it is where `Grows` takes its starting
		// count, so it must come before the line is entered.
		EXPECT_FALSE(row.hasEffect()) << "before " << row.line;
		Enter(row.line);
		// Taken once, right after the line, so a row with `Logs` sees what the command logs at
		// once and not what comes later.
		s_lines = log.Take();
		bool belongs = row.places & place;
		// An effect gets up to 10 to appear, while a place where none is due is watched for just
		// 0.2, which keeps the many idle rows short. For a row with SCENES, 7 & CAMP is 2, so it
		// belongs, and 7 & UNDER_WAY is 0, so it does not.
		EXPECT_EQ(journey.Wait(std::ref(row.hasEffect), belongs ? 10 : 0.2f), belongs) << row.line;
		// If nothing was expected, no report matches, so a single one fails the row.
		EXPECT_THAT(journey.Reports(), Each(AnyOfArray(s_expected))) << row.line;
	}
}

} // namespace

// Compares both ways: a new command without a row fails, and so does a row whose command is gone.
// No journey runs here, so making the rows must not ask the game for anything; that is left to the
// functions they hold.
TEST(EveryCommand, HasARow) {
	std::set<std::string> tried, offered;
	for (const Row &row : AllRows())
		tried.emplace(row.line, std::strcspn(row.line, " "));
	CommandTable table = ConsoleCommandsNew::Table();
	for (const CommandTable::Method &method : table.Methods())
		offered.insert(method.name);
	EXPECT_THAT(tried, ContainerEq(offered));
}

TEST(EveryCommand, InALevel) {
	Journey journey({.place = "Level_Outskirts_3", .tips = false});
	TryEveryCommand(journey, LEVEL);
}

TEST(EveryCommand, InTheCamp) {
	Journey journey({.place = "Level_Home", .tips = false});
	TryEveryCommand(journey, CAMP);
}

TEST(EveryCommand, OnTheMap) {
	Journey journey({.place = "map", .tips = false});
	TryEveryCommand(journey, MAP);
}

TEST(EveryCommand, OnTheWayToALevel) {
	auto bundles = LateBundles::Install();
	Journey journey({.place = "Level_Home", .tips = false});
	// The bundles turn late after the camp has opened, so that the camp itself loads as usual and
	// the way to the level then stays under way while the rows are tried.
	bundles->isLate = true;
	Game::Instance->LoadLevel("Level_Start_2");
	TryEveryCommand(journey, UNDER_WAY);
}

TEST(EveryCommand, OnTheFirstScreen) {
	Journey journey({.isStranger = true});
	TryEveryCommand(journey, FIRST_SCREEN);
	// If a command had loaded the player's data, the rows after it would have been tried in the
	// wrong place.
	EXPECT_FALSE(Game::IsLoaded());
}
