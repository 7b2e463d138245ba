/*
 * Draws a gift by weight, by matching a random share of the weights' total against their running
 * sum.
 */
#include "social/HwGiftManager.h"

#include "engine/random/Random.h"

const std::array<HwGiftVO, 13> HwGiftManager::GiftData = {{
	{"Dreamflower_3", 0.0033f},
	{"Dreamflower_2", 0.015f},
	{"Magic_Coin_1_Root", 0.285f},
	{"Life_Orb_1_Root", 0.285f},
	{"Dreamflower_1", 0.02f},
	{"Green_Tree_1", 0.02f},
	{"Green_Tree_2", 0.0033f},
	{"Elder_Tree_1", 0.0033f},
	{"Autumn_Tree_Leaf", 0.02f},
	{"Grass_1", 0},
	{"Unearthed Skeleton", 0},
	{"Dragon_Friend_0", 0.03f},
	{"Dragon_Friend_0_Fragment", 0.1f},
}};

const HwGiftVO &HwGiftManager::GetRandomGift() {
	float total = 0;
	for (const HwGiftVO &gift : GiftData)
		total += gift.chance;
	// The weights add up to about 0.785, so the draw is scaled: 0.5 gives 0.392, which the running
	// sum first passes at Life_Orb_1_Root (0.5883).
	const float drawn = total * float(engine::Random::Next());
	float sum = 0;
	for (const HwGiftVO &gift : GiftData) {
		sum += gift.chance;
		// Strictly greater, so that a kind of weight 0, which leaves the sum as it was, is never
		// drawn.
		if (sum > drawn)
			return gift;
	}
	return GiftData.front();
}
