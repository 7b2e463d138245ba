/*
 * Keeps a row of sprites in step with the spawn charges of the parent board object. Start collects
 * the sprites and removes the whole visualizer where a count makes no sense; Update then reads the
 * charges in each frame and removes it when none are left.
 */
#include "board/looks/SpawnVisualizer.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/Reports.h"

void SpawnVisualizer::Start() {
	m_drawnObject = Object()->Parent() ? Object()->Parent()->Get<DrawnObject>() : nullptr;
	if (!m_drawnObject)
		return KillSelf("SpawnVisualizer was not a direct child of a DrawnObject. It needs to be. Suiciding now.");
	m_visualizers = Object()->GetAllBelow<engine::SpriteRenderer>();
	if (m_visualizers.empty())
		return KillSelf("SpawnVisualizer could not find any sprite renderers childed to it.");
	m_visualsEnabled = int(m_visualizers.size());
	if (!Game::InLevelOrHome())
		return KillSelf();

	const MatchObjectDefinition &kind = *m_drawnObject->Definition;
	// Infinite spawns and a missing spawn component are reported as mistakes, but an icon without
	// spawns is expected and goes silently.
	if (m_drawnObject->m_spawnComponent && kind.SpawnDefinition) {
		if (kind.SpawnDefinition->HasInfiniteSpawns())
			KillSelf("SpawnVisualizer was on an object that has infinite spawns, definition=" + kind.PrefabName);
	} else if (m_drawnObject->IsIcon) {
		KillSelf();
	} else {
		KillSelf("SpawnVisualizer was on an object that had no spawn component, definition=" + kind.PrefabName);
	}
}

void SpawnVisualizer::Update() {
	if (!m_drawnObject || !m_drawnObject->m_spawnComponent || m_drawnObject->m_spawnChargesLeft <= 0)
		KillSelf();
	else if (m_drawnObject->m_spawnChargesLeft < m_visualsEnabled)
		AlignToSpawnCount();
}

void SpawnVisualizer::AlignToSpawnCount() {
	// With 5 sprites and 3 charges, sprites 0 to 2 stay on and 3 and 4 go off. With 5 charges or
	// more Update doesn't call this.
	for (size_t i = 0; i < m_visualizers.size(); i++)
		m_visualizers[i]->SetEnabled(int(i) < m_drawnObject->m_spawnChargesLeft);
}

void SpawnVisualizer::KillSelf(const std::string &message) {
	// Disabled first, so that Update doesn't go on working while the destruction is pending.
	SetEnabled(false);
	if (!message.empty())
		Globals::ReportError(message);
	engine::Destroy(Object());
}

// A template has nothing to set in it.
void SpawnVisualizer::Describe(engine::Description<SpawnVisualizer> &d) {}
REGISTER_COMPONENT(SpawnVisualizer)
