/*
 * Decides when enemies come into a level, in two streams that run side by side: a trickle of
 * batches up to a fixed total, and waves with pauses between them. Update first waits for the
 * level to load, then sets the director up from the level's scenario, and after that drives both
 * streams. Each has one timer for the long wait and one for the pace within a batch or wave, and
 * both spawn through TrySpawnAnEnemy, whose chance sinks as spawners are lost. A loaded record
 * replaces the set-up of timers and counts, but not the fetching of the scenario.
 */
#include "creatures/enemies/EnemyDirector.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyScenarioDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/LevelData.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

namespace {

constexpr int FIRST_FRAMES = 5;

DrawnObject::DrawnObjects Spawners() {
	const DrawnObject::DrawnObjects *spawners = DrawnObject::CategoryObjects.TryGetValue(CategoryID::GrubbetSpawner);
	return spawners ? *spawners : DrawnObject::DrawnObjects();
}

int SpawnerStrength() {
	int strength = 0;
	// The item levels are added up, so spawners of levels 1 and 3 have a strength of 4.
	for (const Ref<DrawnObject> &spawner : Spawners())
		strength += spawner->Definition->ItemLevel;
	return strength;
}

// Without a burrow enemies come from the edge of the land, where it is dead if they can.
engine::Vec2 PlaceToSpawn() {
	if (Ref<DrawnObject> spawner = Globals::RandomElement(Spawners()))
		return spawner->m_metaCell ? spawner->m_metaCell.Center : spawner->Position2D();
	const Board &board = *Board::Instance();
	return Globals::RandomElement(board.OutterRingDeadCells.empty() ? board.OutterRingCells : board.OutterRingDeadCells)
		->Center();
}

template <class Value>
auto RecordOf(const std::optional<Value> &value) {
	// An empty value stays empty in the record, which InitFromSaveData relies on to tell whether
	// the set-up had taken place.
	return value ? std::optional(value->GetSaveDataObject()) : std::nullopt;
}

} // namespace

void EnemyDirector::Update() {
	Ref<Level> level = DrawnObject::CurrentLevel();
	if (!level || !level->LoadComplete)
		return;
	if (!SetupComplete())
		return TrySetUp();
	// The timers advance only in the calls below, so both streams resume where they stopped.
	if (Game::IsSimulationPaused() || DEBUG::EnemiesOff || level->State() == LevelStateID::Complete)
		return;
	UpdateNormalSpawns();
	if (Scenario->HasOnslaughts && m_onslaughtTimer && m_onslaughtRapidSpawnTimer)
		UpdateOnslaughts();
}

// ---- Set-up ----

bool EnemyDirector::FirstFramesPassed() {
	// The count is raised before it is compared, so the sixth call is the first to pass.
	return ++m_firstFrameCount > FIRST_FRAMES;
}

void EnemyDirector::TrySetUp() {
	if (!FirstFramesPassed())
		return;
	const LevelData &level = *DrawnObject::CurrentLevel()->Data;
	Scenario = level.EnemyScenario;
	// A level without a scenario needs no director, so the component removes itself.
	if (!Scenario)
		return engine::Destroy(Ref<engine::Component>(this));
	// The record doesn't hold the scenario, which is why it is fetched above in any case. The rest
	// would overwrite the restored timers and counts.
	if (m_loadedFromSave)
		return;
	// TrySpawnAnEnemy measures the later strength against this one, so it must be taken before
	// spawners are lost.
	m_initialSpawnPointItemLevelTotal = SpawnerStrength();
	float goodSeconds = level.TimeTarget_Good;
	if (Scenario->HasOnslaughts) {
		const RangeF &pause = Scenario->Onslaught_BetweenWaveTimeRange;
		// Both wave timers must exist before SetUpNextOnslaught, which resets one and sets the
		// other. The pauses are given as shares of the target time: 0.1 to 0.2 of 300 seconds
		// makes 30 to 60 seconds.
		m_onslaughtRapidSpawnTimer = Timer();
		m_onslaughtTimeRange = RangeF(pause.Min * goodSeconds, pause.Max * goodSeconds);
		m_onslaughtTimer = Timer(*m_onslaughtTimeRange);
		SetUpNextOnslaught();
	}
	SetUpNormalSpawns(goodSeconds);
}

// The scenario's window is spread over as many batches as are to be expected.
void EnemyDirector::SetUpNormalSpawns(float goodSeconds) {
	if (Scenario->TotalEnemiesAllowed > 0) {
		// With a target of 300 seconds and a range of 0.1 to 0.7 the window is 210 - 30 = 180
		// seconds. Twelve enemies in batches of 2 on average make 6 batches, one every 30 seconds.
		float window = goodSeconds * Scenario->SpawnTimerRange.Max - goodSeconds * Scenario->SpawnTimerRange.Min;
		m_normalSpawnIntervalSeconds =
			window / (float(Scenario->TotalEnemiesAllowed) / Scenario->SpawnAtOnceRange.Midpoint());
	} else {
		m_spawnState = EnemyDirectorSpawnStateID::FinishedNormalSpawns;
	}
	// The timer is made even when no enemies are allowed, because UpdateNormalSpawns uses it in
	// every state and a record without it would count as not set up.
	m_spawnTimer = Timer(m_normalSpawnIntervalSeconds);
}

// ---- The trickle ----

void EnemyDirector::UpdateNormalSpawns() {
	m_spawnTimer->Update(engine::Clock::Delta());
	switch (m_spawnState) {
	case EnemyDirectorSpawnStateID::LeadInToSpawnZone:
		if (m_spawnTimer->Done()) {
			// This starts the timer again, so after the lead-in another full interval passes
			// before the first batch.
			SetUpNextSpawnInterval();
			m_spawnState = EnemyDirectorSpawnStateID::InSpawnZone;
		}
		return;
	case EnemyDirectorSpawnStateID::InSpawnZone:
		// The timer stays done throughout a batch, while m_rapidSpawnTimer paces the single
		// enemies. SetUpNextSpawnInterval ends the batch by restarting it.
		if (m_spawnTimer->Done())
			UpdateBatch();
		return;
	case EnemyDirectorSpawnStateID::FinishedNormalSpawns:
		return;
	}
	Globals::ReportError("Hey dude. You aren't handling a state in the EnemeyDirector Update: " + ToText(m_spawnState));
}

void EnemyDirector::UpdateBatch() {
	m_rapidSpawnTimer.Update(engine::Clock::Delta());
	if (m_rapidSpawnTimer.Going())
		return;
	// A crowd puts the rest of the batch off, but this one attempt is still made.
	if (float(Enemy::GetNumLivingEnemies()) > Scenario->MaxConcurrentEnemies)
		SetUpNextSpawnInterval();
	if (TrySpawnAnEnemy())
		m_totalSpawned_Normal++;
	// An attempt that fails uses up a place in the batch but not in the total, so the total may
	// take more batches to reach. After a crowd has put the batch off, this attempt counts as the
	// first of the next one.
	m_numSpawnedThisInterval++;
	m_rapidSpawnTimer.Reset();
	if (m_totalSpawned_Normal >= Scenario->TotalEnemiesAllowed)
		m_spawnState = EnemyDirectorSpawnStateID::FinishedNormalSpawns;
	else if (m_numSpawnedThisInterval >= m_numToSpawnThisInterval)
		SetUpNextSpawnInterval();
}

void EnemyDirector::SetUpNextSpawnInterval() {
	m_spawnTimer->Reset();
	m_numSpawnedThisInterval = 0;
	// The last batch can't exceed the total: with 12 allowed and 11 spawned, a draw of 3 becomes
	// 1.
	m_numToSpawnThisInterval =
		std::min(Scenario->SpawnAtOnceRange.Random(), Scenario->TotalEnemiesAllowed - m_totalSpawned_Normal);
}

// ---- Waves ----

void EnemyDirector::UpdateOnslaughts() {
	m_onslaughtTimer->Update(engine::Clock::Delta());
	switch (m_onslaughtState) {
	case OnslaughtStateID::NoOnslaughts:
		return;
	case OnslaughtStateID::BetweenWaves:
		if (m_onslaughtTimer->Done())
			m_onslaughtState = OnslaughtStateID::Wave;
		return;
	case OnslaughtStateID::Wave:
		return UpdateWave();
	}
	Globals::ReportError("Hey bro. You aren't handling a state in the EnemeyDirector Update: " +
						 ToText(m_onslaughtState));
}

void EnemyDirector::UpdateWave() {
	m_onslaughtRapidSpawnTimer->Update(engine::Clock::Delta());
	if (m_onslaughtRapidSpawnTimer->Going())
		return;
	// The result is ignored and each attempt counts, so lost spawners make a wave thinner but not
	// longer. These enemies count neither towards the total of the trickle nor against its crowd
	// limit.
	TrySpawnAnEnemy();
	m_onslaughtRapidSpawnTimer->Reset();
	if (++m_numSpawned_thisOnslaught >= m_numToSpawnThisOnslaught)
		SetUpNextOnslaught();
}

void EnemyDirector::SetUpNextOnslaught() {
	m_numSpawned_thisOnslaught = 0;
	m_onslaughtState = OnslaughtStateID::BetweenWaves;
	m_onslaughtWave++;
	m_onslaughtTimer->Reset();
	int base = Scenario->Onslaught_NumEnemiesRange.Random();
	// Waves grow from the second on. With a base of 4 and a multiplier of 0.5, wave 3 has 4 + 2 *
	// 0.5 * 4 = 8 enemies; the added part is rounded down.
	m_numToSpawnThisOnslaught =
		base + int(float(m_onslaughtWave - 1) * Scenario->Onslaught_WaveEnemyAdditiveMutliplier * float(base));
	// The duration is shared out among the enemies: 20 seconds for 8 of them is a pace of 2.5
	// seconds, from which each wait may differ by the leeway. The lower bounds prevent a division
	// by zero and a negative wait.
	float pace = Scenario->Onslaught_WaveDurationTimeRange.Random() / float(std::max(m_numToSpawnThisOnslaught, 1));
	float leeway = k_intervalVariationDuringOnslaughtWave / 2;
	m_onslaughtRapidSpawnTimer->Set(RangeF(std::max(pace - leeway, 0.f), pace + leeway));
}

// ---- One enemy ----

bool EnemyDirector::TrySpawnAnEnemy() {
	int strength = SpawnerStrength();
	// With a strength of 4 at the start and 3 now, the chance is 0.75. Without spawners nothing
	// comes, and a level that began without them gets nothing this way either, which also avoids
	// dividing by zero.
	if (strength == 0 || m_initialSpawnPointItemLevelTotal == 0 ||
		!Globals::Chance(float(strength) / float(m_initialSpawnPointItemLevelTotal)))
		return false;
	SpawnAnEnemy();
	return true;
}

// A level that was saved without living land is lost before the director is set up, so the level's row is asked.
void EnemyDirector::SpawnAnEnemy() {
	engine::Vec2 place = PlaceToSpawn();
	// The level picks the prefab: a 3 gives the base name followed by 3_Root.
	int level = DrawnObject::CurrentLevel()->Data->EnemyScenario->EnemyLevelsRange.Random();
	if (Ref<DrawnObject> nexus = DrawnObject::Create(k_NexusBaseName + ToText(level) + "_Root"))
		nexus->SetRootPosition(place);
}

void EnemyDirector::Cheat_SpawnNextEnemy() {
	if (!SetupComplete())
		return;
	m_spawnTimer->TimeTravelTo(0);
	if (m_spawnState == EnemyDirectorSpawnStateID::FinishedNormalSpawns) {
		engine::Log::Info("Finished all " + ToText(Scenario->TotalEnemiesAllowed) + "enemy spawns. Forcing an enemy.");
		ForceAnEnemy();
	} else {
		// This only ends the wait. The enemy still has to come through UpdateBatch, with its pace
		// and its chance.
		m_spawnState = EnemyDirectorSpawnStateID::InSpawnZone;
	}
}

void EnemyDirector::ForceNextOnslaught() {
	// This matters between waves only: a wave under way doesn't look at this timer, and it is
	// reset when the wave ends.
	if (m_onslaughtTimer)
		m_onslaughtTimer->TimeTravelTo(0);
}

// ---- Its record ----

SaveData_EnemyDirector EnemyDirector::GetSaveDataObject() const {
	// The record is still returned after the report. The pace timer of the trickle is not part of
	// it, so that one starts afresh after loading.
	if (!SetupComplete())
		Globals::RecordException("NullEnemyDirector",
								 "EnemyDirector is not setup but is queried to be saved; frame count: " +
									 ToText(m_firstFrameCount));
	return {.m_spawnState = m_spawnState,
			.m_onslaughtState = m_onslaughtState,
			.m_normalSpawnIntervalSeconds = m_normalSpawnIntervalSeconds,
			.m_numToSpawnThisInterval = m_numToSpawnThisInterval,
			.m_totalSpawned_Normal = m_totalSpawned_Normal,
			.m_numSpawned_thisOnslaught = m_numSpawned_thisOnslaught,
			.m_numSpawnedThisInterval = m_numSpawnedThisInterval,
			.m_onslaughtWave = m_onslaughtWave,
			.m_numToSpawnThisOnslaught = m_numToSpawnThisOnslaught,
			.m_onslaughtTimeRange = RecordOf(m_onslaughtTimeRange),
			.m_spawnTimer = RecordOf(m_spawnTimer),
			.m_onslaughtTimer = RecordOf(m_onslaughtTimer),
			.m_onslaughtRapidSpawnTimer = RecordOf(m_onslaughtRapidSpawnTimer),
			.m_initialSpawnPointItemLevelTotal = m_initialSpawnPointItemLevelTotal};
}

void EnemyDirector::InitFromSaveData(const SaveData_EnemyDirector &data) {
	// A record without this timer was written before the set-up, which is then still to come.
	if (!data.m_spawnTimer)
		return;
	// Tells TrySetUp to fetch the scenario and leave everything else as it is restored here.
	m_loadedFromSave = true;
	m_spawnState = data.m_spawnState;
	m_onslaughtState = data.m_onslaughtState;
	m_normalSpawnIntervalSeconds = data.m_normalSpawnIntervalSeconds;
	m_numToSpawnThisInterval = data.m_numToSpawnThisInterval;
	m_totalSpawned_Normal = data.m_totalSpawned_Normal;
	m_numSpawned_thisOnslaught = data.m_numSpawned_thisOnslaught;
	m_numSpawnedThisInterval = data.m_numSpawnedThisInterval;
	m_onslaughtWave = data.m_onslaughtWave;
	m_numToSpawnThisOnslaught = data.m_numToSpawnThisOnslaught;
	m_onslaughtTimeRange = std::optional<RangeF>(data.m_onslaughtTimeRange);
	m_spawnTimer = Timer(*data.m_spawnTimer);
	// In a record without waves these are empty and stay so, and Update then skips the waves.
	m_onslaughtTimer = std::optional<Timer>(data.m_onslaughtTimer);
	m_onslaughtRapidSpawnTimer = std::optional<Timer>(data.m_onslaughtRapidSpawnTimer);
	// Taken from the record and not measured anew, so that spawners lost before saving still lower
	// the chance.
	m_initialSpawnPointItemLevelTotal = data.m_initialSpawnPointItemLevelTotal;
}

// A scene has nothing to set in it.
void EnemyDirector::Describe(engine::Description<EnemyDirector> &) {}
REGISTER_COMPONENT(EnemyDirector)
