#pragma once

#include "engine/core/Ref.h"

namespace engine {
class Camera;
}

// The camera over the board or the map.
class CameraManager {
public:
	static engine::Ref<engine::Camera> Camera();
	// Draws the effects that lie over the interface.
	static engine::Ref<engine::Camera> UIVFX_Camera();
};
