/*
 * Weak, empty versions of the quit, permission and feedback steps: a call to Quit() returns and
 * the game runs on.
 */
#include "app/Game.h"
#include "awaited/Awaited.h"

AWAITED void Game::Quit() {}
AWAITED void Game::AndroidQuitConfirmed() {}
AWAITED void Game::TryAskForNotificationPermission() {}
// False tells the caller that no rating dialog was shown.
AWAITED bool Game::TryShowRatingDialog() {
	return {};
}
AWAITED void Game::ShowPreRateDialog() {}
AWAITED void Game::Event_ContactUsTapped() {}
AWAITED void Game::Event_EmailNegativeFeedbackRequested() {}
