#pragma once

#include <string_view>
#include <vector>

// The catalogue's packs for offers of golden land, by the lands that they open. The packs of one list differ in price.
namespace CRMOfferConstants {

using PackIds = std::vector<std::string_view>;

extern const PackIds OFFER_PL_1, OFFER_PL_2, OFFER_PL_3, OFFER_PL_1AND2, OFFER_PL_2AND3;

// What an offer of golden land needs, for all packs of one list.
struct LandOffer {
	const PackIds &packs;
	// Lands are counted from 1. The offer makes sense while none of these is bought.
	std::vector<int> lands;
	// The third land can only be reached over the first.
	bool needsFirstLand = false;
};
extern const std::vector<LandOffer> PREMIUM_LAND_OFFERS;

// The offer that the pack belongs to; none for a pack of another sort.
const LandOffer *FindLandOffer(std::string_view packId);
inline bool IsPremiumLand(std::string_view packId) {
	return FindLandOffer(packId) != nullptr;
}

} // namespace CRMOfferConstants
