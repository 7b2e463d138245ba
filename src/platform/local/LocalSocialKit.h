#pragma once

#include <optional>
#include <string>
#include <string_view>

class LocalState;

// This machine's kit of the social network. It is neither initialised nor logged in until somebody logs it in, with an
// account of `data/services/social_network.txt`.
namespace LocalSocialKit {

// Each login gets a new token, which the local services accept from then on.
void LogIn(const std::string &account);
void LogOut();
// What the kit's own logins end with: "cancelled" as at first, "failed", or any other text as the account.
void SetLoginResult(std::string_view result);

// The services learn here whose a token is. None for a token that no login has got.
std::optional<std::string> AccountOf(LocalState &state, std::string_view token);

} // namespace LocalSocialKit
