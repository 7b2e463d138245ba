/*
 * Keeps two queues of listeners for each event and calls them in the order of adding. One counter
 * numbers the entries of both, and Fire uses the numbers to tell old entries from those added
 * meanwhile.
 */
#include "ads_crm/ads/AdListeners.h"

#include "engine/core/Guard.h"

#include <algorithm>

void AdListeners::Reset() {
	for (AdEvent event : engine::EnumValues<AdEvent>()) {
		_listeners[event].clear();
		_oneTimeListeners[event].clear();
	}
}

void AdListeners::Add(AdEvent event, AdListener callback, bool singleFire) {
	(singleFire ? _oneTimeListeners : _listeners)[event].push_back({++m_added, std::move(callback)});
}

bool AdListeners::Holds(AdEvent event, const AdListener &callback, bool singleFire) {
	return std::ranges::count((singleFire ? _oneTimeListeners : _listeners)[event], callback, &Entry::callback) > 0;
}

void AdListeners::Remove(AdEvent event, const AdListener &callback) {
	std::deque<Entry> &entries = _listeners[event];
	if (auto found = std::ranges::find(entries, callback, &Entry::callback); found != entries.end())
		entries.erase(found);
}

void AdListeners::Fire(AdEvent event, const std::shared_ptr<const AdEventData> &data) {
	// Taken before the first call: if it is 5, a listener added during the firing gets 6 and
	// waits.
	engine::Guarded("A listener to " + engine::ToText(event), [&, last = m_added] {
		std::deque<Entry> &once = _oneTimeListeners[event];
		while (!once.empty() && once.front().number <= last) {
			// Taken out before the call, so that a listener that throws or fires the same event
			// isn't called again.
			AdListener callback = std::move(once.front().callback);
			once.pop_front();
			callback(event, data);
		}
		const std::deque<Entry> &always = _listeners[event];
		// Walks a copy, since a listener may change the queue; the search in the live queue skips
		// those removed meanwhile.
		for (const Entry &entry : std::deque(always))
			if (entry.number <= last && std::ranges::count(always, entry.number, &Entry::number))
				entry.callback(event, data);
	});
}
