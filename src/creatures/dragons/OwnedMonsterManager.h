#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <string_view>
#include <vector>

class Monster;
enum class MonsterTypeID;
struct SaveData_DrawnObject;
struct SaveData_OwnedMonsters;

// The dragons that belong to the player, which are all that have ever been in the camp. They are saved apart from all
// levels, each with the level that it is in now, so that a portal can call one away and the level's end send it back.
namespace OwnedMonsterManager {

inline constexpr float k_unSummonTime = 5;
inline constexpr const char *SaveFileName = "_ownedMonsters.txt";
inline constexpr const char *TempSaveFileName = "_ownedMonsters_TEMP.txt";
inline constexpr const char *BackupSaveFileName = "_ownedMonsters_BACKUP.txt";

void Init(std::shared_ptr<SaveData_OwnedMonsters> data);
// Lets go of the record. There is none until the next Init.
void Forget();
bool IsLoaded();
std::shared_ptr<SaveData_OwnedMonsters> GetSaveData();
int GetOwnedMonstersCount();
std::vector<std::shared_ptr<SaveData_DrawnObject>> GetMonstersWithCurrentLevel(std::string_view currentLevelID);

// A dragon is saved either here or with its level.
bool MonsterBelongsInOwnedList(engine::Ref<Monster> monster);
bool ShouldSaveMonsterToNormalLevelFile(engine::Ref<Monster> monster);
void TryAddMonster(engine::Ref<Monster> monster);
void TryRemoveMonster(engine::Ref<Monster> monster);
// Writes the dragon's entry anew, or removes it when it doesn't belong here. The file is not saved by this.
void UpdateMonsterData(engine::Ref<Monster> monster);
void UpdateAllOwnedMonsterDataFromCurrentLevel();

// The record of a dragon of that type, drawn from those in the camp. It is none when no such dragon is there.
std::shared_ptr<SaveData_DrawnObject> GetMonsterOfTypeFromHomeArea(MonsterTypeID type,
																   bool allowMonstersThatAreCarryingSomething);
bool IsMonsterAtIndexOfTypeAndAtHome(int index, MonsterTypeID type, const SaveData_DrawnObject &objData);
// Sends a guest back to the camp, and saves that at once.
void UnSummon(engine::Ref<Monster> monster);
// Calls home those that are away in a level which has no save any more.
void RecallStrandedMonsters();

} // namespace OwnedMonsterManager
