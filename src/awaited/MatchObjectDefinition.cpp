/*
 * Creates an object of this kind for a board cell and refuses a cell that is already taken. A
 * created object is moved to the cell's centre in either case, but it occupies the cell only when
 * its kind requires placement.
 */
#include "awaited/Awaited.h"
#include "board/grid/MetaCell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "ui/GuiManager.h"

AWAITED engine::Ref<DrawnObject> MatchObjectDefinition::CreateInMetaCell(const MetaCell &target, bool isLevelLoad,
	bool isFromFreshMapData) const {
	if (target.Occupied()) {
		GuiManager::ErrorMessage("Trying to create a prefab (" + Name() + " ) in a cell that is occupied!");
		return nullptr;
	}
	engine::Ref<DrawnObject> object = DrawnObject::Create(PrefabName);
	// Creation can give null, which is passed on; callers can't tell it from the null for an
	// occupied cell.
	if (object) {
		object->SetRootPosition(target.Center);
		if (RequiresCellPlacement)
			object->OccupyMetaCell(target);
	}
	return object;
}
