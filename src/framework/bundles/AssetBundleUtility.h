#pragma once

#include "engine/core/Ref.h"
#include "engine/text/EnumNames.h"

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>
#include <vector>

struct AssetMapBundle;
namespace engine {
class WebReply;
}

enum class AssetBundlePlatform { Undefined, iOS, Android, Amazon };
ENUM_NAMES(AssetBundlePlatform, Undefined, iOS, Android, Amazon)

namespace AssetBundleServiceConsts {
inline constexpr const char *SDK_VERSION = "1.2.0";
inline constexpr const char *SERVICE_MODULE_NAME = "ASSETBUNDLE-API";
namespace Context {
inline constexpr const char *NAME = "ctx/assetbundleservice";
inline constexpr const char *KEY__ENDPOINT_URL = "endpointurl";
} // namespace Context
namespace API {
// The content network's address when no context names another: a setting of the deployment.
std::string END_POINT_URL();
} // namespace API
} // namespace AssetBundleServiceConsts

// The shared tools of everything about bundles: names, addresses, and which copy of a bundle may be used.
namespace AssetBundleUtility {

inline constexpr const char *ASSET_MAP = "assetmap";
inline constexpr const char *ASSET_MAP_EXT = ".json";
inline constexpr const char *BakedBundleListFilename = "include_bundles";

AssetBundlePlatform GetAssetBundlePlatform();
AssetBundlePlatform AutoDetectCurrentPlatform();
void SetAssetBundlePlatform(AssetBundlePlatform platform);
std::string GetPlatformName();
std::string GetPlatformSuffix();

std::string EndPointUrl();
std::string GetAssetMapFilename();
std::string GetAssetMapFilenameWithoutExtension();
// Gives the place of the copy that came with the app.
std::string GetPathToStreamingAssetsBundle(std::string_view bundleName);
std::string GetPathToBakedBundleList();

bool IsAssetBundleDownloadEnabled();
void ForceDisableDownloads(bool disable);
const std::vector<std::string> &GetBakedAssetBundleNames();
// Tells whether the copy that came with the app is the one that the map wants.
bool IsAssetBundleBaked(const AssetMapBundle &bundle);
// Gives the bundle as the map inside the app lists it, or none when that map has no such bundle.
engine::Def<const AssetMapBundle> GetShippedBundleInfo(std::string_view bundleName);
bool IsAssetBundleCached(std::string_view bundleName);
uint64_t GetTotalBytes(const std::vector<engine::Def<const AssetMapBundle>> &bundles);
uint64_t GetTotalBytes(const std::vector<std::string> &bundleNames);
void ClearCache();

// Says why a web request has failed.
std::string ErrorOf(const engine::WebReply &reply);

void LogError(std::string_view message);
// Logs the message alone, without what the exception says.
void LogException(const std::exception &exception, std::string_view message);
void LogWarning(std::string_view message);
void LogWarningAdhoc(std::string_view message);
void LogAdhoc(std::string_view message);
void LogEditor(std::string_view message);

} // namespace AssetBundleUtility
