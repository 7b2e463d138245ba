#include "platform/local/LoopbackServer.h"

#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/web/Web.h"
#include "platform/local/LoopbackJournal.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <memory>

using engine::Web::Get;
using testing::HasSubstr;
using testing::Not;

namespace {

struct LoopbackServerTest : testing::Test {
	~LoopbackServerTest() override {
		for (const char *service : {"messaging", "account", "partner", "abtests", "content"})
			LoopbackServer::SetMode(service, "");
		engine::Web::Shutdown();
		LoopbackServer::Stop();
		LoopbackServer::ClearJournal();
	}

	static std::shared_ptr<engine::WebReply> Finish(std::shared_ptr<engine::WebReply> reply) {
		for (int i = 0; i < 1000 && !reply->Done(); i++)
			engine::Web::Poll(20);
		EXPECT_TRUE(reply->Done());
		return reply;
	}
	static std::string Answer(const char *service, const std::string &path) {
		return Finish(Get(LoopbackServer::Address(service) + path))->Body();
	}

	DataFolder folder;
};

TEST_F(LoopbackServerTest, PlaysEachServiceAndKeepsAJournal) {
	EXPECT_THAT(
		Answer("messaging", "/sns/oauth2/access_token?appid=wx1&secret=s%26t&code=c&grant_type=authorization_code"),
		HasSubstr(R"("access_token":"local","expires_in":"7200")"));
	EXPECT_THAT(Answer("messaging", "/sns/userinfo?access_token=local&openid=o"),
				HasSubstr(R"("nickname":"旅人","sex":0)"));
	EXPECT_EQ(
		Answer("account", "/login/login?open_id=o"),
		R"({"info":"","status":1,"userid":1001,"newuser":0,"headurl":"","account":"local-player","user_type":41})");
	EXPECT_THAT(Answer("partner", "/Wxapppay/createOrderEx?userid=1"), HasSubstr(R"("info":{"appid":)"));
	auto report = Finish(
		engine::Web::PostForm(LoopbackServer::Address("partner") +
								  "/OtherApi/track_event_report?user_id=7&key0=step&value0=2&key1=friend_id&value1=99",
							  {}));
	EXPECT_TRUE(report->Succeeded());
	EXPECT_EQ(report->Body(), "");
	auto registered = Finish(engine::Web::PostJson(LoopbackServer::Address("abtests") + "/v2/register",
												   R"({"userId":"u1","type":"NEW_USER"})"));
	EXPECT_EQ(registered->Body(), "{}");
	auto notified = Finish(engine::Web::PostJson(LoopbackServer::Address("abtests") + "/v2/test/a%2Fb/notify-status",
												 R"({"testInstanceStatus":"ACCEPTED"})"));
	EXPECT_EQ(notified->Body(), R"({"status":"ok","testKey":"a/b","testInstanceStatus":"ACCEPTED"})");
	EXPECT_EQ(Answer("abtests", "/v2/test/a"), R"({"testStatus":"PUBLISHED"})");

	engine::Files::Write(folder.path + "/content/version", "12");
	engine::Files::Write(folder.path + "/content/core", "bytes");
	LoopbackServer::SetContentFolder(folder.path + "/content");
	EXPECT_EQ(Answer("content", "/Android/version/9.9.9"), "12");
	EXPECT_EQ(Answer("content", "/Android/12/core"), "bytes");
	EXPECT_EQ(Answer("content", "/Android/12/..%2Floopback.log"), "");
	EXPECT_EQ(Finish(Get(LoopbackServer::Address("content") + "/Android/12/other"))->Status(), 404);

	std::vector<LoopbackServer::Request> journal = LoopbackServer::Journal();
	ASSERT_EQ(journal.size(), 12u);
	EXPECT_EQ(journal[0].service + " " + journal[0].method + " " + journal[0].path,
			  "messaging GET /sns/oauth2/access_token");
	EXPECT_EQ(journal[0].query, "appid=wx1&secret=s%26t&code=c&grant_type=authorization_code");
	EXPECT_EQ(journal[5].body, R"({"userId":"u1","type":"NEW_USER"})");

	std::string file = engine::Files::Read(folder.path + "/loopback.log").value_or("");
	EXPECT_THAT(
		file,
		HasSubstr(
			"messaging GET /sns/oauth2/access_token?appid=***&secret=***&code=***&grant_type=authorization_code\n"));
	EXPECT_THAT(file, HasSubstr("?user_id=***&key0=step&value0=2&key1=friend_id&value1=***\n"));
	EXPECT_THAT(file, HasSubstr(R"(/v2/register {"userId":"***","type":"NEW_USER"})"));
}

TEST_F(LoopbackServerTest, FailsAsItIsTold) {
	auto ask = [] { return Finish(Get(LoopbackServer::Address("account") + "/login/login")); };
	LoopbackServer::SetMode("account", "offline");
	EXPECT_NE(ask()->Error(), "");
	LoopbackServer::SetMode("account", "error");
	EXPECT_EQ(ask()->Status(), 500);
	EXPECT_THAT(ask()->Body(), HasSubstr(R"("status":"error")"));
	LoopbackServer::SetMode("account=broken");
	EXPECT_EQ(ask()->Status(), 200);
	EXPECT_THAT(ask()->Body(), HasSubstr("<html>"));
	LoopbackServer::SetMode(R"(account={"info":"a=b"})");
	EXPECT_EQ(ask()->Body(), R"({"info":"a=b"})");
	EXPECT_THROW(LoopbackServer::SetMode("account=lazy"), engine::Exception);
	EXPECT_THROW(LoopbackServer::SetMode("nobody=slow"), engine::Exception);

	// It answers as soon as it is no longer slow.
	LoopbackServer::SetMode("account", "slow");
	auto late = Get(LoopbackServer::Address("account") + "/login/login");
	for (int i = 0; i < 1000 && LoopbackServer::Journal().size() < 7; i++)
		engine::Web::Poll(20);
	EXPECT_FALSE(late->Done());
	LoopbackServer::SetMode("account", "");
	EXPECT_TRUE(Finish(late)->Succeeded());
}

} // namespace
