#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/Widget.h"

#include <vector>

namespace engine {

enum class GridArrangement { Horizontal, Vertical };
ENUM_NAMES(GridArrangement, Horizontal, Vertical)

// Lays its object's children out in rows (Horizontal) or columns (Vertical), in their order. Inactive ones leave no
// gap.
//
// The first cell begins at the grid's own place. Each child is put so that its widget fills or centres in its cell.
class Grid : public Component {
public:
	// Called after each layout.
	Event<> Repositioned;

	void Reposition();
	// Lays out in this frame's late step, once for any number of changes.
	void RepositionLater() { m_repositionLater = true; }

	// The children that have a cell, in order.
	std::vector<Ref<SceneObject>> Cells() const;

	// The size of each cell; 0 is each child's own.
	Vec2 CellSize() const { return m_cellSize; }
	void SetCellSize(Vec2 size) { m_cellSize = size; }
	// Cells in a row or column before the next one begins; 0 is any number.
	int PerLine() const { return m_perLine; }
	void SetPerLine(int cells) { m_perLine = cells; }
	// The size of all cells together, as last laid out.
	Vec2 Size() const { return m_size; }

	static void Describe(Description<Grid> &d);

protected:
	void Start() override;
	void LateUpdate() override;

private:
	GridArrangement m_arrangement = GridArrangement::Horizontal;
	Vec2 m_cellSize{200, 200};
	Vec2 m_gap;
	int m_perLine = 0;
	// The side of the whole grid that lies at the object's place.
	Side m_pivot = Side::TopLeft;
	bool m_withInactive = false;
	bool m_repositionLater = false;
	Vec2 m_size;
};

} // namespace engine
