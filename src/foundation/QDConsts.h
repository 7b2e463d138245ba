/*
 * Gathers the fixed texts and numbers by which features look up settings, test values and stored
 * data, and name stores and the steps taken in them. Nearly all are compile-time constants; the
 * exceptions are a flag that can change, a function for the store link and a string defined in
 * QDConsts.cpp. A constant may be renamed freely, but its text is what gets looked up, so changing
 * that leads to another entry. The texts are plain character pointers: compare their contents,
 * since == would compare addresses.
 */
#pragma once

#include <array>
#include <string>

// Keys, ids and numbers that many features share.
namespace QDConsts {

// Six entries, for indices 0 to 5. From index 1 on each is twice the one before, 20 * 2^(i - 1),
// so index 3 gives 80. Index 0 stands outside this row with 170, so the formula can't replace the
// table.
inline constexpr std::array<int, 6> EVENT_DOUBLE_SPIN_COSTS = {170, 20, 40, 80, 160, 320};
inline constexpr const char *LOOT_BOX_INFO_ENABLED_FIELD = "lootBoxInfoEnabled";
// The text carries a _v2 that the constant's name lacks. A value kept under the text without it is
// a different entry.
inline constexpr const char *FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_FIELD = "friendsNotificationsPollingInterval_v2";
inline constexpr int FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_DEFAULT = 30;
// Here the word Field is part of the text itself, unlike in the other keys whose constants end in
// _FIELD.
inline constexpr const char *FRIENDS_ENABLED_FIELD = "friendsEnabledField";
inline constexpr bool FRIENDS_ENABLED_DEFAULT = true;
inline constexpr const char *UPLOAD_CAMP_TO_NAKAMA = "upload_camp_to_nakama_enabled";
inline constexpr const char *REPORTING_ENABLED = "reporting_enabled";
inline constexpr const char *UPDATE_OPTIMISATION_ENABLED = "update_optimisation_enabled";
// This is only the text of a key. The flag below is a variable of its own, which starts as false
// and can change while the game runs.
inline constexpr const char *CRM_SERVER_ATTRIBUTES_ENABLED = "crm_server_attributes_enabled";
// Whether the server's attributes of the player count.
inline bool crmUseServerAttributes = false;
// The game's page in the store.
std::string GOOGLE_PLAY_LINK();

// The live event
inline constexpr int EVENT_POPUP_DRAGON_POWER = 7;
// A rate, not a price: 100 units come to 15 gems, but 10 come to 1.5. Whoever turns the product
// into whole gems has to choose how to round, and a float holds 0.15 only approximately.
inline constexpr float GEM_COST_PER_EVENT_CURRENCY_EVENT_OVER_OFFER = 0.15f;
inline constexpr int NUMBER_OF_REWARDS_TO_UNLOCK_EVENT_OVER_OFFER = 3;
inline constexpr const char *USE_VYR_FOR_EVENTS = "use_vyr_for_events";
// The slot below, 4, is a separate number and not a bound. When changing the bounds, keep MIN no
// greater than MAX.
inline constexpr int RIGGED_VICTORY_MIN = 0;
inline constexpr int RIGGED_VICTORY_MAX = 5;
inline constexpr int RIGGED_VICTORY_SLOT = 4;

// Keys of remote settings, and their defaults
inline constexpr int AUTO_SAVE_INTERVAL_DEFAULT = 300;
// A string, because the game looks it up in every frame.
extern const std::string AUTO_SAVE_INTERVAL_FIELD;
// Pack two has two keys with different texts, this one and the toggle below. They aren't
// interchangeable: a value under one isn't found under the other. Pack three has only the toggle
// form.
inline constexpr const char *BABY_DRAGON_PACK_TWO_FIELD = "enableBabyDragonPackTwo";
inline constexpr const char *BABY_DRAGON_PACK_TWO_TOGGLE = "baby_dragon_pack_two_enabled";
inline constexpr const char *BABY_DRAGON_PACK_THREE_TOGGLE = "baby_dragon_pack_three_enabled";
inline constexpr const char *ASSET_BUNDLE_ENABLED = "asset_bundle_enabled";
inline constexpr const char *MINUTE_TRACKING_ENABLED = "minute_tracking_enabled";
// The text shortens progress loss to ploss, so a search for the constant's words won't find it.
inline constexpr const char *PROGRESS_LOSS_DETECTION_ENABLED = "ploss_detection_enabled";
inline constexpr const char *RV_CHALICE_REWARD = "rv_chalice_reward";
inline constexpr const char *RV_CHALICE_COOLDOWN = "rv_chalice_cooldown";
// The constants say THRESHOLD where the texts say limit. The text for the chalice also has the
// word daily, which the one for dragon sleep leaves out, so one can't be derived from the other by
// swapping the feature's name.
inline constexpr const char *RV_CHALICE_DAILY_THRESHOLD = "rv_chalice_daily_limit";
inline constexpr const char *RV_DRAGON_SLEEP_COOLDOWN = "rv_dragon_sleep_cooldown";
inline constexpr const char *RV_DRAGON_SLEEP_DAILY_THRESHOLD = "rv_dragon_sleep_limit";
inline constexpr const char *FRIENDS_INVITE_URL = "friends_invite_url";
// Home and event each have a default and a key of their own. The event's default is a sixth of the
// one for home, 600 against 3600, so mixing up the pairs changes the duration greatly.
inline constexpr int PROGRESSION_DUPE_DURATION_HOME_DEFAULT = 3600;
inline constexpr const char *PROGRESSION_DUPE_DURATION_HOME_FIELD = "progressionDupeDurationHome";
inline constexpr int PROGRESSION_DUPE_DURATION_EVENT_DEFAULT = 600;
inline constexpr const char *PROGRESSION_DUPE_DURATION_EVENT_FIELD = "progressionDupeDurationEvent";

// Others
inline constexpr int FRIENDS_REPORT_MIN_CHARACTER = 1;
// A number, unlike the text keys around it. Being negative, it can't collide with keys that count
// up from 0.
inline constexpr int SYNC_DATA_VERSION_KEY = -1;
inline constexpr const char *TAG_FIELD_DEFAULT = "default";
inline constexpr const char *IAP_AB_TEST_DATA_KEY = "iap_tags";

// Kinds of stores
inline constexpr const char *STORE_TYPE__EGG = "egg_shop";
inline constexpr const char *STORE_TYPE__IAP = "iap";
inline constexpr const char *STORE_TYPE__BUILD = "build_shop";
inline constexpr const char *STORE_TYPE__SHOP = "shop";
// This text is the beginning of the five that follow, and "premium_land_2" is in turn the
// beginning of 2a, 2b and 2c. A test for the beginning must therefore ask for the longest text
// first.
inline constexpr const char *STORE_TYPE__PREMIUM_LAND = "premium_land";
inline constexpr const char *STORE_TYPE__PREMIUM_LAND_2 = "premium_land_2";
inline constexpr const char *STORE_TYPE__PREMIUM_LAND_2a = "premium_land_2a";
inline constexpr const char *STORE_TYPE__PREMIUM_LAND_2b = "premium_land_2b";
inline constexpr const char *STORE_TYPE__PREMIUM_LAND_2c = "premium_land_2c";
inline constexpr const char *STORE_TYPE__PREMIUM_LAND_3 = "premium_land_3";
// The same text as BUNDLE__STARTER_PACK__PREMIUM_PACK_ID below, but a different thing: here it is
// a kind of store, there the ID of a pack. Changing one doesn't change the other.
inline constexpr const char *STORE_TYPE__STARTER_PACK = "starter_pack";
inline constexpr const char *STORE_TYPE__GACHA = "gacha";
inline constexpr const char *STORE_TYPE__EVENT_TIMED_OFFER = "event_offer";

// Steps in a store
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__STORE_OPEN = "storeOpen";
// These steps are written in camel case, while the steps of the cloud save use underscores.
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED = "itemClicked";
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__CANCEL = "cancel";
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__FAIL = "fail";
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__SUCCESS = "success";
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__ACHIEVE = "achieve";
inline constexpr const char *STORE_FUNNEL_EVENT_TYPE__STARTER_PACK_CLICKED = "starterPackClicked";

// Steps and screens of the cloud save
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__OPEN_SETTINGS = "open";
// The text has no fb_ in front, although those for success and failure do. A filter on fb_ would
// miss the step that comes before them.
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__FB_CONNECT = "connect";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__FB_SUCCESS = "fb_success";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__FB_FAIL = "fb_fail";
// Success and failure of the cloud are kept apart from those of the fb_ steps above, so that a
// connection that works and a cloud that then fails can be told from each other.
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__CLOUD_SUCCESS = "cloud_success";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__CLOUD_FAIL = "cloud_fail";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__GIFT_REWARDED = "claim_gift";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__CLOUD_LOGOUT = "cloud_logout";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__CLOUD_DEACTIVATE = "deactivate";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__REMOTE_SAVE_FOUND = "save_found";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE = "retrieve_save";
// Retrieving has two rounds of confirm and cancel, the second marked with a 2, whereas uploading
// further down has one. Keep the rounds apart, or it can't be seen at which question the player
// turned back.
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM = "retrieve_save_confirm";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CONFIRM2 = "retrieve_save_confirm2";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL = "retrieve_save_cancel";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SAVE_CANCEL2 = "retrieve_save_cancel2";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_SUCCESS = "retrieve_success";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__RETRIEVE_REMOTE_FAIL = "retrieve_fail";
// The local save is called current in this text, and the remote one is simply save in the texts
// above.
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__KEEP_LOCAL_SAVE = "keep_current";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE = "upload_save";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CONFIRM = "upload_save_confirm";
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__UPLOAD_LOCAL_TO_REMOTE_CANCEL = "upload_save_cancel";
// Differs from "upload_save_cancel": that one belongs to an upload already begun, this one to the
// choice not to upload.
inline constexpr const char *CLOUD_FUNNEL_EVENT_TYPE__DONT_UPLOAD_LOCAL_TO_REMOTE = "dont_upload";
inline constexpr const char *CLOUD_FUNNEL_SCREEN__MAP = "map";
inline constexpr const char *CLOUD_FUNNEL_SCREEN__SETTINGS = "cloud_settings";
// The screen has cloud_ in front, the step of the same name is just "save_found". Of the four
// screens only the map goes without that beginning.
inline constexpr const char *CLOUD_FUNNEL_SCREEN__SAVE_FOUND = "cloud_save_found";
inline constexpr const char *CLOUD_FUNNEL_SCREEN__UPLOAD_CHOICE = "cloud_upload_choice";

// Keys of the settings context
inline constexpr const char *SETTINGS__CONTEXT_KEY = "qdsettingsctx";
// From here to the end of the group each text starts with sttg/ and runs its words together in
// lower case. The context key above has no such beginning. A new key should keep to the form, and
// its text must differ from all the others, or two settings would share one entry.
inline constexpr const char *SETTINGS__KEY__IAP_ACTIVE_ITEMS_FILTER_ENABLED = "sttg/iapitemfilterenabled";
inline constexpr const char *SETTINGS__KEY__STARTER_PACK_ENABLED = "sttg/starterpackenabled";
inline constexpr const char *SETTINGS__KEY__PREMIUM_LAND_ENABLED = "sttg/premiumlandenabled";
inline constexpr const char *SETTINGS__KEY__LOCAL_NOTIF_ENABLED = "sttg/localnotifenabled";
inline constexpr const char *SETTINGS__KEY__REWARDED_VIDEO_ENABLED = "sttg/rewardedenabled";
inline constexpr const char *SETTINGS__KEY__CHALICE_DATA = "sttg/chalicedata";
inline constexpr const char *SETTINGS__KEY__ALARM_BONUSES_ENABLED = "sttg/alarmbonusenabled";
inline constexpr const char *SETTINGS__KEY__RETENTION_CHESTS_ENABLED = "sttg/retentionchestsenabled";
inline constexpr const char *SETTINGS__KEY__QUEST_ENABLED = "sttg/questenabled";
// The word order differs between these two: chestbundles here, bundlechest in the next text.
// Neither can be built from the other by adding premium.
inline constexpr const char *SETTINGS__KEY__TIMED_BUNDLES_ENABLED = "sttg/timedchestbundlesenabled";
inline constexpr const char *SETTINGS__KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE = "sttg/premiumtimedbundlecheststate";
inline constexpr const char *SETTINGS__KEY__CHALLENGE_LEVELS_ENABLED = "sttg/challengelevelsenabled";
inline constexpr const char *SETTINGS__KEY__PREMIUM_LAND_2_STATE = "sttg/premiumland2state";
inline constexpr const char *SETTINGS__KEY__PREMIUM_SHOP_2_STATE = "sttg/premiumshop2state";
// The constant speaks of a level and a variant, the text of a version, as does the matching test
// key "challenge_version_2".
inline constexpr const char *SETTINGS__KEY__CHALLENGE_LEVEL_2_VARIANT = "sttg/challengeversion2";
inline constexpr const char *SETTINGS__KEY__LOCKED_CHEST_MERGE_VARIANT = "sttg/lockedchestmerge";
inline constexpr const char *SETTINGS__KEY__PURPLE_STAR_DROP_RATE = "sttg/purplestardroprate";
inline constexpr const char *SETTINGS__KEY__DOWNLOAD_ASSET_BUNDLES = "sttg/downloadassetbundles";
inline constexpr const char *SETTINGS__KEY__DORVI_ENABLED = "sttg/dorvienabled";
inline constexpr const char *SETTINGS__KEY__MANUAL_WAKE_SLEEP_ENABLED = "sttg/manualwakesleepenabled";
// Has no partner among the test keys below, and its name speaks of something done and not of a
// feature switched on.
inline constexpr const char *SETTINGS__KEY__HOME_CAP_VALUE_FIX_EXECUTED = "sttg/homecapvaluefixexecuted";
inline constexpr const char *SETTINGS__KEY__INITIAL_GEM_AMOUNT = "sttg/initialgemamount";
// From here on the constants have three underscores after KEY, where those above have two. The
// texts keep the same form.
inline constexpr const char *SETTINGS__KEY___LOCKED_CHEST_APPEARANCE = "sttg/lockedchestappearance";
inline constexpr const char *SETTINGS__KEY___LOCKED_CHEST_FREQUENCY = "sttg/lockedchestfrequency";
inline constexpr const char *SETTINGS__KEY___LOCKED_CHEST_TIER = "sttg/lockedchesttier";
inline constexpr const char *SETTINGS__KEY___LOCKED_CHEST_COST = "sttg/lockedchestcost";
inline constexpr const char *SETTINGS__KEY___MIRT_REFRESH_TIME = "sttg/mirtrefreshtime";
// The constant ends in DATA but the text in enabled, so don't infer the type of the value from
// either.
inline constexpr const char *SETTINGS__KEY___EGG_BANK_DATA = "sttg/eggbankenabled";
inline constexpr const char *SETTINGS__KEY___NEST_DROP_VARIANT = "sttg/nestdropvariant";
inline constexpr const char *SETTINGS__KEY___SKIP_CAMP_QUEST_VARIANT = "sttg/skipcampquestvariant";

// Features that a test may set
inline constexpr const char *AB_TEST_KEY__STARTER_PACK_ENABLED = "sp_enabled";
inline constexpr const char *AB_TEST_KEY__PREMIUM_LAND_ENABLED = "pl_enabled";
inline constexpr const char *AB_TEST_KEY__LOCAL_NOTIF_ENABLED = "ln_enabled";
// Several texts use short forms: sp, pl, ln and rv here, abonus and dq further down. Search for
// the constant and not for the feature's full name.
inline constexpr const char *AB_TEST_KEY__REWARDED_VIDEO_ENABLED = "rv_enabled";
inline constexpr const char *AB_TEST_KEY__CHALICE_DATA = "chalice_data";
inline constexpr const char *AB_TEST_KEY__ALARM_BONUSES_ENABLED = "abonus_enabled";
inline constexpr const char *AB_TEST_KEY__RETENTION_CHESTS_ENABLED = "retention_chests_enabled";
inline constexpr const char *AB_TEST_KEY__QUEST_ENABLED = "dq_enabled";
inline constexpr const char *AB_TEST_KEY__TIMED_BUNDLES_ENABLED = "timed_bundle_chests_enabled";
inline constexpr const char *AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE = "premium_timed_bundle_chests_state";
inline constexpr const char *AB_TEST_KEY__CHALLENGE_LEVELS_ENABLED = "challenge_levels_enabled";
// This one and the key for remote timed bundles further down have no settings key of the same
// name.
inline constexpr const char *AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL = "challenge_levels_optional";
inline constexpr const char *AB_TEST_KEY__PREMIUM_LAND_2_STATE = "premium_land_2_state";
inline constexpr const char *AB_TEST_KEY__PREMIUM_SHOP_2_STATE = "premium_shop_2_state";
inline constexpr const char *AB_TEST_KEY__CHALLENGE_VERSION_2 = "challenge_version_2";
inline constexpr const char *AB_TEST_KEY__LOCKED_CHEST_MERGE_VARIANT = "local_chest_merge_variant";
inline constexpr const char *AB_TEST_KEY__PURPLE_STAR_DROP_RATE = "purple_star_drop_rate";
inline constexpr const char *AB_TEST_KEY__DORVI_ENABLED = "dorvi_enabled";
inline constexpr const char *AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED = "dragon_sleep_manual_control_enabled";
inline constexpr const char *AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED = "remote_bundles_enabled";
inline constexpr const char *AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES = "download_asset_bundles";
inline constexpr const char *AB_TEST_KEY__LOCKED_CHEST_APPEARANCE = "locked_chest_appearance";
inline constexpr const char *AB_TEST_KEY__LOCKED_CHEST_FREQUENCY = "locked_chest_frequency";
inline constexpr const char *AB_TEST_KEY__LOCKED_CHEST_TIER = "locked_chest_tier";
inline constexpr const char *AB_TEST_KEY__LOCKED_CHEST_COST = "locked_chest_cost";
inline constexpr const char *AB_TEST_KEY__NEST_DROP_VARIANT = "nest_drop_variant";
inline constexpr const char *AB_TEST_KEY__SKIP_CAMP_QUEST_VARIANT = "skip_camp_quest_variant";
inline constexpr const char *AB_TEST_KEY__MIRT_REFRESH_TIME = "mirt_refresh_time";
inline constexpr const char *AB_TEST_KEY__INITIAL_GEM_AMOUNT = "initial_gem_amount";
inline constexpr const char *AB_TEST_KEY__EGG_BANK = "egg_bank";

// Stored keys and ids of bundles
inline constexpr const char *PERSISTENCY_KEY__BUNDLE_STATUS_KEY_PREFIX = "bundlestatus/";
inline constexpr const char *PERSISTENCY_KEY__TIMER_MANAGER_DATA = "qd__timermanager";
// The starter pack has a bundle ID and, below, a pack ID without the ending _bundle. The expired
// and gold chest forms are bundles with IDs of their own, so a test for the beginning starter_pack
// would lump all four together.
inline constexpr const char *BUNDLE__STARTER_PACK__ID = "starter_pack_bundle";
inline constexpr const char *BUNDLE__STARTER_PACK__PREMIUM_PACK_ID = "starter_pack";
inline constexpr const char *BUNDLE__STARTER_PACK_EXPIRED__ID = "starter_pack_expired_bundle";
inline constexpr const char *BUNDLE__STARTER_PACK_GOLDCHEST__ID = "starter_pack_goldchest_bundle";
inline constexpr const char *BUNDLE__TIMED_REMOTE_TEST_ID = "remotetimedbundle_test";
// The first pack has its number only in the text, not in the constant's name.
inline constexpr const char *BUNDLE__BABY_DRAGON_PACK = "baby_dragons_1";
inline constexpr const char *BUNDLE__BABY_DRAGON_PACK_2 = "baby_dragons_2";
inline constexpr const char *BUNDLE__BABY_DRAGON_PACK_3 = "baby_dragons_3";
// The nine IDs differ only in their last digit, and their capitals count in a comparison. If a
// tenth is added, "TimedBundleChest_1" becomes the beginning of "TimedBundleChest_10", so compare
// whole IDs.
inline constexpr const char *BUNDLE__TIMED_BUNDLE_1__ID = "TimedBundleChest_1";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_2__ID = "TimedBundleChest_2";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_3__ID = "TimedBundleChest_3";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_4__ID = "TimedBundleChest_4";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_5__ID = "TimedBundleChest_5";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_6__ID = "TimedBundleChest_6";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_7__ID = "TimedBundleChest_7";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_8__ID = "TimedBundleChest_8";
inline constexpr const char *BUNDLE__TIMED_BUNDLE_9__ID = "TimedBundleChest_9";

} // namespace QDConsts

// Keys by which the game knows of a newer version.
namespace HwAppVersionConsts {
inline constexpr const char *LOCAL_DB_LIVE_APP_VERSION = "liveAppVersion";
// Fixed when the game is built: no setting can switch it on at run time, and code that depends on
// it being true doesn't run.
inline constexpr bool FORCE_UPDATE = false;
} // namespace HwAppVersionConsts
