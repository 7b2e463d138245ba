// A goal counts, and whoever shows it learns how far it is.
#include "analytics/IGameStatsService.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using engine::ToText;

namespace {

constexpr float FEEDBACK_DELAY = 1.5f;

Def<LevelData> CurrentLevelData() {
	Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	return level ? level->Data : nullptr;
}

} // namespace

// ---- Where it is shown ----

Ref<Component_FogArea> Goal::FogArea() const {
	// A star goal has no area, and a fog goal has none until the board and its fog map exist, so
	// callers must expect null.
	if (!IsFogGoal() || !Board::Exists() || !Board::Instance()->m_fogMap)
		return nullptr;
	Ref<Component_FogArea> *area = Board::Instance()->m_fogMap->FogAreas.TryGetValue(FogGroup);
	return area ? *area : nullptr;
}

int Goal::UIIndex() const {
	GoalManager::Goals active = GoalManager::StarGoals();
	// The cast only makes a reference to compare with; the goal isn't changed.
	auto place = std::ranges::find(active, Def<Goal>(const_cast<Goal *>(this)));
	if (place != active.end())
		return int(place - active.begin());
	Ref<Level> level = Game::Instance ? Game::Instance->CurrentLevel : nullptr;
	Globals::ReportError("Error trying to get Goal's UI Index. Current Level: " + (level ? level->ID : "") +
						 " Goal is in ActiveStarGoalsList: False");
	return 0;
}

// ---- Counting ----

void Goal::UpdateCountText() {
	m_countLabelText = ToText(TimesDoneSoFar) + " / " + ToText(TimesToComplete);
	// A fog goal shows its count at its area on the board, which has to be told of the new text.
	if (Game::InLevelOrHome())
		if (Ref<Component_FogArea> area = FogArea())
			area->UpdateCountText();
}

// The count may pass what is needed, its text does not.
void Goal::SatisfyOnce() {
	TimesDoneSoFar++;
	if (TimesDoneSoFar <= TimesToComplete)
		UpdateCountText();
	TryComplete();
}

void Goal::SetSatisfactionCount(int count) {
	if (count == TimesDoneSoFar)
		return;
	bool isMore = count > TimesDoneSoFar;
	// A rise stops at what is needed, a fall is taken as it is. With 10 needed and 4 done, a count
	// of 25 gives 10, and 7 after that gives 7.
	TimesDoneSoFar = isMore ? std::min(count, TimesToComplete) : count;
	UpdateCountText();
	if (isMore)
		TryComplete();
}

void Goal::TryComplete() {
	if (m_completed)
		return;
	bool isReached = TimesDoneSoFar >= TimesToComplete;
	// Fog goals have no star, so they leave before the HUD is asked for a slot.
	if (IsFogGoal()) {
		if (!isReached)
			return;
		// Set before the area is told, so that a call that leads back here stops at the first
		// test.
		m_completed = true;
		if (Ref<Component_FogArea> area = FogArea())
			area->GoalComplete();
		return;
	}
	int index = UIIndex();
	// Without a slot in the HUD the goal isn't marked complete, though its count stays.
	if (!GoalManager::VerifyGoalIndex(index))
		return;
	if (!isReached) {
		bool playFeedback = GoalType != GameActionTypeID::Score;
		InLevel_UIEventHandler::Instance()->GoalProgressedButNotComplete(index, playFeedback, this);
		return;
	}
	m_completed = true;
	CompleteGoalInUI(FEEDBACK_DELAY);
	TellOthersOfCompletion();
	HwEventManager::OnGoalCompleted();
	if (Game::InAnEventArea())
		HwAnalyticsHelper::SendEventQuestEvent(LocalID);
}

void Goal::ForceComplete() {
	// Sets the flag alone; the count, the HUD and the live event learn nothing of it.
	m_completed = true;
}

void Goal::Skip() {
	// The count is filled up first so that the label reads \"10 / 10\", not the progress made so
	// far. Nothing here tests for a completed goal, so callers do, or the live event would hear of
	// it twice.
	TimesDoneSoFar = TimesToComplete;
	m_completed = true;
	UpdateCountText();
	CompleteGoalInUI(0);
	HwEventManager::OnGoalCompleted();
	// Unlike in TryComplete, the alarm clocks and statistics hear of a skipped goal only in the
	// camp.
	if (Game::InHomeCampArea())
		TellOthersOfCompletion();
}

void Goal::Reset() {
	TimesDoneSoFar = 0;
	m_completed = false;
	EverViewed = false;
	UpdateCountText();
}

void Goal::CompleteGoalInUI(float delay) {
	int index = UIIndex();
	if (GoalManager::VerifyGoalIndex(index))
		InLevel_UIEventHandler::Instance()->CompleteGoal(index, this, delay);
}

void Goal::TellOthersOfCompletion() const {
	HwAlarmClockManager::OnStarCountUpdated();
	if (Game::InHomeCampArea() && HwServices::isReady())
		HwServices::GetGameStatsService()->Update("hometotalstar", CurrentLevelData()->GoalsCompleteInAllChains());
}

void Goal::Debug_TryCompleteGoalInUI() {
	GoalManager::Goals active = GoalManager::StarGoals();
	// A goal that isn't active has no star, and UIIndex would report an error for it. The
	// completed flag isn't set here; Debug_ForceComplete does that.
	if (std::ranges::find(active, Def<Goal>(this)) == active.end())
		return;
	CompleteGoalInUI(FEEDBACK_DELAY);
	TellOthersOfCompletion();
}
