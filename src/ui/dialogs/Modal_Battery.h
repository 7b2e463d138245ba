#pragma once

#include "engine/core/Component.h"

// The player's choice between smooth pictures and a long battery life.
class Modal_Battery : public engine::Component {
public:
	static inline bool IsHighPerformance = true;
	static constexpr const char *FillHigh = "||||||||||||";
	static constexpr const char *FillLow = "||||||";

	static void SetApplicationFrameRate();
	// 1 or 0, as it is stored.
	static float GetPerformanceAsFloat() { return IsHighPerformance ? 1.0f : 0.0f; }
	static void InitPerformanceWithFloat(float performance) { IsHighPerformance = performance >= 0.5f; }

	static void Describe(engine::Description<Modal_Battery> &d);
};
