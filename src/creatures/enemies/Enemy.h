#pragma once

#include "creatures/Being.h"

#include <vector>

class EnemyDefinition;

// What an enemy is doing. The last three are its mischief.
enum class EnemyStateID { Idle, Spawning, DropItem, Wander, KillTile, StealSomething, BreakSomething };
ENUM_NAMES(EnemyStateID, Idle, Spawning, DropItem, Wander, KillTile, StealSomething, BreakSomething)

// A grubbet. Left alone it wanders about, and now and then it shoots at something until it breaks, or sits down by a
// square of land and kills it. In the camp it behaves. A tap on it sends a dragon.
class Enemy : public Being {
public:
	static constexpr float k_wanderChanceIfOverDeadTiles = 0.8f;
	static inline const RangeF k_spawnIdleTimeRange{4, 10};
	static inline const RangeF k_scaleVariation{0.8f, 1.2f};
	static constexpr int k_LIVING_CELLS_NEEDED_TO_KILL_IN_EVENT_LEVEL = 30;

	// All enemies on the board, in the order in which they came.
	static inline std::vector<engine::Ref<Enemy>> Enemies;

	// The enemy with the fewest hit points among those that can be hurt. Of equals it is the first.
	static engine::Ref<Enemy> GetEnemyWithLeastLife();
	static int GetNumLivingEnemies() { return int(Enemies.size()); }
	static int CountNumInState(EnemyStateID state);
	static void TryForceAllEnemiesToIdle();
	static void Enemy_SceneChangeCleanup() { Enemies.clear(); }

	// The kind of this enemy. It is none for an object whose sheet makes it no enemy.
	engine::Def<EnemyDefinition> EnemyDef() const;

	void Awake() override;
	void MainInitialization() override;
	// Lets it stand still for a while, as one does that has just come out of the ground.
	void SpawnInit();
	void Update() override;
	void Tapped() override;
	void DoubleTapped() override;
	// An enemy takes no orders.
	void DroppedOnPotentialActionObject(engine::Ref<DrawnObject>, bool) override {}
	void DieFromNoHP() override;
	void DestroyDrawnObject(DeathReasonID deathReason) override;
	using Being::DestroyDrawnObject;

	void SetToIdle() override;
	void SetToWander() override;
	void CarryAndDrop(engine::Ref<DrawnObject> carryObject) override;
	// Mischief can't be interrupted, and asking for that is reported.
	bool SetToIdleIfInterruptible(bool allowForceDropOfItem, bool allowDestructionOfDropItem);

	static void Describe(engine::Description<Enemy> &d);

	// The glowing eyes, which are shown during mischief.
	engine::Ref<engine::SceneObject> m_EyesEvil;
	EnemyStateID EnemyState = EnemyStateID::Idle;

private:
	void EnemyUpdate();
	void EnemyUpdate_Spawning();
	void ChooseAction();
	void ChooseBenignAction();
	bool TryChooseEvilAction();
	bool TryInitiateEvilAction(EnemyStateID action);
	void SometimesLaugh();

	bool TryBreakSomething();
	void EnemyUpdate_BreakSomething();
	void BreakObject_Arrived();
	void BreakObject_StopAndCleanUp();

	bool TryKillTile();
	void EnemyUpdate_KillTile();
	void KillTile_StartSpell();
	void KillTile_Channel();
	void KillTile_StopSpell();

	Timer m_spawnTimer;
	int m_darkMagicAudioLoopID = -1;
	// The object that the enemy has locked for itself. On the way to a target it has locked nothing yet.
	engine::Ref<DrawnObject> m_claimedObject;
};
