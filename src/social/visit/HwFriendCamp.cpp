/*
 * Fetches a friend's camp from the game backend, turns the two saves in the reply into records,
 * joins them with a map built from this device's level texts, and hands the result to the game to
 * load. The request's reply goes through Decode, whose last step constructs the camp, and the
 * constructor picks the map. Two caches outlive a visit: the squares of the third premium land,
 * and the lands, whose maps are shared between camps and therefore read-only.
 */
#include "social/visit/HwFriendCamp.h"

#include "app/Game.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/resources/Resources.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "social/gamebackend/QDSocialGBSModule.h"
#include "sync/backend/GameBackend.h"
#include "ui/GuiManager.h"

#include <algorithm>

using engine::Ref;

namespace {

constexpr const char *SECOND_PREMIUM_LAND = "Level_Home - Add PL2";
constexpr const char *THIRD_PREMIUM_LAND = "Level_Home - Add PL3";
constexpr const char *LAND_OF_THE_PLINTH = "Level_Home_PlinthOnly";

// The squares of the third premium land, once they could be read.
std::optional<std::vector<HwIndex>> pl3Indices;

// A camp's land as this device has it, with the texts of its maps. All camps share the same few.
struct Land {
	// The home map's text comes first, then the plinth's, then those of the add-ons. The order
	// counts, because lands are matched by comparing whole lists.
	std::vector<Ref<engine::TextResource>> texts;
	std::shared_ptr<const MapData> map;
};
std::vector<Land> s_lands;

} // namespace

// LoadCampMapData reads the level record while the members are still being initialised, so the
// class must declare level before map, and the record must be filled before it is passed in.
HwFriendCamp::HwFriendCamp(std::shared_ptr<SaveData_Level> campSaveData,
						   std::shared_ptr<SaveData_OwnedMonsters> monsterSaveData)
	: level(std::move(campSaveData)), monsters(std::move(monsterSaveData)), map(LoadCampMapData()) {}

// ---- The way there ----

std::shared_ptr<HwFriendCamp> HwFriendCamp::Decode(const std::string &camp, const std::string &dragons) {
	try {
		auto level = std::make_shared<SaveData_Level>();
		auto monsters = std::make_shared<SaveData_OwnedMonsters>();
		auto recordOf = [&](const std::string &fileId) {
			return fileId == HwSaveLoad::MONSTERS ? static_cast<ISaveFile *>(monsters.get()) : level.get();
		};
		HwCloudSaveManager::CloudSaveSplitData files =
			HwCloudSaveManager::SplitMigratedData({{Globals::k_homeLevelID, camp}, {HwSaveLoad::MONSTERS, dragons}});
		// Two documents or two binary files will do. One of each is refused, since then neither
		// format has both saves.
		if (files.dataSyncObject.size() != 2 && files.dataBinary.size() != 2) {
			Globals::ReportError("Failed to load friend camp: data is invalid");
			return nullptr;
		}
		for (const auto &[fileId, document] : files.dataSyncObject)
			recordOf(fileId)->Import(document);
		for (const auto &[fileId, bytes] : files.dataBinary) {
			HwBinaryReader reader(bytes);
			recordOf(fileId)->Read(reader);
		}
		// Constructing the camp loads its map, so an exception from there is caught below too and
		// also ends in null.
		return std::make_shared<HwFriendCamp>(level, monsters);
	} catch (const std::exception &failure) {
		Globals::ReportError(failure, std::string("Failed to load friend camp: ") + failure.what());
		return nullptr;
	}
}

void HwFriendCamp::VisitAtGameBackend(const std::string &userId, std::shared_ptr<HwUserModel> user,
									  engine::Callback<> success, engine::Callback<> error) {
	// Each scene has an interface of its own.
	Ref<GuiManager> screen = GuiManager::Instance();
	auto onReply = [=](const GetPlayerCampDataResponse &reply) {
		// When the player has moved on, the reply is dropped and neither callback runs.
		if (!screen || Game::IsChangingScenes)
			return;
		std::shared_ptr<HwFriendCamp> camp = Decode(reply.PlayerHomeSaveData, reply.PlayerMonstersSaveData);
		if (!camp)
			return error();
		Game::Instance->LoadFriendCamp(user, camp);
		success();
	};
	GameBackend::QDSocialModule()->GetPlayerCampData({userId, onReply, [error](const auto &) { error(); }});
}

// ---- The map ----

std::shared_ptr<const MapData> HwFriendCamp::LoadCampMapData() const {
	std::string home = Level::GetLevelResourceName(Globals::k_homeLevelID);
	std::vector<std::string> addOns;
	if (BrightmarrowAppConfig::PREMIUM_LAND_2_STATE() != 0)
		addOns.push_back(Level::GetLevelResourceName(SECOND_PREMIUM_LAND));
	// The second land depends on this device's configuration, the third on the friend's save.
	if (HasItemOverPremiumLand3())
		addOns.push_back(Level::GetLevelResourceName(THIRD_PREMIUM_LAND));
	// The plinth is never saved, but things may lie on the land around it.
	std::string plinth =
		BrightmarrowAppConfig::RETENTION_CHESTS_ENABLED() ? Level::GetLevelResourceName(LAND_OF_THE_PLINTH) : "";

	std::vector<Ref<engine::TextResource>> texts{LoadedXmlData::Find(home), LoadedXmlData::Find(plinth)};
	std::ranges::transform(addOns, std::back_inserter(texts), LoadedXmlData::Find);
	// Two camps that need the same texts get the same map, for instance two friends who both lack
	// the third premium land.
	if (auto known = std::ranges::find(s_lands, texts, &Land::texts); known != s_lands.end())
		return known->map;

	// The map is finished before it enters s_lands, so an exception while loading leaves no
	// half-made land behind.
	auto map = std::make_shared<MapData>(LoadedXmlData(home), addOns);
	if (!plinth.empty())
		map->AddGroundOf(MapData(LoadedXmlData(plinth)));
	// Texts go with their bundle.
	std::erase_if(s_lands, [](const Land &land) { return !land.texts.front(); });
	s_lands.push_back({std::move(texts), map});
	return map;
}

bool HwFriendCamp::HasItemOverPremiumLand3() const {
	// A failed reading leaves this empty, and the next camp tries again. A reading that found no
	// squares counts as done.
	if (!pl3Indices)
		pl3Indices = LoadPremiumLand3Indices();
	if (!pl3Indices || !level->m_boardData)
		return false;
	// One saved cell on such a square is enough; what lies on it isn't looked at.
	return std::ranges::any_of(level->m_boardData->m_cellsData, [](const SaveData_Cell &cell) {
		return std::ranges::count(*pl3Indices, HwIndex{cell.m_xIndex, cell.m_yIndex}) > 0;
	});
}

std::optional<std::vector<HwIndex>> HwFriendCamp::LoadPremiumLand3Indices() {
	std::string name = Level::GetLevelResourceName(THIRD_PREMIUM_LAND);
	try {
		MapData land{LoadedXmlData(name)};
		std::vector<HwIndex> squares;
		// The land is recognised by its fog, not its ground: a square belongs to it if its fog
		// tile has a group.
		for (int x = 0; x < land.m_widthInCells; x++)
			for (int y = 0; y < land.m_heightInCells; y++)
				if (auto tile = land.Fog[size_t(x)][size_t(y)]; tile && tile->FogGroup != FogGroupID::NONE)
					squares.push_back({x, y});
		return squares;
	} catch (const std::exception &failure) {
		Globals::ReportError(failure, "Error trying to load xml Level file: " + name);
		return std::nullopt;
	}
}
