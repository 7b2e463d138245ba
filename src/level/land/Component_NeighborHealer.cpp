/*
 * Runs a healer through its states, one step per frame at most. On living land the countdown
 * starts with the first Update; on dead land the healer waits for NeighborWasHealed. The pulse
 * comes first and the healing a moment later, both timed by the same timer. Left alone, it heals
 * about 10.75 seconds after the countdown starts.
 */
#include "level/land/Component_NeighborHealer.h"

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "ui/sound/AudioManager.h"

using State = NeighborHealStateID;

// Hooks may come before the first frame.
void Component_NeighborHealer::Awake() {
	m_drawnObject = Get<DrawnObject>();
}

void Component_NeighborHealer::Start() {
	if (!m_drawnObject)
		Globals::ReportError("Component_NeighborHealer couldn't find DrawnObject.");
	// Icons and keyhole silhouettes only show the object, so the component takes itself off them.
	if (!m_drawnObject || m_drawnObject->IsIcon || m_drawnObject->MatchState() == MatchStateID::Keyhole) {
		SetEnabled(false);
		engine::Destroy(this);
	}
}

void Component_NeighborHealer::Init() {
	// A hook may have moved the state on before this runs, and that progress is kept.
	if (m_state == State::NotStarted && IsSelfHealed())
		m_state = State::CountDownBeforeVFX;
	m_initialized = true;
}

bool Component_NeighborHealer::IsSelfHealed() const {
	return !m_drawnObject->Dead();
}

void Component_NeighborHealer::NeighborWasHealed() {
	// A square that already lives needs no waking, and its countdown must not start over.
	if (m_drawnObject->IsDying() || IsSelfHealed())
		return;
	HealSelf();
	m_state = State::CountDownBeforeVFX;
}

void Component_NeighborHealer::Tapped() {
	// Cuts the wait short. Later states ignore the tap, so the pulse is not played twice.
	if (m_state == State::NotStarted || m_state == State::CountDownBeforeVFX)
		m_state = State::PlayVFX;
}

void Component_NeighborHealer::Update() {
	if (Game::IsSimulationPaused() || m_drawnObject->IsDying())
		return;
	// The first Update that is not paused is spent on Init alone.
	if (!m_initialized) {
		Init();
		return;
	}
	switch (m_state) {
	case State::NotStarted:
		break;
	case State::CountDownBeforeVFX:
		m_delayTimer.Update(engine::Clock::Delta());
		if (m_delayTimer.Done())
			m_state = State::PlayVFX;
		break;
	case State::PlayVFX:
		PlayPulse();
		break;
	case State::CountDownToHeal:
		m_delayTimer.Update(engine::Clock::Delta());
		if (m_delayTimer.Done())
			HealNeighbors();
		break;
	case State::Done:
		// It was held for a merge when it healed, and goes as soon as it is let go.
		m_drawnObject->TrySetToSetToDying(DeathReasonID::PurposeFulfilled);
		break;
	}
}

// Only the anchor cell is healed, so a place of any area but 1 is reported and left as it is.
void Component_NeighborHealer::HealSelf() {
	const MetaCell &place = m_drawnObject->m_metaCell;
	if (!place)
		Globals::ReportError("Neighbor Healer had a null meta cell. " + m_drawnObject->ToString());
	else if (place.Area() != 1)
		Globals::ReportError("Neighbor Healer had a meta cell with area not 1. This case is not handled yet. " +
							 m_drawnObject->ToString() + ", " + place.ToString());
	else
		place.Anchor()->TryInstantHeal();
}

void Component_NeighborHealer::PlayPulse() {
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_NeighborHealBurst, m_drawnObject->Root()->Position());
	AudioManager::PlayAt(&AudioManager::SFX_ActivateNeighborHealerWoosh, Object());
	// The countdown's timer is used again, now with the shorter wait.
	m_delayTimer.Set(k_secondsFromPulseToHeal);
	m_state = State::CountDownToHeal;
}

void Component_NeighborHealer::HealNeighbors() {
	// Set before the attempt to die: if that is refused, Update tries again in each frame, but the
	// healing is not repeated.
	m_state = State::Done;
	m_drawnObject->TrySetToSetToDying(DeathReasonID::PurposeFulfilled);
	// The sound plays only if the cell reports success.
	if (m_drawnObject->m_metaCell && m_drawnObject->m_metaCell.Anchor()->TryInfiniteHealNeighbors())
		AudioManager::PlayAt(&AudioManager::SFX_ActivateNeighborHealer, Object());
}

// A template has nothing to set in it.
void Component_NeighborHealer::Describe(engine::Description<Component_NeighborHealer> &d) {}
REGISTER_COMPONENT(Component_NeighborHealer)
