/*
 * Runs the buffer's list and file on a worker thread, fed by queued tasks. Send queues an ADD, a
 * PERSIST and a SEND; the worker carries out the first two and only raises a flag for the third.
 * SendRoutine sees the flag on a later frame and posts the oldest record. While a post runs, new
 * tasks wait in a second queue until OnAnswer releases them.
 */
#include "analytics/client/BufferAsync.h"

#include "analytics/client/SceneAdapter.h"
#include "framework/HwLogger.h"

#include <utility>

#include <pthread.h>

namespace Zv {

using enum BufferTaskType;

BufferAsync::BufferAsync(const std::string &name, engine::Ref<SceneAdapter> adapter, std::shared_ptr<ZvConfig> config)
	: AbstractBuffer(name, adapter, std::move(config)) {
	Logger().Info("Buffer created...");
	m_sendRoutine = m_adapter->StartRoutine(SendRoutine());
	// Started last, when the base class has loaded the list, so the constructor needs no lock.
	taskQueueThread = std::thread(&BufferAsync::Work, this);
	pthread_setname_np(taskQueueThread.native_handle(), "analytics");
}

void BufferAsync::Send(Event record) {
	// One lock covers all three tasks, so the worker tries to write the record to the file before
	// it reaches its SEND.
	std::lock_guard lock(syncLock);
	Enqueue({ADD, std::move(record)});
	Enqueue({PERSIST});
	Enqueue({SEND});
}

void BufferAsync::Persist() {
	std::lock_guard lock(syncLock);
	Enqueue({PERSIST});
}

void BufferAsync::KickQueue() {
	std::lock_guard lock(syncLock);
	if (!m_buffer.empty())
		Enqueue({SEND});
}

bool BufferAsync::HasPendingEvents() const {
	std::lock_guard lock(syncLock);
	// A record may have left the list while the file still holds it, so unfinished tasks and a
	// running write count too.
	return HasTask() || !waitTaskQueue.empty() || !m_buffer.empty() || m_processSendEvent || m_isWriteFileInProgress;
}

void BufferAsync::DestroyBuffer() {
	if (!taskQueueThread.joinable())
		return;
	// The order matters: first no answer or new post can arrive, then the worker ends, and only
	// then does this thread change the list and write the file. A second call returns above, since
	// the thread is no longer joinable.
	m_post.Stop();
	m_sendRoutine.Stop();
	StopWorker();

	std::lock_guard lock(syncLock);
	m_isInProgress = false;
	m_processSendEvent = false;
	ReleaseWaitingTasks();
	// Applies the additions and removals that are left. PERSIST and SEND have no effect here, and
	// the single write below covers everything.
	while (HasTask())
		TakeNextTask();
	LogFailedWrite(WriteFile(m_buffer));
}

void BufferAsync::Enqueue(BufferTask task) {
	(m_isInProgress ? waitTaskQueue : taskQueue).push_back(std::move(task));
	m_wake.notify_one();
}

void BufferAsync::ReleaseWaitingTasks() {
	std::ranges::move(waitTaskQueue, std::back_inserter(taskQueue));
	waitTaskQueue.clear();
	m_wake.notify_one();
}

BufferTaskType BufferAsync::TakeNextTask() {
	std::deque<BufferTask> &queue = priorityTaskQueue.empty() ? taskQueue : priorityTaskQueue;
	// Moved out before pop_front, which destroys the element. The caller must have checked
	// HasTask.
	BufferTask task = std::move(queue.front());
	queue.pop_front();
	if (task.type == ADD)
		m_buffer.push_back(std::move(task.taskEvent));
	else if (task.type == REMOVE_HEAD)
		m_buffer.pop_front();
	return task.type;
}

void BufferAsync::Work() {
	std::unique_lock lock(syncLock);
	while (true) {
		m_wake.wait(lock, [this] { return !m_queueRunning || (HasTask() && !m_processSendEvent); });
		if (!m_queueRunning)
			return;
		BufferTaskType type = TakeNextTask();
		if (type == SEND) {
			m_processSendEvent = true;
		} else if (type == PERSIST) {
			// The copy lets the write run without the lock, while the main thread may queue tasks
			// or change the first record.
			std::deque<Event> records = m_buffer;
			m_isWriteFileInProgress = true;
			lock.unlock();
			std::optional<std::string> failure = WriteFile(records);
			lock.lock();
			m_isWriteFileInProgress = false;
			// A later success also clears a failure that wasn't logged yet.
			m_writeFailure = std::move(failure);
		}
	}
}

void BufferAsync::StopWorker() {
	{
		// Changing the flag under the lock keeps the worker from missing the wake-up between its
		// check and its sleep.
		std::lock_guard lock(syncLock);
		m_queueRunning = false;
	}
	m_wake.notify_one();
	if (taskQueueThread.joinable())
		taskQueueThread.join();
}

engine::Routine BufferAsync::SendRoutine() {
	while (true) {
		co_await engine::NextFrame{};
		if (m_processSendEvent)
			SendFirstRecord();
	}
}

void BufferAsync::SendFirstRecord() {
	std::unique_lock lock(syncLock);
	m_processSendEvent = false;
	m_wake.notify_one();
	std::optional<std::string> writeFailure = std::exchange(m_writeFailure, std::nullopt);
	std::optional<Event> first;
	// A SEND that finds a post running or the list empty is used up without effect. Nothing is
	// lost, for OnAnswer queues another after each acceptance.
	if (!m_isInProgress && !m_buffer.empty())
		first = m_buffer.front();
	lock.unlock();

	LogFailedWrite(writeFailure);
	if (first)
		Post(*first);
}

void BufferAsync::OnAnswer(bool isAccepted) {
	std::lock_guard lock(syncLock);
	// A SEND that waits is dropped under the same lock that queues the removal. So the worker takes no further one
	// until the accepted record has left both the list and the file, and that record is never posted twice.
	m_processSendEvent = false;
	// Released before the new SEND is added. With ADD, PERSIST and SEND waiting and nothing else
	// queued, an acceptance gives REMOVE_HEAD, PERSIST, ADD, PERSIST, SEND, SEND.
	ReleaseWaitingTasks();
	if (isAccepted) {
		m_config->SetSDKOnline();
		priorityTaskQueue.push_back({REMOVE_HEAD});
		priorityTaskQueue.push_back({PERSIST});
		Enqueue({SEND});
	} else {
		m_config->SetSDKOffline();
		// The first record is still the one that was posted, since additions go to the end and
		// only an acceptance queues a removal.
		EventUtils::AddOnlineStatusToPayload(m_buffer.front(), m_config->isSDKOnline);
	}
}

} // namespace Zv
