#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

class DrawnObject;

// Offers a second copy of what a merge has just made, in a glass case beside it.
class HwProgressionDupeController : public Singleton<HwProgressionDupeController> {
public:
	void CreateCase(engine::Ref<DrawnObject> mainNewObject) { NotBuilt("shops"); }
};
