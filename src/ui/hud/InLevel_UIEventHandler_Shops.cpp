// The shop button, the panel behind it, and the button that offers land.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "app/Game.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "economy/shops/ShopSaveManager.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/LevelDataManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/HudParts.h"

namespace BuildMenu = Component_Lumo_BuildMenu;
namespace ShopMenu = Component_Lumo_ShopMenu;
namespace TimedShop = Component_Lumo_TimedShopMenu;

namespace {

// The threshold is inclusive: 64 stars are too few and 65 are enough.
constexpr int STARS_FOR_SHOWCASE = 65;
// The key under which the save remembers the showcase. Under another key, players who have already
// seen it would see it again.
constexpr const char *SHOWCASE_KEY = "has_legendary_showcase_shown";
// The value of PREMIUM_LAND_2_STATE while the second land is on offer.
constexpr int LAND_2_ON_OFFER = 3;

} // namespace

// The tutorial's grid is cleared before the shop itself is checked, so this happens even if the
// shop is missing or already open. The showcase is considered only when this call has just opened
// the shop.
void InLevel_UIEventHandler::ShowUberShop() {
	if (ShopMenu::IsTutorialAtShopButton())
		ShopMenu::ClearGrid();
	if (!UberShop || UberShop->IsShowing())
		return;
	UberShop->Show();
	CheckToShowLegendaryShowcase();
}

void InLevel_UIEventHandler::RefreshUberShop() {
	if (UberShop)
		UberShop->RefreshAllPips();
	if (!UberShopButton)
		return;
	// The pips show the plain sum of the four counters, whether or not the daily quests are
	// enabled.
	UberShopButton->SetPipStatus(TimedShop::TimedShopCount + BuildMenu::BuildShopCount + ShopMenu::ShopCount +
								 ShopMenu::EggShopCount);
	const auto &quests = Game::Instance->DailyQuestManager_;
	// New items of the timed shop count only while the daily quests are enabled. With 2 of them,
	// quests off and the other counters at 0, the sum is 0 and the mark stays off.
	int newItems = (quests && quests->IsEnabled() ? TimedShop::TimedShopNewItemCount : 0) +
				   BuildMenu::BuildShopUnlockCount + ShopMenu::ShopReadyToUnlockCount +
				   ShopMenu::EggShopReadyToUnlockCount;
	UberShopButton->SetNewItemStatus(newItems > 0);
}

void InLevel_UIEventHandler::CheckToShowLegendaryShowcase() {
	// The showcase appears once per save, and only in the home camp. The stored flag is read last,
	// after the other conditions hold.
	if (!LegendaryItemsShowcase || LevelDataManager::TotalStarsEarned() < STARS_FOR_SHOWCASE ||
		!Game::InHomeCampArea() || HwServices::GetDB()->GetBool(SHOWCASE_KEY))
		return;
	LegendaryItemsShowcase->SetActive(true);
	HwServices::GetDB()->SetBool(SHOWCASE_KEY, true, true);
	HwAnalyticsHelper::SendZenShowcaseEvent();
}

// ---- The offer of the second land ----

void InLevel_UIEventHandler::TryToStartLandOfferChecker() {
	if (Game::InAHomeArea())
		StartRoutine(LandOfferChecker(), "LandOfferChecker");
}

// Wakes once a second, so the button follows a change of the offer's state within about that time.
// The first check comes a second after the start.
engine::Routine InLevel_UIEventHandler::LandOfferChecker() {
	while (true) {
		co_await engine::Seconds{1};
		bool isBought = ShopSaveManager::DidPurchasePremiumLand2;
		SetShown(Land2TimedOfferButton, !isBought && BrightmarrowAppConfig::PREMIUM_LAND_2_STATE() == LAND_2_ON_OFFER);
		// The button has been hidden just above, so the routine can end without leaving it on the
		// screen.
		if (isBought)
			co_return;
	}
}
