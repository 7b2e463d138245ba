/*
 * Places children in lines of cells, in two passes: the first gives each cell a corner, counted
 * right and down from the grid's upper left, and finds the total size; the second can then shift
 * everything by the pivot and move the children. It runs at Start, on a direct call, or in
 * LateUpdate after RepositionLater.
 */
#include "engine/widgets/lists/Grid.h"

#include "engine/core/Description.h"

namespace engine {

void Grid::Start() {
	Reposition();
}

void Grid::LateUpdate() {
	if (m_repositionLater)
		Reposition();
}

std::vector<Ref<SceneObject>> Grid::Cells() const {
	std::vector<Ref<SceneObject>> cells;
	for (size_t i = 0; i < Object()->ChildCount(); i++)
		if (Ref<SceneObject> child = Object()->Child(i); m_withInactive || child->IsActiveSelf())
			cells.push_back(child);
	return cells;
}

void Grid::Reposition() {
	// Cleared first, so a RepositionLater called by a listener of Repositioned still holds for a
	// later LateUpdate.
	m_repositionLater = false;
	struct Cell {
		Ref<SceneObject> object;
		// The child's rectangle as seen from its own place; the grid's scale of it counts.
		Rect rect;
		Vec2 corner;
	};
	std::vector<Cell> cells;
	for (Ref<SceneObject> object : Cells()) {
		Rect rect;
		if (Ref<Widget> widget = object->Get<Widget>()) {
			Vec3 scale = object->LocalScale();
			rect = widget->LocalRect();
			rect = {rect.x * scale.x, rect.y * scale.y, rect.width * scale.x, rect.height * scale.y};
		}
		cells.push_back({object, rect, {}});
	}

	// Along the line, and across to the next one. Rows run to the right and down, columns down and to the right.
	bool rows = m_arrangement == GridArrangement::Horizontal;
	// With no limit all cells share one line. The 1 keeps the divisor above zero when there are
	// none.
	size_t perLine = m_perLine > 0 ? size_t(m_perLine) : std::max<size_t>(cells.size(), 1);
	auto sizeOf = [&](const Cell &cell) {
		return Vec2{m_cellSize.x > 0 ? m_cellSize.x : cell.rect.width,
					m_cellSize.y > 0 ? m_cellSize.y : cell.rect.height};
	};
	m_size = {};
	Vec2 corner;
	float thickness = 0;
	// Three cells of 200 by 200 in rows of two with a gap of 10 get the corners (0, 0), (210, 0)
	// and (0, 210), and m_size becomes 410 by 410, without a gap after the last.
	for (size_t i = 0; i < cells.size(); i++) {
		if (i > 0 && i % perLine == 0) {
			corner = rows ? Vec2{0, corner.y + thickness + m_gap.y} : Vec2{corner.x + thickness + m_gap.x, 0};
			thickness = 0;
		}
		Vec2 size = sizeOf(cells[i]);
		cells[i].corner = corner;
		m_size = {std::max(m_size.x, corner.x + size.x), std::max(m_size.y, corner.y + size.y)};
		// The thickest cell of a line decides where the next line begins.
		thickness = std::max(thickness, rows ? size.y : size.x);
		(rows ? corner.x : corner.y) += rows ? size.x + m_gap.x : size.y + m_gap.y;
	}

	Vec2 held = FractionOf(m_pivot);
	for (const Cell &cell : cells) {
		Vec2 size = sizeOf(cell);
		// Corners count downwards but y grows upwards, hence the minus. With a TopLeft pivot, the
		// cell at (210, 0) has its middle at (310, -100).
		Vec2 middle{-held.x * m_size.x + cell.corner.x + size.x / 2,
					(1 - held.y) * m_size.y - cell.corner.y - size.y / 2};
		// A child's place is its pivot, not its middle, so the offset between them is taken off.
		Vec2 place = middle - cell.rect.Center();
		cell.object->SetLocalPosition({place.x, place.y, cell.object->LocalPosition().z});
	}
	Repositioned.Fire();
}

void Grid::Describe(Description<Grid> &d) {
	d.Field("arrangement", &Grid::m_arrangement);
	d.Field("cellSize", &Grid::m_cellSize);
	d.Field("gap", &Grid::m_gap);
	d.Field("perLine", &Grid::m_perLine);
	d.Field("pivot", &Grid::m_pivot);
	d.Field("withInactive", &Grid::m_withInactive);
	d.Operation("Reposition", &Grid::Reposition);
}

REGISTER_COMPONENT(Grid)

} // namespace engine
