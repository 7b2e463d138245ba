// The keeper on the map, in its levels and on an event's island.

#include "whole_game/Keeper.h"

#include "app/Game.h"
#include "economy/Currencies.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventManager.h"
#include "support/Journey.h"
#include "support/players/Merger.h"
#include "support/players/View.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "whole_game/Holdings.h"
#include "whole_game/Notebook.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"
#include "world/towers/Component_GrubbetTower.h"

#include <algorithm>

using engine::Def;
using engine::Ref;

namespace WholeGame {

namespace {

constexpr float SECONDS_FOR_A_LEVEL = 900;
// So long after a win the map may still bring a tower or a tip.
constexpr float SECONDS_AFTER_A_WIN = 8;

WorldMapManager &Map() {
	return *WorldMapManager::Instance();
}

// A level is known by what it isn't: neither the map, nor a home area, nor an event's area.
bool IsInALevel() {
	return !Game::InWorld() && !Game::InAHomeArea() && !Game::InAnEventArea();
}

// This one level decides for both FindTheCamp and GoToCamp: until it has been completed, GoToCamp
// answers false and the errands there do nothing.
bool IsCampHealed() {
	return LevelDataManager::Get("Level_Grasslands_2")->EverCompleted();
}

} // namespace

// A newcomer plays on until the camp is theirs.
void Keeper::FindTheCamp() {
	for (int levels = 0; levels < 10 && !IsCampHealed(); levels++)
		WinALevel();
}

void Keeper::WinALevel() {
	// The game may already stand in a level, and that one is finished before another is chosen.
	if (!IsInALevel()) {
		GoToMap();
		Def<LevelData> level = ChooseLevel();
		if (!level || !Enter(level))
			return;
	}
	FinishLevel();
}

void Keeper::FinishLevel() {
	Ref<Level> level = Journey::Current();
	// Copied because the level may be gone after the play, while its name is still needed for the
	// notes.
	std::string id = level->ID;
	Settle(1.5f);
	// One secret place is won by reading its tome.
	if (level && level->Data->IsSecret && TapKind("Tome_Tip"))
		Settle(1.5f);
	PlayBoard(SECONDS_FOR_A_LEVEL);
	// If the level has gone meanwhile, neither branch runs, and it counts as neither won nor given
	// up.
	if (level && level->State() == LevelStateID::Complete) {
		// This may throw HasLeft, and then the win isn't noted below.
		LeaveTakeHomeMenu(id);
		if (!Merger::LeaveWinScreen())
			throw std::runtime_error("No way from the win of " + id + " to the map:\n" + TextOnScreen());
		Notebook::Meet(id);
		Notebook::Count("wins");
	} else if (level) {
		// Counted before the number is tested, so the first and third time lead back to the map
		// and the second and fourth begin the board anew.
		Notebook::Count("given up/" + id);
		Tap("Exit");
		// A board that has beaten them twice is begun anew.
		if (Notebook::Number("given up/" + id) % 2 == 0 && Press("LevelOptions/Reset", 1))
			Press("Buttons/Green", 1);
		else if (!Press("LevelOptions/World", 1))
			Press("Modals/Confirm", 1);
		Journey::Run(1);
	}
	Settle(SECONDS_AFTER_A_WIN);
}

// Closes the window where the game asks what to take home.
void Keeper::LeaveTakeHomeMenu(const std::string &levelID) {
	if (!WantsToLeave())
		return;
	// The condition acts as well as looks: each time it is asked it reads pages on and taps the
	// screen until the menu is open.
	bool isOpen = Journey::Wait(
		[] {
			Merger::ReadPages();
			if (!Component_Lumo_BringHomeMenu::IsOpen())
				TapAt({20, 300});
			return Component_Lumo_BringHomeMenu::IsOpen();
		},
		40);
	if (!isOpen)
		return;
	// Both notes must be written before the throw. CheckLeftLevel compares them with the place and
	// the number of kills that it finds at the next start.
	Notebook::Write("left level", levelID);
	Notebook::Write("kills before leaving", Notebook::Number("kills"));
	throw HasLeft();
}

void Keeper::CheckLeftLevel() {
	std::string level = Notebook::Text("left level");
	// A start that was killed may have stored the map as the player's place. The level still waits as it was left.
	bool wasKilled = Notebook::Number("kills before leaving") != Notebook::Number("kills");
	bool isThere = Journey::Place() == level || (wasKilled && Level::LevelSaveFileExists(level));
	if (!level.empty() && !isThere)
		Notebook::Fault("The rewards of " + level + " were put off, and the game starts in " + Journey::Place());
	// Cleared after one check, so that later starts aren't measured against a level left long ago.
	Notebook::Write("left level", "");
}

// What is new comes first, then what lacks a star, and then any level for its chest.
Def<LevelData> Keeper::ChooseLevel() {
	Def<LevelData> best;
	float bestWish = 0;
	for (Ref<WorldMapLocation> place : Map().worldMapLocations) {
		if (!place || !place->Object()->IsActive() || place->IsCamp() || place->Locked())
			continue;
		Def<LevelData> level = place->ActiveLevelData();
		bool lacksStar = level->IsChallenge || level->MaxStarsAchieved < int(level->ActiveStarGoals.size());
		// The whim chooses only among equals, for the ranges don't meet: 5 to 6 for a new level, 3
		// to 4 for one that lacks a star, 1 to 2 for the rest. A challenge always counts as
		// lacking one.
		float wish = (!level->EverCompleted() ? 5.0f : lacksStar ? 3.0f : 1.0f) + m_whim.Range(0.0f, 1.0f);
		// A level that costs more energy than there is can't become the best, so the answer is
		// empty when none is affordable.
		if (wish > bestWish && WorldMapManager::GetEnergyCost(level->LevelID) <= Currencies::Energy())
			std::tie(best, bestWish) = std::pair(level, wish);
	}
	return best;
}

bool Keeper::Enter(Def<LevelData> level) {
	Ref<WorldMapLocation> place = Map().GetLocationForLevelID(level->LevelID);
	for (int tries = 0; tries < 3 && Game::InWorld(); tries++) {
		// A panel that already shows this level is kept. Any other is closed first, and the view
		// is moved so that the island can be touched.
		if (!WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->IsShowingFor(level->LevelID)) {
			Press("LevelInfo/Close");
			View::MoveTo(place->m_originalPosition.XY());
			Press(place->Object()->Parent()->Name() + "/Touch/Island", 1);
			Journey::Run(0.8f, 0.1f);
		}
		Settle();
		if (Game::InWorld() &&
			WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->IsShowingFor(level->LevelID) &&
			Press("LevelInfo/Play", 1))
			Arrive();
	}
	// The place where the game now stands decides, not whether the presses worked.
	if (Journey::Place() != level->LevelID)
		Notebook::Fault("No way into " + level->LevelID + ":\n" + TextOnScreen());
	return Journey::Place() == level->LevelID;
}

bool Keeper::TopplesTower() {
	for (const auto &[type, towers] : Map().grubbetTowers)
		for (const WorldMapManager::Tower &tower : towers)
			if (tower && tower->arrow) {
				View::MoveTo(tower->Object()->Position().XY());
				// The reference turns false when the tower falls, so no further tap goes to the
				// map beneath it. One tower is toppled per call.
				for (int i = 0; i < Component_GrubbetTower::k_tapsToDestroy && tower; i++)
					TapAt(OnScreen(tower->Object()) + engine::Vec2(0, 50));
				return true;
			}
	return false;
}

void Keeper::GoToMap() {
	// A level isn't simply walked out of: it is played to a win or given up first, with the notes
	// that belong to it.
	if (IsInALevel())
		FinishLevel();
	for (int tries = 0; tries < 3 && !Game::InWorld(); tries++) {
		Settle();
		if (Press("ExitToWorld") || (Press("Exit") && Press("LevelOptions/World", 1)))
			Journey::Run(0.2f, 0.1f);
		Settle(1);
	}
	// Callers may count on being on the map afterwards, as every failure ends in this throw.
	if (!Game::InWorld())
		throw std::runtime_error("No way from " + Journey::Place() + " to the map:\n" + TextOnScreen());
}

bool Keeper::GoToCamp() {
	if (!IsCampHealed())
		return false;
	if (!Game::InHomeCampArea()) {
		GoToMap();
		if (!Enter(LevelDataManager::Get(WorldMapManager::k_campLevelID)))
			return false;
		Notebook::Meet("the camp");
		Holdings::CheckDragons();
		Settle(4);
	}
	Settle();
	// Asked again, since the settling just before may have led out of the camp.
	return Game::InHomeCampArea();
}

// Once a day.
void Keeper::PlayTheEvent() {
	if (Notebook::Number("day on island") == Notebook::Number("day") ||
		!HwEventManager::DoesCurrentAndActiveEventExist() || !HwEventManager::AreEventsUnlockedForPlayer())
		return;
	if (!Game::InAnEventArea()) {
		GoToMap();
		if (Press("Place_Event/Button", 1) && Press("ModalDialog_LiveEvent/Confirm", 1))
			Journey::Run(0.5f, 0.1f);
		Settle(1.5f);
	}
	if (!Game::InAnEventArea())
		return;
	Notebook::Meet("the island");
	PlayBoard(m_habits.secondsOnIsland);
	Settle();
	if (m_habits.pays && Press("EventOffer/Button"))
		Settle(1);
	// Written only after the play, so a day on which the island couldn't be reached allows another
	// try.
	Notebook::Write("day on island", Notebook::Number("day"));
	Notebook::Write("most event points", std::max<int64_t>(Notebook::Number("most event points"),
														   HwEventManager::GetCurrentEventCurrency()));
}

} // namespace WholeGame
