#include "economy/billing/Billing.h"

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "app/player/Handover.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/ShopData.h"
#include "engine/core/Clock.h"
#include "engine/core/Routine.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/log/AppLogManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "play_events/AdjustEvents.h"
#include "play_events/Track.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "social/WechatPlugin.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"

#include <utility>

namespace {

// The platform's result names no transaction.
constexpr const char *TRANSACTION_ID = "transactionID:Fake123456";

bool IsOfferOfMakers(Billing::Pack pack) {
	return pack && (pack->IsCRMOffer() || pack->IsCRMPremiumLandOffer());
}

// The last message that the player has got nothing. After the next payment it would read as if that one had failed.
std::weak_ptr<ModalDialogDefinition> s_refusal;

// Says why the player has got nothing.
void Tell(const char *term, engine::Callback<> closed = nullptr) {
	PopupManager::Withdraw(s_refusal.lock());
	ModalDialogDefinition::Shared refusal =
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(
			ScriptLocalization::Script::Dialog_Purchase_Fail_Title(), ScriptLocalization::Get(term),
			ScriptLocalization::Script::Button_Okay(), true, std::move(closed))
			->SetOutlastsScene(true);
	s_refusal = refusal;
	PopupManager::Show(refusal, PopupAdditionMode::STACK);
}

void CountPurchase(Billing::Pack pack, const std::string &id) {
	SaveData_InnerMetrics &metrics = InnerMetrics::Data();
	metrics.NumPurchasesMade++;
	metrics.TimeStamp_MostRecentSpend = TimeStamp::Current();
	try {
		AdjustEvents::OnPurchase();
		Track::PurchaseGems(pack, metrics.NumPurchasesMade, pack->NumberOfGems);
		AudioManager::Play(&AudioManager::SFX_PremiumPurchased);
	} catch (const std::exception &e) {
		Globals::RecordKey("iap_purchase_err2_def", pack->CorvaID);
		Globals::RecordKey("iap_purchase_err2_id", id);
		Globals::RecordException(e);
	}
}

// An order names the pack's item and price at the partner. Without an answer from the mall it goes by those that are
// known.
engine::Routine Order(Billing::Pack pack, engine::Callback<PayResultState> onResult) {
	if (!ShopData::mallDatas.contains(pack->SaveID)) {
		engine::RoutineHandle mall =
			engine::Routines::Start(Component_Lumo_PremiumCurrencyMenu::getMallInfo(false, false, 1), "getMallInfo");
		for (float waited = 0; mall.Running() && waited < WechatPlugin::OrderTimeOutInSeconds;
			 waited += engine::Clock::Delta())
			co_await engine::NextFrame{};
	}
	// An answer with a bad line may have named this price before it.
	PremiumCurrencyPackDefinition::reLoadDefinitions();
	WechatPlugin::Instance->Pay(onResult, pack->Cost, pack->nRID, pack->SaveID);
}

} // namespace

void Billing::Initialize() {
	if (!Instance)
		Instance = std::make_unique<Billing>();
	Instance->InitializeInstance();
}

void Billing::InitializeInstance() {
	if (Initialized)
		return;
	PremiumCurrencyPackDefinition::LoadDefinitions();
	WechatPlugin::OrderFailed.Add([this] { OnPaymentFailed(); });
	Initialized = true;
	if (Game::CanMakePurchase())
		Component_Lumo_PremiumCurrencyMenu::FetchPrices();
}

// ---- Paying ----

void Billing::TryMakePurchase(Pack pack) {
	// The platform's result doesn't say which payment it ends.
	if (PackBeingPaid()) {
		engine::Log::Warning("[Billing] The payment of " + PackBeingPaid()->CorvaID + " is still under way.");
		// A second tap on the same button has got what it asked for.
		if (pack != PackBeingPaid())
			Tell("Store/PaymentUnderWay");
		return Refuse(pack);
	}
	if (!Game::CanMakePurchase()) {
		PopupManager::Show(PurchasesAreOff(), PopupAdditionMode::STACK);
		return Refuse(pack);
	}
	if (!pack || PackGrants::WouldGiveNothing(*pack)) {
		Globals::ReportError("[Billing] No payment is started, for it would give nothing: " +
							 (pack ? pack->CorvaID : "no pack"));
		return Refuse(pack);
	}
	if (!Handover::CanBeStored()) {
		engine::Log::Warning("[Billing] No payment is started, for its goods could not be stored.");
		Tell(engine::Files::IsDiskFull() ? "LastSave/FullDisk" : "LastSave/AnyReason");
		return Refuse(pack);
	}
	m_packBeingPaid = pack;
	if (pack->IsEventOffer())
		HwTimedEventOfferManager::SetPendingPurchaseEvent(HwEventManager::eventDefinition);
	engine::Routines::Start(Order(pack, [this](PayResultState result) { OnPayResult(result); }), "Order");
}

void Billing::Refuse(Pack pack) {
	// While an offer is being paid for, the pending one is that one.
	if (!IsOfferOfMakers(PackBeingPaid()))
		ClearPendingCrmOfferIfAny(pack);
}

void Billing::OnPayResult(PayResultState result) {
	if (!m_packBeingPaid)
		return;
	if (result == PayResultState::Cancel) {
		EndPayment();
		HwServices::GetCRMOfferService()->ShowOffer(nullptr);
		return;
	}
	if (result != PayResultState::Succeed)
		return OnPaymentFailed();
	Pack pack = std::exchange(m_packBeingPaid, nullptr);
	tryCompletePurchaseForWechat(pack->CorvaID, TRANSACTION_ID);
	AppLogManager::Instance().OnPurchase();
	EndPayment();
}

void Billing::OnPaymentFailed() {
	if (!m_packBeingPaid)
		return;
	// The partner may have changed the price, so the next order asks for it again.
	ShopData::mallDatas.erase(m_packBeingPaid->SaveID);
	EndPayment();
	Tell("Store/PaymentFailed", [] {
		if (!Game::IsShuttingDown)
			HwServices::GetCRMOfferService()->ShowOffer(nullptr);
	});
}

void Billing::EndPayment() {
	// The store lies over all dialogs, and the player may have opened it again since the order.
	Component_Lumo_PremiumCurrencyMenu::HideMenu();
	PopupManager::Withdraw(s_refusal.lock());
	HwTimedEventOfferManager::SetPendingPurchaseEvent(nullptr);
	ClearPendingCrmOfferIfAny(std::exchange(m_packBeingPaid, nullptr));
}

void Billing::ClearPendingCrmOfferIfAny(Pack pack) {
	if (IsOfferOfMakers(pack))
		HwServices::GetCRMOfferService()->SetPendingPurchaseOffer(nullptr);
}

// ---- Giving ----

bool Billing::tryCompletePurchaseForWechat(const std::string &id, const std::string &transactionID) {
	Globals::RecordKey("iap_purchase_try", id);
	Globals::RecordLog("Billing.tryCompletePurchase: " + id + ", TransactionID=" + transactionID);
	bool isGranted = false;
	auto grant = [&] {
		isGranted = tryAwardPurchasedItemsForWechat(id, transactionID);
		Globals::RecordKey("iap_purchase_success", isGranted ? "True" : "False");
		Globals::RecordLog(engine::Format("Billing.tryAwardPurchasedItems: {0}, complete={1}", id, isGranted));
		if (isGranted)
			CountPurchase(PremiumCurrencyPackDefinition::DefinitionMap[id], id);
	};
	// An unknown pack changes nothing, so there is nothing to store.
	if (PremiumCurrencyPackDefinition::DefinitionMap.ContainsKey(id))
		Handover::InOneWrite(grant);
	else
		grant();
	return isGranted;
}

bool Billing::tryAwardPurchasedItemsForWechat(const std::string &id, const std::string &transactionID) {
	Pack *pack = PremiumCurrencyPackDefinition::DefinitionMap.TryGetValue(id);
	if (!pack) {
		Globals::RecordException("UndefinedPremiumCurrencyPackException", "tryAwardPurchasedItems: " + id);
		return false;
	}
	PackGrants::Give(*pack, transactionID);
	return true;
}

void Billing::DropBonusItemsFromGemPack(Pack pack) {
	PackGrants::GiveBonusItems(*pack);
}

void Billing::RestorePurchases(engine::Callback<bool>) {
	if (!Initialized)
		Globals::ReportError("RestorePurchases FAIL. Not initialized.");
	else
		engine::Log::Info("RestorePurchases not supported on this platform. Current = Linux");
}
