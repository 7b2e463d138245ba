#pragma once

#include "engine/core/Component.h"

#include <string>

class Component_Lumo_DrawnObjectIcon;
class DrawnObject;
namespace engine {
class Label;
}

// One line of an offer's dialog: a kind, and how many of it.
class Component_Lumo_CRMOfferMenu_Item : public engine::Component {
public:
	void SetInfo(const std::string &itemId, int count);

	static void Describe(engine::Description<Component_Lumo_CRMOfferMenu_Item> &d);

private:
	engine::Ref<engine::Label> m_itemDesc;
	engine::Ref<Component_Lumo_DrawnObjectIcon> itemIcon;
	engine::Ref<DrawnObject> m_itemDrawnObject;
};
