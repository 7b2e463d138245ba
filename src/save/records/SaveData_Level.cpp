/*
 * Stores a level with its camera and goals, and the statistics that are kept apart from it.
 * SaveData_Level saves through Fields but reads bytes by hand in Read, so the two must keep the
 * same order: map version, points, board, objects, camera, goals, then the later parts. Import
 * goes through Fields again. CurrentLoadedData is shared by the whole program until
 * DisposeLoadedData lets go of it.
 */
#include "save/records/SaveData_Level.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/values/Timer.h"
#include "save/records/RecordFields.h"

std::shared_ptr<SaveData_Level> SaveData_Level::CurrentLoadedData;

void SaveData_Camera::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f(0, m_position);
	f(1, m_orthographicSize);
}
RECORD_FROM_FIELDS(SaveData_Camera)

void SaveData_Goal::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_localID);
	f(1, m_timesDoneSoFar);
	f(2, m_completed);
	f(3, m_everViewed, 2);
}
RECORD_FROM_FIELDS(SaveData_Goal)

void SaveData_Level::DisposeLoadedData() {
	// Gives up only this reference; whoever else holds the pointer keeps the record alive.
	CurrentLoadedData = nullptr;
	Globals::GarbageCollect();
}

int SaveData_Level::ReadOnlyToMapVersion(HwBinaryReader &reader) {
	// The first number is the format, the second the map's version, which came with format 5. A
	// file that begins with 8 and 12 gives 12; one that begins with 3 gives -1.
	return reader.Int32() > 4 ? reader.Int32() : -1;
}

void SaveData_Level::Fields(RecordFields &f) {
	f.Version(Format);
	// Stands first despite its key, so that the map's version can be read without the rest.
	f(8, m_mapVersion);
	f(0, m_currentPoints);
	f(1, m_boardData);
	f.Objects(2, m_drawnObjectsData);
	f(3, m_cameraData);
	f.Keyed(4, m_goals, [](const SaveData_Goal &goal) { return goal.m_localID; });
	f(5, m_playTimeData);
	if (f.Has(m_enemyDirector_exists, 6))
		f(6, m_enemyDirector);
	f(7, m_rewardsSavedToFile);
	f(9, m_levelComplete);
	f(10, m_timeRemaining);
	f(11, m_numTimePurchases);
	f(12, m_assetMapVersion);
	f.IfAny(13, m_victoryChestCollected);
}
RECORD_SAVING_FROM_FIELDS(SaveData_Level)

void SaveData_Level::Import(const HwSyncObject &document) {
	RecordFields fields("SaveData_Level", document);
	Fields(fields);
	// The import still succeeds; the log is the only sign that the objects are missing.
	if (!document.ContainsKey(2))
		engine::Log::Warning("Drawn objects not found in level data import!!");
}

// The later parts came one by one. Where one of them is damaged, the level itself must not be lost.
void SaveData_Level::Read(HwBinaryReader &reader) {
	auto tryRead = [](int format, auto &&read) {
		try {
			read();
			return true;
		} catch (const std::exception &failure) {
			Globals::ReportError(
				failure,
				engine::Format("Failed to load Format {0} data for current level. Using default values.", format));
			return false;
		}
	};
	int version = reader.Int32();
	if (version >= 5)
		m_mapVersion = reader.Int32();
	if (version >= 1) {
		m_currentPoints = reader.Int32();
		m_boardData.emplace().Read(reader);
		m_drawnObjectsData.clear();
		// A count of 0 or less reads nothing. Errors in this part go to the caller, unlike those
		// in the later parts.
		for (int left = reader.Int32(); left > 0; left--)
			m_drawnObjectsData.emplace_back(std::make_shared<SaveData_DrawnObject>())->Read(reader);
	}
	if (version >= 2)
		m_cameraData.emplace().Read(reader);
	// Sets what older bytes don't hold. A format 2 file returns just below, with no goals, a new
	// timer and -1 as the time left.
	m_goals.clear();
	m_playTimeData = Timer().GetSaveDataObject();
	m_timeRemaining = -1;
	if (version < 3)
		return;
	ReadGoals(reader);
	if (version < 4)
		return;

	bool isWhole = tryRead(4, [&] {
		// Kept aside until the whole part has been read, so that after a failure m_playTimeData is
		// still the new timer from above.
		SaveData_Timer playTime;
		playTime.Read(reader);
		m_enemyDirector_exists = reader.Bool();
		if (m_enemyDirector_exists)
			m_enemyDirector.emplace().Read(reader);
		m_rewardsSavedToFile = reader.Bool();
		m_playTimeData = playTime;
	});
	// The flag must not be true while there is no director behind it.
	if (!isWhole && !m_enemyDirector)
		m_enemyDirector_exists = false;
	if (version < 6)
		return;
	tryRead(6, [&] { m_levelComplete = reader.Bool(); });
	if (version < 7)
		return;
	// Format 6 ends before this and keeps the -1 from above.
	m_timeRemaining = reader.Float();
	m_numTimePurchases = reader.Int32();
	if (version >= 8)
		m_assetMapVersion = reader.Text();
	if (version >= 9)
		m_victoryChestCollected = reader.Bool();
}

void SaveData_Level::ReadGoals(HwBinaryReader &reader) {
	int count = reader.Int32();
	for (int i = 0; i < count; i++) {
		try {
			SaveData_Goal goal;
			goal.Read(reader);
			// Comes after the read, so a goal that breaks off is not kept. If the second of 3
			// goals fails, the list holds one and the report says 3 and 1.
			m_goals.push_back(goal);
		} catch (const std::exception &failure) {
			Globals::ReportError(
				failure, engine::Format("Error loading goals for this level. Expected {0} goals, but only found {1}.\n"
										"Will let the rest of the goals reset to default data.",
										count, i));
			return;
		}
	}
}

bool SyncData_Level::HasData(const HwSyncObject &document) {
	// Key 2 is where SaveData_Level::Fields puts the objects; the two must change together.
	return !document.GetSyncObjectReference(2).IsEmpty();
}

// It only peeks into a level's file, and is never written.
void SaveData_LevelVersion::Write(HwBinaryWriter &writer) const {}
void SaveData_LevelVersion::Read(HwBinaryReader &reader) {
	// Follows the same rule as ReadOnlyToMapVersion, but an older file leaves version as it was,
	// which is 0 in a new record.
	if (reader.Int32() > 4)
		version = reader.Int32();
}
HwSyncObject SaveData_LevelVersion::Export() const {
	HwSyncObject document;
	document.SetValue(0, version);
	return document;
}
void SaveData_LevelVersion::Import(const HwSyncObject &document) {
	version = document.GetInt(0);
}

void SaveData_LevelStats::Fields(RecordFields &f) {
	// What bytes without the count of exits stand for.
	if (!f.IsDocument() && f.IsLoading())
		m_timesExitedWithoutEnd = 1;
	f.Version(Format);
	f(0, m_timesWon);
	f(1, m_timesLost);
	f(2, m_maxStarsAchieved);
	f(3, m_highScore);
	f(4, m_bestTime);
	if (f.StoredVersion() >= 1) {
		// Old bytes have a list and a number here that nothing uses now. They are passed over in
		// this place so that the next field starts where it should.
		f.RetiredList(2);
		f.Retired<int>(2);
	}
	f(5, m_timesWonSinceLastReward, 2);
	f(6, m_numProgressRewardsCollected, 2);
	f(7, m_timesExitedWithoutEnd, 4);
}
RECORD_FROM_FIELDS(SaveData_LevelStats)

void SaveData_HomeStats::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_dragonPower);
	f(1, m_unhealedLand);
	f(2, m_healedLand);
	f(3, m_fogTilesLeft);
	f(4, m_runningScore);
	f(5, m_bestDragon1);
	f(6, m_bestDragon2);
	f(7, m_bestDragon3);
	f(8, m_starsEarned);
	// This field and the next came with format 2; without them the defaults from the declaration
	// stand.
	f(9, m_homeSleepDiscount, 2);
	f(10, m_bestHomeId, 2);
}
RECORD_FROM_FIELDS(SaveData_HomeStats)
