// Going back along the recorded path. No key leads here: the game's own back key only leaves the place.

#include "app/Game.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/ConsoleCommandsNew.h"
#include "level/Level.h"
#include "ui/dialogs/DialogClosers.h"
#include "world/map/WorldMapManager.h"

// Drops the steps that lead to where the player already is, for going back to them would change
// nothing.
void AndroidBackPathItem::CleanLastItemsIfDupesOfCurrentLocation() {
	auto isHere = [](const AndroidBackPathItem &step) {
		if (step.Type == AndroidBackPathItemTypeID::LoadWorldMap)
			return Game::InWorld();
		return Game::Instance->CurrentLevel && Game::Instance->CurrentLevel->ID == step.TargetLevelID;
	};
	// One check isn't enough: once a finished level is taken out from between two map steps, these
	// lie side by side.
	while (!BackButtonStack.empty() && isHere(BackButtonStack.back()))
		BackButtonStack.pop_back();
}

void AndroidBackPathItem::AndroidBackButtonPressed() {
	engine::Ref<Game> game = Game::Instance;
	if (ModalDialogCounter::AreAnyPopupsShowing() ||
		(game->CurrentLevel && game->CurrentLevel->State() != LevelStateID::Playing))
		return;
	// Cleared only past the checks above, so a simulated press that meets a popup stays pending.
	ConsoleCommandsNew::TEST_SimulateAndroidBackButtonPress = false;
	CleanLastItemsIfDupesOfCurrentLocation();
	if (BackButtonStack.empty()) {
		game->Quit();
		return;
	}
	// A copy, because the step leaves the stack before it is used. If the level can't be entered,
	// the copy goes back on top and the path is as before.
	AndroidBackPathItem step = BackButtonStack.back();
	BackButtonStack.pop_back();
	if (step.Type == AndroidBackPathItemTypeID::LoadWorldMap)
		game->Request_LoadWorldMap();
	else if (!WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(step.TargetLevelID, false))
		BackButtonStack.push_back(step);
	TryPrintDebugBackButtonStack();
}
