/*
 * Turns the text of one sheet cell into numbers, flags, lists and ranges. Each reader treats an
 * empty cell as a plain absence and gives back its empty value without a report. A text that won't
 * convert is reported together with its column header, and the caller still gets the empty value,
 * so loading goes on. Both kinds of range share one template, which is handed the parser for its
 * number type.
 */
#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"

namespace {

// A cell that can't be read as what its reader asks for.
class CellError : public engine::Exception {
public:
	using Exception::Exception;
};

std::string Describe(const char *operation, const ExcelCell &cell, const std::string &problem) {
	return std::string("Error in ExcelCell::") + operation + "(). Trying to convert:\n\n   " + cell.String() +
		   "\n\n...to " + problem + std::string(cell.ColumnHeader()) + ".";
}

void ReportConversion(const char *operation, const ExcelCell &cell, const char *type) {
	Globals::RecordException(CellError(Describe(operation, cell, std::string(type) + " under row ")));
}

// One number, or two with a comma between.
template <class Range, class Number>
std::optional<Range> ParseRange(const ExcelCell &cell, std::optional<Number> (*parse)(std::string_view),
								const char *name, const char *gapBeforeUnder) {
	if (!cell.HasValue())
		return {};
	// A single number serves as both ends, since front and back are then the same piece: "5" gives
	// 5 to 5, and "3,7" gives 3 to 7. The order of the two isn't checked here.
	std::vector<std::string_view> pieces = engine::Split(cell.cellData(), ExcelCell::k_splitListChars);
	if (pieces.size() > 2) {
		Globals::ReportError(Describe(name, cell,
									  std::string("a ") + name + ". This expects 1 or 2 numbers, but it got " +
										  engine::ToText(pieces.size()) + "." + gapBeforeUnder + "Under row "));
		return {};
	}
	std::optional<Number> min = parse(pieces.front());
	std::optional<Number> max = parse(pieces.back());
	if (!min || !max) {
		ReportConversion(name, cell, (std::string("a ") + name).c_str());
		return {};
	}
	return Range(*min, *max);
}

} // namespace

ExcelCell::ExcelCell(std::string_view text, std::string_view columnHeader) {
	// Both texts move into one shared block that copies of the cell hold too, so the views stay
	// valid after the caller's texts are gone.
	auto copies = std::make_shared<std::pair<std::string, std::string>>(text, columnHeader);
	m_text = copies->first;
	m_columnHeader = copies->second;
	m_owner = copies;
}

std::string ExcelCell::StringNoSpaces() const {
	return engine::Replace(m_text, " ", "");
}

std::vector<std::string> ExcelCell::StringArray() const {
	std::vector<std::string> pieces;
	if (HasValue())
		for (std::string_view piece : engine::Split(m_text, k_splitListChars))
			pieces.emplace_back(engine::Trim(piece));
	return pieces;
}

int ExcelCell::Int32() const {
	if (!HasValue())
		return 0;
	std::optional<int> number = engine::ParseInt(m_text);
	if (!number)
		ReportConversion("Int32", *this, "an Int32");
	return number.value_or(0);
}

float ExcelCell::Float() const {
	if (!HasValue())
		return 0;
	std::optional<float> number = engine::ParseFloat(m_text);
	if (!number)
		ReportConversion("Float", *this, "a float");
	return number.value_or(0.0f);
}

bool ExcelCell::Bool() const {
	// Any other text, an empty one included, is false and isn't reported. Case doesn't matter, but
	// blanks do: "TRUE" is true, " x" is not.
	std::string text = engine::ToLower(m_text);
	return text == "x" || text == "true" || text == "t" || text == "1";
}

std::optional<::RangeI> ExcelCell::RangeI() const {
	return ParseRange<::RangeI>(*this, engine::ParseInt, "RangeI", "  ");
}

std::optional<::RangeF> ExcelCell::RangeF() const {
	return ParseRange<::RangeF>(*this, engine::ParseFloat, "RangeF", " ");
}
