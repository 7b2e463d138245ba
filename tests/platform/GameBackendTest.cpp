// The local game backend, as several devices see it over the wire.

#include "engine/bytes/Base64.h"
#include "engine/bytes/Hash.h"
#include "engine/text/Json.h"
#include "engine/web/Web.h"
#include "platform/Deployment.h"
#include "platform/SocialKit.h"
#include "platform/local/LocalSocialKit.h"
#include "support/services/Backend.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using engine::Json;

namespace {

constexpr const char *ACCOUNT = "7001";
constexpr const char *NOT_THE_WRITER = "ERROR_INVALID_PLAYER_ID";

// Blocks until the reply is done, and it is this loop's Poll that moves the request along. The
// headers come by value, so the content type is added to a copy of the caller's list.
std::shared_ptr<engine::WebReply> Post(const char *path, const std::string &body, engine::WebFields headers) {
	headers.emplace_back("Content-Type", "application/json");
	auto reply = engine::Web::Send(
		{.url = Deployment::Get().game_backend.address + path, .method = "POST", .headers = headers, .body = body});
	while (!reply->Done())
		engine::Web::Poll(5);
	return reply;
}

// One session of a device.
struct Session {
	explicit Session(const char *deviceId) {
		std::string body = Json{{"deviceId", deviceId}}.dump();
		// The signature covers the exact bytes of the body, so the very string that was signed has
		// to be sent. Dumping the JSON anew for the request could break the match.
		std::string signature = engine::ToHex(engine::HmacSha256(Deployment::Get().game_backend.secret, body));
		token = engine::ReadJson(Post("/auth/device", body, {{"X-Signature", signature}})->Body()).at("authToken");
	}

	// Gives the result, or the status as its type when there is none.
	Json Send(const char *key, Json attributes = Json::object()) {
		// The number is raised before it is used, so a fresh session's first event carries 1.
		// Setting number to 9 makes the next event 10.
		Json body = {{"eventKey", key}, {"number", ++number}, {"attributes", attributes}};
		auto reply = Post("/event", body.dump(), {{"Authorization", "Bearer " + token}});
		// A failed request becomes a result with only a type, so callers compare "401" just as
		// they compare "ok". Reading "data" from such a result throws.
		return reply->Succeeded() ? engine::ReadJson(reply->Body()).front().at("result")
								  : Json{{"type", std::to_string(reply->Status())}};
	}
	std::string Upload(const char *key, const std::string &value) {
		return Send(key, {{"dataKey", "save_data"}, {"dataValue", value}}).at("type");
	}
	std::string Full(const std::string &value) { return Upload("setGameData", value); }
	std::string Partial(const std::string &value) { return Upload("setGameDataPartially", value); }
	Json Link() {
		LocalSocialKit::LogIn(ACCOUNT);
		Json attributes = {{"accessToken", SocialKit::CurrentAccessToken()->TokenString}};
		return Send("syncDataWithFacebookAuth", attributes).at("data");
	}
	bool IsActive() { return Send("isPlayerActive").at("data").at("isActive"); }

	std::string token;
	int number = 0;
};

// A has its game in the account's copy, and B has seen it there.
class GameBackendTest : public testing::Test {
protected:
	// The upload before the link goes to the device's own copy, which is why "own" never turns up
	// in the account's. A links to an empty account and gets an empty object. After A has uploaded
	// GAME, B's link returns that text whole, with its save_metadata once more beside it.
	GameBackendTest() {
		EXPECT_EQ(a.Partial(R"({"own":"a"})"), "ok");
		EXPECT_EQ(a.Link(), Json::object());
		EXPECT_EQ(a.Partial(GAME), "ok");
		EXPECT_EQ(b.Link(), (Json{{"save_data", GAME}, {"save_metadata", "m"}}));
	}
	~GameBackendTest() override { engine::Web::Shutdown(); }

	static constexpr const char *GAME = R"({"wallet":"a","save_metadata":"m"})";
	Session a{"a"}, b{"b"};
};

} // namespace

TEST_F(GameBackendTest, ADeviceThatHasSeenTheCopyTakesItOver) {
	EXPECT_TRUE(a.IsActive() && b.IsActive());
	// B saw the latest copy when it linked, so its upload is taken and A loses the right to write.
	// That right belongs to the device and not to the session: a new session of A is still
	// inactive, and a new one of B may write.
	EXPECT_EQ(b.Partial(R"({"camp":"b"})"), "ok");
	EXPECT_EQ(a.Partial(R"({"wallet":"later"})"), NOT_THE_WRITER);
	EXPECT_FALSE(Session("a").IsActive());
	EXPECT_EQ(Session("b").Partial(R"({"wallet":"b"})"), "ok");
	EXPECT_EQ(Backend::Stored(ACCOUNT), R"({"wallet":"b","save_metadata":"m","camp":"b"})");
}

TEST_F(GameBackendTest, ADeviceWhoseCopyHasChangedMeanwhileCanOnlyReplaceIt) {
	// This write comes after B's link, so what B saw is out of date. A partial upload from B would
	// mix two games and is refused, while a full one replaces the copy, and A's "camp" is gone
	// with it.
	EXPECT_EQ(a.Partial(R"({"camp":"a"})"), "ok");
	EXPECT_EQ(b.Partial(R"({"camp":"b"})"), NOT_THE_WRITER);
	EXPECT_FALSE(b.IsActive());
	EXPECT_TRUE(a.IsActive());
	EXPECT_EQ(b.Full(R"({"wallet":"b"})"), "ok");
	EXPECT_EQ(a.Partial(R"({"camp":"a"})"), NOT_THE_WRITER);
	EXPECT_EQ(Backend::Stored(ACCOUNT), R"({"wallet":"b"})");
}

TEST_F(GameBackendTest, AnUploadThatComesLateIsRefused) {
	// The next upload carries 21, and the one after the reset carries 10, which is lower and so
	// outdated.
	a.number = 20;
	EXPECT_EQ(a.Partial(R"({"wallet":"20"})"), "ok");
	a.number = 9;
	EXPECT_EQ(a.Full(R"({"wallet":"10"})"), "ERROR_OUTDATED_REQUEST");
	// This session starts again at 1 and is accepted, so numbers are compared within one session.
	// From then on the older session is refused, even with 101.
	EXPECT_EQ(Session("a").Partial(R"({"wallet":"new"})"), "ok");
	a.number = 100;
	EXPECT_EQ(a.Partial(R"({"wallet":"old"})"), "ERROR_OUTDATED_REQUEST");

	// This one was sent for the device's own copy, before its link.
	Session c("c");
	Session("c").Link();
	EXPECT_EQ(c.Partial(R"({"wallet":"c"})"), "ERROR_OUTDATED_REQUEST");
	EXPECT_EQ(Backend::Stored(ACCOUNT), R"({"wallet":"new","save_metadata":"m"})");
}

TEST_F(GameBackendTest, StrangersAndNonsenseChangeNothing) {
	Session stranger("c");
	EXPECT_EQ(stranger.Send("syncDataWithFacebookAuth", {{"accessToken", ACCOUNT}})["type"],
			  "ERROR_INVALID_ACCESS_TOKEN");
	EXPECT_EQ(stranger.Send("getGameData", {{"dataKey", "save_data"}})["data"], Json::object());
	EXPECT_EQ(stranger.Full("{}"), "ok");
	size_t dot = a.token.find('.');
	// The first token joins A's part before the dot to the stranger's remainder, the second has
	// one character too many, and the third has nothing but dots.
	for (std::string forged : {a.token.substr(0, dot) + stranger.token.substr(dot), a.token + "0", std::string("..")}) {
		stranger.token = forged;
		EXPECT_EQ(stranger.Full("{}"), "401");
	}
	EXPECT_EQ(Post("/auth/device", R"({"deviceId":"a"})", {})->Status(), 401);

	EXPECT_EQ(b.Partial(R"({"wallet":)"), "ERROR_INVALID_DATA");
	EXPECT_EQ(b.Send("setGameData", {{"dataValue", "{}"}})["type"], "400");
	EXPECT_EQ(b.Send("dropEverything")["type"], "ERROR_UNKNOWN_EVENT");
	// Neither the stranger's accepted upload, which went to its own copy, nor any refused event
	// has touched the account's copy.
	EXPECT_EQ(Backend::Stored(ACCOUNT), GAME);
	EXPECT_TRUE(a.IsActive());
}
