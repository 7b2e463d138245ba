/*
 * Finds the parts of a menu that lies over the shop, and brings the shop back when that menu
 * hides. Find must have returned true before the grid or transition is used; IsShowing and Hide
 * also cope with a menu whose transition was never found.
 */
#include "ui/menus/MenuOverShop.h"

#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/Reports.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <utility>

using engine::Ref;

Ref<Component_Lumo_UberShop> MenuOverShop::Shop() {
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->UberShop : nullptr;
}

bool MenuOverShop::Find(Ref<engine::SceneObject> menuOfHud) {
	if (!menu) {
		menu = menuOfHud;
		transition = menu ? menu->Get<Component_Lumo_UITransition>() : nullptr;
		grid = menu ? menu->GetBelow<engine::Grid>(true) : nullptr;
	}
	if (!menu)
		Globals::ReportError("Had a problem instantiating the Dragon Gem menu.");
	else if (!grid)
		Globals::ReportError("Had a problem grabbing the UI grid from the Premium menu.");
	else if (!transition)
		Globals::ReportError("Could not find the UI Transition component on the Premium menu.");
	return grid && transition;
}

bool MenuOverShop::IsShowing() const {
	return transition && transition->IsShowing();
}

void MenuOverShop::Hide() {
	if (transition)
		transition->Hide();
	// The flag is cleared even where there is no shop, so a second Hide does not open the shop
	// again.
	if (Ref<Component_Lumo_UberShop> shop = Shop(); std::exchange(isRevealedViaShop, false) && shop)
		shop->ShowAgain();
}
