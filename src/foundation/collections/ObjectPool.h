#pragma once

#include "engine/core/SceneObject.h"

#include <deque>

namespace engine {
class Template;
}

// Objects of one template that are used again and again. It grows when none is idle and never shrinks.
class ObjectPool {
public:
	ObjectPool(engine::Ref<engine::SceneObject> container, engine::Ref<engine::Template> prefab, int count);

	engine::Ref<engine::SceneObject> Request();
	template <class T>
	engine::Ref<T> Request() {
		return Request()->template Get<T>();
	}
	void Return(engine::Ref<engine::SceneObject> instance);

	// The object below which idle objects wait.
	engine::Ref<engine::SceneObject> container;
	engine::Ref<engine::Template> prefab;
	std::deque<engine::Ref<engine::SceneObject>> objectsFree;
};
