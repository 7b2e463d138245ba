#pragma once

#include "engine/core/Callback.h"

#include <any>
#include <memory>
#include <unordered_map>

// Listeners for each of many keys. They get the key, and what came with it.
//
// They may join and leave while their key fires: one that has left is not called any more, a new one from the next time
// on.
template <class TEventKey>
class EventBroadcaster {
public:
	using Listener = engine::Callback<const TEventKey &, const std::any &>;

	void AddListener(const TEventKey &key, Listener listener) {
		auto &event = _listeners[key];
		if (!event)
			event = std::make_shared<Event>();
		event->Add(std::move(listener));
	}
	void RemoveListener(const TEventKey &key, const Listener &listener) {
		if (auto entry = _listeners.find(key); entry != _listeners.end())
			entry->second->Remove(listener);
	}
	void FireListeners(const TEventKey &key, const std::any &payload = {}) {
		auto entry = _listeners.find(key);
		if (entry == _listeners.end())
			return;
		std::shared_ptr<Event> event = entry->second;
		event->Fire(key, payload);
	}
	void ResetListeners() {
		for (auto &[key, event] : _listeners)
			event->Clear();
		_listeners.clear();
	}

private:
	using Event = engine::Event<const TEventKey &, const std::any &>;
	std::unordered_map<TEventKey, std::shared_ptr<Event>> _listeners;
};

// Something that tells others of its changes through its broadcaster.
template <class TEventKey>
class IListenable {
public:
	virtual ~IListenable() = default;
	virtual EventBroadcaster<TEventKey> &Broadcaster() = 0;
};

namespace ListenableExtensions {
template <class TEventKey>
void AddListener(IListenable<TEventKey> &instance, const std::type_identity_t<TEventKey> &key,
				 typename EventBroadcaster<TEventKey>::Listener callback) {
	instance.Broadcaster().AddListener(key, std::move(callback));
}
template <class TEventKey>
void RemoveListener(IListenable<TEventKey> &instance, const std::type_identity_t<TEventKey> &key,
					const typename EventBroadcaster<TEventKey>::Listener &callback) {
	instance.Broadcaster().RemoveListener(key, callback);
}
template <class TEventKey>
void FireListeners(IListenable<TEventKey> &instance, const std::type_identity_t<TEventKey> &key,
				   const std::any &data = {}) {
	instance.Broadcaster().FireListeners(key, data);
}
template <class TEventKey>
void ResetListeners(IListenable<TEventKey> &instance) {
	instance.Broadcaster().ResetListeners();
}
} // namespace ListenableExtensions
