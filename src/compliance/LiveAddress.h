#pragma once

#include "framework/HwApp.h"

#include <string>

// The data policy, moderation, the IP lookup and the risk service exist for staging and production alone. In any other
// environment their address is empty, so that a request fails before it is sent.
inline std::string LiveAddress(const std::string &address) {
	HwEnvironment environment = HwApp::Environment();
	return environment == HwEnvironment::STAGING || environment == HwEnvironment::PRODUCTION ? address : std::string();
}
