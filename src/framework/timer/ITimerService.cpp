/*
 * Works out how long a timer has been running, and reads or writes its fields as JSON.
 */
#include "framework/timer/ITimerService.h"

#include "engine/core/Exception.h"
#include "foundation/text/HwJson.h"
#include "foundation/values/HwDate.h"

engine::TimeSpan TimerData::TimeSinceUnlockStarted() const {
	return HwDate::UtcNow() - ActivationTime;
}

void TimerData::Members(JsonMembers &json) {
	// The date travels as text. When reading, this string takes the stored text, which is parsed
	// below; a text that is no date throws.
	std::string activation = ActivationTime.IsoText();
	json("ID", ID);
	json("ActivationTime", activation);
	json("RemainingTime", RemainingTime);
	json("Duration", Duration);
	json("Status", Status);
	json("RemoteSyncFlag", RemoteSyncFlag);
	if (json.IsWriting())
		return;
	std::optional<engine::DateTime> date = engine::DateTime::Parse(activation);
	if (!date)
		throw engine::Exception("The timer \"" + ID + "\" has no date.");
	ActivationTime = *date;
}
