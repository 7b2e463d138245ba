#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <string_view>
#include <vector>

class Monster;
enum class MonsterTypeID;
struct SaveData_DrawnObject;
struct SaveData_OwnedMonsters;

// The dragons that belong to the player, wherever they are. They are saved apart from all levels.
namespace OwnedMonsterManager {

inline constexpr float k_unSummonTime = 5;
inline constexpr const char *k_file = "_ownedMonsters";

void Init(std::shared_ptr<SaveData_OwnedMonsters> data);
// Until the next Init.
void Forget();
std::shared_ptr<SaveData_OwnedMonsters> GetSaveData();
void TryAddMonster(engine::Ref<Monster> monster);
void TryRemoveMonster(engine::Ref<Monster> monster);
void UpdateMonsterData(engine::Ref<Monster> monster);
void UpdateAllOwnedMonsterDataFromCurrentLevel();
std::vector<std::shared_ptr<SaveData_DrawnObject>> GetMonstersWithCurrentLevel(std::string_view currentLevelID);
// The record of one by chance, or none.
std::shared_ptr<SaveData_DrawnObject> GetMonsterOfTypeFromHomeArea(MonsterTypeID type,
																   bool allowMonstersThatAreCarryingSomething);
bool MonsterBelongsInOwnedList(engine::Ref<Monster> monster);
bool ShouldSaveMonsterToNormalLevelFile(engine::Ref<Monster> monster);
void UnSummon(engine::Ref<Monster> monster);
int GetOwnedMonstersCount();

} // namespace OwnedMonsterManager
