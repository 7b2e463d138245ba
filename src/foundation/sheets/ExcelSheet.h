#pragma once

#include "foundation/collections/UberDictionary.h"

#include <array>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

// What the rows of a sheet share: its texts, its headers, and the cells that aren't empty, as views into the texts.
// Each row holds on to it.
struct ExcelSheet {
	// A cell that isn't empty.
	struct Cell {
		uint32_t column;
		std::string_view text;
	};
	// Where a row's cells lie in the list of all cells, and which text resource the row came from.
	struct Row {
		size_t firstCell;
		size_t cellCount;
		const std::string *resourceName;
	};

	// The column's number, or -1.
	int ColumnOf(std::string_view header) const;
	// A null pointer for an empty cell.
	const Cell *CellOf(size_t row, uint32_t column) const;

	std::vector<std::string> headers;
	// The columns by their headers. Of two with the same header the first counts.
	UberDictionary<std::string, uint32_t> columns{"currentRowData", "ExcelTextDatabase::ParseDataRow()"};
	std::vector<Row> rows;
	// All cells, row by row, and in each row by column.
	std::vector<Cell> cells;
	// The texts that the cells point into, and the names of their resources. A deque never moves them.
	std::deque<std::string> texts;
	std::deque<std::string> resourceNames;

private:
	// Whoever reads a sheet asks each row for the same columns, with the same texts. So the place of a text in memory
	// tells which column to try first, and the cell that a column had last is found without a search.
	mutable std::array<uint32_t, 512> m_columnByPlace{};
	mutable std::vector<uint32_t> m_cellByColumn;
	mutable size_t m_rowOfCells = SIZE_MAX;
};
