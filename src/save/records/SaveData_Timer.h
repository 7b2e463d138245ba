#pragma once

#include "save/records/SaveData_RangeF.h"

// The stored form of a Timer. The range counts only where the flag says that there is one.
struct SaveData_Timer {
	static constexpr int Format = 1;

	float m_timeLeft = 0;
	float m_originalTime = 0;
	bool m_exists_timeRange = false;
	SaveData_RangeF m_timeRange;

	RECORD_OPERATIONS
};
