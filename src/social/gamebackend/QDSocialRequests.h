/*
 * Describes each social message as a struct that carries its arguments, checks them and names the
 * record that answers it. The base class owns the fixed steps: Validate and Members handle what
 * all messages share, and call the derived IsComplete and Payload for the rest. QDGBSRequest adds
 * the Response type, from which the sending code learns what to read, and the success callback
 * that takes it. A request is built with its arguments and callbacks, then gets its
 * RequesterHwClientID, and only after that can Validate succeed.
 */
#pragma once

#include "foundation/values/HwDate.h"
#include "social/gamebackend/QDSocialResponses.h"
#include "sync/backend/GameBackendServiceException.h"

// A social message to the game backend. It is used once, and holds the two callbacks of which one learns the outcome.
class BaseQDGBSRequest {
public:
	explicit BaseQDGBSRequest(BackendErrorCallback onError = nullptr) : ErrorCallback(std::move(onError)) {}
	virtual ~BaseQDGBSRequest() = default;

	// A fresh request fails here until RequesterHwClientID is set, however complete its own
	// arguments are. The timestamp is taken when the request is built and not when it is sent, so
	// a request that waits keeps its old time. A timestamp of 0 or below is refused.
	bool Validate() const { return !RequesterHwClientID.empty() && RequestTimestamp > 0 && IsComplete(); }
	// Payload is virtual, so this one method serves all messages. The arguments and the two common
	// members go to the same JSON level: a camp name message holds campName, hwClientID and
	// requestTimestamp side by side. A payload must therefore not use either common name for
	// itself.
	void Members(JsonMembers &json) {
		Payload(json);
		json("hwClientID", RequesterHwClientID);
		json("requestTimestamp", RequestTimestamp);
	}

	// The module fills this in.
	std::string RequesterHwClientID;
	// In Unix seconds.
	int64_t RequestTimestamp = DateTimeExtensions::ToUnixTime(HwDate::UtcNow());
	// Validate doesn't look at this callback; the completeness checks below concern arguments and
	// the success callback.
	BackendErrorCallback ErrorCallback;

private:
	// Empty by default, so a message without arguments sends just the common members.
	virtual void Payload(JsonMembers &) {}
	// Pure, so that a new message can't be added without deciding what makes it complete. It needs
	// to judge only its own members, since Validate covers the common ones.
	virtual bool IsComplete() const = 0;
};

// A message that is answered with this record.
template <class R>
struct QDGBSRequest : BaseQDGBSRequest {
	using Response = R;
	using Success = engine::Callback<const R &>;

	// Leaves both callbacks empty and the arguments at their defaults, to be filled in member by
	// member.
	QDGBSRequest() = default;
	QDGBSRequest(Success onSuccess, BackendErrorCallback onError)
		: BaseQDGBSRequest(std::move(onError)), SuccessCallback(std::move(onSuccess)) {}

	// The record arrives by reference and belongs to the sender, which drops it after the call. A
	// receiver that needs it later must copy it.
	Success SuccessCallback;
};

// Has no arguments, so it inherits the constructor with the two callbacks and keeps the empty
// Payload.
struct EnableSocialModuleForPlayerRequest final : QDGBSRequest<EnableSocialModuleForPlayerResponse> {
	using QDGBSRequest::QDGBSRequest;
	// The conversion is spelled out because the callback stands alone in the return. In the checks
	// below, the && operator converts it to bool by itself.
	bool IsComplete() const override { return bool(SuccessCallback); }
};

// Asks for one profile by its ID. The answer is the same profile response that the tag lookup and
// the profile updates get.
struct GetPlayerProfileByIDGBSRequest final : QDGBSRequest<GetPlayerProfileByIDGBSResponse> {
	GetPlayerProfileByIDGBSRequest() = default;
	GetPlayerProfileByIDGBSRequest(std::string id, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToGet(std::move(id)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDToGet", HwClientIDToGet); }
	// An empty ID is refused here, before anything is sent, provided that the caller asks Validate
	// first.
	bool IsComplete() const override { return !HwClientIDToGet.empty() && SuccessCallback; }

	std::string HwClientIDToGet;
};

struct GetPlayerProfileByIDListGBSRequest final : QDGBSRequest<GetPlayerProfileByIDListGBSResponse> {
	GetPlayerProfileByIDListGBSRequest() = default;
	GetPlayerProfileByIDListGBSRequest(std::vector<std::string> ids, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDsToGet(std::move(ids)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDsToGet", HwClientIDsToGet); }
	// Tests whether a list was given, not whether it has entries. A request built with an empty
	// vector is complete, while a default-built one, whose optional is still empty, is not.
	bool IsComplete() const override { return HwClientIDsToGet && SuccessCallback; }

	std::optional<std::vector<std::string>> HwClientIDsToGet;
};

struct GetPlayerProfileByTagGBSRequest final : QDGBSRequest<GetPlayerProfileByTagGBSResponse> {
	GetPlayerProfileByTagGBSRequest() = default;
	GetPlayerProfileByTagGBSRequest(std::string playerTag, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), PlayerTag(std::move(playerTag)) {}
	void Payload(JsonMembers &json) override { json("playerTag", PlayerTag); }
	// Checks only that there is some text; the form of the tag isn't examined.
	bool IsComplete() const override { return !PlayerTag.empty() && SuccessCallback; }

	std::string PlayerTag;
};

// Changes the camp name alone. UpdatePlayerProfileCampDataRequest sets name and picture in one
// message.
struct UpdatePlayerProfileCampNameRequest final : QDGBSRequest<UpdatePlayerProfileCampNameResponse> {
	UpdatePlayerProfileCampNameRequest() = default;
	UpdatePlayerProfileCampNameRequest(std::string campName, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), CampName(std::move(campName)) {}
	void Payload(JsonMembers &json) override { json("campName", CampName); }
	bool IsComplete() const override { return !CampName.empty() && SuccessCallback; }

	std::string CampName;
};

struct UpdatePlayerProfilePictureURLRequest final : QDGBSRequest<UpdatePlayerProfilePictureURLResponse> {
	UpdatePlayerProfilePictureURLRequest() = default;
	UpdatePlayerProfilePictureURLRequest(std::string pictureURL, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), ProfilePictureURL(std::move(pictureURL)) {}
	void Payload(JsonMembers &json) override { json("profilePictureURL", ProfilePictureURL); }
	// Any text that isn't empty passes, as the URL isn't parsed here.
	bool IsComplete() const override { return !ProfilePictureURL.empty() && SuccessCallback; }

	std::string ProfilePictureURL;
};

// Carries the camp name and the picture URL together, under the same JSON names as the two single
// updates.
struct UpdatePlayerProfileCampDataRequest final : QDGBSRequest<UpdatePlayerProfileCampDataResponse> {
	UpdatePlayerProfileCampDataRequest() = default;
	UpdatePlayerProfileCampDataRequest(std::string campName, std::string pictureURL, Success onSuccess,
									   BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), CampName(std::move(campName)), ProfilePictureURL(std::move(pictureURL)) {}
	void Payload(JsonMembers &json) override {
		json("campName", CampName);
		json("profilePictureURL", ProfilePictureURL);
	}
	// Both texts are required. With a name "Oak" and an empty URL the request is incomplete, so a
	// change to just one of them belongs in the single update.
	bool IsComplete() const override { return !CampName.empty() && !ProfilePictureURL.empty() && SuccessCallback; }

	std::string CampName;
	std::string ProfilePictureURL;
};

struct UpdatePlayerMetaProfileRequest final : QDGBSRequest<UpdatePlayerMetaProfileResponse> {
	UpdatePlayerMetaProfileRequest() = default;
	UpdatePlayerMetaProfileRequest(PlayerMetaProfileRO metaProfile, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), MetaProfile(std::move(metaProfile)) {}
	void Payload(JsonMembers &json) override { json("metaProfile", MetaProfile); }
	bool IsComplete() const override { return MetaProfile && SuccessCallback; }

	// Optional so that a missing profile can be told from one whose fields have their defaults.
	// The constructor always fills it.
	std::optional<PlayerMetaProfileRO> MetaProfile;
};

// Sends the same argument name as the profile lookup by ID, but is answered with save data. The
// wire code recognises that response type and leaves the reply out of the log.
struct GetPlayerCampDataRequest final : QDGBSRequest<GetPlayerCampDataResponse> {
	GetPlayerCampDataRequest() = default;
	GetPlayerCampDataRequest(std::string id, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToGet(std::move(id)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDToGet", HwClientIDToGet); }
	bool IsComplete() const override { return !HwClientIDToGet.empty() && SuccessCallback; }

	std::string HwClientIDToGet;
};

// Has the same members and checks as SendFriendRequestRequest, and differs in the message it
// belongs to and in its answer, which has no record data beyond the common timestamp.
struct AddPlayerAsFriendRequest final : QDGBSRequest<AddPlayerAsFriendResponse> {
	AddPlayerAsFriendRequest() = default;
	AddPlayerAsFriendRequest(std::string id, std::string friendSource, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToAddAsFriend(std::move(id)),
		  FriendSource(std::move(friendSource)) {}
	void Payload(JsonMembers &json) override {
		json("hwClientIDToAddAsFriend", HwClientIDToAddAsFriend);
		json("friendSource", FriendSource);
	}
	bool IsComplete() const override {
		// The ID and the source are both strings and neighbours in the constructor, so the
		// compiler won't notice if they are swapped, and neither will this check.
		return !HwClientIDToAddAsFriend.empty() && !FriendSource.empty() && SuccessCallback;
	}

	std::string HwClientIDToAddAsFriend;
	std::string FriendSource;
};

// Unlike AddPlayerAsFriendRequest, this is answered with data about the friend request itself.
struct SendFriendRequestRequest final : QDGBSRequest<SendFriendRequestResponse> {
	SendFriendRequestRequest() = default;
	SendFriendRequestRequest(std::string id, std::string friendSource, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToAddAsFriend(std::move(id)),
		  FriendSource(std::move(friendSource)) {}
	void Payload(JsonMembers &json) override {
		json("hwClientIDToAddAsFriend", HwClientIDToAddAsFriend);
		json("friendSource", FriendSource);
	}
	bool IsComplete() const override {
		return !HwClientIDToAddAsFriend.empty() && !FriendSource.empty() && SuccessCallback;
	}

	std::string HwClientIDToAddAsFriend;
	std::string FriendSource;
};

// Answers one friend request, which is picked by its key and not by a player's ID.
struct RespondFriendRequestRequest final : QDGBSRequest<RespondFriendRequestResponse> {
	RespondFriendRequestRequest() = default;
	RespondFriendRequestRequest(std::string requestKey, int responseType, Success onSuccess,
								BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), RequestKey(std::move(requestKey)), ResponseType(responseType) {}
	void Payload(JsonMembers &json) override {
		json("requestKey", RequestKey);
		json("responseType", ResponseType);
	}
	// Zero is accepted and is also the default, so only a negative response type is refused: with
	// a key set, 0 and 1 pass and -1 fails.
	bool IsComplete() const override { return !RequestKey.empty() && ResponseType >= 0; }

	std::string RequestKey;
	int ResponseType = 0;
};

struct BlockPlayerRequest final : QDGBSRequest<BlockPlayerResponse> {
	BlockPlayerRequest() = default;
	BlockPlayerRequest(std::string id, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToBlock(std::move(id)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDToBlock", HwClientIDToBlock); }
	// The ID must be present; whether it names a known player is not examined here.
	bool IsComplete() const override { return !HwClientIDToBlock.empty() && SuccessCallback; }

	std::string HwClientIDToBlock;
};

struct UnblockPlayerRequest final : QDGBSRequest<UnblockPlayerResponse> {
	UnblockPlayerRequest() = default;
	UnblockPlayerRequest(std::string id, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToUnblock(std::move(id)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDToUnblock", HwClientIDToUnblock); }
	bool IsComplete() const override { return !HwClientIDToUnblock.empty() && SuccessCallback; }

	std::string HwClientIDToUnblock;
};

// Names the player by ID, like the block and unblock messages, but under its own JSON name.
struct RemoveFriendRequest final : QDGBSRequest<RemoveFriendResponse> {
	RemoveFriendRequest() = default;
	RemoveFriendRequest(std::string id, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToRemove(std::move(id)) {}
	void Payload(JsonMembers &json) override { json("hwClientIDToRemove", HwClientIDToRemove); }
	bool IsComplete() const override { return !HwClientIDToRemove.empty() && SuccessCallback; }

	std::string HwClientIDToRemove;
};

struct SendGiftRequest final : QDGBSRequest<SendGiftResponse> {
	SendGiftRequest() = default;
	SendGiftRequest(std::string id, std::string giftID, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), HwClientIDToSendGift(std::move(id)), GiftID(std::move(giftID)) {}
	void Payload(JsonMembers &json) override {
		json("hwClientIDToSendGift", HwClientIDToSendGift);
		json("giftID", GiftID);
	}
	// Needs a receiver as well as a gift. Both are strings, with the receiver first in the
	// constructor.
	bool IsComplete() const override { return !HwClientIDToSendGift.empty() && !GiftID.empty() && SuccessCallback; }

	std::string HwClientIDToSendGift;
	std::string GiftID;
};

// Each flag asks for one of the three lists in GetFriendListsResponse. The constructor takes them
// in the order active, hidden, blocked, and the compiler can't catch a mix-up among three bools.
struct GetFriendListsRequest final : QDGBSRequest<GetFriendListsResponse> {
	GetFriendListsRequest() = default;
	GetFriendListsRequest(bool active, bool hidden, bool blocked, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), FetchActiveFriendsListFlag(active), FetchHiddenFriendsListFlag(hidden),
		  FetchBlockedPlayerListFlag(blocked) {}
	void Payload(JsonMembers &json) override {
		json("fetchActiveFriendsListFlag", FetchActiveFriendsListFlag);
		json("fetchHiddenFriendsListFlag", FetchHiddenFriendsListFlag);
		json("fetchBlockedPlayerListFlag", FetchBlockedPlayerListFlag);
	}
	// The flags aren't examined, so a request with all three false is still complete.
	bool IsComplete() const override { return bool(SuccessCallback); }

	bool FetchActiveFriendsListFlag = false;
	bool FetchHiddenFriendsListFlag = false;
	bool FetchBlockedPlayerListFlag = false;
};

struct GetGiftListsRequest final : QDGBSRequest<GetGiftListsResponse> {
	GetGiftListsRequest() = default;
	// Received comes before sent here, while the response declares its sent list first.
	GetGiftListsRequest(bool received, bool sent, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), FetchReceivedGiftsListFlag(received), FetchSentGiftsListFlag(sent) {}
	void Payload(JsonMembers &json) override {
		json("fetchReceivedGiftsListFlag", FetchReceivedGiftsListFlag);
		json("fetchSentGiftsListFlag", FetchSentGiftsListFlag);
	}
	bool IsComplete() const override { return bool(SuccessCallback); }

	bool FetchReceivedGiftsListFlag = false;
	bool FetchSentGiftsListFlag = false;
};

// Answers a single gift by its key. RespondGiftRequestBulkRequest takes no key.
struct RespondGiftRequestRequest final : QDGBSRequest<RespondGiftRequestResponse> {
	RespondGiftRequestRequest() = default;
	RespondGiftRequestRequest(std::string giftKey, int responseType, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), GiftKey(std::move(giftKey)), ResponseType(responseType) {}
	void Payload(JsonMembers &json) override {
		json("giftKey", GiftKey);
		json("responseType", ResponseType);
	}
	// The same rule as for friend requests: the key must have text, and the response type must be
	// 0 or more.
	bool IsComplete() const override { return !GiftKey.empty() && ResponseType >= 0; }

	std::string GiftKey;
	int ResponseType = 0;
};

// This answers all gifts that wait. Its callback gets none for a reply without a record.
struct RespondGiftRequestBulkRequest final : QDGBSRequest<std::optional<RespondGiftRequestBulkResponse>> {
	// The only way to build this request, as declaring it removes the default constructor. The
	// response type must therefore be stated each time.
	RespondGiftRequestBulkRequest(int responseType, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), ResponseType(responseType) {}
	void Payload(JsonMembers &json) override { json("responseType", ResponseType); }
	bool IsComplete() const override { return ResponseType >= 0; }

	int ResponseType = 0;
};

// Without arguments, like EnableSocialModuleForPlayerRequest: the requester's ID among the common
// members is all that tells whose requests are meant.
struct GetFriendRequestsRequest final : QDGBSRequest<GetFriendRequestsResponse> {
	using QDGBSRequest::QDGBSRequest;
	bool IsComplete() const override { return bool(SuccessCallback); }
};

struct GetRandomFriendSuggestionsRequest final : QDGBSRequest<GetRandomFriendSuggestionsResponse> {
	GetRandomFriendSuggestionsRequest() = default;
	GetRandomFriendSuggestionsRequest(int count, Success onSuccess, BackendErrorCallback onError)
		: QDGBSRequest(onSuccess, onError), Count(count) {}
	void Payload(JsonMembers &json) override { json("count", Count); }
	// The count must be at least 1. The default of 0 fails, so a default-built request stays
	// incomplete until a count is set; there is no upper limit here.
	bool IsComplete() const override { return Count > 0 && SuccessCallback; }

	int Count = 0;
};
