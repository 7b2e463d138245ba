/*
 * Compares the locked keyholes on the board with a record of the level and reports those whose
 * silhouette the record can't put back in place. DEBUG_DumpKeyholeState walks the cells, and
 * FindFault returns the first fault of each as text, or null. Its tests build on each other: the
 * object must exist, be in the record, and stand on the keyhole's own cell.
 */
#include "level/land/KeyholeCheck.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "level/land/Component_KeyObject.h"
#include "save/records/SaveData_Level.h"

#include <algorithm>

using engine::Ref;

namespace {

// What is wrong with a locked keyhole in the record, or none.
const char *FindFault(Ref<Cell> keyhole, const SaveData_Level &save) {
	Ref<DrawnObject> silhouette = keyhole->KeyObjectSilhoutte ? keyhole->KeyObjectSilhoutte->drawnObject : nullptr;
	if (!silhouette)
		return "A locked keyhole is about to be saved with no object as silhouette.";
	auto saved = std::ranges::find(save.m_drawnObjectsData, silhouette->GUID(),
								   [](const auto &object) { return object->m_guid; });
	if (saved == save.m_drawnObjectsData.end())
		return "A locked keyhole silhouette object is not saved to file.";
	// The position comes from the record and not from the live object, as it is the saved place
	// that is being checked.
	engine::Vec3 at = (*saved)->m_position;
	MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(at.x, at.y, silhouette->Definition->WidthInTiles,
															   silhouette->Definition->HeightInTiles, false);
	if (!place)
		return "A saved locked keyhole silhouette object is not on a cell.";
	if (!place.Anchor())
		return "A saved locked keyhole silhouette object metacell has no cell.";
	if (place.Anchor() != keyhole)
		return "A saved locked keyhole silhouette object cell does not match the referencing keyhole cell.";
	return nullptr;
}

} // namespace

void DEBUG_DumpKeyholeState(const SaveData_Level &save) {
	// A standard exception is recorded and ends the check early, so that it doesn't reach the
	// caller.
	try {
		for (const Ref<Cell> &cell : Board::Instance()->AllCells)
			if (const char *fault = cell->IsLockedKeyhole() ? FindFault(cell, save) : nullptr)
				Globals::RecordException(fault, cell->ToString());
	} catch (const std::exception &failure) {
		Globals::RecordException(failure);
	}
}
