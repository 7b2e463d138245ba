#pragma once

#include "engine/web/Web.h"

#include <string>

// Every request to the parent firm's API bears a token: a digest of the player, the app and an expiry, under the
// deployment's key. Neither the token nor the key is ever logged.
namespace ParentFirmToken {

// The four headers of such a request. The token in them holds for a day.
engine::WebFields Headers(const std::string &playerId, const std::string &appId);

} // namespace ParentFirmToken
