// Where a fog area stands, and which areas and squares lie beside it.
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"

#include <cmath>

using engine::Ref;

namespace {

// The four squares beside one, in the order in which they are asked.
constexpr int NEIGHBORS[][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

// A tile beside the board is reported.
bool IsOnBoard(IntCoordinate2D square, const Ref<DrawnObject> &tile, const char *report) {
	if (Board::Instance()->InBounds(square.X, square.Y, false))
		return true;
	Globals::ReportError(report + engine::ToText(square.X) + "," + engine::ToText(square.Y) +
						 " guid: " + engine::ToText(tile->GUID()));
	return false;
}

} // namespace

void Component_FogArea::LockInFinalPosition() {
	if (Fog.empty())
		return;
	engine::Vec2 sum;
	for (const Ref<DrawnObject> &tile : Fog)
		sum += tile->Root()->Position().XY();
	engine::Vec2 middle = sum / float(Fog.size());
	m_drawnObject->Root()->SetPosition({middle.x, middle.y + k_fogVerticalNudge, m_drawnObject->Root()->Position().z});
	// The sign stands in front of the fog, so that a tap on its text reaches it.
	m_drawnObject->UpdateZ(true);
}

IntCoordinate2D Component_FogArea::SquareBelow(const Ref<DrawnObject> &tile) {
	engine::Vec2 grid = Board::MapWorldToGrid(tile->Root()->Position().XY());
	return {int(std::floor(grid.x)), int(std::floor(grid.y))};
}

void Component_FogArea::FindNeighborFogAreas() {
	const FogMap &fog = *Board::Instance()->m_fogMap;
	for (const Ref<DrawnObject> &tile : Fog) {
		auto [x, y] = SquareBelow(tile);
		if (!IsOnBoard({x, y}, tile, "Fog is out of bounds in FindNeighbors(): "))
			continue;
		for (auto [dx, dy] : NEIGHBORS) {
			if (!Board::Instance()->InBounds(x + dx, y + dy, false))
				continue;
			FogGroupID group = fog.GetFogGroupId(x + dx, y + dy);
			if (group == FogGroupID::NONE || group == m_fogGroup || m_fogAreaNeighbors.ContainsKey(group))
				continue;
			if (Ref<Component_FogArea> area = fog.GetFogAreaAt(x + dx, y + dy))
				m_fogAreaNeighbors.Add(group, area);
		}
	}
}

bool Component_FogArea::IsUnfoggedAndNonNull(int x, int y) {
	return Board::Instance()->InBounds(x, y, false) && Board::Instance()->GetCell(x, y);
}

// An area is offered only where built land touches it.
void Component_FogArea::SetVisibilityBasedOnNeighbors() {
	if (!m_drawnObject)
		return;
	bool visible = IsAnyPremiumType();
	for (size_t i = 0; i < Fog.size() && !visible; i++) {
		if (!Fog[i])
			continue;
		auto [x, y] = SquareBelow(Fog[i]);
		if (!IsOnBoard({x, y}, Fog[i], "Fog is out of bounds in SetVisibilityBasedOnNeighbors: "))
			continue;
		for (auto [dx, dy] : NEIGHBORS)
			visible |= IsUnfoggedAndNonNull(x + dx, y + dy);
	}
	if (visible)
		EnableFogAreaVisibility();
	else
		DisableFogAreaVisibility();
}

void Component_FogArea::NotifyNeighborsToCheckVisibility() {
	for (auto &[group, area] : m_fogAreaNeighbors)
		if (area)
			area->SetVisibilityBasedOnNeighbors();
}
