/*
 * Plays the clips of an Animation on the objects around a component. Bind ties each channel to a
 * Target and reads the events into actions, once for each animation set. Begin then hands the
 * tracks of one clip to the targets, and Update moves the time on through Move, which calls the
 * events that were passed, goes on to a loop or a following clip, and ends in Show. An event or a
 * changed object may start another clip or stop the animator, so m_current and m_run are looked at
 * again after such calls.
 */
#include "engine/motion/Animator.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/log/Log.h"
#include "engine/text/Strings.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// Paths in an animation lead through the objects as they stand.
class ObjectsAround final : public FieldContext {
public:
	explicit ObjectsAround(SceneObject &from) : m_from(from) {}

	// The answer is the object's place in m_found, and Targets hands over that same list, so a
	// value has to be read before Targets is asked for.
	int FindObject(std::string_view path) override {
		m_found.push_back(&Find(path));
		return int(m_found.size() - 1);
	}
	// Starts at the given object: "../Door" goes to the parent and from there to "Door", and "."
	// stays. Once a step finds nothing the remaining parts are skipped and the whole path is
	// reported.
	SceneObject &Find(std::string_view path) const {
		Ref<SceneObject> object = &m_from;
		for (std::string_view part : Split(path, '/'))
			if (object && part != ".")
				object = part == ".." ? object->Parent() : object->Find(part);
		if (!object)
			throw FieldError("there is no object \"" + std::string(path) + "\"");
		return *object;
	}
	FieldTargets Targets() const { return FieldTargets(m_found, 0); }

private:
	SceneObject &m_from;
	std::vector<SceneObject *> m_found;
};

using Kind = Animation::Channel::Kind;

// A field takes its values only as text, so those between two keys are read ahead.
constexpr float SAMPLES_A_SECOND = 128;

std::shared_ptr<const FieldValue> ValueOf(const FieldAccess &field, const std::array<float, 4> &numbers, size_t count) {
	std::string text;
	for (size_t i = 0; i < count; i++)
		text += (i ? ", " : "") + ToText(numbers[i]);
	FieldContext none;
	return field.Read(text, none);
}

// A whole number or a text can't glide.
bool Glides(const Animation::Track &track, const FieldAccess &field) {
	try {
		// Tries a fraction in place of each number. A field that refuses it by throwing can't take
		// the values between two keys, so its track steps.
		return track.count && ValueOf(field, {0.375f, 0.375f, 0.375f, 0.375f}, track.count);
	} catch (const FieldError &) {
		return false;
	}
}

// The samples live in the track and serve whichever animators move the same field; another field
// has them read anew. They are built aside and stored at the end, so that a value that can't be
// read leaves the track as it was.
void ReadSamples(const Animation::Track &track, const FieldAccess &field) {
	if (track.sampledFor == &field)
		return;
	std::vector<Animation::Track::Sample> samples;
	bool glides = Glides(track, field);
	FieldContext none;
	for (size_t i = 0; i < track.keys.size(); i++) {
		const Animation::Key &key = track.keys[i];
		samples.push_back({key.time, field.Read(key.value, none)});
		// Two keys with the same numbers need nothing in between, as the first sample holds until
		// the next.
		if (!glides || i + 1 == track.keys.size() || key.numbers == track.keys[i + 1].numbers)
			continue;
		// Between keys at 0 and 0.5 this adds 63 samples, from 1/128 to 63/128. The 64th would
		// fall on the second key, which adds its own.
		for (float step = 1; key.time + step / SAMPLES_A_SECOND < track.keys[i + 1].time; step++) {
			float time = key.time + step / SAMPLES_A_SECOND;
			samples.push_back({time, ValueOf(field, track.NumbersAt(time), track.count)});
		}
	}
	track.samples = std::move(samples);
	track.sampledFor = &field;
}

// What moves may reach beyond its bounds, so they count twice as large.
bool IsInView(const Renderer &renderer) {
	Bounds bounds = renderer.WorldBounds();
	bounds = Bounds::Around(bounds.Center(), bounds.Size() * 2);
	return std::ranges::any_of(Camera::InOrder(), [&](const Camera *camera) {
		return camera->Draws(renderer.Object()->Layer()) && camera->View().Overlaps(bounds);
	});
}

// Runs a step of binding. When it fails, the line is reported and the answer is false.
template <class F>
bool Fits(const Animation &animation, int line, F &&step) {
	try {
		step();
		return true;
	} catch (const FieldError &error) {
		Log::Error("animation " + animation.Name() + ", line " + std::to_string(line) + ": " + error.what());
		return false;
	}
}

} // namespace

// A channel with the object that it moves.
struct Animator::Target {
	// Stays null when binding fails, and Show then passes the target over.
	Ref<SceneObject> object;
	Kind kind = Kind::Field;
	// What the current clip does with it, if anything.
	const Animation::Track *track = nullptr;
	// A position, a scale or degrees: as it stood at first, when the clip began, and now.
	Vec3 rest, from, shown;
	bool restsActive = true;
	// Whether the value has gone back to rest and needs no more work.
	bool isHome = true;

	Ref<Component> component;
	const FieldAccess *field = nullptr;
	// The sample last given to the component, kept to tell whether the next one differs. Begin
	// clears it, so a new clip sets its first value even if that is the same sample.
	const FieldValue *applied = nullptr;

	void Bind(const Animation::Channel &channel, SceneObject &top) {
		SceneObject &found = ObjectsAround(top).Find(channel.object);
		kind = channel.kind;
		if (kind == Kind::Field) {
			size_t dot = channel.field.find('.');
			for (Component *one : found.Components())
				if (one->Type().name == channel.field.substr(0, dot))
					component = one;
			field = component ? component->Type().Field(channel.field.substr(dot + 1)) : nullptr;
			if (!field)
				throw FieldError("\"" + found.Name() + "\" has no " + channel.field);
		}
		// Set only after the checks above, so a channel that doesn't fit leaves no object behind.
		object = &found;
		restsActive = found.IsActiveSelf();
		if (kind == Kind::Rotation)
			rest = found.LocalRotation().IsNone() ? Vec3() : found.LocalRotation().ToDegrees();
		else
			rest = kind == Kind::Position ? found.LocalPosition() : found.LocalScale();
		shown = rest;
	}

	void Show(float time, float blended, bool poses) {
		// Without a track there is work only for poses on their way back to rest. A target that no
		// clip has moved yet is home from the start and isn't written to.
		if ((!track && (!poses || isHome)) || !object)
			return;
		// Being home is noted in the same pass that writes the rest for the last time, when the
		// blend is complete.
		isHome = !track && blended >= 1;
		if (kind == Kind::Field)
			ShowField(time);
		else if (kind == Kind::Active)
			object->SetActive(track ? track->keys[track->KeyAt(time)].value == "yes" : restsActive);
		else
			ShowPlace(track ? PlaceAt(time, poses) : rest, blended);
	}

	void ShowField(float time) {
		if (!track || !component)
			return;
		ReadSamples(*track, *field);
		// Finds the first sample later than the time and takes the one before it; ahead of the
		// first sample, the first one holds.
		auto after = std::ranges::upper_bound(track->samples, time, {}, &Animation::Track::Sample::time);
		const FieldValue *value = (after == track->samples.begin() ? after : after - 1)->value.get();
		if (std::exchange(applied, value) != value)
			value->ApplyTo(*component, FieldTargets());
	}

	Vec3 PlaceAt(float time, bool poses) const {
		auto [x, y, z, unused] = track->NumbersAt(time);
		// A single number turns about z. For poses the degrees are added to the rest: 30 on a rest
		// of 10 gives 40.
		if (kind == Kind::Rotation)
			return (track->count == 1 ? Vec3(0, 0, x) : Vec3(x, y, z)) + (poses ? rest : Vec3());
		bool hasZ = track->count == 3;
		if (kind == Kind::Position)
			return poses ? rest + Vec3(x, y, z) : Vec3(x, y, hasZ ? z : object->LocalPosition().z);
		// Scales of poses multiply the rest: 1.5 on a rest of 2 gives 3. Without a third number z
		// is multiplied by 1, since the 0 that the key holds there would flatten the object.
		return poses ? rest.Times({x, y, hasZ ? z : 1}) : Vec3(x, y, hasZ ? z : object->LocalScale().z);
	}

	void ShowPlace(Vec3 place, float blended) {
		// What has turned once round doesn't turn back.
		if (blended < 1 && kind == Kind::Rotation)
			from.z = place.z + std::remainder(from.z - place.z, 360.0f);
		// Kept even in the middle of a blend, because Begin takes it as the start of the next one.
		// In the turn above, from 350 to 10 degrees, the remainder of 340 is -20, so the start
		// becomes -10 and the object turns 20 degrees onward.
		shown = blended < 1 ? Lerp(from, place, Eased(EaseType::InOutSine, blended)) : place;
		if (kind == Kind::Position)
			object->SetLocalPosition(shown);
		else if (kind == Kind::Scale)
			object->SetLocalScale(shown);
		else
			object->SetLocalRotation(shown.x == 0 && shown.y == 0 ? Quat::AboutZ(shown.z) : Quat::FromDegrees(shown));
	}
};

// Both stand here and not in the header, where Target is incomplete and a vector of it can't be
// destroyed.
Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::SetAnimation(Ref<Animation> animation) {
	m_animation = animation;
	// Targets point into the tracks of the old animation, so they go before anything is shown
	// again. The objects stay as they are, and the next Bind takes that as their rest.
	m_targets.clear();
	m_actions.clear();
	m_current = nullptr;
	if (IsActiveAndEnabled())
		OnEnable();
}

void Animator::OnEnable() {
	if (!m_animation)
		return;
	// Targets that are already bound are kept, so the rest is still how the objects stood when
	// first bound, not how the last run left them.
	if (m_targets.empty() && m_actions.empty())
		Bind();
	Begin(m_animation->clips.front());
	// Begin comes first: without a current clip Advance would just store the seconds again. They
	// are kept, so each time the animator becomes active it starts with the same lead.
	Advance(m_lead);
}

void Animator::OnDisable() {
	m_current = nullptr;
}

// What doesn't fit these objects is reported and left out.
void Animator::Bind() {
	const Animation &animation = *m_animation;
	// A target has the index of its channel, by which Begin finds it. The size is settled before
	// anything is bound.
	m_targets.resize(animation.channels.size());
	for (size_t i = 0; i < m_targets.size(); i++)
		Fits(animation, animation.channels[i].line, [&] { m_targets[i].Bind(animation.channels[i], *Object()); });
	for (const Animation::Clip &clip : animation.clips) {
		// Samples are read now so that a bad value is reported at once and the work isn't left to
		// the first showing. A failure drops the target for the other clips too.
		for (const Animation::Track &track : clip.tracks)
			if (Target &target = m_targets[track.channel]; target.field)
				if (!Fits(animation, track.line, [&] { ReadSamples(track, *target.field); }))
					target.object = nullptr;
		for (const Animation::Event &event : clip.events)
			Fits(animation, event.line, [&, &action = m_actions.emplace_back()] {
				ObjectsAround around(*Object());
				auto stored = FieldType<Action>::Read(event.action, around);
				FieldType<Action>::Assign(action, stored, around.Targets());
			});
	}
}

// The clip has to be an element of the animation's own list, since the loop below walks that list
// until it reaches its address.
void Animator::Begin(const Animation::Clip &clip) {
	m_blended = m_current && blend > 0 ? 0 : 1;
	m_current = &clip;
	// Tells CallEvents that a clip was begun, even if it is the same one again.
	m_run++;
	m_time = 0;
	m_nextEvent = 0;
	m_firstAction = 0;
	// Clips with 2 and 3 events put the first action of the third clip at 5.
	for (const Animation::Clip *earlier = m_animation->clips.data(); earlier != &clip; earlier++)
		m_firstAction += earlier->events.size();
	for (Target &target : m_targets) {
		// Blending sets out from what is shown now, which may itself be halfway between two clips.
		target.from = target.shown;
		target.track = nullptr;
		target.applied = nullptr;
	}
	for (const Animation::Track &track : clip.tracks)
		m_targets[track.channel].track = &track;
	Show();
}

void Animator::SetTrigger(const std::string &trigger) {
	if (!m_current)
		return;
	// The first clip in the order of the file wins, and it may be the current one, which then
	// starts over.
	for (const Animation::Clip &clip : m_animation->clips)
		if (std::ranges::count(clip.triggers, trigger) &&
			(clip.from.empty() || std::ranges::count(clip.from, m_current->name)))
			return Begin(clip);
}

void Animator::Play(const std::string &name) {
	if (!m_current)
		return;
	auto clip = std::ranges::find(m_animation->clips, name, &Animation::Clip::name);
	if (clip == m_animation->clips.end())
		return Log::Error("The animation " + m_animation->Name() + " has no clip " + name + ".");
	Begin(*clip);
}

void Animator::Advance(float seconds) {
	if (m_current)
		Move(seconds, false);
	else
		m_lead = seconds;
}

// A second call before the animator is active replaces the first; the seconds don't add up.
std::string Animator::CurrentClip() const {
	return m_current ? m_current->name : std::string();
}

bool Animator::IsPlaying() const {
	return m_current && (m_current->loop || m_time < m_current->length);
}

void Animator::Update() {
	if (!m_current || !m_animation)
		return;
	float seconds = realTime ? Clock::RealDelta() : Clock::Delta();
	// The blend runs in plain seconds, untouched by the speed: with a blend of 0.2 a frame of 0.05
	// adds a quarter. It comes before Move, which shows the result.
	if (m_blended < 1)
		m_blended = blend > 0 ? std::min(1.0f, m_blended + seconds / blend) : 1;
	Move(seconds * speed, true);
}

bool Animator::CallEvents(float until, bool withEvents) {
	unsigned run = m_run;
	while (m_nextEvent < m_current->events.size() && m_current->events[m_nextEvent].time <= until) {
		// Counted on before the call, because an event that begins a clip sets m_nextEvent to 0,
		// and that must stand.
		size_t index = m_firstAction + m_nextEvent++;
		if (!withEvents)
			continue;
		// The event may take the animation away, and its own action with it.
		Guarded(m_animation->Name(), [action = m_actions[index]] { action(); });
		// After a change the time and the indices belong to another clip, so the caller must stop
		// as well.
		if (!m_current || m_run != run)
			return false;
	}
	return true;
}

void Animator::Move(float seconds, bool withEvents) {
	// One step may pass several ends. In a loop of length 1 at 0.9, a step of 0.35 calls the
	// events up to 1, then starts over with 0.25 left and calls those up to 0.25.
	while (true) {
		const Animation::Clip &clip = *m_current;
		float target = m_time + seconds;
		m_time = std::min(target, clip.length);
		if (!CallEvents(m_time, withEvents))
			return;
		// A clip of no length stops here even if it loops, as it would use up no time and the loop
		// would not end.
		if (target < clip.length || (!clip.loop && clip.next.empty()) || clip.length <= 0)
			break;
		seconds = target - clip.length;
		if (clip.loop) {
			m_time = 0;
			m_nextEvent = 0;
			continue;
		}
		// The next clip goes on from how this one ends.
		Show();
		Play(clip.next);
		// Showing may switch objects off, and the animator's own with them, which leaves no
		// current clip.
		if (!m_current)
			return;
	}
	Show();
}

void Animator::Show() {
	// The time has already moved on, so once a camera sees the renderer the next call shows the
	// present state, not the one that was left.
	if (restsWith && !IsInView(*restsWith))
		return;
	for (size_t i = 0; i < m_targets.size(); i++)
		m_targets[i].Show(m_time, m_blended, poses);
}

void Animator::Describe(Description<Animator> &d) {
	// Goes through the setter because a new animation needs new targets. The other fields are read
	// afresh while playing and can be written directly.
	d.Field("animation", &Animator::CurrentAnimation, &Animator::SetAnimation);
	d.Field("speed", &Animator::speed);
	d.Field("realTime", &Animator::realTime);
	d.Field("blend", &Animator::blend);
	d.Field("poses", &Animator::poses);
	d.Field("restsWith", &Animator::restsWith);
	d.Operation("SetTrigger", &Animator::SetTrigger);
	d.Operation("Play", &Animator::Play);
}
REGISTER_COMPONENT(Animator)

} // namespace engine
