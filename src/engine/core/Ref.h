#pragma once

#include "engine/core/Exception.h"

#include <cstddef>
#include <cstdint>
#include <type_traits>

namespace engine {

// Thrown by `->` on a reference or a definition that is none.
class MissingObject : public Exception {
public:
	using Exception::Exception;
};
// Takes the name of the function that noticed it, which tells the type.
[[noreturn]] void ThrowMissingObject(const char *function, bool wasSet);

// What a Ref can point at. Everything of the game lives on the main thread, so nothing here is locked.
class Referable {
public:
	Referable();
	Referable(const Referable &) = delete;
	Referable &operator=(const Referable &) = delete;

	uint32_t ReferenceSlot() const { return m_slot; }
	uint32_t ReferenceGeneration() const { return s_generations[m_slot]; }

	static bool IsAlive(uint32_t slot, uint32_t generation) { return s_generations[slot] == generation; }

protected:
	virtual ~Referable();
	// From now on every reference made so far reads as none, though the object's memory stays for a while.
	void ForgetReferences() { s_generations[m_slot]++; }

private:
	// The current generation of each slot; slot 0 belongs to nobody.
	static uint32_t *s_generations;
	static void GrowSlots();

	uint32_t m_slot;
};

// A reference that knows when its object is gone: it then tests false, and `->` throws MissingObject.
// T may be incomplete where a Ref is only held.
template <class T>
class Ref {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T *object) {
		if (object) {
			const Referable &referable = ToReferable(*object);
			m_object = object;
			m_slot = referable.ReferenceSlot();
			m_generation = referable.ReferenceGeneration();
		}
	}
	// Takes over a reference to a derived type; a gone object stays recognisable.
	template <class U>
		requires(!std::is_same_v<T, U> && std::is_convertible_v<U *, T *>)
	Ref(const Ref<U> &other) : m_object(other.Get()), m_slot(other.m_slot), m_generation(other.m_generation) {}

	explicit operator bool() const { return m_object && Referable::IsAlive(m_slot, m_generation); }
	T *operator->() const { return &**this; }
	T &operator*() const {
		if (!*this)
			ThrowMissingObject(__PRETTY_FUNCTION__, WasSet());
		return *m_object;
	}
	// The object or a null pointer, for a single use at once. Never keep it.
	T *Get() const { return *this ? m_object : nullptr; }

	// The same object as another type, or none.
	template <class U>
	Ref<U> As() const {
		return dynamic_cast<U *>(Get());
	}

	// Whether both mean the same object, also when it is gone.
	template <class U>
	bool operator==(const Ref<U> &other) const {
		return m_slot == other.m_slot && m_generation == other.m_generation;
	}
	bool operator==(const T *object) const { return Get() == object; }
	// Whether it ever pointed at something; a gone object was something.
	bool WasSet() const { return m_slot != 0; }

	size_t Hash() const { return (size_t(m_generation) << 32) | m_slot; }

private:
	template <class U>
	friend class Ref;

	static const Referable &ToReferable(const T &object) {
		if constexpr (std::is_convertible_v<const T *, const Referable *>)
			return object;
		else
			// An interface: the component that implements it counts.
			return dynamic_cast<const Referable &>(object);
	}

	T *m_object = nullptr;
	uint32_t m_slot = 0;
	uint32_t m_generation = 0;
};

// A row of a definition table, which lives for the whole run; `->` throws when it is none.
template <class T>
class Def {
public:
	Def() = default;
	Def(std::nullptr_t) {}
	Def(T *row) : m_row(row) {}
	// Takes over a definition of a derived type.
	template <class U>
		requires(!std::is_same_v<T, U> && std::is_convertible_v<U *, T *>)
	Def(const Def<U> &other) : m_row(other.Get()) {}

	explicit operator bool() const { return m_row != nullptr; }
	T *operator->() const { return &**this; }
	T &operator*() const {
		if (!m_row)
			ThrowMissingObject(__PRETTY_FUNCTION__, false);
		return *m_row;
	}
	T *Get() const { return m_row; }
	// The same row as another type, or none.
	template <class U>
	Def<U> As() const {
		return dynamic_cast<U *>(m_row);
	}
	bool operator==(const Def &) const = default;

private:
	T *m_row = nullptr;
};

} // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
	size_t operator()(const engine::Ref<T> &ref) const { return ref.Hash(); }
};

template <class T>
struct std::hash<engine::Def<T>> {
	size_t operator()(const engine::Def<T> &def) const { return std::hash<T *>()(def.Get()); }
};
