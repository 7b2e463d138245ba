/*
 * Ties a line of the build menu to its row and sells the building site. SetInfo must come before
 * anything that reads Row(), which dereferences the definition. A sale puts the site on the board,
 * hands it the definition and only then takes payment.
 */
#include "economy/shops/Component_Lumo_BuildMenu_Scroll_Item.h"

#include "app/player/Handover.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/ShopPages.h"
#include "engine/core/Description.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;
using Line = Component_Lumo_BuildMenu_Scroll_Item;

const CatalogueRow &Line::Row() const {
	return *m_itemDefinition;
}

void Line::SetInfo(engine::Def<BuildMenu_ItemDefinition> row) {
	m_itemDefinition = row;
	SetGoods(row->ObjectDef, row->CurrencyType);
	// On a new line this runs before the icons are allowed, so the picture is made just once, by
	// ShowIcons, when the lock state is already settled.
	UpdateInfo();
	ShowIcons();
}

void Line::Sell() {
	int height = ShopPages::HeightOf(&InLevel_UIEventHandler::BuildMenu_BG);
	Ref<DrawnObject> site = CreateAbovePage(m_itemDefinition->BuildSitePrefabName(), height, false);
	// Nothing has been paid yet, so a board without room costs the player only a message.
	if (!site) {
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(Script::Dialog_NotEnoughSpace_Title(),
																				 Script::Dialog_NotEnoughSpace_Body()),
						   PopupAdditionMode::STACK);
		return;
	}
	Ref<Component_Constructible> works = site->Get<Component_Constructible>();
	if (!works) {
		Globals::ReportError("Constructible component was NULL on purchased object: " + site->ToString());
		return;
	}
	works->Init(m_itemDefinition);
	Pay(EnumEconSpendType::BUY_ITEM);
	// The purchase can change what the player can afford and, through the cost increment, the
	// prices. Triggering the menu again refreshes and reorders the lines.
	Component_Lumo_BuildMenu::TriggerBuildMenu();
	Handover::Garnish([&] {
		FloatingText::CreateInfoText("+ " + Script::FloatingText_BuildSite() + " " + m_kind->Name(),
									 InfoTextColorID::Green, site, TextAppearLocationID::OverlapObject);
		Celebrate(site, height);
	});
}

void Line::PlayUnlockFanfare() const {
	AudioManager::Play(&AudioManager::SFX_LevelComplete_2);
}

void Line::Describe(engine::Description<Line> &d) {
	d.Base<CatalogueLine>();
}
REGISTER_COMPONENT(Component_Lumo_BuildMenu_Scroll_Item)
