/*
 * Covers the change of scenes with a screen that has a text, a bar and a percentage. Showing it
 * resets the bar and the percentage, progress calls then move both together, and hiding it leaves
 * their values alone. The bar and the labels may each be absent.
 */
#include "ui/hud/LoadTransition.h"

#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/UITouch.h"
#include "ui/hud/HudParts.h"

#include <cmath>

void LoadTransition::ShowLoadTransition(const std::string &loadingText) {
	// A second finger may still hold a button of the scene that is being left.
	engine::UITouch::CancelAll();
	SetShown(LoadTransitionScreen, true);
	if (LoadTransitionLabel)
		LoadTransitionLabel->SetText(loadingText);
	if (LoadTransitionProgressBar)
		LoadTransitionProgressBar->SetValue(0);
	// Empty rather than "0%", so no number is seen until the first progress arrives.
	if (LoadTransitionProgressLabel)
		LoadTransitionProgressLabel->SetText("");
}

void LoadTransition::HideLoadTransition() {
	SetShown(LoadTransitionScreen, false);
}

void LoadTransition::SetLoadTransitionProgress(float progress) {
	if (LoadTransitionProgressBar)
		LoadTransitionProgressBar->SetValue(progress);
	// Rounds up, so 0.425 reads as 43% and the smallest progress already shows 1%.
	if (LoadTransitionProgressLabel)
		LoadTransitionProgressLabel->SetText(engine::ToText(int(std::ceil(progress * 100))) + "%");
}
