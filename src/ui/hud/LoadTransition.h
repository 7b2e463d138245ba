#pragma once

#include "engine/core/Ref.h"

#include <string>

namespace engine {
class Label;
class SceneObject;
class Slider;
} // namespace engine

// The screen between scenes, with a bar that fills: a part of each scene's interface.
class LoadTransition {
public:
	void ShowLoadTransition(const std::string &loadingText);
	void HideLoadTransition();
	// Fills the bar. The progress goes from 0 to 1.
	void SetLoadTransitionProgress(float progress);

	engine::Ref<engine::SceneObject> LoadTransitionScreen;
	engine::Ref<engine::Label> LoadTransitionLabel;
	engine::Ref<engine::Slider> LoadTransitionProgressBar;
	engine::Ref<engine::Label> LoadTransitionProgressLabel;
};
