#include "awaited/Awaited.h"
#include "board/object/DrawnObject.h"
#include "save/TimeStamp.h"
#include "ui/sound/AudioClipRef.h"
#include "ui/text/FloatingText.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/TomeTip.h"

using engine::Ref;

// Work for creatures, and taps that ask first
AWAITED bool DrawnObject::AvailableForGeneralUse() const {
	return false;
}
AWAITED bool DrawnObject::HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const {
	return false;
}
AWAITED void DrawnObject::ShowConfirmationPopup() {
	ConfirmedTap();
}
AWAITED void DrawnObject::TapPaymentConfirmed() {}

AWAITED Ref<engine::AudioClip> AudioClipRef::AudioClip() const {
	return nullptr;
}
AWAITED FloatingText::Text FloatingText::CreateInfoText(const std::string &text, InfoTextColorID color,
	Ref<DrawnObject> overObject, TextAppearLocationID location) {
	return nullptr;
}
AWAITED void Localization_TextObjectToggler::SetText(const std::string &text, const std::string &unlocalizedPrepend,
	const std::string &unlocalizedAppend) {}
AWAITED bool TomeTip::ShowGameTip(GameTipTypeID tipID) {
	return false;
}
AWAITED void TimeStamp::SetToNow() {}
