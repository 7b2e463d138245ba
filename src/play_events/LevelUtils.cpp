/*
 * Gathers what the start and end events of a level visit need and hands it to HwAnalyticsHelper.
 * The Level and its LevelData supply the facts about the level, Currencies what the player owns at
 * the start, and the shared levelStats the counts of the visit. EndLevel reads those counters
 * without resetting them, so they have to be complete, dead land included, before it is called.
 */
#include "play_events/LevelUtils.h"

#include "economy/Currencies.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "play_events/HwAnalyticsHelper.h"

namespace {

// The game keeps no count of all the levels that were played.
constexpr int TOTAL_LEVELS_PLAYED = -1;

// A chain counts as done once one of its star goals is complete; empty entries are skipped, and a
// chain without goals is not done.
bool IsStarGoalDone(GoalChainID chain) {
	return std::ranges::any_of(GoalManager::StarGoals(), [chain](engine::Def<Goal> goal) {
		return goal && goal->ChainID == chain && goal->Complete();
	});
}

} // namespace

void LevelUtils::StartLevel(engine::Ref<Level> level) {
	if (!level)
		return;
	const LevelData &data = *level->Data;
	HwAnalyticsHelper::SendStartLevelEvent(
		data.IsAHomeArea, !level->HasSaveFile(), level->ID, data.TimesWon, data.TimesPlayed(), TOTAL_LEVELS_PLAYED,
		Currencies::GetCurrencyAmount(CurrencyID::Emblems), Currencies::GetCurrencyAmount(CurrencyID::Premium),
		Currencies::GetCurrencyAmount(CurrencyID::Stone), data.IsSecret, data.IsChallenge);
}

void LevelUtils::EndLevel(engine::Ref<Level> level, EnumLevelEndStatus reason) {
	if (!level)
		return;
	const LevelData &data = *level->Data;
	// The names must stay in the order in which EndOfLevel declares them, as C++ demands. A home
	// reports the duration of its session, other levels the player's time. A level that is no
	// challenge is never reported as optional, whatever the config says.
	HwAnalyticsHelper::SendEndLevelEvent({
		.endReason = data.IsAHomeArea ? EnumLevelEndStatus::CAMP : reason,
		.levelID = level->ID,
		.timesPlayed = data.TimesPlayed(),
		.totalLevelsPlayed = TOTAL_LEVELS_PLAYED,
		.duration = (data.IsAHomeArea ? level->SessionDuration() : level->PlayerTime()).Time(),
		.score = level->Points,
		.mergeCount = levelStats.mergeCount,
		.moveCount = levelStats.movesCount,
		.orderCount = levelStats.orderCount,
		.comboCount = levelStats.comboCount,
		.goal1Done = IsStarGoalDone(GoalChainID::A),
		.goal2Done = IsStarGoalDone(GoalChainID::B),
		.goal3Done = IsStarGoalDone(GoalChainID::C),
		.coinCredits = levelStats.coinsEarned,
		.gemCredits = levelStats.gemsEarned,
		.stoneCredits = levelStats.stonesEarned,
		.tilesHealedByMerges = levelStats.noOfTilesHealedByMerge,
		.tilesHealedByHearts = levelStats.noOfTilesHealedByHearts,
		.tilesHealedByBoosters = levelStats.noOfTilesHealedByBoosts,
		.tilesHealedAtEnd = levelStats.noOfTilesHealedByAutomaticallyAtEnd,
		.allHealed = levelStats.allTilesHealed,
		.secret = data.IsSecret,
		.homeLevel = data.IsAHomeArea,
		.challenge = data.IsChallenge,
		.challengeOptional = data.IsChallenge && BrightmarrowAppConfig::CHALLENGE_LEVELS_OPTIONAL(),
		.deadTilesLeft = levelStats.totalDeadLandLeft,
		.superDeadTilesLeft = levelStats.totalSuperDeadLandLeft,
		.healNeededForDeadTiles = levelStats.totalHealAmountNeededForDeadTilesAtEnd,
	});
}
