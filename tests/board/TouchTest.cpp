// Fingers on a board: taking hold, dragging, pushing and dropping, and what the camera makes of them.

#include "app/Game.h"
#include "board/DrawnBoard.h"
#include "board/Hand.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "world/InputManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using engine::Vec2;
using testing::IsEmpty;

namespace {

const DrawnBoard::Tables KINDS = {.objects = "Prefab | Can Drag | Can Select | W | H\n"
											 "R      |          | x          | 1 | 1\n"
											 "L      | x        | x          | 2 | 2\n"};

} // namespace

TEST(Touch, Drops) {
	struct Case {
		const char *name;
		const char *before;
		Vec2 from, to;
		const char *after;
	};
	const Case cases[] = {
		{"on free land", ". . .\n. . .\na . .\n", {0, 0}, {2, 1}, ". . .\n. . a\n. . .\n"},
		{"over another thing", "R R R\nR R R\na b R\n", {0, 0}, {1, 0}, "R R R\nR R R\nb a R\n"},
		{"no place beside what can't be moved", "R R R R R\na . R R R\nR R R R R\n", {0, 1}, {4, 1}, "R R R R R\n. a R R R\nR R R R R\n"},
		{"a place beside what can't be moved", ". . . . .\na . . R .\n. . . . .\n", {0, 1}, {3, 1}, ". . . . .\n. . a R .\n. . . . .\n"},
		{"on dead land", ". . ~\na . ~\n. . ~\n", {0, 1}, {2, 1}, ". . ~\n. a ~\n. . ~\n"},
		{"on no land", ". . #\na . #\n. . #\n", {0, 1}, {2, 1}, ". . #\n. a #\n. . #\n"},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		DrawnBoard board(c.before, KINDS);
		Hand hand(board);
		hand.Drag(c.from.x, c.from.y, c.to.x, c.to.y);
		EXPECT_EQ(board.Text(), Drawing(c.after));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}
