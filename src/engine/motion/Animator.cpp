#include "engine/motion/Animator.h"

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"

#include <algorithm>
#include <optional>

namespace engine {

namespace {

// Paths in an animation lead through the objects as they stand.
class ObjectsAround final : public FieldContext {
public:
	explicit ObjectsAround(SceneObject &from) : m_from(from) {}

	int FindObject(std::string_view path) override {
		m_found.push_back(&Find(path));
		return int(m_found.size() - 1);
	}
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

// The numbers of a value that can glide; none for any other.
std::vector<float> NumbersOf(const std::string &value) {
	std::vector<float> numbers;
	if (value.starts_with('#')) {
		FieldContext none;
		Color color = FieldType<Color>::Read(value, none);
		return {color.r, color.g, color.b, color.a};
	}
	for (const std::string &part : SplitFieldList(value)) {
		std::optional<float> number = ParseFloat(part);
		if (!number)
			return {};
		numbers.push_back(*number);
	}
	return numbers;
}

std::string TextOf(const std::vector<float> &numbers) {
	std::string text;
	for (float number : numbers)
		text += (text.empty() ? "" : ", ") + ToText(number);
	return text;
}

// A track with the object that it moves.
class BoundTrack {
public:
	BoundTrack(const Animation::Track &track, SceneObject &from) : m_track(track) {
		m_object = &ObjectsAround(from).Find(track.object);
		for (const Animation::Key &key : track.keys)
			m_numbers.push_back(NumbersOf(key.value));
		size_t count = m_numbers.front().size();
		bool glides =
			count && std::all_of(m_numbers.begin(), m_numbers.end(),
								 [count](const std::vector<float> &numbers) { return numbers.size() == count; });

		size_t dot = track.field.find('.');
		if (dot == track.field.npos) {
			static constexpr std::string_view OWN[] = {"position", "scale", "rotation"};
			m_own = int(std::find(std::begin(OWN), std::end(OWN), track.field) - OWN);
			if (m_own == ACTIVE && track.field != "active")
				throw FieldError("an object has no \"" + track.field + "\"");
			if (m_own != ACTIVE && (!glides || count > 3 || (m_own != ROTATION && count < 2)))
				throw FieldError("\"" + track.field + "\" needs " + (m_own == ROTATION ? "degrees" : "two numbers"));
			return;
		}
		std::string type = track.field.substr(0, dot);
		for (Component *component : m_object->Components())
			if (component->Type().name == type)
				m_component = component;
		m_field = m_component ? m_component->Type().Field(track.field.substr(dot + 1)) : nullptr;
		if (!m_field)
			throw FieldError("\"" + m_object->Name() + "\" has no " + track.field);
		FieldContext none;
		for (const Animation::Key &key : track.keys)
			m_values.push_back(m_field->Read(key.value, none));
		m_glides = glides && TakesFractions();
	}

	void Show(float time) {
		if (!m_object)
			return;
		const std::vector<Animation::Key> &keys = m_track.keys;
		size_t next = 0;
		while (next < keys.size() && keys[next].time <= time)
			next++;
		size_t before = next ? next - 1 : 0;
		next = std::min(next, keys.size() - 1);
		float way = keys[next].time - keys[before].time;
		float share = way > 0 ? Eased(keys[next].ease, (time - keys[before].time) / way) : 0;

		if (m_field && !m_glides) {
			if (m_shown != before && m_component)
				m_values[before]->ApplyTo(*m_component, FieldTargets());
			m_shown = before;
			return;
		}
		if (!m_field && m_own == ACTIVE) {
			m_object->SetActive(keys[before].value == "yes");
			return;
		}
		std::vector<float> now = m_numbers[before];
		for (size_t i = 0; i < now.size(); i++)
			now[i] += (m_numbers[next][i] - now[i]) * share;
		if (m_field)
			SetField(now);
		else
			SetPlace(now);
	}

private:
	enum { POSITION, SCALE, ROTATION, ACTIVE };

	// A whole number or a text can't glide.
	bool TakesFractions() const {
		std::vector<float> test = m_numbers.front();
		for (float &number : test)
			number = std::floor(number) + 0.375f;
		try {
			FieldContext none;
			m_field->Read(TextOf(test), none);
			return true;
		} catch (const FieldError &) {
			return false;
		}
	}

	void SetField(const std::vector<float> &now) {
		if (now == m_last || !m_component)
			return;
		m_last = now;
		FieldContext none;
		m_field->Read(TextOf(now), none)->ApplyTo(*m_component, FieldTargets());
	}

	void SetPlace(const std::vector<float> &now) {
		if (m_own == ROTATION)
			m_object->SetLocalRotation(now.size() == 1 ? Quat::AboutZ(now[0])
													   : Quat::FromDegrees({now[0], now[1], now.back()}));
		else if (m_own == POSITION)
			m_object->SetLocalPosition({now[0], now[1], now.size() == 3 ? now[2] : m_object->LocalPosition().z});
		else
			m_object->SetLocalScale({now[0], now[1], now.size() == 3 ? now[2] : m_object->LocalScale().z});
	}

	const Animation::Track &m_track;
	Ref<SceneObject> m_object;
	int m_own = ACTIVE;
	Ref<Component> m_component;
	const FieldAccess *m_field = nullptr;
	std::vector<std::shared_ptr<const FieldValue>> m_values;
	std::vector<std::vector<float>> m_numbers;
	std::vector<float> m_last;
	size_t m_shown = SIZE_MAX;
	bool m_glides = false;
};

} // namespace

struct Animator::BoundClip {
	const Animation::Clip *clip;
	std::vector<BoundTrack> tracks;
	std::vector<Action> events;

	// What doesn't fit these objects is reported and left out.
	BoundClip(const Animation &animation, const Animation::Clip &source, SceneObject &object) : clip(&source) {
		auto where = [&](int line) { return "animation " + animation.Name() + ", line " + std::to_string(line); };
		for (const Animation::Track &track : source.tracks)
			Guarded(where(track.line), [&] { tracks.emplace_back(track, object); });
		for (const Animation::Event &event : source.events) {
			Action &action = events.emplace_back();
			Guarded(where(event.line), [&] {
				ObjectsAround around(object);
				auto stored = FieldType<Action>::Read(event.action, around);
				FieldType<Action>::Assign(action, stored, around.Targets());
			});
		}
	}
};

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::SetAnimation(Ref<Animation> animation) {
	m_animation = animation;
	m_bound.clear();
	m_current = nullptr;
	if (IsActiveAndEnabled())
		OnEnable();
}

void Animator::OnEnable() {
	if (!m_animation)
		return;
	Begin(0);
	Advance(m_lead);
}

void Animator::OnDisable() {
	m_current = nullptr;
}

void Animator::Begin(size_t clip) {
	m_bound.resize(m_animation->clips.size());
	if (!m_bound[clip])
		m_bound[clip] = std::make_shared<BoundClip>(*m_animation, m_animation->clips[clip], *Object());
	m_current = m_bound[clip];
	m_time = 0;
	m_nextEvent = 0;
	Show();
}

void Animator::SetTrigger(const std::string &trigger) {
	if (!m_current)
		return;
	auto has = [](const std::vector<std::string> &names, const std::string &name) {
		return std::find(names.begin(), names.end(), name) != names.end();
	};
	for (size_t i = 0; i < m_animation->clips.size(); i++) {
		const Animation::Clip &clip = m_animation->clips[i];
		if (has(clip.triggers, trigger) && (clip.from.empty() || has(clip.from, m_current->clip->name))) {
			Begin(i);
			return;
		}
	}
}

void Animator::Play(const std::string &name) {
	if (!m_current)
		return;
	for (size_t i = 0; i < m_animation->clips.size(); i++)
		if (m_animation->clips[i].name == name) {
			Begin(i);
			return;
		}
	Log::Error("The animation " + m_animation->Name() + " has no clip " + name + ".");
}

void Animator::Advance(float seconds) {
	if (m_current)
		Move(seconds, false);
	else
		m_lead = seconds;
}

std::string Animator::CurrentClip() const {
	return m_current ? m_current->clip->name : std::string();
}

bool Animator::IsPlaying() const {
	return m_current && (m_current->clip->loop || m_time < m_current->clip->length);
}

void Animator::Update() {
	if (m_current && m_animation)
		Move((realTime ? Clock::RealDelta() : Clock::Delta()) * speed, true);
}

bool Animator::CallEvents(float until, bool withEvents) {
	std::shared_ptr<BoundClip> clip = m_current;
	while (m_nextEvent < clip->events.size() && clip->clip->events[m_nextEvent].time <= until) {
		const Action &action = clip->events[m_nextEvent++];
		size_t next = m_nextEvent;
		if (withEvents)
			Guarded("animation " + m_animation->Name(), [&] { action(); });
		// The clip may have been started anew as well.
		if (m_current != clip || m_nextEvent != next)
			return false;
	}
	return true;
}

void Animator::Move(float seconds, bool withEvents) {
	while (true) {
		const Animation::Clip &clip = *m_current->clip;
		float target = m_time + seconds;
		m_time = std::min(target, clip.length);
		if (!CallEvents(m_time, withEvents))
			return;
		if (target < clip.length || (!clip.loop && clip.next.empty()) || clip.length <= 0)
			break;
		seconds = target - clip.length;
		if (clip.loop) {
			m_time = 0;
			m_nextEvent = 0;
			continue;
		}
		// What the next clip leaves alone stays as this one ends.
		Show();
		for (size_t i = 0; i < m_animation->clips.size(); i++)
			if (m_animation->clips[i].name == clip.next) {
				Begin(i);
				break;
			}
	}
	Show();
}

void Animator::Show() {
	for (BoundTrack &track : m_current->tracks)
		track.Show(m_time);
}

void Animator::Describe(Description<Animator> &d) {
	d.Field("animation", &Animator::CurrentAnimation, &Animator::SetAnimation);
	d.Field("speed", &Animator::speed);
	d.Field("realTime", &Animator::realTime);
	d.Operation("SetTrigger", &Animator::SetTrigger);
	d.Operation("Play", &Animator::Play);
}
REGISTER_COMPONENT(Animator)

} // namespace engine
