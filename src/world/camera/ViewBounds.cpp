/*
 * Takes the size of the picture once in Awake, then makes the collider smaller by the size of the
 * widest view. Update does this again when the window's shape changes, and hands the new area to
 * the CameraManager.
 */
#include "world/camera/ViewBounds.h"

#include "engine/core/Description.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Colliders.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

void ViewBounds::Awake() {
	m_picture = Get<engine::BoxCollider>()->Size();
	Fit();
}

void ViewBounds::Update() {
	if (m_shape == float(engine::Screen::Width()) / float(engine::Screen::Height()))
		return;
	Fit();
	CameraManager::Instance->bounds = Get<engine::BoxCollider>()->WorldBounds();
}

void ViewBounds::Fit() {
	m_shape = float(engine::Screen::Width()) / float(engine::Screen::Height());
	// Widest zoom 10 and shape 1.5 give a view of 30 by 20; a picture of 40 by 30 leaves 10 by 10.
	float height = 2 * CameraManager::k_zoomWidest_WorldMap;
	Get<engine::BoxCollider>()->SetSize(
		{std::max(m_picture.x - height * m_shape, 0.1f), std::max(m_picture.y - height, 0.1f)});
}

// A template has nothing to set in it.
void ViewBounds::Describe(engine::Description<ViewBounds> &d) {}
REGISTER_COMPONENT(ViewBounds)
