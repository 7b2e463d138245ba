// How a board comes out of a level's map and save.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Template.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/FogMap.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "save/records/SaveData_Board.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_Level.h"
#include "ui/GuiManager.h"
#include "ui/motion/ObjectAnim.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using engine::ToText;
using engine::Vec2;

namespace {

// In cells, around the grid.
constexpr int ROOM_FOR_OFF_GRID_OBJECTS = 3;

engine::Bounds BoundsOfGrid(int left, int bottom, int right, int top) {
	auto world = [](int x, int y) { return Board::MapGridToWorld(float(x), float(y)); };
	// B is negative and C positive, so the grid leans: its upper left corner lies furthest left
	// and its lower right corner furthest right. A 10 by 10 grid spans x from about -5.0 to 12.0
	// and y from 0 to about 8.7.
	Vec2 lower{world(left, top).x, world(left, bottom).y};
	Vec2 upper{world(right, bottom).x, world(right, top).y};
	return engine::Bounds::Around(engine::Vec3((lower + upper) * 0.5f), {upper.x - lower.x, upper.y - lower.y, 999999});
}

Def<const TiledTile> TileAt(const MapData::Grid &grid, int x, int y) {
	// Checked access: an index that the layer does not have throws instead of reading past its
	// end. A square without a tile gives null.
	return grid.at(size_t(x)).at(size_t(y));
}

std::string LevelID(Ref<Level> level) {
	return level ? level->ID : "";
}

// One broken record takes no other with it.
template <class F>
void Restore(const SaveData_DrawnObject &data, F &&restore) {
	try {
		restore();
	} catch (const std::exception &e) {
		Globals::ReportError(e,
							 "ERROR Initializing object from save data. The data loaded fine from the save file, but "
							 "creating the object failed: " +
								 data.m_prefabName);
	}
}

} // namespace

// Builds the board in layers, each resting on the one before: ground makes the cells, death
// changes them, and entities lie on them. Where a save exists, its records go in ahead of the
// map's own for the same layer, and the map then fills the squares that the save does not know.
void Board::LoadNewBoard(Ref<Level> levelOwner, std::shared_ptr<MapData> mapData) {
	m_mapData = std::move(mapData);
	m_ownerLevel = levelOwner;
	m_widthInCells = m_mapData->m_widthInCells;
	m_heightInCells = m_mapData->m_heightInCells;
	// Starts with the whole rectangle and drops by one for each square found without ground.
	// Fogged squares are not looked at yet, so a hole under fog stays counted until its fog
	// clears.
	m_totalCellCount = m_widthInCells * m_heightInCells;
	InitCellArray();
	SetUpGridCoordinateSystem();
	// Must come before the fog map, which takes the result, and before any layer that skips saved
	// squares.
	SurveySavedCells();
	m_fogMap =
		std::make_shared<FogMap>(m_mapData->Fog, m_mapData->Ground, levelOwner, CellsThatHadSaveDataWithLastLoad);
	// Fog has to be settled before the first layer, since loading asks it about every square.
	m_fogMap->FinishInitialization();

	// Saved squares are not skipped here: their records fill cells that this pass has to create
	// first.
	LoadBoardLayerFromData(MapTileLayerID::Ground, false);
	LockInBounds();
	if (LoadedFromSave())
		LoadFromSave_DeathLayer();
	// Those that the map makes further down stay in the lists: who looks for room tests for keyholes by himself.
	auto isLockedKeyhole = [](const Ref<Cell> &cell) { return cell->IsLockedKeyhole(); };
	// Cells that are locked by now hold nothing, yet offer no room, so they leave both lists of
	// empty cells.
	std::erase_if(EmptyCells, isLockedKeyhole);
	std::erase_if(EmptyLivingCells, isLockedKeyhole);
	// Squares with a saved cell are skipped, or land that was healed before the save would be dead
	// again.
	LoadBoardLayerFromData(MapTileLayerID::Death, true);
	GatherEggDataFromMapEntitiesLayer();
	// The fixtures come first: in a full camp an orb that has no square would take one of theirs.
	if (m_mapData->Fixtures)
		AdditivelyAddBoardLayerFromData(MapTileLayerID::Entities, *m_mapData->Fixtures);
	if (LoadedFromSave())
		LoadFromSave_EntitiesLayer();
	// Saved squares are skipped here too, so an object that was moved or used up does not come
	// back from the map.
	LoadBoardLayerFromData(MapTileLayerID::Entities, true);
	CloudDungeon::UnlockWhereKeysLie();
	m_fogMap->SetVisibilityOfFogUI();
	FinishBoardCreation();
	// Taken after save and map are both in, so it is the healed count at this load and includes
	// land healed in earlier sessions.
	_initialHealedCellCount = GetHealedCellCount();
}

void Board::InitCellArray() {
	// Every square begins as a hole. CreateCell() fills those that get ground.
	m_cells.assign(size_t(m_widthInCells), Cells(size_t(m_heightInCells)));
}

void Board::SurveySavedCells() {
	// Without a save all flags stay false, and the passes that skip saved squares then skip
	// nothing.
	CellsThatHadSaveDataWithLastLoad.assign(size_t(m_widthInCells), std::vector<bool>(size_t(m_heightInCells)));
	if (!LoadedFromSave() || !SaveData_Level::CurrentLoadedData->m_boardData)
		return;
	// Records outside the grid are left out, as the flags have no place for them.
	for (const SaveData_Cell &cell : SaveData_Level::CurrentLoadedData->m_boardData->m_cellsData)
		if (InBounds(cell.m_xIndex, cell.m_yIndex, false))
			CellsThatHadSaveDataWithLastLoad[size_t(cell.m_xIndex)][size_t(cell.m_yIndex)] = true;
}

void Board::LockInBounds() {
	m_bounds = BoundsOfGrid(0, 0, m_widthInCells, m_heightInCells);
	// With room for 3 cells on each side, a 20 by 10 board accepts objects from grid (-3, -3) to
	// (23, 13). The camera gets the narrow bounds.
	m_boundsWideForOffGridObjects =
		BoundsOfGrid(-ROOM_FOR_OFF_GRID_OBJECTS, -ROOM_FOR_OFF_GRID_OBJECTS, m_widthInCells + ROOM_FOR_OFF_GRID_OBJECTS,
					 m_heightInCells + ROOM_FOR_OFF_GRID_OBJECTS);
	if (CameraManager::Instance)
		CameraManager::Instance->bounds = m_bounds;
}

// ---- The map's layers ----

bool Board::Fog_ShouldLoadCell(int x, int y) const {
	return m_fogMap->IsClearAt(x, y);
}

// Fogged squares are passed over in every layer. LoadCellDuringGameplay_Unfogged() loads them once
// their fog has gone.
void Board::LoadBoardLayerFromData(MapTileLayerID layer, bool skipCellsAlreadyLoadedFromSave) {
	for (int x = 0; x < m_widthInCells; x++)
		for (int y = 0; y < m_heightInCells; y++)
			if (!(skipCellsAlreadyLoadedFromSave && CellsThatHadSaveDataWithLastLoad[size_t(x)][size_t(y)]) &&
				Fog_ShouldLoadCell(x, y))
				LoadCellFromMapData(x, y, layer);
}

void Board::AdditivelyAddBoardLayerFromData(MapTileLayerID layer, const MapData &mapData) {
	const MapData::Grid &grid = *mapData.Layers[layer];
	// The added map may differ in size from the board, so just the part that both share is walked.
	for (int x = 0; x < std::min(mapData.m_widthInCells, m_widthInCells); x++)
		for (int y = 0; y < std::min(mapData.m_heightInCells, m_heightInCells); y++) {
			if (!Fog_ShouldLoadCell(x, y))
				continue;
			// An orb that was saved without a square may have taken this one, and gives it up.
			Ref<Cell> cell = layer == MapTileLayerID::Entities && TileAt(grid, x, y) ? GetCell(x, y) : nullptr;
			Ref<DrawnObject> squatter = cell ? cell->Occupant() : nullptr;
			bool givesWay = squatter && squatter->HasCategory(CategoryID::LootOrbs);
			// The orb leaves before the tile loads, so that the fixture finds its square empty. It
			// is pushed elsewhere only afterwards, when the square is taken and cannot be chosen
			// again.
			if (givesWay)
				squatter->VacateMetaCell();
			// The tile is handed over directly, because the shorter overload would read the
			// board's own map instead of the added one.
			LoadCellFromMapData(TileAt(grid, x, y), x, y, layer);
			if (givesWay)
				squatter->ForcePushHomelessObjectToNewLocationOrOrb(MetaCell(x, y, 1, 1));
		}
}

void Board::LoadCellFromMapData(int x, int y, MapTileLayerID layer) {
	LoadCellFromMapData(TileAt(*m_mapData->Layers[layer], x, y), x, y, layer);
}

void Board::LoadCellFromMapData(Def<const TiledTile> tile, int x, int y, MapTileLayerID layer) {
	// No tile is the normal case for most layers and needs no report. On the ground layer it means
	// a hole, which must not count as land.
	if (!tile) {
		if (layer == MapTileLayerID::Ground)
			m_totalCellCount--;
		return;
	}
	switch (layer) {
	case MapTileLayerID::Ground:
		// Returns at once, since the test after the switch is for layers that need ground beneath
		// them.
		return LoadCellFromMapData_Ground(tile, x, y);
	case MapTileLayerID::Death:
		LoadCellFromMapData_Death(tile, x, y);
		break;
	case MapTileLayerID::Entities:
		// One broken thing must not keep the player from the level.
		try {
			LoadCellFromMapData_Entities(tile, x, y);
		} catch (const std::exception &e) {
			Globals::ReportError(e, "Error loading cell Entity from XML: " + tile->PrefabName());
		}
		break;
	default:
		Globals::ReportError("Trying to load a tile in Board from an unhandled Map Layer: " + ToText(layer));
		return;
	}
	// Things need a cell to lie on. The camera marker is exempt, as it just names a place.
	if (OverNullCell(x, y) && !tile->IsStartingCameraLocation)
		Globals::ReportError("Trying to load " + ToText(layer) +
							 " cell layer data in a square that has no ground tile "
							 "(and thus a null cell). Index: (" +
							 ToText(x) + ", " + ToText(y) + ")");
}

void Board::LoadCellFromMapData_Ground(Def<const TiledTile> tile, int x, int y) {
	// The first ground wins. A second cell here would replace the first in m_cells while the first
	// stayed in the lists.
	if (OverNullCell(x, y))
		CreateCell(tile, x, y);
	else
		Globals::ReportError("A map lays ground on a square that has some already: [" + ToText(x) + ", " + ToText(y) +
							 "]");
}

Ref<Cell> Board::CreateCell(Def<const TiledTile> tile, int x, int y) {
	Ref<engine::SceneObject> object = engine::Instantiate(tile->_prefabRef.Prefab(), Object());
	// Both a template that yields no object and one without a Cell end in the report, and the
	// square remains a hole.
	Ref<Cell> cell = object ? object->Get<Cell>() : nullptr;
	if (!cell) {
		Globals::ReportError("The template of a ground tile makes no cell: " + tile->PrefabName());
		engine::Destroy(object);
		return nullptr;
	}
	cell->Initialize(this, x, y);
	m_cells[size_t(x)][size_t(y)] = cell;
	// A new cell counts as empty and alive. AddDeathComponentToCell() takes it out of the living
	// lists later if it is dead.
	for (Cells *list : {&EmptyCells, &EmptyLivingCells, &LivingCells, &AllCells})
		list->push_back(cell);
	return cell;
}

void Board::LoadCellFromMapData_Death(Def<const TiledTile> tile, int x, int y) {
	if (tile->IsStartingCameraLocation) {
		// This is the lower left corner of the square, not its middle.
		Vec2 corner = MapGridToWorld(float(x), float(y));
		if (CameraManager::Instance)
			CameraManager::Instance->CenterAt(corner.x, corner.y);
		// Keeps SetCameraPositionIfNecessary() from centring on the whole board. Start values in
		// the level's data still take precedence over the marker.
		m_cameraLocationFoundInMapFile = true;
	} else if (Ref<Cell> cell = GetCell(x, y)) {
		// Adding the component moves the cell between the lists; its depth is set only after that.
		AddDeathComponentToCell(cell)->InitDeadLevel(tile->DeadLevelValue, cell->Object(), true);
	}
}

void Board::LoadCellFromMapData_Entities(Def<const TiledTile> tile, int x, int y) {
	if (tile->PrefabName().empty()) {
		Globals::ReportError("Level " + LevelID(m_ownerLevel) +
							 " has entity with null prefab. Tile GID: " + ToText(tile->ID));
		return;
	}
	Def<MatchObjectDefinition> definition = MatchObjectDefinition::Definitions[tile->PrefabName()];
	// Once the level has been completed, a win proxy takes the place of the object. The swap comes
	// before the footprint is built, since the proxy's own width and height must count.
	if (definition && m_ownerLevel && m_ownerLevel->Data && m_ownerLevel->Data->EverCompleted())
		if (Ref<engine::Template> proxy = definition->WinProxyPrefab())
			definition = MatchObjectDefinition::Definitions[proxy->Name()];
	MetaCell footprint = definition ? MetaCell(x, y, definition->WidthInTiles, definition->HeightInTiles) : MetaCell();
	// A tile whose object has no definition ends here as well, because its footprint was left
	// empty.
	if (!footprint) {
		Globals::ReportError("Error loading cell Entity (tile GID: " + ToText(tile->ID) +
							 ") from XML in level: " + LevelID(m_ownerLevel) + ", " + tile->PrefabName());
		return;
	}
	double start = engine::Clock::Stopwatch();
	// On a keyhole square the object is what the lock asks for, so it becomes part of the keyhole
	// and is not placed as a normal object. The key tile comes from the board's own map even when
	// the entity belongs to an added one.
	if (Def<const TiledTile> key = TileAt(m_mapData->Keyholes, x, y); key && !DEBUG::PrintObjectCreationTimes) {
		CloudDungeon::MakeCellKeyhole(footprint, key->FogGroup, definition);
		return;
	}
	if (Ref<DrawnObject> object = definition->CreateInMetaCell(footprint, true, true))
		object->MakeImmuneToDeathOnCreation = false;
	if (DEBUG::PrintObjectCreationTimes)
		Globals::LogCorvaMessage(ToText(1000 * (engine::Clock::Stopwatch() - start)) + " to create [" +
								 definition->EnglishName + "]");
}

// Walks the whole layer without asking about fog, so eggs that still lie hidden are listed too.
void Board::GatherEggDataFromMapEntitiesLayer() {
	for (const auto &column : m_mapData->Entities)
		for (Def<const TiledTile> tile : column) {
			if (!tile)
				continue;
			if (tile->PrefabName().empty()) {
				Globals::ReportError(
					tile->IsStartingCameraLocation
						? "Found Starting Camera location on Entities Layer instead of Dead Layer."
						: "In GatherEggDataFromMapEntitiesLayer() found Entity Tile with null prefab. ID: " +
							  ToText(tile->ID));
				continue;
			}
			Def<MatchObjectDefinition> definition = MatchObjectDefinition::Definitions[tile->PrefabName()];
			// The flag alone is not enough: an object is listed only if it also belongs to the
			// Eggs category.
			if (!definition || !definition->IsEgg)
				continue;
			if (definition->Categories.empty())
				Globals::ReportError(
					"Map has prefab ID in a tile which has a null categories list, but are marked as IsEgg "
					"in data so they are expected to have a category: " +
					tile->PrefabName());
			else if (definition->HasCategory(CategoryID::Eggs))
				CatalogLevelEgg(tile->PrefabName());
		}
}

void Board::CatalogLevelEgg(const std::string &prefabName) {
	// Ten tiles of one egg give one entry. The names keep the order in which they were first met.
	if (std::ranges::find(LevelEggPrefabNames, prefabName) == LevelEggPrefabNames.end())
		LevelEggPrefabNames.push_back(prefabName);
}

// ---- The save ----

void Board::LoadFromSave_DeathLayer() {
	// A save may hold objects without board data; the map's death layer then does the whole work.
	if (!SaveData_Level::CurrentLoadedData->m_boardData)
		return;
	for (const SaveData_Cell &data : SaveData_Level::CurrentLoadedData->m_boardData->m_cellsData) {
		if (Ref<Cell> cell = GetCell(data.m_xIndex, data.m_yIndex)) {
			// The saved state goes in first, because the original depth below is set on the death
			// that it may have brought.
			cell->InitFromLoadedData(data);
			// How deep the death was at first is the map's to say.
			if (auto tile = TileAt(m_mapData->Death, data.m_xIndex, data.m_yIndex); tile && cell->Dead())
				cell->DeathComponent()->SetOriginalDeadLevelValue(tile->DeadLevelValue);
		} else if (LevelID(m_ownerLevel) != Globals::k_homeLevelID) {
			// A record finds no cell when its square is off the grid, a hole or under fog. On the
			// home level this passes without a report.
			Globals::ReportError("Loaded cell data has index out of bounds for the current board. Did the board size "
								 "change? Or did fog get added after the board was saved? If so, this message can be "
								 "ignored. Index: [" +
								 ToText(data.m_xIndex) + ", " + ToText(data.m_yIndex) + "]");
		}
	}
	if (DEBUG::PrintSaveLoadMessages)
		Globals::LogCorvaMessage("Death Cell Data Loaded from: " + LevelID(m_ownerLevel));
}

void Board::LoadFromSave_EntitiesLayer() {
	// Orbs come last: on a full board one lies over something else, and must not take its square.
	std::vector<std::shared_ptr<SaveData_DrawnObject>> objects = SaveData_Level::CurrentLoadedData->m_drawnObjectsData;
	// Sorts a copy of the list, so the save keeps its order. Within both groups the saved order
	// holds: orb 1, egg, orb 2, tree becomes egg, tree, orb 1, orb 2.
	std::ranges::stable_partition(objects, [](const std::shared_ptr<SaveData_DrawnObject> &data) {
		// A name without a definition yields null here and goes with the first group, so the
		// record is still handed on.
		const auto *kind = MatchObjectDefinition::Definitions.TryGetValue(data->m_prefabName);
		return !kind || !(*kind)->HasCategory(CategoryID::LootOrbs);
	});
	for (const std::shared_ptr<SaveData_DrawnObject> &data : objects)
		Restore(*data, [&] { LoadFromSave_EntitiesLayer_SingleEntity(data); });
	// Owned creatures are kept apart from the level's save and are fetched by the level they are
	// in.
	for (const std::shared_ptr<SaveData_DrawnObject> &data :
		 OwnedMonsterManager::GetMonstersWithCurrentLevel(LevelID(m_ownerLevel)))
		Restore(*data, [&] {
			// A creature whose kind is unknown or cannot be created now is left out quietly. The
			// others are moved afterwards if they ended up out of bounds.
			if (data->Definition() && DrawnObject::CanCreateObjectPrefab(data->m_prefabName))
				if (Ref<DrawnObject> creature = DrawnObject::LoadFromSave_Entity(data, false))
					creature->MoveOffGridObjInBoundsIfNeeded();
		});
	if (DEBUG::PrintSaveLoadMessages)
		Globals::LogCorvaMessage("Entities Data Loaded from: " + LevelID(m_ownerLevel));
}

void Board::LoadFromSave_EntitiesLayer_SingleEntity(std::shared_ptr<SaveData_DrawnObject> data) {
	Def<MatchObjectDefinition> definition = data->Definition();
	// The position is corrected in the record itself, before the footprint is worked out from it.
	if (definition)
		data->m_position = Globals::WideLevelBoundsCheck(definition, data->m_position);
	// For an unknown kind the size in the record stands in, so the record can still be carried
	// along.
	int width = definition ? definition->WidthInTiles : data->m_widthInTiles;
	int height = definition ? definition->HeightInTiles : data->m_heightInTiles;
	// Neither the definition nor the record gave a usable size. This is noted, and the record
	// still goes to the general load at the end.
	if (width < 1 || height < 1) {
		Globals::RecordException("UnknownObjectInSave",
								 "We are trying to load an object without its size/data: " + data->m_prefabName);
	} else if (definition) {
		// The saved position is the middle of the object. The footprint may come out empty, and
		// then no keyhole is looked for.
		MetaCell footprint = GetMetaCell_CenteredOn(data->m_position.x, data->m_position.y, width, height, false);
		Ref<Cell> anchor = footprint ? footprint.Anchor() : nullptr;
		// The first record of its kind in a locked keyhole is the silhouette. A second one is the key itself.
		if (anchor && TileAt(m_mapData->Keyholes, anchor->m_xIndex, anchor->m_yIndex) && !anchor->IsUnlocked &&
			!anchor->KeyObjectSilhoutte && anchor->KeyObjectDefinition &&
			anchor->KeyObjectDefinition->PrefabName == definition->PrefabName) {
			// The cell already knows its fog group and wanted object from its own record.
			// Returning here keeps the silhouette from being created a second time as a normal
			// object.
			CloudDungeon::MakeCellKeyhole(footprint, anchor->KeyedFogGroupId, definition);
			return;
		}
	}
	DrawnObject::LoadFromSave_Entity(data, false);
}

std::shared_ptr<SaveData_Board> Board::GetSaveDataObject() const {
	auto data = std::make_shared<SaveData_Board>();
	// Holes write nothing. Land under fog has no cell and so no record either, which is why the
	// map supplies it later. The state of the fog is stored beside the cells.
	for (const Cells &column : m_cells)
		for (const Ref<Cell> &cell : column)
			if (cell)
				data->m_cellsData.push_back(cell->GetSaveDataObject());
	data->m_fogMapData = m_fogMap->GetSaveDataObject();
	return data;
}

// ---- The last steps ----

void Board::FinishBoardCreation() {
	// Links wait until all cells exist; set one by one during loading, they would miss neighbours
	// that come later.
	SetAllCellDirectionalLinks();
	InitOutterRingDeadCells();
	SetCameraPositionIfNecessary();
}

void Board::InitOutterRingDeadCells() {
	// The ring can be worked out only now, as it depends on which squares turned out to be holes.
	OutterRingCells = GetOutterCellRing();
	OutterRingDeadCells.clear();
	// Cells that died while loading did so before the ring was known, so the dead ones are
	// gathered here. A cell listed twice in the ring is listed twice among the dead as well.
	for (const Ref<Cell> &cell : OutterRingCells) {
		cell->IsOutterRingCell = true;
		if (cell->Dead())
			OutterRingDeadCells.push_back(cell);
	}
}

void Board::SetCameraPositionIfNecessary() {
	Ref<CameraManager> camera = CameraManager::Instance;
	// A board that comes from a save leaves the camera where it is.
	if (LoadedFromSave() || !camera)
		return;
	Def<LevelData> level = m_ownerLevel ? m_ownerLevel->Data : nullptr;
	if (level && level->HasStartCameraVars()) {
		engine::Vec3 start = *level->StartCameraVars;
		// The third start value is no depth but the zoom; the first two are the place to centre
		// on.
		float zoom = start.z;
		// On a 4 by 3 screen a positive override replaces the zoom outright. Otherwise the usual
		// zoom is scaled: 8 with a multiplier of 1.25 gives 10.
		if (GuiManager::Aspect4x3())
			zoom = level->StartZoom4x3Override > 0 ? level->StartZoom4x3Override
												   : zoom * LevelData::StartZoomMultiplierIf4x3;
		camera->CenterAt(start.x, start.y);
		camera->SetZoom(zoom);
	} else if (!m_cameraLocationFoundInMapFile) {
		// The last resort, when neither the level's data nor a marker on the map names a place.
		camera->CenterAt(CenterX(), CenterY());
	}
}

// ---- Fog that clears ----

void Board::LoadCellDuringGameplay_Unfogged(int x, int y) {
	// Ground must come first, since death and entities look up the cell that it creates. Fog is
	// not tested here, so the caller has to know that the square is clear.
	for (MapTileLayerID layer : {MapTileLayerID::Ground, MapTileLayerID::Death, MapTileLayerID::Entities})
		LoadCellFromMapData(x, y, layer);
	// The neighbours were linked while this square was still a hole, so their links are renewed
	// together with its own.
	SetCellDirectionalLinks_PlusNeighbors(x, y);
	ObjectAnim::PlayCellAppears(x, y);
}

// Names the other squares that the object at this place would cover. A 2 by 2 object at (4, 7)
// gives (4, 8), (5, 7) and (5, 8); one that covers a single square gives none.
std::vector<IntCoordinate2D> Board::Fog_PreLoadCellEntity_GetDependentCellCoords(int x, int y) const {
	Def<const TiledTile> tile = TileAt(m_mapData->Entities, x, y);
	Def<MatchObjectDefinition> definition = tile ? MatchObjectDefinition::Definitions[tile->PrefabName()] : nullptr;
	if (!definition || !definition->RequiresCellPlacement)
		return {};
	std::vector<IntCoordinate2D> others;
	for (int i = x; i < x + definition->WidthInTiles; i++)
		for (int j = y; j < y + definition->HeightInTiles; j++) {
			// One square off the grid voids the whole list, so the caller gets no partial
			// footprint.
			if (!InBounds(i, j, false)) {
				Globals::ReportError("It appears that a multitile object is extending beyond the board. Obj: " +
									 tile->PrefabName() + ", at (" + ToText(i) + ", " + ToText(j) + ")");
				return {};
			}
			if (i != x || j != y)
				others.push_back({i, j});
		}
	return others;
}

void Board::DEBUG_DumpKeyholeState() const {
	// Changes nothing; it records each locked keyhole that still has no silhouette, with the
	// object it asks for.
	for (const Ref<Cell> &cell : AllCells)
		if (cell->IsLockedKeyhole() && !cell->KeyObjectSilhoutte)
			Globals::RecordException("A locked keyhole was loaded with no object as silhouette.",
									 cell->ToString() + ", " +
										 (cell->KeyObjectDefinition ? cell->KeyObjectDefinition->PrefabName : ""));
}
