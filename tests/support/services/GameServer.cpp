/*
 * Lets a test watch the local game server and act on it. The journal of the loopback server is
 * read back under short names, and a coming answer can be fixed. OtherPlayer speaks to the server
 * through a client of its own. Its requests are coroutines, and Await turns each into a plain
 * blocking call by running the game until the routine is done. The constructor signs in first,
 * because every later request passes on the session which that fills.
 */
#include "support/services/GameServer.h"

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/Json.h"
#include "platform/Deployment.h"
#include "support/Journey.h"

#include <stdexcept>

#include <nlohmann/json.hpp>

namespace {

// Catches inside the routine, as the exception has to cross from the scheduler to the caller of
// Await. The variable belongs to that caller and must outlive the routine.
engine::Routine KeepFailure(engine::Routine routine, std::exception_ptr &failure) {
	try {
		co_await std::move(routine);
	} catch (...) {
		failure = std::current_exception();
	}
}

std::string NameOf(const LoopbackServer::Request &request) {
	constexpr std::string_view VERSION = "/v2/", CALL = "/v2/rpc/";
	// The longer prefix is tested first, since "/v2/rpc/send_gift" starts with "/v2/" too. It
	// becomes "send_gift", while a GET of "/v2/account" becomes "GET account".
	if (request.path.starts_with(CALL))
		return request.path.substr(CALL.size());
	return request.path.ends_with("/device") ? "sign-in" : request.method + " " + request.path.substr(VERSION.size());
}

} // namespace

void Await(engine::Routine routine) {
	std::exception_ptr failure;
	engine::RoutineHandle running = engine::Routines::Start(KeepFailure(std::move(routine), failure));
	if (!Journey::Wait([&] { return running.Done(); })) {
		// The routine still refers to `failure` on this stack, so it is stopped before the
		// exception unwinds it.
		running.Stop();
		throw std::runtime_error("The routine never ends");
	}
	if (failure)
		std::rethrow_exception(failure);
}

namespace LocalGameServer {

std::vector<std::string> Names() {
	std::vector<std::string> names;
	for (const LoopbackServer::Request &request : LoopbackServer::Journal())
		if (request.service == SERVICE)
			names.push_back(NameOf(request));
	return names;
}

std::vector<LoopbackServer::Request> Requests(std::string_view name) {
	std::vector<LoopbackServer::Request> requests = LoopbackServer::Journal();
	// The service is compared first, because NameOf cuts off "/v2/" by length and counts on a path
	// of this server.
	std::erase_if(requests, [&](const auto &request) { return request.service != SERVICE || NameOf(request) != name; });
	return requests;
}

void FixCall(std::string_view name, std::string_view envelope) {
	LoopbackServer::FixAnswer(SERVICE, "/rpc/" + std::string(name), engine::PrintJson({{"payload", envelope}}));
}

OtherPlayer::OtherPlayer(const std::string &campName, int dragonPower)
	: client(Deployment::Get().game_server.Address(), Deployment::Get().game_server.key) {
	// The hash is the same for the same name, so a second OtherPlayer with that camp name signs in
	// as the same device.
	const std::string device = engine::ToHex(engine::Md5(campName));
	Await(client.AuthenticateDevice(device, session));
	Call("set_tarnquill_id", Request::Of("tarnquill_id", "user-" + device));
	Call("update_account", HwJson::Serialize(Request::UpdateInfo{campName, "Profile_picture_3"}));
	Call("update_user_stats", HwJson::Serialize(Payload::Stats{.dragon_power = dragonPower}));
}

Response OtherPlayer::Call(const std::string &name, std::optional<std::string> payload) {
	std::string answer;
	Await(client.Rpc(session, name, std::move(payload), answer));
	return Response::Read(answer);
}

int OtherPlayer::SendGift(const std::string &id, const std::string &kind) {
	return Call("send_gift", engine::PrintJson({{"user_id", id}, {"gift_id", kind}})).status_code;
}

std::vector<GameServer::Notification> OtherPlayer::Inbox() {
	GameServer::NotificationList list;
	Await(client.ListNotifications(session, 100, "", list));
	return list.notifications;
}

} // namespace LocalGameServer
