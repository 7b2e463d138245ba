/*
 * Reads cells out of a sheet that its rows share. A row holds only the sheet and its own index; a
 * header is turned into a column number through the sheet's columns, and CellAt then looks that
 * column up among the row's stored cells. Empty cells are not stored, so a column without an entry
 * gives an empty cell.
 */
#include "app/foundation/ExcelSheet.h"
#include "app/foundation/ExcelTextDatabase.h"
#include "engine/text/Strings.h"
#include "ui/GuiManager.h"

#include <algorithm>

ExcelCell ExcelRow::operator[](std::string_view header) const {
	if (const uint32_t *column = m_sheet->columns.TryGetValue(header))
		return CellAt(*column);
	// An unknown header is reported, while a known header with an empty cell is not; the caller
	// gets an empty cell either way.
	GuiManager::ErrorMessage("Trying to access cell data for a column [" + std::string(header) +
							 "] that wasn't in the sheet: " + m_resourceName());
	return ExcelCell();
}

bool ExcelRow::HasColumn(std::string_view header) const {
	return m_sheet->columns.ContainsKey(header);
}

UberDictionary<std::string, ExcelCell> ExcelRow::Data() const {
	UberDictionary<std::string, ExcelCell> data("currentRowData", "ExcelTextDatabase::ParseDataRow()");
	for (auto &[header, column] : m_sheet->columns)
		data.Add(header, CellAt(column));
	return data;
}

std::string ExcelRow::ToString() const {
	std::string cells;
	int filled = 0;
	for (auto &[header, column] : m_sheet->columns) {
		ExcelCell cell = CellAt(column);
		// HasValue counts as 0 or 1 here, so the sum is the number of filled cells.
		filled += cell.HasValue();
		cells += "[" + engine::ToUpper(header) + ": " + cell.String() + "]";
	}
	return "(" + engine::ToText(filled) + " of " + engine::ToText(m_sheet->columns.Count()) + " filled)" + cells;
}

const std::string &ExcelRow::m_resourceName() const {
	return *m_sheet->rows[m_row].resourceName;
}

ExcelCell ExcelRow::CellAt(uint32_t column) const {
	const ExcelSheet::Row &row = m_sheet->rows[m_row];
	auto begin = m_sheet->cells.begin() + ptrdiff_t(row.firstCell);
	auto end = begin + ptrdiff_t(row.cellCount);
	// The binary search relies on the row's cells being sorted by column. It stops at the first
	// cell that is not before the wanted one: with cells in columns 0, 2 and 5, a search for 3
	// stops at 5, so the column must be compared again below.
	auto found = std::lower_bound(
		begin, end, column, [](const ExcelSheet::Cell &cell, uint32_t wanted) { return cell.column < wanted; });
	ExcelCell cell;
	if (found != end && found->column == column) {
		cell.m_text = found->text;
		cell.m_columnHeader = m_sheet->headers[column];
		cell.m_owner = m_sheet;
	}
	return cell;
}

UberDictionary<std::string, ExcelCell> GetTwoColumnDictionary(const std::vector<ExcelRow> &rows,
	std::string_view column1, std::string_view column2, const char *location) {
	UberDictionary<std::string, ExcelCell> columnDictionary("columnDictionary", location);
	for (const ExcelRow &row : rows) {
		ExcelCell name = row[column1];
		ExcelCell value = row[column2];
		// Only a complete pair is added. A row with just one half is reported and left out, and a
		// row with neither is skipped silently.
		if (name.HasValue() && value.HasValue())
			columnDictionary.Add(name.cellData(), value);
		else if (name.HasValue())
			GuiManager::ErrorMessage("Herpaderp loading Global Variable [" + name.String() +
									 "]. The value cell in the data sheet is empty!");
		else if (value.HasValue())
			GuiManager::ErrorMessage("Herpaderp loading Global Variable. Variable name is empty, but value is set to [" +
									 value.String() + "]!");
	}
	return columnDictionary;
}
