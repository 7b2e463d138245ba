#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/Widget.h"

#include <vector>

namespace engine {

enum class GridArrangement { Horizontal, Vertical };
ENUM_NAMES(GridArrangement, Horizontal, Vertical)

// Lays its object's children out in rows or columns, in their order. Inactive ones leave no gap.
class Grid : public Component {
public:
	// After each re-layout.
	Event<> Repositioned;

	// Lays out now.
	void Reposition();
	// Lays out in the next frame, for many changes in one.
	void RepositionLater() { m_repositionLater = true; }

	// The children that have a place, in order.
	std::vector<Ref<SceneObject>> Cells() const;
	Vec2 CellSize() const { return m_cellSize; }
	void SetCellSize(Vec2 size) { m_cellSize = size; }
	// Cells in a row (Horizontal) or in a column (Vertical) before the next one begins; 0 is any number.
	int PerLine() const { return m_perLine; }
	void SetPerLine(int cells) { m_perLine = cells; }

	static void Describe(Description<Grid> &d);

protected:
	void Start() override;
	void Update() override;

private:
	GridArrangement m_arrangement = GridArrangement::Horizontal;
	// A size of 0 is the widget's own, plus the gap.
	Vec2 m_cellSize{200, 200};
	Vec2 m_gap;
	int m_perLine = 0;
	// The side of the whole grid that lies on the object's place.
	Side m_pivot = Side::TopLeft;
	bool m_countInactive = false;
	bool m_repositionLater = false;
};

} // namespace engine
