// The game backend's service starts with its modules, signs the device in, and ends them again.

#include "framework/Context.h"
#include "platform/BackendClient.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/CommonGBSModule.h"
#include "sync/backend/GameBackend.h"
#include "sync/backend/GameBackendService.h"
#include "sync/backend/GameBackendServiceUtils.h"

using namespace GameBackendServiceConsts;

bool GameBackendService::IsAuthenticated() {
	std::shared_ptr<AuthenticationGBSModule> module = GetModule<AuthenticationGBSModule>();
	return module && module->IsAuthenticated();
}

void GameBackendService::Awake() {
	GameBackend::Init(this);
}

void GameBackendService::Start() {
	Log(std::string("GameBackend framework version: ") + FRAMEWORK_VERSION);
	Log(std::string("GameSparks client version: ") + BackendClient::VERSION);
	if (GameBackendServiceUtils::AdapterName() == ADAPTER__GAMESPARKS)
		BackendClient::Connect();

	AddModule<AuthenticationGBSModule>();
	AddModule<CommonGBSModule>();
	for (const BackendModuleType &type :
		 Context::GetInstance().GetValue<std::vector<BackendModuleType>>(CONTEXT_NAME, KEY__ENABLED_MODULES))
		AddModule(type);

	GetModule<AuthenticationGBSModule>()->Authenticate(
		[] { Log("GameSparks authentication succeeded."); },
		[](const GameBackendServiceException &failure) {
			Log(std::string("GameSparks authentication failed. Error details: ") + failure.what());
		});
}

void GameBackendService::Destroy() {
	for (const auto &[type, module] : m_modules)
		module->Destroy();
	m_modules.clear();
	BackendClient::Disconnect();
}
