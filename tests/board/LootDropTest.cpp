// Loot comes onto the board, as far as there is room.
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "support/DrawnBoard.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Draws small boards as text, drops loot on them from a bundle, a table or a kind, and reads the
// board back. A letter is a thing, a dot a free square, and the lowest row has y = 0. A drop gives
// back something true when it worked; when it is refused, the loot stays where it was.
TEST(LootDrop, ABundleGivesItsFirstKnownItemWhenThereIsRoom) {
	DrawnBoard roomy("a . . .\n");
	LootBundle bundle;
	for (const char *name : {"Unheard of", "a", "a"})
		bundle.AddLoot(name);
	Ref<DrawnObject> dropped = bundle.TryDrop_CheckFreeCells();
	ASSERT_TRUE(dropped);
	EXPECT_EQ(dropped->Definition->PrefabName, "a");
	// The unknown name was first in line but is passed over and kept; the first "a" is the one
	// taken out.
	EXPECT_THAT(bundle.PrefabLoot, ElementsAre("Unheard of", "a"));
	EXPECT_TRUE(bundle.TryDrop_CheckFreeCells());
	EXPECT_FALSE(bundle.TryDrop_CheckFreeCells());
	EXPECT_THAT(bundle.PrefabLoot, ElementsAre("Unheard of"));
}

TEST(LootDrop, AFullBoardKeepsTheBundleAsItIs) {
	// One square is free, and that is too few for a drop. On the roomy board above, the second
	// drop still worked with two.
	DrawnBoard full("a a a\n"
					"a a .\n");
	LootBundle bundle;
	bundle.AddLoot("a", 2);
	EXPECT_FALSE(bundle.TryDrop_CheckFreeCells());
	EXPECT_EQ(bundle.Count(), 2);
	EXPECT_FALSE(LootTable::GetLoot_CreateIfNecessary("a")->TryDropWithinRadius(full.Thing(0, 0), 2, false));
}

TEST(LootDrop, ATableDropsBesideItsObject) {
	DrawnBoard board("# . . . .\n"
					 "a . . . b\n"
					 "# . . . .\n");
	engine::Def<LootTable> table = LootTable::GetLoot_CreateIfNecessary("b");
	// Within radius 1 of (0, 1) just the three squares of column 1 are free. Three drops fill
	// them, and the fourth fails although there is room farther right.
	EXPECT_TRUE(table->TryDropWithinRadius(board.Thing(0, 1), 1, false));
	EXPECT_TRUE(table->TryDropWithinRadius(board.Thing(0, 1), 1, false));
	EXPECT_TRUE(table->TryDropWithinRadius(board.Thing(0, 1), 1, false));
	EXPECT_EQ(board.Text(), Drawing("# b . . .\n"
									"a b . . b\n"
									"# b . . .\n"));
	EXPECT_FALSE(table->TryDropWithinRadius(board.Thing(0, 1), 1, false));
}

TEST(LootDrop, NothingIsMadeOnTakenSquares) {
	DrawnBoard board("a .\n"
					 ". .\n",
					 {.objects = "Prefab | W | H\n"
								 "L      | 2 | 2\n"});
	// The 2 by 2 block from (0, 0) also covers (0, 1), where "a" lies, so nothing is made and a
	// report is left.
	EXPECT_FALSE(DrawnBoard::Kind("L")->CreateInMetaCell(MetaCell(0, 0, 2, 2)));
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("that is occupied by something!")));
	Ref<DrawnObject> made = DrawnBoard::Kind("a")->CreateInMetaCell(MetaCell(1, 0, 1, 1), true, true);
	EXPECT_TRUE(made->CreatedDuringFreshMapLoad);
	EXPECT_EQ(board.Thing(1, 0), made);
	EXPECT_THAT(board.Reports(), IsEmpty());
}
