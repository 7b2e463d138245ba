// How a daily pass begins, grows, and pays out.

#include "app/player/Handover.h"
#include "economy/Currencies.h"
#include "economy/billing/Component_Lumo_ModalCollectDailyGems.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

namespace {

constexpr int DAYS_OF_GIFT = 30;
// Gifts don't make a pass longer than this.
constexpr int MOST_DAYS = 60;

// Starts a pass, or lengthens the one that runs.
void AddDaysOf(const PremiumCurrencyPackDefinition &pack) {
	if (!DailyPass::Instance) {
		DailyPass &pass = DailyPass::Instance.emplace();
		pass.GemsPerDay = pack.NumberOfGems;
		pass.CreationTime = pass.LastUpdatedTime = HwDate::UtcNow();
	}
	DailyPass::Instance->TotalDaysStartedWith += pack.SubscriptionDays;
	DailyPass::Instance->DaysLeftToCollect += pack.SubscriptionDays;
}

} // namespace

// The store sells no second pass, but a gift may have started one while this one was being paid for.
void DailyPass::NewDailyPassPurchased(engine::Def<PremiumCurrencyPackDefinition> pack) {
	if (!pack->IsSubscription())
		Globals::ReportError("Trying to init a Daily Pass with a PremiumCurrencyDef that isn't a subscription.");
	AddDaysOf(*pack);
	ShowDailyGemsCollectedDialogAndTryGiveGems();
}

void DailyPass::CRM_CreditDailyGemPack() {
	const auto &packs = PremiumCurrencyPackDefinition::Definitions;
	auto gift = std::ranges::find_if(packs, [](const auto &pack) { return pack->SubscriptionDays == DAYS_OF_GIFT; });
	if (gift == packs.end())
		return Globals::ReportError("Trying to credit a Daily Gems Pack, but could not find the definition.");
	Handover::InOneWrite([&] {
		AddDaysOf(**gift);
		if (Instance->TotalDaysStartedWith >= MOST_DAYS) {
			Instance->TotalDaysStartedWith = Instance->DaysLeftToCollect = MOST_DAYS;
			Instance->DaysCollected = 0;
		}
		Instance->TryGiveTodaysGems();
	});
}

void DailyPass::ShowDailyGemsCollectedDialogAndTryGiveGems() {
	if (!Instance)
		return;
	Instance->TryGiveTodaysGems();
	Handover::Garnish([] {
		if (engine::Ref<Component_Lumo_ModalCollectDailyGems> dialog = Component_Lumo_ModalCollectDailyGems::OfHud())
			dialog->Show();
	});
}

void DailyPass::TryGiveTodaysGems() {
	if (!HasGemsToCollectToday())
		return;
	Handover::InOneWrite([this] {
		DaysCollected++;
		DaysLeftToCollect--;
		LastCollectedTime = HwDate::UtcNow();
		// If the clock is behind only now, the days until it is right again were not missed.
		LastUpdatedTime = std::max(LastUpdatedTime, LastCollectedTime);
		Currencies::Credit(CurrencyID::Premium, GemsPerDay, EnumEconEarnType::DAILY);
		AudioManager::Play(&AudioManager::SFX_CollectDailyGems);
	});
}

// ---- For the console ----

void DailyPass::Debug_ClearDailyPass() {
	Instance.reset();
}

void DailyPass::Debug_SetDaysLeft(int days) {
	if (Instance)
		Instance->DaysLeftToCollect = days;
}

void DailyPass::Debug_SetTodayAsNotCollected() {
	if (Instance && !HasGemsToCollectToday())
		Instance->LastCollectedTime = HwDate::UtcNow() - engine::TimeSpan::FromDays(1);
}
