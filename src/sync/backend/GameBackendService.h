#pragma once

#include "framework/AbstractService.h"
#include "sync/backend/IGameBackendService.h"

#include <map>
#include <string_view>
#include <typeindex>

// Holds the modules of the game backend, and signs the device in as it starts. The context says which adapters the
// modules speak through, and which modules come after the two that are always there.
class GameBackendService : public AbstractService, public IGameBackendService {
public:
	static constexpr const char *FRAMEWORK_VERSION = "3.3.0";

	// All modules and adapters share this log.
	static void Log(std::string_view message);
	static void LogMock(std::string_view message);

	bool IsAuthenticated() override;
	bool IsAvailable() override;
	using IGameBackendService::AddModule;
	void AddModule(const BackendModuleType &type) override;

	void Awake() override;
	void Start() override;
	void Destroy() override;

private:
	std::shared_ptr<IGameBackendServiceModule> FindModule(const std::type_info &type) override;
	void ForgetModule(const std::type_info &type) override { m_modules.erase(type); }

	std::map<std::type_index, std::shared_ptr<IGameBackendServiceModule>> m_modules;
};
