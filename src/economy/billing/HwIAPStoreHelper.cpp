/*
 * Matches the tags of a catalogue row against the tag list of the player's A/B variant, where one
 * tag in common is enough.
 */
#include "economy/billing/HwIAPStoreHelper.h"

#include "analytics/abtests/ABTestData.h"
#include "analytics/abtests/IABTestService.h"
#include "engine/text/Strings.h"
#include "framework/HwServices.h"

#include <algorithm>

namespace {

// Separated by commas. A blank counts as part of its tag.
std::string TagsOfPlayer() {
	// Until the services are ready the player counts as "default", just as with no test.
	IABTestService *tests = HwServices::isReady() ? HwServices::GetABTestService() : nullptr;
	if (std::shared_ptr<const ABTestInstanceData> test = tests ? tests->GetRegisteredTest() : nullptr) {
		std::map<std::string, JsonText> variant = test->VariandDataAsDict();
		if (auto tags = variant.find("iap_tags"); tags != variant.end()) {
			const std::string &json = tags->second.text;
			// Takes the list bare or as a JSON string: "a,b" in quotes and plain a,b both give
			// a,b. A quoted text that can't be read gives an empty one.
			return json.starts_with('"') ? HwJson::Deserialize<std::string>(json).value_or("") : json;
		}
	}
	return "default";
}

} // namespace

bool HwIAPStoreHelper::IsValidTag(const std::vector<std::string> &tags) {
	if (tags.empty())
		return true;
	std::string allowed = TagsOfPlayer();
	return std::ranges::any_of(engine::Split(allowed, ','),
							   [&](std::string_view tag) { return std::ranges::find(tags, tag) != tags.end(); });
}
