/*
 * Holds the settings of one stage and works out its time limit anew on each call, from the base
 * time, the difficulty and a variant shared by all stages. Init supplies these values, and until
 * it has run the limit is 0.
 */
#include "level/ChallengeLevelData.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"

#include <cmath>

ChallengeLevelV2VariantID ChallengeLevelData::Variant = BrightmarrowAppConfig::CHALLENGE_LEVEL_VARIANT();

void ChallengeLevelData::Init(float timeLimitSeconds, const std::string &rewardID, int rewardDupeCost,
							  ChallengeLevelDifficultyID difficulty, float v1TimeLimit) {
	m_timeLimit = timeLimitSeconds;
	// An unknown ID is reported but doesn't stop the set-up: Reward keeps what it held, and the
	// fields below are still filled.
	if (auto *reward = MatchObjectDefinition::Definitions.TryGetValue(rewardID))
		Reward = *reward;
	else
		Globals::ReportError("Challenge Level Data cannot find reward by ID: " + rewardID);
	RewardDupeCostGems = rewardDupeCost;
	Difficulty = difficulty;
	m_v1TimeLimit = v1TimeLimit;
}

float ChallengeLevelData::TimeLimit() const {
	// Times are rounded to whole seconds, and halves to the even one.
	auto times = [this](float factor) { return std::nearbyint(factor * m_timeLimit); };
	// With a base of 90 seconds, the easier variant gives 112.5, rounded to 112, and the harder
	// one gives 67.5 at Level1, rounded to 68.
	switch (Variant) {
	case ChallengeLevelV2VariantID::Variant1_Easier:
		return times(1.25f);
	case ChallengeLevelV2VariantID::Variant3_Harder:
		switch (Difficulty) {
		case ChallengeLevelDifficultyID::Level1:
			return times(0.75f);
		case ChallengeLevelDifficultyID::Level2:
			return times(0.85f);
		case ChallengeLevelDifficultyID::Level3:
			return times(0.9f);
		}
		// Each of the three levels has returned by now, so only a value outside the enum gets
		// here.
		Globals::ReportError("Unknown Challenge Time Difficulty ID: " + engine::ToText(int(Difficulty)));
		return m_timeLimit;
	case ChallengeLevelV2VariantID::Variant4_EasierFirstPartOnly:
		return Difficulty == ChallengeLevelDifficultyID::Level1 ? times(1.25f) : m_timeLimit;
	case ChallengeLevelV2VariantID::Variant5_V1TimesPlus2Levels:
		// The first stage takes its separate time as it is, without rounding.
		return Difficulty == ChallengeLevelDifficultyID::Level1 ? m_v1TimeLimit : m_timeLimit;
	default:
		return m_timeLimit;
	}
}
