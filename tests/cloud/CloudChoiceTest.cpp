// A player connects a second device, and takes one of their two games.

#include "CloudStage.h"

#include "cloud/Modal_CloudSaveFound.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Engine.h"
#include "foundation/values/HwDate.h"
#include "framework/HwApp.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "platform/Links.h"
#include "support/DatabaseWrites.h"
#include "support/FullDisk.h"
#include "sync/HwSyncManager.h"
#include "ui/dialogs/PopupManager.h"

using namespace CloudStage;
using namespace testing;
using engine::Json;

namespace {

// The game of A as GameAsText tells it. One test compares gameOfA with this text, so that the
// comparisons with gameOfA elsewhere can't succeed on an empty game.
constexpr const char *FAR_GAME =
	"9 stars, power 8, 2 dragons, 11 stone, 1 rewards, 1 eggs, 4 bought, knows the flower, camp Level_Home";
// The reader of a download meets the metadata among the files, and says so.
constexpr const char *METADATA_DROPPED = "InvalidCloudDataFormat : Failed to deserialize save_metadata";
constexpr const char *RETRIEVE_FAILED = "We couldn't load your cloud save.";

// Another device stores the account's copy again, with this change.
void ChangeCopy(const std::function<void(Json &envelope)> &change) {
	// Even a change that does nothing stores the copy anew in another device's name, and one test
	// relies on that.
	Json envelope = engine::ReadJson(Backend::Stored(WREN));
	change(envelope);
	Backend::StoreAsOtherDevice(WREN, engine::PrintJson(envelope));
}

void SetVersionOfCopy(const std::string &version) {
	ChangeCopy([&](Json &envelope) {
		// The metadata is JSON text inside the JSON envelope, so it has to be read and printed
		// separately.
		Json metadata = engine::ReadJson(envelope["save_metadata"].get<std::string>());
		metadata["appVersion"] = version;
		envelope["save_metadata"] = engine::PrintJson(metadata);
	});
}

// Gives a file the packed form that it has in the envelope. Tests pass damaged JSON through it
// too, so that the packing is sound and just the content is bad.
std::string Packed(const std::string &json) {
	return HwSaveLoad::Compress(json).value();
}

// Waits for the uploads after saving, so that a caller can compare the device with the cloud at
// once.
void SaveWith(int stone) {
	Currencies::SetStone(stone);
	HwSaveLoad::SaveEssentials();
	Player::WaitForUploads();
}

// Stone that only this game has tells whether any of it has gone up.
void ExpectToUploadNothing() {
	std::string before = Backend::Stored(WREN);
	Player::WaitForSignIn();
	SaveWith(7);
	EXPECT_FALSE(Cloud().isActive());
	// Comparing inside EXPECT_TRUE keeps two whole envelopes out of the message when this fails.
	EXPECT_TRUE(Backend::Stored(WREN) == before);
}

// A has uploaded its game, and B has played a little.
class CloudChoice : public TwoDevices {
protected:
	// Members are initialized in the order of their declaration, so A's game is in the cloud
	// before B begins to play.
	std::string gameOfA = UploadFromA();
	std::string gameOfB = PlayALittleOnB();
};

// ---- The first device ----

TEST(CloudConnect, GivesGemsOnceAndUploadsTheWholeGame) {
	Player player;
	player.PlayFar();
	int gems = Currencies::Premium();
	player.Connect();
	Player::WaitForUploads();
	EXPECT_EQ(Currencies::Premium(), gems + 25);
	EXPECT_EQ(engine::Preferences::GetText("__id_link_facebook"), WREN);
	EXPECT_THAT(player.Steps("type screen"),
				ElementsAre("open map", "connect cloud_settings", "fb_success cloud_settings",
							"claim_gift cloud_settings", "cloud_success cloud_settings"));
	EXPECT_THAT(Uploads(FULL), IsEmpty());
	std::vector<Files> uploads = Uploads(PARTIAL);
	ASSERT_EQ(uploads.size(), 2u);
	// The first upload carries the camp and the player's data but no level statistics. Those
	// follow in the second.
	EXPECT_THAT(Ids(uploads[0]), AllOf(Contains(CAMP), Contains("_playerData"), Each(Not(EndsWith("_stats")))));
	EXPECT_THAT(uploads[1], Contains(Key("Level_Start_2_stats")));
	EXPECT_THAT(Differences(InCloud(), Rows()), IsEmpty());

	// The HUD of the former visit listens no more.
	player.journey.Enter("Level_Start_1");
	player.journey.LeaveForMap();
	Player::OpenSettings();
	Tap("Disconnect");
	EXPECT_TRUE(Player::Reads("You're signed out."));
	Tap("Confirm");
	EXPECT_THAT(player.Steps(), ElementsAre("open", "cloud_logout", "deactivate"));
	Player::WaitForUploads();
	ExpectToUploadNothing();

	Player::OpenSettings();
	Player::Look("settings-disconnected");
	EXPECT_FALSE(IsShown("Bonus"));
	// The account holds a game by now, so connecting again leads to the dialog about a found save.
	// Closing it must not give the 25 gems a second time.
	Tap("Connect");
	Tap("Confirm");
	Tap("ModalCloudSaveFound/Close");
	EXPECT_EQ(Currencies::Premium(), gems + 25);
	EXPECT_THAT(player.journey.Reports(), IsEmpty());
}

TEST(CloudConnect, TheGemsAreStoredBeforeTheirDialogShows) {
	// The first life tells the expected amount, logs in and ends without waiting for the dialog.
	// The second life must then load that amount from the disk.
	std::string gems = Live([] {
		Player player;
		Tell(engine::ToText(Currencies::Premium() + 25));
		player.network.LogIn();
	});
	Player player;
	EXPECT_EQ(engine::ToText(Currencies::Premium()), gems);
	EXPECT_TRUE(Cloud().collectedFirstTimeGemBonus());
}

TEST(CloudConnect, EachFailureIsToldAndLeavesTheCopyOff) {
	Player player;
	// Returns a function, so that the mode is set when a case runs and not when the table is
	// built. That is why the call that resets the mode has a second pair of brackets.
	auto setMode = [](const char *mode) { return [=] { LoopbackServer::SetMode(Backend::SERVICE, mode); }; };
	const struct {
		std::function<void()> cause;
		const char *lastStep;
	} CASES[] = {
		{[&] { player.network.hasFalseToken = true; }, "cloud_fail Fail_Backend"},
		{setMode("offline"), "cloud_fail Fail_Backend"},
		{setMode("slow"), "cloud_fail Fail_Backend"},
		{setMode("error"), "cloud_fail Fail_Backend"},
		{setMode("broken"), "cloud_fail Fail_Backend"},
		{[] { Backend::LoseAnswer(LINK); }, "cloud_fail Fail_Backend"},
		{[] { Backend::FixData(LINK, R"({"save_data":"{}","save_metadata":"null"})"); },
		 "cloud_fail Fail_Mismatch_Not_Created"},
		{[] { Backend::FixData(LINK, "7"); }, "cloud_fail Fail_Backend"},
		{[] { Backend::FixData(LINK, R"({"save_data":"{\"Level_Home\":"})"); }, "cloud_fail Fail_Mismatch_Not_Created"},
		{[&] { player.friends.answer = false; }, "deactivate (none)"},
	};
	Cloud().SetCollectedFirstTimeGemBonus(true);
	for (const auto &[cause, lastStep] : CASES) {
		SCOPED_TRACE(lastStep);
		Player::WaitForSignIn();
		cause();
		player.network.LogIn();
		Journey::Run(0.3f);
		// A request that has had no answer yet is still running here. The clock moves on by 31
		// seconds in large steps, until it gives up.
		if (engine::Web::Running() > 0)
			Journey::Run(31, 1.0f);
		EXPECT_TRUE(Player::Reads("We couldn't reach the cloud."));
		// Just the last step is compared, because the cases get to their failure by different
		// ways.
		EXPECT_EQ(player.Steps("type details").back(), lastStep);
		EXPECT_FALSE(Cloud().isActive());
		PopupManager::SceneExitCleanup();
		// The cause is undone, so that the next case fails for its own reason. The refusal of the
		// friend service isn't undone, and its case stands last.
		player.network.hasFalseToken = false;
		setMode("")();
		Journey::Run(15, 0.5f);
	}

	// Here the network itself refuses, before there is any token for the backend, so the steps end
	// in fb_fail without a cloud_fail.
	player.network.refusesLogin = true;
	Player::OpenSettings();
	Tap("Connect");
	EXPECT_TRUE(Player::Reads("We couldn't sign you in"));
	EXPECT_THAT(player.Steps(), ElementsAre("open", "connect", "fb_fail"));
}

// The account had no game when this device was linked. Another one comes before the friend service has answered.
TEST(CloudConnect, TheFirstUploadGivesWayToAGameThatHasComeMeanwhile) {
	Player player;
	Player::PlayALittle();
	// Without an answer the friend service keeps silent, and the test answers later by calling
	// unanswered itself. Many tests below use this to choose the moment.
	player.friends.answer.reset();
	player.Connect();
	ASSERT_TRUE(Journey::Wait([&] { return bool(player.friends.unanswered); }));
	std::string other = engine::PrintJson({{"_playerData", Packed(R"({"1":5})")}});
	Backend::StoreAsOtherDevice(WREN, other);
	player.friends.unanswered(true);
	EXPECT_TRUE(Journey::Wait([] { return !Cloud().isActive(); }));
	// The copy is still the other device's text to the letter, so nothing of this game was mixed
	// into it.
	EXPECT_EQ(Backend::Stored(WREN), other);
	ExpectToUploadNothing();
}

TEST(CloudConnect, ALogoutOvertakesTheActivation) {
	Player player;
	Player::WaitForSignIn();
	// The order matters. The backend has received the link request, the player logs out, and the
	// good answer arrives after that. It must not switch the copy on for somebody who has left.
	Backend::HoldAnswer(LINK);
	player.network.LogIn();
	ASSERT_TRUE(Journey::Wait([] { return LoopbackServer::HeldAnswers() == 1; }));
	player.network.LogOut();
	LoopbackServer::ReleaseAnswers();
	ASSERT_TRUE(Journey::Wait([] { return engine::Web::Running() == 0; }));
	Journey::Run(0.2f);
	ExpectToUploadNothing();
}

// ---- Taking the cloud's game ----

TEST_F(CloudChoice, TheRetrievedGameTakesThePlaceOfAllThatWasThere) {
	EXPECT_EQ(gameOfA, FAR_GAME);
	On("B", [&] {
		DatabaseWrites::Watch();
		Player player;
		// The offset sets local time apart from UTC, so the note below also proves that the dialog
		// shows the player's own time.
		engine::Clock::SetLocalOffsetMinutes(60);
		player.Connect();
		Player::Look("found");
		EXPECT_EQ(TextOf("Remote/Note"), "Saved on 15/01/2027 at 9:00");
		EXPECT_EQ(TextOf("Remote/Name"), "Cloud Save (most progress)");
		EXPECT_EQ(TextOf("Local/Name"), "Current Game");
		EXPECT_EQ(TextOf("Remote/Stars") + ", " + TextOf("Remote/Power"), "Stars: 9, Dragon Power: 8");
		EXPECT_EQ(TextOf("Local/Stars") + ", " + TextOf("Local/Power"), "Stars: 2, Dragon Power: 0");
		// Steps returns what was recorded since its last call and forgets it. This call drops the
		// steps of connecting, so that the list below begins with the retrieve.
		player.Steps();

		Tap("Retrieve");
		Player::Look("retrieve-1");
		Tap("Green");
		Player::Look("retrieve-2");
		player.friends.answer.reset();
		Tap("Green");
		EXPECT_THAT(player.friends.requests, ElementsAre("SetAsSecondaryDevice wren-1"));
		// The yes of the friend service sets off the replacement, so it is given inside During. A
		// single write means that there is no moment at which the disk holds parts of both games.
		EXPECT_EQ(DatabaseWrites::During([&] { player.friends.unanswered(true); }), 1);
		EXPECT_EQ(GameAsText(), gameOfA);
		EXPECT_THAT(Differences(Rows(), InCloud()), IsEmpty());
		EXPECT_EQ(PurchaseHistoryManager::Count(), 1);
		EXPECT_TRUE(Cloud().isActive() && !Cloud().HasPending() && HwSyncManager::EnableFileProtection());

		player.journey.Arrive();
		// Time runs on past the patience of the dialog. If its timer were still going after the
		// success, a failure would turn up among the steps below.
		Journey::Run(Modal_CloudSaveFound::PATIENCE + 1, 0.5f);
		EXPECT_EQ(TextOf("HUD/Stars"), "9");
		EXPECT_THAT(player.Steps("type screen"),
					ElementsAre("retrieve_save cloud_save_found", "retrieve_save_confirm cloud_save_found",
								"retrieve_save_confirm2 cloud_save_found", "retrieve_success cloud_save_found"));
		EXPECT_THAT(player.journey.Reports(), ElementsAre(METADATA_DROPPED));
	});
	// A new life reads the game from the disk, which shows that it was stored and not just taken
	// into memory. Entering and leaving the camp must then keep device and cloud alike.
	On("B", [&] {
		Player player;
		EXPECT_EQ(GameAsText(), gameOfA);
		player.journey.Enter(CAMP);
		EXPECT_EQ(DrawnObject::TotalDragonPower, 8);
		player.journey.LeaveForMap();
		Player::WaitForUploads();
		EXPECT_TRUE(Cloud().isActive());
		EXPECT_THAT(Differences(Rows(), InCloud()), IsEmpty());
	});
}

// The answer of the backend may come when the player has left the map.
TEST_F(TwoDevices, AGameWithoutACampReplacesTheCampInWhichThePlayerStands) {
	std::string small = On("B", [] {
		Player player;
		Player::PlayALittle();
		player.Connect();
		Player::WaitForUploads();
		Tell(GameAsText());
	});
	On("A", [&] {
		Player player;
		player.PlayFar();
		// The answer is held back until the player stands in the camp, so the dialog opens over a
		// scene that the retrieved game doesn't have.
		Backend::HoldAnswer(LINK);
		player.Connect();
		player.journey.Enter(CAMP);
		LoopbackServer::ReleaseAnswers();
		player.Retrieve();
		Journey::Run(1);
		EXPECT_EQ(GameAsText(), small);
		// The camp was open during the retrieve, and must not save itself back into the new game
		// on its way out.
		EXPECT_THAT(Ids(Rows()), Not(Contains(CAMP)));
		EXPECT_THAT(player.journey.Reports(), ElementsAre(METADATA_DROPPED));
	});
	EXPECT_EQ(GameOn("A"), small);
}

// The former game stands in its camp, with everything that can be bought, won or waited for. The one that takes its
// place must be saved exactly as it is on a device that never had another.
TEST_F(TwoDevices, NothingOfTheFormerGameOutlivesARetrieve) {
	On("B", [] {
		Player player;
		Player::PlayALittle();
		player.Connect();
		Player::WaitForUploads();
	});
	// A retrieve makes the copy belong to the device that took it. The state after B's upload is
	// kept, so that C and A retrieve the same copy.
	Keep();
	auto retrieveAndTell = [](Player &player) {
		player.friends.answer.reset();
		Player::ConfirmRetrieve();
		player.friends.unanswered(true);
		// This saves while the former game's scene still stands.
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
		player.journey.Arrive();
		Journey::Run(2);
		HwSaveLoad::SaveEssentials();
		EXPECT_THAT(player.journey.Reports(), ElementsAre(METADATA_DROPPED));
		Tell(engine::PrintJson(Rows()));
	};
	// C has no game of its own, so its files after the retrieve are the measure for those of A.
	Files onNewDevice = engine::ReadJson(On("C", [&] {
		Player player;
		player.Connect();
		retrieveAndTell(player);
	}));
	PutBack();
	Files onUsedDevice = engine::ReadJson(On("A", [&] {
		Player player;
		player.PlayFar();
		// These values are set by hand, so that the former game has something to leave behind in
		// each of these places.
		VictoryChestManager::chestsInventory[1] = {"Treasure_Chest", HwDate::UtcNow(), true};
		HwAlarmClockManager::purchasedAlarmIds = {"alarm_bonus_1"};
		ShopSaveManager::DidPurchasePremiumLand = true;
		Backend::HoldAnswer(LINK);
		player.Connect();
		player.journey.Enter(CAMP);
		// Without a quest and timed offers in the former game, the comparison at the end would
		// prove nothing about them, so the test stops here if they are absent.
		ASSERT_TRUE(Game::Instance->DailyQuestManager_->HasQuest());
		ASSERT_THAT(ShopSaveManager::SmartTimedShopEntries, Not(IsEmpty()));
		LoopbackServer::ReleaseAnswers();
		retrieveAndTell(player);
	}));
	// A file that the retrieved game must have. Without this check, two empty results would count
	// as equal.
	EXPECT_THAT(onUsedDevice, Contains(Key("Level_Start_4_stats")));
	EXPECT_THAT(Differences(onUsedDevice, onNewDevice), IsEmpty());
}

TEST_F(CloudChoice, TheDeviceThatUploadsFirstKeepsTheCopy) {
	On("B", [] {
		Player player;
		player.Connect();
		player.Retrieve();
	});
	Keep();
	// Both devices hold A's game after the retrieve. Whichever saves first must keep the copy, and
	// the other must switch its own off but keep its game. Each order starts from the same kept
	// state.
	for (auto [first, second] : {std::pair("A", "B"), std::pair("B", "A")}) {
		SCOPED_TRACE(first);
		PutBack();
		On(first, [] {
			Player player;
			SaveWith(12);
			EXPECT_TRUE(Cloud().isActive());
		});
		On(second, [&] {
			Player player;
			EXPECT_TRUE(Journey::Wait([] { return !Cloud().isActive(); }));
			EXPECT_EQ(GameAsText(), gameOfA);
			ExpectToUploadNothing();
		});
	}
}

TEST_F(TwoDevices, AnUploadAfterAnotherDeviceHasTakenOverSwitchesTheCopyOff) {
	UploadFromA();
	On("A", [] {
		Player player;
		SaveWith(12);
		// The content stays the same and just the device that stored it changes. That alone must
		// stop the next upload.
		ChangeCopy([](Json &) {});
		ExpectToUploadNothing();
		EXPECT_THAT(player.Steps("type screen"), ElementsAre(StartsWith("deactivate")));
		// The save that couldn't go up is still noted as pending.
		EXPECT_TRUE(Cloud().GetPending().contains("_playerData"));
	});
}

TEST_F(CloudChoice, ADownloadThatIsNoWholeGameIsRefused) {
	On("B", [&] {
		Player player;
		std::string good = Backend::Stored(WREN);
		Json metadata = engine::ReadJson(good)["save_metadata"];
		// The outer function captures by value, because file and value are gone by the time a case
		// runs. The inner one may capture by reference, as ChangeCopy calls it at once.
		auto with = [](const char *file, std::string value) {
			return [=] { ChangeCopy([&](Json &envelope) { envelope[file] = value; }); };
		};
		// The damage goes from the outside in: the answer as a whole, the envelope, the Base64,
		// the packed data, the JSON inside and at last the record. Each layer has to refuse by
		// itself.
		const std::pair<const char *, std::function<void()>> CASES[] = {
			{"no JSON",
			 [&] {
				 Backend::FixData(LINK, engine::PrintJson({{"save_data", "<html>"}, {"save_metadata", metadata}}));
			 }},
			{"no wallet", [] { ChangeCopy([](Json &envelope) { envelope.erase("_playerData"); }); }},
			{"a cleared wallet", with("_playerData", Packed("{}"))},
			{"no Base64", with("_ownedMonsters", "?!")},
			{"cut off", with(CAMP, Packed(R"({"0":1,"1":2})").substr(0, 20))},
			{"no JSON inside", with(CAMP, Packed("{\"0\":"))},
			{"no such record", with("_Settings", Packed(R"({"4":"fast"})"))},
			{"no old record", with("_WorldMap", engine::ToBase64("\x05"))},
		};
		for (const auto &[name, damage] : CASES) {
			SCOPED_TRACE(name);
			// Storing the good copy first means that each round meets one kind of damage and not
			// that of the rounds before.
			Backend::StoreAsOtherDevice(WREN, good);
			damage();
			player.Connect();
			// Taken after connecting, so that the comparison covers the retrieve alone.
			Files before = Rows();
			Player::ConfirmRetrieve();
			ASSERT_TRUE(Player::Reads(RETRIEVE_FAILED));
			Player::Look("retrieve-failed");
			Tap("Confirm");
			EXPECT_THAT(player.Steps(), Contains("retrieve_fail"));
			EXPECT_THAT(Differences(Rows(), before), IsEmpty());
			EXPECT_EQ(GameAsText(), gameOfB);
			EXPECT_FALSE(Cloud().isActive());
		}
	});
}

TEST_F(CloudChoice, OldRecordsAreTakenAndADamagedLevelIsLeftOut) {
	On("B", [&] {
		Player player;
		ChangeCopy([](Json &envelope) {
			SaveData_LevelStats stats;
			stats.m_timesWon = 1;
			stats.m_maxStarsAchieved = 3;
			// This entry has the old form, a binary record in Base64, where today's files are
			// packed JSON.
			envelope["Level_Start_3_stats"] = engine::ToBase64(HwSaveLoad::Serialize(stats).value());
			// An old record of purchases is read into the running game, which has purchases of its own.
			HwBinaryWriter purchases;
			// The record holds one entry with its id and the number 4, which gameOfA shows as "4
			// bought". Purchases that B made itself must not be added to it.
			purchases.Int32(1);
			purchases.Text("Dreamflower_2");
			purchases.Int32(4);
			envelope["PurchaseHistory"] = engine::ToBase64(purchases.Take());
			// The first of these two levels can't be read, so it is reported once and left out.
			// The second is empty but readable, and is taken.
			envelope["Level_Start_1"] = Packed("damaged");
			envelope["Level_Start_2"] = Packed("{}");
			// The state of the cloud connection belongs to the device. One that arrives with a
			// copy must not take effect, so the connection is active below and CloudState stays
			// among the differences.
			envelope["CloudState"] = Packed(R"({"0":false,"1":{"0":"Level_Start_4"}})");
		});
		player.Connect();
		player.Retrieve();
		Player::WaitForUploads();
		EXPECT_EQ(GameAsText(), gameOfA);
		EXPECT_EQ(PurchaseHistoryManager::Count(), 1);
		EXPECT_THAT(player.journey.Reports(), Contains(HasSubstr("is damaged")).Times(1));
		EXPECT_THAT(Ids(Rows()), Not(Contains("Level_Start_1")));
		EXPECT_TRUE(Cloud().isActive());
		EXPECT_THAT(Differences(Rows(), InCloud()), ElementsAre("CloudState", "Level_Start_1"))
			<< "All that could be read has today's form in the cloud.";
	});
}

TEST_F(CloudChoice, AFullDiskLeavesTheOwnGame) {
	On("B", [&] {
		Player player;
		player.Connect();
		// The friend service keeps silent until the disk is full, so that the lack of space meets
		// the replacement and nothing before it.
		player.friends.answer.reset();
		Player::ConfirmRetrieve();
		OnAFullDisk([&] { player.friends.unanswered(true); });

		EXPECT_TRUE(Player::Reads(RETRIEVE_FAILED));
		EXPECT_THAT(player.journey.Reports(), Contains(HasSubstr("Failed to save remote cloud data!")));
		EXPECT_EQ(GameAsText(), gameOfB);
		Tap("Confirm");
		// Entering a level shows that the running game can still be played after the failure. The
		// check below repeats the comparison after this life.
		player.journey.Enter("Level_Start_1");
	});
	EXPECT_EQ(GameOn("B"), gameOfB);
}

TEST_F(CloudChoice, AFriendServiceThatRefusesOrKeepsSilentChangesNothing) {
	On("B", [&] {
		Player player;
		// The first round gets a refusal and the second gets silence.
		for (std::optional<bool> answer : {std::optional(false), std::optional<bool>()}) {
			player.friends.answer = answer;
			player.Connect();
			Player::ConfirmRetrieve();
			if (!answer) {
				// After 9.5 seconds the dialog must still be waiting. It gives up soon after, and
				// Reads meets the failure.
				Journey::Run(9.5f, 0.5f);
				EXPECT_TRUE(IsShown("LoadTransition"));
			}
			EXPECT_TRUE(Player::Reads(RETRIEVE_FAILED));
			// A yes that comes after the failure was shown is too late, and must not replace the
			// game any more.
			player.friends.unanswered(true);
			Tap("Confirm");
			EXPECT_FALSE(IsShown("LoadTransition"));
			EXPECT_EQ(GameAsText(), gameOfB);
		}
		// The same refusal on the other way, where the player wants to upload.
		player.friends.answer = false;
		player.Connect();
		Player::ConfirmUpload();
		EXPECT_TRUE(Player::Reads("Whoops!"));
		ExpectToUploadNothing();
	});
}

TEST_F(CloudChoice, TheGameOfANewerAppCantBeRetrieved) {
	On("B", [&] {
		Player player;
		std::string opened;
		// The opener catches the address instead of handing it to the platform, and reports
		// success.
		Links::SetOpener([&](const std::string &address) {
			opened = address;
			return true;
		});
		// A version that can't be read as numbers and an empty one are treated like the newer
		// 10.0.0: the dialog offers no retrieve.
		for (std::string version : {"soon", "", "10.0.0"}) {
			SetVersionOfCopy(version);
			player.Connect();
			Player::Look("found-too-new");
			EXPECT_THAT(TextOf("TooNew"), HasSubstr("version " + version));
			EXPECT_FALSE(IsShown("Retrieve") || IsShown("Question")) << version;
			Tap("Update");
			Tap("ModalCloudSaveFound/Close");
		}
		EXPECT_THAT(opened, Not(IsEmpty()));

		// This second dialog is opened by hand and filled from the metadata of the copy, which has
		// the version 10.0.0 since the last round.
		PopupManager::Show("ModalCloudVersionIncompatible", PopupAdditionMode::ENQUEUE);
		ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCloudVersionIncompatible"); }));
		std::string metadata = engine::ReadJson(Backend::Stored(WREN))["save_metadata"];
		Shown("ModalCloudVersionIncompatible")
			->Get<Modal_CloudSaveVersionIncompatible>()
			->Show(HwCloudHandler::CreateMismatchData({{"save_metadata", metadata}}));
		Player::Look("version");
		EXPECT_EQ(TextOf("Remote/Number") + " " + TextOf("Local/Number"), "10.0.0 " + HwApp::AppVersion());
		Tap("KeepLocal");
		Tap("DontUpload");
	});
}

// ---- Keeping the own game ----

TEST_F(CloudChoice, EveryWayOutLeavesBothGamesAsTheyWere) {
	On("B", [&] {
		Player player;
		// Even a device that was uploading stops when it meets another game.
		player.network.account = "7002";
		player.Connect();
		Player::WaitForUploads();
		player.network.account = WREN;

		// Each way pairs the taps with the steps that they must record. "back" stands for the back
		// key, and the other words are names of widgets. Leaving by the back key at once records
		// nothing.
		const std::pair<Texts, Texts> WAYS[] = {
			{{"back"}, {}},
			{{"Retrieve", "Red"}, {"retrieve_save", "retrieve_save_cancel"}},
			{{"Retrieve", "Green", "back"}, {"retrieve_save", "retrieve_save_confirm", "retrieve_save_cancel2"}},
			{{"KeepLocal", "ModalCloudLocalChoice/Close"}, {"keep_current"}},
			{{"KeepLocal", "Upload", "Red"}, {"keep_current", "upload_save", "upload_save_cancel"}},
			{{"KeepLocal", "DontUpload"}, {"keep_current", "dont_upload"}},
		};
		for (const auto &[taps, steps] : WAYS) {
			player.Connect();
			ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCloudSaveFound"); }));
			// This call also empties the record, so that the comparison after the taps sees the
			// steps of this way alone.
			EXPECT_EQ(player.Steps().back(), "save_found");
			for (const std::string &tap : taps) {
				Journey::Run(0.4f);
				tap == "back" ? PressBack() : Tap(tap);
			}
			Journey::Run(0.4f);
			EXPECT_EQ(player.Steps(), steps);
			EXPECT_FALSE(Cloud().isActive());
		}
		EXPECT_EQ(GameAsText(), gameOfB);
		ExpectToUploadNothing();
	});
	// The refusal to upload has to last into the next life as well.
	On("B", [] {
		Player player;
		ExpectToUploadNothing();
	});
	// B's visits must not have taken the copy from A, which can still upload.
	On("A", [] {
		Player player;
		SaveWith(12);
		EXPECT_THAT(Differences(Rows(), InCloud()), IsEmpty());
	});
}

TEST_F(CloudChoice, AnUploadDrivesTheOtherGameOut) {
	On("B", [&] {
		Player player;
		player.Connect();
		player.Steps();
		Tap("KeepLocal");
		Player::Look("choice");
		Tap("Upload");
		Player::Look("upload");
		player.friends.answer.reset();
		Tap("Green");
		for (int answers = 0; answers < 2; answers++)
			player.friends.unanswered(true);
		EXPECT_TRUE(Player::Reads("Success!"));
		EXPECT_THAT(player.Steps("type screen"),
					ElementsAre("keep_current cloud_save_found", "upload_save cloud_upload_choice",
								"upload_save_confirm cloud_upload_choice"));
		EXPECT_TRUE(Cloud().isActive());
		EXPECT_EQ(GameAsText(), gameOfB);
		EXPECT_THAT(Differences(Rows(), InCloud()), IsEmpty());
	});
	// A loses the copy but keeps its own game. Being driven out must not delete anything on the
	// device.
	On("A", [&] {
		Player player;
		EXPECT_TRUE(Journey::Wait([] { return !Cloud().isActive(); }));
		EXPECT_EQ(GameAsText(), gameOfA);
	});
}

TEST_F(CloudChoice, AChoiceThatWasOvertakenReplacesNothing) {
	On("B", [&] {
		Player player;
		Files ofA = InCloud();
		// The friend service keeps the confirmed upload waiting, until the player has logged out.
		player.friends.answer.reset();
		player.Connect();
		Player::ConfirmUpload();
		// The upload is confirmed but still waits for the friend service. When the yes comes after
		// the logout, it must fail and leave A's game in the cloud.
		player.network.LogOut();
		Tap("Confirm");
		player.friends.unanswered(true);
		EXPECT_TRUE(Player::Reads("Whoops!"));
		Tap("Confirm");
		EXPECT_THAT(Differences(InCloud(), ofA), IsEmpty());

		// Under the dialog about A's game the device connects to another account, whose copy gets B's.
		player.friends.answer = true;
		player.Connect();
		ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCloudSaveFound"); }));
		player.network.account = "7002";
		player.network.LogIn();
		ASSERT_TRUE(Journey::Wait([] { return Cloud().isActive(); }));
		Tap("Confirm");
		// The dialog still offers A's game, though the device is now connected to account 7002.
		// Confirming must fail and leave B's game, and the next save must reach the copy of the
		// new account.
		Player::ConfirmRetrieve();
		EXPECT_TRUE(Player::Reads(RETRIEVE_FAILED));
		EXPECT_EQ(GameAsText(), gameOfB);
		SaveWith(3);
		EXPECT_THAT(Differences(Rows(), InCloud("7002")), IsEmpty());
	});
}

TEST_F(CloudChoice, AnUploadThatFailsSaysSoAndMixesNothing) {
	On("B", [&] {
		Player player;
		Files ofA = InCloud();
		for (std::string fault : {"offline", "slow", "error", "broken", "lost"}) {
			SCOPED_TRACE(fault);
			player.Connect();
			ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCloudSaveFound"); }));
			// A lost answer differs from the other faults: it is the answer to the full upload
			// that goes missing, not the whole service that is disturbed.
			if (fault == "lost")
				Backend::LoseAnswer(FULL);
			else
				LoopbackServer::SetMode(Backend::SERVICE, fault);
			Player::ConfirmUpload();
			// The slow service lets the request run into its time limit, so the clock has to move
			// on before the failure shows.
			if (fault == "slow")
				Journey::Run(33, 1.0f);
			EXPECT_TRUE(Player::Reads("Whoops!"));
			Tap("Confirm");
			LoopbackServer::SetMode(Backend::SERVICE, "");
			// The slow backend carries the upload out now, though nobody waits for its answer any more.
			if (fault == "slow")
				Journey::Wait([&] { return InCloud() != ofA; });
			Journey::Run(15, 0.5f);
			Files cloud = InCloud(), own = Rows();
			// Either the cloud is untouched, or the upload arrived whole and each file in the
			// cloud is one of this device's. A mixture would contain a file of A's that includes
			// doesn't find here.
			EXPECT_TRUE(cloud == ofA || std::ranges::includes(own, cloud));
			// After a failure the connection must stay off, even if the upload did reach the
			// cloud.
			ExpectToUploadNothing();
		}
	});
}

} // namespace
