// How fog lifts: one tile after the other, each with the land below it.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Template.h"
#include "engine/graphics/Renderer.h"
#include "foundation/assets/PrefabDB.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;

// Returns at once with the tiles still in place; Update lifts them over the following frames.
void Component_FogArea::Unfog() {
	StartClearing();
	AudioManager::Play(&AudioManager::SFX_FogAreaCompleted);
	HideMarkerParts();
}

// Takes the same timed path as Unfog, but without the sound, and drops the meter itself.
void Component_FogArea::DEBUG_UnfogInstantly() {
	StartClearing();
	HideMarkerParts();
	KillProgressMeter();
}

// A key can open an area whose sign is hidden, and a hidden object gets no Update. So the sign is
// switched on here, and the phase flag keeps ShowMarker from switching it off again.
void Component_FogArea::StartClearing() {
	m_inCompletionPhase = true;
	m_healDelayTimer = Timer(k_fogHealDelay);
	ShowMarker(true);
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->FogBeginsToClear(this);
}

void Component_FogArea::HideMarkerParts() {
	// Keyed fog has a picture of its own instead of icons and texts. Only the renderer is turned
	// off, since the object must stay active to go on clearing.
	if (isKeyedFog) {
		if (Ref<engine::Renderer> picture = m_drawnObject->Renderer())
			picture->SetEnabled(false);
		return;
	}
	for (const Ref<engine::SceneObject> &icon : {InfoIcon, ExclamationIcon})
		SetShown(icon, false);
	for (const Ref<Localization_TextObjectToggler> &text : {TextObjectToggler, TapToUnlockToggler})
		SetShown(text, false);
}

void Component_FogArea::Update() {
	if (!m_inCompletionPhase || Game::IsSimulationPaused())
		return;
	m_healDelayTimer->Update(engine::Clock::Delta());
	if (!m_healDelayTimer->Done())
		return;
	m_healDelayTimer->Reset();
	UnfogATile();
	// Also ends an area whose last tiles were taken by a neighbor's clearing.
	if (Fog.empty())
		DestroyFogArea();
}

// A thing that covers several squares stands on the first of them, so the others are built before it, whosever fog it
// is.
void Component_FogArea::UnfogATile() {
	if (Fog.empty())
		return;
	Ref<DrawnObject> tile = Fog.front();
	// Off the list first, so that the search for covered squares cannot find this tile again. A
	// null entry just uses up its turn.
	Fog.erase(Fog.begin());
	if (!tile)
		return;
	auto [x, y] = SquareBelow(tile);
	Ref<Board> board = Board::Instance();
	for (const IntCoordinate2D &covered : board->Fog_PreLoadCellEntity_GetDependentCellCoords(x, y)) {
		Ref<Component_FogArea> area = board->m_fogMap->GetFogAreaAt(covered.X, covered.Y);
		Ref<DrawnObject> other = area ? area->GetFogAtCellLoc(covered.X, covered.Y) : nullptr;
		if (!other)
			continue;
		// The other area must forget the tile, or it would clear the same square a second time.
		std::erase(area->Fog, other);
		// Silent, so that one step makes one sound however many squares it opens.
		UnfogATile_ClearAt(other, covered.X, covered.Y, false);
	}
	UnfogATile_ClearAt(tile, x, y, true);
}

// Compares squares by the tiles' positions and skips null entries. Null means that the area has no
// tile there, for instance because it is already cleared.
Ref<DrawnObject> Component_FogArea::GetFogAtCellLoc(int x, int y) const {
	auto found = std::ranges::find_if(
		Fog, [&](const Ref<DrawnObject> &tile) { return tile && SquareBelow(tile) == IntCoordinate2D{x, y}; });
	return found == Fog.end() ? nullptr : *found;
}

void Component_FogArea::UnfogATile_ClearAt(Ref<DrawnObject> tile, int x, int y, bool playSound) {
	// Kept before the tile is destroyed, because the effect and the sound are placed by it.
	engine::Vec3 place = tile->Root()->Position();
	Board::Instance()->LoadCellDuringGameplay_Unfogged(x, y);
	engine::InstantiateAt(PrefabDB::GetPrefab(GetClearEffect()), place);
	if (playSound)
		AudioManager::PlayAt(&AudioManager::SFX_FogUnitCleared, place);
	tile->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
	Board::Instance()->m_fogMap->Set(x, y, FogGroupID::NONE);
}

const char *Component_FogArea::GetClearEffect() const {
	return isKeyedFog           ? PrefabDB::kPrefabName_Particles_FogCleared_CloudDungeon
		   : IsAnyPremiumType() ? PrefabDB::kPrefabName_Particles_PremiumFogCleared
								: PrefabDB::kPrefabName_Particles_FogCleared;
}

void Component_FogArea::DestroyFogArea() {
	Board::Instance()->m_fogMap->FogAreas.Remove(m_fogGroup);
	m_drawnObject->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
	// The cells are loaded by now, so a neighbor that touches them finds built land and shows its
	// sign.
	NotifyNeighborsToCheckVisibility();
	// The land that came out counts.
	GoalManager::RefreshActiveGoals();
	// The rest is for the tutorial: which arrow or tip follows depends on whether the tip on
	// dragging the screen was ever shown.
	if (!Game::TutorialOn)
		return;
	if (TomeTip::EverShown(GameTipTypeID::Tip_ScreenDragLock)) {
		BouncingArrow::Disable(HelpArrowTypeID::ExitLevel);
		TomeTip::ShowGameTip(GameTipTypeID::Tip_FirstUnfog);
	} else {
		BouncingArrow::Enable(HelpArrowTypeID::ScrollLock);
	}
}
