/*
 * Fills a reward's row in one pass: the button and its marks, the picture, the texts, and last the
 * signs of the tier. Whether the reward is enabled decides between check and cross, between
 * outlined and grey text, and whether the row names the tier that is needed.
 */
#include "ads_crm/offers/Component_Lumo_RewardScrollItem.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

using Row = Component_Lumo_RewardScrollItem;

namespace {

constexpr engine::Color GREY{0.5f, 0.5f, 0.5f, 1};

} // namespace

void Row::SetInfo(engine::Def<MatchObjectDefinition> definition, int tier, bool enabled) {
	m_button->SetEnabled(enabled);
	SetShown(m_greenCheck, enabled);
	SetShown(m_redX, !enabled);
	DrawnObject::CreateIcon_ForLumo(definition->PrefabName, m_drawnRewardItemIcon, false);

	// A definition without a rarity is shown as Common, so the calls below have a rarity to work
	// with.
	engine::Def<const Rarity> rarity = definition->Rarity_ ? definition->Rarity_ : Rarity::Rarities()[RarityID::Common];
	rarity->FormatRarityLabel(m_rarity, rarity->Name());
	m_itemName->SetEffect(enabled ? engine::TextEffect::Outline : engine::TextEffect::None);
	rarity->FormatRarityLabel(m_itemName, definition->Name());
	// A label text of "Level" and a visible level of 3 give "Level 3"; a kind without a visible
	// level gets an empty label.
	m_itemLevel->SetText(definition->HasVisibleLevel() ? ScriptLocalization::Get("Script/ObjectLevelLabel") + " " +
															 engine::ToText(definition->VisibleLevel)
													   : "");
	m_itemDesc->SetText(definition->DescriptionShort_Base());
	if (!enabled) {
		// Comes after FormatRarityLabel, so that the grey has the last word on the name's colour.
		m_itemName->SetColor(GREY);
		m_itemLevel->SetColor(GREY);
		m_itemDesc->SetColor(GREY);
	}

	// The stars depend on the tier alone, the "only" labels also on enabled. A disabled reward of
	// tier 2 shows m_exaltedStars and m_exaltedOnly, an enabled one just the stars, and a tier of
	// 0 none of the four.
	SetShown(m_eliteStars, tier == ELITE);
	SetShown(m_eliteOnly, tier == ELITE && !enabled);
	SetShown(m_exaltedStars, tier == EXALTED);
	SetShown(m_exaltedOnly, tier == EXALTED && !enabled);
}

void Row::Describe(engine::Description<Row> &d) {
	d.Field("m_button", &Row::m_button);
	d.Field("m_drawnRewardItemIcon", &Row::m_drawnRewardItemIcon);
	d.Field("m_itemName", &Row::m_itemName);
	d.Field("m_itemLevel", &Row::m_itemLevel);
	d.Field("m_itemDesc", &Row::m_itemDesc);
	d.Field("m_rarity", &Row::m_rarity);
	d.Field("m_eliteOnly", &Row::m_eliteOnly);
	d.Field("m_exaltedOnly", &Row::m_exaltedOnly);
	d.Field("m_redX", &Row::m_redX);
	d.Field("m_greenCheck", &Row::m_greenCheck);
	d.Field("m_eliteStars", &Row::m_eliteStars);
	d.Field("m_exaltedStars", &Row::m_exaltedStars);
}
REGISTER_COMPONENT(Component_Lumo_RewardScrollItem)
