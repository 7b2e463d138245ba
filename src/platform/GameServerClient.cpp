/*
 * Turns calls into HTTP requests to the game server and its JSON answers into records.
 * AuthenticateDevice goes straight to Send, as it has no session yet, and fills the Session that
 * the other requests need; Session::Restore makes one from a token's text. Those requests go
 * through Ask, which adds the token, or through Tell when the answer's content doesn't matter.
 * Both end in Send, which throws for a failed request, so the code after a co_await sees only a
 * JSON object from a request that succeeded.
 */
#include "platform/GameServerClient.h"

#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "engine/text/FirstWords.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "engine/time/DateTime.h"
#include "engine/web/Web.h"

#include <nlohmann/json.hpp>

using engine::Json;
using engine::Routine;

namespace GameServer {

namespace {

// A list of friends that goes on for longer than this is taken for one that never ends.
constexpr int MAX_PAGES = 100;

// Gives the default for a member that is missing or null, and throws for one of another type.
template <class T>
T Member(const Json &object, const char *name) {
	// Looking for a member in something that is no object finds nothing, so without this check a
	// malformed answer would pass as one full of defaults.
	if (!object.is_object())
		throw engine::Exception("The game server's answer has another shape.");
	auto member = object.find(name);
	return member == object.end() || member->is_null() ? T() : member->template get<T>();
}

// The texts fill the fields of User by position, so both orders must stay the same.
User ReadUser(const Json &json) {
	auto text = [&](const char *name) { return Member<std::string>(json, name); };
	return {text("id"),         text("username"),    text("display_name"),
			text("avatar_url"), text("facebook_id"), text("metadata")};
}

// Adds one value of that name to the address's query for each text.
std::string With(std::string address, const char *name, const Client::Texts &values) {
	// Ids "a" and "b" turn "/v2/user" into "/v2/user?ids=a&ids=b": the second finds the question
	// mark that the first added. No values leave the address as it is. Escaping keeps an "&"
	// inside a value from starting another parameter.
	for (const std::string &value : values)
		address += (address.find('?') == address.npos ? "?" : "&") + (name + ("=" + engine::Web::Escape(value)));
	return address;
}

std::string WithPlayers(std::string address, const Client::Texts &ids, const Client::Texts &usernames) {
	return With(With(std::move(address), "ids", ids), "usernames", usernames);
}

// Throws a plain Exception when no reply came or a successful one is no object, and an ApiError
// when the server refused. The answer may be overwritten even then.
Routine Send(engine::WebRequest request, Json &answer) {
	request.headers.push_back({"Accept", "application/json"});
	if (request.method == "POST")
		request.headers.push_back({"Content-Type", "application/json"});
	std::shared_ptr<engine::WebReply> reply = engine::Web::Send(std::move(request));
	co_await reply;
	if (!reply->Error().empty())
		throw engine::Exception("The game server did not answer: " + reply->Error());
	// The reader's own message would show a piece of the text, which may be a token.
	answer = engine::TryReadJson(reply->Body());
	if (!reply->Succeeded()) {
		// The test for an object comes first because looking up a name in an array would throw. A
		// name that is missing gives null, which fails the tests of type.
		bool isTold = answer.is_object() && answer["code"].is_number_integer() && answer["message"].is_string();
		throw isTold ? ApiError(reply->Status(), answer["code"], answer["message"]) : ApiError(reply->Status(), 0, "");
	}
	if (!answer.is_object())
		throw engine::Exception("The game server's answer is no JSON object.");
}

// The session, address and body are taken by value so that they live in the routine while it
// waits. The method is only a pointer, so pass a literal.
Routine Ask(Client::AnySession session, const char *method, std::string address, std::string body, Json &answer) {
	if (!session)
		throw engine::Exception("There is no session at the game server.");
	engine::WebRequest request{.url = std::move(address), .method = method, .body = std::move(body)};
	request.headers.push_back({"Authorization", "Bearer " + session->token});
	co_await Send(std::move(request), answer);
}

// A request whose answer says nothing.
Routine Tell(Client::AnySession session, const char *method, std::string address, std::string body = {}) {
	// Ask writes to this through a reference, so Tell has to wait here itself instead of handing
	// on Ask's routine.
	Json answer;
	co_await Ask(std::move(session), method, std::move(address), std::move(body), answer);
}

} // namespace

// Whoever catches it may log it, and the server's message may hold a token.
ApiError::ApiError(int httpStatus, int grpcCode, const std::string &message)
	: Exception(engine::Format("The game server answered {0} with code {1}. {2}", httpStatus, grpcCode,
							   engine::FirstWords(message))),
	  httpStatus(httpStatus), grpcCode(grpcCode) {}

std::optional<Session> Session::Restore(const std::string &token) {
	// A token goes into a header as it is.
	constexpr const char *LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.=";
	auto parts = engine::Split(token, '.');
	if (parts.size() != 3 || token.find_first_not_of(LETTERS) != token.npos)
		return std::nullopt;
	// The middle one of the three parts holds the claims. One that can't be decoded is read as an
	// empty text, which is no object, and is refused below.
	Json claims = engine::TryReadJson(engine::FromBase64Url(parts[1]).value_or(""));
	if (!claims.is_object() || !claims["uid"].is_string() || !claims["exp"].is_number_integer())
		return std::nullopt;
	// The user's id and the expiry are required, but a missing name is merely empty.
	return Session{token, claims["uid"], claims["usn"].is_string() ? claims["usn"] : "", claims["exp"]};
}

bool Session::IsExpired() const {
	// In the very second of the expiry the token still counts as valid.
	return engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds() > double(expiry);
}

std::string Client::Host() const {
	std::string host = m_address.substr(m_address.find("://") + 3);
	return host.substr(0, host.find_first_of(":/"));
}

Routine Client::AuthenticateDevice(std::string deviceId, Session &session) const {
	engine::WebRequest request{.url = m_address + "/v2/account/authenticate/device?create=true",
							   .method = "POST",
							   .body = engine::PrintJson({{"id", deviceId}})};
	// Basic authorization joins a name and a password with a colon. The key is the name and the
	// password is empty, so the colon must stay.
	request.headers.push_back({"Authorization", "Basic " + engine::ToBase64(m_serverKey + ":")});
	Json answer;
	co_await Send(std::move(request), answer);
	std::optional<Session> granted = Session::Restore(Member<std::string>(answer, "token"));
	if (!granted)
		throw engine::Exception("The game server gave no token.");
	// The caller's session changes only here, so a failed sign-in leaves the old one in place.
	session = std::move(*granted);
}

Routine Client::GetAccount(AnySession session, Account &account) const {
	Json answer;
	co_await Ask(std::move(session), "GET", m_address + "/v2/account", "", answer);
	// An answer without a user throws, since ReadUser is then given null and not an object.
	account = {ReadUser(Member<Json>(answer, "user"))};
}

Routine Client::Rpc(AnySession session, std::string name, std::optional<std::string> payload,
					std::string &answer) const {
	Json reply;
	// The body is the payload's text as one JSON string.
	std::string body = payload ? engine::PrintJson(*payload) : "";
	// No payload means a GET without a body. An empty payload is still a POST, whose body is a
	// pair of quotes.
	co_await Ask(std::move(session), payload ? "POST" : "GET", m_address + "/v2/rpc/" + engine::Web::Escape(name), body,
				 reply);
	answer = Member<std::string>(reply, "payload");
}

Routine Client::LinkFacebook(AnySession session, std::string accessToken, bool importFriends) const {
	return Tell(std::move(session), "POST",
				With(m_address + "/v2/account/link/facebook", "sync", {importFriends ? "true" : "false"}),
				engine::PrintJson({{"token", accessToken}}));
}

Routine Client::ListFriends(AnySession session, std::vector<FriendEntry> &friends) const {
	friends.clear();
	// This is a list so that the first request, with no element in it, carries no cursor at all.
	Texts cursor;
	for (int page = 0; page < MAX_PAGES; page++) {
		Json answer;
		// The session is copied and not moved, as the next page needs it again.
		co_await Ask(session, "GET", With(m_address + "/v2/friend", "cursor", cursor), "", answer);
		for (const Json &entry : Member<Json::array_t>(answer, "friends"))
			friends.push_back({ReadUser(Member<Json>(entry, "user")), Member<int>(entry, "state")});
		cursor = {Member<std::string>(answer, "cursor")};
		// A missing cursor reads as empty too, and either ends the list. When a later page fails,
		// the friends gathered so far stay in the caller's list.
		if (cursor.front().empty())
			co_return;
	}
	throw engine::Exception("The game server's list of friends has no end.");
}

Routine Client::AddFriends(AnySession session, Texts ids, Texts usernames) const {
	return Tell(std::move(session), "POST", WithPlayers(m_address + "/v2/friend", ids, usernames));
}

Routine Client::DeleteFriends(AnySession session, Texts ids, Texts usernames) const {
	return Tell(std::move(session), "DELETE", WithPlayers(m_address + "/v2/friend", ids, usernames));
}

Routine Client::BlockFriends(AnySession session, Texts ids, Texts usernames) const {
	return Tell(std::move(session), "POST", WithPlayers(m_address + "/v2/friend/block", ids, usernames));
}

Routine Client::ListNotifications(AnySession session, int limit, std::string cursor, NotificationList &list) const {
	std::string address = With(m_address + "/v2/notification", "limit", {std::to_string(limit)});
	// The limit has already brought the question mark, so the cursor follows as
	// "&cacheable_cursor=".
	if (!cursor.empty())
		address = With(address, "cacheable_cursor", {cursor});
	Json answer;
	co_await Ask(std::move(session), "GET", address, "", answer);
	list = {{}, Member<std::string>(answer, "cacheable_cursor")};
	for (const Json &entry : Member<Json::array_t>(answer, "notifications"))
		list.notifications.push_back({Member<std::string>(entry, "id"), Member<int>(entry, "code"),
									  Member<std::string>(entry, "sender_id"), Member<std::string>(entry, "content")});
}

Routine Client::DeleteNotifications(AnySession session, Texts ids) const {
	return Tell(std::move(session), "DELETE", With(m_address + "/v2/notification", "ids", ids));
}

Routine Client::GetUsers(AnySession session, Texts ids, std::vector<User> &users) const {
	Json answer;
	co_await Ask(std::move(session), "GET", With(m_address + "/v2/user", "ids", ids), "", answer);
	// Clearing waits for the answer, so a failed request leaves the caller's list as it was,
	// unlike in ListFriends.
	users.clear();
	for (const Json &user : Member<Json::array_t>(answer, "users"))
		users.push_back(ReadUser(user));
}

} // namespace GameServer
