#pragma once

#include "engine/core/Exception.h"
#include "engine/core/Vector.h"
#include "sync/SyncMap.h"

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A value of a document was read as what it is not.
class InvalidCastException : public engine::Exception {
public:
	using Exception::Exception;
};

// A key of a document: a text, or a number that stands for its decimal text.
class SyncKey {
public:
	SyncKey(std::string_view text) : m_text(text) {}
	SyncKey(const std::string &text) : m_text(text) {}
	SyncKey(const char *text) : m_text(text) {}
	SyncKey(int number);
	template <class E>
		requires std::is_enum_v<E>
	SyncKey(E key) : SyncKey(int(key)) {}
	SyncKey(const SyncKey &) = delete;
	SyncKey &operator=(const SyncKey &) = delete;

	operator std::string_view() const { return m_text; }

private:
	char m_digits[12];
	std::string_view m_text;
};

// A saved thing as a document: values and further documents under text keys, in the order in which they were set. Its
// JSON text is what the database and the cloud hold, so that form is fixed to the byte.
//
// Numbers are 32-bit; wider ones are kept as texts. A list is a document with the keys "0", "1" and so on.
class HwSyncObject {
public:
	HwSyncObject();
	// Copies are deep.
	HwSyncObject(const HwSyncObject &other);
	HwSyncObject(HwSyncObject &&other) noexcept;
	HwSyncObject &operator=(HwSyncObject other) noexcept;
	~HwSyncObject();
	// Empty, after a line in the log, for a text that is no JSON object.
	explicit HwSyncObject(std::string_view json);

	void ReadFromJson(std::string_view json);
	std::string WriteToJson() const;
	std::string ToString() const { return WriteToJson(); }
	void Copy(const HwSyncObject &copyObj) { *this = copyObj; }

	std::vector<std::string> GetKeys() const;
	int GetCount() const;
	bool IsEmpty() const { return GetCount() == 0; }
	bool ContainsKey(const SyncKey &key) const;
	bool HasKey(const SyncKey &key) const { return ContainsKey(key); }
	bool Remove(const SyncKey &key);
	void Clear();
	void Reserve(int count);
	// Sorts the keys ascending by their numbers.
	void SortKeys();
	void MoveBehind(const SyncKey &key, const SyncKey &previous);

	// Gives the value as it is stored, and null for one that is missing.
	SyncValue GetValue(const SyncKey &key) const;
	// Converts nothing: a value of any other type throws an InvalidCastException.
	template <class T>
	T GetValue(const SyncKey &key) const {
		SyncValue value = GetValue(key);
		if (const T *exact = std::get_if<T>(&value))
			return *exact;
		if (ContainsKey(key) && (std::is_arithmetic_v<T> || !std::holds_alternative<std::monostate>(value)))
			RefuseCast(value, T());
		return T();
	}
	// What is missing reads as 0, false or empty. A value that is no such thing throws an InvalidCastException.
	int GetInt(const SyncKey &key) const;
	float GetFloat(const SyncKey &key) const;
	bool GetBool(const SyncKey &key) const;
	// These two read a text. One that is no number gives 0.
	int64_t GetLong(const SyncKey &key) const;
	uint64_t GetULong(const SyncKey &key) const;
	std::string GetString(const SyncKey &key) const;
	// Gives none for a value that is missing or null.
	std::optional<std::string> TryGetString(const SyncKey &key) const;
	std::vector<std::string> GetStrings() const;

	// Gives a copy of the document under the key, or an empty one when there is none.
	HwSyncObject GetSyncObject(const SyncKey &key) const;
	std::optional<HwSyncObject> TryGetSyncObject(const SyncKey &key) const;
	// All documents in it, whatever their keys.
	std::vector<HwSyncObject> GetUnorderedList() const;
	// These share what they give: changes write through. Large documents are read this way, without a copy.
	HwSyncObject GetSyncObjectReference(const SyncKey &key) const;
	std::vector<HwSyncObject> GetUnorderedReferences() const;

	void SetValue(const SyncKey &key, std::nullptr_t);
	template <std::same_as<bool> B>
	void SetValue(const SyncKey &key, B value) {
		SetBool(key, value);
	}
	void SetValue(const SyncKey &key, int value);
	void SetValue(const SyncKey &key, float value);
	void SetValue(const SyncKey &key, const std::string &value);
	void SetValue(const SyncKey &key, const char *value) { SetValue(key, std::string(value)); }
	void SetValue(const SyncKey &key, HwSyncObject value);
	// These two store the number as a text.
	void SetValue(const SyncKey &key, int64_t value);
	void SetValue(const SyncKey &key, uint64_t value);
	// Follows the path through documents inside each other, and makes those that are missing.
	template <class T>
	void InsertValue(T value, const std::vector<int> &pathToValue) {
		if (pathToValue.size() == 1) {
			SetValue(pathToValue[0], std::move(value));
		} else if (!pathToValue.empty()) {
			HwSyncObject nested = GetSyncObject(pathToValue[0]);
			nested.InsertValue(std::move(value), {pathToValue.begin() + 1, pathToValue.end()});
			SetValue(pathToValue[0], std::move(nested));
		}
	}

	// Takes over what the patch holds, document by document.
	void ApplyPatch(const HwSyncObject &patch);

private:
	explicit HwSyncObject(std::shared_ptr<SyncMap> data);
	void SetBool(const SyncKey &key, bool value);
	SyncMap &Data();
	[[noreturn]] static void RefuseCast(const SyncValue &value, const SyncValue &wanted);

	// It is null while nothing was set.
	std::shared_ptr<SyncMap> _data;
};

// Puts lists into documents, and reads them back.
namespace HwSyncUtils {

HwSyncObject SerializeList(const std::vector<int> &list);
HwSyncObject SerializeList(const std::vector<std::string> &list);
HwSyncObject SerializeSyncObjectList(std::vector<HwSyncObject> list);

std::vector<int> TryDeserializeInts(const HwSyncObject &syncData, const SyncKey &key);
std::vector<std::string> TryDeserializeTexts(const HwSyncObject &syncData, const SyncKey &key);
// The documents in this list share what they hold with the given one.
std::vector<HwSyncObject> TryDeserializeSyncObjectList(const HwSyncObject &syncData, const SyncKey &key);

} // namespace HwSyncUtils

// Puts a place into a document, under the keys x, y and z.
namespace SyncData_Vector3 {
HwSyncObject Migrate(engine::Vec3 pos);
engine::Vec3 ToVector3(const HwSyncObject &document);
} // namespace SyncData_Vector3
