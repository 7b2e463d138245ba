/*
 * Hands out the object that has been idle longest and queues returned ones at the back.
 */
#include "foundation/collections/ObjectPool.h"

#include "engine/core/Template.h"

using engine::Ref;
using engine::SceneObject;

ObjectPool::ObjectPool(Ref<SceneObject> container, Ref<engine::Template> prefab, int count)
	: container(container), prefab(prefab) {
	for (int i = 0; i < count; i++)
		Return(engine::Instantiate(prefab));
}

Ref<SceneObject> ObjectPool::Request() {
	// A new object passes through Return first, so the queue has a front to take.
	if (objectsFree.empty())
		Return(engine::Instantiate(prefab));
	Ref<SceneObject> instance = objectsFree.front();
	objectsFree.pop_front();
	instance->SetActive(true);
	return instance;
}

void ObjectPool::Return(Ref<SceneObject> instance) {
	objectsFree.push_back(instance);
	instance->SetParent(container);
	instance->SetActive(false);
}
