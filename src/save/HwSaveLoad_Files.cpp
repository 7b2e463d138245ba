/*
 * Ties each kind of save file to its record type and gives the game one function for each file to
 * save, load or clear. The table FILE_TYPES is the source for the lists of essential and core
 * files and for GetDataType, so a new fixed file needs a row there. Levels have no row, as their
 * file names come from the level's id. The functions below it mostly pick a name and a type and
 * pass on to Save, Load or ClearGameData; LoadMonsters, LoadLevelVersion and LoadCloudData do
 * more.
 */
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Settings.h"
#include "save/records/SaveData_World.h"
#include "sync/HwSyncManagerSQLite.h"

namespace HwSaveLoad {

// It has to stand above coreFiles, whose initializer reads it: globals of one source file are
// built from top to bottom.
const std::set<std::string> excludeFromCloud = {CLOUD_STATE};

namespace {

// Gives every record type a maker with the same signature, so that plain function pointers fit
// into the table.
template <class T>
std::unique_ptr<ISaveFile> Make() {
	return std::make_unique<T>();
}

struct FileType {
	const char *fileId;
	std::unique_ptr<ISaveFile> (*make)();
	// The essential files are those of the table of owners, and are saved together.
	bool isEssential = true;
};
// The order of the rows is also the order of essentialFiles and coreFiles. The first eight rows
// are essential; coreFiles takes twelve of the thirteen, all but CLOUD_STATE.
constexpr FileType FILE_TYPES[] = {
	{MONSTERS, Make<SaveData_OwnedMonsters>},
	{PLAYER, Make<SaveData_PlayerData>},
	{TUTORIAL, Make<SaveData_Tutorial>},
	{OBJECT_STATES, Make<SaveData_ObjectDefState>},
	{METRICS, Make<SaveData_InnerMetrics>},
	{SETTINGS, Make<SaveData_Settings>},
	{EGG_BANK, Make<SaveData_EggBank>},
	{PURCHASE_HISTORY, Make<SaveData_PurchaseHistory>},
	{WORLD_MAP, Make<SaveData_Map_World>, false},
	{HOME_STATS, Make<SaveData_HomeStats>, false},
	{BRING_HOME, Make<SaveData_BringHome>, false},
	{DRAGON_BOOK, Make<SaveData_DragonBook>, false},
	{CLOUD_STATE, Make<SaveData_Cloud>, false},
};

// The lambdas passed in capture nothing, which lets them turn into a plain function pointer.
std::vector<std::string> Those(bool (*areWanted)(const FileType &type)) {
	std::vector<std::string> files;
	for (const FileType &type : FILE_TYPES)
		if (areWanted(type))
			files.push_back(type.fileId);
	return files;
}

} // namespace

const std::vector<std::string> essentialFiles = Those([](const FileType &type) { return type.isEssential; });
const std::vector<std::string> coreFiles =
	Those([](const FileType &type) { return !excludeFromCloud.contains(type.fileId); });

// The fixed names are tried first, then the ending decides: "Forest_stats" gives level statistics,
// and "Forest" gives a level. It never answers null, so an unknown name is taken for a level.
std::unique_ptr<ISaveFile> GetDataType(std::string_view name) {
	for (const FileType &type : FILE_TYPES)
		if (name == type.fileId)
			return type.make();
	return name.ends_with("_stats") ? Make<SaveData_LevelStats>() : Make<SaveData_Level>();
}

std::string GetLevelFileName(std::string_view levelId) {
	return std::string(levelId);
}
std::string GetLevelStatsFileName(std::string_view levelId) {
	return std::string(levelId) + "_stats";
}
// The id is ignored: all camps share one statistics file.
std::string GetCampStatsFileName(std::string_view levelId) {
	return HOME_STATS;
}

// Both branches read the same file, since a level's file is named by its bare id; only the record
// type differs.
int LoadLevelVersion(const std::string &levelId) {
	if (HwSyncManager::IsEnabled) {
		std::shared_ptr<SaveData_Level> level = LoadLevelData(levelId);
		return level ? level->m_mapVersion : -1;
	}
	std::shared_ptr<SaveData_LevelVersion> level = Load<SaveData_LevelVersion>(levelId);
	return level ? level->version : -1;
}

// With the database in use, true also names the file for the cloud. All the save functions below
// pass it except SaveCloudData.
void SavePlayerData(std::shared_ptr<SaveData_PlayerData> data) {
	Save(std::move(data), PLAYER, true);
}
std::shared_ptr<SaveData_PlayerData> LoadPlayerData() {
	return Load<SaveData_PlayerData>(PLAYER);
}
void SaveMonsters(std::shared_ptr<SaveData_OwnedMonsters> data) {
	Save(std::move(data), MONSTERS, true);
}

// Damaged dragons are left out, so a copy of the file stays.
std::shared_ptr<SaveData_OwnedMonsters> LoadMonsters() {
	std::shared_ptr<SaveData_OwnedMonsters> monsters = Load<SaveData_OwnedMonsters>(MONSTERS);
	HwSyncManager *store = HwSyncManager::InUse();
	if (!monsters || !store)
		return monsters;
	// This is a reference into the store, so the Clear below empties the store's own document and
	// not a copy.
	HwSyncObject &stored = store->GetGameState(MONSTERS);
	// With 10 dragons in the document and 8 in the record, two were dropped while reading: a copy
	// is kept and the 8 are returned. Equal counts mean that nothing was lost.
	int left = int(monsters->OwnedMonsters.Count());
	if (left == stored.GetSyncObjectReference(0).GetCount())
		return monsters;
	localManager->KeepCopy(MONSTERS, stored.WriteToJson());
	// Where none is left, the guard of the player's progress would refuse every save from now on.
	if (left == 0)
		stored.Clear();
	// With every dragon dropped this is an empty record, not null, which stands for a file that is
	// absent or can't be read.
	return monsters;
}

void SaveLevelData(std::shared_ptr<SaveData_Level> data, const std::string &levelId) {
	Save(std::move(data), GetLevelFileName(levelId), true);
}
std::shared_ptr<SaveData_Level> LoadLevelData(std::string_view levelId) {
	return Load<SaveData_Level>(GetLevelFileName(levelId));
}
// The level's statistics lie in a file of their own and stay.
void ClearLevelData(const std::string &levelId) {
	ClearGameData(levelId);
}
void SaveLevelStats(std::shared_ptr<SaveData_LevelStats> data, const std::string &levelId) {
	Save(std::move(data), GetLevelStatsFileName(levelId), true);
}
std::shared_ptr<SaveData_LevelStats> LoadLevelStats(std::string_view levelId) {
	return Load<SaveData_LevelStats>(GetLevelStatsFileName(levelId));
}
void SaveHomeStats(const std::string &levelId, std::shared_ptr<SaveData_HomeStats> data) {
	Save(std::move(data), GetCampStatsFileName(levelId), true);
}
std::shared_ptr<SaveData_HomeStats> LoadHomeStats(std::string_view levelId) {
	return Load<SaveData_HomeStats>(GetCampStatsFileName(levelId));
}
void SaveBringHomeData(std::shared_ptr<SaveData_BringHome> data) {
	Save(std::move(data), BRING_HOME, true);
}
std::shared_ptr<SaveData_BringHome> LoadBringHomeData() {
	return Load<SaveData_BringHome>(BRING_HOME);
}
void ClearBringHomeData() {
	ClearGameData(BRING_HOME);
}
void SaveMetrics(std::shared_ptr<SaveData_InnerMetrics> data) {
	Save(std::move(data), METRICS, true);
}
std::shared_ptr<SaveData_InnerMetrics> LoadMetrics() {
	return Load<SaveData_InnerMetrics>(METRICS);
}
void SaveObjectStates(std::shared_ptr<SaveData_ObjectDefState> data) {
	Save(std::move(data), OBJECT_STATES, true);
}
std::shared_ptr<SaveData_ObjectDefState> LoadObjectStates() {
	return Load<SaveData_ObjectDefState>(OBJECT_STATES);
}
void SaveSettings(std::shared_ptr<SaveData_Settings> data) {
	Save(std::move(data), SETTINGS, true);
}
std::shared_ptr<SaveData_Settings> LoadSettings() {
	return Load<SaveData_Settings>(SETTINGS);
}
void SaveTutorial(std::shared_ptr<SaveData_Tutorial> data) {
	Save(std::move(data), TUTORIAL, true);
}
std::shared_ptr<SaveData_Tutorial> LoadTutorial() {
	return Load<SaveData_Tutorial>(TUTORIAL);
}
void ClearTutorialData() {
	ClearGameData(TUTORIAL);
}
void SaveWorldMap(std::shared_ptr<SaveData_Map_World> data) {
	Save(std::move(data), WORLD_MAP, true);
}
std::shared_ptr<SaveData_Map_World> LoadWorldMap() {
	return Load<SaveData_Map_World>(WORLD_MAP);
}
void SaveDragonBook(std::shared_ptr<SaveData_DragonBook> data) {
	Save(std::move(data), DRAGON_BOOK, true);
}
std::shared_ptr<SaveData_DragonBook> LoadDragonBook() {
	return Load<SaveData_DragonBook>(DRAGON_BOOK);
}
// The record is dropped at once, as what counts happens while it is read. The same goes for
// LoadPurchaseHistory.
void LoadEggBank() {
	Load<SaveData_EggBank>(EGG_BANK);
}
void LoadPurchaseHistory() {
	Load<SaveData_PurchaseHistory>(PURCHASE_HISTORY);
}

// With true, Commit would report this file to the watcher as a change to go up, and could add a
// second write of the same file to the batch.
void SaveCloudData(std::shared_ptr<SaveData_Cloud> saveData) {
	Save(std::move(saveData), CLOUD_STATE, false);
}

// It is asked for before the game state is loaded.
std::shared_ptr<SaveData_Cloud> LoadCloudData() {
	// The cast of a null pointer gives null too, so one check covers both no store and a store of
	// another kind.
	auto *store = dynamic_cast<HwSyncManagerSQLite *>(HwSyncManager::InUse());
	if (!store || (!HasGameData(CLOUD_STATE) && !store->LoadFileImmediate(CLOUD_STATE)))
		return nullptr;
	return Load<SaveData_Cloud>(CLOUD_STATE);
}

} // namespace HwSaveLoad
