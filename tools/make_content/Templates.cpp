/*
 * Reads the templates and the names of the drawings, and tells where the sheets ask for something
 * that these don't offer. The constructor fills three stores: the text of each template, the base
 * that it builds on, and the known pictures. The checks only read them, so they can run in any
 * order. CheckHooks and CheckCreatures both rest on HasComponent, which follows a template through
 * its bases. CheckKinds also returns the text of simple templates for kinds that have just a
 * drawing.
 */
#include "Templates.h"

#include "Files.h"

#include "board/behaviours/HookNames.h"

#include <pugixml.hpp>

#include <algorithm>

Templates::Templates(const std::filesystem::path &data, Mistakes &mistakes) {
	for (const auto &file : FilesIn(data / "templates", ".txt")) {
		for (const Block &block : ReadBlocks(file, mistakes)) {
			// The first word of the head tells what the block is and the rest is its name:
			// "template Hill like Thing" gives "template", the name "Hill" and, below, the base
			// "Thing".
			std::string what = Words(block.head.text)[0];
			std::string name = Trimmed(block.head.text.substr(what.size()));
			name = name.substr(0, name.find_first_of("("));
			name = name.substr(0, name.find(" like "));
			// The 6 is the length of " like " with both its spaces.
			if (size_t like = block.head.text.rfind(" like "); like != std::string::npos)
				m_bases[name] = Trimmed(block.head.text.substr(like + 6));
			// One without a line of its own is a template as well.
			if (what == "template")
				m_templates[name] += "";
			for (const TextLine &line : block.lines) {
				// Each row of a table is a template by itself.
				if (what == "table") {
					// The name is what stands before the first bar, but the whole line is kept, as
					// CheckKinds looks for a picture in it. The row's base is the table's name up
					// to a colon.
					m_templates[Split(line.text, '|')[0]] = line.text;
					m_bases[Split(line.text, '|')[0]] = Split(name, ':')[0];
				} else {
					// Lines are added and not replaced, so blocks with the same name make up one
					// template.
					m_templates[name] += line.text + '\n';
				}
			}
		}
	}
	for (const auto &file : FilesIn(data / "art", ".svg")) {
		m_drawings.insert(file.stem().string());
		// A breed's drawing makes a picture of each of its forms.
		if (file.parent_path().filename() != "creatures")
			continue;
		pugi::xml_document drawing;
		drawing.load_file(file.c_str());
		// Forms are parted by spaces, and only what stands before a colon counts: "young:2" in
		// Fox.svg makes "Fox_young". A drawing without data-forms gives an empty text and adds
		// just its own name.
		for (const std::string &form : Words(drawing.child("svg").attribute("data-forms").value()))
			m_drawings.insert(file.stem().string() + '_' + Split(form, ':')[0]);
	}
}

// Rows of tables are among the names, which come sorted because the store is a map.
std::vector<std::string> Templates::Names() const {
	std::vector<std::string> names;
	for (const auto &[name, text] : m_templates)
		names.push_back(name);
	return names;
}

std::string Templates::CheckKinds(const Sheets &sheets, Mistakes &mistakes) const {
	const Sheet &kinds = sheets.Kinds();
	// Content without any templates is a sketch, or a test.
	if (std::none_of(kinds.rows.begin(), kinds.rows.end(),
					 [&](const Row &kind) { return m_templates.count(kind.cells[0].text); }))
		return "";
	std::string plain;
	for (const Row &kind : kinds.rows) {
		const std::string &name = kind.cells[0].text;
		// The 5 is the length of "_Root": the kind Nexus_Grubbet1_Root looks for the picture
		// Nexus_Grubbet1.
		std::string picture = name.ends_with("_Root") ? name.substr(0, name.size() - 5) : name;
		auto found = m_templates.find(name);
		if (found == m_templates.end()) {
			// A drawing alone is enough: the kind gets a template that shows it and builds on
			// Thing. The tabs and line breaks are part of the template's format.
			if (m_drawings.count(picture))
				plain += "template " + name + " like Thing\n\tSpriteRenderer\n\t\tsprite: " + picture + '\n';
			else
				mistakes.Add(kind.at, name + " has neither a template nor a picture in art");
			continue;
		}
		// A picture is named like its kind, unless the template says otherwise.
		std::string words = found->second + ' ' + name + ' ' + picture;
		// Makes words of what the format joins, so that a name in "sprite:Rock" or between the
		// bars of a table's row can be found by itself.
		std::replace_if(words.begin(), words.end(), [](char c) { return c == '|' || c == ':' || c == ','; }, ' ');
		std::vector<std::string> all = Words(words);
		// One word that names a drawing is enough. Only the template's own text is searched, not
		// that of its base.
		if (std::none_of(all.begin(), all.end(), [&](const std::string &word) { return m_drawings.count(word); }))
			mistakes.Add(kind.at, name + " has no picture in art");
	}
	return plain;
}

// Goes from the template to its base and on. The nearest line that speaks of the component
// decides, so "without" in a template outweighs a base that has it. A line must match as a whole.
bool Templates::HasComponent(std::string name, const std::string &component) const {
	// Templates that build on each other in a circle are named by the game's own reader.
	for (std::set<std::string> seen; m_templates.count(name) && seen.insert(name).second;) {
		for (const std::string &line : Split(m_templates.at(name), '\n')) {
			if (line == component || line == "new " + component)
				return true;
			if (line == "without " + component)
				return false;
		}
		name = m_bases.count(name) ? m_bases.at(name) : "";
	}
	return false;
}

void Templates::CheckHooks(const Sheets &sheets, Mistakes &mistakes) const {
// HOOK_COMPONENTS applies NEEDS to its pairs, and the # turns both names into text, so the map
// follows the list in HookNames.h by itself.
#define NEEDS(hook, component) {#hook, #component},
	static const std::map<std::string, std::string> components = {HOOK_COMPONENTS(NEEDS)};
#undef NEEDS
	// Content without any templates is a sketch, or a test.
	if (m_templates.empty())
		return;
	for (const Sheet &sheet : sheets.All()) {
		for (size_t column = 0; column < sheet.columns.size(); ++column) {
			if (!sheet.columns[column].type.starts_with("hook "))
				continue;
			for (const Row &kind : sheet.rows) {
				const Cell &hook = kind.cells[column];
				// A hook that isn't in the map asks for no component.
				auto needed = components.find(hook.text);
				if (needed != components.end() && !HasComponent(kind.cells[0].text, needed->second))
					mistakes.Add(hook.at, kind.cells[0].text + " has the hook " + hook.text +
											  ", and so its template needs " + needed->second);
			}
		}
	}
}

void Templates::CheckCreatures(const Sheets &sheets, Mistakes &mistakes) const {
	// Content without any templates is a sketch, or a test.
	if (m_templates.empty())
		return;
	// The component may come from any base, as HasComponent looks through them all.
	auto require = [&](const Row &kind, const std::string &what, const std::string &component) {
		if (!HasComponent(kind.cells[0].text, component))
			mistakes.Add(kind.at, kind.cells[0].text + ' ' + what + ", and so its template needs " + component);
	};
	for (const Row &kind : sheets.Get("_Data_Monster Definitions").rows)
		require(kind, "is a dragon", "Monster");
	for (const Row &kind : sheets.Get("_Data_Enemy Definitions").rows)
		require(kind, "is an enemy", "Enemy");
	// Goes through all kinds, so a thing that shoots needs the launcher as much as an enemy does.
	for (const Row &kind : sheets.Kinds().rows) {
		if (!sheets.Kinds().Text(kind, "Projectile ID: Basic Attack").empty())
			require(kind, "shoots", "Component_ProjectileLauncher");
	}
	const Sheet &projectiles = sheets.Get("_Data_Projectiles");
	for (const Row &projectile : projectiles.rows) {
		// A "Prefab" that names no kind is passed over, as there is no row to report on.
		if (const Row *kind = sheets.Kinds().Find(projectiles.Text(projectile, "Prefab")))
			require(*kind, "is a shot", "Component_Projectile");
	}
}
