#pragma once

// What the game does with the codes and gifts that the CRM sends.

#include "ads_crm/crm/CRMServiceConsts.h"
#include "foundation/ids/CurrencyID.h"

// A product of the CRM that is an amount of a currency. A return takes that amount back.
struct CRMCurrencyProduct {
	const char *name;
	CurrencyID currency;
	bool isReturn;
};

namespace CRMProducts {

inline constexpr CRMCurrencyProduct GEM{"bright_marrow_gem", CurrencyID::Premium, false};
inline constexpr CRMCurrencyProduct GEM_RETURN{"bright_marrow_gem_return", CurrencyID::Premium, true};
inline constexpr CRMCurrencyProduct COIN{"bright_marrow_coin", CurrencyID::Emblems, false};
inline constexpr CRMCurrencyProduct COIN_RETURN{"bright_marrow_coin_return", CurrencyID::Emblems, true};
inline constexpr CRMCurrencyProduct STONE{"bright_marrow_stone", CurrencyID::Stone, false};
inline constexpr CRMCurrencyProduct STONE_RETURN{"bright_marrow_stone_return", CurrencyID::Stone, true};
inline constexpr const char *ITEM = "bright_marrow_item";
inline constexpr const char *ITEM_RETURN = "bright_marrow_item_return";
inline constexpr const char *GEM_PACK_30_DAYS = "bright_marrow_gempack30day";

// Makes the handlers of the six currency products.
CRMServiceConsts::Config::CodeHandlers NewCodeHandlers();
// Credits the code's amount or charges it back, and stores that at once. False for a code of another product, and for a
// return that the player can't afford.
bool RedeemCode(const CRMCurrencyProduct &product, const RedeemedCodeData &code);

} // namespace CRMProducts

// Applies the codes of one currency product.
template <const CRMCurrencyProduct &product>
class CRMServiceCurrencyCodeImpl final : public ICRMServiceRedeemCodeImpl {
public:
	std::string GetProductType() const override { return product.name; }
	bool CompleteRedeem(const RedeemedCodeData &redeemedCode) override {
		return CRMProducts::RedeemCode(product, redeemedCode);
	}
};

using CRMServiceCurrencyGemRedeemCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::GEM>;
using CRMServiceCurrencyGemReturnCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::GEM_RETURN>;
using CRMServiceCurrencyEmblemRedeemCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::COIN>;
using CRMServiceCurrencyEmblemReturnCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::COIN_RETURN>;
using CRMServiceCurrencyStoneRedeemCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::STONE>;
using CRMServiceCurrencyStoneReturnCodeImpl = CRMServiceCurrencyCodeImpl<CRMProducts::STONE_RETURN>;

// Grants the waiting gifts of one reply, and stores them in one write. Objects wait for their dialog in the camp.
class CRMServiceRedeemGiftImpl final : public ICRMServiceRedeemGiftImpl {
public:
	// The CRM sends a gift only once. So the key-value store lists those that have arrived, and then says how many of
	// them the database holds. While the disk refuses what they bring, only that number is held back.
	static constexpr const char *ARRIVED = "crm_gifts_arrived";
	static constexpr const char *STORED = "crm_gifts_stored";

	// Gives the outcome of the last gift whose product is known.
	bool CompleteRedeem(const RedeemGifts &gifts) override;
	static void RedeemItem(std::shared_ptr<RedeemGiftData> gift);
	// Objects are never taken back.
	static bool ReturnRedeemItem(const RedeemGiftData &) { return false; }
};
