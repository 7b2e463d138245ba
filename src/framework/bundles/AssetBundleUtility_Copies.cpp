// The copies of the bundles: which came with the app and may be used, and how large they are.

#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"

#include <algorithm>

namespace AssetBundleUtility {

namespace {

// Read when first needed. A failed read leaves it empty, so the next call tries again.
std::shared_ptr<const AssetMapObject> s_bakedAssetMap;
// Having no value means not read yet, which differs from a list that was read and is empty.
std::optional<std::vector<std::string>> s_bakedAssetBundleNames;

} // namespace

const std::vector<std::string> &GetBakedAssetBundleNames() {
	if (!s_bakedAssetBundleNames) {
		auto list = engine::Resources::Get<engine::TextResource>(BakedBundleListFilename);
		// Without a list in the resources, the names built into PrefabDB count as baked.
		if (!list)
			return s_bakedAssetBundleNames.emplace(PrefabDB::CoreAssetBundleNames);
		s_bakedAssetBundleNames.emplace();
		// Makes any line ending work: "a\r\nb" becomes "a", an empty line and "b", and empty lines
		// are skipped below like those that begin with "#". The split lines are views into this
		// string, so each name is copied into the list.
		const std::string lines = engine::Replace(list->text, "\r", "\n");
		for (std::string_view line : engine::Split(lines, '\n'))
			if (!line.empty() && line[0] != '#')
				s_bakedAssetBundleNames->emplace_back(line);
	}
	return *s_bakedAssetBundleNames;
}

engine::Def<const AssetMapBundle> GetShippedBundleInfo(std::string_view bundleName) {
	// This is a separate copy from the map in use, which may be newer.
	if (!s_bakedAssetMap)
		s_bakedAssetMap = AssetMap::GetAssetMapFromResources();
	return s_bakedAssetMap ? s_bakedAssetMap->TryGetBundleInfo(bundleName) : nullptr;
}

bool IsAssetBundleBaked(const AssetMapBundle &bundle) {
	engine::Def<const AssetMapBundle> shipped = bundle.name.empty() ? nullptr : GetShippedBundleInfo(bundle.name);
	const std::vector<std::string> &baked = GetBakedAssetBundleNames();
	// If the current map lists crc 7 and the shipped one 5, the copy in the app is out of date and
	// the bundle has to be downloaded.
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
	// Names that the map doesn't know give empty rows, which add nothing to the sum.
	return GetTotalBytes(bundles);
}

void ClearCache() {
	HwServices::GetAssetBundleService()->UnloadAllAssetBundles();
	// Only the saved text goes. The map in memory stays in use.
	AssetMap::ClearCachedAssetMapJson();
}

} // namespace AssetBundleUtility
