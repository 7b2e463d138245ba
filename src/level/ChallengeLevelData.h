#pragma once

#include "engine/core/Ref.h"

#include <string>

class MatchObjectDefinition;
enum class ChallengeLevelV2VariantID;

// The stages of a challenge, from the first to the last.
enum class ChallengeLevelDifficultyID { Level1, Level2, Level3 };

// One of the three stages of a challenge level. Each win goes on to the next.
class ChallengeLevelData {
public:
	void Init(float timeLimitSeconds, const std::string &rewardID, int rewardDupeCost,
			  ChallengeLevelDifficultyID difficulty, float v1TimeLimit);
	// The seconds that the player has, which depend on the variant.
	float TimeLimit() const;

	// The variant of the time limits that the whole game is played with.
	static ChallengeLevelV2VariantID Variant;

	engine::Def<MatchObjectDefinition> Reward;
	int RewardDupeCostGems = 0;
	ChallengeLevelDifficultyID Difficulty = ChallengeLevelDifficultyID::Level1;
	float m_timeLimit = 0;
	float m_v1TimeLimit = 0;
};
