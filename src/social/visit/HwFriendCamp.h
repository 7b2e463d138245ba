#pragma once

#include "engine/core/Callback.h"
#include "foundation/values/HwGrid.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class HwUserModel;
class MapData;
struct SaveData_Level;
struct SaveData_OwnedMonsters;

// A friend's camp as it was saved, with the map that this device has for it. The records come from another player, so
// whoever reads them trusts nothing in them.
struct HwFriendCamp {
	HwFriendCamp(std::shared_ptr<SaveData_Level> campSaveData, std::shared_ptr<SaveData_OwnedMonsters> monsterSaveData);

	// Reads the two save files as the cloud copy holds them, both documents or both old records. None after a report.
	static std::shared_ptr<HwFriendCamp> Decode(const std::string &camp, const std::string &dragons);
	// Fetches the camp of the player with that id, and goes there. When the player has gone elsewhere by the time the
	// answer comes, nothing happens, and neither callback is called.
	static void VisitAtGameBackend(const std::string &userId, std::shared_ptr<HwUserModel> user,
								   engine::Callback<> success, engine::Callback<> error);

	std::shared_ptr<const MapData> LoadCampMapData() const;
	bool HasItemOverPremiumLand3() const;
	// None when that land's map can't be read.
	static std::optional<std::vector<HwIndex>> LoadPremiumLand3Indices();

	std::shared_ptr<SaveData_Level> level;
	std::shared_ptr<SaveData_OwnedMonsters> monsters;
	std::shared_ptr<const MapData> map;
};
