#pragma once

#include "foundation/text/HwJson.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Lists a text member of the backend's replies. Any other value there, such as a number, is read as its text.
void AnyAsText(JsonMembers &json, const char *name, std::string &text);

// The player's place in one test. Times are seconds since 1970, as text.
struct ABTestInstanceData {
	// The variant's settings as JSON, or none.
	std::optional<std::string> VariandDataAsStr() const;
	std::map<std::string, JsonText> VariandDataAsDict() const;
	void Members(JsonMembers &json);

	std::string TestKey;
	std::string VariantKey;
	JsonText VariantData;
	std::string TestStatus;
	std::string RegisterTimestamp;
	std::string LeaveTimestamp;
	std::string TestStartTimestamp;
	std::string TestEndTimestamp;
	std::string TestInstanceStatus;
	std::string RegisterAppVersion;
	std::string RegisterBuildNumber;
	std::string TestSlug;
};

// A test that the player has left, as the history keeps it.
struct ABTestInstanceHistoryData {
	ABTestInstanceHistoryData() = default;
	ABTestInstanceHistoryData(const ABTestInstanceData &instance, std::string leaveTimestamp,
							  std::string leaveAppVersion, std::string leaveBuildNumber);
	void Members(JsonMembers &json);

	std::string TestKey;
	std::string VariantKey;
	std::string RegisterTimestamp;
	std::string RegisterAppVersion;
	std::string RegisterBuildNumber;
	std::string LeaveTimestamp;
	std::string LeaveAppVersion;
	std::string LeaveBuildNumber;
	std::string TestSlug;
};

// What the test service itself remembers over a restart.
struct ABTestConfigData {
	void Members(JsonMembers &json);

	// When the player was last registered, in seconds since 1970; -1 before the first time.
	int64_t LastRegisterCalledTimestamp = -1;
	// Tests that the client left by itself, without a word from the backend so far.
	std::optional<std::vector<std::string>> ForcedExitButNotNotifiedTestKeyList;
};

// The test that the player is in, if any, and those that they have left.
struct ABTestUserData {
	std::shared_ptr<ABTestInstanceData> currentInstance;
	std::vector<ABTestInstanceHistoryData> historyData;
};
