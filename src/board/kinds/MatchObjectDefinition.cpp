#include "board/kinds/MatchObjectDefinition.h"

#include "app/Game.h"
#include "app/foundation/PrefabDB.h"
#include "board/kinds/MatchRecipe.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "creatures/MonsterDefinition.h"
#include "creatures/ProjectileDefinition.h"
#include "engine/text/Strings.h"
#include "framework/BrightmarrowAppConfig.h"
#include "ui/GuiManager.h"
#include "ui/text/ScriptLocalization.h"

#include <algorithm>

UberDictionary<std::string, engine::Def<MatchObjectDefinition>> MatchObjectDefinition::Definitions{"Definitions", "MatchObjectDefinition"};
std::unordered_map<std::string, std::vector<engine::Def<MatchObjectDefinition>>> MatchObjectDefinition::CategoryObjects;
std::vector<std::string> MatchObjectDefinition::TapArrow_EverTappedList;

using engine::Def;

namespace {

std::string TextOf(const std::string &term) {
	return term.empty() ? "" : ScriptLocalization::Get(term);
}

std::string LevelText(const std::string &text, int level) {
	return level < 1 ? "" : engine::Replace(text, "{0}", engine::ToText(level));
}

} // namespace

// ---- Texts ----

std::string MatchObjectDefinition::Name() const {
	return TextOf(m_locKey_Name);
}

std::string MatchObjectDefinition::NamePlural() const {
	if (m_locKey_NamePlural.empty()) {
		GuiManager::ErrorMessage("Trying to get plural for thing that has no plural defined: " + Name());
		return Name();
	}
	std::string plural = TextOf(m_locKey_NamePlural);
	if (plural.empty())
		GuiManager::ErrorMessage("No plural name found for object, but code is trying to use it: " + PrefabName);
	return plural;
}

std::string MatchObjectDefinition::ChainName() const {
	return TextOf(m_locKey_Chain);
}

std::string MatchObjectDefinition::Text2() const {
	return TextOf(m_locKey_Text2);
}

std::string MatchObjectDefinition::ActionText() const {
	return TextOf(m_locKey_Action);
}

std::string MatchObjectDefinition::InfoPanelHeadlineText() const {
	if (VisibleLevel < 1)
		return Name();
	return Name() + " - " + ScriptLocalization::Script::ObjectLevelLabel() + " " + engine::ToText(VisibleLevel);
}

std::string MatchObjectDefinition::DescriptionShort_Base() const {
	bool isHome = m_locKey_Description.find("Desc/MonsterHouse_") != std::string::npos;
	if (isHome && BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED())
		return TextOf("Script/Home_Description_WakeTest");
	return TextOf(m_locKey_Description);
}

std::string MatchObjectDefinition::GetVisibleLevelText() const {
	return LevelText(ScriptLocalization::Script::ObjectLevelLabel_WithNumber(), VisibleLevel);
}

std::string MatchObjectDefinition::GetVisibleLevelTextShortParenthetical() const {
	return LevelText(ScriptLocalization::Script::ObjectLevelLabel_WithNumber_Short(), VisibleLevel);
}

// ---- Questions ----

Def<MonsterDefinition> MatchObjectDefinition::AsMonsterDef() const {
	return dynamic_cast<MonsterDefinition *>(const_cast<MatchObjectDefinition *>(this));
}

bool MatchObjectDefinition::HasCategory(CategoryID category) const {
	return std::ranges::find(Categories, category) != Categories.end();
}

int MatchObjectDefinition::OnTapGemCost() const {
	return TapBehavior ? TapBehavior->OnTapGemCost : 0;
}

bool MatchObjectDefinition::GetIsSellable(bool isEvent) const {
	if (IsDeadThing && Game::InAwayLevel())
		return false;
	return (isEvent ? m_eventBaseSellValue : m_baseSellValue) >= 0;
}

int MatchObjectDefinition::GetSellValue(bool isEvent) const {
	return GetIsSellable(isEvent) ? (isEvent ? m_eventBaseSellValue : m_baseSellValue) : 0;
}

float MatchObjectDefinition::GetDupeChance(bool isEvent) const {
	if (!HasDupeChance(isEvent))
		return 0;
	float chance = isEvent ? m_eventDupeChance : m_dupeChance;
	return m_discoveryState == DiscoveryItemStateID::Undiscovered ? std::min(chance + k_firstTimeDupeChanceBonus, 1.0f)
																   : chance;
}

engine::Ref<engine::Template> MatchObjectDefinition::Prefab() const {
	if (!_prefab)
		_prefab = PrefabDB::GetPrefab(PrefabName);
	if (!_prefab)
		GuiManager::ErrorMessage("Failed to load a prefab with name: " + PrefabName);
	return _prefab;
}

Def<ProjectileDefinition> MatchObjectDefinition::ProjectileDef_BasicAttack() const {
	return ProjectileDefinition::TryGetDef(m_projectileID_BasicAttack);
}

std::vector<std::string> MatchObjectDefinition::GetMatchOutputList() const {
	if (MatchRecipe_)
		return MatchRecipe_->GetPrefabsOfOutputs();
	GuiManager::ErrorMessage("Trying to create a match output from an object that isn't matchable: " + PrefabName);
	return {};
}

Def<MatchObjectDefinition> MatchObjectDefinition::TryGetDef(std::string_view prefabName) {
	Def<MatchObjectDefinition> *definition = Definitions.TryGetValue(prefabName);
	return definition ? *definition : nullptr;
}

std::vector<Def<MatchObjectDefinition>> MatchObjectDefinition::GetDefinitionsForCategories(
	const std::vector<std::string> &categories) {
	std::vector<Def<MatchObjectDefinition>> found;
	for (const std::string &category : categories)
		if (auto filed = CategoryObjects.find(category); filed != CategoryObjects.end())
			found.insert(found.end(), filed->second.begin(), filed->second.end());
	return found;
}
