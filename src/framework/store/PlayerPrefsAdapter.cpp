/*
 * Keeps typed values in the engine's preferences and remembers which key has which type. The typed
 * setters end in Store, which lists the key, writes the value, tells the listeners and flushes on
 * request. The key lists live in memory and reach the preferences in PersistData; the constructor
 * reads them back. The getters look in the preferences themselves, and Get uses the remembered
 * type to choose among them.
 */
#include "framework/store/PlayerPrefsAdapter.h"

#include "engine/files/Preferences.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

#include <algorithm>

namespace Preferences = engine::Preferences;

namespace {

// These are positions within StoredValue: they are compared with index() and used in std::get. A
// change to the order of StoredValue must be made here and in TYPES too.
enum : size_t { INT, LONG, FLOAT, STRING, BOOL };

struct TypeInfo {
	const char *keyList;
	const char *name;
};
// In the order of StoredValue.
constexpr std::array<TypeInfo, std::variant_size_v<StoredValue>> TYPES = {{
	{PlayerPrefsAdapter::KEY_INT_KEYS, "System.Int32"},
	{PlayerPrefsAdapter::KEY_LONG_KEYS, "System.Int64"},
	{PlayerPrefsAdapter::KEY_FLOAT_KEYS, "System.Single"},
	{PlayerPrefsAdapter::KEY_STRING_KEYS, "System.String"},
	{PlayerPrefsAdapter::KEY_BOOL_KEYS, "System.Boolean"},
}};
constexpr const char *LIBRARY = "mscorlib";

// Widens a parsed number to a StoredValue and keeps "nothing" as nothing, so a text that doesn't
// parse isn't taken for 0.
template <class T>
std::optional<StoredValue> Some(const std::optional<T> &value) {
	return value ? std::optional<StoredValue>(*value) : std::nullopt;
}

std::optional<StoredValue> ParseAs(size_t type, std::string_view text) {
	switch (type) {
	case INT:
		return Some(engine::ParseInt(text));
	case LONG:
		return Some(engine::ParseInt64(text));
	case FLOAT:
		return Some(engine::ParseFloat(text));
	// Just the two spellings that ConvertObjectToString writes count; "true" gives nothing.
	case BOOL:
		if (text == "True" || text == "False")
			return text == "True";
		return std::nullopt;
	default:
		return std::string(text);
	}
}

} // namespace

PlayerPrefsAdapter::PlayerPrefsAdapter(bool onlyUseStrings, std::string prefix)
	: m_onlyUseStrings(onlyUseStrings), m_prefix(std::move(prefix)) {
	ReadKeys();
}

void PlayerPrefsAdapter::Set(const std::string &key, const StoredValue &value) {
	switch (value.index()) {
	case INT:
		return SetInt(key, std::get<INT>(value));
	case LONG:
		return SetLong(key, std::get<LONG>(value));
	case FLOAT:
		return SetFloat(key, std::get<FLOAT>(value));
	case STRING:
		return SetString(key, std::get<STRING>(value));
	default:
		return SetBool(key, std::get<BOOL>(value));
	}
}

void PlayerPrefsAdapter::SetFloat(const std::string &key, float value, bool flush) {
	Store(FLOAT, key, value, flush);
}

// Preferences have no numbers of that size.
void PlayerPrefsAdapter::SetLong(const std::string &key, int64_t value, bool flush) {
	// The type travels within the text, as the key goes on the list of strings. Get later finds
	// the type there and gives back a number.
	SetString(key, SerializeObject(value), flush);
}

void PlayerPrefsAdapter::SetInt(const std::string &key, int32_t value, bool flush) {
	Store(INT, key, value, flush);
}

void PlayerPrefsAdapter::SetString(const std::string &key, std::string_view value, bool flush) {
	Store(STRING, key, std::string(value), flush);
}

void PlayerPrefsAdapter::SetBool(const std::string &key, bool value, bool flush) {
	Store(BOOL, key, value, flush);
}

void PlayerPrefsAdapter::Store(Type type, const std::string &key, const StoredValue &value, bool flush) {
	// With strings only, the list must say STRING whatever the caller's type, because that is how
	// the value is stored.
	AddKey(m_onlyUseStrings ? STRING : type, key);
	std::string place = m_prefix + key;
	// A bool is stored as 1 or 0. LONG doesn't get here, since SetLong goes through SetString;
	// std::get<BOOL> would throw for it.
	if (m_onlyUseStrings || type == STRING)
		Preferences::SetText(place, ConvertObjectToString(value));
	else if (type == FLOAT)
		Preferences::SetFloat(place, std::get<FLOAT>(value));
	else
		Preferences::SetInt(place, type == INT ? std::get<INT>(value) : int32_t(std::get<BOOL>(value)));
	// The visit unpacks the variant, so listeners receive the plain value. They are told after the
	// write and before the flush.
	std::visit([&](const auto &content) { m_broadcaster.FireListeners(key, content); }, value);
	if (flush)
		PersistData();
}

// The lists in the preferences still name the key until the next PersistData; ReadKeys passes over
// such names. The entry in m_typeLookupTable may stay, because Get asks HasKey first and AddKey
// overwrites it when the key is stored again.
void PlayerPrefsAdapter::Remove(const std::string &key) {
	for (std::vector<std::string> &keys : m_keys)
		std::erase(keys, key);
	Preferences::Delete(m_prefix + key);
}

void PlayerPrefsAdapter::DeleteAll() {
	m_keys = {};
	m_typeLookupTable.clear();
	Preferences::DeleteAll();
}

// Goes type by type, and gives the keys without the prefix.
std::vector<std::string> PlayerPrefsAdapter::GetKeys() {
	std::vector<std::string> all;
	for (const std::vector<std::string> &keys : m_keys)
		all.insert(all.end(), keys.begin(), keys.end());
	return all;
}

void PlayerPrefsAdapter::PersistData() {
	// The lists must be written before the save, or the saved preferences would lack the keys
	// added since the last one.
	WriteKeys();
	Preferences::Save();
}

std::optional<StoredValue> PlayerPrefsAdapter::Get(const std::string &key) {
	if (!HasKey(key))
		return std::nullopt;
	// A key that is in the preferences but on no list is read as text.
	switch (GetTypeForKey(key).value_or(STRING)) {
	case INT:
		return GetInt(key);
	case FLOAT:
		return GetFloat(key);
	case BOOL:
		return GetBool(key);
	default:
		std::string text = GetString(key);
		// "5#T#System.Int64#T#mscorlib" comes back as the 64-bit number 5, and "hello" stays text.
		// With strings only, SetInt writes a bare "5", so Get answers with the text "5" while
		// GetInt still gives the number.
		std::optional<StoredValue> typed = DeserializeObject(text);
		return typed ? typed : std::optional<StoredValue>(text);
	}
}

bool PlayerPrefsAdapter::HasKey(const std::string &key) {
	return Preferences::Has(m_prefix + key);
}

float PlayerPrefsAdapter::GetFloat(const std::string &key, float defaultValue) {
	if (!m_onlyUseStrings)
		return Preferences::GetFloat(m_prefix + key, defaultValue);
	return engine::ParseFloat(GetString(key)).value_or(defaultValue);
}

int64_t PlayerPrefsAdapter::GetLong(const std::string &key, int64_t defaultValue) {
	// Must go through Get, because a long is stored as text with its type, which DeserializeObject
	// has to take apart.
	std::optional<StoredValue> value = Get(key);
	return value ? std::get<int64_t>(*value) : defaultValue;
}

int32_t PlayerPrefsAdapter::GetInt(const std::string &key, int32_t defaultValue) {
	if (!m_onlyUseStrings)
		return Preferences::GetInt(m_prefix + key, defaultValue);
	// A text that is no number gives the default, as a missing key does in the other mode.
	return engine::ParseInt(GetString(key)).value_or(defaultValue);
}

std::string PlayerPrefsAdapter::GetString(const std::string &key, std::string_view defaultValue) {
	return HasKey(key) ? Preferences::GetText(m_prefix + key) : std::string(defaultValue);
}

bool PlayerPrefsAdapter::GetBool(const std::string &key, bool defaultValue) {
	if (!HasKey(key))
		return defaultValue;
	return m_onlyUseStrings ? GetString(key) == "True" : Preferences::GetInt(m_prefix + key) == 1;
}

void PlayerPrefsAdapter::ReadKeys() {
	// The order matters: emplace keeps the first entry, so a key on both the float and the int
	// list is looked up as a float.
	for (Type type : {FLOAT, INT, STRING, BOOL, LONG}) {
		std::string list = Preferences::GetText(m_prefix + TYPES[type].keyList);
		for (std::string_view part : engine::Split(list, DELIMETER)) {
			std::string key(part);
			// Skips empty parts, keys whose value is gone and repeated names, so each list holds a
			// key once.
			if (key.empty() || !HasKey(key) || std::ranges::count(m_keys[type], key))
				continue;
			// Must come before the push, which moves the key away.
			m_typeLookupTable.emplace(key, type);
			m_keys[type].push_back(std::move(key));
		}
	}
}

void PlayerPrefsAdapter::WriteKeys() {
	// The lists are never held back, or other values would go missing. They may name keys that aren't there.
	bool isHolding = Preferences::HoldBack(false);
	// The keys "a" and "b" are written as "a||b". A type without keys has its entry deleted, so
	// that no old list is read at the next start.
	for (Type type = 0; type < TYPES.size(); type++) {
		std::string place = m_prefix + TYPES[type].keyList;
		if (m_keys[type].empty())
			Preferences::Delete(place);
		else
			Preferences::SetText(place, engine::Join(m_keys[type], DELIMETER));
	}
	Preferences::HoldBack(isHolding);
}

void PlayerPrefsAdapter::AddKey(Type type, const std::string &key) {
	if (std::ranges::count(m_keys[type], key))
		return;
	m_keys[type].push_back(key);
	m_typeLookupTable[key] = type;
}

std::optional<PlayerPrefsAdapter::Type> PlayerPrefsAdapter::GetTypeForKey(const std::string &key) const {
	if (auto found = m_typeLookupTable.find(key); found != m_typeLookupTable.end())
		return found->second;
	for (Type type = 0; type < TYPES.size(); type++)
		if (std::ranges::count(m_keys[type], key))
			return type;
	return std::nullopt;
}

std::string PlayerPrefsAdapter::SerializeObject(const StoredValue &value) {
	return ConvertObjectToString(value) + TYPE_DELIMETER + GetTypeAndAssemblyString(value.index());
}

// None for any other text: players' texts may hold the separator too.
std::optional<StoredValue> PlayerPrefsAdapter::DeserializeObject(std::string_view text) {
	// A typed text has exactly three parts: value, type name and library. For
	// "5#T#System.Int64#T#mscorlib" these are "5", "System.Int64" and "mscorlib".
	std::vector<std::string_view> parts = engine::Split(text, TYPE_DELIMETER);
	if (parts.size() != 3 || parts[2] != LIBRARY)
		return std::nullopt;
	for (Type type = 0; type < TYPES.size(); type++)
		if (parts[1] == TYPES[type].name)
			return ParseAs(type, parts[0]);
	return std::nullopt;
}

std::string PlayerPrefsAdapter::GetTypeAndAssemblyString(Type type) {
	return std::string(TYPES[type].name) + TYPE_DELIMETER + LIBRARY;
}

std::string PlayerPrefsAdapter::ConvertObjectToString(const StoredValue &value) {
	if (const std::string *text = std::get_if<std::string>(&value))
		return *text;
	if (const bool *flag = std::get_if<bool>(&value))
		return *flag ? "True" : "False";
	if (const float *number = std::get_if<float>(&value))
		return engine::ToText(*number);
	// Both branches take the common type int64_t, so an int is widened and keeps its digits.
	return engine::ToText(value.index() == INT ? std::get<INT>(value) : std::get<LONG>(value));
}
