#include "sync/backend/GameBackendService.h"

#include "sync/backend/GameBackendServiceUtils.h"

namespace {

const LogWriter &Writer() {
	static const LogWriter writer = HwLogger::GetLogWriter("GameBackend");
	return writer;
}

} // namespace

void GameBackendService::Log(std::string_view message) {
	Writer().Log(LogLevel::Custom, message);
}

void GameBackendService::LogMock(std::string_view message) {
	Writer().Log(LogLevel::Custom, message, HwLogger::DEFAULT_MOCK_LOG_COLOR);
}

bool GameBackendService::IsAvailable() {
	return GameBackendServiceUtils::IsAvailable();
}

void GameBackendService::AddModule(const BackendModuleType &type) {
	if (!type.type || m_modules.contains(*type.type))
		return;
	std::shared_ptr<IGameBackendServiceModule> module = type.create();
	if (!module)
		return;
	module->SetLogger(Writer());
	module->Awake();
	module->Start();
	m_modules.emplace(*type.type, std::move(module));
}

std::shared_ptr<IGameBackendServiceModule> GameBackendService::FindModule(const std::type_info &type) {
	auto found = m_modules.find(type);
	return found == m_modules.end() ? nullptr : found->second;
}
