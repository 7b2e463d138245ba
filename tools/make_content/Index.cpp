/*
 * Builds the table by which content is found by name. Files are gathered by subfolder and ending,
 * each becoming a line of kind, name and path; the lines are then checked for shared names, and
 * only after that written to index.txt. The kind comes from where a file lies and how it ends,
 * never from what it holds.
 */
#include "Index.h"

#include "Files.h"
#include <map>

namespace fs = std::filesystem;

std::vector<IndexLine> ListContent(const fs::path &folder) {
	std::vector<IndexLine> lines;
	// Everything of one ending in one folder is of one kind.
	auto addAll = [&](const char *kind, const char *where, const char *ending, const std::string &before = "") {
		for (const fs::path &file : FilesIn(folder / where, ending))
			lines.push_back({kind, before + file.stem().string(), fs::relative(file, folder).string()});
	};
	addAll("text", "sheets", ".txt");
	// The prefix becomes part of the name, so levels/A.tmx is listed as "Levels/A". A map and a
	// tileset with the same stem would therefore clash.
	addAll("text", "levels", ".tmx", "Levels/");
	addAll("text", "levels", ".tsx", "Levels/");
	addAll("text", "texts", ".txt");
	addAll("text", "lists", "");
	addAll("templates", "templates", ".txt");
	addAll("templates", "scenes", ".txt");
	addAll("texture", "atlases", ".png");
	addAll("sprites", "atlases", ".atlas");
	addAll("material", "materials", ".txt");
	addAll("animation", "animations", ".txt");
	// This one lists the clips of all names, for several share a file.
	addAll("clips", "clips", ".txt");
	return lines;
}

std::string PrintIndex(const std::vector<IndexLine> &lines) {
	std::string index;
	for (const IndexLine &line : lines)
		index += line.kind + '\t' + line.name + '\t' + line.file + '\n';
	return index;
}

void CheckNames(const std::vector<IndexLine> &lines, const fs::path &folder, Mistakes &mistakes) {
	std::map<std::string, std::string> files;
	for (const IndexLine &line : lines) {
		// insert keeps the earlier entry, so a later file is reported against the first one that
		// had its kind and name.
		auto [namesake, isNew] = files.insert({line.kind + ' ' + line.name, line.file});
		if (!isNew)
			mistakes.Add({(folder / line.file).string()},
						 "has the name of " + (folder / namesake->second).string() + ", and the game goes by the name");
	}
}

int WriteIndex(const fs::path &folder) {
	std::vector<IndexLine> lines = ListContent(folder);
	Mistakes mistakes;
	CheckNames(lines, folder, mistakes);
	// Leaving here keeps an existing index.txt as it was.
	if (mistakes.Print())
		return 1;
	WriteFile(folder / "index.txt", PrintIndex(lines));
	return 0;
}
