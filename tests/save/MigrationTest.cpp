// Old saves, one file for each record, are taken over into the database.

#include "Killed.h"
#include "engine/bytes/Base64.h"
#include "engine/core/Clock.h"
#include "save/records/SaveData_Cloud.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_Level.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;
using testing::UnorderedElementsAre;

namespace {

// Opens the store's own connection to settings, so that a test can make the database refuse.
struct Database : HwSyncManagerSQLite {
	void Pragma(const std::string &setting) { _database->Query("PRAGMA " + setting); }
};

// Starts an empty store and lays old saves beside it as text files. Five of them can be read,
// while EggBank is a single byte that cannot.
class Migration : public SyncFixture {
protected:
	Migration() {
		store = StartStore<Database>();
		Put("_Settings", engine::FromHex("020000000100010000"
										 "00803F")
							 .value());
		SaveData_Tutorial tutorial;
		tutorial.m_tipsShownBefore = {"Welcome", "Merge"};
		// Exists only under its temporary name, and must still arrive in the database as Tutorial.
		Put("Tutorial_TEMP", HwSaveLoad::Serialize(tutorial).value());
		SaveData_Level level;
		level.m_currentPoints = 1234;
		level.m_boardData.emplace().m_fogMapData.m_fogGroupIDMap = {{FogGroupID::NONE}};
		level.m_cameraData.emplace();
		level.m_playTimeData.emplace();
		Put("Level_7", HwSaveLoad::Serialize(level).value());
		SaveData_LevelStats stats;
		stats.m_highScore = 77;
		Put("Level_7_stats", HwSaveLoad::Serialize(stats).value());
		SaveData_Cloud cloud;
		cloud.IsActive = true;
		Put("CloudState", HwSaveLoad::Serialize(cloud).value());
		Put("EggBank", "\x05");
	}
	void Put(const std::string &name, const std::string &content) {
		engine::Files::Write(folder + "/" + name + ".txt", content);
	}
	// The database lies in the same folder, so only the text files are counted.
	std::vector<std::string> Texts() {
		std::vector<std::string> names = engine::Files::List(folder);
		std::erase_if(names, [](const std::string &name) { return !name.ends_with(".txt"); });
		return names;
	}
	// The answer stays empty unless the callback runs before the call returns, so comparing it
	// with true or false also demands that it came at once. A later callback would write to a
	// local that is gone.
	std::optional<bool> Migrate() {
		std::optional<bool> answer;
		HwSaveLoad::MigrateAllSaveFilesToSyncManager([&](bool result) { answer = result; });
		return answer;
	}

	std::shared_ptr<Database> store;
};

TEST_F(Migration, TakesOldSavesOverOnce) {
	EXPECT_FALSE(HwSaveLoad::IsMigrated());
	EXPECT_EQ(Migrate(), true);
	EXPECT_TRUE(HwSaveLoad::IsMigrated());
	// What was taken over is deleted. What could not be read is renamed, with its bytes as they
	// were.
	EXPECT_THAT(Texts(), ElementsAre("EggBank_BACKUP.txt"));
	EXPECT_EQ(engine::Files::Read(folder + "/EggBank_BACKUP.txt"), "\x05");

	// A second store has to read everything from the database, so nothing below can come from the
	// memory of the first.
	StartStore<Database>()->LoadGameState(nullptr);
	EXPECT_THAT(HwSyncManager::Instance->GetFilenames(),
				UnorderedElementsAre("CloudState", "Level_7", "Level_7_stats", "Tutorial", "_Settings"));
	EXPECT_THAT(HwSyncManager::Instance->GetGameState("_Settings").WriteToJson(),
				StartsWith(R"({"0":true,"1":false,"2":true,"3":false,"4":1,)"));
	EXPECT_EQ(HwSaveLoad::LoadLevelData("Level_7")->m_currentPoints, 1234);
	EXPECT_THAT(HwSaveLoad::LoadTutorial()->m_tipsShownBefore, ElementsAre("Welcome", "Merge"));
	EXPECT_EQ(HwSaveLoad::LoadLevelStats("Level_7")->m_highScore, 77);
	EXPECT_TRUE(HwSaveLoad::LoadCloudData()->IsActive);
	// Asking again when all is done is no failure.
	EXPECT_EQ(Migrate(), true);
}

TEST_F(Migration, LeavesTheOldSavesWhereTheDatabaseRefuses) {
	std::vector<std::string> before = Texts();
	// Both settings belong to this connection alone: the first limits how far the database may
	// grow, the second makes SQLite refuse every change.
	store->Pragma("max_page_count=2");
	store->Pragma("query_only=ON");
	EXPECT_EQ(Migrate(), false);
	HwSyncManager::SetEnabled(false);
	// As long as the store waits before it tries again what was refused.
	engine::Clock::SetUtcTicks(engine::Clock::UtcTicks());
	engine::Engine::Steps(5, 1);
	EXPECT_THAT(events, IsEmpty());
	EXPECT_EQ(Texts(), before);
	EXPECT_FALSE(HwSaveLoad::HasDbFile());
	// With the store switched off, the score comes from the old text file.
	EXPECT_EQ(HwSaveLoad::LoadLevelStats("Level_7")->m_highScore, 77);

	// A new connection has neither setting, so the same files can now be taken over.
	StartStore<Database>();
	EXPECT_FALSE(HwSaveLoad::IsMigrated());
	EXPECT_EQ(Migrate(), true);
	EXPECT_EQ(HwSaveLoad::LoadLevelStats("Level_7")->m_highScore, 77);
}

// No files at all and nothing but unreadable ones both answer true, yet neither counts as
// migrated. The home stats vanish without a backup, unlike EggBank.
TEST_F(Migration, WithoutAnythingReadableThePlayerIsNew) {
	HwSaveLoad::localManager->DeleteAllBinaryFiles();
	EXPECT_EQ(Migrate(), true);
	Put("Level_Home_homeStats", "old");
	Put("EggBank", "\x05");
	EXPECT_EQ(Migrate(), true);
	EXPECT_THAT(Texts(), ElementsAre("EggBank_BACKUP.txt"));
	EXPECT_FALSE(HwSaveLoad::IsMigrated());
}

// Three files claim the name EggBank here, and a backup is already there. Setting the damaged one
// aside must not overwrite it, so the contents are compared and the names are left free.
TEST_F(Migration, KeepsASoundTemporaryFileBesideADamagedOne) {
	Put("EggBank_TEMP", std::string(4, '\0'));
	Put("EggBank_BACKUP", "older");
	EXPECT_EQ(Migrate(), true);
	std::vector<std::string> kept;
	for (const std::string &name : Texts())
		kept.push_back(engine::Files::Read(folder + "/" + name).value());
	EXPECT_THAT(kept, UnorderedElementsAre("older", "\x05", std::string(4, '\0')));
}

// The cloud copy writes its state before anybody looks at the saves.
TEST_F(Migration, TheStateOfTheCloudCopyIsNoSavedGame) {
	HwSaveLoad::SaveCloudData(std::make_shared<SaveData_Cloud>());
	EXPECT_FALSE(HwSaveLoad::IsMigrated());
	StartStore<Database>()->LoadGameState(nullptr);
	// Loading found no game beside the cloud state and made the two files of a new player.
	EXPECT_THAT(HwSyncManager::Instance->GetFilenames(), ElementsAre("CloudState", "_WorldMap", "_playerData"));
	EXPECT_TRUE(HwSaveLoad::IsMigrated());
}

TEST_F(Migration, ANewPlayerStartsInTheFirstLevel) {
	std::optional<bool> answer;
	// Nobody calls for the migration here, so the old saves in the folder play no part.
	store->LoadGameState([&](bool result) { answer = result; });
	EXPECT_EQ(answer, true);
	// As the next start finds it.
	StartStore<Database>()->LoadGameState(nullptr);
	HwSyncManager &sync = *HwSyncManager::Instance;
	EXPECT_THAT(sync.GetFilenames(), UnorderedElementsAre("_WorldMap", "_playerData"));
	EXPECT_EQ(sync.GetGameState("_WorldMap").WriteToJson(),
			  R"({"0":{"0":{"x":2.56,"y":21.41,"z":-10},"1":3},"1":null,"2":{}})");
	EXPECT_EQ(sync.GetGameState("_playerData").GetString(17), "Level_Start_1");
	EXPECT_TRUE(sync.GetGameState("_playerData").GetBool(16));
}

// Old saves are either still there or taken over whole.
TEST_F(Killed, TheMigrationLosesNothing) {
	// The high score serves as the number of the current set of old saves, which tells a set taken
	// over now from one before it.
	SaveData_LevelStats stats;
	int migrations = 0;
	// The migration runs before the child's first message, so most kills should fall before that.
	percentThatDieEarly = 80;
	for (int i = 0; i < kills; i++) {
		// A new set is laid out only when a child has found the last one whole. Both numbers start
		// at 0, so the first set is 1. If the child dies before its message, migrations stays 0
		// and the next child goes on with the folder as the kill left it.
		if (stats.m_highScore == migrations) {
			engine::Files::Delete(folder);
			stats.m_highScore++;
			for (int level = 0; level < 20; level++)
				engine::Files::Write(folder + "/Level_" + std::to_string(level) + "_stats.txt",
									 HwSaveLoad::Serialize(stats).value());
		}
		auto life = [&, this](auto &&tell) {
			auto store = StartStore<HwSyncManagerSQLite>();
			// An earlier child may have finished the migration and died before it could say so.
			if (!HwSaveLoad::IsMigrated())
				HwSaveLoad::MigrateAllSaveFilesToSyncManager(nullptr);
			store->LoadGameState(nullptr);
			for (int level = 0; level < 20; level++) {
				auto loaded = HwSaveLoad::LoadLevelStats("Level_" + std::to_string(level));
				// A missing file is as broken as one with the score of an earlier set.
				if (!loaded || loaded->m_highScore != stats.m_highScore)
					tell({Message::Broken, level});
			}
			tell({Message::Found, stats.m_highScore});
			// A child that returned would end by itself, which RunAndKill counts as a failure.
			pause();
		};
		for (Message message : RunAndKill(life)) {
			ASSERT_NE(message.kind, Message::Broken) << "kill " << i << ", level " << message.round;
			// Only Found gets past the assertion, so this is the number of a set that came through
			// whole.
			migrations = message.round;
		}
	}
	printf("%d migrations\n", migrations);
	EXPECT_GT(migrations, 0);
}

} // namespace
