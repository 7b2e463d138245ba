// The interface's root and cameras, and the ways between pixels and the world.

#include "app/GameLoader.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/UIRoot.h"
#include "ui/GuiManager.h"
#include "world/camera/CameraManager.h"

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;
namespace Screen = engine::Screen;

// The root is looked up only while the stored reference is empty. A call that still finds none
// logs the error and returns an empty reference.
Ref<SceneObject> GuiManager::UIRoot() {
	if (!s_uiRoot)
		if (Ref<engine::UIRoot> root = engine::UIRoot::Current())
			s_uiRoot = root->Object();
	if (!s_uiRoot)
		engine::Log::Error("An instance of UIRoot is needed in the scene, but there is none.");
	return s_uiRoot;
}

// Goes through UIRoot, so a scene without a root logs both errors. The conversions below use the
// result without a test and therefore need a scene with an interface.
Ref<engine::Camera> GuiManager::UICamera() {
	if (!m_uiCamera)
		if (Ref<SceneObject> root = UIRoot())
			m_uiCamera = root->GetBelow<engine::Camera>();
	if (!m_uiCamera)
		engine::Log::Error("An instance of Camera under UIRoot is needed in the scene, but there is none.");
	return m_uiCamera;
}

float GuiManager::DPI() {
	return Screen::Dpi();
}

bool GuiManager::Aspect16x9() {
	return GameLoader::UseAspect16x9();
}

bool GuiManager::Aspect4x3() {
	return GameLoader::UseAspect4x3();
}

Vec3 GuiManager::GetScreenCenterInScreenSpace() {
	return {float(Screen::Width()) * 0.5f, float(Screen::Height()) * 0.5f, 0};
}

Vec3 GuiManager::GetScreenCenterInWorldSpace() {
	return CameraManager::Camera()->ScreenToWorld(GetScreenCenterInScreenSpace());
}

// The interface and the board have separate cameras, so the screen is the common ground: from
// position to pixels with one, from pixels to the board with the other.
Vec3 GuiManager::GetWorldPositionOfGUI(Ref<SceneObject> GuiObject) {
	return CameraManager::Camera()->ScreenToWorld(UICamera()->WorldToScreen(GuiObject->Position()));
}

// The same way by pixels, but back into the world through the camera of the interface's effects.
Vec3 GuiManager::GetUIParticleWorldSpacePositionOfGUI(Ref<SceneObject> GuiObject) {
	return CameraManager::UIVFX_Camera()->ScreenToWorld(UICamera()->WorldToScreen(GuiObject->Position()));
}

float GuiManager::GuiPixelsToScreenPixels(float guiPixels) {
	return UICamera()->WorldToScreen({guiPixels, 0, 0}).x * k_Lumo_UIRootScale.x;
}

// Position and size are cut to whole pixels separately. On a screen 101 pixels wide, 0.5 to 1
// gives x 50 and width 50, so the right edge lies at 100.
Rect GuiManager::GetScreenSpaceRectByRatio(float ratioStartX, float ratioStartY, float ratioEndX, float ratioEndY) {
	float width = float(Screen::Width());
	float height = float(Screen::Height());
	return {std::trunc(width * ratioStartX), std::trunc(height * ratioStartY),
			std::trunc((ratioEndX - ratioStartX) * width), std::trunc((ratioEndY - ratioStartY) * height)};
}

// Centres the rectangle: 800 of 1920 pixels start at 560. A size larger than the screen starts at
// 0 and is not reduced, so it runs out over the far edge.
Rect GuiManager::GetScreenSpaceRectOfSize(int pixelWidth, int pixelHeight) {
	return {float(std::max(0, (Screen::Width() - pixelWidth) / 2)),
			float(std::max(0, (Screen::Height() - pixelHeight) / 2)), float(pixelWidth), float(pixelHeight)};
}

Rect GuiManager::GetWorldSpaceRectOfScreenByRatio(float ratioStartX, float ratioStartY, float ratioEndX,
												  float ratioEndY) {
	Rect screen = GetScreenSpaceRectByRatio(ratioStartX, ratioStartY, ratioEndX, ratioEndY);
	Ref<engine::Camera> camera = CameraManager::Camera();
	// Screen y grows upwards, so the upper edge is y plus height.
	Vec3 upperLeft = camera->ScreenToWorld({screen.x, screen.y + screen.height});
	Vec3 lowerRight = camera->ScreenToWorld({screen.x + screen.width, screen.y});
	return {upperLeft.x, upperLeft.y, lowerRight.x - upperLeft.x, lowerRight.y - upperLeft.y};
}

void GuiManager::StretchBackdropSpriteAcrossScreen(Ref<engine::Widget> backdrop, Ref<SceneObject> transformToAnchorTo) {
	// A little over each edge, so that no seam shows.
	constexpr float OVERHANG = 5;
	// A second call reuses the anchor that the first one added.
	Ref<engine::Anchor> anchor = backdrop->Object()->GetOrAdd<engine::Anchor>();
	anchor->SetTarget(transformToAnchorTo);
	anchor->SetEdges(engine::EdgeAnchor{0, -OVERHANG}, engine::EdgeAnchor{1, OVERHANG}, engine::EdgeAnchor{1, OVERHANG},
					 engine::EdgeAnchor{0, -OVERHANG});
	anchor->UpdateAnchors();
}
