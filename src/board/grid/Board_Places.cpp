// Where there is room, and where things of a kind stand.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/graphics/Renderer.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "level/land/Component_FilledWithDeath.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <cstdlib>

using engine::Def;
using engine::Ref;
using engine::ToText;
using engine::Vec2;

// Raises a size below 1 to 1 in the caller's own variable and reports it, so the ring arithmetic
// that follows can count on at least one cell each way.
static void AtLeastOne(int &size, const char *name) {
	if (size >= 1)
		return;
	Globals::ReportError(std::string(name) + " passed in as less than 1. 1 is minimum allowed. If you want to search "
											 "from the middle, just set radius to 0.");
	size = 1;
}

// ---- Cells ----

Ref<Cell> Board::GetEmptyCellNear(Vec2 near, int radius, CellProximitySearchTypeID proximity,
								  bool allowDeadCells) const {
	Ref<Cell> center = GetCellNear(near.x, near.y);
	if (!center)
		return nullptr;
	// A negative radius sets no limit of its own: the reach is then taken from the centre cell's
	// distance to the edge of the board.
	if (radius < 0)
		radius = MaxCellCountToEdgeOfBoardFrom(center);
	Cells found;
	// Rings widen from the centre cell itself at r = 0. PreferCloser ends at the first ring with a
	// usable cell and picks within it, while RandomFromAll pools the rings first, so distance has
	// no say in the draw.
	for (int r = 0; r <= radius; r++) {
		Cells ring = GetCellRing(center, r);
		RemoveOccupiedCells(ring);
		if (!allowDeadCells)
			RemoveDeadCells(ring);
		if (ring.empty())
			continue;
		if (proximity == CellProximitySearchTypeID::PreferCloser)
			return Globals::RandomElement(ring);
		if (proximity == CellProximitySearchTypeID::RandomFromAll)
			found.insert(found.end(), ring.begin(), ring.end());
		else
			Globals::ReportError("In Board::GetEmptyCell(), encountered an unhandled search type: " +
								 ToText(proximity));
	}
	return Globals::RandomElement(found);
}

// Picks a random point within the world bounds of the found cell's renderer, or the cell's centre
// if it has none. With no cell to be had the caller gets its own point back, so a returned point
// is no proof that there was room.
Vec2 Board::GetEmptyWorldPointNear(Vec2 near, int radius, CellProximitySearchTypeID proximity,
								   bool allowDeadCells) const {
	Ref<Cell> cell = GetEmptyCellNear(near, radius, proximity, allowDeadCells);
	if (!cell)
		return near;
	if (!cell->Renderer())
		return cell->Center();
	engine::Bounds bounds = cell->Renderer()->WorldBounds();
	float x = Globals::Random(bounds.min.x, bounds.max.x);
	float y = Globals::Random(bounds.min.y, bounds.max.y);
	return {x, y};
}

Ref<Cell> Board::GetRandomEmptyCell() const {
	return Globals::RandomElement(EmptyCells);
}

Ref<Cell> Board::GetRandomEmptyLivingCell() const {
	return Globals::RandomElement(EmptyLivingCells);
}

// The preference is only a wish: when no living cell is empty the draw is made from all living
// ones, so callers must be ready for an occupied cell.
Ref<Cell> Board::GetRandomLivingCell(bool preferEmpty) const {
	return Globals::RandomElement(preferEmpty && !EmptyLivingCells.empty() ? EmptyLivingCells : LivingCells);
}

// Whole grid coordinates are the joints between cells, whose centres lie at a half. Starting from
// 1 keeps the point off the left and lower edges of the board.
Vec2 Board::GetRandomPointOnInternalGridJoint() const {
	int x = Globals::RandomInt(1, m_widthInCells - 1);
	int y = Globals::RandomInt(1, m_heightInCells - 1);
	return MapGridToWorld(float(x), float(y));
}

Board::Cells Board::GetDeadCellsClosestTo(Vec2 start, int numToFind, DeadCellSearchID search) const {
	// Only the few nearest are kept in order. Among equals the earlier one stays.
	Cells nearest;
	std::vector<float> distances;
	for (const Ref<Cell> &cell : DeadCells) {
		// Squared lengths sort in the same order as lengths, so no root is needed.
		float distance = (cell->Center() - start).LengthSquared();
		auto place = std::ranges::upper_bound(distances, distance) - distances.begin();
		// The place in the order is checked first, so the death component is asked only about
		// cells near enough to be kept. With numToFind at 0 each cell fails here and the result is
		// empty.
		if (place >= numToFind || (search != DeadCellSearchID::Any && !cell->DeathComponent()->NeedsMoreHealing()))
			continue;
		// Both lists change at the same index and so stay parallel. With two wanted and distances
		// 1 and 4, a new 1 goes in at index 1 and the 4 drops off the end; a new 4 would land at
		// index 2 and be turned away above.
		distances.insert(distances.begin() + place, distance);
		nearest.insert(nearest.begin() + place, cell);
		if (int(nearest.size()) > numToFind) {
			distances.pop_back();
			nearest.pop_back();
		}
	}
	return nearest;
}

// ---- Footprints ----

bool Board::WouldMetaCellBeOutOfBounds_OrOverNullCell(int x, int y, int w, int h, OOBErrorTypeID errors) const {
	// The checks run from anchor to far corner to null cells, so for sizes of 1 and up the last
	// one looks only at indices on the board. The error type decides which of the three failures
	// is reported; the returned answer doesn't depend on it.
	if (!InBounds(x, y, false)) {
		if (errors == OOBErrorTypeID::ShowIfLowerLeftAnchorIsOOB || errors == OOBErrorTypeID::ShowIfAnyOOB)
			Globals::ReportError("MetaCell would be out of bounds: [" + ToText(x) + ", " + ToText(y) + "]   :(");
		return true;
	}
	// The last covered index is x + w - 1. On a board 10 wide, a footprint 3 wide fits at 7,
	// covering 7 to 9, but not at 8, where it would reach 10.
	if (x + w - 1 >= m_widthInCells || y + h - 1 >= m_heightInCells) {
		if (errors == OOBErrorTypeID::ShowIfAnyOOB)
			Globals::ReportError("MetaCell would extend over the edge of the board. Lower left of MetaCell cell: [" +
								 ToText(x) + ", " + ToText(y) + "] with dimensions " + ToText(w) + " x " + ToText(h));
		return true;
	}
	return WouldMetaCellBeOverNullCell(
		x, y, w, h, errors == OOBErrorTypeID::ShowIfAnyOOB || errors == OOBErrorTypeID::ShowIfOverNullCell);
}

bool Board::WouldMetaCellBeOverNullCell(int x, int y, int w, int h, bool errorIfNull) const {
	// The first null cell settles the answer, so there is at most one report for each footprint.
	for (int i = x; i < x + w; i++)
		for (int j = y; j < y + h; j++)
			if (OverNullCell(i, j)) {
				if (errorIfNull)
					Globals::ReportError("MetaCell would be over a null cell inside the board at: [" + ToText(i) +
										 ", " + ToText(j) + "]   :(");
				return true;
			}
	return false;
}

// A footprint that doesn't fit comes back as an empty MetaCell, which tests as false; callers have
// to check for that before they use its anchor.
MetaCell Board::GetMetaCell(int x, int y, int w, int h, OOBErrorTypeID errors) const {
	return WouldMetaCellBeOutOfBounds_OrOverNullCell(x, y, w, h, errors) ? MetaCell() : MetaCell(x, y, w, h);
}

MetaCell Board::GetMetaCell_WithLowerLeftIndex(int x, int y, int w, int h, OOBErrorTypeID errors) const {
	return GetMetaCell(x, y, w, h, errors);
}

// An odd size is centred on a cell, an even one on the nearest joint; half way it takes the lower one.
int Board::GetLowerLeftMetaCellCornerIndex(float centre, int size) {
	// For size 3 and centre 4.7 this gives 3.7, cut to 3: the footprint covers 3 to 5 with cell 4
	// in the middle.
	if (Globals::IsOdd(size))
		return int(centre - float((size - 1) / 2));
	// For size 2 the joint stays at the centre. 4.7 is nearer to joint 5 and gives corner 4,
	// covering 4 and 5; 4.3 is nearer to joint 4 and gives corner 3, covering 3 and 4.
	float joint = centre - float((size - 2) / 2);
	return int(joint) - (Globals::GetRemainder(joint) > 0.5f ? 0 : 1);
}

MetaCell Board::GetMetaCell_CenteredOn(float worldX, float worldY, int w, int h, bool errorIfOverNullCell) const {
	Vec2 grid = MapWorldToGrid({worldX, worldY});
	// A point far away is as good as one just outside.
	auto corner = [](float centre, int size, int boardSize) {
		// The centre is limited before the conversion because turning a float too large for an int
		// into one is undefined.
		int index = GetLowerLeftMetaCellCornerIndex(centre > 0 ? std::min(centre, float(boardSize)) : 0, size);
		// Pushes the footprint back onto the board: with 10 cells, size 3 and centre 9.6 the index
		// 8 becomes 7. The inner max keeps the upper limit from falling below 0, since std::clamp
		// needs its limits in order.
		return std::clamp(index, 0, std::max(boardSize - size, 0));
	};
	int x = corner(grid.x, w, m_widthInCells);
	int y = corner(grid.y, h, m_heightInCells);
	if (!WouldMetaCellBeOverNullCell(x, y, w, h, false))
		return MetaCell(x, y, w, h);
	if (errorIfOverNullCell)
		Globals::RecordLog("Tried to get a centered MetaCell centered at (" + ToText(worldX) + ", " + ToText(worldY) +
						   ") but it was over a null cell.");
	// The fallback starts from the centre of the corner cell, hence the halves, and searches
	// outwards without a radius limit. Dead, occupied and sticky cells are all allowed, so the
	// land's shape and the board's edge are what rule places out. The result can still be empty.
	return GetMetaCellNear(MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f), 1, 1, true, -1, w, h,
						   CellProximitySearchTypeID::PreferCloser, CellAdjacencySearchTypeID::AllowAll, true, true,
						   true);
}

MetaCell Board::GetMetaCell_CenteredOn(float worldX, float worldY, Ref<DrawnObject> forObject,
									   bool errorIfOverNullCell) const {
	// The object and its definition are both read unchecked, so neither may be null.
	const MatchObjectDefinition &kind = *forObject->Definition;
	return GetMetaCell_CenteredOn(worldX, worldY, kind.WidthInTiles, kind.HeightInTiles, errorIfOverNullCell);
}

MetaCell Board::GetClosestMetaCellToScreenCenter() const {
	engine::Vec3 center = GuiManager::GetScreenCenterInWorldSpace();
	return GetMetaCell_CenteredOn(center.x, center.y, 1, 1, false);
}

MetaCell Board::GetMetaCellNear(Vec2 anchorWorld, int innerW, int innerH, bool allowOverlapOfCenter, int maxRadius,
								int w, int h, CellProximitySearchTypeID proximity, CellAdjacencySearchTypeID adjacency,
								bool allowDeadCells, bool allowOccupiedCells, bool allowStickyCells) const {
	AtLeastOne(innerW, "innerCellWidth");
	AtLeastOne(innerH, "innerCellHeight");
	Ref<Cell> anchor = GetCellNear(anchorWorld.x, anchorWorld.y);
	if (!anchor)
		return {};
	// As in GetEmptyCellNear, a negative radius takes its reach from the board's edge.
	if (maxRadius < 0)
		maxRadius = MaxCellCountToEdgeOfBoardFrom(anchor);

	std::vector<MetaCell> candidates;
	for (int radius = 0; radius <= maxRadius; radius++) {
		std::vector<MetaCell> ring = GetMetaCellRing(anchor, innerW, innerH, allowOverlapOfCenter, radius, w, h,
													 allowOccupiedCells, allowDeadCells, allowStickyCells);
		if (ring.empty())
			continue;
		if (proximity == CellProximitySearchTypeID::PreferCloser) {
			candidates = std::move(ring);
			// Only the nearest ring with a fitting place goes on to the adjacency step, so
			// closeness outranks adjacency.
			break;
		}
		if (proximity == CellProximitySearchTypeID::RandomFromAll)
			candidates.insert(candidates.end(), ring.begin(), ring.end());
		else
			Globals::ReportError("In Board::GetEmptyMetaCellNear(), encountered an unhandled search type: " +
								 ToText(proximity));
	}
	if (adjacency == CellAdjacencySearchTypeID::PreferAdjacent && !candidates.empty()) {
		// Errors are suppressed because the inner footprint may itself hang over an edge or a
		// hole. It then comes back empty and the filter's result is not used.
		MetaCell inner =
			GetMetaCell(anchor->m_xIndex, anchor->m_yIndex, innerW, innerH, OOBErrorTypeID::SuppressErrors);
		std::vector<MetaCell> adjacent = GetListWithRemovedNonAdjacentCells(candidates, inner);
		// Adjacency is a preference: when no candidate passes, the whole list stays in the draw.
		if (inner && !adjacent.empty())
			candidates = std::move(adjacent);
	}
	return Globals::RandomElement(candidates);
}

MetaCell Board::GetEmptyMetaCellNear(const MetaCell &around, bool allowOverlapOfCenter, int radius, int w, int h,
									 CellProximitySearchTypeID proximity, CellAdjacencySearchTypeID adjacency,
									 bool allowDeadCells, bool allowStickyCells) const {
	// The footprint must not be empty, as its anchor is read at once.
	return GetEmptyMetaCellNear(around.Anchor()->Center(), around.m_widthInCells, around.m_heightInCells,
								allowOverlapOfCenter, radius, w, h, proximity, adjacency, allowDeadCells,
								allowStickyCells);
}

MetaCell Board::GetEmptyMetaCellNear(Vec2 anchorWorld, int innerW, int innerH, bool allowOverlapOfCenter, int maxRadius,
									 int w, int h, CellProximitySearchTypeID proximity,
									 CellAdjacencySearchTypeID adjacency, bool allowDeadCells,
									 bool allowStickyCells) const {
	// The fixed false forbids occupied cells, which is all that sets this apart from
	// GetMetaCellNear.
	return GetMetaCellNear(anchorWorld, innerW, innerH, allowOverlapOfCenter, maxRadius, w, h, proximity, adjacency,
						   allowDeadCells, false, allowStickyCells);
}

std::vector<MetaCell> Board::GetMetaCellRing(Ref<Cell> lowerLeftAnchor, int anchorW, int anchorH,
											 bool allowOverlapOfCenter, int radius, int w, int h, bool allowOccupied,
											 bool allowDead, bool allowSticky) const {
	AtLeastOne(anchorW, "anchorWidth");
	AtLeastOne(anchorH, "anchorHeight");
	std::vector<MetaCell> ring;
	auto add = [&](int x, int y, OOBErrorTypeID errors) {
		MetaCell candidate = GetMetaCell_WithLowerLeftIndex(x, y, w, h, errors);
		if (candidate && candidate.MeetsRequirements(allowOccupied, allowDead, allowSticky))
			ring.push_back(candidate);
	};
	int anchorX = lowerLeftAnchor->m_xIndex;
	int anchorY = lowerLeftAnchor->m_yIndex;
	// Radius 0 means the anchor's own place, whatever allowOverlapOfCenter says. It is the one
	// place where an anchor out of bounds is reported; the outer rings are expected to run over
	// the edge and stay silent.
	if (radius < 1) {
		add(anchorX, anchorY, OOBErrorTypeID::ShowIfLowerLeftAnchorIsOOB);
		return ring;
	}
	// The lower left corners go around the anchor; without overlap they keep as far off as the new footprint is large.
	int left = anchorX - radius + 1 - (allowOverlapOfCenter ? 1 : w);
	// For an anchor at 5,5 of size 1 x 1, radius 1 and a new footprint of 2 x 2, corners run from
	// 4 to 6 with overlap. Without it they start at 3, so that the footprint covers 3 and 4 and
	// just touches the anchor.
	int bottom = anchorY - radius + 1 - (allowOverlapOfCenter ? 1 : h);
	int right = anchorX + anchorW - 1 + radius;
	int top = anchorY + anchorH - 1 + radius;
	// Each side leaves out its last corner, with which the next side begins. The walk goes once
	// around and adds no corner twice, so none gets a double chance in the draw.
	for (int x = left; x < right; x++)
		add(x, top, OOBErrorTypeID::SuppressErrors);
	for (int y = top; y > bottom; y--)
		add(right, y, OOBErrorTypeID::SuppressErrors);
	for (int x = right; x > left; x--)
		add(x, bottom, OOBErrorTypeID::SuppressErrors);
	for (int y = bottom; y < top; y++)
		add(left, y, OOBErrorTypeID::SuppressErrors);
	return ring;
}

std::vector<MetaCell> Board::GetMetaCellRing(const MetaCell &around, bool allowOverlapOfCenter, int radius, int w,
											 int h, bool allowOccupied, bool allowDead, bool allowSticky) const {
	return GetMetaCellRing(around.Anchor(), around.m_widthInCells, around.m_heightInCells, allowOverlapOfCenter, radius,
						   w, h, allowOccupied, allowDead, allowSticky);
}

std::vector<MetaCell> Board::GetListWithRemovedNonAdjacentCells(const std::vector<MetaCell> &list,
																const MetaCell &compareTo) {
	std::vector<MetaCell> adjacent;
	std::ranges::copy_if(list, std::back_inserter(adjacent),
						 [&](const MetaCell &candidate) { return candidate.SharesXorYOverlap(compareTo); });
	return adjacent;
}

// ---- Things of a kind ----

namespace {

// Each occupant once, by its lower left cell.
template <class F>
void AddFootprintsOf(const Board::Cells &cells, std::vector<MetaCell> &footprints, F &&isWanted) {
	// A large occupant turns up in each cell it covers, but only its anchor cell adds it. The
	// footprint is tested before its anchor is compared, which passes over occupants that have
	// none.
	for (const Ref<Cell> &cell : cells)
		if (cell->Occupied() && isWanted(*cell->m_occupant->Definition) && cell->m_occupant->m_metaCell &&
			cell->m_occupant->m_metaCell.Anchor() == cell)
			footprints.push_back(cell->m_occupant->m_metaCell);
}

// Reads the occupant through the anchor without a check. That holds for footprints from
// AddFootprintsOf, which come from an occupied anchor cell.
int DistanceInChain(const MetaCell &footprint, int chainIndex) {
	return std::abs(footprint.Anchor()->m_occupant->Definition->ChainPosition - chainIndex);
}

} // namespace

std::vector<MetaCell> Board::GetMetaCellsWithOccupantOfType(Def<MatchObjectDefinition> definition,
															bool allowDeadCells) const {
	std::vector<MetaCell> found;
	// Kinds are compared by address, so only the very same definition object counts, not one with
	// equal contents.
	auto isWanted = [&](const MatchObjectDefinition &kind) { return &kind == definition.Get(); };
	// The anchor cell alone decides which list an object is found in. One with a living anchor is
	// returned even if its other cells are dead and allowDeadCells is off.
	AddFootprintsOf(LivingCells, found, isWanted);
	if (allowDeadCells)
		AddFootprintsOf(DeadCells, found, isWanted);
	return found;
}

std::vector<MetaCell> Board::GetMetaCellsWithOccupantOfSameChainAs(std::string_view chain, int chainIndexToBiasToward,
																   bool allowDeadCells) const {
	std::vector<MetaCell> found;
	auto isWanted = [&](const MatchObjectDefinition &kind) { return kind.HasChain && kind.EnglishChainName == chain; };
	AddFootprintsOf(LivingCells, found, isWanted);
	if (allowDeadCells)
		AddFootprintsOf(DeadCells, found, isWanted);
	// A negative index switches the bias off and returns the whole chain.
	if (chainIndexToBiasToward < 0 || found.empty())
		return found;
	int nearest = INT_MAX;
	for (const MetaCell &footprint : found)
		nearest = std::min(nearest, DistanceInChain(footprint, chainIndexToBiasToward));
	// Ties for the nearest all stay: with positions 1, 4 and 6 and a bias toward 5 the distances
	// are 4, 1 and 1, so 4 and 6 remain.
	std::erase_if(
		found, [&](const MetaCell &footprint) { return DistanceInChain(footprint, chainIndexToBiasToward) > nearest; });
	return found;
}
