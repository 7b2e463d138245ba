/*
 * Packs the save files and a description of the game into one JSON text, sends it to the game
 * backend and turns the outcome into a single Result. The metadata is made first, then the
 * envelope, then the request, and a failure in the first two steps answers at once without sending
 * anything. The readers go the other way: they pick the save and its metadata out of the backend's
 * data and set the two games side by side for the player's choice.
 */
#include "cloud/HwCloudHandler.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "foundation/text/HwJson.h"
#include "foundation/values/HwDate.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/LevelDataManager.h"
#include "sync/backend/GameBackend.h"
#include "sync/backend/PersistencyGBSModule.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using engine::Log::Error;
using engine::Log::Info;

void HwSaveMetaData::Members(JsonMembers &json) {
	// The date travels as text. When writing it is filled in here; when reading it starts empty
	// and is filled by the call below.
	std::string dateText = json.IsWriting() ? date.IsoText() : "";
	json("date", dateText);
	json("stars", stars);
	json("dragonPower", dragonPower);
	json("appVersion", appVersion);
	json("friendTag", friendTag);
	// A save without a date is accepted and leaves the date as it was. Only a text that is there
	// but can't be parsed throws.
	if (json.IsWriting() || dateText.empty())
		return;
	std::optional<engine::DateTime> read = engine::DateTime::Parse(dateText);
	if (!read)
		throw engine::Exception("The date of a cloud save can't be read.");
	date = read->GetKind() == engine::DateTime::Kind::Utc ? read->ToLocal() : *read;
}

std::string HwSaveMetaData::ToString() const {
	return engine::Format("[HwSaveMetaData: date={0}, stars={1}, dragonPower={2}, appVersion={3}]", date.Text(), stars,
						  dragonPower, appVersion);
}

namespace HwCloudHandler {

namespace {

constexpr const char *FRIEND_TAG = "FRIEND_TAG";
constexpr std::string_view DEACTIVATING_ERRORS[] = {"ERROR_GAME_DATA_NOT_FOUND", "ERROR_INVALID_PLAYER_ID",
													"ERROR_PLAYER_NOT_FOUND"};

// Turns an exception from the writer into an empty result, so that UploadSaveData can answer
// through its callback instead of throwing.
template <class F>
std::optional<std::string> TryToWrite(F write, const char *failure) {
	try {
		return write();
	} catch (const std::exception &reason) {
		engine::Log::Exception(reason);
		Info(failure);
		return std::nullopt;
	}
}

// The metadata stands behind the files.
std::string Envelope(const Texts &data) {
	engine::Json envelope = engine::Json::object();
	for (const auto &[fileId, value] : data)
		if (fileId != SAVE_METADATA)
			envelope[fileId] = value;
	// Throws when the metadata is missing, so UploadSaveData puts it into the data before it
	// builds the envelope.
	envelope[SAVE_METADATA] = data.at(SAVE_METADATA);
	return engine::PrintJson(envelope);
}

Result ResultOf(const GameBackendServiceException &failure) {
	if (ShouldDeactivatePlayer(failure)) {
		Error(std::string("[CloudSave] Fatal error. Deactivating device: ") + failure.what());
		return Result::Fail_DeactivedDevice;
	}
	Error(std::string("[CloudSave] Exception while setting data to backend: ") + failure.what());
	return Result::Fail_BackendException;
}

} // namespace

// A missing status or type becomes an empty text, while unreadable JSON or a missing "result"
// gives none.
std::optional<BackendResponse> BackendResponse::Of(const GameBackendServiceException &exception) {
	try {
		engine::Json result = engine::ReadJson(exception.rawAsJSON).at("result");
		return BackendResponse{result.value("status", ""), result.value("type", "")};
	} catch (const std::exception &) {
		return std::nullopt;
	}
}

void UploadSaveData(Texts &data, bool isPartial, engine::Callback<Result> callback) {
	Info("[CloudSave] Uploading save data");
	std::optional<std::string> metadata =
		TryToWrite([] { return HwJson::Serialize(CreateMetaData()); }, "[CloudSave] Couldn't serialize meta data");
	if (!metadata)
		return callback(Result::Fail_Serialization);
	// This replaces metadata left from an earlier upload, so the description fits the moment of
	// sending.
	data[SAVE_METADATA] = *metadata;
	std::optional<std::string> envelope =
		TryToWrite([&] { return Envelope(data); }, "[CloudSave] Save data couldn't be serialized");
	if (!envelope)
		return callback(Result::Fail_Serialization);

	// The answer may come after this function has returned, so both handlers hold their own copy
	// of the callback.
	auto onSuccess = [callback] {
		Info("[CloudSave] Save is uploaded.");
		callback(Result::Success);
	};
	auto onError = [callback](const GameBackendServiceException &failure) { callback(ResultOf(failure)); };
	std::shared_ptr<PersistencyGBSModule> module = GameBackend::PersistencyModule();
	if (!module)
		return onError(GameBackendServiceException("There is no persistency module."));
	if (!isPartial)
		return module->SetData(SAVE_DATA, *envelope, onSuccess, onError);
	Info("[CloudSave] Doing a partial save.");
	module->SetDataPartially(SAVE_DATA, *envelope, onSuccess, onError);
}

HwSaveMetaData CreateMetaData() {
	IPersistencyService &store = *HwServices::GetDB();
	// The tag is read only when its key exists, which keeps a game without a tag apart from one
	// whose tag is empty.
	return {.date = HwDate::UtcNow().ToLocal(),
			.stars = LevelDataManager::TotalStarsEarned(),
			.dragonPower = LevelDataManager::GetTotalDragonPowerInAllCamps(),
			.appVersion = HwApp::AppVersion(),
			.friendTag = store.HasKey(FRIEND_TAG) ? std::optional(store.GetString(FRIEND_TAG)) : std::nullopt};
}

// Only a readable answer with one of the listed types counts. A failure without such an answer
// gives Fail_BackendException in ResultOf, and the device stays active.
bool ShouldDeactivatePlayer(const GameBackendServiceException &exception) {
	std::optional<BackendResponse> response = BackendResponse::Of(exception);
	return response && std::ranges::find(DEACTIVATING_ERRORS, response->type) != std::end(DEACTIVATING_ERRORS);
}

// Both parts are needed: the save to load, and the metadata to show the player what it is.
bool HasRemoteSaveData(const Texts &remoteData) {
	return remoteData.contains(SAVE_DATA) && remoteData.contains(SAVE_METADATA);
}

std::optional<std::string> ExtractSaveDataFromRemoteData(const Texts &remoteData) {
	auto found = remoteData.find(SAVE_DATA);
	return found == remoteData.end() ? std::nullopt : std::optional(found->second);
}

std::shared_ptr<HwCloudSaveMismatch> CreateMismatchData(const Texts &remoteData) {
	auto found = remoteData.find(SAVE_METADATA);
	if (found == remoteData.end())
		return nullptr;
	// Metadata that can't be read becomes null here, and so ends like metadata that is missing.
	std::shared_ptr<HwSaveMetaData> remote =
		HwJson::Deserialize<std::shared_ptr<HwSaveMetaData>>(found->second).value_or(nullptr);
	if (!remote)
		return nullptr;
	// The period isn't filled in here and stays 0, so whoever offers the choice has to set it.
	return std::make_shared<HwCloudSaveMismatch>(HwCloudSaveMismatch{CreateMetaData(), *remote, remoteData});
}

} // namespace HwCloudHandler
