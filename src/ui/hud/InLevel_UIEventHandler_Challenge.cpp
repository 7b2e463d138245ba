// The dialogs of a challenge level: its intro and countdown, more time, and the way out.

#include "analytics/HwAnalyticsHelper.h"
#include "app/Game.h"
#include "economy/shops/Component_Lumo_ShopButton.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/ChallengeExitDefinition.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"

using Controller = HwChallengeLevelController;

namespace {

constexpr const char *COUNTDOWN = "ModalChallengeCountdown";

void SendFunnelStep(const std::string &step) {
	HwAnalyticsHelper::SendChallengeFunnelEvent(Game::Instance->CurrentLevel->ID, step,
												Controller::Instance()->TimeLeftInSeconds(),
												BrightmarrowAppConfig::CHALLENGE_LEVELS_OPTIONAL());
}

} // namespace

void InLevel_UIEventHandler::StartChallenge(const LevelData &level) {
	const ChallengeLevelData *stage = level.GetChallengeV2Data();
	Controller::Instance()->Init(stage ? stage->TimeLimit() : 0);
	PopupManager::Show(ModalDialogDefinition::Create("ModalChallengeIntro")
						   ->SetCallbacks(nullptr, {this, &InLevel_UIEventHandler::OnChallengeIntroClose}),
					   PopupAdditionMode::STACK);
	SetShown(UberShopButton, true);
	SendFunnelStep("start");
}

void InLevel_UIEventHandler::OnChallengeIntroClose() {
	auto countdown = ModalDialogDefinition::Create(COUNTDOWN)->SetExternalTapClose(false)->SetObscureScreen(false);
	if (Game::Instance->CurrentLevel->ShowLevelStartTipAndStartMusic())
		_waitingForTutorialComplete = countdown;
	else
		PopupManager::Show(countdown, PopupAdditionMode::STACK);
}

void InLevel_UIEventHandler::ShowBuyTimePopup() {
	if (!_isChallengeLevel)
		return;
	engine::Ref<Controller> clock = Controller::Instance();
	PopupManager::Show(
		ModalDialogDefinition::Create("ModalBuyTime")
			->SetCallbacks({clock, &Controller::OnExtraTimePurchased}, {clock, &Controller::OnExtraTimeCancelled})
			->SetExternalTapClose(false),
		PopupAdditionMode::STACK);
	SendFunnelStep("add_time");
}

void InLevel_UIEventHandler::ShowChallengeExit() {
	using Hud = InLevel_UIEventHandler;
	using Answer = engine::Callback<>;
	PopupManager::Show(std::make_shared<ChallengeExitDefinition>(Answer(this, &Hud::OnBuyItemsClicked_ChallengeExit),
																 Answer(this, &Hud::OnGetMoreTimeClicked_ChallengeExit),
																 Answer(this, &Hud::ExitAnyway)),
					   PopupAdditionMode::STACK);
	PopupManager::RemoveFromQueue(COUNTDOWN);
	SendFunnelStep("stuck");
}
