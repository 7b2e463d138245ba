// A cell in its board: its place there, the fog over it, and what is saved of it.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/SceneObject.h"
#include "foundation/Globals.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/records/SaveData_Board.h"

using engine::Ref;
using engine::ToText;

// Must run before anything else here that goes through m_board, such as FogGroup or
// InitFromLoadedData.
void Cell::Initialize(Ref<Board> board, int x, int y) {
	m_board = board;
	m_xIndex = x;
	m_yIndex = y;
	// Half a cell is added to reach the middle: cell (2, 3) sits at grid point (2.5, 3.5).
	engine::Vec2 center = Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f);
	Object()->SetParent(board->Object());
	// Depth repeats the world y, so cells of one row share a depth and rows are told apart by it.
	Object()->SetPosition({center.x, center.y, center.y});
}

bool Cell::ContainsPoint(engine::Vec3 point) const {
	engine::Vec2 grid = Board::MapWorldToGrid(point.XY());
	// The signs are tested before the casts because int() cuts toward zero: -0.4 would become 0
	// and pass for the first column.
	return grid.x >= 0 && grid.y >= 0 && int(grid.x) == m_xIndex && int(grid.y) == m_yIndex;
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
		// Written as text and turned back by GetEnumValue on loading, so the spelling of a group
		// must stay the same between the two.
		data.m_keyedFogGroupIdName = ToText(KeyedFogGroupId);
		data.m_keyObjectPrefabName = KeyObjectDefinition ? KeyObjectDefinition->PrefabName : "";
	}
	return data;
}

// The saved indexes are not applied here; the cell keeps the place that Initialize gave it.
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
