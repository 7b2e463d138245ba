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
	// A kind that names a hook needs the component that the hook works with.
	void CheckHooks(const Sheets &sheets, Mistakes &mistakes) const;
	// A dragon, an enemy and whatever shoots each need their component.
	void CheckCreatures(const Sheets &sheets, Mistakes &mistakes) const;
	// On the template or on one that it builds on.
	bool HasComponent(std::string name, const std::string &component) const;

private:
	std::map<std::string, std::string> m_bases;     // the template or family that one builds on
	std::map<std::string, std::string> m_templates; // with what stands in them
	std::set<std::string> m_drawings;
};
