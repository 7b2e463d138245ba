#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

class DrawnObject;

// Where an object's shots come from.
class Component_ProjectileLauncher : public engine::Component {
public:
	void Init(engine::Ref<DrawnObject> owner) { NotBuilt("dragons"); }
	void StartShootingAt(engine::Ref<DrawnObject> target) { NotBuilt("dragons"); }
	// The target may be gone already.
	void StopShootingAt(engine::Ref<DrawnObject> target) { NotBuilt("dragons"); }
	void StopShooting() { NotBuilt("dragons"); }
};
