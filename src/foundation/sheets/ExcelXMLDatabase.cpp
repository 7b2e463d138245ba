/*
 * Picks one worksheet by name out of a spreadsheet saved as XML and turns its table into the same
 * sheet and row types that the text format uses, so readers needn't know the source. The first row
 * with cells gives the headers, and each later one becomes a row. All texts are copied into the
 * sheet, because the XML tree is gone when the constructor returns.
 */
#include "foundation/sheets/ExcelXMLDatabase.h"

#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelSheet.h"
#include "foundation/sheets/LoadedXmlData.h"

ExcelXMLDatabase::ExcelXMLDatabase(std::string_view resourceName, std::string_view sheetName) : m_sheetName(sheetName) {
	try {
		LoadedXmlData file(resourceName);
		// The first worksheet with the name is taken. When none bears it, Rows stays empty.
		for (auto &worksheet : file.Data().GetFirstElementWithName("Workbook")->DataItems["Worksheet"]) {
			if (worksheet->Attribute("ss:Name") == sheetName) {
				ReadTable(*worksheet->GetFirstElementWithName("Table"));
				return;
			}
		}
	} catch (const std::exception &e) {
		if (DEBUG::AllowCrashIntoDataLoading)
			throw;
		Globals::RecordException(e);
	}
}

void ExcelXMLDatabase::ReadTable(const XmlDataItem &table) {
	auto sheet = std::make_shared<ExcelSheet>();
	// Rows name the worksheet as their source here, not the file.
	sheet->resourceNames.push_back(m_sheetName);
	bool isHeader = true;
	for (auto &row : table.DataItems["Row"]) {
		auto &cells = row->DataItems["Cell"];
		if (cells.empty())
			continue;
		size_t firstCell = sheet->cells.size();
		uint32_t column = 0;
		for (auto &cell : cells) {
			auto data = cell->GetFirstElementWithName("Data");
			if (isHeader) {
				if (data->Attribute("ss:Type") != "String")
					Globals::ReportError("Trouble parsing Excel XML sheet. Found non-string header:\n" + data->Text);
				sheet->columns.Add(data->Text, column++);
				sheet->headers.push_back(data->Text);
				continue;
			}
			// Counted from 1; what it leaps over is empty.
			if (int index = cell->AttributeInt32("ss:Index"))
				column = std::max(column, uint32_t(index - 1));
			// After a cell in column 0, an ss:Index of 4 gives max(1, 3) = 3. A cell without data
			// or beyond the last header is dropped but still takes up its column.
			if (data && column < sheet->headers.size())
				sheet->cells.push_back({column, sheet->texts.emplace_back(data->Text)});
			column++;
		}
		if (!isHeader) {
			sheet->rows.push_back({firstCell, sheet->cells.size() - firstCell, &sheet->resourceNames.front()});
			Rows.emplace_back(sheet, Rows.size());
		}
		isHeader = false;
	}
}

UberDictionary<std::string, ExcelCell> ExcelXMLDatabase::GetTwoColumnDictionary(std::string_view column1,
																				std::string_view column2) const {
	return ::GetTwoColumnDictionary(Rows, column1, column2, "ExcelXMLDatabase::GetTwoColumnDictionary()");
}
