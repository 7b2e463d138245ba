/*
 * Holds the services' registry and leads each call to its handler. Entry objects merge their parts
 * into the registry, Service::Find looks there, and Service::Answer picks the route, fills in the
 * call's places and hands over to Run. Run commits the call's state after the handler and turns
 * exceptions into statuses. The registry has no lock, so all entries must be made before threads
 * search it.
 */
#include "platform/local/LocalService.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Strings.h"

#include <algorithm>
#include <array>

namespace LocalService {

namespace {

constexpr std::array ALWAYS_MASKED = {"*secret*", "*token*", "*password*"};

// Built at first use, because Entry objects in other files may be constructed before this file's
// own globals.
std::map<std::string, Service, std::less<>> &Services() {
	static std::map<std::string, Service, std::less<>> services;
	return services;
}

// The stars are cut off and remembered: "*token*" becomes "token" and fits "access_token", while
// "player*" fits only names that start so. A lone "*" leaves an empty text, which every name ends
// with.
bool Fits(std::string_view name, std::string_view pattern) {
	bool anyBefore = pattern.starts_with('*');
	pattern.remove_prefix(anyBefore);
	bool anyAfter = pattern.ends_with('*');
	pattern.remove_suffix(anyAfter);
	if (anyBefore)
		return anyAfter ? engine::Contains(name, pattern) : name.ends_with(pattern);
	return anyAfter ? name.starts_with(pattern) : name == pattern;
}

Reply Run(const Route &route, Call &call) {
	try {
		Reply reply = route.handler(call);
		// Committed before the reply is given back, so a client never hears of success for changes
		// that weren't kept.
		call.state.Commit();
		return reply;
	} catch (const Refusal &refusal) {
		// Without a commit, the transaction is dropped when the call's state closes.
		return refusal.reply;
	} catch (const Json::exception &) {
		// Must stand before std::exception, its base class, or a wrongly typed value in the body
		// would end as 500.
		return Reply::Status(400);
	} catch (const std::exception &failure) {
		engine::Log::Warning("The local service " + call.service + " fails at " + route.path + ": " + failure.what());
		return Reply::Status(500);
	}
}

} // namespace

Reply Reply::Bytes(std::string bytes, std::string contentType, int status) {
	Reply reply(Json(), status);
	reply.body = std::move(bytes);
	reply.contentType = std::move(contentType);
	return reply;
}

// The state opens its database only at first use, so a call that never touches it keeps no other
// waiting.
Call::Call(const Request &request, std::shared_ptr<const Surroundings> surroundings)
	: Request(request), surroundings(surroundings), state(surroundings->stateFolder) {}

const std::string &Call::Place(std::string_view name) const {
	// A name that the route doesn't have throws, which Run turns into 500.
	return places.at(std::string(name));
}

Json Call::JsonBody() const {
	Json json = engine::TryReadJson(body);
	if (json.is_discarded())
		throw Refusal{Reply::Status(400)};
	return json;
}

std::string Call::Setting(std::string_view name) const {
	auto found = surroundings->settings.find(name);
	return found == surroundings->settings.end() ? "" : found->second;
}

Json Call::Offers(std::string_view word) const {
	if (auto given = surroundings->offers.find(word); given != surroundings->offers.end())
		return engine::ReadJson(given->second);
	std::string file = engine::Files::Join(surroundings->dataFolder, "services/" + std::string(word) + ".json");
	std::optional<std::string> text = engine::Files::Read(file);
	if (!text)
		throw engine::Exception("there is no " + file);
	return engine::ReadJson(*text);
}

Json Call::Offer(std::string_view word, std::string_view name) const {
	for (const Json &block : Offers(word))
		if (block.at("name") == name)
			return block;
	throw engine::Exception("there is no " + std::string(word) + " " + std::string(name));
}

std::string Call::LanguageOf(const Json &term) const {
	std::string language = Setting("game.language");
	return term.contains(language) ? language : "en";
}

std::string Call::Text(const Json &term) const {
	return term.at(LanguageOf(term));
}

std::optional<Names> Route::Match(std::string_view asked) const {
	// Split before unescaping, so a "%2F" within a place doesn't make another folder.
	std::vector<std::string_view> own = engine::Split(path, '/'), given = engine::Split(asked, '/');
	if (own.size() != given.size())
		return std::nullopt;
	Names places;
	for (size_t i = 0; i < own.size(); i++) {
		// An empty part falls through to the comparison with "{player}" itself and so fails: a
		// place is never empty in the path. The substr takes off the two braces.
		if (own[i].starts_with('{') && !given[i].empty())
			places.emplace(own[i].substr(1, own[i].size() - 2), engine::Web::Unescape(given[i]));
		else if (own[i] != given[i])
			return std::nullopt;
	}
	return places;
}

const Service *Service::Find(std::string_view name) {
	auto found = Services().find(name);
	return found == Services().end() ? nullptr : &found->second;
}

bool Service::Masks(std::string_view valueName) const {
	auto fits = [lower = engine::ToLower(valueName)](std::string_view pattern) {
		return Fits(lower, engine::ToLower(pattern));
	};
	return std::ranges::any_of(ALWAYS_MASKED, fits) || std::ranges::any_of(masked, fits);
}

Reply Service::Answer(Call &call) const {
	// Becomes 405 once a path fits with another verb. The search goes on all the same, since a
	// later route may have the same path with the right verb; the first full match wins.
	int status = 404;
	for (const Route &route : routes) {
		std::optional<Names> places = route.Match(call.path);
		if (places && route.verb == call.method) {
			call.places = std::move(*places);
			return Run(route, call);
		}
		if (places)
			status = 405;
	}
	return Reply::Status(status);
}

Entry::Entry(const Service &service) {
	// Creates the service at its first entry and gives the existing one after that.
	Service &whole = Services()[service.name];
	whole.name = service.name;
	whole.routes.insert(whole.routes.end(), service.routes.begin(), service.routes.end());
	whole.masked.insert(whole.masked.end(), service.masked.begin(), service.masked.end());
	whole.bySize.insert(whole.bySize.end(), service.bySize.begin(), service.bySize.end());
	// Lists add up, but there is one censor: a later one replaces it, and an entry without one
	// leaves it alone.
	if (service.censor)
		whole.censor = service.censor;
}

} // namespace LocalService
