#pragma once

#include "engine/core/Callback.h"
#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>

namespace engine {

// The loaded scene and what stands in it.
namespace Scenes {

// Replaces the current scene at the end of this frame. Objects that are kept over scenes stay.
void Load(std::string_view name);
// Whether another scene is asked for, until the objects of this one are gone.
bool IsLeaving();
const std::string &Current();
// The scene's place in the game's list of scenes, or -1.
int IndexOf(std::string_view name);

// Fires when a new scene stands, before the first-frame callbacks of its objects: its name and index.
Event<const std::string &, int> &Loaded();

// Top objects in order, the kept ones included.
const std::vector<SceneObject *> &Roots();
// The first active object of that name, or at that path; none when there isn't one.
Ref<SceneObject> Find(std::string_view path);
// The first active component of a type.
template <class T>
Ref<T> FindFirst() {
	for (size_t i = 0; i < Roots().size(); i++)
		if (Ref<T> found = Roots()[i]->GetBelow<T>())
			return found;
	return nullptr;
}
template <class T>
std::vector<Ref<T>> FindAll(bool withInactive = false) {
	std::vector<Ref<T>> all;
	for (size_t i = 0; i < Roots().size(); i++)
		for (Ref<T> found : Roots()[i]->GetAllBelow<T>(withInactive))
			all.push_back(found);
	return all;
}

} // namespace Scenes

} // namespace engine
