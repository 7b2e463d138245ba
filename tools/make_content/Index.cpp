#include "Index.h"

#include "Blocks.h"

#include <iostream>
#include <set>

namespace fs = std::filesystem;

int WriteIndex(const fs::path &folder) {
	std::string index;
	std::set<std::string> names;
	bool twice = false;
	auto add = [&](const std::string &kind, const std::string &name, const std::string &file) {
		index += kind + '\t' + name + '\t' + file + '\n';
		if (!names.insert(kind + ' ' + name).second) {
			std::cerr << (folder / file).string() << ": there is another " << kind << ' ' << name << '\n';
			twice = true;
		}
	};
	// Everything of one ending in one folder is of one kind.
	auto addAll = [&](const char *kind, const char *where, const char *ending, const std::string &before = "") {
		for (const fs::path &file : FilesIn(folder / where, ending))
			add(kind, before + file.stem().string(), fs::relative(file, folder).string());
	};
	addAll("text", "sheets", ".txt");
	addAll("text", "levels", ".tmx", "Levels/");
	addAll("text", "levels", ".tsx", "Levels/");
	addAll("text", "texts", ".txt");
	addAll("templates", "templates", ".txt");
	addAll("templates", "scenes", ".txt");
	addAll("texture", "atlases", ".png");
	addAll("sprites", "atlases", ".atlas");
	addAll("material", "materials", ".txt");
	addAll("animation", "animations", ".txt");
	// This one lists the clips of all names, for several share a file.
	addAll("clips", "clips", ".txt");
	if (twice)
		return 1;
	WriteFile(folder / "index.txt", index);
	return 0;
}
