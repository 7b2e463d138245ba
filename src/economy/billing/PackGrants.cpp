/*
 * Hands over what a paid pack contains. Give records the purchase, picks one kind from the pack's
 * days and id, and calls the matching method of a short-lived Grant, which changes flags, timers,
 * chests or the wallet and reports the sale. WouldGiveNothing tests the kinds in the same order,
 * so it can be asked before a payment and judges the pack as Give would treat it. Bonus items land
 * on the camp's board or, failing that, among the saved rewards.
 */
#include "economy/billing/PackGrants.h"

#include "ads_crm/offers/CRMOfferManager.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "analytics/InnerMetrics.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/StoreFunnel.h"
#include "economy/bundles/IBundleService.h"
#include "economy/bundles/Modal_TimedBundle.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/text/Strings.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using Handover::Garnish;
using Definition = PremiumCurrencyPackDefinition;
using Hud = InLevel_UIEventHandler;

namespace {

constexpr const char *SUCCESS = QDConsts::STORE_FUNNEL_EVENT_TYPE__SUCCESS;
constexpr float BONUS_PARTICLE_Z_PUSH = 0.5f;

// One of the camp's three golden lands.
struct Land {
	bool (Definition::*isPackOfIt)() const;
	// A reference to the flag in ShopSaveManager, so a write through a const Land still changes
	// that flag.
	bool &isBought;
	engine::Def<Goal> (*goal)();
	void (Hud::*clearFog)();
	const char *storeType;
};

// The order is the numbering that IsLandBought and OpenLand use: land 1 is entry 0 and land 3 is
// entry 2.
const Land LANDS[] = {
	{&Definition::IsPremiumLand, ShopSaveManager::DidPurchasePremiumLand, GoalManager::GetPremiumLandGoal,
	 &Hud::CompletePremiumLandPurchase, QDConsts::STORE_TYPE__PREMIUM_LAND},
	{&Definition::IsPremiumLand2, ShopSaveManager::DidPurchasePremiumLand2, GoalManager::GetPremiumLandGoal2,
	 &Hud::CompletePremiumLandPurchase2, QDConsts::STORE_TYPE__PREMIUM_LAND_2},
	{&Definition::IsPremiumLand3, ShopSaveManager::DidPurchasePremiumLand3, GoalManager::GetPremiumLandGoal3,
	 &Hud::CompletePremiumLandPurchase3, QDConsts::STORE_TYPE__PREMIUM_LAND_3},
};

// The result points into LANDS, so it stays valid for the whole run. The id premium_land_2c, for
// one, gives the second entry.
engine::Def<const Land> LandOf(const Definition &pack) {
	for (const Land &land : LANDS)
		if ((pack.*land.isPackOfIt)())
			return &land;
	return nullptr;
}

// Serves both a payment and OpenLand, so it sends no sale event; PremiumLand adds that. The flag
// is set even when there is no goal or HUD.
void Open(const Land &land) {
	land.isBought = true;
	if (engine::Def<Goal> goal = land.goal())
		goal->ForceComplete();
	// Fog that doesn't clear now does at the next tap.
	if (Hud::Exists() && !Game::IsChangingScenes)
		Garnish([&] { ((*Hud::Instance()).*land.clearFog)(); });
}

bool IsAnyBabyDragonPack(const Definition &pack) {
	return pack.IsBabyDragonPack() || pack.IsBabyDragonPack2() || pack.IsBabyDragonPack3();
}

// One payment that has gone through, with a way to give each kind of pack.
struct Grant {
	void SendSuccess(const char *storeType, const char *screen) const {
		Garnish([&] { HwAnalyticsHelper::SendStoreFunnelIAPEvent(storeType, SUCCESS, pack, screen, transactionID); });
	}

	void SendChestBought(const char *offerType, const std::string &chestID, const std::string &timerID) const {
		Garnish([&] {
			// Without a timer the event reports -1 as the time left. Callers send it before they
			// stop the timer, since the time is read here.
			std::shared_ptr<TimerData> timer = HwServices::GetTimerService()->GetTimer(timerID);
			HwAnalyticsHelper::SendTimedBundleEvent(offerType, "purchase_success", chestID,
													timer ? timer->RemainingTime : -1);
		});
	}

	void Subscription() const {
		DailyPass::NewDailyPassPurchased(pack);
		PackGrants::GiveBonusItems(*pack);
		Garnish([&] { SendGemStoreStep(SUCCESS, pack, transactionID); });
	}

	void PremiumLand(const Land &land) const {
		Open(land);
		SendSuccess(land.storeType, "camp");
	}

	void StarterPack() const {
		ShopSaveManager::DidPurchaseStarterPack = true;
		SendSuccess(QDConsts::STORE_TYPE__STARTER_PACK, "camp");
		SendChestBought("starter_pack", "starter_pack", QDConsts::BUNDLE__STARTER_PACK__ID);
		HwServices::GetBundleService()->StopBundleTimer(QDConsts::BUNDLE__STARTER_PACK__ID);
		PackGrants::UnlockOfferChests(CategoryID::StarterBundle_1);
	}

	void BabyDragons() const {
		// Keeps a count instead of a flag, as the pack can be bought again: a second purchase of
		// baby_dragons_1 raises baby_dragons_1_purchasecount from 1 to 2.
		std::string count = engine::ToLower(pack->CorvaID) + "_purchasecount";
		HwServices::GetDB()->SetInt(count, HwServices::GetDB()->GetInt(count) + 1, true);
		Modal_TimedBundle::AwardPremiumBundleContents(HwServices::GetBundleService()->GetBundle(pack->CorvaID));
		SendSuccess(QDConsts::STORE_TYPE__IAP, Game::InHomeCampArea() ? "camp" : "map");
	}

	void TimedChest() const {
		// Two names are in play. The id in lower case keys the stored status and the timer that
		// the event reads, while SaveID names the timer to stop and the kind of chest to unlock.
		std::string bundleID = engine::ToLower(pack->CorvaID);
		HwServices::GetDB()->SetInt(bundleID, int(BundleStatus::PURCHASED));
		SendChestBought("timed_bundle", pack->CorvaID, bundleID);
		HwServices::GetBundleService()->StopBundleTimer(pack->SaveID);
		PackGrants::UnlockOfferChests(CategoryID::TreasureChests, pack->SaveID);
	}

	void AlarmBonus() const {
		SendSuccess(QDConsts::STORE_TYPE__IAP, "camp");
		HwAlarmClockManager::OnPurchaseAlarm(pack->CorvaID);
	}

	void EventOffer() const {
		SendSuccess(QDConsts::STORE_TYPE__EVENT_TIMED_OFFER, Game::InAHomeArea() ? "camp" : "event");
		// The event noted as pending goes first, so the offer isn't booked on whichever event is
		// current when the payment comes through. With none noted, the current event is used.
		std::shared_ptr<HwEventDefinition> ordered = HwTimedEventOfferManager::GetPendingPurchaseEvent();
		HwTimedEventOfferManager::OnPurchaseEventOffer(ordered ? ordered : HwEventManager::eventDefinition);
	}

	void OfferOfMakers() const {
		ICRMOfferManagementService &offers = *HwServices::GetCRMOfferService();
		// Read once and held to the end, because the pending slot is cleared last. A land offer is
		// given by its id even with no offer pending, while an ordinary offer needs the pending
		// one.
		std::shared_ptr<QDCRMOffer> offer = offers.GetPendingPurchaseOffer();
		if (pack->IsCRMPremiumLandOffer())
			CRMOfferManager::Instance().OnPurchasePremiumLandOffer(pack->CorvaID);
		else if (offer)
			CRMOfferManager::Instance().OnPurchaseCRMOffer(offer);
		if (offer) {
			Garnish([&] { HwAnalyticsHelper::SendCRMOfferEvent(SUCCESS, offer, transactionID); });
			offers.ExpireOffer(offer->Id);
			offers.OnOfferPurchased(offer->Id);
		}
		offers.SetPendingPurchaseOffer(nullptr);
	}

	void Gems() const {
		// The wallet has the gems before it tells its bar and the makers of them.
		Garnish(
			[&] { Currencies::Credit(CurrencyID::Premium, pack->NumberOfGems, EnumEconEarnType::IAP, nullptr, pack); });
		Garnish([&] { SendGemStoreStep(SUCCESS, pack, transactionID); });
		InnerMetrics::Data().GemsPurchased += pack->NumberOfGems;
		Garnish([&] {
			PopupManager::Show(std::make_shared<BoughtGemsPopupDefinition>(pack)->SetOutlastsScene(true),
							   PopupAdditionMode::STACK);
		});
		PackGrants::GiveBonusItems(*pack);
	}

	Definition::Pack pack;
	const std::string &transactionID;
};

// None when the object could not be made. On a full board this gives an orb, which also takes all objects after it:
// each further orb would need a square of its own.
Ref<DrawnObject> DropInCamp(const std::string &kind, Ref<DrawnObject> previous) {
	Ref<DrawnObject> object;
	Garnish([&] {
		// Once an orb has been given, later items go into it and it is returned again, so the
		// caller keeps passing it on.
		if (Ref<LootOrb> orb = previous ? previous->Get<LootOrb>() : nullptr) {
			orb->AddTreasure(kind);
			object = previous;
		} else {
			object = DrawnObject::CreateInFreeCell(
				kind, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact), true, true, true,
				CameraManager::Instance->ScreenCenterWorldCoords(), BONUS_PARTICLE_Z_PUSH, false);
		}
		if (object)
			FloatingText::CreateInfoText("+" + MatchObjectDefinition::Definitions[kind]->Name() + "!",
										 InfoTextColorID::Green, object, TextAppearLocationID::Right);
	});
	return object;
}

} // namespace

// The first kind that fits decides, in the order that Give uses. Plain gem packs and CRM land
// offers get past all the tests, so they are never turned down here.
bool PackGrants::WouldGiveNothing(const Definition &pack) {
	if (pack.IsSubscription())
		return DailyPass::Instance.has_value();
	if (engine::Def<const Land> land = LandOf(pack))
		return land->isBought;
	if (pack.IsStarterPack())
		return ShopSaveManager::DidPurchaseStarterPack;
	if (IsAnyBabyDragonPack(pack))
		return !HwServices::GetBundleService()->GetBundle(pack.CorvaID);
	if (pack.IsTimedBundle())
		return ShopSaveManager::HasPurchasedTimedBundleChest(pack.SaveID);
	if (pack.IsAlarmBonus()) {
		HwAlarmClockManager::Alarm alarm = HwAlarmClockManager::GetAlarmClockWithStoreId(pack.CorvaID);
		return !alarm || HwAlarmClockManager::IsPurchased(*alarm);
	}
	if (pack.IsEventOffer())
		return !HwTimedEventOfferManager::IsOfferForSale();
	return pack.IsCRMOffer() && !HwServices::GetCRMOfferService()->GetPendingPurchaseOffer();
}

void PackGrants::Give(Definition::Pack pack, const std::string &transactionID) {
	engine::Def<const Land> land = LandOf(*pack);
	// The record depends on the kind: a timed chest is noted by its SaveID, a land or starter pack
	// is left to its own flag, and other packs go to HardCoinPurchaseMade.
	if (pack->IsTimedBundle())
		ShopSaveManager::PurchasedTimedBundleChest(pack->SaveID);
	else if (!land && !pack->IsStarterPack())
		ShopSaveManager::HardCoinPurchaseMade(pack);

	// Days make a subscription of a pack, whatever its id says.
	Grant grant{pack, transactionID};
	// One branch runs, and gems are the last resort: a pack such as medium, with no days and no
	// special form of id, ends there. A new kind needs its branch above that one and a matching
	// test in WouldGiveNothing.
	if (pack->IsSubscription())
		grant.Subscription();
	else if (land)
		grant.PremiumLand(*land);
	else if (pack->IsStarterPack())
		grant.StarterPack();
	else if (IsAnyBabyDragonPack(*pack))
		grant.BabyDragons();
	else if (pack->IsTimedBundle())
		grant.TimedChest();
	else if (pack->IsAlarmBonus())
		grant.AlarmBonus();
	else if (pack->IsEventOffer())
		grant.EventOffer();
	else if (pack->IsCRMOffer() || pack->IsCRMPremiumLandOffer())
		grant.OfferOfMakers();
	else
		grant.Gems();
}

bool PackGrants::IsLandBought(int number) {
	return LANDS[number - 1].isBought;
}

void PackGrants::OpenLand(int number) {
	Open(LANDS[number - 1]);
}

void PackGrants::GiveBonusItems(const Definition &pack) {
	if (BrightmarrowAppConfig::PREMIUM_SHOP_2_STATE() != 1)
		return;
	Ref<DrawnObject> last;
	// Each unit is placed on its own. On a full board an item with Amount 3 gives an orb on the
	// first round, and the second and third rounds add to that orb.
	for (const BundleItem &item : pack.BundleItems)
		for (int i = 0; i < item.Amount; i++) {
			// A unit that can't be placed goes to the saved rewards by itself and leaves last as
			// it was, so an orb from before is still used.
			if (Ref<DrawnObject> object = Handover::IsCampAtHand() ? DropInCamp(item.BundleItemID, last) : nullptr)
				last = object;
			else
				SaveLoad::AddItemToSavedBringHomeRewards(item.BundleItemID);
		}
	// The camera goes to the last object placed. When everything was saved instead, it is left
	// alone.
	if (last)
		Garnish([&] {
			CameraManager::Instance->SetFollowTarget(last, true);
			CameraManager::Instance->SetCameraCenterOffset(0, 0, 0, 0);
		});
}

void PackGrants::UnlockOfferChests(CategoryID category, std::string_view kindName) {
	// A category that isn't in the table is walked as an empty list. Just the prefab's name is put
	// in lower case below, so a kindName with a capital letter matches nothing.
	const DrawnObject::DrawnObjects *listed = DrawnObject::CategoryObjects.TryGetValue(category);
	// The list changes while it is walked.
	for (Ref<DrawnObject> chest : DrawnObject::DrawnObjects(listed ? *listed : DrawnObject::DrawnObjects()))
		if (chest && (kindName.empty() || engine::ToLower(chest->Definition->PrefabName) == kindName))
			Garnish([&] {
				chest->TryRemoveLock(true);
				chest->DetachProgressBar();
			});
}
