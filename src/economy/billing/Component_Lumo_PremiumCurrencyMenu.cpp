/*
 * Opens, fills and closes the gem store. A tap enters by TriggerMenu, which has getMallInfo ask
 * for prices; that routine then calls TriggerMenuEx, which shows the menu of the present HUD and
 * builds its rows or refreshes them. Two static values steer this: s_isAwaited marks a tap that
 * still waits, and s_fetch keeps the store from starting a second question of its own while one
 * runs. Rows and flags are static too, so SceneChangeCleanup has to drop what belongs to a scene
 * that ends.
 */
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"

#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumMenuScrollItem.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/log/Log.h"
#include "engine/widgets/lists/Grid.h"
#include "engine/widgets/lists/ScrollView.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Lists.h"
#include "ui/sound/AudioManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace Script = ScriptLocalization::Script;
using engine::Ref;
using Menu = Component_Lumo_PremiumCurrencyMenu;
using Row = Component_Lumo_PremiumMenuScrollItem;

namespace {

constexpr const char *ROW_TEMPLATE = "Lumo_PremiumMenu_Scroll_Item";

bool IsPayer() {
	return InnerMetrics::Data().GemsPurchased > 0 || InnerMetrics::Data().NumPurchasesMade > 0;
}

// The world map's HUD goes before the level's; null if neither exists.
Ref<engine::SceneObject> MenuOfHud() {
	if (WorldMap_UIEventHandler::Exists())
		return WorldMap_UIEventHandler::Instance()->PremiumMenu_Menu;
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->PremiumMenu_Menu : nullptr;
}

} // namespace

// ---- Opening and closing ----

void Menu::TriggerMenu(bool isRevealedFromShop) {
	// The dialogs that lead here also close when the game ends. A second tap waits for the answer to the first.
	if (!Game::Instance || Game::IsShuttingDown || s_isAwaited)
		return;
	// No tap waits at this point, so a question that still runs won't open the store by itself. It
	// opens now with the prices at hand, and the late answer refreshes its rows through
	// UpdateMallInfo.
	if (s_fetch.Running())
		TriggerMenuEx(isRevealedFromShop);
	else
		s_fetch = Game::Instance->StartRoutine(getMallInfo(isRevealedFromShop, true, 0));
}

void Menu::OpenAtOnce(bool isRevealedFromShop) {
	if (!Game::Instance || Game::IsShuttingDown || Game::IsChangingScenes)
		return;
	// Opening comes first, so the question that follows is put with bOpen false: its answer only
	// changes prices and can't open the store again.
	TriggerMenuEx(isRevealedFromShop);
	if (!s_fetch.Running())
		s_fetch = Game::Instance->StartRoutine(getMallInfo(isRevealedFromShop, false, 0));
}

void Menu::TriggerMenuEx(bool isRevealedFromShop) {
	// The store lies over all dialogs. One that tells of a payment or a gift is read first.
	if (std::shared_ptr<ModalDialogDefinition> dialog = PopupManager::Due(); dialog && dialog->OutlastsScene)
		return ReturnToShop();
	StopWaiting();
	Ref<Component_Lumo_UberShop> shop = MenuOverShop::Shop();
	bool isShopOpen = shop && shop->IsShowing();
	// The answer to a second tap finds the store open, and the shop closed by the first.
	s_menu.isRevealedViaShop = isRevealedFromShop || isShopOpen || (s_menu.isRevealedViaShop && IsShowing());
	if (!Billing::Ready())
		return PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
									  Script::Dialog_Purchase_Fail_Title(), Script::Dialog_Purchase_Fail_Body()),
								  PopupAdditionMode::STACK);
	if (!s_menu.Find(MenuOfHud()))
		return;

	// Pictures of objects are fitted only into what is active.
	s_menu.transition->Show(false);
	// Rows built before the first purchase stand in the order of the definitions. Once the player
	// counts as a payer they are taken away, to be built anew by Comparer_SortHighToLow.
	if (IsPayer() && !payerOrdered)
		DestroyAllMenuItems();
	if (Lumo_MenuItems.empty())
		AddAllMenuItems();
	else
		UpdateMenuItemState();
	AudioManager::Play(&AudioManager::SFX_OpenSpecialMenu);
	if (isShopOpen)
		shop->CloseShopClicked();
}

bool Menu::IsShowing() {
	return s_menu.IsShowing();
}

void Menu::HideMenu() {
	// One that waits for the mall doesn't open any more either.
	ReturnToShop();
	s_menu.Hide();
}

void Menu::ReturnToShop() {
	Ref<Component_Lumo_UberShop> shop = MenuOverShop::Shop();
	// The flag is read and cleared in one step, so a waiting tap brings the shop's page back once
	// at most, and closing the store without one leaves the shop alone.
	if (std::exchange(s_isAwaited, false) && shop && shop->IsShowing())
		shop->ShowAgain();
}

void Menu::HideMenuViaCloseButton() {
	HideMenu();
	engine::Log::Info("Close Premium");
}

void Menu::SceneChangeCleanup() {
	// An empty list is what makes the next opening build rows for the new scene.
	Lumo_MenuItems.clear();
	StopWaiting();
}

// ---- The rows ----

int Menu::Comparer_SortHighToLow(Pack pack1, Pack pack2) {
	// The smaller rank stands first, and false is less than true. Costs are negated: packs at 20
	// and 5 rank as -20 and -5, so the dearer one leads and the result is -1.
	auto rank = [](Pack pack) { return std::tuple(!pack->IsSubscription(), -pack->Cost, pack->LimitToOne); };
	return int(rank(pack2) < rank(pack1)) - int(rank(pack1) < rank(pack2));
}

void Menu::AddAllMenuItems() {
	// A copy, so that sorting leaves the shared definitions in their own order.
	std::vector<Pack> packs = PremiumCurrencyPackDefinition::Definitions;
	if (IsPayer()) {
		std::ranges::stable_sort(packs, [](Pack a, Pack b) { return Comparer_SortHighToLow(a, b) < 0; });
		payerOrdered = true;
	}
	for (Pack pack : packs) {
		// A pack that is sold out by now gets no row. One that sells out later keeps its row,
		// which is then marked as sold out.
		if (!pack->IsCurrencyPack || Row::IsSoldOut(pack))
			continue;
		Ref<Row> row = engine::Instantiate(PrefabDB::GetPrefab(ROW_TEMPLATE), s_menu.grid->Object())->Get<Row>();
		row->Object()->SetName(pack->CorvaID);
		row->SetInfo(pack);
		Lumo_MenuItems.push_back(row);
	}
	s_menu.grid->Reposition();
	if (Ref<engine::ScrollView> view = s_menu.grid->Object()->GetAbove<engine::ScrollView>())
		view->ResetPosition();
}

void Menu::DestroyAllMenuItems() {
	DestroyRows(Lumo_MenuItems);
}

// While the scene changes, the rows are gone before the list is emptied.
void Menu::UpdateMenuItemState() {
	for (const Ref<Row> &row : Lumo_MenuItems)
		if (row) {
			row->UpdateInfo();
			row->UpdateAfterMenuReopened();
		}
}

void Menu::Awake() {
	if (Ref<Component_Lumo_CloseWithBackButton> closer = Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = {this, &Menu::HideMenuViaCloseButton};
}

void Menu::Describe(engine::Description<Menu> &d) {
	d.Operation("HideMenuViaCloseButton", &Menu::HideMenuViaCloseButton);
}
REGISTER_COMPONENT(Component_Lumo_PremiumCurrencyMenu)
