// One device and its copy: the start, the uploads, and what must never go up.

#include "CloudStage.h"

#include "cloud/HwCloudSaveFix.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "foundation/text/HwJson.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "liveops/event/HwEventDefinition.h"
#include "save/records/SaveData_Retention.h"
#include "support/DatabaseWrites.h"
#include "support/services/LiveEvents.h"
#include "sync/HwSyncManager.h"
#include "sync/backend/GameBackendServiceException.h"

using namespace CloudStage;
using namespace testing;

namespace {

// The tests write this database key to stand for the old setting and expect it to be gone after
// the next start.
constexpr const char *OLD_FLAG = "is_cloud_sync_enabled";

// The next start is that of a player whom an older version had connected.
void LeaveOldSetting(const std::function<void()> &more = [] {}) {
	// The setting is written in a life of its own, so that the caller's next game meets it at its
	// start, as a real player's would.
	Live([&] {
		Journey journey({.place = "map", .tips = false});
		engine::Engine::Pause(true);
		HwServices::GetDB()->SetBool(OLD_FLAG, true);
		more();
		// Writes out the flag together with whatever more() has set, before this life ends.
		HwServices::GetDB()->PersistData();
	});
}

// Changes one number of the wallet and saves it, the smallest change that makes _playerData
// pending. A different stone each time lets a test see which save has reached the copy.
void SetStoneAndSave(int stone) {
	Currencies::SetStone(stone);
	HwSaveLoad::SaveEssentials();
}

// Puts a row straight into the storage table, past the game's own saving, so that it may hold text
// the game would never write. Call it before the Player starts.
void StoreRow(const char *file, const char *data) {
	SqliteDatabase(SqliteSchema("qd_db"))
		.ReplaceRowInTable("storage",
						   {{"file", SqliteFieldType::String, file}, {"data", SqliteFieldType::String, data}});
}

size_t SoundsPlaying() {
	return size_t(std::ranges::count_if(engine::Scenes::FindAll<engine::AudioSource>(),
										[](const auto &source) { return source->IsPlaying(); }));
}

// A device whose copy is already active through the old setting. No login has happened, so its
// files lie under the empty account, which is why these tests ask for InCloud("").
class ActiveCopy : public Test {
protected:
	ActiveCopy() {
		LeaveOldSetting();
		DatabaseWrites::Watch();
		// The player is optional because a plain member would start its game before the
		// constructor's body, and so before the old setting is there to be found.
		player.emplace();
		Player::WaitForSignIn();
		Player::WaitForUploads();
		// The level's load has asked for the time.
		Journey::AwaitReplies();
		// From here the journal holds only what the test itself causes, so that requests can be
		// counted exactly.
		LoopbackServer::ClearJournal();
	}

	// Leaves an upload of stone 1 under way: the backend keeps its answer back until
	// ReleaseAnswers. Returns once that answer is being held.
	static void HoldUpload() {
		Backend::HoldAnswer(PARTIAL);
		SetStoneAndSave(1);
		ASSERT_TRUE(Journey::Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	}

	std::optional<Player> player;
};

TEST(CloudAsShipped, TheGameSignsInAndNothingGoesUp) {
	Spy &spy = Spy::Hire();
	Journey journey({.tips = false});
	ASSERT_TRUE(journey.Wait([] { return Cloud().isReady() && !HwServices::GetTimerService()->IsRemoteTimeDirty(); }));
	EXPECT_THAT(spy.heard, Contains(Pair("link_id", _)));

	Game::Instance->Request_LoadWorldMap();
	// A Wait that fails is the proof here: the button didn't show within a second and a half.
	EXPECT_FALSE(journey.Wait([] { return IsShown("HUD/Cloud"); }, 1.5f));
	// Files are noted as pending even while the copy is off. That alone sends nothing, as the list
	// of requests at the end shows.
	EXPECT_THAT(Cloud().GetPending(), IsSupersetOf({"_playerData", "Level_Start_1"}));

	Player::OpenSettings();
	Player::Look("settings-bonus");
	EXPECT_EQ(TextOf("Bonus/Amount"), "+25");
	EXPECT_FALSE(IsShown("Disconnect"));
	Journey::Run(2);
	size_t sounds = SoundsPlaying();
	Tap("Connect");
	EXPECT_GT(SoundsPlaying(), sounds);
	journey.Run(1);
	EXPECT_FALSE(IsShown("ModalCloudSettings"));
	Tap("HUD/Stars");

	// Each load asks for the time, by which the offers count days.
	std::vector<std::string> asked = Backend::Names();
	std::erase(asked, "getCurrentServerUTC");
	// Neither setGameData nor setGameDataPartially is among them, so nothing went up. The order of
	// these four isn't fixed.
	EXPECT_THAT(asked,
				UnorderedElementsAre("ping", "sign-in", "pushNotificationsRegisterClient", "mapUserWithTarnquill"));
	EXPECT_THAT(ArrivedAt("time"), Not(IsEmpty()));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(CloudAsShipped, ABackendThatFailsKeepsNobodyFromPlaying) {
	for (const char *mode : {"offline", "slow", "error", "broken"})
		Live([=] {
			LoopbackServer::SetMode(Backend::SERVICE, mode);
			Journey journey({.tips = false});
			// Long enough for a slow request to be given up as well. The time service must be
			// asked in each mode, although the sign-in never succeeds.
			Journey::Run(31, 1.0f);
			EXPECT_TRUE(journey.Wait([] { return !ArrivedAt("time").empty(); }, 5)) << mode;
			EXPECT_FALSE(Cloud().isReady()) << mode;
		});
}

// Both the backend's service and the cloud copy ask for a sign-in.
TEST(CloudAsShipped, AWrongSecretIsTriedOnce) {
	// The services hear the game's settings at its start, so theirs is changed after that.
	LoopbackServer::Watch([](const LoopbackServer::Request &request, bool) {
		// The first request is the ping, so the secret has changed by the time the sign-in is
		// checked.
		if (request.service == Backend::SERVICE)
			LoopbackServer::SetSetting("game_backend.secret", "another");
	});
	Journey journey({.tips = false});
	ASSERT_TRUE(journey.Wait([] { return !ArrivedAt("time").empty(); }));
	Journey::Run(31, 1.0f);
	// One sign-in serves both that ask for it, and half a minute brings no second try.
	EXPECT_THAT(Backend::Names(), ElementsAre("ping", "sign-in"));
}

TEST(CloudOldSettings, SendNoFreshGameWhenTheDatabaseWasLost) {
	LeaveOldSetting();
	SqliteDatabase(SqliteSchema("qd_db")).Query("DELETE FROM storage");
	ASSERT_THAT(AllRows(), IsEmpty());
	Player player;
	Player::WaitForSignIn();
	SetStoneAndSave(1);
	Player::WaitForUploads();
	EXPECT_THAT(Uploads(PARTIAL), IsEmpty());
	// The old flag is used up even though the copy stays off, so a later start can't take it for a
	// reason to upload the fresh game.
	EXPECT_FALSE(Cloud().isActive() || HwServices::GetDB()->HasKey(OLD_FLAG));
}

TEST(CloudOldSettings, AreTakenOverOnce) {
	LeaveOldSetting([] {
		// With the list empty, pending_data is what names Level_Start_1 as pending.
		Cloud().ClearPendingAll();
		HwPersistance::SetText("pending_data", R"(["Level_Start_1"])");
		HwServices::GetDB()->SetLong("last_sync_time", engine::DateTime(2026, 3, 20).FileTime());
	});
	Live([] {
		// The first start after the old version has no backend. The old values must be taken over
		// all the same, and must last until the start after it.
		LoopbackServer::SetMode(Backend::SERVICE, "offline");
		Journey journey({.tips = false});
		EXPECT_EQ(Cloud().lastSuccessfullSync().value().time, engine::DateTime(2026, 3, 20));
	});
	Player player;
	Player::WaitForUploads();
	EXPECT_TRUE(Cloud().isActive());
	EXPECT_THAT(Ids(InCloud("")), Contains("Level_Start_1"));
	EXPECT_FALSE(HwServices::GetDB()->HasKey(OLD_FLAG) || HwServices::GetDB()->HasKey("last_sync_time") ||
				 HwPersistance::Has("pending_data"));
}

TEST_F(ActiveCopy, FilesGoUpInThreeGroupsAndComeBackAsTheyAreStored) {
	player->journey.Enter(CAMP);
	Journey::Run(0.5f);
	Player::WaitForUploads();
	// Only the requests that leaving the camp causes are to be counted.
	LoopbackServer::ClearJournal();
	player->journey.LeaveForMap();
	Player::WaitForUploads();
	std::vector<Files> uploads = Uploads(PARTIAL);
	ASSERT_EQ(uploads.size(), 3u);
	// One request for each group, in this order: the core files, then the level, then its stats.
	EXPECT_THAT(Ids(uploads[0]), AllOf(IsSubsetOf(HwSaveLoad::coreFiles), IsSupersetOf({"_playerData", "_homeStats"})));
	EXPECT_THAT(Ids(uploads[1]), ElementsAre(CAMP));
	EXPECT_THAT(Ids(uploads[2]), ElementsAre("Level_Home_stats"));
	EXPECT_THAT(Differences(InCloud(""), Rows()), IsEmpty());

	// The last entry is the save_metadata. It is plain JSON text, not gzip in Base64 like the
	// files, so Decoded leaves it out and it is read from the raw envelope.
	engine::Json envelope = engine::ReadJson(Backend::Requests(PARTIAL).back().attributes["dataValue"]);
	EXPECT_THAT(envelope.back().get<std::string>(),
				MatchesRegex(R"(\{"date":"2026-03-25T14:00:[0-9.]+\+00:00","stars":0,"dragonPower":0,)"
							 R"("appVersion":"[0-9.]+","friendTag":"[A-Z0-9]{10}"\})"));

	// A level that is won is cleared.
	Level::DeleteSaveFileAndBackup("Level_Start_1");
	Player::WaitForUploads();
	// Asks Decoded and not InCloud, which would drop a file whose content is "{}".
	EXPECT_EQ(Decoded(Backend::Stored())["Level_Start_1"], "{}");
	EXPECT_THAT(player->journey.Reports(), IsEmpty());
}

TEST_F(ActiveCopy, AFileBecomesPendingInItsOwnWrite) {
	// Without a backend nothing can go up, so the files stay pending while the writes are counted.
	LoopbackServer::SetMode(Backend::SERVICE, "offline");
	// One write holds both the file and its pending mark. With two, a kill between them could
	// leave a changed file that nobody knows to upload.
	EXPECT_EQ(DatabaseWrites::During([] { SetStoneAndSave(3); }), 1);
	EXPECT_EQ(DatabaseWrites::During([] { HwSaveLoad::ClearLevelData("Level_Start_1"); }), 1);
	EXPECT_THAT(AllRows()["CloudState"], AllOf(HasSubstr("_playerData"), HasSubstr("Level_Start_1")));
	// It is pending already, so there is nothing to store.
	EXPECT_EQ(DatabaseWrites::During([] { Cloud().SetPending({"_playerData"}); }), 0);
}

TEST_F(ActiveCopy, WhatIsSavedWhileItGoesUpGoesUpAgain) {
	HoldUpload();
	Player::OpenSettings();
	Player::Look("settings-saving");
	EXPECT_TRUE(IsShown("Connected/Spinner") && IsShown("Cloud/Spinner"));
	EXPECT_EQ(TextOf("LastSave"), "Saving now...");

	// The upload under way carries stone 1. This save must make the wallet pending again, or the
	// answer to the first upload would count for stone 2 too.
	SetStoneAndSave(2);
	std::optional<bool> second;
	Cloud().Save({{"_playerData", ""}}, true, [&](bool isUploaded) { second = isUploaded; });
	// A Save during an upload is turned down at once, before the held answer is released.
	EXPECT_EQ(second, false);
	LoopbackServer::ReleaseAnswers();
	Player::WaitForUploads();
	// One upload for stone 1 and one for stone 2, and the copy ends up equal to the rows.
	EXPECT_EQ(Uploads(PARTIAL).size(), 2u);
	EXPECT_THAT(Differences(InCloud(""), Rows()), IsEmpty());
	Player::Look("settings-connected");
	EXPECT_FALSE(IsShown("Connected/Spinner") || IsShown("Cloud/Spinner") || IsShown("Connected/Failed"));
	EXPECT_EQ(TextOf("LastSave"), "Saved to the cloud just now");
}

TEST_F(ActiveCopy, TheSettingsTellTheAgeOfTheLastUpload) {
	// Ages count from the upload and are rounded down: 90 minutes is an hour, 36 hours are a day.
	const std::pair<int, const char *> AGES[] = {{1, "a minute ago"},  {2, "2 minutes ago"},   {90, "an hour ago"},
												 {150, "2 hours ago"}, {36 * 60, "a day ago"}, {72 * 60, "3 days ago"}};
	int passed = 0;
	for (const auto &[minutes, text] : AGES) {
		// Skips only what is missing to the next age. From 2 to 90 minutes that is 88, since the
		// time skipped before still counts.
		Journey::SkipTime((minutes - std::exchange(passed, minutes)) * 60);
		// The window comes back, and nothing was saved meanwhile.
		engine::Engine::Pause(false);
		Player::OpenSettings();
		EXPECT_EQ(TextOf("LastSave"), std::string("Saved to the cloud ") + text);
		Tap("Okay");
	}
}

TEST_F(ActiveCopy, WhatFailsToGoUpGoesAgainWithoutASave) {
	int stone = 0;
	for (std::string fault : {"offline", "slow", "error", "broken", "lost"}) {
		SCOPED_TRACE(fault);
		// Here the backend works and only its answer goes missing. The other faults are modes of
		// the whole service.
		if (fault == "lost")
			Backend::LoseAnswer(PARTIAL);
		else
			LoopbackServer::SetMode(Backend::SERVICE, fault);
		SetStoneAndSave(++stone);
		if (fault == "slow")
			Journey::Run(31, 1.0f);
		ASSERT_TRUE(Journey::Wait([] { return !Cloud().isSyncing(); }));
		// A failure neither switches the copy off nor forgets the file.
		EXPECT_TRUE(Cloud().isActive() && Cloud().GetPending().contains("_playerData"));
		if (fault == "offline") {
			Player::OpenSettings();
			Player::Look("settings-failed");
			EXPECT_TRUE(IsShown("Connected/Failed") && IsShown("Warning") && IsShown("Cloud/Failed"));
			Tap("Okay");
			Player::Look("button");
		}

		LoopbackServer::SetMode(Backend::SERVICE, "");
		// Nothing is saved from here on, so the upload within these twenty seconds is the game's
		// own new try.
		Journey::Run(14, 0.5f);
		EXPECT_TRUE(Journey::Wait([] { return !Cloud().HasPending(); }, 6));
		EXPECT_THAT(Differences(InCloud(""), Rows()), IsEmpty());
		Journey::Run(0.1f);
		EXPECT_FALSE(IsShown("Cloud/Failed"));
	}
}

TEST_F(ActiveCopy, OnlyTheLevelOfTheEventUnderWayGoesUp) {
	// Both become event levels, but only Level_Start_3 belongs to the event under way.
	for (const char *level : {"Level_Start_2", "Level_Start_3"})
		LevelDataManager::Get(level)->EventType = EventTypeID::Type1_ResourceCollection;
	HwLiveEventResponse event = TestEvent::Data();
	event.CustomParameters->levelName = "Level_Start_3";
	TestEvent::MakeCurrent(event);
	TestEvent::Record()->m_hasUserStartedEvent = true;
	Player::WaitForUploads();
	// Files that starting the event has made pending are already up, and don't count.
	LoopbackServer::ClearJournal();

	HwSaveLoad::CloudSave({"Level_Start_2", "Level_Start_3", "Level_Start_4", "CloudState"});
	Player::WaitForUploads();
	// Level_Start_2 is held back as the level of another event, and CloudState because it is the
	// device's own. Level_Start_4 is no event level and goes up as usual.
	EXPECT_THAT(Uploads(PARTIAL), ElementsAre(ElementsAre(Key("Level_Start_3"), Key("Level_Start_4"))));
}

TEST_F(ActiveCopy, AnActivationWaitsForTheUploadUnderWay) {
	HoldUpload();
	Cloud().OnApplicationPause();
	EXPECT_TRUE(Cloud().lastSync()->didFail) << "After a pause the answer may never come.";
	player->network.LogIn();
	Journey::Run(0.3f);
	// The login has come, but its request waits. The pause has marked the upload as failed, and
	// even that doesn't let a second request start beside it.
	EXPECT_THAT(Backend::Names(), ElementsAre(PARTIAL));
	LoopbackServer::ReleaseAnswers();
	ASSERT_TRUE(Journey::Wait([] { return Cloud().isActive(); }));
	Player::WaitForUploads();
	EXPECT_EQ(Backend::Names().at(1), LINK);
	// InCloud() without a name is the account of the login, so the whole game has gone there.
	EXPECT_THAT(Differences(InCloud(), Rows()), IsEmpty());
}

TEST_F(ActiveCopy, AFreshGameNeverGoesOverIt) {
	Files before = InCloud("");
	SaveLoad::DELETE_ALL_SAVES_CONFIRMED();
	player->journey.Arrive();
	SetStoneAndSave(5);
	EXPECT_FALSE(Cloud().isActive() || Cloud().isSyncing() || HwServices::GetDB()->HasKey(OLD_FLAG));
	EXPECT_EQ(InCloud(""), before);
}

TEST_F(ActiveCopy, FilesFromElsewhereReplaceTheGameWholeAndSwitchItOff) {
	Files before = Rows();
	auto envelopeOf = [&](const char *file) {
		return engine::PrintJson({{file, HwSaveLoad::Compress(before.at(file)).value()}});
	};
	// An envelope without the wallet is refused before anything is touched.
	EXPECT_FALSE(HwSaveLoad::ReplaceLocalBinarySaveFilesWithCloudData(envelopeOf("_Settings")));
	EXPECT_TRUE(Cloud().isActive() && Rows() == before);
	EXPECT_TRUE(HwSaveLoad::ReplaceLocalBinarySaveFilesWithCloudData(envelopeOf("_playerData")));
	// The other rows are gone, CloudState with them, rather than being mixed with the new game.
	EXPECT_THAT(Ids(AllRows()), ElementsAre("_playerData"));
	EXPECT_FALSE(Cloud().isActive());
}

TEST_F(ActiveCopy, NothingGoesUpWithoutTheDatabase) {
	HwSyncManager::SetEnabled(false);
	EXPECT_FALSE(Cloud().CanSave());
	HwSyncManager::SetEnabled(true);
	EXPECT_TRUE(Cloud().CanSave());
	// Comes last, as the test has no way to take the error back, unlike the switch above.
	HwSyncManager::Instance->ThrowInternalError("TEST", "The store has stopped.");
	EXPECT_FALSE(Cloud().CanSave());
}

TEST_F(TwoDevices, AWalletOrCampThatCantBeReadSwitchesTheCopyOff) {
	UploadFromA();
	Keep();
	const struct {
		const char *file, *data;
		// A wallet or camp that can't be read, be it broken JSON or good JSON with wrong content,
		// switches the copy off. A plain level only stays behind by itself.
		bool staysActive;
	} CASES[] = {{"_playerData", "{\"0\":", false},
				 {"_playerData", R"({"1":"many"})", false},
				 {CAMP, "no JSON", false},
				 {CAMP, R"({"0":"x","1":"y","2":{"0":1}})", false},
				 {"Level_Start_1", "no JSON", true}};
	for (const auto &[file, data, staysActive] : CASES) {
		SCOPED_TRACE(data);
		PutBack();
		On("A", [&, file = file, data = data, staysActive = staysActive] {
			StoreRow(file, data);
			// Says that the copy is on and that the wallet and the camp are pending, so the start
			// would upload both if it didn't check them.
			StoreRow("CloudState", R"({"0":true,"1":{"0":"_playerData","1":"Level_Home"}})");
			Files before = InCloud();
			Player player;
			Player::WaitForUploads();
			player.journey.Enter(CAMP);
			player.journey.LeaveForMap();
			Player::WaitForUploads();
			EXPECT_EQ(Cloud().isActive(), staysActive);
			// Whatever becomes of the copy, the account keeps the last good file.
			EXPECT_EQ(InCloud()[file], before[file]);
		});
	}
}

TEST(CloudErrors, OnlyThreeOfThemTakeTheCopyAway) {
	auto error = [](const std::string &type) { return R"({"result":{"status":"error","type":")" + type + "\"}}"; };
	// The type must match exactly, in capitals. A type that is no text, a null result and an empty
	// answer must be read without failing and count as no reason.
	const std::pair<std::string, bool> CASES[] = {{error("ERROR_GAME_DATA_NOT_FOUND"), true},
												  {error("ERROR_INVALID_PLAYER_ID"), true},
												  {error("ERROR_PLAYER_NOT_FOUND"), true},
												  {error("error_player_not_found"), false},
												  {error("ERROR_NO_CONNECTION"), false},
												  {R"({"result":{"type":7}})", false},
												  {R"({"result":null})", false},
												  {"", false}};
	for (const auto &[json, deactivates] : CASES)
		EXPECT_EQ(HwCloudHandler::ShouldDeactivatePlayer(GameBackendServiceException("", json)), deactivates) << json;
	EXPECT_TRUE(HwCloudSaveFix::IsUserDataNotFoundException(
		GameBackendServiceException("", error("ERROR_USER_DATA_NOT_FOUND"))));
}

TEST(CloudRepair, IsDoneOnlyWhenTheBackendSaysSo) {
	Player player;
	Player::WaitForSignIn();
	const struct {
		// Without data the backend answers by itself.
		const char *data;
		// answer is what the callback gets, and isDone whether the repair is remembered. It is
		// remembered only if dataSynced is a real boolean: with "yes" the answer is false although
		// isActive is true. An event is sent only when dataSynced is true.
		bool answer, isDone;
		int events;
	} CASES[] = {{nullptr, true, true, 0},
				 {R"({"dataSynced":true,"isActive":false})", false, true, 1},
				 {R"({"dataSynced":false,"isActive":true})", true, true, 0},
				 {R"({"isActive":true})", false, false, 0},
				 {R"({"dataSynced":"yes","isActive":true})", false, false, 0}};
	for (const auto &[data, expected, isDone, events] : CASES) {
		SCOPED_TRACE(data ? data : "by itself");
		// Each case starts as if no repair had been made, whatever the case before has left.
		HwCloudSaveFix::SetDidApplyFix(false);
		player.spy.heard.clear();
		if (data)
			Backend::FixData("fixDeviceMappings", data);
		std::optional<bool> answer;
		HwCloudSaveFix::ApplyFix([&](bool isActive) { answer = isActive; });
		ASSERT_TRUE(Journey::Wait([&] { return answer.has_value(); }));
		EXPECT_EQ(answer, expected);
		EXPECT_EQ(HwCloudSaveFix::didApplyFix(), isDone);
		EXPECT_THAT(player.spy.heard, Contains(Pair("cloud_migrate", _)).Times(events));
	}
}

} // namespace
