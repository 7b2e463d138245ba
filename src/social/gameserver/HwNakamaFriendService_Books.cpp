/*
 * Sorts the game server's friend entries and notifications into the friends book and the list of
 * notifications. A friend listing is categorised and handed to the book in one call. Notifications
 * are categorised first; then acceptances are consumed on the server and applied to the book,
 * gifts are matched with friends in it, and friend requests are filed last. Later steps look
 * people up in the book that earlier steps have changed, so their order matters. The session can
 * vanish during a wait, so it is checked again before the book is touched.
 */
#include "social/gameserver/HwNakamaFriendService.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "framework/SceneAttachment.h"
#include "social/gameserver/HwNakamaSessionApi.h"

#include <algorithm>

#include <nlohmann/json.hpp>

using engine::Routine;
using GameServer::FriendEntry;
using GameServer::Notification;
using Texts = HwNakamaFriendApi::Texts;

namespace {

// Gives an empty text for a content that names no gift.
std::string GiftIdOf(const std::string &content) {
	// Broken text isn't an object, so it fails the first test. That test must come before the key
	// is looked up, because operator[] with a key throws on a JSON string or number. A missing key
	// reads as null and leaves gift_id empty.
	engine::Json json = engine::TryReadJson(content);
	Payload::Gift gift;
	if (json.is_object() && json["gift_id"].is_string())
		JsonMembers::Read(json, gift);
	return gift.gift_id;
}

// Takes copies of the api and the ids, since it runs detached and can outlive the routine that
// attached it. The outcome of the deletion is dropped.
Routine Discard(HwNakamaFriendApi api, Texts notificationIds) {
	bool isDeleted = false;
	co_await api.ConsumeNotifications(notificationIds, isDeleted);
}

} // namespace

FriendsCategory HwNakamaFriendService::CategorizeFriends(const std::vector<FriendEntry> &entries) {
	FriendsCategory category;
	for (const FriendEntry &entry : entries) {
		auto user = HwUserModel::FromApiUser<HwUserModel::Friend>(entry.user);
		// Disabled users go into neither list, whatever their state is.
		if (user->Disabled)
			continue;
		// Blocked users share the list of friends with mutual ones, and this flag tells them apart
		// there.
		user->IsBlocked = entry.state == FriendEntry::Blocked;
		if (entry.state == FriendEntry::InvitationSent || entry.state == FriendEntry::InvitationReceived)
			category.pending.push_back(user);
		else if (entry.state == FriendEntry::Mutual || user->IsBlocked)
			category.friends.push_back(user);
	}
	return category;
}

Routine HwNakamaFriendService::FetchFriends(bool &succeeded) {
	succeeded = false;
	std::optional<std::vector<FriendEntry>> entries;
	co_await _friendApi.GetFriends(entries);
	// What comes after a logout fills no book.
	if (!entries || !_sessionApi->session)
		co_return;
	_friendsBook.Populate(CategorizeFriends(*entries));
	succeeded = true;
}

NotificationCategory
HwNakamaFriendService::CategorizeNotifications(const std::vector<Notification> &notifications) const {
	NotificationCategory category;
	for (const auto &[id, code, sender, content] : notifications) {
		// Notifications with a code other than the three handled here are skipped without a
		// report.
		if (code == Notification::RequestReceived) {
			category.pendingInvites.push_back(std::make_shared<HwFriendRequestModel>(sender, _myUser, id, "", 0));
		} else if (code == Notification::RequestAccepted) {
			category.acceptedInvites.push_back({id, sender});
		} else if (code == Notification::Gift) {
			std::string giftId = GiftIdOf(content);
			// A gift without a sender or an id is reported and left out of the category.
			if (sender.empty() || giftId.empty())
				Globals::ReportError(engine::Format("Received gift [id={0}] with invalid data: {1}", id, content));
			else
				category.gifts.push_back(std::make_shared<HwGiftRequestModel>(sender, _myUser, id, giftId));
		}
	}
	return category;
}

Routine HwNakamaFriendService::ParseNotifications(std::vector<Notification> notifications, bool &succeeded) {
	succeeded = false;
	const NotificationCategory category = CategorizeNotifications(notifications);

	Texts acceptances;
	for (const AcceptedInvite &accepted : category.acceptedInvites)
		acceptances.push_back(accepted.notificationId);
	bool areDeleted = false;
	if (!acceptances.empty())
		co_await _friendApi.ConsumeNotifications(acceptances, areDeleted);
	if (!_sessionApi->session)
		co_return;
	// The book changes only when the server has confirmed the deletion. Without acceptances
	// areDeleted stays false, and the loop is skipped.
	if (areDeleted)
		for (const AcceptedInvite &accepted : category.acceptedInvites)
			_friendsBook.AcceptPending(accepted.friendId);

	for (const std::shared_ptr<HwGiftRequestModel> &gift : category.gifts) {
		// Looked up after the acceptances are applied, so that a gift from someone accepted in
		// this same batch can find its sender.
		gift->From = _friendsBook.GetFriendById(gift->SenderID);
		if (gift->From)
			_notifications.Add(gift);
		else
			engine::Log::Error(engine::Format("[Nakama] Received a gift but failed to find friend ID={0}, gift={1}",
											  gift->SenderID, gift->GiftID));
	}

	// The gifts are in _notifications by now. If the filing fails they stay there, but the time of
	// the last update isn't moved on.
	co_await FileFriendRequests(category.pendingInvites, succeeded);
	if (succeeded)
		_notifications.SetLastUpdated(HwDate::UtcNow());
}

Routine HwNakamaFriendService::FileFriendRequests(std::vector<std::shared_ptr<HwFriendRequestModel>> requests,
												  bool &succeeded) {
	// Senders whom the book doesn't hold as pending, each listed once. Requests from A, B and A,
	// with B already pending, give just A.
	Texts strangers;
	for (const auto &request : requests)
		if (!_friendsBook.IsPending(request->SenderId) && std::ranges::count(strangers, request->SenderId) == 0)
			strangers.push_back(request->SenderId);
	if (!strangers.empty()) {
		std::optional<std::vector<GameServer::User>> users;
		co_await _friendApi.GetUsers(strangers, users);
		// Leaving here keeps the false that ParseNotifications has put into succeeded.
		if (!users || !_sessionApi->session)
			co_return;
		// A listing or another parse may have brought them in meanwhile.
		for (const GameServer::User &user : *users)
			if (!_friendsBook.IsPending(user.id))
				_friendsBook.AddPending(HwUserModel::FromApiUser<HwUserModel>(user));
	}

	Texts lostSenders, lostKeys;
	for (const auto &request : requests) {
		// Asked again for each request, since the server may not have returned every stranger.
		request->From = _friendsBook.GetPending(request->SenderId);
		if (request->From) {
			_notifications.Add(request);
		} else {
			lostSenders.push_back(request->SenderId);
			lostKeys.push_back(request->RequestKey);
		}
	}
	if (!lostKeys.empty()) {
		// Runs on its own, so the filing neither waits for the deletion nor fails with it.
		SceneAttachment::AttachCoroutine(Discard(_friendApi, lostKeys));
		Globals::RecordException("Missing sender data in frined request",
								 engine::Format("Sender ID's: {0} coming from notifications: {1}",
												HwJson::Serialize(lostSenders), HwJson::Serialize(lostKeys)));
	}
	// Requests whose sender is lost don't count as a failure.
	succeeded = true;
}
