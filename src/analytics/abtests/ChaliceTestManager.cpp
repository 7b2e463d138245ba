/*
 * Keeps the player's energy variant as JSON in the store and hands out its numbers, with a
 * fallback wherever the variant has none. The getters go through GetChaliceData, which reads the
 * record as soon as it can and then serves it from memory. SetChaliceData parses new text first,
 * stores the result and clears the cache, so that the next getter sees the change.
 */
#include "analytics/abtests/ChaliceTestManager.h"

#include "engine/log/Log.h"
#include "engine/text/Json.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/IPersistencyService.h"

#include <nlohmann/json.hpp>

namespace {

std::shared_ptr<ChaliceTestData> chaliceDataCached;

} // namespace

void ChaliceTestData::Members(JsonMembers &json) {
	json("chaliceCap", chaliceCap);
	json("startingChaliceCount", startingChaliceCount);
	json("chaliceRefreshDurationSeconds", chaliceRefreshDurationSeconds);
	json("chaliceCostByLevelId", chaliceCostByLevelId);
}

namespace ChaliceTestManager {

std::shared_ptr<ChaliceTestData> GetChaliceData() {
	// Only a successful read is cached. Without the service, a record or readable JSON the result
	// stays null, and the next call tries again.
	if (!chaliceDataCached && ServiceLocator::Instance().HasService<IPersistencyService>()) {
		std::string json = HwServices::GetDB()->GetString(QDConsts::SETTINGS__KEY__CHALICE_DATA);
		if (!json.empty())
			chaliceDataCached = Deserialize(json);
	}
	return chaliceDataCached;
}

bool HasChaliceData() {
	return GetChaliceData() != nullptr;
}

int GetChaliceCap() {
	std::shared_ptr<ChaliceTestData> data = GetChaliceData();
	// Tests whether the cap is present, not its value, so a cap of 0 counts.
	return data && data->chaliceCap ? *data->chaliceCap : Globals::CurrencyBaseStorageAmounts[CurrencyID::Energy];
}

int GetChaliceStartingCount() {
	std::shared_ptr<ChaliceTestData> data = GetChaliceData();
	// The fallback builds on the game's base amount, not on the variant's cap: a base of 5 would
	// give 13.
	return data && data->startingChaliceCount ? *data->startingChaliceCount
											  : Globals::CurrencyBaseStorageAmounts[CurrencyID::Energy] + 8;
}

int GetChaliceRefreshDurationInSeconds(int defaultDuration) {
	std::shared_ptr<ChaliceTestData> data = GetChaliceData();
	return data ? data->chaliceRefreshDurationSeconds.value_or(defaultDuration) : defaultDuration;
}

int GetChaliceCostForLevel(const std::string &levelId, int defaultCost) {
	std::shared_ptr<ChaliceTestData> data = GetChaliceData();
	if (!data)
		return defaultCost;
	// A plain find leaves the shared map unchanged, where operator[] would add a cost of 0 for an
	// unknown level.
	auto cost = data->chaliceCostByLevelId.find(levelId);
	return cost == data->chaliceCostByLevelId.end() ? defaultCost : cost->second;
}

void SetChaliceData(std::string_view json) {
	std::shared_ptr<ChaliceTestData> data = ParseData(json);
	if (!data) {
		engine::Log::Info("[CHALICE] Invalid chalice data received from ab test");
		return;
	}
	// Writes the parsed data instead of the received text, so only the members that
	// ChaliceTestData lists are kept.
	HwServices::GetDB()->SetString(QDConsts::SETTINGS__KEY__CHALICE_DATA, Serialize(*data), true);
	chaliceDataCached = nullptr;
}

std::shared_ptr<ChaliceTestData> ParseData(std::string_view json) {
	return Deserialize(json);
}

std::string Serialize(const ChaliceTestData &data) {
	return HwJson::Serialize(data);
}

std::shared_ptr<ChaliceTestData> Deserialize(std::string_view json) {
	try {
		engine::Json parsed = engine::ReadJson(json);
		std::shared_ptr<ChaliceTestData> data;
		JsonMembers::Read(parsed, data);
		return data;
	} catch (const std::exception &failure) {
		engine::Log::Error(std::string("[CHALICE] Exception while deserialing chalice data: ") + failure.what());
		return nullptr;
	}
}

} // namespace ChaliceTestManager
