#pragma once

#include "Blocks.h"
#include "CodeNames.h"
#include "Output.h"
#include "Texts.h"

#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct Column {
	// The type is written as columns.txt explains it.
	static Column Read(const std::string &name, std::string type);

	std::string name;
	// "kind", "whole", "CategoryID" ...: what one value is
	std::string type;
	std::string standard;
	bool key = false;
	bool firstPageOnly = false;
	bool range = false;
	bool list = false;
};

struct Cell {
	std::string text;
	Place at;
};

struct Row {
	std::vector<Cell> cells; // one for each column
	Place at;
};

struct Sheet {
	std::string name, twin, word;
	std::vector<Column> columns;
	std::vector<Row> rows;

	int ColumnOf(const std::string &name) const; // -1 for none
	const std::string &Text(const Row &row, const std::string &column) const;
	// The row whose first column says this, or none.
	const Row *Find(const std::string &key) const;
};

// The game's data sheets, made from blocks that hold only the fields that matter.
class Sheets {
public:
	Sheets(const CodeNames &names, const Texts &texts, Mistakes &mistakes);

	void Read(const std::filesystem::path &folder);
	// Adds a row that no block wrote.
	void Add(const std::string &sheet, const std::map<std::string, std::string> &cells);
	// Looks at every value, and at what must fit together. Without any templates their names are not looked at.
	void Check(const std::vector<std::string> &templates);
	// Other content may ask these two once the sheets are checked.
	void CheckValue(const Column &column, const std::string &value, const Place &at);
	void CheckName(const std::string &what, const std::string &name, const std::vector<std::string> &known,
				   const Place &at);
	void Write(Output &out) const;

	const Sheet &Get(const std::string &name) const { return m_sheets.at(m_byName.at(name)); }
	// Things, dragons and enemies together, with the columns that they share.
	const Sheet &Kinds() const { return m_kinds; }
	const std::vector<Sheet> &All() const { return m_sheets; }
	std::vector<std::string> Keys(const std::string &sheet) const { return Keys(Get(sheet)); }
	static std::vector<std::string> Keys(const Sheet &sheet);

private:
	// What a block says about one column: one value for all places, or one for each.
	struct Field {
		std::vector<std::string> values;
		Place at;
	};
	using Fields = std::map<int, Field>;
	// Where a kind stands in its chain.
	struct Link {
		std::string chain, next;
		int place = 0;
	};

	// A kind as a chain's block lists it.
	struct Member {
		std::string kind;
		Sheet *sheet;
		Place at;
	};

	void ReadColumns(const std::filesystem::path &file);
	Fields FieldsOf(const Sheet &sheet, const Block &block, std::set<const Block *> seen = {});
	Sheet &SheetOfWord(const std::string &word);
	void AddKinds(const std::vector<const Block *> &blocks);
	std::vector<Member> MembersOf(const Block &chain);
	void AddChain(const Block &chain, const std::map<std::string, const Block *> &own);
	void AddKind(const Member &member, const Block *own, Fields ofItsChain);
	void AddRecipes(const std::vector<const Block *> &blocks);
	void AddTuning(const std::vector<const Block *> &blocks);
	void AddRows(Sheet &sheet, const Block &block);
	std::string Standard(const Column &column, const std::string &key, const Link &link) const;
	void SortLoot();

	void CheckChains();
	void CheckCreatures();
	void CheckHomes();
	void CheckEggBank();
	void CheckEggContent(const Place &ofTheEgg);
	void CheckBreeds();
	void CheckGoals();
	void CheckNeeds();
	void CheckScenarios();
	void CheckRewards();
	void CheckVictoryChests();
	void CheckChallenges();
	void CheckDailyRewards();
	void CheckTipHeaders();

	const CodeNames &m_names;
	const Texts &m_texts;
	Mistakes &m_mistakes;
	std::vector<Sheet> m_sheets;
	Sheet m_kinds;
	std::map<std::string, size_t> m_byName;
	std::map<std::string, const Block *> m_patterns; // what "like" can name
	std::map<std::string, Link> m_links;             // by kind
	std::vector<Block> m_blocks;
	std::map<std::string, std::vector<std::string>> m_keys; // of each sheet, while its names are looked up
};

// The line format that the game reads.
std::string SheetText(const std::vector<std::string> &headers, const std::vector<std::vector<std::string>> &rows);
