#include "framework/bundles/AssetBundleUtility.h"

#include "app/foundation/PrefabDB.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/resources/Resources.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "engine/web/Web.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/Context.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetMap.h"
#include "platform/Deployment.h"

#include <algorithm>

using engine::Format;

std::string AssetBundleServiceConsts::API::END_POINT_URL() {
	return Deployment::Get().content.address;
}

namespace AssetBundleUtility {

namespace {

AssetBundlePlatform s_currentPlatform = AssetBundlePlatform::Undefined;
std::string s_endpointUrl;
bool s_forceDisableDownloads = false;
std::shared_ptr<const AssetMapObject> s_bakedAssetMap;
std::optional<std::vector<std::string>> s_bakedAssetBundleNames;

std::string Line(std::string_view message) {
	return Format("({0}) [AssetBundleService] {1}", float(engine::Clock::Now()), message);
}

} // namespace

AssetBundlePlatform GetAssetBundlePlatform() {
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
		std::any base = Context::GetInstance().GetData(Consts::Context::NAME, Consts::Context::KEY__ENDPOINT_URL);
		const std::string *text = std::any_cast<std::string>(&base);
		s_endpointUrl = (!base.has_value() ? Consts::API::END_POINT_URL() : text ? *text : "") + "/" + GetPlatformName();
	}
	return s_endpointUrl;
}

std::string GetAssetMapFilename() {
	return GetAssetMapFilenameWithoutExtension() + ASSET_MAP_EXT;
}

std::string GetAssetMapFilenameWithoutExtension() {
	return std::string(ASSET_MAP) + "_" + GetPlatformSuffix();
}

std::string GetPathToStreamingAssetsBundle(std::string_view bundleName) {
	using engine::Files::Join;
	return Join(Join(Join(engine::Resources::Folder(), "bundles"), GetPlatformName()), bundleName);
}

std::string GetPathToBakedBundleList() {
	return "Assets/Resources/" + std::string(BakedBundleListFilename) + ".txt";
}

bool IsAssetBundleDownloadEnabled() {
	if (s_forceDisableDownloads || !engine::Web::Reachable())
		return false;
	return BrightmarrowAppConfig::ASSET_BUNDLE_ENABLED() || BrightmarrowAppConfig::IN_BUNDLE_TEST();
}

void ForceDisableDownloads(bool disable) {
	s_forceDisableDownloads = disable;
}

const std::vector<std::string> &GetBakedAssetBundleNames() {
	if (!s_bakedAssetBundleNames) {
		auto list = engine::Resources::Get<engine::TextResource>(BakedBundleListFilename);
		if (!list)
			return s_bakedAssetBundleNames.emplace(PrefabDB::CoreAssetBundleNames);
		s_bakedAssetBundleNames.emplace();
		const std::string lines = engine::Replace(list->text, "\r", "\n");
		for (std::string_view line : engine::Split(lines, '\n'))
			if (!line.empty() && line[0] != '#')
				s_bakedAssetBundleNames->emplace_back(line);
	}
	return *s_bakedAssetBundleNames;
}

engine::Def<const AssetMapBundle> GetShippedBundleInfo(std::string_view bundleName) {
	if (!s_bakedAssetMap)
		s_bakedAssetMap = AssetMap::GetAssetMapFromResources();
	return s_bakedAssetMap ? s_bakedAssetMap->TryGetBundleInfo(bundleName) : nullptr;
}

bool IsAssetBundleBaked(const AssetMapBundle &bundle) {
	engine::Def<const AssetMapBundle> shipped = bundle.name.empty() ? nullptr : GetShippedBundleInfo(bundle.name);
	const std::vector<std::string> &baked = GetBakedAssetBundleNames();
	return shipped && shipped->crc == bundle.crc && std::find(baked.begin(), baked.end(), bundle.name) != baked.end();
}

// Bundles are fetched by their address alone, and such ones are never cached.
bool IsAssetBundleCached(std::string_view) {
	return false;
}

uint64_t GetTotalBytes(const std::vector<engine::Def<const AssetMapBundle>> &bundles) {
	uint64_t bytes = 0;
	for (engine::Def<const AssetMapBundle> bundle : bundles)
		bytes += bundle ? bundle->bytes : 0;
	return bytes;
}

uint64_t GetTotalBytes(const std::vector<std::string> &bundleNames) {
	std::vector<engine::Def<const AssetMapBundle>> bundles;
	for (const std::string &name : bundleNames)
		bundles.push_back(AssetMap::TryGetBundleInfo(name));
	return GetTotalBytes(bundles);
}

void ClearCache() {
	HwServices::GetAssetBundleService()->UnloadAllAssetBundles();
	AssetMap::ClearCachedAssetMapJson();
}

std::string ErrorOf(const engine::WebReply &reply) {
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
