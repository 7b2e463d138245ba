#pragma once

#include "framework/Context.h"

#include <any>
#include <string>

// A base for counters that are kept by name. The counters of a visit are plain fields of LevelStats instead.
class AbstractQDStats {
public:
	virtual ~AbstractQDStats() = default;
	virtual void Reset() = 0;
	void HardReset() { statMap.Clear(); }

protected:
	KeyValueContainer<std::string, std::any> statMap;
};
