#include "app/GameLoader.h"

#include "engine/graphics/Camera.h"
#include "world/CameraManager.h"

bool GameLoader::UseAspect16x9() {
	engine::Ref<engine::Camera> camera = CameraManager::Camera();
	return camera && camera->Aspect() >= 1.6777778f;
}
