// The regional partner: it takes reports of events. Its mall and its orders are in Mall.cpp.

#include "engine/text/Strings.h"
#include "platform/local/LocalService.h"

#include <algorithm>

using namespace LocalService;

namespace {

// The journal is all that keeps a report.
Reply TakeReport(Call &) {
	return Reply::Status(200);
}

// A report names each value in the pair before it: key0=friend_id&value0=7. The last pair holds a list of names, of
// which one is enough to hide the whole list of values.
void CensorReport(const Service &service, LoopbackServer::Request &request) {
	auto isMasked = [&](std::string_view name) { return service.Masks(name); };
	std::vector<std::string> pairs;
	std::string before;
	for (std::string_view pair : engine::Split(request.query, '&')) {
		std::string name(pair.substr(0, pair.find('=')));
		bool isValue = name.starts_with("value") || name == "track_value";
		bool isHidden = isValue && std::ranges::any_of(engine::Split(before, '|'), isMasked);
		pairs.push_back(isHidden ? name + "=***" : std::string(pair));
		before = engine::Web::Unescape(pair.substr(std::min(name.size() + 1, pair.size())));
	}
	request.query = engine::Join(pairs, "&");
}

const Entry PARTNER({
	.name = "partner",
	.routes = {{"POST", "/OtherApi/track_event_report", TakeReport}},
	.masked = {"*id", "*code*", "*sign*", "*name*", "*account*", "*email*", "*head*"},
	.censor = CensorReport,
});

} // namespace
