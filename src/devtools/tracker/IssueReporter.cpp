/*
 * Talks to the issue tracker over HTTP and tells the caller's callback how each exchange ended.
 * The routines send through Request, which adds the login kept in _authToken when the address is
 * the tracker's, so SetAccountCredentials has to come before them. Creating an issue with
 * attachments chains the two single steps: the key that the first one yields becomes part of the
 * address of the second. Fail words a failure twice, in full for the log and briefly for the
 * callback.
 */
#include "devtools/tracker/IssueReporter.h"

#include "engine/bytes/Base64.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "engine/text/Utf.h"
#include "engine/web/Web.h"
#include "platform/Deployment.h"

#include <nlohmann/json.hpp>

using engine::Json;
using engine::Routine;

namespace IssueReporter {

namespace {

constexpr float TIME_OUT = 30;
constexpr float UPLOAD_TIME_OUT = 60;

// The Base64 form of "name:password", shared by all requests. It is empty until
// SetAccountCredentials is called.
std::string _authToken;

std::string IssuesAddress() {
	return Deployment::Get().tracker.address + "/rest/api/2/issue";
}

// An address that climbs out of the tracker's folder again is not the tracker's.
bool IsOfTracker(const std::string &url) {
	// The slash added to both sides makes the match end at a whole folder name: an address ending
	// in "/jira" covers "/jira" and "/jira/rest", but not "/jira2". The second test looks at the
	// unescaped text, so that a climb written as "%2e%2e" is found as well.
	return (url + "/").starts_with(Deployment::Get().tracker.address + "/") &&
		   engine::Web::Unescape(url).find("/..") == std::string::npos;
}

// A request that is cancelled when its routine ends.
class Request {
public:
	explicit Request(engine::WebRequest request) {
		// A redirect could lead to an address that IsOfTracker has not looked at, so a reply that
		// redirects is taken as it is.
		request.followsRedirects = false;
		if (IsOfTracker(request.url))
			request.headers.emplace_back("AUTHORIZATION", "Basic " + _authToken);
		reply = engine::Web::Send(std::move(request));
	}
	// A copy would share the reply, and the first of the two to be destroyed would cancel it for
	// the other.
	Request(const Request &) = delete;
	~Request() { reply->Cancel(); }

	// Words a failure for the log.
	std::string ReasonAndResponse() const {
		// A status of zero stands for no answer at all, and is logged as "null".
		return "reason=" + reply->Failure() + ", response=" + (reply->Status() ? reply->Body() : "null");
	}

	std::shared_ptr<engine::WebReply> reply;
};

void Fail(const Result &callback, const std::string &logLine, const std::string &reason) {
	engine::Log::Error("[Jira] Failed to " + logLine);
	callback(false, reason);
}

// The key is empty when the reply has none.
std::string KeyIn(const Json &reply) {
	// The reply must be a JSON object, as value() throws for other kinds. A number is accepted
	// too: 42 becomes "42".
	Json key = reply.value("key", Json());
	return key.is_string() ? key.get<std::string>() : key.is_number() ? engine::PrintJson(key) : "";
}

// Throws a FileError for a file that is missing or can't be read.
engine::WebPart ImagePart(const std::string &path) {
	std::optional<std::string> bytes = engine::Files::Read(path);
	if (!bytes)
		throw engine::FileError("There is no file \"" + path + "\".");
	// In a path without a slash, rfind gives npos, and adding 1 wraps to 0, so the whole path is
	// the name.
	std::string name = path.substr(path.rfind('/') + 1);
	size_t dot = name.rfind('.');
	// The type is built from the ending: "shot.png" gives "image/png", and a name without a dot
	// gives "image/".
	return {"file", std::move(*bytes), name, "image/" + (dot == name.npos ? "" : name.substr(dot + 1))};
}

} // namespace

std::string kCreateMetaUrl() {
	return IssuesAddress() + "/createmeta";
}

void SetAccountCredentials(const std::string &username, const std::string &password) {
	std::string login = engine::Format("{0}:{1}", username, password), ascii;
	for (size_t i = 0; i < login.size();) {
		// NextCharacter moves i past the whole character, which is why the loop has no step of its
		// own. A letter of two bytes such as "é" thus becomes a single "?".
		char32_t character = engine::NextCharacter(login, i);
		ascii += character < 128 ? char(character) : '?';
	}
	_authToken = engine::ToBase64(ascii);
}

std::string GetJsonFromIssueFields(const IssueFields &issueFields, const std::optional<std::string> &summary,
								   const std::optional<std::string> &description) {
	// A text that isn't there is still sent, as null, whereas the empty optional fields below are
	// left out of the JSON altogether.
	auto orNull = [](const std::optional<std::string> &text) { return text ? Json(*text) : Json(); };
	Json fields;
	fields["project"]["key"] = orNull(issueFields.projectKey);
	fields["issuetype"]["name"] = orNull(issueFields.issueType);
	if (!issueFields.parentIssueId.empty())
		fields["parent"]["key"] = issueFields.parentIssueId;
	if (!issueFields.fixVersion.empty())
		fields["fixVersions"][0]["name"] = issueFields.fixVersion;
	if (!issueFields.assignee.empty())
		fields["assignee"]["name"] = issueFields.assignee;
	fields["summary"] = orNull(summary);
	fields["description"] = orNull(description);
	return engine::PrintJson({{"fields", fields}});
}

// The parameters are values and not references, because the routine goes on after the call that
// made it has returned.
Routine Coroutine_GetMetadata(std::string url, Result callback) {
	Request request({.url = url, .timeOutInSeconds = TIME_OUT});
	co_await request.reply;
	if (!request.reply->Succeeded())
		Fail(callback, "get metadata, " + request.ReasonAndResponse(), request.reply->Failure());
	else if (request.reply->Body().empty())
		Fail(callback, "get metadata, reason=no response", "no response");
	else
		callback(true, request.reply->Body());
}

Routine Coroutine_GetPermissions(Result callback) {
	return Coroutine_GetMetadata(kCreateMetaUrl(), std::move(callback));
}

Routine Coroutine_CreateIssue(IssueFields issueFields, std::string issueSummary, std::string issueDescription,
							  Result callback) {
	Request request({.url = IssuesAddress(),
					 .method = "POST",
					 .headers = {{"Content-Type", "application/json"}},
					 .body = GetJsonFromIssueFields(issueFields, issueSummary, issueDescription),
					 .timeOutInSeconds = TIME_OUT});
	co_await request.reply;
	const std::string &text = request.reply->Body();
	Json reply = engine::TryReadJson(text);
	// The order of the tests matters: KeyIn may only be asked once the reply is known to be an
	// object.
	if (!request.reply->Succeeded() || text.empty())
		Fail(callback, "create issue, " + request.ReasonAndResponse(), request.reply->Failure());
	else if (!reply.is_object())
		Fail(callback, "create issue: invalid response", text);
	else if (KeyIn(reply).empty())
		Fail(callback, "create issue: key not found in response", text);
	else
		callback(true, KeyIn(reply));
}

Routine Coroutine_AttachFilesToIssue(std::string issueKey, TextFiles textFiles, ImagePaths imageFiles,
									 Result callback) {
	std::vector<engine::WebPart> parts;
	try {
		// The pictures are read before anything is sent, so one missing file stops the whole
		// upload, text files included.
		for (const std::string &path : imageFiles)
			parts.push_back(ImagePart(path));
	} catch (const engine::FileError &failure) {
		Fail(callback, std::string("read image files, reason=") + failure.what(), failure.what());
		co_return;
	}
	for (const auto &[name, text] : textFiles)
		parts.push_back({"file", text, name, "text/plain"});
	if (parts.empty()) {
		Fail(callback, "attach files, reason: no files given", "no files given");
		co_return;
	}

	// The key is escaped so that it stays a single part of the path. Jira refuses uploads that
	// lack the X-Atlassian-Token header, as its guard against forged requests.
	Request request({.url = IssuesAddress() + "/" + engine::Web::Escape(issueKey) + "/attachments",
					 .method = "POST",
					 .headers = {{"X-Atlassian-Token", "no-check"}},
					 .parts = std::move(parts),
					 .timeOutInSeconds = UPLOAD_TIME_OUT});
	co_await request.reply;
	if (!request.reply->Succeeded())
		Fail(callback, "attach files, reason=" + request.reply->Failure(), request.reply->Failure());
	else
		callback(true, request.reply->Body().empty() ? "success" : request.reply->Body());
}

Routine Coroutine_CreateIssueWithAttachments(IssueFields issueFields, std::string issueSummary,
											 std::string issueDescription, TextFiles textFiles, ImagePaths imageFiles,
											 Result callback) {
	// Two outcomes are needed, since the key in the first is still wanted after the second has
	// been filled.
	auto created = std::make_shared<Outcome>(), attached = std::make_shared<Outcome>();
	co_await Coroutine_CreateIssue(issueFields, issueSummary, issueDescription, Outcome::Into(created));
	// Coroutine_CreateIssue has already logged the failure, so it is only passed on here.
	if (!created->success) {
		callback(false, created->text);
		co_return;
	}
	co_await WAIT_BEFORE_ATTACHING;
	co_await Coroutine_AttachFilesToIssue(created->text, textFiles, imageFiles, Outcome::Into(attached));
	// When attaching fails, the issue exists all the same, but the callback gets the reason and
	// not the key.
	callback(attached->success, attached->success ? created->text : attached->text);
}

} // namespace IssueReporter
