#pragma once

// The dialogs, buttons and managers of the competitions. Each is an empty shell.

#include "foundation/Singleton.h"
#include "liveops/event/ui/retired/Retired.h"

#include <unordered_map>

class MatchObjectDefinition;

class Component_Lumo_ModalCompetitionEnter : public Retired<> {};
class Component_Lumo_ModalCompetitionSetName : public Retired<> {};
class CompetitionEventButton : public Retired<> {};
class Component_Competition_ScoreThreshold : public Retired<> {};
class HwBoosterButton_View : public Retired<> {};
class HwScorePuzzleBannerView : public Retired<> {};
class HwBoostersController : public Retired<Singleton<HwBoostersController>> {};
class PuzzleEventMagicButton : public Retired<Singleton<PuzzleEventMagicButton>> {};

// Its numbers are all that is left of the prizes that stood in a circle.
class Component_Lumo_ModalStickyRewards : public Retired<> {
public:
	int result = -1;
	float radius = 380;
};

// The state of a puzzle that no level starts any more.
class HwScorePuzzleLevelController : public Retired<Singleton<HwScorePuzzleLevelController>> {
public:
	enum class PuzzleState { NotStarted, Playing, GameOver };
	static constexpr int LifeCostPerPlay = 1;

	bool FinishedTheLevel() const { return state == PuzzleState::GameOver; }

	// How many of each kind the puzzle holds.
	std::unordered_map<const MatchObjectDefinition *, int> onMainBoard;
	std::unordered_map<const MatchObjectDefinition *, int> inQueue;
	PuzzleState state = PuzzleState::NotStarted;
};
