/*
 * Shows the competition dialogs by name, filled with made-up contents. The leaderboard and the
 * booster shop are instantiated directly under the modal panel and share s_dialog, so each
 * replaces the other; the third goes through PopupManager's queue. The UIPanelManager must exist
 * before Show is called.
 */
#include "devtools/CompetitionGallery.h"

#include "engine/core/Template.h"
#include "engine/widgets/Panel.h"
#include "liveops/event/ui/retired/CompetitionWidgets.h"
#include "liveops/event/ui/retired/Component_Lumo_Modal_BoosterShop.h"
#include "ui/UIPanelManager.h"
#include "ui/dialogs/PopupManager.h"

using engine::Ref;

namespace {

// These dialogs are no dialogs of the queue, so the last one stays in the scene until the next comes.
Ref<engine::SceneObject> s_dialog;

// The new dialog is remembered in s_dialog, which is how the next call finds the one to remove.
Ref<engine::SceneObject> Make(const char *name) {
	engine::Destroy(s_dialog);
	return s_dialog = engine::Instantiate(name, UIPanelManager::Instance()->ModalPanel->Object());
}

void ShowLeaderboard(bool isLong) {
	Ref<engine::SceneObject> dialog = Make("Competition_Leaderboard");
	dialog->Get<HwCompetitionLeaderboardModal>()->Show("");
	for (const auto &row : dialog->GetAllBelow<HwCompetitionLeaderboardRewardItem_View>()) {
		row->Init();
		// The first number falls as the tier rises: tier 1 gets 4 and tier 4 gets 1, so the rows
		// can be told apart.
		row->Get<Component_Lumo_CompetitionWelcomeRewardItem>()->InitForEventOver(
			isLong ? "Green_Tree_5" : "Dreamflower_1", 5 - row->tier, 0, row->tier);
	}
	Ref<Component_Lumo_StickyRewards_Item> sticky = dialog->GetBelow<Component_Lumo_StickyRewards_Item>();
	sticky->SetRewardIcon("Dreamflower_3");
	sticky->SetHighlight(isLong);
}

} // namespace

std::vector<std::string> CompetitionGallery::Names() {
	return {"Leaderboard", "Boosters", "Retired"};
}

void CompetitionGallery::Show(const std::string &name, bool isLong) {
	if (name == "Leaderboard")
		ShowLeaderboard(isLong);
	if (name == "Boosters")
		Make("Competition_BoosterShop")
			->Get<Component_Lumo_Modal_BoosterShop>()
			->Show(isLong ? HwBoosterType::SwapperSelected : HwBoosterType::ShovelSelected);
	// Not kept in s_dialog, so Make never removes it.
	if (name == "Retired")
		PopupManager::Show("Competition_Shells", PopupAdditionMode::ENQUEUE);
}
