/*
 * Maps the pack ids of golden land offers to the lands they open, with one entry in
 * PREMIUM_LAND_OFFERS for each list of packs. FindLandOffer searches the lists, and IsPremiumLand
 * rests on its answer.
 */
#include "ads_crm/offers/CRMOfferConstants.h"

#include <algorithm>

namespace CRMOfferConstants {

const PackIds OFFER_PL_1 = {"crm_premium_land_offer_1_one", "crm_premium_land_offer_1_two",
							"crm_premium_land_offer_1_three", "crm_premium_land_offer_1_four"};
const PackIds OFFER_PL_2 = {"crm_premium_land_offer_2_one", "crm_premium_land_offer_2_two",
							"crm_premium_land_offer_2_three"};
const PackIds OFFER_PL_3 = {"crm_premium_land_offer_3_one", "crm_premium_land_offer_3_two",
							"crm_premium_land_offer_3_three", "crm_premium_land_offer_3_four"};
const PackIds OFFER_PL_1AND2 = {"crm_premium_land_offer_1and2_one", "crm_premium_land_offer_1and2_two",
								"crm_premium_land_offer_1and2_three", "crm_premium_land_offer_1and2_four",
								"crm_premium_land_offer_1and2_five"};
const PackIds OFFER_PL_2AND3 = {"crm_premium_land_offer_2and3_one", "crm_premium_land_offer_2and3_two",
								"crm_premium_land_offer_2and3_three", "crm_premium_land_offer_2and3_four",
								"crm_premium_land_offer_2and3_five"};

const std::vector<LandOffer> PREMIUM_LAND_OFFERS = {
	{OFFER_PL_1, {1}},
	{OFFER_PL_2, {2}},
	{OFFER_PL_3, {3}, true},
	{OFFER_PL_1AND2, {1, 2}},
	{OFFER_PL_2AND3, {2, 3}, true},
};

const LandOffer *FindLandOffer(std::string_view packId) {
	// A plain search by text. "crm_premium_land_offer_2and3_two" is found in the fifth entry and
	// gives lands 2 and 3 with needsFirstLand set. The pointer leads into the constant table, so
	// callers may keep it but don't own it.
	for (const LandOffer &offer : PREMIUM_LAND_OFFERS)
		if (std::ranges::count(offer.packs, packId))
			return &offer;
	return nullptr;
}

} // namespace CRMOfferConstants
