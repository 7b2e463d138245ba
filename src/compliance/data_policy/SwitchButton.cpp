/*
 * Keeps a switch's flag, handle, two backgrounds and listeners in step. The initial setting and
 * later clicks both go through SetIsChecked, which acts only on a change.
 */
#include "compliance/data_policy/SwitchButton.h"

#include "engine/core/Description.h"
#include "engine/widgets/Button.h"

namespace {
constexpr float HANDLE_ON = 46, HANDLE_OFF = -2;
} // namespace

void SwitchButton::Awake() {
	// The flag starts false, so an unset InitiallyChecked neither moves the handle nor fires
	// onToggle.
	if (InitiallyChecked)
		SetIsChecked(true);
	Get<engine::Button>()->Clicked.Add({this, &SwitchButton::OnClick});
}

void SwitchButton::SetIsChecked(bool isChecked) {
	if (isChecked == m_checkedStatus)
		return;
	// The flag changes before the event fires, so a listener that sets the same value again
	// returns at once.
	m_checkedStatus = isChecked;
	engine::Vec3 place = m_handle->LocalPosition();
	m_handle->SetLocalPosition({isChecked ? HANDLE_ON : HANDLE_OFF, place.y, place.z});
	m_backgroundOff->SetActive(!isChecked);
	m_backgroundOn->SetActive(isChecked);
	onToggle.Fire(isChecked);
}

void SwitchButton::Describe(engine::Description<SwitchButton> &d) {
	d.Field("backgroundOff", &SwitchButton::m_backgroundOff);
	d.Field("backgroundOn", &SwitchButton::m_backgroundOn);
	d.Field("handle", &SwitchButton::m_handle);
	d.Field("InitiallyChecked", &SwitchButton::InitiallyChecked);
}
REGISTER_COMPONENT(SwitchButton)
