/*
 * Drives the HTTP clients against a loopback server, from the adapter that calls back and the one
 * whose replies are waited for up to signed REST calls, and checks the helpers that pack texts and
 * name languages. The fixture starts an engine without picture, window or sound and sends its
 * requests to one part of the server, whose mode decides the answer. A test has to poll the web
 * and step the engine until a callback has filled its list or a reply is done. Mode and journal
 * belong to the server and not to a test, so the fixture resets both at the end.
 */
#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Exception.h"
#include "engine/web/Web.h"
#include "foundation/text/HwJson.h"
#include "framework/HwException.h"
#include "framework/web/HttpAdapter.h"
#include "framework/web/HwREST.h"
#include "framework/web/StringUtils.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct WebClientsTest : testing::Test {
	WebClientsTest() { engine::Engine::Start({.picture = false, .window = false, .sound = false}); }
	~WebClientsTest() override {
		LoopbackServer::SetMode("abtests", "");
		engine::Engine::Stop();
		// The journal is emptied after the engine has stopped, so what was noted up to then can't
		// reach the next test.
		LoopbackServer::ClearJournal();
	}

	static std::string Url(const std::string &path) { return LoopbackServer::Address("abtests") + path; }
	// Frames of a hundredth of a second, until something has happened.
	template <class F>
	static void StepUntil(F happened, float seconds = 0.01f) {
		// At most 2000 rounds, which at 0.01 s a step make 20 s of game time, less than the 30 s
		// that the adapters waited for here are given. The condition is asked once more after the
		// loop, so it must be repeatable.
		for (int i = 0; i < 2000 && !happened(); i++) {
			engine::Web::Poll(5);
			engine::Engine::Step(seconds);
		}
		EXPECT_TRUE(happened());
	}

	// Members are built before the constructor's body starts the engine and destroyed after the
	// destructor's body has stopped it, so the folder is there for the engine's whole run.
	DataFolder folder;
	std::vector<HttpResult> results;
	HttpResponseHandler keep = [this](const HttpResult &result) { results.push_back(result); };
	std::shared_ptr<CoroutineContollerImpl> controller = std::make_shared<CoroutineContollerImpl>();
};

TEST_F(WebClientsTest, CallsBackOnceWithTheAnswerOrTheError) {
	HttpAdapterCorvaImpl adapter(controller, 30);
	// The last two arguments choose what the result carries: the first asks for bytes in place of
	// text, the second for the headers of the answer.
	adapter.Get(Url("/v2/test/a"), keep, false, true);
	// The callback must not run inside Get, even when the answer is quick.
	EXPECT_TRUE(results.empty());
	StepUntil([&] { return results.size() == 1; });
	EXPECT_EQ(results[0].ResponseAsText, R"({"testStatus":"PUBLISHED"})");
	EXPECT_EQ(results[0].Error, HttpError::None);
	EXPECT_EQ(results[0].ErrorPayload, "");
	EXPECT_FALSE(results[0].ResponseHTTPHeader.empty());

	adapter.Get(Url("/v2/test/a"), keep, true);
	StepUntil([&] { return results.size() == 2; });
	EXPECT_EQ(results[1].ResponseAsText, "");
	EXPECT_EQ(results[1].ResponseAsBytes, R"({"testStatus":"PUBLISHED"})");
	EXPECT_TRUE(results[1].ResponseHTTPHeader.empty());

	LoopbackServer::SetMode("abtests", "error");
	adapter.Post(Url("/v2/register"), "{}", keep, false, {{"Content-Type", "application/json"}});
	StepUntil([&] { return results.size() == 3; });
	// A status of 500 counts as an error of the client: the text then holds the status, and the
	// body of the answer moves to ErrorPayload.
	EXPECT_EQ(results[2].Error, HttpError::Client);
	EXPECT_THAT(results[2].ResponseAsText, HasSubstr("500"));
	EXPECT_THAT(results[2].ErrorPayload, HasSubstr(R"("status":"error")"));
	adapter.Put(Url("/v2/register"), "raw", keep);
	StepUntil([&] { return results.size() == 4; });
	EXPECT_EQ(results[3].Error, HttpError::Client);
	EXPECT_EQ(LoopbackServer::Journal().back().method + LoopbackServer::Journal().back().body, "PUTraw");
}

TEST_F(WebClientsTest, WaitsInTheTimeOfTheGame) {
	LoopbackServer::SetMode("abtests", "slow");
	HttpAdapterCorvaImpl adapter(controller, 15);
	// With the scale at 0 the 100 steps add no game time, so the 15 s of the adapter don't run
	// down.
	engine::Clock::SetTimeScale(0);
	adapter.Get(Url("/v2/test/a"), keep);
	engine::Engine::Steps(100, 1);
	EXPECT_TRUE(results.empty());
	engine::Clock::SetTimeScale(1);
	// 14 s are still within the limit of 15. The four steps after them bring the wait to 18 s,
	// with some room for the frames that the callback takes.
	engine::Engine::Steps(14, 1);
	EXPECT_TRUE(results.empty());
	engine::Engine::Steps(4, 1);
	ASSERT_EQ(results.size(), 1u);
	EXPECT_EQ(results[0].Error, HttpError::Timeout);
	EXPECT_EQ(results[0].ResponseAsText + results[0].ErrorPayload, "TimeoutTimeout");
	// The late answer is ignored.
	LoopbackServer::SetMode("abtests", "");
	engine::Engine::Steps(20);
	EXPECT_EQ(results.size(), 1u);
}

TEST_F(WebClientsTest, RepliesToWaitForKeepAnyStatusAndThrowWithoutAnAnswer) {
	HttpAdapterAsyncImpl adapter(30, true), other(30);
	adapter.SetDefaultRequestHeaders({{"X-Of", "all"}});
	LoopbackServer::SetMode("abtests", "error");
	auto refused = adapter.Post(Url("/v2/register"), "{}");
	auto sent = other.Send("GET", Url("/v2/test/a"), "");
	// Both requests are sent before either is waited for, so two replies are under way at once.
	StepUntil([&] { return refused->Done() && sent->Done(); });
	EXPECT_EQ(refused->Result().Status(), 500);
	EXPECT_EQ(sent->Result().Status(), 500);

	LoopbackServer::SetMode("abtests", "offline");
	auto lost = adapter.Get(Url("/v2/test/a"));
	StepUntil([&] { return lost->Done(); });
	try {
		// Without an answer there is no status to give, so asking for the result throws. Coming
		// past this line is the failure.
		lost->Result();
		ADD_FAILURE();
	} catch (const HwException &failure) {
		EXPECT_EQ(failure.ErrorCode, 10009);
		EXPECT_TRUE(failure.RootException);
	}
}

// A gift that the server signs with its number.
struct Gift final : HwRESTBaseResponse {
	// The content is accepted as it is, which leaves the decision to the signature.
	bool Validate() const override { return true; }
	// The signed text is the number, a dash and the secret: a count of 3 with the secret s gives
	// 3-s. It has to match the way createHeaderHash joins its parts.
	std::string CreateValidationString(std::string_view sharedSecret) const override {
		return std::to_string(count) + "-" + std::string(sharedSecret);
	}
	void Members(JsonMembers &json) override {
		HwRESTBaseResponse::Members(json);
		json("count", count);
	}
	int count = 0;
};

TEST_F(WebClientsTest, SignedRequestsTakeOnlySignedAnswers) {
	// As `printf x-y-s | md5sum | cut -c-32 | tr -d '\n' | base64` says.
	EXPECT_EQ(HwRESTUtils::createHeaderHash("s", {"x", "y"}), "YjhmYzhjYjExZDg1ZmQxZDA1MDZjYWJkYzQ4NmJmMTQ=");
	// With no parts to sign there is no hash at all, not the hash of the secret alone.
	EXPECT_EQ(HwRESTUtils::createHeaderHash("s", {}), std::nullopt);

	AdapterConfig config;
	config.ServiceModuleName = "Gifts";
	config.SDKVersion = "1";
	config.URL = Url("");
	config.Logger = HwLogger::GetLogWriter("Gifts");
	config.HttpAdapter = std::make_shared<HttpAdapterCorvaImpl>(controller, 30.0f);
	config.SharedS = "s";
	std::vector<std::string> outcomes;
	// A mode that isn't one of the server's known words is served as the body, so a test can write
	// its own answer. Both callbacks add to the same list, and the wait ends with whichever comes.
	auto ask = [&](const std::string &mode) {
		LoopbackServer::SetMode("abtests", mode);
		HwRESTBaseRequest request;
		request.UserID = "u";
		size_t before = outcomes.size();
		HwRESTAdapterHelper::DoRESTPost<Gift>(
			config, "/gift", request,
			[&](const Gift &gift, const std::string &) {
				outcomes.push_back(gift.Status + std::to_string(gift.count));
			},
			[&](const HwRESTErrorResponse &error, const std::string &) {
				// The error's text is kept behind its code. For an answer that is refused, that
				// text is the body as it was received.
				outcomes.push_back(std::to_string(error.ErrorCode) + error.ErrorMessage);
			});
		StepUntil([&] { return outcomes.size() > before; });
		return outcomes.back();
	};
	std::string signature = *HwRESTUtils::createHeaderHash("s", {"3"});
	EXPECT_EQ(ask(R"({"count":3,"header":")" + signature + "\"}"), "ok3");
	EXPECT_THAT(LoopbackServer::Journal().back().body, HasSubstr(R"("userId":"u")"));
	// The signature was made for 3-s, while a count of 4 is checked as 4-s.
	std::string forged = R"({"count":4,"header":")" + signature + "\"}";
	EXPECT_EQ(ask(forged), "10000" + forged);
	// This is valid JSON but no object, and it ends like a wrong signature.
	EXPECT_EQ(ask("[1]"), "10000[1]");
	EXPECT_THAT(ask("broken"), HasSubstr("10000<!DOCTYPE"));
	EXPECT_EQ(ask("error"), "10002Under maintenance");

	// The lambda holds config by reference, so the change reaches its next request.
	config.SharedS = "";
	EXPECT_THROW(ask("error"), HwException);
	EXPECT_EQ(HwRESTUtils::CreateGenericResponseParseError("").ErrorMessage, "Cannot parse error response");
	// The payload parses, but to null, so the message falls back to the first argument.
	EXPECT_EQ(HwRESTUtils::ParseErrorResponse("late", HttpError::Timeout, "null")->ErrorMessage, "late");
}

TEST(StringUtilsTest, PackedTextsAreReadBackAndDamageIsSeen) {
	std::string text = "龙 " + std::string(1000, 'a');
	std::string packed = StringUtils::CompressGZIP(text);
	EXPECT_EQ(StringUtils::DecompressGZIP(packed), text);
	// The packed form is Base64, so the damage is done to the decoded bytes and these are encoded
	// again.
	std::string bytes = *engine::FromBase64(packed);
	// It states 2 GB.
	std::string boasting = bytes;
	// The size stands in front with its lowest byte first. 0x7f in the fourth byte makes it at
	// least 0x7f000000, about 2.13 billion.
	boasting[3] = 0x7f;
	for (const std::string &damaged : {boasting, bytes.substr(0, 20), std::string("ab")})
		EXPECT_THROW(StringUtils::DecompressGZIP(engine::ToBase64(damaged)), engine::Exception);
	EXPECT_THROW(StringUtils::DecompressGZIP("§"), engine::Exception);

	EXPECT_TRUE(StringUtils::IsAlphaNumericWithUnderscore("a_1"));
	EXPECT_FALSE(StringUtils::IsAlphaNumeric("a_1") || StringUtils::IsAlpha("a1") || StringUtils::IsAlpha(""));
	EXPECT_EQ(LanguageExtensions::GetName(Language::NONE), "English");
	// An unknown code falls back to English instead of NONE.
	EXPECT_EQ(LanguageExtensions::ToLanguage("ja"), Language::EN);
	EXPECT_EQ(LanguageExtensions::ToLanguage("pt-BR"), Language::PT_BR);
}

} // namespace
