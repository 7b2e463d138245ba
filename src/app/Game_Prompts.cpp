// What the game asks of the player by itself. Neither question has its dialog yet.

#include "app/Game.h"

bool Game::TryShowRatingDialog() {
	return false;
}

void Game::TryAskForNotificationPermission() {}
