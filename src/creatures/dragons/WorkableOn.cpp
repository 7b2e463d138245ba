/*
 * Adds up work until a set total is reached, and keeps a bar on the owner while work comes in.
 * Init must come first, as it looks up the owner to which AddWorkProgress attaches the bar; Update
 * later takes the bar away.
 */
#include "creatures/dragons/WorkableOn.h"

#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_SpeedUpButton.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Slider.h"
#include "foundation/assets/PrefabNames.h"

namespace {

constexpr int FRAMES_THE_BAR_WAITS = 2;

} // namespace

void WorkableOn::Init(float workNeededToFinish) {
	TotalWorkNeededToFinish = workNeededToFinish;
	m_owner = Get<DrawnObject>();
}

void WorkableOn::AddWorkProgress(float progress) {
	WorkProgress += progress;
	// Finished work neither opens a bar nor restarts the count, so a bar that is still shown soon
	// goes. A total of 0 is done from the start.
	if (Done())
		return;
	m_updatesSinceLastProgress = 0;
	if (m_progressMeter)
		return;
	m_progressMeter = m_owner->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorldBuild, false, 0);
	// The bar is that of building sites, but no gems can hurry this work.
	if (auto button = m_progressMeter->ProgressBar->GetBelow<Component_SpeedUpButton>(true))
		button->Object()->SetActive(false);
	UpdateProgressMeter();
}

void WorkableOn::Update() {
	// AddWorkProgress sets the count back to 0, so the third update in a row without work removes
	// the bar.
	if (m_progressMeter && ++m_updatesSinceLastProgress > FRAMES_THE_BAR_WAITS)
		std::exchange(m_progressMeter, nullptr)->DetachProgressBar();
	UpdateProgressMeter();
}

void WorkableOn::UpdateProgressMeter() {
	if (m_progressMeter && m_progressMeter->ProgressBarSlider)
		m_progressMeter->ProgressBarSlider->SetValue(PercentDone());
}

// A template has nothing to set in it.
void WorkableOn::Describe(engine::Description<WorkableOn> &) {}
REGISTER_COMPONENT(WorkableOn)
