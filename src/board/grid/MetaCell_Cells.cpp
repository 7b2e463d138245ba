// The cells of a footprint, and what stands in them.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "level/land/Component_FilledWithDeath.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::ToText;

namespace {

// Visits the cells column by column, each from below, until the visitor answers true. A board that goes with its scene
// may be gone before what stood on it.
template <class F>
bool AnyCell(const MetaCell &footprint, F &&visitor) {
	// With no footprint or no board, nothing is visited and the answer is false. Callers that
	// negate it, such as MeetsRequirements, then answer true.
	if (!footprint || !Board::Exists())
		return false;
	Ref<Board> board = Board::Instance();
	for (int column = 0; column < footprint.m_widthInCells; column++)
		for (int row = 0; row < footprint.m_heightInCells; row++) {
			Ref<Cell> cell =
				board->GetCell(footprint.m_xCellIndexLowerLeft + column, footprint.m_yCellIndexLowerLeft + row);
			// Places without a cell are skipped, so visitors get a real cell and need no test.
			if (cell && visitor(*cell))
				return true;
		}
	return false;
}

} // namespace

// If AlignToCells refuses, the sizes keep their -1 and the new footprint tests false.
MetaCell::MetaCell(int boardX, int boardY, int metaCellWidth, int metaCellHeight) {
	AlignToCells(boardX, boardY, metaCellWidth, metaCellHeight);
}

// The cell must not be null, as its indexes are read at once.
MetaCell::MetaCell(Ref<Cell> targetCell) : MetaCell(targetCell->m_xIndex, targetCell->m_yIndex, 1, 1) {}

// Changes nothing when it refuses, so a footprint that was aligned before keeps its old place. A
// board must exist by now.
void MetaCell::AlignToCells(int boardX, int boardY, int metaCellWidth, int metaCellHeight) {
	if (metaCellWidth < 1 || metaCellHeight < 1) {
		Globals::ReportError("Trying to make MetaCell with less than a dimension of 1! Size requested: (" +
							 ToText(metaCellWidth) + ", " + ToText(metaCellHeight) + ")");
		return;
	}
	if (Board::Instance()->WouldMetaCellBeOutOfBounds_OrOverNullCell(boardX, boardY, metaCellWidth, metaCellHeight,
																	 OOBErrorTypeID::ShowIfAnyOOB))
		return;
	m_widthInCells = metaCellWidth;
	m_heightInCells = metaCellHeight;
	m_xCellIndexLowerLeft = boardX;
	m_yCellIndexLowerLeft = boardY;
	// The center is the corner plus half the size: 2 by 1 cells at (3, 5) have their middle at
	// grid point (4, 5.5).
	Center = Board::MapGridToWorld(float(boardX) + float(metaCellWidth) * 0.5f,
								   float(boardY) + float(metaCellHeight) * 0.5f);
}

// Column and row are not held against the size, so a column of -1 asks for the cell just left of
// the footprint.
Ref<Cell> MetaCell::CellAt(int column, int row) const {
	return Board::Instance()->GetCell(m_xCellIndexLowerLeft + column, m_yCellIndexLowerLeft + row);
}

std::vector<Ref<Cell>> MetaCell::Cells() const {
	std::vector<Ref<Cell>> cells;
	// A default footprint has sides of -1 and thus an area of 1, so room for one is reserved, but
	// the list still comes back empty.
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

// Width and height are compared as they stand, so a kind of 2 by 1 does not match a footprint of 1
// by 2.
bool MetaCell::VerifySizesMatch(Ref<DrawnObject> obj, bool showErrorOnMismatch) const {
	const MatchObjectDefinition &kind = *obj->Definition;
	if (kind.WidthInTiles == m_widthInCells && kind.HeightInTiles == m_heightInCells)
		return true;
	if (showErrorOnMismatch)
		Globals::ReportError("Size mismatch in MetaCell. Object size: [" + ToText(kind.WidthInTiles) + ", " +
							 ToText(kind.HeightInTiles) + "] and MetaCell Size: [" + ToText(m_widthInCells) + ", " +
							 ToText(m_heightInCells) + "]");
	return false;
}

// True when no cell refuses. The size is tested first, because AnyCell finds no refusal in a
// footprint without cells.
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

// Without size parity the object may be larger than the footprint; it only has to stand in each of
// its cells.
bool MetaCell::IsFullyOccupiedBy(Ref<DrawnObject> obj, bool requireSizeParity) const {
	return (!requireSizeParity || VerifySizesMatch(obj, true)) &&
		   !AnyCell(*this, [&](const Cell &cell) { return cell.m_occupant != obj; });
}

// The cells are gathered first, so what a new occupant sets off cannot disturb the walk. Each cell
// refuses for itself when full while the others still take the object, so ask CanBeOccupiedBy
// beforehand.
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
	// A mismatch is only reported. The cells are cleared all the same, so that the object is not
	// left behind in them.
	VerifySizesMatch(obj, true);
	for (Ref<Cell> cell : Cells()) {
		// The object may be here in either role, and each cell is asked for itself. A cell that
		// holds it in neither is reported and left as it was.
		if (cell->m_occupant == obj)
			cell->ClearOccupant();
		else if (cell->m_overlapOccupant == obj)
			cell->ClearOverlapOccupant();
		else
			Globals::ReportError(obj->Name() +
								 " is trying to vacate a MetaCell, but it's not there. Instead found a cell "
								 "inside that contains: Occupant: " +
								 (cell->Occupied() ? cell->m_occupant->Name() : "") + " and Overlap Occupant: " +
								 (cell->OverlapOccupied() ? cell->m_overlapOccupant->Name() : ""));
	}
}

std::vector<Ref<DrawnObject>> MetaCell::GetOccupants() const {
	std::vector<Ref<DrawnObject>> occupants;
	AnyCell(*this, [&](const Cell &cell) {
		// A 2 by 2 object is met in four cells but listed once, at the place where it was first
		// met.
		if (cell.Occupied() && std::ranges::find(occupants, cell.m_occupant) == occupants.end())
			occupants.push_back(cell.m_occupant);
		return false;
	});
	return occupants;
}

bool MetaCell::IsOverlapObject(Ref<DrawnObject> obj) const {
	// The lower left cell answers for the whole footprint, since SetOverlapOccupant gives the
	// object to all cells alike. That cell must exist.
	return Anchor()->m_overlapOccupant == obj;
}

bool MetaCell::MeetsRequirements(bool allowedToHaveOccupiedCells, bool allowedToHaveDeadCells,
								 bool allowStickyCells) const {
	// With everything allowed, no cell is looked at, not even for a locked keyhole. As soon as one
	// thing is forbidden, a locked keyhole refuses too.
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
	// Only red cells are reset, so a highlight of another sort stays.
	for (Ref<Cell> cell : Cells())
		if (cell->HighlightedRed())
			cell->Unhighlight();
}

int MetaCell::GetAverageDeathLevel() const {
	// The sum is divided by the whole area, living cells included, and rounded down. In a 2 by 2
	// footprint, levels 3, 3, 2 and 1 give 9 / 4 = 2, while a single cell of level 3 gives 3 / 4 =
	// 0, which is raised to 1.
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
	// Measured between centers in grid units, so the size of a cell in the world does not matter.
	engine::Vec2 apart = Board::MapWorldToGrid(Center) - Board::MapWorldToGrid(otherCell.Center);
	// The larger of the two distances counts, so a diagonal step is one ring: 3 across and 1 up
	// are 3 rings. Footprints of unlike size can give halves, such as 3.5.
	return std::max(std::abs(apart.x), std::abs(apart.y));
}

bool MetaCell::IsCloserToInCellRingCount(const MetaCell &otherCell, const MetaCell &compareTo) const {
	// The lead must be greater than the tolerance. At 3.0 against 3.0005 neither is closer, so
	// rounding does not decide between equals.
	return GetCellSeparationInCellRings(compareTo) + k_separationToleranceToConsiderSameDistanceApart <
		   otherCell.GetCellSeparationInCellRings(compareTo);
}
