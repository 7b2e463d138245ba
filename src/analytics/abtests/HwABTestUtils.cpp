/*
 * Carries feature settings from the registered A/B test into the store and the Context, and from
 * the store into the Context on later runs. One table drives both ways: it gives each feature its
 * key, its kind, an older store key and a default. After a registration TakeOver parses each known
 * value and SetData writes it to both places, while chalice data goes through ChaliceTestManager.
 * When the stored settings are read, ReadStored picks the key through ValidateKey, so values under
 * an older key still count.
 */
#include "analytics/abtests/HwABTestUtils.h"

#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/ChaliceTestManager.h"
#include "analytics/abtests/IABTestService.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"

#include <algorithm>
#include <any>
#include <array>

using namespace QDConsts;

namespace {

// Decides how a value is parsed, stored and read back. GemAmount is treated as Int, except that a
// stored -1 isn't loaded into the Context.
enum class Kind { Bool, Int, Float, EggBank, Chalice, GemAmount };

// The default is a float for every kind. ReadStored casts it to int for Int and GemAmount, takes
// anything but 0 as true for Bool, and ignores it for EggBank and Chalice.
struct Feature {
	const char *key;
	Kind kind;
	// Where older versions kept it.
	const char *legacyKey;
	// When nothing is stored.
	float otherwise = 0;
};

// Where a row repeats its own key as the older one, ValidateKey gives that key either way.
constexpr std::array FEATURES = {
	Feature{AB_TEST_KEY__STARTER_PACK_ENABLED, Kind::Bool, SETTINGS__KEY__STARTER_PACK_ENABLED},
	Feature{AB_TEST_KEY__PREMIUM_LAND_ENABLED, Kind::Bool, SETTINGS__KEY__PREMIUM_LAND_ENABLED},
	Feature{AB_TEST_KEY__LOCAL_NOTIF_ENABLED, Kind::Bool, SETTINGS__KEY__LOCAL_NOTIF_ENABLED},
	Feature{AB_TEST_KEY__REWARDED_VIDEO_ENABLED, Kind::Bool, SETTINGS__KEY__REWARDED_VIDEO_ENABLED},
	Feature{AB_TEST_KEY__CHALICE_DATA, Kind::Chalice, SETTINGS__KEY__CHALICE_DATA},
	Feature{AB_TEST_KEY__ALARM_BONUSES_ENABLED, Kind::Bool, SETTINGS__KEY__ALARM_BONUSES_ENABLED},
	Feature{AB_TEST_KEY__RETENTION_CHESTS_ENABLED, Kind::Bool, SETTINGS__KEY__RETENTION_CHESTS_ENABLED},
	Feature{AB_TEST_KEY__QUEST_ENABLED, Kind::Bool, SETTINGS__KEY__QUEST_ENABLED},
	Feature{AB_TEST_KEY__TIMED_BUNDLES_ENABLED, Kind::Bool, SETTINGS__KEY__TIMED_BUNDLES_ENABLED},
	Feature{AB_TEST_KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE, Kind::Int,
			SETTINGS__KEY__PREMIUM_TIMED_BUNDLE_CHESTS_STATE},
	Feature{AB_TEST_KEY__CHALLENGE_LEVELS_ENABLED, Kind::Bool, SETTINGS__KEY__CHALLENGE_LEVELS_ENABLED},
	Feature{AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL, Kind::Bool, AB_TEST_KEY__CHALLENGE_LEVELS_OPTIONAL},
	Feature{AB_TEST_KEY__PREMIUM_LAND_2_STATE, Kind::Int, SETTINGS__KEY__PREMIUM_LAND_2_STATE},
	Feature{AB_TEST_KEY__PREMIUM_SHOP_2_STATE, Kind::Int, SETTINGS__KEY__PREMIUM_SHOP_2_STATE},
	Feature{AB_TEST_KEY__CHALLENGE_VERSION_2, Kind::Int, SETTINGS__KEY__CHALLENGE_LEVEL_2_VARIANT},
	Feature{AB_TEST_KEY__LOCKED_CHEST_MERGE_VARIANT, Kind::Int, SETTINGS__KEY__LOCKED_CHEST_MERGE_VARIANT},
	Feature{AB_TEST_KEY__PURPLE_STAR_DROP_RATE, Kind::Int, SETTINGS__KEY__PURPLE_STAR_DROP_RATE},
	Feature{AB_TEST_KEY__INITIAL_GEM_AMOUNT, Kind::GemAmount, SETTINGS__KEY__INITIAL_GEM_AMOUNT, -1},
	Feature{AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED, Kind::Bool, AB_TEST_KEY__REMOTE_TIMED_BUNDLES_ENABLED},
	Feature{AB_TEST_KEY__LOCKED_CHEST_APPEARANCE, Kind::Float, SETTINGS__KEY___LOCKED_CHEST_APPEARANCE, 1},
	Feature{AB_TEST_KEY__LOCKED_CHEST_FREQUENCY, Kind::Float, SETTINGS__KEY___LOCKED_CHEST_FREQUENCY, 1},
	Feature{AB_TEST_KEY__LOCKED_CHEST_TIER, Kind::Float, SETTINGS__KEY___LOCKED_CHEST_TIER, 2},
	Feature{AB_TEST_KEY__MIRT_REFRESH_TIME, Kind::Int, SETTINGS__KEY___MIRT_REFRESH_TIME, 24},
	Feature{AB_TEST_KEY__EGG_BANK, Kind::EggBank, SETTINGS__KEY___EGG_BANK_DATA},
	Feature{AB_TEST_KEY__DORVI_ENABLED, Kind::Bool, SETTINGS__KEY__DORVI_ENABLED},
	Feature{AB_TEST_KEY__DRAGON_SLEEP_MANUAL_CONTROL_ENABLED, Kind::Bool, SETTINGS__KEY__MANUAL_WAKE_SLEEP_ENABLED},
	Feature{AB_TEST_KEY__DOWNLOAD_ASSET_BUNDLES, Kind::Bool, SETTINGS__KEY__DOWNLOAD_ASSET_BUNDLES},
	Feature{AB_TEST_KEY__LOCKED_CHEST_COST, Kind::Float, SETTINGS__KEY___LOCKED_CHEST_COST, 1},
	Feature{AB_TEST_KEY__NEST_DROP_VARIANT, Kind::Int, SETTINGS__KEY___NEST_DROP_VARIANT},
	Feature{AB_TEST_KEY__SKIP_CAMP_QUEST_VARIANT, Kind::Float, SETTINGS__KEY___SKIP_CAMP_QUEST_VARIANT, 1},
};

// Gives null for an unknown key. Otherwise the pointer leads into the static table, so it stays
// valid.
const Feature *Find(std::string_view key) {
	auto feature = std::ranges::find_if(FEATURES, [&](const Feature &feature) { return key == feature.key; });
	return feature == FEATURES.end() ? nullptr : &*feature;
}

// A std::any can only be cast back to the exact type it holds. SetData and ReadStored must
// therefore put in the same type for a feature, or its readers would work after a registration and
// fail after a restart.
void PutIntoContext(const std::string &key, std::any value) {
	Context::GetInstance().PutData(SETTINGS__CONTEXT_KEY, key, std::move(value), true);
}

// A value as text, so that "1.5" and 1.5 mean the same.
std::string TextOf(const JsonText &value) {
	return value.text.starts_with('"') ? HwJson::Deserialize<std::string>(value.text).value_or("") : value.text;
}

// Values that are no such thing are left out.
void TakeOver(const Feature &feature, const JsonText &value) {
	std::string text = TextOf(value);
	std::string_view word = engine::Trim(text);
	switch (feature.kind) {
	case Kind::Bool:
		// Other words, such as "1" or "yes", change nothing, so the value stored before stays.
		if (engine::EqualsIgnoreCase(word, "true") || engine::EqualsIgnoreCase(word, "false"))
			HwABTestUtils::SetData(feature.key, engine::EqualsIgnoreCase(word, "true"));
		break;
	case Kind::Int:
	case Kind::GemAmount:
		if (std::optional<int> number = engine::ParseInt(text))
			HwABTestUtils::SetData(feature.key, *number);
		break;
	case Kind::Float:
		if (std::optional<float> number = engine::ParseFloat(text))
			HwABTestUtils::SetData(feature.key, *number);
		break;
	case Kind::EggBank:
		// Looks at the raw JSON, so an object that is wrapped in a string begins with a quote and
		// is left out.
		if (value.text.starts_with('{'))
			if (auto variant = HwJson::Deserialize<HwEggBankVariant>(value.text))
				HwABTestUtils::SetData(feature.key, *variant);
		break;
	case Kind::Chalice:
		// The manager stores this one under its own settings key, not under the feature's key. If
		// it refuses the text, the earlier record stays and is what the next line reads.
		ChaliceTestManager::SetChaliceData(value.text);
		PutIntoContext(feature.key, ChaliceTestManager::GetChaliceData());
		break;
	}
}

void ReportUnknown(const std::string &key, const std::string &testSlug) {
	std::string message = "Unregistered feature " + key + " coming from test " + testSlug;
	Globals::RecordException("Unknown AB test feature", message);
	engine::Log::Error(message);
}

// Reads the newer key if the store has it, else the older one. With neither, the row's default
// comes out, such as 24 for the MIRT refresh time.
std::any ReadStored(const Feature &feature) {
	IPersistencyService *store = HwServices::GetDB();
	std::string key = HwABTestUtils::ValidateKey(feature.key);
	switch (feature.kind) {
	case Kind::Bool:
		return store->GetBool(key, feature.otherwise != 0);
	case Kind::Int:
	case Kind::GemAmount:
		return store->GetInt(key, int(feature.otherwise));
	case Kind::Float:
		return store->GetFloat(key, feature.otherwise);
	case Kind::EggBank: {
		// Asking for an optional keeps a missing or unreadable record apart from a variant with
		// default members. The Context then gets an empty any instead of an invented variant.
		auto variant = HwABTestUtils::GetDataFromDb<std::optional<HwEggBankVariant>>(key);
		return variant ? std::any(*variant) : std::any();
	}
	case Kind::Chalice:
		return ChaliceTestManager::GetChaliceData();
	}
	return {};
}

} // namespace

// Follows the order of the table. FEATURES is a compile-time constant, so it is ready when this
// initializer runs.
const std::vector<std::string> HwABTestUtils::REGISTERED_AB_TEST_FEATURES = [] {
	std::vector<std::string> keys;
	for (const Feature &feature : FEATURES)
		keys.push_back(feature.key);
	return keys;
}();

// Does nothing without a registered test. Features that the variant doesn't mention keep their
// stored values.
void HwABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess() {
	engine::Log::Info("Persisting ABTest configuration on Register success and loading it to Context.");
	if (std::shared_ptr<const ABTestInstanceData> test = HwServices::GetABTestService()->GetRegisteredTest())
		for (const auto &[key, value] : test->VariandDataAsDict()) {
			// An unknown key is reported and the loop goes on, so it doesn't hold up the other
			// features. An empty key is passed over silently.
			if (const Feature *feature = Find(key))
				TakeOver(*feature, value);
			else if (!key.empty())
				ReportUnknown(key, test->TestSlug);
		}
	engine::Log::Info("Persisting ABTest configuration on Register success and loading it to Context completed.");
}

void HwABTestUtils::ReadPersistedABTestConfigToContext() {
	engine::Log::Info("Reading persisted ABTest configuration to Context.");
	for (const Feature &feature : FEATURES) {
		// Without a stored record the feature gets no entry at all, where the other kinds get
		// their default. The key found here is normally the older one, because that is where the
		// manager writes.
		if (feature.kind == Kind::Chalice && !HwServices::GetDB()->HasKey(ValidateKey(feature.key)))
			continue;
		std::any value = ReadStored(feature);
		// The kind must be tested first, for the cast throws on any other type. The table's
		// default is -1, so a player with no stored amount gets no entry.
		if (feature.kind == Kind::GemAmount && std::any_cast<int>(value) == -1)
			continue;
		PutIntoContext(feature.key, std::move(value));
	}
	engine::Log::Info("Reading persisted ABTest configuration to Context completed.");
}

// Both keys must go. If only the newer one were removed, ValidateKey would fall back to the older
// one and bring its value back.
void HwABTestUtils::DeleteAllABTestData() {
	for (const Feature &feature : FEATURES) {
		DeleteData(feature.legacyKey);
		if (std::string_view(feature.legacyKey) != feature.key)
			DeleteData(feature.key);
	}
}

// Writes under the key as given. Once a feature's own key is stored, ValidateKey prefers it, and a
// value under the older key no longer counts.
void HwABTestUtils::SetData(const std::string &key, bool value) {
	HwServices::GetDB()->SetBool(key, value, true);
	PutIntoContext(key, value);
}

void HwABTestUtils::SetData(const std::string &key, int value) {
	HwServices::GetDB()->SetInt(key, value, true);
	PutIntoContext(key, value);
}

void HwABTestUtils::SetData(const std::string &key, float value) {
	HwServices::GetDB()->SetFloat(key, value, true);
	PutIntoContext(key, value);
}

// The store gets JSON text, but the Context gets the object itself, the same type that ReadStored
// gives.
void HwABTestUtils::SetData(const std::string &key, const HwEggBankVariant &value) {
	HwServices::GetDB()->SetString(key, HwJson::Serialize(value), true);
	PutIntoContext(key, value);
}

// Removes just this key. An older key for the same feature has to be deleted separately.
void HwABTestUtils::DeleteData(const std::string &key) {
	HwServices::GetDB()->Remove(key);
	Context::GetInstance().RemoveData(SETTINGS__CONTEXT_KEY, key);
}

// A key that isn't in the table comes back unchanged.
std::string HwABTestUtils::GetLegacySettingsKeyForABTestKey(const std::string &key) {
	const Feature *feature = Find(key);
	return feature ? feature->legacyKey : key;
}

// When the store has neither key this gives the older one, and a read with it ends in the caller's
// default.
std::string HwABTestUtils::ValidateKey(const std::string &key) {
	return HwServices::GetDB()->HasKey(key) ? key : GetLegacySettingsKeyForABTestKey(key);
}

// Lets the template in the header read the store without including the store's own header.
std::string HwABTestUtils::GetStoredText(const std::string &key) {
	return HwServices::GetDB()->GetString(key);
}
