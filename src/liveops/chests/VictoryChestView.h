#pragma once

#include "engine/core/Component.h"
#include "liveops/chests/ChestCountdown.h"

namespace engine {
class Button;
class UISprite;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;

// What a slot of the chest room and its confirmation both show of a victory chest: picture, name, bar and price.
class VictoryChestView : public engine::Component {
public:
	static void Describe(engine::Description<VictoryChestView> &d);

protected:
	void OnEnable() override;
	static void ShowParts(bool areShown, std::initializer_list<engine::Ref<engine::Component>> parts);
	// Fills in all of it. The label is the one on the bar.
	void ShowChest(const VictoryChestVO &chest, engine::Ref<engine::Label> time);

	engine::Ref<engine::Label> labelName;
	engine::Ref<engine::Label> labelOtherUnlockInProgress;
	engine::Ref<engine::Label> labelOpenNow;
	engine::Ref<engine::Label> labelGemCost;
	engine::Ref<engine::Button> buttonBuy;
	engine::Ref<engine::Button> buttonCollect;
	engine::Ref<engine::UISprite> gem;
	engine::Ref<engine::UISprite> progressBarBGDark;
	engine::Ref<engine::UISprite> progressBarBGLight;
	engine::Ref<engine::UISprite> progressBarUnlocking;
	engine::Ref<engine::UISprite> progressBarReady;
	engine::Ref<Component_Lumo_DrawnObjectIcon> drawnObjectIcon;
	engine::Ref<engine::Slider> slider;

	ChestCountdown m_countdown;
};
