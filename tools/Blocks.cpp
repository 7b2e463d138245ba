/*
 * Cuts a text file into blocks of a head and its indented lines, each kept with its file and line
 * number so that a later message can point there; the other functions cut single lines further.
 */
#include "Blocks.h"

#include "Files.h"

#include <iomanip>
#include <sstream>

std::vector<Block> ReadBlocks(const std::filesystem::path &file, Mistakes &mistakes) {
	std::vector<Block> blocks;
	std::istringstream text(ReadFile(file));
	std::string line;
	for (int number = 1; std::getline(text, line); ++number) {
		std::string trimmed = Trimmed(line);
		// Tested after trimming, so an indented # is a remark too, and blank lines don't end a
		// block.
		if (trimmed.empty() || trimmed[0] == '#')
			continue;
		TextLine read{trimmed, {file.string(), number}};
		if (line[0] != '\t' && line[0] != ' ')
			blocks.push_back({read, {}});
		else if (blocks.empty())
			mistakes.Add(read.at, "an indented line without a head above it");
		else
			blocks.back().lines.push_back(read);
	}
	return blocks;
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
		size_t end = text.find(separator, start);
		// Without a further separator end is npos, and substr cuts the huge length down to what is
		// left.
		pieces.push_back(Trimmed(text.substr(start, end - start)));
		if (end == std::string_view::npos)
			return pieces;
		start = end + 1;
	}
}

std::vector<std::string> Words(std::string_view text) {
	std::vector<std::string> words;
	std::istringstream in{std::string(text)};
	for (std::string word; in >> std::quoted(word);)
		words.push_back(word);
	return words;
}
