#pragma once

#include "engine/core/Callback.h"

#include <string>
#include <string_view>

// Decides whether a name that the player typed may be used. A name is refused when any piece of it is a listed word,
// also one that is spelled with digits; a few harmless names that hold such a piece are listed as safe. Both lists lie
// in data/lists.
namespace ProfanityCheck {

inline constexpr const char *k_badNamesFile = "bad_names";
inline constexpr const char *k_safeNamesFile = "safe_names";

bool IsProfane(std::string_view input);
// Only small Latin letters, blanks and hyphens are left; digits become the letters that they look like.
std::string GetReducedInput(std::string_view input);
void ShowNameNotAllowedModal(const std::string &input);
// The callback runs when the dialog has closed.
void ShowNameNotAllowedModal(const std::string &input, engine::Callback<> callback);

} // namespace ProfanityCheck
