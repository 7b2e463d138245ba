/*
 * Finds out why the game can't go on, and tells it on the screen and in a sentence. Both ways rest
 * on FindCause, which examines the disk and the files at each call and keeps nothing. The screen
 * does its work whenever it is enabled.
 */
#include "app/FatalFailure.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "engine/widgets/Label.h"
#include "framework/log/RuntimeLogger.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

namespace {

enum class Cause { Unknown, FullDisk, DamagedFile, ProtectedFile };

std::string FileOfProgress() {
	return SqliteUtilities::GetPathToDatabaseFile(HwSyncManagerSQLite::DB_NAME);
}

// The database needs the file and its folder. Gives the one that this program may not write to, or the empty text.
std::string ProtectedPath() {
	// The file comes before its folder, so it is the one named if both are protected. A path that
	// doesn't exist is passed over, as a database that hasn't been made yet is no protected one.
	for (const std::string &path : {FileOfProgress(), engine::Files::DataFolder()})
		if (engine::Files::Exists(path) && !engine::Files::MayWrite(path))
			return path;
	return "";
}

// The first match wins, so the order decides what the player reads: with a full disk and a damaged
// file, only the disk is named.
Cause FindCause() {
	if (engine::Files::IsDiskFull())
		return Cause::FullDisk;
	if (SqliteUtilities::IsDamaged(HwSyncManagerSQLite::DB_NAME))
		return Cause::DamagedFile;
	return ProtectedPath().empty() ? Cause::Unknown : Cause::ProtectedFile;
}

} // namespace

std::string FatalFailure::Reason() {
	switch (FindCause()) {
	case Cause::FullDisk:
		return "The disk that holds " + engine::Files::DataFolder() + " is full.";
	case Cause::DamagedFile:
		return FileOfProgress() + " is damaged. Put a copy in its place, or move it away to begin anew.";
	case Cause::ProtectedFile:
		return ProtectedPath() + " can't be written. Change its permissions.";
	// No cause that the player could mend was found, so the sentence after the switch points to
	// the log.
	case Cause::Unknown:
		break;
	}
	return "The reason is in " + RuntimeLogger::GetPathToLog() + ".";
}

void FatalFailure::OnEnable() {
	// One answer serves all four switches below, so exactly one of the explanations is shown.
	Cause cause = FindCause();
	m_anyReason->SetActive(cause == Cause::Unknown);
	m_fullDisk->SetActive(cause == Cause::FullDisk);
	m_damagedFile->SetActive(cause == Cause::DamagedFile);
	m_protectedFile->SetActive(cause == Cause::ProtectedFile);
	// Only a damaged or a protected file needs its path shown. This reads the switches set just
	// above, so it has to follow them.
	m_path->Object()->SetActive(m_damagedFile->IsActiveSelf() || m_protectedFile->IsActiveSelf());
	m_path->SetText(cause == Cause::ProtectedFile ? ProtectedPath() : FileOfProgress());
	engine::Log::TellTerminal("Wyrmhold can't go on. " + Reason());
}

void FatalFailure::Describe(engine::Description<FatalFailure> &d) {
	d.Field("anyReason", &FatalFailure::m_anyReason);
	d.Field("fullDisk", &FatalFailure::m_fullDisk);
	d.Field("damagedFile", &FatalFailure::m_damagedFile);
	d.Field("protectedFile", &FatalFailure::m_protectedFile);
	d.Field("path", &FatalFailure::m_path);
}
REGISTER_COMPONENT(FatalFailure)
