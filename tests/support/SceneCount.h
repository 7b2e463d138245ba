#pragma once

#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"

// All objects of the scene, active or not: what leaks shows here.
inline size_t CountSceneObjects() {
	size_t count = 0;
	auto walk = [&](auto &walk, engine::SceneObject &object) -> void {
		count++;
		for (size_t i = 0; i < object.ChildCount(); i++)
			walk(walk, *object.Child(i));
	};
	for (engine::SceneObject *root : engine::Scenes::Roots())
		walk(walk, *root);
	return count;
}
