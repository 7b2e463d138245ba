#pragma once

#include "engine/core/Color.h"
#include "engine/core/Description.h"
#include "engine/core/Vector.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"
#include "engine/text/EnumNames.h"

#include <vector>

namespace engine {

// A value that is drawn anew for each particle: `0.5, 1.2`, or one number for all.
struct ParticleRange {
	float min = 0;
	float max = 0;

	ParticleRange() = default;
	ParticleRange(float value) : min(value), max(value) {}
	ParticleRange(float min, float max) : min(min), max(max) {}
	ParticleRange operator*(float factor) const { return {min * factor, max * factor}; }
	float Draw() const;
};

template <>
struct FieldType<ParticleRange> : PlainFieldType<ParticleRange> {
	static ParticleRange Read(std::string_view text, FieldContext &);
	static std::string Print(const ParticleRange &value);
};

// Particles that appear at once: `0.5 10` for ten of them half a second after the start, `0 5-10` for five to ten.
struct ParticleBurst {
	float time = 0;
	int min = 0;
	int max = 0;
};

template <>
struct FieldType<ParticleBurst> : PlainFieldType<ParticleBurst> {
	static ParticleBurst Read(std::string_view text, FieldContext &);
	static std::string Print(const ParticleBurst &value);
};

// Where particles appear. From a circle or a ring they fly away from its middle, from the others along the direction.
enum class ParticleShape { Point, Line, Circle, Ring, Box };
ENUM_NAMES(ParticleShape, Point, Line, Circle, Ring, Box)

// Whose scale counts: that of all above, or the object's own alone.
enum class ParticleScaling { Hierarchy, Local };
ENUM_NAMES(ParticleScaling, Hierarchy, Local)

// Many small pictures that appear, fly and fade by themselves: sparks, smoke, falling leaves.
//
// Its look is chance of its own, so it takes nothing from the game's random numbers.
class ParticleSystem final : public Renderer {
public:
	// Starts to emit, from the beginning when it isn't running. Play, Stop and Clear act on those below it too.
	void Play();
	// Emits no more; what flies already lives on.
	void Stop();
	// Takes all particles away at once.
	void Clear();
	// Emits that many particles now, whether the system runs or not.
	void Emit(int count);

	// Whether it has particles or will still emit some. An inactive one has none.
	bool IsAlive() const;
	bool IsEmitting() const { return m_running; }
	int ParticleCount() const { return int(m_particles.size()); }

	// Makes all of it that much larger: sizes, speeds, the shape and gravity.
	void ScaleBy(float factor);

	// Emission. After its duration a system starts over or ends.
	float duration = 5;
	bool loop = true;
	// Plays whenever it becomes active.
	bool playAtStart = true;
	// Looks from the start as if it had run for a round.
	bool warm = false;
	float delay = 0;
	// Particles a second.
	float rate = 10;
	std::vector<ParticleBurst> bursts;
	int maxParticles = 1000;

	// Each particle at its start. Sizes are heights in units, angles degrees.
	ParticleRange lifetime = 1;
	ParticleRange startSize = 0.3f;
	ParticleRange startSpeed = 1;
	ParticleRange startAngle;
	ParticleRange spin;
	// Each particle takes one of these colours.
	std::vector<Color> startColors;

	ParticleShape shape = ParticleShape::Point;
	Vec2 shapeSize{1, 1};
	// Degrees from the x axis, and how far particles stray from it to both sides.
	float direction = 90;
	float spread = 25;

	// What a particle goes through in its life, evenly spaced: sizes of `0, 1, 0` swell and shrink.
	std::vector<float> sizes;
	std::vector<Color> colors;
	// A speed that is added to every particle's own, like a steady wind.
	ParticleRange windX;
	ParticleRange windY;
	float gravity = 0;
	// The share of its speed that a particle loses in a second.
	float drag = 0;
	// Turns each picture towards its flight.
	bool facesFlight = false;

	// Particles stay behind when the object moves.
	bool inWorld = false;
	ParticleScaling scaling = ParticleScaling::Hierarchy;

	// Each particle shows one of them.
	std::vector<Ref<Sprite>> sprites;

	// These factors change all particles, those in flight included.
	float sizeFactor = 1;
	float speedFactor = 1;
	float rateFactor = 1;

	// The bounds are empty, for nothing that measures an object should count its sparks.
	Bounds LocalBounds() const override { return {}; }

	static void Describe(Description<ParticleSystem> &d);

private:
	struct Particle {
		// The particle's place, in the object's own measure or in the world.
		Vec2 position;
		Vec2 velocity;
		Vec2 wind;
		float angle;
		float spin;
		float size;
		float age;
		float lifetime;
		Color color;
		uint16_t sprite;
	};

	void OnEnable() override;
	void OnDisable() override;
	void Update() override;
	void DrawQuads(DrawList &list) override;

	void Begin();
	void Advance(float seconds);
	void Fly(Particle &particle, float seconds) const;
	void Spawn(float age);
	bool WillEmit() const;
	// Turns a way in the object's own measure into one in the world.
	Vec2 Turned(Vec2 own) const;

	std::vector<Particle> m_particles;
	// Seconds into the current round; negative while it waits.
	float m_time = 0;
	// Parts of particles that are due.
	float m_owed = 0;
	bool m_running = false;
	bool m_beginsSoon = false;
};

} // namespace engine
