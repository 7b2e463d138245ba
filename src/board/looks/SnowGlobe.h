#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <vector>

class SnowGlobeSnowParticle;

// The glass of a snow globe. It steps the flakes below it, and notices when it is shaken: moved in two frames in a row.
class SnowGlobeSnowSystem : public engine::Component {
public:
	float X() const { return Position().x; }
	float Y() const { return Position().y; }
	engine::Vec3 Position() const;
	float DeltaX() const { return X() - m_previousPosition.x; }
	float DeltaY() const { return Y() - m_previousPosition.y; }
	float GlobeRadius() const { return m_globeRadius; }
	// A shake lasts one frame, so a globe that keeps moving is shaken in every other one.
	void CheckForShake() { WasShaken = !WasShaken && HadMovmentLastFrame && HasMovement; }

	static void Describe(engine::Description<SnowGlobeSnowSystem> &d);

	bool HadMovmentLastFrame = false;
	bool HasMovement = false;
	bool WasShaken = false;

private:
	// How far the globe must move in a frame for it to count, in world units.
	static constexpr float m_moveThreshold = 0.02f;

	void Awake() override;
	void Start() override;
	void Update() override;

	engine::Ref<engine::SceneObject> m_sideMarker_left;
	engine::Ref<engine::SceneObject> m_sideMarker_right;
	engine::Vec3 m_previousPosition;
	float m_globeRadius = 0;
	std::vector<engine::Ref<SnowGlobeSnowParticle>> m_snow;
};

// A flake in a snow globe: it drifts, comes to rest at the rim, and whirls up at a shake. All is in the globe's units.
class SnowGlobeSnowParticle : public engine::Component {
public:
	engine::Vec2 LocalPosition() const;
	void UpdateSnow();

	static void Describe(engine::Description<SnowGlobeSnowParticle> &d);

	engine::Ref<SnowGlobeSnowSystem> SnowSystem;

private:
	void Awake() override;
	void ChangeTurn();
	void ApplyTurn(float seconds);
	void ApplyVelocity(engine::Vec2 &place, float seconds);
	void StayInBounds(engine::Vec2 &place, float seconds);

	engine::Vec2 m_velocity;
	// A small steady acceleration that bends the path.
	engine::Vec2 m_turn;
	engine::Vec2 m_previousLocalPosition;
};
