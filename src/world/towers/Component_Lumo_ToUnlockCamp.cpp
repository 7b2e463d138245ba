/*
 * Decides once, at start, whether the count of missing wins is shown, and renews the text whenever
 * the language changes. Start ends in one of three ways: the component destroys itself, the whole
 * object is switched off, or the label is filled before its container appears.
 */
#include "world/towers/Component_Lumo_ToUnlockCamp.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"

void Component_Lumo_ToUnlockCamp::Start() {
	const engine::Def<LevelData> *unlocking = LevelDataManager::LevelData.TryGetValue(k_levelIDThatUnlocksCamp);
	if (!unlocking) {
		Globals::ReportError("Component_Lumo_ToUnlockCamp cannot find level that unlocks camp in level data: " +
							 std::string(k_levelIDThatUnlocksCamp));
		engine::Destroy(engine::Ref<engine::Component>(this));
		return;
	}
	int won = LevelDataManager::GetNumLevelsWon();
	// Up to two wins hide the object; the third shows it with 6 - 3 = 3 missing.
	if (won <= k_numLevelsBeforeWhichDoNotShow || (*unlocking)->EverCompleted()) {
		Object()->SetActive(false);
		return;
	}
	ShowMissingWins();
	LanguageManager::LanguageChanged.Add({this, &Component_Lumo_ToUnlockCamp::ShowMissingWins});
	m_container->SetActive(true);
}

void Component_Lumo_ToUnlockCamp::ShowMissingWins() {
	int missing = k_numLevelsToUnlockCamp - LevelDataManager::GetNumLevelsWon();
	std::string text = engine::Replace(ScriptLocalization::Get("Script/ToUnlockCamp"), "{0}", engine::ToText(missing));
	// After five wins one is missing, so the plural noun inside the translated sentence is swapped
	// for the singular.
	if (missing == 1)
		text = engine::Replace(text, ScriptLocalization::Get("Script/GameLevel_Plural"),
							   ScriptLocalization::Get("Script/GameLevel_Singular"));
	m_label->SetText(text);
}

void Component_Lumo_ToUnlockCamp::Describe(engine::Description<Component_Lumo_ToUnlockCamp> &d) {
	d.Field("m_container", &Component_Lumo_ToUnlockCamp::m_container);
	d.Field("m_label", &Component_Lumo_ToUnlockCamp::m_label);
}
REGISTER_COMPONENT(Component_Lumo_ToUnlockCamp)
