#pragma once

#include "board/grid/MetaCell.h"
#include "engine/random/RandomStream.h"
#include "level/goals/GameActionTypeID.h"
#include "support/players/Moves.h"

#include <functional>
#include <string>

class Goal;

// A player who knows all that the road teaches, and plays a level to its end with a finger on the screen. They take two
// and a half seconds for a move, as somebody does who knows what they want.
class Wayfarer {
public:
	enum class Manner {
		// Reads the goals, looks for the best merge, and keeps the winning one back until all stars are earned.
		Careful,
		// Does whatever comes to mind, and likes best the merges that wake nothing.
		Careless,
	};

	explicit Wayfarer(Manner manner, uint64_t seed = 1);

	// Until the level has ended, or so many seconds of it have passed.
	void Play(float seconds);

	// Answers whatever the screen asks before each move. Without it they read the tips and close all else unread.
	std::function<void()> answerScreen;
	// A kind that they neither merge nor spend, for somebody has asked for it.
	std::string spared;

	// The moves so far, one a line.
	std::string diary;
	int moves = 0;

private:
	using Thing = engine::Ref<DrawnObject>;
	using Kind = engine::Def<MatchObjectDefinition>;
	using Sort = bool (Wayfarer::*)();
	struct Move {
		Thing thing;
		MetaCell place;
		float worth = 0;
	};

	// Each of these is one sort of move. False when there is none to make.
	bool RingBell();
	bool CatchFromWind();
	bool ChaseGrubbet();
	bool LiftFog();
	bool TurnKey();
	bool TapForGoal();
	bool TapSomething();
	bool CollectLamp();
	bool SpendOrb();
	bool OpenNextGoal();
	bool SendDragon();
	bool ClearBramble();
	bool MakeRoom();
	bool LayOutFive();
	// These are for the camp.
	bool Unpack();
	bool HatchEggs();
	bool FillPurse();
	bool Harvest();
	bool GiveRoom();
	bool SellSomething();
	bool MergeWell() { return Make(BestMove(true, true)); }
	bool Merge() { return Make(BestMove(true, false)); }
	bool BringTogether() { return Make(BestMove(false, false)); }

	// A good merge wakes land, sets off another, or is one of five.
	Move BestMove(bool merges, bool onlyGood, const std::function<bool(Kind)> &counts = nullptr);
	std::vector<Sort> Sorts();
	std::vector<Sort> SortsOfCamp();
	float WorthOfMerge(Thing thing, const MetaCell &place, const Moves::Group &partners, bool onlyGood);
	static engine::Ref<Cell> PlaceForOrb();
	// Whether an open goal counts this, done to that kind or, given none, at all.
	bool IsWanted(GameActionTypeID type, Kind kind) const;
	// Whether a harvest would use it up while an open goal of the camp asks for what it grows into.
	static bool IsSavedUpInCamp(Kind kind);
	bool WantsFive(Kind kind) const;
	bool WouldWinTooSoon(Kind made) const;
	bool Make(const Move &move);
	static void Uncover(Thing thing);
	bool Tap(Thing thing, int times = 1);
	std::vector<Thing> Things() const;
	void Note(const std::string &what, Thing thing);

	bool m_isCareful;
	engine::RandomStream m_whim;
	// What didn't answer is left alone for some moves.
	Moves::Group m_inVain;
	Moves::Group m_carriedOrbs;
	// The last goal of a chain stays where it is.
	std::vector<engine::Def<Goal>> m_openedGoals;
};
