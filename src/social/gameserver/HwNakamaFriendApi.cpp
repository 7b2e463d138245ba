/*
 * Sends requests about friends, gifts and invitations over the shared session and brings their
 * failures down to plain results. Many of the calls by name go through RemoteCall, where read
 * makes a value of the response and answer passes it to the callback. The server's own operations
 * go through Attempt, which turns an exception into a false flag. Both ways of starting in the
 * background attach a coroutine that holds the session, so the caller can return at once. A
 * routine that is handed back writes through references, so what they refer to must live until it
 * ends.
 */
#include "social/gameserver/HwNakamaFriendApi.h"

#include "engine/log/Log.h"
#include "engine/text/Json.h"
#include "foundation/Reports.h"
#include "framework/SceneAttachment.h"
#include "social/HwGiftManager.h"
#include "social/HwUserModel.h"
#include "social/gameserver/HwNakamaSessionApi.h"

#include <functional>

#include <nlohmann/json.hpp>

using engine::Callback;
using engine::Routine;
using SharedSession = std::shared_ptr<HwNakamaSessionApi>;

namespace {

using FailureHandler = std::function<void(const std::exception &)>;

// The handler keeps the pointer and not the text, so `what` must outlast it, as a string literal
// does.
FailureHandler LogFailureOf(const char *what) {
	return [what](const std::exception &failure) {
		engine::Log::Error(std::string("[Nakama] ") + what + " failed: " + failure.what());
	};
}

// Both outcomes set the flag, so its value beforehand doesn't matter. The exception stops here,
// and the routine that awaits this one goes on normally.
Routine Attempt(Routine request, const char *what, bool &succeeded) {
	try {
		co_await std::move(request);
		succeeded = true;
	} catch (const std::exception &failure) {
		LogFailureOf(what)(failure);
		succeeded = false;
	}
}

// The session is held for the request's sake.
Routine AttemptAndTell(SharedSession, Routine request, const char *what, Callback<bool> callback) {
	// The flag lives in this coroutine's frame, which outlasts the awaited Attempt. The callback
	// runs after Attempt has ended, so an exception of its own is not taken for a failed request.
	bool succeeded = false;
	co_await Attempt(std::move(request), what, succeeded);
	callback(succeeded);
}

void Begin(SharedSession session, Routine request, const char *what, Callback<bool> callback) {
	SceneAttachment::AttachCoroutine(AttemptAndTell(std::move(session), std::move(request), what, std::move(callback)));
}

// The answer is dropped with whatever status it carries, so success means only that the call
// didn't throw. The name and the payload are taken by value because the coroutine may run on after
// its caller has returned.
Routine CallWithoutReading(SharedSession session, std::string name, std::string payload) {
	std::string unread;
	co_await session->client.Rpc(session->session, name, payload, unread);
}

// The notification is deleted only after the request that answers it has gone well.
Routine AnswerInvitation(SharedSession session, Routine request, std::string notificationId) {
	// An exception from either step reaches the Attempt around this routine. A false result can
	// therefore also mean that the invitation was answered and only its notification is left over.
	co_await std::move(request);
	co_await session->client.DeleteNotifications(session->session, HwNakamaFriendApi::Texts(1, notificationId));
}

// A remote call that runs by itself. It is `answer` that hears the end of it, with none for any failure.
template <class T>
struct RemoteCall {
	const char *name;
	std::optional<std::string> payload;
	// Gives none for an answer that counts as a failure. It may also throw, which Run treats like
	// a failed call.
	std::function<std::optional<T>(const Response &)> read;
	FailureHandler onFailure;
	std::function<void(std::optional<T>)> answer;

	void Begin(SharedSession session) const { SceneAttachment::AttachCoroutine(Run(*this, std::move(session))); }

	// This is static and takes the call by value because the methods below build their RemoteCall
	// as a temporary, which is gone while the coroutine still needs it.
	static Routine Run(RemoteCall call, SharedSession session) {
		std::optional<T> result;
		try {
			Response response;
			co_await session->Call(call.name, call.payload, response);
			result = call.read(response);
		} catch (const std::exception &failure) {
			if (call.onFailure)
				call.onFailure(failure);
		}
		// This stands outside the try block, so that success and failure both end here and an
		// exception from the callback is not reported as one of the call.
		call.answer(std::move(result));
	}
};

// Zero is success for the calls that use this, but not for every call: VisitFriend looks for 1.
bool IsSuccess(const Response &response) {
	return response.status_code == 0;
}

HwNakamaFriendApi::User ReadUser(engine::Json &json) {
	// The exception makes the whole answer a failure, so one entry of the wrong kind in a list of
	// suggestions costs the entire list.
	if (!json.is_object())
		throw engine::Exception("The game server's answer holds no user.");
	Payload::User user;
	JsonMembers::Read(json, user);
	return HwUserModel::FromNakamaUser<HwUserModel>(user);
}

std::optional<std::vector<HwNakamaFriendApi::User>> ReadSuggestions(const Response &response) {
	// A refusal is no exception and never reaches onFailure, so it is logged here.
	if (!IsSuccess(response)) {
		engine::Log::Error("[Nakama] find suggestions returned code=" + std::to_string(response.status_code));
		return std::nullopt;
	}
	std::vector<HwNakamaFriendApi::User> users;
	engine::Json payload = engine::TryReadJson(response.payload.text);
	// An answer without "users" still succeeds, with an empty list.
	if (payload.is_object() && payload.contains("users"))
		for (engine::Json &user : payload["users"].get_ref<engine::Json::array_t &>())
			users.push_back(ReadUser(user));
	return users;
}

} // namespace

Routine HwNakamaFriendApi::GetMetadata(Payload::Metadata &metadata) const {
	Response response;
	co_await m_session->Call("get_metadata", std::nullopt, response);
	metadata = response.PayloadAs<Payload::Metadata>();
}

void HwNakamaFriendApi::UpdateStats(const Payload::Stats &stats, Callback<bool> callback) const {
	// The stats are serialized before this returns, so the caller's object needn't outlive the
	// call.
	Begin(m_session, CallWithoutReading(m_session, "update_user_stats", HwJson::Serialize(stats)), "update stats",
		  callback);
}

void HwNakamaFriendApi::UpdateInfo(const std::string &displayName, const std::string &avatarUrl,
								   Callback<bool> callback) const {
	// A refusal arrives as a false value and an exception as no value; value_or makes both false
	// for the callback. Only the exception is recorded.
	RemoteCall<bool>{.name = "update_account",
					 .payload = HwJson::Serialize(Request::UpdateInfo{displayName, avatarUrl}),
					 .read = IsSuccess,
					 .onFailure = [](const std::exception &failure) { Globals::RecordException(failure); },
					 .answer = [callback](std::optional<bool> isDone) { callback(isDone.value_or(false)); }}
		.Begin(m_session);
}

void HwNakamaFriendApi::ClaimSocialReward(Callback<bool> callback) const {
	RemoteCall<bool>{.name = "claim_social_reward",
					 .read = IsSuccess,
					 .onFailure = LogFailureOf("claim social reward"),
					 .answer = [callback](std::optional<bool> isDone) { callback(isDone.value_or(false)); }}
		.Begin(m_session);
}

void HwNakamaFriendApi::SendSocialNetworkInvite(Callback<bool, int64_t> callback) const {
	using Counted = std::pair<bool, int64_t>;
	auto read = [](const Response &response) {
		// The timestamp is read whatever the status, so a refused invitation still passes on its
		// time.
		return Counted(IsSuccess(response), response.PayloadAs<Payload::Invite>().timestamp);
	};
	// The pair is spread over the callback's two parameters. A call that threw gives false and 0,
	// and nothing is logged for it.
	auto answer = [callback](std::optional<Counted> counted) { std::apply(callback, counted.value_or(Counted())); };
	RemoteCall<Counted>{.name = "send_social_network_invite", .read = read, .answer = answer}.Begin(m_session);
}

void HwNakamaFriendApi::FindSuggestions(Callback<bool, const std::vector<User> &> callback) const {
	using Users = std::vector<User>;
	// The callback's list is a temporary, so a callback that wants to keep it must copy it. True
	// with an empty list means that the server had nobody to suggest.
	RemoteCall<Users>{
		.name = "find_random_suggestions",
		.read = ReadSuggestions,
		.onFailure = LogFailureOf("find suggestions"),
		.answer = [callback](std::optional<Users> users) { callback(bool(users), users.value_or(Users())); }}
		.Begin(m_session);
}

void HwNakamaFriendApi::FindUser(const std::string &tag, Callback<bool, User> callback) const {
	auto read = [](const Response &response) {
		// The user comes as the first element of an array. An empty array makes at(0) throw, so
		// the callback gets false and a null user, just as it does for a refusal.
		return IsSuccess(response) ? std::optional(ReadUser(response.PayloadJson()->at("user").at(0))) : std::nullopt;
	};
	RemoteCall<User>{.name = "find_user_by_tag",
					 .payload = Request::Of("tag", tag),
					 .read = read,
					 .onFailure = LogFailureOf("find user"),
					 .answer = [callback](std::optional<User> user) { callback(bool(user), user.value_or(nullptr)); }}
		.Begin(m_session);
}

void HwNakamaFriendApi::SendGift(const std::string &toUserId, const std::string &giftId,
								 Callback<const Response &> callback) const {
	auto answer = [callback](std::optional<Response> response) {
		// Only a call that threw gets this substitute code. A refusal by the server keeps its own,
		// because read passes the response on whole.
		callback(response.value_or(Response{int(GiftErrorCode::ServerError), {}}));
	};
	RemoteCall<Response>{.name = "send_gift",
						 .payload = engine::PrintJson({{"user_id", toUserId}, {"gift_id", giftId}}),
						 .read = [](const Response &response) { return response; },
						 .onFailure = LogFailureOf("send gift"),
						 .answer = answer}
		.Begin(m_session);
}

Routine HwNakamaFriendApi::VisitFriend(std::string userId, VisitResponse &visit) const {
	// Clearing this first means that a refusal, an exception or an unreadable camp leaves no
	// earlier visit behind.
	visit = {};
	try {
		Response response;
		co_await m_session->Call("friend_visit", Request::Of("userId", userId), response);
		if (response.status_code == 1)
			visit = {true, response.PayloadAs<VisitData>()};
	} catch (const std::exception &failure) {
		LogFailureOf("visit friend")(failure);
	}
}

Routine HwNakamaFriendApi::GetNotifications(int limit, std::string cursor, NotificationResponse &response) const {
	GameServer::NotificationList list;
	// After a failure the cursor is empty too, so a caller that wants to go on from the old one
	// must keep it elsewhere. The parameter is a copy and is not touched by this.
	response = {};
	co_await Attempt(m_session->client.ListNotifications(m_session->session, limit, cursor, list), "get notifications",
					 response.success);
	if (response.success)
		response = {true, std::move(list.cacheable_cursor), std::move(list.notifications)};
}

Routine HwNakamaFriendApi::ConsumeNotifications(Texts ids, bool &succeeded) const {
	return Attempt(m_session->client.DeleteNotifications(m_session->session, std::move(ids)), "consume notification",
				   succeeded);
}

void HwNakamaFriendApi::ConsumeGifts(Texts giftUids, Callback<bool> callback) const {
	// The gifts' uids are passed as notification ids: to consume a gift is to delete its
	// notification.
	Begin(m_session, m_session->client.DeleteNotifications(m_session->session, std::move(giftUids)), "consume gifts",
		  callback);
}

Routine HwNakamaFriendApi::AcceptInvitation(std::string username, std::string notificationId, bool &succeeded) const {
	// There is no separate request for accepting. Adding a user whose invitation is open makes the
	// two friends.
	Routine request = m_session->client.AddFriends(m_session->session, {username});
	return Attempt(AnswerInvitation(m_session, std::move(request), notificationId), "accept invitation", succeeded);
}

Routine HwNakamaFriendApi::DeclineInvitation(std::string tag, std::string notificationId, bool block,
											 bool &succeeded) const {
	const GameServer::Client &client = m_session->client;
	// The tag goes into the second list, for usernames, and the list of ids stays empty. Either
	// request also takes the invitation away.
	Routine request = block ? client.BlockFriends(m_session->session, {}, {tag})
							: client.DeleteFriends(m_session->session, {}, {tag});
	return Attempt(AnswerInvitation(m_session, std::move(request), notificationId), "decline invitation", succeeded);
}

Routine HwNakamaFriendApi::GetFriends(std::optional<std::vector<GameServer::FriendEntry>> &friends) const {
	bool succeeded = false;
	// The request fills a list that is made here. It is taken away again on failure, so that an
	// empty list means a player without friends and none means that the server couldn't be asked.
	co_await Attempt(m_session->client.ListFriends(m_session->session, friends.emplace()), "get friends", succeeded);
	if (!succeeded)
		friends.reset();
}

void HwNakamaFriendApi::AddFriend(const std::string &userId, Callback<bool> callback) const {
	Begin(m_session, m_session->client.AddFriends(m_session->session, {userId}), "add friend", callback);
}

Routine HwNakamaFriendApi::RemoveFriend(std::string userId, bool &succeeded) const {
	return Attempt(m_session->client.DeleteFriends(m_session->session, {userId}), "remove friend", succeeded);
}

void HwNakamaFriendApi::BlockUser(const std::string &userId, Callback<bool> callback) const {
	Begin(m_session, m_session->client.BlockFriends(m_session->session, {userId}), "block user", callback);
}

void HwNakamaFriendApi::UnblockUser(const std::string &userId, Callback<bool> callback) const {
	// This is the same request as in RemoveFriend, so unblocking doesn't bring back a friendship.
	Begin(m_session, m_session->client.DeleteFriends(m_session->session, {userId}), "unblock user", callback);
}

Routine HwNakamaFriendApi::GetUsers(Texts ids, std::optional<std::vector<GameServer::User>> &users) const {
	bool succeeded = false;
	co_await Attempt(m_session->client.GetUsers(m_session->session, ids, users.emplace()), "get user", succeeded);
	if (!succeeded)
		users.reset();
}
