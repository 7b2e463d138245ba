/*
 * Leaves the camera where it is: moves, zoom and follow requests are ignored, and both position
 * queries return a default Vec3, whatever was asked before.
 */
#include "awaited/Awaited.h"
#include "ui/GuiManager.h"
#include "world/CameraManager.h"

AWAITED void CameraManager::CenterAt(float worldX, float worldY) {}
AWAITED void CameraManager::SetZoom(float zoom) {}
// Callers therefore take the layout for other screen shapes.
AWAITED bool GuiManager::Aspect4x3() {
	return false;
}
AWAITED engine::Vec3 GuiManager::GetScreenCenterInWorldSpace() {
	return {};
}
AWAITED engine::Vec3 CameraManager::Position() const {
	return {};
}
AWAITED void CameraManager::SetFollowTarget(engine::Ref<DrawnObject> target, bool useGlide) {}
