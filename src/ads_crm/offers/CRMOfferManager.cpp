/*
 * Judges, grants and triggers offers. CRMOfferManagementService asks IsValidOffer and CanShowPopup
 * before it shows an offer, and IsValidOffer again on each tick of a running one. The two purchase
 * methods hand out items or open lands and leave the offer's record alone. Apart from that,
 * UpdateLoginCounter fetches the server's time and, once it is there, CountLogin turns the gap
 * since the last visit into a request for a loyalty or a welcome-back offer.
 */
#include "ads_crm/offers/CRMOfferManager.h"

#include "ads_crm/offers/CRMOfferConstants.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/OfferParts.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/CampDelivery.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/text/Format.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/GameBackend.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using CRMOfferConstants::LandOffer;
using engine::DateTime;
using engine::TimeSpan;

namespace {

constexpr const char *TYPE_OF_CAMP = "camp_entry_offer";
// These may pop up at home and on the map, the type above at home alone. An offer of a type that
// is in neither place is refused by CanShowPopup.
constexpr const char *TYPES_OF_CAMP_AND_MAP[] = {"dragon_power_offer", "level_offer", "loyalty_offer",
												 "welcome_back_offer"};

engine::Def<MatchObjectDefinition> KindOf(const OfferItem &item) {
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(item.ItemId);
	return kind ? *kind : nullptr;
}

} // namespace

CRMOfferManager &CRMOfferManager::Instance() {
	static CRMOfferManager instance;
	return instance;
}

// ---- Rules ----

bool CRMOfferManager::IsValidOffer(const QDCRMOffer &offer) const {
	// Without a known pack there is nothing to sell. After that the pack decides: a CRM pack is
	// judged by its items, any other must be a pack of golden land.
	engine::Def<PremiumCurrencyPackDefinition> pack = OfferParts::PackOf(offer);
	// A price below zero would pay the buyer.
	if (!pack || (offer.IsGemPurchase() && offer.Price < 0))
		return false;
	if (pack->IsCRMOffer()) {
		// One unknown item spoils the whole offer, so nobody pays for something that can't be
		// delivered. Currencies need a definition here too. An empty list passes.
		auto unknown = std::ranges::find_if(offer.OfferedItems, [](const OfferItem &item) { return !KindOf(item); });
		if (unknown != offer.OfferedItems.end())
			logger.Info("'" + unknown->ItemId + "' is not a valid item ID.");
		return unknown == offer.OfferedItems.end();
	}
	const LandOffer *land = CRMOfferConstants::FindLandOffer(offer.BundleId);
	// The pack for lands 2 and 3 is valid while land 1 is bought and both others aren't. As soon
	// as land 2 is bought, the offer is refused, since the buyer would pay for it twice.
	return land && std::ranges::none_of(land->lands, PackGrants::IsLandBought) &&
		   (!land->needsFirstLand || PackGrants::IsLandBought(1));
}

bool CRMOfferManager::CanShowPopup(const std::string &offerType) const {
	// A scene that is being left drops its dialogs, so the offer would start unseen.
	if (Modal_CRMOffer::IsShowingOffer() || !Billing::Ready() || Game::IsChangingScenes)
		return false;
	bool isAtHome = Game::InAHomeArea() && InLevel_UIEventHandler::Exists();
	if (offerType == TYPE_OF_CAMP)
		return isAtHome;
	bool isOnMap = Game::InWorld() && WorldMap_UIEventHandler::Exists();
	return (isAtHome || isOnMap) && std::ranges::count(TYPES_OF_CAMP_AND_MAP, offerType);
}

// ---- Granting ----

void CRMOfferManager::OnPurchaseCRMOffer(std::shared_ptr<QDCRMOffer> offer) {
	// The order counts, for a store makes room in the wallet for the coins behind it.
	for (const OfferItem &item : offer->OfferedItems) {
		// A negative amount would become a huge count in the size_t below.
		if (item.Amount < 1)
			continue;
		// Currency is tried first, and only what isn't one goes to the camp. There an amount of 3
		// becomes a list with the same definition three times.
		if (std::optional<CurrencyID> currency = item.Currency())
			Currencies::CreditInFull(*currency, item.Amount, EnumEconEarnType::CRM_OFFER, offer);
		else if (item.IsObject() && KindOf(item))
			DeliverToCamp(std::vector(size_t(item.Amount), KindOf(item)));
	}
}

void CRMOfferManager::OnPurchasePremiumLandOffer(const std::string &packID) {
	if (const LandOffer *offer = CRMOfferConstants::FindLandOffer(packID))
		for (int number : offer->lands)
			PurchaseLand(number);
	logger.Info("Purchased Premium Land Offer '" + packID + "'.");
}

void CRMOfferManager::PurchaseLand(int number) {
	// Lands are opened one by one, so a pack of two still opens the second when the first is
	// already there.
	if (PackGrants::IsLandBought(number))
		return logger.Info(engine::Format("User already has premium land {0}", number));
	PackGrants::OpenLand(number);
	logger.Info(engine::Format("Purchased Premium Land {0} via CRM Offer.", number));
}

// ---- Days in a row ----

void CRMOfferManager::UpdateLoginCounter() {
	// The answer may come much later or not at all. Nothing is read or written until then, so a
	// start without a connection leaves the row of days as it was.
	GetCurrentDate([this](DateTime now) { CountLogin(now); });
}

void CRMOfferManager::GetCurrentDate(engine::Callback<DateTime> onSuccess) {
	auto tellWhyNot = [this](const std::string &reason) {
		logger.Info(engine::Format("Couldn't get server time Reason: {0}", reason));
	};
	auto onTime = [=](const std::string &, std::optional<double> seconds, std::optional<double>) {
		// Keeps to what a DateTime can hold. A value that isn't a number fails these comparisons
		// as well and ends as a missing time.
		if (seconds && *seconds > 0 && *seconds < DateTime(DateTime::MAX_TICKS).UnixSeconds())
			onSuccess(DateTime::FromUnixSeconds(*seconds));
		else
			tellWhyNot("the reply names no time");
	};
	if (std::shared_ptr<CommonGBSModule> backend = GameBackend::CommonModule())
		backend->GetCurrentServerUTC("consecutiveOfferSync", onTime,
									 [=](const GameBackendServiceException &error) { tellWhyNot(error.what()); });
}

DateTime CRMOfferManager::GetLastLoginDate(DateTime now) {
	int64_t fileTime = HwServices::GetDB()->GetLong(PERSISTENCY__LAST_LOGIN_DATE_KEY, -1);
	// Anything outside the range counts as no date, the -1 of a first start included. With now in
	// its place the gap is 0 days, and no offer is requested.
	bool isDate = fileTime >= 0 && fileTime <= DateTime(DateTime::MAX_TICKS).FileTime();
	return isDate ? DateTime::FromFileTime(fileTime) : now;
}

void CRMOfferManager::CountLogin(DateTime now) {
	loginCounter = HwServices::GetDB()->GetInt(PERSISTENCY__LOGIN_COUNT_KEY);
	DateTime last = GetLastLoginDate(now);
	// Days are counted from the midnight before the last visit. After a visit at 22:30:00, 81000
	// seconds are taken off; a visit at 00:10 the next day is then 24 hours and 10 minutes later,
	// which makes 1 day though under two hours have passed.
	DateTime midnight = last - TimeSpan::FromSeconds(last.Hour() * 3600 + last.Minute() * 60 + last.Second());
	// From 2 days on the row is broken, and the offer goes by the length of the absence. At 1 day
	// the counter grows before the request, so a stored 4 asks with "5". At 0 the counter stays.
	if (int days = (now - midnight).Days(); days >= 2) {
		logger.Info(engine::Format("[CRM] Welcome back Login Counter: {0}", days));
		HwCRMOfferHelper::RequestWelcomeBackOffer(engine::ToText(days));
		ResetLoginCounter();
	} else if (days == 1) {
		IncreaseLoginCounter();
		HwCRMOfferHelper::RequestLoyaltyOffer(engine::ToText(loginCounter));
	}
	// Written in every case, so that another start on the same day finds 0 days and doesn't count
	// again.
	HwServices::GetDB()->SetLong(PERSISTENCY__LAST_LOGIN_DATE_KEY, now.FileTime(), true);
	logger.Info(engine::Format("[CRM] Consecutive Login Counter: {0}", loginCounter));
}

void CRMOfferManager::SetLoginCounter(int count) {
	loginCounter = count;
	HwServices::GetDB()->SetInt(PERSISTENCY__LOGIN_COUNT_KEY, count, true);
}
