/*
 * Turns the products that the CRM sends into changes of balances, a daily gem pack or queued
 * objects. Codes have one handler for each currency product, and these lead to
 * CRMProducts::RedeemCode. Gifts arrive as a list in CompleteRedeem, which hands the waiting ones
 * to a GiftList. Currencies from both ways end in Apply, inside Handover::InOneWrite. For gifts
 * the order of writes matters: first the list of arrivals, then the grants with their count, and
 * last the clearing of both.
 */
#include "ads_crm/crm/CRMRedeemHandlers.h"

#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "app/Game.h"
#include "app/player/Handover.h"
#include "economy/CampDelivery.h"
#include "economy/Currencies.h"
#include "economy/billing/DailyPass.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/store/IPersistencyService.h"
#include "play_events/HwAnalyticsHelper.h"

#include <algorithm>
#include <iterator>

using namespace CRMProducts;

namespace {

constexpr CRMCurrencyProduct CURRENCY_PRODUCTS[] = {GEM, GEM_RETURN, COIN, COIN_RETURN, STONE, STONE_RETURN};

using EarnEvent = void (*)(CurrencyID currency, int amount, const std::string &source);

bool IsTooMuch(const std::string &source, int64_t things) {
	// The limit itself is still allowed. Above it the whole gift is refused and reported, not cut
	// down.
	if (things <= MOST_THINGS_AT_ONCE)
		return false;
	Globals::ReportError(engine::Format("The gift {0} is refused, for it would bring {1} things.", source, things));
	return true;
}

bool ChargeBack(CurrencyID currency, int amount, const std::string &source) {
	// A return is charged in full or not at all. A player who has 30 keeps them when 50 are asked
	// back, and the result is false.
	if (!Currencies::CanAfford(currency, amount))
		return false;
	Currencies::Charge(currency, amount, EnumEconSpendType::CODE_RETURN);
	Handover::Garnish([&] { HwAnalyticsHelper::SendCRMCodeReturnEconSpendEvent(currency, amount, source); });
	return true;
}

// The source is the gift's id or the code.
bool Apply(const CRMCurrencyProduct &product, int amount, const std::string &source, EarnEvent sendEarnEvent) {
	if (product.isReturn)
		return ChargeBack(product.currency, amount, source);
	// A credit is measured by its overflow in the camp, not by its amount, so a large sum may pass
	// if little of it overflows.
	if (IsTooMuch(source, Currencies::CountOverflowInCamp(product.currency, amount)))
		return false;
	Currencies::CreditInFull(product.currency, amount, EnumEconEarnType::CRM_CODE_REDEEM);
	Handover::Garnish([&] { sendEarnEvent(product.currency, amount, source); });
	return true;
}

// Goes through the gifts of one reply. Each award dialog shows what the list has come to by then.
class GiftList {
public:
	void Take(const std::shared_ptr<RedeemGiftData> &gift);

	bool result = false;

private:
	void ShowAward();

	// An amount replaces the earlier one of its currency: gems of 5 and then 10 leave 10.
	std::map<CurrencyID, int> m_lastAmounts;
	// Once an object has come, the rest of the list opens no award dialog.
	bool m_hasItem = false;
	bool m_has30Days = false;
};

void GiftList::Take(const std::shared_ptr<RedeemGiftData> &gift) {
	// This check comes before any change, so a refused gift leaves the balances, the queue and the
	// result as they were.
	if (IsTooMuch(gift->ID, gift->CountThings()))
		return;
	const CRMCurrencyProduct *product = std::ranges::find(CURRENCY_PRODUCTS, gift->Product, &CRMCurrencyProduct::name);
	if (product != std::end(CURRENCY_PRODUCTS)) {
		// A return of less than nothing would pay out.
		if (gift->Amount < 1)
			return;
		result = Apply(*product, gift->Amount, gift->ID, HwAnalyticsHelper::SendCRMGiftRedeemEconEarnEvent);
		m_lastAmounts[product->currency] = gift->Amount;
	} else if (gift->Product == ITEM || gift->Product == ITEM_RETURN) {
		// An object's return counts as done, though nothing is taken back.
		result = m_hasItem = true;
		if (gift->Product == ITEM)
			CRMServiceRedeemGiftImpl::RedeemItem(gift);
	} else if (gift->Product == GEM_PACK_30_DAYS) {
		DailyPass::CRM_CreditDailyGemPack();
		result = m_has30Days = true;
	}
	if (result && !m_hasItem)
		Handover::Garnish([this] { ShowAward(); });
}

void GiftList::ShowAward() {
	// A currency that has not come up in the list is looked up as zero.
	HwUtils::ShowGemsAwardedPopup(m_lastAmounts[CurrencyID::Premium], m_lastAmounts[CurrencyID::Emblems],
								  m_lastAmounts[CurrencyID::Stone], m_has30Days);
}

bool IsWaiting(const std::shared_ptr<RedeemGiftData> &gift) {
	return gift && !gift->Product.empty() && gift->Status == "WAITING";
}

// What was charged back must not be charged twice.
bool IsOwed(const std::shared_ptr<RedeemGiftData> &gift) {
	return IsWaiting(gift) && !gift->Product.ends_with("_return");
}

template <class... Handler>
CRMServiceConsts::Config::CodeHandlers ByProduct() {
	// The pack expands to one pair for each type. The key comes from the handler itself, so the
	// two can't drift apart.
	return {{Handler().GetProductType(), std::make_shared<Handler>()}...};
}

} // namespace

CRMServiceConsts::Config::CodeHandlers CRMProducts::NewCodeHandlers() {
	return ByProduct<CRMServiceCurrencyGemRedeemCodeImpl, CRMServiceCurrencyGemReturnCodeImpl,
					 CRMServiceCurrencyEmblemRedeemCodeImpl, CRMServiceCurrencyEmblemReturnCodeImpl,
					 CRMServiceCurrencyStoneRedeemCodeImpl, CRMServiceCurrencyStoneReturnCodeImpl>();
}

bool CRMProducts::RedeemCode(const CRMCurrencyProduct &product, const RedeemedCodeData &code) {
	// An amount below 1 is refused for credits and returns alike, since charging back a negative
	// amount would pay out.
	if (code.Product != product.name || code.Amount < 1)
		return false;
	bool isApplied = false;
	Handover::InOneWrite(
		[&] { isApplied = Apply(product, code.Amount, code.Code, HwAnalyticsHelper::SendCRMCodeRedeemEconEarnEvent); });
	return isApplied;
}

bool CRMServiceRedeemGiftImpl::CompleteRedeem(const RedeemGifts &gifts) {
	IPersistencyService &store = *HwServices::GetDB();
	RedeemGifts arrived = HwJson::Deserialize<RedeemGifts>(store.GetString(ARRIVED, "[]")).value_or(RedeemGifts());
	// An earlier run may have ended before the disk took what the last of them bring.
	auto firstOwed = arrived.begin() + std::clamp<ptrdiff_t>(store.GetInt(STORED), 0, std::ssize(arrived));
	RedeemGifts waiting(firstOwed, arrived.end());
	waiting.insert(waiting.end(), gifts.begin(), gifts.end());
	// Most replies bring nothing, and those cost no write.
	if (std::ranges::none_of(waiting, IsWaiting))
		return false;
	// Only the new gifts are added, as the older ones are in the list already. The list is written
	// before anything is granted, so a run that ends in between leaves them to be found next time.
	std::ranges::copy_if(gifts, std::back_inserter(arrived), IsOwed);
	store.SetString(ARRIVED, HwJson::Serialize(arrived), true);

	GiftList list;
	bool isStored = Handover::InOneWrite([&] {
		// The count covers old and new gifts, and belongs to the same write as what they bring. If
		// it were written earlier, a broken run could skip gifts that were not granted.
		store.SetInt(STORED, int(arrived.size()));
		// The CRM sends no gift again, so one that breaks off must not take the others with it.
		for (const std::shared_ptr<RedeemGiftData> &gift : waiting)
			if (IsWaiting(gift))
				Handover::InOneWrite([&] { list.Take(gift); });
	});
	// If the write failed, list and count stay for a later call. The list is emptied before the
	// count is reset: a leftover count is clamped to 0 on an empty list, while a full list with a
	// count of 0 would be granted again.
	if (isStored) {
		store.SetString(ARRIVED, "[]");
		store.SetInt(STORED, 0);
	}
	return list.result;
}

void CRMServiceRedeemGiftImpl::RedeemItem(std::shared_ptr<RedeemGiftData> gift) {
	CRMRedeemPopupQueue &queue = *Game::Instance->CRMRedeemPopupQueue_;
	// The gift is queued before the camp is checked, so one that arrives elsewhere stays in the
	// queue.
	queue.Add(std::move(gift));
	if (Handover::IsCampAtHand())
		Handover::Garnish([&] { queue.ShowQueued(); });
}
