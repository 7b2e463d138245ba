/*
 * Keeps values under text keys in one vector and finds a key in the cheapest way that the order
 * allows. While the keys ascend, a lookup is a binary search; after a key was set out of order, it
 * scans a small map and uses a hash table of positions for a larger one. Whatever removes or moves
 * entries empties that table, since its positions no longer fit, and the next lookup that needs it
 * builds it again.
 */
#include "sync/SyncMap.h"

#include <algorithm>
#include <bit>

namespace {

constexpr size_t SMALL = 16;

// "-1" stands before "9", and "9" before "10".
bool ComesBefore(std::string_view a, std::string_view b) {
	if (a.starts_with('-') != b.starts_with('-'))
		return a.starts_with('-');
	// Length decides first, which puts whole numbers without leading zeros in numeric order. Keys
	// with a minus sign follow the same rule, so "-1" stands before "-2".
	return a.size() != b.size() ? a.size() < b.size() : a < b;
}

size_t Hash(std::string_view key) {
	return std::hash<std::string_view>()(key);
}

} // namespace

SyncMap::SyncMap(std::vector<Entry> entries) {
	auto ordered = [](const Entry &a, const Entry &b) { return !ComesBefore(a.key, b.key); };
	// Equal neighbours count as out of order too, so duplicates reach Set, which merges them.
	if (std::adjacent_find(entries.begin(), entries.end(), ordered) == entries.end()) {
		m_entries = std::move(entries);
		return;
	}
	m_entries.reserve(entries.size());
	for (Entry &entry : entries)
		Set(entry.key, std::move(entry.value));
}

size_t SyncMap::Position(std::string_view key) const {
	// The guess may be out of date after a change, so both its range and its key are checked.
	if (m_next < m_entries.size() && m_entries[m_next].key == key)
		return m_next;
	if (m_ascending) {
		auto found =
			std::lower_bound(m_entries.begin(), m_entries.end(), key, [](const Entry &entry, std::string_view wanted) {
				return ComesBefore(entry.key, wanted);
			});
		return found != m_entries.end() && found->key == key ? size_t(found - m_entries.begin()) : m_entries.size();
	}
	if (m_entries.size() <= SMALL)
		return size_t(
			std::find_if(m_entries.begin(), m_entries.end(), [&](const Entry &entry) { return entry.key == key; }) -
			m_entries.begin());
	// 17 entries get bit_ceil(68) = 128 places, and the table is rebuilt at 65 entries, as 128 <
	// 130. The power of two lets the mask wrap the index, and the free places make the search
	// below end.
	if (m_places.size() < m_entries.size() * 2) {
		m_places.assign(std::bit_ceil(m_entries.size() * 4), 0);
		for (size_t i = 0; i < m_entries.size(); i++)
			EnterPlace(i);
	}
	for (size_t at = Hash(key);; at++) {
		uint32_t place = m_places[at & (m_places.size() - 1)];
		if (place == 0)
			return m_entries.size();
		if (m_entries[place - 1].key == key)
			return place - 1;
	}
}

// The entry takes the first free place from where its hash points.
void SyncMap::EnterPlace(size_t position) const {
	size_t at = Hash(m_entries[position].key);
	while (m_places[at & (m_places.size() - 1)] != 0)
		at++;
	m_places[at & (m_places.size() - 1)] = uint32_t(position + 1);
}

const SyncValue *SyncMap::Find(std::string_view key) const {
	size_t position = Position(key);
	if (position == m_entries.size())
		return nullptr;
	m_next = position + 1;
	return &m_entries[position].value;
}

void SyncMap::Append(std::string_view key, SyncValue value) {
	m_entries.push_back({std::string(key), std::move(value)});
	if (m_places.size() >= m_entries.size() * 2)
		EnterPlace(m_entries.size() - 1);
}

void SyncMap::Set(std::string_view key, SyncValue value) {
	// A key beyond the last one can't be in an ascending map, so no search is needed.
	if (m_entries.empty() || (m_ascending && ComesBefore(m_entries.back().key, key))) {
		Append(key, std::move(value));
		return;
	}
	size_t position = Position(key);
	if (position < m_entries.size()) {
		m_entries[position].value = std::move(value);
		return;
	}
	m_ascending = false;
	Append(key, std::move(value));
}

bool SyncMap::Remove(std::string_view key) {
	size_t position = Position(key);
	if (position == m_entries.size())
		return false;
	m_entries.erase(m_entries.begin() + ptrdiff_t(position));
	m_places.clear();
	return true;
}

void SyncMap::Clear() {
	m_entries.clear();
	m_places.clear();
	m_ascending = true;
}

void SyncMap::Sort() {
	if (m_ascending)
		return;
	std::sort(m_entries.begin(), m_entries.end(),
			  [](const Entry &a, const Entry &b) { return ComesBefore(a.key, b.key); });
	m_ascending = true;
	m_places.clear();
}

void SyncMap::MoveBehind(std::string_view key, std::string_view previous) {
	size_t from = Position(key);
	size_t to = Position(previous);
	if (from == m_entries.size() || to == m_entries.size())
		return;
	auto at = [&](size_t position) { return m_entries.begin() + ptrdiff_t(position); };
	// In A B C D, moving D behind A rotates B C D into D B C; moving A behind C rotates A B C into
	// B C A.
	if (from > to)
		std::rotate(at(to + 1), at(from), at(from + 1));
	else
		std::rotate(at(from), at(from + 1), at(to + 1));
	m_ascending = false;
	m_places.clear();
}

std::shared_ptr<SyncMap> SyncMap::DeepCopy() const {
	auto copy = std::make_shared<SyncMap>();
	copy->m_ascending = m_ascending;
	copy->m_entries.reserve(m_entries.size());
	for (const Entry &entry : m_entries) {
		// Nested maps are copied in turn, while a SyncList is shared, as it is const.
		const auto *nested = std::get_if<std::shared_ptr<SyncMap>>(&entry.value);
		copy->m_entries.push_back({entry.key, nested ? SyncValue((*nested)->DeepCopy()) : entry.value});
	}
	return copy;
}
