/*
 * Describes the slots for chests from won levels and the functions that work on them. The slots
 * lie in one shared array, chestsInventory, whose size never changes: a slot is emptied or
 * overwritten, not removed. UpdatedChests tells listeners of a change, and OnLoad and OnSave carry
 * the slots between the array and the player's save.
 */
#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "engine/time/DateTime.h"

#include <array>
#include <string>

struct SaveData_PlayerData;
struct SaveData_VictoryChest;

enum class VictoryChestState { Empty, Locked, Unlocking, Ready };
ENUM_NAMES(VictoryChestState, Empty, Locked, Unlocking, Ready)

// A slot for a chest from a won level. It opens only after its time.
struct VictoryChestVO {
	// Marks a free slot. IsNotEmpty compares the name with it, so no real chest may bear this
	// name.
	static constexpr const char *k_Empty = "Empty";

	VictoryChestVO();
	VictoryChestVO(std::string chestPrefabName, engine::DateTime timeUnlockStarted, bool hasStartedUnlocking)
		: m_chestPrefabName(std::move(chestPrefabName)), m_timeUnlockStarted(timeUnlockStarted),
		  m_hasStartedUnlocking(hasStartedUnlocking) {}

	bool IsNotEmpty() const { return m_chestPrefabName != k_Empty; }
	bool IsUnlocking() const { return IsNotEmpty() && m_hasStartedUnlocking; }
	VictoryChestState GetState() const;
	engine::TimeSpan TimeToUnlockFromDefinition() const;
	engine::TimeSpan TimeSinceUnlockStarted() const;
	bool IsReady() const { return TimeSinceUnlockStarted() >= TimeToUnlockFromDefinition(); }
	int TimeToUnlockInSeconds() const;
	std::string GetFormattedTimeRemaining() const;
	float GetRemainingTimePercentage() const;
	void StartUnlocking();
	void SetEmpty();
	SaveData_VictoryChest ToSaveData() const;

	std::string m_chestPrefabName = k_Empty;
	// In UTC.
	engine::DateTime m_timeUnlockStarted;
	// A new chest gets the current time but false here, so m_timeUnlockStarted alone doesn't say
	// that unlocking has begun.
	bool m_hasStartedUnlocking = false;
};

namespace VictoryChestManager {

// Healed land must exceed a threshold to reach the next tier.
inline constexpr std::array<int, 2> CHEST_THRESHOLDS = {199, 374};
inline constexpr int chestCount = 3;
extern std::array<VictoryChestVO, chestCount> chestsInventory;
extern engine::Event<> UpdatedChests;

inline bool FeatureIsActive() {
	return true;
}
int GetCurrentTierIndex();
bool IsThereFreeSpace();
int NumberOfOccupiedSlots();
void AddNewChestToInventory(const std::string &chestPrefabName);
bool IsUnlockingInProgress();
void StartUnlocking(int chestIndex);
void CollectChest(int chestIndex, bool isSkipped);
// In whole hours, those of the days included.
std::string FormatHours(engine::TimeSpan timeSpan);
void DeleteChestsInventory();
void OnLoad(const SaveData_PlayerData &data);
// Appends a record for each slot, empty ones too, so the list in data has to be empty beforehand.
void OnSave(SaveData_PlayerData &data);

} // namespace VictoryChestManager
