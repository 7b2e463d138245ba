#pragma once

#include "engine/core/Exception.h"

#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace ThreadUtils {
// Starts a new thread, which runs the action once. The caller joins it, or lets it go.
inline std::thread runOnThread(std::function<void()> action) {
	return std::thread(std::move(action));
}
} // namespace ThreadUtils

// A queue that several threads may use at once.
template <class T>
class ConcurrentQueue {
public:
	ConcurrentQueue() = default;
	static ConcurrentQueue InitFromArray(const std::vector<T> &values) { return ConcurrentQueue(values); }

	int Count() const {
		std::lock_guard lock(m_syncLock);
		return int(m_queue.size());
	}
	void Enqueue(T item) {
		std::lock_guard lock(m_syncLock);
		m_queue.push_back(std::move(item));
	}
	// Throws when the queue is empty, as Peek does.
	T Dequeue() {
		std::lock_guard lock(m_syncLock);
		T item = std::move(Front());
		m_queue.pop_front();
		return item;
	}
	T Peek() const {
		std::lock_guard lock(m_syncLock);
		return const_cast<ConcurrentQueue *>(this)->Front();
	}
	void Clear() {
		std::lock_guard lock(m_syncLock);
		m_queue.clear();
	}
	std::vector<T> CopyToArray() const {
		std::lock_guard lock(m_syncLock);
		return {m_queue.begin(), m_queue.end()};
	}

private:
	explicit ConcurrentQueue(const std::vector<T> &values) : m_queue(values.begin(), values.end()) {}

	T &Front() {
		if (m_queue.empty())
			throw engine::Exception("Queue empty.");
		return m_queue.front();
	}

	mutable std::mutex m_syncLock;
	std::deque<T> m_queue;
};
