// A roll of a loot table becomes an object on the board.
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/assets/PrefabDB.h"

using engine::Def;
using engine::Ref;

namespace {

// Gives none when the board is too full or no free footprint turns up near the originator; the
// roll is used up in either case. The search needs the sizes of both, so the originator must have
// a Definition.
Ref<DrawnObject> DropInCellsNear(Def<MatchObjectDefinition> kind, Ref<DrawnObject> originator, int cellRadius,
								 bool useSwoop) {
	Ref<Board> board = Board::Instance();
	if (board->BoardTooFullFor(kind))
		return nullptr;
	MetaCell place = board->GetEmptyMetaCellNear(
		originator->Position2D(), originator->Definition->WidthInTiles, originator->Definition->HeightInTiles,
		cellRadius < 1, cellRadius, kind->WidthInTiles, kind->HeightInTiles, CellProximitySearchTypeID::PreferCloser,
		CellAdjacencySearchTypeID::AllowAll, false, true);
	if (!place)
		return nullptr;
	return useSwoop ? kind->CreateInMetaCell_SwoopFrom(place, originator->Position2D()) : kind->CreateInMetaCell(place);
}

Ref<DrawnObject> DropOffGridNear(Def<MatchObjectDefinition> kind, Ref<DrawnObject> originator, bool useSwoop) {
	Ref<DrawnObject> object = kind->CreateInstance();
	if (!object)
		return nullptr;
	if (useSwoop) {
		// The swoop gets nothing but the object, so its start has to be set on the object first.
		object->SetRootPosition(originator->Position2D());
		Globals::SwoopDropToFreeMetaCell(object);
	} else {
		object->SetRootPosition(Board::Instance()->GetEmptyWorldPointNear(
			originator->Position2D(), -1, CellProximitySearchTypeID::PreferCloser, false));
	}
	return object;
}

} // namespace

Ref<DrawnObject> LootTable::Drop() {
	std::string name = DropPrefab();
	return name.empty() ? nullptr : DrawnObject::Create(name);
}

Ref<DrawnObject> LootTable::TryDrop_CheckFreeCells(Ref<DrawnObject> droppedFrom) {
	// The roll comes before the check for room, since the room needed depends on the kind that was
	// rolled. On a full board the drop is lost; it isn't rolled again for something smaller.
	Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(DropPrefab());
	return kind && !Board::Instance()->BoardTooFullFor(kind) ? DrawnObject::Create(kind->PrefabName) : nullptr;
}

Ref<DrawnObject> LootTable::TryDropWithinRadius(Ref<DrawnObject> originator, int cellRadius, bool useSwoop) {
	Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(DropPrefab());
	if (!kind)
		return nullptr;
	// The radius holds only for kinds that need cells; off-grid ones are placed without it.
	return kind->RequiresCellPlacement ? DropInCellsNear(kind, originator, cellRadius, useSwoop)
									   : DropOffGridNear(kind, originator, useSwoop);
}
