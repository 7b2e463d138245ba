/*
 * Small typed values live in one shared map, filled from a JSON file at the first access and
 * written back as a whole. Single changes pass through Set, which marks the store as changed only
 * when a value really differs; Save writes when that mark is set and neither holding nor closing
 * forbids it. While holding is on, Set also records what a key had before, and later saves put
 * these records over the current values until LetGo or DeleteAll drops them.
 */
#include "engine/files/Preferences.h"

#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <variant>

#include <nlohmann/json.hpp>

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/text/Json.h"

namespace engine::Preferences {

namespace {

using Value = std::variant<std::string, int32_t, float>;

struct Store {
	std::map<std::string, Value, std::less<>> values;
	// What the file goes on saying of the keys that are held back: their former values, or nothing.
	std::map<std::string, std::optional<Value>, std::less<>> heldBack;
	bool loaded = false;
	bool changed = false;
	bool isHolding = false;
	bool closed = false;
} s_store;

std::string FilePath() {
	return Files::Join(Files::DataFolder(), "preferences.json");
}

void ReadFile(std::map<std::string, Value, std::less<>> &values) {
	auto text = Files::Read(FilePath());
	if (!text)
		return;
	Json root = ReadJson(*text);
	for (const auto &[key, value] : root.get_ref<Json::object_t &>()) {
		// The form of a number decides its type: 3 comes back as an int and 3.0 as a float, which
		// is also how Save writes them. Other kinds, such as booleans and lists, are passed over.
		if (value.is_string())
			values[key] = value.get<std::string>();
		else if (value.is_number_integer())
			values[key] = value.get<int32_t>();
		else if (value.is_number_float())
			values[key] = value.get<float>();
	}
}

Store &Loaded() {
	if (s_store.loaded)
		return s_store;
	// Set before reading, so that a failure isn't repeated at each access.
	s_store.loaded = true;
	try {
		ReadFile(s_store.values);
	} catch (const std::exception &exception) {
		s_store.values.clear();
		// What was read last may be the player's login.
		std::string_view reason = exception.what();
		Log::Error("The preferences can't be read and are set aside: " +
				   std::string(reason.substr(0, reason.find("; last read"))));
		try {
			Files::Move(FilePath(), FilePath() + ".damaged");
		} catch (const FileError &error) {
			Log::Exception(error);
		}
	}
	return s_store;
}

template <class T>
const T *Find(std::string_view key) {
	auto &values = Loaded().values;
	auto found = values.find(key);
	return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

// None deletes the key.
void Set(std::string_view key, std::optional<Value> value) {
	Store &store = Loaded();
	auto found = store.values.find(key);
	std::optional<Value> former = found == store.values.end() ? std::nullopt : std::optional(found->second);
	// The type counts too: a float 1 in place of an int 1 is a change. Deleting a missing key ends
	// here, so erase below gets a valid position.
	if (former == value)
		return;
	// The first record stays: a key that goes from 1 to 2 and then to 3 while holding leaves 1 for
	// the file.
	if (store.isHolding)
		store.heldBack.try_emplace(std::string(key), std::move(former));
	if (value)
		store.values.insert_or_assign(std::string(key), std::move(*value));
	else
		store.values.erase(found);
	store.changed = true;
}

} // namespace

std::string GetText(std::string_view key, std::string_view otherwise) {
	const std::string *value = Find<std::string>(key);
	return value ? *value : std::string(otherwise);
}

int32_t GetInt(std::string_view key, int32_t otherwise) {
	const int32_t *value = Find<int32_t>(key);
	return value ? *value : otherwise;
}

float GetFloat(std::string_view key, float otherwise) {
	const float *value = Find<float>(key);
	return value ? *value : otherwise;
}

void SetText(std::string_view key, std::string_view value) {
	Set(key, std::string(value));
}

void SetInt(std::string_view key, int32_t value) {
	Set(key, value);
}

void SetFloat(std::string_view key, float value) {
	Set(key, value);
}

bool Has(std::string_view key) {
	return Loaded().values.contains(key);
}

void Delete(std::string_view key) {
	Set(key, std::nullopt);
}

void DeleteAll() {
	Store &store = Loaded();
	store.changed |= !store.values.empty() || !store.heldBack.empty();
	store.values.clear();
	store.heldBack.clear();
}

bool HoldBack(bool isOn) {
	return std::exchange(s_store.isHolding, isOn);
}

bool LetGo() {
	// A Save in between may have cleared the mark after writing the former values. Holding must be
	// off by now, or Save writes nothing yet.
	s_store.changed |= !s_store.heldBack.empty();
	s_store.heldBack.clear();
	return Save();
}

bool Save() {
	if (!s_store.changed || s_store.isHolding || s_store.closed)
		return true;
	try {
		nlohmann::json root = nlohmann::json::object();
		auto write = [&](const std::string &key, const Value &value) {
			std::visit([&](const auto &content) { root[key] = content; }, value);
		};
		for (const auto &[key, value] : s_store.values)
			write(key, value);
		// These come after the current values so that the former ones win. A key that was new
		// while holding is taken out again.
		for (const auto &[key, former] : s_store.heldBack)
			if (former)
				write(key, *former);
			else
				root.erase(key);
		// Invalid UTF-8 is replaced, for dump would otherwise throw and nothing would be saved.
		Files::WritePrivate(FilePath(), root.dump(1, '\t', false, nlohmann::json::error_handler_t::replace) + "\n");
		s_store.changed = false;
		return true;
	} catch (const std::exception &exception) {
		Log::Exception(exception);
		return false;
	}
}

void DeleteForGood() {
	DeleteAll();
	// Set before the file is touched, so that no later Save writes even if a step below throws.
	s_store.closed = true;
	// Deleting first needs no room on the disk.
	Files::Delete(FilePath());
	Files::Delete(FilePath() + ".damaged");
	Files::WritePrivate(FilePath(), "{}\n");
}

void Reload() {
	// This also ends holding and closing, so Save can write again.
	s_store = Store();
}

} // namespace engine::Preferences
