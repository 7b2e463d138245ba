/*
 * Checks Files, FolderLock and Preferences on a real disk, in a folder made anew for each test.
 * Files come first: whole writes, lists, copies, and the wording of errors. Preferences are then
 * followed through their JSON file, where Save writes what is in memory and Reload replaces memory
 * with what the file holds. A missing file is an ordinary answer, std::nullopt, while other
 * failures throw FileError.
 */
#include <cstdlib>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "support/DataFolder.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A data folder of its own for each test.
struct FilesTest : testing::Test {
	DataFolder dataFolder;
	// This refers into dataFolder, so it has to be declared after it.
	const std::string &folder = dataFolder.path;

	std::string In(std::string_view name) const { return Files::Join(folder, name); }
	// Gives the permission bits alone, or -1 when the file can't be looked up, which no mode
	// equals.
	static int ModeOf(const std::string &path) {
		struct stat state;
		return stat(path.c_str(), &state) == 0 ? int(state.st_mode & 0777) : -1;
	}
};

using PreferencesTest = FilesTest;

TEST_F(FilesTest, WritesWholeFiles) {
	std::string bytes("a\0b", 3);
	EXPECT_EQ(Files::Read(In("save")), std::nullopt);
	// The folder camp doesn't exist yet, so Write has to make it. The zero within the bytes shows
	// that nothing treats them as a C string.
	Files::Write(In("camp/save"), bytes);
	// Writing again replaces the file and doesn't add to it: 6 bytes, not 9.
	Files::Write(In("camp/save"), bytes + bytes);
	EXPECT_EQ(Files::Read(In("camp/save")), bytes + bytes);
	EXPECT_EQ(Files::Size(In("camp/save")), 6u);
	Files::Append(In("camp/log"), "one\n");
	Files::Append(In("camp/log"), "two\n");
	EXPECT_EQ(Files::Read(In("camp/log")), "one\ntwo\n");
	// ElementsAre also checks the order, so List has to sort its names, and no helper file may be
	// left beside them.
	EXPECT_THAT(Files::List(In("camp")), ElementsAre("log", "save"));
	EXPECT_THAT(Files::List(In("nowhere")), ElementsAre());
}

TEST_F(FilesTest, TheUsersFoldersAreKnownWithoutHome) {
	// With all three gone, only the system's user database can still name the home folder.
	for (const char *name : {"XDG_DATA_HOME", "XDG_CONFIG_HOME", "HOME"})
		unsetenv(name);
	EXPECT_EQ(Files::ConfigFolder(), Files::Join(getpwuid(getuid())->pw_dir, ".config/wyrmhold"));
}

TEST_F(FilesTest, CopiesMovesAndDeletes) {
	Files::Write(In("a"), "new");
	Files::Write(In("b"), "old");
	Files::Copy(In("a"), In("b"));
	EXPECT_EQ(Files::Read(In("b")), "new");
	Files::Move(In("b"), In("c"));
	EXPECT_FALSE(Files::Exists(In("b")));
	Files::MakeFolder(In("deep/er"));
	Files::Write(In("deep/er/file"), "x");
	EXPECT_TRUE(Files::IsFolder(In("deep")));
	EXPECT_TRUE(Files::Delete(In("deep")));
	// Nothing being there is no error: Delete just tells whether it deleted anything.
	EXPECT_FALSE(Files::Delete(In("deep")));
	EXPECT_THAT(Files::List(folder), ElementsAre("a", "c"));
}

TEST_F(FilesTest, SaysWhatFailed) {
	Files::Write(In("file"), "x");
	// Gives the text of a FileError, or nothing if the act succeeds, which then fails the
	// comparison. Other exceptions pass through and fail the test.
	auto reasonOf = [](auto act) -> std::string {
		try {
			act();
		} catch (const FileError &error) {
			return error.what();
		}
		return "";
	};
	EXPECT_EQ(reasonOf([&] { Files::Write(In("file/below"), "x"); }),
			  "Can't make the folder " + In("file") + ": Not a directory");
	EXPECT_EQ(reasonOf([&] { Files::Read(folder); }), "Can't read " + folder + ": Is a directory");
	EXPECT_THAT(reasonOf([&] { Files::Copy(In("none"), In("b")); }), HasSubstr("Can't copy " + In("none")));
	EXPECT_THAT(reasonOf([&] { Files::Move(In("none"), In("b")); }), HasSubstr("Can't move " + In("none")));
	// A folder in the way is no file to replace, and nothing stays behind.
	Files::MakeFolder(In("taken"));
	EXPECT_THAT(reasonOf([&] { Files::Write(In("taken"), "x"); }), HasSubstr("Can't write " + In("taken")));
	// The list has no b either, so the failed copy and move above left nothing at their target.
	EXPECT_THAT(Files::List(folder), ElementsAre("file", "taken"));
}

TEST_F(FilesTest, OnlyOneGameHoldsAFolder) {
	testing::internal::CaptureStderr();
	{
		// Both locks are held in one process, so a lock that counts by process, such as the record
		// locks of fcntl, wouldn't refuse the second.
		FolderLock first, second;
		EXPECT_TRUE(first.Take(folder));
		EXPECT_FALSE(second.Take(folder));
	}
	EXPECT_THAT(testing::internal::GetCapturedStderr(),
				HasSubstr("Wyrmhold is already running with the progress in " + folder));
	FolderLock next;
	// The first lock went out of scope with its block, and that alone must free the folder.
	EXPECT_TRUE(next.Take(folder));
}

TEST_F(PreferencesTest, OutliveTheRun) {
	// The last byte is not valid UTF-8, which JSON can't hold, so it comes back as the replacement
	// sign while the rest stays as it was.
	Preferences::SetText("name", "龙 \"\n\xFF");
	Preferences::SetInt("count", -7);
	Preferences::SetFloat("volume", 0.1f);
	Preferences::SetFloat("whole", 1);
	Preferences::SetInt("gone", 1);
	Preferences::Delete("gone");
	EXPECT_TRUE(Preferences::Save());
	// This is never saved, so Reload must bring back -7; an 8 would mean that the file wasn't
	// read.
	Preferences::SetInt("count", 8);
	Preferences::Reload();

	EXPECT_EQ(Preferences::GetText("name"), "龙 \"\n\uFFFD");
	EXPECT_EQ(Preferences::GetInt("count"), -7);
	// The comparison is exact, so a float must be written with enough digits to come back the
	// same.
	EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
	EXPECT_EQ(Preferences::GetFloat("whole"), 1);
	EXPECT_FALSE(Preferences::Has("gone"));
	// Only as what it was set as.
	EXPECT_EQ(Preferences::GetText("count", "none"), "none");
	// A float of 1 has to stay a float in the file. Written as a bare 1 it could be taken for an
	// int, and this would give 1 instead of the default.
	EXPECT_EQ(Preferences::GetInt("whole", 5), 5);
	EXPECT_EQ(ModeOf(In("preferences.json")), 0600);

	Preferences::DeleteAll();
	EXPECT_TRUE(Preferences::Save());
	Preferences::Reload();
	EXPECT_FALSE(Preferences::Has("name"));
}

TEST_F(PreferencesTest, SetADamagedFileAside) {
	// In turn: empty, cut off, valid JSON that is no object, and bytes that are no text.
	for (const char *damaged : {"", "{\"count\": 1", "[1, 2]", "\xFF\xFE"}) {
		Files::Write(In("preferences.json"), damaged);
		Preferences::Reload();
		// From the second round on, memory still holds the count of the round before, so Reload
		// has to clear it even when the file is of no use.
		EXPECT_FALSE(Preferences::Has("count"));
		// The copy is the file byte for byte, and each round replaces the copy of the last.
		EXPECT_EQ(Files::Read(In("preferences.json.damaged")), damaged);
		Preferences::SetInt("count", 2);
		EXPECT_TRUE(Preferences::Save());
		Preferences::Reload();
		EXPECT_EQ(Preferences::GetInt("count"), 2);
	}
}

} // namespace
