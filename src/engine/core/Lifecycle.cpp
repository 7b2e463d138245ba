// When scene objects and components come to life, get their frame steps, and end.

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneAccess.h"

#include <algorithm>

namespace engine {

namespace {

// Components in the order in which they began to run. A gone one leaves a gap that the next pass closes.
class StepList {
public:
	explicit StepList(uint32_t Component::*place) : m_place(place) {}

	void Add(Component &component) {
		m_components.push_back(&component);
		// Places count from 1, so that 0 can mean that the component isn't in the list.
		component.*m_place = uint32_t(m_components.size());
	}

	void Remove(Component &component) {
		if (component.*m_place) {
			// Only blanked, not erased: a pass may be under way, and its indexes must keep
			// pointing at the same components.
			m_components[component.*m_place - 1] = nullptr;
			component.*m_place = 0;
			m_gaps = true;
		}
	}

	// Calls the step of all that were there before. What throws is reported, and the next one follows.
	template <class F>
	void Run(const char *callback, F &&step) {
		// The gaps are closed before this pass uses any index. The count is then taken once, so
		// components added by a step wait for the next pass.
		Tidy();
		size_t next = 0;
		size_t count = m_components.size();
		while (next < count) {
			try {
				while (next < count)
					if (Component *component = m_components[next++])
						step(*component);
			} catch (...) {
				// The index has already moved on, so the one that threw is one before it. It is
				// null when the step removed its own component before throwing.
				Component *component = m_components[next - 1];
				ReportException(component ? component->Type().name + "::" + callback + " of " + component->Name()
										  : std::string(callback));
			}
		}
	}

private:
	void Tidy() {
		if (!m_gaps)
			return;
		// Erasing shifts the later ones forward, so the places are written anew: of A, a gap and
		// C, the place of C goes from 3 to 2.
		std::erase(m_components, nullptr);
		for (size_t i = 0; i < m_components.size(); i++)
			m_components[i]->*m_place = uint32_t(i + 1);
		m_gaps = false;
	}

	uint32_t Component::*m_place;
	std::vector<Component *> m_components;
	bool m_gaps = false;
};

struct DelayedEnd {
	double time;
	Ref<SceneObject> object;
	Ref<Component> component;
};

std::vector<Ref<Component>> s_toStart;
std::vector<DelayedEnd> s_toEnd;
std::vector<SceneObject *> s_endedObjects;
std::vector<Component *> s_endedComponents;

// Keeps an exception in one component's callback from reaching the code around it, so that the
// others still get theirs.
template <class F>
void Call(Component &component, const char *callback, F &&call) {
	try {
		call();
	} catch (...) {
		ReportException(component.Type().name + "::" + callback + " of " + component.Name());
	}
}

} // namespace

struct StepLists {
	static StepList &Updates() {
		static StepList list(&Component::m_updatePlace);
		return list;
	}
	static StepList &LateUpdates() {
		static StepList list(&Component::m_lateUpdatePlace);
		return list;
	}
	static bool HasStarted(const Component &component) { return component.m_started; }
	static void MarkStarted(Component &component) { component.m_started = true; }
	static void Quit(SceneObject &object) {
		for (size_t i = 0; i < object.m_components.size(); i++)
			if (Component &component = *object.m_components[i]; component.m_awake)
				Call(component, "OnApplicationQuit", [&] { component.OnApplicationQuit(); });
	}
	static void Pause(SceneObject &object, bool paused) {
		for (size_t i = 0; i < object.m_components.size(); i++)
			if (Component &component = *object.m_components[i]; component.m_running)
				Call(component, "OnApplicationPause", [&] { component.OnApplicationPause(paused); });
	}
};

// Coming to life

SceneObject *SceneAccess::New(std::string_view name, SceneObject *parent) {
	SceneObject *object = new SceneObject(name);
	object->m_parent = parent;
	object->m_layer = parent ? parent->m_layer : 0;
	// Holds back UpdateActive until Finish, so that no activation callback sees a half-built tree.
	object->m_assembling = true;
	Siblings(*object).push_back(object);
	return object;
}

void SceneAccess::Finish(SceneObject &top) {
	// The flag has to go from the whole tree first, since UpdateActive turns back at an object
	// that still has it.
	top.Visit([](const SceneObject &object) {
		const_cast<SceneObject &>(object).m_assembling = false;
		return true;
	});
	UpdateActive(top);
}

Component *SceneAccess::Add(SceneObject &object, const ComponentType &type) {
	if (!type.create)
		throw Exception(type.name + " is no component that can be made");
	Component *component = type.create();
	component->m_object = &object;
	component->m_type = &type;
	object.m_components.push_back(component);
	return component;
}

void SceneAccess::UpdateActive(SceneObject &object) {
	bool active = object.m_activeSelf && (!object.m_parent || object.m_parent->m_active);
	if (active == object.m_active || object.m_assembling)
		return;
	// Set before the callbacks, because Run checks it and a nested call compares with it.
	object.m_active = active;
	// A callback may turn the activity back, which has then been dealt with.
	for (size_t i = 0; i < object.m_components.size() && object.m_active == active; i++) {
		if (active)
			Run(*object.m_components[i]);
		else
			Halt(*object.m_components[i]);
	}
	if (!active && object.m_ownsRoutines)
		Routines::StopOwnedBy(object);
	for (size_t i = 0; i < object.m_children.size() && object.m_active == active; i++)
		UpdateActive(*object.m_children[i]);
}

void SceneAccess::Run(Component &component) {
	if (!component.m_awake) {
		// Marked before the call, so Awake comes once even if it leads back here.
		component.m_awake = true;
		Call(component, "Awake", [&] { component.Awake(); });
	}
	// Awake may have disabled or ended its own component, so this is asked only afterwards.
	if (component.m_running || !component.m_enabled || !component.m_object || !component.m_object->m_active)
		return;
	component.m_running = true;
	const ComponentType &type = component.Type();
	if (type.usesUpdate)
		StepLists::Updates().Add(component);
	if (type.usesLateUpdate)
		StepLists::LateUpdates().Add(component);
	// A component with only Update needs this too, as Update and LateUpdate skip whatever
	// Frame::Start hasn't marked as started.
	if (!component.m_started && (type.usesStart || type.usesUpdate || type.usesLateUpdate))
		s_toStart.push_back(&component);
	Call(component, "OnEnable", [&] { component.OnEnable(); });
}

void SceneAccess::Halt(Component &component) {
	if (component.m_running) {
		component.m_running = false;
		StepLists::Updates().Remove(component);
		StepLists::LateUpdates().Remove(component);
		Call(component, "OnDisable", [&] { component.OnDisable(); });
	}
	// Disabling a component alone leaves its routines going; they stop when its object is
	// inactive. This stands outside the block above to reach components that were already
	// disabled.
	if (component.m_ownsRoutines && component.m_object && !component.m_object->m_active)
		Routines::StopOwnedBy(component);
}

std::vector<SceneObject *> &SceneAccess::Siblings(SceneObject &object) {
	return object.m_parent ? object.m_parent->m_children : Roots();
}

void SceneAccess::SetPlace(SceneObject &object, Vec3 position, Quat rotation, Vec3 scale) {
	object.m_localPosition = position;
	object.m_localRotation = rotation;
	object.m_localScale = scale;
	object.MarkMoved();
}

void SceneAccess::SetFlags(SceneObject &object, bool activeSelf, bool kept) {
	object.m_activeSelf = activeSelf;
	object.m_kept = kept;
}

// Ending

void SceneAccess::End(Component &component) {
	if (!component.m_object)
		return;
	bool wasAwake = component.m_awake;
	Halt(component);
	// Halt spares the routines while the object is active. This must come before ForgetReferences,
	// since routines are matched to their owner through a living reference.
	if (component.m_ownsRoutines)
		Routines::StopOwnedBy(component);
	if (wasAwake)
		Call(component, "OnDestroy", [&] { component.OnDestroy(); });
	if (component.m_object)
		std::erase(component.m_object->m_components, &component);
	component.m_object = nullptr;
	// References still work during OnDestroy and read as none from here on. The memory stays until
	// FreeEnded, as the component's own code may be what led here.
	component.ForgetReferences();
	s_endedComponents.push_back(&component);
}

void SceneAccess::End(SceneObject &object) {
	// Deactivated first, so that all of it hears OnDisable while the whole tree still stands.
	object.m_activeSelf = false;
	UpdateActive(object);
	// The components stay in the tree and are deleted with it by Free, so they don't go through
	// their own End.
	object.Visit([](const SceneObject &part) {
		for (size_t i = 0; i < part.m_components.size(); i++)
			if (Component &component = *part.m_components[i]; component.m_awake)
				Call(component, "OnDestroy", [&] { component.OnDestroy(); });
		return true;
	});
	// Has to come before m_parent is cleared, or Siblings would search the roots instead.
	std::erase(Siblings(object), &object);
	object.m_parent = nullptr;
	Forget(object);
	s_endedObjects.push_back(&object);
}

void SceneAccess::Forget(SceneObject &object) {
	object.ForgetReferences();
	for (Component *component : object.m_components)
		component->ForgetReferences();
	for (SceneObject *child : object.m_children)
		Forget(*child);
}

void SceneAccess::Free(SceneObject *object) {
	for (Component *component : object->m_components) {
		if (component->m_ownsRoutines)
			Routines::StopOwnedBy(*component);
		delete component;
	}
	for (SceneObject *child : object->m_children)
		Free(child);
	delete object;
}

void SceneAccess::FreeEnded() {
	// A component ended alone has left its object's list, so Free doesn't delete it a second time.
	for (size_t i = 0; i < s_endedComponents.size(); i++)
		delete s_endedComponents[i];
	s_endedComponents.clear();
	for (size_t i = 0; i < s_endedObjects.size(); i++)
		Free(s_endedObjects[i]);
	s_endedObjects.clear();
}

void Destroy(Ref<SceneObject> object, float delaySeconds) {
	// A delay of 2 at time 10 gives 12. Without a delay the time is 0, which is due at the next
	// Frame::Destroy.
	if (object)
		s_toEnd.push_back({delaySeconds > 0 ? Clock::Now() + double(delaySeconds) : 0, object, nullptr});
}

void Destroy(Ref<Component> component, float delaySeconds) {
	if (component)
		s_toEnd.push_back({delaySeconds > 0 ? Clock::Now() + double(delaySeconds) : 0, nullptr, component});
}

// The callbacks run before this returns, while the memory goes later. A call after that does
// nothing, because the reference then tests false.
void DestroyNow(Ref<SceneObject> object) {
	if (object)
		SceneAccess::End(*object);
}

void DestroyNow(Ref<Component> component) {
	if (component)
		SceneAccess::End(*component);
}

// The frame

namespace Frame {

void Start() {
	// Starting may bring more components; they start as well.
	for (size_t i = 0; i < s_toStart.size(); i++) {
		Component *component = s_toStart[i].Get();
		// One that is inactive now is dropped, and Run adds it again when it is next enabled. One
		// switched off and on before its first Start stands here twice, which HasStarted sorts
		// out.
		if (!component || !component->IsActiveAndEnabled() || StepLists::HasStarted(*component))
			continue;
		StepLists::MarkStarted(*component);
		Call(*component, "Start", [&] { component->Start(); });
	}
	s_toStart.clear();
}

void Update() {
	StepLists::Updates().Run("Update", [](Component &component) {
		// A component enabled after this frame's Frame::Start is already in the list but must wait
		// for its Start.
		if (StepLists::HasStarted(component))
			component.Update();
	});
}

void LateUpdate() {
	StepLists::LateUpdates().Run("LateUpdate", [](Component &component) {
		if (StepLists::HasStarted(component))
			component.LateUpdate();
	});
}

void Destroy() {
	// An end may ask for further ones; they go in this frame too.
	for (size_t i = 0; i < s_toEnd.size(); i++) {
		// A copy, because the callbacks may call Destroy and make the vector move its entries.
		DelayedEnd end = s_toEnd[i];
		if (end.time > Clock::Now())
			continue;
		// Emptied entries are erased below, as are delayed ones whose target has gone by other
		// means.
		s_toEnd[i].object = nullptr;
		s_toEnd[i].component = nullptr;
		DestroyNow(end.object);
		DestroyNow(end.component);
	}
	std::erase_if(s_toEnd, [](const DelayedEnd &end) { return !end.object && !end.component; });
	SceneAccess::FreeEnded();
}

void Pause(bool paused) {
	for (size_t i = 0; i < SceneAccess::Roots().size(); i++)
		SceneAccess::Roots()[i]->Visit([&](const SceneObject &object) {
			StepLists::Pause(const_cast<SceneObject &>(object), paused);
			return true;
		});
}

// Reaches awake components even when they are disabled, while Pause reaches running ones only.
void Quit() {
	for (size_t i = 0; i < SceneAccess::Roots().size(); i++)
		SceneAccess::Roots()[i]->Visit([&](const SceneObject &object) {
			StepLists::Quit(const_cast<SceneObject &>(object));
			return true;
		});
}

} // namespace Frame

} // namespace engine
