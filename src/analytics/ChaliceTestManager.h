#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class JsonMembers;

// What a test changes about energy. What it leaves out stays as it is.
struct ChaliceTestData {
	void Members(JsonMembers &json);

	std::optional<int> chaliceCap;
	std::optional<int> startingChaliceCount;
	std::optional<int> chaliceRefreshDurationSeconds;
	std::map<std::string, int> chaliceCostByLevelId;
};

// The player's variant of the energy test.
namespace ChaliceTestManager {

// None without a variant.
std::shared_ptr<ChaliceTestData> GetChaliceData();
bool HasChaliceData();
int GetChaliceCap();
int GetChaliceStartingCount();
// The variant's own, or the given one.
int GetChaliceRefreshDurationInSeconds(int defaultDuration);
int GetChaliceCostForLevel(const std::string &levelId, int defaultCost);

// Stores the variant's record, a JSON object.
void SetChaliceData(std::string_view json);
std::shared_ptr<ChaliceTestData> ParseData(std::string_view json);
std::string Serialize(const ChaliceTestData &data);
std::shared_ptr<ChaliceTestData> Deserialize(std::string_view json);

} // namespace ChaliceTestManager
