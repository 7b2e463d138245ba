// The dialogs of a challenge level: its intro and countdown, more time, and the way out.

#include "app/Game.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "level/ChallengeExitDefinition.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/challenge/Challenges.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

using Controller = HwChallengeLevelController;

namespace {

constexpr const char *COUNTDOWN = "ModalChallengeCountdown";
constexpr const char *BUY_TIME = "ModalBuyTime";

} // namespace

void InLevel_UIEventHandler::StartWithoutClock(const LevelData &level) {
	SetShown(LevelTimer, false);
	if (Controller::Exists())
		Controller::Instance()->SetAsDisabled();
	// Nothing is left to explain in a level that was saved with its win.
	if (!Game::Instance->CurrentLevel->ReloadIntoLevelAllowed())
		return;
	if (!Game::Instance->CurrentLevel->ShowLevelStartTipAndStartMusic() && !level.IsEventLevel())
		ShowGoalBubble();
}

void InLevel_UIEventHandler::StartChallenge(const LevelData &level) {
	// A challenge that was saved with its win goes straight back to the map.
	if (!Game::Instance->CurrentLevel->ReloadIntoLevelAllowed()) {
		Controller::Instance()->Deactivate();
		return;
	}
	Controller::Instance()->Init(Challenges::TimeLimitOf(level));
	PopupManager::Show(ModalDialogDefinition::Create("ModalChallengeIntro")
						   ->SetCallbacks(nullptr, {this, &InLevel_UIEventHandler::OnChallengeIntroClose}),
					   PopupAdditionMode::STACK);
	SetShown(UberShopButton, true);
	Challenges::SendFunnelStep("start");
}

void InLevel_UIEventHandler::OnChallengeIntroClose() {
	// The level's name would hang over the clock that the tip points out.
	if (HeadlineGeneric_Transitioner)
		HeadlineGeneric_Transitioner->HideImmediate();
	auto countdown = ModalDialogDefinition::Create(COUNTDOWN)->SetExternalTapClose(false)->SetObscureScreen(false);
	if (Game::Instance->CurrentLevel->ShowLevelStartTipAndStartMusic())
		_waitingForTutorialComplete = countdown;
	else
		PopupManager::Show(countdown, PopupAdditionMode::STACK);
}

void InLevel_UIEventHandler::ShowBuyTimePopup() {
	// The offer may be open already when the time runs out, and it is made only once.
	auto isOffer = [](const ModalDialogDefinition::Shared &dialog) { return dialog->PrefabName == BUY_TIME; };
	if (!_isChallengeLevel || std::ranges::any_of(PopupManager::ModalDialogs, isOffer))
		return;
	engine::Ref<Controller> clock = Controller::Instance();
	PopupManager::Show(
		ModalDialogDefinition::Create(BUY_TIME)
			->SetCallbacks({clock, &Controller::OnExtraTimePurchased}, {clock, &Controller::OnExtraTimeCancelled})
			->SetExternalTapClose(false),
		PopupAdditionMode::STACK);
	Challenges::SendFunnelStep("add_time");
}

void InLevel_UIEventHandler::ShowChallengeExit() {
	using Hud = InLevel_UIEventHandler;
	using Answer = engine::Callback<>;
	PopupManager::Show(std::make_shared<ChallengeExitDefinition>(Answer(this, &Hud::OnBuyItemsClicked_ChallengeExit),
																 Answer(this, &Hud::OnGetMoreTimeClicked_ChallengeExit),
																 Answer(this, &Hud::ExitAnyway)),
					   PopupAdditionMode::STACK);
	PopupManager::RemoveFromQueue(COUNTDOWN);
	Challenges::SendFunnelStep("stuck");
}
