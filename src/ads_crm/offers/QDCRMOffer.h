#pragma once

#include <string>
#include <vector>

enum class OfferItemType { IN_GAME_ITEM, COIN, STONE, GEM, MONSTER };

// One thing that an offer grants.
struct OfferItem {
	std::string ItemId;
	OfferItemType Type = OfferItemType::IN_GAME_ITEM;
	int Amount = 0;
};

// An offer that the makers have made to this player.
class QDCRMOffer {
public:
	std::string Id;
	std::string OfferType;
	// A plain text, or a JSON object of its translations.
	std::string Name;
	// The price of a gem offer, whose currency is "gem".
	int Price = 0;
	std::string Currency;
	std::vector<OfferItem> OfferedItems;
	// The seconds that are left of a timed offer.
	double RemainingTime = 0;
};
