// The shops, as far as they are still to come.
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "foundation/NotBuilt.h"

int BuildMenu_ItemDefinition::GetCurrentCost() const {
	NotBuilt("shops");
	// The plain base cost, however often the item has been bought.
	return BaseCost;
}
void Component_Lumo_ShopMenu::ClearGrid() {
	NotBuilt("shops");
}
void Component_Lumo_TimedShopMenu::GenerateItemsForSmartTimedShop() {
	NotBuilt("shops");
}
void Component_Lumo_TimedShopMenu::LoadItemsForSmartTimedShopFromSave() {
	NotBuilt("shops");
}
void Component_Lumo_UberShop::Show() {
	NotBuilt("shops");
}
void Component_Lumo_UberShop::ShowAgain() {
	NotBuilt("shops");
}
void Component_Lumo_UberShop::CloseShopClicked() {
	NotBuilt("shops");
}
bool Component_Lumo_UberShop::IsShowing() const {
	NotBuilt("shops");
	// Whoever asks is told that the shop is closed, even after Show or ShowAgain, since neither
	// records anything here.
	return false;
}
void Component_Lumo_UberShop::Awake() {
	NotBuilt("shops");
}
void Component_Lumo_UberShop::Update() {
	NotBuilt("shops");
}
void Component_Lumo_UberShop::OnDestroy() {
	NotBuilt("shops");
}
