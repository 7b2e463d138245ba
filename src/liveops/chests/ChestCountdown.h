#pragma once

#include "engine/core/Ref.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

struct VictoryChestVO;

// Keeps a bar and its label on the time of a victory chest that is unlocking. It changes them only for a new
// second.
class ChestCountdown {
public:
	// Added to every bar, so that one that has just begun isn't empty.
	static constexpr float k_TimerSliderPrefillValue = 0.01f;

	void Show(const VictoryChestVO &chest, engine::Ref<engine::Slider> bar, engine::Ref<engine::Label> label);
	// Writes the time anew, for the label has been given another text.
	void Reset() { m_shownSeconds = -1; }

private:
	int m_shownSeconds = -1;
};
