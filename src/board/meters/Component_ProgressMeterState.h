#pragma once

#include "engine/core/Component.h"
#include "ui/IListData.h"

// One step of a meter that is a row of markers: it is on or off.
class Component_ProgressMeterState : public engine::Component, public IListData {
public:
	bool Active() const { return _active; }
	void SetActive(bool active);
	// The item is a bool; anything else throws.
	void SetData(const std::any &value) override { SetActive(std::any_cast<bool>(value)); }

	static void Describe(engine::Description<Component_ProgressMeterState> &d);

	engine::Ref<engine::SceneObject> ActiveMarker;

private:
	bool _active = false;
};
