#pragma once

#include "engine/core/Callback.h"
#include "platform/GameServerClient.h"

#include <memory>
#include <optional>
#include <string>

struct Response;

// The connection to the game server, and the player's session on it. Its token stays on the device, so that a later
// start goes on with it. Sequences may overlap, and the session may be gone after any wait.
//
// Its routines write their result into their last argument. They must be awaited by a routine that holds this object.
class HwNakamaSessionApi : public std::enable_shared_from_this<HwNakamaSessionApi> {
public:
	static constexpr const char *KEY_SESSION_AUTH_TOKEN = "__nakama_session_token";

	struct ServerProfile {
		static ServerProfile OfDeployment();

		// A secret of the deployment.
		std::string serverKey;
		// Without a host the game server of this machine answers.
		std::string host;
		int port = 443;
		bool isSecure = true;
	};

	explicit HwNakamaSessionApi(const ServerProfile &profile);

	// Writes an error to the log each time that it says no.
	bool isAuthenticated() const;

	// These three never throw.
	engine::Routine Authenticate(bool &isSignedIn);
	// Tells the server the player's user id at the makers' services. It signs in first where that is needed.
	engine::Routine SetTarnquillId(std::string id, bool &isLinked);
	engine::Routine FetchAccount(bool &isFetched);
	// Makes a remote call and reads its envelope. It throws what goes wrong.
	engine::Routine Call(std::string name, std::optional<std::string> payload, Response &response) const;
	// Forgets the session, the account and the stored token.
	void Invalidate();
	// Forgets them too, and an answer that is on its way brings none of them back.
	void Logout();

	static void Log(const std::string &message);

	engine::Event<HwNakamaSessionApi &> OnAuthenticate;
	const GameServer::Client client;
	std::optional<GameServer::Session> session;
	std::optional<GameServer::Account> account;

private:
	engine::Routine RunSequence(bool mayRetry, bool &isSignedIn);
	static engine::Routine Retry(std::shared_ptr<HwNakamaSessionApi> self);
	engine::Routine OpenSession();
	engine::Routine ReadAccount();
	engine::Routine SendTarnquillId(std::string id, bool &isLinked);
	engine::Routine LinkSocialNetwork();

	// Counts the logouts, so that a sign-in notices one during its wait.
	int m_logouts = 0;
};
