/*
 * Counts down to a pulse, drops a random number of things near the object, and starts over. Init
 * supplies the object and its definition and has to run before Start, which already rolls the
 * first wait from them. Update then drives the countdown, the pulses and the progress bar, while
 * the charges left are kept on the object itself.
 */
#include "board/behaviours/Component_Spawner.h"

#include "app/Game.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabNames.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

void Component_Spawner::Init(Ref<DrawnObject> drawnObject) {
	m_drawnObject = drawnObject;
	m_spawnDef = drawnObject->Definition->SpawnDefinition;
}

void Component_Spawner::Start() {
	ResetSpawnTimer();
	TryAddProgressMeter();
}

void Component_Spawner::ResetSpawnTimer() {
	// Both values start equal. The initial one stays fixed as the measure for the bar, since each
	// wait is rolled anew.
	m_timeToNextSpawn = m_initialTimeToNextSpawn = m_spawnDef->SpawnPulseSecondsRange.Random();
}

void Component_Spawner::TryAddProgressMeter() {
	if (!Game::InLevelOrHome() || !m_spawnDef->ShowProgressBar)
		return;
	if (m_drawnObject->HasProgressMeter()) {
		Globals::ReportError(
			"Trying to attach a Spawner Progress Meter to an object that already has a progress meter.");
		return;
	}
	m_progressMeter = m_drawnObject->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorldEmit, false, 0);
	UpdateSpawnProgressMeter();
}

void Component_Spawner::Update() {
	if (Game::IsSimulationPaused() || !Game::InLevelOrHome() || Game::InAnEventArea_Type2_ScorePuzzle())
		return;
	// The last charge is noticed in the frame after its pulse, and the component then switches
	// itself off.
	if (!m_spawnDef->HasInfiniteSpawns() && m_drawnObject->m_spawnChargesLeft < 1) {
		SetEnabled(false);
		return;
	}
	// While the object can't spawn, the countdown stands still and resumes where it stopped.
	if (!m_drawnObject->CanSpawnObjectsRightNow())
		return;
	m_timeToNextSpawn -= engine::Clock::Delta();
	if (m_timeToNextSpawn <= 0)
		TrySpawn();
	UpdateSpawnProgressMeter();
}

// A pulse that a full board cuts short uses no charge.
void Component_Spawner::TrySpawn() {
	int wanted = m_spawnDef->SpawnCountPerPulse.Random();
	int made = 0;
	while (made < wanted && SpawnSomething())
		made++;
	// If 3 are wanted and 2 fit, the 2 stay on the board but no charge is spent. A roll of 0 costs
	// nothing either.
	if (made == wanted && made > 0) {
		ObjectAnim::PlaySpawnedSomething(m_drawnObject);
		if (!m_spawnDef->HasInfiniteSpawns())
			m_drawnObject->m_spawnChargesLeft--;
	}
	// A failed pulse also waits a full interval, so a full board isn't tried again every frame.
	ResetSpawnTimer();
}

bool Component_Spawner::SpawnSomething() {
	engine::Def<LootTable> loot = m_spawnDef->SpawnNearby_LootTable();
	Ref<DrawnObject> item =
		loot ? loot->TryDropWithinRadius(m_drawnObject, m_spawnDef->SpawnRadius, !m_spawnDef->SuppressSpawnSwoop)
			 : nullptr;
	if (!item)
		return false;
	AudioManager &audio = *AudioManager::Instance();
	Ref<engine::AudioClip> sound = m_spawnDef->SFX_SpawnItem();
	// The definition's own sound goes first, with the general one as a fallback.
	audio.PlayAt(sound ? sound : audio.SFX_ObjectGrowsOrMiscAppears, item->Object());
	return true;
}

void Component_Spawner::UpdateSpawnProgressMeter() {
	// The bar fills as time runs out: with 4 of 10 seconds left it stands at 0.6.
	if (m_progressMeter && m_progressMeter->ProgressBarSlider)
		m_progressMeter->ProgressBarSlider->SetValue(1 - m_timeToNextSpawn / m_initialTimeToNextSpawn);
}

// A template has nothing to set in it.
void Component_Spawner::Describe(engine::Description<Component_Spawner> &d) {}
REGISTER_COMPONENT(Component_Spawner)
