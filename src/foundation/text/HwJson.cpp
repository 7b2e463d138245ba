/*
 * Carries values between C++ types and JSON, and keeps JSON texts in the preferences. The member
 * functions are small steps for code that walks an object: find or create a place, then read or
 * write one value there. Reading takes null as the type's empty value, but refuses a value of the
 * wrong kind by throwing. Parse is where such exceptions end: it logs them and returns false.
 */
#include "foundation/text/HwJson.h"

#include "engine/core/Exception.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using Json = JsonMembers::Json;

namespace {

// Tells the kind of value that was found, such as "string", and not the value itself.
[[noreturn]] void Refuse(const Json &json, const char *wanted) {
	throw engine::Exception(std::string("expected ") + wanted + ", found " + json.type_name());
}

double ReadNumber(const Json &json) {
	if (!json.is_number())
		Refuse(json, "a number");
	return json.get<double>();
}

} // namespace

// Creates the member as null when the object has none of that name, so this is for writing; Find
// leaves the object as it is.
Json &JsonMembers::Place(Json &object, std::string_view name) {
	return object[std::string(name)];
}

Json *JsonMembers::Find(Json &object, std::string_view name, Reading reading) {
	// The exact name goes first even in lenient reading, so a member that differs only in case
	// can't hide it.
	if (auto found = object.find(std::string(name)); found != object.end())
		return &*found;
	if (reading == Reading::Lenient)
		for (auto member = object.begin(); member != object.end(); ++member)
			if (engine::EqualsIgnoreCase(member.key(), name))
				return &*member;
	return nullptr;
}

Json &JsonMembers::Append(Json &array) {
	array.push_back(nullptr);
	// The reference holds only until the next element is appended, which may move the others.
	return array.back();
}

void JsonMembers::MakeObject(Json &json) {
	json = Json::object();
}

void JsonMembers::MakeArray(Json &json) {
	json = Json::array();
}

void JsonMembers::CheckObject(const Json &json) {
	if (!json.is_object())
		Refuse(json, "an object");
}

bool JsonMembers::IsNull(const Json &json) {
	return json.is_null();
}

std::vector<Json *> JsonMembers::Elements(Json &json) {
	// Null counts as an empty list, and the loop below then runs zero times. The pointers lead
	// into the given value, which must stay unchanged while they are used.
	if (!json.is_null() && !json.is_array())
		Refuse(json, "an array");
	std::vector<Json *> elements;
	for (Json &element : json)
		elements.push_back(&element);
	return elements;
}

std::vector<std::pair<std::string, Json *>> JsonMembers::NamedElements(Json &json) {
	std::vector<std::pair<std::string, Json *>> elements;
	if (json.is_null())
		return elements;
	// Null was handled above, because this check would refuse it.
	CheckObject(json);
	for (auto element = json.begin(); element != json.end(); ++element)
		elements.emplace_back(element.key(), &*element);
	return elements;
}

void JsonMembers::WriteValue(Json &json, bool value) {
	json = value;
}

void JsonMembers::WriteValue(Json &json, int64_t value) {
	json = value;
}

void JsonMembers::WriteValue(Json &json, float value) {
	json = value;
}

void JsonMembers::WriteValue(Json &json, double value) {
	json = value;
}

void JsonMembers::WriteValue(Json &json, const std::string &value) {
	json = value;
}

void JsonMembers::WriteValue(Json &json, const JsonText &value) {
	// The text is parsed and becomes part of the tree, not a quoted string. Empty text turns into
	// null, and reading null gives empty text again.
	json = value.text.empty() ? Json() : engine::ReadJson(value.text);
}

void JsonMembers::ReadValue(const Json &json, bool &value) {
	if (!json.is_null() && !json.is_boolean())
		Refuse(json, "true or false");
	value = json.is_boolean() && json.get<bool>();
}

int64_t JsonMembers::ReadInteger(const Json &json, int64_t lowest, int64_t highest) {
	if (json.is_null())
		return 0;
	double number = ReadNumber(json);
	// Whole floats count as well: other writers print them so.
	int64_t value = json.is_number_float() ? int64_t(std::clamp(number, -9e18, 9e18)) : json.get<int64_t>();
	// Comparing with the original number catches what the conversion changed. 3.0 becomes 3 and
	// passes; 3.5 becomes 3 and is refused. 1e30 is first clamped to 9e18, since converting it
	// directly would be undefined, and then differs too.
	if (number != double(value) || value < lowest || value > highest)
		throw engine::Exception("a number that does not fit: " + json.dump());
	return value;
}

int64_t JsonMembers::ReadEnum(const Json &json, const engine::EnumTable *names) {
	// Numbers are accepted beside names and only have to fit 32 bits; they aren't checked against
	// the table. Without a table a name is refused, as ReadInteger wants a number.
	if (!names || !json.is_string())
		return ReadInteger(json, INT32_MIN, INT32_MAX);
	for (size_t i = 0; i < names->Names().size(); i++)
		if (engine::EqualsIgnoreCase(names->Names()[i], json.get_ref<const std::string &>()))
			return names->Values()[i];
	throw engine::Exception("an unknown name: " + engine::PrintJson(json));
}

int JsonMembers::ReadKey(const std::string &name) {
	// Member names in JSON are always texts, so maps with whole numbers as keys need them
	// converted back.
	if (std::optional<int> key = engine::ParseInt(name))
		return *key;
	throw engine::Exception("expected a whole number as key, found " + name);
}

void JsonMembers::ReadValue(const Json &json, float &value) {
	value = json.is_null() ? 0 : float(ReadNumber(json));
}

void JsonMembers::ReadValue(const Json &json, double &value) {
	value = json.is_null() ? 0 : ReadNumber(json);
}

void JsonMembers::ReadValue(const Json &json, std::string &value) {
	if (!json.is_null() && !json.is_string())
		Refuse(json, "a text");
	value = json.is_string() ? json.get<std::string>() : std::string();
}

void JsonMembers::ReadValue(const Json &json, JsonText &value) {
	value.text = json.is_null() ? std::string() : HwJson::Print(json);
}

std::string HwJson::Print(const Json &json) {
	return engine::PrintJson(json);
}

std::shared_ptr<Json> HwJson::NewJson() {
	return std::make_shared<Json>();
}

bool HwJson::Parse(std::string_view text, Reader &reader) {
	try {
		Json json = engine::ReadJson(text);
		// What the reader has already taken over when a later value fails isn't undone here.
		reader.Read(json);
		return true;
	} catch (const std::exception &failure) {
		// What was read last may be somebody's name or key.
		std::string_view reason = failure.what();
		// The JSON library's syntax errors quote the input behind "; last read", so the message is
		// cut there. Without that mark, find gives npos and the whole message is logged.
		engine::Log::Error("Exception while deserialing data: " +
						   std::string(reason.substr(0, reason.find("; last read"))));
		return false;
	}
}

void HwPersistance::SetText(std::string_view key, std::string_view json) {
	// Saving follows each change at once, so the text doesn't wait for a later save.
	engine::Preferences::SetText(key, json);
	engine::Preferences::Save();
}

std::optional<std::string> HwPersistance::GetText(std::string_view key) {
	// Asking first lets the caller tell a missing key from a stored text that is empty.
	if (!Has(key))
		return std::nullopt;
	return engine::Preferences::GetText(key);
}

bool HwPersistance::Has(std::string_view key) {
	return engine::Preferences::Has(key);
}

void HwPersistance::Delete(std::string_view key) {
	engine::Preferences::Delete(key);
}
