// A tower falls, and the last of its type frees something: the camp, the chest, the stars or the merchant.

#include "app/player/SaveLoad.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/motion/Tweens.h"
#include "engine/text/Numbers.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/GuiManager.h"
#include "ui/hud/Component_VictoryPopup.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/Component_Lumo_LevelLootWorldButton.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"
#include "world/towers/Component_GrubbetTower.h"
#include "world/towers/Component_LevelLootChest_InWorld.h"

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// Brings down a tapped tower and, after the last one of its type, plays the scene for what it
// frees. DestroyTower counts the fall, waits for it to be seen, and then awaits one of UnlockCamp,
// FlyChest, RescueMirt or UnlockQuests. These scenes are routines too, and their order of effect,
// HUD change and popup is set by their waits. StoreChainedChest works ahead of them, saving the
// chest reward while the towers may still stand.
Ref<WorldMap_UIEventHandler> Hud() {
	return WorldMap_UIEventHandler::Instance();
}

void SendStep(const std::string &tutorialID, int step) {
	HwAnalyticsHelper::SendFirstStepsEvent("world_map", tutorialID, engine::ToText(step));
}

// The steps of a new player's way are numbered through; those in between are taken in levels.
void SendTowerStep(const std::string &type, int destroyed) {
	// Camp towers 1, 2 and 3 give steps 2, 3 and 5, and a chest tower gives 10 whatever its
	// number. Star towers begin at 12 and Mirt's at 16, so a new step must not take a number
	// already used here or in the scenes below.
	std::string number = engine::ToText(destroyed);
	if (type == WorldMapManager::k_campTower)
		SendStep("camp_tower_" + number, destroyed + (destroyed <= 2 ? 1 : 2));
	else if (type == WorldMapManager::k_rewardsTower)
		SendStep("level_rewards_tower_" + number, 10);
	else if (type == WorldMapManager::k_starTower)
		SendStep("level_quests_tower_" + number, destroyed + 11);
	else if (type == WorldMapManager::k_mirtTower)
		SendStep("mirt_tower_" + number, destroyed + 15);
}

// The bullets may be left out with a null term, but the header needs a real one.
void Celebrate(const char *headerTerm, const char *bulletsTerm, engine::Callback<> onClosed) {
	Hud()->victoryPopup->Show(ScriptLocalization::Get(headerTerm),
							  bulletsTerm ? ScriptLocalization::Get(bulletsTerm) : "", std::move(onClosed));
}

} // namespace

// A tower that still stands when the game is closed is gone at the next start, so the chest doesn't wait for its fall.
void WorldMapManager::StoreChainedChest() {
	int counted = Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount;
	SaveLoad::AddItemToSavedBringHomeRewards("Treasure_Chest");
	// The chest is still seen in its chains, so the HUD leaves it out until it is free or another reward joins it.
	Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount = counted;
}

engine::Routine WorldMapManager::DestroyTower(Tower tower) {
	std::string type = tower->type;
	// Counted before the first wait, so two towers falling at the same time get different numbers
	// and only one of them is the last.
	int destroyed = ++grubbetTowersDestroyedByType[type];
	bool isLast = destroyed == CountTowers(type);
	tower->isActive = false;
	tower->animation->PlayDestroyAnim();
	SendTowerStep(type, destroyed);
	// StoreChainedChest left the chest out of the count. It is free now, so the rewards are
	// counted again before FlyChest looks at that number.
	if (isLast && type == k_rewardsTower)
		SaveLoad::CountWaitingRewards();

	// Gives the fall three seconds to play before the tower is hidden.
	co_await engine::Seconds{3};
	tower->Object()->SetActive(false);
	if (grubbetTowersDestroyedByType[k_campTower] == 1) {
		TomeTip::ShowDialog("DORVI_CampTower1_Destroyed");
	} else if (!isLast) {
		co_await engine::Seconds{0.4f};
		JumpToHighestUnlockedLevel();
	}
	if (!isLast)
		co_return;
	if (type == k_campTower)
		co_await UnlockCamp();
	else if (type == k_rewardsTower)
		co_await FlyChest();
	else if (type == k_mirtTower)
		co_await RescueMirt(tower->Object()->Position());
	else if (type == k_starTower)
		co_await UnlockQuests();
}

engine::Routine WorldMapManager::UnlockCamp() {
	SendStep("camp_unlocked", 8);
	Location camp = GetLocationForLevelID(k_campLevelID);
	// Stays true while the healing effect runs, so an exit added before the reset below would
	// leave the camp healing for good.
	IsCampHealing = true;
	AudioManager::Play(&AudioManager::SFX_CampNodeHeal);
	camp->ToggleLockedState(false);
	co_await ShowEffect(campUnlockPrefab, camp->Object()->Position(), 3.7f);
	IsCampHealing = false;
	SetShown(Hud()->CampLevelArrow, true);
	Celebrate("Script/Celebration_CampUnlocked_Header", nullptr, nullptr);
	AudioManager::Play(&AudioManager::SFX_Celebrate_CampUnlocked);
}

engine::Routine WorldMapManager::FlyChest() {
	constexpr float SECONDS = 0.3f, SCALE_IN_HUD = 0.29f;
	SendStep("level_rewards_unlocked", 11);
	Ref<engine::SceneObject> chest = levelLootChest->Object();
	engine::Destroy(levelLootChest->fx);
	co_await ShowEffect(towerPulseHitPrefab, chest->Position(), 1);

	Globals::SetSortingLayerOnAll(chest, "Flying Objects", SortOrderTransferTypeID::LeaveAlone);
	// The chest flies in world space, so the place of the HUD's chest is converted to it first,
	// and the goal lies 0.1 below.
	Vec2 goal = GuiManager::GetWorldPositionOfGUI(Hud()->levelLootChest).XY() - Vec2(0, 0.1f);
	// Not awaited: the chest shrinks while it flies, and both take the same 0.3 seconds.
	engine::Tweens::ScaleTo(chest, {SCALE_IN_HUD, SCALE_IN_HUD}, {.time = SECONDS});
	co_await engine::Tweens::MoveTo(chest, goal, {.time = SECONDS}, engine::Tweens::Space::World);

	chest->SetActive(false);
	// Who was in the camp before the tower fell has the chest already.
	if (Component_Lumo_LevelLootWorldButton::CurrentLevelRewardCount > 0) {
		SetShown(Hud()->levelLootChest, true);
		Component_Lumo_LevelLootWorldButton::ShowIfHidden();
	}
	AudioManager::Play(&AudioManager::SFX_Celebrate_LevelRewardsUnlocked);
	// The view jumps on when the popup is closed, so the player can read it first.
	Celebrate("Script/Celebration_RewardsUnlocked_Header", "Script/Celebration_RewardsUnlocked_Bullets",
			  {this, &WorldMapManager::JumpToHighestUnlockedLevel});
}

engine::Routine WorldMapManager::RescueMirt(Vec3 towerPosition) {
	SendStep("mirt_saved", 19);
	Ref<HwCinematicController> cinematics = Hud()->HwCinematicController_;
	// The view is centred 4 units to the left of the tower.
	Vec3 view = towerPosition - Vec3(4, 0, 0);
	cinematics->TryStartCinematic(view.x, view.y, view.z, nullptr, true, 1, 0);
	// The ship gives way to the rescue effect, which still takes its place from the hidden object.
	mirtsShip->SetActive(false);
	AudioManager::Play(&AudioManager::SFX_Celebrate_MirtSaved_AnimationAudio);
	co_await ShowEffect(mirtRescuePrefab, mirtsShip->Position(), 4);

	// The cinematic ends before MoveCameraTo sends the view to the camp.
	cinematics->EndCinematic(0);
	AudioManager::Play(&AudioManager::SFX_Celebrate_MirtSaved_PostAnimation);
	SetShown(Hud()->CampLevelArrow, true);
	MoveCameraTo(k_campLevelID);
	Celebrate("Script/Celebration_MirtUnlocked_Header", "Script/Celebration_MirtUnlocked_Bullets", nullptr);
}

engine::Routine WorldMapManager::UnlockQuests() {
	SendStep("level_quests_unlocked", 15);
	AudioManager::Play(&AudioManager::SFX_Celebrate_QuestsUnlocked);
	Celebrate("Script/Celebration_QuestsUnlocked_Header", "Script/Celebration_QuestsUnlocked_Bullets",
			  {this, &WorldMapManager::JumpToHighestUnlockedLevel});
	// These seconds run whether or not the popup has been closed; then the level's elements are
	// refreshed, if the map has that level.
	co_await engine::Seconds{5};
	if (Location next = GetLocationForLevelID("Level_Grasslands_8"))
		next->UpdateElementVisibility();
}
