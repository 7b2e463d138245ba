#pragma once

#include "foundation/sheets/ExcelTextDatabase.h"

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// Fills fields from one row of a sheet, each by the column's header. What isn't read keeps its value.
class RowReader {
public:
	explicit RowReader(const ExcelRow &row) : m_row(row) {}

	// From a column that the sheet must have. An empty cell gives the empty value.
	template <class T>
	void Read(std::string_view header, T &field) const {
		Take(m_row[header], field);
	}
	// Reads a column that the sheet must have, unless the cell is empty. The answer is whether it was read.
	template <class T>
	bool ReadFilled(std::string_view header, T &field) const {
		ExcelCell cell = m_row[header];
		if (cell.HasValue())
			Take(cell, field);
		return cell.HasValue();
	}

	// Reads a column that a sheet may leave out.
	template <class T>
	void ReadOptional(std::string_view header, T &field) const {
		if (m_row.HasColumn(header))
			Take(m_row[header], field);
	}
	template <class T>
	bool ReadOptionalFilled(std::string_view header, T &field) const {
		return m_row.HasColumn(header) && ReadFilled(header, field);
	}
	bool HasColumn(std::string_view header) const { return m_row.HasColumn(header); }
	bool IsFilled(std::string_view header) const { return HasColumn(header) && m_row[header].HasValue(); }

private:
	template <class T>
	static void Take(const ExcelCell &cell, T &field) {
		if constexpr (std::is_same_v<T, bool>)
			field = cell.Bool();
		else if constexpr (std::is_same_v<T, int>)
			field = cell.Int32();
		else if constexpr (std::is_same_v<T, float>)
			field = cell.Float();
		else if constexpr (std::is_same_v<T, RangeI>)
			field = cell.RangeI().value_or(RangeI());
		else if constexpr (std::is_same_v<T, RangeF>)
			field = cell.RangeF().value_or(RangeF());
		else if constexpr (std::is_same_v<T, std::optional<RangeI>>)
			field = cell.RangeI();
		else if constexpr (std::is_same_v<T, std::optional<RangeF>>)
			field = cell.RangeF();
		else if constexpr (std::is_enum_v<T>)
			field = cell.template Enum<T>();
		else
			// A text, or a reference by name.
			field = T(cell.String());
	}

	const ExcelRow &m_row;
};
