/*
 * Finds cells by row and column header in a sheet that all its rows share, and hands them out as
 * views that keep the sheet alive. A header is first turned into a column number, then the row's
 * cell in that column is looked up. Both lookups remember their last results inside the const
 * sheet, which makes it fast to read many rows for the same columns, but also means that reading
 * changes the sheet's caches.
 */
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelSheet.h"
#include "foundation/sheets/ExcelTextDatabase.h"

ExcelCell ExcelRow::operator[](std::string_view header) const {
	if (int column = m_sheet->ColumnOf(header); column >= 0)
		return CellAt(uint32_t(column));
	Globals::ReportError("Trying to access cell data for a column [" + std::string(header) +
						 "] that wasn't in the sheet: " + m_resourceName());
	return ExcelCell();
}

bool ExcelRow::HasColumn(std::string_view header) const {
	return m_sheet->ColumnOf(header) >= 0;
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
		filled += cell.HasValue();
		cells += "[" + engine::ToUpper(header) + ": " + cell.String() + "]";
	}
	return "(" + engine::ToText(filled) + " of " + engine::ToText(m_sheet->columns.Count()) + " filled)" + cells;
}

// Rows of one sheet may come from different files, so the name is kept for each row.
const std::string &ExcelRow::m_resourceName() const {
	return *m_sheet->rows[m_row].resourceName;
}

// An empty cell comes back without its header, as "(unknown)", and holds on to nothing.
ExcelCell ExcelRow::CellAt(uint32_t column) const {
	ExcelCell cell;
	if (const ExcelSheet::Cell *found = m_sheet->CellOf(m_row, column)) {
		cell.m_text = found->text;
		cell.m_columnHeader = m_sheet->headers[column];
		cell.m_owner = m_sheet;
	}
	return cell;
}

int ExcelSheet::ColumnOf(std::string_view header) const {
	// The slot is only a guess. The header found there is compared before it is used, so two texts
	// that share a slot cost a search and can't give a wrong column.
	uint32_t &likely =
		m_columnByPlace[(reinterpret_cast<uintptr_t>(header.data()) ^ header.size()) % m_columnByPlace.size()];
	if (likely < headers.size() && headers[likely] == header)
		return int(likely);
	const uint32_t *column = columns.TryGetValue(header);
	if (column)
		likely = *column;
	return column ? int(*column) : -1;
}

const ExcelSheet::Cell *ExcelSheet::CellOf(size_t row, uint32_t column) const {
	size_t first = rows[row].firstCell;
	size_t end = first + rows[row].cellCount;
	// Only a change of row refills the table, and only for the columns that this row has filled.
	if (m_rowOfCells != row) {
		m_rowOfCells = row;
		m_cellByColumn.resize(headers.size());
		for (size_t i = first; i < end; i++)
			m_cellByColumn[cells[i].column] = uint32_t(i);
	}
	// What other rows left there lies outside of this one.
	uint32_t cell = m_cellByColumn[column];
	// The column is compared as well because fresh entries are 0, which lies inside the first row.
	// If column 3 is empty there, its entry 0 leads to a cell of another column, and the answer is
	// a null pointer.
	return cell >= first && cell < end && cells[cell].column == column ? &cells[cell] : nullptr;
}

UberDictionary<std::string, ExcelCell> GetTwoColumnDictionary(const std::vector<ExcelRow> &rows,
															  std::string_view column1, std::string_view column2,
															  const char *location) {
	UberDictionary<std::string, ExcelCell> columnDictionary("columnDictionary", location);
	for (const ExcelRow &row : rows) {
		ExcelCell name = row[column1];
		ExcelCell value = row[column2];
		// A row in which both cells are empty is passed over without a report.
		if (name.HasValue() && value.HasValue())
			columnDictionary.Add(name.cellData(), value);
		else if (name.HasValue())
			Globals::ReportError("Herpaderp loading Global Variable [" + name.String() +
								 "]. The value cell in the data sheet is empty!");
		else if (value.HasValue())
			Globals::ReportError("Herpaderp loading Global Variable. Variable name is empty, but value is set to [" +
								 value.String() + "]!");
	}
	return columnDictionary;
}
