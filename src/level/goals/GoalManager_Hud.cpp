// What goals write into the interface: their star buttons, and the panel of one goal.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Anchor.h"
#include "engine/widgets/Label.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/BouncingArrow.h"

using engine::Def;
using engine::Ref;
using engine::ToText;

namespace {

// How far below its hold the panel's lower edge lies.
constexpr float PANEL_BOTTOM = -877;
// Used while the skip panel shows; it puts the edge 116 lower than without it.
constexpr float PANEL_BOTTOM_WITH_SKIP = -993;

// The text is set even if the label gets hidden, so no old text is left in it.
void SetText(Ref<engine::Label> label, bool isShown, const std::string &text) {
	label->SetText(text);
	SetShown(label, isShown);
}

std::string TitleOf(const Goal &goal, int index) {
	namespace Script = ScriptLocalization::Script;
	// Outside the camp the slot gives the number, so index 0 becomes quest 1. In the camp the
	// number is the goal's place in its chain, and a chain other than A or B gets the flourish
	// title.
	if (!Game::InHomeCampArea())
		return Script::Goal_QuestTitle() + " " + ToText(index + 1);
	const std::string &title = goal.ChainID == GoalChainID::A   ? Script::Goal_CreationTitle()
							   : goal.ChainID == GoalChainID::B ? Script::Goal_ActionTitle()
																: Script::Goal_FlourishTitle();
	return title + " " + ToText(goal.ChainQuestNumber);
}

// A star without a goal would open the panel of another one.
void HideSlotsFrom(size_t first) {
	if (!InLevel_UIEventHandler::Exists())
		return;
	// With 3 goals and 5 slots, this hides slots 3 and 4 of both the empty and the full stars. If
	// there are as many goals as slots, it hides nothing.
	const InLevel_UIEventHandler &hud = *InLevel_UIEventHandler::Instance();
	for (const auto *buttons : {&hud.GoalButtons_Empty, &hud.GoalButtons_Full})
		for (size_t i = first; i < buttons->size(); i++)
			SetShown((*buttons)[i], false);
}

void ShowReward(InLevel_UIEventHandler &hud, const Goal &goal) {
	bool hasReward = Game::InHomeCampArea() || Game::InAnEventArea_Type1_ResourceCollection();
	// A hidden container hides the name and the icon too, so the rest needn't be filled.
	hud.Universal_Goals_RewardContainerObj->SetActive(hasReward);
	if (!hasReward)
		return;
	std::string reward = goal.GetNormalRewardPrefab();
	if (auto *kind = MatchObjectDefinition::Definitions.TryGetValue(reward)) {
		hud.Universal_Goals_RewardItemName->SetText((*kind)->Name() + " " +
													(*kind)->GetVisibleLevelTextShortParenthetical());
		ShowHudIcon(hud.UniversalGoals_RewardIcon_DrawnObject, reward, true);
	} else {
		// A reward that is no known kind has no name to show.
		hud.Universal_Goals_RewardItemName->SetText("-");
	}
}

} // namespace

// A true result means that the HUD exists and has a slot for the index, not that a goal stands
// there. With 5 slots and 3 goals, index 4 is reported but passes, and 5 fails. Whoever reads the
// goal list by this index must check its size as well. Without a HUD there are 0 slots, so every
// index fails.
bool GoalManager::VerifyGoalIndex(int index) {
	int slots =
		InLevel_UIEventHandler::Exists() ? int(InLevel_UIEventHandler::Instance()->GoalButtons_Empty.size()) : 0;
	if (index >= slots) {
		Globals::ReportError(
			"Trying to set data for goals in the UI, but the UI arrays in InLevel_UIEventHandler do not "
			"contain objects for this many goals. Trying to acess element index: " +
			ToText(index) + ", but highest valid index is: " + ToText(slots - 1));
		return false;
	}
	if (index < 0 || index >= int(StarGoals().size()))
		Globals::ReportError("Trying to set data for goals in the UI, but the index is out of bounds for the number of "
							 "star goals that are active. Index: " +
							 ToText(index));
	return index >= 0;
}

void GoalManager::SetLevelGoalsTextAndState(const Goals &goals, const std::string &levelID) {
	if (goals.empty())
		Globals::LogCorvaMessage("Entering a level with no goals defined: " + levelID);
	for (size_t i = 0; i < goals.size(); i++)
		SetGoalButtonState(int(i), goals[i]);
	// An empty list gets here as well and hides all the stars.
	HideSlotsFrom(goals.size());
}

void GoalManager::SetGoalButtonState(int index, Def<Goal> goal) {
	if (!VerifyGoalIndex(index))
		return;
	Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	// Each slot has two star objects, one empty and one full, and just one of them is active.
	hud->GoalButtons_Empty.at(size_t(index))->SetActive(!goal->Complete());
	hud->GoalButtons_Full.at(size_t(index))->SetActive(goal->Complete());
	const LevelData &level = *Game::Instance->CurrentLevel->Data;
	// The camp always qualifies. Elsewhere, only a level that is neither a home area nor an event
	// level and was never completed does.
	bool isFirstTime =
		Game::InHomeCampArea() || (!level.IsAHomeArea && !level.IsEventLevel() && !level.EverCompleted());
	// The label is only switched on here; opening the goal's panel switches it off.
	if (!goal->Complete() && !goal->EverViewed && isFirstTime)
		hud->GoalStarNewLabels.at(size_t(index))->SetActive(true);
}

void GoalManager::SetGoalInfoPanelTextAndState(int index) {
	BouncingArrow::Disable(HelpArrowTypeID::QuestStar);
	Goals active = StarGoals();
	// VerifyGoalIndex lets an index through that has a slot but no goal, so the size is checked
	// here too.
	if (!VerifyGoalIndex(index) || index >= int(active.size()))
		return;
	InLevel_UIEventHandler &hud = *InLevel_UIEventHandler::Instance();
	Goal &goal = *active[size_t(index)];
	// This goes into the save, so the label for new goals doesn't return for this one.
	goal.EverViewed = true;
	hud.GoalStarNewLabels.at(size_t(index))->SetActive(false);

	bool isOpen = !goal.Complete();
	hud.Universal_Goals_GoalTitle->SetText(TitleOf(goal, index));
	std::string help = goal.HelpText();
	SetText(hud.Universal_Goals_HelpText, isOpen && !help.empty(), help);
	// Written even for a goal that can't be skipped, as the panel around it is hidden then.
	hud.SkipQuestCostLabel->SetText(ToText(goal.SkipCostGems));

	// Whoever opens the panel shows it once it is filled.
	hud.Universal_Goals_InfoPanel->SetActive(false);
	bool canSkip = goal.CanPayToSkip() && isOpen;
	hud.SkipQuestPanel->SetActive(canSkip);
	if (Ref<engine::Anchor> anchor = hud.Universal_Goals_InfoPanel->Get<engine::Anchor>())
		anchor->SetBottomOffset(canSkip ? PANEL_BOTTOM_WITH_SKIP : PANEL_BOTTOM);

	// Both labels get the same text, and one of them shows. An open goal with 1 to do is wide and
	// has no count; an open one with 5 to do is narrow beside its \"2 / 5\"; a completed one is
	// narrow without a count.
	bool isWide = goal.TimesToComplete == 1 && isOpen;
	SetText(hud.Universal_Goals_GoalTextWide, isWide, goal.Text());
	SetText(hud.Universal_Goals_GoalText, !isWide, goal.Text());
	ShowReward(hud, goal);
	SetText(hud.Universal_Goals_ObjectiveCount, goal.TimesToComplete >= 2 && isOpen, goal.CountLabelText());
	hud.Universal_Goals_CompleteStamp->SetActive(goal.Complete());
	hud.Universal_Goals_NextGoalButton->SetActive(
		goal.Complete() && Game::Instance->CurrentLevel->Data->HasUncompletedGoals(goal.ChainID));

	hud.GoalIcon_Container->SetActive(goal.HasIcon());
	if (goal.HasIcon())
		ShowHudIcon(hud.GoalIcon_DrawnObject, goal.IconPrefabName, false);
}
