#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class SyncMap;
struct SyncList;

using SyncValue = std::variant<std::monostate, bool, int32_t, float, std::string, std::shared_ptr<SyncMap>,
							   std::shared_ptr<const SyncList>>;

// A list in a JSON text from outside. The game's own documents use maps with the keys "0", "1" and so on instead.
struct SyncList {
	std::vector<SyncValue> values;
};

// What a document holds: values under text keys, in the order in which they were set. Records write and ask for their
// keys in ascending order, so that way is the fast one.
class SyncMap {
public:
	struct Entry {
		std::string key;
		SyncValue value;
	};

	SyncMap() = default;
	// Of two entries with one key the later value stays, in the earlier place.
	explicit SyncMap(std::vector<Entry> entries);

	const std::vector<Entry> &Entries() const { return m_entries; }
	const SyncValue *Find(std::string_view key) const;
	void Set(std::string_view key, SyncValue value);
	void Reserve(size_t count) { m_entries.reserve(count); }
	bool Remove(std::string_view key);
	void Clear();
	// Brings the entries into the ascending order of their keys.
	void Sort();
	void MoveBehind(std::string_view key, std::string_view previous);
	std::shared_ptr<SyncMap> DeepCopy() const;

private:
	size_t Position(std::string_view key) const;
	void Append(std::string_view key, SyncValue value);
	void EnterPlace(size_t position) const;

	std::vector<Entry> m_entries;
	bool m_ascending = true;
	// The position after the entry that was found last, where the next key most likely lies.
	mutable size_t m_next = 0;
	// Positions by the hash of the key, counted from 1, once a map out of order is large. Half of them are free at
	// least.
	mutable std::vector<uint32_t> m_places;
};
