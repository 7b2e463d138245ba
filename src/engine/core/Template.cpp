/*
 * Turns the plans of a template into live objects in three passes: create objects and components,
 * fill the fields, then finish each tree so that its components awake. No callback of theirs
 * therefore sees a half-built tree. The Instantiate functions only find the source or the place
 * and hand over to StandUp.
 */
#include "engine/core/Template.h"

#include "engine/core/Description.h"
#include "engine/core/Guard.h"
#include "engine/core/SceneAccess.h"
#include "engine/log/Log.h"

namespace engine {

namespace {

Ref<SceneObject> StandUp(Ref<Template> source, Ref<SceneObject> parent, const Vec3 *place) {
	if (!source || source->objects.empty()) {
		Log::Error("A template is to be stood up that isn't there.");
		return nullptr;
	}

	// One list serves all calls but nested ones, which come only from callbacks in Finish.
	static std::vector<SceneObject *> s_objects;
	// Moving it out leaves a nested call an empty list of its own, while this one's entries stay
	// intact. The memory goes back at the end for the next call.
	std::vector<SceneObject *> objects = std::move(s_objects);
	objects.clear();
	objects.reserve(source->objects.size());

	for (const Template::ObjectPlan &plan : source->objects) {
		if (plan.leftOut) {
			// Holds the number: plans name their parent by index, so plan 2 must land at
			// objects[2] even if plan 1 is left out.
			objects.push_back(nullptr);
			continue;
		}
		SceneObject *object =
			SceneAccess::New(plan.name, plan.parent < 0 ? parent.Get() : objects[size_t(plan.parent)]);
		// The list is empty for the first plan only, so the given place replaces the position of
		// that object alone.
		SceneAccess::SetPlace(*object, place && objects.empty() ? *place : plan.position, plan.rotation, plan.scale);
		SceneAccess::SetFlags(*object, plan.active, plan.kept);
		if (plan.layer)
			object->SetLayer(*plan.layer);
		// Added in the plan's order, for the next pass finds each component by its index.
		for (const Template::ComponentPlan &component : plan.components)
			SceneAccess::SetEnabledFlag(*SceneAccess::Add(*object, *component.type), component.enabled);
		objects.push_back(object);
	}

	// References need the whole tree, so the fields come second.
	for (size_t i = 0; i < objects.size(); i++) {
		const auto &components = source->objects[i].components;
		for (size_t c = 0; c < components.size() && objects[i]; c++) {
			for (const Template::ValuePlan &plan : components[c].values) {
				// Caught for each value alone, so that one that fails is reported and the others
				// still apply.
				try {
					plan.value->ApplyTo(*objects[i]->Components()[c], FieldTargets(objects, plan.firstObject));
				} catch (...) {
					ReportException("template " + source->Name() + ", " + components[c].type->name + " of " +
									objects[i]->Name());
				}
			}
		}
	}

	Ref<SceneObject> top = objects.front();
	// Finishing a topmost object covers all below it; a scene may have several.
	for (size_t i = 0; i < objects.size(); i++)
		if (objects[i] && source->objects[i].parent < 0)
			SceneAccess::Finish(*objects[i]);
	s_objects = std::move(objects);
	return top;
}

} // namespace

Ref<SceneObject> Instantiate(Ref<Template> source, Ref<SceneObject> parent) {
	return StandUp(source, parent, nullptr);
}

// Takes a world position, but StandUp wants one local to the parent.
Ref<SceneObject> InstantiateAt(Ref<Template> source, Vec3 position, Ref<SceneObject> parent) {
	// It is there before anything awakes, so that Awake sees it.
	Vec3 place = parent ? parent->ToLocal(position) : position;
	return StandUp(source, parent, &place);
}

Ref<SceneObject> Instantiate(std::string_view name, Ref<SceneObject> parent) {
	Ref<Template> source = Resources::Get<Template>(name);
	// Checked here as well, because only here is the name known for the message.
	if (!source) {
		Log::Error("There is no template \"" + std::string(name) + "\".");
		return nullptr;
	}
	return Instantiate(source, parent);
}

} // namespace engine
