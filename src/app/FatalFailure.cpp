#include "app/FatalFailure.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "engine/widgets/Label.h"
#include "framework/log/RuntimeLogger.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

void FatalFailure::OnEnable() {
	std::string file = SqliteUtilities::GetPathToDatabaseFile(HwSyncManagerSQLite::DB_NAME);
	bool isFull = engine::Files::IsDiskFull();
	bool isDamaged = !isFull && SqliteUtilities::IsDamaged(HwSyncManagerSQLite::DB_NAME);
	m_anyReason->SetActive(!isFull && !isDamaged);
	m_fullDisk->SetActive(isFull);
	m_damagedFile->SetActive(isDamaged);
	m_path->Object()->SetActive(isDamaged);
	m_path->SetText(file);

	std::string reason = "The reason is in " + RuntimeLogger::GetPathToLog() + ".";
	if (isFull)
		reason = "The disk that holds " + engine::Files::DataFolder() + " is full.";
	else if (isDamaged)
		reason = file + " is damaged. Put a copy in its place, or move it away to begin anew.";
	engine::Log::TellTerminal("Wyrmhold can't go on. " + reason);
}

void FatalFailure::Describe(engine::Description<FatalFailure> &d) {
	d.Field("anyReason", &FatalFailure::m_anyReason);
	d.Field("fullDisk", &FatalFailure::m_fullDisk);
	d.Field("damagedFile", &FatalFailure::m_damagedFile);
	d.Field("path", &FatalFailure::m_path);
}
REGISTER_COMPONENT(FatalFailure)
