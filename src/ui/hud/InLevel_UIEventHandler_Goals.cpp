// The panels of goals and of fog, and how the interface answers when a goal comes nearer or is reached.

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/Component_Lumo_PremiumLand.h"
#include "engine/widgets/Label.h"
#include "foundation/SceneHelpers.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "world/map/HwIvroHud.h"

using engine::Def;
using engine::Ref;
using engine::Seconds;
using engine::ToText;

namespace {

// Between a goal's star and its reward, and between the reward and the count of all stars.
constexpr float PAUSE = 1.5f;

// The next goals of the camp's chains may have taken the stars over meanwhile.
bool HoldsSlot(Def<Goal> goal, int uiIndex) {
	GoalManager::Goals active = GoalManager::StarGoals();
	// A negative index must be ruled out before the cast, since size_t would turn it into a huge
	// number. Comparing the goal as well catches a slot that now belongs to another one.
	return uiIndex >= 0 && uiIndex < int(active.size()) && active[size_t(uiIndex)] == goal;
}

// The panels of goals and of fog would cover each other, so each hides the others when it opens. Whoever opens one
// wants to read that, and not the banner behind it.
void MakeRoomForPanel(InLevel_UIEventHandler &hud) {
	if (hud.HeadlineGeneric_Transitioner)
		hud.HeadlineGeneric_Transitioner->HideImmediate();
	hud.HideGoalInfoPanel();
	hud.HideToWinInfoPanel();
	hud.HideFogPanels();
}

} // namespace

// ---- The panel of a goal ----

void InLevel_UIEventHandler::ToggleGoalInfoPanel(int index) {
	// A second tap on the same goal closes its panel, while a tap on another goal falls through
	// and switches to it.
	if (index == m_activeGoalInfoPanel) {
		HideGoalInfoPanel();
		return;
	}
	MakeRoomForPanel(*this);
	// The index is stored after MakeRoomForPanel, because that call hides the goal panel and
	// resets the index.
	m_activeGoalInfoPanel = index;
	GoalManager::SetGoalInfoPanelTextAndState(index);
	SetShown(Universal_Goals_InfoPanel, true);
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
}

void InLevel_UIEventHandler::ShowGoalInfoPanel(int index) {
	// Without this test the toggle would close a panel that is already showing the wanted goal.
	if (index != m_activeGoalInfoPanel)
		ToggleGoalInfoPanel(index);
}

void InLevel_UIEventHandler::HideGoalInfoPanel() {
	SetShown(Universal_Goals_InfoPanel, false);
	// Panel and index are cleared together. A stale index would make the next tap on that goal
	// count as a wish to close it.
	m_activeGoalInfoPanel = k_NO_ACTIVE_GOAL_PANEL;
}

void InLevel_UIEventHandler::GoalInfoPanelClicked() {
	if (m_activeGoalInfoPanel != k_NO_ACTIVE_GOAL_PANEL)
		HideGoalInfoPanel();
}

Def<Goal> InLevel_UIEventHandler::OpenGoal() const {
	GoalManager::Goals active = GoalManager::StarGoals();
	// The list is fetched afresh and may have become shorter since the panel opened, so an index
	// outside it gives null. SkipQuest and OnNextQuestClick both handle that.
	bool isOpen = m_activeGoalInfoPanel >= 0 && m_activeGoalInfoPanel < int(active.size());
	return isOpen ? active[size_t(m_activeGoalInfoPanel)] : nullptr;
}

// Filling hides it; a player who is reading goes on with the new numbers.
void InLevel_UIEventHandler::RefillOpenGoalPanel(int uiIndex) {
	if (uiIndex != m_activeGoalInfoPanel)
		return;
	GoalManager::SetGoalInfoPanelTextAndState(uiIndex);
	SetShown(Universal_Goals_InfoPanel, true);
}

void InLevel_UIEventHandler::SkipQuest() {
	Def<Goal> goal = OpenGoal();
	// A goal that was reached while its panel stood open must not be charged for.
	if (!goal || !goal->CanPayToSkip() || goal->Complete())
		return;
	if (!Currencies::CanAfford(CurrencyID::Premium, goal->SkipCostGems)) {
		Currencies::ShowNotEnoughPremiumCurrency(false);
		return;
	}
	// The charge comes after the check for enough gems and before the skip, so the goal is not
	// skipped on the path where the gems are lacking.
	Currencies::Charge(CurrencyID::Premium, goal->SkipCostGems, EnumEconSpendType::SKIP_GOAL, nullptr, -1,
					   goal->LocalID, ToText(goal->GoalType));
	goal->Skip();
}

void InLevel_UIEventHandler::OnNextQuestClick() {
	Def<Goal> goal = OpenGoal();
	if (goal && goal->Complete()) {
		AudioManager::Play(&AudioManager::SFX_ShortCelebration_1);
		LevelData &level = *Game::Instance->CurrentLevel->Data;
		// The order matters: the chains choose the new set, the manager refreshes its active
		// goals, and only then are the stars filled. Since level is a reference, ActiveStarGoals
		// is read after the update.
		level.TryUpdateActiveGoalSetIfChainsExist();
		GoalManager::RefreshActiveGoals();
		GoalManager::SetLevelGoalsTextAndState(level.ActiveStarGoals, level.LevelID);
	}
	HideGoalInfoPanel();
}

// ---- What wins the level ----

void InLevel_UIEventHandler::ShowToWinInfoPanel() {
	MakeRoomForPanel(*this);
	if (ToWinPanel)
		ToWinPanel->Show();
}

void InLevel_UIEventHandler::HideToWinInfoPanel() {
	if (ToWinPanel)
		ToWinPanel->Hide();
}

void InLevel_UIEventHandler::ToWinGoal_InfoPanelToggle() {
	if (ivroHud)
		ivroHud->OnTapGoalBubble();
	// The panel's own state decides, not a stored flag, so the toggle stays right when another
	// panel has hidden this one.
	if (ToWinPanel && ToWinPanel->Object()->IsActive())
		HideToWinInfoPanel();
	else
		ShowToWinInfoPanel();
}

void InLevel_UIEventHandler::OnIvroButtonTapped() {
	if (ivroHud)
		ivroHud->PlayRandomSound(HwIvroHud::Expression::Happy);
	ToWinGoal_InfoPanelToggle();
}

// ---- Fog ----

void InLevel_UIEventHandler::TryShowFogGoalInfoPanel(Ref<Component_FogArea> fogArea) {
	// An open panel is left alone only for the same fog area. For another area it is hidden,
	// filled again and shown.
	if (!FogGoals_InfoPanel || (FogGoals_InfoPanel->IsActive() && m_currentFogAreaForGoalPanel == fogArea))
		return;
	MakeRoomForPanel(*this);
	FogGoals_InfoPanel->SetActive(true);
	// Hiding the panel does not clear this field, which is why the guard above also asks whether
	// the panel is active.
	m_currentFogAreaForGoalPanel = fogArea;
	const Goal &goal = *fogArea->m_fogGoal;
	FogGoals_GoalText->SetText(goal.Text());
	FogGoals_ObjectiveCount->SetText(goal.CountLabelText());
	FogGoals_HelpText->SetText(goal.HelpText());
}

void InLevel_UIEventHandler::FogCountChanged(Ref<Component_FogArea> fogArea) {
	if (m_currentFogAreaForGoalPanel == fogArea)
		FogGoals_ObjectiveCount->SetText(fogArea->m_fogGoal->CountLabelText());
}

void InLevel_UIEventHandler::FogBeginsToClear(Ref<Component_FogArea> fogArea) {
	if (m_currentFogAreaForGoalPanel == fogArea)
		SetShown(FogGoals_InfoPanel, false);
}

void InLevel_UIEventHandler::HideFogPanels() {
	SetShown(FogGoals_InfoPanel, false);
	SetShown(FogGoals_PremiumLand_InfoPanel, false);
}

void InLevel_UIEventHandler::TryShowPremiumLandFogGoalInfoPanel(bool isGoalComplete, const std::string &premiumLandId) {
	// An open panel stays as it is, even when the call names another piece of land.
	if (!FogGoals_PremiumLand_InfoPanel || FogGoals_PremiumLand_InfoPanel->IsActive())
		return;
	MakeRoomForPanel(*this);
	FogGoals_PremiumLand_InfoPanel->Get<Component_Lumo_PremiumLand>()->ShowForPremiumLandId(premiumLandId,
																							isGoalComplete);
	AudioManager::Play(&AudioManager::SFX_Bundle_PageFlipSound);
}

// ---- A goal comes nearer, or is reached ----

void InLevel_UIEventHandler::GoalProgressedButNotComplete(int uiIndex, bool playProgressFeedback, Def<Goal> goal) {
	if (SupportsGoal(uiIndex) && playProgressFeedback)
		StartRoutine(GoalProgressFeedback(uiIndex, goal));
}

void InLevel_UIEventHandler::CompleteGoal(int uiIndex, Def<Goal> goal, float delay) {
	if (!SupportsGoal(uiIndex))
		return;
	// The reward is noted as owed before the routine starts, because DropOwedReward pays only for
	// what it finds in this list. DropOwedRewards can thus pay early without waiting for the
	// animation.
	m_owedRewards.push_back(goal);
	StartRoutine(GoalCompleteFeedback(uiIndex, goal, delay));
	// The stars are counted after twice the delay: with a delay of 1.5 seconds the goal's star
	// fills at 1.5 and the count follows at 3.
	StartRoutine(ReTallyStars(delay * 2));
}

void InLevel_UIEventHandler::DropOwedReward(Def<Goal> goal) {
	// Erasing comes first and its count decides, so the routine and DropOwedRewards cannot both
	// pay for the same entry. The goal is passed by value, because a reference to the list's front
	// would not survive the erase.
	if (std::erase(m_owedRewards, goal) && goal && !Game::Instance->CurrentLevel->Data->GoalRewardPrefab().empty())
		goal->DropReward();
}

void InLevel_UIEventHandler::DropOwedRewards() {
	// Each round removes at least the front entry, even when the level has no reward prefab, so
	// the loop comes to an end.
	while (!m_owedRewards.empty())
		DropOwedReward(m_owedRewards.front());
}

void InLevel_UIEventHandler::ShowGoalProgress(int uiIndex, const Goal &goal) {
	RefillOpenGoalPanel(uiIndex);
	// The cast also covers a negative index, which becomes too large to pass the test.
	if (size_t(uiIndex) < GoalProgressPopups.size())
		GoalProgressPopups[size_t(uiIndex)]->Show(goal.CountLabelText(), goal.Complete());
}

engine::Routine InLevel_UIEventHandler::GoalProgressFeedback(int uiIndex, Def<Goal> goal) {
	co_await Seconds{PAUSE};
	// The goal or its slot may have changed during the pause, so both are checked after it and not
	// when the routine starts.
	if (!goal || !HoldsSlot(goal, uiIndex))
		co_return;
	ShowGoalProgress(uiIndex, *goal);
	AudioManager::Play(&AudioManager::SFX_QuestProgressed);
	Globals::CreateUIParticles("ParticleRoot_GoalProgressUI", GoalButtons_Empty.at(size_t(uiIndex)));
}

engine::Routine InLevel_UIEventHandler::GoalCompleteFeedback(int uiIndex, Def<Goal> goal, float delay) {
	if (delay > 0)
		co_await Seconds{delay};
	if (!goal)
		co_return;
	Ref<Level> level = Game::Instance->CurrentLevel;
	// In a completed level, or when the slot has a new owner, only the star's feedback is left
	// out. The reward below is still dropped.
	if (level->State() != LevelStateID::Complete && HoldsSlot(goal, uiIndex)) {
		SetShown(GoalButtons_Full.at(size_t(uiIndex)), true);
		SetShown(GoalButtons_Empty.at(size_t(uiIndex)), false);
		ShowGoalProgress(uiIndex, *goal);
		AudioManager::Play(&AudioManager::SFX_QuestComplete);
		Globals::CreateUIParticles("ParticleRoot_GoalCompleteUI", GoalButtons_Full.at(size_t(uiIndex)));
	}
	// With a delay of 1 second in a home area, the star fills at 1, the reward drops at 2.5 and
	// the tally updates at 4. Without a reward prefab the first pause is skipped and the tally
	// comes at 2.5.
	if (!level->Data->GoalRewardPrefab().empty()) {
		co_await Seconds{PAUSE};
		DropOwedReward(goal);
	}
	if (level->Data->IsAHomeArea) {
		co_await Seconds{PAUSE};
		TryUpdateHomeStarTally(true);
	}
}

engine::Routine InLevel_UIEventHandler::ReTallyStars(float delay) {
	if (delay > 0)
		co_await Seconds{delay};
	// The area is tested after the wait, since the player may have left home in the meantime.
	if (Game::InAHomeArea())
		LevelDataManager::ReTallyNumStarsEarned();
}
