/*
 * Answers which fog group covers a square, and which area or goal belongs to that group. Squares
 * lead to a group through m_fogMap, groups lead to their marker through FogAreas, and goals come
 * from the level's data. Set changes the grid alone and leaves FogAreas and m_totalFog as they
 * are.
 */
#include "level/land/FogMap.h"

#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FogArea.h"
#include "save/records/SaveData_Board.h"

using engine::Ref;

engine::Def<Goal> FogMap::GoalOf(FogGroupID group) const {
	const engine::Def<Goal> *goal =
		m_levelOwner && m_levelOwner->Data ? m_levelOwner->FogGoals().TryGetValue(group) : nullptr;
	return goal ? *goal : nullptr;
}

Ref<Component_FogArea> FogMap::GetFogAreaAt(int x, int y) const {
	// Outside the grid this gives null without a report, unlike the lookups that go through
	// VerifyIndex.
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
		Globals::ReportError("Fog Map x index out of bounds: " + engine::ToText(x));
		return false;
	}
	// The first column can stand for all, as the constructor gives them one height. It exists
	// here, because an empty map has already failed the test of x.
	if (y < 0 || size_t(y) >= m_fogMap.front().size()) {
		Globals::ReportError("Fog Map y index out of bounds: " + engine::ToText(y));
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
