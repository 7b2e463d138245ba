#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Label;
class Widget;
} // namespace engine

// Ends a won challenge: it hands out the stage's reward, or two of it for gems, and then lets the level return to the
// map. It is the only way out of the level, so the back key doesn't close it but takes the reward.
class Component_Lumo_ChallengeVictory : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void OnOKClicked();
	void OnDoubleRewardsClicked();

	static void Describe(engine::Description<Component_Lumo_ChallengeVictory> &d);

private:
	void LateUpdate() override;
	void DoubleRewards();
	void LockAndReturn(float delayInSeconds);
	void PlayDoubleEffect();
	engine::Routine ReturnToMapAfterDelay(float delayInSeconds);

	// All that can be seen of the dialog.
	engine::Ref<engine::SceneObject> m_panel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DrawnObjectIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> DoubledDrawnObjectIcon;
	engine::Ref<engine::Label> RewardDescription;
	engine::Ref<engine::Label> RewardSubdescription;
	engine::Ref<engine::Label> TimeElapsedLabel;
	engine::Ref<engine::Label> GemCost;
	engine::Ref<engine::Widget> DoubleParticleLocator;
	bool uiLocked = false;
};
