// The A/B service: it offers each player the first published test that they haven't rejected.

#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

// What each player has said of each test.
constexpr const char *ANSWERS = "abtests/answers";

Reply Register(Call &call) {
	std::string player = call.JsonBody().value("userId", "");
	for (const Json &test : call.Offers("abtest")) {
		std::string key = test.at("name");
		if (test.value("Status", "PUBLISHED") != "PUBLISHED" || call.state.Get(ANSWERS, player)[key] == "REJECTED")
			continue;
		return Json{{"testKey", key},
					{"testSlug", key},
					{"testStatus", "PUBLISHED"},
					{"variantKey", test.at("Variant")},
					{"variantData", test.at("Settings")},
					{"testInstanceStatus", "ASSIGNED"},
					{"registerTimestamp", std::to_string(call.now)}};
	}
	return Json::object();
}

Reply TakeAnswer(Call &call) {
	Json sent = call.JsonBody();
	std::string player = sent.value("userId", ""), status = sent.value("testInstanceStatus", "");
	Json answers = call.state.Get(ANSWERS, player);
	answers[call.Place("key")] = status;
	call.state.Put(ANSWERS, player, answers);
	return Json{{"status", "ok"}, {"testKey", call.Place("key")}, {"testInstanceStatus", status}};
}

// A test that no block names came from a fixed answer, and goes on until another one ends it.
Reply GiveStatus(Call &call) {
	for (const Json &test : call.Offers("abtest"))
		if (test.at("name") == call.Place("key"))
			return Json{{"testStatus", test.value("Status", "PUBLISHED")}};
	return Json{{"testStatus", "PUBLISHED"}};
}

const Entry AB_TESTS({
	.name = "abtests",
	.routes = {{"POST", "/v2/register", Register},
			   {"POST", "/v2/test/{key}/notify-status", TakeAnswer},
			   {"GET", "/v2/test/{key}", GiveStatus}},
	.masked = {"*id", "header"},
});

} // namespace
