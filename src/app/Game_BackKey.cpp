// The back key, and the way out of the game.

#include "app/Game.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/tips/TomeTip.h"

bool Game::AndroidBackButtonOrESCPressed() {
	return ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress || engine::Input::KeyReleased(engine::Key::Back);
}

// A popup closes by itself.
void Game::Update_AndroidBackButtonPress() {
	if (GameState != GameStateID::WorldMap && GameState != GameStateID::InLevel &&
		GameState != GameStateID::InFriendCamp)
		return;
	if (!AndroidBackButtonOrESCPressed() || ModalDialogCounter::AreAnyPopupsShowing())
		return;
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	// A tip is no popup, but whoever presses the key means the tip, and coming back to a level costs energy.
	if (TomeTip::LeadOn())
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
	if (Game::IsChangingScenes)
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
