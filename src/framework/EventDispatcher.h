#pragma once

#include "engine/core/Callback.h"

#include <any>
#include <map>
#include <string>

// The framework's events by name. Whoever dispatches one calls its listeners at once, the last added first.
namespace EventDispatcher {

using EventPayload = std::map<std::string, std::any>;
// Takes the event's name, and a payload that may be empty.
using EventDispatchAction = engine::Callback<const std::string &, const EventPayload &>;

// One listener, and the reference by which it can be taken away.
struct EventLisenerData {
	std::string EventType;
	EventDispatchAction DispatchCallback;
	std::string ListenerRef;
	bool DispatchOnce = false;
};

// Gives a reference for taking the listener away again, which is empty when it was refused. The same callback may be
// added several times.
std::string AddEventListener(const std::string &eventType, EventDispatchAction dispatchCallbackAction,
							 bool dispatchOnce = false);
void DispatchEvent(const std::string &eventType, const EventPayload &eventPayload = {});
void RemoveEventListener(const std::string &eventType, const std::string &listenerRef);
void RemoveEventListener(const std::string &eventType, const EventDispatchAction &dispatchCallbackAction);
int EventListenerCountByType(const std::string &eventType);

} // namespace EventDispatcher
