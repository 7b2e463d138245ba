/*
 * Follows the main camera in LateUpdate, after the frame's ordinary updates, and once on being
 * enabled, so that its first picture is in place too.
 */
#include "world/cinematics/InFrontOfCamera.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"

void InFrontOfCamera::LateUpdate() {
	constexpr float HALF_HEIGHT = 3;
	engine::Ref<engine::Camera> camera = engine::Camera::Main();
	if (!camera)
		return;
	// A camera size of 3 gives scale 1, and 6 gives 2.
	float scale = camera->orthographicSize / HALF_HEIGHT;
	Object()->SetPosition(camera->Object()->Position() + engine::Vec3(0, 0, 1));
	Object()->SetLocalScale({scale, scale, 1});
}

void InFrontOfCamera::Leave() {
	engine::Destroy(Object());
}

void InFrontOfCamera::Describe(engine::Description<InFrontOfCamera> &d) {
	d.Operation("Leave", &InFrontOfCamera::Leave);
}
REGISTER_COMPONENT(InFrontOfCamera)
