/*
 * Decides whether the program may end, after one more try to write what the disk has refused. If
 * that fails for a player, MayQuit shows the dialog and holds the quit back. Both buttons lead
 * into MayQuit again through Engine::Quit: TryAgain as the player, who may be held back once more,
 * and Leave as the system, which is let go even if the write fails.
 */
#include "app/LastSave.h"

#include "app/FatalFailure.h"
#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/graphics/Window.h"
#include "engine/log/LogSink.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "sync/HwSyncManager.h"

using engine::Leaver;
using engine::Ref;

namespace {

Ref<engine::SceneObject> s_dialog;
bool s_hasFailed = false;

bool StoreRefused(Leaver leaver) {
	// Leave quits as the system, but the open dialog shows that a player is waiting.
	bool isPlayerThere = leaver == Leaver::Player || s_dialog;
	float patience = isPlayerThere ? ISyncCommand::PATIENCE_OF_PLAYERS : ISyncCommand::PATIENCE;
	HwSyncManager *store = HwSyncManager::InUse();
	bool isStored = store ? store->FlushRefused(patience) : HwSaveLoad::localManager->SaveRefused();
	// Preferences are saved first in this expression, so they are written even when the store has
	// failed.
	return engine::Preferences::Save() && isStored;
}

// It comes back when a further try has failed, so that the player sees an answer.
void ShowDialog() {
	if (Game::GameState != GameStateID::Error)
		Game::Instance->EndPlay();
	if (s_dialog)
		s_dialog->SetActive(false);
	else
		s_dialog = engine::Instantiate("LastSave");
	s_dialog->SetActive(true);
	engine::Window::AskForAttention();
}

} // namespace

bool LastSave::MayQuit(Leaver leaver) {
	// Nothing was played before the load has finished.
	if (!Game::IsLoaded())
		return true;
	bool isStored = StoreRefused(leaver);
	if (!isStored && leaver == Leaver::Player) {
		ShowDialog();
		return false;
	}
	HwSyncManager *store = HwSyncManager::InUse();
	// A last write that succeeds doesn't bring back what the store has dropped before, so that
	// counts as a failure too.
	s_hasFailed = !isStored || (store && store->HasDropped());
	if (s_hasFailed)
		engine::Log::TellTerminal("What was played since the last save is lost. " + FatalFailure::Reason());
	return true;
}

bool LastSave::HasFailed() {
	return s_hasFailed;
}

void LastSave::OnEnable() {
	bool isFull = engine::Files::IsDiskFull();
	m_anyReason->SetActive(!isFull);
	m_fullDisk->SetActive(isFull);
}

void LastSave::TryAgain() {
	engine::Engine::Quit(Leaver::Player);
}

void LastSave::Leave() {
	engine::Engine::Quit(Leaver::System);
}

void LastSave::Describe(engine::Description<LastSave> &d) {
	d.Field("anyReason", &LastSave::m_anyReason);
	d.Field("fullDisk", &LastSave::m_fullDisk);
	d.Operation("TryAgain", &LastSave::TryAgain);
	d.Operation("Leave", &LastSave::Leave);
}
REGISTER_COMPONENT(LastSave)
