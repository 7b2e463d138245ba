#pragma once

#include "Sheets.h"

#include <map>

// Which templates and drawings there are, as far as their names go. The game's own reader looks at the rest.
class Templates {
public:
	explicit Templates(const std::filesystem::path &data, Mistakes &mistakes);

	std::vector<std::string> Names() const;
	// Every kind needs a drawing. Those without a template of their own look like any thing: this gives them theirs.
	std::string CheckKinds(const Sheets &sheets, Mistakes &mistakes) const;

private:
	std::map<std::string, std::string> m_templates; // with what stands in them
	std::set<std::string> m_drawings;
};
