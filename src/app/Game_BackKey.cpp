// The back key, and the way out of the game.

#include "app/Game.h"
#include "board/behaviours/Component_ConfirmButton.h"
#include "board/behaviours/Component_Lumo_DirectUpgrade.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/GuideBubbles.h"
#include "ui/tips/TomeTip.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/HwIvroHud.h"
#include "world/map/WorldMap_UIEventHandler.h"

bool Game::AndroidBackButtonOrESCPressed() {
	return ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress || engine::Input::KeyReleased(engine::Key::Back);
}

namespace {

// Who presses twice in haste means to close something, not to leave the level, which costs energy to come back to.
constexpr double SECONDS_TO_STAY = 0.5;
double s_lastClosing = -SECONDS_TO_STAY;

bool SwitchOff(engine::Ref<engine::SceneObject> panel) {
	if (!panel || !panel->IsActive())
		return false;
	panel->SetActive(false);
	return true;
}

bool FadeOut(engine::Ref<Component_Lumo_UITransition> panel) {
	if (!panel || !panel->IsShowing())
		return false;
	panel->Hide();
	return true;
}

// Closes one thing that lies open without being a popup.
bool CloseWhatLiesOpen() {
	if (TomeTip::LeadOn())
		return true;
	// A takeover waits for its button, and any other cinematic ends by itself.
	if (engine::Ref<HwCinematicController> cinematic = HwCinematicController::Playing()) {
		cinematic->OnOKClicked();
		return true;
	}
	if (engine::Ref<Component_ConfirmButton> question = engine::Scenes::FindFirst<Component_ConfirmButton>()) {
		question->Get<Component_Lumo_CloseWithExternalTap>()->Hide();
		return true;
	}
	if (engine::Ref<Component_Lumo_DirectUpgrade> upgrade = engine::Scenes::FindFirst<Component_Lumo_DirectUpgrade>())
		return SwitchOff(upgrade->Object());
	if (Game::InWorld()) {
		if (!WorldMap_UIEventHandler::Exists())
			return false;
		engine::Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
		return FadeOut(hud->LevelInfoPanelScript->Transitioner) || SwitchOff(hud->ivroHud->genericBubble->Object());
	}
	if (!InLevel_UIEventHandler::Exists())
		return false;
	engine::Ref<InLevel_UIEventHandler> hud = InLevel_UIEventHandler::Instance();
	if (SwitchOff(hud->Universal_Goals_InfoPanel)) {
		hud->HideGoalInfoPanel();
		return true;
	}
	return SwitchOff(hud->FogGoals_InfoPanel) || SwitchOff(hud->FogGoals_PremiumLand_InfoPanel) ||
		   (hud->ToWinPanel && FadeOut(hud->ToWinPanel->m_transitioner));
}

} // namespace

// A popup closes by itself.
void Game::Update_AndroidBackButtonPress() {
	if (GameState != GameStateID::WorldMap && GameState != GameStateID::InLevel &&
		GameState != GameStateID::InFriendCamp)
		return;
	if (!AndroidBackButtonOrESCPressed())
		return;
	double now = engine::Clock::RealNow();
	bool isPopupShowing = ModalDialogCounter::AreAnyPopupsShowing();
	if (!isPopupShowing)
		ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	if (isPopupShowing || CloseWhatLiesOpen()) {
		s_lastClosing = now;
		return;
	}
	if (GameState == GameStateID::InFriendCamp)
		LoadLevel("Level_Home");
	else if (GameState == GameStateID::WorldMap)
		Quit();
	else if (CurrentLevel && CurrentLevel->State() == LevelStateID::Playing && now >= s_lastClosing + SECONDS_TO_STAY)
		Request_LoadWorldMap();
}

namespace {

// The question waits for the next frame: late in this one its closer would still see the key that has opened it. A
// second press in between has asked already.
engine::Routine AskToQuit(engine::Ref<Game> game) {
	namespace Script = ScriptLocalization::Script;
	co_await engine::NextFrame{};
	if (Game::IsChangingScenes || ModalDialogCounter::AreAnyPopupsShowing())
		co_return;
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   Script::Android_BackExitConfirm_Header(), Script::Android_BackExitConfirm_Body(),
						   Script::Button_Exit(), true, {game, &Game::AndroidQuitConfirmed}),
					   PopupAdditionMode::STACK);
}

} // namespace

void Game::Quit() {
	StartRoutine(AskToQuit(this), "AskToQuit");
}

// The engine's end brings the shutdown tasks, as a closed window does.
void Game::AndroidQuitConfirmed() {
	engine::Engine::Quit(engine::Leaver::Player);
}
