// The offers that the parent firm assigns: of those for an experiment, the first whose conditions the player meets.

#include "engine/text/Numbers.h"
#include "platform/local/ParentFirm.h"

#include <algorithm>

using namespace LocalService;

namespace {

// The game sends some of its counts as texts.
std::optional<double> NumberOf(const Json &value) {
	// The text "12" counts as 12. A value that is neither text nor number, such as the null of a
	// missing attribute, gives none.
	if (value.is_string())
		return engine::ParseDouble(value.get<std::string>());
	return value.is_number() ? std::optional(value.get<double>()) : std::nullopt;
}

bool Holds(const Json &condition, const Json &attributes) {
	Json sent = attributes.value("request.custom." + condition.at("attribute").get<std::string>(), Json());
	const Json &wanted = condition.at("value"), &comparison = condition.at("is");
	// A wanted text or truth value must be equal as JSON, and "is" plays no part.
	if (!wanted.is_number())
		return sent == wanted;
	std::optional<double> number = NumberOf(sent);
	double limit = wanted;
	// Any comparison but ">=" and "<=" means equality. With a value of 5 and ">=", a sent "7"
	// holds, while a missing attribute never does.
	return number && (comparison == ">=" ? *number >= limit : comparison == "<=" ? *number <= limit : *number == limit);
}

// Translations, items and data are JSON inside texts.
Json VariablesOf(const Call &call, const Json &offer) {
	// A missing field becomes an empty text rather than the text "null".
	auto textOf = [&](const char *field) { return offer.contains(field) ? engine::PrintJson(offer[field]) : ""; };
	Json data = {{"showCount", offer.value("Show Count", 1)}, {"cooldownAfterPrevious", offer.value("Cooldown", 0)}};
	// The presence of "Gems" decides the currency, not its amount: without it the price is 0 and
	// the currency "money".
	return {{"id", offer.at("name")},
			{"bundle_id", offer.value("Pack", "")},
			{"name", textOf("Name")},
			{"description", textOf("Description")},
			{"price", offer.value("Gems", 0)},
			{"savings", offer.value("Saving", 0.0)},
			{"duration", offer.value("Seconds", 0)},
			{"items", textOf("Items")},
			{"image_link", offer.contains("Picture") ? ParentFirm::PictureAddress(call, offer["Picture"]) : ""},
			{"currency", offer.contains("Gems") ? "gem" : "money"},
			{"offer_type", offer.value("Type", "")},
			{"is_one_time", offer.value("One Time", false)},
			{"data", engine::PrintJson(data)}};
}

// The order of the blocks decides between several that fit. An offer without "When" has no
// condition to fail, so it suits everybody, and those after it for the same experiment are never
// reached.
std::optional<ParentFirm::Assignment> Assign(Call &call, const std::string &experiment, const Json &attributes) {
	auto holds = [&](const Json &condition) { return Holds(condition, attributes); };
	for (const Json &offer : call.Offers("offer"))
		if (offer.at("Experiment") == experiment && std::ranges::all_of(offer.value("When", Json::array()), holds))
			return ParentFirm::Assignment{offer.at("name"), VariablesOf(call, offer)};
	return std::nullopt;
}

const ParentFirm::Experiments OFFERS(Assign);

} // namespace
