/*
 * Passes a click on to the meter that Init was given, and hides its own object where manual waking
 * is on.
 */
#include "creatures/homes/Component_SpeedUpButton.h"

#include "board/meters/Component_ProgressMeter.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"

// Where the player wakes dragons by hand there is nothing to speed up.
void Component_SpeedUpButton::Start() {
	Object()->SetActive(!BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED());
}

void Component_SpeedUpButton::Clicked() {
	// The meter must be set before the first click. Without it the click is reported and has no
	// other effect.
	if (m_progressMeter)
		m_progressMeter->SpeedUpButtonClicked();
	else
		Globals::ReportError("Component_SpeedUpButton didn't have m_progressMeter set.");
}

void Component_SpeedUpButton::Describe(engine::Description<Component_SpeedUpButton> &d) {
	d.Operation("Clicked", &Component_SpeedUpButton::Clicked);
}
REGISTER_COMPONENT(Component_SpeedUpButton)
