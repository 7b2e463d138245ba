#pragma once

#include "engine/core/Vector.h"
#include "save/records/SaveRecord.h"

// Where the camera stood, and how much it showed, so that the player comes back to the same view.
struct SaveData_Camera {
	static constexpr int Format = 1;

	engine::Vec3 m_position;
	float m_orthographicSize = 0;

	RECORD_OPERATIONS
};
