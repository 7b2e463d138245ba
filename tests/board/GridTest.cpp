// The board's grid: where cells lie, who stands on them, and where there is room.

#include "board/DrawnBoard.h"
#include "board/grid/Cell.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Vec2;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(Grid, ABoardIsDrawnAndWrittenBack) {
	DrawnBoard board("1 ~  .  #\n"
					 "+ +  ~a ?b\n"
					 "L +  .  .\n",
		{.objects = "Prefab | W | H\n"
					"L      | 2 | 2\n"});
	EXPECT_EQ(board.Text(), Drawing("1 ~  .  #\n"
									"+ +  ~a ?\n"
									"L +  .  .\n"));
	EXPECT_THAT(board.Reports(), IsEmpty());
}
