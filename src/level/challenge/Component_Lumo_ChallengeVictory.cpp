/*
 * Hands out the reward of a won stage, once or doubled for gems, and then goes back to the map.
 * Either answer stores the reward through Challenges::StoreReward and then calls LockAndReturn,
 * which blocks further answers and starts the wait. If the dialog opens with nothing left to give,
 * it takes the same way out without showing its panel. The lock is set on the dialog, while
 * RewardsSavedToFile on the level outlasts it.
 */
#include "level/challenge/Component_Lumo_ChallengeVictory.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/challenge/Challenges.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

namespace {

constexpr float SECONDS_AFTER_OK = 0.5f;
// The longer wait leaves the player time to see the two rewards move apart.
constexpr float SECONDS_AFTER_DOUBLING = 2.5f;
// How far each of the two rewards moves aside.
constexpr float SPREAD = 170;

int PriceOfDoubling() {
	// The stage is followed without a check. That holds because a dialog without a reward is
	// locked in InitFromDefinition, so no click gets as far as the price.
	return Game::Instance->CurrentLevel->Data->GetChallengeV2Data()->RewardDupeCostGems;
}

} // namespace

void Component_Lumo_ChallengeVictory::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	engine::Def<MatchObjectDefinition> reward = Challenges::StageReward();
	// The reward is stored already when the dialog comes back from under another one after its answer.
	if (!reward || Game::Instance->CurrentLevel->RewardsSavedToFile) {
		// The return to the map is still started here, or the player would be left in the level
		// with an empty dialog.
		m_panel->SetActive(false);
		LockAndReturn(SECONDS_AFTER_OK);
		return;
	}
	DrawnObject::CreateIcon_ForLumo(reward->PrefabName, DrawnObjectIcon, false);
	DrawnObject::CreateIcon_ForLumo(reward->PrefabName, DoubledDrawnObjectIcon, false);
	// The second icon is made now and hidden, so that doubling has only to show and move it.
	SetShown(DoubledDrawnObjectIcon, false);
	GemCost->SetText(engine::ToText(PriceOfDoubling()));
	RewardDescription->SetText(reward->Name());
	// The line below the name is for a dragon's power, so other rewards hide it.
	SetShown(RewardSubdescription, reward->IsAMonsterDef());
	if (reward->IsAMonsterDef())
		RewardSubdescription->SetText(
			engine::Format("{0} {1}", reward->DragonPower, ScriptLocalization::Script::DragonPower()));
	// A negative time is raised to 0 before it is shown.
	float taken = std::max(HwChallengeLevelController::Instance()->TotalTimeTaken(), 0.0f);
	TimeElapsedLabel->SetText(Component_Lumo_LevelTimer::FormatTimeSpan(taken));
}

void Component_Lumo_ChallengeVictory::LateUpdate() {
	// The back key accepts the single reward, just as the OK button does.
	if (Challenges::TakeBackKey(*Object()))
		OnOKClicked();
}

void Component_Lumo_ChallengeVictory::OnOKClicked() {
	// Without this test a second tap would start a second return to the map.
	if (uiLocked)
		return;
	Challenges::StoreReward(1);
	LockAndReturn(SECONDS_AFTER_OK);
}

void Component_Lumo_ChallengeVictory::OnDoubleRewardsClicked() {
	// Doubling spends gems, so it also asks that the dialog is showing and not on its way in or
	// out.
	if (uiLocked || !Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	// When gems are lacking, the dialog stays unlocked and nothing is stored, so the player can
	// still take the single reward or try again.
	if (int price = PriceOfDoubling(); Currencies::CanAfford(CurrencyID::Premium, price))
		DoubleRewards();
	else
		Currencies::ShowNotEnoughPremiumCurrency(false);
}

void Component_Lumo_ChallengeVictory::DoubleRewards() {
	// The wallet is stored with the level, in the write of the rewards.
	Currencies::Charge(CurrencyID::Premium, PriceOfDoubling(), EnumEconSpendType::DOUBLE_REWARD);
	// This must follow the charge, for its write is the one that stores the lowered wallet. The
	// price is also read before this point, while the stage's reward is still open.
	Challenges::StoreReward(2);
	LockAndReturn(SECONDS_AFTER_DOUBLING);
	PlayDoubleEffect();
}

// This is show alone: the reward is already stored and the return already running when it starts.
void Component_Lumo_ChallengeVictory::PlayDoubleEffect() {
	SetShown(DoubledDrawnObjectIcon, true);
	const engine::TweenSettings apart{.time = 0.2f, .ease = engine::EaseType::InOutQuad};
	// The icons move 170 to the right and 170 to the left, which adds 340 to the distance between
	// them.
	engine::Tweens::MoveBy(DoubledDrawnObjectIcon->Object(), {SPREAD, 0}, apart);
	engine::Tweens::MoveBy(DrawnObjectIcon->Object(), {-SPREAD, 0}, apart);
	AudioManager::Play(&AudioManager::SFX_Challenge_DoubleReward);
	Tween::ShakeCamera(2);
	Globals::CreateParticlesOverUI(PrefabDB::kPrefabName_Particles_UIStarSlam, DoubleParticleLocator,
								   DoubleParticleLocator->Object());
}

void Component_Lumo_ChallengeVictory::LockAndReturn(float delayInSeconds) {
	// The lock is set before the routine starts and is not lifted again in this dialog, so one
	// answer is final.
	uiLocked = true;
	StartRoutine(ReturnToMapAfterDelay(delayInSeconds));
}

engine::Routine Component_Lumo_ChallengeVictory::ReturnToMapAfterDelay(float delayInSeconds) {
	co_await engine::Seconds{delayInSeconds};
	// The level is looked up after the wait and not before it, since it may be gone by then, in
	// which case nothing is left to do.
	if (engine::Ref<Level> level = Game::Instance->CurrentLevel)
		level->BringHomeMenuDone();
}

void Component_Lumo_ChallengeVictory::Describe(engine::Description<Component_Lumo_ChallengeVictory> &d) {
	using View = Component_Lumo_ChallengeVictory;
	d.Field("m_panel", &View::m_panel);
	d.Field("DrawnObjectIcon", &View::DrawnObjectIcon);
	d.Field("DoubledDrawnObjectIcon", &View::DoubledDrawnObjectIcon);
	d.Field("RewardDescription", &View::RewardDescription);
	d.Field("RewardSubdescription", &View::RewardSubdescription);
	d.Field("TimeElapsedLabel", &View::TimeElapsedLabel);
	d.Field("GemCost", &View::GemCost);
	d.Field("DoubleParticleLocator", &View::DoubleParticleLocator);
	d.Operation("OnOKClicked", &View::OnOKClicked);
	d.Operation("OnDoubleRewardsClicked", &View::OnDoubleRewardsClicked);
}
REGISTER_COMPONENT(Component_Lumo_ChallengeVictory)
