/*
 * Holds the records into which replies to social messages are read. Each type's Members method
 * ties its fields to JSON names, and the derived ones call the base version first so that the
 * timestamp is handled too. Members isn't virtual, so the exact type must be known where a record
 * is read. Status and Type are absent from Members, and Reply::As fills them in after the record
 * has been read.
 */
#pragma once

#include "social/gamebackend/QDSocialRecords.h"

#include <vector>

// What the game backend answers a social message with. Status and type stand beside the record in the reply.
struct BaseQDGBSResponse {
	void Members(JsonMembers &json) { json("responseTimestamp", ResponseTimestamp); }

	std::string Status;
	std::string Type;
	int64_t ResponseTimestamp = 0;
};

using AddPlayerAsFriendResponse = BaseQDGBSResponse;
using BlockPlayerResponse = BaseQDGBSResponse;
using UnblockPlayerResponse = BaseQDGBSResponse;
using RemoveFriendResponse = BaseQDGBSResponse;

// Seven messages share this type through the aliases below, so a new member or a changed JSON name
// affects all of them.
struct PlayerProfileResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("profileData", PlayerProfile);
	}

	// Stays empty when no profile was read, so receivers must test it before use.
	std::optional<PlayerProfileRO> PlayerProfile;
};
using EnableSocialModuleForPlayerResponse = PlayerProfileResponse;
using GetPlayerProfileByIDGBSResponse = PlayerProfileResponse;
using GetPlayerProfileByTagGBSResponse = PlayerProfileResponse;
using UpdatePlayerProfileCampNameResponse = PlayerProfileResponse;
using UpdatePlayerProfilePictureURLResponse = PlayerProfileResponse;
using UpdatePlayerProfileCampDataResponse = PlayerProfileResponse;
using UpdatePlayerMetaProfileResponse = PlayerProfileResponse;

struct GetPlayerProfileByIDListGBSResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("profileDataList", PlayerProfiles);
	}

	std::vector<PlayerProfileRO> PlayerProfiles;
};

// Must stay a type of its own: the wire code compares against it to keep save files out of the
// log, and an alias shared with other messages would silence their replies too.
struct GetPlayerCampDataResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("playerHomeSaveData", PlayerHomeSaveData);
		json("playerMonstersSaveData", PlayerMonstersSaveData);
	}

	// Both saves are kept as text, and nothing here parses them.
	std::string PlayerHomeSaveData;
	std::string PlayerMonstersSaveData;
};

struct SendFriendRequestResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("friendRequestData", SendFriendRequest);
	}

	// Optional, so test it before use; the JSON name is friendRequestData, not the field's name.
	std::optional<SendFriendRequestRO> SendFriendRequest;
};

struct RespondFriendRequestResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("requestKey", RequestKey);
	}

	std::string RequestKey;
};

struct SendGiftResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("giftRequestKey", GiftRequestKey);
	}

	std::string GiftRequestKey;
};

// A plain vector can't tell a list that wasn't asked for from one that has no entries. The flags
// of the request hold that answer.
struct GetFriendListsResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("activeFriendsList", ActiveFriendsList);
		json("hiddenFriendsList", HiddenFriendsList);
		json("blockedPlayersList", BlockedPlayersList);
	}

	std::vector<FriendPlayerProfileRO> ActiveFriendsList;
	std::vector<FriendPlayerProfileRO> HiddenFriendsList;
	std::vector<FriendPlayerProfileRO> BlockedPlayersList;
};

struct GetGiftListsResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("sentGiftsList", SentGiftsList);
		json("receivedGiftsList", ReceivedGiftsList);
	}

	std::vector<GiftRequestRO> SentGiftsList;
	std::vector<GiftRequestRO> ReceivedGiftsList;
};

struct RespondGiftRequestResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("giftKey", GiftKey);
		json("responseType", ResponseType);
	}

	std::string GiftKey;
	int ResponseType = 0;
};

// The bulk callback gets this inside an optional, so it must test for a record before reading the
// keys.
struct RespondGiftRequestBulkResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("giftKeys", GiftKeys);
		json("responseType", ResponseType);
	}

	std::vector<std::string> GiftKeys;
	int ResponseType = 0;
};

// The two lists differ in kind: the first holds full records, the second only ID strings.
struct GetFriendRequestsResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("activeFriendRequestsList", ActiveFriendRequestsList);
		json("activeSentFriendRequestsIDList", ActiveSentFriendRequestsIDList);
	}

	std::vector<ActiveFriendRequestRO> ActiveFriendRequestsList;
	std::vector<std::string> ActiveSentFriendRequestsIDList;
};

struct GetRandomFriendSuggestionsResponse : BaseQDGBSResponse {
	void Members(JsonMembers &json) {
		BaseQDGBSResponse::Members(json);
		json("randomPlayersList", RandomFriendSuggestions);
	}

	std::vector<PlayerProfileRO> RandomFriendSuggestions;
};
