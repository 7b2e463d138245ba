/*
 * Builds the table of bundles from constants, as a new vector on each call. FreeBundle turns a
 * short list of kinds and counts into items, ManuallyTriggeredBundle adds a price and a lifetime
 * to that, and TimedBundle adds the number of camp stars that calls the chest. Nothing is stored
 * or started here: BundleService takes the result and acts on it.
 */
#include "economy/bundles/BuiltInBundles.h"

#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "framework/BrightmarrowAppConfig.h"

using namespace QDConsts;

namespace {

// The count says how many separate items FreeBundle makes of the kind. It defaults to one, so that
// single things need only a name.
struct Things {
	const char *kind;
	int count = 1;
};
using Contents = std::vector<Things>;

// The chest falls when the star statistic equals campStars, costs the given gems, and can be had
// for the given seconds.
struct TimedChest {
	const char *kind;
	int campStars;
	int gems;
	double seconds;
	Contents contents;
};

// clang-format off
const TimedChest TIMED_CHESTS[] = {
	{BUNDLE__TIMED_BUNDLE_1__ID, 10, 100, 1200,
		{{"Dreamflower_5"}, {"Dragon_Grass_Nest", 4}, {"Dragon_Butterfly_1_Root"}, {"MonsterHouse_4"}}},
	{BUNDLE__TIMED_BUNDLE_2__ID, 25, 250, 3600,
		{{"Green_Tree_4"}, {"Dragon_Green_Nest", 6}, {"Dragon_Pegasus_1_Root"}, {"ChestOfStones_1"}}},
	{BUNDLE__TIMED_BUNDLE_3__ID, 40, 150, 900,
		{{"PileOfRiches_2"}, {"Dragon_Crimson_Nest", 4}, {"Dragon_Butterfly_1_Root"}, {"GoldStorage_5"}}},
	{BUNDLE__TIMED_BUNDLE_4__ID, 62, 150, 540,
		{{"Dragon_Moon_0", 3}, {"Dragon_Rock_Nest", 4}, {"Dragon_Pegasus_1_Root"}, {"StoneStorage_5"}}},
	{BUNDLE__TIMED_BUNDLE_5__ID, 95, 250, 2700,
		{{"Dragon_Skeleton_0", 3}, {"Dragon_Spotted_Nest", 4}, {"Dragon_Butterfly_2_Root"}, {"CloudyMountain_1"}}},
	{BUNDLE__TIMED_BUNDLE_6__ID, 130, 150, 7200,
		{{"Dragon_Wood_0", 3}, {"Dragon_Sharp_Nest", 4}, {"Dragon_Pegasus_1_Root"}, {"Idol_Kattryx", 4}}},
	{BUNDLE__TIMED_BUNDLE_7__ID, 148, 300, 660,
		{{"Dragon_Nature_0", 5}, {"Dragon_Tribal_Nest", 4}, {"Dragon_MidasDuck_2_Root"}, {"Idol_Gromblin", 4}}},
	{BUNDLE__TIMED_BUNDLE_8__ID, 176, 250, 1500,
		{{"Dragon_Sun_0", 3}, {"Dragon_Cosmos_Nest", 5}, {"Dragon_MidasDuck_2_Root"}, {"Mystery_Egg_1_Nest", 3}}},
	{BUNDLE__TIMED_BUNDLE_9__ID, 201, 400, 12000,
		{{"Dragon_Ice_0", 3}, {"Dragon_Sentinal_Nest"}, {"Dragon_Life_2_Root"}, {"Fallen_Star_4"}}},
};

const Contents BABY_DRAGONS = {
	{"Dragon_Terra_1_Root"}, {"Dragon_Blaze_1_Root"}, {"Dragon_Zephyr_1_Root"}, {"Dragon_River_1_Root"},
	{"Dragon_Jungle_1_Root"},
	{"Dragon_Terra_Nest"}, {"Dragon_Blaze_Nest"}, {"Dragon_Zephyr_Nest"}, {"Dragon_River_Nest"}, {"Dragon_Jungle_Nest"},
};
// clang-format on

BundleData FreeBundle(const std::string &id, const Contents &contents) {
	// The id is stored as given, while BundleService looks bundles up in lower case, so a caller
	// must pass it in lower case.
	BundleData bundle{.ID = id};
	// A count becomes repeated items, not an amount: {"Dragon_Grass_Nest", 4} adds four, so the
	// first timed chest holds 1 + 4 + 1 + 1 = 7 items.
	for (const Things &things : contents)
		for (int i = 0; i < things.count; i++)
			bundle.AddBundleItem({things.kind});
	return bundle;
}

BundleData StarterPack() {
	BundleData bundle = FreeBundle(BUNDLE__STARTER_PACK__ID,
								   {{"Dragon_Crimson_Nest", 2}, {"GoldStorage_5"}, {"Dragon_Pegasus_Nest", 3}});
	// Gems are added by hand, since FreeBundle makes only board objects.
	// CreateLootContentsFromBundle skips currencies, so a chest's loot doesn't include these 250.
	bundle.AddBundleItem({"Premium_2_Root", BundleItemType::GEM, 250});
	bundle.Config = {.PurchaseType = BundlePurchaseType::IAP,
					 .PremiumPackID = BUNDLE__STARTER_PACK__PREMIUM_PACK_ID,
					 .ExpireSeconds = 600,
					 .ExpiredBundleId = BUNDLE__STARTER_PACK_EXPIRED__ID};
	return bundle;
}

BundleData GoldChest() {
	BundleData bundle = FreeBundle(BUNDLE__STARTER_PACK_GOLDCHEST__ID,
								   {{"Magic_Coin_4_Root"}, {"Dragon_Pegasus_0"}, {"Dragon_Grass_Chest"}});
	// The switch is read while the table is built, so a later change shows only after the next
	// build.
	if (BrightmarrowAppConfig::STARTER_PACK_ENABLED())
		bundle.AddBundleItem({"Gold_Vault_1"});
	return bundle;
}

BundleData ManuallyTriggeredBundle(const std::string &id, double seconds, const Contents &contents,
								   BundlePurchaseType purchaseType, int gems) {
	// The ID is lowered for lookups, but InGameItemID keeps the given spelling, because it names
	// the kind of the chest on the board.
	BundleData bundle = FreeBundle(engine::ToLower(id), contents);
	// The rule keeps its defaults here, MANUALLY_TRIGGERED with an empty StatKey, so the star
	// statistic doesn't match it.
	bundle.Type = BundleType::ENABLE_BY_RULE;
	bundle.Config = {.PurchaseType = purchaseType,
					 .GemCost = gems,
					 .PremiumPackID = bundle.ID,
					 .InGameItemID = id,
					 .ExpireSeconds = seconds};
	return bundle;
}

BundleData TimedBundle(const TimedChest &chest) {
	BundleData bundle =
		ManuallyTriggeredBundle(chest.kind, chest.seconds, chest.contents, BundlePurchaseType::GEM, chest.gems);
	bundle.EnableConfig = {BundleEnableAction::FALL_FROM_SKY, BundleEnableRuleType::CAMP_STARS, CAMP_STARS_STAT,
						   chest.campStars};
	return bundle;
}

} // namespace

std::vector<BundleData> BuiltInBundles() {
	std::vector<BundleData> bundles = {
		StarterPack(),
		FreeBundle(BUNDLE__STARTER_PACK_EXPIRED__ID, {{"Bones 1", 4}, {"NullSkull1"}, {"NullSkull2"}}),
		GoldChest(),
	};
	for (const TimedChest &chest : TIMED_CHESTS)
		bundles.push_back(TimedBundle(chest));
	// The test offer holds what the last chest does.
	bundles.push_back(ManuallyTriggeredBundle(BUNDLE__TIMED_REMOTE_TEST_ID, 120000, std::rbegin(TIMED_CHESTS)->contents,
											  BundlePurchaseType::GEM, 150));
	// 259200 seconds are three days. The gem price is 0 because this pack is paid for with money.
	bundles.push_back(
		ManuallyTriggeredBundle(BUNDLE__BABY_DRAGON_PACK_3, 259200, BABY_DRAGONS, BundlePurchaseType::IAP, 0));
	return bundles;
}
