// The last step of a win: the take-home menu opens, and the player's choice is stored.

#include "app/Game.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/challenge/Challenges.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "save/records/SaveData_BringHome.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"

using Menu = Component_Lumo_BringHomeMenu;

// All three ways out lead on from the win. A challenge level goes to its own victory screen. A
// level with nothing to pick calls BringHomeMenuDone at once, and otherwise that same call waits
// for DoneWithBringHomeMenuClicked.
void InLevel_UIEventHandler::SetUpBringHomeMenuState() {
	SetShown(Instance()->Headline_LevelCompleteBanner, false);
	if (Instance()->_isChallengeLevel) {
		Challenges::ShowVictory();
	} else if (!ShouldShowBringHomeMenu()) {
		Game::Instance->CurrentLevel->BringHomeMenuDone();
	} else {
		Menu::TriggerBringHomeMenu();
		Component_Lumo_VictoryChestsEntryButton::ShowChestHUD(true);
	}
}

bool InLevel_UIEventHandler::ShouldShowBringHomeMenu() {
	return Game::Instance->CurrentLevel->Data->HasPickAndChooseRewards() && LevelDataManager::UnlockedRewardsYet();
}

void InLevel_UIEventHandler::DoneWithBringHomeMenuClicked() {
	// The button and the back key may both come in one frame.
	if (!Menu::IsOpen())
		return;
	HwAnalyticsHelper::SendUIEvent("BringHomeMenu", "DoneWithBringHomeMenu");
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	std::shared_ptr<SaveData_BringHome> goods = Menu::GetSaveDataObject();
	// Who takes nothing home still has what waits there already.
	int &waiting = Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount;
	// With three objects chosen the count becomes 3. With nothing chosen, a count of 2 stays 2,
	// while 0 turns into -1.
	if (goods)
		waiting = int(goods->m_drawnObjectsData.size());
	else if (waiting < 1)
		waiting = -1;
	Menu::GemsOnHold = 0;
	if (goods) {
		// The flag is raised before the write starts, so SaveLevel already finds it set on the
		// level.
		level->RewardsSavedToFile = true;
		// The chosen goods and the level's state go into one write. The lambda holds goods and
		// level by reference, so it has to run before this method returns.
		HwSaveLoad::InOneWrite([&] {
			HwSaveLoad::SaveBringHomeData(goods);
			if (level->Data->Saves)
				HwSaveLoad::SaveLevel(level);
			else
				HwSaveLoad::SaveEssentials();
		});
	}
	// The purchases are tracked while the menu is still up, and the level moves on last, once the
	// goods are handed over for saving.
	Menu::TrackSelectedPurchases();
	Menu::HideMenu();
	level->BringHomeMenuDone();
}
