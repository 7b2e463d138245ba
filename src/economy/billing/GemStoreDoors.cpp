/*
 * Opens the gem store from three places: the gems in the purse, a button on the map's HUD and a
 * rock on the map. Each of these taps sends its analytics and then goes through one shared check,
 * which shows either the store menu or a notice that purchases are off. The two map shortcuts also
 * share one star limit, tested when they wake, and switch themselves off below it.
 */
#include "economy/billing/GemStoreDoors.h"

#include "economy/Currencies.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/StoreFunnel.h"
#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "level/LevelDataManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"

namespace {

void OpenStoreIfAllowed() {
	if (Game::CanMakePurchase())
		Component_Lumo_PremiumCurrencyMenu::TriggerMenu(false);
	else
		PopupManager::Show(PurchasesAreOff(), PopupAdditionMode::STACK);
}

void TakeShortcut() {
	HwAnalyticsHelper::SendUIEvent("World", "PremiumShortcut");
	OpenStoreIfAllowed();
}

// Reaching the limit is enough: with a limit of 30, a player with 29 stars loses the shortcut and
// one with 30 keeps it. Nothing here switches it on again when more stars come in.
void HideBelowStars(engine::SceneObject &shortcut, int stars) {
	if (LevelDataManager::TotalLevelStarsEarned < stars)
		shortcut.SetActive(false);
}

} // namespace

// ---- The purse ----

using PurseButton = Component_Lumo_PremiumPurchaseButton;

// Runs whenever the purse is enabled. If the switch changes while the purse is in view, this has
// to be called again for the lock to follow.
void PurseButton::UpdateStatusForCurrentNoPurchaseMode() {
	SetShown(m_purchaseLockIcon, !Game::CanMakePurchase());
}

void PurseButton::Event_Tapped() {
	HwAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Purchase");
	// Goes out before the check, so the funnel gets this step even when purchases are off and no
	// store opens.
	SendGemStoreStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN, nullptr);
	OpenStoreIfAllowed();
}

void PurseButton::Event_RefillEnergyTapped() {
	HwAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "RefillEnergy");
	Currencies::ShowRefillEnergyDialog();
}

void PurseButton::Describe(engine::Description<PurseButton> &d) {
	d.Field("m_purchaseLockIcon", &PurseButton::m_purchaseLockIcon);
	d.Field("m_button", &PurseButton::m_button);
	d.Operation("Event_Tapped", &PurseButton::Event_Tapped);
	d.Operation("Event_RefillEnergyTapped", &PurseButton::Event_RefillEnergyTapped);
}
REGISTER_COMPONENT(Component_Lumo_PremiumPurchaseButton)

// ---- The map's button ----

using MapButton = Component_Lumo_WorldPremiumShortcut;

void MapButton::Awake() {
	HideBelowStars(*Object(), k_LEVEL_STARS_TO_UNLOCK);
}

void MapButton::Start() {
	ShowHudIcon(m_mainIcon, "PremiumPack_Large", false);
}

void MapButton::Event_Tapped() {
	TakeShortcut();
}

void MapButton::Describe(engine::Description<MapButton> &d) {
	d.Field("m_mainIcon", &MapButton::m_mainIcon);
	d.Operation("Event_Tapped", &MapButton::Event_Tapped);
}
REGISTER_COMPONENT(Component_Lumo_WorldPremiumShortcut)

// ---- The rock on the map ----

void Worldv2_PremiumShortcut::Awake() {
	HideBelowStars(*Object(), k_LEVEL_STARS_TO_UNLOCK);
}

void Worldv2_PremiumShortcut::Event_Tapped() {
	TakeShortcut();
}

// A template has nothing to set in it.
void Worldv2_PremiumShortcut::Describe(engine::Description<Worldv2_PremiumShortcut> &d) {}
REGISTER_COMPONENT(Worldv2_PremiumShortcut)
