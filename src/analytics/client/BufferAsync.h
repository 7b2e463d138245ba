#pragma once

#include "analytics/client/AbstractBuffer.h"

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

namespace Zv {

enum class BufferTaskType { ADD, REMOVE_HEAD, PERSIST, SEND };

struct BufferTask {
	BufferTaskType type;
	// Only ADD has a record.
	Event taskEvent = {};
};

// The buffer that keeps its list and its file on a worker, so that no frame waits for the disk. The main thread queues
// tasks for it. At a SEND the worker rests until the main thread has begun the post, for only that thread may post.
class BufferAsync final : public AbstractBuffer {
public:
	BufferAsync(const std::string &name, engine::Ref<SceneAdapter> adapter, std::shared_ptr<ZvConfig> config);
	~BufferAsync() override { StopWorker(); }

	void Send(Event record) override;
	void Persist() override;
	void KickQueue() override;
	void DestroyBuffer() override;
	bool HasPendingEvents() const override;

private:
	void Work();
	void StopWorker();
	engine::Routine SendRoutine();
	void SendFirstRecord();
	void OnAnswer(bool isAccepted) override;

	// The caller of these holds the lock.
	void Enqueue(BufferTask task);
	void ReleaseWaitingTasks();
	bool HasTask() const { return !priorityTaskQueue.empty() || !taskQueue.empty(); }
	// Takes the next task and makes its change to the list. Writing and sending are left to the caller.
	BufferTaskType TakeNextTask();

	// The lock guards the list and all members from here to the thread. Nobody holds it while the file is written.
	mutable std::mutex syncLock;
	std::condition_variable m_wake;
	std::deque<BufferTask> taskQueue;
	// What is queued during a post waits here for its answer.
	std::deque<BufferTask> waitTaskQueue;
	// These tasks run before all others.
	std::deque<BufferTask> priorityTaskQueue;
	bool m_queueRunning = true;
	bool m_isWriteFileInProgress = false;
	// Whether a SEND waits for the main thread, which looks at this in each frame without the lock.
	std::atomic<bool> m_processSendEvent = false;
	// Why the last write failed. The worker can't log, for the log reads the game's clock.
	std::optional<std::string> m_writeFailure;

	std::thread taskQueueThread;
	engine::RoutineHandle m_sendRoutine;
};

} // namespace Zv
