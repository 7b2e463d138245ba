// Turns the recipes of sounds and music into clips, and lists which clip each name of the game plays.
// Only what has changed since the last time is made again.

#include "Chance.h"
#include "Clip.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <mutex>
#include <thread>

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
							Problems &problems) {
	std::vector<std::string> known;
	for (const auto &[name, recipe] : recipes)
		known.push_back(name);

	std::vector<Name> names;
	std::map<std::string, int> lines;
	std::ifstream in(path);
	int number = 0;
	for (std::string line; std::getline(in, line);) {
		++number;
		const std::vector<std::string> words = Words(line);
		if (words.empty())
			continue;
		auto wrong = [&](const std::string &text) { problems.Add(path.string(), number, text); };
		if (const auto [first, isNew] = lines.emplace(words[0], number); !isNew)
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

	Problems problems;
	std::vector<Recipe> recipes;
	std::vector<fs::path> nameFiles;
	for (size_t i = 2; i < folders.size(); ++i) {
		std::vector<fs::path> files;
		for (const fs::directory_entry &entry : fs::directory_iterator(folders[i]))
			if (entry.path().extension() == ".sound")
				files.push_back(entry.path());
		std::sort(files.begin(), files.end());
		for (const fs::path &file : files)
			std::ranges::move(ReadRecipes(file, problems), std::back_inserter(recipes));
		if (fs::exists(fs::path(folders[i]) / NamesFile))
			nameFiles.push_back(fs::path(folders[i]) / NamesFile);
	}
	std::map<std::string, const Recipe *> byName;
	for (const Recipe &recipe : recipes)
		if (const auto [first, isNew] = byName.emplace(recipe.name, &recipe); !isNew)
			problems.Add(recipe.file, recipe.line,
						 "there is a \"" + recipe.name + "\" already, in " + first->second->file + ":" +
							 std::to_string(first->second->line));
	std::vector<Name> names;
	for (const fs::path &file : nameFiles)
		std::ranges::move(ReadNames(file, byName, problems), std::back_inserter(names));
	if (problems.Any()) {
		problems.Print();
		return 1;
	}

	// A clip holds as long as neither its recipe nor this program has changed.
	std::ifstream self(arguments[0], std::ios::binary);
	const uint32_t program = Chance::Seed(std::string(std::istreambuf_iterator<char>(self), {}));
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
	std::atomic<size_t> next = 0;
	std::mutex mutex;
	auto work = [&] {
		for (size_t i; (i = next++) < changed.size();) {
			const Recipe &recipe = *changed[i];
			const Clip clip(recipe);
			const std::vector<std::string> faults = clip.Faults();
			const bool written = faults.empty() && clip.Write(clips / (recipe.name + ".wav"));
			std::lock_guard lock(mutex);
			for (const std::string &fault : faults)
				problems.Add(recipe.file, recipe.line, "\"" + recipe.name + "\": " + fault);
			if (written)
				made[recipe.name] = {Chance::Seed(recipe.text) ^ program, clip.Seconds(), clip.Peak(), clip.Loudness()};
			else if (faults.empty())
				problems.Add(recipe.file, recipe.line, "the clip of \"" + recipe.name + "\" can't be written");
		}
	};
	std::vector<std::thread> helpers;
	for (size_t i = 1; i < std::min<size_t>(std::thread::hardware_concurrency(), changed.size()); ++i)
		helpers.emplace_back(work);
	work();
	for (std::thread &helper : helpers)
		helper.join();

	WriteMade(madePath, made);
	if (print)
		Print(made);
	if (problems.Any()) {
		problems.Print();
		return 1;
	}
	WriteIndex(clips / "clips.txt", names);
	return 0;
}
