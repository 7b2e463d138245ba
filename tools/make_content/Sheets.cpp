/*
 * Reads blocks of text into the rows of the game's sheets and writes each sheet as a text.
 * ReadColumns comes first, for the sheets' words decide where Read sends each block. FieldsOf then
 * turns a block into values by column, with what it takes over from patterns, and Standard fills
 * the columns left out. AddKinds leaves behind m_links, with the chain, next kind and place of a
 * kind, and m_kinds, with the kinds of all three sheets. Recipes need both, so the sheet of kinds
 * must stand before that of recipes.
 */
#include "Sheets.h"

#include "Files.h"

#include <algorithm>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

// The three sheets whose rows are kinds: how a chain lists such rows, and the word of their blocks.
struct KindList {
	std::string start, word;
};
const KindList KindLists[] = {{"kinds:", "kind"}, {"dragons:", "dragon"}, {"enemies:", "enemy"}};

const KindList *KindListOf(const TextLine &line) {
	for (const KindList &list : KindLists) {
		if (line.text.starts_with(list.start))
			return &list;
	}
	return nullptr;
}

bool HoldsKinds(const Sheet &sheet) {
	return std::ranges::any_of(KindLists, [&](const KindList &list) { return list.word == sheet.word; });
}

} // namespace

// The type is taken apart from its end, so the marks must stand in this order: brackets, "..",
// "*", " first", and " = " with the standard. "whole..* first = 3" gives the type "whole" as a
// range and a key, filled on the first page only, with the standard "3". "[kind]" gives a list of
// the type "kind".
Column Column::Read(const std::string &name, std::string type) {
	Column column{.name = name};
	if (size_t standard = type.find(" = "); standard != std::string::npos) {
		column.standard = type.substr(standard + 3);
		type.resize(standard);
	}
	auto ends = [&](const std::string &ending) {
		bool is = type.ends_with(ending);
		if (is)
			type.resize(type.size() - ending.size());
		return is;
	};
	column.firstPageOnly = ends(" first");
	column.key = ends("*");
	column.range = ends("..");
	column.list = ends("]");
	column.type = column.list ? type.substr(1) : type;
	return column;
}

int Sheet::ColumnOf(const std::string &name) const {
	for (size_t i = 0; i < columns.size(); ++i) {
		if (columns[i].name == name)
			return int(i);
	}
	return -1;
}

const std::string &Sheet::Text(const Row &row, const std::string &column) const {
	// An unknown column throws here, because -1 turns into an index far beyond the end.
	return row.cells.at(ColumnOf(column)).text;
}

// The first cell is the key. The pointer leads into rows, so it holds only until a row is added.
const Row *Sheet::Find(const std::string &key) const {
	for (const Row &row : rows) {
		if (row.cells[0].text == key)
			return &row;
	}
	return nullptr;
}

Sheets::Sheets(const CodeNames &names, const Texts &texts, Mistakes &mistakes)
	: m_names(names), m_texts(texts), m_mistakes(mistakes) {}

void Sheets::Read(const fs::path &folder) {
	ReadColumns(folder / "columns.txt");
	for (const fs::path &file : FilesIn(folder, ".txt")) {
		if (file.filename() == "columns.txt")
			continue;
		for (Block &block : ReadBlocks(file, m_mistakes))
			m_blocks.push_back(std::move(block));
	}

	// From here on m_patterns and bySheet point to the blocks in m_blocks, which must stay where
	// they are.
	std::map<std::string, std::vector<const Block *>> bySheet;
	std::vector<std::string> words{"chain", "pattern"};
	for (const Sheet &sheet : m_sheets)
		words.push_back(sheet.word);
	for (const Block &block : m_blocks) {
		std::vector<std::string> head = Words(block.head.text);
		auto sheet = std::find_if(m_sheets.begin(), m_sheets.end(), [&](const Sheet &s) { return s.word == head[0]; });
		// A lone word that belongs to no sheet is a kind. Kinds, dragons, enemies and chains all
		// go to the first sheet, which therefore has to be the one with the word "kind", or
		// AddKinds would not get them.
		if (head[0] == "pattern" && head.size() == 2)
			m_patterns[head[1]] = &block;
		else if (head[0] == "chain" || (sheet == m_sheets.end() ? head.size() == 1 : HoldsKinds(*sheet)))
			bySheet[m_sheets[0].name].push_back(&block);
		else if (sheet != m_sheets.end())
			bySheet[sheet->name].push_back(&block);
		else
			m_mistakes.Add(block.head.at, "no block begins with \"" + head[0] + '"' + DidYouMean(head[0], words));
	}
	// The sheets of dragons and enemies get no blocks here, as AddKinds fills them.
	for (Sheet &sheet : m_sheets) {
		const std::vector<const Block *> &blocks = bySheet[sheet.name];
		if (sheet.word == "kind")
			AddKinds(blocks);
		else if (sheet.word == "recipe")
			AddRecipes(blocks);
		else if (sheet.word == "tuning")
			AddTuning(blocks);
		else
			for (const Block *block : blocks)
				AddRows(sheet, *block);
	}
	SortLoot();
}

void Sheets::ReadColumns(const fs::path &file) {
	for (const Block &block : ReadBlocks(file, m_mistakes)) {
		Sheet sheet;
		sheet.name = Trimmed(block.head.text.substr(block.head.text.find(' ')));
		for (const TextLine &line : block.lines) {
			size_t gap = std::min(line.text.find("  "), line.text.find('\t'));
			std::string name = line.text.substr(0, gap), type = Trimmed(line.text.substr(gap));
			if (name == "rows") {
				sheet.word = type;
			} else if (name == "twin") {
				sheet.twin = type;
			} else if (name == "all of") {
				// This replaces the columns gathered so far, so it has to stand ahead of the
				// sheet's own ones. Shared columns thus have the same index in both sheets, which
				// AddChain and AddKind rely on.
				sheet.columns = Get(type).columns;
			} else {
				sheet.columns.push_back(Column::Read(name, type));
			}
		}
		m_byName[sheet.name] = m_sheets.size();
		m_sheets.push_back(sheet);
	}
	if (m_sheets.empty())
		throw std::runtime_error("no sheets in " + file.string());
}

// Own lines win over those of a pattern, wherever "like" stands: merge leaves alone a column that
// is there already, and a later line overwrites it. Of two patterns the first wins. Each path has
// its own copy of seen, so two patterns may share a third, and only a block that comes back to
// itself is reported.
Sheets::Fields Sheets::FieldsOf(const Sheet &sheet, const Block &block, std::set<const Block *> seen) {
	Fields fields;
	seen.insert(&block);
	for (const TextLine &line : block.lines) {
		if (KindListOf(line) && block.head.text.starts_with("chain "))
			continue;
		if (line.text.starts_with("like ")) {
			std::string other = Trimmed(line.text.substr(5));
			auto found = m_patterns.find(other);
			std::vector<std::string> known;
			for (const auto &[name, pattern] : m_patterns)
				known.push_back(name);
			if (found == m_patterns.end())
				m_mistakes.Add(line.at, "no pattern or kind \"" + other + "\" to be like" + DidYouMean(other, known));
			else if (seen.count(found->second))
				m_mistakes.Add(line.at, other + " is itself like this one");
			else
				fields.merge(FieldsOf(sheet, *found->second, seen));
			continue;
		}
		// Names of columns hold colons themselves, so the longest one that fits is meant.
		int column = -1;
		// With the columns "A" and "A:B", the line "A:B: 3" fits both and goes to the second.
		for (size_t i = 0; i < sheet.columns.size(); ++i) {
			const std::string &name = sheet.columns[i].name;
			if (line.text.starts_with(name + ':') && (column < 0 || name.size() > sheet.columns[column].name.size()))
				column = int(i);
		}
		if (column < 0) {
			std::vector<std::string> known;
			for (const Column &c : sheet.columns)
				known.push_back(c.name);
			std::string name = line.text, hint;
			// Cuts the line at its colons, from the last one back, until a column comes near:
			// "Nme: a:b" is tried as "Nme: a", then as "Nme".
			for (size_t colon = line.text.rfind(':'); colon != std::string::npos && colon > 0 && hint.empty();
				 colon = line.text.rfind(':', colon - 1)) {
				name = line.text.substr(0, colon);
				hint = DidYouMean(name, known);
			}
			m_mistakes.Add(line.at, "unknown column \"" + name + '"' + hint);
			continue;
		}
		fields[column] = {Split(line.text.substr(sheet.columns[column].name.size() + 1), '|'), line.at};
	}
	return fields;
}

// What a column says when a block leaves it out: the first of the alternatives whose gaps can all be filled.
std::string Sheets::Standard(const Column &column, const std::string &key, const Link &link) const {
	// With the standard "{chain}_{place} or {key}", the second kind of the chain Tree gets
	// "Tree_2", and a kind without a chain gets its own name, as an empty gap rules out the first
	// alternative. Places count from 1, so 0 means none. When no alternative can be filled, the
	// column is empty.
	std::string rest = column.standard;
	while (!rest.empty()) {
		size_t end = rest.find(" or ");
		std::string text = rest.substr(0, end);
		rest = end == std::string::npos ? "" : rest.substr(end + 4);
		bool filled = true;
		auto fill = [&](const std::string &gap, const std::string &with) {
			if (size_t at = text.find(gap); at != std::string::npos) {
				text.replace(at, gap.size(), with);
				filled = filled && !with.empty();
			}
		};
		fill("{key}", key);
		fill("{chain}", link.chain);
		fill("{next}", link.next);
		fill("{place}", link.place ? std::to_string(link.place) : "");
		if (filled)
			return text;
	}
	return "";
}

Sheet &Sheets::SheetOfWord(const std::string &word) {
	auto sheet = std::find_if(m_sheets.begin(), m_sheets.end(), [&](const Sheet &s) { return s.word == word; });
	if (sheet == m_sheets.end())
		throw std::runtime_error("no sheet has the rows " + word);
	return *sheet;
}

void Sheets::AddKinds(const std::vector<const Block *> &blocks) {
	// m_kinds is a copy with the columns of kinds, and will hold dragons and enemies as well.
	m_kinds = SheetOfWord("kind");
	std::map<std::string, const Block *> own;
	for (const Block *block : blocks) {
		std::vector<std::string> head = Words(block->head.text);
		if (head[0] == "chain")
			continue;
		if (auto [first, added] = own.emplace(head.back(), block); !added)
			m_mistakes.Add(block->head.at, head.back() + " stands already in " + first->second->head.at.Text());
	}
	// From now on a block can be like a kind. A pattern of the same name stays, as emplace doesn't
	// replace it.
	for (const auto &[kind, block] : own)
		m_patterns.emplace(kind, block);

	// All links come before the first row, because Standard asks for them. The chain "a b c" gives
	// a the next kind b and place 1, and c no next kind and place 3.
	for (const Block *block : blocks) {
		std::vector<std::string> head = Words(block->head.text);
		if (head[0] != "chain" || head.size() != 2)
			continue;
		std::vector<Member> members = MembersOf(*block);
		for (size_t i = 0; i < members.size(); ++i) {
			Link link{head[1], i + 1 < members.size() ? members[i + 1].kind : "", int(i) + 1};
			if (auto [first, added] = m_links.emplace(members[i].kind, link); !added)
				m_mistakes.Add(members[i].at,
							   members[i].kind + " has a place already, in the chain " + first->second.chain);
		}
	}
	// A block whose kind has a chain is passed over here, since AddChain brings it in together
	// with what the chain says.
	for (const Block *block : blocks) {
		std::vector<std::string> head = Words(block->head.text);
		if (head[0] == "chain")
			AddChain(*block, own);
		else if (!m_links.count(head.back()))
			AddKind({head.back(), &SheetOfWord(head.size() > 1 ? head[0] : "kind"), block->head.at}, block, {});
	}
}

std::vector<Sheets::Member> Sheets::MembersOf(const Block &chain) {
	std::vector<Member> members;
	// Several lists in one chain make one sequence: "kinds: egg" and then "dragons: d1 d2" puts d2
	// at place 3.
	for (const TextLine &line : chain.lines) {
		if (const KindList *list = KindListOf(line)) {
			for (const std::string &kind : Words(line.text.substr(list->start.size())))
				members.push_back({kind, &SheetOfWord(list->word), line.at});
		}
	}
	return members;
}

// The block may name the columns of its widest sheet; an egg passes over those that only dragons have.
void Sheets::AddChain(const Block &chain, const std::map<std::string, const Block *> &own) {
	std::vector<Member> members = MembersOf(chain);
	if (members.empty())
		return m_mistakes.Add(chain.head.at, "a chain needs \"kinds:\" with its kinds in order");
	const Sheet *widest = &SheetOfWord("kind");
	for (const Member &member : members) {
		if (member.sheet->word == "kind" || member.sheet == widest)
			continue;
		if (widest->word != "kind")
			return m_mistakes.Add(member.at, "a chain can't hold both dragons and enemies");
		widest = member.sheet;
	}
	// The indexes are those of the widest sheet. AddKind asks only for the columns of the member's
	// own sheet, so the others have no effect there.
	Fields fields = FieldsOf(*widest, chain);
	// One value is for all places, otherwise each place needs its own: "1|2|3" suits a chain of
	// three, but in a chain of four it is reported and dropped.
	std::erase_if(fields, [&](const auto &entry) {
		size_t count = entry.second.values.size();
		bool fits = count == 1 || count == members.size();
		if (!fits)
			m_mistakes.Add(entry.second.at,
						   std::to_string(count) + " values for " + std::to_string(members.size()) + " places");
		return !fits;
	});
	for (size_t place = 0; place < members.size(); ++place) {
		Fields ofPlace;
		for (const auto &[column, field] : fields)
			ofPlace[column] = {{field.values[field.values.size() == 1 ? 0 : place]}, field.at};
		auto block = own.find(members[place].kind);
		AddKind(members[place], block == own.end() ? nullptr : block->second, ofPlace);
	}
}

// What the kind's own block says comes before what its chain says.
void Sheets::AddKind(const Member &member, const Block *own, Fields ofItsChain) {
	// The first row of a kind stays, even when the kind is named in two chains.
	if (m_kinds.Find(member.kind))
		return;
	Sheet &sheet = *member.sheet;
	Fields fields = own ? FieldsOf(sheet, *own) : Fields();
	for (auto &[column, field] : fields) {
		if (field.values.size() > 1)
			m_mistakes.Add(field.at, "a single kind has one value, not " + std::to_string(field.values.size()));
	}
	fields.merge(ofItsChain);
	Row row{{}, own ? own->head.at : member.at};
	for (size_t i = 0; i < sheet.columns.size(); ++i) {
		if (auto field = fields.find(int(i)); field != fields.end())
			row.cells.push_back({field->second.values[0], field->second.at});
		else
			row.cells.push_back(
				{i ? Standard(sheet.columns[i], member.kind, m_links[member.kind]) : member.kind, row.at});
	}
	sheet.rows.push_back(row);
	// The full row is in its own sheet by now; cut to the columns of kinds it goes to m_kinds as
	// well. This needs each wider sheet to begin with those same columns.
	row.cells.resize(m_kinds.columns.size());
	m_kinds.rows.push_back(row);
}

// Three of a kind give the next one of their chain; a block of its own says otherwise.
void Sheets::AddRecipes(const std::vector<const Block *> &blocks) {
	Sheet &sheet = m_sheets[m_byName.at("_Data_Combos")];
	std::map<std::string, const Block *> own;
	for (const Block *block : blocks)
		own[Words(block->head.text).back()] = block;
	auto addRow = [&](const std::string &kind, const Place &at) {
		Fields fields;
		if (auto block = own.find(kind); block != own.end())
			fields = FieldsOf(sheet, *block->second);
		Row row{{}, at};
		for (size_t i = 0; i < sheet.columns.size(); ++i) {
			if (auto field = fields.find(int(i)); field != fields.end())
				row.cells.push_back({field->second.values[0], field->second.at});
			else
				row.cells.push_back({i ? Standard(sheet.columns[i], kind, m_links[kind]) : kind, at});
		}
		// The second cell is taken for the Default Output, so that column must keep its position.
		if (row.cells[1].text.empty())
			m_mistakes.Add(at, "the recipe of " + kind + " needs a Default Output");
		sheet.rows.push_back(row);
	};
	// Rows follow the order of m_kinds. The last kind of a chain has no next one, and gets a
	// recipe only from a block of its own. Each kind is struck from own, so what remains there
	// names no kind.
	for (const Row &kind : m_kinds.rows) {
		const std::string &name = kind.cells[0].text;
		auto block = own.find(name);
		if (block != own.end())
			addRow(name, block->second->head.at);
		else if (!m_links[name].next.empty())
			addRow(name, kind.at);
		own.erase(name);
	}
	for (const auto &[kind, block] : own)
		m_mistakes.Add(block->head.at, "no kind \"" + kind + '"' + DidYouMean(kind, Keys(m_kinds)));
}

void Sheets::AddTuning(const std::vector<const Block *> &blocks) {
	Sheet &sheet = m_sheets[m_byName.at("_Data_Globals")];
	Fields fields;
	for (const Block *block : blocks)
		fields.merge(FieldsOf(sheet, *block));
	Row row;
	for (size_t i = 0; i < sheet.columns.size(); ++i) {
		Cell cell;
		if (auto field = fields.find(int(i)); field != fields.end())
			cell = {field->second.values[0], field->second.at};
		if (cell.text.empty() && !blocks.empty())
			m_mistakes.Add(cell.at.line ? cell.at : blocks[0]->head.at,
						   '"' + sheet.columns[i].name + "\" needs a value");
		row.cells.push_back(cell);
	}
	sheet.rows.push_back(row);
}

// One row, or one for each page where a field has several values.
void Sheets::AddRows(Sheet &sheet, const Block &block) {
	Fields fields = FieldsOf(sheet, block);
	std::vector<std::string> head = Words(block.head.text);
	// With "1|2|3" in one field and "x" in another there are three rows, and each has the "x".
	size_t pages = 1;
	for (const auto &[column, field] : fields)
		pages = std::max(pages, field.values.size());
	for (size_t page = 0; page < pages; ++page) {
		Row row{{}, block.head.at};
		size_t word = 1;
		for (size_t i = 0; i < sheet.columns.size(); ++i) {
			const Column &column = sheet.columns[i];
			Cell cell{"", block.head.at};
			if (auto field = fields.find(int(i)); field != fields.end()) {
				const std::vector<std::string> &values = field->second.values;
				if (values.size() != 1 && values.size() != pages && !page)
					m_mistakes.Add(field->second.at,
								   std::to_string(values.size()) + " values for " + std::to_string(pages) + " pages");
				cell = {values.size() == 1 ? values[0] : page < values.size() ? values[page] : "", field->second.at};
			} else if (column.key && word < head.size()) {
				// The names after the block's first word fill the key columns from left to right,
				// save those that a field sets.
				cell.text = head[word++];
			} else {
				cell.text = Standard(column, head.size() > 1 ? head[1] : "", {});
			}
			if (page && column.firstPageOnly)
				cell.text.clear();
			row.cells.push_back(cell);
		}
		if (word != head.size())
			m_mistakes.Add(block.head.at, "\"" + block.head.text + "\" has more names than the sheet has keys");
		sheet.rows.push_back(row);
	}
}

// A table that names another one must come after it, or the game takes the name for a kind.
void Sheets::SortLoot() {
	Sheet &sheet = m_sheets[m_byName.at("_Data_Loot Tables")];
	std::vector<Row> left = std::move(sheet.rows);
	sheet.rows.clear();
	// Each turn moves the first row that names none of the tables still left. If A names B and
	// stands before it, A waits, B goes, and then A goes. When no row can go, this is reported,
	// and the rows still left stay out of the sheet.
	while (!left.empty()) {
		std::set<std::string> waiting;
		for (const Row &row : left)
			waiting.insert(row.cells[0].text);
		auto ready = std::find_if(left.begin(), left.end(), [&](const Row &row) {
			return std::none_of(row.cells.begin() + 1, row.cells.end(),
								[&](const Cell &cell) { return waiting.count(cell.text); });
		});
		if (ready == left.end()) {
			m_mistakes.Add(left[0].at, left[0].cells[0].text + " holds itself, by way of its own tables");
			return;
		}
		sheet.rows.push_back(*ready);
		left.erase(ready);
	}
}

void Sheets::Add(const std::string &name, const std::map<std::string, std::string> &cells) {
	Sheet &sheet = m_sheets[m_byName.at(name)];
	// No standards are filled in here: a column that isn't named stays empty, and an unknown one
	// throws.
	Row row{std::vector<Cell>(sheet.columns.size()), {}};
	for (const auto &[column, text] : cells)
		row.cells.at(sheet.ColumnOf(column)).text = text;
	sheet.rows.push_back(row);
}

std::vector<std::string> Sheets::Keys(const Sheet &sheet) {
	std::vector<std::string> keys;
	for (const Row &row : sheet.rows) {
		if (!row.cells[0].text.empty())
			keys.push_back(row.cells[0].text);
	}
	return keys;
}

void Sheets::Write(Output &out) const {
	for (const Sheet &sheet : m_sheets) {
		std::vector<std::string> headers;
		std::vector<std::vector<std::string>> rows;
		if (sheet.word == "tuning") {
			headers = {"Variable", "Value"};
			// This sheet lies on its side, with a row for each variable. The first row is there
			// because AddTuning adds one even without blocks.
			for (size_t i = 0; i < sheet.columns.size(); ++i)
				rows.push_back({sheet.columns[i].name, sheet.rows[0].cells[i].text});
		} else {
			for (const Column &column : sheet.columns)
				headers.push_back(column.name);
			for (const Row &row : sheet.rows) {
				rows.emplace_back();
				for (const Cell &cell : row.cells)
					rows.back().push_back(cell.text);
			}
		}
		out.Write("sheets/" + sheet.name + ".txt", SheetText(headers, rows));
		if (!sheet.twin.empty())
			out.Write("sheets/" + sheet.twin + ".txt", SheetText(headers, {}));
	}
}

std::string SheetText(const std::vector<std::string> &headers, const std::vector<std::vector<std::string>> &rows) {
	std::string text = "Num Columns: " + std::to_string(headers.size()) + "\r\n";
	for (const std::string &header : headers)
		text += header + "\r\n";
	for (const std::vector<std::string> &row : rows) {
		text += "ROW:\r\n";
		int empty = 0;
		// Empty cells are counted and written as one line before the next full cell or at the end
		// of the row: "a", "", "", "b", "" becomes d:a, e:2, d:b, e:1.
		auto flush = [&] {
			if (empty)
				text += "e:" + std::to_string(empty) + "\r\n";
			empty = 0;
		};
		for (const std::string &cell : row) {
			if (cell.empty()) {
				++empty;
				continue;
			}
			flush();
			text += "d:" + cell + "\r\n";
		}
		flush();
	}
	return text;
}
