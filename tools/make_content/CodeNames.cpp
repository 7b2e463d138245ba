/*
 * Sorts the words of a text file into two tables as it is built, names by kind and enum values by
 * number, and afterwards only looks things up in them.
 */
#include "CodeNames.h"

#include "Blocks.h"
#include "Files.h"

#include <stdexcept>

CodeNames::CodeNames(const std::filesystem::path &file) {
	for (const std::string &line : Split(ReadFile(file), '\n')) {
		std::vector<std::string> words = Words(line);
		// A blank line has no words, so the count must be tested before words[0] is touched.
		if (words.size() < 2 || words[0][0] == '#')
			continue;
		// "enum FogGroupID A 1", "hook tap CustomCall_FogAreaTapped", "clip SFX_Unlock"
		if (words[0] == "enum" && words.size() == 4) {
			m_names["enum " + words[1]].push_back(words[2]);
			m_numbers[words[1] + ' ' + words[2]] = std::stoi(words[3]);
		} else if (words[0] == "hook" && words.size() == 3) {
			m_names["hook " + words[1]].push_back(words[2]);
		} else {
			// The first word is the kind itself, and words after the second are dropped.
			m_names[words[0]].push_back(words[1]);
		}
	}
	if (m_names.empty())
		throw std::runtime_error("no names in " + file.string());
}

const std::vector<std::string> &CodeNames::Of(const std::string &kind) const {
	static const std::vector<std::string> none;
	auto found = m_names.find(kind);
	return found == m_names.end() ? none : found->second;
}

int CodeNames::NumberOf(const std::string &enumName, const std::string &value) const {
	// A pair that the file didn't list throws std::out_of_range, whereas Of gives an empty list
	// for an unknown kind.
	return m_numbers.at(enumName + ' ' + value);
}
