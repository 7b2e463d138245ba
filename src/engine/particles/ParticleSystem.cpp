/*
 * Plays a particle effect: it spawns particles at a steady rate and in bursts, flies them until
 * their lifetime is over and draws each as a quad. Update begins a system that waits for it and
 * hands the frame's time to Advance, which moves the old particles, removes the dead and spawns
 * new ones; DrawQuads then reads colors and sizes off the age of each. Particles live either in
 * the object's own space, transformed as they are drawn, or in the world, transformed once in
 * Spawn. The settings can also be read from and printed as text.
 */
#include "engine/particles/ParticleSystem.h"

#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace engine {

namespace {

// Draws a number from 0 to below 1.
float Chance() {
	// Must not be 0, or the shifts would give 0 for ever.
	static uint32_t s_state = 0x2545F491;
	s_state ^= s_state << 13;
	s_state ^= s_state >> 17;
	s_state ^= s_state << 5;
	// The upper 24 bits fit a float exactly, so the result stays below 1, and a list's size times
	// it can serve as an index.
	return float(s_state >> 8) / float(1 << 24);
}

float Between(float min, float max) {
	return min + (max - min) * Chance();
}

Vec2 Towards(float degrees) {
	return {std::cos(degrees * DEGREES_TO_RADIANS), std::sin(degrees * DEGREES_TO_RADIANS)};
}

// The value at that share of a life, of some that are spread evenly over it.
template <class T>
T Along(const std::vector<T> &values, float share) {
	// The list must not be empty, which the callers check. With three values and a share of 0.75
	// the place is 1.5, halfway between the second and the third; past the end the last value
	// holds.
	float place = share * float(values.size() - 1);
	size_t at = std::min(size_t(place), values.size() - 1);
	return Lerp(values[at], values[std::min(at + 1, values.size() - 1)], place - float(at));
}

template <class F>
void ForAllBelow(ParticleSystem &top, F &&act) {
	for (const Ref<ParticleSystem> &system : top.Object()->GetAllBelow<ParticleSystem>())
		act(*system);
}

} // namespace

float ParticleRange::Draw() const {
	return min == max ? min : Between(min, max);
}

ParticleRange FieldType<ParticleRange>::Read(std::string_view text, FieldContext &) {
	std::vector<std::string> parts = SplitFieldList(text);
	if (parts.empty() || parts.size() > 2)
		throw FieldError("\"" + std::string(text) + "\" is neither a number nor two");
	// A single number is both first and last, so it gives a range without width.
	return {ReadFieldFloat(parts.front()), ReadFieldFloat(parts.back())};
}

std::string FieldType<ParticleRange>::Print(const ParticleRange &value) {
	return value.min == value.max ? ToText(value.min) : ToText(value.min) + ", " + ToText(value.max);
}

ParticleBurst FieldType<ParticleBurst>::Read(std::string_view text, FieldContext &) {
	std::vector<std::string_view> parts = Split(Trim(text), ' ');
	if (parts.size() != 2)
		throw FieldError("\"" + std::string(text) + "\" is no burst: it needs a time and a count");
	// "0.5 3-6" means three to six particles at half a second; "0.5 3" has one count, which serves
	// as both bounds.
	std::vector<std::string_view> counts = Split(parts[1], '-');
	if (counts.size() > 2)
		throw FieldError("\"" + std::string(parts[1]) + "\" is no count");
	return {ReadFieldFloat(parts[0]), int(ReadFieldInteger(counts.front(), 0, 10000)),
			int(ReadFieldInteger(counts.back(), 0, 10000))};
}

std::string FieldType<ParticleBurst>::Print(const ParticleBurst &value) {
	// Leaves out the second count if both are equal, in the form that Read takes back.
	std::string text = ToText(value.time) + " " + std::to_string(value.min);
	return value.min == value.max ? text : text + "-" + std::to_string(value.max);
}

// Playing

void ParticleSystem::OnEnable() {
	Renderer::OnEnable();
	// Only noted here; the next Update begins it. A Stop before that takes the note back.
	m_beginsSoon = playAtStart;
}

void ParticleSystem::OnDisable() {
	Renderer::OnDisable();
	m_particles.clear();
	m_running = m_beginsSoon = false;
}

void ParticleSystem::Begin() {
	m_beginsSoon = false;
	if (m_running)
		return;
	// Has to be set before the warming below, as Advance spawns nothing while the system does not
	// run.
	m_running = true;
	// A delay is time below 0, during which neither the rate nor bursts from 0 on give anything.
	m_time = -delay;
	m_owed = 0;
	if (warm && loop) {
		constexpr float STEP = 0.05f;
		// Plays one duration in advance, so that the effect appears in full flow: 5 seconds take
		// about 100 steps. A delay uses up part of that time.
		for (float passed = 0; passed < duration; passed += STEP)
			Advance(STEP);
	}
}

void ParticleSystem::Play() {
	ForAllBelow(*this, [](ParticleSystem &system) { system.Begin(); });
}

void ParticleSystem::Stop() {
	// Particles already in flight live on to their end; Clear is what removes them.
	ForAllBelow(*this, [](ParticleSystem &system) { system.m_running = system.m_beginsSoon = false; });
}

void ParticleSystem::Clear() {
	ForAllBelow(*this, [](ParticleSystem &system) { system.m_particles.clear(); });
}

// Works on this system alone, without those below it, and also while it does not run.
void ParticleSystem::Emit(int count) {
	for (int i = 0; i < count; i++)
		Spawn(0);
}

bool ParticleSystem::WillEmit() const {
	if (rate > 0 || (loop && !bursts.empty()))
		return true;
	// Without a rate or a loop, only bursts still ahead can give something.
	for (const ParticleBurst &burst : bursts)
		if (burst.time >= m_time)
			return true;
	return false;
}

bool ParticleSystem::IsAlive() const {
	return !m_particles.empty() || m_beginsSoon || (m_running && WillEmit());
}

// Scales what is a length or a speed, not angles, times or drag. Particles in flight keep their
// size and velocity, but the new gravity pulls them at once.
void ParticleSystem::ScaleBy(float factor) {
	startSize = startSize * factor;
	startSpeed = startSpeed * factor;
	windX = windX * factor;
	windY = windY * factor;
	shapeSize *= factor;
	gravity *= factor;
}

// Flying

Vec2 ParticleSystem::Turned(Vec2 own) const {
	// As the difference of two world points, this carries the scales of all parents. The other way
	// takes the full rotation but only the object's own scale.
	if (scaling == ParticleScaling::Hierarchy)
		return (Object()->ToWorld(Vec3(own)) - Object()->Position()).XY();
	return (Object()->Rotation() * Vec3(own).Times(Object()->LocalScale())).XY();
}

// The age is how long before the end of this step the particle appeared; it is flown that far
// before it joins the list.
void ParticleSystem::Spawn(float age) {
	// Beyond the limit new particles are dropped, not put off.
	if (int(m_particles.size()) >= maxParticles)
		return;
	Particle particle;
	float flight = direction + Between(-spread, spread);
	switch (shape) {
	case ParticleShape::Point:
		break;
	case ParticleShape::Line:
		particle.position.x = Between(-0.5f, 0.5f) * shapeSize.x;
		break;
	case ParticleShape::Box:
		particle.position = {Between(-0.5f, 0.5f) * shapeSize.x, Between(-0.5f, 0.5f) * shapeSize.y};
		break;
	case ParticleShape::Circle:
	case ParticleShape::Ring: {
		// Flies straight out from the middle, so direction and spread have no effect on these
		// shapes.
		flight = Between(0, 360);
		// The root spreads particles evenly over the area, where a plain share would crowd them in
		// the middle: a chance of 0.25 lands at half the radius. The size is a full width, hence
		// the 0.5.
		float away = shape == ParticleShape::Ring ? 0.5f : 0.5f * std::sqrt(Chance());
		particle.position = {Towards(flight).x * shapeSize.x * away, Towards(flight).y * shapeSize.y * away};
	}
	}
	particle.velocity = Towards(flight) * startSpeed.Draw();
	particle.wind = {windX.Draw(), windY.Draw()};
	particle.angle = startAngle.Draw();
	particle.spin = spin.Draw();
	particle.size = startSize.Draw();
	particle.age = 0;
	// Never 0, because DrawQuads divides the age by it.
	particle.lifetime = std::max(lifetime.Draw(), 0.001f);
	particle.color = startColors.empty() ? Color() : startColors[size_t(Chance() * float(startColors.size()))];
	particle.sprite = uint16_t(Chance() * float(sprites.size()));
	// From here on the particle is free of the object: later moves of the emitter do not carry it
	// along.
	if (inWorld) {
		particle.position = Object()->Position().XY() + Turned(particle.position);
		particle.velocity = Turned(particle.velocity);
		particle.wind = Turned(particle.wind);
		particle.size *= Turned({0, 1}).Length();
	}
	Fly(particle, age);
	m_particles.push_back(particle);
}

void ParticleSystem::Fly(Particle &particle, float seconds) const {
	particle.age += seconds;
	// Velocity changes before the position does. Gravity and drag act on the velocity alone, so
	// the wind stays as strong as it was drawn.
	particle.velocity.y -= gravity * seconds;
	// An exponential makes drag independent of the frame rate: two steps of 0.05 seconds slow a
	// particle as much as one of 0.1.
	if (drag > 0)
		particle.velocity *= std::exp(-drag * seconds);
	particle.position += (particle.velocity + particle.wind) * (speedFactor * seconds);
	particle.angle += particle.spin * seconds;
}

void ParticleSystem::Advance(float seconds) {
	// Old particles move before new ones are added, since Spawn has already flown those for their
	// part of the frame.
	for (Particle &particle : m_particles)
		Fly(particle, seconds);
	std::erase_if(m_particles, [](const Particle &particle) { return particle.age >= particle.lifetime; });
	if (!m_running)
		return;

	float before = m_time;
	m_time += seconds;
	float end = loop ? m_time : std::min(m_time, duration);
	if (end > 0) {
		// Only the part of the step after the delay and within the duration counts, and a fraction
		// of a particle is carried on to the next frame.
		m_owed += rate * rateFactor * (end - std::max(before, 0.0f));
		// Each appeared at its own moment since the last frame, so a fast stream has no gaps.
		float perParticle = rate * rateFactor > 0 ? 1 / (rate * rateFactor) : 0;
		// At a rate of 100 and a frame of 0.025 seconds 2.5 are owed: two appear, with ages of
		// 0.015 and 0.005, and 0.5 is left.
		for (; m_owed >= 1; m_owed--)
			Spawn(std::min((m_owed - 1) * perParticle, seconds));
	}
	// The step takes in its start but not its end, so neighboring steps do not fire the same burst
	// twice. Both counts can come up: for 3-6 the chance picks 0 to 3 more than 3.
	for (const ParticleBurst &burst : bursts)
		if (burst.time < m_time && burst.time >= before && burst.time <= duration)
			Emit(burst.min + int(Chance() * float(burst.max - burst.min + 1)));
	if (m_time >= duration) {
		m_running = loop;
		// Starts again at exactly 0 and not at the overshoot, or a burst at time 0 would lie
		// before the next step and be missed.
		m_time = 0;
	}
}

void ParticleSystem::Update() {
	if (m_beginsSoon)
		Begin();
	// Goes on after the emission has ended, until the last particle has died.
	if (m_running || !m_particles.empty())
		Advance(Clock::Delta());
}

// Drawing

void ParticleSystem::DrawQuads(DrawList &list) {
	Vec2 origin = Object()->Position().XY();
	// The object's axes as they are seen in the world, scale included; used for particles that
	// live in its own space.
	Vec2 right = Turned({1, 0});
	Vec2 up = Turned({0, 1});
	for (const Particle &particle : m_particles) {
		float share = particle.age / particle.lifetime;
		// The color over life tints the color the particle was born with and does not replace it.
		Color color = colors.empty() ? particle.color : particle.color * Along(colors, share);
		float height = particle.size * sizeFactor * (sizes.empty() ? 1 : Along(sizes, share));
		if (color.a <= 0 || height <= 0)
			continue;

		Sprite *sprite = sprites.empty() ? nullptr : sprites[particle.sprite].Get();
		// The size is the height; the width follows the sprite's proportions, so a sprite of 64 by
		// 32 is drawn twice as wide as high.
		float width = sprite && sprite->Height() > 0 ? height * sprite->Width() / sprite->Height() : height;
		float angle = particle.angle;
		// The flight direction is added to the particle's own angle, so its spin still shows. A
		// particle at rest has no direction to face.
		if (Vec2 flight = particle.velocity + particle.wind; facesFlight && flight.LengthSquared() > 0)
			angle += std::atan2(flight.y, flight.x) * RADIANS_TO_DEGREES;
		Vec2 ahead = Towards(angle);
		Vec2 halfWidth = ahead * (width / 2);
		Vec2 halfHeight = Vec2{-ahead.y, ahead.x} * (height / 2);
		Vec2 middle = particle.position;
		// World particles got their turn and scale in Spawn; applying them here again would double
		// them.
		if (!inWorld) {
			middle = origin + right * middle.x + up * middle.y;
			halfWidth = right * halfWidth.x + up * halfWidth.y;
			halfHeight = right * halfHeight.x + up * halfHeight.y;
		}
		const Vec2 corners[4] = {middle - halfWidth - halfHeight, middle + halfWidth - halfHeight,
								 middle + halfWidth + halfHeight, middle - halfWidth + halfHeight};
		if (sprite && sprite->Source())
			list.Quad(*sprite->Source(), corners, sprite->TextureRect(), color);
		else
			list.Fill(corners, color);
	}
}

// The factors for rate, speed and size that Advance, Fly and DrawQuads multiply in are not among
// these fields.
void ParticleSystem::Describe(Description<ParticleSystem> &d) {
	d.Base<Renderer>();
	d.Field("duration", &ParticleSystem::duration);
	d.Field("loop", &ParticleSystem::loop);
	d.Field("playAtStart", &ParticleSystem::playAtStart);
	d.Field("warm", &ParticleSystem::warm);
	d.Field("delay", &ParticleSystem::delay);
	d.Field("rate", &ParticleSystem::rate);
	d.Field("bursts", &ParticleSystem::bursts);
	d.Field("maxParticles", &ParticleSystem::maxParticles);
	d.Field("lifetime", &ParticleSystem::lifetime);
	d.Field("startSize", &ParticleSystem::startSize);
	d.Field("startSpeed", &ParticleSystem::startSpeed);
	d.Field("startAngle", &ParticleSystem::startAngle);
	d.Field("spin", &ParticleSystem::spin);
	d.Field("startColors", &ParticleSystem::startColors);
	d.Field("shape", &ParticleSystem::shape);
	d.Field("shapeSize", &ParticleSystem::shapeSize);
	d.Field("direction", &ParticleSystem::direction);
	d.Field("spread", &ParticleSystem::spread);
	d.Field("sizes", &ParticleSystem::sizes);
	d.Field("colors", &ParticleSystem::colors);
	d.Field("windX", &ParticleSystem::windX);
	d.Field("windY", &ParticleSystem::windY);
	d.Field("gravity", &ParticleSystem::gravity);
	d.Field("drag", &ParticleSystem::drag);
	d.Field("facesFlight", &ParticleSystem::facesFlight);
	d.Field("inWorld", &ParticleSystem::inWorld);
	d.Field("scaling", &ParticleSystem::scaling);
	d.Field("sprites", &ParticleSystem::sprites);
	d.Operation("Play", &ParticleSystem::Play);
	d.Operation("Stop", &ParticleSystem::Stop);
	d.Operation("Clear", &ParticleSystem::Clear);
	d.Operation("Emit", &ParticleSystem::Emit);
}
REGISTER_COMPONENT(ParticleSystem)

} // namespace engine
