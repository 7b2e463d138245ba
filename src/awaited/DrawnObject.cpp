#include "awaited/Awaited.h"
#include "board/object/DrawnObject.h"

using engine::Ref;

// Merging
AWAITED bool DrawnObject::IsValidInputCategoryMatch(Ref<DrawnObject> other) const {
	return false;
}
AWAITED bool DrawnObject::IsMergeableFromDragonBookUI() const {
	return false;
}
AWAITED bool DrawnObject::TryClaimForMatch(Ref<DrawnObject> requesterToIgnore) {
	if (requesterToIgnore == this || !Idle())
		return false;
	_matchState = MatchStateID::ReservedForMatch;
	return true;
}
AWAITED bool DrawnObject::EnoughMatchPartners() const {
	return false;
}
AWAITED bool DrawnObject::TryActivateMatch() {
	return false;
}
AWAITED void DrawnObject::ClearMatchPartners() {}
AWAITED void DrawnObject::CheckForMatchPartners_OffGrid() {}
AWAITED void DrawnObject::Update_Matching() {}
AWAITED void DrawnObject::TryChainReactionMatch() {}
AWAITED void DrawnObject::CreateMatchParticlesFor(Ref<DrawnObject> obj) {}
AWAITED void DrawnObject::PlayMatchCreatedSound() {}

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
