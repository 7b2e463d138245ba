// What the game asks of the player by itself. Neither question has its dialog yet.

#include "app/Game.h"

#include "foundation/NotBuilt.h"

bool Game::TryShowRatingDialog() {
	NotBuilt("screen");
	return false;
}

void Game::TryAskForNotificationPermission() {
	NotBuilt("screen");
}
