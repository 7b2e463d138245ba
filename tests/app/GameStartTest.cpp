/*
 * Starts the whole game from its first scene against local servers and follows it to the first
 * level, or to the point where it has to stop. The fixture puts a LoadSteps in the place of the
 * analytics service, so the steps that the game reports while loading can be compared in order.
 * The tests set how a server answers, tap, step frames until something shows, and then read the
 * servers' journal. The last test needs no running game and adds up the shares of the loading bar.
 */
#include "app/Game.h"
#include "app/GameLoader.h"
#include "app/LoadScript.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Resources.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetMap.h"
#include "platform/local/LoopbackServer.h"
#include "support/DataFolder.h"
#include "support/Journey.h"
#include "support/LoadSteps.h"
#include "support/StepUntil.h"
#include "ui/dialogs/MyModalDialog.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

// Stored under "wechat_auth_info", this makes the game go on without a sign-in. Tests can still
// set it after SetUp, because the button takes more than 15 further frames to appear.
constexpr const char *SIGNED_IN = R"({"openid":"local-player","nickname":"旅人"})";

// The whole game on a device of its own, from the first scene.
class GameStartTest : public testing::Test {
protected:
	void SetUp() override {
		// The service is exchanged before the first frame runs, so that the earliest load steps
		// are recorded too.
		ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IAnalyticsService>(reports));
		engine::Engine::Steps(2);
	}
	// A service that still answers would write into the folder while that is deleted.
	void TearDown() override { LoopbackServer::Stop(); }

	static bool Shows(const char *path) {
		// A path that leads to nothing gives an empty reference, which counts as not shown.
		engine::Ref<engine::SceneObject> object = engine::Scenes::Find(path);
		return object && object->IsActive();
	}
	// The requests of the two game servers, of moderation and of the screening go on in the background, and are left
	// out.
	static std::vector<std::string> Requests() {
		std::vector<std::string> paths;
		for (const LoopbackServer::Request &request : LoopbackServer::Journal())
			if (!testing::Value(request.service,
								testing::AnyOf("game_backend", "game_server", "moderation", "instruments", "risk")))
				paths.push_back(request.path);
		return paths;
	}

	// Members are built in this order and destroyed in reverse, so the folder is there before the
	// journey starts and outlasts it.
	DataFolder folder;
	Journey journey{{.isStranger = true}};
	std::shared_ptr<LoadSteps> reports = std::make_shared<LoadSteps>();
};

TEST_F(GameStartTest, TheFirstStartLeadsFromTheButtonToTheFirstLevel) {
	// With the two frames of SetUp the button is still missing after 17 frames and has to be there
	// after 22.
	engine::Engine::Steps(15);
	EXPECT_FALSE(Shows("Interface/Panel/Login"));
	engine::Engine::Steps(5);
	EXPECT_TRUE(Shows("Interface/Panel/Login"));
	EXPECT_THAT(Requests(), ElementsAre());

	// A refused sign-in brings the button back.
	LoopbackServer::SetMode("messaging", "error");
	Tap("Interface/Panel/Login");
	// A tap hides the button at once, as is checked below for the second tap. This therefore waits
	// for the refusal and is not satisfied by the button as it was before.
	StepUntil([] { return Shows("Interface/Panel/Login"); });
	EXPECT_EQ(engine::Preferences::GetText("wechat_auth_info"), "");
	LoopbackServer::SetMode("messaging", "");
	// Without this the requests of the refused attempt would come first in the list that is
	// compared below.
	LoopbackServer::ClearJournal();
	Tap("Interface/Panel/Login");
	EXPECT_FALSE(Shows("Interface/Panel/Login"));
	StepUntil([] { return Game::Instance && Game::Instance->didFirstSceneLoad; });

	EXPECT_EQ(engine::Scenes::Current(), "Scene_Level");
	EXPECT_EQ(Game::Instance->m_nextLevelID, "Level_Start_1");
	EXPECT_FALSE(GameLoader::Instance);
	// The numbers belong to the names, while ElementsAre checks the order of arrival: step 5 is
	// reported before step 4.
	EXPECT_THAT(reports->steps,
				ElementsAre("1 core_services_init", "2 additional_services_init", "3 game_services_init",
							"5 indicator_init", "4 asset_map_loaded", "6 asset_bundles_loaded", "7 ab_test_loaded",
							"8 core_data_loaded", "9 save_migration", "10 all_data_loaded", "11 game_data_load_finish",
							"12 load_into_level", "13 finish"));
	// The sheets came out of their bundle.
	EXPECT_TRUE(HwServices::GetAssetBundleService()->IsAssetBundleLoaded("game_data_bundle"));
	EXPECT_TRUE(MatchObjectDefinition::Definitions.ContainsKey("Dreamflower_1"));
	std::vector<std::string> requests = Requests();
	// Guards the iterators below. Of four requests at least three remain after "/v2/register" is
	// erased, so begin() + 3 stays within the list.
	ASSERT_GE(requests.size(), 4u);
	EXPECT_THAT(std::vector(requests.begin(), requests.begin() + 3),
				ElementsAre("/sns/oauth2/access_token", "/sns/userinfo", "/login/login"));
	// The rest travel side by side.
	EXPECT_EQ(std::erase(requests, "/v2/register"), 1u);
	// "/" asks for the server's time.
	EXPECT_THAT(std::vector(requests.begin() + 3, requests.end()),
				Each(testing::AnyOf("/OtherApi/track_event_report", "/OtherApi/get_mall_goods", "/",
									"/v1/user-segmentation/segments", "/v1/redeem/gift", "/ruvs/map",
									testing::StartsWith("/messaging/v1/"), "/optimize/v3/assignments")));
	EXPECT_NE(engine::Preferences::GetText("wechat_auth_info"), "");

	// Newer content on the network is found when somebody looks.
	engine::Files::Write(folder.path + "/network/version", "7");
	engine::Files::Write(folder.path + "/network/assetmap_a.json", R"({"version":7,"bundles":[]})");
	LoopbackServer::SetContentFolder(folder.path + "/network");
	// The routine advances with the frames, so it has to be stepped until it is done.
	engine::RoutineHandle refresh = engine::Routines::Start(AssetMap::LoadRemoteAssetMap());
	StepUntil([&] { return refresh.Done(); });
	// Both the map in use and the one in the cache must have version 7, so the download was stored
	// as well as loaded.
	EXPECT_EQ(AssetMap::VersionSource() + std::to_string(AssetMap::GetVersion()), "R7");
	EXPECT_EQ(AssetMap::GetAssetMapFromCache()->version, 7);
}

TEST_F(GameStartTest, ThePartnerIsAskedAgainUntilItAnswers) {
	engine::Preferences::SetText("wechat_auth_info", SIGNED_IN);
	LoopbackServer::SetMode("account", "offline");
	// The first press comes while the partner is still offline and must lead back to the dialog.
	// The second comes after the service has returned.
	for (int press = 0; press < 2; press++) {
		StepUntil([] { return Shows("Interface/Dialog/Holder"); });
		EXPECT_EQ(engine::Scenes::Current(), "Scene__GameLoader");
		EXPECT_FALSE(HwServices::isReady());
		if (press == 1)
			LoopbackServer::SetMode("account", "");
		Tap("Interface/Dialog/Holder/Dialog/Confirm");
	}
	StepUntil([] { return Game::Instance->didFirstSceneLoad; });
	// Nobody had to press the first scene's button.
	EXPECT_THAT(Requests(), testing::Not(testing::Contains(StartsWith("/sns/"))));
}

TEST_F(GameStartTest, WithoutAnAssetMapTheGameSaysThatItCannotGoOn) {
	engine::Preferences::SetText("wechat_auth_info", SIGNED_IN);
	// A lone brace is not complete JSON, so the map cannot be parsed.
	engine::Resources::Add("text", std::make_unique<engine::TextResource>("assetmap_a", "{"));
	StepUntil([] { return Shows("Game/Failure"); });
	EXPECT_FALSE(Game::Instance->Enabled());
	// Another 60 frames show that the game does not move on after all.
	engine::Engine::Steps(60);
	EXPECT_EQ(engine::Scenes::Current(), "Scene__GameLoader");
}

TEST(LoadScriptTest, TheBarShowsTheSharesOfWhatIsDone) {
	// Two halves complete the first script and Goals is completed in one go, so their weights make
	// up 6 of 47, about 0.13 of the bar. The scripts are shared state: progress made elsewhere in
	// the same process would raise the sum.
	LoadScript::IncLoadProgress(LoadScriptID::MatchObjectDefinitions, 0.5f);
	LoadScript::IncLoadProgress(LoadScriptID::MatchObjectDefinitions, 0.5f);
	LoadScript::IncLoadProgress(LoadScriptID::Goals, 1);
	EXPECT_FLOAT_EQ(LoadScript::TotalLoadWeight, 47);
	float filled = 0;
	for (const LoadScript &script : LoadScript::Scripts)
		filled += script.CurrentContributionToBarFill();
	EXPECT_FLOAT_EQ(filled, 6 / 47.0f);
}

} // namespace
