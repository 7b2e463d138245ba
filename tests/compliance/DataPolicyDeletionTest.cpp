// Deleting one's data: nothing of the player stays on the device, and nothing comes back.

#include "../cloud/CloudStage.h"
#include "DataPolicyStage.h"
#include "analytics/client/Zv.h"
#include "compliance/identity/IRUVService.h"
#include "engine/core/Engine.h"
#include "engine/log/LogSink.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"
#include "support/services/Payments.h"

#include <filesystem>

using namespace DataPolicyStage;
using namespace testing;
using engine::Engine::IsQuitting;

namespace {

std::string InDataFolder(std::string_view name) {
	return engine::Files::Join(engine::Files::DataFolder(), name);
}

std::string UserId() {
	return HwServices::GetUserService()->GetUserID();
}

// Looks at the leftovers from several sides: the rows of the database, the text of the
// preferences, the names of all files, and what each share of personal data still tells about the
// former user. A missing database passes as empty, but the preferences must exist and hold an
// empty object.
void ExpectNothingLeft(const std::string &user) {
	if (engine::Files::Exists(InDataFolder("qd_db.db")))
		EXPECT_THAT(CloudStage::AllRows(), IsEmpty());
	EXPECT_EQ(engine::Files::Read(InDataFolder("preferences.json")), "{}\n");
	// This is a list of what may stay, so a leftover with a name nobody thought of fails too.
	// Names are relative to the data folder: "CRMImages/Offer_Garden.png" matches none of the four
	// patterns and would be reported. Folders themselves are passed over.
	for (const auto &entry : std::filesystem::recursive_directory_iterator(engine::Files::DataFolder())) {
		std::string name = entry.path().lexically_relative(engine::Files::DataFolder());
		if (entry.is_regular_file())
			EXPECT_THAT(name, AnyOf(EndsWith(".log"), StartsWith("local/"), "qd_db.db", "preferences.json"));
	}
	LocalState state;
	for (const LocalService::PersonalData &share : LocalService::PersonalData::All())
		EXPECT_TRUE(share.tell(state, user).is_null()) << share.name;
}

// Starts the game again as a stranger, so call it only once the former life is over. The first
// level and the starting balance of 200 show that neither progress nor purchases came back, and
// the new id that the old account wasn't reused.
void ExpectNewPlayer(const std::string &formerUser) {
	Journey journey({.isStranger = true});
	Tap("Login");
	journey.Arrive();
	EXPECT_EQ(Journey::Place(), "Level_Start_1");
	EXPECT_EQ(Currencies::Premium(), 200);
	EXPECT_NE(UserId(), formerUser);
	EXPECT_FALSE(CloudStage::Cloud().isActive());
}

TEST(Deletion, LeavesNothingOfAPlayerWhoHasWonAndPaid) {
	std::string user = Live([] {
		Journey journey({.tips = false});
		Wayfarer(Wayfarer::Manner::Careful).Play(480);
		Merger::LeaveWinScreen();
		journey.Arrive();
		OpenGemStore();
		Order("small");
		PayInWindow();
		// 200 is what a new player starts with, so more than that means the purchase has been
		// credited. Without the wait the deletion could begin before there is a payment to forget.
		ASSERT_TRUE(Journey::Wait([] { return Currencies::Premium() > 200; }));
		SendAddress("wren@wyrmhold.org");
		Tap("ConfirmationDialog/Close");
		// Leftovers of an interrupted write and a stored picture. None of these names is on the
		// list in ExpectNothingLeft, so the deletion has to find them all.
		engine::Files::Write(InDataFolder("preferences.json.damaged"), "{");
		engine::Files::Write(InDataFolder("Level_Home.txt.scratch"), "half of a camp");
		engine::Files::Write(InDataFolder("CRMImages/Offer_Garden.png"), "an offer's picture");
		// The id goes out of this life as the result of Live. It is read before the deletion,
		// while it still is the former player's.
		Tell(UserId());

		SayYesTwice();
		ASSERT_TRUE(Comes(DialogType::DeletedData));
		// At the farewell a request, the back key and a pause with its return must neither quit
		// the game nor write anything back. Whatever they stored would be found by
		// ExpectNothingLeft below.
		HwServices::GetRUVService()->GetRUV(nullptr, nullptr);
		PressBack();
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
		Journey::Run(3);
		TakePicture("privacy-farewell");
		EXPECT_FALSE(IsQuitting());
		Tap("DeletedDataDialog/OK");
		EXPECT_TRUE(IsQuitting());
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	ExpectNothingLeft(user);
	// The check of file names lets everything below local/ pass, so this database is searched for
	// the address that was sent above.
	EXPECT_THAT(engine::Files::Read(InDataFolder("local/state.db")).value(), Not(HasSubstr("wren@")));
	ExpectNewPlayer(user);
}

TEST(Deletion, QuitsAfterTenSecondsAlsoWithEventsUnsent) {
	std::string user = Live([] {
		// With analytics offline the events can't leave, so some are still pending when the time
		// is up. That shows that quitting doesn't wait for them.
		LoopbackServer::SetMode("analytics", "offline");
		Journey journey({.place = "Level_Home", .tips = false});
		Tell(UserId());
		SayYesTwice();
		ASSERT_TRUE(Comes(DialogType::DeletedData));
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
		// The two waits close in on the ten seconds: after 9.8 the game still runs, and by 10.2 at
		// the latest it must be quitting without a tap on OK.
		Journey::Run(9.8f);
		EXPECT_TRUE(Zv::HasPendingEvents());
		EXPECT_FALSE(IsQuitting());
		EXPECT_TRUE(Journey::Wait(IsQuitting, 0.4f));
	});
	ExpectNothingLeft(user);
	ExpectNewPlayer(user);
}

TEST(Deletion, AnUploadsLateAnswerStoresAndSendsNothing) {
	std::string user = Live([] {
		CloudStage::Player player;
		player.Connect();
		// The uploads of the first connection have to be over before an answer is held, or the
		// held one could belong to them and not to the save of 777.
		player.WaitForUploads();
		Backend::HoldAnswer(CloudStage::PARTIAL);
		Currencies::SetPremium(777);
		HwSaveLoad::SaveEssentials();
		ASSERT_TRUE(Journey::Wait([] { return LoopbackServer::HeldAnswers() > 0; }));
		player.Win("Level_Start_2", 3);
		Tell(UserId());
		SayYesTwice();
		ASSERT_TRUE(Comes(DialogType::DeletedData));
		EXPECT_FALSE(CloudStage::Cloud().isActive());

		// With the journal emptied before the answer is released, any setGameData found below was
		// sent after the deletion.
		LoopbackServer::ClearJournal();
		LoopbackServer::ReleaseAnswers();
		// Called only for its waiting: it returns once no web request is running, so the late
		// answer has been received.
		Asked();
		engine::Engine::Pause(true);
		engine::Engine::Pause(false);
		Journey::Run(5);
		EXPECT_THAT(Backend::Names(), Each(Not(StartsWith("setGameData"))));
		// The life ends here, as if it were killed at the farewell.
	});
	EXPECT_THAT(CloudStage::AllRows(), IsEmpty());
	ExpectNewPlayer(user);
}

// Ends the life at the first line of the log that holds these words.
void KillAt(const std::string &words) {
	// The sink is called while the line is being logged, so the life ends inside the step that
	// wrote it. The tests thus depend on the wording of the log: if a line is reworded, the kill
	// never comes.
	struct Killer final : engine::LogSink {
		void Write(const engine::LogMessage &message) override {
			if (engine::Contains(message.text, words))
				Kill();
		}
		std::string words;
	};
	auto killer = std::make_shared<Killer>();
	killer->words = words;
	engine::Log::Add(killer);
}

TEST(Deletion, KilledAfterItsFirstStepTheCloudCopyIsOff) {
	Live([] {
		CloudStage::Player player;
		Currencies::SetStone(7);
		HwSaveLoad::SaveEssentials();
		player.Connect();
		ASSERT_TRUE(CloudStage::Cloud().isActive());
		KillAt("Deactivated cloud save");
		SayYesTwice();
		// The result doesn't matter here. The wait only keeps the game running until the kill
		// strikes.
		Comes(DialogType::DeletedData);
	});
	// A deletion killed this early isn't taken up again: the seven stones are still there after
	// the next start, while the cloud copy stays switched off.
	CloudStage::Player player;
	player.WaitForSignIn();
	EXPECT_EQ(Currencies::Stone(), 7);
	EXPECT_FALSE(CloudStage::Cloud().isActive());
}

// Takes the id of a life that was killed during its deletion and checks three more lives. The
// first goes only as far as the login button, so all cleaning must be done by then without the
// player's help.
void ExpectFinishedByTheNextStartAlone(const std::string &user) {
	Live([] {
		Journey journey({.language = "", .isStranger = true});
		EXPECT_TRUE(Journey::Wait([] { return IsShown("Login"); }, 2));
	});
	ExpectNothingLeft(user);

	std::string next = Live([&] {
		ExpectNewPlayer(user);
		Tell(UserId());
	});
	// The third life must keep the id of the second. If the deletion were still noted as
	// unfinished, this start would wipe the new player as well.
	Live([&] {
		Journey journey;
		EXPECT_EQ(UserId(), next);
	});
}

TEST(Deletion, KilledHalfwayItIsFinishedByTheNextStart) {
	for (const char *words : {"Deleting all saves", "deleted database file"}) {
		SCOPED_TRACE(words);
		// The account would still hold the copy of the round before.
		engine::Files::Delete(InDataFolder("local"));
		ExpectFinishedByTheNextStartAlone(Live([&] {
			CloudStage::Player player;
			Currencies::SetPremium(777);
			HwSaveLoad::SaveEssentials();
			player.Connect();
			ASSERT_TRUE(CloudStage::Cloud().isActive());
			engine::Files::Write(InDataFolder("Level_Home_BACKUP.txt"), "a camp");
			engine::Files::Write(InDataFolder("CRMImages/Offer_Garden.png"), "an offer's picture");
			Tell(UserId());
			KillAt(words);
			SayYesTwice();
			// The kill should come before the dialog. If the words were never logged, the dialog
			// would appear and this line would fail.
			EXPECT_FALSE(Comes(DialogType::DeletedData));
		}));
	}
}

TEST(Deletion, KilledAtTheFarewellNoUnsentEventReachesTheNewPlayer) {
	ExpectFinishedByTheNextStartAlone(Live([] {
		LoopbackServer::SetMode("analytics", "offline");
		Journey journey({.place = "map", .tips = false});
		Tell(UserId());
		SayYesTwice();
		ASSERT_TRUE(Comes(DialogType::DeletedData));
		EXPECT_TRUE(Zv::HasPendingEvents());
		// No OK and no ten seconds here: the life breaks off with its events still pending, and
		// the next start has to get rid of them.
		Kill();
	}));
}

TEST(Deletion, ACancelOrAFailedRequestDeletesNothing) {
	Journey journey({.place = "map", .tips = false});
	// One cancel at each of the two questions. Neither may reach the service, and afterwards the
	// canvas is put away.
	Choose("DeleteData");
	Tap("DeleteMyDataDialog/Cancel");
	Choose("DeleteData");
	Tap("DeleteMyDataDialog/Yes");
	Tap("DeleteMyDataConfirmationDialog/Cancel");
	EXPECT_THAT(Asked(), IsEmpty());
	EXPECT_FALSE(Dialogs().Object()->IsActive());

	for (std::string mode : {"error", "broken", "unsigned", "null", R"({"status": "ok"})", "silent"}) {
		SCOPED_TRACE(mode);
		LoopbackServer::SetMode(SERVICE, mode == "silent" ? "" : mode);
		if (mode == "silent")
			LoopbackServer::HoldAnswer(SERVICE, "delete");
		SayYesTwice();
		if (mode == "silent") {
			// The request is given up between 19 and 20.5 seconds: the spinner still turns after
			// the first wait, and the error has come after the second.
			Journey::Run(19, 0.25f);
			EXPECT_TRUE(IsShown("LoadingIndicator"));
			Journey::Run(1.5f, 0.25f);
		}
		ASSERT_TRUE(Comes(DialogType::Error));
		EXPECT_EQ(TextOf("ErrorDialog/Title"), "Something went wrong");
		EXPECT_FALSE(IsShown("LoadingIndicator"));
		Tap("ErrorDialog/OK");
	}
	// The delete answer that was held comes only now, after its error was shown. Eleven seconds
	// are longer than the farewell's ten, so a deletion started by it would show as a quit.
	LoopbackServer::ReleaseAnswers();
	Journey::Run(11, 0.25f);
	EXPECT_FALSE(IsQuitting());
	EXPECT_THAT(CloudStage::AllRows(), Not(IsEmpty()));
	EXPECT_THAT(engine::Files::Read(InDataFolder("preferences.json")).value(), HasSubstr(UserId()));
}

TEST(Deletion, OnAFullDiskTheRefusalNamesTheDisk) {
	Journey journey({.place = "map", .tips = false});
	LoopbackServer::SetMode(SERVICE, "error");
	// This folder never has room for a file.
	engine::Files::SetDataFolder("/proc");
	// Two things are wrong at once, the refusing service and the full disk. The dialog must name
	// the one that the player can mend.
	SayYesTwice();
	ASSERT_TRUE(Comes(DialogType::Error));
	EXPECT_EQ(TextOf("ErrorDialog/Body"), "The disk that holds /proc is full. Free some space and try again.");
	TakePicture("privacy-full-disk");
}

TEST(Deletion, AStepThatFailsIsReportedAndTheOthersRun) {
	Journey journey({.place = "map", .tips = false});
	HwServices::GetDB()->SetString("kept", "so far", true);
	struct Saboteur final : engine::LogSink {
		// A folder in the place of the new database keeps it from being made.
		void Write(const engine::LogMessage &message) override {
			// This line is logged after the old file is gone and before the new one is made, so
			// the folder can take its name in between.
			if (engine::Contains(message.text, "deleted database file"))
				engine::Files::MakeFolder(InDataFolder("qd_db.db"));
		}
	};
	engine::Log::Add(std::make_shared<Saboteur>());
	SayYesTwice();
	ASSERT_TRUE(Comes(DialogType::DeletedData));
	EXPECT_THAT(journey.Reports(), Contains(HasSubstr("could not clear the database")));
	Asked();
	// The mark stays because one step failed, while the emptied preferences show that the failure
	// didn't stop the others.
	EXPECT_TRUE(engine::Files::Exists(InDataFolder("deletion-under-way")));
	EXPECT_EQ(engine::Files::Read(InDataFolder("preferences.json")), "{}\n");
}

} // namespace
