// The parent firm's site: three short pages that stand where a publisher's legal texts would.

#include "platform/local/LocalPage.h"

using namespace LocalService;

namespace {

constexpr const char *NOTE =
	"This page comes from the game on your own machine. It says what the game does, and is no legal text.";

Reply Terms(Call &) {
	return Page("Terms of Service", NOTE,
				R"(<p>This edition of Wyrmhold sets no terms of its own. Unless a settings file names
other hosts, every service that it talks to runs on this machine, and nothing that you do leaves it.</p>
<p>Its payments are pretended, and take no money. Gems and all else that you get exist only in your saved game.</p>
<p>Whoever publishes the game with real services puts their own terms in the place of this page.</p>)");
}

Reply Privacy(Call &) {
	return Page("Privacy Policy", NOTE, R"(<h2>What the game keeps</h2>
<p>Its data folder holds your progress, your settings, a random user id, your sign-in, and log files.</p>
<h2>What it sends</h2>
<p>Unless a settings file names other hosts, all of this goes to services on this machine, and no further:</p>
<ul><li>your sign-in profile, the device's id and your user id;</li>
<li>reports of what happens in play, with your language, facts about this machine and the path of the data folder;</li>
<li>your orders, and your saved game if you switch the cloud copy on;</li>
<li>the token by which push messages would reach this device;</li>
<li>your public network address, which is checked against sanctions;</li>
<li>what you write when you report another player, and in the feedback form of the settings;</li>
<li>your e-mail address, if you ask for your data. The letters are files in the data folder's <code>mail</code>.</li></ul>
<h2>Deleting your data</h2>
<p>DELETE MY DATA removes your progress, your settings, your user id and the letters from this machine. The data-policy
service, the moderation, the service that hands out gifts, and those that keep player ids and push tokens forget you.</p>
<p>It leaves the log files, and what the other services already hold, such as your account's number, the reports of your
play, your feedback and a cloud copy that was uploaded.</p>)");
}

Reply Ads(Call &) {
	return Page("Personalised Advertising", NOTE,
				R"(<p>This edition of Wyrmhold talks to no advertising network, and sends
nothing about you to one.</p>
<p>If you have been asked for your consent, your answer is kept on this machine and told to the data-policy service. You
can change it in the privacy menu of the settings.</p>)");
}

const Entry PARENT_FIRM({
	.name = "parent_firm",
	.routes = {{"GET", "/legal/terms-of-service", Terms},
			   {"GET", "/privacy/policy", Privacy},
			   {"GET", "/legal/ads", Ads}},
});

} // namespace
