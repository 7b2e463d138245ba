/*
 * Decides which addresses, keys and pages the game uses, from a JSON file or from values made on
 * this machine. SettingsOf builds a table whose entries point into one Deployment, each with a
 * test and a maker of a local value. Build first writes what the file gives through those
 * pointers, then fills the rest in table order, tells the loopback server each result and commits
 * the kept secrets. The outcome lives in s_current, which a bad file leaves as it was.
 */
#include "platform/Deployment.h"

#include "engine/bytes/SecureRandom.h"
#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/text/Json.h"
#include "engine/text/Strings.h"
#include "platform/local/LocalState.h"
#include "platform/local/LoopbackServer.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include <nlohmann/json.hpp>

namespace {

// The table's tests and makers hold views of these alphabets, which must outlive it, as literals
// do.
constexpr std::string_view DIGITS = "0123456789";
constexpr std::string_view HEX = "0123456789abcdef";
// The digits are in it too; LOWER.substr(0, 26) leaves the letters alone.
constexpr std::string_view LOWER = "abcdefghijklmnopqrstuvwxyz0123456789";
constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
constexpr std::string_view LETTERS_AND_DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

// What a setting must look like, and what it is when nobody sets it.
struct Setting {
	std::string name;
	// Points into the Deployment that SettingsOf was given, which must not move or die before the
	// table.
	std::string *value;
	// Judges values from the file and secrets kept earlier, but not a local value that has just
	// been made.
	std::function<bool(std::string_view)> fits;
	// Build empties it once the file has set the value.
	std::function<std::string()> local;
	// Whether its local value is made once and kept.
	bool isKept = false;
};

bool ConsistsOf(std::string_view text, std::string_view characters) {
	return !text.empty() && text.find_first_not_of(characters) == text.npos;
}

// A secret of so many of these characters.
Setting Key(std::string name, std::string &value, std::string_view characters, size_t length, std::string prefix = {}) {
	return {std::move(name), &value,
			[=](std::string_view text) {
				// The prefix is compared first, so substr can't start past the end. With the
				// prefix "wx" and length 16 the text has 18 characters, of which the last 16 are
				// tested.
				return text.starts_with(prefix) && text.size() == prefix.size() + length &&
					   ConsistsOf(text.substr(prefix.size()), characters);
			},
			[=] {
				std::string key = prefix;
				// One random byte picks one character: with HEX, 43 % 16 = 11 gives 'b'.
				for (unsigned char chance : engine::SecureRandomBytes(length))
					key += characters[chance % characters.size()];
				return key;
			},
			true};
}

// Cuts off the path, then the port: "host:8443/x" gives "host".
std::string_view HostOf(std::string_view afterScheme) {
	std::string_view host = afterScheme.substr(0, afterScheme.find_first_of("/?#"));
	// An IPv6 host keeps its brackets, since its own colons would look like a port. If the closing
	// one is missing, npos + 1 wraps to 0 and the host comes out empty.
	if (host.starts_with('['))
		return host.substr(0, host.find(']') + 1);
	return host.substr(0, host.find(':'));
}

// Only this machine may be spoken to in the clear.
bool IsAddress(std::string_view text) {
	// Callers append paths such as "/ping", so a closing slash would double, and a query or
	// fragment would swallow the path.
	if (text.find_first_of(" \t\r\n\"<>@?#") != text.npos || text.ends_with('/'))
		return false;
	if (text.starts_with("https://"))
		return !HostOf(text.substr(8)).empty();
	return text.starts_with("http://") && engine::Web::IsThisMachine(text);
}

// It becomes a part of links, so it holds nothing that would have to be escaped there.
bool IsMailbox(std::string_view text) {
	// Without an '@' this is the whole length, and the size test below keeps the last substr from
	// starting past the end. A second '@' fails, as it isn't among the characters.
	size_t at = std::min(text.find('@'), text.size());
	std::string characters = std::string(LETTERS_AND_DIGITS) + "._-";
	return ConsistsOf(text.substr(0, at), characters) && at < text.size() &&
		   ConsistsOf(text.substr(at + 1), characters);
}

// A page that the browser is sent to.
bool IsPage(std::string_view text) {
	return text.starts_with("https://") && text.find_first_of(" \t\r\n\"<>@") == text.npos;
}

Setting Address(const char *service, std::string &value) {
	return {std::string(service) + ".address", &value, IsAddress, [=] { return LoopbackServer::Address(service); }};
}

std::vector<Setting> SettingsOf(Deployment &deployment) {
	auto &d = deployment;
	// Order counts: a maker that reads d finds only what stands earlier in the table or came from
	// the file. So partner.address precedes the pages, and hashtag precedes hashtag_search_page,
	// where the hashtag "abc" ends the link in "q=%23abc".
	std::vector<Setting> settings = {
		Address("messaging", d.messaging.address),
		Address("account", d.account.address),
		Address("partner", d.partner.address),
		Key("partner.feedback_seed", d.partner.feedback_seed, LOWER.substr(0, 26), 5),
		Address("tracker", d.tracker.address),
		{"tracker.username", &d.tracker.username, [](std::string_view text) { return !text.empty(); },
		 [] { return "developer"; }},
		{"tracker.password", &d.tracker.password, [](std::string_view text) { return !text.empty(); },
		 Key("", d.tracker.password, LETTERS_AND_DIGITS, 24).local, true},
		Address("abtests", d.abtests.address),
		Address("content", d.content.address),
		Address("metrics", d.metrics.address),
		Address("time", d.time.address),
		Address("analytics", d.analytics.address),
		{"analytics.sandbox_address", &d.analytics.sandbox_address, IsAddress,
		 [] { return LoopbackServer::Address("analytics"); }},
		Key("analytics.key", d.analytics.key, HEX, 32),
		Key("analytics.vector", d.analytics.vector, HEX, 32),
		Key("messaging.app_id", d.messaging.app_id, LETTERS_AND_DIGITS, 16, "wx"),
		Key("messaging.app_secret", d.messaging.app_secret, HEX, 32),
		Address("game_backend", d.game_backend.address),
		Key("game_backend.secret", d.game_backend.secret, LETTERS_AND_DIGITS, 32),
		Address("social_network", d.social_network.address),
		{"social_network.app_id", &d.social_network.app_id,
		 [](std::string_view text) { return ConsistsOf(text, DIGITS); }, [] { return "1000"; }},
		Key("rest.shared_secret", d.rest.shared_secret, LETTERS_AND_DIGITS, 61),
		Address("data_policy", d.data_policy.address),
		Key("data_policy.hash_secret", d.data_policy.hash_secret, LETTERS_AND_DIGITS, 32),
		Address("moderation", d.moderation.address),
		{"moderation.key", &d.moderation.key, [](std::string_view text) { return !text.empty(); }, [] { return ""; }},
		Address("id_mapping", d.id_mapping.address),
		Address("crm", d.crm.address),
		Address("instruments", d.instruments.address),
		Key("instruments.shared_secret", d.instruments.shared_secret, LETTERS_AND_DIGITS, 32),
		{"risk.address", &d.risk.address,
		 [](std::string_view text) { return IsAddress(text) && text.ends_with("/risk"); },
		 [] { return LoopbackServer::Address("risk"); }},
		{"risk.key", &d.risk.key, [](std::string_view text) { return text.size() == 7; },
		 Key("", d.risk.key, LETTERS_AND_DIGITS, 7).local, true},
		Key("second_ad_network.app_id", d.second_ad_network.app_id, DIGITS, 10),
		Key("attribution.app_token", d.attribution.app_token, LOWER, 12),
		Key("attribution.revenue_token", d.attribution.revenue_token, LOWER, 6),
		{"game_server.host", &d.game_server.host,
		 [](std::string_view text) { return ConsistsOf(text, std::string(LETTERS_AND_DIGITS) + ".-"); },
		 [] { return ""; }},
		Key("game_server.key", d.game_server.key, LETTERS, 16),
		{"friends.service", &d.friends.service,
		 [](std::string_view text) { return text == "game_server" || text == "game_backend"; },
		 [] { return "game_server"; }},
		{"parent_firm.app_id", &d.parent_firm.app_id, [](std::string_view text) { return ConsistsOf(text, DIGITS); },
		 [] { return "5004763"; }},
		{"parent_firm.mobile_site", &d.parent_firm.mobile_site, IsAddress,
		 [] { return LoopbackServer::Address("parent_firm"); }},
		{"parent_firm.site", &d.parent_firm.site, IsAddress, [] { return LoopbackServer::Address("parent_firm"); }},
		{"parent_firm.api", &d.parent_firm.api, IsAddress, [] { return LoopbackServer::Address("parent_firm"); }},
		Key("parent_firm.shared_secret", d.parent_firm.shared_secret, HEX, 32),
		Key("parent_firm.seed", d.parent_firm.seed, HEX, 32),
		{"invite_page", &d.invite_page,
		 [](std::string_view text) {
			 // The https test is needed besides IsAddress, which would also accept http to this
			 // machine.
			 return text.starts_with("https://") && IsAddress(text) && text.ends_with("/invite");
		 },
		 [&d] { return d.partner.address + "/invite"; }},
		{"store_page", &d.store_page, IsPage, [&d] { return d.partner.address + "/store"; }},
		{"discussion_page", &d.discussion_page, IsPage, [&d] { return d.partner.address + "/discussion"; }},
		{"hashtag", &d.hashtag, [](std::string_view text) { return ConsistsOf(text, LETTERS_AND_DIGITS); },
		 [] { return "Wyrmhold"; }},
		{"hashtag_search_page", &d.hashtag_search_page, IsPage,
		 [&d] { return d.partner.address + "/search?q=%23" + d.hashtag; }},
		{"hints_page", &d.hints_page, IsPage, [&d] { return d.partner.address + "/hints"; }},
		{"support_mailbox", &d.support_mailbox, IsMailbox, [] { return ""; }},
	};
	for (size_t i = 0; i < Deployment::MILESTONES.size(); i++)
		settings.push_back(Key(std::string("attribution.event_tokens.") + Deployment::MILESTONES[i],
							   d.attribution.event_tokens[i], LOWER, 6));
	return settings;
}

engine::Json ReadSettings(const std::string &path) {
	std::optional<std::string> text = engine::Files::Read(path);
	// Its own message would show a piece of the file.
	engine::Json read = engine::TryReadJson(text.value_or("{}"));
	if (!read.is_object())
		throw engine::Exception("The deployment settings are no JSON object.");
	// Flattening turns {"partner":{"address":"x"}} into the path "/partner/address", which Build
	// rewrites as "partner.address". An empty object would become a null under an empty path,
	// which has no leading slash to cut off.
	return read.empty() ? engine::Json::object() : read.flatten();
}

std::string LocalValue(const Setting &setting, LocalState &state) {
	constexpr const char *SECRETS = "deployment/secrets";
	if (!setting.isKept)
		return setting.local();
	engine::Json kept = state.Get(SECRETS, setting.name);
	// A kept secret that no longer fits, say after its length has changed, is replaced like one
	// that was never there.
	if (!kept.is_string() || !setting.fits(kept.get<std::string>())) {
		kept = setting.local();
		state.Put(SECRETS, setting.name, kept);
	}
	return kept;
}

// What is in the file, and local values for the rest.
Deployment Build(const engine::Json &given) {
	Deployment deployment;
	std::vector<Setting> settings = SettingsOf(deployment);
	for (const auto &[path, value] : given.items()) {
		std::string name = engine::Replace(path.substr(1), "/", ".");
		auto setting = std::ranges::find(settings, name, &Setting::name);
		// A group with nothing in it sets nothing.
		if (value.is_null() && std::ranges::any_of(settings, [group = name + "."](const Setting &setting) {
				return setting.name.starts_with(group);
			}))
			continue;
		// A null for a single setting or an unknown group gets past the skip above, and is refused
		// here or below.
		if (setting == settings.end())
			throw engine::Exception("There is no deployment setting \"" + name + "\".");
		if (!value.is_string() || !setting->fits(value.get_ref<const std::string &>()))
			throw engine::Exception("The deployment setting \"" + name + "\" has the wrong form.");
		*setting->value = value.get<std::string>();
		setting->local = nullptr;
	}
	// All given values have passed by now, so a refused file changes neither the kept secrets nor
	// the loopback server.
	LocalState state;
	for (const Setting &setting : settings) {
		if (setting.local)
			*setting.value = LocalValue(setting, state);
		LoopbackServer::SetSetting(setting.name, *setting.value);
	}
	state.Commit();
	return deployment;
}

// Empty until the first Get or Load. A later Load assigns to the same object, so references from
// Get stay valid, but pointers into its texts may not.
std::optional<Deployment> s_current;

} // namespace

// The host's test allows no colon or slash, so neither a scheme nor a port can come with it.
std::string Deployment::GameServer::Address() const {
	return host.empty() ? LoopbackServer::Address("game_server") : "https://" + host;
}

const Deployment &Deployment::Get() {
	if (!s_current)
		s_current = Build(engine::Json::object());
	return *s_current;
}

void Deployment::Load(std::string_view file) {
	std::string path =
		file.empty() ? engine::Files::Join(engine::Files::ConfigFolder(), "deployment.json") : std::string(file);
	// Only a file that was asked for by name must exist. The default one may be missing, and all
	// values are then local.
	if (!file.empty() && !engine::Files::Exists(path))
		throw engine::Exception("There is no file of deployment settings at " + path + ".");
	s_current = Build(ReadSettings(path));
}
