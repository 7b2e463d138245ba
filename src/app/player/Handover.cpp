#include "app/player/Handover.h"

#include "app/Game.h"
#include "engine/files/Preferences.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "save/SaveSwitches.h"

namespace Handover {

namespace {

bool s_isUnderWay = false;

bool RunGuarded(const engine::Callback<> &work, const char *failure) {
	try {
		work();
		return true;
	} catch (const std::exception &e) {
		Globals::ReportError(e, failure);
		return false;
	}
}

// A level that is being left is already stored as it should stay.
bool IsLevelBeingPlayed() {
	return Game::GameState == GameStateID::InLevel && !Game::IsChangingScenes && Game::InLevelOrHome();
}

void SaveAll() {
	// Before the load has finished the owners hold their start values.
	if (!Game::IsLoaded() || SaveLoad::SAVE_DISABLED())
		return;
	if (IsLevelBeingPlayed() && Game::Instance->CurrentLevel->Data->Saves)
		HwSaveLoad::AutoSaveLevel();
	else
		HwSaveLoad::SaveEssentials();
}

} // namespace

bool InOneWrite(const engine::Callback<> &change) {
	if (s_isUnderWay)
		return RunGuarded(change, "A handover broke off.");

	s_isUnderWay = true;
	engine::Preferences::HoldBack(true);
	bool isWhole = false;
	bool isStored = false;
	auto changeAndSave = [&] {
		isWhole = RunGuarded(change, "A handover broke off.");
		isWhole = RunGuarded(SaveAll, "A handover could not be saved.") && isWhole;
	};
	// Ending the game over a full disk would take away what the player has just paid for.
	RunGuarded([&] { isStored = HwSaveLoad::InOneWrite(changeAndSave, HwSaveLoad::FailedWrite::GoesWithTheNext); },
			   "A handover could not be stored.");
	// The key-value store finds again only what it has listed.
	if (HwServices::isReady())
		HwServices::GetDB()->PersistData();
	engine::Preferences::HoldBack(false);
	s_isUnderWay = false;

	if (isStored)
		engine::Preferences::LetGo();
	else
		Globals::ReportError("A handover could not be stored. The next save will try again.");
	return isWhole && isStored;
}

bool CanBeStored() {
	bool isStored = false;
	RunGuarded([&] { isStored = HwSaveLoad::InOneWrite(SaveAll, HwSaveLoad::FailedWrite::IsKnownSoon); },
			   "The game could not be stored before a payment.");
	return isStored;
}

void Garnish(const engine::Callback<> &show) {
	RunGuarded(show, "A handover could not be shown.");
}

bool IsCampAtHand() {
	return IsLevelBeingPlayed() && Game::InHomeCampArea();
}

} // namespace Handover
