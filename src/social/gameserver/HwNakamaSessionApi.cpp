/*
 * Signs the device in to the game server, keeps the session's token in the preferences and makes
 * remote calls with that session. A sign-in restores or opens a session, reads the account, links
 * the player's user id, tries to link the social network and then fires OnAuthenticate. If the
 * session, the account or the id fails, session, account and stored token are cleared together. A
 * logout can happen during a wait, so the code then looks at the session again or compares the
 * logout counter.
 */
#include "social/gameserver/HwNakamaSessionApi.h"

#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/web/Failures.h"
#include "framework/SceneAttachment.h"
#include "framework/ServiceLocator.h"
#include "framework/user/IUserService.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/local/LoopbackServer.h"
#include "social/IFacebook.h"
#include "social/gameserver/Payload.h"

using engine::Routine;
using GameServer::ApiError;
using GameServer::Session;

namespace {

std::string AddressOf(const HwNakamaSessionApi::ServerProfile &profile) {
	// The port and isSecure have no effect when the host is empty.
	if (profile.host.empty())
		return LoopbackServer::Address("game_server");
	return engine::Format("{0}://{1}:{2}", profile.isSecure ? "https" : "http", profile.host, profile.port);
}

template <class Service>
Service *ServiceIfThere() {
	ServiceLocator &locator = ServiceLocator::Instance();
	return locator.HasService<Service>() ? locator.GetService<Service>() : nullptr;
}

void LogFailure(const char *step, std::string_view reason) {
	engine::Web::LogFailure("Nakama", step, reason);
}

} // namespace

HwNakamaSessionApi::ServerProfile HwNakamaSessionApi::ServerProfile::OfDeployment() {
	const auto &server = Deployment::Get().game_server;
	return {.serverKey = server.key, .host = server.host};
}

HwNakamaSessionApi::HwNakamaSessionApi(const ServerProfile &profile) : client(AddressOf(profile), profile.serverKey) {}

bool HwNakamaSessionApi::isAuthenticated() const {
	// A restored session alone isn't enough: the answer stays no until ReadAccount has filled the
	// account.
	if (session && !session->IsExpired() && account)
		return true;
	engine::Log::Error("[Nakama] session not authenticated!");
	return false;
}

Routine HwNakamaSessionApi::Authenticate(bool &isSignedIn) {
	return RunSequence(true, isSignedIn);
}

Routine HwNakamaSessionApi::RunSequence(bool mayRetry, bool &isSignedIn) {
	isSignedIn = false;
	// Taken before the first wait, so that the comparison further down notices a logout at any
	// point of the sequence.
	const int logouts = m_logouts;
	try {
		co_await OpenSession();
	} catch (const std::exception &failure) {
		LogFailure("The sign-in", failure.what());
		// A failure to open the session ends the sequence without a retry, unlike the failures
		// caught below.
		Invalidate();
		co_return;
	}
	try {
		co_await ReadAccount();
		// Stays true without a user service, so a missing service doesn't fail the sign-in.
		bool isLinked = true;
		if (IUserService *users = ServiceIfThere<IUserService>()) {
			// To sign in anew from here could go round without end, so a session that is gone fails the sequence.
			isLinked = isAuthenticated();
			if (isLinked)
				co_await SendTarnquillId(users->GetUserID(), isLinked);
		}
		if (!isLinked) {
			Invalidate();
			co_return;
		}
		co_await LinkSocialNetwork();
		// The player may have logged out while the network was being linked; then no listener is
		// told of a sign-in.
		if (!session)
			co_return;
		OnAuthenticate.Fire(*this);
	} catch (const std::exception &failure) {
		LogFailure("The sign-in", failure.what());
		// Must come before the retry. It deletes the stored token, so that OpenSession asks for a
		// new session instead of restoring the refused one.
		Invalidate();
		auto *refusal = dynamic_cast<const ApiError *>(&failure);
		if (!refusal || (refusal->grpcCode != ApiError::NOT_FOUND && refusal->grpcCode != ApiError::UNAUTHENTICATED))
			co_return;
		// Retry passes false for mayRetry, so a second refusal ends it. This run doesn't wait for
		// the new one, whose success is announced by OnAuthenticate.
		if (mayRetry && logouts == m_logouts)
			SceneAttachment::AttachCoroutine(Retry(shared_from_this()));
	}
	isSignedIn = isAuthenticated();
}

// Static, with its own shared pointer, so that the object lives until the detached run has ended.
Routine HwNakamaSessionApi::Retry(std::shared_ptr<HwNakamaSessionApi> self) {
	bool isSignedIn = false;
	co_await self->RunSequence(false, isSignedIn);
}

Routine HwNakamaSessionApi::OpenSession() {
	std::optional<Session> stored = Session::Restore(engine::Preferences::GetText(KEY_SESSION_AUTH_TOKEN));
	// A valid stored token takes the place of the session in memory. If either is still valid, the
	// server isn't asked.
	if (stored && !stored->IsExpired())
		session = stored;
	if (session && !session->IsExpired())
		co_return;
	engine::Log::Warning("[Nakama] Device authentication to host=" + client.Host());
	const int logouts = m_logouts;
	Session granted;
	co_await client.AuthenticateDevice(Device::UniqueIdentifier(), granted);
	// If the counter was 2 before the wait and is 3 now, the granted session belongs to a player
	// who has logged out, and it is neither used nor stored.
	if (logouts != m_logouts) {
		// The player may have signed in anew meanwhile.
		if (session)
			co_return;
		throw engine::Exception("The player has logged out during the sign-in.");
	}
	session = granted;
	engine::Preferences::SetText(KEY_SESSION_AUTH_TOKEN, granted.token);
	engine::Preferences::Save();
}

Routine HwNakamaSessionApi::ReadAccount() {
	GameServer::Account fetched;
	// Read into a local, so that a failed request leaves the present account alone.
	co_await client.GetAccount(session, fetched);
	// An answer that comes after a logout brings nothing back.
	if (session)
		account = std::move(fetched);
}

Routine HwNakamaSessionApi::SetTarnquillId(std::string id, bool &isLinked) {
	isLinked = isAuthenticated();
	// Where a user service exists, this sequence sends that service's id itself; the id given here
	// follows afterwards.
	if (!isLinked)
		co_await Authenticate(isLinked);
	if (isLinked)
		co_await SendTarnquillId(std::move(id), isLinked);
}

Routine HwNakamaSessionApi::SendTarnquillId(std::string id, bool &isLinked) {
	isLinked = false;
	// An empty id counts as not linked. In RunSequence that clears the session and fails the
	// sign-in.
	if (id.empty())
		co_return;
	try {
		Response response;
		co_await Call("set_tarnquill_id", Request::Of("tarnquill_id", id), response);
		isLinked = response.status_code == 1;
		if (!isLinked)
			LogFailure("set_tarnquill_id", engine::Format("Its status_code is {0}.", response.status_code));
	} catch (const std::exception &failure) {
		// Whatever has failed, the id isn't linked.
		LogFailure("set_tarnquill_id", failure.what());
	}
}

Routine HwNakamaSessionApi::LinkSocialNetwork() {
	IFacebook *network = ServiceIfThere<IFacebook>();
	// Links only when the account has no Facebook id yet and the player is logged in there.
	if (!account || !account->user.facebook_id.empty() || !network || !network->IsLoggedIn())
		co_return;
	try {
		co_await client.LinkFacebook(session, network->GetCurrentAccessToken(), true);
	} catch (const std::exception &failure) {
		// The error goes no further, so a failed link doesn't undo the sign-in.
		engine::Log::Exception(failure);
	}
}

Routine HwNakamaSessionApi::FetchAccount(bool &isFetched) {
	try {
		co_await ReadAccount();
		isFetched = true;
	} catch (const std::exception &) {
		// Any failure here drops the whole session, not just the account.
		Invalidate();
		isFetched = false;
	}
}

Routine HwNakamaSessionApi::Call(std::string name, std::optional<std::string> payload, Response &response) const {
	std::string answer;
	co_await client.Rpc(session, std::move(name), std::move(payload), answer);
	// Throws when the answer isn't a JSON object, so callers need to catch this as well as the
	// errors of the request.
	response = Response::Read(answer);
}

void HwNakamaSessionApi::Invalidate() {
	session.reset();
	account.reset();
	engine::Preferences::Delete(KEY_SESSION_AUTH_TOKEN);
	engine::Preferences::Save();
}

void HwNakamaSessionApi::Logout() {
	// RunSequence and OpenSession compare this counter after their waits. Invalidate alone doesn't
	// raise it, which is why a refused sign-in can still be retried.
	m_logouts++;
	Invalidate();
}

void HwNakamaSessionApi::Log(const std::string &message) {
	engine::Log::Info("[Nakama] " + message);
}
