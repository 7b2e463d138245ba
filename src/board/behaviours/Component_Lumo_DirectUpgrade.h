#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {
class Label;
}

// The button with a price that floats over a building which gems can upgrade.
class Component_Lumo_DirectUpgrade : public engine::Component {
public:
	void Init(int upgradeCost);
	void SetTarget(engine::Vec3 offset, engine::Ref<engine::SceneObject> target);
	void OnUpgradeClicked() { Clicked(); }

	static void Describe(engine::Description<Component_Lumo_DirectUpgrade> &d);

	engine::Ref<engine::Label> UpgradeCost;
	engine::Callback<> Clicked;

private:
	void OnEnable() override { Follow(); }
	void LateUpdate() override { Follow(); }
	void Follow();

	engine::Ref<engine::SceneObject> _target;
	engine::Vec3 _offset;
};
