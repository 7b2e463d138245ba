// The partner's pages: what the game's links open in a browser while no settings file names real ones.

#include "platform/local/LocalPage.h"

using namespace LocalService;

namespace {

constexpr const char *NOTE = "This page comes from the game on your own machine.";

Reply Hints(Call &) {
	return Page("Hints", NOTE, R"(<ul>
<li>Three things of a kind merge into one of the next. Five at once make two.</li>
<li>Two of a kind on sleeping land wait for a third. Bring it, and their squares wake.</li>
<li>Drag a dragon onto a thing to send it to work there.</li>
<li>Click a thing to learn what it is. A second click opens or collects it.</li>
</ul>)");
}

Reply Store(Call &) {
	return Page("The store", NOTE, "<p>Here the game's page in a store would open. This edition is in none.</p>");
}

const Entry PAGES({.name = "partner", .routes = {{"GET", "/hints", Hints}, {"GET", "/store", Store}}});

} // namespace
