/*
 * Keeps one table of rarities and dresses labels in their colours. The table is built when it is
 * first asked for and then serves the whole run. It holds text keys instead of texts, and Name
 * looks the text up at each call.
 */
#include "foundation/values/Rarity.h"

#include "engine/widgets/Label.h"
#include "foundation/MakeDef.h"
#include "foundation/text/ScriptLocalization.h"

const UberDictionary<RarityID, engine::Def<const Rarity>> &Rarity::Rarities() {
	static const auto rarities = [] {
		UberDictionary<RarityID, engine::Def<const Rarity>> table("Rarities", "Rarity");
		auto add = [&](RarityID id, const char *name, engine::Color text, engine::Color shadow) {
			table.Add(id, MakeDef<Rarity>(id, name, text, shadow));
		};
		add(RarityID::Common, "Script/Rarity_Common", Color_RareGray, Color_RareBlackBG);
		add(RarityID::Uncommon, "Script/Rarity_Uncommon", Color_RareGreen, Color_RareBlackBG);
		add(RarityID::Rare, "Script/Rarity_Rare", Color_RareBlue, Color_RareWhiteBG);
		add(RarityID::Epic, "Script/Rarity_Epic", Color_RareOrange, Color_RareBlackBG);
		add(RarityID::Legendary, "Script/Rarity_Legendary", Color_RareYellow, Color_RareBlackBG);
		add(RarityID::Mythical, "Script/Rarity_Mythical", Color_RarePink, Color_RareBlackBG);
		return table;
	}();
	return rarities;
}

std::string Rarity::Name() const {
	return ScriptLocalization::Get(m_locKey_Name);
}

void Rarity::FormatRarityLabel(engine::Ref<engine::Label> label) const {
	label->SetColor(TextColor);
	label->SetEffectColor(TextShadowColor);
	// The one dark colour among these brings a light plate of its own, see `RarePlate` in the cards' templates.
	engine::Ref<engine::SceneObject> plate = label->Object()->Find("RarePlate");
	// A plate is optional: without one the label still has its colours.
	if (!plate)
		return;
	// Switched off for the other rarities too, so that a label used again doesn't keep the plate.
	plate->SetActive(Rareness == RarityID::Rare);
	constexpr float SIDE = 20, FOOT = 4;
	// Measured from the text that the label holds now. A text 100 wide and 30 high gives a plate
	// of 140 by 38.
	engine::Rect text = label->TextRect();
	plate->Get<engine::Widget>()->SetRect(text.x - SIDE, text.y - FOOT, text.width + 2 * SIDE, text.height + 2 * FOOT);
}

void Rarity::FormatRarityLabel(engine::Ref<engine::Label> label, const std::string &text) const {
	// The text goes in first, because the plate is sized from it.
	label->SetText(text);
	FormatRarityLabel(label);
}
