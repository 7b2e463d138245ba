/*
 * Turns blocks of text into JSON, one file for each form. Read collects all blocks and files them
 * under their forms in m_forms; then ObjectOf, SetField and ValueOf make an object of each block
 * by the fields of its form. What is wrong goes to the mistakes with its place, and the reading
 * goes on. Write only puts out the text that Read left in each form, so Read has to come first.
 */
#include "Offers.h"

#include "Files.h"

#include <algorithm>
#include <cstdlib>

#include <nlohmann/json.hpp>

void Offers::Read(const std::filesystem::path &folder) {
	std::vector<Block> blocks;
	for (const std::filesystem::path &file : FilesIn(folder, ".txt"))
		std::ranges::move(ReadBlocks(file, m_mistakes), std::back_inserter(blocks));
	for (const std::filesystem::path &file : FilesIn(folder / "pictures", ".svg"))
		m_pictures.push_back(file.stem());
	// A form may stand in another file than its blocks.
	std::ranges::stable_partition(blocks, [](const Block &block) { return block.head.text.starts_with("form "); });
	for (const Block &block : blocks) {
		std::vector<std::string> head = Words(block.head.text);
		if (head.size() != 2)
			m_mistakes.Add(block.head.at, "a block begins with a word and a name");
		else if (head[0] == "form")
			AddForm(head[1], block);
		else
			AddBlock(head[0], head[1], block);
	}
	// The objects are made only after all blocks are filed, as a field may name a block of another
	// form, and ValueOf checks it against that form's full list of names.
	for (auto &[word, form] : m_forms) {
		Json all = Json::array();
		for (size_t i = 0; i < form.blocks.size(); ++i) {
			all.push_back(ObjectOf(form, form.names[i], form.blocks[i]));
			if (word == "offer")
				CheckAssignedOffer(all.back(), form.blocks[i].head.at);
		}
		form.json = all.dump(1, '\t') + '\n';
	}
	// This parses the texts that the loop has just stored, so it can't move up.
	ComposeEvents();
}

void Offers::Write(Output &out) const {
	for (const auto &[word, form] : m_forms)
		out.Write("services/" + word + ".json", form.json);
	out.CleanUp("services", ".json");
}

void Offers::AddForm(const std::string &word, const Block &block) {
	auto [form, added] = m_forms.emplace(word, Form{.at = block.head.at});
	if (!added)
		return m_mistakes.Add(block.head.at, "the form " + word + " stands already in " + form->second.at.Text());
	for (const TextLine &line : block.lines) {
		// npos is the largest number, so the smaller of the two is the gap that comes first.
		// Single blanks belong to the name: "One Time  flag" gives the name "One Time" and the
		// type "flag".
		size_t gap = std::min(line.text.find("  "), line.text.find('\t'));
		if (gap == std::string::npos)
			m_mistakes.Add(line.at, "a field has a name and, after two blanks, a type");
		else
			form->second.fields.push_back(Column::Read(line.text.substr(0, gap), Trimmed(line.text.substr(gap))));
	}
}

void Offers::AddBlock(const std::string &word, const std::string &name, const Block &block) {
	auto found = m_forms.find(word);
	if (found == m_forms.end()) {
		std::vector<std::string> known;
		for (const auto &[other, form] : m_forms)
			known.push_back(other);
		return m_mistakes.Add(block.head.at, "no form \"" + word + '"' + DidYouMean(word, known));
	}
	Form &form = found->second;
	// names and blocks run side by side, so the index of a name is also that of its block.
	if (auto first = std::ranges::find(form.names, name); first != form.names.end()) {
		const Place &at = form.blocks[size_t(first - form.names.begin())].head.at;
		return m_mistakes.Add(block.head.at, name + " stands already in " + at.Text());
	}
	form.names.push_back(name);
	form.blocks.push_back(block);
}

Offers::Json Offers::ObjectOf(const Form &form, const std::string &name, const Block &block) {
	Json object = {{"name", name}};
	for (const TextLine &line : block.lines) {
		size_t colon = line.text.find(':');
		std::string fieldName = line.text.substr(0, colon);
		auto field = std::ranges::find(form.fields, fieldName, &Column::name);
		if (field == form.fields.end() || colon == std::string::npos) {
			std::vector<std::string> known;
			for (const Column &other : form.fields)
				known.push_back(other.name);
			m_mistakes.Add(line.at, "unknown field \"" + fieldName + '"' + DidYouMean(fieldName, known));
		} else if (object.contains(fieldName) && !field->list) {
			m_mistakes.Add(line.at, '"' + fieldName + "\" stands twice");
		} else {
			SetField(object, *field, Trimmed(line.text.substr(colon + 1)), line.at);
		}
	}
	// A key that was left out is a mistake. A list becomes [] and a flag false, unless they have a
	// standard. Any other field without a standard stays out of the object, which
	// CheckAssignedOffer can tell by contains.
	for (const Column &field : form.fields) {
		if (object.contains(field.name))
			continue;
		if (field.key)
			m_mistakes.Add(block.head.at, name + " needs \"" + field.name + '"');
		else if (!field.standard.empty() || field.list || field.type == "flag")
			SetField(object, field, field.standard, form.at);
	}
	return object;
}

// The lines of a list add up. JSON has commas of its own, so a list of it has one value on each line.
void Offers::SetField(Json &object, const Column &field, const std::string &text, const Place &at) {
	if (!field.list) {
		object[field.name] = ValueOf(field, text, at);
		return;
	}
	// emplace gives back the array that is there already, so a second line for the field adds to
	// it. An empty text leaves the list empty.
	Json &list = *object.emplace(field.name, Json::array()).first;
	for (const std::string &piece : field.type == "json" ? std::vector{text} : Split(text, ','))
		if (!text.empty())
			list.push_back(ValueOf(field, piece, at));
}

Offers::Json Offers::ValueOf(const Column &field, const std::string &text, const Place &at) {
	const std::string &type = field.type;
	if (type == "json") {
		// With false for the exceptions, bad JSON comes back as discarded. Null takes its place,
		// so that the reading can go on.
		Json value = Json::parse(text, nullptr, false);
		if (value.is_discarded())
			m_mistakes.Add(at, '"' + field.name + "\" is no JSON");
		return value.is_discarded() ? Json() : value;
	}
	if (type == "condition")
		return ConditionOf(text, at);
	if (type == "offered item")
		return OfferedItemOf(text, at);
	if (type.starts_with("one of "))
		m_sheets.CheckName(field.name, text, Words(type.substr(7)), at);
	else if (type == "served picture")
		m_sheets.CheckName("picture", text, m_pictures, at);
	else if (auto form = m_forms.find(type); form != m_forms.end())
		m_sheets.CheckName(type, text, form->second.names, at);
	else if (type != "flag" || !text.empty())
		m_sheets.CheckValue({.name = field.name, .type = type, .range = field.range}, text, at);

	if (type == "flag")
		return !text.empty();
	// Plain numbers become JSON numbers, so "50" gives 50, while a range falls through and stays a
	// text.
	if (type == "whole" && !field.range)
		return std::atoi(text.c_str());
	if (type == "number" && !field.range)
		return std::atof(text.c_str());
	// A term becomes an object with its text in each language; one that isn't found stays the bare
	// text.
	const Texts::Text *term = type == "term" ? m_texts.Find(text) : nullptr;
	if (!term)
		return text;
	Json inEach = Json::object();
	for (size_t i = 0; i < Texts::Languages.size(); ++i)
		inEach[Texts::Languages[i]] = term->in[i];
	return inEach;
}
