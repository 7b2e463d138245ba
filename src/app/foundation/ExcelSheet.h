#pragma once

#include "app/foundation/UberDictionary.h"

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

// What the rows of a sheet share: its texts, its headers, and the cells that aren't empty, as views into the texts. Each
// row holds on to it.
struct ExcelSheet {
	struct Cell {
		uint32_t column;
		std::string_view text;
	};
	struct Row {
		size_t firstCell;
		size_t cellCount;
		const std::string *resourceName;
	};

	std::vector<std::string> headers;
	// By header. The first column of a name counts.
	UberDictionary<std::string, uint32_t> columns{"currentRowData", "ExcelTextDatabase::ParseDataRow()"};
	std::vector<Row> rows;
	// Row by row, and in each by column.
	std::vector<Cell> cells;
	// These never move.
	std::deque<std::string> texts;
	std::deque<std::string> resourceNames;
};
