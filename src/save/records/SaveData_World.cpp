/*
 * Stores the map's view and last level under keys 0 and 1.
 */
#include "save/records/SaveData_World.h"

#include "save/records/RecordFields.h"

void SaveData_Map_World::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_cameraData);
	f.TextOrNull(1, m_mostRecentLevelID);
}
RECORD_FROM_FIELDS(SaveData_Map_World)
