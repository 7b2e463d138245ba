#pragma once

#include "engine/core/SceneObject.h"

#include <vector>

namespace engine {

// How the parts of the scene work on objects and components. For the engine's core alone.
struct SceneAccess {
	static SceneObject *New(std::string_view name, SceneObject *parent);
	// Ends the assembling of a tree: everything active in it awakes now.
	static void Finish(SceneObject &top);
	static Component *Add(SceneObject &object, const ComponentType &type);

	// Brings an object and all below it in line with its own and its parent's activity.
	static void UpdateActive(SceneObject &object);
	static void Run(Component &component);
	static void Halt(Component &component);

	// Ends an object or a component now. Its memory goes at the end of the frame, for it may be running.
	static void End(SceneObject &object);
	static void End(Component &component);
	static void FreeEnded();
	static void Free(SceneObject *object);

	static std::vector<SceneObject *> &Siblings(SceneObject &object);
	static std::vector<SceneObject *> &Roots();

	static bool IsKept(const SceneObject &object) { return object.m_kept; }
	static void SetPlace(SceneObject &object, Vec3 position, Quat rotation, Vec3 scale);
	static void SetFlags(SceneObject &object, bool activeSelf, bool kept);
	static void SetEnabledFlag(Component &component, bool enabled) { component.m_enabled = enabled; }

private:
	static void Forget(SceneObject &object);
};

// The steps of a frame, in their order.
namespace Frame {
void Start();
void Update();
void LateUpdate();
void Destroy();
void Pause(bool paused);
void Quit();
} // namespace Frame

namespace Routines {
void Step();
// The owner is a component or an object.
RoutineHandle StartFor(Referable &owner, Routine routine, std::string_view name);
void StopOwnedBy(const Referable &owner);
void StopNamed(const Referable &owner, std::string_view name);
void StopAll();
} // namespace Routines

namespace Scenes {
// Changes the scene when somebody asked for it.
void Step();
void Clear();
} // namespace Scenes

} // namespace engine
