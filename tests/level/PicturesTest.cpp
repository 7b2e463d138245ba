// Shows the road in pictures, to whoever wants to look at it.

#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "support/players/Wayfarer.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/input/Input.h"
#include "engine/random/Random.h"
#include "foundation/text/LanguageManager.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "world/camera/CameraManager.h"
#include "world/towers/Component_GrubbetTower.h"

#include <gtest/gtest.h>

#include <fstream>
#include <functional>
#include <iostream>
#include <sstream>

using engine::Ref;

namespace {

// A new player's way to their camp, with all that the screen says and asks for on it.
constexpr const char *FIRST_MINUTES = R"(
	stranger
	wait 0.5
	picture a0-sign-in
	press Login
	wait 0.8
	picture a1-loading
	arrive
	follow a2
	merge 1
	picture a3-merged
	wait 3
	picture a4-afterwards
	play 120
	wait 4
	picture a5-winning
	leave
	follow a6
	press LevelInfo/Play
	arrive
	follow b0
	tome
	follow b1
	play 15
	picture b2-under-way
	play 300
	leave
	follow b3
	place Level_Start_3
	follow c0
	play 15
	picture c1-under-way
	play 300
	leave
	follow c2
	place Level_Start_4
	follow d0
	play 15
	picture d1-under-way
	play 300
	leave
	follow d2
	place Level_Grasslands_1
	follow e0
	play 400
	leave
	follow e1
	place Level_Grasslands_2
	follow f0
	play 400
	leave
	follow f1
	place Level_Home
	follow g0
	tome
	follow g1
)";

// What else a level and the camp can look like.
constexpr const char *SIGHTS = R"(
	start
	read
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
	back
	wait 0.5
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
	look 17 15
	wait 0.5
	picture 27-camp-from-afar
	merge 100
	zoom 12
	look 17 15
	wait 0.5
	picture 28-camp-after-a-hundred-moves
	look -15 0
	wait 0.5
	picture 29-edge-of-the-camp
)";

// The steps of a walk, one a line: a word and what it needs. Places are pixels of the picture, from its upper left.
class Walk {
public:
	// The first word picks the step and the rest of the line is its input; a number left out stays
	// 0. The reports are read from m_journey after each step, so a road has to begin with "start"
	// or "stranger", even if "wait" comes next.
	void Do(const std::string &step) {
		std::istringstream line(step);
		std::string word, name;
		line >> word;
		float x = 0, y = 0, toX = 0, toY = 0;
		if (word == "start" || word == "stranger") {
			m_journey = std::make_unique<Journey>(Departure{.isStranger = word == "stranger"});
		} else if (word == "wait") {
			line >> x;
			// The condition never holds, so the whole time passes.
			Journey::Wait([] { return false; }, x);
		} else if (word == "arrive") {
			m_journey->Arrive();
		} else if (word == "picture") {
			line >> name;
			TakePicture(name);
		} else if (word == "tap") {
			line >> x >> y;
			// Roads count y from the top and touches count it from the bottom, so "tap 55 665"
			// lands at (55, 55).
			Merger::Tap({x, 720 - y});
		} else if (word == "press") {
			line >> name;
			Tap(name);
		} else if (word == "read") {
			Merger::ReadTips();
		} else if (word == "drag") {
			line >> x >> y >> toX >> toY;
			Merger::Drag({x, 720 - y}, {toX, 720 - toY});
		} else if (word == "hold") {
			line >> x >> y;
			// The finger stays down after this step. "move" and "lift" carry on the same touch 1,
			// so pictures can be taken in the middle of a drag.
			engine::Input::FeedTouch(1, engine::TouchPhase::Began, {x, 720 - y});
			m_journey->Run(0.1f);
		} else if (word == "move") {
			line >> x >> y;
			engine::Input::FeedTouch(1, engine::TouchPhase::Moved, {x, 720 - y});
			m_journey->Run(0.2f);
		} else if (word == "lift") {
			line >> x >> y;
			// No time runs after the finger is lifted; the next step that runs the game lets it
			// take effect.
			engine::Input::FeedTouch(1, engine::TouchPhase::Ended, {x, 720 - y});
		} else if (word == "merge") {
			line >> x;
			auto isPlaying = [] { return Journey::Current() && Journey::Current()->State() == LevelStateID::Playing; };
			// The number is an upper limit: the moves also end when the level is no longer being
			// played or the Merger finds nothing to do. m_merger outlives the step, so a second
			// "merge 6" doesn't try again what was in vain in the first.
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
			// Writes the win straight into the level's row, without playing it.
			engine::Def<LevelData> level = LevelDataManager::LevelData[name];
			level->TimesWon = 1;
			level->MaxStarsAchieved = int(x);
		} else if (word == "die") {
			// The loop runs over a copy, because cells leave LivingCells as they die.
			for (Ref<Cell> cell : std::vector(Board::Instance()->LivingCells))
				cell->MakeDead(1);
		} else if (word == "heal") {
			for (Ref<Cell> cell : std::vector(Board::Instance()->DeadCells))
				cell->TryInstantHeal();
		} else if (word == "language") {
			line >> name;
			LanguageManager::SetCurrentLangaugeCode(name);
		} else if (word == "put") {
			line >> name;
			Journey::Put(name);
		} else {
			DoAsANewPlayer(word, line);
		}
		std::cout << step << " -> " << Journey::Place() << std::endl;
		for (const std::string &report : m_journey->Reports())
			std::cout << "    reported: " << report << std::endl;
	}

private:
	void DoAsANewPlayer(const std::string &word, std::istream &line) {
		std::string name;
		line >> name;
		if (word == "follow") {
			Follow(name);
		} else if (word == "tome") {
			// Needs a Tome_Tip on the board; the first one is tapped.
			TapThing(ThingsOf("Tome_Tip").at(0));
		} else if (word == "play") {
			// stof throws on text that isn't a number, so "play" can't go without one.
			Wayfarer(Wayfarer::Manner::Careful).Play(std::stof(name));
		} else if (word == "leave") {
			Merger::LeaveWinScreen();
			m_journey->Arrive();
		} else if (word == "place") {
			// When the level's panel is already open, tapping the island is left out and only its
			// Play button is pressed.
			if (!IsShown("LevelInfo/Play"))
				Tap(name + "/Touch/Island");
			Tap("LevelInfo/Play");
			m_journey->Arrive();
		} else {
			ADD_FAILURE() << "no step is called " << word;
		}
	}

	// Takes a picture of each thing that the screen asks for and answers it, and a last one when it has become quiet.
	static void Follow(const std::string &name) {
		// Numbers the pictures of one call: "follow a2" saves a2-1, a2-2 and so on, the last being
		// the quiet screen.
		int count = 0;
		auto picture = [&] { TakePicture(name + "-" + std::to_string(++count)); };
		// Ends after rounds in which nothing is asked, or after twelve answers, so a screen that
		// keeps asking can't hold the walk forever. With no question at all four rounds pass, 6
		// seconds.
		for (int quiet = 0; quiet < 4 && count < 12; quiet++) {
			Journey::Run(1.5f, 0.1f);
			// The answer comes back as a function to be called later, so the picture still shows
			// the question. The extra 0.8 seconds give the screen time to settle before it is
			// taken.
			if (std::function<void()> answer = AnswerToTheScreen()) {
				Journey::Run(0.8f, 0.1f);
				picture();
				answer();
				// The loop raises this to 1 at once, so three quiet rounds, not four, must follow
				// an answer.
				quiet = 0;
			}
		}
		picture();
	}

	static std::function<void()> AnswerToTheScreen() {
		// The first match wins, so these buttons are answered before a victory or a tower is
		// looked at. The lambda keeps only the pointer, which stays valid because string literals
		// live as long as the program.
		for (const char *button : {"Takeover/OK", "Controls/Next", "Controls/Done", "ModalSetDragonName/Confirm"})
			if (IsShown(button))
				return [button] { Tap(button); };
		if (IsShown("Victory"))
			return [] {
				Journey::Run(2, 0.1f);
				TapAt({20, 300});
			};
		// A tower's arrow comes while the pulse is still on its way.
		if (IsShown("TowerPulse"))
			return [] { Journey::Run(3, 0.1f); };
		// Only a tower that shows its arrow asks for taps; the lambda holds its own Ref to it.
		for (Ref<Component_GrubbetTower> tower : engine::Scenes::FindAll<Component_GrubbetTower>())
			if (tower->arrow)
				return [tower] {
					// The point is worked out anew for each tap, 50 pixels above the tower, so it
					// stays right if the camera moves in between.
					for (int tap = 0; tap < Component_GrubbetTower::k_tapsToDestroy; tap++)
						TapAt(OnScreen(tower->Object()) + engine::Vec2(0, 50));
				};
		// Becomes an empty function, which Follow tests as false and counts as a quiet round.
		return nullptr;
	}

	// Declared before m_merger and so destroyed after it: the things that the Merger remembers are
	// let go while the journey still stands.
	std::unique_ptr<Journey> m_journey;
	Merger m_merger;
};

void WalkAlong(const std::string &road) {
	std::istringstream steps(road);
	// One Walk serves the whole road, as its steps build on the journey that the first one
	// started. Blank lines are skipped, among them the one that opens each raw string.
	Walk walk;
	for (std::string step; std::getline(steps, step);)
		if (step.find_first_not_of(" \t") != step.npos)
			walk.Do(step);
}

} // namespace

// PICTURES=folder saves them.
TEST(RoadPictures, OfTheFirstMinutes) {
	if (!ArePicturesWanted())
		GTEST_SKIP() << "shows pictures to people";
	WalkAlong(FIRST_MINUTES);
}

// ROAD=file walks another road.
TEST(RoadPictures, OfOtherSights) {
	if (!ArePicturesWanted())
		GTEST_SKIP() << "shows pictures to people";
	// getenv gives null when ROAD isn't set, and then SIGHTS is walked.
	const char *file = std::getenv("ROAD");
	WalkAlong(file ? engine::Files::Read(file).value_or("") : SIGHTS);
}
