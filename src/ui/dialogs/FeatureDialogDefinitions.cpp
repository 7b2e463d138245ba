/*
 * Builds the records that feature dialogs are opened with. Most constructors here just hand a
 * dialog name to the base and keep their data for the view. The two purchase presets do more: they
 * first ask the game whether purchases are possible, and return either a plain notice or a
 * question filled in by Ask. The caller gets a shared record in both cases and can't tell from its
 * type which one it is.
 */
#include "ui/dialogs/FeatureDialogDefinitions.h"

#include "app/Game.h"
#include "foundation/text/ScriptLocalization.h"

#include <utility>

using engine::Callback;
using engine::Def;
using Presets = ModalDialogDefinition::Presets;

// ---- Purchases ----

ModalConfirmPurchaseDefinition::ModalConfirmPurchaseDefinition(CurrencyID currencyType, int cost)
	: ModalGeneric1ButtonDefinition("ModalDialogConfirmPurchase"), CurrencyType(currencyType), Cost(cost) {}

// Changes amount and currency together, so that a cost is never left paired with the currency of
// an earlier one. The record must already be owned by a shared_ptr, as one from make_shared is,
// because shared_from_this throws otherwise. The cast restores the derived type for further
// chained calls.
std::shared_ptr<ModalConfirmPurchaseDefinition> ModalConfirmPurchaseDefinition::SetCost(int value,
																						CurrencyID currencyType) {
	Cost = value;
	CurrencyType = currencyType;
	return std::static_pointer_cast<ModalConfirmPurchaseDefinition>(shared_from_this());
}

ModalConfirmStarterPackDefinition::ModalConfirmStarterPackDefinition(const std::string &localizedCost)
	: ModalGeneric1ButtonDefinition("ModalDialogConfirmStarterPackPurchase"), LocalizedCost(localizedCost) {}

// The same ownership rule holds here: call it on a record that a shared_ptr owns, not on one on
// the stack or from within a constructor.
std::shared_ptr<ModalConfirmStarterPackDefinition>
ModalConfirmStarterPackDefinition::SetLocalizedCost(const std::string &value) {
	LocalizedCost = value;
	return std::static_pointer_cast<ModalConfirmStarterPackDefinition>(shared_from_this());
}

ModalDialogDefinition::Shared PurchasesAreOff() {
	return ModalGeneric1ButtonDefinition::Presets::Simple1Button(
		ScriptLocalization::Script::Dialog_PurchaseFail_NoPurchaseMode_Title(),
		ScriptLocalization::Script::Dialog_PurchaseFail_NoPurchaseMode_Body());
}

namespace {

// Fills in what both purchase questions have in common, whatever price the record carries. The
// callbacks are moved into the record, so the caller's own are used up afterwards.
ModalDialogDefinition::Shared Ask(std::shared_ptr<ModalGeneric1ButtonDefinition> question,
								  const std::string &headerText, const std::string &bodyText, bool obscureScreen,
								  Def<MatchObjectDefinition> focalObject, bool showSpinningRays, Callback<> confirmed,
								  Callback<> cancelled) {
	question->SetTexts(headerText, bodyText)->SetFocalObject(focalObject, showSpinningRays);
	question->SetCallbacks(std::move(confirmed), std::move(cancelled));
	return question->SetObscureScreen(obscureScreen);
}

} // namespace

ModalDialogDefinition::Shared Presets::PurchaseConfirmation(const std::string &headerText, const std::string &bodyText,
															CurrencyID currencyType, int cost, bool obscureScreen,
															Def<MatchObjectDefinition> focalObject,
															bool showSpinningRaysForFocalObject,
															Callback<> eventPlayerConfirmed,
															Callback<> eventCancelled) {
	// Only a price in premium currency depends on whether purchases are possible; a question about
	// another currency is asked regardless. When the notice takes its place, both callbacks are
	// dropped, so neither confirmation nor cancelling is reported to the caller.
	if (currencyType == CurrencyID::Premium && !Game::CanMakePurchase())
		return PurchasesAreOff();
	return Ask(std::make_shared<ModalConfirmPurchaseDefinition>(currencyType, cost), headerText, bodyText,
			   obscureScreen, focalObject, showSpinningRaysForFocalObject, std::move(eventPlayerConfirmed),
			   std::move(eventCancelled));
}

ModalDialogDefinition::Shared
Presets::StarterPackPurchaseConfirmation(const std::string &headerText, const std::string &bodyText,
										 const std::string &localizedCost, bool obscureScreen,
										 Def<MatchObjectDefinition> focalObject, bool showSpinningRaysForFocalObject,
										 Callback<> eventPlayerConfirmed, Callback<> eventPlayerCancelled) {
	// This pack has a store price and no currency type, so the check applies in every case. Here
	// too the notice carries neither of the callbacks.
	if (!Game::CanMakePurchase())
		return PurchasesAreOff();
	return Ask(std::make_shared<ModalConfirmStarterPackDefinition>(localizedCost), headerText, bodyText, obscureScreen,
			   focalObject, showSpinningRaysForFocalObject, std::move(eventPlayerConfirmed),
			   std::move(eventPlayerCancelled));
}

BoughtGemsPopupDefinition::BoughtGemsPopupDefinition(Def<PremiumCurrencyPackDefinition> definition)
	: ModalDialogDefinition("ModalDialogBoughtGems"), Defintion(definition) {}

// ---- Saves and gifts ----

CloudSaveMismatchPopupDefinition::CloudSaveMismatchPopupDefinition(Type type,
																   std::shared_ptr<HwCloudSaveMismatch> mismatch)
	: ModalDialogDefinition(type == Type::SAVE_FOUND ? "ModalCloudSaveFound" : "ModalCloudLocalChoice"),
	  Mismatch(std::move(mismatch)) {}

// The list is taken by value and moved in, so the record has its own list, but the gifts in it are
// still shared with whoever else holds them.
CRMRedeemModalDefintion::CRMRedeemModalDefintion(std::vector<std::shared_ptr<RedeemGiftData>> items)
	: ModalDialogDefinition("ModalCRMRedeemItems"), Items(std::move(items)) {}

// In the initializers, the name inside the parentheses is the parameter and the one before them is
// the member, though both are spelled alike.
ModalCRMOfferBundleDefinition::ModalCRMOfferBundleDefinition(std::shared_ptr<QDCRMOffer> offer, bool isFirstTime,
															 bool isFromShop)
	: ModalDialogDefinition("ModalDialog_CRMOffer"), crmOffer(std::move(offer)), isFirstTime(isFirstTime),
	  isFromShop(isFromShop) {
	// Set in the body because the field belongs to the base class, and a derived constructor can't
	// name it in its initializer list.
	CloseWithExternalTap = false;
}

// ---- Friends and moderation ----

ModalBanReceivedDefinition::ModalBanReceivedDefinition(UserStateData data)
	: ModalDialogDefinition("Modal_BanReceived"), userStateData(std::move(data)) {}

ModalReportReceivedDefinition::ModalReportReceivedDefinition(UserStateData data)
	: ModalDialogDefinition("Modal_ReportReceived"), userStateData(std::move(data)) {}

// The underscore is needed: friend is a keyword in C++ and can't name a field.
ModalBlockOrReportDefinition::ModalBlockOrReportDefinition(std::shared_ptr<HwUserModel> friendToBlock,
														   Callback<> onBlock)
	: ModalDialogDefinition("Modal_BlockOrReport"), friend_(std::move(friendToBlock)),
	  onBlockAction(std::move(onBlock)) {}

// One record serves both directions, and the flag tells the view which question to ask. The single
// callback stands for whichever action was asked about.
ModalBlockUnBlockDefinition::ModalBlockUnBlockDefinition(bool block, std::shared_ptr<HwUserModel> friendToBlock,
														 Callback<> onAction)
	: ModalDialogDefinition("Modal_BlockUnBlock"), isBlockAction(block), friend_(std::move(friendToBlock)),
	  onAction(std::move(onAction)) {}

ModalReportDefinition::ModalReportDefinition(std::shared_ptr<HwUserModel> friendToReport)
	: ModalDialogDefinition("Modal_Report"), friend_(std::move(friendToReport)) {}

// ---- Objects ----

UpgradeConfirmationDefinition::UpgradeConfirmationDefinition(Def<MatchObjectDefinition> from,
															 Def<MatchObjectDefinition> to,
															 Def<MatchObjectDefinition> bonusItem, int bonusQuantity,
															 int upgradeCost)
	: ModalDialogDefinition("ModalUpgradeConfirm"), FromDefinition(from), ToDefinition(to), BonusItem(bonusItem),
	  BonusQuantity(bonusQuantity), UpgradeCost(upgradeCost) {}
