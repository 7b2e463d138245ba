#pragma once

// Small components for the templates that show rewards.

#include "engine/core/Component.h"
#include "engine/widgets/TouchListener.h"

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Button;
class Label;
class Widget;
} // namespace engine

// A reward that shows its tooltip while the mouse is over it.
class Component_RewardObject : public engine::Component, public engine::TouchListener {
public:
	void OnHover(bool isOver) override;

	static void Describe(engine::Description<Component_RewardObject> &d);

	engine::Ref<engine::SceneObject> tooltip;
};

// Names the widgets of a button that offers a reward. It does nothing by itself.
class Component_RewardButtonBase : public engine::Component {
public:
	static void Describe(engine::Description<Component_RewardButtonBase> &d);

	engine::Ref<engine::Button> m_button;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_treasureIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon;
	engine::Ref<engine::Label> m_label_bestItemRarity;
	engine::Ref<engine::Label> m_label_itemList;
	engine::Ref<engine::Label> m_cost;
	engine::Ref<engine::SceneObject> m_checkmark;
	engine::Ref<engine::Widget> m_check;
	engine::Ref<engine::Widget> m_checkShadow;
};

// Marks its object as the picture inside another.
class InnerSprite : public engine::Component {
public:
	static void Describe(engine::Description<InnerSprite> &d);
};
