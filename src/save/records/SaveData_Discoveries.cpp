/*
 * Gives the records of tips, kinds of objects and breeds one field list apiece, used for loading
 * as well as saving.
 */
#include "save/records/SaveData_Discoveries.h"

#include "save/records/RecordFields.h"

void SaveData_Tutorial::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f(0, m_tipsShownBefore);
}
RECORD_FROM_FIELDS(SaveData_Tutorial)

void SaveData_ObjectDefState::Fields(RecordFields &f) {
	f.Version(Format);
	f.OldList(0, m_discoveredItems);
	f.OldList(1, m_justDiscoveredItems);
	// Came with format 2, so it has to stay behind the older lists.
	f.OldList(2, m_everTappedForTapArrows, 2);
}
RECORD_FROM_FIELDS(SaveData_ObjectDefState)

void SaveData_DragonBook::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, seenBreeds);
	f(1, discoveredBreeds);
}
RECORD_FROM_FIELDS(SaveData_DragonBook)
