/*
 * Answers which features are on and with what numbers. The answers come from stored settings, the
 * player's A/B tests, the deployment, the device's preferences or constants. Stored settings and
 * tests have a default here, so that a getter can answer without them. Offers bound to a time also
 * ask for the server's time. Child mode is read once; the other getters ask their source at each
 * call, so their answers can change during a run.
 */
#include "framework/BrightmarrowAppConfig.h"

#include "analytics/abtests/ChaliceTestManager.h"
#include "engine/files/Preferences.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "foundation/text/HwJson.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "platform/Deployment.h"
#include "sync/backend/IGameBackendService.h"

void HwEggBankVariant::Pricing::Members(JsonMembers &json) {
	json("isFlat", isFlat);
	json("value", value);
}

void HwEggBankVariant::Members(JsonMembers &json) {
	json("isEnabled", isEnabled);
	json("pricing", pricing);
}

namespace BrightmarrowAppConfig {

namespace {

// The value that the player's test gives, or the game's own.
template <class T>
T FromTest(const char *key, T otherwise) {
	// The default also settles the type that is asked for: 1.0f asks for a float, where a plain 1
	// would ask for an int.
	return Context::GetInstance().GetValue<T>(QDConsts::SETTINGS__CONTEXT_KEY, key, otherwise);
}

IPersistencyService *Store() {
	// Null while no such service is registered. Callers have to check, and then fall back to their
	// default.
	return ServiceLocator::Instance().HasService<IPersistencyService>() ? HwServices::GetDB() : nullptr;
}

int StoredInt(const std::string &key, int otherwise) {
	IPersistencyService *store = Store();
	// The default serves twice: in place of a missing store, and as the fallback handed to the
	// store.
	return store ? store->GetInt(key, otherwise) : otherwise;
}

bool StoredBool(const char *key, bool otherwise) {
	IPersistencyService *store = Store();
	return store ? store->GetBool(key, otherwise) : otherwise;
}

// By the server's clock; none when the game's backend can't be reached.
std::optional<engine::DateTime> ServerTime() {
	ServiceLocator &services = ServiceLocator::Instance();
	// The order matters: the backend is only asked whether it is available once it is known to be
	// registered.
	if (!services.HasService<IGameBackendService>() || !HwServices::GetGameBackendService()->IsAvailable())
		return std::nullopt;
	return HwServices::GetTimerService()->UtcNow();
}

engine::DateTime Utc(int year, int month, int day, int hour, int minute = 0, int second = 0) {
	// Marked as UTC, to be compared with the timer service's UtcNow.
	return engine::DateTime(year, month, day, hour, minute, second, engine::DateTime::Kind::Utc);
}

} // namespace

bool CHILD_MODE_ON() {
	// Kept from the first call on, so a changed preference only shows after a restart. Any number
	// but 1 means off.
	static const bool on = engine::Preferences::GetInt("child_mode_on") == 1;
	return on;
}

std::string APPLICATION_TOKEN_ADJUST() {
	return Deployment::Get().attribution.app_token;
}

bool CRM_SERVER_ATTRIBUTES_ENABLED() {
	return QDConsts::crmUseServerAttributes;
}

int AUTO_SAVE_INTERVAL() {
	return StoredInt(QDConsts::AUTO_SAVE_INTERVAL_FIELD, QDConsts::AUTO_SAVE_INTERVAL_DEFAULT);
}

int PROGRESSION_HOME_DUPE_DURATION() {
	return StoredInt(QDConsts::PROGRESSION_DUPE_DURATION_HOME_FIELD, QDConsts::PROGRESSION_DUPE_DURATION_HOME_DEFAULT);
}

int PROGRESSION_EVENT_DUPE_DURATION() {
	return StoredInt(QDConsts::PROGRESSION_DUPE_DURATION_EVENT_FIELD,
					 QDConsts::PROGRESSION_DUPE_DURATION_EVENT_DEFAULT);
}

int RV_CHALICE_REWARD() {
	// The constant is the key of the setting, not the amount; the amount is 1 by default.
	return StoredInt(QDConsts::RV_CHALICE_REWARD, 1);
}

int RV_CHALICE_COOLDOWN() {
	return StoredInt(QDConsts::RV_CHALICE_COOLDOWN, -1);
}

int RV_CHALICE_DAILY_THRESHOLD() {
	return StoredInt(QDConsts::RV_CHALICE_DAILY_THRESHOLD, 2);
}

int RV_DRAGON_SLEEP_COOLDOWN() {
	return StoredInt(QDConsts::RV_DRAGON_SLEEP_COOLDOWN, 1440);
}

int RV_DRAGON_SLEEP_DAILY_THRESHOLD() {
	return StoredInt(QDConsts::RV_DRAGON_SLEEP_DAILY_THRESHOLD, 2);
}

std::string FRIENDS_INVITE_URL() {
	// The deployment's page is used without a store, and is also the default given to the store.
	const std::string &page = Deployment::Get().invite_page;
	IPersistencyService *store = Store();
	return store ? store->GetString(QDConsts::FRIENDS_INVITE_URL, page) : page;
}

int FRIENDS_NOTIFICATIONS_POLLING_INTERVAL() {
	return StoredInt(QDConsts::FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_FIELD,
					 QDConsts::FRIENDS_NOTIFICATIONS_POLLING_INTERVAL_DEFAULT);
}

bool ASSET_BUNDLE_ENABLED() {
	// On by default, so a stored value is needed to turn it off.
	return StoredBool(QDConsts::ASSET_BUNDLE_ENABLED, true);
}

bool PROGRESS_LOSS_DETECTION_ENABLED() {
	return StoredBool(QDConsts::PROGRESS_LOSS_DETECTION_ENABLED, true);
}

bool LOOT_BOX_INFO_ENABLED() {
	// Off by default, unlike most of the switches around it.
	return StoredBool(QDConsts::LOOT_BOX_INFO_ENABLED_FIELD, false);
}

bool UPDATE_OPTIMISATION_ENABLED() {
	return StoredBool(QDConsts::UPDATE_OPTIMISATION_ENABLED, true);
}

bool UPLOAD_CAMP_TO_NAKAMA_ENABLED() {
	return StoredBool(QDConsts::UPLOAD_CAMP_TO_NAKAMA, false);
}

bool FRIEND_REPORTING_ENABLED() {
	return StoredBool(QDConsts::REPORTING_ENABLED, true);
}

bool BABY_DRAGON_PACK_2_ENABLED() {
	std::optional<engine::DateTime> now = ServerTime();
	// The time is tested before it is read, so without a server time the pack is off. The toggle
	// alone can't bring it back after the end.
	return now && *now < Utc(2018, 9, 25, 23, 59, 59) && StoredBool(QDConsts::BABY_DRAGON_PACK_TWO_TOGGLE, false);
}

bool BABY_DRAGON_PACK_3_ENABLED() {
	std::optional<engine::DateTime> now = ServerTime();
	// Both ends are excluded: at the very moment of the start or the end the pack is off.
	return now && *now > Utc(2019, 5, 8, 7) && *now < Utc(2019, 5, 13, 7) &&
		   StoredBool(QDConsts::BABY_DRAGON_PACK_THREE_TOGGLE, false);
}

int PREMIUM_LAND_2_STATE() {
	std::optional<engine::DateTime> now = ServerTime();
	// The whole condition chooses between the two states. Without a server time, or outside the
	// span, the answer is 2.
	return now && *now > Utc(2018, 7, 31, 10) && *now < Utc(2018, 8, 9, 10) ? 3 : 2;
}

bool ALARM_BONUSES_ENABLED() {
	return FromTest(QDConsts::AB_TEST_KEY__ALARM_BONUSES_ENABLED, false);
}

bool CHALLENGE_LEVELS_OPTIONAL() {
	return FromTest(QDConsts::AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL, false);
}

bool TIMED_BUNDLE_CHESTS_ENABLED() {
	return FromTest(QDConsts::AB_TEST_KEY__TIMED_BUNDLES_ENABLED, false);
}

int PREMIUM_TIMED_BUNDLE_CHESTS_STATE() {
	return FromTest(QDConsts::AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE, 0);
}

bool MANUAL_WAKE_SLEEP_ENABLED() {
	return FromTest(QDConsts::AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED, false);
}

int PURPLE_STARS_AB_TEST() {
	return FromTest(QDConsts::AB_TEST_KEY__PURPLE_STAR_DROP_RATE, 0);
}

bool IN_BUNDLE_TEST() {
	return FromTest(QDConsts::AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES, false);
}

bool REMOTE_TIMED_BUNDLES_ENABLED() {
	return FromTest(QDConsts::AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED, false);
}

float LOCKED_CHEST_APPEARANCE_MULTIPLIER() {
	// As a multiplier, 1 changes nothing, so that is the answer without a test.
	return FromTest(QDConsts::AB_TEST_KEY__LOCKED_CHEST_APPEARANCE, 1.0f);
}

float LOCKED_CHEST_FREQUENCY_MULTIPLIER() {
	return FromTest(QDConsts::AB_TEST_KEY__LOCKED_CHEST_FREQUENCY, 1.0f);
}

float LOCKED_CHEST_TIER_CONST() {
	return FromTest(QDConsts::AB_TEST_KEY__LOCKED_CHEST_TIER, 2.0f);
}

float CHEST_PRICE_MULTIPLIER() {
	return FromTest(QDConsts::AB_TEST_KEY__LOCKED_CHEST_COST, 1.0f);
}

int MIRT_REFRESH_TIME() {
	return FromTest(QDConsts::AB_TEST_KEY__MIRT_REFRESH_TIME, 24);
}

NestDropVariant NEST_DROP_TEST_VARIANT() {
	// Asked for as an int and then cast, so the numbers in a test have to match the values of the
	// enum.
	return NestDropVariant(FromTest(QDConsts::AB_TEST_KEY__NEST_DROP_VARIANT, 0));
}

float LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER() {
	// Fetched raw instead of through FromTest, to tell a missing value from one of the wrong type:
	// the first is normal and gives 1 quietly, the second is recorded.
	std::any value =
		Context::GetInstance().GetData(QDConsts::SETTINGS__CONTEXT_KEY, QDConsts::AB_TEST_KEY__SKIP_CAMP_QUEST_VARIANT);
	if (!value.has_value())
		return 1;
	// The cast wants exactly a float and gives null for anything else. An int 2 isn't converted:
	// it is recorded as "2", and the multiplier is 1.
	if (const float *multiplier = std::any_cast<float>(&value))
		return *multiplier;
	// Only for the report, which shows an int by its value and any other type by its type name.
	const int *number = std::any_cast<int>(&value);
	Globals::RecordException(
		"Failed to cast A/B test value",
		engine::Format("Skip Camp Quest A/B test multiplier value is not valid for casting to float : {0} handling "
					   "gracefully.",
					   number ? std::to_string(*number) : value.type().name()));
	return 1;
}

HwEggBankVariant EGG_BANK_DATA() {
	// Without a test this is a variant with its members at their defaults.
	return FromTest(QDConsts::AB_TEST_KEY__EGG_BANK, HwEggBankVariant());
}

std::shared_ptr<ChaliceTestData> CUSTOM_CHALICE_DATA() {
	// Null without a test, so callers have to check before they use it.
	return FromTest(QDConsts::AB_TEST_KEY__CHALICE_DATA, std::shared_ptr<ChaliceTestData>());
}

} // namespace BrightmarrowAppConfig
