// The social network's requests and caches, against the local kit and its graph.

#include "support/services/SocialDoubles.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Texture.h"
#include "platform/local/LocalSocialKit.h"
#include "platform/local/LoopbackServer.h"
#include "social/network/PictureImplementation.h"
#include "social/network/ScoreImplementation.h"
#include "support/Built.h"
#include "support/Journey.h"
#include "support/StepUntil.h"

#include <gmock/gmock.h>

namespace Requests = FacebookRequests;
using namespace testing;

namespace {

constexpr const char *GRAPH = "social_network";

// Each callback adds to one string, so a test sees the order and the number of the answers as well
// as their content. The members are initialised before the constructor's body, so
// SocialNetwork::Hire runs before Engine::Start.
class Graph : public Test {
protected:
	Graph() {
		engine::Engine::Start({.dataFolder = BuiltData(), .picture = false, .window = false, .sound = false});
		engine::Clock::SetUtcTicks(engine::DateTime(2026, 3, 25, 14, 0, 0).Ticks());
	}
	~Graph() override { engine::Engine::Stop(); }

	// What the callbacks have been told since the last question, once all requests have ended. No time passes.
	std::string Heard() {
		// Two more steps of no length follow the last request, so callbacks told in the frames
		// after it are still included. The exchange then empties the string for the next question.
		StepUntil([] { return engine::Web::Running() == 0; }, 0);
		engine::Engine::Step(0);
		engine::Engine::Step(0);
		return std::exchange(heard, "");
	}
	static std::string LastRequest() {
		// At least one request must have been made, as back() on an empty journal is undefined.
		LoopbackServer::Request request = LoopbackServer::Journal().back();
		return request.method + " " + request.path + "?" + request.query;
	}

	SocialNetwork &network = SocialNetwork::Hire();
	std::string heard;
	engine::Callback<> done = [this] { heard += "done;"; }, failed = [this] { heard += "failed;"; };
	engine::Callback<int64_t> score = [this](int64_t points) { heard += std::to_string(points) + ";"; };
	engine::Callback<const FBUser &> user = [this](const FBUser &u) { heard += u.Name + (u.IsSelf() ? "!;" : ";"); };
	engine::Callback<const std::vector<FBUser> &> users = [this](auto &all) { std::ranges::for_each(all, user); };
	// A name without a space stays whole, because find then gives npos. The closing done() lets an
	// empty ranking be heard as "done;".
	ScoreImplementation::FriendsCallback ranking = [this](auto &all) {
		for (const ScoredFBUser &entry : all)
			heard += entry.Name.substr(0, entry.Name.find(' ')) + " " + std::to_string(entry.Score) + ";";
		done();
	};
	Requests::PictureCallback picture = [this](std::shared_ptr<engine::Texture> texture) {
		heard += std::to_string(texture->Width()) + "x" + std::to_string(texture->Height()) + ";";
	};
};

} // namespace

TEST_F(Graph, EachRequestComesBackFilled) {
	network.LogIn();
	Requests::GetMe(user, failed, false);
	EXPECT_EQ(Heard(), "Wren Ashdown!;");
	Requests::GetMe([&](const FBUser &me) { heard = me.RawData; }, failed, true);
	EXPECT_THAT(Heard(), HasSubstr(R"("installed":true)"));
	Requests::GetFriends(users, failed);
	EXPECT_EQ(Heard(), "Tobin Reed;林小溪;Odile Fern;");
	Requests::Permissions([&](auto &granted) { heard = granted.at(0) + " " + granted.at(1); }, failed);
	EXPECT_EQ(Heard(), "public_profile user_friends");
	// 5,000,000,000 is above 4,294,967,295, so a score cut to 32 bits on its way out or back would
	// fail the comparison below.
	Requests::SetScore(5'000'000'000, done, failed);
	EXPECT_EQ(Heard(), "done;");
	Requests::Scores scores;
	Requests::GetScores([&](auto &told) { scores = told; }, failed);
	EXPECT_EQ(Heard(), "");
	EXPECT_EQ(scores, (Requests::Scores{{"7001", 5'000'000'000}, {"7002", 340}, {"7003", 120}, {"7004", 0}}));
	Requests::GetPicture("7005", picture, failed);
	EXPECT_EQ(Heard(), "200x200;");
	EXPECT_EQ(LastRequest(), "GET /7005/picture?width=200&height=200");
}

TEST_F(Graph, WhatLacksAnAnswerFails) {
	auto askAll = [&] {
		Requests::GetMe(user, failed, false);
		Requests::GetFriends(users, failed);
		Requests::Permissions(nullptr, failed);
		Requests::GetScores(nullptr, failed);
		Requests::GetPicture("7001", picture, failed);
		return Heard();
	};
	network.LogIn();
	// The last three are valid JSON of the wrong shape: no data at all, a number as the id, and a
	// number in place of the list.
	for (const char *mode : {"offline", "error", "broken", "{}", R"({"data":[{"id":1}]})", R"({"data":7})"}) {
		LoopbackServer::SetMode(GRAPH, mode);
		EXPECT_EQ(askAll(), "failed;failed;failed;failed;failed;") << mode;
	}
	LoopbackServer::SetMode(GRAPH, "");
	network.LogOut();
	// The picture comes without a login, the other four requests fail. Their order isn't fixed, so
	// the length is checked: four times "failed;" is 28, and "200x200;" makes it 36.
	EXPECT_THAT(askAll(), AllOf(HasSubstr("200x200"), SizeIs(4 * 7 + 8)));

	// The slash, question mark and equals sign are escaped, so the id stays one segment of the
	// path and can't add a query.
	Requests::GetPicture("../me?x=", picture, failed);
	EXPECT_EQ(Heard(), "failed;");
	EXPECT_EQ(LastRequest(), "GET /..%2Fme%3Fx%3D/picture?width=200&height=200");
	LoopbackServer::ClearJournal();
	// Escaping leaves dots as they are, so this id would still mean a step up in the path. It must
	// fail before a request is made.
	Requests::GetPicture("..", picture, failed);
	EXPECT_EQ(Heard(), "failed;");
	EXPECT_THAT(LoopbackServer::Journal(), IsEmpty());
}

TEST_F(Graph, TheKitIsLoggedOutUntilALoginWorks) {
	FacebookAdapterService shipped;
	Requests::SetScore(1, done, failed);
	EXPECT_EQ(Heard(), "");
	// Each round expects to begin logged out, so the login that works has to come last. After a
	// cancelled login the two calls tell failed just once.
	for (auto [result, answers] :
		 {std::pair("cancelled", "failed;"), {"failed", "failed;failed;"}, {"7002", "done;done;"}}) {
		EXPECT_FALSE(shipped.IsLoggedIn());
		EXPECT_EQ(shipped.GetCurrentAccessToken(), "");
		LocalSocialKit::SetLoginResult(result);
		Requests::LoginWithReadPermissions({"public_profile"}, done, failed);
		Requests::LoginWithPublishPermissions({}, done, failed);
		EXPECT_EQ(Heard(), answers);
	}
	EXPECT_TRUE(shipped.IsLoggedIn());
	EXPECT_NE(shipped.GetCurrentAccessToken(), "");
	ScoreExtensions::GetMyScore(shipped, score, failed);
	PictureExtensions::GetMyPicture(shipped, picture, failed);
	// heard is read without a step, so both failures must be told within the calls themselves.
	EXPECT_EQ(heard, "failed;failed;");
}

TEST_F(Graph, ScoresAndPicturesAreKeptForAnHour) {
	network.LogIn();
	auto ask = [&] {
		// With the journal emptied first, its size counts the requests of this round alone; 0
		// means that both answers were kept ones.
		LoopbackServer::ClearJournal();
		ScoreExtensions::GetScore(FBUser{.Id = "7002"}, score, failed);
		PictureExtensions::GetMyPicture(network, picture, failed);
		EXPECT_THAT(Heard(), AnyOf("340;200x200;", "200x200;340;"));
		return LoopbackServer::Journal().size();
	};
	EXPECT_EQ(ask(), 2u);
	// The answers are still kept after 3599 seconds and asked for anew at 3600. The round at 3599
	// doesn't renew them, or the last one would make no requests.
	Journey::SkipTime(3599);
	EXPECT_EQ(ask(), 0u);
	Journey::SkipTime(1);
	EXPECT_EQ(ask(), 2u);

	// A score of 0 is told but not kept, and a stranger's isn't told.
	for (auto [id, answer] : {std::pair("7004", "0;"), {"7005", "failed;"}}) {
		ScoreExtensions::GetScore(network, id, score, failed);
		EXPECT_EQ(heard, "");
		EXPECT_EQ(Heard(), answer);
	}
}

TEST_F(Graph, FriendsAreRankedByTheirScores) {
	network.LogIn();
	ScoreExtensions::GetScoredFriends(network, false, ranking, failed);
	EXPECT_EQ(std::exchange(heard, ""), "done;");

	// Lin is put in first but has 120 points against Tobin's 340, so the order heard below comes
	// from sorting.
	network.OnFriendsCompleted({{.Name = "Lin", .Id = "7003"}, {.Name = "Tobin", .Id = "7002"}});
	EXPECT_EQ(network.GetFriend("7002")->Name, "Tobin");
	ScoreExtensions::GetScoredFriends(network, false, ranking, failed);
	EXPECT_EQ(Heard(), "Tobin 340;Lin 120;done;");

	network.AddListener(FacebookEvent::SCORE_UPDATE, [&] { heard += "update;"; });
	ScoreExtensions::SetScore(network, 200, done, failed);
	EXPECT_EQ(Heard(), "done;update;");
	ScoreExtensions::GetScoredFriends(network, true, ranking, failed);
	// The player's new 200 falls between 340 and 120. This is told within the call, so no new
	// request is waited for.
	EXPECT_EQ(heard, "Tobin 340;Member 200;Lin 120;done;");
}
