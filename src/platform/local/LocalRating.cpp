// The rating package of this machine. It wants to prompt until it has done so, or was answered, in this version.

#include "engine/files/Preferences.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "platform/RatingPackage.h"

namespace Preferences = engine::Preferences;

namespace {

// Each key holds the version in which it last happened.
constexpr const char *PROMPTED = "Rating.Prompted";
constexpr const char *RATED = "Rating.Rated";
constexpr const char *DECLINED = "Rating.Declined";
constexpr const char *PUT_OFF = "Rating.PutOff";

// Start must set this before the questions below mean anything, for they compare with it.
std::string s_version;
std::optional<RatingPackage::Error> s_failure;

// With "1.2" under the key and "1.3" running this is false, so a new version asks afresh without
// clearing anything.
bool HappenedInThisVersion(const char *key) {
	return Preferences::Has(key) && Preferences::GetText(key) == s_version;
}

void Remember(const char *key) {
	Preferences::SetText(key, s_version);
	Preferences::Save();
}

} // namespace

void LocalRating::SetFailure(std::optional<RatingPackage::Error> error) {
	s_failure = error;
}

namespace RatingPackage {

void Start(const std::string &version) {
	s_version = version;
}

bool ShouldPromptForRating() {
	// PUT_OFF isn't asked here; PROMPTED already keeps this false for the rest of the version.
	return !HappenedInThisVersion(PROMPTED) && !HappenedInThisVersion(DECLINED) && !HasRatedThisVersion();
}

void PromptIfNetworkAvailable() {
	// A failure stays in force until it is set to none. Nothing is remembered, so the package
	// still wants to prompt.
	if (s_failure) {
		OnFailure.Fire(*s_failure);
		return;
	}
	// Remembered before the event, so a handler that asks ShouldPromptForRating gets false.
	Remember(PROMPTED);
	OnPrompt.Fire();
}

void Tell(Answer answer) {
	// The answer is kept even if the store page then fails to open.
	Remember(answer == Answer::Rate ? RATED : answer == Answer::Decline ? DECLINED : PUT_OFF);
	if (answer == Answer::Rate && !Links::Open(Deployment::Get().store_page))
		OnFailure.Fire(Error::UnableToOpenRatingPage);
}

bool WasRemindLaterChosen() {
	return HappenedInThisVersion(PUT_OFF);
}

bool HasDeclinedAnyVersion() {
	return Preferences::Has(DECLINED);
}

bool HasRatedThisVersion() {
	return HappenedInThisVersion(RATED);
}

void Reset() {
	for (const char *key : {PROMPTED, RATED, DECLINED, PUT_OFF})
		Preferences::Delete(key);
	Preferences::Save();
}

} // namespace RatingPackage
