#pragma once

#include <memory>
#include <string>
#include <utility>

class HwUserModel;

// Something that waits in the player's inbox. Requests are shared, and asked for their class.
class HwBaseRequestModel {
public:
	virtual ~HwBaseRequestModel() = default;

	// None while only the sender's id is known.
	std::shared_ptr<HwUserModel> From;
	std::shared_ptr<HwUserModel> To;
	// The server knows the request by this.
	std::string RequestKey;

protected:
	HwBaseRequestModel(std::shared_ptr<HwUserModel> from, std::shared_ptr<HwUserModel> to, std::string requestKey)
		: From(std::move(from)), To(std::move(to)), RequestKey(std::move(requestKey)) {}
};

// Somebody asks to be the player's friend.
class HwFriendRequestModel final : public HwBaseRequestModel {
public:
	HwFriendRequestModel(std::shared_ptr<HwUserModel> from, std::shared_ptr<HwUserModel> to, std::string requestKey,
						 std::string friendSource, int friendRequestStatus)
		: HwBaseRequestModel(std::move(from), std::move(to), std::move(requestKey)),
		  FriendSource(std::move(friendSource)), FriendRequestStatus(friendRequestStatus) {}
	HwFriendRequestModel(std::string senderId, std::shared_ptr<HwUserModel> to, std::string requestKey,
						 std::string friendSource, int friendRequestStatus)
		: HwBaseRequestModel(nullptr, std::move(to), std::move(requestKey)), SenderId(std::move(senderId)),
		  FriendSource(std::move(friendSource)), FriendRequestStatus(friendRequestStatus) {}

	std::string SenderId;
	// "INGAME" for a request from the game's own screens; a notification of the game server names none.
	std::string FriendSource;
	int FriendRequestStatus;
};

// A friend has sent the player a gift.
class HwGiftRequestModel final : public HwBaseRequestModel {
public:
	HwGiftRequestModel(std::shared_ptr<HwUserModel> from, std::shared_ptr<HwUserModel> to, std::string requestKey,
					   std::string giftID)
		: HwBaseRequestModel(std::move(from), std::move(to), std::move(requestKey)), GiftID(std::move(giftID)) {}
	HwGiftRequestModel(std::string senderId, std::shared_ptr<HwUserModel> to, std::string requestKey,
					   std::string giftID)
		: HwBaseRequestModel(nullptr, std::move(to), std::move(requestKey)), SenderID(std::move(senderId)),
		  GiftID(std::move(giftID)) {}

	std::string SenderID;
	// The kind of object.
	std::string GiftID;
};
