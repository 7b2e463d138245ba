// How far the player has come: their stars, and what those unlock.
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_Level.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

using engine::Def;

namespace {

// Each pointer is tested before the next is followed, so this answers false while there is no game
// or no level in it.
bool IsBeingPlayed(std::string_view levelID) {
	return Game::Instance && Game::Instance->CurrentLevel && Game::Instance->CurrentLevel->ID == levelID;
}

// The profile is copied, given the new count and handed back whole, so its other fields keep their
// values. Without a profile nothing is sent.
void TellFriendsAboutStars(int stars) {
	if (auto me = HwFriendUtils::GetMyProfile()) {
		HwUserModel changed = *me;
		changed.StarCount = stars;
		HwFriendUtils::UpdateMyProfile(changed);
	}
}

// The statistics of the first camp that has some.
std::shared_ptr<SaveData_HomeStats> FirstHomeStats() {
	for (auto &[id, level] : LevelDataManager::LevelData)
		if (level->IsAHomeArea && level->HomeStats)
			return level->HomeStats;
	return nullptr;
}

} // namespace

// The camp being played is counted from its live goals and other camps from their stored
// statistics. Both sums build up in locals, so the shared totals change only once the walk is
// over.
void LevelDataManager::ReTallyNumStarsEarned() {
	int levelStars = 0;
	int homeStars = 0;
	for (auto &[id, level] : LevelData) {
		if (level->IsAHomeArea && Game::InAHomeArea() && IsBeingPlayed(id))
			homeStars += level->GoalsCompleteInAllChains();
		else if (level->IsAHomeArea && level->HomeStats)
			homeStars += level->HomeStats->m_starsEarned;
		else
			levelStars += level->CombinedStarTotal();
	}
	// This must come before the totals are overwritten, as it compares with the last tally. Going
	// from 10 to 12 tells friends, while an equal or lower count doesn't.
	if (homeStars > TotalHomeStarsEarned)
		TellFriendsAboutStars(homeStars);
	TotalLevelStarsEarned = levelStars;
	TotalHomeStarsEarned = homeStars;

	// The shop pips and the star display are refreshed last, when the new totals are in place.
	Currencies::UpdateShopPips();
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->ForceUpdateHomeStarTally(true);
}

bool LevelDataManager::UnlockedRewardsYet() {
	if (IsBeingPlayed(LevelIDThatRewardsUnlockOn))
		return true;
	auto *level = LevelData.TryGetValue(LevelIDThatRewardsUnlockOn);
	if (!level) {
		Globals::ReportError("Could not find Level ID " + std::string(LevelIDThatRewardsUnlockOn) +
							 " in the LevelData dictionary.");
		// With no such row to ask, rewards count as unlocked.
		return true;
	}
	return (*level)->EverCompleted();
}

int LevelDataManager::GetNumPickAndChooseRewardsAllowed() {
	// Each of these gives one more.
	const int stars[] = {1, 25, 50, 75, 100, 150, 200, 300};
	// With 60 stars the steps 1, 25 and 50 are reached, so 2 + 3 = 5 rewards are allowed. With 300
	// all eight are reached, and 2 + 8 just meets the cap of 10.
	int reached = int(std::ranges::count_if(stars, [](int needed) { return TotalStarsEarned() >= needed; }));
	return std::min(k_minPickAndChooseRewardsAllowed + reached, k_maxPickAndChooseRewardsAllowed);
}

std::string LevelDataManager::GetIdOfBestHome() {
	std::shared_ptr<SaveData_HomeStats> stats = FirstHomeStats();
	// With no camp statistics, the ID is the one that a fresh record starts with.
	return stats ? stats->m_bestHomeId : SaveData_HomeStats().m_bestHomeId;
}

int LevelDataManager::GetBestHomeDiscount() {
	// Inside a level or camp the discount comes from the best home's definition, cut to a whole
	// number, and is 0 if there is none. Elsewhere the number stored in the camp statistics is
	// used.
	if (Game::InLevelOrHome()) {
		Def<MatchObjectDefinition> home = MatchObjectDefinition::Definitions[GetIdOfBestHome()];
		return home ? int(home->FloatRegister3) : 0;
	}
	std::shared_ptr<SaveData_HomeStats> stats = FirstHomeStats();
	return stats ? stats->m_homeSleepDiscount : 0;
}
