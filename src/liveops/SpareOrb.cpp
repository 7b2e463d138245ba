#include "liveops/SpareOrb.h"

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

using engine::Ref;

Ref<LootOrb> SpareOrbNear(engine::Vec2 place) {
	const Board &board = *Board::Instance();
	if (std::ranges::any_of(board.EmptyLivingCells, [](const Ref<Cell> &cell) { return !cell->IsLockedKeyhole(); }))
		return nullptr;
	// The squares know also the orbs that were made in this frame.
	Ref<DrawnObject> nearest;
	for (const Ref<Cell> &cell : board.LivingCells) {
		Ref<DrawnObject> thing = cell->Occupant();
		if (!thing || !thing->Get<LootOrb>() || !thing->HasCustomLoot() || thing->IsDying())
			continue;
		if (!nearest || engine::Distance(thing->Position2D(), place) < engine::Distance(nearest->Position2D(), place))
			nearest = thing;
	}
	return nearest ? nearest->Get<LootOrb>() : nullptr;
}
