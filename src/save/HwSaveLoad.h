#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class HwCloudSaveManager;
class HwLocalSaveManager;
class HwSyncObject;
class ISaveFile;
class Level;
struct SaveData_BringHome;
struct SaveData_Cloud;
struct SaveData_DragonBook;
struct SaveData_HomeStats;
struct SaveData_InnerMetrics;
struct SaveData_Level;
struct SaveData_LevelStats;
struct SaveData_Map_World;
struct SaveData_ObjectDefState;
struct SaveData_OwnedMonsters;
struct SaveData_PlayerData;
struct SaveData_Settings;
struct SaveData_Tutorial;

// The one door through which the game saves and loads. Behind it lies the database, or, when that is off, one file for
// each record.
namespace HwSaveLoad {

inline constexpr const char *PLAYER = "_playerData";
inline constexpr const char *MONSTERS = "_ownedMonsters";
inline constexpr const char *TUTORIAL = "Tutorial";
inline constexpr const char *OBJECT_STATES = "_ObjectDefState";
inline constexpr const char *METRICS = "_InnerMetrics";
inline constexpr const char *SETTINGS = "_Settings";
inline constexpr const char *EGG_BANK = "EggBank";
inline constexpr const char *PURCHASE_HISTORY = "PurchaseHistory";
inline constexpr const char *WORLD_MAP = "_WorldMap";
inline constexpr const char *HOME_STATS = "_homeStats";
inline constexpr const char *BRING_HOME = "_BringHome";
inline constexpr const char *DRAGON_BOOK = "DragonBook";
inline constexpr const char *CLOUD_STATE = "CloudState";

extern const std::set<std::string> excludeFromCloud;
extern const std::vector<std::string> essentialFiles;
extern const std::vector<std::string> coreFiles;
extern std::shared_ptr<HwLocalSaveManager> localManager;
extern std::shared_ptr<HwCloudSaveManager> cloudManager;

// Files by their ids, in order. A null record is left out of the save.
using SaveObjects = std::vector<std::pair<std::string, std::shared_ptr<const ISaveFile>>>;

bool Save(const SaveObjects &saveObjs, bool triggerCloud);
bool Save(std::shared_ptr<const ISaveFile> data, const std::string &fileId, bool triggerCloud);
// Fills the record from its file. False when there is no such file, or when it can't be read.
bool LoadInto(ISaveFile &record, std::string_view fileId);
template <class T>
std::shared_ptr<T> Load(std::string_view fileId) {
	auto record = std::make_shared<T>();
	return LoadInto(*record, fileId) ? record : nullptr;
}
bool HasGameData(std::string_view levelId);
void ClearGameData(const std::string &fileId);

SaveObjects GetEssentialSaveObjects();
void SaveEssentials();
// Does so three frames later.
void WaitAndSaveEssentials();
void SaveLevel(engine::Ref<Level> level);
void SaveCamp(engine::Ref<Level> camp);
void AutoSaveLevel();

std::string GetLevelFileName(std::string_view levelId);
std::string GetLevelStatsFileName(std::string_view levelId);
std::string GetCampStatsFileName(std::string_view levelId);
// The version of the map that the level's save was made on; -1 without a save.
int LoadLevelVersion(const std::string &levelId);
void ForceDeleteCorruptedFile(const std::string &levelID);

// Each of these saves, loads or clears the one file that it names. LoadEggBank and LoadPurchaseHistory put what
// they read into its owner.
void SavePlayerData(std::shared_ptr<SaveData_PlayerData> data);
std::shared_ptr<SaveData_PlayerData> LoadPlayerData();
void SaveMonsters(std::shared_ptr<SaveData_OwnedMonsters> data);
std::shared_ptr<SaveData_OwnedMonsters> LoadMonsters();
void SaveLevelData(std::shared_ptr<SaveData_Level> data, const std::string &levelId);
std::shared_ptr<SaveData_Level> LoadLevelData(std::string_view levelId);
void ClearLevelData(const std::string &levelId);
void SaveLevelStats(std::shared_ptr<SaveData_LevelStats> data, const std::string &levelId);
std::shared_ptr<SaveData_LevelStats> LoadLevelStats(std::string_view levelId);
void SaveHomeStats(const std::string &levelId, std::shared_ptr<SaveData_HomeStats> data);
std::shared_ptr<SaveData_HomeStats> LoadHomeStats(std::string_view levelId);
void SaveBringHomeData(std::shared_ptr<SaveData_BringHome> data);
std::shared_ptr<SaveData_BringHome> LoadBringHomeData();
void ClearBringHomeData();
void SaveMetrics(std::shared_ptr<SaveData_InnerMetrics> data);
std::shared_ptr<SaveData_InnerMetrics> LoadMetrics();
void SaveObjectStates(std::shared_ptr<SaveData_ObjectDefState> data);
std::shared_ptr<SaveData_ObjectDefState> LoadObjectStates();
void SaveSettings(std::shared_ptr<SaveData_Settings> data);
std::shared_ptr<SaveData_Settings> LoadSettings();
void SaveTutorial(std::shared_ptr<SaveData_Tutorial> data);
std::shared_ptr<SaveData_Tutorial> LoadTutorial();
void ClearTutorialData();
void SaveWorldMap(std::shared_ptr<SaveData_Map_World> data);
std::shared_ptr<SaveData_Map_World> LoadWorldMap();
void SaveDragonBook(std::shared_ptr<SaveData_DragonBook> data);
std::shared_ptr<SaveData_DragonBook> LoadDragonBook();
void LoadEggBank();
void LoadPurchaseHistory();
void SaveCloudData(std::shared_ptr<SaveData_Cloud> saveData);
std::shared_ptr<SaveData_Cloud> LoadCloudData();

// The cloud copy
void CloudSave(const std::vector<std::string> &filenames, engine::Callback<bool> callback = nullptr);
void CloudSavePending(engine::Callback<bool> callback = nullptr);
void CloudSaveAll(engine::Callback<bool> callback = nullptr);

// Old saves, taken over once
bool IsMigrated();
bool HasDbFile();
int GetBinaryFileCount();
void MigrateAllSaveFilesToSyncManager(engine::Callback<bool> callback);
using FileBytes = std::map<std::string, std::string>;
using FileDocuments = std::vector<std::pair<std::string, HwSyncObject>>;
void MigrateSaveDataToSyncManager(const FileBytes &saveData, engine::Callback<bool> callback);
FileDocuments DeserializeSaveDataIntoSyncObjects(const FileBytes &saveData);
void SaveAllSyncObjects(FileDocuments syncData, engine::Callback<bool> callback);
bool ReplaceLocalBinarySaveFilesWithCloudData(std::string_view cloudJson);
// Makes an empty record of the type that the file holds.
std::unique_ptr<ISaveFile> GetDataType(std::string_view name);

// The text of one file in the cloud: its JSON, packed.
std::optional<std::string> Compress(std::string_view str);
std::optional<std::string> Decompress(std::string_view gzip);
bool IsGZipped(std::string_view data);

std::optional<std::string> Serialize(const ISaveFile &obj);
bool DeserializeInto(ISaveFile &obj, std::string_view bytes);
template <class T>
std::shared_ptr<T> Deserialize(std::string_view bytes) {
	auto record = std::make_shared<T>();
	return DeserializeInto(*record, bytes) ? record : nullptr;
}

} // namespace HwSaveLoad
