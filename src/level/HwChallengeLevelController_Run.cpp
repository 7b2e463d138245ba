// The clock of a challenge runs down, teaches the shop on the way, and offers more time at its end.

#include "app/Game.h"
#include "app/player/Handover.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "engine/core/Clock.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;
using Hud = InLevel_UIEventHandler;

namespace {

constexpr double SHARE_LEFT_AT_SHOP_TUTORIAL = 0.3;
constexpr GameTipTypeID SHOP_TIP = GameTipTypeID::Tip_Challenge_Levels_Shop;

bool IsPlaying() {
	Ref<Level> level = Game::Instance->CurrentLevel;
	return level && level->State() == LevelStateID::Playing;
}

// A dialog that is queued shows only with the next frame.
bool HasDialog() {
	return ModalDialogCounter::AreAnyPopupsShowing() || !PopupManager::ModalDialogs.empty();
}

bool WasShopTipRead() {
	return std::ranges::count(TomeTip::TipsShownBefore, engine::EnumName(SHOP_TIP)) > 0;
}

Ref<Component_PlayingAudio> Music() {
	return MusicManager::Exists() ? MusicManager::AudioPlayer() : nullptr;
}

} // namespace

// ---- The clock ----

void HwChallengeLevelController::Init(float totalTime) {
	totalTimeInSeconds = totalTime;
	if (timeLeftInSeconds < 0)
		timeLeftInSeconds = totalTime;
	SetShown(Hud::Instance()->LevelTimer, true);
	levelState = LevelState::Running;
	ShowTime();
}

void HwChallengeLevelController::Deactivate() {
	if (Hud::Exists())
		SetShown(Hud::Instance()->LevelTimer, false);
	levelState = LevelState::Disabled;
}

void HwChallengeLevelController::Update() {
	// The clock rests before its level is ready, and once that is lost or reset.
	if (levelState == LevelState::Disabled || !IsPlaying())
		return;
	if (levelState == LevelState::Paused && ShopTutorialState == TutorialState::ShowingGameTip)
		UpdateShopTutorial();
	else if (levelState == LevelState::Running && !HasDialog())
		RunDown();
	ShowTime();
	EndShopTutorialWhenDone();
}

void HwChallengeLevelController::RunDown() {
	timeLeftInSeconds -= engine::Clock::Delta();
	if (timeLeftInSeconds < 0) {
		timeLeftInSeconds = 0;
		levelState = LevelState::Finished;
		StartRoutine(ShowTimeUpBanner());
	} else if (totalTimeInSeconds * SHARE_LEFT_AT_SHOP_TUTORIAL >= timeLeftInSeconds) {
		ShowShopTutorial();
	}
}

void HwChallengeLevelController::ShowTime() const {
	if (Ref<Component_Lumo_LevelTimer> timer = Hud::Instance()->LevelTimer)
		timer->SetTimerValue(timeLeftInSeconds, totalTimeInSeconds, levelState == LevelState::Paused);
}

engine::Routine HwChallengeLevelController::ShowTimeUpBanner() {
	engine::Log::Info("Showing time up banner");
	Ref<Component_Lumo_UITransition> banner = Hud::Instance()->TimeUpBanner->Get<Component_Lumo_UITransition>();
	banner->Show();
	AudioManager::Play(&AudioManager::SFX_Challenge_OutOfTime);
	if (Ref<Component_PlayingAudio> music = Music())
		music->FadeOut(1, 0, false);
	co_await engine::Seconds{1};
	if (!Game::InAChallengeArea())
		co_return;
	if (!IsPlaying()) {
		SetShown(banner, false);
		co_return;
	}
	banner->Hide();
	// A quick player has bought time from the clock already.
	if (levelState == LevelState::Finished)
		Hud::Instance()->ShowBuyTimePopup();
}

// ---- More time ----

float HwChallengeLevelController::GetTimeAwarded() const {
	return Game::Instance->CurrentLevel->Data->ChallengeTimeLimitSecondsPurchase;
}

void HwChallengeLevelController::SetFreeTimeBoostUsed() {
	hasReceivedFreeTimeBoost = true;
	HwSaveLoad::SaveEssentials();
}

void HwChallengeLevelController::OnExtraTimePurchased() {
	int price = GetTimeBoostCost();
	if (!Currencies::CanAfford(CurrencyID::Premium, price)) {
		Currencies::ShowNotEnoughPremiumCurrency(false);
		return;
	}
	Handover::InOneWrite([&] {
		if (hasReceivedFreeTimeBoost)
			numPurchasesMade++;
		else
			SetFreeTimeBoostUsed();
		Currencies::Charge(CurrencyID::Premium, price, EnumEconSpendType::BUY_TIME);
		AwardMoreTime(GetTimeAwarded());
		Game::Instance->CurrentLevel->Data->TimesExitedWithoutEnd++;
	});
	AudioManager::Play(&AudioManager::SFX_Challenge_TimeAdded);
	if (Ref<Component_PlayingAudio> music = Music())
		music->FadeIn(1, false);
}

void HwChallengeLevelController::OnExtraTimeCancelled() {
	if (IsTimeUp() && IsPlaying())
		Game::Instance->CurrentLevel->SetState(LevelStateID::Resetting);
}

// ---- The shop's tutorial ----

void HwChallengeLevelController::ShowShopTutorial() {
	if (WasShopTipRead() || ShopTutorialState != TutorialState::Disabled || HasDialog() || !IsPlaying())
		return;
	// With the tips switched off none shows, and the level must not wait for it.
	if (!TomeTip::ShowGameTip(SHOP_TIP))
		return;
	ShopTutorialState = TutorialState::ShowingGameTip;
	Currencies::UpdateShopPips();
}

void HwChallengeLevelController::UpdateShopTutorial() {
	if (!WasShopTipRead() || HasDialog() || !IsPlaying())
		return;
	ShopTutorialState = TutorialState::ShowShopButton;
	PopupManager::Show(ModalDialogDefinition::Create("ModalChallengeLevelsShopTutorial")->SetExternalTapClose(false),
					   PopupAdditionMode::STACK);
}

// The tutorial also ends for a player who closes its dialog and never sees the shop.
void HwChallengeLevelController::EndShopTutorialWhenDone() {
	bool isOver = ShopTutorialState == TutorialState::ShopIsOpen ||
				  (ShopTutorialState == TutorialState::ShowShopButton && !HasDialog());
	if (!isOver || Hud::Instance()->IsAnyShopShowing())
		return;
	ShopTutorialState = TutorialState::Disabled;
	// The shop has goods of its own for the tutorial.
	Component_Lumo_ShopMenu::ClearGrid();
	Currencies::UpdateShopPips();
}
