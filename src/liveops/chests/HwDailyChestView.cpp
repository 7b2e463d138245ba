/*
 * Draws what HwDailyChestsManager reports on the plinth, and changes nothing there. Start attaches
 * the progress bar and finds its rider. After that Update asks the manager in each frame, swaps
 * the large flames and the chest for the small flames, and lets UpdateProgressMeter write the bar
 * and the label only when their content has changed.
 */
#include "liveops/chests/HwDailyChestView.h"

#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/Component_ProgressMeterRider.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/chests/HwDailyChestsManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Ref;
namespace Chests = HwDailyChestsManager;

void HwDailyChestView::Start() {
	constexpr float BAR_OFFSET = -1.9f;
	Ref<DrawnObject> plinth = Get<DrawnObject>();
	// A picture of the plinth keeps its chest, and has no bar.
	if (plinth->IsIcon)
		return SetEnabled(false);
	meter = plinth->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_AlarmBonus, false, BAR_OFFSET, Chest);
	progressMeterRider = meter->ProgressBar->GetBelow<Component_ProgressMeterRider>(true);
}

void HwDailyChestView::Update() {
	bool isReady = Chests::IsDailyChestUnlocked();
	for (Ref<engine::SceneObject> part : {Chest, LeftFlameLarge, RightFlameLarge})
		part->SetActive(isReady);
	for (Ref<engine::SceneObject> part : {LeftFlameSmall, RightFlameSmall})
		part->SetActive(!isReady);
	UpdateProgressMeter();
}

void HwDailyChestView::UpdateProgressMeter() {
	namespace Script = ScriptLocalization::Script;
	// This method is public and may be called before Start has made the meter.
	if (!meter || !meter->ProgressBarSlider)
		return;
	// The share isn't limited at its source: 46 hours after the last chest it is 2, and it is
	// negative if the clock lies before that chest.
	float passed = std::clamp(Chests::GetFractionOfTimeLeft(), 0.0f, 1.0f);
	// Over 23 hours the bar gains about 1.2e-5 a second (1 / 82800), so this tolerance lets it be
	// written about once a second and not in every frame.
	if (Ref<engine::Slider> bar = meter->ProgressBarSlider; std::abs(bar->Value() - passed) > 1e-5f) {
		bar->Object()->SetActive(true);
		bar->SetValue(passed);
	}

	if (!progressMeterRider)
		return;
	double seconds = Chests::GetTimeUntilDailyChestUnlocked().TotalSeconds();
	// The number is at least 1, so its negative can't be mistaken for the seconds, which are 0 or
	// more. After 4 chests the stored value is -5 and the label ends in (#5).
	int64_t number = int64_t(Chests::GetTotalChestsCollected()) + 1;
	std::pair shown{LanguageManager::CurrentLangaugeCode(), seconds < 0 ? -number : int64_t(seconds)};
	// Stores the new pair and compares the old one. The language is part of it, so a switch of
	// language rewrites the label even when the number is the same.
	if (std::exchange(m_shown, shown) == shown)
		return;
	progressMeterRider->OptionalLabel_1->SetText(
		seconds < 0
			? Script::Chest_Room_Collect() + " (#" + engine::ToText(number) + ")"
			: engine::Format(Script::Event_Camp_Side_Button_Before(), Timer::GetDisplayString(float(seconds), false)));
}

void HwDailyChestView::Describe(engine::Description<HwDailyChestView> &d) {
	d.Field("Chest", &HwDailyChestView::Chest);
	d.Field("LeftFlameLarge", &HwDailyChestView::LeftFlameLarge);
	d.Field("RightFlameLarge", &HwDailyChestView::RightFlameLarge);
	d.Field("LeftFlameSmall", &HwDailyChestView::LeftFlameSmall);
	d.Field("RightFlameSmall", &HwDailyChestView::RightFlameSmall);
}
REGISTER_COMPONENT(HwDailyChestView)
