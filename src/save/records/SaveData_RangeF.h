#pragma once

#include "save/records/SaveRecord.h"

// The stored form of a RangeF.
struct SaveData_RangeF {
	static constexpr int Format = 1;

	float m_min = 0;
	float m_max = 0;

	RECORD_OPERATIONS
};
