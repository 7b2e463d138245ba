/*
 * Fills the merchant's dialog from the DailyQuestManager and opens it. Show checks the quest's two
 * kinds first, then copies texts, counts, button states and icons into the widgets, and starts the
 * transition last. The dialog keeps no copy of the quest: each method that needs it asks the
 * manager anew. SetProgressLabel hands the manager's counts to ShowOnBar, which works on whatever
 * label and fill it is given.
 */
#include "liveops/quest/Modal_DailyQuest.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/quest/DailyQuestManager.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using engine::ToText;
namespace Script = ScriptLocalization::Script;

namespace {

// A visible level text of "3" becomes "(3)". A kind without one gives an empty text, which also
// clears what the label showed for an earlier quest.
std::string LevelText(const MatchObjectDefinition &kind) {
	return kind.HasVisibleLevel() ? "(" + kind.GetVisibleLevelText() + ")" : "";
}

} // namespace

// Game::Instance and its manager must both exist by now, since neither is checked here.
DailyQuestManager &Modal_DailyQuest::questManager() {
	return *Game::Instance->DailyQuestManager_;
}

void Modal_DailyQuest::Show() {
	DailyQuestManager &quests = questManager();
	DailyQuestManager::Kind requested = quests.GetRequestedItemDefinition();
	DailyQuestManager::Kind reward = quests.GetRewardItemDefinition();
	// Both kinds are dereferenced for their level texts below, so this check has to come before
	// any widget changes.
	if (!requested || !reward)
		return Globals::RecordException("MirtItemException", "Mirt's trying to show an object with no data");

	questTextLabel->SetText(ScriptLocalization::Get(quests.GetQuestText()));
	requestedItemNameLabel->SetText(quests.GetRequestedItemName());
	requestedItemLevelLabel->SetText(LevelText(*requested));
	requestedItemCountLabel->SetText("x" + ToText(quests.GetRequestItemCount()));
	SetProgressLabel();
	giveNowButton->SetActive(quests.GetCountOfRequestedItemAvailableInCamp() > 0);

	rewardItemNameLabel->SetText(quests.GetRewardItemName());
	rewardItemLevelLabel->SetText(LevelText(*reward));
	rewardItemCountLabel->SetText("x" + ToText(quests.GetRewardItemCount()));
	bonusChanceLabel->SetText(ToText(quests.GetBonusChance()) + "%");
	mirtHelpCountLabel->SetText(engine::Format(Script::Daily_Quest__Giver_UI_YourHelp(), quests.GetNumOfHelp()));

	// The waiting time and the notice show while the quest is unfinished, and the collect button
	// takes their place once it can be completed.
	timeRemainingContainer->SetActive(!quests.ShouldShowCompleteQuestButton());
	unfinishedNotice->SetActive(!quests.ShouldShowCompleteQuestButton());
	collectRewardButton->SetActive(quests.ShouldShowCompleteQuestButton());
	timeRemainingLabel->SetText(
		engine::Format(Script::Daily_Quest__Giver_UI_TimeLeft(), quests.GetTimeRemainingFormatted()));

	DrawnObject::CreateIcon_ForLumo(quests.GetRequestItemPrefab(), requestedItemIcon, false);
	DrawnObject::CreateIcon_ForLumo(quests.GetRewardItemPrefab(), rewardItemIcon, false);
	transition->Show();
	// Comes after the early return, so the manager isn't told of an opening when a kind was
	// missing.
	quests.OnQuestPopupOpen();
}

void Modal_DailyQuest::SetProgressLabel() {
	ShowOnBar(*requestedItemProgressLabel, *requestedItemProgressBarImage, initialProgressBarSize,
			  questManager().GetCollectedItemCount(), questManager().GetRequestItemCount());
}

// With a fullWidth of 200, 3 of 8 gives "3/8" and a width of 75, while 9 of 8 counts as done and
// stops at 200.
void Modal_DailyQuest::ShowOnBar(engine::Label &label, engine::UISprite &fill, int fullWidth, int current,
								 int requested) {
	// A request of 0 or less with nothing collected is done as well, which keeps the division
	// below from ever dividing by 0.
	bool isDone = current >= requested;
	label.SetText(isDone ? Script::Daily_Quest_Complete() : ToText(current) + "/" + ToText(requested));
	// The product is taken in 64 bits so that large counts can't overflow it, and the division
	// rounds down.
	int width = isDone ? fullWidth : current > 0 ? int(int64_t(current) * fullWidth / requested) : 0;
	fill.SetSize({float(width), fill.Size().y});
	// A small share can round down to nothing: 1 of 300 on a width of 200 gives 0, and the fill is
	// then switched off instead of drawn without width.
	fill.SetEnabled(width > 0);
}

void Modal_DailyQuest::Hide() {
	transition->Hide();
}

bool Modal_DailyQuest::IsShowing() const {
	return transition->IsShowing();
}
