// A level's goals and the stars that they give.

#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"

#include <algorithm>

using engine::Def;

// The first goal with a local ID keeps its place in the map. A later one with the same ID is
// reported and left out.
void LevelData::TryVerifyUniqueLocalID_AndAddToGoalIDMap(Def<Goal> goal) {
	if (AllGoalsIDMap.ContainsKey(goal->LocalID))
		Globals::ReportError("HUMAN ERROR: 2+ goals in level " + LevelID + " have the same local ID of " +
							 goal->LocalID);
	else
		AllGoalsIDMap.Add(goal->LocalID, goal);
}

// A goal gets into a chain only if it names one and the level is a camp or an event. Otherwise it
// is reported and stays unnumbered.
void LevelData::AddChainGoal(Def<Goal> goal) {
	if (goal->ChainID == GoalChainID::NONE) {
		Globals::ReportError("Trying to add a Chain Goal, but the goal does not have a chain set: " + goal->Text());
		return;
	}
	if (!IsAHomeArea && !IsEventLevel()) {
		Globals::ReportError("Trying to add a Chain Goal to a non-home level: " + goal->Text());
		return;
	}
	Goals &chain = ChainGoals.GetOrAdd(goal->ChainID);
	chain.push_back(goal);
	// The size is read after the goal went in, so quests count from 1 in the order they were
	// added.
	goal->ChainQuestNumber = int(chain.size());
}

// Gives back a copy, which is empty for a chain that has no goals, so callers needn't test for a
// missing chain.
LevelData::Goals LevelData::GoalChain(GoalChainID chain) const {
	const Goals *goals = ChainGoals.TryGetValue(chain);
	return goals ? *goals : Goals();
}

int LevelData::CountCompleteGoalsInList(const Goals &goals) {
	return int(std::ranges::count_if(goals, [](Def<Goal> goal) { return goal->Complete(); }));
}

bool LevelData::HasUncompletedGoals(GoalChainID chain) const {
	Goals goals = GoalChain(chain);
	// An empty chain has none left to do: 0 < 0 is false.
	return CountCompleteGoalsInList(goals) < int(goals.size());
}

// The order in the chain decides: the first goal that isn't complete takes the slot. A finished or
// empty chain adds nothing, so fewer than three goals may be active.
void LevelData::PutNextChainGoalIntoStarSlot(const Goals &chain) {
	auto next = std::ranges::find_if(chain, [](Def<Goal> goal) { return !goal->Complete(); });
	if (next != chain.end())
		ActiveStarGoals.push_back(*next);
}

void LevelData::TryUpdateActiveGoalSetIfChainsExist() {
	if (!IsAHomeArea && !IsEventLevel())
		return;
	// Without the clearing, each call would add the chains' goals to those of the call before.
	ActiveStarGoals.clear();
	for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
		PutNextChainGoalIntoStarSlot(GoalChain(chain));
}

// An ordinary level's active goals are all it has. In a camp or event they are only the next of
// each chain, so the full chains are joined in the order A, B, C.
LevelData::Goals LevelData::AllStarGoals() const {
	if (!IsAHomeArea && !IsEventLevel())
		return ActiveStarGoals;
	Goals all;
	for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
		std::ranges::copy(GoalChain(chain), std::back_inserter(all));
	return all;
}

// ---- Stars ----

int LevelData::MaxStars() const {
	return IsAHomeArea || IsEventLevel() ? GoalChainTotalCount() : int(ActiveStarGoals.size());
}

int LevelData::GetNumStarGoalsComplete() const {
	return IsAHomeArea || IsEventLevel() ? GoalsCompleteInAllChains() : GoalsCompleteInCurrentStarSet();
}

// Each win is a stage, up to three: 2 wins give 2 stars and 5 wins give 3. Without version 2 of
// challenges there are none.
int LevelData::ChallengeStars() const {
	return BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE() ? std::min(TimesWon, 3) : 0;
}

int LevelData::CombinedStarTotal() const {
	return MaxStarsAchieved + (IsChallenge ? ChallengeStars() : 0);
}

int LevelData::DisplayStars() const {
	bool showsStages = IsChallenge && BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED() &&
					   BrightmarrowAppConfig::CHALLENGE_LEVEL_VERSION_2_ACTIVE();
	// Stages are shown until all three are won. From then on the stars from goals take their
	// place.
	return showsStages && ChallengeStars() < 3 ? ChallengeStars() : MaxStarsAchieved;
}

// The win itself counts as one step beside the stars. With 4 dead levels and 3 possible stars, a
// win with 1 star heals (1 + 1) / (3 + 1) = 0.5 and leaves 2, and a win with all 3 leaves 0.
int LevelData::GetMapLocationDeadLevel() const {
	int deadLevels = int(Component_FilledWithDeath::LowToHighDeadLevels.size());
	int won = EverCompleted() ? 1 : 0;
	// Without stars to earn there is nothing between fully dead and fully healed, so the win alone
	// decides.
	if (MaxStars() < 1)
		return won ? 0 : deadLevels;
	float healed = float(won + MaxStarsAchieved) / float(MaxStars() + 1);
	return int((1 - healed) * float(deadLevels));
}
