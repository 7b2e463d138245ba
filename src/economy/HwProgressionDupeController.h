#pragma once

#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

class DrawnObject;

// Offers a second copy of what a merge has just made, in a glass case beside it.
class HwProgressionDupeController : public Singleton<HwProgressionDupeController> {
public:
	void CreateCase(engine::Ref<DrawnObject> mainNewObject) { NotBuilt("shops"); }

	// What the hooks of a case pass on, before it is bought and after.
	void OnProgressionDupeCaseCreation(engine::Ref<DrawnObject> glassCase) { NotBuilt("shops"); }
	void CustomCall_ProgressionDupeDialogOpen(engine::Ref<DrawnObject> glassCase) { NotBuilt("shops"); }
	void OnProgressionDupeCasePurchasedCreation(engine::Ref<DrawnObject> glassCase) { NotBuilt("shops"); }
	void CustomCall_ProgressionDupePurchasedTap(engine::Ref<DrawnObject> glassCase) { NotBuilt("shops"); }
};
