/*
 * Starts the rating package and sends its failures to tracking and to the error reports.
 */
#include "app/start/Rating.h"

#include "foundation/Reports.h"
#include "framework/HwApp.h"
#include "platform/RatingPackage.h"
#include "play_events/Track.h"

using RatingPackage::Error;

namespace {

// Sorts errors for tracking: the four named store errors keep their own name, NetworkError becomes
// "Network", and the rest get the prefix "Other: ", so that a new enum value is still tracked.
std::string TrackedTypeOf(Error error) {
	switch (error) {
	case Error::BundleIdDoesNotMatchAppStore:
	case Error::AppNotFoundOnAppStore:
	case Error::NotTheLatestVersion:
	case Error::AppStoreIDNotFound:
		return std::string(engine::EnumName(error));
	case Error::NetworkError:
		return "Network";
	default:
		return "Other: " + std::string(engine::EnumName(error));
	}
}

void ReportFailure(Error error) {
	Track::UnirateError(TrackedTypeOf(error));
	// The report carries the plain enum name, without the grouping used for tracking.
	Globals::ReportError(std::string(engine::EnumName(error)));
}

} // namespace

void StartRatingPackage() {
	RatingPackage::Start(AppSettings::version());
	// Added after Start(), so a failure raised inside that call does not reach ReportFailure.
	RatingPackage::OnFailure.Add(ReportFailure);
}
