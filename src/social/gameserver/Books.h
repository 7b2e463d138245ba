#pragma once

#include "engine/time/DateTime.h"
#include "social/HwRequestModels.h"
#include "social/HwUserModel.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// The server's list of friends, sorted into friends and open invitations.
struct FriendsCategory {
	std::vector<std::shared_ptr<HwUserModel::Friend>> friends;
	std::vector<std::shared_ptr<HwUserModel>> pending;
};

// The news that somebody has accepted the player's invitation.
struct AcceptedInvite {
	std::string notificationId;
	std::string friendId;
};

// The server's notifications, sorted.
struct NotificationCategory {
	std::vector<std::shared_ptr<HwGiftRequestModel>> gifts;
	std::vector<std::shared_ptr<HwFriendRequestModel>> pendingInvites;
	std::vector<AcceptedInvite> acceptedInvites;
};

// The player's friends, those whom they have blocked, and those with an open invitation either way.
class FriendsBook {
public:
	using Friend = std::shared_ptr<HwUserModel::Friend>;

	bool IsPending(const std::string &id) const { return pending.contains(id); }
	bool IsFriend(const std::string &id) const { return friendMap.contains(id); }
	// Throws for somebody who is pending already.
	void AddPending(std::shared_ptr<HwUserModel> user);
	std::shared_ptr<HwUserModel> GetPending(const std::string &id) const;
	void RemovePending(const std::string &id) { pending.erase(id); }
	void AcceptPending(const std::string &id);
	void RemoveFriend(const std::string &id);
	Friend GetFriendById(const std::string &id) const;
	Friend GetFriendByTag(const std::string &tag, bool includeBlocked) const;
	// Gives the friends in the server's order.
	const std::vector<Friend> &GetList() const { return friends; }

	void Populate(const FriendsCategory &category);
	bool IsPopulated() const { return isPopulated && !IsStale(); }
	bool IsStale() const;
	void Clear();

private:
	bool isPopulated = false;
	engine::DateTime lastUpdate;
	std::map<std::string, std::shared_ptr<HwUserModel>> pending;
	std::map<std::string, Friend> friendMap;
	std::vector<Friend> friends;
};

// The gifts and friend requests that wait in the inbox, in the order of their arrival.
class NotificationsBook {
public:
	using Request = std::shared_ptr<HwBaseRequestModel>;

	// A request whose key is there already is left out.
	void Add(Request request);
	void Remove(const std::string &key);
	std::vector<Request> GetList(int limit) const;
	int GetCount() const { return int(_notifications.size()); }
	void Clear();

	// Whether it is time to ask the server again.
	bool IsStale() const;
	void SetLastUpdated(engine::DateTime date) { lastUpdated = date; }

private:
	std::map<std::string, Request> _notificationMap;
	std::vector<Request> _notifications;
	engine::DateTime lastUpdated;
};
