// The parent firm's site: three short pages that stand where a publisher's legal texts would.

#include "platform/local/LocalPage.h"

using namespace LocalService;

namespace {

const Entry PARENT_FIRM({
	.name = "parent_firm",
	.routes = {{"GET", "/legal/terms-of-service", [](Call &call) { return Page(call, "terms"); }},
			   {"GET", "/privacy/policy", [](Call &call) { return Page(call, "privacy"); }},
			   {"GET", "/legal/ads", [](Call &call) { return Page(call, "ads"); }}},
});

} // namespace
