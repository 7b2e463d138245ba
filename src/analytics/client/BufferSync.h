#pragma once

#include "analytics/client/AbstractBuffer.h"

namespace Zv {

// The buffer that does everything at once, on the main thread.
class BufferSync final : public AbstractBuffer {
public:
	BufferSync(const std::string &name, engine::Ref<SceneAdapter> adapter, std::shared_ptr<ZvConfig> config);

	void Send(Event record) override;
	void Persist() override { LogFailedWrite(WriteFile(m_buffer)); }
	void KickQueue() override;
	// The file follows every change, so nothing is left to write.
	void DestroyBuffer() override { m_post.Stop(); }
	bool HasPendingEvents() const override { return !m_buffer.empty(); }

private:
	void OnAnswer(bool isAccepted) override;

	std::string isSDKOnline = "1";
};

} // namespace Zv
