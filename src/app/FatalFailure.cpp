#include "app/FatalFailure.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Files.h"
#include "engine/log/LogSink.h"
#include "framework/log/RuntimeLogger.h"

#include <filesystem>

namespace {

// A save that failed has given its room back, so a full disk is seldom full to the last byte.
bool IsDiskFull() {
	constexpr uintmax_t ROOM_FOR_A_SAVE = 4 << 20;
	std::error_code unknown;
	return std::filesystem::space(engine::Files::DataFolder(), unknown).available < ROOM_FOR_A_SAVE;
}

} // namespace

void FatalFailure::OnEnable() {
	bool isFull = IsDiskFull();
	m_anyReason->SetActive(!isFull);
	m_fullDisk->SetActive(isFull);
	engine::Log::TellTerminal("Wyrmhold can't go on. " +
							  (isFull ? "The disk that holds " + engine::Files::DataFolder() + " is full."
									  : "The reason is in " + RuntimeLogger::GetPathToLog() + "."));
}

void FatalFailure::Describe(engine::Description<FatalFailure> &d) {
	d.Field("anyReason", &FatalFailure::m_anyReason);
	d.Field("fullDisk", &FatalFailure::m_fullDisk);
}
REGISTER_COMPONENT(FatalFailure)
