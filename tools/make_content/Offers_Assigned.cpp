// The offers that the parent firm assigns: their conditions, their items, and what must fit together.
#include "Offers.h"

#include <nlohmann/json.hpp>

// "dragon_power >= 50". A value that is neither a number nor true or false is a text.
Offers::Json Offers::ConditionOf(const std::string &text, const Place &at) {
	std::vector<std::string> words = Words(text);
	// "dragon_power >= 50" splits into three words and gives the attribute "dragon_power", is ">="
	// and the value 50. With any other count of words the result is null.
	if (words.size() != 3) {
		m_mistakes.Add(at, "a condition is an attribute, one of = >= <=, and a value");
		return {};
	}
	m_sheets.CheckName("comparison", words[1], {"=", ">=", "<="}, at);
	// A bare word such as abc is no JSON, so it comes back discarded, counts as no number here,
	// and goes out as a text below.
	Json value = Json::parse(words[2], nullptr, false);
	if (!value.is_number() && words[1] != "=")
		m_mistakes.Add(at, "only a number can be at least or at most something");
	if (words[0] == "completed_level")
		m_sheets.CheckValue({.name = words[0], .type = "level"}, words[2], at);
	return {{"attribute", words[0]}, {"is", words[1]}, {"value", value.is_discarded() ? Json(words[2]) : value}};
}

// "3 Dreamflower_3", or "300 Premium_1_Root as GEM" for what goes into the purse.
Offers::Json Offers::OfferedItemOf(const std::string &text, const Place &at) {
	std::vector<std::string> words = Words(text);
	// The short form is filled up, so "3 Dreamflower_3" is read as "3 Dreamflower_3 as
	// IN_GAME_ITEM" and both forms go through the same checks.
	if (words.size() == 2)
		words.insert(words.end(), {"as", "IN_GAME_ITEM"});
	Json amount = words.size() == 4 && words[2] == "as" ? Json::parse(words[0], nullptr, false) : Json();
	// Only a whole number above 0 passes: -3 is signed, 2.5 is a fraction, a word is discarded,
	// and a wrong shape has left the amount null.
	if (!amount.is_number_unsigned() || amount == 0) {
		m_mistakes.Add(at, "an item is an amount, a kind, and perhaps \"as\" with a type");
		return {};
	}
	m_sheets.CheckValue({.name = "Items", .type = "kind"}, words[1], at);
	m_sheets.CheckName("type", words[3], {"IN_GAME_ITEM", "COIN", "STONE", "GEM", "MONSTER"}, at);
	return {{"ItemId", words[1]}, {"Type", words[3]}, {"Amount", amount}};
}

void Offers::CheckAssignedOffer(const Json &offer, const Place &at) {
	std::string pack = offer.value("Pack", "");
	// A list that is missing and one that is empty both count as no items.
	bool isLand = pack.starts_with("crm_premium_land_offer"), hasItems = !offer.value("Items", Json()).empty();
	if (isLand && !hasItems)
		m_mistakes.Add(at, "a land offer needs an item, or the game takes it for a holdout");
	if (isLand && offer.contains("Gems"))
		m_mistakes.Add(at, "a land offer can't be priced in gems, which would buy its items and no land");
	if (!hasItems)
		return;
	for (const char *field : {"Type", "Pack", "Name", "Description"})
		if (!offer.contains(field))
			m_mistakes.Add(at, std::string("an offer with items needs \"") + field + '"');
	if (!pack.empty() && !isLand && !pack.starts_with("crm_offer"))
		m_mistakes.Add(at, pack + " is no pack for offers");
	// A missing "One Time" counts as false and missing "Seconds" as 0, so leaving out both is
	// reported.
	if (!offer.value("One Time", false) && offer.value("Seconds", 0) <= 0)
		m_mistakes.Add(at, "an offer needs \"Seconds\" or \"One Time\"");
	if (offer.value("Gems", 0) < 0)
		m_mistakes.Add(at, "a price can't be below 0");
}
