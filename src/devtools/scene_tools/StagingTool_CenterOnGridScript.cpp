/*
 * Moves an object to the nearest fitting place on the board. The position goes from world to grid
 * coordinates, is snapped there on each axis by that axis's number of tiles, and goes back to the
 * world with its z unchanged.
 */
#include "devtools/scene_tools/StagingTool_CenterOnGridScript.h"

#include "board/grid/Board.h"
#include "engine/core/Description.h"

#include <cmath>

using engine::Vec2;

namespace {

// The middle of an odd number of tiles is the middle of a cell, and that of an even number a corner.
float Snap(float coordinate, int tiles) {
	// Truncation goes towards zero, so the rest has the sign of the coordinate: -2.3 gives -2 and
	// -0.3. One tile then lands at -2.5, and two tiles at -2.
	float whole = std::trunc(coordinate), rest = coordinate - whole;
	if (tiles % 2 != 0)
		return whole + (rest >= 0 ? 0.5f : -0.5f);
	// The step goes away from zero: 2.7 becomes 3 and -2.7 becomes -3. Exactly half doesn't step,
	// so 2.5 becomes 2.
	return std::abs(rest) > 0.5f ? whole + std::copysign(1.0f, rest) : whole;
}

} // namespace

void StagingTool_CenterOnGridScript::SnapToGameGrid() {
	engine::Vec3 position = Object()->Position();
	Vec2 grid = MapWorldToGrid(position.x, position.y);
	Vec2 world = MapGridToWorld(Snap(grid.x, m_tilesWide), Snap(grid.y, m_tilesDeep));
	Object()->SetPosition({world.x, world.y, position.z});
}

Vec2 StagingTool_CenterOnGridScript::MapWorldToGrid(float x, float y) {
	return Board::MapWorldToGrid({x, y});
}

Vec2 StagingTool_CenterOnGridScript::MapGridToWorld(float x, float y) {
	return Board::MapGridToWorld(x, y);
}

void StagingTool_CenterOnGridScript::Describe(engine::Description<StagingTool_CenterOnGridScript> &d) {
	d.Field("m_tilesWide", &StagingTool_CenterOnGridScript::m_tilesWide);
	d.Field("m_tilesDeep", &StagingTool_CenterOnGridScript::m_tilesDeep);
	d.Operation("SnapToGameGrid", &StagingTool_CenterOnGridScript::SnapToGameGrid);
}
REGISTER_COMPONENT(StagingTool_CenterOnGridScript)
