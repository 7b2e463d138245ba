/*
 * Changes scenes in two steps: Load only notes a name, and Step later ends the objects that aren't
 * kept, stands the new scene up and fires Loaded. Between the two IsLeaving answers true. The top
 * objects live in one list, which lookups walk in order and which shrinks as objects end.
 */
#include "engine/core/Scenes.h"

#include "engine/core/SceneAccess.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"

#include <algorithm>

namespace engine {

namespace {
std::string s_current;
std::string s_next;
bool s_isLeaving = false;
} // namespace

std::vector<SceneObject *> &SceneAccess::Roots() {
	static std::vector<SceneObject *> roots;
	return roots;
}

namespace Scenes {

void Load(std::string_view name) {
	s_next = name;
	s_isLeaving = true;
}

bool IsLeaving() {
	return s_isLeaving;
}

const std::string &Current() {
	return s_current;
}

int IndexOf(std::string_view name) {
	std::vector<std::string> names = Resources::Names("scene");
	auto found = std::find(names.begin(), names.end(), name);
	return found == names.end() ? -1 : int(found - names.begin());
}

Event<const std::string &, int> &Loaded() {
	static Event<const std::string &, int> event;
	return event;
}

const std::vector<SceneObject *> &Roots() {
	return SceneAccess::Roots();
}

// The first part of the path may match at any depth. If the rest isn't found below that object,
// the search goes on to the next match.
Ref<SceneObject> Find(std::string_view path) {
	size_t slash = path.find('/');
	std::string_view first = path.substr(0, slash);
	Ref<SceneObject> found;
	for (size_t i = 0; i < Roots().size() && !found; i++)
		Roots()[i]->Visit(
			[&](const SceneObject &object) {
				if (object.Name() != first)
					return true;
				found = slash == path.npos ? Ref<SceneObject>(const_cast<SceneObject *>(&object))
										   : object.Find(path.substr(slash + 1));
				return !found;
			},
			false);
	return found;
}

void Step() {
	if (s_next.empty())
		return;
	// Taken out before the change, so that a Load from an Awake in the new scene is kept for the
	// next Step.
	std::string name = std::exchange(s_next, {});
	// The cast is unchecked: whatever is stored under the kind "scene" must be a Template.
	Ref<Template> scene = static_cast<Template *>(Resources::Get("scene", name).Get());
	if (!scene) {
		Log::Error("There is no scene \"" + name + "\"; the current one stays.");
		s_isLeaving = false;
		return;
	}
	// End changes Roots, so the loop needs a copy. Ending one object may end others too, hence the
	// search before each.
	std::vector<SceneObject *> leaving;
	std::copy_if(Roots().begin(), Roots().end(), std::back_inserter(leaving),
				 [](const SceneObject *object) { return !SceneAccess::IsKept(*object); });
	for (SceneObject *object : leaving)
		if (std::find(Roots().begin(), Roots().end(), object) != Roots().end())
			SceneAccess::End(*object);
	SceneAccess::FreeEnded();

	s_isLeaving = false;
	// Set before Instantiate, so that Awake already sees the new name.
	s_current = name;
	Instantiate(scene);
	Loaded().Fire(s_current, IndexOf(s_current));
}

// Ends the kept objects too. The request is cleared last, which also drops a Load made while they
// end.
void Clear() {
	while (!Roots().empty())
		SceneAccess::End(*Roots().front());
	Frame::Destroy();
	Routines::StopAll();
	s_current.clear();
	s_next.clear();
	s_isLeaving = false;
	Loaded().Clear();
}

} // namespace Scenes

} // namespace engine
