#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Names of an enum's values, from one list behind the enum, in its namespace:
//
//	enum class RarityID { Common, Rare, Epic };
//	ENUM_NAMES(RarityID, Common, Rare, Epic)
//
// The compiler refuses a list that lacks a value. Where several names mean one value, one of them is listed. For an
// enum inside a class the list comes behind the class: ENUM_NAMES(Timer::State, Idle, Running).
#define ENUM_NAMES(Type, ...)                                                                                          \
	inline const ::engine::EnumTable &EnumTableOf(Type value) {                                                        \
		using enum Type;                                                                                               \
		switch (value) {                                                                                               \
			ENUM_SCAN(ENUM_CASES(__VA_ARGS__))                                                                         \
			break;                                                                                                     \
		}                                                                                                              \
		static const ::engine::EnumTable table({__VA_ARGS__}, #__VA_ARGS__);                                           \
		return table;                                                                                                  \
	}

// ENUM_SCAN(ENUM_CASES(Common, Rare, Epic)) becomes "case Common: case Rare: case Epic:", for up to 125 values. A macro
// can't call itself. So ENUM_CASES leaves its name behind after each value, and the next scan goes on from there.
#define ENUM_CASES(value, ...)                                                                                         \
	case value:                                                                                                        \
		__VA_OPT__(ENUM_CASES_LATER ENUM_NOTHING(__VA_ARGS__))
#define ENUM_CASES_LATER() ENUM_CASES
#define ENUM_NOTHING ()
#define ENUM_SCAN(...) ENUM_SCAN_25(ENUM_SCAN_25(ENUM_SCAN_25(ENUM_SCAN_25(ENUM_SCAN_25(__VA_ARGS__)))))
#define ENUM_SCAN_25(...) ENUM_SCAN_5(ENUM_SCAN_5(ENUM_SCAN_5(ENUM_SCAN_5(ENUM_SCAN_5(__VA_ARGS__)))))
#define ENUM_SCAN_5(...) ENUM_SCAN_1(ENUM_SCAN_1(ENUM_SCAN_1(ENUM_SCAN_1(ENUM_SCAN_1(__VA_ARGS__)))))
#define ENUM_SCAN_1(...) __VA_ARGS__

namespace engine {

// The names and values of one enum, as its ENUM_NAMES lists them.
class EnumTable {
public:
	template <class E>
	EnumTable(std::initializer_list<E> values, std::string_view names) : EnumTable(names, values.begin(), ValueAt<E>) {}

	// The value's name, or an empty text when it has none.
	std::string_view Name(int64_t value) const;
	std::optional<int64_t> Value(std::string_view name) const;

	// All values, in the order of the list.
	const std::vector<int64_t> &Values() const { return m_values; }
	const std::vector<std::string_view> &Names() const { return m_names; }

private:
	EnumTable(std::string_view names, const void *values, int64_t (*valueAt)(const void *values, size_t i));
	template <class E>
	static int64_t ValueAt(const void *values, size_t i) {
		return int64_t(static_cast<const E *>(values)[i]);
	}

	std::vector<int64_t> m_values;
	std::vector<std::string_view> m_names;
	std::vector<uint32_t> m_byValue;
	std::vector<uint32_t> m_byName;
};

// The value's name, or its number when it has none.
std::string EnumToText(const EnumTable &table, int64_t value);
// Finds a value by its exact name, or by a decimal number, which may be one without a name.
std::optional<int64_t> TextToEnum(const EnumTable &table, std::string_view text);

template <class E>
std::string_view EnumName(E value) {
	return EnumTableOf(value).Name(int64_t(value));
}
template <class E>
	requires std::is_enum_v<E>
std::string ToText(E value) {
	return EnumToText(EnumTableOf(value), int64_t(value));
}
template <class E>
std::optional<E> ParseEnum(std::string_view text) {
	auto value = TextToEnum(EnumTableOf(E()), text);
	return value ? std::optional(E(*value)) : std::nullopt;
}
// Every listed value, in the order of the list.
template <class E>
std::vector<E> EnumValues() {
	std::vector<E> values;
	for (int64_t value : EnumTableOf(E()).Values())
		values.push_back(E(value));
	return values;
}

} // namespace engine
