#pragma once

#include "foundation/Globals.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct ExcelSheet;

// One cell of a sheet: a text, and what the readers make of it. A conversion that fails is reported and gives the empty
// value.
class ExcelCell {
public:
	static constexpr char k_splitListChars = ',';

	ExcelCell() = default;
	explicit ExcelCell(std::string_view text, std::string_view columnHeader = "(unknown)");

	std::string_view ColumnHeader() const { return m_columnHeader; }
	std::string_view cellData() const { return m_text; }

	bool HasValue() const { return !m_text.empty(); }
	std::string String() const { return std::string(m_text); }
	std::string ToString() const { return std::string(m_text); }
	std::string StringNoSpaces() const;
	// The texts between the commas, trimmed. An empty cell has none.
	std::vector<std::string> StringArray() const;
	int Int32() const;
	float Float() const;
	bool Bool() const;
	std::optional<::RangeI> RangeI() const;
	std::optional<::RangeF> RangeF() const;
	template <class T>
	T Enum() const {
		return Globals::GetEnumValue<T>(m_text);
	}

private:
	friend class ExcelRow;

	std::string_view m_text;
	std::string_view m_columnHeader = "(unknown)";
	// Keeps the texts alive that the cell points into.
	std::shared_ptr<const void> m_owner;
};

// One row of a sheet; its cells are found by the column's header. It keeps what it needs of the sheet.
class ExcelRow {
public:
	ExcelRow(std::shared_ptr<const ExcelSheet> sheet, size_t row) : m_sheet(std::move(sheet)), m_row(row) {}

	// A column that isn't there is reported and reads as an empty cell.
	ExcelCell operator[](std::string_view header) const;
	bool HasColumn(std::string_view header) const;
	// All cells of the row by their headers.
	UberDictionary<std::string, ExcelCell> Data() const;
	std::string ToString() const;

	// The file that the row came from.
	const std::string &m_resourceName() const;

private:
	ExcelCell CellAt(uint32_t column) const;

	std::shared_ptr<const ExcelSheet> m_sheet;
	// The row's place in the sheet.
	size_t m_row;
};

// A dictionary from the first column's text to the second column's cell. Half a pair is reported and left out.
UberDictionary<std::string, ExcelCell> GetTwoColumnDictionary(const std::vector<ExcelRow> &rows,
															  std::string_view column1, std::string_view column2,
															  const char *location);

// A sheet of game data, read from one or more text resources with the same columns.
//
// A resource is text in lines: "Num Columns: 3", the headers, then for each row "ROW:" and its cells: "d:" and a text,
// "e:" and a count of empty cells, or "m:" and the count of the lines that follow as one cell. Whatever is wrong with
// it is reported; the rows before it stay.
class ExcelTextDatabase {
public:
	static constexpr std::string_view K_TOKEN_NUM_COLUMNS = "Num Columns: ";
	static constexpr std::string_view K_TOKEN_DATA = "d:";
	static constexpr std::string_view K_TOKEN_DATA_MULTILINE = "m:";
	static constexpr std::string_view K_TOKEN_EMPTY_CELL_COUNT = "e:";
	static constexpr std::string_view K_TOKEN_ROW_NUMBER = "ROW:";

	explicit ExcelTextDatabase(const std::vector<std::string> &resourceNames);

	UberDictionary<std::string, ExcelCell> GetTwoColumnDictionary(std::string_view column1,
																  std::string_view column2) const;

	std::vector<ExcelRow> Rows;
	std::vector<std::string> Headers;
	int NumColumns = -1;

private:
	class Lines;

	void ReadFile(const std::shared_ptr<ExcelSheet> &sheet, const std::string &resourceName);
	// Reads the lines before the first row, and gives back how many columns this file has.
	int ReadHeaders(ExcelSheet &sheet, Lines &lines);
	void ReadRow(ExcelSheet &sheet, Lines &lines, int columnCount);
};
