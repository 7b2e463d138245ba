#pragma once

#include "analytics/client/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "framework/files/Crypter.h"

#include <deque>
#include <memory>
#include <string>

class LogWriter;
class ZvConfig;

namespace Zv {

class SceneAdapter;

// Keeps the client's records, in memory and in a file, until the makers have accepted them. They are posted one at a
// time, oldest first. One that fails blocks the others, and is tried again with the next record or at the next start.
class IBuffer {
public:
	virtual ~IBuffer() = default;
	virtual void Send(Event record) = 0;
	virtual void Persist() = 0;
	// Begins to post what is left from earlier.
	virtual void KickQueue() = 0;
	// Leaves every record in the file, and waits for no answer. The buffer doesn't touch the file afterwards.
	virtual void DestroyBuffer() = 0;
	virtual bool HasPendingEvents() const = 0;
};

// What both kinds of buffer have: the list, its file of one encrypted line for each record, and the post.
class AbstractBuffer : public IBuffer {
protected:
	// Loads the file. What follows a damaged line is lost.
	AbstractBuffer(const std::string &name, engine::Ref<SceneAdapter> adapter, std::shared_ptr<ZvConfig> config);

	static LogWriter Logger();
	// Gives the reason when it fails, and the old file then stays whole. It touches nothing of the game, so that a
	// worker may call it.
	std::optional<std::string> WriteFile(const std::deque<Event> &records) const;
	static void LogFailedWrite(const std::optional<std::string> &reason);
	// Posts the record, and calls OnAnswer in a later frame.
	void Post(const Event &record);
	virtual void OnAnswer(bool isAccepted) = 0;

	const std::string m_filename;
	const Crypter m_crypter;
	const engine::Ref<SceneAdapter> m_adapter;
	const std::shared_ptr<ZvConfig> m_config;
	// The records that wait, oldest first.
	std::deque<Event> m_buffer;
	// Whether the first of them is being posted. Only the main thread uses these two.
	bool m_isInProgress = false;
	engine::RoutineHandle m_post;
};

} // namespace Zv
