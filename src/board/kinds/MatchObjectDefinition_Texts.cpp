// What players read about a kind.
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"

namespace {

std::string TextOf(const std::string &term) {
	// An empty term means that the row names no text, so nothing is looked up for it.
	return term.empty() ? "" : ScriptLocalization::Get(term);
}

std::string LevelText(const std::string &text, int level) {
	// Levels below 1 aren't shown. With the text "Lv {0}", level 3 gives "Lv 3" and level 0 gives
	// an empty string.
	return level < 1 ? "" : engine::Replace(text, "{0}", engine::ToText(level));
}

} // namespace

std::string MatchObjectDefinition::Name() const {
	return TextOf(m_locKey_Name);
}

std::string MatchObjectDefinition::NamePlural() const {
	// Without a term for the plural, the singular stands in for it after the report.
	if (m_locKey_NamePlural.empty()) {
		Globals::ReportError("Trying to get plural for thing that has no plural defined: " + Name());
		return Name();
	}
	std::string plural = TextOf(m_locKey_NamePlural);
	// Here the term exists but its text is empty. That is reported too, yet the empty text goes
	// back to the caller, with no fall back to the singular.
	if (plural.empty())
		Globals::ReportError("No plural name found for object, but code is trying to use it: " + PrefabName);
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
	// A kind without a visible level shows its bare name, with no dash or label after it.
	if (VisibleLevel < 1)
		return Name();
	return Name() + " - " + ScriptLocalization::Script::ObjectLevelLabel() + " " + engine::ToText(VisibleLevel);
}

std::string MatchObjectDefinition::DescriptionShort_Base() const {
	// The key is matched anywhere in the term, not just at its start. Homes take the other
	// description only while the setting is on, and every other kind keeps its own.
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
