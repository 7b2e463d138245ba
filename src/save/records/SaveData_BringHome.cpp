/*
 * Passes the list of waiting objects through one versioned field list.
 */
#include "save/records/SaveData_BringHome.h"

#include "save/records/RecordFields.h"

void SaveData_BringHome::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f.Objects(0, m_drawnObjectsData);
}
RECORD_FROM_FIELDS(SaveData_BringHome)
