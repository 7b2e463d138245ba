#include "analytics/abtests/ABTestData.h"

std::optional<std::string> ABTestInstanceData::VariandDataAsStr() const {
	return VariantData.text.empty() ? std::nullopt : std::optional(VariantData.text);
}

std::map<std::string, JsonText> ABTestInstanceData::VariandDataAsDict() const {
	if (VariantData.text.empty())
		return {};
	return HwJson::Deserialize<std::map<std::string, JsonText>>(VariantData.text)
		.value_or(std::map<std::string, JsonText>());
}

void ABTestInstanceData::Members(JsonMembers &json) {
	json("testKey", TestKey);
	json("variantKey", VariantKey);
	json("variantData", VariantData);
	json("testStatus", TestStatus);
	json("registerTimestamp", RegisterTimestamp);
	json("leaveTimestamp", LeaveTimestamp);
	json("startDate", TestStartTimestamp);
	json("endDate", TestEndTimestamp);
	json("testInstanceStatus", TestInstanceStatus);
	json("registerAppVersion", RegisterAppVersion);
	json("registerBuildNumber", RegisterBuildNumber);
	json("testSlug", TestSlug);
}

ABTestInstanceHistoryData::ABTestInstanceHistoryData(const ABTestInstanceData &instance, std::string leaveTimestamp,
													 std::string leaveAppVersion, std::string leaveBuildNumber)
	: TestKey(instance.TestKey), VariantKey(instance.VariantKey), RegisterTimestamp(instance.RegisterTimestamp),
	  RegisterAppVersion(instance.RegisterAppVersion), RegisterBuildNumber(instance.RegisterBuildNumber),
	  LeaveTimestamp(std::move(leaveTimestamp)), LeaveAppVersion(std::move(leaveAppVersion)),
	  LeaveBuildNumber(std::move(leaveBuildNumber)), TestSlug(instance.TestSlug) {}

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
