#pragma once

#include "compliance/moderation/UserStateData.h"
#include "ui/dialogs/ModalGenericDefinitions.h"

#include <vector>

class HwUserModel;
class PremiumCurrencyPackDefinition;
class QDCRMOffer;
struct HwCloudSaveMismatch;
struct RedeemGiftData;

// The records of dialogs that carry more than texts. Their views belong to the features.

// The notice that takes the place of any purchase while they are switched off.
ModalDialogDefinition::Shared PurchasesAreOff();

class ModalConfirmPurchaseDefinition : public ModalGeneric1ButtonDefinition {
public:
	ModalConfirmPurchaseDefinition(CurrencyID currencyType, int cost);
	std::shared_ptr<ModalConfirmPurchaseDefinition> SetCost(int value, CurrencyID currencyType);

	CurrencyID CurrencyType = CurrencyID::NONE;
	int Cost = 0;
};

class ModalConfirmStarterPackDefinition : public ModalGeneric1ButtonDefinition {
public:
	explicit ModalConfirmStarterPackDefinition(const std::string &localizedCost);
	std::shared_ptr<ModalConfirmStarterPackDefinition> SetLocalizedCost(const std::string &value);

	// As the store shows it.
	std::string LocalizedCost;
};

class BoughtGemsPopupDefinition : public ModalDialogDefinition {
public:
	explicit BoughtGemsPopupDefinition(engine::Def<PremiumCurrencyPackDefinition> definition);
	engine::Def<PremiumCurrencyPackDefinition> Defintion;
};

class CloudSaveMismatchPopupDefinition : public ModalDialogDefinition {
public:
	enum class Type { SAVE_FOUND, LOCAL_CHOICE };

	CloudSaveMismatchPopupDefinition(Type type, std::shared_ptr<HwCloudSaveMismatch> mismatch);
	std::shared_ptr<HwCloudSaveMismatch> Mismatch;
};

class CRMRedeemModalDefintion : public ModalDialogDefinition {
public:
	explicit CRMRedeemModalDefintion(std::vector<std::shared_ptr<RedeemGiftData>> items);
	std::vector<std::shared_ptr<RedeemGiftData>> Items;
};

class ModalCRMOfferBundleDefinition : public ModalDialogDefinition {
public:
	ModalCRMOfferBundleDefinition(std::shared_ptr<QDCRMOffer> offer, bool isFirstTime, bool isFromShop);
	std::shared_ptr<QDCRMOffer> crmOffer;
	bool isFirstTime = false;
	bool isFromShop = false;
};

class ModalBanReceivedDefinition : public ModalDialogDefinition {
public:
	explicit ModalBanReceivedDefinition(UserStateData data);
	UserStateData userStateData;
};

class ModalReportReceivedDefinition : public ModalDialogDefinition {
public:
	explicit ModalReportReceivedDefinition(UserStateData data);
	UserStateData userStateData;
};

class ModalBlockOrReportDefinition : public ModalDialogDefinition {
public:
	ModalBlockOrReportDefinition(std::shared_ptr<HwUserModel> friendToBlock, engine::Callback<> onBlock);
	std::shared_ptr<HwUserModel> friend_;
	engine::Callback<> onBlockAction;
};

class ModalBlockUnBlockDefinition : public ModalDialogDefinition {
public:
	ModalBlockUnBlockDefinition(bool block, std::shared_ptr<HwUserModel> friendToBlock, engine::Callback<> onAction);
	bool isBlockAction = false;
	std::shared_ptr<HwUserModel> friend_;
	engine::Callback<> onAction;
};

class ModalReportDefinition : public ModalDialogDefinition {
public:
	explicit ModalReportDefinition(std::shared_ptr<HwUserModel> friendToReport);
	std::shared_ptr<HwUserModel> friend_;
};

class UpgradeConfirmationDefinition : public ModalDialogDefinition {
public:
	UpgradeConfirmationDefinition(engine::Def<MatchObjectDefinition> from, engine::Def<MatchObjectDefinition> to,
								  engine::Def<MatchObjectDefinition> bonusItem, int bonusQuantity, int upgradeCost);
	engine::Def<MatchObjectDefinition> FromDefinition;
	engine::Def<MatchObjectDefinition> ToDefinition;
	engine::Def<MatchObjectDefinition> BonusItem;
	int BonusQuantity = 0;
	// In gems.
	int UpgradeCost = 0;
};
