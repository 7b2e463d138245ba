#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"

#include <string>

namespace engine {
class Animator;
class Label;
} // namespace engine

// Celebrates something rare with a headline. Alone the headline goes by itself; with a description below it, the popup
// waits for a tap.
class Component_VictoryPopup : public engine::Component {
public:
	void Show(const std::string &titleText, const std::string &descriptionText, engine::Callback<> onPopupHidden);
	void Hide();

	// The animation calls these.
	void OnHeaderAnimOver();
	void OnBulletsAnimOver() { inputEnabled = true; }

	static void Describe(engine::Description<Component_VictoryPopup> &d);

private:
	void Update() override;

	engine::Ref<engine::Label> title;
	engine::Ref<engine::Label> description;
	engine::Ref<engine::SceneObject> bulletPanel;
	engine::Ref<engine::Animator> animator;
	// While it is set, a tap anywhere closes the popup.
	bool inputEnabled = false;
	bool showBulletPoints = false;
	engine::Callback<> _onPopupHidden;
};
