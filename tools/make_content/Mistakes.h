#pragma once

#include <string>
#include <string_view>
#include <vector>

// Where something stands in the content, for messages that an editor can jump to.
struct Place {
	std::string file;
	int line = 0;
};

// Collects all that is wrong, so that one build names everything at once.
class Mistakes {
public:
	void Add(const Place &at, const std::string &text);
	int Count() const { return int(m_lines.size()); }
	// Prints them by file and line.
	void Print();

private:
	struct Line {
		Place at;
		std::string text;
	};
	std::vector<Line> m_lines;
};

// ", did you mean X" with the names that come nearest; nothing when none comes near.
std::string DidYouMean(std::string_view name, const std::vector<std::string> &known);
