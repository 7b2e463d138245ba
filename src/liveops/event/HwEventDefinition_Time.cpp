// Spans of time as players read them.

#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/HwEventDefinition.h"

#include <algorithm>

using engine::Format;
namespace Script = ScriptLocalization::Script;

std::string HwEventDefinition::FormatTimeSpan(engine::TimeSpan span) {
	// An elapsed span turns into zero, so that no part is negative and the text ends up as the
	// seconds alone.
	span = std::max(span, engine::TimeSpan());
	// Smaller parts are cut off, not rounded: 1 day, 3 hours and 59 minutes shows the day and 3
	// hours.
	if (span.Days() > 0)
		return Format(Script::Time_Day_Plural(), span.Days()) + ", " + Format(Script::Time_Hour_Plural(), span.Hours());
	if (span.Hours() > 0)
		return Format(Script::Time_Hour_Plural(), span.Hours()) + ", " +
			   Format(Script::Time_Minute_Plural(), span.Minutes());
	std::string seconds = Format(Script::Time_Second_Plural(), span.Seconds());
	return span.Minutes() > 0 ? Format(Script::Time_Minute_Plural(), span.Minutes()) + ", " + seconds : seconds;
}

std::string HwEventDefinition::FormatTimeSpanWithUnits(engine::TimeSpan span) {
	span = std::max(span, engine::TimeSpan());
	// Days are folded into the hours: 1 day, 3 hours and 20 minutes gives 1 * 24 + 3 = 27 hours.
	// From an hour up the seconds are left out.
	if (int hours = span.Days() * 24 + span.Hours(); hours > 0)
		return Format(Script::Time_Hour_Unit(), hours) + ' ' + Format(Script::Time_Minute_Unit(), span.Minutes());
	std::string seconds = Format(Script::Time_Second_Unit(), span.Seconds());
	return span.Minutes() > 0 ? Format(Script::Time_Minute_Unit(), span.Minutes()) + ' ' + seconds : seconds;
}
