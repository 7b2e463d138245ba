/*
 * Keeps friends, open invitations and inbox requests in memory. Friends and requests stand both in
 * a map by key and in a vector that keeps their order, and the two hold the same shared pointer,
 * so a change has to touch both. Populate replaces a whole friends book and starts its ten minutes
 * of freshness, while the inbox is given its time of update from outside.
 */
#include "social/gameserver/Books.h"

#include "engine/core/Exception.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"

#include <algorithm>

void FriendsBook::AddPending(std::shared_ptr<HwUserModel> user) {
	if (!pending.emplace(user->Id, user).second)
		throw engine::Exception("This player has an open invitation already.");
}

std::shared_ptr<HwUserModel> FriendsBook::GetPending(const std::string &id) const {
	auto found = pending.find(id);
	return found == pending.end() ? nullptr : found->second;
}

void FriendsBook::AcceptPending(const std::string &id) {
	auto invited = pending.extract(id);
	// The invitation is used up even if the user is a friend already. An unknown id gives an empty
	// node and changes nothing.
	if (invited && !IsFriend(invited.key()))
		friends.push_back(friendMap[invited.key()] = std::make_shared<HwUserModel::Friend>(*invited.mapped()));
}

void FriendsBook::RemoveFriend(const std::string &id) {
	// The vector is searched for the pointer that the map held, not for the id.
	if (auto removed = friendMap.extract(id))
		std::erase(friends, removed.mapped());
}

FriendsBook::Friend FriendsBook::GetFriendById(const std::string &id) const {
	auto found = std::ranges::find(friends, id, &HwUserModel::Id);
	return found == friends.end() ? nullptr : *found;
}

FriendsBook::Friend FriendsBook::GetFriendByTag(const std::string &tag, bool includeBlocked) const {
	auto found = std::ranges::find_if(
		friends, [&](const Friend &one) { return one->Tag == tag && (includeBlocked || !one->IsBlocked); });
	return found == friends.end() ? nullptr : *found;
}

void FriendsBook::Populate(const FriendsCategory &category) {
	Clear();
	friends = category.friends;
	for (const Friend &one : friends)
		friendMap.emplace(one->Id, one);
	for (const std::shared_ptr<HwUserModel> &one : category.pending)
		pending.emplace(one->Id, one);
	isPopulated = true;
	lastUpdate = HwDate::UtcNow();
}

bool FriendsBook::IsStale() const {
	constexpr double MINUTES_FRESH = 10;
	// At exactly ten minutes the book is still fresh.
	return (HwDate::UtcNow() - lastUpdate).TotalMinutes() > MINUTES_FRESH;
}

void FriendsBook::Clear() {
	pending.clear();
	friends.clear();
	friendMap.clear();
	isPopulated = false;
}

void NotificationsBook::Add(Request request) {
	if (_notificationMap.emplace(request->RequestKey, request).second)
		_notifications.push_back(std::move(request));
}

void NotificationsBook::Remove(const std::string &key) {
	if (auto removed = _notificationMap.extract(key))
		std::erase(_notifications, removed.mapped());
}

std::vector<NotificationsBook::Request> NotificationsBook::GetList(int limit) const {
	// The clamp keeps the end iterator within the vector: of 3 requests, a limit of 20 gives 3 and
	// a limit of -1 gives none.
	return {_notifications.begin(), _notifications.begin() + std::clamp(limit, 0, GetCount())};
}

void NotificationsBook::Clear() {
	_notificationMap.clear();
	_notifications.clear();
}

bool NotificationsBook::IsStale() const {
	return (HwDate::UtcNow() - lastUpdated).TotalSeconds() >
		   BrightmarrowAppConfig::FRIENDS_NOTIFICATIONS_POLLING_INTERVAL();
}
