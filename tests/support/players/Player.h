#pragma once

#include "engine/core/Vector.h"
#include "engine/input/Input.h"
#include "support/DrawnBoard.h"
#include "support/Hand.h"
#include "support/players/Accounts.h"

#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

struct SaveData_Level;

// Somebody who does everything that a board allows, in no order: drags, taps, presses, new things, land that dies and
// heals, slow frames. The same seed gives the same board and the same day.
class Player {
public:
	// Unwatched it plays as fast as it can, and finds no fault. Where a save is loading, it goes on with that.
	explicit Player(uint64_t seed, bool isWatched = true);
	~Player();

	// One thing that players do, or that happens to them. False once something is wrong.
	bool Move();
	// Lets go and waits, for nothing may keep anything awake.
	bool Rest();
	std::shared_ptr<SaveData_Level> Save() const;
	std::map<std::string, int> Things() const { return m_accounts.Things(); }
	std::string Text() const { return m_board.Text(); }
	// What is wrong, with the board before and after; empty when all is well.
	std::string Fault() const;
	int FrameCount() const { return m_frames; }

private:
	int Number(int min, int max) { return min + int(m_chance() % uint64_t(max - min + 1)); }
	bool Chance(float share) { return float(m_chance() % 1000) < share * 1000; }
	std::string Land();
	void ChooseSettings();
	void Furnish();
	std::string RandomKind() { return m_kinds.at(size_t(Number(0, int(m_kinds.size()) - 1))); }
	void PutSomewhere();
	void Frame();
	void Frames(int count);

	engine::Vec2 Somewhere();
	engine::Vec2 OverSomething();
	engine::Vec2 BesideItsLike();
	void Feed(engine::TouchPhase phase, engine::Vec2 place, int finger = 1);
	void Touch(engine::Vec2 place, int frames);

	void Drag();
	void SecondFinger(engine::Vec2 first);
	void Popup();
	void Tap();
	void DoubleTap();
	void TapToMove();
	void Hold();
	void Wait();
	void Create();
	engine::Ref<DrawnObject> AnyThing();
	void ThingEnds();
	void ThingChanges();
	void LandDies();
	void LandHeals();
	void FogLifts();

	std::mt19937_64 m_chance;
	DrawnBoard m_board;
	Hand m_hand;
	Accounts m_accounts;
	bool m_isWatched;
	bool m_slow = false;
	// With few kinds, much merges.
	std::vector<std::string> m_kinds;
	int m_frames = 0;
	std::string m_move;
	std::string m_before;
	std::string m_fault;
};
