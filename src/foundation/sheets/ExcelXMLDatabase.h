#pragma once

#include "foundation/sheets/ExcelTextDatabase.h"

class XmlDataItem;

// A sheet out of a spreadsheet that was saved as XML.
class ExcelXMLDatabase {
public:
	ExcelXMLDatabase(std::string_view resourceName, std::string_view sheetName);

	const std::string &SheetName() const { return m_sheetName; }
	UberDictionary<std::string, ExcelCell> GetTwoColumnDictionary(std::string_view column1,
																  std::string_view column2) const;

	std::vector<ExcelRow> Rows;

private:
	void ReadTable(const XmlDataItem &table);

	std::string m_sheetName;
};
