#include "awaited/Awaited.h"
#include "board/object/DrawnObject.h"

using engine::Ref;

// Fingers
AWAITED void DrawnObject::TryOccupyTargetMetaCellByPushingOccupants_OtherwiseInvalidPlacementDrop() {}
AWAITED bool DrawnObject::UpdateDragTargetFeedback(Ref<DrawnObject> dropTarget) {
	return false;
}
AWAITED void DrawnObject::DroppedOnPotentialActionObject(Ref<DrawnObject> potentialTarget, bool showFeedbackTextIfAvailable) {}
AWAITED void DrawnObject::CheckForDropOnMonsterActionTarget(bool showFeedbackTextIfAvailable) {}
AWAITED void DrawnObject::HideDropTargetHighlightAndInfo() {}
AWAITED void DrawnObject::Select() {}
AWAITED void DrawnObject::Deselect() {}
AWAITED void DrawnObject::HighlightGreen() {}
AWAITED void DrawnObject::RemoveHighlight() {}

// Taps and harvests
AWAITED void DrawnObject::Tapped() {}
AWAITED void DrawnObject::DoubleTapped() {}
AWAITED std::string DrawnObject::GetDescriptionForInfoBar() const {
	return "";
}
AWAITED void DrawnObject::TriggerTapBehavior() {}
AWAITED void DrawnObject::TryReplenishTap() {}
AWAITED void DrawnObject::DetachProgressBar() {}
AWAITED void DrawnObject::DieFromNoHP() {}
