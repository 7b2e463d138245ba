#pragma once

#include "Mistakes.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// The names that the game's code has and content may use: enum values, hooks, sounds.
class CodeNames {
public:
	explicit CodeNames(const std::filesystem::path &file);

	// All names of a kind such as "clip" or "enum FogGroupID", in the code's order; none for an unknown kind.
	const std::vector<std::string> &Of(const std::string &kind) const;
	int NumberOf(const std::string &enumName, const std::string &value) const;

private:
	std::map<std::string, std::vector<std::string>> m_names;
	std::map<std::string, int> m_numbers;
};
