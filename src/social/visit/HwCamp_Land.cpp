// The land of a visited camp: ground from this device's map, dead land and fog from the friend's save.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "foundation/Globals.h"
#include "foundation/SceneHelpers.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "save/records/SaveData_Level.h"
#include "social/visit/HwCamp.h"
#include "social/visit/HwFriendCamp.h"

#include <map>

using engine::Ref;

namespace {

constexpr const char *PLAIN_FOG = "Fog_Purple";
const std::map<GameActionTypeID, const char *> fogPrefabMap = {
	{GameActionTypeID::PremiumLand, "Fog_Gold"},
	{GameActionTypeID::PremiumLand2, "Fog_Gold"},
	{GameActionTypeID::PremiumLand3, "Fog_Gold"},
	{GameActionTypeID::DragonPower, PLAIN_FOG},
};

// The goal comes from this device's home level, not from the friend's save. A group without a goal
// and a goal type without an entry both end at the plain fog, while PremiumLand2, for example,
// gives "Fog_Gold".
const char *FogOf(FogGroupID group) {
	const auto *goal = LevelDataManager::LevelData[Globals::k_homeLevelID]->FogGoals.TryGetValue(group);
	auto fog = goal ? fogPrefabMap.find((*goal)->GoalType) : fogPrefabMap.end();
	return fog == fogPrefabMap.end() ? PLAIN_FOG : fog->second;
}

} // namespace

// What the friend's fog map doesn't cover is clear.
FogGroupID HwCamp::FogAt(HwIndex index) const {
	const std::optional<SaveData_Board> &board = friendCampData->level->m_boardData;
	if (!board)
		return FogGroupID::NONE;
	const auto &columns = board->m_fogMapData.m_fogGroupIDMap;
	// A negative index turns into a huge number here and fails the range check, so -1 counts as
	// clear. The columns are measured one by one, as a save may hold them in different lengths.
	size_t x = size_t(index.x), y = size_t(index.y);
	return x < columns.size() && y < columns[x].size() ? columns[x][y] : FogGroupID::NONE;
}

engine::Vec3 HwCamp::GetCenterPosition(HwIndex index) const {
	// Half a square is added before the projection, so square (3, 2) is placed by the point (3.5,
	// 2.5).
	return iso.GetPosition3D(index.ToVector2() + engine::Vec2{0.5f, 0.5f});
}

void HwCamp::LoadTiles() {
	// The sea and the clouds find their squares by the board's axes.
	Board::SetUpGridCoordinateSystem();
	ground = {friendCampData->map->m_widthInCells, friendCampData->map->m_heightInCells};
	ground.Init([this](HwIndex index) { return LoadTile(index); });
	// This needs a second pass, because a cell can only be joined to its neighbours once all of
	// them have been made. Walls and tufts come after the joining. Only squares with a cell enter
	// visibleIndices, so dragons never head for fog.
	ground.Enumerate([this](HwIndex index, Ref<Cell> cell) {
		if (!cell)
			return;
		SetConnections(index, *cell);
		cell->InitWallsAndTufts();
		visibleIndices.push_back(index);
	});
}

Ref<Cell> HwCamp::LoadTile(HwIndex index) {
	engine::Def<const TiledTile> tile = friendCampData->map->Ground[size_t(index.x)][size_t(index.y)];
	// Fogged squares stay empty in the grid even where the map has ground. Their neighbours then
	// see no cell there, and LoadDeadLand passes them over.
	if (!tile || FogAt(index) != FogGroupID::NONE)
		return nullptr;
	Ref<engine::SceneObject> square = engine::Instantiate(tile->_prefabRef.Prefab(), Object());
	if (!square)
		return nullptr;
	square->SetPosition(GetCenterPosition(index));
	return square->Get<Cell>();
}

void HwCamp::SetConnections(HwIndex index, Cell &cell) const {
	cell.m_xIndex = index.x;
	cell.m_yIndex = index.y;
	// Squares on the rim ask for neighbours outside the grid, so ground.Get has to accept such
	// indices.
	cell.m_right = ground.Get(index + HwIndex{1, 0});
	cell.m_left = ground.Get(index + HwIndex{-1, 0});
	cell.m_up = ground.Get(index + HwIndex{0, 1});
	cell.m_down = ground.Get(index + HwIndex{0, -1});
}

void HwCamp::LoadDeadLand() {
	if (!friendCampData->level->m_boardData)
		return;
	for (const SaveData_Cell &saved : friendCampData->level->m_boardData->m_cellsData) {
		// A saved cell is passed over when it has no ground or lies under fog, when it is dead
		// already, when no death was saved for it, or when its dead level is unknown on this
		// device. The level is checked before InitFromSave gets to see it.
		Ref<Cell> cell = ground.Get({saved.m_xIndex, saved.m_yIndex});
		if (!cell || cell->Dead() || !saved.m_exists_deathComponent ||
			!Component_FilledWithDeath::DeadLevels.ContainsKey(saved.m_deathSaveData.m_deadLevel))
			continue;
		cell->m_deathComponent = cell->Object()->Add<Component_FilledWithDeath>();
		cell->m_deathComponent->InitFromSave(saved.m_deathSaveData, cell->Object());
		// Land that was saved with nothing left to heal would come back to life, and pay the visitor for it.
		cell->m_deathComponent->SetEnabled(false);
	}
}

void HwCamp::LoadFog() {
	// Uses the size that LoadTiles gave the grid. A cloud depends on the fog map alone, so it also
	// appears where the map has no ground.
	HwIndex::Enumerate(HwIndex::zero, ground.dimensions, [this](HwIndex index) {
		FogGroupID group = FogAt(index);
		if (group == FogGroupID::NONE)
			return;
		Ref<DrawnObject> cloud = Globals::CreateFromPrefab(FogOf(group))->GetBelow<DrawnObject>(true);
		// Parent and place are set while the component still exists, since the root is reached
		// through it.
		cloud->Root()->SetParent(Object());
		cloud->Root()->SetPosition(GetCenterPosition(index));
		cloud->DestroyComponent();
		engine::DestroyNow(Ref<engine::Component>(cloud));
		foggedIndices.push_back(index);
	});
}
