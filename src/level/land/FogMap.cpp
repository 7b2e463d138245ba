#include "level/land/FogMap.h"

#include "app/foundation/Chance.h"
#include "app/foundation/PrefabDB.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FogArea.h"
#include "level/maps/TiledTile.h"
#include "save/records/SaveData_Board.h"
#include "save/records/SaveData_Level.h"
#include "ui/GuiManager.h"
#include "ui/motion/Component_BaseAnimTween.h"

#include <algorithm>
#include <set>

using engine::Ref;

namespace {

FogGroupID GroupIn(const MapData::Grid &layer, size_t x, size_t y) {
	if (x >= layer.size() || y >= layer[x].size() || !layer[x][y])
		return FogGroupID::NONE;
	return layer[x][y]->FogGroup;
}

const char *FogKindOf(GameActionTypeID goalType) {
	switch (goalType) {
	case GameActionTypeID::PremiumLand:
	case GameActionTypeID::PremiumLand2:
	case GameActionTypeID::PremiumLand3:
		return PrefabDB::kPrefabName_FogGold;
	case GameActionTypeID::CloudDungeon:
		return PrefabDB::kPrefabName_Fog_CloudDungeon;
	default:
		return PrefabDB::kPrefabName_FogPurple;
	}
}

} // namespace

FogMap::FogMap(const MapData::Grid &startingFogLayer, const MapData::Grid &groundLayer, Ref<Level> levelOwner,
	const std::vector<std::vector<bool>> &cellsThatHadSaveDataWithLastLoad)
	: m_levelOwner(levelOwner) {
	size_t width = startingFogLayer.size();
	size_t height = width ? startingFogLayer.front().size() : 0;
	auto saved = SaveData_Level::CurrentLoadedData;
	if (saved && saved->m_boardData)
		m_fogMap = saved->m_boardData->m_fogMapData.m_fogGroupIDMap;

	// A grid that is missing or of another size says nothing about this map.
	bool restored = saved && m_fogMap.size() == width &&
					std::ranges::all_of(m_fogMap, [height](const auto &column) { return column.size() == height; });
	if (restored) {
		VerifyLoadedFogMapData_RemoveOutdatedFog(startingFogLayer);
		VerifyLoadedFogMapData_AddNewFog(startingFogLayer, groundLayer, cellsThatHadSaveDataWithLastLoad);
	} else {
		m_fogMap.assign(width, std::vector<FogGroupID>(height, FogGroupID::NONE));
		for (size_t x = 0; x < width; x++)
			for (size_t y = 0; y < height; y++)
				m_fogMap[x][y] = GroupIn(startingFogLayer, x, y);
		m_totalFog = int(width * height);
	}
	ClearGroupsWithoutGoal();
}

void FogMap::VerifyLoadedFogMapData_RemoveOutdatedFog(const MapData::Grid &fogLayer) {
	for (size_t x = 0; x < m_fogMap.size(); x++) {
		for (size_t y = 0; y < m_fogMap[x].size(); y++) {
			if (GroupIn(fogLayer, x, y) == FogGroupID::NONE)
				m_fogMap[x][y] = FogGroupID::NONE;
			else if (m_fogMap[x][y] != FogGroupID::NONE)
				m_totalFog++;
		}
	}
}

// For squares that the save does not know. Without ground, fog comes back only as part of a group that is still there.
void FogMap::VerifyLoadedFogMapData_AddNewFog(const MapData::Grid &fogLayer, const MapData::Grid &groundLayer,
	const std::vector<std::vector<bool>> &savedCells) {
	std::set<FogGroupID> present;
	auto visit = [&](bool withGround) {
		for (size_t x = 0; x < m_fogMap.size(); x++) {
			for (size_t y = 0; y < m_fogMap[x].size(); y++) {
				bool hasGround = x < groundLayer.size() && y < groundLayer[x].size() && groundLayer[x][y];
				bool isSaved = x < savedCells.size() && y < savedCells[x].size() && savedCells[x][y];
				FogGroupID group = GroupIn(fogLayer, x, y);
				FogGroupID &now = m_fogMap[x][y];
				if (isSaved || hasGround != withGround || group == now)
					continue;
				if (!withGround && (group == FogGroupID::NONE || !present.contains(group)))
					continue;
				if (group != FogGroupID::NONE && (withGround || now == FogGroupID::NONE))
					m_totalFog++;
				now = group;
			}
		}
	};
	visit(true);
	for (const auto &column : m_fogMap)
		present.insert(column.begin(), column.end());
	visit(false);
}

// Nothing could ever open them.
void FogMap::ClearGroupsWithoutGoal() {
	if (!m_levelOwner || !m_levelOwner->Data)
		return;
	std::set<FogGroupID> reported;
	for (auto &column : m_fogMap) {
		for (FogGroupID &group : column) {
			if (group == FogGroupID::NONE || CloudDungeon::IsCloudDungeonFogGroup(group) || GoalOf(group))
				continue;
			if (reported.insert(group).second)
				GuiManager::ErrorMessage("No goal opens the fog group " + engine::ToText(group) + " of level " + m_levelOwner->ID);
			group = FogGroupID::NONE;
		}
	}
}

engine::Def<Goal> FogMap::GoalOf(FogGroupID group) const {
	const engine::Def<Goal> *goal =
		m_levelOwner && m_levelOwner->Data ? m_levelOwner->FogGoals().TryGetValue(group) : nullptr;
	return goal ? *goal : nullptr;
}

GameActionTypeID FogMap::GetFogGoalId(FogGroupID group) const {
	if (CloudDungeon::IsCloudDungeonFogGroup(group))
		return GameActionTypeID::CloudDungeon;
	engine::Def<Goal> goal = GoalOf(group);
	return goal ? goal->GoalType : GameActionTypeID::None;
}

// ---- The fog that is seen ----

void FogMap::FinishInitialization() {
	CreateAllFog();
	LockInAllFogAreaPositions();
}

void FogMap::CreateAllFog() {
	if (m_totalFog < 1)
		return;
	float chanceToMove = float(k_maxFogToAnimate) / float(m_totalFog);
	int moving = 0;
	for (size_t x = 0; x < m_fogMap.size(); x++) {
		for (size_t y = 0; y < m_fogMap[x].size(); y++) {
			if (m_fogMap[x][y] == FogGroupID::NONE)
				continue;
			bool moves = moving < k_maxFogToAnimate && Globals::Chance(chanceToMove);
			moving += moves;
			CreateFogObjectAtIndex(int(x), int(y), moves);
		}
	}
}

void FogMap::CreateFogObjectAtIndex(int x, int y, bool moves) {
	FogGroupID group = m_fogMap[size_t(x)][size_t(y)];
	Ref<DrawnObject> tile = DrawnObject::Create(FogKindOf(GetFogGoalId(group)));
	if (!tile)
		return;
	if (tile->Definition)
		tile->Definition->IsFog = true;
	tile->Root()->SetPosition(engine::Vec3(Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f)));
	if (Ref<Component_BaseAnimTween> idle = tile->Object()->GetBelow<Component_BaseAnimTween>(true); idle && moves)
		idle->SetEnabled(true);
	AddToFogAreas(group, tile);
}

void FogMap::AddToFogAreas(FogGroupID group, Ref<DrawnObject> tile) {
	Ref<Component_FogArea> area = FogAreas.ContainsKey(group) ? FogAreas[group] : Ref<Component_FogArea>();
	if (!area) {
		Ref<DrawnObject> marker = DrawnObject::Create(CloudDungeon::IsCloudDungeonFogGroup(group)
				? PrefabDB::kPrefabName_FogArea_CloudDungeon
				: PrefabDB::kPrefabName_FogArea);
		area = marker ? marker->Get<Component_FogArea>() : nullptr;
		if (!area)
			return;
		area->Init(group, m_levelOwner);
		FogAreas.Add(group, area);
	}
	area->Add(tile);
}

void FogMap::LockInAllFogAreaPositions() {
	for (auto &[group, area] : FogAreas) {
		area->LockInFinalPosition();
		area->FindNeighborFogAreas();
	}
}

void FogMap::SetVisibilityOfFogUI() {
	for (auto &[group, area] : FogAreas)
		if (area && area->isKeyedFog && CloudDungeon::IsUnlocked(group))
			area->Unfog();
	for (auto &[group, area] : FogAreas)
		if (area)
			area->SetVisibilityBasedOnNeighbors();
}

// ---- Questions ----

Ref<Component_FogArea> FogMap::GetFogAreaAt(int x, int y) const {
	if (x < 0 || y < 0 || size_t(x) >= m_fogMap.size() || size_t(y) >= m_fogMap[size_t(x)].size())
		return nullptr;
	FogGroupID group = m_fogMap[size_t(x)][size_t(y)];
	return FogAreas.ContainsKey(group) ? FogAreas[group] : nullptr;
}

Ref<Component_FogArea> FogMap::GetAreaOf(GameActionTypeID goalType) const {
	for (const auto &[group, area] : FogAreas)
		if (area && area->m_fogGoal && area->m_fogGoal->GoalType == goalType)
			return area;
	return nullptr;
}

bool FogMap::VerifyIndex(int x, int y) const {
	if (x < 0 || size_t(x) >= m_fogMap.size()) {
		GuiManager::ErrorMessage("Fog Map x index out of bounds: " + engine::ToText(x));
		return false;
	}
	if (y < 0 || size_t(y) >= m_fogMap.front().size()) {
		GuiManager::ErrorMessage("Fog Map y index out of bounds: " + engine::ToText(y));
		return false;
	}
	return true;
}

FogGroupID FogMap::GetFogGroupId(int x, int y) const {
	return VerifyIndex(x, y) ? m_fogMap[size_t(x)][size_t(y)] : FogGroupID::NONE;
}

void FogMap::Set(int x, int y, FogGroupID group) {
	if (VerifyIndex(x, y))
		m_fogMap[size_t(x)][size_t(y)] = group;
}

SaveData_FogMap FogMap::GetSaveDataObject() const {
	return {m_fogMap};
}
