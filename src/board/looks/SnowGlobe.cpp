/*
 * Simulates snow in a globe. The globe compares its position with that of the last frame to detect
 * a shake, then steps its flakes itself, so they have no Update of their own. Each flake moves in
 * local coordinates around the globe's centre, and is put back and slowed when it reaches the rim.
 */
#include "board/looks/SnowGlobe.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/values/Chance.h"
#include "foundation/values/Ranges.h"

#include <algorithm>
#include <cmath>

using engine::Vec2;

namespace {

constexpr float m_velocityCap = 2;
constexpr float k_turnMax = 0.2f;
constexpr float k_gravity = -0.001f;
constexpr float k_chanceOfANewTurn = 0.97f;
// The share of the velocity that is lost in a second, and the share that is kept at the rim.
const RangeF m_velocityDamp(0, 0.05f);
const RangeF m_velocityDampHitWall(0.3f, 0.6f);
const RangeF k_velocityAmp(10, 50);

Vec2 RandomUpTo(float limit) {
	return {Globals::Random(-limit, limit), Globals::Random(-limit, limit)};
}

} // namespace

// ---- The globe ----

engine::Vec3 SnowGlobeSnowSystem::Position() const {
	return Object()->Position();
}

void SnowGlobeSnowSystem::Awake() {
	// The flakes are gathered once, so one that is added later would not be stepped.
	m_snow = Object()->GetAllBelow<SnowGlobeSnowParticle>(true);
}

void SnowGlobeSnowSystem::Start() {
	m_previousPosition = Position();
	// Half the distance between the markers: at -1.5 and 1.5 the radius is 1.5. The right marker
	// must have the larger x, or every flake would count as outside.
	m_globeRadius = (m_sideMarker_right->LocalPosition().x - m_sideMarker_left->LocalPosition().x) * 0.5f;
}

void SnowGlobeSnowSystem::Update() {
	// The order matters. The old movement flag is kept before it is overwritten, the shake test
	// needs both flags, and the position is stored only after the deltas were taken. The flakes
	// come last, so that they see this frame's WasShaken.
	HadMovmentLastFrame = HasMovement;
	HasMovement = std::abs(DeltaX()) >= m_moveThreshold || std::abs(DeltaY()) >= m_moveThreshold;
	CheckForShake();
	m_previousPosition = Position();
	for (const engine::Ref<SnowGlobeSnowParticle> &flake : m_snow)
		flake->UpdateSnow();
}

void SnowGlobeSnowSystem::Describe(engine::Description<SnowGlobeSnowSystem> &d) {
	d.Field("m_sideMarker_left", &SnowGlobeSnowSystem::m_sideMarker_left);
	d.Field("m_sideMarker_right", &SnowGlobeSnowSystem::m_sideMarker_right);
}
REGISTER_COMPONENT(SnowGlobeSnowSystem)

// ---- A flake ----

Vec2 SnowGlobeSnowParticle::LocalPosition() const {
	return Object()->LocalPosition().XY();
}

void SnowGlobeSnowParticle::Awake() {
	SnowSystem = Object()->GetAbove<SnowGlobeSnowSystem>();
	m_previousLocalPosition = LocalPosition();
	m_velocity = RandomUpTo(m_velocityCap);
	ChangeTurn();
}

void SnowGlobeSnowParticle::ChangeTurn() {
	m_turn = RandomUpTo(k_turnMax);
}

void SnowGlobeSnowParticle::UpdateSnow() {
	float seconds = engine::Clock::Delta();
	if (SnowSystem->WasShaken) {
		m_velocity = RandomUpTo(m_velocityCap);
		// This may go far beyond the cap, and ApplyVelocity moves the flake before it clamps. A
		// velocity of 1.5 times 20 gives one jump of 30 units, and then drops to 2.
		m_velocity *= k_velocityAmp.Random();
	}
	m_velocity.y += seconds * k_gravity;
	Vec2 place = LocalPosition();
	ApplyVelocity(place, seconds);
	place += m_velocity * seconds;
	StayInBounds(place, seconds);
	Object()->SetLocalPosition({place.x, place.y, 0});
	m_previousLocalPosition = place;
}

// The flake moves by its whole velocity in each frame, however long that is.
void SnowGlobeSnowParticle::ApplyVelocity(Vec2 &place, float seconds) {
	place += m_velocity;
	m_velocity -= m_velocity * m_velocityDamp.Random() * seconds;
	m_velocity = {std::clamp(m_velocity.x, -m_velocityCap, m_velocityCap),
				  std::clamp(m_velocity.y, -m_velocityCap, m_velocityCap)};
}

void SnowGlobeSnowParticle::StayInBounds(Vec2 &place, float seconds) {
	if (std::hypot(place.x, place.y) < SnowSystem->GlobeRadius())
		return;
	// The last position was accepted or restored by this same check, so the flake goes back there.
	// The velocity turns round and nearly vanishes, as it is also scaled by the frame time: 2 at a
	// factor of 0.5 and 0.02 seconds becomes -0.02.
	place = m_previousLocalPosition;
	m_velocity *= -m_velocityDampHitWall.Random() * seconds;
	ApplyTurn(seconds);
}

void SnowGlobeSnowParticle::ApplyTurn(float seconds) {
	m_velocity += m_turn * seconds;
	if (Globals::Chance(k_chanceOfANewTurn))
		ChangeTurn();
}

// A template has nothing to set in it.
void SnowGlobeSnowParticle::Describe(engine::Description<SnowGlobeSnowParticle> &d) {}
REGISTER_COMPONENT(SnowGlobeSnowParticle)
