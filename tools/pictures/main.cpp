// Turns the drawings of data/art into what the game and people look at.
//
//   pictures pack OUT ART [ATLAS...]      pages and tables of the atlases, by default of all
//   pictures serve OUT FOLDER             each drawing as a PNG of its own, as a web service hands it out
//   pictures sheet OUT.png FONT FOLDER... each chain in a row: on living and on dead ground, large, small and black
//   pictures show OUT.png WIDTH FILE...   some drawings side by side, each as wide as said

#include "Atlas.h"
#include "Files.h"
#include "Png.h"
#include "Sheet.h"

#include <algorithm>
#include <iostream>
#include <map>

namespace {

int Pack(const std::filesystem::path &out, const std::filesystem::path &art, std::vector<std::string> atlases) {
	Mistakes mistakes;
	std::map<std::string, std::filesystem::path> names;
	std::vector<std::string> all;
	for (auto &entry : std::filesystem::directory_iterator(art))
		if (entry.is_directory()) {
			all.push_back(entry.path().filename());
			for (auto &file : FilesIn(entry, ".svg"))
				if (auto [first, added] = names.emplace(file.stem(), file); !added)
					mistakes.Add({file.string()}, first->second.string() + " has the same name");
		}
	for (auto &atlas : atlases.empty() ? all : atlases) {
		auto pictures = DrawAll(art / atlas, atlas, mistakes, true);
		// Widgets are laid out by the whole size of their picture.
		if (atlas != "ui" && atlas != "splash" && atlas != "logo")
			for (auto &picture : pictures)
				if (!picture.border)
					picture = picture.Trimmed();
		if (!mistakes.Count())
			WriteAtlas(out, atlas, std::move(pictures));
	}
	return mistakes.Print();
}

// A PNG from the web holds colours that are not multiplied by alpha.
uint32_t Unmultiplied(uint32_t pixel) {
	uint32_t alpha = pixel >> 24, plain = alpha << 24;
	for (int shift = 0; alpha && shift < 24; shift += 8)
		plain |= std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
	return plain;
}

int Serve(const std::filesystem::path &out, const std::filesystem::path &folder) {
	Mistakes mistakes;
	std::filesystem::remove_all(out);
	std::filesystem::create_directories(out);
	for (Picture &picture : DrawAll(folder, "ui", mistakes)) {
		std::ranges::transform(picture.pixels, picture.pixels.begin(), Unmultiplied);
		WritePng(out / (picture.name + ".png"), picture.width, picture.height, picture.pixels);
	}
	return mistakes.Print();
}

} // namespace

int main(int argc, char **argv) try {
	std::vector<std::string> words(argv + 1, argv + argc);
	std::string command = words.empty() ? "" : words[0];
	Mistakes mistakes;
	if (command == "pack" && words.size() >= 3)
		return Pack(words[1], words[2], {words.begin() + 3, words.end()});
	if (command == "serve" && words.size() == 3)
		return Serve(words[1], words[2]);
	if (command == "sheet" && words.size() >= 4) {
		WriteSheet(words[1], words[2], {words.begin() + 3, words.end()}, mistakes);
		return mistakes.Print();
	}
	if (command == "show" && words.size() >= 4) {
		ShowDrawings(words[1], std::stoi(words[2]), {words.begin() + 3, words.end()}, mistakes);
		return mistakes.Print();
	}
	std::cerr << "pictures pack OUT ART [ATLAS...]\n"
				 "pictures serve OUT FOLDER\n"
				 "pictures sheet OUT.png FONT FOLDER...\n"
				 "pictures show OUT.png WIDTH FILE...\n";
	return 2;
} catch (const std::exception &error) {
	std::cerr << "pictures: " << error.what() << '\n';
	return 1;
}
