#pragma once

#include "save/records/SaveRecord.h"

// The stored form of a TimeStamp.
struct SaveData_TimeStamp {
	static constexpr int Format = 1;

	uint64_t m_timestamp = 0;

	RECORD_OPERATIONS
};
