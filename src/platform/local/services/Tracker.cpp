// The makers' issue tracker. It knows one project, numbers its issues across starts, and keeps what is attached to them
// in the folder "tracker" beside the services' state.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/files/Files.h"
#include "platform/local/LocalService.h"

using namespace LocalService;

namespace {

constexpr const char *PROJECT = "WYRM";
constexpr const char *ISSUES = "tracker/issues";

[[noreturn]] void Refuse(int status, const std::string &message) {
	throw Refusal{{Json{{"errorMessages", {message}}}, status}};
}

void CheckLogin(const Call &call) {
	// Basic authentication: the name and the password are joined by a colon and encoded as Base64.
	// The whole header is compared, so the word "Basic" and its one blank must match as well.
	std::string login = call.Setting("tracker.username") + ":" + call.Setting("tracker.password");
	if (!engine::SameDigest(call.Header("Authorization"), "Basic " + engine::ToBase64(login)))
		Refuse(401, "The login is wrong.");
}

Reply TellMetadata(Call &call) {
	CheckLogin(call);
	Json project = {{"key", PROJECT}, {"name", "Wyrmhold"}, {"issuetypes", {{{"name", "Bug"}}, {{"name", "Task"}}}}};
	// The explicit array keeps the single project a list, as the key's plural promises.
	return Json{{"projects", Json::array({project})}};
}

Reply CreateIssue(Call &call) {
	CheckLogin(call);
	Json fields = call.JsonBody().at("fields");
	if (fields.at("project").at("key") != PROJECT)
		Refuse(400, "There is no such project.");
	// The counter goes by the same name as the table of issues. Number 7 gives the key "WYRM-7".
	// The inner brackets are needed, since two plain C strings can't be added.
	std::string number = std::to_string(call.state.Next(ISSUES)), key = PROJECT + ("-" + number);
	// Issues are stored by key, not by number, because the path of an attachment names the key.
	// Attach appends to the list that starts empty here.
	call.state.Put(ISSUES, key, {{"fields", fields}, {"attachments", Json::array()}});
	return {Json{{"id", number}, {"key", key}}, 201};
}

// A file is kept under a number, for its name is the sender's and may lead anywhere.
Reply Attach(Call &call) {
	CheckLogin(call);
	if (call.Header("X-Atlassian-Token") != "no-check")
		Refuse(403, "The header against forged requests is missing.");
	// This is a working copy. What the loop adds to it is lost unless it is put back at the end.
	Json issue = call.state.Get(ISSUES, call.Place("issue")), attached = Json::array();
	if (issue.is_null())
		Refuse(404, "There is no such issue.");
	for (const engine::WebPart &part : call.parts) {
		std::string id = std::to_string(call.state.Next("tracker/attachments"));
		// One counter serves the attachments of all issues, so files of two issues can't take the
		// same name. The file is written before the issue mentions it, so a write that throws
		// leaves the stored issue as it was.
		engine::Files::WritePrivate(call.surroundings->stateFolder + "/tracker/" + id, part.content);
		attached.push_back(
			{{"id", id}, {"filename", part.fileName}, {"mimeType", part.contentType}, {"size", part.content.size()}});
		// The issue gathers old and new attachments, while the answer lists only those of this
		// request.
		issue["attachments"].push_back(attached.back());
	}
	call.state.Put(ISSUES, call.Place("issue"), issue);
	return attached;
}

const Entry TRACKER({
	.name = "tracker",
	.routes = {{"GET", "/rest/api/2/issue/createmeta", TellMetadata},
			   {"POST", "/rest/api/2/issue", CreateIssue},
			   {"POST", "/rest/api/2/issue/{issue}/attachments", Attach}},
	.bySize = {"fields"},
});

} // namespace
