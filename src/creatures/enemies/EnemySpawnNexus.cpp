/*
 * Waits out a random delay, then creates one enemy where the swirl stands. Awake draws the delay,
 * an init method supplies the owner and the prefab name, and Update counts down and emits once.
 * The spawned flag is saved, and it ends the work of the nexus for good.
 */
#include "creatures/enemies/EnemySpawnNexus.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/values/Chance.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

namespace {

const RangeF SECONDS_OF_DELAY{2, 4};
constexpr float CHANCE_TO_LAUGH = 0.25f;

} // namespace

void EnemySpawnNexus::Awake() {
	m_spawnDelay = Timer(SECONDS_OF_DELAY);
}

void EnemySpawnNexus::InitGrubbetType_NoPositionChange(const std::string &enemyPrefabToSpawn) {
	UniversalInit();
	m_enemyPrefabName = enemyPrefabToSpawn;
}

void EnemySpawnNexus::InitFromSaveData(const SaveData_EnemyNexus &data) {
	UniversalInit();
	m_enemyPrefabName = data.m_enemyPrefabName;
	// A nexus that was saved after its enemy came out stays spent, so loading brings no second
	// enemy.
	m_spawned = data.m_spawned;
}

void EnemySpawnNexus::UniversalInit() {
	m_owner = Get<DrawnObject>();
}

// The icon of a nexus is never initialised, and so has no owner.
void EnemySpawnNexus::Update() {
	// The delay stands still while the simulation is paused.
	if (m_spawned || !m_owner || Game::IsSimulationPaused())
		return;
	m_spawnDelay.Update(engine::Clock::Delta());
	if (m_spawnDelay.Going())
		return;
	// The flag is set before the attempt, so a creation that fails is not tried again in the next
	// frame.
	m_spawned = true;
	Emit();
}

void EnemySpawnNexus::Emit() {
	Ref<DrawnObject> created = DrawnObject::Create(m_enemyPrefabName);
	if (!created)
		return;
	engine::Vec3 place = m_owner->Root()->Position();
	created->SetRootPosition(place);
	// An enemy whose picture is still on its way comes as a placeholder.
	if (Ref<Enemy> enemy = created->AsEnemy())
		enemy->SpawnInit();
	AudioManager &audio = *AudioManager::Instance();
	audio.PlayAt_ItemLevelBased(audio.SFX_Bundle_EnemyAppear, BundlePlayTypeID::BasedOnItemLevel, place,
								created->Definition->ItemLevel);
	// About one enemy in four laughs on top of the usual sound.
	if (Globals::Chance(CHANCE_TO_LAUGH))
		AudioManager::PlayAt(&AudioManager::SFX_Bundle_EnemyLaugh, place);
	ObjectAnim::PlayNewEnemyAppear(created);
}

// A template has nothing to set in it.
void EnemySpawnNexus::Describe(engine::Description<EnemySpawnNexus> &) {}
REGISTER_COMPONENT(EnemySpawnNexus)
