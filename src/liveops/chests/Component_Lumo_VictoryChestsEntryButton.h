#pragma once

#include "engine/core/Component.h"
#include "liveops/chests/ChestCountdown.h"

#include <vector>

namespace engine {
class UISprite;
}

// The HUD's three slots for victory chests, with the time of the one that is unlocking. A tap opens their room.
class Component_Lumo_VictoryChestsEntryButton : public engine::Component {
public:
	// Away from home the slots show only when they are asked for, and then they open nothing.
	static void ShowChestHUD(bool shouldShowInLevel);
	// Where a new chest flies to; none in a scene without the button.
	static engine::Ref<engine::SceneObject> GetChestTransform() { return s_button; }

	void UpdateStatus();
	void Event_Pressed();

	static void Describe(engine::Description<Component_Lumo_VictoryChestsEntryButton> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void Update() override;
	void OnDisable() override;

	static inline engine::Ref<engine::SceneObject> s_button;
	static inline bool isButtonActive = true;

	// Each list has a sprite for each slot.
	std::vector<engine::Ref<engine::UISprite>> m_victoryChestsReady;
	std::vector<engine::Ref<engine::UISprite>> m_victoryChestsIdleLocked;
	std::vector<engine::Ref<engine::UISprite>> m_victoryChests_Unlocking;
	engine::Ref<engine::Slider> slider;
	engine::Ref<engine::Label> labelTimer;
	engine::Ref<engine::Label> labelNew;
	engine::Ref<engine::Label> labelReady;

	ChestCountdown m_countdown;
	bool wasJustUnlocking = false;
};
