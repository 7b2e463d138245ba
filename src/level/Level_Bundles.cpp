// Which bundles a level needs in memory before its scene comes: first those that its map lies in, then all that its map
// and its save name.

#include "board/kinds/MatchObjectDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/log/CrashReporter.h"
#include "foundation/Globals.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"
#include "level/Level.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_Shop.h"

using engine::Def;

namespace {

using Names = std::set<std::string>;
using Bundles = std::unordered_map<std::string, AssetBundleHandle>;

constexpr const char *EVENT_DATA_BUNDLE = "all_event_data_bundle";
// An event bundle with this in its name is loaded in the first stage, before the level's map is
// read.
constexpr std::string_view MARK_OF_DATA_BUNDLES = "_data_";

// The separator goes only between names: "a" and "b" with ", " give "a, b", and an empty list
// gives an empty text.
std::string Join(const auto &names, std::string_view separator) {
	std::string text;
	for (const std::string &name : names) {
		if (!text.empty())
			text += separator;
		text += name;
	}
	return text;
}

std::vector<std::string> NamesOf(const Bundles &bundles) {
	std::vector<std::string> names;
	for (auto &[name, bundle] : bundles)
		names.push_back(name);
	return names;
}

// The phase becomes part of both keys, so "pre" gives "ab_pre_lookup" and "ab_pre_fail". This
// keeps failures of the first stage apart from those of the second.
void RecordFailure(const char *phase, const std::string &levelID, const Bundles &bundles, const std::string &error) {
	UberDictionary<std::string, std::string> keys;
	keys.Set("ab_" + std::string(phase) + "_lookup", levelID);
	keys.Set("ab_" + std::string(phase) + "_fail", Join(NamesOf(bundles), ","));
	Globals::RecordException("AssetBundleLookupFail", error, &keys);
}

// The live event's bundles that aren't loaded yet, if the level is its own.
std::vector<std::string> MissingEventBundles(const std::string &levelID) {
	// With no live event, or with one that belongs to another level, the list stays empty.
	std::vector<std::string> missing;
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	if (event && event->GetLevelId() == levelID)
		for (const std::string &name : event->GetAssetBundleNames())
			if (!HwServices::GetAssetBundleService()->IsAssetBundleLoaded(name))
				missing.push_back(name);
	return missing;
}

// Optional names are often empty, and an empty one must not be looked up as an asset.
void Add(Names &names, const std::string &name) {
	if (!name.empty())
		names.insert(name);
}

// Walks each layer's grid column by column. Places without a tile are skipped, and a template used
// many times ends up in the set once.
void AddTemplatesOfMap(Names &names, const MapData &map) {
	for (auto &[layer, grid] : map.Layers)
		for (const auto &column : *grid)
			for (Def<const TiledTile> tile : column)
				if (tile)
					Add(names, tile->PrefabName());
}

// Besides its own template, an object may carry loot, both as names and as saved objects. Of an
// object inside only its own template is added: its loot isn't followed further.
void AddObject(Names &names, const SaveData_DrawnObject &object) {
	Add(names, object.m_prefabName);
	if (!object.m_exists_customLootBundle)
		return;
	for (const std::string &name : object.m_customLootData.m_lootPrefabNames)
		Add(names, name);
	for (const auto &inside : object.m_customLootData.m_instanceLoot)
		Add(names, inside->m_prefabName);
}

void AddSavedObjects(Names &names, const std::string &levelID) {
	// A level that was never saved has no objects to add.
	if (!HwSaveLoad::HasGameData(levelID))
		return;
	if (std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(levelID))
		for (const auto &object : save->m_drawnObjectsData)
			AddObject(names, *object);
}

// Gathers what can appear in a camp without being on its map or in its saved objects: the plinths,
// timed shop entries, rewards waiting to be brought home and the dragons now in this level.
void AddWhatWaitsForTheCamp(Names &names, const std::string &levelID) {
	if (BrightmarrowAppConfig::RETENTION_CHESTS_ENABLED()) {
		std::string plinths = Level::GetLevelResourceName("Level_Home_PlinthOnly");
		// The plinth map is needed as an asset itself, and so are the templates that it places.
		names.insert(plinths);
		AddTemplatesOfMap(names, MapData(LoadedXmlData(plinths)));
	}
	for (const auto &entry : ShopSaveManager::SmartTimedShopEntries)
		Add(names, entry->m_prefabId);
	// A waiting reward is named through its definition, so one whose kind is no longer found is
	// passed over.
	if (std::shared_ptr<SaveData_BringHome> rewards = HwSaveLoad::LoadBringHomeData())
		for (const auto &object : rewards->m_drawnObjectsData)
			if (Def<MatchObjectDefinition> kind = object->Definition())
				Add(names, kind->PrefabName);
	for (const auto &dragon : OwnedMonsterManager::GetMonstersWithCurrentLevel(levelID))
		if (dragon->IsValid())
			Add(names, dragon->m_prefabName);
}

} // namespace

// Works in two stages, since the level's map can be read only when the bundle it lies in is there.
// The first loads that bundle, and its callback reads the map, works out the rest and loads it.
// Each way through ends in one call of result, with an empty error on success.
void Level::LoadAllRequiredAssetBundlesForLevel(const std::string &levelID, AssetBundleProgressEvent preProgress,
												AssetBundleProgressEvent progress, AssetBundlesLoadedEvent result) {
	// The callbacks capture copies of the ID and the events, as they may run after this method has
	// returned and its references are gone.
	LoadPrerequisiteAssetBundlesForLevel(
		levelID, preProgress, [levelID, progress, result](const Bundles &prerequisites, const std::string &error) {
			// After a failed first stage the map can't be counted on, so the second isn't tried.
			if (!error.empty()) {
				RecordFailure("pre", levelID, prerequisites, error);
				result(prerequisites, error);
				return;
			}
			Names required = GetRequiredAssetBundlesForLevel(levelID);
			// With nothing more to load there would be no progress to hear of, so it is set to 1
			// here. The result then carries the bundles of the first stage.
			if (required.empty()) {
				progress({.progress = 1, .bundleName = levelID});
				result(prerequisites, "");
				return;
			}
			HwServices::GetAssetBundleService()->LoadAssetBundlesAsync(
				{required.begin(), required.end()}, progress,
				[levelID, result](const Bundles &bundles, const std::string &error) {
					if (!error.empty())
						RecordFailure("post", levelID, bundles, error);
					result(bundles, error);
				});
		});
}

void Level::LoadPrerequisiteAssetBundlesForLevel(const std::string &levelID, AssetBundleProgressEvent progress,
												 AssetBundlesLoadedEvent result) {
	Names names = GetPrerequisiteAssetBundlesForLevel(levelID);
	engine::CrashReporter::Log("Loading prerequisite asset bundles for level=" + levelID +
							   ", prerequisites=" + Join(names, ", "));
	HwServices::GetAssetBundleService()->LoadAssetBundlesAsync({names.begin(), names.end()}, progress, result);
}

Names Level::GetPrerequisiteAssetBundlesForLevel(const std::string &levelID) {
	// The event data bundle is always in the list, so this set is never empty.
	Names names{EVENT_DATA_BUNDLE};
	// Only the event's data bundles come this early. Its others wait for
	// GetRequiredAssetBundlesForLevel.
	for (const std::string &name : MissingEventBundles(levelID))
		if (name.find(MARK_OF_DATA_BUNDLES) != name.npos)
			names.insert(name);
	IAssetBundleService *service = HwServices::GetAssetBundleService();
	// The level's ID serves as the asset name of its map. A bundle that is already loaded isn't
	// asked for again.
	if (Def<const AssetMapBundle> map = service->GetBundleInfoForAsset(levelID))
		if (!service->IsAssetBundleLoaded(map->name))
			names.insert(map->name);
	return names;
}

// Turns assets into the bundles they lie in. Assets that share a bundle add it once, and one
// without a bundle is passed over.
Names Level::GetRequiredAssetBundlesForLevel(const std::string &levelID) {
	Names names;
	try {
		for (const std::string &name : MissingEventBundles(levelID))
			names.insert(name);
		for (const std::string &asset : GetRequiredAssetsForLevel(levelID))
			if (Def<const AssetMapBundle> bundle = HwServices::GetAssetBundleService()->GetBundleInfoForAsset(asset))
				names.insert(bundle->name);
	} catch (const std::exception &e) {
		// An exception doesn't reach the caller. The names found before it are still returned, and
		// if there are none, LoadAllRequiredAssetBundlesForLevel takes it that nothing more is
		// needed.
		AssetBundleUtility::LogError("Failed to lookup asset bundles for level=" + levelID + ": " + e.what());
	}
	return names;
}

// Reads the map, its additions and the save to learn which templates the scene will place. The map
// must be loadable by now, so this belongs after the first stage.
Names Level::GetRequiredAssetsForLevel(const std::string &levelID) {
	Names names{GetLevelResourceName(levelID)};
	std::vector<std::string> additions = GetAdditiveMapResourceNames(levelID);
	names.insert(additions.begin(), additions.end());
	// The additions are passed with the main map, so the templates of their tiles are found too.
	AddTemplatesOfMap(names, MapData(LoadedXmlData(GetLevelResourceName(levelID)), additions));
	AddSavedObjects(names, levelID);
	if (IsHomeLevel(levelID))
		AddWhatWaitsForTheCamp(names, levelID);
	return names;
}
