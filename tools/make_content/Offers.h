#pragma once

#include "Sheets.h"

#include <nlohmann/json_fwd.hpp>

// What the services of this machine have on offer. A block "form WORD" lists the fields that the blocks "WORD NAME" may
// have, with the types of the sheets' columns. All blocks of a word become one JSON array, which the services read.
class Offers {
public:
	// The sheets are checked already.
	Offers(Sheets &sheets, const Texts &texts, Mistakes &mistakes)
		: m_sheets(sheets), m_texts(texts), m_mistakes(mistakes) {}

	void Read(const std::filesystem::path &folder);
	void Write(Output &out) const;

private:
	using Json = nlohmann::ordered_json;
	struct Form {
		std::vector<Column> fields;
		Place at;
		std::vector<Block> blocks;
		std::vector<std::string> names;
		std::string json;
	};

	void AddForm(const std::string &word, const Block &block);
	void AddBlock(const std::string &word, const std::string &name, const Block &block);
	void ComposeEvents();
	Json ObjectOf(const Form &form, const std::string &name, const Block &block);
	void SetField(Json &object, const Column &field, const std::string &text, const Place &at);
	Json ValueOf(const Column &field, const std::string &text, const Place &at);
	// These three know the offers that the parent firm assigns.
	Json ConditionOf(const std::string &text, const Place &at);
	Json OfferedItemOf(const std::string &text, const Place &at);
	void CheckAssignedOffer(const Json &offer, const Place &at);

	Sheets &m_sheets;
	const Texts &m_texts;
	Mistakes &m_mistakes;
	std::map<std::string, Form> m_forms;
	// The names of the drawings in the folder "pictures".
	std::vector<std::string> m_pictures;
};
