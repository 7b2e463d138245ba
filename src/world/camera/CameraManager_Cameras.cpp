/*
 * Finds the cameras and the shake watcher for code that holds no reference to them.
 */
#include "engine/core/Layers.h"
#include "engine/graphics/Camera.h"
#include "world/camera/CameraManager.h"

engine::Ref<engine::Camera> CameraManager::Camera() {
	return engine::Camera::Main();
}

engine::Ref<engine::Camera> CameraManager::UIVFX_Camera() {
	// The first camera that draws the effects layer wins; without one the main camera serves.
	for (engine::Camera *camera : engine::Camera::InOrder())
		if (camera->Draws(engine::Layers::EFFECTS))
			return camera;
	return Camera();
}

engine::Ref<Component_ShakeWatcher> CameraManager::ShakeHandler() {
	return Instance ? Instance->m_shakeHandler : nullptr;
}
