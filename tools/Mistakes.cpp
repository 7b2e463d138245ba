#include "Mistakes.h"

#include <algorithm>
#include <cctype>
#include <iostream>
#include <numeric>
#include <set>

void Mistakes::Add(const Place &at, const std::string &text) {
	std::lock_guard lock(m_mutex);
	m_lines.push_back({at, text});
}

int Mistakes::Count() const {
	std::lock_guard lock(m_mutex);
	return int(m_lines.size());
}

bool Mistakes::Print() {
	std::lock_guard lock(m_mutex);
	std::stable_sort(m_lines.begin(), m_lines.end(), [](const Line &a, const Line &b) { return a.at < b.at; });
	// What a chain says is wrong for each of its kinds, but written once.
	std::set<std::string> printed;
	for (const Line &line : m_lines) {
		std::string text = line.at.Text() + ": " + line.text + '\n';
		if (printed.insert(text).second)
			std::cerr << text;
	}
	return !m_lines.empty();
}

namespace {

// How many letters must be changed, added, left out or swapped with the next one; case counts for nothing.
int Distance(std::string_view a, std::string_view b) {
	auto same = [&](size_t i, size_t j) {
		return std::tolower((unsigned char)a[i]) == std::tolower((unsigned char)b[j]);
	};
	std::vector<int> beforeLast(b.size() + 1), last(b.size() + 1), now(b.size() + 1);
	std::iota(last.begin(), last.end(), 0);
	for (size_t i = 1; i <= a.size(); ++i) {
		now[0] = int(i);
		for (size_t j = 1; j <= b.size(); ++j) {
			now[j] = std::min({last[j] + 1, now[j - 1] + 1, last[j - 1] + !same(i - 1, j - 1)});
			if (i > 1 && j > 1 && same(i - 1, j - 2) && same(i - 2, j - 1))
				now[j] = std::min(now[j], beforeLast[j - 2] + 1);
		}
		std::swap(beforeLast, last);
		std::swap(last, now);
	}
	return last[b.size()];
}

} // namespace

std::string DidYouMean(std::string_view name, const std::vector<std::string> &known) {
	int allowed = std::max(2, int(name.size()) / 4);
	std::vector<std::pair<int, std::string_view>> near;
	for (const std::string &candidate : known) {
		// Many kinds end in "_Root", and their pictures don't.
		int distance = candidate == std::string(name) + "_Root" ? 1 : Distance(name, candidate);
		// A short word is near every other, but shares no letter with most.
		if (distance <= allowed && distance < int(std::max(name.size(), candidate.size())))
			near.push_back({distance, candidate});
	}
	if (near.empty())
		return "";
	std::sort(near.begin(), near.end());
	std::string text = ", did you mean ";
	// Only the nearest, and at most three of them.
	for (size_t i = 0; i < near.size() && i < 3 && near[i].first == near[0].first; ++i)
		text += (i ? " or \"" : "\"") + std::string(near[i].second) + '"';
	return text + '?';
}
