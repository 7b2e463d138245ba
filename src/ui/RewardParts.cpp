/*
 * Shows or hides a reward's tooltip as the mouse comes and goes, and describes three small
 * components to the engine so that templates can fill in their references. Apart from the tooltip,
 * nothing here acts on those references.
 */
#include "ui/RewardParts.h"

#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

// The tooltip follows the latest call directly, with no delay and no count of nested hovers.
void Component_RewardObject::OnHover(bool isOver) {
	SetShown(tooltip, isOver);
}

void Component_RewardObject::Describe(engine::Description<Component_RewardObject> &d) {
	d.Field("tooltip", &Component_RewardObject::tooltip);
}
REGISTER_COMPONENT(Component_RewardObject)

void Component_RewardButtonBase::Describe(engine::Description<Component_RewardButtonBase> &d) {
	// Each entry ties a name to a member; a new reference needs its own line here to be known by
	// name.
	d.Field("m_button", &Component_RewardButtonBase::m_button);
	d.Field("m_treasureIcon", &Component_RewardButtonBase::m_treasureIcon);
	d.Field("m_drawnCurrencyIcon", &Component_RewardButtonBase::m_drawnCurrencyIcon);
	d.Field("m_label_bestItemRarity", &Component_RewardButtonBase::m_label_bestItemRarity);
	d.Field("m_label_itemList", &Component_RewardButtonBase::m_label_itemList);
	d.Field("m_cost", &Component_RewardButtonBase::m_cost);
	d.Field("m_checkmark", &Component_RewardButtonBase::m_checkmark);
	d.Field("m_check", &Component_RewardButtonBase::m_check);
	d.Field("m_checkShadow", &Component_RewardButtonBase::m_checkShadow);
}
REGISTER_COMPONENT(Component_RewardButtonBase)

// A template has nothing to set in it.
void InnerSprite::Describe(engine::Description<InnerSprite> &d) {}
REGISTER_COMPONENT(InnerSprite)
