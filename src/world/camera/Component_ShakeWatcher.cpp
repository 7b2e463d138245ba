/*
 * Compares the object's local position with the one kept from the frame before; Start makes the
 * first record so that the starting place itself does not count as shake.
 */
#include "world/camera/Component_ShakeWatcher.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

void Component_ShakeWatcher::Start() {
	RecordPosition();
}

void Component_ShakeWatcher::Update() {
	// Must come before RecordPosition, or the difference would be zero.
	ShakeAmountThisFrame = Object()->LocalPosition().XY() - m_lastFramePosition;
	RecordPosition();
}

void Component_ShakeWatcher::RecordPosition() {
	m_lastFramePosition = Object()->LocalPosition().XY();
}

// A template has nothing to set in it.
void Component_ShakeWatcher::Describe(engine::Description<Component_ShakeWatcher> &d) {}
REGISTER_COMPONENT(Component_ShakeWatcher)
