#pragma once

#include <memory>
#include <string>

class JsonMembers;
struct ChaliceTestData;

// What the jeweled eggs' bank costs, and whether there is one.
struct HwEggBankVariant {
	struct Pricing {
		bool isFlat = true;
		int value = 150;
		void Members(JsonMembers &json);
	};

	bool isEnabled = true;
	Pricing pricing;
	void Members(JsonMembers &json);
};

// The ways in which the second version of the challenge levels can be played.
enum class ChallengeLevelV2VariantID {
	Variant1_Easier,
	Variant2_Normal,
	Variant3_Harder,
	Variant4_EasierFirstPartOnly,
	Variant5_V1TimesPlus2Levels
};

// The game's feature flags and settings, read anew each time: constants of this edition, values of the store, values of
// the player's A/B test, and rules over the date.
namespace BrightmarrowAppConfig {

enum class NestDropVariant { Control, Balanced, High };

inline constexpr bool COMPLETE_TRANSACTIONS = true;
inline constexpr const char *APPLICATION_ID_TARNQUILL = "brightmarrowa";
inline constexpr const char *OLVET_APP_ID = "5004763";
// Read from the preferences at first use, so a change counts from the next start on.
bool CHILD_MODE_ON();
std::string APPLICATION_TOKEN_ADJUST();

// Constants of this edition
constexpr bool PREMIUM_LAND_ENABLED() {
	return true;
}
constexpr bool STARTER_PACK_ENABLED() {
	return true;
}
constexpr bool LOCAL_NOTIFICATIONS_ENABLED() {
	return true;
}
constexpr bool REWARDED_VIDEO_ENABLED() {
	return true;
}
constexpr bool DAILY_QUEST_ENABLED() {
	return true;
}
constexpr bool RETENTION_CHESTS_ENABLED() {
	return true;
}
constexpr bool CHALLENGE_LEVELS_ENABLED() {
	return true;
}
constexpr bool CHALLENGE_LEVEL_VERSION_2_ACTIVE() {
	return true;
}
constexpr int CHALLENGE_LEVEL_VERSION_2_VARIANT() {
	return 1;
}
constexpr ChallengeLevelV2VariantID CHALLENGE_LEVEL_VARIANT() {
	return ChallengeLevelV2VariantID::Variant1_Easier;
}
constexpr int PREMIUM_SHOP_2_STATE() {
	return 1;
}

// Values of the store
bool CRM_SERVER_ATTRIBUTES_ENABLED();
// The interval and the two durations are in seconds.
int AUTO_SAVE_INTERVAL();
int PROGRESSION_HOME_DUPE_DURATION();
int PROGRESSION_EVENT_DUPE_DURATION();
int RV_CHALICE_REWARD();
// Both cooldowns are in minutes. One below 0 never ends by itself.
int RV_CHALICE_COOLDOWN();
int RV_CHALICE_DAILY_THRESHOLD();
int RV_DRAGON_SLEEP_COOLDOWN();
int RV_DRAGON_SLEEP_DAILY_THRESHOLD();
std::string FRIENDS_INVITE_URL();
int FRIENDS_NOTIFICATIONS_POLLING_INTERVAL();
bool ASSET_BUNDLE_ENABLED();
bool PROGRESS_LOSS_DETECTION_ENABLED();
bool LOOT_BOX_INFO_ENABLED();
bool UPDATE_OPTIMISATION_ENABLED();
bool UPLOAD_CAMP_TO_NAKAMA_ENABLED();
bool FRIEND_REPORTING_ENABLED();

// Rules over the date
bool BABY_DRAGON_PACK_2_ENABLED();
bool BABY_DRAGON_PACK_3_ENABLED();
int PREMIUM_LAND_2_STATE();

// Values of the player's test
bool ALARM_BONUSES_ENABLED();
bool CHALLENGE_LEVELS_OPTIONAL();
bool TIMED_BUNDLE_CHESTS_ENABLED();
int PREMIUM_TIMED_BUNDLE_CHESTS_STATE();
bool MANUAL_WAKE_SLEEP_ENABLED();
int PURPLE_STARS_AB_TEST();
bool IN_BUNDLE_TEST();
bool REMOTE_TIMED_BUNDLES_ENABLED();
float LOCKED_CHEST_APPEARANCE_MULTIPLIER();
float LOCKED_CHEST_FREQUENCY_MULTIPLIER();
float LOCKED_CHEST_TIER_CONST();
float CHEST_PRICE_MULTIPLIER();
// The time is in hours.
int MIRT_REFRESH_TIME();
NestDropVariant NEST_DROP_TEST_VARIANT();
float LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER();
HwEggBankVariant EGG_BANK_DATA();
std::shared_ptr<ChaliceTestData> CUSTOM_CHALICE_DATA();

} // namespace BrightmarrowAppConfig

// What belongs to the regional partner's edition.
namespace FyAppConfig {
inline constexpr const char *REWARDED_VIDEO_AD_UNIT = "945739833";
}
