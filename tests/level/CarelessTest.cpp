// Fingers all over the screen, now and then the back key or a call: whatever they meet, no part of the game may fail.

#include "app/Game.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "engine/core/Engine.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "support/Dragons.h"
#include "support/Journey.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <random>
#include <set>

namespace {

using engine::TouchPhase;

// Makes touches from a seeded generator, so that a run with the same seed and the same game
// repeats itself.
class Fingers {
public:
	explicit Fingers(uint32_t seed) : m_random(seed) {}

	// Gives 0 up to end - 1, so end must be above 0.
	int Number(int end) { return int(m_random() % uint32_t(end)); }

	// A tap, or a way across the screen.
	void Touch() {
		engine::Vec2 place = Somewhere();
		engine::Input::FeedTouch(1, TouchPhase::Began, place);
		Journey::Run(Journey::FRAME);
		// One touch in three moves, in eight equal parts. The place is advanced with each, so the
		// finger is lifted where the way ends.
		if (Number(3) == 0) {
			engine::Vec2 way = (Somewhere() - place) / 8;
			for (int i = 0; i < 8; i++) {
				engine::Input::FeedTouch(1, TouchPhase::Moved, place += way);
				Journey::Run(Journey::FRAME);
			}
		}
		engine::Input::FeedTouch(1, TouchPhase::Ended, place);
		// Rests for 1 to 12 frames, as the count runs down to 0 inclusive.
		for (int frames = Number(12); frames >= 0; frames--)
			Journey::Run(Journey::FRAME);
	}

private:
	engine::Vec2 Somewhere() {
		return {float(Number(engine::Screen::Width())), float(Number(engine::Screen::Height()))};
	}

	std::mt19937 m_random;
};

TEST(Careless, FingersMeetNoFault) {
	Journey journey;
	const char *count = std::getenv("TOUCHES"), *seed = std::getenv("SEED");
	Fingers fingers(seed ? uint32_t(std::atoi(seed)) : 1);
	std::set<std::string> faults;
	// The back key may end the game, so the loop also stops once the engine is quitting.
	for (int i = 0; i < (count ? std::atoi(count) : 400) && !engine::Engine::IsQuitting(); i++) {
		// Changes the place at touches 25, 75, 125 and so on, eight times in the usual 400.
		if (i % 50 == 25) {
			journey.Arrive();
			static constexpr const char *PLACES[] = {"Level_Start_1", "Level_Grasslands_2", "Level_Home", "map"};
			std::string next = PLACES[fingers.Number(4)];
			next == "map" ? journey.LeaveForMap() : journey.Enter(next);
		}
		fingers.Touch();
		// Of 60 numbers two press the back key and one pauses and resumes the game.
		if (int other = fingers.Number(60); other < 2) {
			engine::Input::FeedKey(engine::Key::Back, true);
			Journey::Run(Journey::FRAME);
			engine::Input::FeedKey(engine::Key::Back, false);
		} else if (other == 2) {
			engine::Engine::Pause(true);
			engine::Engine::Pause(false);
		}
		// Collected in a set, so a fault that is met again and again is told once.
		for (const std::string &report : journey.Reports())
			faults.insert(report);
	}
	EXPECT_THAT(faults, testing::IsEmpty());
}

TEST(Careless, FingersAmongGrubbetsLeaveNothingLocked) {
	Journey journey({.tips = false});
	const char *count = std::getenv("TOUCHES");
	Fingers fingers(2);
	for (const char *level : {"Level_Grasslands_5", "Level_Outskirts_3"})
		for (int i = 0; i < (count ? std::atoi(count) : 150); i++) {
			if (i % 50 == 0) {
				// Going by way of another level makes the one under test load again, even if the
				// fingers never left it.
				journey.Enter("Level_Start_1");
				journey.Enter(level);
				if (Monster::Monsters.empty())
					Hatch();
				EnemyDirector::Instance()->ForceAnEnemy();
			}
			fingers.Touch();
			journey.Run(0.6f, 0.1f);
			// A reservation is sound only while some living enemy has that very thing as its
			// target. Otherwise nobody would release it.
			for (engine::Ref<DrawnObject> thing : DrawnObject::EnemyBreakables)
				if (thing->MatchState() == MatchStateID::ReservedByEnemy)
					ASSERT_TRUE(std::ranges::any_of(Enemy::Enemies,
													[&](auto enemy) { return enemy->ActionTarget() == thing; }));
		}
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

} // namespace
