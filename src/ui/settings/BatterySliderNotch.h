#pragma once

#include <string>
#include <vector>

// One of seven steps between a long battery life and smooth pictures, for a performance dialog that has a slider.
struct BatterySliderNotch {
	static constexpr float k_TOLERANCE = 0.0001f;
	static constexpr int k_SLIDER_NOTCH_COUNT = 7;
	static constexpr float k_SLIDER_STEP = 1.0f / (k_SLIDER_NOTCH_COUNT - 1);

	static const std::vector<BatterySliderNotch> &Notches();
	// A value between two notches is reported, and gives the last.
	static const BatterySliderNotch &GetNotchForSliderValue(float sliderValue);
	static std::string GetLabelFillString(int fillCount) { return std::string(size_t(fillCount), 'I'); }

	float ApproximateSliderValue = 0;
	int FPS_Target = 0;
	std::string BatteryLabelFill;
	std::string FPSLabelFill;
};
