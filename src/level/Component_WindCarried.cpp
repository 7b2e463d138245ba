#include "level/Component_WindCarried.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/values/Chance.h"
#include "ui/GuiManager.h"

void Component_WindCarried::Awake() {
	m_drawnObject = Get<DrawnObject>();
	// This band lies left of the screen, a little above its middle.
	engine::Rect band = GuiManager::GetWorldSpaceRectOfScreenByRatio(-0.3f, 0.75f, -0.1f, 0.45f);
	float height = Object()->LocalPosition().y + m_drawnObject->Height();
	float x = Globals::Random(band.x, band.x + band.width);
	float y = Globals::Random(band.y - height, band.y + band.height - height);
	m_drawnObject->SetRootPosition(x, y);
}

void Component_WindCarried::Update() {
	if (Game::IsSimulationPaused())
		return;
	// What the player has put on the land stays there.
	if (m_drawnObject->m_metaCell) {
		engine::Destroy(this);
		return;
	}
	if (m_drawnObject->Idle())
		m_drawnObject->MoveRootPositionAtSpeedInDirection(k_WindDirection, m_speed);
	const engine::Bounds &board = Board::Instance()->m_bounds;
	if (m_drawnObject->X() > board.max.x + k_killWhenThisFarPastBoardRatio * board.Size().x)
		m_drawnObject->DestroyDrawnObject();
}

// A template has nothing to set in it.
void Component_WindCarried::Describe(engine::Description<Component_WindCarried> &d) {}
REGISTER_COMPONENT(Component_WindCarried)
