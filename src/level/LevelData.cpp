/*
 * Works out what a level's row and the player's statistics mean together: wins needed for the next
 * reward, display names, egg rewards, the completion sound and the current challenge stage. Win
 * counts choose the reward and the stage, so nothing chosen here is stored. Missing data mostly
 * leads to an empty string, a null or a fallback number, which callers have to expect.
 */
#include "level/LevelData.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "ui/sound/AudioManager.h"

#include <climits>

std::string LevelData::k_levelProgressReward2;
std::string LevelData::k_levelProgressReward3;

// ---- Progress rewards ----

int LevelData::GetTotalWinsNeededForThisProgressReward() const {
	// A level without progress rewards gets an unreachable count, which also keeps
	// GetProgressPercentToProgressReward from dividing by zero for it.
	if (!HasProgressRewards())
		return INT_MAX;
	const int wins[] = {k_baseWinsToReward1, k_baseWinsToReward2, k_baseWinsToReward3};
	// The remainder picks the place in the round, and each finished round adds one increment. With
	// 4 rewards collected the result is k_baseWinsToReward2 plus one increment.
	return wins[NumProgressRewardsCollected % 3] + NumProgressRewardsCollected / 3 * k_winRequirementIncrement;
}

float LevelData::GetProgressPercentToProgressReward() const {
	// The casts keep the fraction: 2 wins of 5 give 0.4, where integer division would give 0. The
	// result isn't capped at 1.
	return float(TimesWonSinceLastReward) / float(GetTotalWinsNeededForThisProgressReward());
}

std::string LevelData::GetProgressRewardPrefabName() const {
	if (!HasProgressRewards())
		return "";
	switch (GetCurrentProgressRewardNumber()) {
	case 1:
		return LevelProgressReward1;
	case 2:
		return k_levelProgressReward2;
	default:
		return k_levelProgressReward3;
	}
}

// ---- Names ----

std::string LevelData::LevelBanner() const {
	return m_locKey_levelBanner.empty()
			   ? ""
			   : DoLevelNameAndBannerSubstitutions(ScriptLocalization::Get(m_locKey_levelBanner));
}

std::string LevelData::NameOnMapOverride() const {
	return m_locKey_nameOnMapOverride.empty()
			   ? ""
			   : DoLevelNameAndBannerSubstitutions(ScriptLocalization::Get(m_locKey_nameOnMapOverride));
}

std::string LevelData::NameOnMap() const {
	std::string name = NameOnMapOverride();
	// The banner also steps in when an override key is set but its text comes out empty.
	return name.empty() ? LevelBanner() : name;
}

std::string LevelData::DoLevelNameAndBannerSubstitutions(std::string_view text) const {
	std::string result(text);
	const size_t signLength = std::string_view(k_NUMBER_SIGN).size();
	// The search goes on behind the inserted number, so inserted text is never searched again and
	// the loop ends. With "7", "Cave {#}" becomes "Cave 7".
	if (!LevelChainNumber.empty())
		for (size_t at = 0; (at = result.find(k_NUMBER_SIGN, at)) != std::string::npos; at += LevelChainNumber.size())
			result.replace(at, signLength, LevelChainNumber);
#ifndef NDEBUG
	// Debug builds report a sign without a number, or else any brace that is left over. The text
	// is returned either way.
	if (LevelChainNumber.empty() && text.find(k_NUMBER_SIGN) != text.npos)
		Globals::ReportError("Level contains replacement string, but has no Level Chain Number set: " +
							 std::string(text) + " in level ID " + LevelID);
	else if (result.find_first_of("{}") != result.npos)
		Globals::ReportError("Level contains malformed string, with odd brace: " + std::string(text) + " in level ID " +
							 LevelID);
#endif
	return result;
}

// ---- Rewards and sounds ----

engine::Def<MatchObjectDefinition> LevelData::GetRandomEggRewardDef() const {
	// The coin decides only when both eggs are set. Otherwise the one that is set is returned, or
	// null if neither is.
	if (FreeRewardEgg && RareRewardEgg)
		return Globals::CoinFlip() ? FreeRewardEgg : RareRewardEgg;
	return FreeRewardEgg ? FreeRewardEgg : RareRewardEgg;
}

engine::Ref<engine::Template> LevelData::GetRandomEggReward() const {
	Kind egg = GetRandomEggRewardDef();
	return egg ? PrefabDB::GetPrefab(egg->PrefabName) : nullptr;
}

void LevelData::PlayLevelCompleteSound() const {
	constexpr AudioManager::Clip AudioManager::*SOUNDS[] = {
		&AudioManager::SFX_LevelComplete_1, &AudioManager::SFX_LevelComplete_2, &AudioManager::SFX_LevelComplete_3,
		&AudioManager::SFX_LevelComplete_4};
	// Indices count from 1, so 1 to 4 map to entries 0 to 3. Any other value, including the
	// default 0, plays the fifth sound.
	bool isOneOfThem = LevelCompleteSoundIndex >= 1 && LevelCompleteSoundIndex <= 4;
	AudioManager::Play(isOneOfThem ? SOUNDS[LevelCompleteSoundIndex - 1] : &AudioManager::SFX_LevelComplete_5);
}

// ---- Challenges ----

const ChallengeLevelData *LevelData::GetChallengeV2Data() const {
	// Version 1 has a single stage, returned however often the level was won.
	if (!BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE())
		return ChallengeData_Version1 ? &*ChallengeData_Version1 : nullptr;
	// The number of wins is the stage index: 0 wins give the first stage, 2 the third, and from 3
	// on there is none.
	return ChallengeData && TimesWon >= 0 && TimesWon < 3 ? &ChallengeData->at(size_t(TimesWon)) : nullptr;
}

bool LevelData::IsValidChallengeIndex(int index) const {
	// Missing data is reported, but an index outside 0 to 2 is refused silently. The getters below
	// then return their fallbacks.
	if (!ChallengeData)
		Globals::ReportError("Requesting data about a challenge, but ChallengeData is null.");
	return ChallengeData && index >= 0 && index < 3;
}

float LevelData::GetChallengeTimeLimit(int index) const {
	return IsValidChallengeIndex(index) ? ChallengeData->at(size_t(index)).TimeLimit() : 600;
}

LevelData::Kind LevelData::GetChallengeReward(int index) const {
	return IsValidChallengeIndex(index) ? ChallengeData->at(size_t(index)).Reward : nullptr;
}

int LevelData::GetChallengeRewardDupeCost(int index) const {
	return IsValidChallengeIndex(index) ? ChallengeData->at(size_t(index)).RewardDupeCostGems : 0;
}
