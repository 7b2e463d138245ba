#pragma once

#include "engine/text/EnumNames.h"

#include <array>
#include <string>
#include <utility>

// What the server answers to a gift.
enum class GiftErrorCode {
	Success = 0,
	ServerError = -1,
	RecipientInboxFull = -2,
	RecipientLimitReached = -3,
	RecipientAlreadySent = -4
};
ENUM_NAMES(GiftErrorCode, Success, ServerError, RecipientInboxFull, RecipientLimitReached, RecipientAlreadySent)

// A gift that is being sent or collected.
struct HwGiftModel {
	HwGiftModel(std::string playerId, std::string giftId, std::string giftRequestKey = {})
		: PlayerId(std::move(playerId)), GiftId(std::move(giftId)), GiftRequestKey(std::move(giftRequestKey)) {}

	// The receiver's id of a gift that is sent, and the giver's name of one that has come.
	std::string PlayerId;
	// The kind of object.
	std::string GiftId;
	// Empty for a gift that is sent.
	std::string GiftRequestKey;
};

// A kind that a gift can be, and its weight among the others.
struct HwGiftVO {
	std::string rewardId;
	float chance;
};

// Chance decides what a player gives to a friend.
namespace HwGiftManager {

extern const std::array<HwGiftVO, 13> GiftData;

const HwGiftVO &GetRandomGift();

} // namespace HwGiftManager
