#pragma once

#include "economy/bundles/BundleData.h"
#include "engine/time/DateTime.h"
#include "foundation/text/HwJson.h"

#include <optional>
#include <string>
#include <vector>

struct CRMOffer;

// Offers give the same kinds of things as bundles.
using OfferItemType = BundleItemType;

// One thing that an offer grants.
struct OfferItem {
	bool IsObject() const { return Type == OfferItemType::IN_GAME_ITEM || Type == OfferItemType::MONSTER; }
	std::optional<CurrencyID> Currency() const { return CurrencyOf(Type); }
	void Members(JsonMembers &json);

	// A kind. An amount of a currency names one too, whose name and picture stand for it.
	std::string ItemId;
	OfferItemType Type = OfferItemType::IN_GAME_ITEM;
	int Amount = 0;
};

// An offer that the makers have made to this player.
class QDCRMOffer {
public:
	static constexpr const char *DATA_JSON__SHOW_COUNT = "showCount";
	static constexpr const char *DATA_JSON__COOLDOWN_AFTER_PREVIOUS = "cooldownAfterPrevious";

	QDCRMOffer() = default;
	// Throws when the offer's items, translations or data can't be read, or when its items are too many.
	explicit QDCRMOffer(const CRMOffer &offer);

	bool IsGemPurchase() const { return Currency == "gem"; }
	bool HasImage() const;
	// Both are in the current language, or else in the first that the offer has.
	std::string GetLocalizedName() const;
	std::string GetLocalizedDescription() const;

	void Members(JsonMembers &json);

	std::string Id;
	std::string OfferType;
	// The catalogue pack that prices the offer.
	std::string BundleId;
	// A plain text, or a JSON object of its translations.
	std::string Name;
	// Translations are kept as JSON, for their order counts. They are empty for a plain text.
	JsonText NameTranslations;
	// A one-time offer has neither a countdown nor a button.
	bool IsOneTime = false;
	engine::TimeSpan Duration;
	// The price of a gem offer.
	int Price = 0;
	// As a fraction of the full price.
	float Savings = 0;
	std::string Description;
	JsonText DescriptionTranslations;
	std::string ImageLink;
	std::string Currency;
	std::vector<OfferItem> OfferedItems;
	std::string TimerId;
	// When the offer was shown, in UTC.
	engine::DateTime StartDate;
	// The pack's price at that moment.
	std::string LocalizedPrice;
	// The seconds that are left of a timed offer.
	double RemainingTime = 0;
	// How often the offer may end in all, and the seconds that must pass after each end.
	int ShowCount = 0;
	int CooldownAfterPrevious = 0;
	bool IsShowed = true;
};

// How often an offer has ended: run out, bought, closed or held out.
struct HistoricOffer {
	void IncreaseShowCounter();
	bool HasCooldown(int seconds) const;
	bool CanShowAgain(int maxShowCount, int cooldownSeconds) const {
		return showCounter < maxShowCount && !HasCooldown(cooldownSeconds);
	}
	void Members(JsonMembers &json);

	std::string offerID;
	int showCounter = 0;
	// When the counter last rose, in UTC.
	engine::DateTime expireDate;
};
