/*
 * Maps the test records to and from JSON, for the backend's replies as well as for the state that
 * the service stores. One Members list per record serves both reading and writing, so a changed
 * name affects both directions. A history entry is made from the current record when the player
 * leaves a test.
 */
#include "analytics/abtests/ABTestData.h"

// When reading, the raw JSON is looked at first: an unquoted 1700000000 becomes the text
// "1700000000", while a value that starts with a quote is read again as a string. When writing,
// value stays empty, so the member goes out as a string.
void AnyAsText(JsonMembers &json, const char *name, std::string &text) {
	JsonText value;
	if (!json.IsWriting())
		json(name, value);
	if (value.text.empty() || value.text.starts_with('"'))
		json(name, text);
	else
		text = value.text;
}

std::optional<std::string> ABTestInstanceData::VariandDataAsStr() const {
	return VariantData.text.empty() ? std::nullopt : std::optional(VariantData.text);
}

// Gives an empty map both when there are no settings and when they can't be read as a map.
std::map<std::string, JsonText> ABTestInstanceData::VariandDataAsDict() const {
	if (VariantData.text.empty())
		return {};
	return HwJson::Deserialize<std::map<std::string, JsonText>>(VariantData.text)
		.value_or(std::map<std::string, JsonText>());
}

// The stored copy of the current test uses these names too, not just the backend.
void ABTestInstanceData::Members(JsonMembers &json) {
	AnyAsText(json, "testKey", TestKey);
	AnyAsText(json, "variantKey", VariantKey);
	json("variantData", VariantData);
	AnyAsText(json, "testStatus", TestStatus);
	AnyAsText(json, "registerTimestamp", RegisterTimestamp);
	AnyAsText(json, "leaveTimestamp", LeaveTimestamp);
	AnyAsText(json, "startDate", TestStartTimestamp);
	AnyAsText(json, "endDate", TestEndTimestamp);
	AnyAsText(json, "testInstanceStatus", TestInstanceStatus);
	AnyAsText(json, "registerAppVersion", RegisterAppVersion);
	AnyAsText(json, "registerBuildNumber", RegisterBuildNumber);
	AnyAsText(json, "testSlug", TestSlug);
}

// The leave values come from the arguments; the instance's own LeaveTimestamp is not used.
ABTestInstanceHistoryData::ABTestInstanceHistoryData(const ABTestInstanceData &instance, std::string leaveTimestamp,
													 std::string leaveAppVersion, std::string leaveBuildNumber)
	: TestKey(instance.TestKey), VariantKey(instance.VariantKey), RegisterTimestamp(instance.RegisterTimestamp),
	  RegisterAppVersion(instance.RegisterAppVersion), RegisterBuildNumber(instance.RegisterBuildNumber),
	  LeaveTimestamp(std::move(leaveTimestamp)), LeaveAppVersion(std::move(leaveAppVersion)),
	  LeaveBuildNumber(std::move(leaveBuildNumber)), TestSlug(instance.TestSlug) {}

// Entries already in the stored history are found by these names.
void ABTestInstanceHistoryData::Members(JsonMembers &json) {
	json("TestKey", TestKey);
	json("VariantKey", VariantKey);
	json("RegisterTimestamp", RegisterTimestamp);
	json("RegisterAppVersion", RegisterAppVersion);
	json("RegisterBuildNumber", RegisterBuildNumber);
	json("LeaveTimestamp", LeaveTimestamp);
	json("LeaveAppVersion", LeaveAppVersion);
	json("LeaveBuildNumber", LeaveBuildNumber);
	json("TestSlug", TestSlug);
}

void ABTestConfigData::Members(JsonMembers &json) {
	json("lastRegisterCalledTimestamp", LastRegisterCalledTimestamp);
	json("forcedExitButNotNotifiedTestKeyList", ForcedExitButNotNotifiedTestKeyList);
}
