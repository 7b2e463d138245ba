/*
 * Shows or hides the pip and the sash of a shop button from values that its callers pass in.
 */
#include "economy/shops/Component_Lumo_ShopButton.h"

#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "ui/hud/HudParts.h"

// A button that was hidden so far may have been told of new items before it wakes.
void Component_Lumo_ShopButton::Awake() {
	SetShown(NewItemSash, m_hasNewItems);
}

void Component_Lumo_ShopButton::SetPipStatus(int count) {
	SetShown(Button_Pip, count != 0);
	// The text is left alone at 0, since the pip is hidden then.
	if (count != 0 && Button_PipCount)
		Button_PipCount->SetText(engine::ToText(count));
}

void Component_Lumo_ShopButton::SetNewItemStatus(bool hasNewItems) {
	// Kept as well as shown, because Awake sets the sash again and would otherwise hide it with
	// the default false.
	m_hasNewItems = hasNewItems;
	SetShown(NewItemSash, hasNewItems);
}

void Component_Lumo_ShopButton::Describe(engine::Description<Component_Lumo_ShopButton> &d) {
	d.Field("Button_Pip", &Component_Lumo_ShopButton::Button_Pip);
	d.Field("Button_PipCount", &Component_Lumo_ShopButton::Button_PipCount);
	d.Field("NewItemSash", &Component_Lumo_ShopButton::NewItemSash);
}
REGISTER_COMPONENT(Component_Lumo_ShopButton)
