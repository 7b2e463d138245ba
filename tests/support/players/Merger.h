#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <unordered_set>

class DrawnObject;
class MetaCell;

// A player who knows one thing: like goes to like. With a finger on the screen they merge whatever they can, carry
// things together that have no neighbours yet, tap what gives something, and lay keys into their keyholes.
class Merger {
public:
	// One thing that they do; false when they see nothing to do.
	bool Play();

	// While somebody reads, the game stands still.
	// A tome that locks the board is opened and read too.
	static void ReadTips();
	static void ReadPages();
	// Taps through the end of a won level, takes home what is free, and waits for the map. False when it never comes.
	static bool LeaveWinScreen();
	// Both wait until the board has answered.
	static void Tap(engine::Vec2 screen);
	static void Drag(engine::Vec2 from, engine::Vec2 to);
	static engine::Vec2 Over(engine::Vec2 world);

	int merges = 0;

private:
	struct Plan {
		engine::Ref<DrawnObject> thing;
		engine::Vec2 place;
		int alike = 0;
		int worth = 0;
	};
	Plan FindPlan();
	bool TapFog();
	bool TapSomething();
	bool CarryKey();

	// What didn't move or give anything is left alone.
	std::unordered_set<engine::Ref<DrawnObject>> m_inVain;
};
