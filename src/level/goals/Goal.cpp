/*
 * Turns a goal's localisation keys into the text a player reads, and copies its progress to and
 * from a save record. Both texts pass through one substitution step, which fills placeholders from
 * the goal's target kind and its required count.
 */
#include "level/goals/Goal.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/records/SaveData_Level.h"

using engine::Replace;
using engine::ToText;

// ---- Texts ----

std::string Goal::Text() const {
	return m_locKey_text.empty() ? "" : DoSubstitutions(ScriptLocalization::Get(m_locKey_text));
}

std::string Goal::HelpText() const {
	return m_locKey_helpText.empty() ? "" : DoSubstitutions(ScriptLocalization::Get(m_locKey_helpText));
}

std::string Goal::DoSubstitutions(std::string_view text) const {
	std::string result(text);
	// If PrefabName is no known kind, {NAME}, {PLURAL} and {Lvl} stay in the text; {#} and {DNW}
	// are filled either way.
	if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(PrefabName)) {
		result = Replace(result, "{NAME}", (*kind)->Name());
		if (result.find("{PLURAL}") != result.npos)
			result = Replace(result, "{PLURAL}", (*kind)->NamePlural());
		std::string level = (*kind)->HasVisibleLevel() ? ToText((*kind)->VisibleLevel) : "?";
		result = Replace(result, "{Lvl}", ScriptLocalization::Script::ObjectLevelLabel() + " " + level);
	}
	result = Replace(result, "{#}", ToText(TimesToComplete));
	return Replace(result, "{DNW}", ScriptLocalization::Script::Goal_DoesNotWork());
}

std::string Goal::ToString() const {
	return "Quest: Type=" + ToText(GoalType) + " > " + Text() + " on level " + LevelID;
}

// ---- Save ----

SaveData_Goal Goal::GetSaveDataObject() const {
	SaveData_Goal data;
	data.m_localID = LocalID;
	data.m_timesDoneSoFar = TimesDoneSoFar;
	data.m_completed = m_completed;
	data.m_everViewed = EverViewed;
	return data;
}

void Goal::InitFromSaveData(const SaveData_Goal &data) {
	// The fields are set directly, without TryComplete, so a goal that was saved as complete isn't
	// announced again.
	TimesDoneSoFar = data.m_timesDoneSoFar;
	m_completed = data.m_completed;
	EverViewed = data.m_everViewed;
	UpdateCountText();
}
