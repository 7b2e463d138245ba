#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class JsonMembers;

// What an A/B test changes about energy. A member that it leaves out stays as the game has it.
struct ChaliceTestData {
	void Members(JsonMembers &json);

	std::optional<int> chaliceCap;
	std::optional<int> startingChaliceCount;
	std::optional<int> chaliceRefreshDurationSeconds;
	std::map<std::string, int> chaliceCostByLevelId;
};

// The player's variant of the energy test. Whoever sets a cap, a refill time or a level's cost asks here first.
namespace ChaliceTestManager {

// Gives a null pointer when the player has no variant.
std::shared_ptr<ChaliceTestData> GetChaliceData();
bool HasChaliceData();
int GetChaliceCap();
int GetChaliceStartingCount();
// These two give the variant's number, or the given one when the variant has none.
int GetChaliceRefreshDurationInSeconds(int defaultDuration);
int GetChaliceCostForLevel(const std::string &levelId, int defaultCost);

// Stores the variant's record, a JSON object.
void SetChaliceData(std::string_view json);
std::shared_ptr<ChaliceTestData> ParseData(std::string_view json);
std::string Serialize(const ChaliceTestData &data);
std::shared_ptr<ChaliceTestData> Deserialize(std::string_view json);

} // namespace ChaliceTestManager
