// Shows the road in pictures, to whoever wants to look at it.

#include "support/Journey.h"
#include "support/Merger.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "foundation/text/LanguageManager.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "world/camera/CameraManager.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iostream>
#include <sstream>

using engine::Ref;

namespace {

constexpr const char *ROAD = R"(
	stranger
	wait 0.5
	picture 01-sign-in
	tap 640 660
	wait 0.8
	picture 02-loading
	arrive
	wait 1
	picture 03-first-level
	read
	wait 1
	picture 04-board
	tap 43 38
	wait 0.5
	picture 05-goal
	tap 219 38
	wait 0.5
	picture 06-what-wins
	tap 219 38
	tap 55 665
	wait 0.5
	picture 07-ways-out
	tap 897 152
	wait 0.5
	merge 1
	picture 09-merged
	merge 1
	wait 0.3
	picture 10-goals-come-nearer
	merge 20
	wait 4
	picture 11-winning
	wait 10
	picture 12-won
	tap 640 360
	arrive
	wait 3
	picture 13-the-next-island
	enter Level_Start_2
	wait 3
	read
	picture 14-second-level
	zoom 12
	wait 0.5
	picture 15-second-level-from-afar
	enter Level_Grasslands_3
	wait 4
	read
	picture 16-fog
	merge 6
	picture 18-fog-may-go
	merge 6
	picture 19-fog-gone
	die
	wait 8
	picture 21-lost
	wait 9
	arrive
	picture 22-map
	enter Level_Home
	wait 4
	picture 25-camp
	read
	tap 43 38
	wait 0.5
	picture 26-goal-of-the-camp
	tap 43 38
	zoom 12
	wait 0.5
	picture 27-camp-from-afar
	look 20 20
	wait 0.5
	picture 28-middle-of-the-camp
	look -15 0
	wait 0.5
	picture 29-edge-of-the-camp
)";

// The steps of a walk, one a line: a word and what it needs. Places are pixels of the picture, from its upper left.
class Walk {
public:
	void Do(const std::string &step) {
		std::istringstream line(step);
		std::string word, name;
		line >> word;
		float x = 0, y = 0, toX = 0, toY = 0;
		if (word == "start" || word == "stranger") {
			m_journey = std::make_unique<Journey>(Departure{.isStranger = word == "stranger"});
		} else if (word == "wait") {
			line >> x;
			Journey::Wait([] { return false; }, x);
		} else if (word == "arrive") {
			m_journey->Arrive();
		} else if (word == "picture") {
			line >> name;
			TakePicture(name);
		} else if (word == "tap") {
			line >> x >> y;
			Merger::Tap({x, 720 - y});
		} else if (word == "read") {
			Merger::ReadTips();
		} else if (word == "drag") {
			line >> x >> y >> toX >> toY;
			Merger::Drag({x, 720 - y}, {toX, 720 - toY});
		} else if (word == "hold") {
			line >> x >> y;
			engine::Input::FeedTouch(1, engine::TouchPhase::Began, {x, 720 - y});
			m_journey->Run(0.1f);
		} else if (word == "move") {
			line >> x >> y;
			engine::Input::FeedTouch(1, engine::TouchPhase::Moved, {x, 720 - y});
			m_journey->Run(0.2f);
		} else if (word == "lift") {
			line >> x >> y;
			engine::Input::FeedTouch(1, engine::TouchPhase::Ended, {x, 720 - y});
		} else if (word == "merge") {
			line >> x;
			auto isPlaying = [] { return Journey::Current() && Journey::Current()->State() == LevelStateID::Playing; };
			for (; x > 0 && isPlaying() && m_merger.Play(); x--) {
			}
		} else if (word == "enter") {
			line >> name;
			m_journey->Enter(name);
		} else if (word == "map") {
			m_journey->LeaveForMap();
		} else if (word == "zoom") {
			line >> x;
			CameraManager::Instance->SetZoom(x);
		} else if (word == "look") {
			// At a place of the world.
			line >> x >> y;
			CameraManager::Instance->CenterAt(x, y);
		} else if (word == "back") {
			PressBack();
		} else if (word == "won") {
			// With so many stars.
			line >> name >> x;
			engine::Def<LevelData> level = LevelDataManager::LevelData[name];
			level->TimesWon = 1;
			level->MaxStarsAchieved = int(x);
		} else if (word == "die") {
			for (Ref<Cell> cell : std::vector(Board::Instance()->LivingCells))
				cell->MakeDead(1);
		} else if (word == "language") {
			line >> name;
			LanguageManager::SetCurrentLangaugeCode(name);
		} else if (word == "put") {
			line >> name;
			Journey::Put(name);
		}
		std::cout << step << " -> " << Journey::Place() << std::endl;
		for (const std::string &report : m_journey->Reports())
			std::cout << "    reported: " << report << std::endl;
	}

private:
	std::unique_ptr<Journey> m_journey;
	Merger m_merger;
};

} // namespace

// PICTURES=folder saves them; ROAD=file walks another road.
TEST(RoadPictures, AreSaved) {
	if (!ArePicturesWanted())
		GTEST_SKIP() << "shows pictures to people";
	std::string road = ROAD;
	if (const char *file = std::getenv("ROAD"))
		road = engine::Files::Read(file).value_or("");
	std::istringstream steps(road);
	Walk walk;
	for (std::string step; std::getline(steps, step);)
		if (step.find_first_not_of(" \t") != step.npos)
			walk.Do(step);
}
