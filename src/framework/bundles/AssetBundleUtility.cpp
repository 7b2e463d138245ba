/*
 * Works out the names, paths and addresses that depend on the platform, decides whether downloads
 * are allowed, and writes the log lines of the bundle code. The platform and the end point are
 * settled on first use and kept in variables shared by these functions. A platform therefore has
 * to be set before the first call of EndPointUrl, since the address made then keeps its platform
 * name.
 */
#include "framework/bundles/AssetBundleUtility.h"

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/resources/Resources.h"
#include "engine/text/Format.h"
#include "engine/web/Web.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/Context.h"
#include "platform/Deployment.h"

#include <algorithm>

using engine::Format;

std::string AssetBundleServiceConsts::API::END_POINT_URL() {
	return Deployment::Get().content.address;
}

namespace AssetBundleUtility {

namespace {

// Undefined stands for not settled yet.
AssetBundlePlatform s_currentPlatform = AssetBundlePlatform::Undefined;
std::string s_endpointUrl;
bool s_forceDisableDownloads = false;

std::string Line(std::string_view message) {
	return Format("({0}) [AssetBundleService] {1}", float(engine::Clock::Now()), message);
}

} // namespace

AssetBundlePlatform GetAssetBundlePlatform() {
	// Where detection gives Undefined too, nothing is settled, so each call detects and warns
	// again.
	if (s_currentPlatform == AssetBundlePlatform::Undefined) {
		s_currentPlatform = AutoDetectCurrentPlatform();
		LogWarning("Auto-detected asset bundle platform: " + std::string(engine::EnumName(s_currentPlatform)));
	}
	return s_currentPlatform;
}

AssetBundlePlatform AutoDetectCurrentPlatform() {
#if defined(__ANDROID__)
	return AssetBundlePlatform::Android;
#else
	return AssetBundlePlatform::Undefined;
#endif
}

void SetAssetBundlePlatform(AssetBundlePlatform platform) {
	// A second setting is reported but still takes effect.
	if (s_currentPlatform != AssetBundlePlatform::Undefined)
		LogError(Format("Setting asset bundle platform to {0}, but it was already defined as {1}",
						engine::EnumName(platform), engine::EnumName(s_currentPlatform)));
	s_currentPlatform = platform;
	LogWarning("Set asset bundle platform: " + std::string(engine::EnumName(platform)));
}

std::string GetPlatformName() {
	switch (GetAssetBundlePlatform()) {
	case AssetBundlePlatform::iOS:
		return "iOS";
	case AssetBundlePlatform::Amazon:
		return "Amazon";
	// Undefined ends up here as well, so a build without a platform of its own uses the Android
	// bundles.
	default:
		return "Android";
	}
}

std::string GetPlatformSuffix() {
	switch (GetAssetBundlePlatform()) {
	case AssetBundlePlatform::iOS:
		return "i";
	case AssetBundlePlatform::Amazon:
		return "z";
	default:
		return "a";
	}
}

std::string EndPointUrl() {
	if (s_endpointUrl.empty()) {
		namespace Consts = AssetBundleServiceConsts;
		// An address in the context wins over the deployment's. The pointer form of any_cast gives
		// null for a value of another type instead of throwing, and the address is then only a
		// slash and the platform's name.
		std::any base = Context::GetInstance().GetData(Consts::Context::NAME, Consts::Context::KEY__ENDPOINT_URL);
		const std::string *text = std::any_cast<std::string>(&base);
		s_endpointUrl = (!base.has_value() ? Consts::API::END_POINT_URL()
						 : text            ? *text
										   : "") +
						"/" + GetPlatformName();
	}
	return s_endpointUrl;
}

std::string GetAssetMapFilename() {
	return GetAssetMapFilenameWithoutExtension() + ASSET_MAP_EXT;
}

std::string GetAssetMapFilenameWithoutExtension() {
	// Gives "assetmap_i" on iOS, and GetAssetMapFilename makes "assetmap_i.json" of it.
	return std::string(ASSET_MAP) + "_" + GetPlatformSuffix();
}

std::string GetPathToStreamingAssetsBundle(std::string_view bundleName) {
	using engine::Files::Join;
	// On Android, "cards" is at "bundles/Android/cards" under the resource folder.
	return Join(Join(Join(engine::Resources::Folder(), "bundles"), GetPlatformName()), bundleName);
}

std::string GetPathToBakedBundleList() {
	return "Assets/Resources/" + std::string(BakedBundleListFilename) + ".txt";
}

bool IsAssetBundleDownloadEnabled() {
	// The forced switch is tested first, so with it on the end point is neither worked out nor
	// probed. After that, either of the two settings is enough.
	if (s_forceDisableDownloads || !engine::Web::Reachable(EndPointUrl()))
		return false;
	return BrightmarrowAppConfig::ASSET_BUNDLE_ENABLED() || BrightmarrowAppConfig::IN_BUNDLE_TEST();
}

void ForceDisableDownloads(bool disable) {
	s_forceDisableDownloads = disable;
}

std::string ErrorOf(const engine::WebReply &reply) {
	// A request can fail with an answer from the server and no error text, and then the status is
	// the reason.
	return reply.Error().empty() ? Format("the server answered with status {0}", reply.Status()) : reply.Error();
}

void LogError(std::string_view message) {
	engine::Log::Error(Line(message));
}

void LogException(const std::exception &, std::string_view message) {
	LogError(message);
}

void LogWarning(std::string_view message) {
	engine::Log::Warning(Line(message));
}

void LogWarningAdhoc(std::string_view message) {
	LogWarning(message);
}

void LogAdhoc(std::string_view message) {
	engine::Log::Info(Line(message));
}

void LogEditor(std::string_view message) {
	LogAdhoc(message);
}

} // namespace AssetBundleUtility
