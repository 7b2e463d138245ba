// What a bundle holds and costs, and how it is handed over. None of it needs the dialog on the screen.
#include "economy/bundles/Modal_TimedBundle.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/IBundleService.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using Pack = Def<PremiumCurrencyPackDefinition>;

namespace {

// Each step of the configured state above 1 adds this much to a bundle's price.
constexpr int GEMS_PER_STATE = 100;

// Leaves two marks: one among the purchases, under the save id as it stands, and a status in the
// key-value store. The hooks look for that status under a lower-case id, so the id is lowered
// here.
void MarkAsBought(const std::string &saveID, const std::string &id) {
	ShopSaveManager::PurchasedTimedBundleChest(saveID);
	HwServices::GetDB()->SetInt(engine::ToLower(id), int(BundleStatus::PURCHASED));
}

// On a full board the orb that comes instead holds the things themselves. False when not even an orb could be made.
bool DropHamper(const LootBundle &things) {
	// Declared outside the garnish so that its outcome can be tested afterwards; null means that
	// nothing was dropped.
	Ref<DrawnObject> hamper;
	Handover::Garnish([&] {
		// A camera under the scroll lock follows nothing, so then the hamper falls where the player looks.
		bool isFollowed = CameraManager::Instance && !CameraManager::Instance->isLocked;
		hamper = DrawnObject::CreateInFreeCell("Chest_Baby_Dragons",
											   PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), true,
											   true, isFollowed, {});
	});
	if (!hamper)
		return false;
	// The hamper gets a copy of its own, so the caller's bundle stays as it was.
	hamper->SetCustomLootBundle(std::make_shared<LootBundle>(things));
	Handover::Garnish([&] {
		AudioManager::Play(&AudioManager::SFX_Moon_GachaHit);
		if (CameraManager::Instance)
			CameraManager::Instance->SetFollowTarget(hamper, true);
	});
	return true;
}

} // namespace

// ---- Questions ----

Pack Modal_TimedBundle::GetCurrencyDefinition(Bundle bundle) {
	// No bundle gives no row, so callers may pass on what a failed search has returned.
	if (!bundle)
		return nullptr;
	if (bundle->ID == QDConsts::BUNDLE__STARTER_PACK__ID)
		return PremiumCurrencyPackDefinition::GetStarterPackDefinition();
	return PremiumCurrencyPackDefinition::GetTimedBundleChestDefinition(bundle->ID);
}

bool Modal_TimedBundle::IsBabyDragonPack(Bundle bundle) {
	Pack pack = GetCurrencyDefinition(bundle);
	return pack && (pack->IsBabyDragonPack() || pack->IsBabyDragonPack2() || pack->IsBabyDragonPack3());
}

UberDictionary<std::string, int> Modal_TimedBundle::GetItemsAndQuantityFromBundleData(Bundle bundle) {
	if (bundle->BundleItems.empty())
		Globals::RecordException("InvalidTimedBundleData", "Timed bundle data has no items: " + bundle->ID);
	UberDictionary<std::string, int> counts;
	// Entries are counted, not their amounts: A, B, A gives 2 of A and 1 of B.
	for (const BundleItem &item : bundle->BundleItems)
		counts.GetOrAdd(item.BundleItemID)++;
	return counts;
}

int Modal_TimedBundle::GetPremiumCostForTimedBundle(Bundle bundle) {
	int64_t state = BrightmarrowAppConfig::PREMIUM_TIMED_BUNDLE_CHESTS_STATE();
	// With a cost of 500, state 1 gives 500, state 3 gives 700 and state 0 gives 400. The sum is
	// made in 64 bits and clamped before the cast, so the price is neither negative nor too large
	// for an int.
	return int(std::clamp<int64_t>(bundle->Config.GemCost + GEMS_PER_STATE * (state - 1), 0, INT32_MAX));
}

std::string Modal_TimedBundle::FormatTimeSpanWithUnits(engine::TimeSpan span) {
	namespace Script = ScriptLocalization::Script;
	// A span that has run out, even one below zero, reads as 0 seconds.
	if (span <= engine::TimeSpan())
		return engine::Format(Script::Time_Second_Unit(), 0);
	std::string text = engine::Format(Script::Time_Minute_Unit(), span.Minutes()) + ' ' +
					   engine::Format(Script::Time_Second_Unit(), span.Seconds());
	// Days are folded into the hours: 1 day, 2 hours, 5 minutes and 9 seconds read as 26 hours, 5
	// minutes and 9 seconds. A span of 65 seconds reads as 1 minute and 5 seconds, with no hours.
	int hours = span.Days() * 24 + span.Hours();
	return hours > 0 ? engine::Format(Script::Time_Hour_Unit(), hours) + ' ' + text : text;
}

// ---- Handing over ----

void Modal_TimedBundle::SendOfferStep(const std::string &step, const std::string &id) {
	// The timer is looked up in lower case, while the event carries the id as it was given. It
	// tells -1 when there is no timer.
	std::shared_ptr<TimerData> countdown = HwServices::GetTimerService()->GetTimer(engine::ToLower(id));
	HwAnalyticsHelper::SendTimedBundleEvent("timed_bundle", step, id, countdown ? countdown->RemainingTime : -1);
}

void Modal_TimedBundle::AwardGenericBundleContents(Bundle bundle, Pack pack, int cost) {
	// The gems are already charged at this point, so a pack of another sort is still awarded, by
	// the other way.
	if (!pack->IsTimedBundle()) {
		engine::Log::Warning("[Modal_TimedBundle] Purchased a timed bundle with gems, but it is not defined as a timed "
							 "bundle. Awarding premium contents instead.");
		return AwardPremiumBundleContents(bundle);
	}
	Handover::InOneWrite([&] {
		MarkAsBought(pack->SaveID, pack->CorvaID);
		Handover::Garnish([&] {
			Ref<Level> level = Game::Instance->CurrentLevel;
			HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::BUY_BUNDLE,
												  level ? level->ID : "", nullptr, -1, cost, "", "");
			SendOfferStep("purchase_success", pack->CorvaID);
		});
		PackGrants::UnlockOfferChests(CategoryID::TreasureChests, pack->SaveID);
	});
}

void Modal_TimedBundle::AwardPremiumBundleContents(Bundle bundle) {
	if (!bundle)
		return Globals::ReportError("There is no bundle whose contents could be given.");
	Handover::InOneWrite([&] {
		LootBundle things;
		for (const auto &[name, count] : GetItemsAndQuantityFromBundleData(bundle)) {
			things.AddLoot(name, count);
			// An unknown kind still goes into the loot, and only its discovery is skipped.
			if (Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(name); kind && kind->ChainObj)
				kind->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
		}
		// The things go to the saved rewards when the camp is not at hand or no hamper could be
		// made there, so that they are not lost.
		if (things.HasLoot() && !(Handover::IsCampAtHand() && DropHamper(things)))
			SaveLoad::AddItemsToSavedBringHomeRewards(things.PrefabLoot);

		IBundleService &bundles = *HwServices::GetBundleService();
		if (!HwServices::GetTimerService()->GetTimer(bundle->ID))
			bundles.StartBundleTimer(bundle->ID, false);
		MarkAsBought(bundle->ID, bundle->ID);
		Handover::Garnish([&] { SendOfferStep("purchase_success", bundle->ID); });
		// The event above reads the time left, so the timer is stopped after it. It goes on if the
		// bundle can be bought again.
		if (!bundles.IsBundlePurchasable(bundle))
			bundles.StopBundleTimer(bundle->ID);
	});
}
