/*
 * Sets down the vocabulary of the game backend's social messages: the status numbers, the event
 * names and the records carried inside. Each record lists its fields in Members, which ties them
 * to their JSON keys. PlayerProfileRO is the shared part: friends, gifts and incoming friend
 * requests each hold one as an optional, while a sent friend request names its two players by id
 * alone. The statuses are plain ints in the records, so nothing ties a field to its group of
 * constants.
 */
#pragma once

#include "foundation/text/HwJson.h"

#include <optional>
#include <string>

// The words and numbers of the game backend's social messages.
namespace QDSocialGBSModuleConsts {

namespace PlayerProfileType {
inline constexpr int DEFAULT = 0, NPC = 1;
}
namespace FriendSources {
inline constexpr const char *IN_GAME = "INGAME", *FACEBOOK = "FACEBOOK";
}
namespace FriendRequestResponseType {
// The numbers skip 2, so they cannot serve as positions in a list or be counted through.
inline constexpr int ACCEPT = 0, REJECT = 1, REJECT_AND_BLOCK = 3;
}
namespace FriendshipStatus {
// These are not interchangeable with the answers above: 1 is HIDDEN here but REJECT there, and as
// both are ints the compiler does not notice a mix-up.
inline constexpr int ACTIVE = 0, HIDDEN = 1, BLOCKED = 2, REMOVED = 3;
}
// A gift is answered with the status that it is to get.
namespace GiftRequestStatus {
inline constexpr int ACTIVE = 0, CONSUMED = 1, REJECTED = 2;
}

namespace GSEvent {
inline constexpr const char *COMMON__ATTR__REQUEST_DATA = "requestData";
// The event names are not always the constant's name in another spelling: the lookup by id ends in
// plain "Profile", and the one for the picture URL ends in "Picture". Take the text from here
// instead of building it.
inline constexpr const char *ENABLE_SOCIAL_MODULE_FOR_PLAYER = "qdSocialEnableSocialModuleForPlayer";
inline constexpr const char *GET_PLAYER_PROFILE_BY_ID = "qdSocialGetPlayerProfile";
inline constexpr const char *GET_PLAYER_PROFILE_BY_ID_LIST = "qdSocialGetPlayerProfileList";
inline constexpr const char *GET_PLAYER_PROFILE_BY_TAG = "qdSocialGetPlayerProfileByTag";
inline constexpr const char *UPDATE_PLAYER_PROFILE_CAMP_NAME = "qdSocialUpdatePlayerProfileCampName";
inline constexpr const char *UPDATE_PLAYER_PROFILE_PICTURE_URL = "qdSocialUpdatePlayerProfilePicture";
inline constexpr const char *UPDATE_PLAYER_PROFILE_CAMP_DATA = "qdSocialUpdatePlayerProfileCampData";
inline constexpr const char *UPDATE_PLAYER_META_PROFILE = "qdSocialUpdatePlayerMetaProfile";
inline constexpr const char *GET_PLAYER_CAMP_DATA = "qdSocialGetPlayerCampData";
inline constexpr const char *ADD_PLAYER_AS_FRIEND = "qdSocialAddPlayerAsFriend";
inline constexpr const char *SEND_FRIEND_REQUEST = "qdSocialSendFriendRequest";
inline constexpr const char *RESPOND_FRIEND_REQUEST = "qdSocialRespondFriendRequest";
inline constexpr const char *BLOCK_PLAYER = "qdSocialBlockPlayer";
inline constexpr const char *UNBLOCK_PLAYER = "qdSocialUnblockPlayer";
inline constexpr const char *REMOVE_FRIEND = "qdSocialRemoveFriend";
inline constexpr const char *SEND_GIFT = "qdSocialSendGift";
inline constexpr const char *GET_FRIEND_LISTS = "qdSocialGetFriendLists";
inline constexpr const char *GET_GIFT_LISTS = "qdSocialGetGiftLists";
inline constexpr const char *RESPOND_GIFT_REQUEST = "qdSocialRespondGiftRequest";
inline constexpr const char *RESPOND_GIFT_REQUEST_BULK = "qdSocialRespondGiftRequestBulk";
inline constexpr const char *GET_FRIEND_REQUESTS = "qdSocialGetFriendRequests";
inline constexpr const char *GET_RANDOM_FRIEND_SUGGESTIONS = "qdSocialGetRandomFriendSuggestions";
} // namespace GSEvent

} // namespace QDSocialGBSModuleConsts

// ---- The records inside those messages ----

// How far a player has come.
struct PlayerMetaProfileRO {
	// The key is the name in the message and the member is only the name in the code, so a member
	// can be renamed freely but a key cannot. A new field needs its line here as well, or it stays
	// out of the JSON.
	void Members(JsonMembers &json) {
		json("starCount", StarCount);
		json("dragonPower", DragonPower);
		json("score", Score);
		json("dragonsDiscovered", DragonsDiscovered);
		json("bestLevelID", BestLevelId);
	}

	int StarCount = 0;
	int DragonPower = 0;
	int Score = 0;
	int DragonsDiscovered = 0;
	// Optional, so that having no best level can be told from an empty id.
	std::optional<std::string> BestLevelId;
};

// A player as the game backend knows them.
struct PlayerProfileRO {
	// Must be spelled out, because the constructor below takes away the implicit one.
	PlayerProfileRO() = default;
	// PlayerName is not among the parameters and stays empty. The first four are all strings, so
	// two of them in the wrong order still compile: id, tag, picture, camp name.
	PlayerProfileRO(std::string id, std::string tag, std::string pictureURL, std::string campName, int profileType,
					std::optional<PlayerMetaProfileRO> metaProfile)
		: HwClientID(std::move(id)), PlayerTag(std::move(tag)), ProfilePictureURL(std::move(pictureURL)),
		  CampName(std::move(campName)), ProfileType(profileType), MetaProfile(std::move(metaProfile)) {}

	void Members(JsonMembers &json) {
		// The key says profile where the member says client; both mean the same id.
		json("hwProfileID", HwClientID);
		json("playerTag", PlayerTag);
		json("profilePictureURL", ProfilePictureURL);
		json("playerName", PlayerName);
		json("campName", CampName);
		json("profileType", ProfileType);
		json("metaProfile", MetaProfile);
	}

	std::string HwClientID;
	std::string PlayerTag;
	std::string ProfilePictureURL;
	std::string PlayerName;
	std::string CampName;
	// 0 is PlayerProfileType::DEFAULT, so a profile whose type was not set does not count as an
	// NPC.
	int ProfileType = 0;
	std::optional<PlayerMetaProfileRO> MetaProfile;
};

// An entry in the player's list of friends.
struct FriendPlayerProfileRO {
	void Members(JsonMembers &json) {
		json("profileData", ProfileData);
		json("source", Source);
		json("status", Status);
	}

	// May be absent, so check it before reading the friend's id or name.
	std::optional<PlayerProfileRO> ProfileData;
	std::string Source;
	int Status = 0;
};

// A gift between two players. The participant is the other one: the giver of a gift that was received, the receiver of
// one that was sent.
struct GiftRequestRO {
	void Members(JsonMembers &json) {
		json("participantPlayerProfile", ParticipantPlayerProfile);
		json("giftID", GiftID);
		json("status", Status);
		json("type", Type);
		json("requestKey", RequestKey);
	}

	std::optional<PlayerProfileRO> ParticipantPlayerProfile;
	std::string GiftID;
	// Starts at 0, which is GiftRequestStatus::ACTIVE: a status that was not set looks like a gift
	// still open.
	int Status = 0;
	int Type = 0;
	std::string RequestKey;
};

// Somebody asks to be the player's friend.
struct ActiveFriendRequestRO {
	// The keys "requestStatus" and "friendSource" differ from the "status" and "source" of
	// SendFriendRequestRO, so the two records cannot stand in for each other.
	void Members(JsonMembers &json) {
		json("requesterPlayerProfile", RequesterPlayerProfile);
		json("requestStatus", RequestStatus);
		json("friendSource", FriendSource);
		json("requestKey", RequestKey);
	}

	std::optional<PlayerProfileRO> RequesterPlayerProfile;
	int RequestStatus = 0;
	std::string FriendSource;
	std::string RequestKey;
};

// A friend request that was sent: the first player has asked the second.
struct SendFriendRequestRO {
	// The keys of the two players carry an underscore, unlike the members. Their order matters, as
	// it alone tells who asked whom.
	void Members(JsonMembers &json) {
		json("playerID_1", PlayerID1);
		json("playerID_2", PlayerID2);
		json("status", Status);
		json("source", Source);
		json("requestKey", RequestKey);
	}

	std::string PlayerID1;
	std::string PlayerID2;
	int Status = 0;
	std::string Source;
	std::string RequestKey;
};
