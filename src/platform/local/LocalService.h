#pragma once

#include "platform/local/LocalState.h"
#include "platform/local/LoopbackListener.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What a service of this machine is made of. Each is one file in `services/`, which enters itself at its foot:
//
//	Reply Greet(Call &call) {
//		return Json{{"hello", call.Place("player")}, {"visit", call.state.Next("inn/visits")}, {"at", call.now}};
//	}
//
//	const Entry INN({.name = "inn", .routes = {{"GET", "/greet/{player}", Greet}}, .masked = {"player"}});
//
// Handlers run on the server's threads, side by side. They touch nothing of the game: all they need is in the call.
namespace LocalService {

using engine::Json;
using Names = std::map<std::string, std::string, std::less<>>;

// A handler's answer: a JSON value, bytes of a content type, or only a status.
struct Reply : LoopbackListener::Response {
	Reply(const Json &json, int status = 200) : Response{status, engine::PrintJson(json), "application/json", {}} {}
	static Reply Bytes(std::string bytes, std::string contentType, int status = 200);
	static Reply Status(int status) { return Bytes("", "", status); }
};

// A handler, or anything it calls, throws this to answer at once. What it has changed of the state is forgotten.
struct Refusal {
	Reply reply;
};

// What the game's thread has told the services. A call keeps what stood when it began.
struct Surroundings {
	Names settings;
	// The folder of what the build made, and the JSON texts that tests have put in the place of its offers.
	std::string dataFolder;
	Names offers;
	std::string stateFolder;
};

// One request, with all that its handler may know.
struct Call : LoopbackServer::Request {
	Call(const Request &request, std::shared_ptr<const Surroundings> surroundings);

	// What stands in the path where the route has "{name}", unescaped.
	const std::string &Place(std::string_view name) const;
	// The body as JSON. A damaged one is refused with 400, and so is any value of it that is read as what it isn't.
	Json JsonBody() const;
	// A setting of the deployment by its name, such as "messaging.app_secret". It is empty before any are loaded.
	std::string Setting(std::string_view name) const;
	// The blocks of `data/services/` that begin with this word, as an array of objects.
	Json Offers(std::string_view word) const;
	// The one of these blocks that has this name. Throws when there is none.
	Json Offer(std::string_view word, std::string_view name) const;
	// A text of such a block in the language that the game speaks, or in English if it has none in that.
	std::string Text(const Json &term) const;
	// Gives the code of the language that `Text` then speaks.
	std::string LanguageOf(const Json &term) const;

	std::shared_ptr<const Surroundings> surroundings;
	// The call's own transaction, which is committed when the handler returns.
	LocalState state;
	// The services' clock, in Unix seconds.
	int64_t now = 0;
	// So many seconds it was set ahead of the game's wall clock.
	int64_t clockOffset = 0;
	// A service that signs its replies signs them wrongly while it is in the mode "unsigned".
	bool signsWrongly = false;
	Names places;
};

// Leads the requests with one verb and one form of path to their handler.
struct Route {
	// Gives the places of the path, or none when the path isn't this route's.
	std::optional<Names> Match(std::string_view asked) const;

	std::string verb;
	// "{name}" stands for any one folder or file.
	std::string path;
	Reply (*handler)(Call &call);
};

// A service with all its routes, and what the journal's file must not show of its requests.
struct Service {
	// Gives none for a name that no file has entered.
	static const Service *Find(std::string_view name);

	// Tells whether the journal's file hides what has this name.
	bool Masks(std::string_view valueName) const;
	// Runs the handler of the call's route. Whatever goes wrong becomes a status, and the client learns no more of it.
	Reply Answer(Call &call) const;

	std::string name;
	std::vector<Route> routes;
	// The names of places, query values and JSON members that the journal's file hides, in any case; "*"
	// at either end stands for any letters. Secrets, tokens and passwords are always hidden, and headers never written.
	std::vector<std::string> masked;
	// The JSON members of which that file shows only the size.
	std::vector<std::string> bySize;
	// Takes out of a copy of the request whatever else that file must not show.
	void (*censor)(const Service &service, LoopbackServer::Request &request) = nullptr;
};

// Enters a service as the program starts. Several files may enter the same name: their routes and masks add up.
struct Entry {
	explicit Entry(const Service &service);
};

} // namespace LocalService
