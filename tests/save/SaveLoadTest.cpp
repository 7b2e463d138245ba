// The one door for saves, with the database and with a file for each record.

#include "app/player/SaveLoad.h"
#include "SaveFixture.h"
#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "engine/time/DateTime.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/store/PersistencyService.h"
#include "framework/store/PlayerPrefsAdapter.h"
#include "save/OneWrite.h"
#include "support/FullDisk.h"
#include "support/LogListener.h"
#include "sync/HwSyncManagerSQLite.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// The parameter picks the store: true starts the SQLite sync manager, false leaves the fixture's
// own set-up as it is.
class SaveLoadTest : public SyncFixture, public testing::WithParamInterface<bool> {
protected:
	SaveLoadTest() {
		if (GetParam())
			StartStore<HwSyncManagerSQLite>();
	}
	// As the next start finds it.
	void Restart() {
		// The database gets a new manager, which then loads its stored state. With files this does
		// nothing, and later reads go through the same manager as before.
		if (GetParam())
			StartStore<HwSyncManagerSQLite>()->LoadGameState(nullptr);
	}
	// A missing or unreadable record gives -1. No record that loads can have that number, since
	// SmallFile refuses everything below 0.
	static int Number(const char *file) {
		auto note = HwSaveLoad::Load<SmallFile>(file);
		return note ? note->number : -1;
	}
};
INSTANTIATE_TEST_SUITE_P(, SaveLoadTest, testing::Bool(),
						 [](const auto &info) { return info.param ? "Database" : "Files"; });

TEST_P(SaveLoadTest, FilesComeBack) {
	// A null record in the list is no failure: the call still answers true, and "none" has no data
	// afterwards.
	EXPECT_TRUE(HwSaveLoad::Save(
		{{"a", std::make_shared<SmallFile>(1)}, {"none", nullptr}, {"b", std::make_shared<SmallFile>(2, "龙")}}, true));
	// "a" was just stored as 1 in a batch; this single save replaces it, so 3 comes back.
	EXPECT_TRUE(HwSaveLoad::Save(std::make_shared<SmallFile>(3), "a", false));
	EXPECT_TRUE(HwSaveLoad::Save(std::make_shared<SmallFile>(4), "gone", false));
	HwSaveLoad::ClearGameData("gone");
	Restart();
	EXPECT_EQ(Number("a"), 3);
	EXPECT_EQ(HwSaveLoad::Load<SmallFile>("b")->text, "龙");
	EXPECT_TRUE(HwSaveLoad::HasGameData("b"));
	// Asking for a record that was never saved, or was deleted, is an ordinary answer and logs no
	// error.
	Errors errors;
	for (const char *file : {"none", "gone"}) {
		EXPECT_FALSE(HwSaveLoad::HasGameData(file));
		EXPECT_EQ(Number(file), -1);
	}
	EXPECT_THAT(errors.Take(), IsEmpty());
}

TEST_P(SaveLoadTest, ARecordThatFailsLeavesTheOthersAlone) {
	// Both records start at 1, so the numbers tell what happened later: "a" still at 1 means the
	// refused save kept the old record, "b" at 2 means its neighbour was stored although the call
	// as a whole answered false.
	HwSaveLoad::Save({{"a", std::make_shared<SmallFile>(1)}, {"b", std::make_shared<SmallFile>(1)}}, true);
	EXPECT_FALSE(
		HwSaveLoad::Save({{"a", std::make_shared<SmallFile>(-1)}, {"b", std::make_shared<SmallFile>(2)}}, true));
	EXPECT_FALSE(HwSaveLoad::Save(std::make_shared<SmallFile>(-1), "a", true));
	EXPECT_EQ(Number("a"), 1);
	EXPECT_EQ(Number("b"), 2);
	// A refusal could also show up later, so the engine runs a few steps before the events are
	// looked at.
	engine::Engine::Steps(3);
	EXPECT_THAT(events, IsEmpty());
}

TEST_P(SaveLoadTest, GatheredSavesAreStoredTogetherOrNotAtAll) {
	HwSaveLoad::Save(std::make_shared<SmallFile>(1), "Old", false);
	auto saves = [] {
		HwSaveLoad::Save(std::make_shared<SmallFile>(2), "Price", false);
		// This inner write joins the outer one. It reads the price of 2 that is gathered but not
		// yet stored, so the goods become 3.
		HwSaveLoad::InOneWrite(
			[] { HwSaveLoad::Save(std::make_shared<SmallFile>(Number("Price") + 1), "Goods", false); });
		HwSaveLoad::ClearGameData("Old");
		// A deletion counts at once for reads inside the same write, before anything is stored.
		EXPECT_FALSE(HwSaveLoad::HasGameData("Old"));
	};
	auto stored = [&] {
		Restart();
		return std::vector{Number("Old"), Number("Price"), Number("Goods")};
	};
	// Undoing is asked of the database alone. The exception comes after all the saves, the inner
	// write included, and still takes them back: "Old" is 1 again and the other two are missing.
	// It also reaches the caller instead of turning into false.
	if (GetParam()) {
		auto halfway = [&] {
			saves();
			throw engine::Exception("halfway");
		};
		EXPECT_THROW(HwSaveLoad::InOneWrite(halfway), engine::Exception);
		EXPECT_THAT(stored(), ElementsAre(1, -1, -1));
	}
	EXPECT_TRUE(HwSaveLoad::InOneWrite(saves));
	EXPECT_THAT(stored(), ElementsAre(-1, 2, 3));
}

TEST_P(SaveLoadTest, WhatCantBeReadIsKeptAside) {
	// Writes -5 without the check that SmallFile makes, so the store accepts a record that can't
	// be loaded as a SmallFile.
	struct Open : SmallFile {
		HwSyncObject Export() const override { return HwSyncObject(R"({"0":-5})"); }
		void Write(HwBinaryWriter &writer) const override { writer.Int32(-5); }
	};
	HwSaveLoad::Save(std::make_shared<Open>(), "a", true);
	EXPECT_EQ(Number("a"), -1);
	// In the file -5 is four bytes with the lowest first: 2^32 - 5 is 0xFFFFFFFB, so FB comes
	// before three FF. No text follows, as Write here stops after the number.
	std::string copy = GetParam() ? R"({"0":-5})" : std::string("\xfb\xff\xff\xff");
	// With the database too, the copy is a text file in the folder; it holds the document's JSON.
	EXPECT_EQ(engine::Files::Read(folder + "/a_BACKUP.txt"), copy);
	// Nothing loads it, and the first copy stays.
	EXPECT_EQ(Number("a_BACKUP"), -1);
	// A good record in between makes the next failure a new one, which finds a backup already
	// there.
	HwSaveLoad::Save(std::make_shared<SmallFile>(1), "a", true);
	HwSaveLoad::Save(std::make_shared<Open>(), "a", true);
	EXPECT_EQ(Number("a"), -1);
	EXPECT_EQ(engine::Files::Read(folder + "/a_BACKUP.txt"), copy);
}

TEST_P(SaveLoadTest, NothingIsSavedWhileAllIsDeleted) {
	// The switch is static and outlives the test, so it has to be set back, or saves in later
	// tests would be refused as well.
	SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION = true;
	EXPECT_FALSE(HwSaveLoad::Save(std::make_shared<SmallFile>(1), "a", true));
	SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION = false;
	EXPECT_FALSE(HwSaveLoad::HasGameData("a"));
}

// Notes the patience of the latest command and then runs it as usual, so that a test can see how
// long a save was willing to wait.
class PatientStore : public HwSyncManagerSQLite {
public:
	void ExecuteSyncCommand(const ISyncCommand &command, CommandCallback callback) override {
		patience = command.Patience;
		HwSyncManagerSQLite::ExecuteSyncCommand(command, callback);
	}
	float patience = 0;
};

using Database = SyncFixture;

TEST_F(Database, KeepsWhoCanTryAgainWaitingForASecondOnly) {
	auto store = StartStore<PatientStore>();
	// A failed write that goes with the next one may wait 10 seconds; a caller who learns of the
	// failure soon gets 1.
	for (auto [failure, seconds] : {std::pair(HwSaveLoad::FailedWrite::GoesWithTheNext, 10.f),
									std::pair(HwSaveLoad::FailedWrite::IsKnownSoon, 1.f)}) {
		EXPECT_TRUE(
			HwSaveLoad::InOneWrite([] { HwSaveLoad::Save(std::make_shared<SmallFile>(1), "a", false); }, failure));
		EXPECT_EQ(store->patience, seconds);
	}
}

using FileStore = SyncFixture;

TEST_F(FileStore, SavesOverNothingThatItCouldNotLoad) {
	// This file opens for everybody, and nobody can read it: permissions would not stop an administrator.
	const char *unreadable = "/proc/self/mem";
	// Three ways to fail: "a" has an unreadable save file, "b" has nothing but an unreadable temp
	// file, and "c" has a save file with broken content beside a sound temp file.
	std::filesystem::create_symlink(unreadable, folder + "/a.txt");
	std::filesystem::create_symlink(unreadable, folder + "/b_TEMP.txt");
	std::string sound = HwSaveLoad::Serialize(SmallFile(7)).value();
	engine::Files::Write(folder + "/c.txt", "?");
	engine::Files::Write(folder + "/c_TEMP.txt", sound);

	for (const char *file : {"a", "b", "c"}) {
		// For "c" the sound record with 7 is not loaded in place of the broken one; both files are
		// kept aside below.
		EXPECT_FALSE(HwSaveLoad::Load<SmallFile>(file)) << file;
		EXPECT_TRUE(HwSaveLoad::Save(std::make_shared<SmallFile>(1), file, true)) << file;
		EXPECT_EQ(HwSaveLoad::Load<SmallFile>(file)->number, 1) << file;
	}
	// The links themselves have moved to the backup names. A copy would have had to read what
	// can't be read.
	EXPECT_TRUE(std::filesystem::is_symlink(folder + "/a_BACKUP.txt"));
	EXPECT_TRUE(std::filesystem::is_symlink(folder + "/b_TEMP_BACKUP.txt"));
	EXPECT_EQ(engine::Files::Read(folder + "/c_BACKUP.txt"), "?");
	EXPECT_EQ(engine::Files::Read(folder + "/c_TEMP_BACKUP.txt"), sound);
}

TEST_F(FileStore, WhatTheDiskRefusesIsLoadedAllTheSameAndStoredOnceThereIsRoom) {
	const char *rewards = HwSaveLoad::BRING_HOME;
	// The padding makes a record too big for the full disk; a size of 0 makes one that still fits.
	auto save = [](int number, const char *file, size_t size = 100) {
		return HwSaveLoad::Save(std::make_shared<SmallFile>(number, std::string(size, ' ')), file, true);
	};
	auto numbers = [=] {
		std::vector<int> numbers;
		for (const char *file : {"Camp", "Level", rewards})
			numbers.push_back(HwSaveLoad::HasGameData(file) ? HwSaveLoad::Load<SmallFile>(file)->number : -1);
		return numbers;
	};
	// A new manager knows just what is on the disk, as after a new start of the game.
	auto restart = [] { HwSaveLoad::localManager = std::make_shared<HwLocalSaveManager>(""); };
	// The killed round has to come first: it expects no "Level" on the disk, and the other round
	// leaves one there.
	for (bool isKilled : {true, false}) {
		save(1, "Camp");
		save(1, rewards);
		OnAFullDisk([&] {
			save(2, "Camp");
			save(2, "Level");
			HwSaveLoad::ClearGameData(rewards);
			// There is room for so little, but the first rewards lie in the camp that waits.
			save(2, rewards, 0);
		});
		// Loads answer with the newest saves even though the disk has refused them.
		EXPECT_THAT(numbers(), ElementsAre(2, 2, 2));
		// Any later save that succeeds takes the waiting ones along. Without it the restart finds
		// the old state as a whole: camp 1, no level and rewards 1, so neither the clearing nor
		// the small save of the rewards got ahead of the camp.
		if (!isKilled)
			save(3, "Other");
		restart();
		EXPECT_THAT(numbers(), isKilled ? ElementsAre(1, -1, 1) : ElementsAre(2, 2, 2));
	}
}

TEST(CloudValue, OthersReadItAndWeReadTheirs) {
	std::string json = R"({"0":3})";
	std::optional<std::string> theirs = engine::FromBase64("H4sIAAAAAAACA6tWMlCyMq4FAFYoXmEHAAAA");
	EXPECT_EQ(HwSaveLoad::Decompress(theirs.value()), json);
	EXPECT_TRUE(HwSaveLoad::IsGZipped(*theirs));
	// One byte is too short for the two that mark gzip, and must not be read past its end.
	EXPECT_FALSE(HwSaveLoad::IsGZipped("\x1f"));
	// A stream that is cut off gives nothing rather than the part that could be unpacked.
	EXPECT_EQ(HwSaveLoad::Decompress(theirs->substr(0, 20)), std::nullopt);

	std::string value = HwSaveLoad::Compress(json).value();
	// Compress gives base64 text, hence the base64 -d, while Decompress above took bytes that were
	// already decoded. Base64 has no single quote, so the value can stand between quotes in the
	// shell command.
	FILE *gunzip = popen(("printf %s '" + value + "' | base64 -d | gunzip").c_str(), "r");
	ASSERT_TRUE(gunzip);
	char text[100];
	size_t length = fread(text, 1, sizeof text, gunzip);
	pclose(gunzip);
	EXPECT_EQ(std::string(text, length), json);
}

// One file for each record

class LocalSaves : public SyncFixture {
protected:
	std::vector<std::string> Files() { return engine::Files::List(folder + "/saves"); }
	void Put(const std::string &name, const std::string &content) {
		engine::Files::Write(folder + "/saves/" + name, content);
	}

	HwLocalSaveManager saves{"saves"};
};

TEST_F(LocalSaves, OneFileStaysForEachId) {
	// Before the first save there is no folder, and that is an error rather than an empty list.
	EXPECT_THROW(saves.LoadAllBinaryData(), engine::FileError);
	EXPECT_TRUE(saves.SaveBinaryData("one", "a"));
	EXPECT_THAT(Files(), ElementsAre("a.txt"));
	// Beside a save file the temp file is ignored, and it is gone after the next save.
	Put("a_TEMP.txt", "older");
	EXPECT_EQ(saves.LoadBinaryData("a"), "one");
	EXPECT_TRUE(saves.SaveBinaryData("two", "a"));
	EXPECT_THAT(Files(), ElementsAre("a.txt"));
	EXPECT_EQ(saves.LoadBinaryData("a"), "two");

	// A temp file alone counts as the record, and loading it gives it the proper name.
	Put("b_TEMP.txt", "alone");
	EXPECT_TRUE(saves.HasBinaryFile("b"));
	EXPECT_EQ(saves.LoadBinaryData("b"), "alone");
	EXPECT_THAT(Files(), ElementsAre("a.txt", "b.txt"));
	saves.DeleteBinaryFile("b");
	EXPECT_EQ(saves.LoadBinaryData("b"), std::nullopt);
}

TEST_F(LocalSaves, AllOfThemAreFound) {
	// Each file contains its own name, so the result shows which file was read for an id.
	for (const char *name : {"a.txt", "a_TEMP.txt", "b_TEMP.txt", "c_BACKUP.txt", "d.png", "E.TXT"})
		Put(name, name);
	Errors errors;
	// The ending may be in capitals, backups and other kinds of files are left out, and "b" comes
	// from its temp file, which is logged. "E" is first because capitals sort before small
	// letters.
	EXPECT_THAT(saves.LoadAllBinaryData(), ElementsAre(testing::Pair("E", "E.TXT"), testing::Pair("a", "a.txt"),
													   testing::Pair("b", "b_TEMP.txt")));
	EXPECT_THAT(errors.Take(), ElementsAre(testing::HasSubstr("Found temp file without save file: b_TEMP")));
	EXPECT_EQ(saves.GetBinaryFileCount(), 5);
	saves.BackupAllSaveFiles(folder);
	EXPECT_TRUE(engine::Files::Exists(folder + "/a.txt"));
	saves.DeleteAllBinaryFiles();
	EXPECT_THAT(Files(), ElementsAre("d.png"));
	// Without a name the manager works in the common folder itself, which it refuses to delete.
	// The named folder goes even with d.png still in it.
	EXPECT_FALSE(HwLocalSaveManager("").DeleteFolder(true));
	EXPECT_TRUE(saves.DeleteFolder(true));
}

TEST_F(LocalSaves, AnIdNamesNoOtherPlace) {
	// The length of 3 is needed for the third id: without it the string would end at the zero byte
	// and be a plain "a".
	for (const std::string &id : {std::string("../a"), std::string("a\\b"), std::string("a\0b", 3), std::string()}) {
		EXPECT_FALSE(saves.SaveBinaryData("x", id));
		EXPECT_EQ(saves.LoadBinaryData(id), std::nullopt);
		saves.DeleteBinaryFile(id);
	}
	// This is where "../a" would have landed, seen from the saves folder.
	EXPECT_FALSE(engine::Files::Exists(folder + "/a.txt"));
}

TEST_F(LocalSaves, FileOperationsAnswerInsteadOfThrowing) {
	std::string a = folder + "/a", b = folder + "/b";
	EXPECT_TRUE(HwFileHandler::Write(a, "x"));
	EXPECT_TRUE(HwFileHandler::Write(b, "y"));
	// Move refuses a target that exists and leaves it as it was; Copy replaces it.
	EXPECT_FALSE(HwFileHandler::Move(a, b));
	EXPECT_EQ(HwFileHandler::Read(b), "y");
	EXPECT_TRUE(HwFileHandler::Copy(a, b));
	EXPECT_EQ(HwFileHandler::Read(b), "x");
	EXPECT_TRUE(HwFileHandler::Delete(b));
	// Deleting what is already gone counts as success, unlike deleting a missing folder below.
	EXPECT_TRUE(HwFileHandler::Delete(b));
	EXPECT_EQ(HwFileHandler::Read(b), std::nullopt);
	// "a" is a file, so nothing can be created below it.
	EXPECT_FALSE(HwFileHandler::Write(a + "/below", "x"));
	EXPECT_FALSE(HwFileHandler::DeleteFolder(b, true));
	EXPECT_FALSE(HwFileHandler::DeleteFolder(folder, false));
	// Listing is the exception: it throws, so a missing folder can't pass for an empty one.
	EXPECT_THROW(HwFileHandler::GetAllFiles(b), engine::FileError);
}

// What the store of small values says about saves

class StoredSettings : public SyncFixture {
protected:
	StoredSettings() {
		store = std::make_shared<PersistencyService>(
			std::vector<std::shared_ptr<IDataStoreAdapter>>{std::make_shared<PlayerPrefsAdapter>()});
		// A service that is already registered stays in use, and the store made above is then not
		// the one asked.
		if (!ServiceLocator::Instance().HasService<IPersistencyService>())
			ServiceLocator::Instance().LoadServices(ServiceBatch().Add<IPersistencyService>(store));
	}
	// Clears the stored values, so that a folder name or a switched-off guard doesn't reach the
	// next test.
	~StoredSettings() override { HwServices::GetDB()->DeleteAll(); }

	std::shared_ptr<PersistencyService> store;
};

TEST_F(StoredSettings, NameTheFolderOfTheSaves) {
	EXPECT_EQ(HwSaveDirectory::current(), "");
	EXPECT_EQ(HwSaveDirectory::GetFullPath(""), folder);
	// The new name carries the clock's time as a file time, so a clock set from such a number
	// gives the same number back.
	engine::Clock::SetUtcTicks(engine::DateTime::FromFileTime(132000000000000000).Ticks());
	EXPECT_EQ(HwSaveDirectory::GetNewName(), "save_132000000000000000");
	// A full path from another place is accepted. Once it becomes the previous folder, it has lost
	// the old place and the last slash and lies under the present folder; the fix below then cuts
	// it down to the bare name.
	HwSaveDirectory::Change("/old/place/save_1/");
	HwSaveDirectory::Change("save_2");
	EXPECT_EQ(HwSaveDirectory::current(), "save_2");
	EXPECT_EQ(HwSaveDirectory::previous(), folder + "/save_1");
	HwSaveDirectory::FixPersistedSaveDirectoryFullPaths();
	EXPECT_EQ(HwSaveDirectory::previous(), "save_1");
	HwSaveDirectory::Clear();
	EXPECT_EQ(HwSaveDirectory::current() + HwSaveDirectory::previous(), "");
}

TEST_F(StoredSettings, CanSwitchTheGuardOfProgressOff) {
	auto sync = StartStore<HwSyncManagerSQLite>();
	sync->ApplyActionToGameState(SyncType::Synchronous,
								 SyncAction_ReplaceFile("_ownedMonsters", HwSyncObject(R"({"0":{"5":{}}})")));
	// With detection off, replacing the one owned monster by an empty document is accepted, and
	// the connection stays up.
	HwServices::GetDB()->SetBool("ploss_detection_enabled", false);
	EXPECT_TRUE(sync->ApplyActionToGameState(SyncType::Synchronous, SyncAction_ReplaceFile("_ownedMonsters", {})));
	EXPECT_TRUE(sync->GetGameState("_ownedMonsters").IsEmpty());
	EXPECT_TRUE(sync->IsConnected());
}

} // namespace
