/*
 * Shows the merchant's quest in a dialog and passes its buttons on to the DailyQuestManager. Data
 * flows one way when it opens: Show reads the manager, writes the widgets, starts the transition
 * and then reports the opening. Taps go the other way, through OnGiveNow and OnCollectReward,
 * which leave all the rules to the manager. Describe binds the widgets by name, and this has to
 * happen before Show, which dereferences them unchecked.
 */
#include "liveops/retention/Modal_DailyQuest.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/retention/Component_Lumo_DailyQuest_Progress.h"
#include "liveops/retention/DailyQuestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using engine::ToText;
namespace Script = ScriptLocalization::Script;

namespace {

// Puts the level in brackets, "(5)" for a text of "5", or returns an empty text so that no level
// of a former quest stays on the label.
std::string LevelText(const MatchObjectDefinition &kind) {
	return kind.HasVisibleLevel() ? "(" + kind.GetVisibleLevelText() + ")" : "";
}

} // namespace

// Looked up on each call and not stored, so the dialog always works with the manager that the game
// holds now.
DailyQuestManager &Modal_DailyQuest::questManager() {
	return *Game::Instance->DailyQuestManager_;
}

void Modal_DailyQuest::Show() {
	DailyQuestManager &quests = questManager();
	DailyQuestManager::Kind requested = quests.GetRequestedItemDefinition();
	DailyQuestManager::Kind reward = quests.GetRewardItemDefinition();
	// One missing kind is enough to keep the dialog shut. Nothing has been written to the widgets
	// yet, so they stay as they were.
	if (!requested || !reward)
		return Globals::RecordException("MirtItemException", "Mirt's trying to show an object with no data");

	questTextLabel->SetText(ScriptLocalization::Get(quests.GetQuestText()));
	requestedItemNameLabel->SetText(quests.GetRequestedItemName());
	requestedItemLevelLabel->SetText(LevelText(*requested));
	requestedItemCountLabel->SetText("x" + ToText(quests.GetRequestItemCount()));
	// Needs no argument from Show, since it reads both counts from the manager, and so can also
	// run alone to renew the bar.
	SetProgressLabel();
	// Can be pressed only when the camp holds at least one of the requested items.
	giveNowButton->SetActive(quests.GetCountOfRequestedItemAvailableInCamp() > 0);

	rewardItemNameLabel->SetText(quests.GetRewardItemName());
	rewardItemLevelLabel->SetText(LevelText(*reward));
	rewardItemCountLabel->SetText("x" + ToText(quests.GetRewardItemCount()));
	bonusChanceLabel->SetText(ToText(quests.GetBonusChance()) + "%");
	mirtHelpCountLabel->SetText(engine::Format(Script::Daily_Quest__Giver_UI_YourHelp(), quests.GetNumOfHelp()));

	// The same question, once negated, drives both lines, so the remaining time and the collect
	// button take turns.
	timeRemainingContainer->SetActive(!quests.ShouldShowCompleteQuestButton());
	collectRewardButton->SetActive(quests.ShouldShowCompleteQuestButton());
	timeRemainingLabel->SetText(
		engine::Format(Script::Daily_Quest__Giver_UI_TimeLeft(), quests.GetTimeRemainingFormatted()));

	DrawnObject::CreateIcon_ForLumo(quests.GetRequestItemPrefab(), requestedItemIcon, false);
	DrawnObject::CreateIcon_ForLumo(quests.GetRewardItemPrefab(), rewardItemIcon, false);
	transition->Show();
	// Last, when the widgets are filled and the transition has been started, so whatever the
	// manager does here finds a finished dialog.
	quests.OnQuestPopupOpen();
}

// The bar's full width comes from the template, not from the widget, whose size may already have
// been shortened by an earlier call.
void Modal_DailyQuest::SetProgressLabel() {
	Component_Lumo_DailyQuest_Progress::ShowOnBar(*requestedItemProgressLabel, *requestedItemProgressBarImage,
												  initialProgressBarSize, questManager().GetCollectedItemCount(),
												  questManager().GetRequestItemCount());
}

void Modal_DailyQuest::Hide() {
	transition->Hide();
}

bool Modal_DailyQuest::IsShowing() const {
	return transition->IsShowing();
}

// Collecting happens in the manager; the labels and the bar aren't renewed here.
void Modal_DailyQuest::OnGiveNow() {
	questManager().CollectAvailableItemsFromCamp();
}

void Modal_DailyQuest::OnCollectReward() {
	questManager().CompleteQuest();
}

// The texts are the names that a template uses, so they have to stay in step with it even when a
// member is renamed.
void Modal_DailyQuest::Describe(engine::Description<Modal_DailyQuest> &d) {
	using View = Modal_DailyQuest;
	d.Field("questTextLabel", &View::questTextLabel);
	d.Field("requestedItemNameLabel", &View::requestedItemNameLabel);
	d.Field("requestedItemLevelLabel", &View::requestedItemLevelLabel);
	d.Field("requestedItemCountLabel", &View::requestedItemCountLabel);
	d.Field("requestedItemProgressLabel", &View::requestedItemProgressLabel);
	d.Field("rewardItemNameLabel", &View::rewardItemNameLabel);
	d.Field("rewardItemLevelLabel", &View::rewardItemLevelLabel);
	d.Field("rewardItemCountLabel", &View::rewardItemCountLabel);
	d.Field("bonusChanceLabel", &View::bonusChanceLabel);
	d.Field("mirtHelpCountLabel", &View::mirtHelpCountLabel);
	d.Field("timeRemainingLabel", &View::timeRemainingLabel);
	d.Field("requestedItemIcon", &View::requestedItemIcon);
	d.Field("rewardItemIcon", &View::rewardItemIcon);
	d.Field("requestedItemProgressBarImage", &View::requestedItemProgressBarImage);
	d.Field("initialProgressBarSize", &View::initialProgressBarSize);
	d.Field("giveNowButton", &View::giveNowButton);
	d.Field("collectRewardButton", &View::collectRewardButton);
	d.Field("timeRemainingContainer", &View::timeRemainingContainer);
	d.Field("transition", &View::transition);
	// These three can be called by name from a template. Show and SetProgressLabel are left to
	// code.
	d.Operation("Hide", &View::Hide);
	d.Operation("OnGiveNow", &View::OnGiveNow);
	d.Operation("OnCollectReward", &View::OnCollectReward);
}
REGISTER_COMPONENT(Modal_DailyQuest)
