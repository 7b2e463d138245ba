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

// What the question before a purchase with the game's own money is opened with.
class ModalConfirmPurchaseDefinition : public ModalGeneric1ButtonDefinition {
public:
	ModalConfirmPurchaseDefinition(CurrencyID currencyType, int cost);
	std::shared_ptr<ModalConfirmPurchaseDefinition> SetCost(int value, CurrencyID currencyType);

	CurrencyID CurrencyType = CurrencyID::NONE;
	int Cost = 0;
};

// What the question before the purchase of the starter pack is opened with.
class ModalConfirmStarterPackDefinition : public ModalGeneric1ButtonDefinition {
public:
	explicit ModalConfirmStarterPackDefinition(const std::string &localizedCost);
	std::shared_ptr<ModalConfirmStarterPackDefinition> SetLocalizedCost(const std::string &value);

	// The price as the store shows it.
	std::string LocalizedCost;
};

// What the thanks for a purchase of gems are opened with: the pack that was bought.
class BoughtGemsPopupDefinition : public ModalDialogDefinition {
public:
	explicit BoughtGemsPopupDefinition(engine::Def<PremiumCurrencyPackDefinition> definition);
	engine::Def<PremiumCurrencyPackDefinition> Defintion;
};

// What the choice between this device's game and the one in the cloud is opened with.
class CloudSaveMismatchPopupDefinition : public ModalDialogDefinition {
public:
	enum class Type { SAVE_FOUND, LOCAL_CHOICE };

	CloudSaveMismatchPopupDefinition(Type type, std::shared_ptr<HwCloudSaveMismatch> mismatch);
	std::shared_ptr<HwCloudSaveMismatch> Mismatch;
};

// What the dialog that hands over gifts is opened with.
class CRMRedeemModalDefintion : public ModalDialogDefinition {
public:
	explicit CRMRedeemModalDefintion(std::vector<std::shared_ptr<RedeemGiftData>> items);
	std::vector<std::shared_ptr<RedeemGiftData>> Items;
};

// What the dialog of a personal offer is opened with, and from where.
class ModalCRMOfferBundleDefinition : public ModalDialogDefinition {
public:
	ModalCRMOfferBundleDefinition(std::shared_ptr<QDCRMOffer> offer, bool isFirstTime, bool isFromShop);
	std::shared_ptr<QDCRMOffer> crmOffer;
	bool isFirstTime = false;
	bool isFromShop = false;
};

// What the notice to a player who was banned is opened with.
class ModalBanReceivedDefinition : public ModalDialogDefinition {
public:
	explicit ModalBanReceivedDefinition(UserStateData data);
	UserStateData userStateData;
};

// What the warning to a player whom others have reported is opened with.
class ModalReportReceivedDefinition : public ModalDialogDefinition {
public:
	explicit ModalReportReceivedDefinition(UserStateData data);
	UserStateData userStateData;
};

// What the choice between blocking and reporting another player is opened with.
class ModalBlockOrReportDefinition : public ModalDialogDefinition {
public:
	ModalBlockOrReportDefinition(std::shared_ptr<HwUserModel> friendToBlock, engine::Callback<> onBlock);
	std::shared_ptr<HwUserModel> friend_;
	engine::Callback<> onBlockAction;
};

// What the question before a player is blocked, or unblocked, is opened with.
class ModalBlockUnBlockDefinition : public ModalDialogDefinition {
public:
	ModalBlockUnBlockDefinition(bool block, std::shared_ptr<HwUserModel> friendToBlock, engine::Callback<> onAction);
	bool isBlockAction = false;
	std::shared_ptr<HwUserModel> friend_;
	engine::Callback<> onAction;
};

// What the form for a report about another player is opened with.
class ModalReportDefinition : public ModalDialogDefinition {
public:
	explicit ModalReportDefinition(std::shared_ptr<HwUserModel> friendToReport);
	std::shared_ptr<HwUserModel> friend_;
};

// What the question before an upgrade is opened with: an object, what it becomes, and what comes on top.
class UpgradeConfirmationDefinition : public ModalDialogDefinition {
public:
	UpgradeConfirmationDefinition(engine::Def<MatchObjectDefinition> from, engine::Def<MatchObjectDefinition> to,
								  engine::Def<MatchObjectDefinition> bonusItem, int bonusQuantity, int upgradeCost);
	engine::Def<MatchObjectDefinition> FromDefinition;
	engine::Def<MatchObjectDefinition> ToDefinition;
	engine::Def<MatchObjectDefinition> BonusItem;
	int BonusQuantity = 0;
	// The price in gems.
	int UpgradeCost = 0;
};
