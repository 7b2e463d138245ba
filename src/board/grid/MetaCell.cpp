#include "board/grid/MetaCell.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <bit>
#include <cmath>

using engine::Ref;
using engine::ToText;

namespace {

// Visits the cells column by column, each from below, until the visitor answers true. A board that goes with its scene
// may be gone before what stood on it.
template <class F>
bool AnyCell(const MetaCell &footprint, F &&visitor) {
	if (!footprint || !Board::Exists())
		return false;
	Ref<Board> board = Board::Instance();
	for (int column = 0; column < footprint.m_widthInCells; column++)
		for (int row = 0; row < footprint.m_heightInCells; row++) {
			Ref<Cell> cell = board->GetCell(footprint.m_xCellIndexLowerLeft + column, footprint.m_yCellIndexLowerLeft + row);
			if (cell && visitor(*cell))
				return true;
		}
	return false;
}

unsigned HashOf(float f) {
	return std::bit_cast<unsigned>(f == 0 ? 0.0f : f);
}

bool LiesBetween(int value, int low, int high) {
	return low < value && value < high;
}

} // namespace

MetaCell::MetaCell(int boardX, int boardY, int metaCellWidth, int metaCellHeight) {
	AlignToCells(boardX, boardY, metaCellWidth, metaCellHeight);
}

MetaCell::MetaCell(Ref<Cell> targetCell) : MetaCell(targetCell->m_xIndex, targetCell->m_yIndex, 1, 1) {}

void MetaCell::AlignToCells(int boardX, int boardY, int metaCellWidth, int metaCellHeight) {
	if (metaCellWidth < 1 || metaCellHeight < 1) {
		GuiManager::ErrorMessage("Trying to make MetaCell with less than a dimension of 1! Size requested: (" +
								 ToText(metaCellWidth) + ", " + ToText(metaCellHeight) + ")");
		return;
	}
	if (Board::Instance()->WouldMetaCellBeOutOfBounds_OrOverNullCell(
			boardX, boardY, metaCellWidth, metaCellHeight, OOBErrorTypeID::ShowIfAnyOOB))
		return;
	m_widthInCells = metaCellWidth;
	m_heightInCells = metaCellHeight;
	m_xCellIndexLowerLeft = boardX;
	m_yCellIndexLowerLeft = boardY;
	Center = Board::MapGridToWorld(float(boardX) + float(metaCellWidth) * 0.5f, float(boardY) + float(metaCellHeight) * 0.5f);
}

unsigned MetaCell::GetHashCode() const {
	unsigned center = HashOf(Center.x) ^ HashOf(Center.y) << 2;
	return (center ^ 16777619u) * (unsigned(m_widthInCells) ^ 16777619u) * (unsigned(m_heightInCells) ^ 16777619u) *
		   2166136261u;
}

std::string MetaCell::ToString() const {
	std::string place = "[" + ToText(m_xCellIndexLowerLeft) + ", " + ToText(m_yCellIndexLowerLeft) + "]";
	if (m_widthInCells == 1 && m_heightInCells == 1)
		return "-=MetaCell=- Size 1, Cell Index: " + place;
	return "-=MetaCell=- Size(" + ToText(m_widthInCells) + ", " + ToText(m_heightInCells) + ") Lower Left Cell Index: " + place;
}

Ref<Cell> MetaCell::CellAt(int column, int row) const {
	return Board::Instance()->GetCell(m_xCellIndexLowerLeft + column, m_yCellIndexLowerLeft + row);
}

std::vector<Ref<Cell>> MetaCell::Cells() const {
	std::vector<Ref<Cell>> cells;
	cells.reserve(size_t(std::max(Area(), 0)));
	AnyCell(*this, [&](Cell &cell) {
		cells.push_back(&cell);
		return false;
	});
	return cells;
}

// ---- What stands there ----

bool MetaCell::Occupied() const {
	return AnyCell(*this, [](const Cell &cell) { return cell.Occupied(); });
}

bool MetaCell::HasAnyDeadCells() const {
	return AnyCell(*this, [](const Cell &cell) { return cell.Dead(); });
}

bool MetaCell::VerifySizesMatch(Ref<DrawnObject> obj, bool showErrorOnMismatch) const {
	const MatchObjectDefinition &kind = *obj->Definition;
	if (kind.WidthInTiles == m_widthInCells && kind.HeightInTiles == m_heightInCells)
		return true;
	if (showErrorOnMismatch)
		GuiManager::ErrorMessage("Size mismatch in MetaCell. Object size: [" + ToText(kind.WidthInTiles) + ", " +
								 ToText(kind.HeightInTiles) + "] and MetaCell Size: [" + ToText(m_widthInCells) + ", " +
								 ToText(m_heightInCells) + "]");
	return false;
}

bool MetaCell::CanBeOccupiedBy(Ref<DrawnObject> potentialOccupant) const {
	return VerifySizesMatch(potentialOccupant, true) &&
		   !AnyCell(*this, [&](const Cell &cell) { return !cell.CanBeOccupiedBy(potentialOccupant); });
}

bool MetaCell::CanBeOverlapOccupiedBy(Ref<DrawnObject> potentialOverlapOccupant) const {
	return VerifySizesMatch(potentialOverlapOccupant, true) &&
		   !AnyCell(*this, [&](const Cell &cell) { return !cell.CanBeOverlapOccupiedBy(potentialOverlapOccupant); });
}

bool MetaCell::OccupantsCanBePushedOutAndOccupiedBy(Ref<DrawnObject> pusher) const {
	return VerifySizesMatch(pusher, true) &&
		   !AnyCell(*this, [&](const Cell &cell) { return !cell.OccupantsCanBePushedOutAndOccupiedBy(pusher); });
}

bool MetaCell::IsFullyOccupiedBy(Ref<DrawnObject> obj, bool requireSizeParity) const {
	return (!requireSizeParity || VerifySizesMatch(obj, true)) &&
		   !AnyCell(*this, [&](const Cell &cell) { return cell.m_occupant != obj; });
}

void MetaCell::SetOccupant(Ref<DrawnObject> newOccupant) const {
	if (VerifySizesMatch(newOccupant, true))
		for (Ref<Cell> cell : Cells())
			cell->SetOccupant(newOccupant);
}

void MetaCell::SetOverlapOccupant(Ref<DrawnObject> newOverlapOccupant) const {
	if (VerifySizesMatch(newOverlapOccupant, true))
		for (Ref<Cell> cell : Cells())
			cell->SetOverlapOccupant(newOverlapOccupant);
}

void MetaCell::Vacate(Ref<DrawnObject> obj) const {
	VerifySizesMatch(obj, true);
	for (Ref<Cell> cell : Cells()) {
		if (cell->m_occupant == obj)
			cell->ClearOccupant();
		else if (cell->m_overlapOccupant == obj)
			cell->ClearOverlapOccupant();
		else
			GuiManager::ErrorMessage(obj->Name() + " is trying to vacate a MetaCell, but it's not there. Instead found a cell "
												   "inside that contains: Occupant: " +
									 (cell->Occupied() ? cell->m_occupant->Name() : "") + " and Overlap Occupant: " +
									 (cell->OverlapOccupied() ? cell->m_overlapOccupant->Name() : ""));
	}
}

std::vector<Ref<DrawnObject>> MetaCell::GetOccupants() const {
	std::vector<Ref<DrawnObject>> occupants;
	AnyCell(*this, [&](const Cell &cell) {
		if (cell.Occupied() && std::ranges::find(occupants, cell.m_occupant) == occupants.end())
			occupants.push_back(cell.m_occupant);
		return false;
	});
	return occupants;
}

bool MetaCell::IsOverlapObject(Ref<DrawnObject> obj) const {
	return Anchor()->m_overlapOccupant == obj;
}

bool MetaCell::MeetsRequirements(
	bool allowedToHaveOccupiedCells, bool allowedToHaveDeadCells, bool allowStickyCells) const {
	if (allowedToHaveOccupiedCells && allowedToHaveDeadCells && allowStickyCells)
		return true;
	return !AnyCell(*this, [&](const Cell &cell) {
		return (!allowedToHaveOccupiedCells && cell.Occupied()) || (!allowedToHaveDeadCells && cell.Dead()) ||
			   (!allowStickyCells && cell.IsSticky) || cell.IsLockedKeyhole();
	});
}

void MetaCell::HighlightRed_AnyObstructingCells(Ref<DrawnObject> potentialOccupant) const {
	for (Ref<Cell> cell : Cells())
		if (!cell->CanBeOccupiedBy(potentialOccupant))
			cell->HighlightRed();
}

void MetaCell::UnhighlightAnyRedCells() const {
	for (Ref<Cell> cell : Cells())
		if (cell->HighlightedRed())
			cell->Unhighlight();
}

int MetaCell::GetAverageDeathLevel() const {
	int sum = 0;
	AnyCell(*this, [&](const Cell &cell) {
		if (cell.Dead())
			sum += cell.DeathComponent()->m_deadLevel->Level_;
		return false;
	});
	// A little death under a large thing is still death.
	return sum > 0 ? std::max(sum / Area(), 1) : 0;
}

// ---- Places ----

float MetaCell::GetCellSeparationInCellRings(const MetaCell &otherCell) const {
	engine::Vec2 apart = Board::MapWorldToGrid(Center) - Board::MapWorldToGrid(otherCell.Center);
	return std::max(std::abs(apart.x), std::abs(apart.y));
}

bool MetaCell::IsCloserToInCellRingCount(const MetaCell &otherCell, const MetaCell &compareTo) const {
	return GetCellSeparationInCellRings(compareTo) + k_separationToleranceToConsiderSameDistanceApart <
		   otherCell.GetCellSeparationInCellRings(compareTo);
}

// Whether an edge column or row of this one lies within the other's span. What encloses the other on both sides doesn't
// count.
bool MetaCell::SharesXorYOverlap(const MetaCell &compareTo) const {
	int left = m_xCellIndexLowerLeft;
	int right = CellIndex_Right();
	int bottom = m_yCellIndexLowerLeft;
	int top = bottom + m_heightInCells - 1;
	int otherLeft = compareTo.m_xCellIndexLowerLeft;
	int otherRight = compareTo.CellIndex_Right();
	int otherBottom = compareTo.m_yCellIndexLowerLeft;
	int otherTop = otherBottom + compareTo.m_heightInCells - 1;
	return left == otherLeft || right == otherRight || bottom == otherBottom || top == otherTop ||
		   LiesBetween(left, otherLeft, otherRight) || LiesBetween(right, otherLeft, otherRight) ||
		   LiesBetween(bottom, otherBottom, otherTop) || LiesBetween(top, otherBottom, otherTop);
}

bool MetaCell::OverlapsLeftwardOn(const MetaCell &otherMetaCell) const {
	if (!otherMetaCell)
		return true;
	if (m_xCellIndexLowerLeft == otherMetaCell.m_xCellIndexLowerLeft && m_widthInCells == otherMetaCell.m_widthInCells)
		return true;
	return CellIndex_Right() < otherMetaCell.CellIndex_Right();
}

// ---- Merge partners ----

namespace {

// The cells that touch the footprint from outside, in the order in which partners are found. What is found may change
// the board, so no reference into it is kept.
template <class F>
void VisitOuterNeighbors(const MetaCell &footprint, F &&visit) {
	int lastColumn = footprint.m_widthInCells - 1;
	int lastRow = footprint.m_heightInCells - 1;
	for (int column = 0; column <= lastColumn; column++)
		for (int row = 0; row <= lastRow; row++) {
			Ref<Cell> cell = footprint.CellAt(column, row);
			if (column == 0 && cell->m_left)
				visit(*cell->m_left);
			if (column == lastColumn && cell->m_right)
				visit(*cell->m_right);
			if (row == 0 && cell->m_down)
				visit(*cell->m_down);
			if (row == lastRow && cell->m_up)
				visit(*cell->m_up);
		}
}

} // namespace

void MetaCell::FindAvailableMatchesFor_Recursive(engine::Def<MatchObjectDefinition> definition,
	std::vector<Ref<DrawnObject>> &matchPartners, Ref<DrawnObject> requesterToIgnore) const {
	VisitOuterNeighbors(
		*this, [&](Cell &cell) { cell.RecursiveFindMatches(definition, matchPartners, requesterToIgnore); });
}

void MetaCell::FindAvailableMatchesFor_Recursive_NoReservation(engine::Def<MatchObjectDefinition> definition,
	std::vector<Ref<DrawnObject>> &matchPartners, Ref<DrawnObject> requester,
	std::unordered_set<Ref<Cell>> &cellsChecked) const {
	VisitOuterNeighbors(*this,
		[&](Cell &cell) { cell.RecursiveFindMatches_NoReservation(definition, matchPartners, requester, cellsChecked); });
}
