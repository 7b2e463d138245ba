/*
 * Finds cells on the skewed grid of a level and judges how much room is left there. A world
 * position is turned into grid coordinates, floored to an index and tested against the grid before
 * m_cells is read, so lookups by position and by index end in the same integer GetCell(). Lines,
 * rings and neighbour links are built on that lookup and pass over holes, which it returns as
 * null. The checks for room read EmptyLivingCells, which loading and dying cells change elsewhere
 * in the class.
 */
#include "board/grid/Board.h"

#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/widgets/Panel.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_Level.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::ToText;
using engine::Vec2;
using engine::Vec3;

namespace {

std::string PlaceText(int x, int y) {
	return "[" + ToText(x) + ", " + ToText(y) + "]";
}

// Far off the grid, and for what is no number, any index off the grid will do.
int FloorToIndex(float gridCoordinate) {
	// Rounding down matters left of and below the grid: -0.3 becomes -1, while a plain cast would
	// give 0 and land in the first column. The comparison is false for a NaN too, so the cast
	// never sees a value that an int cannot hold.
	return std::abs(gridCoordinate) < 1e6f ? int(std::floor(gridCoordinate)) : -1;
}

} // namespace

void Board::SetUpGridCoordinateSystem() {
	A = _A_Iso;
	B = _B_Iso;
	C = _C_Iso;
	D = _D_Iso;
	// MapWorldToGrid() divides by this determinant, about 0.861 here, so it must be computed anew
	// whenever one of the four coefficients changes.
	AD_minus_BC = A * D - B * C;
}

// ---- Cells ----

bool Board::InBounds(int x, int y, bool alsoCheckForNullInternalCells) const {
	// The range is tested first, so the hole test runs just for indexes that m_cells has.
	return x >= 0 && x < m_widthInCells && y >= 0 && y < m_heightInCells &&
		   !(alsoCheckForNullInternalCells && OverNullCell(x, y));
}

bool Board::InBounds(float xCellSpace, float yCellSpace, bool alsoCheckForNullInternalCells) const {
	return InBounds(FloorToIndex(xCellSpace), FloorToIndex(yCellSpace), alsoCheckForNullInternalCells);
}

bool Board::InBounds_WorldSpace(Vec2 world, bool alsoCheckForNullInternalCells) const {
	Vec2 grid = MapWorldToGrid(world);
	return InBounds(grid.x, grid.y, alsoCheckForNullInternalCells);
}

bool Board::InWideBounds_WorldSpace(Vec3 pos) const {
	return m_boundsWideForOffGridObjects.Contains(pos.XY());
}

bool Board::OverNullCell(int x, int y) const {
	return !GetCell(x, y);
}

Ref<Cell> Board::GetCell(int x, int y, bool errorOnOutofBounds, bool errorOnInternalNull) const {
	// The hole test must stay off here: OverNullCell() calls GetCell(), and the two would call
	// each other without end.
	if (!InBounds(x, y, false)) {
		if (errorOnOutofBounds)
			Globals::ReportError("Trying to access Board Cell out of bounds: " + PlaceText(x, y) + "   :(");
		return nullptr;
	}
	const Ref<Cell> &cell = m_cells[size_t(x)][size_t(y)];
	if (!cell && errorOnInternalNull)
		Globals::ReportError("Trying to access internal null Board Cell at: " + PlaceText(x, y) + "   :(");
	return cell;
}

Ref<Cell> Board::GetCell(float worldX, float worldY, bool errorOnOutofBounds, bool errorOnInternalNull) const {
	Vec2 grid = MapWorldToGrid({worldX, worldY});
	return GetCell(FloorToIndex(grid.x), FloorToIndex(grid.y), errorOnOutofBounds, errorOnInternalNull);
}

Ref<Cell> Board::GetCellNear(float worldX, float worldY) const {
	if (Ref<Cell> under = GetCell(worldX, worldY))
		return under;
	// No cell lies under the point, so every cell is measured by the squared distance to its
	// centre. Holes count as infinitely far, and of two equally near cells the one met first
	// stays.
	Ref<Cell> nearest;
	float shortest = INFINITY;
	for (const Cells &column : m_cells)
		for (const Ref<Cell> &cell : column) {
			float distance = cell ? (cell->Center() - Vec2{worldX, worldY}).LengthSquared() : INFINITY;
			if (distance < shortest) {
				nearest = cell;
				shortest = distance;
			}
		}
	// Can be reached when the board has no cell at all.
	if (!nearest)
		Globals::ReportError("Ended with a null cell in GetCellNear(), which should be impossible.");
	return nearest;
}

int Board::MaxCellCountToEdgeOfBoardFrom(Ref<Cell> start) const {
	// The far sides count the start's own column or row, the near sides do not: at x = 3 on a
	// board 10 wide the two values are 3 and 7.
	return std::max(
		{start->m_xIndex, m_widthInCells - start->m_xIndex, start->m_yIndex, m_heightInCells - start->m_yIndex});
}

Ref<Cell> Board::GetFirstCellInLine(int x, int y, int xDelta, int yDelta) const {
	if (xDelta == 0 && yDelta == 0) {
		Globals::ReportError("GetFirstCellInLine() does not want xDelta and yDelta to both be 0. That makes no sense!");
		return nullptr;
	}
	// Demands a single step along one axis. A delta of 2 is refused as well, since such a walk
	// could leap over a cell.
	if (std::abs(xDelta) + std::abs(yDelta) != 1) {
		Globals::ReportError("GetFirstCellInLine() only allows xDelta or yDelta to be non-zero. Not both.");
		return nullptr;
	}
	if (!InBounds(x, y, false)) {
		Globals::ReportError(
			"The starting cell index given to GetFirstCellInLine() was out of bounds. This should never happen.");
		return nullptr;
	}
	// The starting square is looked at too. A line of nothing but holes ends at the edge of the
	// grid and gives null.
	for (; InBounds(x, y, false); x += xDelta, y += yDelta)
		if (Ref<Cell> cell = GetCell(x, y))
			return cell;
	return nullptr;
}

// The squares at that distance, clockwise from the upper left corner.
Board::Cells Board::GetCellRing(Ref<Cell> center, int radius) const {
	// At radius 0 the four sides below would be empty, so the centre itself is the ring.
	if (radius < 1)
		return {center};
	Cells ring;
	auto add = [&](int x, int y) {
		if (Ref<Cell> cell = GetCell(x, y))
			ring.push_back(cell);
	};
	int left = center->m_xIndex - radius;
	int right = center->m_xIndex + radius;
	int bottom = center->m_yIndex - radius;
	int top = center->m_yIndex + radius;
	// Each side leaves its last corner to the next one, so no corner is listed twice. Radius 1
	// gives 4 sides of 2 squares, 8 in all, less those that are holes or off the grid.
	for (int x = left; x < right; x++)
		add(x, top);
	for (int y = top; y > bottom; y--)
		add(right, y);
	for (int x = right; x > left; x--)
		add(x, bottom);
	for (int y = bottom; y < top; y++)
		add(left, y);
	return ring;
}

// What is met first when looking in from each edge. A cell that stands at two edges may be listed twice; enemies come
// from there twice as often.
Board::Cells Board::GetOutterCellRing() const {
	Cells ring;
	auto look = [&](int x, int y, int xDelta, int yDelta) {
		Ref<Cell> cell = GetFirstCellInLine(x, y, xDelta, yDelta);
		// A cell seen across a hole is added just once, however many lines meet it. One that
		// stands on the edge itself is added without that test.
		if (cell && (GetCell(x, y) || std::ranges::find(ring, cell) == ring.end()))
			ring.push_back(cell);
	};
	// Needs no test for doubles, as every column yields a cell of its own. The last column is left
	// to the next side.
	for (int x = 0; x < m_widthInCells - 1; x++)
		if (Ref<Cell> cell = GetFirstCellInLine(x, m_heightInCells - 1, 0, -1))
			ring.push_back(cell);
	for (int y = m_heightInCells - 1; y > 0; y--)
		look(m_widthInCells - 1, y, -1, 0);
	for (int x = m_widthInCells - 1; x > 0; x--)
		look(x, 0, 0, 1);
	for (int y = 0; y < m_heightInCells - 1; y++)
		look(0, y, 1, 0);
	return ring;
}

void Board::RemoveOccupiedCells(Cells &list) {
	std::erase_if(list, [](const Ref<Cell> &cell) { return cell->Occupied(); });
}

void Board::RemoveDeadCells(Cells &list) {
	std::erase_if(list, [](const Ref<Cell> &cell) { return cell->Dead(); });
}

void Board::SetCellDirectionalLinks(int x, int y) {
	Ref<Cell> cell = GetCell(x, y);
	// A hole or a square off the grid is passed over quietly, so callers may hand in neighbours
	// without testing them first.
	if (!cell)
		return;
	cell->m_left = GetCell(x - 1, y);
	cell->m_right = GetCell(x + 1, y);
	cell->m_down = GetCell(x, y - 1);
	cell->m_up = GetCell(x, y + 1);
	cell->InitWallsAndTufts();
}

void Board::SetCellDirectionalLinks_PlusNeighbors(int x, int y) {
	// When a cell appears late, its neighbours still hold an empty link towards it, so their links
	// are set again as well.
	SetCellDirectionalLinks(x, y);
	SetCellDirectionalLinks(x + 1, y);
	SetCellDirectionalLinks(x - 1, y);
	SetCellDirectionalLinks(x, y + 1);
	SetCellDirectionalLinks(x, y - 1);
}

void Board::SetAllCellDirectionalLinks() {
	for (int x = 0; x < m_widthInCells; x++)
		for (int y = 0; y < m_heightInCells; y++)
			SetCellDirectionalLinks(x, y);
}

// ---- Rules and state ----

namespace {

// Takes null as not free, which lets a footprint run over a hole or off the grid. The keyhole test
// is needed because EmptyLivingCells can hold locked keyholes.
bool IsFree(const Ref<Cell> &cell) {
	return cell && cell->EmptyAndAlive() && !cell->IsLockedKeyhole();
}

} // namespace

bool Board::BoardTooFullFor(engine::Def<MatchObjectDefinition> definition) const {
	if (!definition->RequiresCellPlacement)
		return false;
	int width = definition->WidthInTiles;
	int height = definition->HeightInTiles;
	// Room for the object plus a reserve that must stay free: with a reserve of 3, a 2 by 2 object
	// needs 7 squares.
	int needed = width * height + Globals::k_minFreeLivingTiles;
	if (width == 1 && height == 1)
		return std::ranges::count_if(EmptyLivingCells, IsFree) < needed;
	// A cheap refusal before footprints are tried. The list may include locked keyholes, so
	// passing this does not yet prove that there is room.
	if (int(EmptyLivingCells.size()) < needed)
		return true;
	// Takes the cell as the lower left corner and wants every square of the footprint free. One
	// fitting corner is enough for the board to have room.
	auto isFreeFrom = [&](const Ref<Cell> &corner) {
		for (int x = corner->m_xIndex; x < corner->m_xIndex + width; x++)
			for (int y = corner->m_yIndex; y < corner->m_yIndex + height; y++)
				if (!IsFree(GetCell(x, y)))
					return false;
		return true;
	};
	return std::ranges::none_of(EmptyLivingCells, isFreeFrom);
}

bool Board::BoardTooFullFor(std::string_view prefabName) const {
	return BoardTooFullFor(MatchObjectDefinition::Definitions[prefabName]);
}

bool Board::BoardTooFullForBeingToMakeNewObjects() const {
	// The limit itself already counts as too full.
	return int(EmptyLivingCells.size()) <= Globals::k_minFreeLivingTilesForBeingToCreateObjects;
}

bool Board::BoardTooFullForBeingToHarvest() const {
	return int(EmptyLivingCells.size()) <= Globals::k_minFreeLivingTilesToInitiateHarvests;
}

void Board::UpdateOffGridMatchLocations(const DrawnObjects &objectsOfType) {
	// Cells are emptied first, or an object that has moved would stay listed where it was before.
	for (const Ref<Cell> &cell : AllCells)
		cell->ClearOffGridMatchObjects();
	for (const Ref<DrawnObject> &object : objectsOfType)
		if (Ref<Cell> cell = GetCell(object->X(), object->Y()))
			cell->AddOffGridMatchObject(object);
}

bool Board::LoadedFromSave() const {
	return SaveData_Level::CurrentLoadedData != nullptr;
}

Ref<engine::SceneObject> Board::InWorldUIRoot() {
	// Found once and then kept. A failed search is not remembered, so the next call searches and
	// reports again.
	if (m_InWorldUIRoot)
		return m_InWorldUIRoot;
	Ref<Board> board = Instance();
	if (Ref<engine::Panel> panel = board ? board->Object()->GetBelow<engine::Panel>(true) : nullptr)
		m_InWorldUIRoot = panel->Object();
	else
		Globals::ReportError(
			"Could not find a game object on the Board instance that has a UI Panel for drawing in-world UI.");
	return m_InWorldUIRoot;
}

// A template has nothing to set in it.
void Board::Describe(engine::Description<Board> &d) {}
REGISTER_COMPONENT(Board)
