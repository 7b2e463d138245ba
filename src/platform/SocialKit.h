#pragma once

#include "engine/core/Callback.h"
#include "engine/web/Web.h"

#include <optional>
#include <string>
#include <vector>

// The port to the social network's kit, which logs the player in and asks the network's graph in their name. It answers
// in a later frame.
namespace SocialKit {

// Tells who is logged in. Whoever has the text may ask the graph in that name.
struct AccessToken {
	std::string UserId;
	std::string TokenString;
};

// How a login or a question to the graph has ended.
struct Result {
	// The error is empty when there was none.
	std::string Error;
	bool Cancelled = false;
	std::string RawResult;
};
using Answer = engine::Callback<const Result &>;

enum class HttpMethod { GET, POST };

bool IsInitialized();
// Gives none while nobody is logged in.
std::optional<AccessToken> CurrentAccessToken();
inline bool IsLoggedIn() {
	return CurrentAccessToken().has_value();
}
void LogInWithReadPermissions(const std::vector<std::string> &permissions, Answer answer);
void LogInWithPublishPermissions(const std::vector<std::string> &permissions, Answer answer);

std::string AppId();
// Asks the graph. The path may have a query, and the form is for a POST.
void API(const std::string &path, HttpMethod method, Answer answer, engine::WebFields form = {});

} // namespace SocialKit
