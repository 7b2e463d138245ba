#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <string>

class DrawnObject;
struct SaveData_DrawnObject;

// The switches of saving, deleting all of it, and the rewards that wait for the camp.
namespace SaveLoad {

// Until the loading screen's first frame.
inline bool GameRecompiled_SAVE_DISABLED = true;
inline bool DISABLE_SAVE_FOR_SAVE_DELETION = false;
inline bool SAVE_DISABLED() {
	return GameRecompiled_SAVE_DISABLED || DISABLE_SAVE_FOR_SAVE_DELETION;
}

// Asks first.
void DELETE_ALL_SAVES();
void DELETE_ALL_SAVES_CONFIRMED();
// Everyone who holds something of the player's begins anew.
void SetStartValues();

// A dragon among them belongs to no level.
void ProcessRewardObjectForSave(engine::Ref<DrawnObject> obj);
std::shared_ptr<SaveData_DrawnObject> AddItemToSavedBringHomeRewards(const std::string &prefabName);
void AddItemToSavedBringHomeRewards(std::shared_ptr<SaveData_DrawnObject> reward);

} // namespace SaveLoad
