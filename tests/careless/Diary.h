#pragma once

#include <map>
#include <string>

namespace careless {

// What the careless player has done and met, counted by name. A life keeps it in a file, for it may end in a crash.
struct Diary {
	using Counts = std::map<std::string, int>;

	static Diary Read(const std::string &path);
	void Write(const std::string &path) const;
	void Add(const Diary &other);
	// The counts of one chapter, in a paragraph.
	static std::string TextOf(const Counts &counts);

	Counts deeds;
	Counts places;
	Counts dialogs;
	// Widgets count by their paths, and things by their kinds.
	Counts widgets;
	Counts kinds;
	// Reports that are no faults, by the words that tell so.
	Counts excused;
	// Everything that must be mended, each with where it happened first.
	std::map<std::string, std::string> faults;
	// What the game has sent that no log may hold, each with the name under which it went.
	std::map<std::string, std::string> secrets;
};

} // namespace careless
