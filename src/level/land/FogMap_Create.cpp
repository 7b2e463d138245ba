// The fog that is seen: its clouds, and the marker of each area.
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"
#include "level/goals/Goal.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "ui/motion/Component_BaseAnimTween.h"

using engine::Ref;

namespace {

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

GameActionTypeID FogMap::GetFogGoalId(FogGroupID group) const {
	// Asked first, because these groups may have no goal of their own, and ClearGroupsWithoutGoal
	// keeps them all the same.
	if (CloudDungeon::IsCloudDungeonFogId(group))
		return GameActionTypeID::CloudDungeon;
	engine::Def<Goal> goal = GoalOf(group);
	return goal ? goal->GoalType : GameActionTypeID::None;
}

void FogMap::FinishInitialization() {
	// The clouds come first: they create the areas and fill them, and only then can positions be
	// fixed and neighbours be found.
	CreateAllFog();
	LockInAllFogAreaPositions();
}

void FogMap::CreateAllFog() {
	// This also keeps the division below from dividing by zero.
	if (m_totalFog < 1)
		return;
	// Spreads the moving clouds over the level instead of taking the first ones: with a total of
	// 120 each cloud has a chance of 30 / 120 = 0.25.
	float chanceToMove = float(k_maxFogToAnimate) / float(m_totalFog);
	int moving = 0;
	for (size_t x = 0; x < m_fogMap.size(); x++) {
		for (size_t y = 0; y < m_fogMap[x].size(); y++) {
			if (m_fogMap[x][y] == FogGroupID::NONE)
				continue;
			// Chance alone could let more than the limit move, so the count is tested too, and
			// before the draw.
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
	// The half moves the cloud from the corner of its square to the middle: square (3, 4) is
	// placed at (3.5, 4.5).
	tile->Root()->SetPosition(engine::Vec3(Board::MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f)));
	if (Ref<Component_BaseAnimTween> idle = tile->Object()->GetBelow<Component_BaseAnimTween>(true); idle && moves)
		idle->SetEnabled(true);
	AddToFogAreas(group, tile);
}

void FogMap::AddToFogAreas(FogGroupID group, Ref<DrawnObject> tile) {
	// The first cloud of a group creates the area's marker, and later ones find it in FogAreas.
	Ref<Component_FogArea> area = FogAreas.ContainsKey(group) ? FogAreas[group] : Ref<Component_FogArea>();
	if (!area) {
		Ref<DrawnObject> marker =
			DrawnObject::Create(CloudDungeon::IsCloudDungeonFogId(group) ? PrefabDB::kPrefabName_FogArea_CloudDungeon
																		 : PrefabDB::kPrefabName_FogArea);
		area = marker ? marker->Get<Component_FogArea>() : nullptr;
		// Nothing is entered in FogAreas here, so the next cloud of the group tries again, and the
		// loops over the areas meet no null from this place.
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
	// Areas with a found key are opened in a pass of their own, so that each opening has been
	// started before the first marker is judged by its neighbours.
	for (auto &[group, area] : FogAreas)
		if (area && area->isKeyedFog && CloudDungeon::IsUnlocked(group))
			area->Unfog();
	for (auto &[group, area] : FogAreas)
		if (area)
			area->SetVisibilityBasedOnNeighbors();
}
