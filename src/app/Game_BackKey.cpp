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
#include "level/LevelData.h"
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
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

bool Game::AndroidBackButtonOrESCPressed() {
	return ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress || engine::Input::KeyReleased(engine::Key::Back);
}

namespace {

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

// Closes one thing that lies open without being a popup. Whoever presses the key means that, and coming back to a level
// costs energy.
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

// Whether a question may come up a frame after its key. A second press in between has asked for it already.
bool CanAsk() {
	return !Game::IsChangingScenes && !ModalDialogCounter::AreAnyPopupsShowing();
}

} // namespace

static double s_lastPress = -1;

// A popup closes by itself.
void Game::Update_AndroidBackButtonPress() {
	if (GameState != GameStateID::WorldMap && GameState != GameStateID::InLevel &&
		GameState != GameStateID::InFriendCamp)
		return;
	if (!AndroidBackButtonOrESCPressed())
		return;
	// The second press of two quick ones was meant for what the first has closed, and coming back costs energy.
	constexpr double SECONDS_BETWEEN_PRESSES = 0.5;
	bool isSecondPress = engine::Clock::RealNow() - s_lastPress < SECONDS_BETWEEN_PRESSES;
	s_lastPress = engine::Clock::RealNow();
	if (ModalDialogCounter::AreAnyPopupsShowing())
		return;
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	if (CloseWhatLiesOpen() || (isSecondPress && GameState == GameStateID::InLevel))
		return;
	if (GameState == GameStateID::InFriendCamp)
		LoadLevel("Level_Home");
	else if (GameState == GameStateID::WorldMap)
		Quit();
	else if (CurrentLevel && CurrentLevel->State() == LevelStateID::Playing)
		Request_LoadWorldMap();
}

namespace {

// The question waits for the next frame: late in this one its closer would still see the key that has opened it.
engine::Routine AskToQuit(engine::Ref<Game> game) {
	namespace Script = ScriptLocalization::Script;
	co_await engine::NextFrame{};
	if (!CanAsk())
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
