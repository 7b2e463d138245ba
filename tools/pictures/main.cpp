// Turns the drawings of data/art into what the game and people look at.
//
//   pictures pack OUT ART [ATLAS...]      pages and tables of the atlases, by default of all
//   pictures sheet OUT.png FONT FOLDER    each chain in a row: on living and on dead ground, large, small and black
//   pictures show OUT.png WIDTH FILE...   some drawings side by side, each as wide as said

#include "Atlas.h"
#include "Sheet.h"

#include <cstdio>
#include <map>

namespace {

int Complain(const std::vector<std::string> &mistakes) {
	for (auto &mistake : mistakes)
		fprintf(stderr, "%s\n", mistake.c_str());
	return mistakes.empty() ? 0 : 1;
}

int Pack(const std::filesystem::path &out, const std::filesystem::path &art, std::vector<std::string> atlases) {
	std::vector<std::string> mistakes;
	std::map<std::string, std::filesystem::path> names;
	std::vector<std::string> all;
	for (auto &entry : std::filesystem::directory_iterator(art))
		if (entry.is_directory()) {
			all.push_back(entry.path().filename());
			for (auto &file : DrawingsIn(entry))
				if (auto [first, added] = names.emplace(file.stem(), file); !added)
					mistakes.push_back(file.string() + ":1: " + first->second.string() + " has the same name");
		}
	for (auto &atlas : atlases.empty() ? all : atlases) {
		auto pictures = DrawAll(DrawingsIn(art / atlas), atlas, mistakes);
		// Widgets are laid out by the whole size of their picture.
		if (atlas != "ui" && atlas != "splash" && atlas != "logo")
			for (auto &picture : pictures)
				if (!picture.border)
					picture = picture.Trimmed();
		if (mistakes.empty())
			WriteAtlas(out, atlas, std::move(pictures));
	}
	return Complain(mistakes);
}

} // namespace

int main(int argc, char **argv) try {
	std::vector<std::string> words(argv + 1, argv + argc);
	std::string command = words.empty() ? "" : words[0];
	std::vector<std::string> mistakes;
	if (command == "pack" && words.size() >= 3)
		return Pack(words[1], words[2], {words.begin() + 3, words.end()});
	if (command == "sheet" && words.size() == 4) {
		WriteSheet(words[1], words[2], words[3], mistakes);
		return Complain(mistakes);
	}
	if (command == "show" && words.size() >= 4) {
		ShowDrawings(words[1], std::stoi(words[2]), {words.begin() + 3, words.end()}, mistakes);
		return Complain(mistakes);
	}
	fprintf(stderr, "pictures pack OUT ART [ATLAS...]\n"
					"pictures sheet OUT.png FONT FOLDER\n"
					"pictures show OUT.png WIDTH FILE...\n");
	return 2;
} catch (const std::exception &error) {
	return Complain({error.what()});
}
