/*
 * Logs accounts in on this machine and lets the services recognise their tokens. The kit's login
 * calls start AskPlayer, which goes through LogIn on success and then answers. LogIn holds the
 * token in memory and puts its digest into LocalState, where AccountOf finds the account. LogOut
 * forgets only the token in memory; the digest stays on its shelf.
 */
#include "platform/local/LocalSocialKit.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/bytes/SecureRandom.h"
#include "engine/core/Routine.h"
#include "platform/SocialKit.h"
#include "platform/local/LocalState.h"

#include <nlohmann/json.hpp>

namespace {

// A token's digest leads to its account.
constexpr const char *TOKENS = "social_network/tokens";

bool s_isInitialized = false;
std::optional<SocialKit::AccessToken> s_token;
std::string s_loginResult = "cancelled";

// The state's file thus holds no token, only what one can be compared with.
std::string Digest(std::string_view token) {
	return engine::ToHex(engine::Sha256(token));
}

// The player of this machine grants whatever is asked.
engine::Routine AskPlayer(SocialKit::Answer answer) {
	co_await engine::NextFrame{};
	// Read after the wait, so a result set in the same frame as the call still counts.
	SocialKit::Result result{.Error = s_loginResult == "failed" ? "The login has failed." : "",
							 .Cancelled = s_loginResult == "cancelled"};
	if (result.Error.empty() && !result.Cancelled)
		LocalSocialKit::LogIn(s_loginResult);
	// Comes after LogIn, so whoever is answered already finds the new token as the current one.
	answer(result);
}

} // namespace

void LocalSocialKit::LogIn(const std::string &account) {
	std::string token = engine::ToHex(engine::SecureRandomBytes(24));
	LocalState state;
	state.Put(TOKENS, Digest(token), account);
	// Committed before the token becomes current. If this throws, the former login stays as it
	// was.
	state.Commit();
	s_token = {account, token};
	s_isInitialized = true;
}

void LocalSocialKit::LogOut() {
	s_token.reset();
}

void LocalSocialKit::SetLoginResult(std::string_view result) {
	s_loginResult = result;
}

std::optional<std::string> LocalSocialKit::AccountOf(LocalState &state, std::string_view token) {
	// Works in the caller's transaction, for a second LocalState would wait for that one to end.
	engine::Json account = state.Get(TOKENS, Digest(token));
	return account.is_string() ? std::optional(account.get<std::string>()) : std::nullopt;
}

namespace SocialKit {

bool IsInitialized() {
	return s_isInitialized;
}

std::optional<AccessToken> CurrentAccessToken() {
	return s_token;
}

void LogInWithReadPermissions(const std::vector<std::string> &, Answer answer) {
	engine::Routines::Start(AskPlayer(answer), "SocialKit");
}

void LogInWithPublishPermissions(const std::vector<std::string> &permissions, Answer answer) {
	LogInWithReadPermissions(permissions, answer);
}

} // namespace SocialKit
