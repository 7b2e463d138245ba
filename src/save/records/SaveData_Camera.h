#pragma once

#include "engine/core/Vector.h"
#include "save/records/SaveRecord.h"

struct SaveData_Camera {
	static constexpr int Format = 1;

	engine::Vec3 m_position;
	float m_orthographicSize = 0;

	RECORD_OPERATIONS
};
