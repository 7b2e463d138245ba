/*
 * Holds the bundles in a map by lower-case ID and keeps their progress in the key-value store.
 * Start fills the map and then follows the star statistic. When a number matches a bundle's rule,
 * Enable drops its chest, marks it ACTIVE and starts its countdown, and the countdown's listener
 * marks it EXPIRED at the end. Whether a bundle can be bought is read from the store, where the
 * timers and other code leave their marks.
 */
#include "economy/bundles/BundleService.h"

#include "analytics/IGameStatsService.h"
#include "board/kinds/LootBundle.h"
#include "board/object/DrawnObject.h"
#include "economy/bundles/BuiltInBundles.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/sound/AudioManager.h"

#include <cmath>

using engine::Ref;

void BundleService::Start() {
	// The map comes first, so that a report of the statistic finds bundles to match.
	RefreshBundleData();
	HwServices::GetGameStatsService()->TrackStat(
		CAMP_STARS_STAT, [this](const std::string &key, const std::any &value) { OnStatChanged(key, value); });
}

// ---- The table ----

void BundleService::RefreshBundleData() {
	bundleMap.Clear();
	bundleStatusMap.Clear();
	// The returned vector lives until the loop ends, so its bundles can be moved out instead of
	// copied.
	for (BundleData &bundle : BuiltInBundles())
		AddBundle(std::make_shared<BundleData>(std::move(bundle)));
}

void BundleService::AddBundle(std::shared_ptr<BundleData> bundle) {
	// Without an ID there is neither a map key nor a store key, so such a bundle is ignored.
	if (!bundle || bundle->ID.empty())
		return;
	bundleMap.Set(bundle->ID, bundle);
	std::string key = QDConsts::PERSISTENCY_KEY__BUNDLE_STATUS_KEY_PREFIX + bundle->ID;
	// ACTIVE is the fallback for a bundle whose status has not been stored.
	bundleStatusMap.Set(bundle->ID, BundleStatus(HwServices::GetDB()->GetInt(key, int(BundleStatus::ACTIVE))));
}

std::shared_ptr<BundleData> BundleService::GetBundle(std::string_view id) {
	std::shared_ptr<BundleData> *bundle = bundleMap.TryGetValue(engine::ToLower(id));
	return bundle ? *bundle : nullptr;
}

BundleStatus BundleService::GetBundleStatus(std::string_view id) {
	BundleStatus *status = bundleStatusMap.TryGetValue(engine::ToLower(id));
	// An unknown id counts as EXPIRED, so callers need no separate check for it.
	return status ? *status : BundleStatus::EXPIRED;
}

bool BundleService::IsBundlePurchasable(std::shared_ptr<BundleData> bundle) {
	if (!bundle)
		return false;
	// The store is asked, not bundleStatusMap, because that map doesn't follow changes made after
	// the bundle was added.
	std::string key = engine::ToLower(bundle->ID);
	auto status = BundleStatus(HwServices::GetDB()->GetInt(key));
	// One purchase doesn't close the offer: with MAX_PURCHASES at 5, a count of 4 still allows
	// another and a count of 5 does not.
	return status == BundleStatus::ACTIVE ||
		   (status == BundleStatus::PURCHASED && HwServices::GetDB()->GetInt(key + "_purchasecount") < MAX_PURCHASES);
}

void BundleService::CreateLootContentsFromBundle(std::shared_ptr<BundleData> bundle, Ref<DrawnObject> chest) {
	chest->AssignedBundleID = bundle->ID;
	// Clearing first keeps earlier loot from mixing with the bundle's.
	chest->CustomLootBundle()->Clear();
	for (const BundleItem &item : bundle->BundleItems)
		if (item.Type == BundleItemType::IN_GAME_ITEM || item.Type == BundleItemType::MONSTER)
			chest->CustomLootBundle()->AddLoot(item.BundleItemID);
}

// ---- Chests that fall from the sky ----

void BundleService::OnStatChanged(const std::string &key, const std::any &value) {
	bool forMoney = BrightmarrowAppConfig::TIMED_BUNDLE_CHESTS_ENABLED();
	// The value must hold exactly an int. For another type the pointer is null and the report is
	// ignored.
	const int *number = std::any_cast<int>(&value);
	if (!number || (!forMoney && BrightmarrowAppConfig::PREMIUM_TIMED_BUNDLE_CHESTS_STATE() == 0))
		return;
	for (const std::shared_ptr<BundleData> &bundle : bundleMap.Values()) {
		// The numbers must be equal, not merely reached: 10 stars call the first built-in chest,
		// 11 call none. The built-in chests cost gems, so they match only while forMoney is false.
		const BundleEnableConfig &rule = bundle->EnableConfig;
		if (bundle->Type != BundleType::ENABLE_BY_RULE || rule.StatKey != key || rule.StatValue != *number ||
			bundle->Config.PurchaseType != (forMoney ? BundlePurchaseType::IAP : BundlePurchaseType::GEM))
			continue;
		logger->Info(engine::Format("---- ENABLE ----- {0} [{1} =  {2}]", bundle->ID, key, *number));
		Enable(*bundle);
	}
}

void BundleService::Enable(const BundleData &bundle) {
	if (bundle.EnableConfig.EnableAction == BundleEnableAction::FALL_FROM_SKY) {
		Ref<DrawnObject> chest = DrawnObject::CreateInFreeCell(
			bundle.Config.InGameItemID, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_EarthImpact), true, true,
			false, {});
		// The sound is played at the chest, so it needs one to have been made.
		if (chest)
			AudioManager::PlayAt(&AudioManager::SFX_StarImpact, chest->Object());
	}
	HwServices::GetDB()->SetInt(bundle.ID, int(BundleStatus::ACTIVE));
	StartBundleTimer(bundle.ID, true);
}

// ---- Countdowns ----

void BundleService::StartBundleTimer(const std::string &id, bool listen) {
	// The id is used as it stands, without lowering, so it must already be in lower case.
	std::shared_ptr<BundleData> *bundle = bundleMap.TryGetValue(id);
	if (!bundle)
		return;
	ITimerService &timers = *HwServices::GetTimerService();
	timers.AddTimer(std::make_shared<TimerData>(id, HwDate::UtcNow(), std::trunc((*bundle)->Config.ExpireSeconds)),
					true);
	if (listen) {
		logger->Info(">>>>>>>>>>>>> ADd listener > " + id);
		// The listener is also called for ordinary ticks, and only the EXPIRED status ends the
		// offer.
		timers.AddListener(id, [this](const std::string &timerID, double, double left, EnumTimerStatus status) {
			if (status == EnumTimerStatus::EXPIRED)
				OnTimerExpired(timerID, left);
		});
	}
	logger->Info(">>>>>>>>>>>>> StartBundleTimer > " + id);
}

void BundleService::OnTimerExpired(const std::string &id, double secondsLeft) {
	constexpr const char *STARTER_PACK = QDConsts::BUNDLE__STARTER_PACK__PREMIUM_PACK_ID;
	// For the starter pack the event carries the fixed pack id, even if the timer's id has
	// something after it. Other bundles are sent as "timed_bundle" with their own id.
	bool isStarterPack = id.starts_with(STARTER_PACK);
	HwServices::GetDB()->SetInt(id, int(BundleStatus::EXPIRED));
	HwAnalyticsHelper::SendTimedBundleEvent(isStarterPack ? STARTER_PACK : "timed_bundle", "expired",
											isStarterPack ? STARTER_PACK : id, secondsLeft);
	StopBundleTimer(id);
}

void BundleService::StopBundleTimer(const std::string &id) {
	if (id.empty())
		return;
	HwServices::GetTimerService()->StopTimer(id);
	logger->Info(">>>>>>>>>>>>> StopBundleTimer > " + id);
}
