// What the wallet tells and asks the player: the shops' reminders to spend, and what to do about missing gems and
// energy.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/Component_Lumo_UberShop.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/widgets/Widget.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using engine::Ref;

namespace Currencies {

namespace {

void ShowBanner(Ref<Component_Lumo_UITransition> banner) {
	if (banner)
		banner->Show();
}

// Gives the place for the refill's particles. It is null when the HUD of the current place doesn't
// exist, and the refill then goes on without particles.
Ref<engine::SceneObject> EnergyIcon() {
	if (Game::InWorld())
		return WorldMap_UIEventHandler::Exists() ? WorldMap_UIEventHandler::Instance()->ChaliceObj : nullptr;
	return InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->Obj_ChaliceIcon : nullptr;
}

// Works the cost out anew, so it may be lower than the one the dialog showed if energy has come in
// meanwhile. It must be read before Fill, because afterwards nothing is missing and the refill
// would cost 0.
void Event_EnergyRefillPurchaseRequested() {
	// Full energy costs nothing any more.
	int cost = CostToRefillEnergy();
	// Nothing has been filled or charged yet, so leaving here changes nothing in the purse.
	if (!CanAfford(CurrencyID::Premium, cost)) {
		Globals::ReportError(engine::Format(
			"Somehow confirmed a Chalice purchase when the player can't afford it. Cost: {0} Premium", cost));
		return;
	}
	Fill(CurrencyID::Energy, EnumEconEarnType::BUY_ENERGY, nullptr);
	AudioManager::Play(&AudioManager::SFX_RefillEnergy);
	if (Ref<engine::SceneObject> icon = EnergyIcon())
		if (Ref<engine::Widget> widget = icon->Get<engine::Widget>())
			Globals::CreateParticlesOverUI("ParticleRoot_ChalicePurchase", widget, icon);
	Charge(CurrencyID::Premium, cost, EnumEconSpendType::BUY_ENERGY);
	// Saved only after both the refill and the charge, so that this save can't hold one without
	// the other.
	HwSaveLoad::SaveEssentials();
	Track::SpendGems(engine::EnumName(Game::Instance->m_currentScene), cost, "Refill Chalices");
	Track::SpendGems_RefillChalices(cost);
}

void GoToCamp() {
	Game::Instance->Request_LoadHome(false);
}

// There is always something to do in the camp.
void OfferCamp() {
	// Outside the world map, or while the camp is still locked, the refusal simply ends without an
	// offer.
	if (!Game::InWorld() || !Game::Instance->IsCampUnlocked())
		return;
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   Script::Dialog_NoEnergy_ShortcutToCamp_Header(),
						   Script::Dialog_NoEnergy_ShortcutToCamp_Body(), Script::Button_PlayCamp(), true,
						   MatchObjectDefinition::Definitions["Tutorial_GoToCamp"], false, nullptr, GoToCamp),
					   PopupAdditionMode::STACK);
}

void LeadToGemStore(bool isFromShop) {
	// A dialog that was refused comes back, and would show while the store waits for the mall.
	Component_Lumo_PremiumCurrencyMenu::OpenAtOnce(isFromShop);
	// Only a caller that came from the shop has it closed, and only after the store has been asked
	// to open.
	if (isFromShop && InLevel_UIEventHandler::Exists() && InLevel_UIEventHandler::Instance()->UberShop)
		InLevel_UIEventHandler::Instance()->UberShop->CloseShopClicked();
}

// Both energy dialogs go through here and differ in their texts and in what follows a refusal. The
// cost shown is the one at the time of opening.
void AskToRefill(const std::string &title, const std::string &body, engine::Callback<> declined) {
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   title, body, CurrencyID::Premium, CostToRefillEnergy(), true, nullptr, false,
						   Event_EnergyRefillPurchaseRequested, declined),
					   PopupAdditionMode::STACK);
}

} // namespace

void UpdateShopPips() {
	// An exception in one of these keeps the later ones, and the banners, from being refreshed.
	// UpdateShops catches it, so the change of the amount isn't disturbed.
	Component_Lumo_ShopMenu::RefreshShopCountButtonAndPips();
	Component_Lumo_BuildMenu::RefreshBuildCountButtonAndPips();
	Component_Lumo_TimedShopMenu::RefreshCountButtonAndPips();
}

void UpdateShopBanners() {
	// The order of the tests matters, as the current level is read only after a home area has been
	// confirmed.
	if (!Game::InAHomeArea() || Game::Instance->CurrentLevel->State() == LevelStateID::Complete ||
		!InLevel_UIEventHandler::Exists())
		return;
	// A full purse loses further income, so the banner reminds the player to spend. This only
	// shows banners and doesn't hide them when the purse is no longer full.
	if (IsFull(CurrencyID::Emblems))
		ShowBanner(InLevel_UIEventHandler::Instance()->Obj_EggButtonSpendBannerTransitioner);
	if (IsFull(CurrencyID::Stone))
		ShowBanner(InLevel_UIEventHandler::Instance()->Obj_BuildButtonSpendBannerTransitioner);
}

void ShowNotEnoughPremiumCurrency(bool openUberShopAfterComplete) {
	using Presets = ModalGeneric1ButtonDefinition::Presets;
	// With purchases on, the button leads to the gem store. With them off, the dialog only
	// explains and has no way there. The flag is captured by value, since the button is pressed
	// after this function has returned.
	PopupManager::Show(Game::CanMakePurchase()
						   ? Presets::Simple1Button(Script::Dialog_NotEnoughGems_Title(),
													Script::Dialog_NotEnoughGems_Body(), Script::Button_Hail(), true,
													[=] { LeadToGemStore(openUberShopAfterComplete); })
						   : Presets::Simple1Button(Script::Dialog_CannotSpendGemsChild_Title(),
													Script::Dialog_CannotSpendGemsChild_Body()),
					   PopupAdditionMode::STACK);
}

void ShowRefillEnergyDialog() {
	// At full energy there is nothing to sell. Refusing this dialog has no consequence, since the
	// player wasn't stopped from doing anything.
	if (!IsFull(CurrencyID::Energy))
		AskToRefill(Script::Dialog_RefillChalices_Title(), Script::Dialog_RefillChalices_Body(), nullptr);
}

void ShowNotEnoughEnergyDialog(int energyNeeded) {
	if (IsFull(CurrencyID::Energy))
		return;
	// Played only after the test above, so that there is no sound without a dialog.
	AudioManager::Play(&AudioManager::SFX_ShowNeedChalices);
	// A refusal goes on to OfferCamp, which may suggest the camp to a player who is short of
	// energy.
	AskToRefill(Script::Dialog_NotEnoughChalices_Title(),
				Script::Dialog_NotEnoughChalices_BodyA() + "\n" + Script::Dialog_NotEnoughChalices_BodyB(), OfferCamp);
}

} // namespace Currencies
