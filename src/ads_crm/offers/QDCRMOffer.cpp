/*
 * Turns the raw offer of the assignment service into the record that the game works with, and
 * writes and reads that record as JSON. The constructor parses items, translations and data and
 * throws for a wrong form, so a bad offer never becomes an object. The Members methods serve both
 * directions: the same calls write or read, depending on the JsonMembers they are given.
 * HistoricOffer keeps a show count and the time of the last count, from which it works out a
 * cooldown.
 */
#include "ads_crm/offers/QDCRMOffer.h"

#include "ads_crm/offers/CRMOffer.h"
#include "economy/CampDelivery.h"
#include "economy/Currencies.h"
#include "engine/core/Exception.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/values/HwDate.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using engine::Json;
using engine::TimeSpan;

namespace {

// ---- What the assignment service sends ----

// A whole number, also one that is written as a text.
int WholeOf(const Json &value) {
	// A number is parsed from its JSON text, so 3 and "3" both give 3, while true or null throws.
	std::optional<int> whole = engine::ParseInt(value.is_string() ? value.get<std::string>() : value.dump());
	if (!whole)
		throw engine::Exception("expected a whole number, found " + engine::PrintJson(value));
	return *whole;
}

// Names are tried first and without regard to case, so "gem" and "GEM" are the same. Any other
// text has to be a number, or WholeOf throws.
OfferItemType TypeOf(const Json &value) {
	if (value.is_string())
		for (OfferItemType type : engine::EnumValues<OfferItemType>())
			if (engine::EqualsIgnoreCase(value.get_ref<const std::string &>(), engine::EnumName(type)))
				return type;
	return OfferItemType(WholeOf(value));
}

std::vector<OfferItem> ItemsOf(const std::string &text) {
	std::vector<OfferItem> items;
	if (text.empty())
		return items;
	// Both casts throw for a value of another shape.
	const Json list = engine::ReadJson(text);
	for (const Json &written : list.get_ref<const Json::array_t &>()) {
		OfferItem &item = items.emplace_back();
		// Unknown names are passed over, and a missing one leaves the default of OfferItem.
		for (const auto &[name, value] : written.get_ref<const Json::object_t &>()) {
			if (engine::EqualsIgnoreCase(name, "ItemId"))
				item.ItemId = value;
			else if (engine::EqualsIgnoreCase(name, "Type"))
				item.Type = TypeOf(value);
			else if (engine::EqualsIgnoreCase(name, "Amount"))
				item.Amount = WholeOf(value);
		}
	}
	return items;
}

// An object counts once per unit, a currency only for its overflow in the camp. The sum has 64
// bits because two amounts of 2,000,000,000 already exceed an int. A negative object amount counts
// as 0, so it cannot offset others, and a sum equal to the limit still passes.
void CheckNumber(const std::vector<OfferItem> &items) {
	int64_t things = 0;
	for (const OfferItem &item : items)
		if (item.IsObject())
			things += std::max(item.Amount, 0);
		else if (std::optional<CurrencyID> currency = item.Currency())
			things += Currencies::CountOverflowInCamp(*currency, item.Amount);
	if (things > MOST_THINGS_AT_ONCE)
		throw engine::Exception(engine::Format("it would bring {0} things", things));
}

// Localized takes these values as texts without a further test, so both a new offer and a stored
// one pass through here. An empty text counts as no translations.
void CheckTranslations(const JsonText &translations) {
	Json byLanguage = translations.text.empty() ? Json::object() : engine::ReadJson(translations.text);
	if (!byLanguage.is_object() || !std::ranges::all_of(byLanguage, &Json::is_string))
		throw engine::Exception("translations must be an object of texts");
}

// The service sends either a plain text or an object by language in the same field. "Big Pack"
// gives no translations, while {"en": "Big Pack"} is kept, because only a text in braces is taken
// for an object.
JsonText TranslationsOf(const std::string &text) {
	std::string_view trimmed = engine::Trim(text);
	JsonText translations{trimmed.starts_with('{') && trimmed.ends_with('}') ? std::string(trimmed) : ""};
	CheckTranslations(translations);
	return translations;
}

std::string Localized(const std::string &text, const JsonText &translations) {
	if (translations.text.empty())
		return text;
	Json byLanguage = engine::ReadJson(translations.text);
	// front() is evaluated even when the language is found, so an empty object has to leave before
	// it. With {"en": "Hut"} and the language "de", the result is "Hut".
	if (byLanguage.empty())
		return {};
	return byLanguage.value(LanguageManager::CurrentLangaugeCode(), byLanguage.front().get<std::string>());
}

// ---- What is stored ----

void DateMember(JsonMembers &json, const char *name, engine::DateTime &date) {
	// The text starts as the present date; writing stores it, and reading replaces it. It is
	// parsed in both cases, so a write also sets the date in memory to what a later read will
	// give.
	std::string text = date.IsoText();
	json(name, text);
	std::optional<engine::DateTime> read = engine::DateTime::Parse(text);
	if (!read)
		throw engine::Exception(std::string(name) + " is no date");
	date = *read;
}

// A length is written as "02:00:00", and with days as "1.02:00:00".
void SpanMember(JsonMembers &json, const char *name, TimeSpan &span) {
	std::string text = (span.Days() > 0 ? engine::ToText(span.Days()) + "." : "") +
					   engine::Format("{0:00}:{1:00}:{2:00}", span.Hours(), span.Minutes(), span.Seconds());
	json(name, text);
	if (json.IsWriting())
		return;
	// Without days there is no dot, and find gives npos, which is greater than any position, so
	// "02:00:00" becomes "0.02:00:00". A dot after the first colon is a fraction of a second,
	// which the scan below ignores.
	if (text.find('.') > text.find(':'))
		text.insert(0, "0.");
	int days = 0, hours = 0, minutes = 0, seconds = 0;
	if (std::sscanf(text.c_str(), "%6d.%2d:%2d:%2d", &days, &hours, &minutes, &seconds) != 4)
		throw engine::Exception(std::string(name) + " is no length of time");
	// "1.02:00:00" gives (1 * 24 + 2) * 3600 = 93600 seconds. The 24.0 makes the sum a double, as
	// six digits of days would overflow an int.
	span = TimeSpan::FromSeconds(((days * 24.0 + hours) * 60 + minutes) * 60 + seconds);
}

} // namespace

void OfferItem::Members(JsonMembers &json) {
	json("ItemId", ItemId);
	json("Type", Type);
	json("Amount", Amount);
}

QDCRMOffer::QDCRMOffer(const CRMOffer &offer)
	: Id(offer.Id), OfferType(offer.OfferType), BundleId(offer.BundleId), Name(offer.Name),
	  NameTranslations(TranslationsOf(offer.Name)), IsOneTime(offer.IsOneTime), Duration(offer.Duration),
	  Price(offer.Price), Savings(offer.Savings), Description(offer.Description),
	  DescriptionTranslations(TranslationsOf(offer.Description)), ImageLink(offer.ImageLink), Currency(offer.Currency),
	  OfferedItems(ItemsOf(offer.OfferedItems)), IsShowed(false) {
	// This has to follow the initialisers, as it needs the parsed items; its exception rejects the
	// whole offer.
	CheckNumber(OfferedItems);
	if (offer.Data.empty())
		return;
	Json data = engine::ReadJson(offer.Data);
	// A missing key counts as 0, and a number written as a text is accepted. Data that is no JSON
	// object throws.
	ShowCount = WholeOf(data.value(DATA_JSON__SHOW_COUNT, Json(0)));
	CooldownAfterPrevious = WholeOf(data.value(DATA_JSON__COOLDOWN_AFTER_PREVIOUS, Json(0)));
}

bool QDCRMOffer::HasImage() const {
	std::string link = engine::ToLower(ImageLink);
	return link.starts_with("http://") || link.starts_with("https://");
}

std::string QDCRMOffer::GetLocalizedName() const {
	return Localized(Name, NameTranslations);
}

std::string QDCRMOffer::GetLocalizedDescription() const {
	return Localized(Description, DescriptionTranslations);
}

// These names are the stored form, so renaming one cuts off the records already saved.
void QDCRMOffer::Members(JsonMembers &json) {
	json("Id", Id);
	json("OfferType", OfferType);
	json("BundleId", BundleId);
	json("Name", Name);
	json("NameTranslations", NameTranslations);
	json("IsOneTime", IsOneTime);
	SpanMember(json, "Duration", Duration);
	json("Price", Price);
	json("Savings", Savings);
	json("Description", Description);
	json("DescriptionTranslations", DescriptionTranslations);
	json("ImageLink", ImageLink);
	json("Currency", Currency);
	json("OfferedItems", OfferedItems);
	json("TimerId", TimerId);
	DateMember(json, "StartDate", StartDate);
	json("LocalizedPrice", LocalizedPrice);
	json("RemainingTime", RemainingTime);
	json("ShowCount", ShowCount);
	json("CooldownAfterPrevious", CooldownAfterPrevious);
	json("IsShowed", IsShowed);
	// Both values follow from other fields, so they are written for readers of the JSON but not
	// read back.
	if (json.IsWriting()) {
		bool isGemPurchase = IsGemPurchase(), hasImage = HasImage();
		json("IsGemPurchase", isGemPurchase);
		json("HasImage", hasImage);
	} else {
		CheckTranslations(NameTranslations);
		CheckTranslations(DescriptionTranslations);
	}
}

// expireDate is the moment of the latest count, and HasCooldown measures from it.
void HistoricOffer::IncreaseShowCounter() {
	showCounter++;
	expireDate = HwDate::UtcNow();
}

bool HistoricOffer::HasCooldown(int seconds) const {
	// The end is exclusive: a cooldown of 60 holds at 59 seconds and is over at 60. If the clock
	// is set back, the difference turns negative and the cooldown lasts longer.
	return (HwDate::UtcNow() - expireDate).TotalSeconds() < seconds;
}

void HistoricOffer::Members(JsonMembers &json) {
	json("offerID", offerID);
	json("showCounter", showCounter);
	DateMember(json, "expireDate", expireDate);
}
