// What a won level shows, step by step: what is still dead lives again, new life grows, guests fly home, and then come
// the stars and the score. In the end the win is written down.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Clock.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/challenge/Challenges.h"
#include "level/land/Component_FilledWithDeath.h"
#include "play_events/LevelUtils.h"
#include "play_events/Track.h"
#include "save/OneWrite.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMapManager.h"

#include <climits>

using engine::Def;
using engine::Ref;
using engine::ToText;

namespace {

// So many draws in a row may fail to make an object; then there is no place for what grows here.
constexpr int DRAWS_WITHOUT_NEW_LIFE = 10;

// The list must not be empty; each caller checks that first. What comes out may still be null if
// the object has gone since the list was made, so callers test it.
template <class T>
T TakeFirst(std::vector<T> &list) {
	T first = list.front();
	list.erase(list.begin());
	return first;
}

} // namespace

// Starts the sequence that Update_Complete carries on frame by frame. If no land is dead and
// nothing is decayed, the healing steps are skipped and the guests leave next; otherwise a pause
// comes first.
void Level::Win_Enter() {
	if (HwChallengeLevelController::Exists())
		HwChallengeLevelController::Instance()->Deactivate();
	Win_HideOtherInterface();
	FadeMusicOut(5);
	SetValidDecayedObjects();
	// Cut to whole units of 60: a time of 150 is reported as 2.
	Track::LevelWin_Time(Data, int(m_playerTime.Time() / 60));
	if (!Data->EverCompleted())
		Track::LevelWin_FirstTime(Data);
	if (!Board::Instance()->HasDeadCells() && m_decayedObjects.empty()) {
		SetToUnsummonDelayState();
		return;
	}
	// They are looked for again after the healing.
	m_decayedObjects.clear();
	m_completedState = LevelCompleteStateID::PauseBeforeHealDeadLand;
	m_stateDelay = Timer(k_win_pauseBeforeHealDeadLand);
}

// What the win has done to the land is saved with it. Guests may still be here.
void Level::JustLoaded_ResumeWin() {
	m_state = LevelStateID::Complete;
	Win_HideOtherInterface();
	// The sequence is entered at the guests, past the healing and the growing. The win reports
	// sent in Win_Enter aren't sent from here.
	SetToUnsummonDelayState();
}

// Keeps only the objects that are decayed and can be removed at this moment. It is a list of one
// moment, so the step that works through it tests each object again.
void Level::SetValidDecayedObjects() {
	m_decayedObjects = DrawnObject::GetAllDrawnObjects();
	std::erase_if(m_decayedObjects, [](const Ref<DrawnObject> &object) {
		return !object->IsInAKillableState() || !object->Definition->IsDecayObject();
	});
}

// The delay is moved on once per frame, before the step, so a step only has to ask whether it is
// done. Each step sets the next state itself. The bring-home menu has nothing to do here and waits
// for BringHomeMenuDone.
void Level::Update_Complete() {
	m_stateDelay.Update(engine::Clock::Delta());
	switch (m_completedState) {
	case LevelCompleteStateID::NONE:
		Globals::ReportError("Should not be in Level::Update_Complete() when m_completedState is set to NONE.");
		return;
	case LevelCompleteStateID::PauseBeforeHealDeadLand:
		return Win_PauseBeforeHealDeadLand();
	case LevelCompleteStateID::HealDeadLand:
		return Win_HealDeadLand();
	case LevelCompleteStateID::BringDeadThingsToLife:
		return Win_BringDeadThingsToLife();
	case LevelCompleteStateID::CreateLifeOnEmptyTiles:
		return Win_CreateLifeOnEmptyTiles();
	case LevelCompleteStateID::UnSummon:
		return Win_UnSummon();
	case LevelCompleteStateID::LevelWinBanner:
		return Win_LevelWinBanner();
	case LevelCompleteStateID::PauseBeforeLevelStatsScreen:
		return Win_PauseBeforeLevelStatsScreen();
	case LevelCompleteStateID::StarTally:
		return Win_StarTally();
	case LevelCompleteStateID::PointsTally:
		return Win_PointsTally();
	case LevelCompleteStateID::BringHomeMenu:
		return;
	case LevelCompleteStateID::ReturnToWorldMap:
		return Win_ReturnToWorldMap();
	case LevelCompleteStateID::TimeTally:
		break;
	}
	Globals::ReportError("Unhandled Level Complete State: " + ToText(int(m_completedState)));
}

// ---- The land ----

void Level::Win_PauseBeforeHealDeadLand() {
	if (!m_stateDelay.Done())
		return;
	// The cells are copied in random order, so healing doesn't sweep across the board and the
	// board's own list may change meanwhile. If only decayed objects brought us here, m_deadCells
	// stays empty and the next step moves on at once.
	if (Board::Instance()->HasDeadCells()) {
		m_deadCells = Globals::RandomizedListCopy(Board::Instance()->DeadCells);
		LevelUtils::CountDeadLand();
		LevelUtils::levelStats.noOfTilesHealedByAutomaticallyAtEnd = int(m_deadCells.size());
	}
	m_completedState = LevelCompleteStateID::HealDeadLand;
	// This length also serves the two steps after the healing, which just restart the timer. It
	// changes when the guests' turn comes.
	m_stateDelay.Set(k_win_pauseBetweenHeals);
}

void Level::Win_HealDeadLand() {
	if (m_deadCells.empty()) {
		m_stateDelay.Reset();
		m_completedState = LevelCompleteStateID::BringDeadThingsToLife;
		SetValidDecayedObjects();
	} else if (m_stateDelay.Done()) {
		m_stateDelay.Reset();
		Ref<Cell> cell = TakeFirst(m_deadCells);
		// A cell that is gone or no longer dead is passed over, though it still uses up its turn.
		if (Ref<Component_FilledWithDeath> death = cell ? cell->DeathComponent() : nullptr)
			death->InstantHeal(s_winDeadTileRestorePointsMult);
	}
}

void Level::Win_BringDeadThingsToLife() {
	if (m_decayedObjects.empty()) {
		SetToSpawnLifeOnEmptyTilesState();
	} else if (m_stateDelay.Done()) {
		m_stateDelay.Reset();
		Ref<DrawnObject> object = TakeFirst(m_decayedObjects);
		// Since the list was made, the object may have vanished, stopped being removable or been
		// picked up by the player. It is then left as it is, and its turn is used up.
		if (!object || !object->IsInAKillableState() || object->m_selected)
			return;
		std::string kind = object->Definition->TransformOnLevelWinLootTable()->DropPrefab();
		// An unknown kind leaves the decayed object standing.
		if (auto *definition = MatchObjectDefinition::Definitions.TryGetValue(kind))
			object->DestroyAndReplaceWith(*definition, false);
	}
}

// Chooses how much will grow and from which table. The values set first mean that nothing grows:
// without a table, Win_CreateLifeOnEmptyTiles goes straight on to the guests.
void Level::SetToSpawnLifeOnEmptyTilesState() {
	m_stateDelay.Reset();
	m_completedState = LevelCompleteStateID::CreateLifeOnEmptyTiles;
	m_winSpawnTable = nullptr;
	m_drawsWithoutNewLife = 0;
	m_winSpawnLifeOnEmptyTilesUntilThisManyRemain = INT_MAX;
	int empty = int(Board::Instance()->EmptyCells.size());
	if (empty > k_winSpawn_minEmptyTilesToLeave) {
		// The number drawn is how many tiles stay empty, not how many are filled. If the minimum
		// were 4 with 20 tiles empty, a draw of 12 would let things grow until only 12 are left.
		m_winSpawnLifeOnEmptyTilesUntilThisManyRemain = Globals::RandomInt(k_winSpawn_minEmptyTilesToLeave, empty);
		int table = Globals::RandomInt(0, int(PrefabDB::kPrefabNames_DeathToLife.size()) - 1);
		m_winSpawnTable = LootTable::GetLoot_CreateIfNecessary(PrefabDB::kPrefabNames_DeathToLife[size_t(table)]);
	}
}

void Level::Win_CreateLifeOnEmptyTiles() {
	// It ends when there is no table, when enough draws in a row have failed, or when few enough
	// tiles are empty. The second case matters because without it a table whose objects find no
	// place would hold up the win forever.
	if (!m_winSpawnTable || m_drawsWithoutNewLife >= DRAWS_WITHOUT_NEW_LIFE ||
		int(Board::Instance()->EmptyCells.size()) <= m_winSpawnLifeOnEmptyTilesUntilThisManyRemain) {
		SetToUnsummonDelayState();
	} else if (m_stateDelay.Done()) {
		m_stateDelay.Reset();
		std::string kind = m_winSpawnTable->DropPrefab();
		Ref<DrawnObject> object;
		if (MatchObjectDefinition::Definitions.ContainsKey(kind))
			object = DrawnObject::CreateInFreeCell(kind, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_SpawnLife),
												   false, false, false, {}, DrawnObject::k_particleZPush);
		// A kind without a definition counts as a failed draw too; one success starts the count
		// again.
		m_drawsWithoutNewLife = object ? 0 : m_drawsWithoutNewLife + 1;
		if (object)
			object->PlayMatchCreatedSound();
	}
}

// The common entry to the last part of the win, used after the growing, when nothing was dead, and
// when a saved win is resumed. The guests are gathered here, so the list is as fresh as it can be.
void Level::SetToUnsummonDelayState() {
	m_stateDelay.Set(k_win_unsummonDelay);
	m_monstersToUnSummon = GuestsFromHome();
	m_completedState = LevelCompleteStateID::UnSummon;
}

void Level::Win_UnSummon() {
	if (m_monstersToUnSummon.empty()) {
		m_stateDelay.Set(k_win_pauseBeforeLevelCompleteBanner);
		m_completedState = LevelCompleteStateID::LevelWinBanner;
	} else if (m_stateDelay.Done()) {
		m_stateDelay.Reset();
		// One guest leaves per delay; one that has already gone only costs its turn.
		if (Ref<Monster> dragon = TakeFirst(m_monstersToUnSummon))
			OwnedMonsterManager::UnSummon(dragon);
	}
}

// ---- The end ----

void Level::BringHomeMenuDone() {
	m_completedState = LevelCompleteStateID::ReturnToWorldMap;
}

void Level::Win_ReturnToWorldMap() {
	// The record of stars is only ever raised. With 1 star on record, 3 goals complete in total
	// and 2 in the current set, it becomes 2.
	if (Data->MaxStarsAchieved < Data->GoalsCompleteTotal())
		Data->MaxStarsAchieved = std::max(Data->MaxStarsAchieved, Data->GoalsCompleteInCurrentStarSet());
	// The level's save goes with the write that counts the win, or it would be won again at the next visit.
	HwSaveLoad::InOneWrite([this] {
		LevelComplete_LockInLevelStats();
		LockInEnd();
		WorldMapManager::RefreshTowerActiveState();
		Game::Instance->Request_LoadWorldMap();
	});
}

void Level::LevelComplete_LockInLevelStats() {
	// A challenge that was left between its win and its victory dialog still owes the stage's reward.
	Challenges::StoreReward(1);
	LevelComplete_LockInAnyProgressRewards();
	Data->TimesWon++;
	Data->HighScore = std::max(Data->HighScore, Points);
	// Zero or less means that no time has been set. A first win at 240 sets 240, a later 300
	// changes nothing, and 180 replaces it.
	if (Data->BestTime <= 0 || m_playerTime.Time() < Data->BestTime)
		Data->BestTime = m_playerTime.Time();
}

void Level::LevelComplete_LockInAnyProgressRewards() {
	if (!Data->HasProgressRewards())
		return;
	// The win is counted before asking how many are still needed, so the win that fills the quota
	// earns the reward itself.
	Data->TimesWonSinceLastReward++;
	if (Data->GetWinsNeededForNextReward() > 0)
		return;
	// The name is read before the counters below change. After that the count of wins starts again
	// from zero for the next reward.
	Data->RewardPrefabNameEarned = Data->GetProgressRewardPrefabName();
	SaveLoad::AddItemToSavedBringHomeRewards(Data->RewardPrefabNameEarned);
	Data->TimesWonSinceLastReward = 0;
	Data->NumProgressRewardsCollected++;
}

void Level::PuzzleChallengeLevelComplete_LockInLevelStats(bool won) {
	(won ? Data->TimesWon : Data->TimesLost)++;
	// The score counts for the record even when the level was lost. Best time and progress rewards
	// are not touched here.
	Data->HighScore = std::max(Data->HighScore, Points);
}
