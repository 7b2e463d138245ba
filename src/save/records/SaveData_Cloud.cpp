/*
 * Stores the cloud state through one field list; the set of files travels as a vector and is
 * rebuilt on loading.
 */
#include "save/records/SaveData_Cloud.h"

#include "save/records/RecordFields.h"

void SaveData_Cloud::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, IsActive);
	std::vector<std::string> files(PendingFiles.begin(), PendingFiles.end());
	f.OldList(1, files);
	if (f.IsLoading())
		PendingFiles = std::set(files.begin(), files.end());
}
RECORD_FROM_FIELDS(SaveData_Cloud)
