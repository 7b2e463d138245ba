#pragma once

#include "engine/core/Ref.h"

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// Something to call later: a function, an operation of an object, or a lambda.
//
// Two callbacks are equal when they mean the same operation of the same owner (lambdas: the same copy), so an event can
// notice a listener that is added twice. One whose owner is gone does nothing.
template <class... Args>
class Callback {
public:
	Callback() = default;
	Callback(std::nullptr_t) {}
	Callback(void (*function)(Args...)) {
		if (function)
			m_target = std::make_shared<Function>(function);
	}
	// `Callback(this, &Dialog::Closed)`. The owner is anything that a Ref can point at.
	template <class T, class U>
	Callback(T *owner, void (U::*operation)(Args...))
		: m_target(std::make_shared<Operation<U>>(Ref<U>(static_cast<U *>(owner)), operation)) {}
	template <class T, class U>
	Callback(Ref<T> owner, void (U::*operation)(Args...)) : Callback(owner.Get(), operation) {}
	template <class F>
		requires(std::is_invocable_v<F &, Args...> && !std::is_same_v<std::remove_cvref_t<F>, Callback> &&
				 !std::is_pointer_v<std::remove_cvref_t<F>>)
	Callback(F lambda) : m_target(std::make_shared<Lambda<F>>(std::move(lambda))) {}
	// A lambda that counts as the owner's: it does nothing once the owner is gone.
	template <class T, class F>
		requires std::is_invocable_v<F &, Args...>
	Callback(Ref<T> owner, F lambda) : m_target(std::make_shared<OwnedLambda<T, F>>(owner, std::move(lambda))) {}

	explicit operator bool() const { return m_target != nullptr; }
	// Calls it; none does nothing.
	void operator()(Args... args) const {
		if (auto target = m_target)
			target->Call(args...);
	}
	// Whether it will never do anything again.
	bool IsGone() const { return !m_target || m_target->IsGone(); }
	bool operator==(const Callback &other) const {
		return m_target == other.m_target || (m_target && other.m_target && m_target->Equals(*other.m_target));
	}

private:
	struct Target {
		virtual ~Target() = default;
		virtual void Call(Args... args) = 0;
		virtual bool IsGone() const { return false; }
		virtual bool Equals(const Target &) const { return false; }
	};
	struct Function final : Target {
		explicit Function(void (*function)(Args...)) : function(function) {}
		void Call(Args... args) override { function(args...); }
		bool Equals(const Target &other) const override {
			auto *same = dynamic_cast<const Function *>(&other);
			return same && same->function == function;
		}
		void (*function)(Args...);
	};
	template <class U>
	struct Operation final : Target {
		Operation(Ref<U> owner, void (U::*operation)(Args...)) : owner(owner), operation(operation) {}
		void Call(Args... args) override {
			if (U *object = owner.Get())
				(object->*operation)(args...);
		}
		bool IsGone() const override { return !owner; }
		bool Equals(const Target &other) const override {
			auto *same = dynamic_cast<const Operation *>(&other);
			return same && same->owner == owner && same->operation == operation;
		}
		Ref<U> owner;
		void (U::*operation)(Args...);
	};
	template <class F>
	struct Lambda final : Target {
		explicit Lambda(F lambda) : lambda(std::move(lambda)) {}
		void Call(Args... args) override { lambda(args...); }
		F lambda;
	};
	template <class T, class F>
	struct OwnedLambda final : Target {
		OwnedLambda(Ref<T> owner, F lambda) : owner(owner), lambda(std::move(lambda)) {}
		void Call(Args... args) override {
			if (owner)
				lambda(args...);
		}
		bool IsGone() const override { return !owner; }
		Ref<T> owner;
		F lambda;
	};

	std::shared_ptr<Target> m_target;
};

// What was added to an event, for taking it away again.
using ListenerHandle = uint64_t;

// A list of callbacks that are called together, in the order in which they were added.
//
// Listeners may be added and removed while it fires: a removed one is not called any more, a new one from the next time
// on. Those whose owner is gone drop out by themselves.
template <class... Args>
class Event {
public:
	// An equal listener that is there already stays alone; its handle comes back.
	ListenerHandle Add(Callback<Args...> listener) {
		for (const Entry &entry : m_listeners)
			if (entry.handle && entry.callback == listener)
				return entry.handle;
		Tidy();
		m_listeners.push_back({++m_lastHandle, std::move(listener)});
		return m_lastHandle;
	}
	void Remove(ListenerHandle handle) {
		for (Entry &entry : m_listeners)
			if (entry.handle == handle)
				entry.handle = 0;
		Tidy();
	}
	void Remove(const Callback<Args...> &listener) {
		for (Entry &entry : m_listeners)
			if (entry.callback == listener)
				entry.handle = 0;
		Tidy();
	}
	void Clear() {
		for (Entry &entry : m_listeners)
			entry.handle = 0;
		Tidy();
	}
	bool IsEmpty() const {
		for (const Entry &entry : m_listeners)
			if (entry.handle && !entry.callback.IsGone())
				return false;
		return true;
	}

	void Fire(Args... args) {
		struct Depth {
			Event &event;
			explicit Depth(Event &event) : event(event) { event.m_firing++; }
			~Depth() {
				event.m_firing--;
				event.Tidy();
			}
		} depth(*this);
		for (size_t i = 0, count = m_listeners.size(); i < count; i++) {
			if (m_listeners[i].handle) {
				Callback<Args...> callback = m_listeners[i].callback;
				callback(args...);
			}
		}
	}

private:
	struct Entry {
		// The handle is 0 once the listener is removed.
		ListenerHandle handle;
		Callback<Args...> callback;
	};

	void Tidy() {
		if (!m_firing)
			std::erase_if(m_listeners, [](const Entry &entry) { return !entry.handle || entry.callback.IsGone(); });
	}

	std::vector<Entry> m_listeners;
	ListenerHandle m_lastHandle = 0;
	int m_firing = 0;
};

} // namespace engine
