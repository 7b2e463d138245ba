#pragma once

#include "creatures/Being.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_Monster.h"

#include <string>
#include <vector>

struct SaveData_HomeStats;

// A dragon.
class Monster : public Being {
public:
	// How many dragons may harvest at once, before what the player has earned.
	static inline int s_baseNumConcurrentHarvesters = 0;
	static inline int s_earnedAdditionalConcurrentHarvesters = 0;

	// How many breeds the player knows.
	static int GetTotalDragonsDiscovered() {
		NotBuilt("dragons");
		return 0;
	}
	// When a level has loaded. Fog goals are counted anew then.
	static void LevelLoadComplete();
	// The three best of the camp. There are none yet.
	static void SetBestDragons(SaveData_HomeStats &) { NotBuilt("dragons"); }

	// Those on the board, and of them those that are not in their homes.
	static inline std::vector<engine::Ref<Monster>> Monsters;
	static inline std::vector<engine::Ref<Monster>> ActiveMonsters;

	// The next scene counts its own dragon power.
	static void Monster_SceneChangeCleanup() {
		Monsters.clear();
		ActiveMonsters.clear();
		TotalDragonPower = 0;
	}

	std::string FirstName;
	// Where it lives; empty for one that belongs to no home.
	std::string m_homeLevelID;
	std::string m_currentLevelID;

	// Whether it is up and about: neither away, nor asleep, nor at rest.
	bool IsActive() const {
		NotBuilt("dragons");
		return true;
	}
	// Whether it is a guest in this level, from the camp.
	bool Summoned() const {
		NotBuilt("dragons");
		return false;
	}

	static bool AllMonstersAlseep() { return ActiveMonsters.empty() && TotalDragonPower > 0; }
	// Stops what it does and lets go of what it has reserved. False when that can't be interrupted.
	bool SetToIdleIfInterruptible(bool allowForceDropOfItem) {
		NotBuilt("dragons");
		if (m_actionTarget)
			m_actionTarget->ReleaseFromHarvestReservation(this);
		m_actionTarget = nullptr;
		return true;
	}

	// The player's orders.
	void InitiatePlayerDirectedAttackOn(engine::Ref<DrawnObject>) { NotBuilt("dragons"); }
	static void TrySendAttackerToTarget(engine::Ref<DrawnObject>) { NotBuilt("dragons"); }
	static void TrySendDragonToInteractWithTarget_FromDoubleTap(engine::Ref<DrawnObject>) { NotBuilt("dragons"); }

	// Notes the level that it is in now, also in the list of owned dragons.
	void InitLevelIDs() { NotBuilt("dragons"); }

	SaveData_Monster GetMonsterSaveDataObject() const {
		NotBuilt("dragons");
		return {};
	}
	void InitMonsterFromSaveData(const SaveData_Monster &) { NotBuilt("dragons"); }
};
