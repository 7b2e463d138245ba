#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"

#include <optional>
#include <string>

// The port to the store's package that asks players to rate the game. It decides when to ask, and the game tells it
// what the player has answered. This machine's form is in local/LocalRating.cpp.
namespace RatingPackage {

enum class Answer { Rate, Decline, RemindLater };
enum class Error {
	BundleIdDoesNotMatchAppStore,
	AppNotFoundOnAppStore,
	NotTheLatestVersion,
	NetworkError,
	AppStoreIDNotFound,
	UnableToOpenRatingPage
};
ENUM_NAMES(Error, BundleIdDoesNotMatchAppStore, AppNotFoundOnAppStore, NotTheLatestVersion, NetworkError,
		   AppStoreIDNotFound, UnableToOpenRatingPage)

// Fires when the player is to be asked.
inline engine::Event<> OnPrompt;
inline engine::Event<Error> OnFailure;

// The game names its version first, for the package asks once in each.
void Start(const std::string &version);
bool ShouldPromptForRating();
void PromptIfNetworkAvailable();
// A wish to rate opens the store's page.
void Tell(Answer answer);
bool WasRemindLaterChosen();
bool HasDeclinedAnyVersion();
bool HasRatedThisVersion();
// Forgets all prompts and answers.
void Reset();

} // namespace RatingPackage

namespace LocalRating {

// From now on every prompt ends in this error. With none they work again.
void SetFailure(std::optional<RatingPackage::Error> error);

} // namespace LocalRating
