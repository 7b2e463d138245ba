/*
 * Runs the local services behind a real loopback socket and checks what a client gets back, what
 * the state keeps and what the journal writes. Requests name a service and a path; Send puts the
 * service's address in front, and Ask waits and folds status and body into one string to compare.
 * Two small handlers registered as "inn" show how a request is parsed and how a counter behaves
 * when a handler fails. The server, the journal and the state all work in the fixture's temporary
 * folder, so the requests have to be ended and the server stopped before that folder goes.
 */
#include "platform/local/LoopbackServer.h"

#include "engine/bytes/Gzip.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/time/DateTime.h"
#include "platform/Deployment.h"
#include "platform/Device.h"
#include "platform/local/LocalService.h"
#include "platform/local/LoopbackJournal.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <arpa/inet.h>
#include <sys/wait.h>
#include <thread>

using namespace LocalService;
using engine::WebRequest;
using testing::HasSubstr;
using testing::Not;

namespace {

// A service of the tests' own, which tells what it was asked.
Reply Echo(Call &call) {
	Json parts = Json::array();
	for (const engine::WebPart &part : call.parts)
		parts.push_back(part.name + "(" + part.fileName + ")" + std::to_string(part.content.size()));
	// The cases compare this array as text, so the order of its elements is part of their expected
	// answers.
	return Json{call.method,
				call.Place("guest"),
				call.QueryAll("ids"),
				call.Header("x-key"),
				call.Form("meal"),
				call.body.size(),
				parts};
}

Reply Visit(Call &call) {
	// The counter is raised before anything can fail. A failed visit that left a trace would
	// therefore show up as a gap in the numbers that follow.
	int64_t visit = call.state.Next("inn/visits");
	if (call.Query("then") == "refuse")
		throw Refusal{Reply::Status(402)};
	// The path doesn't exist, so this throws an exception of the engine, not a Refusal. The caller
	// must then see a plain 500 without the path in it.
	if (call.Query("then") == "fail")
		engine::Files::Size("/hidden/path");
	if (call.Query("then") == "read")
		call.JsonBody().at("guest");
	return Json(visit);
}

// The names under masked are starred in the journal wherever they occur, in the path's places, the
// query and JSON bodies. A value under bySize is replaced by its length.
const Entry INN({
	.name = "inn",
	.routes = {{"PUT", "/echo/{guest}", Echo}, {"DELETE", "/echo/{guest}", Echo}, {"POST", "/visit", Visit}},
	.masked = {"guest", "ids"},
	.bySize = {"luggage"},
});
// A second entry under the same name adds its route to the first one's, so "inn" answers both the
// visits and the clock.
const Entry INN_CLOCK({.name = "inn", .routes = {{"GET", "/", [](Call &call) -> Reply { return Json(call.now); }}}});

std::shared_ptr<engine::WebReply> Finish(std::shared_ptr<engine::WebReply> reply) {
	while (!reply->Done())
		engine::Web::Poll(20);
	return reply;
}

// The request's address is its service and its path.
std::shared_ptr<engine::WebReply> Send(WebRequest request) {
	// Without a slash, find gives npos, and the minimum turns that into the length. "inn" is then
	// all service and the path is empty.
	size_t slash = std::min(request.url.find('/'), request.url.size());
	request.url = LoopbackServer::Address(request.url.substr(0, slash)) + request.url.substr(slash);
	return engine::Web::Send(request);
}

// Gives the body of a good answer, and the status and the body of any other.
std::string Ask(WebRequest request) {
	auto reply = Finish(Send(std::move(request)));
	return reply->Succeeded() ? reply->Body() : std::to_string(reply->Status()) + reply->Body();
}

std::string Get(const std::string &url) {
	return Ask({.url = url});
}

std::string Post(const std::string &url, const std::string &body = "") {
	return Ask({.url = url, .method = "POST", .body = body});
}

struct LoopbackServerTest : testing::Test {
	// The client's requests end first, then the server stops. The folder is a member and is
	// removed only after this body, when nobody writes the journal or the state any more.
	~LoopbackServerTest() override {
		engine::Web::Shutdown();
		LoopbackServer::Stop();
	}
	std::string JournalFile() const { return engine::Files::Read(folder.path + "/loopback.log").value_or(""); }

	DataFolder folder;
};

TEST_F(LoopbackServerTest, SignsInWhoKnowsTheSecretAndNumbersThePlayers) {
	const auto &app = Deployment::Get().messaging;
	std::string token = "messaging/sns/oauth2/access_token?appid=" + app.app_id + "&code=c&secret=";
	EXPECT_THAT(Get(token + "guess"), HasSubstr("errcode"));
	EXPECT_THAT(Get(token + app.app_secret), HasSubstr(R"("openid":"local-player")"));
	EXPECT_THAT(Get("messaging/sns/userinfo?access_token=guess&openid=local-player"), HasSubstr("errcode"));
	EXPECT_THAT(Get("messaging/sns/userinfo?access_token=local-access-token&openid=local-player"),
				HasSubstr(R"("nickname":"旅人","sex":0)"));

	LocalState state;
	// Puts the numbering at a known start, so that the first player is 1001 and the next 1002.
	// Left alone, the start differs from machine to machine, as the next test shows.
	state.Put("counters", "account/numbers", 0);
	state.Commit();
	EXPECT_THAT(Get("account/login/login?open_id=local-player"), HasSubstr(R"("userid":1001,"newuser":1)"));
	// The next request brings the server up again. That the other player gets 1002 and
	// local-player is no longer new proves that the numbers were kept on disk.
	LoopbackServer::Stop();
	EXPECT_THAT(Get("account/login/login?open_id=other"), HasSubstr(R"("userid":1002,"newuser":1)"));
	EXPECT_THAT(Get("account/login/login?open_id=local-player"), HasSubstr(R"("userid":1001,"newuser":0)"));
	EXPECT_THAT(Get(token + app.app_secret), HasSubstr("access_token"));
	EXPECT_THAT(JournalFile(), HasSubstr("messaging GET /sns/oauth2/access_token?appid=***&code=***&secret=***\n"));
	EXPECT_THAT(JournalFile(), Not(HasSubstr("local-player")));
}

// A real partner, or a real firm, hears them of all machines.
TEST_F(LoopbackServerTest, GivesNoPlayerTheNumbersOfAnotherMachine) {
	// Sets drop duplicates, so the sizes tell whether anything was shared: one player number for
	// each of two machines, and two mapped ids for each, which makes 4.
	std::set<Json> numbers, ids;
	for (const char *machine : {"/ann's", "/bob's"}) {
		LocalState::SetFolder(folder.path + machine);
		numbers.insert(engine::ReadJson(Get("account/login/login?open_id=local-player")).at("userid").get<int>());
		for (const Json &user : engine::ReadJson(Post("id_mapping/ruvs/map", R"({"fromNetwork":50,"uids":["a","b"]})")))
			ids.insert(user.at("18"));
		// The folder of the state changes in the next round, so the server is stopped here and
		// starts afresh on the other machine's state.
		LoopbackServer::Stop();
	}
	EXPECT_THAT(numbers, testing::SizeIs(2));
	EXPECT_THAT(ids, testing::SizeIs(4));
}

TEST_F(LoopbackServerTest, OffersATestUntilThePlayerRejectsIt) {
	auto offer = [](const char *player) { return Post("abtests/v2/register", Json{{"userId", player}}.dump()); };
	EXPECT_EQ(offer("ann"), "{}");
	// The first test is already released and is therefore not offered. The name "a/b" has a slash
	// so that the status call below must send it as a%2Fb and still find the test.
	LoopbackServer::SetOffers("abtest", R"([{"name":"old","Status":"USERS_RELEASED"},
											{"name":"a/b","Variant":"v","Settings":{"mirt_refresh_time":6}}])");
	EXPECT_THAT(offer("ann"), HasSubstr(R"("variantKey":"v","variantData":{"mirt_refresh_time":6})"));
	EXPECT_EQ(Post("abtests/v2/test/a%2Fb/notify-status", R"({"userId":"ann","testInstanceStatus":"REJECTED"})"),
			  R"({"status":"ok","testKey":"a/b","testInstanceStatus":"REJECTED"})");
	// A rejection counts for the player who sent it: ann is offered nothing more, while bob still
	// gets the test.
	EXPECT_EQ(offer("ann"), "{}");
	EXPECT_THAT(offer("bob"), HasSubstr(R"("testKey":"a/b")"));
	EXPECT_EQ(Get("abtests/v2/test/old"), R"({"testStatus":"USERS_RELEASED"})");
}

TEST_F(LoopbackServerTest, ServesTheContentFolderAndNothingBesideIt) {
	engine::Files::Write(folder.path + "/content/version", "12");
	engine::Files::Write(folder.path + "/content/core", "bytes");
	LoopbackServer::SetContentFolder(folder.path + "/content");
	EXPECT_EQ(Get("content/Android/version/9.9.9"), "12");
	EXPECT_EQ(Get("content/Android/12/core"), "bytes");
	// The journal does lie beside the content folder, so the second name would reach an existing
	// file if the decoded slash were followed. Names with an encoded parent folder or a zero byte
	// are answered like a missing file.
	for (const char *name : {"other", "..%2Floopback.log", "%2E%2E", "core%00"})
		EXPECT_EQ(Get(std::string("content/Android/12/") + name), "404") << name;
}

TEST_F(LoopbackServerTest, AHandlerSeesTheWholeRequest) {
	const size_t most = LoopbackListener::MAX_BODY;
	const std::string url = "inn/echo/a%2Fb";
	// The form's body has 20016 bytes: 5 for "rest=", 20000 for its value, 6 for "&meal=" and 5
	// for "a%26b". A multipart request shows a body of 0, since its content is in the parts. The
	// packed body counts 9, the length of "meal=soup" once unpacked. In the query, "%33+4" is read
	// as "3 4".
	const struct {
		WebRequest request;
		const char *answer;
	} CASES[] = {
		{{.url = url + "?ids=1&x=2&ids=%33+4", .method = "DELETE", .headers = {{"X-Key", "k"}}},
		 R"(["DELETE","a/b",["1","3 4"],"k","",0,[]])"},
		{{.url = url, .method = "PUT", .form = {{"rest", std::string(20'000, 'x')}, {"meal", "a&b"}}},
		 R"(["PUT","a/b",[],"","a&b",20016,[]])"},
		{{.url = url,
		  .method = "PUT",
		  .parts = {{"meal", "soup", "", ""}, {"file", std::string(100'000, '\0'), "a.png", "image/png"}}},
		 R"(["PUT","a/b",[],"","soup",0,["meal()4","file(a.png)100000"]])"},
		{{.url = url, .method = "PUT", .body = std::string(most, 'x')}, R"(["PUT","a/b",[],"","",16777216,[]])"},
		{{.url = url, .method = "PUT", .headers = {{"Content-Encoding", "gzip"}}, .body = engine::Gzip("meal=soup")},
		 R"(["PUT","a/b",[],"","soup",9,[]])"},
		{{.url = url}, "405"},
		{{.url = "inn/cellar"}, "404"},
	};
	for (const auto &test : CASES)
		EXPECT_EQ(Ask(test.request), test.answer);
}

TEST_F(LoopbackServerTest, RefusesWebPagesAndWhatIsTooLargeOrTooDeep) {
	// One byte over the limit. It is sent with its length, in chunks that announce no total, and
	// packed, where the size after unpacking decides.
	const std::string large(LoopbackListener::MAX_BODY + 1, 'x');
	const struct {
		engine::WebFields headers;
		std::string body;
		const char *answer;
	} CASES[] = {
		{{{"Host", "play.example"}}, R"({"guest":1})", "403"},
		{{{"Origin", "http://127.0.0.1"}}, R"({"guest":1})", "403"},
		{{{"Sec-Fetch-Site", "cross-site"}}, R"({"guest":1})", "403"},
		{{{"Sec-Fetch-Site", "same-site"}}, R"({"guest":1})", "403"},
		{{}, large, "413"},
		{{{"Transfer-Encoding", "chunked"}}, large, "413"},
		{{{"Content-Encoding", "gzip"}}, engine::Gzip(large), "413"},
		{{}, R"({"guest":)" + std::string(100'000, '[') + std::string(100'000, ']') + "}", "400"},
		// Brackets in a text are no nesting. No request before this one has counted.
		{{}, R"({"guest":"\")" + std::string(1000, '[') + "\"}", "1"},
		// An address that somebody typed, and a link on a page of the services themselves.
		{{{"Sec-Fetch-Site", "none"}}, R"({"guest":1})", "2"},
		{{{"Sec-Fetch-Site", "same-origin"}}, R"({"guest":1})", "3"},
	};
	// The order of the cases matters. The last three answers are the visit counter, and they are
	// 1, 2 and 3 only if none of the refused requests before them was counted.
	for (const auto &test : CASES)
		EXPECT_EQ(Ask({.url = "inn/visit?then=read", .method = "POST", .headers = test.headers, .body = test.body}),
				  test.answer);
}

TEST_F(LoopbackServerTest, ARequestThatFailsChangesNothingAndTellsNothing) {
	EXPECT_EQ(Post("inn/visit"), "1");
	EXPECT_EQ(Post("inn/visit?then=refuse"), "402");
	EXPECT_EQ(Post("inn/visit?then=read", "{}"), "400");
	auto failed = Finish(Send({.url = "inn/visit?then=fail", .method = "POST"}));
	EXPECT_EQ(failed->Status(), 500);
	EXPECT_THAT(failed->Body() + testing::PrintToString(failed->Headers()), Not(HasSubstr("hidden")));
	// The three failed visits each took a number in the handler, but none was kept, so the second
	// good visit is 2 and not 5.
	EXPECT_EQ(Post("inn/visit"), "2");
}

TEST_F(LoopbackServerTest, TwoGamesWithOneStateSeeOneState) {
	constexpr int VISITS = 25;
	LocalState::SetFolder(folder.path + "/world");
	// Each game begins on an empty state, asks many times at once, and leaves a note of what it saw.
	auto play = [&](const std::string &name) {
		// The parent gets the child's id and leaves at once; everything below runs in the child.
		// The state's folder was set before the fork, so both children share it, while each has a
		// data folder of its own. That is why their secrets agree and their devices differ.
		if (pid_t game = fork())
			return game;
		engine::Files::SetDataFolder(folder.path + "/" + name);
		Json saw = {{"secret", Deployment::Get().rest.shared_secret}, {"device", Device::UniqueIdentifier()}};
		std::vector<std::shared_ptr<engine::WebReply>> replies;
		// All requests are sent before the first is waited for, so that those of the two games
		// overlap on the shared state.
		for (int i = 0; i < VISITS; i++)
			replies.push_back(Send({.url = "inn/visit", .method = "POST"}));
		for (const auto &reply : replies)
			saw["visits"].push_back(Finish(reply)->Body());
		engine::Files::Write(folder.path + "/" + name + ".json", saw.dump());
		// Leaves without running destructors. Returning would let the child carry on with the
		// tests and remove the folder that the parent still needs.
		_exit(0);
	};
	// Both children are started while the list is built, before the first wait, so they run side
	// by side.
	for (pid_t game : {play("a"), play("b")})
		waitpid(game, nullptr, 0);

	Json a = engine::ReadJson(engine::Files::Read(folder.path + "/a.json").value());
	Json b = engine::ReadJson(engine::Files::Read(folder.path + "/b.json").value());
	EXPECT_EQ(a["secret"], b["secret"]);
	EXPECT_NE(a["device"], b["device"]);
	std::set<std::string> visits = a["visits"];
	visits.merge(b["visits"].get<std::set<std::string>>());
	// Fifty different answers mean that no number was given twice, and 51 as the next one means
	// that none was skipped.
	EXPECT_EQ(visits.size(), 2u * VISITS);
	EXPECT_EQ(LocalState().Next("inn/visits"), 2 * VISITS + 1);
}

TEST_F(LoopbackServerTest, TheServicesGoByTheGamesClock) {
	EXPECT_NEAR(std::stod(Get("inn")), double(std::time(nullptr)), 100);
	engine::Clock::SetUtcTicks(engine::DateTime::FromUnixSeconds(1'800'000'000).Ticks());
	EXPECT_EQ(Get("inn"), "1800000000");
	// The frame moves the game's clock on by 60 seconds and the offset adds 1000, which makes
	// 1800001060.
	engine::Clock::BeginFrame(60);
	LoopbackServer::SetClockOffset(1000);
	EXPECT_EQ(Get("inn/"), "1800001060");
}

TEST_F(LoopbackServerTest, TheJournalMasksAndIsBounded) {
	// Here a value is masked by what its neighbour says: key1 names friend_id, so value1 is
	// starred, and track_value is starred whole because track_key lists friend_id. The value of
	// key0, which names only a step, stays readable.
	Post("partner/OtherApi/track_event_report?user_id=7&key0=step&value0=2&key1=friend_id&value1=99"
		 "&track_key=a%7Cfriend_id%7C&track_value=1%7C99%7C");
	Json payload = {{"guest", "ann"}, {"myToken", "ann"}, {"meal", "soup"}};
	Ask({.url = "inn/echo/ann?ids=ann&x=1", .method = "PUT", .headers = {{"X-Key", "ann"}}, .body = "guest=ann"});
	Post("inn/visit", Json{{"luggage", "ann"}, {"list", Json::array({payload})}}.dump());
	Post("inn/visit", Json(payload.dump()).dump());
	EXPECT_EQ(JournalFile(), R"x(partner POST /OtherApi/track_event_report?user_id=***&key0=step&value0=2)x"
							 R"x(&key1=friend_id&value1=***&track_key=a%7Cfriend_id%7C&track_value=***
inn PUT /echo/***?ids=***&x=1 (9 bytes)
inn POST /visit {"luggage":"(3 bytes)","list":[{"guest":"***","myToken":"***","meal":"soup"}]}
inn POST /visit "{\"guest\":\"***\",\"myToken\":\"***\",\"meal\":\"soup\"}"
)x");
	// Only the file is masked. The journal in memory keeps the body as it came.
	EXPECT_EQ(LoopbackServer::Journal().at(1).body, "guest=ann");

	LoopbackJournal journal;
	journal.Open(folder.path + "/many.log");
	// The loop adds one request more than the limit, so the oldest, with path "0", has dropped out
	// and "1" is at the front.
	for (size_t i = 0; i <= LoopbackJournal::MAX_REQUESTS; i++)
		journal.Add({.path = std::to_string(i)}, std::string(1000, 'x'));
	EXPECT_EQ(journal.Requests().front().path, "1");
	EXPECT_LE(engine::Files::Size(folder.path + "/many.log"), LoopbackJournal::MAX_FILE_BYTES);
	// The journal in memory is bounded by size as well as by number: of two bodies of the greatest
	// length only one remains.
	for (int i = 0; i < 2; i++)
		journal.Add({.body = std::string(LoopbackListener::MAX_BODY, 'x')}, "");
	EXPECT_EQ(journal.Requests().size(), 1u);
}

TEST_F(LoopbackServerTest, EndsThoughAClientDribbles) {
	std::string address = LoopbackServer::Address("inn");
	sockaddr_in server = {AF_INET, htons(uint16_t(std::stoi(address.substr(17)))), {htonl(INADDR_LOOPBACK)}, {}};
	int client = socket(AF_INET, SOCK_STREAM, 0);
	ASSERT_EQ(connect(client, reinterpret_cast<sockaddr *>(&server), sizeof server), 0);
	std::thread dribbling([client] {
		// The request never gets past its first line. MSG_NOSIGNAL makes a closed connection a
		// failed send, which ends the loop, where otherwise a signal would end the whole test
		// program.
		while (send(client, "G", 1, MSG_NOSIGNAL) == 1)
			std::this_thread::sleep_for(std::chrono::milliseconds(20));
	});
	// Those who came later are served meanwhile.
	EXPECT_EQ(Post("inn/visit"), "1");
	double before = engine::Clock::Stopwatch();
	LoopbackServer::Stop();
	// The client would be sent away after 30 seconds in any case.
	EXPECT_LT(engine::Clock::Stopwatch() - before, 20);
	// The thread ends only when the server has dropped the connection. The socket is closed after
	// that, because the thread uses it until then.
	dribbling.join();
	close(client);
}

TEST_F(LoopbackServerTest, FailsAsItIsTold) {
	LoopbackServer::SetMode("inn", "offline");
	EXPECT_NE(Finish(Send({.url = "inn"}))->Error(), "");
	LoopbackServer::SetMode("inn", "error");
	EXPECT_THAT(Get("inn"), HasSubstr(R"(500{"status":"error")"));
	LoopbackServer::SetMode("inn=broken");
	EXPECT_THAT(Get("inn"), testing::StartsWith("<!DOCTYPE html>"));
	// Only the first equals sign separates the service from its mode, so the one inside the JSON
	// stays in the answer.
	LoopbackServer::SetMode(R"(inn={"info":"a=b"})");
	EXPECT_EQ(Get("inn"), R"({"info":"a=b"})");
	EXPECT_THROW(LoopbackServer::SetMode("inn=lazy"), engine::Exception);
	EXPECT_THROW(LoopbackServer::SetMode("nobody=slow"), engine::Exception);

	// It answers as soon as it is no longer slow.
	LoopbackServer::SetMode("inn", "slow");
	// With an empty journal, the first entry to appear can only be the slow request. The loop
	// below thus waits until the server has received it, and only then is it checked to be
	// unanswered.
	LoopbackServer::ClearJournal();
	auto late = Send({.url = "inn"});
	while (LoopbackServer::Journal().empty())
		engine::Web::Poll(20);
	EXPECT_FALSE(late->Done());
	LoopbackServer::SetMode("inn", "");
	EXPECT_TRUE(Finish(late)->Succeeded());
}

} // namespace
