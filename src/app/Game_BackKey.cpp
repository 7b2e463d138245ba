#include "app/Game.h"
#include "engine/input/Input.h"
#include "foundation/ConsoleCommandsNew.h"
#include "foundation/NotBuilt.h"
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
	NotBuilt("screen");  // The key only leaves levels; it walks no back path.
	NotBuilt("friends"); // It leaves a friend's camp.
	if (GameState == GameStateID::InLevel && CurrentLevel && CurrentLevel->State() == LevelStateID::Playing)
		Request_LoadWorldMap();
}
