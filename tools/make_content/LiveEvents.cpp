/*
 * Turns the blocks that describe a live event into the nested JSON object for it. DataOf is the
 * way in: it builds the outer object and lets one helper fill each part, and the helpers fetch
 * further blocks by name through m_blocks. Tables of field pairs do the plain renaming, while
 * sums, ranges and weighted draws are put together by hand. Mistakes don't stop the work; Need
 * notes them at the place that DataOf or CheckSchedule stored last.
 */
#include "LiveEvents.h"

#include <algorithm>
#include <cstdlib>

using Json = LiveEvents::Json;

namespace {

// A field of a block, and its name in the event's JSON.
using Renaming = std::pair<const char *, const char *>;

constexpr Renaming PARAMETERS[] = {{"Level", "levelName"},
								   {"Type", "eventType"},
								   {"Dragon Power", "dragonPowerThreshold"},
								   {"Shop Squares", "shopUnlockThreshold"},
								   {"Gacha Squares", "gachaUnlockThreshold"},
								   {"Gacha Points", "gachaProgressUnlockThreshold"},
								   {"Offer Squares", "offerNotificationThreshold"},
								   {"Offer Pack", "offerKey"},
								   {"Atlas", "eventAtlasName"},
								   {"Currency Sprite", "eventResourceIconSpriteName"},
								   {"Offer Sprite", "eventTimedOfferIconSpriteName"},
								   {"Backdrop Sprite", "eventBackdropSpriteName"},
								   {"Backdrop Shade", "eventBackdropShade"},
								   {"Bundles", "assetBundles"}};
constexpr Renaming PICTURES[] = {
	{"Teaser Picture", "teaser"}, {"Button Picture", "icon"}, {"Countdown Picture", "countdown_icon"}};
constexpr Renaming FACTOR[] = {{"Kind", "PrefabName"}, {"Category", "Category"}, {"Rarity", "BreedRarity"},
							   {"Level", "Level"},     {"Step", "ActionStep"},   {"Times", "CurrencyMultiplier"}};
constexpr Renaming ITEM[] = {{"Kind", "PrefabName"},  {"Amount", "Amount"},     {"Show Level?", "ShowLevel"},
							 {"Unique?", "IsUnique"}, {"In Camp?", "isInCamp"}, {"In Event Level?", "isInEventLevel"}};
// The fields of an item that stand for a sum, and the names that the game knows those by.
constexpr Renaming SUMS[] = {{"Points", "EventCurrency"}, {"Coins", "SoftCurrency"}};
constexpr Renaming PULL[] = {{"Chest", "PrefabName"}, {"Cost", "Cost"}};

// Goes through the table and not the block, so the result has the table's order, fields that the
// table lacks are dropped, and a field missing from the block leaves no key behind.
Json Renamed(const Json &block, const auto &renamings) {
	Json object = Json::object();
	for (const auto &[field, name] : renamings)
		if (block.contains(field))
			object[name] = block[field];
	return object;
}

// A missing field counts as an empty list, so callers can loop over it or ask its size without a
// test.
Json ListOf(const Json &block, const char *field) {
	return block.value(field, Json::array());
}

// "2,5" gives a Min of 2 and a Max of 5. A single number such as "4" is both the first and the
// last end, so both become 4.
void PutRange(Json &object, const std::string &name, const std::string &range) {
	std::vector<std::string> ends = Split(range, ',');
	object["Min" + name] = std::atoi(ends.front().c_str());
	object["Max" + name] = std::atoi(ends.back().c_str());
}

} // namespace

Json LiveEvents::DataOf(const Json &event, const Place &at) {
	// Has to be set before any helper runs, for Need reports at this place.
	m_at = at;
	Json pictures = Renamed(event, PICTURES);
	for (Json &picture : pictures)
		picture = "/pictures/" + picture.get<std::string>() + ".png";
	// The event must have a "name": reading a missing key of a const object with [] is undefined
	// in this JSON library.
	Json data = {{"ID", event["name"]},
				 {"Name", event["name"]},
				 {"IsActive", true},
				 {"RewardData", {{"Tiers", Tiers(event)}}},
				 {"CurrencyToPrefabNameDict", Currency(ListOf(event, "Currency"))},
				 {"ExternalResources", pictures},
				 {"Localizations", {{"title", event.value("Title", Json())}}},
				 {"CustomParameters", Parameters(event)}};
	if (!ListOf(event, "Gacha").empty())
		data["GachaData"] = {{"GachaTierMap", Gacha(event["Gacha"])}};
	return data;
}

void LiveEvents::CheckSchedule(const Json &schedule, const Place &at) {
	m_at = at;
	// The countdown is cut to whole hours: 90 minutes count as 1, so a round of 2 hours passes and
	// one of 1 hour doesn't. Without "Round Hours" the round is 0 and the check fails even with no
	// countdown.
	int countdown = schedule.value("Countdown Minutes", 0);
	Need(countdown >= 0 && countdown / 60 < schedule.value("Round Hours", 0),
		 "a round must be longer than its countdown");
}

Json LiveEvents::Parameters(const Json &event) {
	Json parameters = Renamed(event, PARAMETERS);
	// An event without an "Offer Pack" is reported too, since the empty default doesn't begin that
	// way.
	Need(event.value("Offer Pack", "").starts_with("event_offer"),
		 "the id of an \"Offer Pack\" begins with event_offer");
	// The first kind listed is the one that the event names as its resource, so the order of
	// "Currency" matters.
	if (!ListOf(event, "Currency").empty())
		parameters["eventResourceId"] = event["Currency"][0];
	if (!ListOf(event, "Offer").empty())
		parameters["offerItems"] = Items(event["Offer"], true);
	// These two lists are written even when empty, unlike the offer's items above.
	parameters["actionRewards"] = Rules(ListOf(event, "Rules"));
	parameters["finalMissionRewards"] = Items(ListOf(event, "Mission"), false);
	return parameters;
}

Json LiveEvents::Tiers(const Json &event) {
	Json prizes = ListOf(event, "Prizes"), points = ListOf(event, "Points"), tiers = Json::array();
	Need(prizes.size() == points.size(), "each of the \"Prizes\" needs its \"Points\"");
	// Stops at the shorter list, so a mismatch that was just noted can't lead to reading past an
	// end.
	for (size_t i = 0; i < std::min(prizes.size(), points.size()); ++i)
		tiers.push_back({{"Tier", points[i]}, {"RewardObjectID", prizes[i]}});
	return tiers;
}

Json LiveEvents::Currency(const Json &kinds) {
	// Keyed by worth, written as text: a kind with a "Strength" of 5 is stored under "5".
	Json byValue = Json::object();
	for (std::string kind : kinds)
		if (const Row *row = m_sheets.Kinds().Find(kind)) {
			// An empty or unreadable cell becomes 0, which the next check reports.
			int value = std::atoi(m_sheets.Kinds().Text(*row, "Strength").c_str());
			Need(value > 0 && !byValue.contains(std::to_string(value)),
				 "the currency " + kind + " needs a \"Strength\" of its own");
			byValue[std::to_string(value)] = kind;
		}
	// No currency at all is allowed; once there is one, some kind must serve as the unit.
	Need(byValue.empty() || byValue.contains("1"), "the \"Currency\" needs a kind that is worth 1");
	return byValue;
}

// The game heeds only the first rule for an action, so all factors of an action go into one.
Json LiveEvents::Rules(const Json &names) {
	Json rules = Json::array();
	for (std::string name : names) {
		Json factor = m_blocks("event_rule", name), action = factor.value("Action", "");
		// Looks for a rule that an earlier name has already opened for the same action. Two names
		// that share an action end up as one rule with two entries in "Multipliers", and rules
		// stay in the order in which their actions first came up.
		auto rule = std::ranges::find_if(rules, [&](const Json &other) { return other["Action"] == action; });
		if (rule == rules.end())
			rule = rules.insert(rules.end(), Json{{"Action", action}});
		(*rule)["Multipliers"].push_back(Renamed(factor, FACTOR));
	}
	return rules;
}

Json LiveEvents::Items(const Json &names, bool needsPlace) {
	Json items = Json::array();
	for (std::string name : names) {
		Json block = m_blocks("event_item", name), item = Renamed(block, ITEM);
		// A sum is written into the same two keys as a kind: "Coins" of 50 becomes the PrefabName
		// "SoftCurrency" with an Amount of 50.
		for (const auto &[field, kind] : SUMS)
			if (block.contains(field))
				item.update({{"PrefabName", kind}, {"Amount", block[field]}});
		// The three fields would overwrite each other in the item, hence exactly one of them.
		Need(block.count("Kind") + block.count("Points") + block.count("Coins") == 1 && item.value("Amount", 0) > 0,
			 "the item " + name + " needs one of \"Kind\", \"Points\" and \"Coins\", and more than 0 of it");
		Need(!needsPlace || item.value("isInCamp", false) || item.value("isInEventLevel", false),
			 "the offer's item " + name + " needs \"In Camp?\" or \"In Event Level?\"");
		items.push_back(item);
	}
	return items;
}

Json LiveEvents::Gacha(const Json &names) {
	Json bySize = Json::object();
	for (std::string name : names) {
		Json block = m_blocks("event_pull", name), pull = Renamed(block, PULL);
		// Without the field, both ends of the range are 0.
		PutRange(pull, "Resource", block.value("Points", "0"));
		PutRange(pull, "Rewards", block.value("Draws", "0"));
		pull["Items"] = Draws(block);
		std::string size = block.value("Size", "");
		// The size is the key in the result, so a second pull of that size would replace the
		// first.
		Need(!bySize.contains(size), "the gacha has two pulls of the size " + size);
		bySize[size] = pull;
	}
	return bySize;
}

Json LiveEvents::Draws(const Json &pull) {
	Json kinds = ListOf(pull, "Kinds"), weights = ListOf(pull, "Weights"), quantities = ListOf(pull, "Quantities");
	// Without quantities each kind is given once: three kinds get [1, 1, 1].
	if (quantities.empty())
		quantities = Json(kinds.size(), 1);
	bool isWhole = weights.size() == kinds.size() && quantities.size() == kinds.size();
	Need(isWhole, "the pull " + pull.value("name", "") + " needs a weight and a quantity for each of its \"Kinds\"");
	Json draws = Json::array();
	// When the lists differ in length nothing is drawn up, because the shared index would run past
	// the shorter one.
	for (size_t i = 0; isWhole && i < kinds.size(); ++i)
		draws.push_back({{"RewardId", kinds[i]}, {"Weight", weights[i]}, {"Quantity", quantities[i]}});
	return draws;
}

void LiveEvents::Need(bool isSo, const std::string &otherwise) {
	if (!isSo)
		m_mistakes.Add(m_at, otherwise);
}
