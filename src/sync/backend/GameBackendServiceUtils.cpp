#include "sync/backend/GameBackendServiceUtils.h"

#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/IUserService.h"
#include "platform/BackendClient.h"
#include "sync/backend/GameBackendService.h"
#include "sync/backend/GameBackendServiceException.h"

using namespace GameBackendServiceConsts;

namespace GameBackendServiceUtils {

namespace {

std::optional<std::string> StoredText(const char *key, const char *withoutStore) {
	IPersistencyService *store = GetLocalDBProvider();
	if (!store)
		GameBackendService::Log(withoutStore);
	std::string text = store ? store->GetString(key) : "";
	return text.empty() ? std::nullopt : std::optional(text);
}

bool AskAdapter(const std::string &question, bool (*askClient)()) {
	std::string adapter = AdapterName();
	if (adapter != ADAPTER__GAMESPARKS && adapter != ADAPTER__MOCK)
		throw GameBackendServiceException("You should implement the 'GameBackendServiceUtils." + question +
										  "' method for the " + adapter + " adapter.");
	return adapter == ADAPTER__MOCK || askClient();
}

} // namespace

IPersistencyService *GetLocalDBProvider() {
	try {
		return HwServices::GetDB();
	} catch (const std::exception &failure) {
		GameBackendService::Log(std::string("Could not get local database provider. Error details: ") + failure.what());
		return nullptr;
	}
}

std::optional<std::string> GetStoredDeviceID() {
	return StoredText(DB__DEVICE_ID, "Could not get the store device ID; because local DB Provider is null.");
}

std::optional<std::string> GetGameSparksDeviceAuthPlayerID() {
	return StoredText(DB__PLAYER_ID,
					  "Could not get GameSparks Device Auth Player ID; because local DB Provider is null.");
}

std::optional<std::string> GetTarnquillUserID() {
	try {
		std::string id = HwServices::GetUserService()->GetUserID();
		return id.empty() ? std::nullopt : std::optional(id);
	} catch (const std::exception &failure) {
		GameBackendService::Log(
			std::string("Could not get the Tarnquill User ID from the UserService. Error details: ") + failure.what());
		return std::nullopt;
	}
}

std::string AdapterName() {
	std::any value = Context::GetInstance().GetData(CONTEXT_NAME, KEY__ADAPTER);
	const auto *name = std::any_cast<std::string>(&value);
	return name ? *name : ADAPTER__MOCK;
}

bool IsAvailable() {
	return AskAdapter("IsAvailable", BackendClient::IsAvailable);
}

bool IsAuthenticated() {
	return AskAdapter("IsAuthenticated", BackendClient::IsAuthenticated);
}

} // namespace GameBackendServiceUtils
