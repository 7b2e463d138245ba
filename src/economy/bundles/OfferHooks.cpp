// The hooks of what is offered on the board for a while: the starter pack, timed chests, and duplicates in their cases.
#include "app/player/Handover.h"
#include "board/behaviours/Component_OnTapBehavior.h"
#include "board/behaviours/CustomCalls.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/ProgressMeter_TimeDown.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/HwProgressionDupeController.h"
#include "economy/bundles/IBundleService.h"
#include "economy/bundles/ModalTimedBundleDefinition.h"
#include "economy/bundles/Modal_TimedBundle.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/QDConsts.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/HwJson.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/PopupManager.h"

using engine::Ref;

namespace {

// The starter offer goes by two ids. This one keys its bundle, timer and status, and the next one
// is what its events carry.
constexpr const char *STARTER_BUNDLE = QDConsts::BUNDLE__STARTER_PACK__ID;
constexpr const char *STARTER_PACK = QDConsts::BUNDLE__STARTER_PACK__PREMIUM_PACK_ID;

// An offer's id names its bundle, its timer and its status in the key-value store.
bool IsStarterPack(const std::string &id) {
	return id.starts_with(STARTER_PACK);
}

// The starter pack has a flag of its own, and any other chest is looked up by its id.
bool WasBought(const std::string &id) {
	return IsStarterPack(id) ? ShopSaveManager::DidPurchaseStarterPack
							 : ShopSaveManager::HasPurchasedTimedBundleChest(id);
}

bool HasStatus(const std::string &id, BundleStatus status) {
	// The status is stored as the number of the enum's value, so a new order of those values would
	// change what existing saves mean.
	return HwServices::GetDB()->GetInt(id) == int(status);
}

void SendOfferStep(const std::string &step, const std::string &id, const std::string &chestID, double secondsLeft) {
	HwAnalyticsHelper::SendTimedBundleEvent(IsStarterPack(id) ? STARTER_PACK : "timed_bundle", step, chestID,
											secondsLeft);
}

void SendStarterPackStep(const std::string &type) {
	HwAnalyticsHelper::SendStoreFunnelIAPEvent(QDConsts::STORE_TYPE__STARTER_PACK, type,
											   PremiumCurrencyPackDefinition::GetStarterPackDefinition(), "camp");
}

// Every bought chest is told as the starter pack.
void SendClaim() {
	struct Payload {
		void Members(JsonMembers &json) { json("rewards", rewards); }
		std::string rewards;
	};
	if (engine::Def<PremiumCurrencyPackDefinition> pack = PremiumCurrencyPackDefinition::GetStarterPackDefinition())
		HwAnalyticsHelper::SendClaimIAPEvent(pack->CorvaID,
											 HwJson::Serialize(Payload{pack->DebugAnalyticsStoreItemName}), "");
}

// Each entry for a thing adds one of it, and currencies are left out. An unknown bundle leaves the
// chest empty, for what it held is cleared first.
void FillWithThingsOf(Ref<DrawnObject> chest, const std::string &bundleID) {
	chest->CustomLootBundle()->Clear();
	if (std::shared_ptr<BundleData> bundle = HwServices::GetBundleService()->GetBundle(bundleID))
		for (const BundleItem &item : bundle->BundleItems)
			if (item.Type == BundleItemType::IN_GAME_ITEM)
				chest->CustomLootBundle()->AddLoot(item.BundleItemID);
}

// What the purse has no room for comes as things, for all of it is paid.
void CreditCurrenciesOf(const BundleData &bundle) {
	// Credit returns what did not fit: of 100 with room for 70, the rest of 30 is made in the
	// camp.
	for (const BundleItem &item : bundle.BundleItems)
		if (std::optional<CurrencyID> currency = CurrencyOf(item.Type))
			if (int rest = Currencies::Credit(*currency, item.Amount); rest > 0)
				Currencies::CreateCurrencyInCamp(*currency, rest);
}

// Without a timer the bar shows no time. It is full then, and empty once the offer has ended.
void AttachCountdown(Ref<DrawnObject> chest, std::shared_ptr<TimerData> timer, bool hasEnded) {
	Ref<Component_ProgressMeter> meter = chest->AttachProgressBar(PrefabDB::kPrefabName_BundleTimeDownMeter, false, 0);
	Ref<ProgressMeter_TimeDown> countdown = meter->ProgressBar->GetBelow<ProgressMeter_TimeDown>(true);
	// The callback holds the timer itself, so the bar can go on reading it after the service has
	// dropped it.
	meter->CallOnUpdate({countdown, [countdown, timer, hasEnded](Ref<engine::Slider>, Ref<engine::Label>) {
							 if (!countdown->m_expired)
								 countdown->m_label_header->SetText(ScriptLocalization::Script::BonusVault());
							 // An ended offer gives 1 for the duration and 0 for the time left,
							 // which is an empty bar. One that has not begun gives 0 for both,
							 // which is a full one.
							 countdown->m_duration = timer ? float(timer->Duration) : float(hasEnded);
							 countdown->m_secondsLeft = timer ? float(timer->RemainingTime) : 0;
						 }});
}

void CreatedTimedBundle(const std::string &timerID, const std::string &chestID, Ref<DrawnObject> chest) {
	ITimerService &timers = *HwServices::GetTimerService();
	std::shared_ptr<TimerData> timer = timers.GetTimer(timerID);
	bool isRunning = timer && timer->Status == EnumTimerStatus::STARTED;
	// A timer that ends under the player's eyes is removed, and only the status remembers it.
	bool hasEnded = timer ? timer->Status == EnumTimerStatus::EXPIRED : HasStatus(timerID, BundleStatus::EXPIRED);
	// What is paid for keeps, even while its countdown runs on.
	if (!WasBought(timerID))
		AttachCountdown(chest, isRunning ? timer : nullptr, hasEnded);
	if (!isRunning)
		return;
	// Chests of one offer share its timer, and each comes through here when it is created. The
	// check keeps the end from being noted and sent once for every chest.
	if (!timers.HasListener(timerID))
		timers.AddListener(timerID,
						   [timerID, chestID](const std::string &, double, double left, EnumTimerStatus status) {
							   if (status != EnumTimerStatus::EXPIRED)
								   return;
							   // The status is stored as well as the timer stopped, for a chest
							   // created later has only the status to tell it that the offer has
							   // ended.
							   HwServices::GetDB()->SetInt(timerID, int(BundleStatus::EXPIRED));
							   SendOfferStep("expired", timerID, chestID, left);
							   HwServices::GetTimerService()->StopTimer(timerID);
						   });
	SendOfferStep("visible", timerID, chestID, timer->RemainingTime);
}

bool IsBeingPaid(std::shared_ptr<BundleData> bundle) {
	// An unknown bundle has no pack, and so does not count as being paid.
	Billing::Pack pack = Modal_TimedBundle::GetCurrencyDefinition(std::move(bundle));
	return pack && Billing::Instance && Billing::Instance->PackBeingPaid() == pack;
}

void ShowOffer(const std::string &id, std::shared_ptr<BundleData> bundle, const TimerData &timer) {
	// An unknown bundle comes in as null. The dialog then opens without one and hides itself at
	// its next Update.
	PopupManager::Show(std::make_shared<ModalTimedBundleDefinition>(std::move(bundle)), PopupAdditionMode::STACK);
	if (id == STARTER_BUNDLE) {
		SendStarterPackStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED);
		SendStarterPackStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN);
	}
	SendOfferStep("click", id, id == STARTER_BUNDLE ? STARTER_PACK : id, timer.RemainingTime);
}

} // namespace

// ---- The starter's gold chest ----

void CustomCalls::Created_GoldChest_SetCustomLootContents(Ref<DrawnObject> obj) {
	// A board that is opened alone has no services, and the chest stays empty there.
	if (HwServices::isReady())
		FillWithThingsOf(obj, QDConsts::BUNDLE__STARTER_PACK_GOLDCHEST__ID);
}

void Component_OnTapBehavior::CustomCall_StarterPackGoldChestOpen() {
	// A chest that is already on its way out must not be emptied twice.
	if (m_owner->IsDying())
		return;
	Handover::InOneWrite([&] {
		// An empty chest just goes, and starts no offer.
		if (m_owner->HasCustomLoot()) {
			DropIntoFreeCells();
			DropIntoLootOrbs();
			HwServices::GetDB()->SetInt(STARTER_BUNDLE, int(BundleStatus::ACTIVE));
			// The end of this countdown is noted in the store, where the starter's vault looks for
			// it when it is created.
			HwServices::GetBundleService()->StartBundleTimer(STARTER_BUNDLE, true);
		}
		m_owner->DestroyDrawnObject();
	});
	SendStarterPackStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__STARTER_PACK_CLICKED);
}

// ---- Chests that are for sale ----

void CustomCalls::Created_GoldVault_SetCustomLootContents(Ref<DrawnObject> obj) {
	CreatedTimedBundle(STARTER_BUNDLE, STARTER_PACK, obj);
}

void CustomCalls::Created_TimeBundleChest(Ref<DrawnObject> obj) {
	// A timed chest is named like its bundle, so its prefab name in lower case finds the bundle,
	// the timer and the status.
	CreatedTimedBundle(engine::ToLower(obj->Definition->PrefabName), obj->Definition->PrefabName, obj);
}

void Component_OnTapBehavior::CustomCall_StarterPackDialogOpen() {
	OpenOfferChest(STARTER_BUNDLE);
}

void Component_OnTapBehavior::CustomCall_TimedBundleDialogOpen() {
	OpenOfferChest(engine::ToLower(m_owner->Definition->PrefabName));
}

// A tap has three outcomes: a bought chest gives what was paid for, one whose time still runs
// shows its offer, and any other gives the things of the expired bundle. The purchase is looked at
// first, since a bought chest must open however its countdown stands.
void Component_OnTapBehavior::OpenOfferChest(const std::string &bundleID) {
	std::shared_ptr<BundleData> bundle = HwServices::GetBundleService()->GetBundle(bundleID);
	// A chest whose time runs out during its payment must not turn to bones.
	if (m_owner->IsDying() || IsBeingPaid(bundle))
		return;
	if (WasBought(bundleID)) {
		// The chest stays on the board, so that it can still be opened once its bundle is known.
		if (!bundle)
			return Globals::ReportError("A bought chest stays closed, for its bundle is unknown: " + bundleID);
		Handover::InOneWrite([&] {
			// This fills the chest with objects alone, so the currencies are credited in a step of
			// their own. The chest goes last, after its loot has been dropped.
			HwServices::GetBundleService()->CreateLootContentsFromBundle(bundle, m_owner);
			DropIntoLootOrbs();
			CreditCurrenciesOf(*bundle);
			Handover::Garnish(SendClaim);
			m_owner->DestroyDrawnObject();
		});
		return;
	}
	std::shared_ptr<TimerData> timer = HwServices::GetTimerService()->GetTimer(bundleID);
	if (timer && timer->Status != EnumTimerStatus::EXPIRED)
		return ShowOffer(bundleID, bundle, *timer);
	// A missing timer leads here as well as an expired one.
	FillWithThingsOf(m_owner, QDConsts::BUNDLE__STARTER_PACK_EXPIRED__ID);
	DropIntoLootOrbs();
	m_owner->DestroyDrawnObject();
}

// ---- Duplicates ----

void CustomCalls::Created_ProgressionDupe_Case(Ref<DrawnObject> obj) {
	// The controller need not exist. Each of these hooks asks first, and without a controller a
	// case that is made or tapped does nothing.
	if (HwProgressionDupeController::Exists())
		HwProgressionDupeController::Instance()->OnProgressionDupeCaseCreation(obj);
}

void CustomCalls::Created_ProgressionDupe_Case_Purchased(Ref<DrawnObject> obj) {
	if (HwProgressionDupeController::Exists())
		HwProgressionDupeController::Instance()->OnProgressionDupeCasePurchasedCreation(obj);
}

void Component_OnTapBehavior::CustomCall_ProgressionDupeDialogOpen() {
	if (HwProgressionDupeController::Exists())
		HwProgressionDupeController::Instance()->CustomCall_ProgressionDupeDialogOpen(m_owner);
}

void Component_OnTapBehavior::CustomCall_ProgressionDupePurchasedTap() {
	if (HwProgressionDupeController::Exists())
		HwProgressionDupeController::Instance()->CustomCall_ProgressionDupePurchasedTap(m_owner);
}
