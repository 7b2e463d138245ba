#include "Templates.h"

#include "Files.h"

#include <pugixml.hpp>

#include <algorithm>

Templates::Templates(const std::filesystem::path &data, Mistakes &mistakes) {
	for (const auto &file : FilesIn(data / "templates", ".txt")) {
		for (const Block &block : ReadBlocks(file, mistakes)) {
			std::string what = Words(block.head.text)[0];
			std::string name = Trimmed(block.head.text.substr(what.size()));
			name = name.substr(0, name.find_first_of("("));
			name = name.substr(0, name.find(" like "));
			// One without a line of its own is a template as well.
			if (what == "template")
				m_templates[name] += "";
			for (const TextLine &line : block.lines) {
				// Each row of a table is a template by itself.
				if (what == "table")
					m_templates[Split(line.text, '|')[0]] = line.text;
				else
					m_templates[name] += line.text + '\n';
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
		for (const std::string &form : Words(drawing.child("svg").attribute("data-forms").value()))
			m_drawings.insert(file.stem().string() + '_' + Split(form, ':')[0]);
	}
}

std::vector<std::string> Templates::Names() const {
	std::vector<std::string> names;
	for (const auto &[name, text] : m_templates)
		names.push_back(name);
	return names;
}

std::string Templates::CheckKinds(const Sheets &sheets, Mistakes &mistakes) const {
	const Sheet &kinds = sheets.Get("_Data_Object Definitions");
	// Content without any templates is a sketch, or a test.
	if (std::none_of(kinds.rows.begin(), kinds.rows.end(),
					 [&](const Row &kind) { return m_templates.count(kind.cells[0].text); }))
		return "";
	std::string plain;
	for (const Row &kind : kinds.rows) {
		const std::string &name = kind.cells[0].text;
		std::string picture = name.ends_with("_Root") ? name.substr(0, name.size() - 5) : name;
		auto found = m_templates.find(name);
		if (found == m_templates.end()) {
			if (m_drawings.count(picture))
				plain += "template " + name + " like Thing\n\tSpriteRenderer\n\t\tsprite: " + picture + '\n';
			else
				mistakes.Add(kind.at, name + " has neither a template nor a picture in art");
			continue;
		}
		// A picture is named like its kind, unless the template says otherwise.
		std::string words = found->second + ' ' + name + ' ' + picture;
		std::replace_if(
			words.begin(), words.end(), [](char c) { return c == '|' || c == ':' || c == ','; }, ' ');
		std::vector<std::string> all = Words(words);
		if (std::none_of(all.begin(), all.end(), [&](const std::string &word) { return m_drawings.count(word); }))
			mistakes.Add(kind.at, name + " has no picture in art");
	}
	return plain;
}
