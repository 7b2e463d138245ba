// The developers' commands, typed into the console of a running game.

#include "devtools/commands/Commands.h"
#include "Typing.h"
#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/DEBUG.h"
#include "framework/user/UserData.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/players/Merger.h"
#include "ui/tips/TomeTip.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

using namespace testing;

namespace {

// The name has to match a definition exactly, so each level of a flower is counted apart from the
// others.
int Count(const std::string &kind) {
	return DrawnObject::GetObjectCountOfType(MatchObjectDefinition::TryGetDef(kind));
}

// Returns the size of the fullest bundle among the loot orbs. Without any orb it is 0, so a check
// for more than 200 also fails when no orb was made at all.
int MostInAnOrb() {
	int most = 0;
	for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
		if (thing->Get<LootOrb>())
			most = std::max(most, thing->CustomLootBundle()->Count());
	return most;
}

// Types the line, closes the console, and answers the question that has come.
void Confirm(const std::string &line) {
	// The console has to be shut before the tap, because an open panel keeps for itself the taps
	// that fall on it.
	Enter(line);
	PressBackQuote();
	Tap("Modals/Green");
}

} // namespace

// Follows a typed line from completion through the choice of arguments to the objects on the lawn.
// Matching is switched off first, since the counts below hold only while the spawned objects stay
// what they are.
TEST(Commands, AreCompletedAndTakeTheirArgumentsAsTheConsoleReadsThem) {
	Lawn lawn;
	DEBUG::DisableMatching = true;
	engine::Ref<DeveloperConsole> console = OpenConsole(ConsoleCommandsNew::Table());
	Write("setc");
	EXPECT_THAT(console->Completion().Windows(),
				ElementsAre(FieldsAre(_, ElementsAre("SetCoins", "SetCapCoins", "SetCapStone"))));
	// Tab takes the first name of the list, so together with the next call the console reads
	// "SetCoins 5000".
	PressKey(engine::Key::Tab);
	Enter(" 5000");
	EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), 5000);
	// The cap has to follow the amount.
	EXPECT_EQ(Currencies::CurrencyCaps[CurrencyID::Emblems], 5000);
	// A word that is no number becomes 0 and the command still runs, so the amount falls from 5000
	// to 0. The name itself may be typed in small letters.
	Enter("setcoins abc");
	EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Emblems), 0);

	// The numbers are the objects expected after each line, starting from an empty lawn. A missing
	// or unreadable amount spawns one. A name without its level spawns the amount for the levels
	// counted here, so "Dreamflower 2" gives two of the first and two of the fifth. Unlike command
	// names, kinds are case sensitive. One bad number in a list voids the whole list: "2,x" spawns
	// not even the two flowers.
	const struct {
		const char *line;
		int firstFlowers, fifthFlowers, trees;
	} cases[] = {
		{"SpawnObjectType Dreamflower_1", 1, 0, 0},
		{"SpawnObjectType Dreamflower_1 3", 3, 0, 0},
		{"SpawnObjectType Dreamflower_1 x", 1, 0, 0},
		{"SpawnObjectType Dreamflower 2", 2, 2, 0},
		{"SpawnObjectType dreamflower 2", 0, 0, 0},
		{"SpawnObjectType Fog_Purple", 0, 0, 0},
		{"SpawnFlowers", 0, 3, 0},
		{"SpawnFromList Dreamflower_1,Green_Tree_1 2,x", 0, 0, 0},
		{"SpawnFromList Dreamflower_1,Green_Tree_1 2,1", 2, 0, 1},
	};
	for (const auto &[line, firstFlowers, fifthFlowers, trees] : cases) {
		Enter(line);
		lawn.Run(1);
		EXPECT_EQ(Count("Dreamflower_1"), firstFlowers) << line;
		EXPECT_EQ(Count("Dreamflower_5"), fifthFlowers) << line;
		EXPECT_EQ(Count("Green_Tree_1"), trees) << line;
		EXPECT_EQ(Count("Fog_Purple"), 0) << line;
		// The next case counts from zero, so nothing may be left over from this one.
		Enter("DestroyAllObjects");
		lawn.Run(1);
	}
	// Each line asks for the largest int. The last one asks for it twice, and that sum no longer
	// fits an int, so the limit has to hold without adding the amounts up blindly. The message
	// comes once for a command, not once for each entry of its list.
	for (const char *line : {"SpawnObjectType Dreamflower_1 2147483647", "SpawnMass flower 2147483647",
							 "SpawnFromList Dreamflower_1,Dreamflower_1 2147483647,2147483647"}) {
		LogListener log;
		Enter(line);
		EXPECT_THAT(log.Take(), Contains(HasSubstr("2000 objects at most")).Times(1)) << line;
		Enter("DestroyAllObjects");
		lawn.Run(1);
	}
	// Neither unreadable arguments nor the limit count as errors. Two kinds with a single amount
	// do, as the next line shows.
	EXPECT_THAT(lawn.Reports(), IsEmpty());
	Enter("SpawnFromList Dreamflower_1,Green_Tree_1 2");
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("Lengths were not matching.")));
}

// The command must do what a real win does: no dead cell is left, the win screen leads to the map,
// and exactly one win is stored.
TEST(Commands, WinPlaysTheWholeWin) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	OpenConsole(ConsoleCommandsNew::Table());
	Enter("Win");
	PressBackQuote();
	EXPECT_THAT(Board::Instance()->DeadCells, IsEmpty());
	Merger::LeaveWinScreen();
	journey.Arrive();
	EXPECT_EQ(journey.Place(), "map");
	EXPECT_EQ(LevelDataManager::LevelData["Level_Start_2"]->TimesWon, 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// What runs inside Live is one life of the game. The journey after it starts afresh, so the level
// data read there shows what was stored.
TEST(Commands, WinNextLevelStoresAWinAndOpensTheRoad) {
	Live([] {
		Journey journey({.place = "map", .tips = false});
		OpenConsole(ConsoleCommandsNew::Table());
		auto next = [] { return WorldMapManager::Instance()->GetLocationForLevelID("Level_Start_2")->Object(); };
		Enter("WinNextLevel");
		journey.Arrive();
		journey.Run(0.5f);
		// The road opens a while after the arrival. Seeing the next level still inactive here
		// proves that the wait below watches it open.
		EXPECT_FALSE(next()->IsActive());
		EXPECT_TRUE(journey.Wait([&] { return next()->IsActive(); }, 5));

		// The second level brings a tower down.
		journey.Run(2);
		Enter("WinNextLevel");
		journey.Arrive();
		journey.Run(6);
		EXPECT_EQ(WorldMapManager::grubbetTowersActiveByType["camp"], 1);

		// With a panel open it is that panel's level.
		WorldMapManager::Instance()->LevelClicked("Level_Start_1");
		journey.Run(1);
		LogListener log;
		Enter("WinNextLevel");
		EXPECT_THAT(log.Take(), Contains(EndsWith("Level_Start_1: level was already completed!")));
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey;
	const LevelData &level = *LevelDataManager::LevelData["Level_Start_1"];
	// One win, though the command met this level twice: the refused second call changed nothing.
	EXPECT_THAT(std::tuple(level.TimesWon, level.BestTime, level.HighScore, level.MaxStarsAchieved),
				FieldsAre(1, 1, 100, 1));
	EXPECT_FALSE(LevelDataManager::LevelData["Level_Start_3"]->EverCompleted());
}

TEST(Commands, CompleteCampGoalsAndSendDragonsToBedAndOut) {
	EmptyCamp camp;
	OpenConsole(ConsoleCommandsNew::Table());
	const LevelData &level = *camp.Current()->Data;
	Enter("AddCampStars 0");
	EXPECT_EQ(level.GoalsCompleteInAllChains(), 1);
	// The goal already complete may lie in either chain, so chain B is compared with its own
	// earlier count.
	int inB = level.GoalsCompleteInChainB();
	Enter("AddCampStars_ForChain B 2");
	EXPECT_EQ(level.GoalsCompleteInChainB(), inB + 2);
	EXPECT_EQ(level.GoalsCompleteInAllChains(), 3);
	// Chain names are case sensitive: "b" is reported as an error and the total stays at 1 + 2 =
	// 3.
	Enter("AddCampStars_ForChain b 1");
	EXPECT_EQ(level.GoalsCompleteInAllChains(), 3);
	EXPECT_THAT(camp.Reports(), ElementsAre(HasSubstr("GoalChainID")));
	// Far more stars than there are goals. The count must stop at the total, and the stars earned
	// must agree with it.
	Enter("AddCampStars 1000");
	camp.Run(5);
	EXPECT_EQ(level.GoalsCompleteInAllChains(), level.GoalChainTotalCount());
	EXPECT_EQ(LevelDataManager::TotalHomeStarsEarned, level.GoalChainTotalCount());

	Hatch();
	engine::Ref<Component_MonsterHome> home = Component_MonsterHome::GetAllMonsterHomes().at(0);
	Enter("SleepAll true");
	// Going to bed takes time. The test stops here if nobody sleeps, because waking would then
	// prove nothing. Waking has to work at once, with no time run in between.
	ASSERT_TRUE(camp.Wait([&] { return !home->Sleepers.empty(); }));
	Enter("WakeAll");
	EXPECT_THAT(home->Sleepers, IsEmpty());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

// Each command must bring a living enemy within eight seconds, and EnemiesOff must clear the level
// within one. The console is opened once on the map and goes along into every level.
TEST(Commands, BringEnemiesAndSendThemAway) {
	Journey journey({.place = "map", .tips = false});
	OpenConsole(ConsoleCommandsNew::Table());
	const std::pair<const char *, const char *> cases[] = {{"Level_Grasslands_5", "SpawnNextEnemy"},
														   {"Level_Outskirts_3", "NextOnslaught"},
														   {"Level_Grasslands_5", "ForceAnEnemy"}};
	for (auto [level, line] : cases) {
		// The journey's own Enter goes into a level; the plain Enter below types into the console.
		journey.Enter(level);
		Enter("EnemiesOn");
		journey.Run(0.5f);
		Enter(line);
		EXPECT_TRUE(journey.Wait([] { return Enemy::GetNumLivingEnemies() > 0; }, 8)) << line;
		journey.Run(3);
		Enter("EnemiesOff");
		EXPECT_TRUE(journey.Wait([] { return Enemy::GetNumLivingEnemies() == 0; }, 1)) << line;
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Commands, ShowATipAgainAndPressTheBackKeyOnce) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	Game::TutorialOn = true;
	// A tip noted here counts as shown before, so ShowDialog refuses it further down.
	TomeTip::TipsShownBefore.push_back("Tip_FirstUnfog");
	OpenConsole(ConsoleCommandsNew::Table());
	Enter("ShowPreRateDialog");
	journey.Run(1);
	EXPECT_TRUE(IsShown("Modals/Green"));
	Enter("SimulateAndroidBackButtonPress");
	journey.Run(1);
	EXPECT_FALSE(IsShown("Modals/Green"));
	// The flag must be down again after one press. The single press closed the dialog and did not
	// leave the level as well.
	EXPECT_FALSE(ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress);
	EXPECT_EQ(journey.Place(), "Level_Start_2");

	EXPECT_FALSE(TomeTip::ShowDialog("Tip_FirstUnfog"));
	Enter("ShowTutorial Tip_FirstUnfog");
	EXPECT_TRUE(TomeTip::AnyTutorialShowing());
	// The command gets past the refusal for this one tip only; repeats stay forbidden for the
	// others.
	EXPECT_FALSE(DEBUG::Tips_AllowRepeats);
}

TEST(Commands, TheMapsButtonOpensThePayWindow) {
	Journey journey({.tips = false});
	UserData::nUserType = 5;
	journey.LeaveForMap();
	journey.Run(1);
	Tap("TestPurchase");
	EXPECT_TRUE(journey.Wait([] { return IsShown("LocalPayWindow/Pay"); }));
}

// Spawns all kinds in one go, lets them live for sixty seconds in steps of a tenth, and then
// starts the game again.
TEST(Commands, EveryKindAtOnceSurvivesAMinuteAndARestart) {
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false});
		OpenConsole(ConsoleCommandsNew::Table());
		Confirm("SpawnAllObjects");
		journey.Run(60, 0.1f);
		// What finds no room on the land is gathered in an orb, hence the large bundle. It has to
		// be there again after the restart.
		EXPECT_GT(MostInAnOrb(), 200);
		TakePicture("every-kind");
		engine::Engine::Pause(true);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(2);
	EXPECT_GT(MostInAnOrb(), 200);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// A camp has no room for all kinds at once, so here they stand on its land one after the other.
TEST(Commands, EveryKindThatMaySpawnCanStandByItself) {
	EmptyCamp camp;
	CommandTable commands = ConsoleCommandsNew::Table();
	// The camp's own objects are remembered so that the clearing below removes just what the
	// command brought.
	std::vector<engine::Ref<DrawnObject>> own = DrawnObject::GetAllDrawnObjects();
	for (const std::string &kind : MatchObjectDefinition::Definitions.Keys()) {
		commands.Run("SpawnObjectType", {kind});
		camp.Run(2, 0.25f);
		camp.Record();
		for (engine::Ref<DrawnObject> thing : DrawnObject::GetAllDrawnObjects())
			if (std::ranges::count(own, thing) == 0)
				thing->DestroyDrawnObject();
		// A short step lets the destruction take effect before the next kind is spawned.
		camp.Run(0.01f);
		EXPECT_THAT(camp.Reports(), IsEmpty()) << kind;
	}
}

// A level without a single object must neither report errors while it runs nor when it is opened
// again. One second and 59 more make up the minute.
TEST(Commands, AnEmptiedLevelSurvivesAMinuteAndARestart) {
	Live([] {
		Journey journey({.place = "Level_Outskirts_3", .tips = false});
		OpenConsole(ConsoleCommandsNew::Table());
		journey.Run(5);
		Enter("DestroyAllObjects");
		journey.Run(1);
		EXPECT_THAT(DrawnObject::GetAllDrawnObjects(), IsEmpty());
		journey.Run(59, 0.1f);
		engine::Engine::Pause(true);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Journey journey({.place = "Level_Outskirts_3", .tips = false});
	journey.Run(2);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
