#include "app/AndroidBackPathItem.h"
#include "app/Game.h"
#include "awaited/Awaited.h"
#include "engine/input/Input.h"

AWAITED void Game::LoadLevel(const std::string &levelID) {}
AWAITED void Game::Request_LoadWorldMap() {}
AWAITED void Game::Request_LoadWorldMap(bool saveState) {}
AWAITED void Game::Request_LoadHome(bool fallbackToWorld) {}
AWAITED void Game::LoadFriendCamp(std::shared_ptr<HwUserModel> user, std::shared_ptr<HwFriendCamp> campData) {}
AWAITED void Game::ReloadFromSave() {}
AWAITED void Game::PreSceneChange(bool saveState) {}
AWAITED void Game::FlushAndLoadScene(SceneID sceneId, const std::string &loadText) {}
AWAITED void Game::LoadCorvaScene(SceneID scene, const std::string &loadText) {}
AWAITED engine::Routine Game::LoadScene(std::string sceneName, engine::Callback<> onLoad) {
	co_return;
}
AWAITED void Game::LoadLevelBlocking(const std::string &levelId, engine::Callback<bool> callback) {}
AWAITED void Game::LoadLevelNonBlocking(const std::string &levelId, engine::Callback<bool> callback) {}
AWAITED void Game::ShowScreenTransition(const std::string &text) {}
AWAITED void Game::HideScreenTransition() {}
AWAITED void Game::SetScreenTransitionProgress(float progress, const std::string &text) {}
AWAITED void Game::SceneExitCleanup() {}
AWAITED void Game::SceneChangeCleanup() {}
AWAITED void Game::OnUpdatePressed() {}
AWAITED bool Game::AndroidBackButtonOrESCPressed() {
	return engine::Input::KeyReleased(engine::Key::Back);
}
AWAITED void Game::Quit() {}
AWAITED void Game::AndroidQuitConfirmed() {}
AWAITED void Game::TryAskForNotificationPermission() {}
AWAITED bool Game::TryShowRatingDialog() {
	return {};
}
AWAITED void Game::ShowPreRateDialog() {}
AWAITED void Game::Event_ContactUsTapped() {}
AWAITED void Game::Event_EmailNegativeFeedbackRequested() {}
AWAITED void AndroidBackPathItem::AddWorldMap() {}
