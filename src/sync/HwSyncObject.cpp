/*
 * Implements a tree of keyed values: a document holds a shared pointer to a map whose entries are
 * plain values or further maps. Reads look a key up and convert what they find, taking a null
 * pointer as an empty document; writes go through Data, which makes the map on first need. Copying
 * a document copies the whole tree, while the reference getters share the map, so a write through
 * them shows in the parent.
 */
#include "sync/HwSyncObject.h"

#include "engine/core/Exception.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "sync/SyncMap.h"

#include <charconv>
#include <cmath>

using MapPointer = std::shared_ptr<SyncMap>;

namespace {

// Read by the variant's index, so the names must stand in the order of SyncValue's alternatives.
constexpr const char *TYPE_NAMES[] = {"null", "bool", "int", "float", "text", "document", "list"};

const char *TypeName(const SyncValue &value) {
	return TYPE_NAMES[value.index()];
}

// A missing key and a stored null are alike here, though ContainsKey is true for the stored null.
bool IsNone(const SyncValue *value) {
	return !value || std::holds_alternative<std::monostate>(*value);
}

[[noreturn]] void Refuse(const SyncValue &value, const char *wanted) {
	throw InvalidCastException(std::string("Expected ") + wanted + " in a document, found " + TypeName(value));
}

std::string ToText(const SyncValue &value) {
	if (const auto *text = std::get_if<std::string>(&value))
		return *text;
	if (const auto *number = std::get_if<int32_t>(&value))
		return engine::ToText(*number);
	if (const auto *number = std::get_if<float>(&value))
		return engine::ToText(*number);
	if (const auto *truth = std::get_if<bool>(&value))
		return *truth ? "True" : "False";
	return std::holds_alternative<std::monostate>(value) ? "" : TypeName(value);
}

const SyncValue *Find(const MapPointer &data, const SyncKey &key) {
	return data ? data->Find(key) : nullptr;
}

// Gives a pointer into the map's own entry, to be used before the map changes. A value of another
// type is logged and treated as missing, where GetInt and GetFloat throw.
const MapPointer *FindMap(const MapPointer &data, const SyncKey &key) {
	const SyncValue *value = Find(data, key);
	if (IsNone(value))
		return nullptr;
	if (const MapPointer *nested = std::get_if<MapPointer>(value))
		return nested;
	engine::Log::Error(engine::Format("HwSyncObject tried to get an invalid nested object! key={0} type={1} value={2}",
									  std::string(std::string_view(key)), TypeName(*value), ToText(*value)));
	return nullptr;
}

// Entries that aren't documents are logged and skipped, so the lists built with this can be
// shorter than GetCount.
template <class F>
void ForEachDocument(const MapPointer &data, F &&act) {
	if (!data)
		return;
	for (const SyncMap::Entry &entry : data->Entries()) {
		if (const MapPointer *nested = std::get_if<MapPointer>(&entry.value))
			act(*nested);
		else
			engine::Log::Error("HwSyncObject tried to get an invalid nested object!");
	}
}

} // namespace

// to_chars writes no closing zero, so the text ends at the returned pointer. Its error code isn't
// looked at: m_digits needs room for 11 characters, as in -2147483648.
SyncKey::SyncKey(int number) {
	m_text = {m_digits, std::to_chars(m_digits, std::end(m_digits), number).ptr};
}

HwSyncObject::HwSyncObject() = default;
HwSyncObject::HwSyncObject(const HwSyncObject &other) : _data(other._data ? other._data->DeepCopy() : nullptr) {}
HwSyncObject::HwSyncObject(HwSyncObject &&other) noexcept = default;
HwSyncObject::HwSyncObject(std::shared_ptr<SyncMap> data) : _data(std::move(data)) {}
HwSyncObject::HwSyncObject(std::string_view json) {
	ReadFromJson(json);
}
HwSyncObject::~HwSyncObject() = default;

// The argument is already a full copy or a moved document, so assigning a document to itself
// works. Assigning to a reference points it at another map; the parent keeps the old one.
HwSyncObject &HwSyncObject::operator=(HwSyncObject other) noexcept {
	_data = std::move(other._data);
	return *this;
}

SyncMap &HwSyncObject::Data() {
	if (!_data)
		_data = std::make_shared<SyncMap>();
	return *_data;
}

std::vector<std::string> HwSyncObject::GetKeys() const {
	std::vector<std::string> keys;
	if (_data)
		for (const SyncMap::Entry &entry : _data->Entries())
			keys.push_back(entry.key);
	return keys;
}

int HwSyncObject::GetCount() const {
	return _data ? int(_data->Entries().size()) : 0;
}

bool HwSyncObject::ContainsKey(const SyncKey &key) const {
	return Find(_data, key) != nullptr;
}

bool HwSyncObject::Remove(const SyncKey &key) {
	return _data && _data->Remove(key);
}

void HwSyncObject::Clear() {
	if (_data)
		_data->Clear();
}

void HwSyncObject::Reserve(int count) {
	Data().Reserve(size_t(count));
}

void HwSyncObject::SortKeys() {
	if (_data)
		_data->Sort();
}

void HwSyncObject::MoveBehind(const SyncKey &key, const SyncKey &previous) {
	if (_data)
		_data->MoveBehind(key, previous);
}

SyncValue HwSyncObject::GetValue(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	return value ? *value : SyncValue();
}

void HwSyncObject::RefuseCast(const SyncValue &value, const SyncValue &wanted) {
	Refuse(value, TypeName(wanted));
}

int HwSyncObject::GetInt(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	if (IsNone(value))
		return 0;
	if (const auto *number = std::get_if<int32_t>(value))
		return *number;
	if (const auto *truth = std::get_if<bool>(value))
		return *truth;
	if (const auto *number = std::get_if<float>(value)) {
		// Halves go to the even neighbour.
		double whole = std::nearbyint(double(*number));
		// Compared as double, which holds both limits exactly; as float, 2147483647 would become
		// 2147483648. So 2.5 gives 2, 3.5 gives 4, and NaN or 3e9 falls through to Refuse.
		if (whole >= INT32_MIN && whole <= INT32_MAX)
			return int(whole);
	}
	if (const auto *text = std::get_if<std::string>(value))
		if (auto number = engine::ParseInt(*text))
			return *number;
	Refuse(*value, "a whole number");
}

float HwSyncObject::GetFloat(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	if (IsNone(value))
		return 0;
	if (const auto *number = std::get_if<float>(value))
		return *number;
	// Above 16777216 not every whole number fits a float: 16777217 becomes 16777216.
	if (const auto *number = std::get_if<int32_t>(value))
		return float(*number);
	if (const auto *truth = std::get_if<bool>(value))
		return *truth;
	if (const auto *text = std::get_if<std::string>(value))
		if (auto number = engine::ParseFloat(*text))
			return *number;
	Refuse(*value, "a number");
}

// Converts nothing: a stored 1 or the text True throws.
bool HwSyncObject::GetBool(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	if (IsNone(value))
		return false;
	if (const auto *truth = std::get_if<bool>(value))
		return *truth;
	Refuse(*value, "true or false");
}

// SetValue stores 64-bit numbers as text, so they are read back through text. What can't be parsed
// gives 0 instead of an exception.
int64_t HwSyncObject::GetLong(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	return value ? engine::ParseInt64(ToText(*value)).value_or(0) : 0;
}

uint64_t HwSyncObject::GetULong(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	return value ? engine::ParseUInt64(ToText(*value)).value_or(0) : 0;
}

std::string HwSyncObject::GetString(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	return value ? ToText(*value) : std::string();
}

// None for a missing key or a null, which GetString can't tell from an empty text.
std::optional<std::string> HwSyncObject::TryGetString(const SyncKey &key) const {
	const SyncValue *value = Find(_data, key);
	return IsNone(value) ? std::nullopt : std::optional(ToText(*value));
}

std::vector<std::string> HwSyncObject::GetStrings() const {
	std::vector<std::string> texts;
	if (_data)
		for (const SyncMap::Entry &entry : _data->Entries())
			texts.push_back(ToText(entry.value));
	return texts;
}

HwSyncObject HwSyncObject::GetSyncObject(const SyncKey &key) const {
	const MapPointer *nested = FindMap(_data, key);
	return nested ? HwSyncObject((*nested)->DeepCopy()) : HwSyncObject();
}

// None only when the key is missing. A stored null or a number gives an empty document.
std::optional<HwSyncObject> HwSyncObject::TryGetSyncObject(const SyncKey &key) const {
	return ContainsKey(key) ? std::optional(GetSyncObject(key)) : std::nullopt;
}

std::vector<HwSyncObject> HwSyncObject::GetUnorderedList() const {
	std::vector<HwSyncObject> list;
	ForEachDocument(_data, [&](const MapPointer &nested) { list.push_back(HwSyncObject(nested->DeepCopy())); });
	return list;
}

// With no document under the key, the result stands alone: what is written to it doesn't reach
// this one.
HwSyncObject HwSyncObject::GetSyncObjectReference(const SyncKey &key) const {
	const MapPointer *nested = FindMap(_data, key);
	return nested ? HwSyncObject(*nested) : HwSyncObject();
}

std::vector<HwSyncObject> HwSyncObject::GetUnorderedReferences() const {
	std::vector<HwSyncObject> list;
	list.reserve(size_t(GetCount()));
	ForEachDocument(_data, [&](const MapPointer &nested) { list.push_back(HwSyncObject(nested)); });
	return list;
}

void HwSyncObject::SetValue(const SyncKey &key, std::nullptr_t) {
	Data().Set(key, std::monostate());
}
void HwSyncObject::SetBool(const SyncKey &key, bool value) {
	Data().Set(key, value);
}
void HwSyncObject::SetValue(const SyncKey &key, int value) {
	Data().Set(key, value);
}
void HwSyncObject::SetValue(const SyncKey &key, float value) {
	Data().Set(key, value);
}
void HwSyncObject::SetValue(const SyncKey &key, const std::string &value) {
	Data().Set(key, value);
}
void HwSyncObject::SetValue(const SyncKey &key, int64_t value) {
	Data().Set(key, engine::ToText(value));
}
void HwSyncObject::SetValue(const SyncKey &key, uint64_t value) {
	Data().Set(key, engine::ToText(value));
}

void HwSyncObject::SetValue(const SyncKey &key, HwSyncObject value) {
	// One that others share is copied, else their changes would reach this document, or it could hold itself.
	if (value._data && value._data.use_count() > 1)
		value._data = value._data->DeepCopy();
	// An empty document gets a map too, so no null pointer is stored here; GetSyncObject and
	// ApplyPatch follow nested pointers without a test.
	value.Data();
	Data().Set(key, std::move(value._data));
}

// Merges by key: {a:{x:1,y:2}} patched with {a:{x:5}} gives {a:{x:5,y:2}}. Keys the patch lacks
// stay, and a null is stored as null rather than removing its key. An empty patch clears the
// document, at nested levels too, so {a:{}} empties a.
void HwSyncObject::ApplyPatch(const HwSyncObject &patch) {
	if (patch.IsEmpty()) {
		Clear();
		return;
	}
	for (const SyncMap::Entry &entry : patch._data->Entries()) {
		const MapPointer *nested = std::get_if<MapPointer>(&entry.value);
		if (!nested) {
			Data().Set(entry.key, entry.value);
			continue;
		}
		HwSyncObject merged;
		if (ContainsKey(entry.key)) {
			// Merges into a copy, which SetValue below puts in place of the old one. If a plain
			// value stood here, GetSyncObject logs it and the merge starts from nothing.
			merged = GetSyncObject(entry.key);
			merged.ApplyPatch(HwSyncObject(*nested));
		} else {
			merged = HwSyncObject((*nested)->DeepCopy());
		}
		SetValue(entry.key, std::move(merged));
	}
}

namespace HwSyncUtils {

namespace {

template <class T>
HwSyncObject ListDocument(std::vector<T> list) {
	HwSyncObject document;
	int key = 0;
	for (T &item : list)
		document.SetValue(key++, std::move(item));
	return document;
}

// Reads the keys 0 to count - 1, as ListDocument writes them. With the keys 0 and 2 the count is
// 2, so the missing key 1 is asked for and 2 is left out. A missing list gives no items.
template <class T, class Get>
std::vector<T> ReadList(const HwSyncObject &syncData, const SyncKey &key, Get &&get) {
	HwSyncObject list = syncData.GetSyncObjectReference(key);
	int count = list.GetCount();
	std::vector<T> items;
	items.reserve(size_t(count));
	for (int i = 0; i < count; i++)
		items.push_back(get(list, i));
	return items;
}

} // namespace

HwSyncObject SerializeList(const std::vector<int> &list) {
	return ListDocument(list);
}
HwSyncObject SerializeList(const std::vector<std::string> &list) {
	return ListDocument(list);
}
HwSyncObject SerializeSyncObjectList(std::vector<HwSyncObject> list) {
	return ListDocument(std::move(list));
}

std::vector<int> TryDeserializeInts(const HwSyncObject &syncData, const SyncKey &key) {
	return ReadList<int>(syncData, key, [](const HwSyncObject &list, int i) { return list.GetInt(i); });
}
std::vector<std::string> TryDeserializeTexts(const HwSyncObject &syncData, const SyncKey &key) {
	return ReadList<std::string>(syncData, key, [](const HwSyncObject &list, int i) { return list.GetString(i); });
}
// The items share their maps with syncData, so changing one changes it there.
std::vector<HwSyncObject> TryDeserializeSyncObjectList(const HwSyncObject &syncData, const SyncKey &key) {
	return ReadList<HwSyncObject>(syncData, key,
								  [](const HwSyncObject &list, int i) { return list.GetSyncObjectReference(i); });
}

} // namespace HwSyncUtils

HwSyncObject SyncData_Vector3::Migrate(engine::Vec3 pos) {
	HwSyncObject document;
	document.Reserve(3);
	document.SetValue("x", pos.x);
	document.SetValue("y", pos.y);
	document.SetValue("z", pos.z);
	return document;
}

// A missing coordinate is read as 0, so an empty document gives the origin.
engine::Vec3 SyncData_Vector3::ToVector3(const HwSyncObject &document) {
	return {document.GetFloat("x"), document.GetFloat("y"), document.GetFloat("z")};
}
