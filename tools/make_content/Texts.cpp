/*
 * Gathers the texts of a folder into one map by term and compares each translation with the
 * English text. Mistakes are noted while reading goes on, so one run reports many of them. Lookups
 * and the merged output draw on that map, so Read comes first.
 */
#include "Texts.h"

#include "Files.h"

#include <algorithm>
#include <set>

namespace {

// The gaps that the game fills in: {0}, {NAME}. Chinese has no plural, so {NAME} may stand for {PLURAL}.
std::set<std::string> Gaps(const std::string &text) {
	std::set<std::string> gaps;
	for (size_t start = text.find('{'); start != std::string::npos; start = text.find('{', start + 1)) {
		size_t end = text.find('}', start);
		// A brace that never closes takes the rest of the text as its gap.
		std::string gap = text.substr(start, end == std::string::npos ? end : end - start + 1);
		gaps.insert(gap == "{PLURAL}" ? "{NAME}" : gap);
	}
	return gaps;
}

} // namespace

void Texts::Read(const std::filesystem::path &folder, Mistakes &mistakes) {
	for (const auto &file : FilesIn(folder, ".txt")) {
		for (const Block &block : ReadBlocks(file, mistakes)) {
			const std::string &term = block.head.text;
			Text text{{}, block.head.at};
			for (const TextLine &line : block.lines) {
				size_t colon = line.text.find(':');
				std::string language = line.text.substr(0, colon);
				auto known = std::find(Languages.begin(), Languages.end(), language);
				// The first text for a language stays. A line without a colon counts as unknown
				// even if it says just "en".
				if (colon == std::string::npos || known == Languages.end())
					mistakes.Add(line.at, "unknown language \"" + language + "\", expected en, zh-CN or zh-TW");
				else if (std::string &in = text.in[known - Languages.begin()]; !in.empty())
					mistakes.Add(line.at, term + " has two texts for " + language);
				else
					in = Trimmed(line.text.substr(colon + 1));
			}
			for (size_t i = 0; i < Languages.size(); ++i) {
				if (text.in[i].empty()) {
					mistakes.Add(text.at, term + " has no text for " + Languages[i]);
					continue;
				}
				// English comes first in the list and is the measure for the others. Where it is
				// missing, only that is reported and no gaps.
				std::set<std::string> wanted = Gaps(text.in[0]), there = Gaps(text.in[i]);
				for (const std::string &gap : wanted) {
					if (!there.count(gap) && !text.in[0].empty())
						mistakes.Add(text.at, term + " lost " + gap + " in " + Languages[i]);
				}
				for (const std::string &gap : there) {
					if (!wanted.count(gap) && !text.in[0].empty())
						mistakes.Add(text.at, term + " has " + gap + " in " + Languages[i] + " but not in en");
				}
			}
			// emplace keeps the entry that came first, even from another file, and hands it back
			// so that the message can name its place.
			auto [first, added] = m_texts.emplace(term, text);
			if (!added)
				mistakes.Add(text.at, term + " stands already in " + first->second.at.Text());
		}
	}
}

const Texts::Text *Texts::Find(const std::string &term) const {
	auto found = m_texts.find(term);
	return found == m_texts.end() ? nullptr : &found->second;
}

// An unknown term and one without an English text both give an empty string.
std::string Texts::English(const std::string &term) const {
	const Text *text = Find(term);
	return text ? text->in[0] : "";
}

std::vector<std::string> Texts::Terms() const {
	std::vector<std::string> terms;
	for (const auto &[term, text] : m_texts)
		terms.push_back(term);
	return terms;
}

// The map sorts the terms, whichever file they stood in.
std::string Texts::Merged() const {
	std::string merged;
	for (const auto &[term, text] : m_texts) {
		merged += term + '\n';
		for (size_t i = 0; i < Languages.size(); ++i)
			merged += std::string("\t") + Languages[i] + ": " + text.in[i] + '\n';
	}
	return merged;
}
