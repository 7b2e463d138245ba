/*
 * Writes a camp map as text, puts it in the place of the game's own, and brings one shared game
 * into it. MapOf makes the layers, SetMap stores them as a text resource under the level's name,
 * and EnterCamp replaces the map only when other numbers are asked for than last time. Game_
 * prepares the resources on first use, so EnterCamp and BringClockRewards both go through it.
 * BringClockRewards fills the camp that is already open, and WorkOfAFrame measures a single step.
 */
#include "LargeCamp.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/resources/Resources.h"
#include "engine/text/Numbers.h"
#include "framework/bundles/AssetMap.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/maps/TiledTile.h"
#include "level/maps/TilesetManager.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/quest/Component_DailyQuest_Ship.h"
#include "liveops/quest/Component_Lumo_DailyQuest_Progress.h"
#include "liveops/quest/DailyQuestManager.h"
#include "save/HwSaveLoad.h"
#include "support/Shops.h"

#include <ctime>
#include <set>

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr int WIDTH = 60, HEIGHT = 35;

// A map with so many squares of land, some of them dead, and so many things. The things are
// those that camps are full of, of one square each.
std::string MapOf(int land, int dead, int things) {
	static const std::set<std::string> KINDS = {"Dreamflower_1",     "Dreamflower_2", "Dreamflower_3", "Green_Tree_1",
												"Green_Tree_2",      "Green_Tree_3",  "Sun_Lantern_1", "Wyrm_Statue_1",
												"Wyrm_Statue_2",     "Wyrm_Statue_3", "River_Stone_1", "River_Stone_2",
												"Magic_Coin_2_Root", "Premium_1_Root"};
	std::vector<int> tiles;
	// Without things the list stays empty, and the Entities layer never picks from it, as its
	// count does not rise on any square.
	if (things > 0)
		for (const auto &[id, tile] : TilesetManager::Instance().GetTileset("Objects")->Tiles)
			if (KINDS.contains(tile->PrefabName()))
				tiles.push_back(id);
	static constexpr int FIRST_DEAD = 16, DEAD_LEVELS = 6;
	// A gid is the firstgid of its tileset plus the tile's own id, and 0 means no tile. Land
	// therefore starts at 1, and 385 is added to the ids gathered above.
	std::string map =
		"<map><tileset firstgid=\"1\" source=\"Land.tsx\"/><tileset firstgid=\"385\" source=\"Objects.tsx\"/>";
	auto layer = [&](const char *name, auto &&tileOn) {
		map += "<layer name=\"" + std::string(name) + "\" width=\"" + engine::ToText(WIDTH) + "\" height=\"" +
			   engine::ToText(HEIGHT) + "\"><data>";
		for (int square = 0; square < WIDTH * HEIGHT; square++)
			map += "<tile gid=\"" + engine::ToText(tileOn(square)) + "\"/>";
		map += "</data></layer>";
	};
	layer("Ground", [&](int square) { return square < land ? 1 + square % 3 : 0; });
	// Runs of seven squares share a tile: squares 0 to 6 get 17, 7 to 13 get 18, and so on to 22
	// for 35 to 41, after which 17 comes again.
	layer("Death", [&](int square) { return square < dead ? 1 + FIRST_DEAD + square / 7 % DEAD_LEVELS : 0; });
	// Spread evenly.
	layer("Entities", [&](int square) {
		// A thing stands where the running share passes a whole number. With 800 things on 2,100
		// squares, square 2 goes from 1600 / 2100 = 0 to 2400 / 2100 = 1 and gets the first. The
		// total comes out exact as long as there are no more things than squares.
		int before = square * things / (WIDTH * HEIGHT), after = (square + 1) * things / (WIDTH * HEIGHT);
		// `before` is the number of things already placed. Times 5 / 3 it gives 0, 1, 3, 5, 6, 8,
		// which varies the kinds along the row.
		return after > before ? 385 + tiles[size_t(before) * 5 / 3 % tiles.size()] : 0;
	});
	return map + "</map>";
}

void SetMap(const std::string &name, std::string map) {
	engine::Resources::Add("text", std::make_unique<engine::TextResource>("Levels/" + name, std::move(map)));
}

} // namespace

Journey &Game_() {
	// Made on the first call and never deleted, so no destructor of the game runs at exit.
	static Journey *journey = [] {
		// A tip would stop the game, and with it what is measured.
		auto *made = new Journey({.tips = false, .isDrawn = true});
		// A table of contents without bundles, so that maps are those which are set here.
		AssetMap::SetCachedAssetMapJson(R"({"version":99,"bundles":[]})");
		AssetMap::Reload();
		// What is laid over the camp's map must be as large.
		SetMap("Level_Home - Add PL2", MapOf(0, 0, 0));
		SetMap("Level_Home - Add PL3", MapOf(0, 0, 0));
		SetMap("Level_Home_PlinthOnly", MapOf(0, 0, 0));
		return made;
	}();
	return *journey;
}

void EnterCamp(benchmark::State &state, int dead, int things) {
	static std::pair<int, int> last;
	Journey &game = Game_();
	if (last != std::pair(dead, things)) {
		last = {dead, things};
		// The old camp is left before its save is deleted, so that whatever leaving writes goes
		// too. With the save gone, the next entry starts from the new map.
		if (Journey::Place() != "map")
			game.LeaveForMap();
		HwSaveLoad::ForceDeleteCorruptedFile(CAMP);
		SetMap(CAMP, MapOf(WIDTH * HEIGHT, dead, things));
	}
	if (Journey::Place() != CAMP)
		game.Enter(CAMP);
	game.Run(3);
	// Counted on the board and not taken from the arguments: with unchanged numbers the player
	// stays, and things put there by earlier benchmarks still stand.
	state.counters["squares"] = double(Board::Instance()->AllCells.size());
	state.counters["dead"] = double(Board::Instance()->DeadCells.size());
	state.counters["objects"] = double(DrawnObject::GetAllDrawnObjects().size());
}

std::vector<Ref<SceneObject>> BringClockRewards() {
	BringMerchant(Game_());
	Game::TutorialOn = false;
	Game::Instance->DailyQuestManager_->OnQuestPopupOpen();
	HwDailyChestsManager::ResetDailyChestTimer();
	Ref<DrawnObject> plinth = Journey::Put("Daily_Chest_Plinth");
	// Counts the level that unlocks rewards as won before the chest button and the inventory are
	// used.
	LevelDataManager::LevelData[LevelDataManager::LevelIDThatRewardsUnlockOn]->TimesWon = 1;
	Component_Lumo_VictoryChestsEntryButton::ShowChestHUD(false);
	VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T2");
	VictoryChestManager::StartUnlocking(0);
	DrawnObject::DrawnObjects alarms;
	for (int i = 0; i < 3; i++)
		alarms.push_back(Journey::Put("Alarm_Bonus_0"));
	// Lets the game run before the references are collected, since the ship's popup, the progress
	// bars and the chest's transform must exist by then.
	Journey::Run(8, 0.1f);
	Ref<DrawnObject> ship = DailyQuestManager::GetShip();
	// The order is fixed: ship, its popup, plinth, its bar, chest, then object and bar for each
	// alarm, 5 + 3 * 2 = 11 in all.
	std::vector<Ref<SceneObject>> rewards{ship->Root(), ship->Get<Component_DailyQuest_Ship>()->progressPopup->Object(),
										  plinth->Root(), plinth->GetProgressBar()->ProgressBar,
										  Component_Lumo_VictoryChestsEntryButton::GetChestTransform()};
	for (Ref<DrawnObject> alarm : alarms)
		rewards.insert(rewards.end(), {alarm->Root(), alarm->GetProgressBar()->ProgressBar});
	return rewards;
}

double WorkOfAFrame() {
	auto now = [] {
		timespec time;
		// This clock stands still while the thread sleeps or waits, and work done on other threads
		// is not in it.
		clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
		return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
	};
	double start = now();
	engine::Engine::Step(1 / 60.0f);
	return now() - start;
}
