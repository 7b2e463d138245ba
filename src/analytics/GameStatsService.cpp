/*
 * Stores each value before calling the key's subscribers in the order in which they joined.
 */
#include "analytics/GameStatsService.h"

void GameStatsService::TrackStat(const std::string &key, Subscriber callback) {
	if (!key.empty() && callback)
		m_callbackMap[key].push_back(std::move(callback));
}

void GameStatsService::Update(const std::string &key, const std::any &value) {
	if (key.empty())
		return;
	// A reference, so a nested update of the same key shows its value to the remaining
	// subscribers.
	const std::any &stored = m_statMap[key] = value;
	// The list is copied, for a subscriber may add to it.
	for (const Subscriber &subscriber : std::vector(m_callbackMap[key]))
		subscriber(key, stored);
}

// An absent key counts from 0.
void GameStatsService::Increment(const std::string &key, int amount) {
	auto stored = m_statMap.find(key);
	Update(key, (stored == m_statMap.end() ? 0 : std::any_cast<int>(stored->second)) + amount);
}
