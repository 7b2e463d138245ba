// The player takes hold of an object and lets it go, and what glows under it meanwhile.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/HighlightNames.h"
#include "board/object/MasterObjectMover.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "ui/hud/Component_ObjectInfoBar.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Ref;
using engine::ToText;

// Starts and ends the player's hold on an object. Select marks it, plays the grab and its sound,
// and shows the glow and the info bar; Deselect takes these back and lets the object settle if it
// still belongs on the board. The glow is a single scene object held in m_highlight, chosen by
// HighlightGreen from what the definition allows and by the size in tiles.
void DrawnObject::Select() {
	if (CameraManager::Instance)
		CameraManager::Instance->ClearFollowTarget();
	m_selected = true;
	ObjectAnim::PlayGrabbed(this);
	AudioManager::PlayAt(&AudioManager::SFX_SelectObject1, m_root->Position());
	// The flag also suppresses the tip about immovable things, but not the sound or the grab
	// animation above.
	if (!Definition->HideInfoAndHighlight) {
		HighlightGreen();
		Component_ObjectInfoBar::ShowFor(this);
		if (!Definition->Draggable && !IsAnEnemy() && Game::InAHomeArea())
			TomeTip::ShowGameTip(GameTipTypeID::Tip_ImmovableObjects);
	}
	if (!Definition->Selected_GameTip.empty())
		TomeTip::ShowGameTip(Definition->Selected_GameTip);
	if (m_homeComponent)
		Component_MonsterHome::FocusedHome = m_homeComponent;
}

void DrawnObject::Deselect() {
	MasterObjectMover::Instance().DeselectIfActiveObject(this, true);
	m_selected = false;
	RemoveHighlight();
	m_targetMetaCell.UnhighlightAnyRedCells();
	Component_ObjectInfoBar::ObjectDeselected(this);
	// What is dying or on its way to the UI is leaving the board and must not be settled on it
	// again.
	if (!IsFlyingToUI() && !IsDying())
		SettleOnRelease();
}

// ---- Highlights ----

void DrawnObject::HighlightGreen() {
	// The old glow goes first, for the new one overwrites the only reference to it.
	RemoveHighlight();
	// The first match decides: immovable, then movable but not matchable, then matchable on the
	// grid, and the circle for what is left.
	if (!Definition->Draggable)
		m_highlight = Globals::CreateFromPrefab(GetBrownHighlightPrefabName());
	else if (!Definition->Matchable())
		m_highlight = Globals::CreateFromPrefab(GetBlackHighlightPrefabName());
	else if (RequiresCellPlacement())
		SetGridObjectHighlight(PrefabDB::kPrefabName_GreenHighlight_Iso);
	else
		m_highlight = Globals::CreateFromPrefab(PrefabDB::kPrefabName_HighlightCircle_Iso);
	if (m_highlight) {
		// The parent comes first, because the zero position is meant relative to the object; the
		// glow then moves along with it.
		m_highlight->SetParent(m_root);
		m_highlight->SetLocalPosition({});
	}
}

void DrawnObject::RemoveHighlight() {
	engine::Destroy(m_highlight);
	// Cleared so that a later call does not destroy the same highlight again.
	m_highlight = nullptr;
}

bool DrawnObject::SetGridObjectHighlight(const std::string &baseName) {
	// An object 2 tiles wide and 1 high gets the base name followed by "2x1".
	std::string name = baseName + ToText(Definition->WidthInTiles) + "x" + ToText(Definition->HeightInTiles);
	if (PrefabDB::PrefabExists(name)) {
		m_highlight = Globals::CreateFromPrefab(name);
		return true;
	}
	Globals::ReportError("Expected to find a highlight prefab named " + name + " for " + ToString());
	// The bare base name stands in for the missing size; HighlightGreen does not look at the
	// result.
	m_highlight = Globals::CreateFromPrefab(baseName);
	return false;
}

std::string DrawnObject::GetBlackHighlightPrefabName() const {
	// More than asking for a name: it may also show a tip, from the third object of the kind on.
	// Call it only when the highlight is really wanted.
	if (Game::InAHomeArea() && !HasTapsAvailable() && GetObjectCountOfType(Definition) > 2)
		TomeTip::ShowGameTip(GameTipTypeID::Tip_NonMatchingObjects);
	return HighlightName(*this, "Yellow", "a Yellow");
}

std::string DrawnObject::GetBrownHighlightPrefabName() const {
	return HighlightName(*this, "Brown", "a Brown");
}

std::string HighlightName(const DrawnObject &object, std::string_view color, std::string_view spokenColor) {
	// Width comes first, so "1x2" and "2x1" are different prefabs. For "Brown", 2 by 2 gives
	// "Highlight_Brown2x2", while 2 by 3 is not listed, is reported and falls back to "Highlight
	// Circle_Brown1x1".
	constexpr std::string_view SIZES[] = {"1x1", "1x2", "2x1", "2x2", "3x2", "3x3"};
	int width = object.Definition->WidthInTiles;
	int height = object.Definition->HeightInTiles;
	std::string size = ToText(width) + "x" + ToText(height);
	std::string circle = "Highlight Circle_" + std::string(color) + "1x1";
	// Without a place on the grid the size does not matter, and nothing is reported.
	if (!object.RequiresCellPlacement())
		return circle;
	if (std::ranges::find(SIZES, size) != std::end(SIZES))
		return "Highlight_" + std::string(color) + size;
	Globals::ReportError("Unhandled object dimensions for finding " + std::string(spokenColor) +
						 " highlight: " + object.ToString() + " (" + ToText(width) + ", " + ToText(height) + ")");
	return circle;
}
