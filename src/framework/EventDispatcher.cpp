/*
 * Keeps lists of listeners by event name and calls them on the dispatcher's own stack.
 * AddEventListener appends to a list and names the entry with a new GUID; DispatchEvent walks a
 * reversed copy of that list and checks each entry against the live one. Both removals share
 * RemoveFirst.
 */
#include "framework/EventDispatcher.h"

#include "engine/bytes/SecureRandom.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace EventDispatcher {

namespace {

std::unordered_map<std::string, std::vector<EventLisenerData>> s_eventBinderMap;

template <class F>
void RemoveFirst(const std::string &eventType, F matches) {
	auto listeners = s_eventBinderMap.find(eventType);
	if (listeners == s_eventBinderMap.end())
		return;
	// Erases one entry at most, the oldest that matches. A callback that was added twice therefore
	// needs two removals by callback, while a reference hits its own entry.
	auto found = std::find_if(listeners->second.begin(), listeners->second.end(), matches);
	if (found != listeners->second.end())
		listeners->second.erase(found);
}

bool Has(const std::string &eventType, const std::string &listenerRef) {
	return std::ranges::any_of(s_eventBinderMap[eventType],
							   [&](const EventLisenerData &listener) { return listener.ListenerRef == listenerRef; });
}

} // namespace

std::string AddEventListener(const std::string &eventType, EventDispatchAction dispatchCallbackAction,
							 bool dispatchOnce) {
	if (eventType.empty() || !dispatchCallbackAction)
		return {};
	// The reference tells apart two entries that hold the same callback.
	std::string listenerRef = engine::NewGuid();
	s_eventBinderMap[eventType].push_back({eventType, std::move(dispatchCallbackAction), listenerRef, dispatchOnce});
	return listenerRef;
}

void DispatchEvent(const std::string &eventType, const EventPayload &eventPayload) {
	auto listeners = s_eventBinderMap.find(eventType);
	if (listeners == s_eventBinderMap.end())
		return;
	// Each may add listeners, which wait for the next time, and take others away.
	std::vector<EventLisenerData> called(listeners->second.rbegin(), listeners->second.rend());
	// Only the copy is walked from here on, since a callback that adds a listener may move the
	// live list in memory.
	for (const EventLisenerData &listener : called) {
		// With A added before B, B runs first. If B removes A, A is still in the copy, and this
		// check skips it.
		if (!Has(eventType, listener.ListenerRef))
			continue;
		listener.DispatchCallback(listener.EventType, eventPayload);
		if (listener.DispatchOnce)
			RemoveEventListener(eventType, listener.ListenerRef);
	}
}

void RemoveEventListener(const std::string &eventType, const std::string &listenerRef) {
	RemoveFirst(eventType, [&](const EventLisenerData &listener) { return listener.ListenerRef == listenerRef; });
}

void RemoveEventListener(const std::string &eventType, const EventDispatchAction &dispatchCallbackAction) {
	RemoveFirst(eventType,
				[&](const EventLisenerData &listener) { return listener.DispatchCallback == dispatchCallbackAction; });
}

int EventListenerCountByType(const std::string &eventType) {
	auto listeners = s_eventBinderMap.find(eventType);
	return listeners == s_eventBinderMap.end() ? 0 : int(listeners->second.size());
}

} // namespace EventDispatcher
