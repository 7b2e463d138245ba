/*
 * Finds kinds by name or by category, in tables that loading fills and that all kinds share.
 */
#include "board/kinds/MatchObjectDefinition.h"

#include <algorithm>

UberDictionary<std::string, engine::Def<MatchObjectDefinition>> MatchObjectDefinition::Definitions{
	"Definitions", "MatchObjectDefinition"};
std::unordered_map<std::string, std::vector<engine::Def<MatchObjectDefinition>>> MatchObjectDefinition::CategoryObjects;
std::vector<std::string> MatchObjectDefinition::TapArrow_EverTappedList;

using engine::Def;

bool MatchObjectDefinition::HasCategory(CategoryID category) const {
	return std::ranges::find(Categories, category) != Categories.end();
}

Def<MatchObjectDefinition> MatchObjectDefinition::TryGetDef(std::string_view prefabName) {
	Def<MatchObjectDefinition> *definition = Definitions.TryGetValue(prefabName);
	return definition ? *definition : nullptr;
}

// The result follows the order of the categories asked, and a category that no row uses adds
// nothing. A kind filed under two of them comes out twice, so callers that count or pick must
// allow for that.
std::vector<Def<MatchObjectDefinition>>
MatchObjectDefinition::GetDefinitionsForCategories(const std::vector<std::string> &categories) {
	std::vector<Def<MatchObjectDefinition>> found;
	for (const std::string &category : categories)
		if (auto filed = CategoryObjects.find(category); filed != CategoryObjects.end())
			found.insert(found.end(), filed->second.begin(), filed->second.end());
	return found;
}
