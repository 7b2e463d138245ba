#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include "engine/text/EnumNames.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class JsonMembers;

// What the map says of one bundle. The members are named as in the map's file.
struct AssetMapBundle {
	std::string name;
	uint32_t version = 0;
	uint32_t crc = 0;
	uint64_t bytes = 0;
	// Names of the assets in it.
	std::vector<std::string> assets;
	// Bundles that are loaded before it.
	std::vector<std::string> deps;

	void Members(JsonMembers &json);
};

// A whole map, as its file holds it.
struct AssetMapObject {
	// A larger number is a newer map.
	int64_t version = 0;
	std::vector<AssetMapBundle> bundles;

	engine::Def<const AssetMapBundle> TryGetBundleInfo(std::string_view bundleName) const;
	// The first bundle that lists an asset has it.
	std::unordered_map<std::string, engine::Def<const AssetMapBundle>> CreateAssetLookupTable() const;
	void Members(JsonMembers &json);
};

// The table of contents of all bundles: which one holds each named asset. It is loaded once, at the start, from the
// copy inside the app or from a newer one that was fetched before. A map that was in use stays in memory, so its rows
// do too.
namespace AssetMap {

enum class State { NotLoaded, Loading, Loaded };
ENUM_NAMES(State, NotLoaded, Loading, Loaded)

// Both are done when they return.
void Load();
void Reload();
bool IsLoaded();
int64_t GetVersion();
// "L" for the copy inside the app, "C" for the cached one, "R" for one just fetched; empty before the first load.
const std::string &VersionSource();

engine::Def<const AssetMapBundle> TryGetBundleInfo(std::string_view bundleName);
// Gives none when no bundle has the asset.
engine::Def<const AssetMapBundle> TryGetBundleInfoForAsset(std::string_view assetName);
std::vector<std::string> GetAssetList();
std::vector<std::string> GetAllAssetBundleNames();

void ClearCache();
// These two read the copy anew each time, and give none when there is no such copy.
std::shared_ptr<const AssetMapObject> GetAssetMapFromResources();
std::shared_ptr<const AssetMapObject> GetAssetMapFromCache();
std::shared_ptr<const AssetMapObject> DeserializeAssetMapFromJson(std::string_view json);
std::string GetAssetMapPersistenceKey();
std::string GetCachedAssetMapJson();
void SetCachedAssetMapJson(std::string_view json);
void ClearCachedAssetMapJson();

// Asks the content network for a newer map, and caches it.
engine::Routine LoadRemoteAssetMap();
engine::Routine GetAssetMapVersionFromRemote(engine::Callback<int64_t> callback);
engine::Routine
GetAssetMapFromRemote(int64_t version,
					  engine::Callback<const std::string &, std::shared_ptr<const AssetMapObject>> successCallback,
					  engine::Callback<> failureCallback);

} // namespace AssetMap
