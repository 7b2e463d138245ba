#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

// Makes the button on its object a switch, whose handle slides between off and on. Its template draws it off.
class SwitchButton : public engine::Component {
public:
	bool IsChecked() const { return m_checkedStatus; }
	void SetIsChecked(bool isChecked);
	void OnClick() { SetIsChecked(!m_checkedStatus); }

	static void Describe(engine::Description<SwitchButton> &d);

	// It fires at each change, by the player or by code.
	engine::Event<bool> onToggle;
	bool InitiallyChecked = false;

private:
	void Awake() override;

	engine::Ref<engine::SceneObject> m_backgroundOff;
	engine::Ref<engine::SceneObject> m_backgroundOn;
	engine::Ref<engine::SceneObject> m_handle;
	bool m_checkedStatus = false;
};
