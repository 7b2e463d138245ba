/*
 * Keeps what the motion components share: the creature, where it last stood, and whether a clip
 * that plays once may still finish. Attach has to run before IsHeld or WatchTravel, since both go
 * through m_creature.
 */
#include "creatures/looks/CreatureMotion.h"

#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/motion/Animator.h"

#include <random>

namespace {

// A creature that is slower than this counts as standing. The unit is world units a second.
constexpr float k_slowestTravel = 0.2f;
constexpr float k_travelLingerSeconds = 0.12f;

} // namespace

float CreatureMotion::Whim(float least, float most) {
	// Default seeding gives the same row of numbers in each run. The remainder goes from 0 to
	// 1023, so both ends can come up.
	static std::minstd_rand s_generator;
	return engine::Lerp(least, most, float(s_generator() % 1024) / 1023);
}

bool CreatureMotion::Attach() {
	m_creature = Get<DrawnObject>();
	m_lastPlace = m_creature->Position2D();
	return !m_creature->IsIcon && m_creature->MatchState() != MatchStateID::DrawOnly;
}

bool CreatureMotion::IsHeld() const {
	return m_creature->Selected() && MasterObjectMover::IsDraggingObject();
}

bool CreatureMotion::WatchTravel() {
	engine::Vec2 place = m_creature->Position2D();
	float seconds = engine::Clock::Delta();
	// Scaled by the frame's length: at 60 frames a second a step must exceed 0.2 / 60, about
	// 0.0033 units.
	bool hasMoved = Distance(place, m_lastPlace) > k_slowestTravel * seconds;
	m_travelSecondsLeft = hasMoved ? k_travelLingerSeconds : m_travelSecondsLeft - seconds;
	m_lastPlace = place;
	return m_travelSecondsLeft > 0;
}

void CreatureMotion::Keep(const std::string &clip) {
	// A clip that has ended or that loops no longer holds its place, so the asked one may start.
	if (m_isPlayingOnce && m_acts->IsPlaying() && !m_acts->IsLooping())
		return;
	m_isPlayingOnce = false;
	if (m_acts->CurrentClip() != clip)
		m_acts->Play(clip);
}

void CreatureMotion::PlayOnce(const std::string &clip) {
	m_acts->Play(clip);
	m_isPlayingOnce = true;
}

void CreatureMotion::Describe(engine::Description<CreatureMotion> &d) {
	d.Field("acts", &CreatureMotion::m_acts);
}
REGISTER_COMPONENT(CreatureMotion)
