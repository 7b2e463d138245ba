#pragma once

#include "engine/core/Component.h"

class DrawnObject;

// Where an object's shots come from.
class Component_ProjectileLauncher : public engine::Component {
public:
	void Init(engine::Ref<DrawnObject> owner) {}
	void StopShooting() {}
};
