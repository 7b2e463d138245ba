/*
 * Asks the backend to map the player's devices anew and keeps two flags about it in the
 * preferences. ApplyFix sends the request, ReadResponse catches whatever goes wrong with the
 * reply, and ReadResult decides what it means. The caller gets one bool, which is false for every
 * reply that isn't understood.
 */
#include "cloud/HwCloudSaveFix.h"

#include "cloud/HwCloudHandler.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "framework/HwServices.h"
#include "platform/BackendClient.h"
#include "platform/Device.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/IFacebook.h"
#include "sync/backend/GameBackendServiceUtils.h"

#include <nlohmann/json.hpp>

namespace HwCloudSaveFix {

namespace {

constexpr const char *CAN_APPLY = "tarnquill_id_was_already_mapped_on_launch";
constexpr const char *DID_APPLY = "cloud_save_fix_applied";
constexpr const char *LOG_PREFIX = "[CloudSave_DeviceMapping] ";

void Log(const std::string &line) {
	engine::Log::Info(LOG_PREFIX + line);
}

// The flag is stored as 1 or 0, and the readers take only a 1 as set.
void StoreFlag(const char *key, bool value) {
	engine::Preferences::SetInt(key, value);
	engine::Preferences::Save();
}

// Without a Facebook user the event still goes out, with an empty id.
void TellOfMigration() {
	std::optional<FBUser> me = HwServices::GetFacebookAdapter()->GetMe();
	HwAnalyticsHelper::SendCloudMigrateEvent(Device::UniqueIdentifier(), me ? me->Id : "");
}

// Throws for a reply of another shape.
bool ReadResult(const engine::Json &result) {
	bool isOk = result.value("status", "") == "ok";
	std::string type = result.value("type", "");
	engine::Json data = result.value("data", engine::Json::object());
	// Both fields must be there. A reply of ok and ok with dataSynced true and isActive false
	// marks the fix as applied, reports the migration and answers false.
	if (isOk && type == "ok" && data.contains("dataSynced") && data.contains("isActive")) {
		bool isSynced = data["dataSynced"], isActive = data["isActive"];
		Log("Successfully mapped devices");
		// The flag records that the backend has done the mapping, whatever it says about this
		// device. Replies that end in an error leave it alone, so they don't count as applied.
		SetDidApplyFix(true);
		if (isSynced)
			TellOfMigration();
		return isActive;
	}
	// Nothing had to be mapped, which settles the matter as well: the fix counts as applied and
	// the device may go on writing.
	if (isOk && type == "WARNING_MAPPING_NOT_REQUIRED") {
		Log("Mapping is not required");
		SetDidApplyFix(true);
		return true;
	}
	Log("Error with response");
	return false;
}

bool ReadResponse(const BackendClient::Response &response) {
	Log("Response: " + response.JSONString());
	if (response.HasErrors()) {
		Log("Response has errors: " + response.JSONString());
		return false;
	}
	// Fields of an unexpected type throw while they are read. That is logged and answered with
	// false, so the callback still gets its answer.
	try {
		return ReadResult(response.Result());
	} catch (const std::exception &failure) {
		engine::Log::Error(std::string(LOG_PREFIX) + "Exception while parsing response: " + failure.what());
		return false;
	}
}

} // namespace

bool canApplyFix() {
	return engine::Preferences::GetInt(CAN_APPLY) == 1;
}

void SetCanApplyFix(bool value) {
	StoreFlag(CAN_APPLY, value);
}

bool didApplyFix() {
	return engine::Preferences::GetInt(DID_APPLY) == 1;
}

void SetDidApplyFix(bool value) {
	StoreFlag(DID_APPLY, value);
}

void ApplyFix(engine::Callback<bool> callback) {
	Log("Sending device mapping request");
	// A player without an id is sent as an empty text, and the answer is left to the backend.
	BackendClient::LogEventRequest("fixDeviceMappings")
		.Set("tarnquillUserID", GameBackendServiceUtils::GetTarnquillUserID().value_or(""))
		.Send([callback](const BackendClient::Response &response) { callback(ReadResponse(response)); });
}

// A failure whose answer can't be read counts as a different error.
bool IsUserDataNotFoundException(const GameBackendServiceException &exception) {
	std::optional<HwCloudHandler::BackendResponse> response = HwCloudHandler::BackendResponse::Of(exception);
	return response && response->type == "ERROR_USER_DATA_NOT_FOUND";
}

} // namespace HwCloudSaveFix
