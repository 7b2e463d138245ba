// New objects of a kind, in their place on the board.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "ui/motion/ObjectAnim.h"

using engine::Ref;

// The template is checked first, so that a kind without one is reported under its own name.
Ref<DrawnObject> MatchObjectDefinition::CreateInstance() const {
	if (Prefab())
		return DrawnObject::Create(PrefabName);
	Globals::ReportError("Trying to instantiate an object definition [" + Name() + "] with a null prefab");
	return nullptr;
}

Ref<DrawnObject> MatchObjectDefinition::CreateInMetaCell(const MetaCell &target, bool isLevelLoad,
														 bool isFromFreshMapData) const {
	// A taken footprint is refused and its occupant stays. The anchor may have no occupant to name
	// even then, so the report has a word for that case.
	if (target.Occupied()) {
		Ref<DrawnObject> occupant = target.Anchor()->Occupant();
		Globals::ReportError("Trying to create a prefab (" + Name() + " ) in a cell at (" + engine::ToText(target.X()) +
							 ", " + engine::ToText(target.Y()) + ") that is occupied by " +
							 (occupant ? occupant->Name() : "something") + "!");
		return nullptr;
	}
	Ref<DrawnObject> object = DrawnObject::Create(PrefabName);
	if (!object)
		return nullptr;
	object->CreatedDuringFreshMapLoad = isFromFreshMapData;
	// The object stands at the centre of the footprint before it takes the cells. Off-grid objects
	// get the position alone.
	object->SetRootPosition(target.Center);
	if (object->RequiresCellPlacement())
		object->OccupyMetaCell(target);
	// A large board would be all motion.
	if (!isLevelLoad || Board::Instance()->PlayObjectAppearAnimsOnLoad())
		ObjectAnim::PlayNewObjectAppear(object);
	return object;
}

Ref<DrawnObject> MatchObjectDefinition::CreateInMetaCell_SwoopFrom(const MetaCell &target, bool isLevelLoad,
																   engine::Vec2 originatorPosition) const {
	// The swoop starts only after creation has succeeded, so an object that needs cells has
	// already taken them when its flight begins.
	Ref<DrawnObject> object = CreateInMetaCell(target, isLevelLoad, false);
	if (object)
		Globals::SwoopDropToMetaCell(object, target, originatorPosition);
	return object;
}
