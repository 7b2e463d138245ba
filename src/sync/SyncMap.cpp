#include "sync/SyncMap.h"

#include <algorithm>

namespace {

constexpr size_t SMALL = 16;

// "-1" stands before "9", and "9" before "10".
bool ComesBefore(std::string_view a, std::string_view b) {
	if (a.starts_with('-') != b.starts_with('-'))
		return a.starts_with('-');
	return a.size() != b.size() ? a.size() < b.size() : a < b;
}

size_t Hash(std::string_view key) {
	return std::hash<std::string_view>()(key);
}

} // namespace

SyncMap::SyncMap(std::vector<Entry> entries) {
	auto ordered = [](const Entry &a, const Entry &b) { return !ComesBefore(a.key, b.key); };
	if (std::adjacent_find(entries.begin(), entries.end(), ordered) == entries.end()) {
		m_entries = std::move(entries);
		return;
	}
	m_entries.reserve(entries.size());
	for (Entry &entry : entries)
		Set(entry.key, std::move(entry.value));
}

size_t SyncMap::Position(std::string_view key) const {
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
	if (!m_positions) {
		m_positions = std::make_unique<std::unordered_multimap<size_t, size_t>>();
		for (size_t i = 0; i < m_entries.size(); i++)
			m_positions->emplace(Hash(m_entries[i].key), i);
	}
	auto [candidate, end] = m_positions->equal_range(Hash(key));
	for (; candidate != end; ++candidate)
		if (m_entries[candidate->second].key == key)
			return candidate->second;
	return m_entries.size();
}

const SyncValue *SyncMap::Find(std::string_view key) const {
	size_t position = Position(key);
	if (position == m_entries.size())
		return nullptr;
	m_next = position + 1;
	return &m_entries[position].value;
}

void SyncMap::Append(std::string_view key, SyncValue value) {
	if (m_positions)
		m_positions->emplace(Hash(key), m_entries.size());
	m_entries.push_back({std::string(key), std::move(value)});
}

void SyncMap::Set(std::string_view key, SyncValue value) {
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
	m_positions.reset();
	return true;
}

void SyncMap::Clear() {
	m_entries.clear();
	m_positions.reset();
	m_ascending = true;
}

void SyncMap::Sort() {
	if (m_ascending)
		return;
	std::sort(m_entries.begin(), m_entries.end(),
			  [](const Entry &a, const Entry &b) { return ComesBefore(a.key, b.key); });
	m_ascending = true;
	m_positions.reset();
}

void SyncMap::MoveBehind(std::string_view key, std::string_view previous) {
	size_t from = Position(key);
	size_t to = Position(previous);
	if (from == m_entries.size() || to == m_entries.size())
		return;
	auto at = [&](size_t position) { return m_entries.begin() + ptrdiff_t(position); };
	if (from > to)
		std::rotate(at(to + 1), at(from), at(from + 1));
	else
		std::rotate(at(from), at(from + 1), at(to + 1));
	m_ascending = false;
	m_positions.reset();
}

std::shared_ptr<SyncMap> SyncMap::DeepCopy() const {
	auto copy = std::make_shared<SyncMap>();
	copy->m_ascending = m_ascending;
	copy->m_entries.reserve(m_entries.size());
	for (const Entry &entry : m_entries) {
		const auto *nested = std::get_if<std::shared_ptr<SyncMap>>(&entry.value);
		copy->m_entries.push_back({entry.key, nested ? SyncValue((*nested)->DeepCopy()) : entry.value});
	}
	return copy;
}
