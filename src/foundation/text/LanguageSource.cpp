/*
 * Parses the texts into one array of strings per term, with the places ordered as in LANGUAGES.
 * Read carries the term it is in from line to line.
 */
#include "foundation/text/LanguageSource.h"

#include "engine/text/Strings.h"
#include "foundation/Reports.h"

namespace {

// Makes "Chinese" of "Chinese (Simplified)"; a name without a bracket is kept whole. Both Chinese
// entries thus compare equal, and IndexOfName gives the first, 1.
std::string_view WithoutRegion(std::string_view name) {
	return engine::Trim(name.substr(0, name.find('(')));
}

} // namespace

int LanguageSource::IndexOfCode(std::string_view code) {
	for (int i = 0; i < int(std::size(LANGUAGES)); i++)
		if (LANGUAGES[i].code == code)
			return i;
	return -1;
}

int LanguageSource::IndexOfName(std::string_view name) {
	for (int i = 0; i < int(std::size(LANGUAGES)); i++)
		if (WithoutRegion(LANGUAGES[i].name) == WithoutRegion(name))
			return i;
	return -1;
}

void LanguageSource::Read(std::string_view text) {
	Texts *texts = nullptr;
	for (std::string_view line : engine::Split(text, '\n')) {
		line = engine::TrimEnd(line);
		if (line.empty())
			continue;
		// A line without indentation starts a term, and the indented lines below it fill that
		// term's array.
		if (line == engine::TrimStart(line)) {
			m_terms.Add(line, {});
			texts = m_terms.TryGetValue(line);
			continue;
		}
		size_t colon = std::min(line.find(':'), line.size());
		int language = IndexOfCode(engine::Trim(line.substr(0, colon)));
		if (language < 0 || !texts)
			Globals::ReportError("A line of the texts belongs to no term or language: " + std::string(line));
		else
			texts->at(size_t(language)) = engine::Replace(engine::TrimStart(line.substr(colon + 1)), "\\n", "\n");
	}
}
