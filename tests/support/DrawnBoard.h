#pragma once

#include "board/grid/Board.h"
#include "engine/core/Ref.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "support/SmallKinds.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

class Level;

// A running board for tests, drawn as text. The first row is the highest one, as on the screen; cell (0, 0) is the last
// row's first one.
//
//	DrawnBoard board("a a b\n"
//					 "# . ~\n");
//	board.Run(3);
//	EXPECT_EQ(board.Text(), Drawing("a a b\n"
//									"# . ~\n"));
//
//	a    a thing, by the name of its kind       .    free land
//	~a   the same on dead land                  ~    free dead land
//	+    a further square of a large thing      #    no land
//	a&b  b has come over a to merge with it     ?a   a thing under fog; the board shows ? alone
//
// Kinds are made of what is drawn: things of one square that can be dragged. Digits merge into the next digit, small
// letters into their capital. Tables as SmallKinds takes them say otherwise, or bring more kinds; without a "Can Drag"
// or "Can Select" column their things can be dragged and selected.
class DrawnBoard {
public:
	struct Tables {
		std::string objects;
		std::string recipes;
		std::string lootTables;
		std::string lootLists;
	};

	explicit DrawnBoard(std::string_view drawing) : DrawnBoard(drawing, Tables()) {}
	DrawnBoard(std::string_view drawing, const Tables &tables);
	~DrawnBoard();

	Board *operator->() const { return &*board; }
	std::string Text() const;
	engine::Ref<Cell> At(int x, int y) const;
	// What stands there, or none.
	engine::Ref<DrawnObject> Thing(int x, int y) const;
	engine::Ref<DrawnObject> Put(std::string_view kind, int x, int y);
	static engine::Def<MatchObjectDefinition> Kind(std::string_view name);
	void Run(int frames, float seconds = 1 / 60.0f);
	// Into the next star slot of the level. With the first one comes an interface that has three.
	Goal &AddGoal(GameActionTypeID type, int count);
	// What has been reported since the last call.
	std::vector<std::string> Reports() { return kinds.Reports(); }

	SmallKinds kinds;
	LevelData levelData;
	engine::Ref<Board> board;
	std::deque<Goal> goals;
};

// A drawing with its blanks made even, to compare with DrawnBoard::Text.
std::string Drawing(std::string_view drawing);
