/*
 * Opens, fills and closes the list of offers through static methods, which share one s_menu and
 * one list of rows. TriggerMenu fills the list and then either shows it or, for a single offer,
 * goes straight to that offer's dialog. While the menu's object is enabled, a routine checks the
 * rows once a second and rebuilds them all when one has ended. Rows are thrown away and made anew,
 * not updated in place.
 */
#include "ads_crm/offers/Component_Lumo_CRMOfferMenu.h"

#include "ads_crm/offers/Component_Lumo_CRMShopMenuScrollItem.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using engine::Ref;
using Menu = Component_Lumo_CRMOfferMenu;
using Row = Component_Lumo_CRMShopMenuScrollItem;

namespace {

ICRMOfferManagementService &Offers() {
	return *HwServices::GetCRMOfferService();
}

Ref<engine::SceneObject> MenuOfHud() {
	if (Game::InWorld())
		return WorldMap_UIEventHandler::Exists() ? WorldMap_UIEventHandler::Instance()->CRMOffer_Menu : nullptr;
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->CRMOffer_Menu : nullptr;
}

// None for an offer that has ended or is being paid for.
std::shared_ptr<QDCRMOffer> StillToBeHad(const QDCRMOffer &offer) {
	// Compared by Id, since the pending offer and the row's offer may be different records of the
	// same offer.
	std::shared_ptr<QDCRMOffer> pending = Offers().GetPendingPurchaseOffer();
	return pending && pending->Id == offer.Id ? nullptr : OfferParts::Running(offer);
}

} // namespace

// ---- Opening and closing ----

void Menu::TriggerMenu(bool isRevealedFromShop) {
	Ref<Component_Lumo_UberShop> shop = MenuOverShop::Shop();
	bool isShopOpen = shop && shop->IsShowing();
	// The HUD's button passes false, but a shop that is open behind the menu counts as well, so
	// the flag is true in both cases.
	s_menu.isRevealedViaShop = isRevealedFromShop || isShopOpen;
	if (!s_menu.Find(MenuOfHud()))
		return;
	// The rows are static and may be left from an earlier opening; without this the same offers
	// would be listed twice.
	DestroyAllMenuItems();
	int count = AddAllMenuItems();
	// With none, AddAllMenuItems has already hidden the menu; with one it has added no row, and
	// the dialog opens instead. Only two or more go on to the transition.
	if (count == 1)
		ShowOnlyOffer();
	if (count <= 1)
		return;
	s_menu.transition->Show(false);
	AudioManager::Play(&AudioManager::SFX_OpenSpecialMenu);
	if (isShopOpen)
		shop->CloseShopClicked();
}

void Menu::ShowOnlyOffer() {
	HideMenu();
	// The list is fetched again, so its size is checked again before front() is used.
	if (std::vector<std::shared_ptr<QDCRMOffer>> offers = Offers().GetOffers(); offers.size() == 1)
		OpenOffer(*offers.front());
}

void Menu::OpenOffer(const QDCRMOffer &offer) {
	std::shared_ptr<QDCRMOffer> current = StillToBeHad(offer);
	if (!current)
		return;
	OfferParts::SendStep("item_click", current);
	// HideMenu destroys the rows, and the parameter may refer to a record that the pressed row
	// holds. From here on only current is used, which keeps its own share of the record.
	HideMenu();
	Offers().ShowPopup(current, false, true);
}

void Menu::HideMenu() {
	DestroyAllMenuItems();
	s_menu.Hide();
}

// ---- The rows ----

int Menu::AddAllMenuItems() {
	std::vector<std::shared_ptr<QDCRMOffer>> offers = Offers().GetOffers();
	if (offers.empty())
		HideMenu();
	else if (offers.size() > 1)
		AddRows(offers);
	return int(offers.size());
}

void Menu::AddRows(const std::vector<std::shared_ptr<QDCRMOffer>> &offers) {
	// Rows are laid out only inside what is active.
	s_menu.menu->SetActive(true);
	for (const std::shared_ptr<QDCRMOffer> &offer : offers) {
		Ref<Row> row = engine::Instantiate(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Lumo_CRMShopMenuScrollItem),
										   s_menu.grid->Object())
						   ->Get<Row>();
		row->Object()->SetName(offer->Id);
		row->SetInfo(offer);
		Lumo_MenuItems.push_back(row);
	}
	// Laid out once, after the last row is in; then the view goes back to its start.
	s_menu.grid->Reposition();
	if (Ref<engine::ScrollView> view = s_menu.grid->Object()->GetAbove<engine::ScrollView>())
		view->ResetPosition();
}

void Menu::DestroyAllMenuItems() {
	DestroyRows(Lumo_MenuItems);
}

engine::Routine Menu::CheckOffers() {
	auto hasEnded = [](Ref<Row> row) { return row && !OfferParts::Running(*row->m_offer); };
	while (true) {
		co_await engine::Seconds{1};
		// A row that no longer exists is passed over, and as long as no other has ended the list
		// is left alone.
		if (std::ranges::none_of(Lumo_MenuItems, hasEnded))
			continue;
		// Of three rows with one ended, two are made again by AddAllMenuItems. Of two with one
		// ended, it counts 1 and adds nothing, so the last row is added below.
		DestroyAllMenuItems();
		// A menu that is open already shows the last offer as a row too.
		if (AddAllMenuItems() == 1)
			AddRows(Offers().GetOffers());
	}
}

// ---- The menu's object ----

void Menu::Awake() {
	if (Ref<Component_Lumo_CloseWithExternalTap> closer = Get<Component_Lumo_CloseWithExternalTap>())
		closer->Event_ToCallWhenHideIsActivated = {this, &Menu::HideMenuViaCloseButton};
	if (Ref<Component_Lumo_CloseWithBackButton> closer = Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = {this, &Menu::HideMenuViaCloseButton};
}

void Menu::OnEnable() {
	// The handle lets OnDisable stop the routine, so a menu that is opened again doesn't run two
	// checks.
	m_check = StartRoutine(CheckOffers());
}

void Menu::Describe(engine::Description<Menu> &d) {
	d.Operation("HideMenuViaCloseButton", &Menu::HideMenuViaCloseButton);
}
REGISTER_COMPONENT(Component_Lumo_CRMOfferMenu)
