/*
 * Translates between an enum's values and their names by binary search. The constructor keeps both
 * in declared order and sorts two lists of indices over them, one by value for Name and one by
 * name for Value. The two free functions add plain numbers as a fallback.
 */
#include "engine/text/EnumNames.h"

#include <algorithm>
#include <numeric>

#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

namespace engine {

EnumTable::EnumTable(std::string_view names, const void *values, int64_t (*valueAt)(const void *values, size_t i)) {
	for (std::string_view name : Split(names, ',')) {
		// The count so far is the index of the value that belongs to this name.
		m_values.push_back(valueAt(values, m_values.size()));
		m_names.push_back(Trim(name));
	}
	m_byValue.resize(m_values.size());
	std::iota(m_byValue.begin(), m_byValue.end(), 0);
	m_byName = m_byValue;
	// Stable, so that of several names for one value the first declared is found. Values 5, 1, 5
	// give the order 1, 0, 2, and Name(5) answers with name 0.
	std::stable_sort(m_byValue.begin(), m_byValue.end(), [&](auto a, auto b) { return m_values[a] < m_values[b]; });
	std::sort(m_byName.begin(), m_byName.end(), [&](auto a, auto b) { return m_names[a] < m_names[b]; });
}

std::string_view EnumTable::Name(int64_t value) const {
	auto at = std::partition_point(m_byValue.begin(), m_byValue.end(), [&](auto i) { return m_values[i] < value; });
	// The search stops at the first value that isn't smaller, which may be a different one or the
	// end, so both are checked.
	return at != m_byValue.end() && m_values[*at] == value ? m_names[*at] : std::string_view();
}

std::optional<int64_t> EnumTable::Value(std::string_view name) const {
	auto at = std::partition_point(m_byName.begin(), m_byName.end(), [&](auto i) { return m_names[i] < name; });
	return at != m_byName.end() && m_names[*at] == name ? std::optional(m_values[*at]) : std::nullopt;
}

std::string EnumToText(const EnumTable &table, int64_t value) {
	std::string_view name = table.Name(value);
	// A value without a name, such as a combination of flags, is written as its number, which
	// TextToEnum accepts in place of a name.
	return name.empty() ? ToText(value) : std::string(name);
}

std::optional<int64_t> TextToEnum(const EnumTable &table, std::string_view text) {
	if (auto value = table.Value(text))
		return value;
	return ParseInt(text);
}

} // namespace engine
