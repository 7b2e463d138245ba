#pragma once

#include <string>
#include <vector>

// Mistakes in what people wrote, gathered so that all are shown at once.
class Problems {
public:
	void Add(const std::string &file, int line, const std::string &text);
	bool Any() const { return !m_all.empty(); }
	void Print() const;

private:
	struct Problem {
		std::string file;
		int line;
		std::string text;
	};
	std::vector<Problem> m_all;
};

// ", did you mean ...?" with the name that is nearest to the one written, or nothing when none is near.
std::string DidYouMean(const std::string &written, const std::vector<std::string> &names);
