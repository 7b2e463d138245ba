#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <string>
#include <unordered_set>
#include <vector>

class Cell;
class DrawnObject;
class MatchObjectDefinition;

// A footprint: the rectangle of cells that an object covers or is headed for. It is a small value; its cells are asked
// of the board. A default one is none and tests false, and so does one that would not lie on the board.
class MetaCell {
public:
	static constexpr float k_separationToleranceToConsiderSameDistanceApart = 0.001f;

	MetaCell() = default;
	MetaCell(int boardX, int boardY, int metaCellWidth, int metaCellHeight);
	explicit MetaCell(engine::Ref<Cell> targetCell);
	void AlignToCells(int boardX, int boardY, int metaCellWidth, int metaCellHeight);

	bool HasCell() const { return m_widthInCells > 0; }
	explicit operator bool() const { return HasCell(); }
	// Two footprints are equal when they cover the same rectangle.
	bool operator==(const MetaCell &other) const {
		return m_widthInCells == other.m_widthInCells && m_heightInCells == other.m_heightInCells &&
			   m_xCellIndexLowerLeft == other.m_xCellIndexLowerLeft &&
			   m_yCellIndexLowerLeft == other.m_yCellIndexLowerLeft;
	}
	unsigned GetHashCode() const;
	std::string ToString() const;

	// Column and row are counted from the lower left cell.
	engine::Ref<Cell> CellAt(int column, int row) const;
	// All its cells, column by column, each from below.
	std::vector<engine::Ref<Cell>> Cells() const;
	engine::Ref<Cell> Anchor() const { return CellAt(0, 0); }
	engine::Ref<Cell> OppositeAnchor() const { return CellAt(m_widthInCells - 1, m_heightInCells - 1); }
	int Area() const { return m_widthInCells * m_heightInCells; }
	float X() const { return Center.x; }
	float Y() const { return Center.y; }
	int CellIndex_Right() const { return m_xCellIndexLowerLeft + m_widthInCells - 1; }

	bool Occupied() const;
	bool Dead() const { return HasAnyDeadCells(); }
	bool HasAnyDeadCells() const;
	bool Alive() const { return !HasAnyDeadCells(); }

	// Objects
	bool VerifySizesMatch(engine::Ref<DrawnObject> obj, bool showErrorOnMismatch) const;
	bool CanBeOccupiedBy(engine::Ref<DrawnObject> potentialOccupant) const;
	bool CanBeOverlapOccupiedBy(engine::Ref<DrawnObject> potentialOverlapOccupant) const;
	bool OccupantsCanBePushedOutAndOccupiedBy(engine::Ref<DrawnObject> pusher) const;
	bool IsFullyOccupiedBy(engine::Ref<DrawnObject> obj, bool requireSizeParity) const;
	void SetOccupant(engine::Ref<DrawnObject> newOccupant) const;
	void SetOverlapOccupant(engine::Ref<DrawnObject> newOverlapOccupant) const;
	void Vacate(engine::Ref<DrawnObject> obj) const;
	// The objects that stand on it, each once.
	std::vector<engine::Ref<DrawnObject>> GetOccupants() const;
	bool IsOverlapObject(engine::Ref<DrawnObject> obj) const;
	bool MeetsRequirements(bool allowedToHaveOccupiedCells, bool allowedToHaveDeadCells, bool allowStickyCells) const;
	void HighlightRed_AnyObstructingCells(engine::Ref<DrawnObject> potentialOccupant) const;
	void UnhighlightAnyRedCells() const;
	int GetAverageDeathLevel() const;

	// Places
	float GetCellSeparationInCellRings(const MetaCell &otherCell) const;
	bool IsCloserToInCellRingCount(const MetaCell &otherCell, const MetaCell &compareTo) const;
	bool SharesXorYOverlap(const MetaCell &compareTo) const;
	bool OverlapsLeftwardOn(const MetaCell &otherMetaCell) const;

	// Claims like objects that touch the footprint, and those that touch them.
	void FindAvailableMatchesFor_Recursive(engine::Def<MatchObjectDefinition> definition,
										   std::vector<engine::Ref<DrawnObject>> &matchPartners,
										   engine::Ref<DrawnObject> requesterToIgnore) const;
	// Finds the same objects as the search above, but claims none of them.
	void FindAvailableMatchesFor_Recursive_NoReservation(engine::Def<MatchObjectDefinition> definition,
														 std::vector<engine::Ref<DrawnObject>> &matchPartners,
														 engine::Ref<DrawnObject> requester,
														 std::unordered_set<engine::Ref<Cell>> &cellsChecked) const;

	int m_widthInCells = -1;
	int m_heightInCells = -1;
	int m_xCellIndexLowerLeft = -1;
	int m_yCellIndexLowerLeft = -1;
	// The middle of the footprint in the world.
	engine::Vec2 Center;
};
