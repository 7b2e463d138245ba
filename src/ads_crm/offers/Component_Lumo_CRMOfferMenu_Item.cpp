/*
 * Fills one line of an offer's dialog with a name, a count and, where the id has a definition, a
 * picture.
 */
#include "ads_crm/offers/Component_Lumo_CRMOfferMenu_Item.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"

using Line = Component_Lumo_CRMOfferMenu_Item;

void Line::SetInfo(const std::string &itemId, int count) {
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(itemId);
	// An id without a definition stands in for the name: three of "abc" read "abc x3".
	m_itemDesc->SetText((kind ? (*kind)->Name() : itemId) + " x" + engine::ToText(count));
	// The items of a land offer need not be kinds, and then have no picture.
	if (kind)
		m_itemDrawnObject = DrawnObject::CreateIcon_ForLumo(itemId, itemIcon, true);
	// Set in both cases, so an icon without a picture is switched off.
	itemIcon->SetEnabled(bool(kind));
}

void Line::Describe(engine::Description<Line> &d) {
	d.Field("m_itemDesc", &Line::m_itemDesc);
	d.Field("itemIcon", &Line::itemIcon);
}
REGISTER_COMPONENT(Component_Lumo_CRMOfferMenu_Item)
