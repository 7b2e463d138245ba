#include "board/grid/Cell.h"

#include "app/foundation/Globals.h"
#include "app/foundation/PrefabDB.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/graphics/Renderer.h"
#include "level/goals/GoalManager.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/Component_KeyObject.h"
#include "level/land/FogMap.h"
#include "save/records/SaveData_Board.h"
#include "ui/GuiManager.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using engine::ToText;

namespace {

void AddOnce(Board::Cells &list, Ref<Cell> cell) {
	if (std::ranges::find(list, cell) == list.end())
		list.push_back(cell);
}

Ref<SceneObject> Attach(Ref<engine::Template> source, Ref<SceneObject> parent) {
	Ref<SceneObject> piece = engine::Instantiate(source, parent);
	if (piece)
		piece->SetLocalPosition({});
	return piece;
}

std::string Describe(Ref<DrawnObject> object) {
	return object ? object->ToString() : "";
}

} // namespace

void Cell::Initialize(Ref<Board> board, int x, int y) {
	m_board = board;
	m_xIndex = x;
	m_yIndex = y;
	engine::Vec2 center = Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f);
	Object()->SetParent(board->Object());
	Object()->SetPosition({center.x, center.y, center.y});
}

Ref<engine::Renderer> Cell::Renderer() const {
	if (!m_renderer)
		m_renderer = Object()->GetBelow<engine::Renderer>(true);
	return m_renderer;
}

float Cell::X() const {
	return Center().x;
}

float Cell::Y() const {
	return Center().y;
}

engine::Vec2 Cell::Center() const {
	return Object()->Position().XY();
}

std::string Cell::UniqueCellID() const {
	return "Cell[" + ToText(m_xIndex) + "," + ToText(m_yIndex) + "]";
}

std::string Cell::ToString() const {
	return "Cell: [" + ToText(m_xIndex) + ", " + ToText(m_yIndex) + "] (" +
		   (Occupied() ? m_occupant->ToString() : "empty") + ")";
}

bool Cell::ContainsPoint(engine::Vec3 point) const {
	engine::Vec2 grid = Board::MapWorldToGrid(point.XY());
	return grid.x >= 0 && grid.y >= 0 && int(grid.x) == m_xIndex && int(grid.y) == m_yIndex;
}

// ---- Walls and tufts ----

void Cell::InitWallsAndTufts() {
	bool changed = InitWalls();
	changed |= InitTufts();
	if (changed && Dead())
		DeathComponent()->UpdateRendererSetAndAlignVisuals();
}

// The wall shows where the land ends towards the viewer: at the two edges that meet in the lowest corner.
bool Cell::InitWalls() {
	if (!VerticalFaceLocator)
		return false;
	bool wanted = !m_left || !m_down;
	if (wanted == bool(m_wall))
		return false;
	if (wanted) {
		m_wall = Attach(VerticalFacePrefabOverride ? VerticalFacePrefabOverride
												   : PrefabDB::GetPrefab(PrefabDB::kPrefabName_CellSide_BrownRock),
			VerticalFaceLocator);
		return bool(m_wall);
	}
	engine::Destroy(m_wall);
	m_wall = nullptr;
	return true;
}

bool Cell::InitTufts() {
	if (TuftLocators.empty() || TuftPrefabs.empty())
		return false;
	if (TuftLocators.size() != 4 || TuftPrefabs.size() != 4) {
		GuiManager::ErrorMessage("Cell has wrong number of tuft locators or tuft prefabs. Check the cell: " + Name());
		return false;
	}
	const bool wanted[] = {!m_up, !m_right, !m_down, !m_left};
	bool changed = false;
	for (size_t edge = 0; edge < 4; edge++) {
		if (wanted[edge] == bool(m_tufts[edge]))
			continue;
		if (wanted[edge]) {
			m_tufts[edge] = Attach(TuftPrefabs[edge], TuftLocators[edge]);
		} else {
			engine::Destroy(m_tufts[edge]);
			m_tufts[edge] = nullptr;
		}
		changed = true;
	}
	return changed;
}

// ---- Who stands here ----

bool Cell::CanBeOccupiedBy(Ref<DrawnObject> obj) const {
	if (Dead() || (IsLockedKeyhole() && !CloudDungeon::FitsKeyhole(obj, *this)))
		return false;
	return !Occupied() || m_occupant == obj;
}

bool Cell::CanBeOverlapOccupiedBy(Ref<DrawnObject> obj) const {
	if (Dead() || (IsLockedKeyhole() && !CloudDungeon::FitsKeyhole(obj, *this)))
		return false;
	if (Occupied() && m_occupant->Definition != obj->Definition && !m_occupant->IsValidInputCategoryMatch(obj))
		return false;
	return !OverlapOccupied() || m_overlapOccupant == obj;
}

bool Cell::OccupantsCanBePushedOutAndOccupiedBy(Ref<DrawnObject> pusher) const {
	if (Dead() || IsLockedKeyhole())
		return false;
	return !Occupied() || m_occupant == pusher || m_occupant->IsInADraggableState();
}

bool Cell::SetOccupant(Ref<DrawnObject> obj) {
	if (Occupied()) {
		GuiManager::ErrorMessage("Trying to set the occupant of a cell that's already full.\nExisting occupant: " +
								 ::Describe(m_occupant) + "\nNew occupant: " + ::Describe(obj));
		return false;
	}
	m_occupant = obj;
	SetOccupant_TryKeyholeEffects(obj);
	std::erase(m_board->EmptyCells, this);
	std::erase(m_board->EmptyLivingCells, this);
	obj->TryAddDeathComponents();
	return true;
}

void Cell::SetOccupant_TryKeyholeEffects(Ref<DrawnObject> obj) {
	if (!IsLockedKeyhole() || m_pendingPlacementParticles || !CloudDungeon::FitsKeyhole(obj, *this))
		return;
	m_pendingPlacementParticles = engine::InstantiateAt(
		PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_KeyholdPendingUnlock), {X(), Y(), 0});
	if (KeyObjectSilhoutte)
		KeyObjectSilhoutte->ValidUnlockPending();
}

void Cell::TryRemovePendingKeyholeParticles() {
	if (m_pendingPlacementParticles)
		engine::Destroy(m_pendingPlacementParticles);
	m_pendingPlacementParticles = nullptr;
	if (KeyObjectSilhoutte)
		KeyObjectSilhoutte->ValidUnlockPending_Ended();
}

bool Cell::SetOverlapOccupant(Ref<DrawnObject> obj) {
	if (OverlapOccupied()) {
		GuiManager::ErrorMessage("Trying to set the Overlap Occupant of a cell that's already got one.\nExisting Overlap "
								 "Occupant: " + ::Describe(m_overlapOccupant) + "\nNew Overlap Occupant: " + ::Describe(obj));
		return false;
	}
	m_overlapOccupant = obj;
	return true;
}

void Cell::ClearOccupant() {
	Ref<DrawnObject> leaving = m_occupant;
	m_occupant = nullptr;
	AddOnce(m_board->EmptyCells, this);
	if (Dead()) {
		DeathComponent()->InstantHeal(k_pointMultiplierForHealingDeadTileByPullingObjectFromIt);
		if (leaving)
			GoalManager::MatchOnDeadLand(leaving);
	} else {
		AddOnce(m_board->EmptyLivingCells, this);
	}
	TryRemovePendingKeyholeParticles();
}

void Cell::ClearOverlapOccupant() {
	m_overlapOccupant = nullptr;
	TryRemovePendingKeyholeParticles();
}

bool Cell::HighlightedRed() const {
	return m_redHighlight && m_redHighlight->IsActiveSelf();
}

void Cell::HighlightRed() {
	if (!m_redHighlight)
		m_redHighlight =
			engine::InstantiateAt(PrefabDB::GetPrefab(PrefabDB::kPrefabName_HighlightRed_Iso), Object()->Position());
	if (m_redHighlight)
		m_redHighlight->SetActive(true);
}

void Cell::Unhighlight() {
	if (HighlightedRed())
		m_redHighlight->SetActive(false);
}

// ---- Fog ----

FogGroupID Cell::FogGroup() const {
	return m_board->m_fogMap->GetFogGroupId(m_xIndex, m_yIndex);
}

Ref<Component_FogArea> Cell::FogArea() const {
	return Fogged() ? m_board->m_fogMap->FogAreas[FogGroup()] : nullptr;
}

// ---- Saving ----

SaveData_Cell Cell::GetSaveDataObject() const {
	SaveData_Cell data;
	data.m_xIndex = m_xIndex;
	data.m_yIndex = m_yIndex;
	if (Ref<Component_FilledWithDeath> death = DeathComponent(); death && death->DeadEnoughToSave()) {
		data.m_exists_deathComponent = true;
		data.m_deathSaveData = death->GetSaveDataObject();
	}
	if (IsKeyhole) {
		data.m_isKeyhole = true;
		data.m_isUnlocked = IsUnlocked;
		data.m_keyedFogGroupIdName = ToText(KeyedFogGroupId);
		data.m_keyObjectPrefabName = KeyObjectDefinition ? KeyObjectDefinition->PrefabName : "";
	}
	return data;
}

void Cell::InitFromLoadedData(const SaveData_Cell &data) {
	if (data.m_exists_deathComponent)
		m_board->AddDeathComponentToCell(this)->InitFromSave(data.m_deathSaveData, Object());
	if (!data.m_isKeyhole)
		return;
	IsKeyhole = true;
	IsUnlocked = data.m_isUnlocked;
	KeyedFogGroupId = Globals::GetEnumValue<FogGroupID>(data.m_keyedFogGroupIdName);
	KeyObjectDefinition = MatchObjectDefinition::Definitions[data.m_keyObjectPrefabName];
}

void Cell::Describe(engine::Description<Cell> &d) {
	d.Field("VerticalFaceLocator", &Cell::VerticalFaceLocator);
	d.Field("VerticalFacePrefabOverride", &Cell::VerticalFacePrefabOverride);
	d.Field("TuftLocators", &Cell::TuftLocators);
	d.Field("TuftPrefabs", &Cell::TuftPrefabs);
	d.Field("IsSticky", &Cell::IsSticky);
}
REGISTER_COMPONENT(Cell)
