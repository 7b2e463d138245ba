#pragma once

#include "Mistakes.h"

#include <filesystem>
#include <string>
#include <vector>

// The form that most content is written in: a head at the margin, and indented lines below it that belong to it.
// A line that begins with # is a remark.
struct TextLine {
	std::string text;
	Place at;
};

struct Block {
	TextLine head;
	std::vector<TextLine> lines;
};

std::vector<Block> ReadBlocks(const std::filesystem::path &file, Mistakes &mistakes);

std::string Trimmed(std::string_view text);
// The pieces between the separators, trimmed; "a,,b" has three.
std::vector<std::string> Split(std::string_view text, char separator);
// The words between blanks. What stands in double quotes is one word.
std::vector<std::string> Words(std::string_view text);
