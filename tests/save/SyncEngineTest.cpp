// Batches of changes on their way into the game state and the store.

#include "engine/core/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/time/DateTime.h"
#include "save/HwSaveLoad.h"
#include "support/SyncFixture.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

#include <thread>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Lt;
using testing::Pair;

namespace {

// Notes what it is told, and answers when the test wants.
class SlowStore : public HwSyncManager {
public:
	void DoStart() override {}
	// Connects only while canReconnect is set, so a test can keep the store offline after a
	// timeout and let it back in later.
	void DoReconnect() override {
		reconnects++;
		if (canReconnect)
			SetConnected();
	}
	// Writes the command down before answering, so refused and unanswered commands are listed too.
	// A refusal comes before answersAtOnce, which is true by default. With refuses and
	// answersAtOnce both off, nothing is answered until the test calls answer itself.
	void ExecuteSyncCommand(const ISyncCommand &command, CommandCallback callback) override {
		commands.push_back(Describe(command));
		patience.push_back(command.Patience);
		answer = callback;
		if (refuses)
			callback({ReturnCode::ERROR, ""}, {"SAVE_FAILED", "", true});
		else if (answersAtOnce)
			callback({ReturnCode::Success, "ok"}, {});
	}
	void LoadGameState(engine::Callback<bool> callback) override { callback(true); }
	void QueryAllData() override {}

	// Puts each key right before its value and each inner command in brackets, by calling itself.
	// The tests compare these texts whole, so the order of files and commands counts.
	static std::string Describe(const ISyncCommand &command) {
		std::string text = engine::ToText(command.ActionID);
		for (const HwKeyValuePair &file : command.Data)
			text += " " + file.key + file.value;
		for (const ISyncCommand &item : command.Items)
			text += " [" + Describe(item) + "]";
		return text;
	}

	bool answersAtOnce = true;
	bool refuses = false;
	bool canReconnect = true;
	int reconnects = 0;
	CommandCallback answer;
	std::vector<std::string> commands;
	// How long the store may wait for another program, in seconds for each command.
	std::vector<float> patience;
};

HwSyncObject Number(int number) {
	HwSyncObject document;
	document.SetValue(0, number);
	return document;
}

HwSyncAction Batch(SyncType type, const std::vector<SyncAction> &steps) {
	HwSyncAction batch(type);
	for (const SyncAction &step : steps)
		batch.Add(step);
	return batch;
}

class SyncEngine : public SyncFixture {
protected:
	// Returns no value if the callback has not run by the time the store's Flush returns, so
	// comparing with true or false also checks that the answer came at once. The callback writes
	// to a local variable, so this helper is for stores that answer within the call.
	std::optional<bool> Flush(HwSyncManager &store, SyncType type = SyncType::Synchronous) {
		std::optional<bool> answer;
		store.Flush(type, [&](bool result) { answer = result; });
		return answer;
	}
};

TEST_F(SyncEngine, PacksWhatWaits) {
	auto store = StartStore<SlowStore>();
	EXPECT_EQ(Flush(*store), true);
	store->ApplyActionToGameState(Batch(
		SyncType::Asynchronous, {SyncAction_ReplaceFile("a", Number(1)), SyncAction_ReplaceFile("b", Number(1))}));
	// Takes the place of the a that waits from the batch before: one save goes out with a at 2 and
	// b at 1.
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(2)));
	// An offline change reaches the game state but not the store: c is among the file names below
	// and in no command.
	store->ApplyActionToGameState(SyncType::Offline, SyncAction_ReplaceFile("c", Number(3)));
	EXPECT_EQ(Flush(*store), true);
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(3)));
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ClearFile("b"));
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_PatchFile("p", HwSyncObject(R"({"1":{"x":1}})")));
	// Different kinds of action go as a sequence, in their order, while the two patches of p merge
	// into one with both x and y. This last change is synchronous, so it sends all that waits
	// without a Flush.
	store->ApplyActionToGameState(SyncType::Synchronous, SyncAction_PatchFile("p", HwSyncObject(R"({"1":{"y":1}})")));
	EXPECT_THAT(store->commands,
				ElementsAre(R"(save a{"0":2} b{"0":1})",
							R"(sequence [save a{"0":3}] [clear_file b{}] [patch p{"1":{"x":1,"y":1}}])"));
	EXPECT_EQ(store->GetGameState("p").WriteToJson(), R"({"1":{"x":1,"y":1}})");
	EXPECT_THAT(store->GetFilenames(), ElementsAre("a", "b", "c", "p"));

	// What nobody flushes goes with the next frames.
	store->commands.clear();
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(4)));
	engine::Engine::Steps(2);
	EXPECT_THAT(store->commands, ElementsAre(R"(save a{"0":4})"));
}

TEST_F(SyncEngine, ABatchCountsOnce) {
	auto store = StartStore<SlowStore>();
	HwMutableSnapshot state;
	HwSyncAction batch(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	EXPECT_TRUE(batch.Execute(state));
	state.GetFile("a").SetValue(0, 5);
	// The batch has run already, so this run reports false and leaves the 5 alone instead of
	// putting back 1.
	EXPECT_FALSE(batch.Execute(state));
	EXPECT_EQ(state.GetFile("a").GetInt(0), 5);
	// For a file the snapshot lacks, GetFile hands out a document that is not kept, so writing to
	// it creates no file.
	state.GetFile("b").SetValue(0, 5);
	EXPECT_FALSE(state.HasFile("b"));
}

TEST_F(SyncEngine, ProgressIsNotEmptiedByMistake) {
	auto store = StartStore<HwSyncManagerSQLite>();
	HwSyncObject dragons(R"({"0":{"5":{"0":"5"}}})");
	store->ApplyActionToGameState(SyncType::Synchronous, SyncAction_ReplaceFile("_ownedMonsters", dragons));
	// A batch that is not stored leaves the step out.
	EXPECT_TRUE(store->ApplyActionToGameState(Batch(
		SyncType::Offline, {SyncAction_ReplaceFile("_ownedMonsters", {}), SyncAction_ReplaceFile("a", Number(1))})));
	EXPECT_EQ(store->GetGameState("a").GetInt(0), 1);
	EXPECT_TRUE(store->IsConnected());

	// Unlike the offline batch above, a change meant for the store fails and ends the connection.
	// The failure is reported by later frames, so events is still empty right after the flush.
	EXPECT_FALSE(store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("_ownedMonsters", {})));
	EXPECT_EQ(Flush(*store), false);
	EXPECT_THAT(events, IsEmpty());
	engine::Engine::Steps(3);
	EXPECT_THAT(events, ElementsAre("ACTION_FAILED: Failed to consume a sync action: Asynchronous"));
	EXPECT_FALSE(store->IsConnected());
	EXPECT_EQ(Flush(*store, SyncType::Asynchronous), false);
	EXPECT_EQ(store->GetGameState("_ownedMonsters").WriteToJson(), dragons.WriteToJson());
}

TEST_F(SyncEngine, AStoreThatTakesTooLongIsAskedAgain) {
	auto store = StartStore<SlowStore>();
	std::vector<std::string> warnings;
	store->OnConnectionWarningEvent.Add([&](bool show) { warnings.push_back(show ? "slow" : "fine"); });
	store->OnConnectionErrorEvent.Add([&](const std::string &reason) { warnings.push_back(reason); });
	store->answersAtOnce = false;
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	std::optional<bool> answer;
	store->Flush(SyncType::Asynchronous, [&](bool result) { answer = result; });
	// Ten frames of 0.95 seconds make 9.5 seconds, long enough for the warning and too short for
	// the timeout.
	engine::Engine::Steps(10, 0.95f);
	EXPECT_THAT(warnings, ElementsAre("slow"));
	store->answer({HwSyncManager::ReturnCode::Success, "ok"}, {});
	engine::Engine::Step(0.1f);
	EXPECT_THAT(warnings, ElementsAre("slow", "fine"));
	EXPECT_EQ(answer, true);

	warnings.clear();
	// Keeps the store disconnected after the timeout. The warning is taken back first, and only
	// then are the two errors reported.
	store->canReconnect = false;
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(2)));
	engine::Engine::Steps(24, 1);
	EXPECT_FALSE(store->IsConnected());
	EXPECT_THAT(warnings, ElementsAre("slow", "fine", "CNX_TIMEOUT", "CNX_WAITING"));
	store->canReconnect = store->answersAtOnce = true;
	// The save of 2 was sent but never answered, so it goes on waiting and is sent again once
	// connected. That is why it stands twice in the list.
	store->Reconnect();
	engine::Engine::Steps(2);
	EXPECT_TRUE(store->IsConnected());
	EXPECT_THAT(store->commands, ElementsAre(R"(save a{"0":1})", R"(save a{"0":2})", R"(save a{"0":2})"));
}

TEST_F(SyncEngine, OnlyTheFirstPurchaseWaitsForAnotherProgram) {
	auto store = StartStore<SlowStore>();
	// The clock follows the frames.
	engine::Clock::SetUtcTicks(engine::Clock::UtcTicks());
	store->refuses = true;
	for (int purchase = 1; purchase <= 2; purchase++) {
		store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(purchase)));
		EXPECT_FALSE(store->TryFlush());
	}
	// Each purchase has made one attempt, and these five seconds add exactly one more, which makes
	// three entries. The first may wait 10 seconds for the file; the others must give up within
	// 0.2, or each purchase would hold up the game.
	engine::Engine::Steps(5, 1);
	EXPECT_THAT(store->patience, ElementsAre(10, Lt(0.2f), Lt(0.2f)));
	// The clock may be set back meanwhile.
	engine::Clock::SetUtcTicks(engine::Clock::UtcTicks() - 3600 * engine::TimeSpan::TICKS_PER_SECOND);
	// With the clock an hour back, a retry time kept as a plain moment would lie an hour ahead.
	// The fourth attempt must come in this frame all the same.
	engine::Engine::Steps(1, 1);
	EXPECT_EQ(store->patience.size(), 4u);
	// A save that would end the game waits all the same.
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(3)));
	EXPECT_EQ(Flush(*store), false);
	EXPECT_EQ(store->patience.back(), 10);
}

TEST_F(SyncEngine, NoClaimWaitsForAGameThatIsGone) {
	namespace Preferences = engine::Preferences;
	auto store = StartStore<SlowStore>();
	store->refuses = true;
	Preferences::HoldBack(true);
	// Set while preferences are held back, so it waits for the game save that is refused below.
	// Clearing the data takes that save away and must release the setting: no Save follows
	// ClearAllData, yet the setting has to outlast Reload.
	Preferences::SetInt("claimed", 1);
	Preferences::HoldBack(false);
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	EXPECT_FALSE(store->TryFlush());
	Preferences::Save();
	store->ClearAllData();
	Preferences::Reload();
	EXPECT_TRUE(Preferences::Has("claimed"));
}

TEST_F(SyncEngine, AnEngineThatIsSwitchedOffStopsInSilence) {
	auto store = StartStore<SlowStore>();
	store->ThrowInternalError("TEST", "on purpose");
	HwSyncManager::SetEnabled(false);
	// Three frames are enough to report an error in the other tests. Here the engine is switched
	// off before the first of them, so the error is dropped.
	engine::Engine::Steps(3);
	EXPECT_THAT(events, IsEmpty());
}

// The database

struct Database : HwSyncManagerSQLite {
	// Runs on the store's own connection, because SQLite keeps synchronous and max_page_count for
	// each connection; set through another one they would not affect the store.
	void Pragma(const std::string &setting) { _database->Query("PRAGMA " + setting); }
};

class SyncDatabase : public SyncEngine {
protected:
	std::shared_ptr<Database> store = StartStore<Database>();

	// Past the engine's own connection.
	std::map<std::string, std::string> Rows() {
		// Opens the same database a second time, so only committed rows are seen. The map sorts by
		// file name, capitals first, which is why Level_Home comes before a in a later test.
		SqliteTable table("storage", "file", SqliteFieldType::String);
		table.AddField("data", SqliteFieldType::String, false);
		std::map<std::string, std::string> rows;
		SqliteQueryResult result = SqliteDatabase(SqliteSchema("qd_db", table)).Query("SELECT * FROM storage").value();
		for (const SqliteQueryResultRow &row : result.rows)
			rows[std::get<std::string>(row.fields[0].value)] = std::get<std::string>(row.fields[1].value);
		return rows;
	}
	// Hands the command straight to the store, past the queue and its packing. An empty text means
	// no error, and "none" means that no answer came.
	std::string Run(const ISyncCommand &command) {
		std::string answer = "none";
		store->ExecuteSyncCommand(command, [&](const HwSyncManager::ResponseStatus &,
											   const HwSyncManager::ErrorStatus &error) { answer = error.code; });
		return answer;
	}
	static ISyncCommand Save(const std::string &file, const std::string &data) {
		return {SyncCommandType::save, {{file, data}}, {}};
	}
};

TEST_F(SyncDatabase, RunsCommands) {
	EXPECT_EQ(Run({SyncCommandType::save, {{"a", "{}"}, {"b", R"({"0":1})"}}, {}}), "");
	EXPECT_EQ(Run(Save("_ownedMonsters", "{}")), "");
	EXPECT_EQ(Run(Save("_ownedMonsters", "")), "SAVE_DENIED");
	EXPECT_EQ(Run({SyncCommandType::save, {}, {}}), "SAVE_INVALID");
	EXPECT_EQ(Run({SyncCommandType::clear_file, {{"a", "{}"}, {"none", ""}}, {}}), "");
	// The refusal of Level_Home covers the whole command: b stands before it and is still in the
	// rows below.
	EXPECT_EQ(Run({SyncCommandType::clear_file, {{"b", "{}"}, {"Level_Home", "{}"}}, {}}), "CLEARFILE_DENIED");
	EXPECT_EQ(Run({SyncCommandType::clear_file, {}, {}}), "CLEARFILE_INVALID");
	EXPECT_EQ(Run({SyncCommandType::patch, {{"a", "{}"}}, {}}), "PATCH_UNSUPPORTED");
	EXPECT_EQ(Run({SyncCommandType::unsafe_patch, {{"a", "{}"}}, {}}), "UNSAFE_PATCH_UNSUPPORTED");
	EXPECT_EQ(Run({}), "UNHANDLED_ACTION");
	EXPECT_EQ(Run({SyncCommandType::sequence, {}, {}}), "SEQUENCE_INVALID");
	// The second item has no action that can be run. The whole sequence fails with it, so neither
	// c from before it nor d from after it is in the rows.
	EXPECT_EQ(Run({SyncCommandType::sequence, {}, {Save("c", "{}"), {}, Save("d", "{}")}}), "SEQUENCE_FAILED");
	EXPECT_THAT(Rows(), ElementsAre(Pair("_ownedMonsters", "{}"), Pair("b", R"({"0":1})")));

	store->Pragma("synchronous=OFF");
	ISyncCommand many{SyncCommandType::sequence, {}, {}};
	many.Items.assign(1001, Save("x", "{}"));
	many.Items.push_back(Save("last", "{}"));
	EXPECT_EQ(Run(many), "");
	EXPECT_TRUE(Rows().contains("last"));
}

TEST_F(SyncDatabase, TheGameStateComesBack) {
	store->ApplyActionToGameState(
		Batch(SyncType::Synchronous, {SyncAction_ReplaceFile("a'b", Number(1)), SyncAction_ReplaceFile("b", Number(2)),
									  SyncAction_ReplaceFile("broken", Number(3))}));
	Run(Save("broken", "{\"0\":"));
	store = StartStore<Database>();
	// Asks the database, not the memory: nothing is loaded yet. A file that doesn't exist then
	// loads with success but adds no name.
	EXPECT_FALSE(store->IsEmpty());
	EXPECT_TRUE(store->LoadFileImmediate("none"));
	EXPECT_THAT(store->GetFilenames(), IsEmpty());
	EXPECT_TRUE(store->LoadFileImmediate("a'b"));
	EXPECT_THAT(store->GetFilenames(), ElementsAre("a'b"));

	bool answer = false;
	store->LoadGameState([&](bool result) { answer = result; });
	EXPECT_TRUE(answer);
	EXPECT_EQ(store->GetGameState("b").GetInt(0), 2);
	// What can't be read is kept aside, for it may be saved over.
	EXPECT_TRUE(store->GetGameState("broken").IsEmpty());
	EXPECT_EQ(engine::Files::Read(folder + "/broken_BACKUP.txt"), "{\"0\":");

	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("late", Number(1)));
	store->ClearAllData();
	// Clearing also drops the change to late that was waiting. Had it survived, this Flush would
	// write it and the store would not be empty.
	EXPECT_EQ(Flush(*store), true);
	EXPECT_TRUE(store->IsEmpty());
	EXPECT_THAT(store->GetFilenames(), IsEmpty());
}

TEST_F(SyncEngine, WithoutADatabaseEveryCallStillAnswers) {
	engine::Files::Write(folder + "/qd_db.db", std::string(5000, 'x'));
	// The start fails, but the store is already in Instance, which is where the test gets it from.
	EXPECT_THROW(StartStore<HwSyncManagerSQLite>(), SqliteError);
	auto &store = dynamic_cast<HwSyncManagerSQLite &>(*HwSyncManager::Instance);
	store.ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	EXPECT_EQ(Flush(store), false);
	EXPECT_THROW(store.IsEmpty(), SqliteError);
	// The file is what is left of the player's progress.
	EXPECT_EQ(engine::Files::Size(folder + "/qd_db.db"), 5000u);
}

TEST_F(SyncDatabase, AFullDiskIsNoSuccess) {
	store->ApplyActionToGameState(
		Batch(SyncType::Synchronous, {SyncAction_ReplaceFile("a", Number(1)), SyncAction_ReplaceFile("b", Number(1))}));
	// Plays the full disk: SQLite won't let the file grow past four pages, about 16 KB at its
	// usual page size, and b needs 100,000 characters.
	store->Pragma("max_page_count=4");
	HwSyncObject large = Number(2);
	large.SetValue(1, std::string(100'000, 'x'));
	store->ApplyActionToGameState(
		Batch(SyncType::Asynchronous, {SyncAction_ReplaceFile("a", Number(2)), SyncAction_ReplaceFile("b", large)}));
	EXPECT_EQ(Flush(*store), false);
	// The small a shares a save with the large b, so both keep their old rows.
	EXPECT_THAT(Rows(), ElementsAre(Pair("a", R"({"0":1})"), Pair("b", R"({"0":1})")));
	engine::Engine::Steps(3);
	EXPECT_THAT(events, ElementsAre("SAVE_FAILED: failed to save files!"));

	// All of it is still in memory, and once there is room its newest state is written.
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(3)));
	EXPECT_EQ(Flush(*store), false);
	// Tries the kept changes again. It fails under the same limit and succeeds once that is
	// raised, with a at 3, not 2, and the large b from the first attempt.
	EXPECT_FALSE(store->FlushRefused());
	store->Pragma("max_page_count=1000");
	EXPECT_TRUE(store->FlushRefused());
	EXPECT_THAT(Rows(), ElementsAre(Pair("a", R"({"0":3})"), Pair("b", large.WriteToJson())));
}

TEST_F(SyncDatabase, WhatTheGuardRefusesIsNeverTriedAgain) {
	store->ApplyActionToGameState(SyncType::Synchronous, SyncAction_ReplaceFile("Level_Home", Number(1)));
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ClearFile("Level_Home"));
	EXPECT_EQ(Flush(*store), false);
	// A refusal by the guard drops the change, unlike a full disk. If the clearing were kept, it
	// would be packed with this save and make it fail as well.
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	EXPECT_EQ(Flush(*store), true);
	EXPECT_THAT(Rows(), ElementsAre(Pair("Level_Home", R"({"0":1})"), Pair("a", R"({"0":1})")));
}

TEST_F(SyncDatabase, ASaveWaitsWhileAnotherProgramHoldsTheFile) {
	SqliteDatabase other{SqliteSchema("qd_db")};
	other.Query("BEGIN EXCLUSIVE");
	// Declared after other, so it is joined before that connection is closed.
	std::jthread user([&] {
		// A second try would have given up by then.
		std::this_thread::sleep_for(std::chrono::milliseconds(1500));
		other.Query("COMMIT");
	});
	store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ReplaceFile("a", Number(1)));
	EXPECT_EQ(Flush(*store), true);
}

} // namespace
