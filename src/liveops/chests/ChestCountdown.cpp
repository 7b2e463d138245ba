#include "liveops/chests/ChestCountdown.h"

#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "liveops/chests/VictoryChestManager.h"

#include <utility>

void ChestCountdown::Show(const VictoryChestVO &chest, engine::Ref<engine::Slider> bar,
						  engine::Ref<engine::Label> label) {
	int seconds = chest.TimeToUnlockInSeconds();
	if (std::exchange(m_shownSeconds, seconds) == seconds)
		return;
	bar->SetValue(chest.GetRemainingTimePercentage() + k_TimerSliderPrefillValue);
	label->SetText(chest.GetFormattedTimeRemaining());
}
