#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// The HUD's button of the egg bank. It shows while the bank holds an egg, and tells how many. Jeweled eggs fly to it,
// the first one while it is still hidden.
class Component_Lumo_EggBankButton : public engine::Component {
public:
	void OnLevelReady();
	// Says for a few seconds that the bank is full, after an egg that didn't fit.
	void ShowFullStatus();
	void HideFullStatus();

	static void Describe(engine::Description<Component_Lumo_EggBankButton> &d);

	// Where such an egg flies on to.
	engine::Ref<engine::SceneObject> BounceOffMarker;

private:
	void Awake() override;
	void Update() override;

	void OnEggBankUpdated();
	void UpdateStatusLabel();

	engine::Ref<engine::Label> StatusLabel;
	engine::Ref<engine::SceneObject> UnopenedEggsIndicator;
	engine::Ref<engine::SceneObject> TapToOpenTip;
	float FullStatusShowTime = 3;
	float m_fullStatusSecondsLeft = 0;
};
