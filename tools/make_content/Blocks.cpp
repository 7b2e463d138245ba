/*
 * Reads text files made of heads with indented lines below them, and holds the small helpers for
 * files and strings that this needs. ReadBlocks takes the whole text from ReadFile and trims its
 * lines; the indentation of the untrimmed line decides whether a line opens a block or joins the
 * last one. Bad lines are noted in Mistakes with their place, and reading goes on.
 */
#include "Blocks.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

std::vector<Block> ReadBlocks(const fs::path &file, Mistakes &mistakes) {
	std::vector<Block> blocks;
	std::istringstream text(ReadFile(file));
	std::string line;
	for (int number = 1; std::getline(text, line); ++number) {
		std::string trimmed = Trimmed(line);
		if (trimmed.empty() || trimmed[0] == '#')
			continue;
		TextLine read{trimmed, {file.string(), number}};
		// The trimmed text is not empty here, so line[0] exists. Skipped lines were counted too,
		// so the number is the one an editor shows.
		if (line[0] != '\t' && line[0] != ' ')
			blocks.push_back({read, {}});
		else if (blocks.empty())
			mistakes.Add(read.at, "an indented line without a head above it");
		else
			blocks.back().lines.push_back(read);
	}
	return blocks;
}

std::vector<fs::path> FilesIn(const fs::path &folder, const std::string &ending) {
	std::vector<fs::path> files;
	if (fs::is_directory(folder)) {
		for (const fs::directory_entry &entry : fs::recursive_directory_iterator(folder)) {
			if (entry.is_regular_file() && (ending.empty() || entry.path().extension() == ending))
				files.push_back(entry.path());
		}
	}
	// A folder is walked in no fixed order; sorting makes the result the same on every machine. A
	// missing folder gives an empty list.
	std::sort(files.begin(), files.end());
	return files;
}

std::string ReadFile(const fs::path &file) {
	std::ifstream in(file, std::ios::binary);
	return std::string(std::istreambuf_iterator<char>(in), {});
}

void WriteFile(const fs::path &file, const std::string &text) {
	// A file that cannot be opened reads as empty, so without the test for existence an empty new
	// file would never be made.
	if (fs::exists(file) && ReadFile(file) == text)
		return;
	fs::create_directories(file.parent_path());
	std::ofstream out(file, std::ios::binary);
	out << text;
	if (!out.flush())
		throw std::runtime_error("cannot write " + file.string());
}

std::string Trimmed(std::string_view text) {
	size_t first = text.find_first_not_of(" \t\r\n");
	if (first == std::string_view::npos)
		return "";
	return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1));
}

std::vector<std::string> Split(std::string_view text, char separator) {
	std::vector<std::string> pieces;
	for (size_t start = 0;;) {
		// After the last separator end is npos, and substr cuts the huge length down to the rest.
		// Empty pieces are kept: "a,,b" gives three, and empty text gives one.
		size_t end = text.find(separator, start);
		pieces.push_back(Trimmed(text.substr(start, end - start)));
		if (end == std::string_view::npos)
			return pieces;
		start = end + 1;
	}
}

std::vector<std::string> Words(std::string_view text) {
	std::vector<std::string> words;
	std::istringstream in{std::string(text)};
	for (std::string word; in >> word;)
		words.push_back(word);
	return words;
}
