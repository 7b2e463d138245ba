#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Routine.h"

#include <string>
#include <string_view>

namespace engine {

class SceneObject;
struct ComponentType;
template <class T>
class Description;

// The base of everything that gives a scene object behaviour.
//
// A component overrides the callbacks it needs; the engine sees which ones those are and calls no others. An exception
// from a callback is reported with the component's name, and the frame goes on. Constructors know no scene object yet:
// what needs one belongs in Awake.
class Component : public Referable {
public:
	// Once, inside the call that creates the component; for an inactive object at its first activation.
	virtual void Awake() {}
	virtual void OnEnable() {}
	// Called once, before the first frame step.
	virtual void Start() {}
	virtual void Update() {}
	virtual void LateUpdate() {}
	virtual void OnDisable() {}
	virtual void OnDestroy() {}
	virtual void OnApplicationPause(bool paused) {}
	virtual void OnApplicationQuit() {}

	Ref<SceneObject> Object() const;
	const std::string &Name() const;
	const ComponentType &Type() const { return *m_type; }

	// A component that is switched off gets no frame steps; its operations and routines go on.
	bool Enabled() const { return m_enabled; }
	void SetEnabled(bool enabled);
	bool IsActiveAndEnabled() const { return m_running; }

	// The component of that type on the same object, or none. The other look-ups are on SceneObject.
	template <class T>
	Ref<T> Get() const;

	// Runs the routine's first segment at once. It ends with this component, or when the object is deactivated.
	RoutineHandle StartRoutine(Routine routine, std::string_view name = {});
	void StopRoutine(std::string_view name);
	void StopAllRoutines();

protected:
	~Component() override;

private:
	friend class SceneObject;
	friend struct SceneAccess;
	friend struct StepLists;

	SceneObject *m_object = nullptr;
	const ComponentType *m_type = nullptr;
	bool m_enabled = true;
	// Whether OnEnable has run without its OnDisable: enabled, and active in the hierarchy.
	bool m_running = false;
	bool m_awake = false;
	bool m_started = false;
	bool m_ownsRoutines = false;
	// Places in the lists of frame steps, counted from 1.
	uint32_t m_updatePlace = 0;
	uint32_t m_lateUpdatePlace = 0;
};

// Asks for the end of an object (with all below it) or of a single component. It goes at the end of this frame, or
// after that many seconds of scaled time; until then every reference still leads to it. None is ignored.
void Destroy(Ref<SceneObject> object, float delaySeconds = 0);
void Destroy(Ref<Component> component, float delaySeconds = 0);
// Destroys at once: every reference reads as none when this returns.
void DestroyNow(Ref<SceneObject> object);
void DestroyNow(Ref<Component> component);

} // namespace engine
