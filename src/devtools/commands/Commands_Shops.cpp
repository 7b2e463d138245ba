// Commands for shops, payments, the daily pass and the question for a rating.

#include "app/Game.h"
#include "devtools/commands/Commands.h"
#include "devtools/commands/Subjects.h"
#include "economy/billing/Billing.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "platform/RatingPackage.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"

namespace ConsoleCommandsNew {
namespace {

void Purchase(const std::string &itemID) {
	// The lookup gives null for an unknown id. That is reported, and no purchase is started.
	if (Billing::Pack *pack = PremiumCurrencyPackDefinition::DefinitionMap.TryGetValue(itemID))
		Billing::Instance->TryMakePurchase(*pack);
	else
		Globals::ReportError("Could not find purchasable item definition with Corva IAP ID: " + itemID);
}

void TryShowRatingDialog() {
	// This goes through the game's own requirements and reports when they aren't met, whereas the
	// command ShowRatingDialog calls RatingPackage directly.
	if (!Game::Instance->TryShowRatingDialog())
		Globals::ReportError("The requirements for showing the Rating prompt have not been met yet.");
}

void Shop_ResetTimedShop() {
	// The entries are reset before the player's record is gathered, so that the save holds the
	// reset state.
	ShopSaveManager::Debug_ResetTimedShopEntries();
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
	engine::Log::Warning("[Hollowmir] DEBUG -- reset timed shop entries");
}

} // namespace

// This can also be called from outside the console, where no table checks a condition first. It
// therefore looks for billing and packs itself, and quietly does nothing without them.
void TestPurchase() {
	if (Billing::Ready() && !PremiumCurrencyPackDefinition::Definitions.empty())
		Purchase("tiny");
}

void AddShopCommands(CommandTable &table) {
	// TestPurchase is added twice. With no argument both forms fill 0 values, and
	// CommandTable::Run takes the one with fewer parameters, which buys "tiny". With an id,
	// Purchase fills 1 value against 0 and wins.
	table.OnlyWhen(Game::IsLoaded)
		.Add("TestPurchase", TestPurchase)
		.Add("TestPurchase", Purchase)
		.Add("ShowRatingDialog", RatingPackage::PromptIfNetworkAvailable)
		.Add("TryShowRatingDialog", TryShowRatingDialog)
		.Add("ResetRatingDialog", RatingPackage::Reset)
		.Add(
			"ShowPreRateDialog", +[] { Game::Instance->ShowPreRateDialog(); })
		.Add("Shop_ResetOneTimePurchases", ShopSaveManager::Debug_ResetOneTimePurchases)
		.Add("Shop_ResetUnlocks", ShopSaveManager::Debug_ResetShopUnlocks)
		.Add("Shop_ResetTimedShop", Shop_ResetTimedShop)
		.Add("DailyPass_Clear", DailyPass::Debug_ClearDailyPass)
		.Add("DailyPass_ClearToday", DailyPass::Debug_SetTodayAsNotCollected)
		.Add("DailyPass_SetDaysLeft", DailyPass::Debug_SetDaysLeft);
}

} // namespace ConsoleCommandsNew
