#include "ui/hud/LoadTransition.h"

#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "ui/hud/HudParts.h"

#include <cmath>

void LoadTransition::ShowLoadTransition(const std::string &loadingText) {
	SetShown(LoadTransitionScreen, true);
	if (LoadTransitionLabel)
		LoadTransitionLabel->SetText(loadingText);
	if (LoadTransitionProgressBar)
		LoadTransitionProgressBar->SetValue(0);
	if (LoadTransitionProgressLabel)
		LoadTransitionProgressLabel->SetText("");
}

void LoadTransition::HideLoadTransition() {
	SetShown(LoadTransitionScreen, false);
}

void LoadTransition::SetLoadTransitionProgress(float progress) {
	if (LoadTransitionProgressBar)
		LoadTransitionProgressBar->SetValue(progress);
	if (LoadTransitionProgressLabel)
		LoadTransitionProgressLabel->SetText(engine::ToText(int(std::ceil(progress * 100))) + "%");
}
