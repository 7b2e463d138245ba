/*
 * Chooses the asset map, which says what bundle holds each asset, and answers lookups in it. There
 * are up to three candidates: the one in the app's resources, the one saved in the preferences and
 * the one on the content network. Load takes the newer of the first two, while LoadRemoteAssetMap
 * asks for the remote version and downloads that map only when it is newer than both. Whichever
 * wins goes through FinalizeAssetMap, which puts the map, the table of assets and the state in
 * place together. Lookups by bundle name and GetVersion need a map installed before them.
 */
#include "framework/bundles/AssetMap.h"

#include "engine/files/Preferences.h"
#include "engine/log/CrashReporter.h"
#include "engine/resources/Resources.h"
#include "engine/text/Format.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/web/Web.h"
#include "foundation/Globals.h"
#include "foundation/text/HwJson.h"
#include "framework/HwApp.h"
#include "framework/bundles/AssetBundleUtility.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using AssetBundleUtility::LogError;
using engine::Format;
using Map = std::shared_ptr<const AssetMapObject>;

// These names are the keys in the JSON. Changing one would also stop maps that are already saved
// on devices from being read as before.
void AssetMapBundle::Members(JsonMembers &json) {
	json("name", name);
	json("version", version);
	json("crc", crc);
	json("bytes", bytes);
	json("assets", assets);
	json("deps", deps);
}

void AssetMapObject::Members(JsonMembers &json) {
	json("version", version);
	json("bundles", bundles);
}

engine::Def<const AssetMapBundle> AssetMapObject::TryGetBundleInfo(std::string_view bundleName) const {
	for (const AssetMapBundle &bundle : bundles)
		if (bundle.name == bundleName)
			return &bundle;
	return nullptr;
}

std::unordered_map<std::string, engine::Def<const AssetMapBundle>> AssetMapObject::CreateAssetLookupTable() const {
	std::unordered_map<std::string, engine::Def<const AssetMapBundle>> table;
	for (const AssetMapBundle &bundle : bundles)
		for (const std::string &asset : bundle.assets)
			table.try_emplace(asset, &bundle);
	return table;
}

namespace AssetMap {

namespace {

State s_state = State::NotLoaded;
// "C" for the saved map, "L" for the one in the resources, "R" for one just downloaded.
std::string s_versionSource;
// The last one is in use. The others stay, for their rows may still be held.
std::vector<Map> s_maps;
std::unordered_map<std::string, engine::Def<const AssetMapBundle>> s_assetLookupTable;

const AssetMapObject &Current() {
	// With no map the index wraps around to a huge number, and at() throws std::out_of_range.
	return *s_maps.at(s_maps.size() - 1);
}

void FinalizeAssetMap(Map map, const char *source) {
	// Version 12 from the saved copy is recorded as "C_12".
	Globals::RecordKey("asset_map_version", Format("{0}_{1}", source, map->version));
	s_versionSource = source;
	// The table points to rows inside the map. Moving the shared pointer afterwards leaves the map
	// where it is, so they stay good.
	s_assetLookupTable = map->CreateAssetLookupTable();
	s_maps.push_back(std::move(map));
	s_state = State::Loaded;
}

// The newer one; of two of one age the cached one. Without any, nothing is installed.
void LoadLocalAssetMap(Map cachedMap, Map localMap) {
	// Saved 7 and shipped 7 give the saved one; saved 5 and shipped 7 give the shipped one.
	if (cachedMap && (!localMap || cachedMap->version >= localMap->version))
		FinalizeAssetMap(std::move(cachedMap), "C");
	else if (localMap)
		FinalizeAssetMap(std::move(localMap), "L");
}

// A name becomes a part of paths and addresses.
bool IsSafeName(std::string_view name) {
	// "cards.v2" passes, while "../cards" and "a/b" don't. Taking each character as unsigned keeps
	// the bytes of non-English letters from counting as control characters.
	return !name.empty() && name != "." && name.find("..") == name.npos && name.find_first_of("/\\") == name.npos &&
		   std::none_of(name.begin(), name.end(), [](unsigned char c) { return c < 32 || c == 127; });
}

void ReportToAll(const std::string &message) {
	engine::CrashReporter::Log(message);
	LogError(message);
}

} // namespace

void Load() {
	if (s_state != State::NotLoaded) {
		LogError("Trying to load asset map again! If this was intentional, use Reload() instead. Current state: " +
				 std::string(engine::EnumName(s_state)));
		return;
	}
	s_state = State::Loading;
	// Only recorded for the reports; the local maps are read either way.
	bool isReachable = engine::Web::Reachable(AssetBundleServiceConsts::API::END_POINT_URL());
	Globals::RecordKey("network", isReachable ? "Reachable" : "NotReachable");
	// If neither map can be read, the state stays Loading. Another Load is then refused, and only
	// Reload or a remote map gets further.
	LoadLocalAssetMap(GetAssetMapFromCache(), GetAssetMapFromResources());
}

void Reload() {
	// The state has to go back first, or Load would refuse. The old map stays the current one
	// until another is installed, though its assets can't be looked up any more.
	s_state = State::NotLoaded;
	s_assetLookupTable.clear();
	Load();
}

bool IsLoaded() {
	return s_state == State::Loaded;
}

int64_t GetVersion() {
	return Current().version;
}

const std::string &VersionSource() {
	return s_versionSource;
}

engine::Def<const AssetMapBundle> TryGetBundleInfo(std::string_view bundleName) {
	return Current().TryGetBundleInfo(bundleName);
}

engine::Def<const AssetMapBundle> TryGetBundleInfoForAsset(std::string_view assetName) {
	// The table takes only a std::string as its key, hence the copy.
	auto found = s_assetLookupTable.find(std::string(assetName));
	return found == s_assetLookupTable.end() ? nullptr : found->second;
}

std::vector<std::string> GetAssetList() {
	// The names come in no particular order, as the table is unordered.
	std::vector<std::string> names;
	for (const auto &[name, bundle] : s_assetLookupTable)
		names.push_back(name);
	return names;
}

std::vector<std::string> GetAllAssetBundleNames() {
	std::vector<std::string> names;
	for (const AssetMapBundle &bundle : Current().bundles)
		names.push_back(bundle.name);
	return names;
}

void ClearCache() {
	ClearCachedAssetMapJson();
}

Map GetAssetMapFromResources() {
	auto text = engine::Resources::Get<engine::TextResource>(AssetBundleUtility::GetAssetMapFilenameWithoutExtension());
	if (!text || text->text.empty()) {
		LogError("Failed to load asset map from resources: file not found.");
		return nullptr;
	}
	return DeserializeAssetMapFromJson(text->text);
}

Map GetAssetMapFromCache() {
	std::string json = GetCachedAssetMapJson();
	// Having no saved map is normal and isn't logged.
	return json.empty() ? nullptr : DeserializeAssetMapFromJson(json);
}

Map DeserializeAssetMapFromJson(std::string_view json) {
	try {
		engine::Json parsed = engine::ReadJson(json);
		std::shared_ptr<AssetMapObject> map;
		JsonMembers::Read(parsed, map);
		if (!map)
			return nullptr;
		// Only the bad rows are dropped, and the rest of the map stays usable. The table of assets
		// is built later, so their assets aren't in it either.
		std::erase_if(map->bundles, [](const AssetMapBundle &bundle) {
			if (IsSafeName(bundle.name))
				return false;
			LogError("The asset map names a bundle that can't be a file: " + engine::Web::Escape(bundle.name));
			return true;
		});
		return map;
	} catch (const std::exception &failure) {
		// Holds the whole text that was read, so it can be long.
		std::string message =
			Format("Failed to deserialize asset map from json, error={0}, json={1}", failure.what(), json);
		LogError(message);
		Globals::RecordException("CorruptAssetMapJson", message);
		return nullptr;
	}
}

std::string GetAssetMapPersistenceKey() {
	// Each platform suffix has a saved map of its own.
	return "QD_ASSETMAP_JSON_" + AssetBundleUtility::GetPlatformSuffix();
}

std::string GetCachedAssetMapJson() {
	return engine::Preferences::GetText(GetAssetMapPersistenceKey());
}

void SetCachedAssetMapJson(std::string_view json) {
	engine::Preferences::SetText(GetAssetMapPersistenceKey(), json);
	engine::Preferences::Save();
}

void ClearCachedAssetMapJson() {
	engine::Preferences::Delete(GetAssetMapPersistenceKey());
	engine::Preferences::Save();
}

engine::Routine LoadRemoteAssetMap() {
	int64_t remoteVersion = -1;
	// The callback writes to a local variable by reference, which works because this routine waits
	// here until the request is over. After a failure the version is -1.
	co_await GetAssetMapVersionFromRemote([&remoteVersion](int64_t version) { remoteVersion = version; });
	Globals::RecordKey("remote_assetmap_version", std::to_string(remoteVersion));
	Map cached = GetAssetMapFromCache();
	Map local = GetAssetMapFromResources();
	int64_t localVersion = local ? local->version : 0;
	// With remote 9, saved 8 and shipped 7 the download goes ahead; with saved 9 it doesn't. A
	// version of 0 or less means that no usable answer came.
	if (remoteVersion <= 0 || (cached && cached->version >= remoteVersion) || localVersion >= remoteVersion) {
		engine::CrashReporter::Log(Format("Choose local assetmap over remote: remote={0}, cached={1}, local={2}",
										  remoteVersion, cached ? std::to_string(cached->version) : "", localVersion));
		LoadLocalAssetMap(cached, local);
		co_return;
	}
	co_await GetAssetMapFromRemote(
		remoteVersion,
		[](const std::string &json, Map map) {
			// Saved as the text that came, so the bad rows are filtered out again at each later
			// read. The next Load finds this map among its candidates.
			SetCachedAssetMapJson(json);
			FinalizeAssetMap(std::move(map), "R");
		},
		[] {
			ReportToAll("Failed to load asset map from remote -- fallback to local");
			LoadLocalAssetMap(GetAssetMapFromCache(), GetAssetMapFromResources());
		});
}

// The callback runs once in each case: with the version, or with -1 when the request failed or its
// answer is no number.
engine::Routine GetAssetMapVersionFromRemote(engine::Callback<int64_t> callback) {
	std::string url = Format("{0}/version/{1}", AssetBundleUtility::EndPointUrl(), HwApp::AppVersion());
	engine::CrashReporter::Log("Fetching assetmap version, url=" + url);
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(url, 3);
	co_await reply;
	if (!reply->Succeeded()) {
		ReportToAll(
			Format("Failed to fetch assetmap version, webrequest error: {0}", AssetBundleUtility::ErrorOf(*reply)));
	} else if (std::optional<int64_t> version = engine::ParseInt64(reply->Body())) {
		callback(*version);
		// Leaves before the lines that report the failure, which both other branches run into.
		co_return;
	} else {
		std::string message = "Server returned invalid assetmap version: " + reply->Body();
		Globals::RecordException("InvalidAssetMapVersion", message);
		LogError(message);
	}
	ReportToAll("Failed to fetch assetmap version too many times -- giving up!");
	callback(-1);
}

// Calls exactly one of the two callbacks. The success one gets the raw text too, because that is
// what is saved.
engine::Routine GetAssetMapFromRemote(int64_t version, engine::Callback<const std::string &, Map> successCallback,
									  engine::Callback<> failureCallback) {
	std::string url =
		Format("{0}/{1}/{2}", AssetBundleUtility::EndPointUrl(), version, AssetBundleUtility::GetAssetMapFilename());
	engine::CrashReporter::Log("Downloading asset map, url=" + url);
	std::shared_ptr<engine::WebReply> reply = engine::Web::Get(url);
	co_await reply;
	if (!reply->Succeeded()) {
		ReportToAll("Failed to download remote asset map, reason: " + AssetBundleUtility::ErrorOf(*reply));
	} else if (Map map = DeserializeAssetMapFromJson(reply->Body())) {
		successCallback(reply->Body(), map);
		co_return;
	} else {
		LogError("Failed to download remote asset map, reason: received invalid json=" + reply->Body());
		Globals::RecordException("InvalidAssetMapJson", reply->Body());
	}
	LogError("Failed to download remote asset map too many times -- giving up!");
	Globals::RecordException("AssetMapDownloadFail", "Failed to download remote asset map");
	failureCallback();
}

} // namespace AssetMap
