// Each test program plays on a machine of its own: nothing it stores reaches the player's own game, or another test.

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

int main(int argc, char **argv) {
	testing::InitGoogleTest(&argc, argv);
	std::string home = testing::TempDir() + "wyrmhold_test_XXXXXX";
	if (!mkdtemp(home.data()))
		return 1;
	for (const char *folder : {"XDG_DATA_HOME", "XDG_CONFIG_HOME"})
		setenv(folder, home.c_str(), 1);
	int result = RUN_ALL_TESTS();
	std::error_code ignored;
	std::filesystem::remove_all(home, ignored);
	return result;
}
