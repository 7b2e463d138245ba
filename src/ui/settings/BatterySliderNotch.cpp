#include "ui/settings/BatterySliderNotch.h"

#include "engine/text/Numbers.h"
#include "foundation/Reports.h"

#include <cmath>

// Each step is five frames a second more, and moves two bars from the battery to the frame rate.
const std::vector<BatterySliderNotch> &BatterySliderNotch::Notches() {
	static const std::vector<BatterySliderNotch> notches = [] {
		std::vector<BatterySliderNotch> all;
		for (int step = 0; step < k_SLIDER_NOTCH_COUNT; step++)
			all.push_back({float(step) * k_SLIDER_STEP, 30 + 5 * step, GetLabelFillString(17 - 2 * step),
						   GetLabelFillString(5 + 2 * step)});
		return all;
	}();
	return notches;
}

const BatterySliderNotch &BatterySliderNotch::GetNotchForSliderValue(float sliderValue) {
	for (const BatterySliderNotch &notch : Notches())
		if (std::abs(notch.ApproximateSliderValue - sliderValue) < k_TOLERANCE)
			return notch;
	Globals::ReportError("Could not find a matching BatterySliderNotch for slider value: " +
						 engine::ToText(sliderValue));
	return Notches().back();
}
