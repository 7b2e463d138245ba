// The floors of the house, as docs/design.md names them: nobody includes a header from above.
#include "support/Built.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {

using Rooms = std::set<std::string>;

const Rooms SERVING_ALL = {"engine", "platform", "foundation", "framework", "save", "sync", "analytics"};
// Each room below the game's own, and those that it may know.
const std::map<std::string, Rooms> FLOORS = {
	{"engine", {"engine"}},
	{"platform", {"engine", "platform"}},
	{"foundation", {"engine", "foundation"}},
	{"framework", SERVING_ALL},
	{"save", SERVING_ALL},
	{"sync", SERVING_ALL},
	{"analytics", SERVING_ALL},
};

} // namespace

TEST(Floors, KnowNothingOfThoseAbove) {
	static const std::regex include("#include \"(\\w+)/.*");
	int checked = 0;
	for (const auto &[room, known] : FLOORS) {
		for (const fs::directory_entry &file : fs::recursive_directory_iterator(Checkout() + "/src/" + room)) {
			std::ifstream in(file.is_regular_file() ? file.path() : fs::path());
			for (std::string line; std::getline(in, line);) {
				std::smatch found;
				if (!std::regex_match(line, found, include))
					continue;
				checked++;
				EXPECT_TRUE(known.contains(found[1])) << file.path() << " has " << line;
			}
		}
	}
	EXPECT_GT(checked, 1000);
}
