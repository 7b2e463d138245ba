#pragma once

#include "app/foundation/Ranges.h"
#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "level/EventTypeID.h"

#include <memory>
#include <optional>
#include <string>

class MatchObjectDefinition;
struct SaveData_HomeStats;

// One row of the table of levels.
class LevelData {
public:
	bool IsAHomeArea = false;
	EventTypeID EventType = EventTypeID::NONE;
	bool IsChallenge = false;
	// The names of the level's own loot tables begin with it.
	std::string LevelLootPrefix;
	// The kind that wins the level; empty for none.
	std::string LevelCompletion_PrefabName;
	engine::Def<MatchObjectDefinition> FreeRewardEgg;
	engine::Def<MatchObjectDefinition> RareRewardEgg;
	engine::Def<MatchObjectDefinition> GetRandomEggRewardDef() const;
	// Of a camp.
	std::shared_ptr<SaveData_HomeStats> HomeStats;
	int TimesWon = 0;
	bool EverCompleted() const { return TimesWon > 0; }
	// Where the view starts, and with which zoom. A zoom of 0 for 4:3 screens is worked out from the other one.
	std::optional<engine::Vec3> StartCameraVars;
	bool HasStartCameraVars() const { return StartCameraVars.has_value(); }
	float StartZoom4x3Override = 0;
	static constexpr float StartZoomMultiplierIf4x3 = 1.267f;

	// Tuning, from the sheet "_Data_Globals".
	static inline float k_goodTimeMultForDefaultBestTime = 0;
	static inline std::string k_levelProgressReward2;
	static inline std::string k_levelProgressReward3;
	static inline int k_baseWinsToReward1 = 0;
	static inline int k_baseWinsToReward2 = 0;
	static inline int k_baseWinsToReward3 = 0;
	static inline int k_winRequirementIncrement = 0;
	static inline std::optional<RangeI> k_countRangePerNormalFreeItem;
	static inline float k_chanceOfFreeEggChest = 0;
	static inline float k_chanceOfFreeEggVaultInsteadOfChest = 0;
};
