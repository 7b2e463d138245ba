/*
 * Records which versions of the app have run on this device, and moves stored data along when the
 * version changes. Track is the entry: it loads the history, compares the last version with the
 * running one, appends a record through AddRecord and then lets runMigrator look up the step
 * between the two. The context, the persistency service and the user service must be there before
 * it, and HwApp must already know its version.
 */
#include "framework/HwAppVersionTracker.h"

#include "engine/core/ComponentType.h"
#include "engine/text/Format.h"
#include "foundation/text/HwJson.h"
#include "framework/Context.h"
#include "framework/HwApp.h"
#include "framework/HwLogger.h"
#include "framework/HwUtils.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"

#include <algorithm>
#include <map>

using engine::Format;

// These names are the stored format. Renaming one cuts the tie to histories that were saved under
// the old name.
void VersionChangeRecord::Members(JsonMembers &json) {
	json("index", Index);
	json("action", Action);
	json("timestamp", Timestamp);
	json("fromVersion", FromVersion);
	json("fromBuildNumber", FromBuildNumber);
	json("toVersion", ToVersion);
	json("toBuildNumber", ToBuildNumber);
}

std::string VersionChangeRecord::ToLogString() const {
	return HwJson::Serialize(*this);
}

void VersionTrackData::Members(JsonMembers &json) {
	json("versionChangeHistory", VersionChangeHistory);
	json("lastTrackedVersion", LastTrackedVersion);
	json("lastTrackedBuildNumber", LastTrackedBuildNumber);
	json("currentIndex", CurrentIndex);
}

std::string VersionTrackData::ToLogString() const {
	return HwJson::Serialize(*this);
}

std::string AbstractVersionChangeMigrator::MigratorKey() const {
	return HwAppVersionTracker::getMigratorKey(m_from, m_to);
}

namespace HwAppVersionTracker {

namespace {

using enum VersionChangeRecord::EnumAction;

// A null pointer until Init has run.
IPersistencyService *persistencyService = nullptr;
// Migrators by the key that getMigratorKey builds from their two versions.
std::map<std::string, std::shared_ptr<IVersionChangeMigrator>> migratorMap;

LogWriter Logger() {
	return HwLogger::GetLogWriter("HwAppVersionTracker");
}

// Adds the step from the current record to the running app, and stores the history.
VersionChangeRecord AddRecord(VersionChangeRecord::EnumAction action) {
	std::vector<VersionChangeRecord> &history = TrackData.VersionChangeHistory;
	// The new step starts where the current record ended. If record 2 led to "1.1" and the app is
	// now "1.2", record 3 goes from "1.1" to "1.2". With no current record it starts from the
	// EMPTY constants.
	auto current = std::ranges::find(history, TrackData.CurrentIndex, &VersionChangeRecord::Index);
	bool hasCurrent = current != history.end();
	VersionChangeRecord record = {.Index = TrackData.CurrentIndex + 1,
								  .Action = action,
								  .Timestamp = std::to_string(TimeUtils::GetEpochTimestamp()),
								  .FromVersion = hasCurrent ? current->ToVersion : EMPTY_VERSION,
								  .FromBuildNumber = hasCurrent ? current->ToBuildNumber : EMPTY_BUILD_NUMBER,
								  .ToVersion = HwApp::AppVersion(),
								  .ToBuildNumber = HwApp::AppBuildNumber()};
	// This may move the list in memory and leave `current` dangling, so the record has to be
	// complete before it.
	history.push_back(record);
	TrackData.CurrentIndex = record.Index;
	TrackData.LastTrackedVersion = record.ToVersion;
	TrackData.LastTrackedBuildNumber = record.ToBuildNumber;
	// Writes the whole history anew under one key, from which Track reads it at the next start.
	persistencyService->SetString(PERSISTENCY__CORE_APP_VERSION_TRACK_DATA, HwJson::Serialize(TrackData), true);
	Logger().Info("Version change tracked: " + record.ToLogString());
	return record;
}

} // namespace

void Init() {
	if (persistencyService)
		return;
	persistencyService = ServiceLocator::Instance().GetService<IPersistencyService>();
	std::any listed = Context::GetInstance().GetData(CoreAppConsts::Context::NAME,
													 CoreAppConsts::Context::KEY__VERSION_CHANGE_MIGRATOR_MAP);
	// Gives null unless the list was put as exactly the Migrators type, and then no migrator is
	// known. Of two migrators for the same pair of versions, the later one wins.
	if (const Migrators *migrators = std::any_cast<Migrators>(&listed))
		for (const auto &migrator : *migrators)
			if (migrator)
				migratorMap[migrator->MigratorKey()] = migrator;
}

void Track() {
	Init();
	std::string stored = persistencyService->GetString(PERSISTENCY__CORE_APP_VERSION_TRACK_DATA);
	std::optional<VersionTrackData> history =
		stored.empty() ? std::nullopt : HwJson::Deserialize<VersionTrackData>(stored);
	// Tells a text that can't be read from one that was never stored. Both begin a new history,
	// but only the second may lead to a migration.
	bool isDamaged = !stored.empty() && !history;
	TrackData = history.value_or(VersionTrackData());
	if (isDamaged) {
		Logger().Critical("The tracking data is damaged, creating a new one.");
	} else if (!history) {
		// Only the version is compared. A new build number under the same version adds no record.
		Logger().Info("No tracking data found, creating a new one.");
	} else if (TrackData.LastTrackedVersion == HwApp::AppVersion()) {
		Logger().Info("Version change is not detected, skipping tracking action [lastTracked:" +
					  getVersionStr(TrackData.LastTrackedVersion, TrackData.LastTrackedBuildNumber) +
					  "| current:" + getVersionStr(HwApp::AppVersion(), HwApp::AppBuildNumber()) + "]");
		return;
	}
	// No history alone doesn't prove an install, because the player may come from a version that
	// didn't track yet. The user service decides, and otherwise the step counts as an update.
	bool isInstall = !history && ServiceLocator::Instance().GetService<IUserService>()->IsFirstInstall();
	// The record is stored before the migrator runs, so the next start finds the version unchanged
	// and doesn't run that step again.
	VersionChangeRecord record = AddRecord(isInstall ? INSTALL : UPDATE);
	// Without its history nobody knows which version the stored things are of.
	if (!isInstall && !isDamaged)
		runMigrator(record.FromVersion, record.ToVersion);
}

// Only a migrator for exactly this pair is found; steps are not chained. With migrators for "1.0"
// to "1.1" and "1.1" to "1.2", a jump from "1.0" to "1.2" runs neither.
bool runMigrator(const std::string &i_fromVersion, const std::string &i_toVersion) {
	if (i_fromVersion.empty() || i_toVersion.empty())
		return false;
	std::string versions = Format("migrator from \"{0}\" to \"{1}", i_fromVersion, i_toVersion);
	std::string key = getMigratorKey(i_fromVersion, i_toVersion);
	Logger().Info("Trying to run " + versions);
	auto found = migratorMap.find(key);
	if (found == migratorMap.end()) {
		Logger().Info("Cannot find " + versions + ", so skipping it.");
		return false;
	}

	IVersionChangeMigrator &migrator = *found->second;
	// Through a reference, typeid names the object's actual class, so the log shows which migrator
	// ran.
	std::string name = engine::detail::TypeName(typeid(migrator));
	// Gives false when the step has thrown.
	auto run = [&](const char *step, const char *stepInFailure, auto operation) {
		Logger().Info(Format("Running {0} operation for {1}\" [{2}]", step, versions, name));
		try {
			operation();
			return true;
		} catch (const std::exception &failure) {
			Logger().Critical(
				Format("An exception occured during migrator {0} execution with key \"{1}\"!!! [{2}]\n\tException: {3}",
					   stepInFailure, key, name, failure.what()));
			return false;
		}
	};
	bool isMigrated = false;
	run("BACKUP", "backup", [&] { migrator.Backup(); });
	// Rollback follows only when Migrate throws. If it returns false, nothing is rolled back and
	// that false is the result. After a throw the assignment hasn't happened, so isMigrated is
	// still false.
	if (!run("MIGRATE", "MIGRATE", [&] { isMigrated = migrator.Migrate(); }))
		run("ROLLBACK", "ROLLBACK", [&] { migrator.Rollback(); });
	Logger().Info(Format("Execution completed for {0}\" [{1}]", versions, name));
	// Comes last on both paths, since Rollback may still need what Destroy gives up.
	run("DESTROY", "DESTROY", [&] { migrator.Destroy(); });
	return isMigrated;
}

std::string getVersionStr(const std::string &i_versionNumber, int i_buildNumber) {
	return i_versionNumber + "(" + std::to_string(i_buildNumber) + ")";
}

// Versions "1.0" and "1.1" give "1.0_1.1". Registration and lookup both build their keys here, so
// the form can change only for both at once.
std::string getMigratorKey(const std::string &i_fromVersion, const std::string &i_toVersion) {
	return i_fromVersion + "_" + i_toVersion;
}

} // namespace HwAppVersionTracker
