#include "app/Game.h"
#include "engine/input/Input.h"
#include "foundation/ConsoleCommandsNew.h"
#include "level/Level.h"
#include "ui/dialogs/DialogClosers.h"

bool Game::AndroidBackButtonOrESCPressed() {
	return ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress || engine::Input::KeyReleased(engine::Key::Back);
}

// A popup closes by itself.
void Game::Update_AndroidBackButtonPress() {
	if (!AndroidBackButtonOrESCPressed() || ModalDialogCounter::AreAnyPopupsShowing())
		return;
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	if (GameState == GameStateID::InLevel && CurrentLevel && CurrentLevel->State() == LevelStateID::Playing)
		Request_LoadWorldMap();
}
