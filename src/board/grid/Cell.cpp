/*
 * Gives a cell its place, its text form and its visible dressing. The wall and tufts follow from
 * which neighbour references are null, so the neighbours must be linked before InitWallsAndTufts
 * runs, and it has to run again when they change. The renderer and the red highlight are instead
 * fetched or made on first use and then kept.
 */
#include "board/grid/Cell.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/graphics/Renderer.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "level/land/Component_FilledWithDeath.h"

using engine::Ref;
using engine::SceneObject;
using engine::ToText;

namespace {

// Puts the new piece at its parent's origin; the result is null if nothing was made.
Ref<SceneObject> Attach(Ref<engine::Template> source, Ref<SceneObject> parent) {
	Ref<SceneObject> piece = engine::Instantiate(source, parent);
	if (piece)
		piece->SetLocalPosition({});
	return piece;
}

} // namespace

Ref<engine::Renderer> Cell::Renderer() const {
	// A failed lookup is not remembered, so the next call searches again.
	if (!m_renderer)
		m_renderer = Object()->GetBelow<engine::Renderer>(true);
	return m_renderer;
}

float Cell::X() const {
	return Center().x;
}

float Cell::Y() const {
	return Center().y;
}

engine::Vec2 Cell::Center() const {
	return Object()->Position().XY();
}

std::string Cell::UniqueCellID() const {
	return "Cell[" + ToText(m_xIndex) + "," + ToText(m_yIndex) + "]";
}

std::string Cell::ToString() const {
	return "Cell: [" + ToText(m_xIndex) + ", " + ToText(m_yIndex) + "] (" +
		   (Occupied() ? m_occupant->ToString() : "empty") + ")";
}

// ---- Walls and tufts ----

void Cell::InitWallsAndTufts() {
	bool changed = InitWalls();
	// A separate statement, because joining the calls with || would skip the tufts whenever the
	// wall had changed.
	changed |= InitTufts();
	if (changed && Dead())
		DeathComponent()->UpdateRendererSetAndAlignVisuals();
}

// The wall shows where the land ends towards the viewer: at the two edges that meet in the lowest corner.
bool Cell::InitWalls() {
	if (!VerticalFaceLocator)
		return false;
	bool wanted = !m_left || !m_down;
	// Already as wanted, so repeated calls neither stack walls nor report a change.
	if (wanted == bool(m_wall))
		return false;
	if (wanted) {
		m_wall = Attach(VerticalFacePrefabOverride ? VerticalFacePrefabOverride
												   : PrefabDB::GetPrefab(PrefabDB::kPrefabName_CellSide_BrownRock),
						VerticalFaceLocator);
		// If no wall was made this reports no change, and the next call tries again.
		return bool(m_wall);
	}
	engine::Destroy(m_wall);
	m_wall = nullptr;
	return true;
}

bool Cell::InitTufts() {
	if (TuftLocators.empty() || TuftPrefabs.empty())
		return false;
	if (TuftLocators.size() != 4 || TuftPrefabs.size() != 4) {
		Globals::ReportError("Cell has wrong number of tuft locators or tuft prefabs. Check the cell: " + Name());
		return false;
	}
	// Same order as the locators and prefabs, since one index serves all four lists.
	const bool wanted[] = {!m_up, !m_right, !m_down, !m_left};
	bool changed = false;
	for (size_t edge = 0; edge < 4; edge++) {
		if (wanted[edge] == bool(m_tufts[edge]))
			continue;
		if (wanted[edge]) {
			m_tufts[edge] = Attach(TuftPrefabs[edge], TuftLocators[edge]);
		} else {
			engine::Destroy(m_tufts[edge]);
			m_tufts[edge] = nullptr;
		}
		changed = true;
	}
	return changed;
}

// ---- Highlight ----

bool Cell::HighlightedRed() const {
	return m_redHighlight && m_redHighlight->IsActiveSelf();
}

void Cell::HighlightRed() {
	// Made once at the cell's position; Unhighlight only switches it off, so later calls reuse it.
	if (!m_redHighlight)
		m_redHighlight =
			engine::InstantiateAt(PrefabDB::GetPrefab(PrefabDB::kPrefabName_HighlightRed_Iso), Object()->Position());
	if (m_redHighlight)
		m_redHighlight->SetActive(true);
}

void Cell::Unhighlight() {
	if (HighlightedRed())
		m_redHighlight->SetActive(false);
}

void Cell::Describe(engine::Description<Cell> &d) {
	d.Field("VerticalFaceLocator", &Cell::VerticalFaceLocator);
	d.Field("VerticalFacePrefabOverride", &Cell::VerticalFacePrefabOverride);
	d.Field("TuftLocators", &Cell::TuftLocators);
	d.Field("TuftPrefabs", &Cell::TuftPrefabs);
	d.Field("IsSticky", &Cell::IsSticky);
}
REGISTER_COMPONENT(Cell)
