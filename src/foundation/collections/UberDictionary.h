#pragma once

#include "engine/core/Ref.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Numbers.h"

#include <algorithm>
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

// A missing key is reported only while DEBUG::CheckForMissingOrDupedKeys is on.
void ReportMissingKey(std::string_view key, const char *name, const char *location);
void ReportDuplicateKey(std::string_view key, const char *name, const char *location);

// The game's dictionary. It is walked in the order in which entries were added (a new one may take a removed one's
// place), a value stays where it is until it is removed, and reading a missing key gives the empty value. The two texts
// say in reports which dictionary it is.
//
//	for (auto &[name, definition] : Definitions)
template <class K, class V>
class UberDictionary {
public:
	using Pair = std::pair<const K, V>;
	// Texts are looked up without making a string of them.
	using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K &>;

	explicit UberDictionary(const char *name = "No dictionary name set.",
							const char *location = "No location for dictionary set.")
		: m_nameForDebugging(name), m_locationOfDictionaryForDebugging(location) {}
	UberDictionary(const UberDictionary &other)
		: UberDictionary(other.m_nameForDebugging, other.m_locationOfDictionaryForDebugging) {
		for (const Pair &pair : other)
			Insert(pair.first, pair.second);
	}
	UberDictionary(UberDictionary &&other) noexcept = default;
	UberDictionary &operator=(UberDictionary other) noexcept {
		std::swap(m_table, other.m_table);
		std::swap(m_nameForDebugging, other.m_nameForDebugging);
		std::swap(m_locationOfDictionaryForDebugging, other.m_locationOfDictionaryForDebugging);
		return *this;
	}

	// The value, or an empty one; nothing is added.
	const V &operator[](Key key) const {
		if (Entry *entry = Find(key))
			return entry->pair.second;
		ReportMissingKey(KeyText(key), m_nameForDebugging, m_locationOfDictionaryForDebugging);
		static const V none{};
		return none;
	}
	// The value to change in place, or a null pointer. Never reports.
	V *TryGetValue(Key key) {
		Entry *entry = Find(key);
		return entry ? &entry->pair.second : nullptr;
	}
	const V *TryGetValue(Key key) const { return const_cast<UberDictionary *>(this)->TryGetValue(key); }
	bool ContainsKey(Key key) const { return Find(key) != nullptr; }

	// Replaces an earlier value.
	V &Set(Key key, V value) {
		if (Entry *entry = Find(key))
			return entry->pair.second = std::move(value);
		return Insert(K(key), std::move(value));
	}
	// A key that is there already is reported, and its first value stays; the answer is then false.
	bool Add(Key key, V value) {
		if (Find(key)) {
			ReportDuplicateKey(KeyText(key), m_nameForDebugging, m_locationOfDictionaryForDebugging);
			return false;
		}
		Insert(K(key), std::move(value));
		return true;
	}
	// The value under the key, which is added empty when it is missing.
	V &GetOrAdd(Key key) {
		Entry *entry = Find(key);
		return entry ? entry->pair.second : Insert(K(key), V{});
	}

	bool Remove(Key key) {
		Entry *entry = Find(key);
		if (!entry)
			return false;
		m_table->Remove(entry);
		return true;
	}
	void Clear() { m_table.reset(); }

	size_t Count() const { return m_table ? m_table->count : 0; }
	bool IsEmpty() const { return Count() == 0; }
	std::vector<K> Keys() const {
		std::vector<K> keys;
		keys.reserve(Count());
		for (const Pair &pair : *this)
			keys.push_back(pair.first);
		return keys;
	}
	std::vector<V> Values() const {
		std::vector<V> values;
		values.reserve(Count());
		for (const Pair &pair : *this)
			values.push_back(pair.second);
		return values;
	}
	std::vector<std::string> GetKeysAsStrings() const {
		std::vector<std::string> keys;
		keys.reserve(Count());
		for (const Pair &pair : *this)
			keys.push_back(KeyText(pair.first));
		return keys;
	}

private:
	// The place of one pair. The union leaves the pair unmade as long as the place is not used.
	struct Entry {
		union {
			Pair pair;
		};
		size_t hash = 0;
		bool used = false;
		// Makes no pair; Insert does that.
		Entry() {}
		~Entry() {
			if (used)
				pair.~Pair();
		}
	};
	// Entries lie in blocks that never move; each is twice as large as the one before.
	struct Block {
		std::unique_ptr<Entry[]> entries;
		size_t size = 0;
		size_t capacity = 0;
	};
	// All entries, and an index that finds them by their hashes.
	struct Table {
		std::vector<Block> blocks;
		// Open addressing over a power of two; empty while a walk over the entries is quicker.
		std::vector<Entry *> index;
		std::vector<Entry *> free;
		size_t count = 0;

		static constexpr size_t WITHOUT_INDEX = 8;

		size_t Home(size_t hash) const { return (hash * 0x9E3779B97F4A7C15ull >> 20) & (index.size() - 1); }
		void PutIntoIndex(Entry *entry) {
			size_t place = Home(entry->hash);
			while (index[place])
				place = (place + 1) & (index.size() - 1);
			index[place] = entry;
		}
		Entry *Take() {
			if (!free.empty()) {
				Entry *entry = free.back();
				free.pop_back();
				return entry;
			}
			if (blocks.empty() || blocks.back().size == blocks.back().capacity) {
				size_t capacity = blocks.empty() ? 2 : blocks.back().capacity * 2;
				blocks.push_back({std::make_unique<Entry[]>(capacity), 0, capacity});
			}
			return &blocks.back().entries[blocks.back().size++];
		}
		void Added(Entry *entry) {
			count++;
			if (count <= WITHOUT_INDEX && index.empty())
				return;
			if (count * 2 <= index.size())
				return PutIntoIndex(entry);
			index.assign(std::max<size_t>(index.size() * 2, 32), nullptr);
			for (Block &block : blocks)
				for (size_t i = 0; i < block.size; i++)
					if (block.entries[i].used)
						PutIntoIndex(&block.entries[i]);
		}
		void Remove(Entry *entry) {
			if (!index.empty()) {
				size_t mask = index.size() - 1;
				size_t hole = Home(entry->hash);
				while (index[hole] != entry)
					hole = (hole + 1) & mask;
				// Those behind the hole move up as far as their own place allows.
				for (size_t next = (hole + 1) & mask; index[next]; next = (next + 1) & mask) {
					size_t home = Home(index[next]->hash);
					if (((next - home) & mask) >= ((next - hole) & mask)) {
						index[hole] = index[next];
						hole = next;
					}
				}
				index[hole] = nullptr;
			}
			entry->used = false;
			count--;
			free.push_back(entry);
			entry->pair.~Pair();
		}
	};

	// Visits the used entries in their order.
	template <class P>
	class Walk {
	public:
		explicit Walk(const Table *table) : m_table(table) { SkipUnused(); }
		P &operator*() const { return m_table->blocks[m_block].entries[m_entry].pair; }
		P *operator->() const { return &**this; }
		Walk &operator++() {
			m_entry++;
			SkipUnused();
			return *this;
		}
		bool operator==(std::nullptr_t) const { return !m_table; }

	private:
		void SkipUnused() {
			for (; m_table; m_block++, m_entry = 0) {
				if (m_block == m_table->blocks.size()) {
					m_table = nullptr;
					return;
				}
				const Block &block = m_table->blocks[m_block];
				for (; m_entry < block.size; m_entry++)
					if (block.entries[m_entry].used)
						return;
			}
		}
		const Table *m_table;
		size_t m_block = 0;
		size_t m_entry = 0;
	};

public:
	// Adding and removing is allowed on the way; what is added may or may not be visited.
	Walk<Pair> begin() { return Walk<Pair>(m_table.get()); }
	Walk<const Pair> begin() const { return Walk<const Pair>(m_table.get()); }
	std::nullptr_t end() const { return nullptr; }

private:
	static size_t HashOf(Key key) { return std::hash<std::remove_cvref_t<Key>>()(key); }

	Entry *Find(Key key) const {
		if (!m_table)
			return nullptr;
		if (m_table->index.empty()) {
			for (Block &block : m_table->blocks)
				for (size_t i = 0; i < block.size; i++)
					if (block.entries[i].used && block.entries[i].pair.first == key)
						return &block.entries[i];
			return nullptr;
		}
		size_t hash = HashOf(key);
		for (size_t place = m_table->Home(hash);; place = (place + 1) & (m_table->index.size() - 1)) {
			Entry *entry = m_table->index[place];
			if (!entry || (entry->hash == hash && entry->pair.first == key))
				return entry;
		}
	}

	V &Insert(K key, V value) {
		if (!m_table)
			m_table = std::make_unique<Table>();
		size_t hash = HashOf(key);
		Entry *entry = m_table->Take();
		new (&entry->pair) Pair(std::move(key), std::move(value));
		entry->hash = hash;
		entry->used = true;
		m_table->Added(entry);
		return entry->pair.second;
	}

	static std::string KeyText(Key key) {
		if constexpr (std::is_convertible_v<Key, std::string_view>)
			return std::string(key);
		else if constexpr (requires { engine::ToText(key); })
			return engine::ToText(key);
		else if constexpr (requires { key->ToString(); })
			return key ? key->ToString() : "none";
		else
			return "?";
	}

	std::unique_ptr<Table> m_table;
	const char *m_nameForDebugging;
	const char *m_locationOfDictionaryForDebugging;
};
