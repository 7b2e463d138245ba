/*
 * Puts pictures of board objects into icon widgets and tells the player their star total in a
 * one-button dialog.
 */
#include "ui/hud/HudParts.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/LevelDataManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace Script = ScriptLocalization::Script;

void ShowHudIcon(engine::Ref<Component_Lumo_DrawnObjectIcon> icon, const std::string &prefabName, bool anchorToBottom) {
	// The name is asked only of a widget that holds a picture. When the name is the same, nothing
	// is created, so a different anchorToBottom has no effect on a picture already there.
	if (!icon->HasDrawnObject() || icon->PrefabNameOfDrawnObject() != prefabName)
		DrawnObject::CreateIcon_ForLumo(prefabName, icon, anchorToBottom, true);
}

void TellStarsEarned() {
	// With 12 of 90 stars, this pass puts 12 for {0} and the next puts 90 for {1}.
	std::string body = engine::Replace(Script::Dialog_LevelStarsEarned_Body(), "{0}",
									   engine::ToText(LevelDataManager::TotalStarsEarned()));
	body = engine::Replace(body, "{1}", engine::ToText(LevelDataManager::TotalStarsPossible()));
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   Script::Dialog_LevelStarsEarned_Title(), body, Script::Button_Okay(), true,
						   MatchObjectDefinition::Definitions["Tutorial_GoalStar"], true, nullptr, nullptr),
					   PopupAdditionMode::STACK);
}
