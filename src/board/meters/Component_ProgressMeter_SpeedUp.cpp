// The button on a meter that ends the wait for gems.
#include "board/meters/Component_ProgressMeter.h"
#include "creatures/homes/Component_SpeedUpButton.h"
#include "engine/core/SceneObject.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "level/Level.h"

void Component_ProgressMeter::TryInitSpeedUpButton(engine::Callback<> onClicked) {
	// The button is looked for below the bar, so Init has to come first. Without a button the
	// callback isn't stored.
	m_speedUpComponent = ProgressBar ? ProgressBar->GetBelow<Component_SpeedUpButton>(true) : nullptr;
	if (!m_speedUpComponent) {
		Globals::ReportError(
			"Calling Init for a speed up button on a progress meter that doesn't have a speed up button.");
		return;
	}
	m_Event_SpeedUpButtonClicked = onClicked;
	m_speedUpComponent->Init(this);
	// The button is only hidden, and m_speedUpComponent still refers to it, so a later
	// ActivateSpeedUp finds it and reports nothing.
	if (!Level::LevelSaveFileExists(Globals::k_homeLevelID))
		m_speedUpComponent->Object()->SetActive(false);
}

void Component_ProgressMeter::ActivateSpeedUp() {
	if (m_speedUpComponent)
		m_speedUpComponent->Object()->SetActive(false);
	else
		Globals::ReportError("Could not find the speed up button when trying to hide it.");
}
