// Kinds of objects, their recipes, chains and loot, as they come out of the sheets.
#include "support/SmallKinds.h"

#include "app/Game.h"
#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "foundation/values/Rarity.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <SDL.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

using engine::Def;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class KindsTest : public testing::Test {
protected:
	// None for an unknown one.
	static Def<MatchObjectDefinition> Kind(std::string_view name) { return MatchObjectDefinition::Definitions[name]; }

	// Makes the game object on first use and then swaps only the level. Callers pass the address
	// of a local, so the data has to outlive every use of the level that points to it.
	static void EnterLevel(const std::string &id, Def<LevelData> data) {
		if (!Game::Instance)
			engine::SceneObject::Create("Game")->Add<Game>();
		auto level = std::make_shared<Level>();
		level->ID = id;
		level->Data = data;
		Game::Instance->SetLevel(level);
	}

	// Counts how often each name drops. A roll that gives nothing is counted under the empty name.
	static std::map<std::string, int> Rolls(Def<LootTable> table, int count) {
		std::map<std::string, int> rolls;
		for (int i = 0; i < count; i++)
			rolls[table->DropPrefab()]++;
		return rolls;
	}

	// gtest builds the fixture anew for each test, so each starts with its own sheets.
	SmallKinds kinds;
};

// ---- Objects ----

TEST_F(KindsTest, EmptyCellsDifferFromMissingColumns) {
	// A sheet with nothing but the name column shows what a kind gets when a column is missing.
	kinds.Objects("Prefab\n"
				  "Plain");
	kinds.Load();
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	Def<MatchObjectDefinition> plain = Kind("Plain");
	EXPECT_EQ(plain->ItemLevel, 0);
	EXPECT_EQ(plain->VisibleLevel, 0);
	EXPECT_EQ(plain->AreaInTiles(), 1);
	EXPECT_TRUE(plain->CanSpawnDirectly);
	EXPECT_EQ(plain->MaxConcurrentHarvesters, 1);
	EXPECT_EQ(plain->TimedUnlockSeconds, -1);
	EXPECT_TRUE(plain->RequiresCellPlacement);
	EXPECT_TRUE(plain->InfiniteTaps);
	EXPECT_FALSE(plain->GetIsSellable(false));
	EXPECT_FALSE(plain->TapBehavior);
	EXPECT_FALSE(plain->SpawnDefinition);
	EXPECT_FALSE(plain->Matchable());
	EXPECT_FALSE(plain->DiesAfterTimeout());

	// The same columns are there now, and empty.
	kinds.Objects("Prefab | Can Spawn Directly | Max Concurrent Harvesters | Unlock Hours | Off-Grid\n"
				  "Bare");
	kinds.Load();
	Def<MatchObjectDefinition> bare = Kind("Bare");
	// An empty cell under a column that exists is read as a value: no direct spawning and 0
	// harvesters, where the missing column gave true and 1. Unlock Hours and Off-Grid come out the
	// same either way.
	EXPECT_FALSE(bare->CanSpawnDirectly);
	EXPECT_EQ(bare->MaxConcurrentHarvesters, 0);
	EXPECT_EQ(bare->TimedUnlockSeconds, -1);
	EXPECT_TRUE(bare->RequiresCellPlacement);
}

TEST_F(KindsTest, ReadsARow) {
	kinds.Texts("Kind/Tree: Tree\n"
				"Kind/Tree_Plural: Trees\n"
				"Script/ObjectLevelLabel: Level\n"
				"Script/ObjectLevelLabel_WithNumber: (Level {0})");
	kinds.Recipes("Match Input Item | Default Output\n"
				  "Tree             | Tree_2");
	// With a template of this name, Seed can stand as loot without a loot table of its own.
	kinds.Templates({"Seed"});
	kinds.Objects("Prefab | Key - Name | Key - Name - Plural | Visible Level | W | H | Unlock Hours | On Tap: Num Taps "
				  "| Harvest Loot "
				  "| Harvest Seconds | Harvest Charges | Harvest Timeout Seconds | Harvest Requires Dead Land | Stop "
				  "Home Harvest? "
				  "| Break: Breaks Into | Enemy Breakable | Dragon Breakable | Break: Count Range | Lifetime Range | "
				  "HP | Rarity\n"
				  "Tree | Kind/Tree | Kind/Tree_Plural | 3 | 2 | 3 | 0.5 | 3 | Seed | 2.5 | 4 |  | x |  | Seed | x |  "
				  "|  | 5,10 | 70 "
				  "| Rare");
	kinds.Load();
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	Def<MatchObjectDefinition> tree = Kind("Tree");
	// W times H, 2 * 3.
	EXPECT_EQ(tree->AreaInTiles(), 6);
	// The headline sets the plain label before the number, while the level text below fills the
	// {0} of the other label.
	EXPECT_EQ(tree->InfoPanelHeadlineText(), "Tree - Level 3");
	EXPECT_EQ(tree->GetVisibleLevelText(), "(Level 3)");
	EXPECT_EQ(tree->NamePlural(), "Trees");
	// Half an hour, 0.5 * 3600 seconds.
	EXPECT_EQ(tree->TimedUnlockSeconds, 1800);
	// A single number in a range column is both ends of the range.
	EXPECT_EQ(tree->NumTaps, RangeI(3, 3));
	EXPECT_FALSE(tree->InfiniteTaps);
	EXPECT_EQ(tree->HarvestSeconds, 2.5f);
	// The 4 in Harvest Charges makes the harvest end; the empty timeout beside it doesn't matter
	// here.
	EXPECT_TRUE(tree->HarvestIsExhaustible());
	EXPECT_TRUE(tree->HarvestRequiresDeadLand);
	EXPECT_EQ(tree->HarvestLoot()->DropPrefab(), "Seed");
	// The cell for the count is empty, and that means two pieces, not none.
	EXPECT_EQ(tree->BreakIntoCountRange, RangeI(2, 2));
	EXPECT_EQ(tree->LifetimeRange, RangeF(5, 10));
	// The highest HP among the kinds read. It is static, so it belongs to the whole sheet and not
	// to this kind.
	EXPECT_EQ(MatchObjectDefinition::s_maxStartingHPFound, 70);
	EXPECT_EQ(tree->Rarity_->Rareness, RarityID::Rare);

	// The recipe stays with its kind.
	MatchRecipe::CleanUp();
	EXPECT_TRUE(tree->Matchable());
}

// Each row holds one mistake, and the reports come in the order of the rows. The first row has no
// name and is passed over without a report.
TEST_F(KindsTest, MistakesInRowsAreReportedAndTheRestStays) {
	kinds.Objects("Prefab | Can Drag | Allow Drop Far Out Of Bounds | Destroyed VFX | Categories | HP | Key - Chain | "
				  "Chain Order\n"
				  "       | x        |                              |               | Eggs |\n"
				  "Drag   | x        |                              |               |      |\n"
				  "Far    |          | x                            |               |      |\n"
				  "VFX    |          |                              | Smoke         |      |\n"
				  "Group  |          |                              |               | Eggs, Nonsense\n"
				  "Group  |          |                              |               | Eggs | 500 | Chain/A | 1");
	kinds.Load();
	EXPECT_THAT(kinds.Reports(),
				ElementsAre(HasSubstr("Object Drag is set to be draggable but not selectable."),
							HasSubstr("Object Far has CanDropFarOutOfBounds set true"),
							HasSubstr("Object Definition for VFX has value for Destroyed VFX"), HasSubstr("Nonsense"),
							"ERROR: Found two Match Object Definitions with the same Prefab Name! --> [Group]"));
	// The contradiction is settled in favour of dragging: the kind is made selectable.
	EXPECT_TRUE(Kind("Drag")->Selectable);
	// Drag, Far, VFX and the first Group. Neither the nameless row nor the second Group counts.
	EXPECT_EQ(MatchObjectDefinition::Definitions.Count(), 4u);

	// The second "Group" left nothing behind.
	EXPECT_THAT(MatchObjectDefinition::GetDefinitionsForCategories({"Eggs", "Unused", "Nonsense"}),
				ElementsAre(Kind("Group"), Kind("Group")));
	// The 500 HP of the refused row must not raise the maximum, nor may its chain come into being.
	EXPECT_EQ(MatchObjectDefinition::s_maxStartingHPFound, 1);
	EXPECT_TRUE(DiscoveryChain::DiscoveryChains.IsEmpty());
	// NONE is among the categories of Group beside Eggs. A lookup over several categories doesn't
	// merge doubles, which is why Group stands twice in the list above.
	EXPECT_TRUE(Kind("Group")->HasCategory(CategoryID::NONE));
}

// One call reads at most a slice and says through the state whether to call again. With 4999 rows
// the first call is also the last. With 5000 the slice is just full, so the state still asks for
// more although the share is already 1, and the second call finds nothing left and ends the load.
TEST_F(KindsTest, ALargeSheetIsReadInSlices) {
	for (int rows : {4999, 5000}) {
		std::string table = "Prefab\n";
		// The row count is part of the name, so the second round doesn't collide with the kinds of
		// the first.
		for (int i = 0; i < rows; i++)
			table += "Kind_" + std::to_string(rows) + "_" + std::to_string(i) + "\n";
		kinds.Objects(table);
		DataLoadStateID state{};
		float share = 0;
		MatchObjectDefinition::LoadMatchObjectDefs(state, share);
		EXPECT_EQ(share, 1);
		EXPECT_EQ(state, rows < 5000 ? DataLoadStateID::AllDataLoaded : DataLoadStateID::MoreDataToLoad);
		// For 4999 rows this call comes after the end and must leave the state as it was.
		MatchObjectDefinition::LoadMatchObjectDefs(state, share);
		EXPECT_EQ(state, DataLoadStateID::AllDataLoaded);
		MatchObjectDefinition::CleanUpAfterLoad();
	}
	// 4999 + 5000: the cleanup after a load keeps the definitions.
	EXPECT_EQ(MatchObjectDefinition::Definitions.Count(), 9999u);
}

TEST_F(KindsTest, SellingAndDuplicates) {
	kinds.Objects(
		"Prefab | Is Dead | Sell Value | Confirm Sell? | Stop Sell if Last of Category | Dupe Chance | Dupe Cost\n"
		"Coin   |         | 10         | x             | Coins                         | 0.3         | 7\n"
		"Bones  | x       | 10         |               |                               | 0.95        | 7\n"
		"Rock   |         |            |               |                               | 0           | 7");
	kinds.Load();
	EXPECT_EQ(Kind("Coin")->GetSellValue(false), 10);
	EXPECT_TRUE(Kind("Coin")->GetIsSellable(true));
	// The same argument that leaves Coin sellable brings its value down to 0, so the two answers
	// have to be asked for separately.
	EXPECT_EQ(Kind("Coin")->GetSellValue(true), 0);
	// Without a sell value a kind can't be sold.
	EXPECT_FALSE(Kind("Rock")->GetIsSellable(true));

	// Bones is dead, and dead things can be sold in a home area only. The same kind is asked in
	// both levels to show that the answer follows the current level.
	LevelData level, camp;
	camp.IsAHomeArea = true;
	EnterLevel("Level_1", &level);
	EXPECT_FALSE(Kind("Bones")->GetIsSellable(false));
	EnterLevel("Level_Home", &camp);
	EXPECT_TRUE(Kind("Bones")->GetIsSellable(false));

	// Until a kind is discovered its chance is higher: 0.3 counts as 0.4 here and as 0.3 after the
	// discovery.
	EXPECT_FLOAT_EQ(Kind("Coin")->GetDupeChance(false), 0.4f);
	Kind("Coin")->m_discoveryState = DiscoveryItemStateID::Discovered;
	EXPECT_FLOAT_EQ(Kind("Coin")->GetDupeChance(false), 0.3f);
	// The raised 0.95 would pass 1, so it is capped there.
	EXPECT_EQ(Kind("Bones")->GetDupeChance(false), 1);
	// A chance of 0 is not raised, although Rock is undiscovered too.
	EXPECT_EQ(Kind("Rock")->GetDupeChance(false), 0);
	EXPECT_EQ(Kind("Coin")->GetDupeChance(true), 0);
}

TEST_F(KindsTest, TapsAndSpawning) {
	// Star has no count and gets 1. Item 3 is empty, and nothing behind it comes through, so Lost
	// must not turn up.
	kinds.LootLists("List ID | Item 1 | Count 1 | Item 2 | Count 2 | Item 3 | Item 4 | Item 5\n"
					"Gifts   | Coin   | 3       | Star   |         |        | Lost   | Lost");
	// Inner stands above Outer, so that its name in the row of Outer is taken for a table and not
	// for a kind.
	kinds.LootTables("Loot Table Name | Default Item | Item 1 | Chance 1\n"
					 "Inner           | Leaf         | Root   | 0.5\n"
					 "Outer           | Seed         | Inner  | 0.5");
	kinds.Objects(
		"Prefab | On Tap: Create | On Tap: Creation Count | On Tap: Custom Script | OT: Bonus List | On Tap: Gem "
		"Cost | On Tap: Recharge Every N Seconds | Auto Tap After Num Seconds\n"
		"Chest  | Outer | 2,4 | CustomCall_ShakeCamera | Gifts   |   |   | 3\n"
		"Odd    | Outer |     | customcall_shakecamera | Nothing |   | 0 |\n"
		"Priced |       |     |                        |         | 9 | 5 | 3");
	kinds.Load();
	// Only the unknown bonus list and the recharge time of 0 are reported. The hook in the wrong
	// case is passed over in silence.
	EXPECT_THAT(kinds.Reports(),
				ElementsAre("Could not find Loot List with ID: Nothing", "Found an invalid On Tap Recharge Time: 0"));

	Def<OnTapBehaviorDefinition> chest = Kind("Chest")->TapBehavior;
	EXPECT_EQ(chest->CreationCount_Range, RangeI(2, 4));
	EXPECT_TRUE(chest->Event_CustomTapFunction);
	EXPECT_TRUE(chest->Has_AutoTap);
	// The bonus list comes first, then the table to be created. Within a table the items stand
	// before the default, and a nested table is opened where it stands: Outer gives Inner's Root
	// and Leaf, and then its own Seed.
	EXPECT_THAT(chest->ScrapePrefabNames(), ElementsAre("Coin", "Star", "Root", "Leaf", "Seed"));
	EXPECT_EQ(chest->BonusLootList->Items.at(0).Count, 3);
	EXPECT_EQ(chest->BonusLootList->Items.at(1).Count, 1);
	EXPECT_FALSE(Kind("Odd")->TapBehavior->Event_CustomTapFunction);
	// The refused 0 switches recharging off; the kind and its tap behaviour stay.
	EXPECT_FALSE(Kind("Odd")->TapBehavior->RechargesTaps);
	// A price alone makes nothing happen at a tap.
	EXPECT_FALSE(Kind("Priced")->TapBehavior);

	kinds.Objects(
		"Prefab | Loot Spawn Nearby | Loot Spawn Count Range | Loot Spawn Cycle Charges | Loot Spawn Pulse Time "
		"Range | Loot Spawn Radius | Loot Spawn Suppress Swoop\n"
		"Bush   | Outer | | | 5,10 | 2 | x\n"
		"Pot    | Outer | 2 | 3 | 5 | 2 |");
	kinds.Load();
	Def<SpawnBehaviorDefinition> bush = Kind("Bush")->SpawnDefinition;
	// An empty count means one per pulse here, unlike the two pieces of an empty break count.
	EXPECT_EQ(bush->SpawnCountPerPulse, RangeI(1, 1));
	// Bush has no cycle charges and so never runs out; Pot has 3 and does.
	EXPECT_TRUE(bush->HasInfiniteSpawns());
	EXPECT_EQ(bush->SpawnPulseSecondsRange, RangeF(5, 10));
	EXPECT_FALSE(Kind("Pot")->SpawnDefinition->HasInfiniteSpawns());
}

// The wrong row tries three ways to miss: the wrong case, a created hook in the column for
// destruction, and a name that doesn't exist. Each leaves the hook empty without a report.
TEST_F(KindsTest, HooksAreFoundByTheirExactName) {
	kinds.Objects(
		"Prefab | On Created: Custom Function | On Destroyed: Custom Function | Adjacent Tile Restored Callback\n"
		"Right  | Created_CurrencyStorage | Destroyed_CurrencyStorage | NeighborHealerActivate\n"
		"Wrong  | created_currencystorage | Created_CurrencyStorage | Nothing");
	kinds.Load();
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	EXPECT_TRUE(Kind("Right")->Event_CreatedFunction);
	EXPECT_TRUE(Kind("Right")->Event_DestroyedFunction);
	EXPECT_TRUE(Kind("Right")->Event_AdjacentTileRestored);
	EXPECT_FALSE(Kind("Wrong")->Event_CreatedFunction);
	EXPECT_FALSE(Kind("Wrong")->Event_DestroyedFunction);
	EXPECT_FALSE(Kind("Wrong")->Event_AdjacentTileRestored);
}

// ---- Chains ----

TEST_F(KindsTest, ChainsOfDiscovery) {
	// Chain A has a gap at 3, two kinds at 2 and one at 19. Chain B has no first member.
	kinds.Texts("Chain/A: A\nChain/B: B\nChain/C: C");
	kinds.Objects("Prefab | Key - Chain | Chain Order | Prediscovered? | Is Egg\n"
				  "A_1    | Chain/A     | 1           | x              | x\n"
				  "A_2    | Chain/A     | 2           |                |\n"
				  "A_4    | Chain/A     | 4           |                |\n"
				  "A_2b   | Chain/A     | 2           |                |\n"
				  "A_19   | Chain/A     | 19          |                |\n"
				  "B_2    | Chain/B     | 2           |                |\n"
				  "C_1    | Chain/C     | 1           |                |");
	kinds.Load();
	EXPECT_THAT(
		kinds.Reports(),
		ElementsAre(HasSubstr("An object wants to have the same position in a discovery chain as another object: "),
					HasSubstr("Object A_19 has no place"), HasSubstr("Object B_2 has no place")));

	Def<DiscoveryChain> chain = Kind("A_1")->ChainObj;
	// Counts the places that are filled, 1, 2 and 4, and not the highest order. The second kind at
	// 2 adds nothing to it.
	EXPECT_EQ(chain->ChainSize, 3);
	EXPECT_EQ(chain->GetNextAfter(Kind("A_1")), Kind("A_2"));
	// Only the very next place is looked at. Place 3 is empty, so the way ends at A_2 although A_4
	// comes later.
	EXPECT_FALSE(chain->GetNextAfter(Kind("A_2")));
	EXPECT_FALSE(chain->GetNextAfter(Kind("A_4")));
	// The kind that came second for its place still knows the chain.
	EXPECT_EQ(Kind("A_2b")->ChainObj, chain);
	EXPECT_FALSE(Kind("A_19")->ChainObj);
	EXPECT_FALSE(Kind("B_2")->ChainObj);

	EXPECT_EQ(DiscoveryChain::GetChainSiblingAtIndex(Kind("A_4"), 2), Kind("A_2"));
	// No kind, or a kind without a chain, gives none without a report. Only a bad index is
	// reported.
	EXPECT_FALSE(DiscoveryChain::GetChainSiblingAtIndex(nullptr, 1));
	EXPECT_FALSE(DiscoveryChain::GetChainSiblingAtIndex(Kind("B_2"), 1));
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	// Places count from 1 up to ChainSize. With a size of 3, both 0 and 4 are refused, even though
	// A_4 has the order 4.
	EXPECT_FALSE(DiscoveryChain::GetChainSiblingAtIndex(Kind("A_1"), 0));
	EXPECT_FALSE(DiscoveryChain::GetChainSiblingAtIndex(Kind("A_1"), 4));
	EXPECT_THAT(kinds.Reports(), ElementsAre(HasSubstr("which is not allowed"), HasSubstr("greater than the size")));

	// An egg alone is no discovered breed, unless it has just been found.
	EXPECT_FALSE(DiscoveryChain::IsDiscoveredBreed("Chain/A"));
	Kind("A_1")->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
	EXPECT_TRUE(DiscoveryChain::IsDiscoveredBreed("Chain/A"));
	// C_1 is no egg, so being discovered is enough for its breed.
	Kind("C_1")->m_discoveryState = DiscoveryItemStateID::Discovered;
	EXPECT_TRUE(DiscoveryChain::IsDiscoveredBreed("Chain/C"));
}

// ---- Recipes ----

TEST_F(KindsTest, RecipesRoll) {
	kinds.LootTables("Loot Table Name | Default Item\n"
					 "Loot_Any        | Leaf");
	// These names are known as things that can drop. Unknown is left out on purpose, for the row
	// Lost.
	kinds.Templates({"Flower", "Star", "Coin"});
	// With a chance of 1 the chance drop comes at each roll, so most rows have a single possible
	// outcome. An empty weight counts as 1, and an empty Item 1 hides the Item 2 behind it.
	kinds.Recipes("Match Input Item | Default Output | Also Drop Default Even if Chance Drops | Chance of a Chance "
				  "Drop | Chance Item 1 "
				  "| Weight 1 | Drop Count 1 | Chance Item 2 | Weight 2 | Merge Category\n"
				  "Plain   | Flower   |   |   |      |   |   |      |   | Eggs\n"
				  "Both    | Flower   | x | 1 | Star |   | 2 |      |   |\n"
				  "Instead | Flower   |   | 1 | Star |   | 2 |      |   |\n"
				  "Nothing | Flower   |   | 1 | Star |   | 0 |      |   |\n"
				  "Gap     | Flower   |   | 1 |      |   |   | Star | 1 |\n"
				  "Weights | Flower   |   | 1 | Star |   |   | Coin | 3 |\n"
				  "Table   | Loot_Any |   |   |      |   |   |      |   |\n"
				  "Lost    | Unknown  |   |   |      |   |   |      |   |\n"
				  "        | Flower\n"
				  "Plain   | Star");
	kinds.Load();
	// An output that nobody knows is no mistake at load; it is reported only when the recipe is
	// rolled.
	EXPECT_THAT(kinds.Reports(), ElementsAre(HasSubstr("*** Trying to add Duplicate Key: Plain")));
	// Ten rows less the one without an input and the second Plain.
	EXPECT_EQ(MatchRecipe::MatchRecipes.Count(), 8u);
	EXPECT_TRUE(MatchRecipe::MatchRecipes["Plain"]->HasInputCategory());

	const std::map<std::string, std::vector<std::string>> expected = {{"Plain", {"Flower"}},
																	  {"Both", {"Flower", "Star", "Star"}},
																	  {"Instead", {"Star", "Star"}},
																	  {"Gap", {"Flower"}},
																	  {"Table", {"Leaf"}}};
	// Both adds its two stars to the default, and Instead drops them in place of it. Gap falls
	// back to the default without a report, since it has no chance item at all.
	for (auto &[input, outputs] : expected)
		EXPECT_EQ(MatchRecipe::MatchRecipes[input]->GetPrefabsOfOutputs(), outputs) << input;
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	// A drop count of 0 leaves the list empty although the chance came up. The default steps in,
	// this time with a report.
	EXPECT_THAT(MatchRecipe::MatchRecipes["Nothing"]->GetPrefabsOfOutputs(), ElementsAre("Flower"));
	EXPECT_THAT(kinds.Reports(), ElementsAre("Outputs list for matching [Nothing] is empty! Returning default item."));
	// The list still has one entry, an empty name.
	EXPECT_THAT(MatchRecipe::MatchRecipes["Lost"]->GetPrefabsOfOutputs(), ElementsAre(""));
	EXPECT_THAT(kinds.Reports(), testing::Contains("Croikey! There's a MatchOutput with no actual output defined!"));

	// Star weighs 1 and Coin 3, so three of four rolls give a coin. The standard deviation is
	// about 27, which puts the tolerance of 150 beyond five of them.
	int coins = 0;
	for (int i = 0; i < 4000; i++)
		coins += MatchRecipe::MatchRecipes["Weights"]->GetPrefabsOfOutputs().at(0) == "Coin";
	EXPECT_NEAR(coins, 3000, 150);
}

// ---- Loot ----

TEST_F(KindsTest, LootTablesRoll) {
	// The items are tried from left to right, each with its own chance, and the default is left
	// for when none hits. An empty chance is 0, and an empty item ends the row.
	kinds.LootTables("Loot Table Name | Default Item | Item 1 | Chance 1 | Item 2 | Chance 2 | Item 3 | Chance 3\n"
					 "Sure   | C     | A     | 0.5 | B     | 1 |   |\n"
					 "Never  | C     | A     |     |       |   |   |\n"
					 "Gap    | C     |       |     | B     | 1 |   |\n"
					 "Early  | C     | Late  | 1   |       |   |   |\n"
					 "Late   | C     | Sure  | 1   |       |   |   |\n"
					 "Blank  |       |       |     |       |   |   |\n"
					 "Sure   | D     |       |     |       |   |   |");
	kinds.Load();
	EXPECT_THAT(kinds.Reports(), ElementsAre("ERROR: Found two Loot Tables with the same Name! --> [Sure]"));

	auto roll = [](const char *name, int count) { return Rolls(LootTable::LootTables[name], count); };
	std::map<std::string, int> sure = roll("Sure", 2000);
	// The chances are no weights: A takes half of the rolls and B, with 1, all the others. As
	// weights, 0.5 and 1 would give A only about 667. One standard deviation is about 22, so 100
	// leaves ample room.
	EXPECT_NEAR(sure["A"], 1000, 100);
	EXPECT_EQ(sure["A"] + sure["B"], 2000);
	EXPECT_EQ(roll("Never", 100), (std::map<std::string, int>{{"C", 100}}));
	EXPECT_EQ(roll("Gap", 10), (std::map<std::string, int>{{"C", 10}}));
	// Only a table that stands above is known as one.
	EXPECT_EQ(roll("Early", 10), (std::map<std::string, int>{{"Late", 10}}));
	// Sure was already read as a table, so the roll goes on inside it and its own name never
	// drops.
	EXPECT_EQ(roll("Late", 100).count("Sure"), 0u);
	// A nested table is written out in place, with its chance behind it. The default C shows that
	// the first Sure was kept and the second, with D, was refused.
	EXPECT_EQ(LootTable::LootTables["Late"]->ToString(),
			  "[Loot: Late] Default: (C @ 1) ([Loot: Sure] Default: (C @ 1) (A "
			  "@ 0.5) (B @ 1) @ 1)");
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	// A table without any content loads quietly and reports only when it is rolled.
	EXPECT_EQ(LootTable::LootTables["Blank"]->DropPrefab(), "");
	EXPECT_THAT(kinds.Reports(), ElementsAre(HasSubstr("LootItemChancePair had no prefab or sub loot table set.")));
}

TEST_F(KindsTest, TheNameOfAKindIsATableOfIt) {
	kinds.Templates({"Star"});
	Def<LootTable> star = LootTable::GetLoot_CreateIfNecessary("Star");
	EXPECT_TRUE(star->IsSingetonLoot());
	EXPECT_EQ(star->DropPrefab(), "Star");
	// The table made by the first call is kept and handed out again, so later calls don't make
	// more of them.
	EXPECT_EQ(LootTable::GetLoot_CreateIfNecessary("Star"), star);
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	EXPECT_FALSE(LootTable::GetLoot_CreateIfNecessary("Nothing"));
	EXPECT_FALSE(LootTableRef("").LootTable_());
}

// The part behind #LevelLoot_ is appended to the prefix of the current level, so Chest in a level
// with Wood_ means Wood_Chest. This is worked out at each roll, which lets one table object serve
// all the levels below.
TEST_F(KindsTest, LevelLootFollowsTheLevel) {
	// In a level with the prefix Loop_ the item of Loop_Chest stands for Loop_Chest itself.
	kinds.LootTables("Loot Table Name | Default Item | Item 1 | Chance 1\n"
					 "Wood_Chest      | Log          | Twig   | 1\n"
					 "Ice_Chest       | Snow\n"
					 "Loop_Chest      | Snow         | #LevelLoot_Chest | 1");
	kinds.Load();
	LevelData wood, ice, bare, loop;
	wood.LevelLootPrefix = "Wood_";
	ice.LevelLootPrefix = "Ice_";
	bare.LevelLootPrefix = "Bare_";
	loop.LevelLootPrefix = "Loop_";
	Def<LootTable> chest = LootTable::GetLoot_CreateIfNecessary("#LevelLoot_Chest");

	// Without a level there is no prefix; the roll gives nothing and doesn't report it.
	EXPECT_EQ(chest->DropPrefab(), "");
	EnterLevel("Level_Wood", &wood);
	EXPECT_EQ(chest->DropPrefab(), "Twig");
	EnterLevel("Level_Ice", &ice);
	EXPECT_EQ(chest->DropPrefab(), "Snow");
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	// A level without such a table gives nothing, and says so once.
	EnterLevel("Level_Bare", &bare);
	EXPECT_EQ(chest->DropPrefab(), "");
	EXPECT_EQ(chest->DropPrefab(), "");
	EXPECT_THAT(kinds.Reports(), ElementsAre("Could not find level loot table with ID: Bare_Chest"));

	// A table that reaches itself comes to an end.
	EnterLevel("Level_Loop", &loop);
	// The circle gives nothing at all, not even the default Snow.
	EXPECT_EQ(chest->DropPrefab(), "");
	EXPECT_THAT(kinds.Reports(), ElementsAre(HasSubstr("leads back to itself")));
	EXPECT_THAT(chest->ToString(), HasSubstr("..."));
	// Empties whatever writing out the circle may have reported, so that the last check sees only
	// what follows.
	kinds.Reports();

	// Neither the missing table nor the circle spoils the table for a level that has its loot.
	EnterLevel("Level_Wood", &wood);
	EXPECT_EQ(chest->DropPrefab(), "Twig");
	Game::Instance->SetLevel(nullptr);
	EXPECT_EQ(chest->DropPrefab(), "");
	EXPECT_THAT(kinds.Reports(), IsEmpty());
}

// ---- The game's own sheets ----

TEST(KindsOfTheGame, AreReadWithoutAReport) {
	// SDL hands over ownership of this string, so it is freed with SDL_free, but only after the
	// path has been joined from it.
	char *programFolder = SDL_GetBasePath();
	SmallKinds kinds(engine::Files::Join(programFolder, "data"));
	SDL_free(programFolder);
	kinds.Load();
	EXPECT_THAT(kinds.Reports(), IsEmpty());
	// Lower bounds, so that a folder without sheets can't pass as one without mistakes.
	EXPECT_GT(MatchObjectDefinition::Definitions.Count(), 50u);
	EXPECT_GT(DiscoveryChain::DiscoveryChains.Count(), 5u);

	// Every kind has its texts, and whatever a merge gives is a kind.
	for (auto &[name, kind] : MatchObjectDefinition::Definitions) {
		EXPECT_FALSE(kind->Name().empty()) << name;
		if (kind->Matchable()) {
			// A default output may name a loot table as well as a kind, so either will do.
			std::string output = kind->MatchRecipe_->m_defaultOutput.GetOutputName();
			EXPECT_TRUE(MatchObjectDefinition::Definitions.ContainsKey(output) ||
						LootTable::LootTables.ContainsKey(output))
				<< name << " gives " << output;
		}
	}
}

} // namespace
