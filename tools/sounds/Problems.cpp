/*
 * Gathers mistakes in the order they are found and prints them sorted by file and line; beside
 * that, it looks through known names for the one that takes the fewest letter edits from a
 * misspelt word.
 */
#include "Problems.h"

#include <algorithm>
#include <cctype>
#include <iostream>
#include <numeric>
#include <tuple>

namespace {

// How many letters must be changed, added or left out to make one word the other; capitals don't count.
int Distance(const std::string &a, const std::string &b) {
	// One row of the edit table is enough: after round i, row[j] is the distance from the first i
	// letters of a to the first j of b.
	std::vector<int> row(b.size() + 1);
	std::iota(row.begin(), row.end(), 0);
	for (size_t i = 1; i <= a.size(); ++i) {
		int diagonal = row[0];
		row[0] = int(i);
		for (size_t j = 1; j <= b.size(); ++j) {
			const bool same = std::tolower(uint8_t(a[i - 1])) == std::tolower(uint8_t(b[j - 1]));
			const int changed = diagonal + (same ? 0 : 1);
			diagonal = row[j];
			row[j] = std::min({changed, row[j] + 1, row[j - 1] + 1});
		}
	}
	return row.back();
}

} // namespace

void Problems::Add(const std::string &file, int line, const std::string &text) {
	m_all.push_back({file, line, text});
}

void Problems::Print() const {
	std::vector<Problem> sorted = m_all;
	// Stable, so mistakes on one line keep the order they were found in.
	std::stable_sort(sorted.begin(), sorted.end(), [](const Problem &a, const Problem &b) {
		return std::tie(a.file, a.line) < std::tie(b.file, b.line);
	});
	for (const Problem &problem : sorted)
		std::cerr << problem.file << ":" << problem.line << ": error: " << problem.text << "\n";
}

std::string DidYouMean(const std::string &written, const std::vector<std::string> &names) {
	const std::string *nearest = nullptr;
	// Four letters allow two edits, so "hrap" finds "harp". A name in which no letter stays is
	// dropped below, and of equals the first wins.
	int distance = std::max(2, int(written.size()) / 3) + 1;
	for (const std::string &name : names) {
		const int d = Distance(written, name);
		if (d < distance && d < int(std::max(written.size(), name.size()))) {
			distance = d;
			nearest = &name;
		}
	}
	return nearest ? ", did you mean \"" + *nearest + "\"?" : "";
}
