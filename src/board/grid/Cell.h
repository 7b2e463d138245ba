#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/ids/FogGroupID.h"
#include "foundation/values/Timer.h"

#include <array>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

namespace engine {
class Renderer;
class Template;
} // namespace engine

class Board;
class Component_FilledWithDeath;
class Component_FogArea;
class Component_KeyObject;
class Component_ProgressMeter;
class DrawnObject;
class MatchObjectDefinition;
struct SaveData_Cell;

// One square of the board: land that lives or is dead, with what stands on it. Its scene object comes from the template
// that the map names, and wears a wall and tufts where neighbours are missing.
class Cell : public engine::Component {
public:
	using DrawnObjects = std::vector<engine::Ref<DrawnObject>>;

	static inline float k_pointMultiplierForHealingDeadTileByPullingObjectFromIt = 0;
	static constexpr float k_deadingMeterTimout = 3;

	void Initialize(engine::Ref<Board> board, int x, int y);
	void InitWallsAndTufts();

	engine::Ref<engine::Renderer> Renderer() const;
	int XIndex() const { return m_xIndex; }
	int YIndex() const { return m_yIndex; }
	// The centre of the square in the world.
	float X() const;
	float Y() const;
	engine::Vec2 Center() const;
	std::string UniqueCellID() const;
	std::string ToString() const;
	bool ContainsPoint(engine::Vec3 point) const;

	// What stands on it, and what has come over that to merge with it.
	bool Occupied() const { return bool(m_occupant); }
	engine::Ref<DrawnObject> Occupant() const { return m_occupant; }
	bool OverlapOccupied() const { return bool(m_overlapOccupant); }
	engine::Ref<DrawnObject> OverlapOccupant() const { return m_overlapOccupant; }
	bool EmptyAndAlive() const { return !Occupied() && !Dead(); }
	bool IsLockedKeyhole() const { return IsKeyhole && !IsUnlocked; }
	bool CanBeOccupiedBy(engine::Ref<DrawnObject> obj) const;
	bool CanBeOverlapOccupiedBy(engine::Ref<DrawnObject> obj) const;
	bool OccupantsCanBePushedOutAndOccupiedBy(engine::Ref<DrawnObject> pusher) const;
	bool SetOccupant(engine::Ref<DrawnObject> obj);
	bool SetOverlapOccupant(engine::Ref<DrawnObject> obj);
	void ClearOccupant();
	void ClearOverlapOccupant();
	bool HighlightedRed() const;
	void HighlightRed();
	void Unhighlight();

	FogGroupID FogGroup() const;
	bool Fogged() const { return FogGroup() != FogGroupID::NONE; }
	engine::Ref<Component_FogArea> FogArea() const;
	void TryRemovePendingKeyholeParticles();

	// Dead land
	engine::Ref<Component_FilledWithDeath> DeathComponent() const;
	bool Dead() const;
	void MakeDead(int deadLevel);
	void AddDeadeningProgress(float percentTowardDead, int maxPossibleDeadLevel);
	void CellReturnedToLife();
	void TryInstantHeal();
	bool TryInfiniteHeal();
	bool TryInfiniteHealNeighbors();
	bool HasAnyLivingNeighbors() const;
	bool HasAnyEmptyAdjacentLivingCells() const;

	// The search for merge partners. The last one looks without claiming anything.
	void RecursiveFindMatches(engine::Def<MatchObjectDefinition> definition, DrawnObjects &matchPartners,
							  engine::Ref<DrawnObject> requesterToIgnore);
	void FindAvailableMatchesFor_OffGrid(engine::Ref<DrawnObject> master, DrawnObjects &matchPartners,
										 engine::Ref<DrawnObject> requesterToIgnore);
	bool CheckForOffGridMatchPartners(engine::Ref<DrawnObject> master, DrawnObjects &matchPartners,
									  engine::Ref<DrawnObject> requesterToIgnore);
	void RecursiveFindMatches_OffGrid(engine::Ref<DrawnObject> master, DrawnObjects &matchPartners,
									  engine::Ref<DrawnObject> requesterToIgnore);
	void RecursiveFindMatches_NoReservation(engine::Def<MatchObjectDefinition> definition, DrawnObjects &matchPartners,
											engine::Ref<DrawnObject> requester,
											std::unordered_set<engine::Ref<Cell>> &cellsChecked);
	void ClearOffGridMatchObjects() { m_offGridMatchObjects.clear(); }
	void AddOffGridMatchObject(engine::Ref<DrawnObject> obj) { m_offGridMatchObjects.push_back(obj); }
	DrawnObjects GetOffGridObjectsAboveMe() const;

	SaveData_Cell GetSaveDataObject() const;
	void InitFromLoadedData(const SaveData_Cell &data);

	static void Describe(engine::Description<Cell> &d);

	// Set by the template. Of the tufts the upper comes first, then right, down and left.
	engine::Ref<engine::SceneObject> VerticalFaceLocator;
	engine::Ref<engine::Template> VerticalFacePrefabOverride;
	std::vector<engine::Ref<engine::SceneObject>> TuftLocators;
	std::vector<engine::Ref<engine::Template>> TuftPrefabs;
	// Whether an object that stands on the square can't be dragged away.
	bool IsSticky = false;

	engine::Ref<Board> m_board;
	int m_xIndex = 0;
	int m_yIndex = 0;
	// The neighbours. There is none in a hole, under fog and past the edge.
	engine::Ref<Cell> m_left;
	engine::Ref<Cell> m_right;
	engine::Ref<Cell> m_up;
	engine::Ref<Cell> m_down;
	engine::Ref<DrawnObject> m_occupant;
	engine::Ref<DrawnObject> m_overlapOccupant;
	DrawnObjects m_offGridMatchObjects;
	bool IsOutterRingCell = false;
	engine::Ref<Component_FilledWithDeath> m_deathComponent;

	// How far enemies have come with killing the land. At 1 it dies.
	float m_deadeningProgressPercent = 0;
	std::optional<Timer> m_deadeningMeterTimeOutTimer;
	engine::Ref<Component_ProgressMeter> m_deadeningMeter;

	// A keyhole's data lies in the lower left of its cells.
	bool IsKeyhole = false;
	bool IsUnlocked = false;
	FogGroupID KeyedFogGroupId = FogGroupID::NONE;
	engine::Def<MatchObjectDefinition> KeyObjectDefinition;
	engine::Ref<Component_KeyObject> KeyObjectSilhoutte;
	engine::Ref<engine::SceneObject> m_pendingPlacementParticles;

	mutable engine::Ref<engine::Renderer> m_renderer;
	engine::Ref<engine::SceneObject> m_redHighlight;
	engine::Ref<engine::SceneObject> m_wall;
	std::array<engine::Ref<engine::SceneObject>, 4> m_tufts;

private:
	void Start() override;
	void Update() override;
	// Give the square a wall and tufts where neighbours are missing. Both tell whether anything has changed.
	bool InitWalls();
	bool InitTufts();
	void SetOccupant_TryKeyholeEffects(engine::Ref<DrawnObject> obj);
	void AllLandHealed();
	void TryShowDeadeningMeter();
	void TryDestroyDeadeningMeter();
	void SetDeadeningMeter(engine::Ref<Component_ProgressMeter> meter);
};
