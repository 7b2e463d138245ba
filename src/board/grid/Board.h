#pragma once

#include "board/grid/BoardSearchIDs.h"
#include "board/grid/MetaCell.h"
#include "engine/core/Vector.h"
#include "foundation/Singleton.h"
#include "foundation/values/SmallValues.h"
#include "level/maps/MapTileLayerID.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Component_FilledWithDeath;
class FogMap;
class Level;
class MapData;
class TiledTile;
struct SaveData_Board;
struct SaveData_DrawnObject;

// The land of the level that is being played: its cells on a skewed grid, lists of them by what they are like, and the
// answers to where something is, what lies there and where there is room.
//
// A cell (x, y) covers the grid from (x, y) to (x + 1, y + 1), counted from the lower left. Where the map has no
// ground, and under fog, there is a hole.
class Board : public Singleton<Board> {
public:
	using Cells = std::vector<engine::Ref<Cell>>;
	using DrawnObjects = std::vector<engine::Ref<DrawnObject>>;

	// From the grid to the world: x = A gx + B gy, y = C gx + D gy.
	static constexpr float _A_Iso = 1.202107f;
	static constexpr float _B_Iso = -0.49975f;
	static constexpr float _C_Iso = 0.261094f;
	static constexpr float _D_Iso = 0.60745f;
	static inline float A = _A_Iso;
	static inline float B = _B_Iso;
	static inline float C = _C_Iso;
	static inline float D = _D_Iso;
	static inline float AD_minus_BC = _A_Iso * _D_Iso - _B_Iso * _C_Iso;
	// The count of living squares at which the level begins to show that it is dying.
	static inline int k_tilesLeftAtWhichToAddLevelDyingVFX = -1;
	static constexpr float k_zForLevelParticles = -5;
	static constexpr int k_NO_TILE = 0;

	static void SetUpGridCoordinateSystem();
	static engine::Vec2 MapGridToWorld(engine::Vec2 grid) { return {A * grid.x + B * grid.y, C * grid.x + D * grid.y}; }
	static engine::Vec2 MapGridToWorld(float gx, float gy) { return MapGridToWorld({gx, gy}); }
	static engine::Vec2 MapWorldToGrid(engine::Vec2 world) {
		return {(D * world.x - B * world.y) / AD_minus_BC, (A * world.y - C * world.x) / AD_minus_BC};
	}

	// ---- Cells ----

	// The cell at a place. There is none outside of the grid and in a hole.
	engine::Ref<Cell> GetCell(int x, int y, bool errorOnOutofBounds = false, bool errorOnInternalNull = false) const;
	engine::Ref<Cell> GetCell(float worldX, float worldY, bool errorOnOutofBounds = false,
							  bool errorOnInternalNull = false) const;
	engine::Ref<Cell> GetCellNear(float worldX, float worldY) const;
	bool InBounds(int x, int y, bool alsoCheckForNullInternalCells) const;
	bool InBounds(float xCellSpace, float yCellSpace, bool alsoCheckForNullInternalCells) const;
	bool InBounds_WorldSpace(engine::Vec2 world, bool alsoCheckForNullInternalCells) const;
	bool InBounds_WorldSpace(float x, float y, bool alsoCheckForNullInternalCells) const {
		return InBounds_WorldSpace({x, y}, alsoCheckForNullInternalCells);
	}
	bool InWideBounds_WorldSpace(engine::Vec3 pos) const;
	bool OverNullCell(int x, int y) const;
	int MaxCellCountToEdgeOfBoardFrom(engine::Ref<Cell> start) const;
	engine::Ref<Cell> GetFirstCellInLine(int x, int y, int xDelta, int yDelta) const;
	Cells GetCellRing(engine::Ref<Cell> center, int radius) const;
	Cells GetOutterCellRing() const;
	static void RemoveOccupiedCells(Cells &list);
	static void RemoveDeadCells(Cells &list);
	void SetCellDirectionalLinks(int x, int y);
	void SetCellDirectionalLinks_PlusNeighbors(int x, int y);
	void SetAllCellDirectionalLinks();

	engine::Ref<Cell> GetEmptyCellNear(engine::Vec2 near, int radius, CellProximitySearchTypeID proximity,
									   bool allowDeadCells) const;
	engine::Vec2 GetEmptyWorldPointNear(engine::Vec2 near, int radius, CellProximitySearchTypeID proximity,
										bool allowDeadCells) const;
	engine::Ref<Cell> GetRandomEmptyCell() const;
	engine::Ref<Cell> GetRandomEmptyLivingCell() const;
	engine::Ref<Cell> GetRandomLivingCell(bool preferEmpty) const;
	engine::Vec2 GetRandomPointOnInternalGridJoint() const;
	// Dead cells around a place, the nearest first.
	Cells GetDeadCellsClosestTo(engine::Vec2 start, int numToFind, DeadCellSearchID search) const;

	// ---- Footprints ----

	bool WouldMetaCellBeOutOfBounds_OrOverNullCell(int x, int y, int w, int h, OOBErrorTypeID errors) const;
	bool WouldMetaCellBeOverNullCell(int x, int y, int w, int h, bool errorIfNull) const;
	// A footprint of that size, or none when it would not lie on the board.
	MetaCell GetMetaCell(int x, int y, int w, int h, OOBErrorTypeID errors) const;
	MetaCell GetMetaCell_WithLowerLeftIndex(int x, int y, int w, int h, OOBErrorTypeID errors) const;
	static int GetLowerLeftMetaCellCornerIndex(float centre, int size);
	MetaCell GetMetaCell_CenteredOn(float worldX, float worldY, int w, int h, bool errorIfOverNullCell) const;
	MetaCell GetMetaCell_CenteredOn(float worldX, float worldY, engine::Ref<DrawnObject> forObject,
									bool errorIfOverNullCell) const;
	MetaCell GetClosestMetaCellToScreenCenter() const;
	// The search in rings around a rectangle; a radius of -1 is without limit.
	MetaCell GetMetaCellNear(engine::Vec2 anchorWorld, int innerW, int innerH, bool allowOverlapOfCenter, int maxRadius,
							 int w, int h, CellProximitySearchTypeID proximity, CellAdjacencySearchTypeID adjacency,
							 bool allowDeadCells, bool allowOccupiedCells, bool allowStickyCells) const;
	MetaCell GetEmptyMetaCellNear(const MetaCell &around, bool allowOverlapOfCenter, int radius, int w, int h,
								  CellProximitySearchTypeID proximity, CellAdjacencySearchTypeID adjacency,
								  bool allowDeadCells, bool allowStickyCells) const;
	MetaCell GetEmptyMetaCellNear(engine::Vec2 anchorWorld, int innerW, int innerH, bool allowOverlapOfCenter,
								  int maxRadius, int w, int h, CellProximitySearchTypeID proximity,
								  CellAdjacencySearchTypeID adjacency, bool allowDeadCells,
								  bool allowStickyCells) const;
	std::vector<MetaCell> GetMetaCellRing(engine::Ref<Cell> lowerLeftAnchor, int anchorW, int anchorH,
										  bool allowOverlapOfCenter, int radius, int w, int h, bool allowOccupied,
										  bool allowDead, bool allowSticky) const;
	std::vector<MetaCell> GetMetaCellRing(const MetaCell &around, bool allowOverlapOfCenter, int radius, int w, int h,
										  bool allowOccupied, bool allowDead, bool allowSticky) const;
	static std::vector<MetaCell> GetListWithRemovedNonAdjacentCells(const std::vector<MetaCell> &list,
																	const MetaCell &compareTo);
	std::vector<MetaCell> GetMetaCellsWithOccupantOfType(engine::Def<MatchObjectDefinition> definition,
														 bool allowDeadCells) const;
	std::vector<MetaCell> GetMetaCellsWithOccupantOfSameChainAs(std::string_view chain, int chainIndexToBiasToward,
																bool allowDeadCells) const;

	// ---- Rules and state ----

	bool BoardTooFullFor(engine::Def<MatchObjectDefinition> definition) const;
	bool BoardTooFullFor(std::string_view prefabName) const;
	bool BoardTooFullForBeingToMakeNewObjects() const;
	bool BoardTooFullForBeingToHarvest() const;
	void UpdateOffGridMatchLocations(const DrawnObjects &objectsOfType);

	bool HasDeadCells() const { return !DeadCells.empty(); }
	void SetLandHealthStats(int &unhealed, int &healed, int &fogged) const;
	int GetHealedCellCount() const;
	int GetInitialHealedCellCount() const { return _initialHealedCellCount; }
	bool IsAllLandHealed_ExcludingFoggedPremium() const;
	engine::Ref<Component_FilledWithDeath> AddDeathComponentToCell(engine::Ref<Cell> cell);
	void LogTotalDeadTilePoints() const;
	void TryAddLevelDyingVFX();
	void TryRemoveLevelDyingVFX();
	std::string LevelDyingParticleKey() const;

	bool LoadedFromSave() const;
	float CenterX() const { return m_bounds.Center().x; }
	float CenterY() const { return m_bounds.Center().y; }
	engine::Vec3 CentralParticleLocator() const { return {CenterX(), CenterY(), k_zForLevelParticles}; }
	bool PlayObjectAppearAnimsOnLoad() const { return m_totalCellCount < 151; }
	// The object below which the board's own meters, bubbles and texts hang.
	static engine::Ref<engine::SceneObject> InWorldUIRoot();

	// ---- Loading ----

	void LoadNewBoard(engine::Ref<Level> levelOwner, std::shared_ptr<MapData> mapData);
	// Loads one square whose fog has cleared.
	void LoadCellDuringGameplay_Unfogged(int x, int y);
	std::vector<IntCoordinate2D> Fog_PreLoadCellEntity_GetDependentCellCoords(int x, int y) const;
	void AdditivelyAddBoardLayerFromData(MapTileLayerID layer, const MapData &mapData);
	std::shared_ptr<SaveData_Board> GetSaveDataObject() const;

	void LoadBoardLayerFromData(MapTileLayerID layer, bool skipCellsAlreadyLoadedFromSave);
	void LoadCellFromMapData(int x, int y, MapTileLayerID layer);
	void LoadCellFromMapData(engine::Def<const TiledTile> tile, int x, int y, MapTileLayerID layer);
	void LoadCellFromMapData_Ground(engine::Def<const TiledTile> tile, int x, int y);
	void LoadCellFromMapData_Death(engine::Def<const TiledTile> tile, int x, int y);
	void LoadCellFromMapData_Entities(engine::Def<const TiledTile> tile, int x, int y);
	engine::Ref<Cell> CreateCell(engine::Def<const TiledTile> tile, int x, int y);
	bool Fog_ShouldLoadCell(int x, int y) const;
	void SurveySavedCells();
	void InitCellArray();
	void LockInBounds();
	void LoadFromSave_DeathLayer();
	void LoadFromSave_EntitiesLayer();
	void LoadFromSave_EntitiesLayer_SingleEntity(std::shared_ptr<SaveData_DrawnObject> data);
	void GatherEggDataFromMapEntitiesLayer();
	void CatalogLevelEgg(const std::string &prefabName);
	void FinishBoardCreation();
	void InitOutterRingDeadCells();
	void SetCameraPositionIfNecessary();
	void DEBUG_DumpKeyholeState() const;

	static void Describe(engine::Description<Board> &d);

	// ======== Data ========

	std::vector<std::string> LevelEggPrefabNames;
	int m_widthInCells = 0;
	int m_heightInCells = 0;
	// How many squares have ground.
	int m_totalCellCount = 0;
	engine::Bounds m_bounds;
	engine::Bounds m_boundsWideForOffGridObjects;
	engine::Ref<Level> m_ownerLevel;
	// The cells by column, then by row. A hole has none.
	std::vector<Cells> m_cells;
	std::shared_ptr<FogMap> m_fogMap;
	std::shared_ptr<MapData> m_mapData;

	Cells AllCells;
	Cells LivingCells;
	Cells EmptyCells;
	Cells EmptyLivingCells;
	Cells DeadCells;
	Cells OutterRingCells;
	Cells OutterRingDeadCells;

	bool m_cameraLocationFoundInMapFile = false;
	std::vector<std::vector<bool>> CellsThatHadSaveDataWithLastLoad;
	int _initialHealedCellCount = 0;
	static inline engine::Ref<engine::SceneObject> m_InWorldUIRoot;
};
