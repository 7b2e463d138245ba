#pragma once

#include "engine/core/Callback.h"
#include "engine/time/DateTime.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

class GameBackendServiceException;
class JsonMembers;

// What a player needs to know of a game to tell it from another one.
struct HwSaveMetaData {
	void Members(JsonMembers &json);
	std::string ToString() const;

	// The date is in this device's local time, also when another device has written it.
	engine::DateTime date;
	int stars = 0;
	int dragonPower = 0;
	std::string appVersion;
	std::optional<std::string> friendTag;
};

// The game on this device and the one in the cloud, between which the player has to choose.
struct HwCloudSaveMismatch {
	enum class Action { LoadFromRemote, OverrideRemoteWithLocal, KeepLocalAndDisconnect };

	HwSaveMetaData localMetadata;
	HwSaveMetaData remoteMetadata;
	std::map<std::string, std::string> remoteData;
	// The manager's period in which the link was made. The choice can be carried out only while that lasts.
	uint32_t period = 0;
};

// The envelope of the cloud copy: one JSON object under one key of the game backend, with a text for each save file and
// one that describes the game.
namespace HwCloudHandler {

using Texts = std::map<std::string, std::string>;

inline constexpr const char *SAVE_DATA = "save_data";
inline constexpr const char *SAVE_METADATA = "save_metadata";

enum class Result {
	Success,
	Fail_BackendException,
	Fail_DeactivedDevice,
	Fail_Serialization,
	Fail_NoRemoteData,
	Fail_MissingFiles,
	Fail_IO
};

// What the backend's error object says under "result".
struct BackendResponse {
	// None when the failure has no such object.
	static std::optional<BackendResponse> Of(const GameBackendServiceException &exception);

	std::string status;
	std::string type;
};

// Adds the metadata to `data`. A partial upload leaves the files that it doesn't name as they are.
void UploadSaveData(Texts &data, bool isPartial, engine::Callback<Result> callback);
HwSaveMetaData CreateMetaData();
// Whether the backend says that the copy is no longer this device's.
bool ShouldDeactivatePlayer(const GameBackendServiceException &exception);

// These three read what the backend holds for an account.
bool HasRemoteSaveData(const Texts &remoteData);
std::optional<std::string> ExtractSaveDataFromRemoteData(const Texts &remoteData);
// None when the metadata can't be read.
std::shared_ptr<HwCloudSaveMismatch> CreateMismatchData(const Texts &remoteData);

} // namespace HwCloudHandler
