/*
 * Prepares an empty, living board once the journey has arrived, and gives tests direct access to
 * its cells and things.
 */
#include "support/Lawn.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "support/Tapping.h"

using engine::Ref;

Lawn::Lawn() : Journey({.place = LEVEL, .tips = false}) {
	Run(1);
	ClearBoard();
	// Goes over a copy, for healing may change the list of dead cells.
	for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
		cell->TryInstantHeal();
	// The goals that this has met bring their stars.
	Run(8);
	// Clears again, for what came during those seconds would stand in a test's way.
	ClearBoard();
}

Ref<Cell> Lawn::At(int x, int y) {
	return Board::Instance()->GetCell(x, y);
}

Ref<DrawnObject> Lawn::PutAt(const std::string &kind, int x, int y) {
	engine::Def<MatchObjectDefinition> definition = MatchObjectDefinition::Definitions[kind];
	return definition->CreateInMetaCell(MetaCell(x, y, definition->WidthInTiles, definition->HeightInTiles));
}

std::vector<float> Lawn::TimesOfGrowth(const std::function<size_t()> &number, float seconds) {
	std::vector<float> times;
	size_t before = number();
	for (int frame = 1; float(frame) * FRAME <= seconds; frame++) {
		Run(FRAME);
		size_t now = number();
		// A growth from 2 to 5 in frame 3 adds 0.1 three times. A fall adds nothing, but later
		// growth counts from the lower number.
		times.insert(times.end(), now > before ? now - before : 0, float(frame) * FRAME);
		before = now;
	}
	return times;
}
