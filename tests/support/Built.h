#pragma once

#include <cstdio>
#include <filesystem>
#include <string>

// Where the build puts its programs.
inline std::filesystem::path BuildFolder() {
	return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}
// The folder of the sources, without a slash at its end.
std::string Checkout();
// What the game reads.
inline std::string BuiltData() {
	return BuildFolder() / "data";
}

// Whether this test hears the music of the game. The others get a short sound in its place, for reading it would be
// half the work of a start.
inline bool HearsRealMusic = false;

struct Answer {
	std::string text;
	bool failed;
};
// Runs a command to its end.
inline Answer Ask(const std::string &command) {
	Answer answer;
	FILE *pipe = popen(command.c_str(), "r");
	for (int letter; (letter = fgetc(pipe)) != EOF;)
		answer.text += char(letter);
	answer.failed = pclose(pipe) != 0;
	return answer;
}
