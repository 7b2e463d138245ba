#pragma once

#include "engine/core/Component.h"

class DrawnObject;

// A part of a board object that can be shown and hidden, such as the question mark over a tip. It lies exactly one step
// below the object.
class Component_ObjectContainer : public engine::Component {
public:
	void SetActive(bool active);
	void ActivateObject() { SetActive(true); }
	void DeactivateObject() { SetActive(false); }

	static void Describe(engine::Description<Component_ObjectContainer> &d);

private:
	void Awake() override;

	engine::Ref<engine::SceneObject> m_object;
	engine::Ref<DrawnObject> m_owner;
};
