/*
 * Turns taps on the HUD's shop and offer buttons into calls to the HUD or to the shop menus, and
 * reports most of them to analytics. It keeps no state of its own. Templates reach the methods by
 * the names registered in Describe. The shop buttons open their menu before they report, while the
 * egg bank, the dragon book, the gacha and the land offer report first.
 */
#include "ui/hud/buttons/Component_UIButtonEventHandler.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/ShopPages.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "foundation/QDConsts.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"

using Handler = Component_UIButtonEventHandler;
using Hud = InLevel_UIEventHandler;

namespace {

// Compared with "at least": a total of 4 leaves the goal open and 5 completes it.
constexpr int DRAGON_POWER_FOR_LAND_OFFER = 5;

// The default screen is worked out anew at each call, so it is the one current when the event is
// sent, not when the program started.
void SendStoreOpen(const char *storeType, const char *screen = ShopPages::FunnelScreen()) {
	HwAnalyticsHelper::SendStoreFunnelEvent(storeType, "storeOpen", nullptr, -1, screen);
}

// Shared by the three booster buttons, which stay bound but do no more than log this error.
void RefuseBooster() {
	engine::Log::Error("Competition events are deprecated!");
}

} // namespace

void Handler::UberShop_Buton_Pressed() {
	Hud::Instance()->ShowUberShop();
}

void Handler::BuildButton_Pressed() {
	Component_Lumo_BuildMenu::BuildMenuButtonPressed();
	SendStoreOpen(QDConsts::STORE_TYPE__BUILD);
}

void Handler::ShopButton_Pressed() {
	Component_Lumo_ShopMenu::ShopMenuButtonPressed(ShopButtonID::ChestShop);
	// The area is checked first because CurrentLevel is used here without a check of its own. In
	// an event level the screen is reported as "event" instead of the funnel's usual name.
	bool isEvent = Game::InLevelOrHome() && Game::Instance->CurrentLevel->Data->IsEventLevel();
	SendStoreOpen(QDConsts::STORE_TYPE__SHOP, isEvent ? "event" : ShopPages::FunnelScreen());
}

void Handler::EggShopButton_Pressed() {
	Component_Lumo_ShopMenu::ShopMenuButtonPressed(ShopButtonID::EggShop);
	SendStoreOpen(QDConsts::STORE_TYPE__EGG);
}

// The tap is reported even when ShowEggBank then shows nothing because the feature is inactive.
void Handler::EggBankButton_Pressed() {
	HwAnalyticsHelper::SendUIEvent("InGame", "EggBank");
	Hud::Instance()->ShowEggBank();
}

void Handler::DragonBookButton_Pressed() {
	HwAnalyticsHelper::SendUIEvent("InGame", "DragonBook");
	Hud::Instance()->ShowDragonBook();
}

void Handler::GachaButton_Pressed() {
	engine::Log::Info("Gacha button pressed");
	SendStoreOpen(QDConsts::STORE_TYPE__GACHA, "event");
	Hud::Instance()->OpenGacha();
}

// The event goes out before the panel is asked for, so it counts taps and not panels that were
// really shown.
void Handler::Land2TimedOffer_Pressed() {
	HwAnalyticsHelper::SendStoreFunnelEvent("premium_land_2c", "premium_land_2c", nullptr, -1, "event");
	InLevel_UIEventHandler::Instance()->ShowPremiumLand2TimedOffer(DrawnObject::TotalDragonPower >=
																   DRAGON_POWER_FOR_LAND_OFFER);
}

void Handler::BoosterShovel_Pressed() {
	RefuseBooster();
}

void Handler::BoosterBomb_Pressed() {
	RefuseBooster();
}

void Handler::BoosterSwapper_Pressed() {
	RefuseBooster();
}

void Handler::Describe(engine::Description<Handler> &d) {
// Registers each method under its own spelling. Renaming a method, even to tidy "Buton", also
// changes the name by which templates find it.
#define OPERATION(name) d.Operation(#name, &Handler::name)
	OPERATION(UberShop_Buton_Pressed);
	OPERATION(BuildButton_Pressed);
	OPERATION(ShopButton_Pressed);
	OPERATION(EggShopButton_Pressed);
	OPERATION(EggBankButton_Pressed);
	OPERATION(DragonBookButton_Pressed);
	OPERATION(GachaButton_Pressed);
	OPERATION(Land2TimedOffer_Pressed);
	OPERATION(BoosterShovel_Pressed);
	OPERATION(BoosterBomb_Pressed);
	OPERATION(BoosterSwapper_Pressed);
#undef OPERATION
}
REGISTER_COMPONENT(Component_UIButtonEventHandler)
