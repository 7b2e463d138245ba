#pragma once

#include "Blocks.h"

#include <array>
#include <map>

// What the player reads, by term, in each language.
class Texts {
public:
	static constexpr std::array<const char *, 3> Languages{"en", "zh-CN", "zh-TW"};

	struct Text {
		std::array<std::string, 3> in;
		Place at;
	};

	void Read(const std::filesystem::path &folder, Mistakes &mistakes);
	const Text *Find(const std::string &term) const;
	std::string English(const std::string &term) const;
	std::vector<std::string> Terms() const;
	// All files in one, in the same form.
	std::string Merged() const;

private:
	std::map<std::string, Text> m_texts;
};
