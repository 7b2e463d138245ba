// Turns the recipes of sounds and music into clips, and lists which clip each name of the game plays.
// Only what has changed since the last time is made again.

#include "Blocks.h"
#include "Chance.h"
#include "Clip.h"
#include "Files.h"
#include "Together.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <mutex>

namespace fs = std::filesystem;

namespace {

const std::string NamesFile = "names.txt";

// What is known of a clip that was made: enough to see whether it still holds, and to list it.
struct Made {
	uint32_t mark = 0;
	double seconds = 0, peak = 0, loudness = 0;
};

// A name that code asks for, with the recipes that it plays.
struct Name {
	std::string name;
	std::vector<std::string> recipes;
};

std::map<std::string, Made> ReadMade(const fs::path &path) {
	std::map<std::string, Made> all;
	std::ifstream in(path);
	std::string name;
	Made made;
	while (in >> name >> made.mark >> made.seconds >> made.peak >> made.loudness)
		all[name] = made;
	return all;
}

void WriteMade(const fs::path &path, const std::map<std::string, Made> &all) {
	std::ofstream out(path);
	for (const auto &[name, made] : all)
		out << name << " " << made.mark << " " << made.seconds << " " << made.peak << " " << made.loudness << "\n";
}

void Print(const std::map<std::string, Made> &all) {
	std::printf("%-28s %8s %9s %9s\n", "", "length", "peak", "loudness");
	for (const auto &[name, made] : all)
		std::printf("%-28s %6.2f s %6.1f dB %6.1f dB\n", name.c_str(), made.seconds, made.peak, made.loudness);
}

// A bundle and a list of music tracks play several recipes, any other name plays one.
bool PlaysSeveral(const std::string &name) {
	return name.find("Bundle") != std::string::npos || name.starts_with("MUSIC_");
}

std::vector<Name> ReadNames(const fs::path &path, const std::map<std::string, const Recipe *> &recipes,
							Mistakes &mistakes) {
	std::vector<std::string> known;
	for (const auto &[name, recipe] : recipes)
		known.push_back(name);

	std::vector<Name> names;
	std::map<std::string, int> lines;
	for (const Block &block : ReadBlocks(path, mistakes)) {
		const std::vector<std::string> words = WordsBeforeRemark(block.head.text);
		auto wrong = [&](const std::string &text) { mistakes.Add(block.head.at, text); };
		if (!block.lines.empty())
			mistakes.Add(block.lines[0].at, "a name stands at the margin, and what it plays behind it");
		if (const auto [first, isNew] = lines.emplace(words[0], block.head.at.line); !isNew)
			wrong("\"" + words[0] + "\" stands in line " + std::to_string(first->second) + " already");
		if (words.size() == 1)
			wrong("\"" + words[0] + "\" plays no recipe");
		if (words.size() > 2 && !PlaysSeveral(words[0]))
			wrong("\"" + words[0] + "\" can play one recipe only");
		for (size_t i = 1; i < words.size(); ++i)
			if (!recipes.count(words[i]))
				wrong("no recipe \"" + words[i] + "\"" + DidYouMean(words[i], known));
		names.push_back({words[0], {words.begin() + 1, words.end()}});
	}
	return names;
}

// Those of a bundle or track list are numbered from 1.
void WriteIndex(const fs::path &path, const std::vector<Name> &names) {
	std::ofstream out(path);
	for (const Name &name : names)
		for (size_t i = 0; i < name.recipes.size(); ++i)
			out << name.name << (PlaysSeveral(name.name) ? "_" + std::to_string(i + 1) : "") << " " << name.recipes[i]
				<< ".wav\n";
}

} // namespace

int main(int count, char **arguments) {
	std::vector<std::string> folders(arguments + 1, arguments + count);
	const bool print = std::erase(folders, "--print") > 0;
	if (folders.size() < 3) {
		std::cerr
			<< "sounds [--print] CLIPS MADE RECIPES...\n"
			   "Makes the clips of all recipes in the folders RECIPES. MADE is a file that remembers what was made.\n";
		return 2;
	}
	const fs::path clips = folders[0], madePath = folders[1];

	Mistakes mistakes;
	std::vector<Recipe> recipes;
	std::vector<fs::path> nameFiles;
	for (size_t i = 2; i < folders.size(); ++i) {
		for (const fs::path &file : FilesIn(folders[i], ".sound"))
			std::ranges::move(ReadRecipes(file, mistakes), std::back_inserter(recipes));
		if (fs::exists(fs::path(folders[i]) / NamesFile))
			nameFiles.push_back(fs::path(folders[i]) / NamesFile);
	}
	std::map<std::string, const Recipe *> byName;
	for (const Recipe &recipe : recipes)
		if (const auto [first, isNew] = byName.emplace(recipe.name, &recipe); !isNew)
			mistakes.Add(recipe.at, "there is a \"" + recipe.name + "\" already, in " + first->second->at.Text());
	std::vector<Name> names;
	for (const fs::path &file : nameFiles)
		std::ranges::move(ReadNames(file, byName, mistakes), std::back_inserter(names));
	if (mistakes.Print())
		return 1;

	// A clip holds as long as neither its recipe nor this program has changed.
	const uint32_t program = Chance::Seed(ReadFile(arguments[0]));
	fs::create_directories(clips);
	const std::map<std::string, Made> before = ReadMade(madePath);
	std::map<std::string, Made> made;
	std::vector<const Recipe *> changed;
	for (const Recipe &recipe : recipes) {
		const auto old = before.find(recipe.name);
		if (old != before.end() && old->second.mark == (Chance::Seed(recipe.text) ^ program) &&
			fs::exists(clips / (recipe.name + ".wav")))
			made.insert(*old);
		else
			changed.push_back(&recipe);
	}
	for (const auto &[name, old] : before)
		if (!byName.count(name))
			fs::remove(clips / (name + ".wav"));

	// The longest first, so that no processor is left with one at the end.
	std::ranges::stable_sort(changed, std::greater(), &Recipe::loop);
	std::mutex mutex;
	Together(changed.size(), [&](size_t i) {
		const Recipe &recipe = *changed[i];
		const Clip clip(recipe);
		const std::vector<std::string> faults = clip.Faults();
		for (const std::string &fault : faults)
			mistakes.Add(recipe.at, "\"" + recipe.name + "\": " + fault);
		if (!faults.empty())
			return;
		if (!clip.Write(clips / (recipe.name + ".wav"))) {
			mistakes.Add(recipe.at, "the clip of \"" + recipe.name + "\" can't be written");
			return;
		}
		std::lock_guard lock(mutex);
		made[recipe.name] = {Chance::Seed(recipe.text) ^ program, clip.Seconds(), clip.Peak(), clip.Loudness()};
	});

	WriteMade(madePath, made);
	if (print)
		Print(made);
	if (mistakes.Print())
		return 1;
	WriteIndex(clips / "clips.txt", names);
	return 0;
}
