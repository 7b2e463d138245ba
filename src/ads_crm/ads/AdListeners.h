#pragma once

#include "ads_crm/ads/IAdvertising.h"

#include <deque>
#include <map>

// Who listens to an ad adapter. One-time listeners are called first, and can't be removed.
//
// A listener that is added during a firing is first called at the next one, and a removed one is not called any more.
// A listener that throws is reported and ends the firing; the one-time listeners behind it go on waiting.
class AdListeners {
public:
	void Reset();
	// A listener that is added twice is called twice.
	void Add(AdEvent event, AdListener callback, bool singleFire);
	bool Holds(AdEvent event, const AdListener &callback, bool singleFire);
	// Removes the first equal listener that is not a one-time listener.
	void Remove(AdEvent event, const AdListener &callback);
	void Fire(AdEvent event, const std::shared_ptr<const AdEventData> &data = nullptr);

private:
	struct Entry {
		// Entries are counted as they are added, so that a firing knows its own whatever its listeners change.
		uint64_t number;
		AdListener callback;
	};

	std::map<AdEvent, std::deque<Entry>> _listeners;
	std::map<AdEvent, std::deque<Entry>> _oneTimeListeners;
	uint64_t m_added = 0;
};
