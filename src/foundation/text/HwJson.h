#pragma once

#include "engine/text/EnumNames.h"

#include <nlohmann/json_fwd.hpp>

#include <concepts>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A JSON value of any shape, kept as its text. Empty stands for null.
struct JsonText {
	std::string text;
	bool operator==(const JsonText &) const = default;
};

class JsonMembers;

template <class T>
concept JsonRecord = requires(T &record, JsonMembers &json) { record.Members(json); };

// Lists the members of a record once, for writing and for reading:
//
//	void Members(JsonMembers &json) {
//		json("testKey", TestKey);
//		json("variantKey", VariantKey);
//	}
//
// Members are written in that order. One that is absent keeps its value when the record is read; null reads as none, or
// as the default. Enums are numbers. A value of another type throws.
class JsonMembers {
public:
	using Json = nlohmann::ordered_json;
	// Texts that people write are read leniently: the names of members match in any case, and enums may be names.
	enum class Reading { Strict, Lenient };
	JsonMembers(Json &object, bool writing, Reading reading = Reading::Strict)
		: m_object(object), m_writing(writing), m_reading(reading) {}

	bool IsWriting() const { return m_writing; }

	template <class T>
	void operator()(const char *name, T &value) {
		if (m_writing)
			Write(Place(m_object, name), value);
		else if (Json *json = Find(m_object, name, m_reading))
			Read(*json, value, m_reading);
	}

	template <class T>
	static void Write(Json &json, const T &value) {
		if constexpr (JsonRecord<T>) {
			MakeObject(json);
			JsonMembers members(json, true);
			const_cast<T &>(value).Members(members);
		} else if constexpr (std::is_enum_v<T>) {
			WriteValue(json, int64_t(value));
		} else if constexpr (std::integral<T> && !std::same_as<T, bool>) {
			WriteValue(json, int64_t(value));
		} else {
			WriteValue(json, value);
		}
	}
	template <class T>
	static void Read(Json &json, T &value, Reading reading = Reading::Strict) {
		if constexpr (JsonRecord<T>) {
			if (IsNull(json)) {
				value = T();
				return;
			}
			CheckObject(json);
			JsonMembers members(json, false, reading);
			value.Members(members);
		} else if constexpr (std::is_enum_v<T>) {
			static_assert(
				requires { EnumTableOf(value); },
				"JSON may name the values of an enum: list them with ENUM_NAMES, and include that list");
			value = T(ReadEnum(json, reading == Reading::Lenient ? &EnumTableOf(value) : nullptr));
		} else if constexpr (std::integral<T> && !std::same_as<T, bool>) {
			constexpr uint64_t highest = std::min<uint64_t>(uint64_t(std::numeric_limits<T>::max()), INT64_MAX);
			value = T(ReadInteger(json, std::numeric_limits<T>::min(), int64_t(highest)));
		} else if constexpr (requires { ReadValue(json, value, reading); }) {
			ReadValue(json, value, reading);
		} else {
			ReadValue(json, value);
		}
	}

private:
	static Json &Place(Json &object, std::string_view name);
	static Json *Find(Json &object, std::string_view name, Reading reading);
	static Json &Append(Json &array);
	static void MakeObject(Json &json);
	static void MakeArray(Json &json);
	static void CheckObject(const Json &json);
	static bool IsNull(const Json &json);
	// Its elements in order; none for null. Throws for anything but an array.
	static std::vector<Json *> Elements(Json &json);
	static std::vector<std::pair<std::string, Json *>> NamedElements(Json &json);

	static void WriteValue(Json &json, bool value);
	static void WriteValue(Json &json, int64_t value);
	static void WriteValue(Json &json, float value);
	static void WriteValue(Json &json, double value);
	static void WriteValue(Json &json, const std::string &value);
	static void WriteValue(Json &json, const JsonText &value);
	static void ReadValue(const Json &json, bool &value);
	static int64_t ReadInteger(const Json &json, int64_t lowest, int64_t highest);
	// Without names only a number is taken.
	static int64_t ReadEnum(const Json &json, const engine::EnumTable *names);
	static int ReadKey(const std::string &name);
	static void ReadValue(const Json &json, float &value);
	static void ReadValue(const Json &json, double &value);
	static void ReadValue(const Json &json, std::string &value);
	static void ReadValue(const Json &json, JsonText &value);

	template <class T>
	static void WriteValue(Json &json, const std::optional<T> &value) {
		if (value)
			Write(json, *value);
	}
	template <class T>
	static void ReadValue(Json &json, std::optional<T> &value, Reading reading) {
		value.reset();
		if (!IsNull(json))
			Read(json, value.emplace(), reading);
	}
	template <class T>
	static void WriteValue(Json &json, const std::shared_ptr<T> &value) {
		if (value)
			Write(json, *value);
	}
	template <class T>
	static void ReadValue(Json &json, std::shared_ptr<T> &value, Reading reading) {
		value.reset();
		if (!IsNull(json))
			Read(json, *(value = std::make_shared<T>()), reading);
	}
	template <class T>
	static void WriteValue(Json &json, const std::vector<T> &values) {
		MakeArray(json);
		for (const T &value : values)
			Write(Append(json), value);
	}
	template <class T>
	static void ReadValue(Json &json, std::vector<T> &values, Reading reading) {
		values.clear();
		for (Json *element : Elements(json))
			Read(*element, values.emplace_back(), reading);
	}
	template <class T, class Less>
	static void WriteValue(Json &json, const std::map<std::string, T, Less> &values) {
		MakeObject(json);
		for (const auto &[name, value] : values)
			Write(Place(json, name), value);
	}
	template <class T, class Less>
	static void ReadValue(Json &json, std::map<std::string, T, Less> &values, Reading reading) {
		values.clear();
		for (auto &[name, element] : NamedElements(json))
			Read(*element, values[name], reading);
	}
	template <class T>
	static void WriteValue(Json &json, const std::map<int, T> &values) {
		MakeObject(json);
		for (const auto &[key, value] : values)
			Write(Place(json, std::to_string(key)), value);
	}
	template <class T>
	static void ReadValue(Json &json, std::map<int, T> &values, Reading reading) {
		values.clear();
		for (auto &[name, element] : NamedElements(json))
			Read(*element, values[ReadKey(name)], reading);
	}

	Json &m_object;
	bool m_writing;
	Reading m_reading;
};

// Records and lists of them as JSON text.
namespace HwJson {

std::string Print(const JsonMembers::Json &json);
// Calls the reader with the parsed text. False, and an error in the log, when it is no JSON or the reader throws.
struct Reader {
	virtual ~Reader() = default;
	virtual void Read(JsonMembers::Json &json) = 0;
};
bool Parse(std::string_view text, Reader &reader);
std::shared_ptr<JsonMembers::Json> NewJson();

template <class T>
std::string Serialize(const T &value) {
	std::shared_ptr<JsonMembers::Json> json = NewJson();
	JsonMembers::Write(*json, value);
	return Print(*json);
}

// None for a text that holds no such value; the log says why.
template <class T>
std::optional<T> Deserialize(std::string_view text) {
	struct ValueReader final : Reader {
		void Read(JsonMembers::Json &json) override { JsonMembers::Read(json, value); }
		T value{};
	} reader;
	if (!Parse(text, reader))
		return std::nullopt;
	return std::move(reader.value);
}

} // namespace HwJson

// Whole records in the engine's preferences.
namespace HwPersistance {

void SetText(std::string_view key, std::string_view json);
std::optional<std::string> GetText(std::string_view key);
bool Has(std::string_view key);
void Delete(std::string_view key);

template <class T>
void SetObject(std::string_view key, const T &obj) {
	SetText(key, HwJson::Serialize(obj));
}
template <class T>
std::optional<T> GetObject(std::string_view key) {
	std::optional<std::string> json = GetText(key);
	return json ? HwJson::Deserialize<T>(*json) : std::nullopt;
}

} // namespace HwPersistance
