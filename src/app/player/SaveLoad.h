#pragma once

#include "engine/core/Ref.h"
#include "save/SaveSwitches.h"

#include <memory>
#include <string>
#include <vector>

class DrawnObject;
struct SaveData_DrawnObject;

// Deleting all saves, and the rewards that wait for the camp.
namespace SaveLoad {

// Asks the player first.
void DELETE_ALL_SAVES();
void DELETE_ALL_SAVES_CONFIRMED();
// Everyone who holds something of the player's begins anew.
void SetStartValues();

// Prepares a new object for waiting in the save. A dragon then belongs to no level.
void ProcessRewardObjectForSave(engine::Ref<DrawnObject> obj);
std::shared_ptr<SaveData_DrawnObject> AddItemToSavedBringHomeRewards(const std::string &prefabName);
void AddItemToSavedBringHomeRewards(std::shared_ptr<SaveData_DrawnObject> reward);
// Each call reads and stores all that wait, so many rewards are added by one. The map's chest counts them at once.
void AddItemsToSavedBringHomeRewards(const std::vector<std::string> &prefabNames);
void AddItemsToSavedBringHomeRewards(std::vector<std::shared_ptr<SaveData_DrawnObject>> rewards);
// How many of the stored rewards, from the first one on, lie on the board of the home area that is being played.
inline size_t RewardsTakenHome = 0;
// Takes those out of the file. That belongs into the write that stores the board, or they come twice or not at all.
void ForgetRewardsTakenHome();
// Tells the map's button how many rewards are stored, if any are.
void CountWaitingRewards();

} // namespace SaveLoad
