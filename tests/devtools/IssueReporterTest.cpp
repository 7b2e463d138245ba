// The client of the issue tracker, and its sample.

#include "devtools/tracker/IssueReporter.h"

#include "DevScene.h"
#include "platform/local/LocalService.h"
#include "platform/local/LoopbackServer.h"
#include "support/services/Arrivals.h"

using namespace testing;
using namespace IssueReporter;
using LoopbackServer::Journal;

namespace {

// The fields stand in the order project key, issue type, fix version, assignee, parent issue, as
// the full JSON expected in the login test shows.
const IssueFields BUG{"WYRM", "Bug", "", "", ""};

// A tracker whose issues have moved elsewhere.
const LocalService::Entry MOVED({.name = "moved",
								 .routes = {{"POST", "/rest/api/2/issue", [](LocalService::Call &) {
												 // A 307 asks the client to repeat the same POST,
												 // body included, at the new address. The failure
												 // test expects the client to report the status
												 // instead of following it.
												 LocalService::Reply reply = LocalService::Reply::Status(307);
												 reply.headers = {{"Location", "/tracker/rest/api/2/issue"}};
												 return reply;
											 }}}});

// Runs a routine to its end, and gives what its callback was told.
template <class Start>
Texts Told(Start start) {
	// Holds one entry for each call of the callback, so a match against a single element also
	// proves that the callback was called exactly once. The prefix carries the success flag: a
	// success with the text WYRM-2 becomes "yes WYRM-2".
	Texts told;
	engine::RoutineHandle routine = engine::Routines::Start(
		start([&](bool success, const std::string &text) { told.push_back((success ? "yes " : "no ") + text); }));
	EXPECT_TRUE(Journey::Wait([&] { return routine.Done(); }));
	return told;
}

Texts FileWithNote() {
	// The file's name holds a quote and a line break, which would end the quoted name or the
	// header line of a multipart request if they were sent as they are.
	return Told([](Result result) {
		return Coroutine_CreateIssueWithAttachments(BUG, "Summary", "Words", {{"a\"b\r\n.txt", "note"}}, {}, result);
	});
}

} // namespace

TEST(IssueReporter, TheSampleFilesAnIssueAndAttachesItsFilesASecondLater) {
	DevScene scene("Dev_IssueReporter", true);
	TypeInto("Summary", "A \"lost\" egg");
	TypeInto("Description", "It rolled away.");
	TakePicture("issue-reporter");
	Tap("Post");
	ASSERT_TRUE(
		scene.Wait([&] { return Value(scene.log.Take(), Contains("[JiraExample] Created issue, key=WYRM-1")); }));
	// The attachments follow a second after the creation, so at 0.9 seconds the creation must
	// still be the tracker's sole arrival.
	scene.Run(0.9f);
	EXPECT_THAT(ArrivedAt("tracker"), ElementsAre(R"({"fields":{"project":{"key":"WYRM"},"issuetype":{"name":"Bug"},)"
												  R"("summary":"A \"lost\" egg","description":"It rolled away."}})"));
	ASSERT_TRUE(scene.Wait([&] { return Value(scene.log.Take(), Contains(HasSubstr("Successfully attached"))); }));
	// Each part is matched as field name, content, file name and content type. The picture is
	// known by the first bytes of the PNG signature.
	EXPECT_THAT(Journal().back().parts,
				ElementsAre(FieldsAre("file", StartsWith("\x89PNG"), "screenshot.png", "image/png"),
							FieldsAre("file", "Hello, Jira issue WYRM-1", "hello_jira.txt", "text/plain")));
	EXPECT_EQ(engine::Files::Read(LocalState::Folder() + "/tracker/2"), "Hello, Jira issue WYRM-1");

	Tap("Get");
	EXPECT_TRUE(
		scene.Wait([&] { return Value(scene.log.Take(), Contains(StartsWith("Received Jira metadata: {\"proj"))); }));
	EXPECT_THAT(Told(Coroutine_GetPermissions), ElementsAre(HasSubstr("WYRM")));
	// The sample has used up WYRM-1, so the next number also shows that each filing creates one
	// issue.
	EXPECT_THAT(FileWithNote(), ElementsAre("yes WYRM-2"));
	EXPECT_THAT(Journal().back().parts, ElementsAre(FieldsAre("file", "note", "a%22b%0D%0A.txt", _)));
	// The log may name the request's path, but must hold neither its body, here a word of the
	// description, nor the login header.
	EXPECT_THAT(engine::Files::Read(engine::Files::DataFolder() + "/loopback.log").value(),
				AllOf(HasSubstr("/attachments"), Not(HasSubstr("rolled")), Not(HasSubstr("Basic"))));
	EXPECT_THAT(scene.Reports(), IsEmpty());
}

TEST(IssueReporter, TheLoginIsPlainAsciiAndStaysWithTheTracker) {
	DevScene scene("Dev_IssueReporter");
	// The name has a letter outside ASCII. The password has a colon, which Basic authentication
	// allows because the first colon ends the name.
	SetAccountCredentials("Jörg", "p:w");
	const std::string tracker = Deployment::Get().tracker.address;
	// The last two addresses begin with the tracker's address as plain text, yet lead elsewhere:
	// one goes on within the same path segment, the other climbs out with two dots. Comparing
	// prefixes alone would hand them the login.
	const std::pair<std::string, std::string> cases[] = {{kCreateMetaUrl(), "Basic Sj9yZzpwOnc="},
														 {Deployment::Get().time.address + "/", ""},
														 {tracker + "s/rest", ""},
														 {tracker + "/../time/", ""}};
	for (const auto &row : cases) {
		Told([&](Result result) { return Coroutine_GetMetadata(row.first, result); });
		EXPECT_EQ(Journal().back().Header("Authorization"), row.second) << row.first;
	}
	// The slash and the question mark in the key must be escaped, or they would add a path segment
	// and start a query.
	Told([](Result result) { return Coroutine_AttachFilesToIssue("A/B?", {{"a", "b"}}, {}, result); });
	EXPECT_EQ(Journal().back().path, "/rest/api/2/issue/A%2FB%3F/attachments");

	// Absent values are written as null rather than left out, and the version is wrapped in a
	// list.
	EXPECT_EQ(GetJsonFromIssueFields({std::nullopt, "Task", "1.0", "ann", "WYRM-7"}, "s", std::nullopt),
			  R"({"fields":{"project":{"key":null},"issuetype":{"name":"Task"},"parent":{"key":"WYRM-7"},)"
			  R"("fixVersions":[{"name":"1.0"}],"assignee":{"name":"ann"},"summary":"s","description":null}})");
}

TEST(IssueReporter, AFailedCreationIsToldOnceAndNothingIsAttached) {
	DevScene scene("Dev_IssueReporter");
	auto expectFailure = [&](const std::string &logLine) {
		// The journal is emptied so that the limit below counts this attempt alone. An attachment
		// after the failed creation would be a second request; an attempt that never arrives
		// leaves none.
		LoopbackServer::ClearJournal();
		EXPECT_THAT(FileWithNote(), ElementsAre(StartsWith("no "))) << logLine;
		EXPECT_THAT(scene.Reports(), ElementsAre(StartsWith("[Jira] Failed to create issue" + logLine)));
		EXPECT_THAT(Journal(), SizeIs(Le(1)));
	};
	// The last two are well-formed JSON: a list where an object is needed, and an empty key, which
	// counts as no key.
	const std::pair<const char *, const char *> cases[] = {{"offline", ", reason="},
														   {"broken", ": invalid response"},
														   {R"([{"key":"WYRM-1"}])", ": invalid response"},
														   {R"({"key":""})", ": key not found in response"}};
	for (const auto &[mode, logLine] : cases) {
		LoopbackServer::SetMode("tracker", mode);
		expectFailure(logLine);
	}
	// A key that is a number is taken as its text, so 17 is a success.
	LoopbackServer::SetMode("tracker", R"({"key":17})");
	EXPECT_THAT(FileWithNote(), ElementsAre("yes 17"));

	// The set answer would be given whatever the login, so it must go before a wrong password can
	// earn a 401.
	LoopbackServer::SetMode("tracker", "");
	SetAccountCredentials("developer", "wrong");
	expectFailure(", reason=Status 401, response={");
	Deploy(R"({"tracker": {"address": ")" + LoopbackServer::Address("moved") + "\"}}");
	expectFailure(", reason=Status 307");
}

TEST(IssueReporter, NothingIsSentWithoutFilesThatCanBeRead) {
	DevScene scene("Dev_IssueReporter");
	auto attach = [](ImagePaths images) {
		return Told([&](Result result) { return Coroutine_AttachFilesToIssue("WYRM-1", {}, images, result); });
	};
	// The first "no" is the prefix added by Told, the second begins the client's own text.
	EXPECT_THAT(attach({}), ElementsAre("no no files given"));
	EXPECT_THAT(attach({"/nowhere/picture.png"}), ElementsAre(StartsWith("no ")));
	EXPECT_THAT(scene.Reports(), ElementsAre("[Jira] Failed to attach files, reason: no files given",
											 StartsWith("[Jira] Failed to read image files, reason=")));
	EXPECT_THAT(Journal(), IsEmpty());

	// A routine that is stopped takes its request with it.
	LoopbackServer::HoldAnswer("tracker", "createmeta");
	// With the answer held back, the request is certain to be under way when the routine is
	// stopped.
	engine::RoutineHandle routine = engine::Routines::Start(Coroutine_GetPermissions(nullptr));
	ASSERT_TRUE(scene.Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	routine.Stop();
	scene.Run(0.1f);
	EXPECT_EQ(engine::Web::Running(), 0u);
}
