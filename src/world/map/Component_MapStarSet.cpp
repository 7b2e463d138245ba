/*
 * Builds the row of stars at a place on the map, and writes a plain number of stars at the camp. A
 * row finds its WorldMapLocation among its parents, takes the level from it, makes one pair per
 * star, and then sets fill and visibility. TryInitialize guards this with a flag, so Start and
 * UpdateVisibility may come in either order. A home area gets no row: there the component removes
 * itself.
 */
#include "world/map/Component_MapStarSet.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/text/TextMesh.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "level/LevelData.h"
#include "save/records/SaveData_Level.h"
#include "world/map/WorldMapLocation.h"

using engine::Ref;
using engine::Vec3;

// Exactly one of the two objects is on, so a star is never both or neither.
void Component_MapStarPair::SetStarFill(bool isFilled) {
	Star_Filled->SetActive(isFilled);
	Star_Unfilled->SetActive(!isFilled);
}

void Component_MapStarPair::Describe(engine::Description<Component_MapStarPair> &d) {
	d.Field("Star_Unfilled", &Component_MapStarPair::Star_Unfilled);
	d.Field("Star_Filled", &Component_MapStarPair::Star_Filled);
}
REGISTER_COMPONENT(Component_MapStarPair)

// ---- The row ----

void Component_MapStarSet::Start() {
	TryInitialize();
}

// No level or a secret one gives 0, a challenge gives 3 whatever its goals, and other levels give
// one star per active goal.
int Component_MapStarSet::NumDisplayStars() const {
	if (!m_levelData || m_levelData->IsSecret)
		return 0;
	return m_levelData->IsChallenge ? 3 : int(m_levelData->ActiveStarGoals.size());
}

void Component_MapStarSet::TryInitialize() {
	if (m_initialized)
		return;
	// Set before the work, because UpdateVisibility at the end calls back into this method and
	// would otherwise go round without end. It also means that a failed search for the location
	// isn't tried again.
	m_initialized = true;
	LockInParentMapLocation();
	if (!m_levelData)
		return;
	if (m_levelData->IsAHomeArea) {
		SetEnabled(false);
		engine::Destroy(this);
		return;
	}
	InitStarPairs();
	UpdateFillOfStarPairs();
	UpdateVisibility();
}

// On failure this reports which case it was, no parent or no location above, and destroys the
// component. m_levelData then stays empty, which is how TryInitialize knows to stop.
void Component_MapStarSet::LockInParentMapLocation() {
	if (Object()->Parent())
		m_worldMapLocation = Object()->GetAbove<WorldMapLocation>();
	if (m_worldMapLocation) {
		m_levelData = m_worldMapLocation->ActiveLevelData();
		return;
	}
	Globals::ReportError(
		Object()->Parent()
			? "Component_MapStarSet could not find WorldMapLocation in parent hierarchy."
			: "Component_MapStarSet seems to have no parent! It should be attached to a WorldMapLocation.");
	engine::Destroy(this);
}

// Appends to m_starPairs, so a second call would lengthen the row; TryInitialize calls it once.
// The positions come last, as they depend on the final number of stars.
void Component_MapStarSet::InitStarPairs() {
	for (int i = 0; i < NumDisplayStars(); i++) {
		Ref<engine::SceneObject> star = Globals::CreateFromPrefab("MapLevel_StarPair");
		if (!star)
			return;
		star->SetParent(Object(), false);
		m_starPairs.push_back(star->Get<Component_MapStarPair>());
	}
	ResetPosition();
}

void Component_MapStarSet::UpdateFillOfStarPairs() {
	// Stars fill from the left: with 2 of 3 earned, indices 0 and 1 are filled and 2 is not.
	for (size_t i = 0; i < m_starPairs.size(); i++)
		m_starPairs[i]->SetStarFill(int(i) < m_levelData->DisplayStars());
}

// Switches the whole object off for a place without stars, and never on again. Without a level it
// changes nothing.
void Component_MapStarSet::UpdateVisibility() {
	TryInitialize();
	if (m_levelData && (NumDisplayStars() == 0 || m_levelData->IsAHomeArea))
		Object()->SetActive(false);
}

void Component_MapStarSet::ResetPosition() {
	if (m_starPairs.empty())
		return;
	// The width is measured in world units but positions are local, hence the division by the
	// location's scale below.
	float width = m_starPairs.front()->Star_Unfilled->Get<engine::Renderer>()->WorldBounds().Size().x;
	float scale = m_worldMapLocation->Object()->LocalScale().x;
	for (size_t i = 0; i < m_starPairs.size(); i++) {
		Ref<engine::SceneObject> star = m_starPairs[i]->Object();
		// Centres the row on its parent. Three stars of width 2 start at 1 - 3 = -2 and stand at
		// -2, 0 and 2; with a scale of 2 that becomes -1, 0 and 1.
		float x = width / 2 - width * float(m_starPairs.size()) / 2 + float(i) * width;
		star->SetLocalPosition({x / scale, 0, star->LocalPosition().z});
	}
}

// The scale must be set before the positions, since ResetPosition measures the width of the star
// as it is then.
void Component_MapStarSet::WorldMapV2_ResetScaleAndPosition() {
	for (const Ref<Component_MapStarPair> &star : m_starPairs)
		star->Object()->SetLocalScale({2, 2, 1});
	ResetPosition();
}

// A template has nothing to set in it.
void Component_MapStarSet::Describe(engine::Description<Component_MapStarSet> &d) {}
REGISTER_COMPONENT(Component_MapStarSet)

// ---- The camp's ----

void CampMapStarTally::Start() {
	Ref<WorldMapLocation> location = Object()->GetAbove<WorldMapLocation>();
	if (!location) {
		Globals::ReportError(
			"CampMapStarTally script is on an object that doesn't have any parent with a World Map Location.");
		return;
	}
	const auto &stats = location->ActiveLevelData()->HomeStats;
	// Missing stats count as 0 stars, and below 1 the whole object is hidden instead of showing a
	// zero. The text object is looked for only when there is a number to write.
	int stars = stats ? stats->m_starsEarned : 0;
	if (stars < 1)
		Object()->SetActive(false);
	else if (Ref<engine::TextMesh> text = Object()->GetBelow<engine::TextMesh>())
		text->SetText(engine::ToText(stars));
	else
		Globals::ReportError("The text object needed to display the star count is missing.");
}

// A template has nothing to set in it.
void CampMapStarTally::Describe(engine::Description<CampMapStarTally> &d) {}
REGISTER_COMPONENT(CampMapStarTally)
