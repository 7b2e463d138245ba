#include "app/Game.h"
#include "devtools/ConsoleCommandsNew.h"
#include "engine/input/Input.h"
#include "level/Level.h"
#include "ui/dialogs/DialogClosers.h"

bool Game::AndroidBackButtonOrESCPressed() {
	return ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress || engine::Input::KeyReleased(engine::Key::Back);
}

// A popup closes by itself.
void Game::Update_AndroidBackButtonPress() {
	if (GameState != GameStateID::InLevel || !AndroidBackButtonOrESCPressed() || ModalDialogCounter::AreAnyPopupsShowing())
		return;
	if (CurrentLevel && CurrentLevel->State() == LevelStateID::Playing) {
		ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
		Request_LoadWorldMap();
	}
}
