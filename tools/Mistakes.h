#pragma once

#include <compare>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

// Where something stands in the content, for messages that an editor can jump to.
struct Place {
	std::string file;
	// Or 0, when it is the whole file.
	int line = 0;

	std::string Text() const { return line ? file + ':' + std::to_string(line) : file; }
	friend auto operator<=>(const Place &, const Place &) = default;
};

// Collects all that is wrong in what people wrote, so that one build names everything at once. Several threads may add
// to it.
class Mistakes {
public:
	void Add(const Place &at, const std::string &text);
	int Count() const;
	// Prints them by file and line, and says whether there are any.
	bool Print();

private:
	struct Line {
		Place at;
		std::string text;
	};
	mutable std::mutex m_mutex;
	std::vector<Line> m_lines;
};

// ", did you mean X?" with the names that come nearest; nothing when none comes near.
std::string DidYouMean(std::string_view name, const std::vector<std::string> &known);
