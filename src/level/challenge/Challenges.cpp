/*
 * Answers questions about the challenge being played and stores its reward. It has no state of its
 * own: it reads the current level through Game::Instance and marks a paid reward in that level's
 * RewardsSavedToFile. StoreReward sets this flag and ShowVictory reads it, so the victory sound
 * and funnel step belong to the time before the reward is stored.
 */
#include "level/challenge/Challenges.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/UITouch.h"
#include "foundation/ConsoleCommandsNew.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"

namespace Challenges {

float TimeLimitOf(const LevelData &level) {
	const ChallengeLevelData *stage = level.GetChallengeV2Data();
	// Without a stage, the limit is looked up by the number of wins.
	return stage ? stage->TimeLimit() : level.GetChallengeTimeLimit(level.TimesWon);
}

engine::Def<MatchObjectDefinition> StageReward() {
	// The area is tested first, because the level and its data are then followed without a check.
	const ChallengeLevelData *stage =
		Game::InAChallengeArea() ? Game::Instance->CurrentLevel->Data->GetChallengeV2Data() : nullptr;
	return stage ? stage->Reward : nullptr;
}

void StoreReward(int copies) {
	engine::Ref<Level> level = Game::Instance->CurrentLevel;
	engine::Def<MatchObjectDefinition> reward = StageReward();
	// A reward also proves that there is a level, since StageReward went through it, so the level
	// may be read after the first test.
	if (!reward || level->RewardsSavedToFile)
		return;
	Handover::InOneWrite([&] {
		for (int i = 0; i < copies; i++)
			SaveLoad::AddItemToSavedBringHomeRewards(reward->PrefabName);
		// The flag is set inside the write, so that it is stored along with the copies and a
		// second call adds nothing.
		level->RewardsSavedToFile = true;
	});
}

void ShowVictory() {
	// The dialog comes back after each question that covers it, but the stage is won only once.
	if (StageReward() && !Game::Instance->CurrentLevel->RewardsSavedToFile) {
		AudioManager::Play(&AudioManager::SFX_ShowChallengeRewards);
		SendFunnelStep("victory");
	}
	// A tap outside must not close this dialog, as the reward is stored only by an answer.
	PopupManager::Show(ModalDialogDefinition::Create("ModalChallengeVictory")->SetExternalTapClose(false),
					   PopupAdditionMode::REPLACE);
}

bool TakeBackKey(const engine::SceneObject &dialog) {
	if (!Game::AndroidBackButtonOrESCPressed() || engine::UITouch::IsHeldBack(dialog))
		return false;
	engine::Ref<engine::SceneObject> store = InLevel_UIEventHandler::Instance()->PremiumMenu_Menu;
	if (store && store->IsActive())
		return false;
	// A simulated press is used up once it is taken, so it does not answer again. A press that was
	// refused above stays as it is.
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	return true;
}

void SendFunnelStep(const std::string &step) {
	HwAnalyticsHelper::SendChallengeFunnelEvent(Game::Instance->CurrentLevel->ID, step,
												HwChallengeLevelController::Instance()->TimeLeftInSeconds(),
												BrightmarrowAppConfig::CHALLENGE_LEVELS_OPTIONAL());
}

} // namespace Challenges
