// The bag of loot that an object carries.
#include "support/SmallKinds.h"

#include "board/kinds/LootBundle.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_LootBundle.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Fills a bundle by name, list, table, saved object or another bundle, and reads back its order,
// sums and contents. A bundle has two stores, names in PrefabLoot and whole objects in
// InstanceLoot, and an index runs through the names first. The fixture hands over the sheets,
// loads them, adds the template and then empties the reports, so a test sees just its own.
class LootBundleTest : public testing::Test {
protected:
	LootBundleTest() {
		kinds.LootTables("Loot Table Name | Default Item\n"
						 "Any_Dragon      | Dragon");
		// Coin has a count of 0 and must add nothing, so this list gives three Rocks and a Dragon.
		kinds.LootLists("List ID | Item 1 | Count 1 | Item 2 | Count 2 | Item 3 | Count 3\n"
						"Gifts   | Rock   | 3       | Coin   | 0       | Dragon | 1");
		// Dragon alone has DAPL set, and it is the kind that becomes a whole object when added by
		// name. "Unheard of" has no row on purpose.
		kinds.Objects(
			"Prefab | iLvl | Categories | Strength | Sell Value | Confirm Sell? | Stop Sell if Last of Category | "
			"DAPL\n"
			"Rock   | 1    |            |          | 4          |   |   |\n"
			"Ruin   | 2    |            |          | -1         |   |   |\n"
			"Coin   | 3    | Coins      | 25.9     | 1          |   |   |\n"
			"Nest_1 | 5    | Nests      |          |            |   |   |\n"
			"Nest_2 | 6    | Nests      |          |            |   |   |\n"
			"Dragon | 7    | Dragons    |          |            |   |   | x");
		kinds.Load();
		kinds.Templates({"Dragon"});
		kinds.Reports();
	}

	static std::vector<std::string> Items(const LootBundle &bundle) {
		std::vector<std::string> items;
		for (int i = 0; i < bundle.Count(); i++)
			items.push_back(bundle.GetPrefabAtIndex(i));
		return items;
	}

	SmallKinds kinds;
};

TEST_F(LootBundleTest, NamesComeBeforeWholeObjects) {
	LootBundle bundle;
	EXPECT_FALSE(bundle.HasLoot());
	bundle.AddLoot("Dragon");
	bundle.AddLoot("Rock", 2);
	bundle.AddLoot("Unheard of");
	bundle.AddLoot(*LootListDefinition::Definitions["Gifts"]);
	// What a table rolls stays a name.
	bundle.AddLoot(*LootTable::LootTables["Any_Dragon"], 1);
	EXPECT_THAT(Items(bundle),
				ElementsAre("Rock", "Rock", "Unheard of", "Rock", "Rock", "Rock", "Dragon", "Dragon", "Dragon"));
	// Two Rocks, the unknown name, three Rocks from the list and the rolled Dragon make 7 names;
	// the other two Dragons are whole objects.
	EXPECT_EQ(bundle.PrefabLoot.size(), 7u);
	EXPECT_THAT(kinds.Reports(), IsEmpty());

	// The saved names become what they would become now; nothing is lost.
	LootBundle restored(bundle.GetSaveDataObject());
	EXPECT_EQ(restored.Count(), bundle.Count());
	// The rolled Dragon has turned from a name into an object. It comes first among the objects,
	// so the one that was at 0 is now at 1.
	EXPECT_EQ(restored.PrefabLoot.size(), 6u);
	EXPECT_EQ(restored.InstanceLoot.at(1), bundle.InstanceLoot.at(0));

	// Adding a bundle to itself must read what it held at the start and not what it is just
	// adding: 9 items become 18.
	restored.AddLoot(restored);
	EXPECT_EQ(restored.Count(), 2 * bundle.Count());
	restored.Clear();
	EXPECT_FALSE(restored.HasLoot());
}

TEST_F(LootBundleTest, WhatIsInside) {
	LootBundle bundle;
	for (const char *name : {"Rock", "Ruin", "Coin", "Nest_1", "Nest_2", "Unheard of"})
		bundle.AddLoot(name);
	// 1 + 2 + 3 + 5 + 6 make 17; the unknown name adds nothing.
	EXPECT_EQ(bundle.GetItemLevelSumOfLoot(), 17);
	// The positive cells of the Sell Value column make just 5, so the sum also rests on the Coin's
	// Strength of 25.9.
	EXPECT_EQ(bundle.GetSellValueOfLoot(), 29);
	// The search by category gives the first nest in the bundle, while the one for tier 2 passes
	// over it.
	EXPECT_EQ(bundle.CheckContentsFor_Category_AndGetDef(CategoryID::Nests)->PrefabName, "Nest_1");
	EXPECT_EQ(bundle.CheckContentsFor_Tier2Nest_AndGetDef()->PrefabName, "Nest_2");
	EXPECT_FALSE(bundle.CheckContentsFor_Category(CategoryID::Dragons));
	// A Dragon is kept as a whole object, so this shows that the search looks beyond the names.
	bundle.AddLoot("Dragon");
	EXPECT_TRUE(bundle.CheckContentsFor_Category(CategoryID::Dragons));
}

TEST_F(LootBundleTest, MistakesAreReported) {
	LootBundle bundle;
	EXPECT_EQ(bundle.GetPrefabAtIndex(0), "");
	bundle.AddLoot("Rock");
	// An index past the end is reported but still gives an item, unlike in the empty bundle above,
	// where the result is an empty name.
	EXPECT_EQ(bundle.GetPrefabAtIndex(7), "Rock");
	bundle.AddLoot(LootBundle::SavedObject());
	bundle.AddLoot(std::vector<LootBundle::SavedObject>{nullptr});
	LootListDefinition list;
	// The entry without a name is passed over, and the Coin after it is still added.
	list.Items = {{"", 2}, {"Coin", 1}};
	bundle.AddLoot(list);
	EXPECT_THAT(Items(bundle), ElementsAre("Rock", "Coin"));
	EXPECT_THAT(
		kinds.Reports(),
		ElementsAre("Index out of range in LootBundle.GetPrefabAtIndex() with index: 0 when max index allowed is -1",
					"Index out of range in LootBundle.GetPrefabAtIndex() with index: 7 when max index allowed is 0",
					HasSubstr("SaveData_DrawnObject that is null"), HasSubstr("Error trying to add loot")));
}

} // namespace
