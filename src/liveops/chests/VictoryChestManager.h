#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "engine/text/EnumNames.h"
#include "engine/time/DateTime.h"

#include <array>
#include <string>

class MatchObjectDefinition;
struct SaveData_PlayerData;
struct SaveData_VictoryChest;

enum class VictoryChestState { Empty, Locked, Unlocking, Ready };
ENUM_NAMES(VictoryChestState, Empty, Locked, Unlocking, Ready)

// A slot for a chest from a won level. It opens only after its time.
struct VictoryChestVO {
	static constexpr const char *k_Empty = "Empty";

	VictoryChestVO();
	VictoryChestVO(std::string chestPrefabName, engine::DateTime timeUnlockStarted, bool hasStartedUnlocking)
		: m_chestPrefabName(std::move(chestPrefabName)), m_timeUnlockStarted(timeUnlockStarted),
		  m_hasStartedUnlocking(hasStartedUnlocking) {}

	bool IsNotEmpty() const { return m_chestPrefabName != k_Empty; }
	bool IsUnlocking() const { return IsNotEmpty() && m_hasStartedUnlocking; }
	VictoryChestState GetState() const;
	// None for an empty slot.
	engine::Def<MatchObjectDefinition> Kind() const;
	engine::TimeSpan TimeToUnlockFromDefinition() const;
	engine::TimeSpan TimeSinceUnlockStarted() const;
	bool IsReady() const { return TimeSinceUnlockStarted() >= TimeToUnlockFromDefinition(); }
	int TimeToUnlockInSeconds() const;
	std::string GetFormattedTimeRemaining() const;
	// The share of the time that has passed: 0 at the start, 1 when the chest is ready.
	float GetRemainingTimePercentage() const;
	// Saves the player's data.
	void StartUnlocking();
	void SetEmpty();
	SaveData_VictoryChest ToSaveData() const;

	std::string m_chestPrefabName = k_Empty;
	// In UTC.
	engine::DateTime m_timeUnlockStarted;
	bool m_hasStartedUnlocking = false;
};

// The three slots in which chests from won levels wait. One of them unlocks at a time, by the clock of the device.
namespace VictoryChestManager {

inline constexpr std::array<int, 2> CHEST_THRESHOLDS = {199, 374};
inline constexpr int chestCount = 3;
extern std::array<VictoryChestVO, chestCount> chestsInventory;
extern engine::Event<> UpdatedChests;

// Every player of this edition has victory chests.
inline bool FeatureIsActive() {
	return true;
}
int GetCurrentTierIndex();
bool IsThereFreeSpace();
int NumberOfOccupiedSlots();
void AddNewChestToInventory(const std::string &chestPrefabName);
// The chest whose time is running. One that is ready no longer counts.
engine::Def<const VictoryChestVO> GetChestCurrentlyUnlocking();
inline bool IsUnlockingInProgress() {
	return bool(GetChestCurrentlyUnlocking());
}
inline bool CanStartUnlocking() {
	return !IsUnlockingInProgress();
}
void StartUnlocking(int chestIndex);
// Empties the slot. The chest itself is given by PlaceChest, and both belong into one write.
void CollectChest(int chestIndex, bool isSkipped);
// Drops the slot's chest into the camp, or sends it there, with its opening paid for.
void PlaceChest(int chestIndex);
void ChestIsNowReady();
// Leaves 30 seconds to every chest that has been started.
void Debug_ReduceUnlockTimeInUnlockingChest();
// Always with hours, minutes and seconds, unless no time is left.
std::string FormatTimeSpanWithUnits(engine::TimeSpan timeSpan);
// In whole hours, those of the days included.
std::string FormatHours(engine::TimeSpan timeSpan);
void DeleteChestsInventory();
void OnLoad(const SaveData_PlayerData &data);
void OnSave(SaveData_PlayerData &data);

} // namespace VictoryChestManager
