#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>

namespace engine {

// A call on a thread of its own. The last of its copies waits for the end.
class Errand {
public:
	Errand() = default;
	explicit Errand(std::function<void()> call);

	bool IsRunning() const;
	// Waits for the end, and throws what the call has thrown.
	void Finish();

private:
	std::shared_ptr<struct ErrandState> m_state;
};

// Something that is read and decoded when somebody takes it, or beside the main thread from an earlier moment on: a
// picture's pixels, a sound, a bundle.
//
// The function runs while the game goes on. So it works on bytes alone, and makes no resources and no scene objects:
// that is for whoever takes the result. A routine may `co_await` one that was begun.
template <class T>
class Reading {
public:
	Reading() = default;
	explicit Reading(std::function<T()> read) : m_read(std::move(read)) {}

	// Whether there is something to take.
	explicit operator bool() const { return m_read || m_result; }
	// Starts the reading beside the main thread.
	void Begin() {
		if (!m_read)
			return;
		m_result = std::make_shared<std::optional<T>>();
		m_errand = Errand([read = std::exchange(m_read, nullptr), result = m_result] { *result = read(); });
	}
	// Whether nobody has to wait for it, not even whoever takes it.
	bool Done() const { return !m_read && !m_errand.IsRunning(); }
	// What was read, once. Throws what went wrong.
	T Take() {
		if (m_read)
			return std::exchange(m_read, nullptr)();
		std::shared_ptr<std::optional<T>> result = std::exchange(m_result, nullptr);
		m_errand.Finish();
		return std::move(result->value());
	}

private:
	std::function<T()> m_read;
	std::shared_ptr<std::optional<T>> m_result;
	Errand m_errand;
};

} // namespace engine
