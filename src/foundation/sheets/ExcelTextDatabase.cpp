/*
 * Reads line-based text resources into one shared sheet and makes a row object for each row in
 * them. For each file the headers come first, because they tell how many cells each row must fill,
 * and then rows follow while complete lines are left. The first file that is read sets the headers
 * and the number of columns; later ones are compared with it, and their cells are placed by
 * position. A broken format throws, which ends the whole load, later files included, but keeps the
 * rows finished so far. Cells are views into texts that the sheet owns.
 */
#include "foundation/sheets/ExcelTextDatabase.h"

#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/assets/Bundled.h"
#include "foundation/assets/TextAsset.h"
#include "foundation/sheets/ExcelSheet.h"

namespace {

// A sheet's text that is not in its format.
class SheetError : public engine::Exception {
public:
	using Exception::Exception;
};

} // namespace

// The lines of a file, split at line feeds alone.
class ExcelTextDatabase::Lines {
public:
	Lines(std::string_view text, const std::string &file) : m_rest(text), m_file(file) {}

	// Whether more than the piece behind the last line feed is left.
	bool HasRow() const { return !m_ended && m_rest.find('\n') != m_rest.npos; }

	// Gives the piece behind the last line feed too, but only once: "a\nb" yields "a", then "b",
	// and a third call fails.
	std::string_view Next() {
		if (m_ended)
			Fail("the file ends too early");
		size_t end = m_rest.find('\n');
		std::string_view line = m_rest.substr(0, end);
		m_ended = end == m_rest.npos;
		m_rest.remove_prefix(m_ended ? 0 : end + 1);
		m_parseLineIndex++;
		return line;
	}
	// Several as one text with their breaks.
	std::string_view Next(int count) {
		if (count < 1)
			Fail("a cell needs at least one line");
		std::string_view first = Next();
		std::string_view last = first;
		for (int i = 1; i < count; i++)
			last = Next();
		// Both lines are views into the same text, so the span from the start of the first to the
		// end of the last holds the breaks between them without a copy.
		return {first.data(), size_t(last.data() - first.data()) + last.size()};
	}

	int ToCount(std::string_view text) const {
		std::optional<int> count = engine::ParseInt(text);
		// The quoted text is cut at 100 characters, since a damaged file may have a very long line
		// here.
		if (!count)
			Fail("\"" + std::string(text.substr(0, 100)) + "\" is no whole number");
		return *count;
	}
	[[noreturn]] void Fail(const std::string &what) const {
		throw SheetError(m_file + ", line " + engine::ToText(m_parseLineIndex) + ": " + what);
	}
	const std::string &File() const { return m_file; }

private:
	std::string_view m_rest;
	bool m_ended = false;
	// The number of the line that was read last, counted from 1.
	int m_parseLineIndex = 0;
	// Only a reference, so the name must outlive the reader.
	const std::string &m_file;
};

// Files come with either kind of line end.
static std::string_view WithoutCarriageReturn(std::string_view line) {
	// The comparison counts as 1 or 0, so exactly one carriage return is taken off, if there is
	// one.
	return line.substr(0, line.size() - line.ends_with('\r'));
}

ExcelTextDatabase::ExcelTextDatabase(const std::vector<std::string> &resourceNames) {
	if (resourceNames.empty()) {
		Globals::ReportError("Trying to load ExcelTextDatabase from a null or empty set of strings. No resource names "
							 "were passed in to load!");
		return;
	}
	auto sheet = std::make_shared<ExcelSheet>();
	try {
		// The name is copied into the sheet first, because each row keeps a pointer to it for as
		// long as the sheet lives.
		for (const std::string &name : resourceNames)
			ReadFile(sheet, sheet->resourceNames.emplace_back(name));
	} catch (const std::exception &e) {
#ifndef NDEBUG
		if (DEBUG::AllowCrashIntoDataLoading)
			throw;
#endif
		Globals::RecordException(e);
	}
}

void ExcelTextDatabase::ReadFile(const std::shared_ptr<ExcelSheet> &sheet, const std::string &resourceName) {
	// This only reports; the resource is looked for all the same.
	if (Bundled::Exist() && !Bundled::Has(resourceName))
		Globals::ReportError("ExcelTextDatabase not found in asset map: " + resourceName);
	engine::Ref<engine::TextResource> asset = TextAsset::Find(resourceName);
	if (!asset) {
		Globals::ReportError("Could not find " + resourceName + " or load it as a text resource.");
		return;
	}

	// The sheet gets its own copy of the text, so that the cells don't depend on the asset staying
	// loaded.
	Lines lines(sheet->texts.emplace_back(asset->text), resourceName);
	int columnCount = ReadHeaders(*sheet, lines);
	while (lines.HasRow()) {
		size_t firstCell = sheet->cells.size();
		ReadRow(*sheet, lines, columnCount);
		// The row is added only once it was read to its end. If ReadRow throws, the cells it had
		// already stored belong to no row and are never looked up.
		sheet->rows.push_back({firstCell, sheet->cells.size() - firstCell, &resourceName});
		Rows.emplace_back(sheet, Rows.size());
	}
}

int ExcelTextDatabase::ReadHeaders(ExcelSheet &sheet, Lines &lines) {
	std::string_view first = lines.Next();
	if (first.size() < K_TOKEN_NUM_COLUMNS.size())
		lines.Fail("the count of columns is missing");
	int count = lines.ToCount(first.substr(K_TOKEN_NUM_COLUMNS.size()));
	if (count < 1)
		lines.Fail("a sheet needs columns");

	std::string inconsistent =
		"Trying append ExcelTextDB resource " + lines.File() +
		" into the main ExcelTextDB, and found headers that were inconsistent. Headers need to be "
		"identical. Expected header";
	// Decided by the headers rather than by the place in the list, so when the first resource
	// can't be found, the next one sets the columns.
	bool isFirstFile = Headers.empty();
	if (isFirstFile)
		NumColumns = count;
	else if (count != NumColumns)
		Globals::ReportError(inconsistent + " count of:\n    " + engine::ToText(NumColumns) +
							 "\n...but found header:\n    " + engine::ToText(count));

	for (int i = 0; i < count; i++) {
		std::string header(WithoutCarriageReturn(lines.Next()));
		if (isFirstFile) {
			sheet.columns.Add(header, uint32_t(i));
			sheet.headers.push_back(header);
			Headers.push_back(std::move(header));
		} else if (i < NumColumns && header != Headers.at(size_t(i))) {
			Globals::ReportError(inconsistent + ":\n    " + Headers.at(size_t(i)) + "\n...but found header:\n    " +
								 header);
		}
	}
	// This file's own count, not NumColumns: ReadRow must consume as many cells as the file really
	// has, or it would lose its place in the lines.
	return count;
}

void ExcelTextDatabase::ReadRow(ExcelSheet &sheet, Lines &lines, int columnCount) {
	std::string_view marker = lines.Next();
	if (DEBUG::CheckErrors_ThisIsASlowOperation && !marker.starts_with(K_TOKEN_ROW_NUMBER))
		Globals::ReportError("Was expecting a ROW: token when parsing " + lines.File() +
							 " but instead got: " + std::string(marker));

	// One line can fill several columns. With four columns, "d:Stone", "e:2" and "d:5" store cells
	// for columns 0 and 3 and nothing for 1 and 2.
	for (int column = 0; column < columnCount;) {
		std::string_view line = WithoutCarriageReturn(lines.Next());
		if (line.size() < K_TOKEN_DATA.size())
			lines.Fail("a cell begins with two characters that tell its kind");
		std::string_view text = line.substr(K_TOKEN_DATA.size());
		if (line.starts_with(K_TOKEN_EMPTY_CELL_COUNT)) {
			int count = lines.ToCount(text);
			if (count > columnCount - column)
				lines.Fail("there are more empty cells than columns");
			column += std::max(count, 0);
			continue;
		}
		// "m:2" takes the next two lines as one text. Only the carriage return at its very end is
		// removed; those at inner breaks stay.
		if (line.starts_with(K_TOKEN_DATA_MULTILINE))
			text = WithoutCarriageReturn(lines.Next(lines.ToCount(text)));
		// A later file may have more columns than the first one.
		if (column < NumColumns)
			sheet.cells.push_back({uint32_t(column), text});
		column++;
	}
}

UberDictionary<std::string, ExcelCell> ExcelTextDatabase::GetTwoColumnDictionary(std::string_view column1,
																				 std::string_view column2) const {
	return ::GetTwoColumnDictionary(Rows, column1, column2, "ExcelTextDatabase::GetTwoColumnDictionary()");
}
