// The partner's pages: what the game's links open in a browser while no settings file names real ones.

#include "platform/local/LocalPage.h"

using namespace LocalService;

namespace {

const Entry PAGES({
	.name = "partner",
	.routes = {{"GET", "/hints", [](Call &call) { return Page(call, "hints"); }},
			   {"GET", "/store", [](Call &call) { return Page(call, "store"); }}},
});

} // namespace
