// What the buttons of the merchant's dialog do, and how its template binds them.

#include "engine/core/Description.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "liveops/quest/DailyQuestManager.h"
#include "liveops/quest/Modal_DailyQuest.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

// Passes the tap on to the manager and changes no widget itself; the bar and its label follow the
// new count when SetProgressLabel runs.
void Modal_DailyQuest::OnGiveNow() {
	questManager().CollectAvailableItemsFromCamp();
}

// The manager decides what completing means. The dialog isn't hidden here.
void Modal_DailyQuest::OnCollectReward() {
	questManager().CompleteQuest();
}

// Ties each name that a template may use to a member. The texts are the template's side of the
// binding, so renaming a member must leave its text alone, or change the templates too.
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
	// A plain number among the references: the width of the full bar, which ShowOnBar scales down.
	// Left unset it stays 0, and the fill is never enabled.
	d.Field("initialProgressBarSize", &View::initialProgressBarSize);
	d.Field("giveNowButton", &View::giveNowButton);
	d.Field("collectRewardButton", &View::collectRewardButton);
	d.Field("timeRemainingContainer", &View::timeRemainingContainer);
	d.Field("unfinishedNotice", &View::unfinishedNotice);
	d.Field("transition", &View::transition);
	// Operations are what a template can call by name; Show isn't one of them, so opening is left
	// to code.
	d.Operation("Hide", &View::Hide);
	d.Operation("OnGiveNow", &View::OnGiveNow);
	d.Operation("OnCollectReward", &View::OnCollectReward);
}
REGISTER_COMPONENT(Modal_DailyQuest)
