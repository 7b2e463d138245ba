/*
 * Keeps the blocker enabled last as the active one, and tells whether a point hits its excepted
 * object.
 */
#include "world/input/BoardInputBlocker.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/input/Colliders.h"

using engine::Ref;

Ref<DrawnObject> BoardInputBlocker::ObjectAt(engine::Vec2 point) const {
	Ref<engine::Collider> outline = m_except->Get<engine::Collider>();
	Ref<Cell> cell = Board::Exists() ? Board::Instance()->GetCell(point.x, point.y) : nullptr;
	// Either the object's own outline or the cell that it occupies is enough.
	return (outline && outline->Contains(point)) || (cell && cell->Occupant() == m_except) ? m_except : nullptr;
}

void BoardInputBlocker::OnDisable() {
	// Another may have taken over since; that one must stay active.
	if (s_active == this)
		s_active = nullptr;
}

void BoardInputBlocker::Describe(engine::Description<BoardInputBlocker> &d) {
	d.Field("except", &BoardInputBlocker::m_except);
}
REGISTER_COMPONENT(BoardInputBlocker)
