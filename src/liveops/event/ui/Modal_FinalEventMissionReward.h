#pragma once

#include "engine/core/Component.h"
#include "ui/dialogs/ModalDialogDefinition.h"

#include <vector>

class Component_Lumo_DrawnObjectIcon;
struct HwEventRewardItem;
namespace engine {
class Label;
class Slider;
class UISprite;
} // namespace engine

// A card for one item of a live event's offer or final mission: what it is, how many, and where it arrives.
class Modal_FinalEventMissionReward_Item : public engine::Component {
public:
	void SetItem(const HwEventRewardItem &item);

	static void Describe(engine::Description<Modal_FinalEventMissionReward_Item> &d);

private:
	// False when the item can't be shown.
	bool ShowKind(const HwEventRewardItem &item);

	engine::Ref<Component_Lumo_DrawnObjectIcon> m_icon;
	engine::Ref<engine::UISprite> m_spriteIcon;
	engine::Ref<engine::SceneObject> m_levelGroup;
	engine::Ref<engine::Label> m_level;
	engine::Ref<engine::Label> m_name;
	engine::Ref<engine::Label> m_amount;
	engine::Ref<engine::SceneObject> m_uniqueBadge;
	engine::Ref<engine::SceneObject> m_doubleBadge;
	engine::Ref<engine::SceneObject> m_campBadge;
	engine::Ref<engine::SceneObject> m_eventLevelBadge;
};

// Tells what the player gets for all goals of an event's level, and how many of those are done.
class Modal_FinalEventMissionReward : public engine::Component, public IModalDialog {
public:
	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Hide();

	static void Describe(engine::Description<Modal_FinalEventMissionReward> &d);

private:
	engine::Ref<engine::SceneObject> m_progressContainer;
	engine::Ref<engine::Slider> m_progressFill;
	engine::Ref<engine::Label> m_progressLabel;
	engine::Ref<engine::SceneObject> m_rewardsCollected;
	// They stand in a grid, and are hidden until they get an item.
	std::vector<engine::Ref<Modal_FinalEventMissionReward_Item>> m_rows;
};
