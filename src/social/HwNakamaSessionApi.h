#pragma once

#include "engine/core/Callback.h"
#include "foundation/NotBuilt.h"

#include <memory>
#include <string>
#include <utility>

// The connection to the game server, and the player's session on it. It never signs in yet.
class HwNakamaSessionApi {
public:
	struct ServerProfile {
		// A secret of the deployment.
		std::string serverKey;
		std::string host;
		int port = 443;
		bool isSecure = true;
	};

	explicit HwNakamaSessionApi(ServerProfile profile) : m_profile(std::move(profile)) { NotBuilt("friends"); }

	engine::Event<HwNakamaSessionApi &> OnAuthenticate;

private:
	ServerProfile m_profile;
};
