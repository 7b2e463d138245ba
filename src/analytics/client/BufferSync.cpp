/*
 * Does all buffer work on the calling thread: Send stamps a record, saves it and posts if nothing
 * is under way. Each acceptance removes the first record and posts the next.
 */
#include "analytics/client/BufferSync.h"

#include "framework/HwLogger.h"

namespace Zv {

BufferSync::BufferSync(const std::string &name, engine::Ref<SceneAdapter> adapter, std::shared_ptr<ZvConfig> config)
	: AbstractBuffer(name, adapter, std::move(config)) {
	Logger().Info("Buffer created");
	KickQueue();
}

void BufferSync::Send(Event record) {
	EventUtils::AddEventCreateClientTimestampToPayload(record);
	EventUtils::AddOnlineStatusToPayload(record, isSDKOnline);
	m_buffer.push_back(std::move(record));
	Persist();
	KickQueue();
}

void BufferSync::KickQueue() {
	if (!m_isInProgress && !m_buffer.empty())
		Post(m_buffer.front());
}

void BufferSync::OnAnswer(bool isAccepted) {
	isSDKOnline = isAccepted ? "1" : "0";
	if (!isAccepted) {
		// Changes only the list; the file gets the new status with the next Persist. No retry
		// starts here.
		EventUtils::AddOnlineStatusToPayload(m_buffer.front(), isSDKOnline);
		return;
	}
	m_buffer.pop_front();
	Persist();
	KickQueue();
}

} // namespace Zv
