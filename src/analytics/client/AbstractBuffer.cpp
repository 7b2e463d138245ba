/*
 * Holds what both buffers share: it loads the waiting records from an encrypted file, writes them
 * back and posts one of them. The constructor fills the list, WriteFile replaces the file as a
 * whole, and Post reports its result through OnAnswer, where the derived class decides what
 * happens next.
 */
#include "analytics/client/AbstractBuffer.h"

#include "analytics/client/ClientFiles.h"
#include "analytics/client/HTTPAdapter.h"
#include "analytics/client/SceneAdapter.h"
#include "engine/files/Files.h"
#include "framework/HwLogger.h"

#include <cstdio>

namespace Zv {

AbstractBuffer::AbstractBuffer(const std::string &name, engine::Ref<SceneAdapter> adapter,
							   std::shared_ptr<ZvConfig> config)
	: m_filename(ClientFiles::PathOf(name)), m_crypter(ClientFiles::Cipher()), m_adapter(adapter),
	  m_config(std::move(config)) {
	try {
		EncryptedLocalReader reader(m_filename, m_crypter);
		// Records are added as they are read, so those before a damaged line stay in the list.
		while (std::optional<std::string> line = reader.ReadLine())
			m_buffer.push_back(Event::FromJson(*line));
	} catch (const std::exception &failure) {
		Logger().Critical(std::string("Failed to load from buffer: ") + failure.what());
	}
}

LogWriter AbstractBuffer::Logger() {
	return HwLogger::GetLogWriter("Buffer");
}

std::optional<std::string> AbstractBuffer::WriteFile(const std::deque<Event> &records) const {
	std::string successor = m_filename + ClientFiles::TEMPORARY;
	try {
		EncryptedLocalWriter writer(successor, m_crypter);
		for (const Event &record : records)
			writer.WriteLine(record.ToJson());
		// The new file must be complete before it takes the old one's name. Any exception up to
		// and including the move ends in the removal of the temporary file.
		writer.Close();
		engine::Files::Move(successor, m_filename);
		return std::nullopt;
	} catch (const std::exception &failure) {
		std::remove(successor.c_str());
		return failure.what();
	}
}

void AbstractBuffer::LogFailedWrite(const std::optional<std::string> &reason) {
	if (reason)
		Logger().Critical("Failed to write the buffer: " + *reason);
}

void AbstractBuffer::Post(const Event &record) {
	auto answer = [this](bool isAccepted) {
		return [this, isAccepted] {
			// Cleared before OnAnswer, because the buffers queue or post the next record from
			// there and both check this flag.
			m_isInProgress = false;
			OnAnswer(isAccepted);
		};
	};
	m_isInProgress = true;
	m_post = HTTPAdapter::SendEvent(*m_adapter, *m_config, record, answer(true), answer(false));
}

} // namespace Zv
