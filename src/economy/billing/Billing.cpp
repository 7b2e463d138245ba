#include "economy/billing/Billing.h"

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "analytics/AdjustEvents.h"
#include "analytics/InnerMetrics.h"
#include "analytics/Track.h"
#include "app/Game.h"
#include "app/player/Handover.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/log/AppLogManager.h"
#include "save/records/SaveData_Settings.h"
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
	WechatPlugin::OrderFailed.Add([this] { OnOrderFailed(); });
	Initialized = true;
}

// ---- Paying ----

void Billing::TryMakePurchase(Pack pack) {
	// The platform's result doesn't say which payment it ends.
	if (PackBeingPaid()) {
		engine::Log::Warning("[Billing] The payment of " + PackBeingPaid()->CorvaID + " is still under way.");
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
	m_packBeingPaid = pack;
	WechatPlugin::Instance->Pay([this](PayResultState result) { OnPayResult(result); }, pack->Cost, pack->nRID,
								pack->SaveID);
}

Billing::Pack Billing::PackBeingPaid() const {
	return WechatPlugin::Instance && WechatPlugin::Instance->IsPaying() ? m_packBeingPaid : nullptr;
}

void Billing::Refuse(Pack pack) {
	// While an offer is being paid for, the pending one is that one.
	if (!IsOfferOfMakers(PackBeingPaid()))
		ClearPendingCrmOfferIfAny(pack);
}

void Billing::OnOrderFailed() {
	ClearPendingCrmOfferIfAny(std::exchange(m_packBeingPaid, nullptr));
}

void Billing::OnPayResult(PayResultState result) {
	Pack pack = std::exchange(m_packBeingPaid, nullptr);
	if (!pack || result != PayResultState::Succeed)
		return ClearPendingCrmOfferIfAny(pack);
	tryCompletePurchaseForWechat(pack->CorvaID, TRANSACTION_ID);
	AppLogManager::Instance().OnPurchase();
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
