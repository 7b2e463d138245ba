// Whatever is wrong with one level, it is told, and the next one is sound.

#include "support/Journey.h"
#include "support/players/Merger.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/bytes/Hash.h"
#include "engine/files/Files.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetMap.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "platform/local/LoopbackServer.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Level.h"
#include "support/Built.h"
#include "support/DataFolder.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using engine::Def;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char *BAD = "Level_Grasslands_3";
constexpr const char *GOOD = "Level_Start_1";

// The bad level comes in a bundle of its own, as if it were newer than the game.
constexpr const char *BUNDLE = "new_level_bundle";

// Gives a header, one line of size and name for each file, an empty line and then the contents in
// the same order. The index is 30 bytes long here, so with the map "<map>" the lines read "30
// index.txt" and "5 a.txt". The sizes must fit the contents exactly, as nothing else parts them.
std::string Pack(const std::string &map) {
	std::string index = std::string("text\t") + BAD + "\ta.txt\n";
	return "bundle 1\n" + std::to_string(index.size()) + " index.txt\n" + std::to_string(map.size()) + " a.txt\n\n" +
		   index + map;
}

void ChangeSave(const std::function<void(SaveData_Level &)> &change) {
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(BAD);
	change(*save);
	HwSaveLoad::SaveLevelData(save, BAD);
}

// Needs a board, so it can be asked only inside a level. The other two numbers are filled in by
// the same call and dropped.
int CountFog() {
	int unhealed, healed, fogged;
	Board::Instance()->SetLandHealthStats(unhealed, healed, fogged);
	return fogged;
}

LevelData &BadRow() {
	return *LevelDataManager::LevelData[BAD];
}

// One way to spoil the bad level. The test runs make on the map, enters the level if it still
// exists, and asks isMended after arriving.
struct Fault {
	const char *name;
	// Of the bad level, which the player has left unfinished and is about to enter again.
	std::function<void()> make;
	// Where the player ends up. The test compares this pointer with BAD itself to decide whether
	// the energy stays spent, so the rows use the constant and not a text of their own.
	const char *place;
	// A part of the report that must appear, or null if the test demands none.
	const char *report;
	std::function<bool()> isMended;
	// None: the real one.
	const char *map = nullptr;
};

void PrintTo(const Fault &fault, std::ostream *out) {
	*out << fault.name;
}

const Fault FAULTS[] = {
	{"TheMapIsBroken", [] {}, "map", "Error when loading level: Level_Grasslands_3. Returning to world map.",
	 [] { return !Level::LevelSaveFileExists(BAD); }, "<map>"},
	{"ItsBundlesFail",
	 [] {
		 // The bundle is already loaded from the first visit. It has to go before the server falls
		 // silent, or the level would need no download.
		 HwServices::GetAssetBundleService()->UnloadAssetBundle(BUNDLE);
		 LoopbackServer::SetMode("content", "offline");
	 },
	 "map", "Failed to load all required bundles for level Level_Grasslands_3",
	 [] { return Level::LevelSaveFileExists(BAD); }},
	{"ASavedKindIsGone",
	 [] {
		 ChangeSave([](SaveData_Level &save) {
			 save.m_drawnObjectsData.front()->m_prefabName = "Gone";
			 // The definition is cleared along with the name, so that the object can't keep its
			 // kind through it.
			 save.m_drawnObjectsData.front()->SetDefinition(nullptr);
		 });
	 },
	 BAD, nullptr,
	 [] {
		 // The object isn't dropped: a temporary one holds its place under the lost name.
		 return std::ranges::any_of(DrawnObject::GetAllDrawnObjects(), [](const auto &object) {
			 return object->IsTemporary && object->PrefabName == "Gone";
		 });
	 }},
	{"TheSavedFogIsMissing",
	 [] { ChangeSave([](SaveData_Level &save) { save.m_boardData->m_fogMapData.m_fogGroupIDMap.clear(); }); }, BAD,
	 nullptr, [] { return CountFog() == 18; }},
	{"TheMapHasGrownSinceTheSave",
	 [] {
		 ChangeSave([](SaveData_Level &save) {
			 std::vector<std::vector<FogGroupID>> &fog = save.m_boardData->m_fogMapData.m_fogGroupIDMap;
			 // The save loses its last column and then the last cell of each remaining one, so the
			 // real map is larger by one both ways.
			 fog.pop_back();
			 for (size_t x = 0; x < fog.size(); x++) {
				 fog[x].pop_back();
				 // One group was open.
				 for (size_t y = 0; y < fog[x].size(); y++)
					 if (fog[x][y] == FogGroupID::A) {
						 // All groups together fog 18 cells and group A accounts for 4 of them, so
						 // 14 must be left. The cells that the save doesn't know take their fog
						 // from the map.
						 fog[x][y] = FogGroupID::NONE;
						 SaveData_Cell &cell = save.m_boardData->m_cellsData.emplace_back();
						 cell.m_xIndex = int(x);
						 cell.m_yIndex = int(y);
					 }
			 }
		 });
	 },
	 BAD, nullptr, [] { return CountFog() == 14; }},
	{"FogHasNoGoal", [] { BadRow().FogGoals.Remove(FogGroupID::A); }, BAD,
	 "No goal opens the fog group A of level Level_Grasslands_3", [] { return CountFog() == 14; }},
	{"ItsRowIsGone",
	 [] {
		 LevelDataManager::LevelData.Remove(BAD);
		 // There is no level to enter any more, so the fault itself asks for the map again, which
		 // then has to cope with the marker.
		 Game::Instance->Request_LoadWorldMap();
	 },
	 "map", "Level Marker has invalid regular level ID: Level_Grasslands_3",
	 [] { return !WorldMapManager::Instance()->GetLocationForLevelID(BAD); }},
};

class BadData : public testing::TestWithParam<Fault> {
protected:
	// Runs before the test builds its Journey, so the game finds the altered asset map from its
	// first moment.
	void SetUp() override {
		using namespace engine::Files;
		std::string game = BuiltData();
		std::string bundle =
			Pack(GetParam().map ? GetParam().map : Read(Join(game, "levels/Level_Grasslands_3.tmx")).value());
		Write(Join(folder.path, std::string("network/") + BUNDLE), bundle);
		LoopbackServer::SetContentFolder(Join(folder.path, "network"));
		nlohmann::json map = nlohmann::json::parse(Read(Join(game, "bundles/Android/assetmap_a.json")).value());
		// One version above the built map, so that the cached one counts as the newer.
		map["version"] = map["version"].get<int>() + 1;
		// Checksum and size come from the very bytes written above. The bundle is thus sound, and
		// a broken map is found only when the level is loaded.
		nlohmann::json entry = {{"name", BUNDLE},         {"version", 1},    {"crc", engine::Crc32(bundle)},
								{"bytes", bundle.size()}, {"assets", {BAD}}, {"deps", nlohmann::json::array()}};
		map["bundles"].insert(map["bundles"].begin(), entry);
		AssetMap::SetCachedAssetMapJson(map.dump());
	}

	DataFolder folder;
};

} // namespace

TEST_P(BadData, SpoilsNothingElse) {
	const Fault &fault = GetParam();
	Journey journey;
	ASSERT_EQ(Journey::Place(), GOOD);
	journey.Run(1);
	ASSERT_TRUE(Journey::Put("Green_Tree_1"));
	Journey::Current()->UpdatePointsCount(30);
	journey.Run(1);
	// The merge object and the points make this state differ from a fresh level, so the comparison
	// at the end can tell whether it was kept.
	std::string left = Journey::Record();
	journey.LeaveForMap();
	if (fault.map) {
		// A broken map can't be played to get a save. The good level's save is stored under the
		// bad name instead, with the version of the bad map so that it doesn't look outdated.
		std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(GOOD);
		save->m_mapVersion = Level::GetMostCurrentMapVersionNumber(BAD);
		HwSaveLoad::SaveLevelData(save, BAD);
	} else {
		journey.Enter(BAD);
		journey.LeaveForMap();
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());

	fault.make();
	int energy = Currencies::Energy();
	int cost = 0;
	if (Level::Exists(BAD)) {
		cost = WorldMapManager::GetEnergyCost(BAD);
		ASSERT_GT(cost, 0);
		ASSERT_TRUE(WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(BAD, true));
		EXPECT_EQ(Currencies::Energy(), energy - cost);
	}
	// The player is on the map before entering, so the place alone would be met too early. The
	// change of scenes must be over as well.
	EXPECT_TRUE(Journey::Wait([&] { return Journey::Place() == fault.place && !Game::IsChangingScenes; }));
	EXPECT_TRUE(fault.isMended());
	// The cost stays spent only if the level was entered. A player who is sent back to the map has
	// it returned.
	EXPECT_EQ(Currencies::Energy(), fault.place == BAD ? energy - cost : energy);
	if (fault.report)
		EXPECT_THAT(journey.Reports(), Contains(HasSubstr(fault.report)));
	journey.Run(1);
	if (Journey::Place() != "map")
		journey.LeaveForMap();
	// Asking for the reports also empties them, so the checks below see just what comes later.
	journey.Reports();

	journey.Enter(GOOD);
	ASSERT_EQ(Journey::Place(), GOOD);
	EXPECT_EQ(Journey::Record(), left);
	Def<Goal> merges = GoalManager::StarGoals().front();
	ASSERT_EQ(merges->TimesDoneSoFar, 0);
	journey.Run(1);
	Merger player;
	// One merge is enough, and the goal must count it once. Ten moves are the limit if none
	// succeeds.
	for (int moves = 0; moves < 10 && player.merges == 0; moves++)
		player.Play();
	EXPECT_EQ(merges->TimesDoneSoFar, 1);
	// Every level asks for the row of the one that unlocks the rewards.
	if (Level::Exists(BAD))
		EXPECT_THAT(journey.Reports(), IsEmpty());
	else
		EXPECT_THAT(journey.Reports(), testing::Each(HasSubstr("Could not find Level ID Level_Grasslands_3")));
}
// The names become parts of test names, so they must be unique and made of letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Any, BadData, testing::ValuesIn(FAULTS), [](const auto &info) { return info.param.name; });
