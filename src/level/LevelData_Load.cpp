// A level comes out of its row in the sheet and out of the player's save.

#include "analytics/abtests/ChaliceTestManager.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/RowReader.h"
#include "creatures/enemies/EnemyScenarioDefinition.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/WindLoot.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"

#include <algorithm>

using engine::ToText;

namespace {

// Sound indexes run from 1 up to and including this number.
constexpr int LEVEL_COMPLETE_SOUNDS = 5;

// None for an empty cell, and for a kind that isn't there.
void ReadKind(const RowReader &row, std::string_view header, LevelData::Kind &kind) {
	std::string name;
	if (row.ReadOptionalFilled(header, name))
		kind = MatchObjectDefinition::Definitions[name];
}

// The prefix picks a pair of columns: "Good" reads "Good Mins" and "Good Secs", and 2 minutes with
// 30 seconds become 150.
float ReadSeconds(const ExcelRow &row, const std::string &prefix) {
	return row[prefix + " Mins"].Float() * 60 + row[prefix + " Secs"].Float();
}

// The tier goes between prefix and suffix: "Chest" with "_Big" gives "ChestT1_Big", "ChestT2_Big"
// and "ChestT3_Big", from low tier to high.
std::vector<std::string> ChestsByTier(const std::string &prefix, const char *suffix) {
	std::vector<std::string> names;
	for (const char *tier : {"T1", "T2", "T3"})
		names.push_back(prefix + tier + suffix);
	return names;
}

// LevelID and IsAHomeArea must be set before this runs, as the energy cost and the check of the
// sound index use them.
void ReadPlay(const ExcelRow &cells, const RowReader &row, LevelData &level) {
	row.Read("Level Completion: Prefab Needed", level.LevelCompletion_PrefabName);
	row.Read("Level Completion: Prefab Count", level.LevelCompletion_PrefabAmount);
	row.Read("Music", level.MusicTrackIndex);
	row.Read("Level Loot Prefix", level.LevelLootPrefix);
	row.Read("Energy Cost", level.EnergyCost);
	// The cost in the sheet is only what goes in. What the test manager returns for this level
	// replaces it.
	level.EnergyCost = ChaliceTestManager::GetChaliceCostForLevel(level.LevelID, level.EnergyCost);
	row.Read("Tome Tip", level.TomeTipID);
	row.Read("Show Arrow on Tome Tip", level.ShowArrowOnTomeTip);
	row.Read("Level Start Tip", level.LevelStartTipID);

	level.m_levelUnlockIDs = cells["Level Unlocks"].StringArray();
	// The other column replaces the whole list and isn't added to it. When it is empty, the
	// ordinary unlocks stay.
	if (BrightmarrowAppConfig::CHALLENGE_LEVELS_OPTIONAL() && row.IsFilled("Level Unlocks Challenge AB"))
		level.m_levelUnlockIDs = cells["Level Unlocks Challenge AB"].StringArray();
	int event = 0;
	if (row.ReadFilled("Event Type", event))
		level.EventType = EventTypeID(event);
	row.Read("Grubbet Tower ID", level.GrubbetTowerID);
	row.Read("Level Complete Sound Index", level.LevelCompleteSoundIndex);
	// An index outside 1 to 5 always becomes 1. It is reported only for a level that can be won
	// and is neither a camp nor a resource collection event, so those may leave the cell unset.
	if (level.LevelCompleteSoundIndex < 1 || level.LevelCompleteSoundIndex > LEVEL_COMPLETE_SOUNDS) {
		if (!level.IsAHomeArea && !level.IsEventLevel_Type1_ResourceCollection() && level.HasWinCondition())
			Globals::ReportError("Unsupported Level Complete Music Index: " + ToText(level.LevelCompleteSoundIndex) +
								 ", in level titled: " + level.LevelBanner());
		level.LevelCompleteSoundIndex = 1;
	}
	row.ReadFilled("Goal Reward Prefab", level._goalRewardPrefabRef);
	level.ShopTags = cells["Shop Tags"].StringArray();
}

// Times are kept in seconds, while the sheet splits them into minutes and seconds. ReadChallenge
// uses these three times afterwards.
void ReadTargets(const ExcelRow &cells, const RowReader &row, LevelData &level) {
	level.TimeTarget_Good = ReadSeconds(cells, "Good");
	level.TimeTarget_Great = ReadSeconds(cells, "Great");
	level.TimeTarget_Epic = ReadSeconds(cells, "Epic");
	row.Read("Good Score", level.ScoreTarget_Good);
	row.Read("Great Score", level.ScoreTarget_Great);
	row.Read("Epic Score", level.ScoreTarget_Epic);
}

// Builds the three stages from the level's Good, Great and Epic times, so ReadTargets has to come
// first.
void ReadChallenge(const ExcelRow &cells, LevelData &level) {
	float oldTime = ReadSeconds(cells, "v1");
	const float times[] = {level.TimeTarget_Good, level.TimeTarget_Great, level.TimeTarget_Epic};
	level.ChallengeData.emplace();
	// Columns count from 1 but stages and difficulties from 0: stage 0 takes the Good time,
	// "Challenge Reward 1" and "Reward Dupe Cost Gems 1". The v1 time goes along with each stage.
	for (int i = 0; i < 3; i++) {
		std::string number = ToText(i + 1);
		level.ChallengeData->at(size_t(i)).Init(times[i], cells["Challenge Reward " + number].String(),
												cells["Reward Dupe Cost Gems " + number].Int32(),
												ChallengeLevelDifficultyID(i), oldTime);
	}
	// The version 1 challenge is a single stage, so its own time is also passed as the old time.
	level.ChallengeData_Version1.emplace().Init(oldTime, cells["v1 Reward"].String(), cells["v1 Dupe Cost"].Int32(),
												ChallengeLevelDifficultyID::Level1, oldTime);
}

void ReadView(const RowReader &row, LevelData &level) {
	engine::Vec3 start;
	// The camera start counts only if all three cells are filled, with the zoom kept in z. Reading
	// into a local first means that a half-filled row leaves StartCameraVars untouched. The 4x3
	// zoom is read only along with a full start.
	if (row.ReadFilled("Start X", start.x) && row.ReadFilled("Start Y", start.y) &&
		row.ReadFilled("Zoom 16x9", start.z)) {
		level.StartCameraVars = start;
		row.Read("Zoom 4x3", level.StartZoom4x3Override);
	}
}

void ReadRewards(const RowReader &row, LevelData &level) {
	std::string chests;
	// One prefix names both sets of chests. Without it both lists stay as they were.
	if (row.ReadFilled("Timed Chest Prefix", chests)) {
		level.TimedChests_BasicSize = ChestsByTier(chests, "");
		level.TimedChests_BigSize = ChestsByTier(chests, "_Big");
	}
	ReadKind(row, "Basic Reward Egg", level.FreeRewardEgg);
	ReadKind(row, "Rare Reward Egg", level.RareRewardEgg);
	ReadKind(row, "Free Coin 1", level.FreeCoin1);
	row.ReadFilled("Free Coin Count Range", level.FreeCoin_CountRange);
	ReadKind(row, "Free Reward Chance 1", level.FreeReward_Chance1);
	ReadKind(row, "Free Reward Chance 2", level.FreeReward_Chance2);
	ReadKind(row, "Premium Loot", level.PremiumReward);
	// A chance means something only with loot to go with it, so its cell is skipped when no loot
	// is named.
	if (row.IsFilled("Premium Loot"))
		row.Read("Premium Loot Chance", level.PremiumRewardChance);
	row.ReadFilled("Disable Creation Loot?", level.CreationLootDisabled);
	ReadKind(row, "Elite Reward: Egg Nest", level.EliteReward_Nest);
	ReadKind(row, "Exalted Reward: Egg Nest", level.ExaltedReward_Nest);
	// This only reports: the level still loads, with the missing nest left empty. A nest counts as
	// missing too when its name has no definition.
	if (level.FreeRewardEgg && (!level.EliteReward_Nest || !level.ExaltedReward_Nest))
		Globals::ReportError("Level " + level.LevelID +
							 " Has rewards, but not all the Elite / Exalted Egg Nest Rewards are set.");
	row.Read("Max Free Loot", level.MaxFreeLoot);
	row.Read("Progress Reward 1", level.LevelProgressReward1);
}

} // namespace

// The order matters: the ID and the flags come first because the steps after them depend on them,
// and the player's save comes last, looked up by LevelID.
LevelData::LevelData(const ExcelRow &cells) {
	RowReader row(cells);
	row.Read("Level ID", LevelID);
	row.Read("Ver", MapVersion);
	row.ReadFilled("Chain #", LevelChainNumber);
	row.Read("Key - Banner", m_locKey_levelBanner);
	row.Read("Key - Map Name Override", m_locKey_nameOnMapOverride);
	row.Read("Is a Home Area", IsAHomeArea);
	row.Read("Challenge?", IsChallenge);
	row.Read("Secret?", IsSecret);
	row.Read("Test?", IsTest);
	// The sheet marks the exceptions, so the flag is turned round: an unmarked level saves.
	Saves = !cells["Don't Save?"].Bool();
	row.Read("Starts Visible", StartsVisible);
	ReadPlay(cells, row, *this);
	// A camp has no time or score targets, so those columns aren't read for it.
	if (!IsAHomeArea)
		ReadTargets(cells, row, *this);
	if (IsChallenge)
		ReadChallenge(cells, *this);
	row.ReadFilled("Challenge Secs Inc", ChallengeTimeLimitSecondsPurchase);
	ReadView(row, *this);
	std::string scenario;
	if (row.ReadFilled("Enemy Scenario ID", scenario))
		EnemyScenario = EnemyScenarioDefinition::Scenarios[scenario];
	if (row.IsFilled("Wind Loot"))
		WindLootData = std::make_shared<WindLoot>(cells);
	ReadRewards(row, *this);

	LoadSaveFileData();
	TryLoadHomeStats();
}

// Links the levels to each other by the IDs they unlock. It can run only once the table is full,
// since a row may name one further down the sheet. Run it once for each row: a second run would
// add the same children and parents again.
void LevelData::PostLoadProcess() {
	for (const std::string &id : m_levelUnlockIDs) {
		auto *unlocked = LevelDataManager::LevelData.TryGetValue(id);
		if (!unlocked) {
			Globals::ReportError("Level Data for level " + LevelID +
								 " specifies a Level Unlock that is not a valid ID: " + id);
			// A wrong ID costs only its own link, and the rest of the list is still joined.
			continue;
		}
		Children.push_back(*unlocked);
		(*unlocked)->Parents.push_back(this);
	}
}

// ---- The player's statistics ----

void LevelData::LoadSaveFileData() {
	// A level without a stored record, such as one never played, starts from the defaults.
	if (std::shared_ptr<SaveData_LevelStats> data = HwSaveLoad::LoadLevelStats(LevelID))
		InitWithSaveFileData(*data);
	else
		NoSaveFile_SetDefaults();
}

void LevelData::NoSaveFile_SetDefaults() {
	// Defaults take the same path as a stored record, so no field can be set in one case and
	// forgotten in the other.
	InitWithSaveFileData(SaveData_LevelStats());
}

void LevelData::InitWithSaveFileData(const SaveData_LevelStats &data) {
	TimesWon = data.m_timesWon;
	TimesLost = data.m_timesLost;
	MaxStarsAchieved = data.m_maxStarsAchieved;
	HighScore = data.m_highScore;
	BestTime = data.m_bestTime;
	TimesWonSinceLastReward = data.m_timesWonSinceLastReward;
	// A negative count in the save is raised to 0.
	NumProgressRewardsCollected = std::max(data.m_numProgressRewardsCollected, 0);
	TimesExitedWithoutEnd = data.m_timesExitedWithoutEnd;
}

// The reverse of InitWithSaveFileData. A statistic added to one must be added to the other, or it
// is lost between saving and loading. The record is built anew on each call, so changing it
// doesn't change the level.
std::shared_ptr<SaveData_LevelStats> LevelData::GetSaveDataObject() const {
	auto data = std::make_shared<SaveData_LevelStats>();
	data->m_timesWon = TimesWon;
	data->m_timesLost = TimesLost;
	data->m_maxStarsAchieved = MaxStarsAchieved;
	data->m_highScore = HighScore;
	data->m_bestTime = BestTime;
	data->m_timesWonSinceLastReward = TimesWonSinceLastReward;
	data->m_numProgressRewardsCollected = NumProgressRewardsCollected;
	data->m_timesExitedWithoutEnd = TimesExitedWithoutEnd;
	return data;
}

// For other levels HomeStats isn't touched, and those who read it test it before use.
void LevelData::TryLoadHomeStats() {
	if (IsAHomeArea)
		HomeStats = HwSaveLoad::LoadHomeStats(LevelID);
}
