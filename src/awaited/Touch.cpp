/*
 * Reports objects as unavailable for general use and without actions at each autonomy level, and
 * turns a request for confirmation straight into a confirmed tap.
 */
#include "awaited/Awaited.h"
#include "board/object/DrawnObject.h"
#include "save/TimeStamp.h"

// Work for creatures, and taps that ask first
AWAITED bool DrawnObject::AvailableForGeneralUse() const {
	return false;
}
AWAITED bool DrawnObject::HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const {
	return false;
}
AWAITED void DrawnObject::ShowConfirmationPopup() {
	// ConfirmedTap runs before this returns, so the caller must expect its effects at once.
	ConfirmedTap();
}
AWAITED void DrawnObject::TapPaymentConfirmed() {}

AWAITED void TimeStamp::SetToNow() {}
