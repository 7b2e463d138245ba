#pragma once

#include "framework/IService.h"

#include <memory>

struct ABTestInstanceData;

// Knows the one A/B test that the player may be in. The start waits until it is loaded.
class IABTestService : public virtual IService {
public:
	virtual std::shared_ptr<const ABTestInstanceData> GetRegisteredTest() = 0;
	virtual bool IsInABTest() = 0;
	virtual bool IsABTestLoading() = 0;
	virtual bool IsABTestLoaded() = 0;
	virtual bool ForceToExitCurrentTest() = 0;
};
