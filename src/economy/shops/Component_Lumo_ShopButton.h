#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// The button of the shop, or of one of its tabs. Its pip counts what the player can afford, and its sash says that
// something is new.
class Component_Lumo_ShopButton : public engine::Component {
public:
	// At 0 the pip hides.
	void SetPipStatus(int count);
	void SetNewItemStatus(bool hasNewItems);

	static void Describe(engine::Description<Component_Lumo_ShopButton> &d);

	engine::Ref<engine::SceneObject> Button_Pip;
	engine::Ref<engine::Label> Button_PipCount;
	// A button may lack it.
	engine::Ref<engine::SceneObject> NewItemSash;

private:
	void Awake() override;

	bool m_hasNewItems = false;
};
