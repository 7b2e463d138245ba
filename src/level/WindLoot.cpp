/*
 * Drops loot into the wind by letting two timers take turns: the spawn timer runs within a wave
 * and the wave timer between waves. Update advances just the one that m_inWaveDelay picks, so the
 * other stands still meanwhile. InitForNewLevel must run before the first Update, as it draws the
 * first count and gives both timers their ranges.
 */
#include "level/WindLoot.h"

#include "app/Game.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/RowReader.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "level/Component_WindCarried.h"

WindLoot::WindLoot(const ExcelRow &cells) : m_loot(LootTable::GetLoot_CreateIfNecessary(cells["Wind Loot"].String())) {
	RowReader row(cells);
	row.Read("Wind Loot Speed Range", m_speed_Range);
	row.Read("Wind Loot Spawn Delay Range Seconds", m_secondDelayBetweenSpawns_Range);
	row.Read("Wind Loot Count per Wave Range", m_countPerWave_Range);
	row.Read("Wind Loot Wave Delay Range Seconds", m_secondDelayBetweenWaves_Range);
}

void WindLoot::InitForNewLevel() {
	ResetSpawnCountForNewWave();
	m_spawnTimer = Timer(m_secondDelayBetweenSpawns_Range);
	m_waveTimer = Timer(m_secondDelayBetweenWaves_Range);
}

// A count of 3 gives three drops, as the third brings it to 0 and ends the wave. A drawn 0 still
// gives one try, because the count is tested after it is lowered.
void WindLoot::ResetSpawnCountForNewWave() {
	m_spawnsLeftThisWave = m_countPerWave_Range.Random();
}

// The end of a wave leaves the spawn timer run out, so the next wave begins with a thing at once.
void WindLoot::Update() {
	if (Game::IsSimulationPaused())
		return;
	Timer &timer = m_inWaveDelay ? m_waveTimer : m_spawnTimer;
	timer.Update(engine::Clock::Delta());
	if (!timer.Done())
		return;
	if (m_inWaveDelay) {
		m_inWaveDelay = false;
		ResetSpawnCountForNewWave();
	} else {
		SpawnAWindLootItem();
	}
}

void WindLoot::SpawnAWindLootItem() {
	// Counting comes first, so a wave also ends when there is no table or the table drops nothing.
	DecrementSpawnCount();
	if (engine::Ref<DrawnObject> item = m_loot ? m_loot->Drop() : nullptr) {
		engine::Ref<Component_WindCarried> wind = item->Object()->Add<Component_WindCarried>();
		wind->Init(m_speed_Range.Random());
	}
}

void WindLoot::DecrementSpawnCount() {
	if (--m_spawnsLeftThisWave > 0) {
		m_spawnTimer.Reset();
		return;
	}
	m_inWaveDelay = true;
	m_waveTimer.Reset();
	CheckForCampSnoozeTime();
}

void WindLoot::CheckForCampSnoozeTime() {
	// This has to follow the Reset of the wave timer, whose pause it replaces.
	if (Game::InAHomeArea() && Monster::AllMonstersAlseep())
		m_waveTimer.Set(s_campAllAsleepWaveTimerRange);
}

void WindLoot::AllCampMonstersAsleep() {
	float pause = s_campAllAsleepWaveTimerRange.Random();
	// Sleep can shorten a pause but not lengthen it: with 90 seconds left, a drawn 40 is taken and
	// a drawn 100 is ignored.
	if (m_inWaveDelay && pause < m_waveTimer.TimeLeft())
		m_waveTimer.TimeTravelTo(pause);
}
