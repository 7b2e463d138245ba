#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include "platform/GameServerRecords.h"
#include "social/gameserver/Payload.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class HwNakamaSessionApi;
class HwUserModel;

// One page of the player's notifications.
struct NotificationResponse {
	bool success = false;
	// A later listing that is given this has only the newer ones.
	std::string cursor;
	std::vector<GameServer::Notification> notifications;
};

// A friend's camp, when the server gives it out.
struct VisitResponse {
	bool success = false;
	VisitData data;
};

// Asks the game server about friends, gifts and invitations. It keeps nothing, so any number of requests may be under
// way. One with a callback runs by itself; a routine is to be awaited, and writes its result into its last argument.
// Only GetMetadata throws: every other failure is a false or empty result.
class HwNakamaFriendApi {
public:
	using Texts = std::vector<std::string>;
	using User = std::shared_ptr<HwUserModel>;

	explicit HwNakamaFriendApi(std::shared_ptr<HwNakamaSessionApi> session) : m_session(std::move(session)) {}

	// Remote calls
	engine::Routine GetMetadata(Payload::Metadata &metadata) const;
	void UpdateStats(const Payload::Stats &stats, engine::Callback<bool> callback) const;
	void UpdateInfo(const std::string &displayName, const std::string &avatarUrl,
					engine::Callback<bool> callback) const;
	void ClaimSocialReward(engine::Callback<bool> callback) const;
	// The callback learns when the next invitation counts, in milliseconds since the Unix epoch.
	void SendSocialNetworkInvite(engine::Callback<bool, int64_t> callback) const;
	void FindSuggestions(engine::Callback<bool, const std::vector<User> &> callback) const;
	void FindUser(const std::string &tag, engine::Callback<bool, User> callback) const;
	void SendGift(const std::string &toUserId, const std::string &giftId,
				  engine::Callback<const Response &> callback) const;
	engine::Routine VisitFriend(std::string userId, VisitResponse &visit) const;
	// The server has no such call, so this never calls back.
	void CreateProfile(const std::string &, const std::string &, engine::Callback<bool, const std::string &>) const {}

	// The server's own operations
	engine::Routine GetNotifications(int limit, std::string cursor, NotificationResponse &response) const;
	engine::Routine ConsumeNotifications(Texts ids, bool &succeeded) const;
	void ConsumeGifts(Texts giftUids, engine::Callback<bool> callback) const;
	// The server takes `username` for a user's id.
	engine::Routine AcceptInvitation(std::string username, std::string notificationId, bool &succeeded) const;
	engine::Routine DeclineInvitation(std::string tag, std::string notificationId, bool block, bool &succeeded) const;
	engine::Routine GetFriends(std::optional<std::vector<GameServer::FriendEntry>> &friends) const;
	void AddFriend(const std::string &userId, engine::Callback<bool> callback) const;
	engine::Routine RemoveFriend(std::string userId, bool &succeeded) const;
	void BlockUser(const std::string &userId, engine::Callback<bool> callback) const;
	void UnblockUser(const std::string &userId, engine::Callback<bool> callback) const;
	engine::Routine GetUsers(Texts ids, std::optional<std::vector<GameServer::User>> &users) const;

private:
	std::shared_ptr<HwNakamaSessionApi> m_session;
};
