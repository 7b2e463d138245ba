// The shop button, the panel behind it, and the button that offers land.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "foundation/NotBuilt.h"

void InLevel_UIEventHandler::ShowUberShop() {
	NotBuilt("shops");
}

void InLevel_UIEventHandler::TryToStartLandOfferChecker() {
	NotBuilt("shops");
}
