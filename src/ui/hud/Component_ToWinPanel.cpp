/*
 * Shows what wins the level, in a panel and on a star in the HUD. Both draw the kind through
 * ShowWinObject and take the kind and amount from LevelData. The panel fills itself when it is
 * first shown and afterwards just moves in and out. The star is filled by ShowGoal, and hovering
 * over it asks InLevel_UIEventHandler to show or hide the info panel.
 */
#include "ui/hud/Component_ToWinPanel.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/BouncingArrow.h"

namespace {

// Creatures look at what stands to their right.
void ShowWinObject(engine::Ref<Component_Lumo_DrawnObjectIcon> picture, const LevelData &level) {
	ShowHudIcon(picture, level.LevelCompletion_PrefabName, false);
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(level.LevelCompletion_PrefabName);
	engine::Ref<engine::SceneObject> icon = picture->Object();
	engine::Vec3 scale = icon->LocalScale();
	// A negative x mirrors the picture. The test for a positive x keeps a second call from turning
	// it back: 1 becomes -1, and -1 stays. A name without a definition isn't mirrored.
	if (kind && (*kind)->Type != MatchObjectDefinitionTypeID::Base && scale.x > 0)
		icon->SetLocalScale({-scale.x, scale.y, scale.z});
}

} // namespace

void Component_ToWinPanel::Show() {
	BouncingArrow::Disable(HelpArrowTypeID::LevelWinGoal);
	const LevelData &level = *Game::Instance->CurrentLevel->Data;
	// Filled once, so the panel keeps the goal of the level that was current at its first Show.
	if (!m_initialized)
		FillIn(level);
	// Asked again here because FillIn runs just once, while each later Show must also stay without
	// effect in a level with no goal.
	if (level.HasWinCondition())
		m_transitioner->Show();
}

void Component_ToWinPanel::FillIn(const LevelData &level) {
	// Set before the test below, so a level without a goal is reported once and not at every Show.
	m_initialized = true;
	if (!level.HasWinCondition()) {
		Object()->SetActive(false);
		Globals::ReportError("To Win info panel trying to show, but this level has no win objective.");
		return;
	}
	ShowWinObject(m_drawnIcon_winObject, level);
	auto *kind = MatchObjectDefinition::Definitions.TryGetValue(level.LevelCompletion_PrefabName);
	m_label_count->SetText(engine::ToText(level.LevelCompletion_PrefabAmount));
	// An unknown kind leaves the name empty, but its count is still shown.
	m_label_objectName->SetText(kind ? (*kind)->Name() : "");
}

void Component_ToWinPanel::Hide() {
	m_transitioner->Hide();
}

void Component_ToWinPanel::Describe(engine::Description<Component_ToWinPanel> &d) {
	d.Field("m_drawnIcon_winObject", &Component_ToWinPanel::m_drawnIcon_winObject);
	d.Field("m_label_count", &Component_ToWinPanel::m_label_count);
	d.Field("m_label_objectName", &Component_ToWinPanel::m_label_objectName);
	d.Field("m_transitioner", &Component_ToWinPanel::m_transitioner);
}
REGISTER_COMPONENT(Component_ToWinPanel)

void Component_ToWinStar::ShowGoal(const LevelData &level) {
	// A star without a picture has nowhere to show the goal, so its count stays untouched too.
	if (!m_picture)
		return;
	ShowWinObject(m_picture, level);
	m_count->SetText("×" + engine::ToText(level.LevelCompletion_PrefabAmount));
	// An amount of 3 shows "×3". For 1 the text is set but hidden, as the picture alone says it.
	SetShown(m_count, level.LevelCompletion_PrefabAmount > 1);
}

void Component_ToWinStar::OnHover(bool isOver) {
	// The mouse may rest where the star comes up while the level is still loading.
	if (Game::GameState != GameStateID::InLevel)
		return;
	if (isOver)
		InLevel_UIEventHandler::Instance()->ShowToWinInfoPanel();
	else
		InLevel_UIEventHandler::Instance()->HideToWinInfoPanel();
}

void Component_ToWinStar::Describe(engine::Description<Component_ToWinStar> &d) {
	d.Field("m_picture", &Component_ToWinStar::m_picture);
	d.Field("m_count", &Component_ToWinStar::m_count);
}
REGISTER_COMPONENT(Component_ToWinStar)
