#pragma once

#include <optional>
#include <string>

class IPersistencyService;

namespace GameBackendServiceConsts {
inline constexpr const char *CONTEXT_NAME = "ctx/gamebackend";
inline constexpr const char *KEY__ADAPTER = "gameBackendAdapter";
// Its value is a std::vector<BackendModuleType>.
inline constexpr const char *KEY__ENABLED_MODULES = "enabledModules";
inline constexpr const char *ADAPTER__GAMESPARKS = "Gamesparks";
inline constexpr const char *ADAPTER__MOCK = "Mock";

// These are keys of the key-value store.
inline constexpr const char *DB__DEVICE_ID = "gamesparksDeviceID";
inline constexpr const char *DB__PLAYER_ID = "gamesparksPlayerID";
inline constexpr const char *DB__MAPPING_SUCCEEDED = "gamesparksTarnquillMappingSucceeded";
} // namespace GameBackendServiceConsts

// What the game backend's modules and adapters ask of the rest of the game. A service that doesn't run gives none, and
// a line in the log.
namespace GameBackendServiceUtils {

IPersistencyService *GetLocalDBProvider();
std::optional<std::string> GetStoredDeviceID();
std::optional<std::string> GetGameSparksDeviceAuthPlayerID();
std::optional<std::string> GetTarnquillUserID();

// The name that the context gives, or "Mock" when it gives none.
std::string AdapterName();
// Both throw a GameBackendServiceException for an adapter that they don't know.
bool IsAvailable();
bool IsAuthenticated();

inline std::string GetPlatform() {
	return "android";
}

} // namespace GameBackendServiceUtils
