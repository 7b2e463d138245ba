/*
 * Takes the level screen's calls and button events without showing anything. All definitions are
 * weak, so a strong one can replace a single method while the others stay empty. No state is kept
 * between calls, so a show and its matching hide may come in any order or number.
 */
#include "ui/hud/InLevel_UIEventHandler.h"
#include "awaited/Awaited.h"

AWAITED void InLevel_UIEventHandler::CurrentLevelReady() {}
AWAITED void InLevel_UIEventHandler::ShowLoadTransition(const std::string &loadingText) {}
AWAITED void InLevel_UIEventHandler::HideLoadTransition() {}
// False for every shop, so code that holds back while a shop is open is not held back.
AWAITED bool InLevel_UIEventHandler::IsAnyShopShowing() const {
	return {};
}
AWAITED void InLevel_UIEventHandler::ShowBanner(const std::string &text) {}
AWAITED void InLevel_UIEventHandler::ForceUpdateHomeStarTally(bool playFeedback) {}
AWAITED void InLevel_UIEventHandler::SetIvroHudActive(bool isActive) {}
// Neither the index nor the goal is read, so an index out of range or a null goal has no effect
// here.
AWAITED void InLevel_UIEventHandler::GoalProgressedButNotComplete(int uiIndex, bool playProgressFeedback,
																  engine::Def<Goal> goal) {}
// The delay starts no timer: the call returns at once and nothing follows later.
AWAITED void InLevel_UIEventHandler::CompleteGoal(int uiIndex, engine::Def<Goal> goal, float delay) {}
AWAITED void InLevel_UIEventHandler::ShowToWinInfoPanel() {}
AWAITED void InLevel_UIEventHandler::HideToWinInfoPanel() {}
// A null fog area is accepted, since the body never looks at it.
AWAITED void InLevel_UIEventHandler::TryShowFogGoalInfoPanel(engine::Ref<Component_FogArea> fogArea) {}
AWAITED void InLevel_UIEventHandler::TryShowPremiumLandFogGoalInfoPanel(bool isGoalComplete,
																		const std::string &premiumLandId) {}
AWAITED void InLevel_UIEventHandler::ToggleGoalInfoPanel(int index) {}
AWAITED void InLevel_UIEventHandler::ShowGoalInfoPanel(int index) {}
AWAITED void InLevel_UIEventHandler::HideGoalInfoPanel() {}
AWAITED void InLevel_UIEventHandler::GoalInfoPanelClicked() {}
AWAITED void InLevel_UIEventHandler::FogGoalInfoPanelClicked() {}
AWAITED void InLevel_UIEventHandler::SkipQuest() {}
AWAITED void InLevel_UIEventHandler::OnNextQuestClick() {}
AWAITED void InLevel_UIEventHandler::OnIvroButtonTapped() {}
AWAITED void InLevel_UIEventHandler::ToWinGoal_InfoPanelToggle() {}
// The tap is swallowed: the player stays in the level.
AWAITED void InLevel_UIEventHandler::Event_WorldMapButtonClicked() {}
AWAITED void InLevel_UIEventHandler::LevelOptionsButtonClicked(bool challengePurchaseRejected) {}
AWAITED void InLevel_UIEventHandler::StarTallyTapped() {}
AWAITED void InLevel_UIEventHandler::ObjectInfoActionButtonClicked() {}
AWAITED void InLevel_UIEventHandler::HideNonLevelWinUI() {}
AWAITED void InLevel_UIEventHandler::SetUpBringHomeMenuState() {}
AWAITED void InLevel_UIEventHandler::OnTomeTipFinish() {}
// No animation runs, so nothing may wait for its end to go on after a win.
AWAITED void InLevel_UIEventHandler::ShowVictoryAnimation(const std::string &victoryText) {}
