// Commands for saves, timers, tips and chests.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "devtools/commands/Subjects.h"
#include "engine/log/Log.h"
#include "foundation/DEBUG.h"
#include "foundation/QDConsts.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "ui/tips/TomeTip.h"

namespace ConsoleCommandsNew {
namespace {

void DeleteSavedVictoryChests() {
	VictoryChestManager::DeleteChestsInventory();
	// The record is gathered after the deletion, so that what is saved is the state without the
	// chests.
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

void ResetTutorial() {
	// The progress of the tips, the saved tutorial data and the tracking are reset separately, so
	// a full reset needs all three calls.
	TomeTip::ResetAllProgress();
	HwSaveLoad::ClearTutorialData();
	Track::ResetTutorial();
}

void ShowTutorial(const std::string &id) {
	// The switch goes back also when the tip throws.
	struct Repeats {
		~Repeats() { DEBUG::Tips_AllowRepeats = before; }
		// The exchange sets the switch and hands back its old value, so a switch that was already
		// on stays on afterwards.
		bool before = std::exchange(DEBUG::Tips_AllowRepeats, true);
	} repeats;
	// Repeats are allowed only while this call runs, for the switch goes back as the function
	// ends.
	TomeTip::ShowDialog(id);
}

void DumpTimerData() {
	// The default is empty, so a missing entry and an empty one both print NULL.
	std::string text = HwServices::GetDB()->GetString(QDConsts::PERSISTENCY_KEY__TIMER_MANAGER_DATA, "");
	engine::Log::Info(text.empty() ? "DumpTimerData: NULL" : "DumpTimerData:\n" + text);
}

void RemoveTimersFromDisk() {
	ITimerService *timers = HwServices::GetTimerService();
	for (const std::string &id : timers->GetTimerIDList())
		timers->RemoveTimer(id);
}

} // namespace

void AddSaveCommands(CommandTable &table) {
	// One condition covers the whole subject: CommandTable::Run calls none of these until the game
	// is loaded.
	table.OnlyWhen(Game::IsLoaded)
		.Add("DeleteAllSaves", SaveLoad::DELETE_ALL_SAVES)
		.Add("DeleteSavedVictoryChests", DeleteSavedVictoryChests)
		.Add("ResetTutorial", ResetTutorial)
		.Add("ShowTutorial", ShowTutorial)
		.Add("DumpTimerData", DumpTimerData)
		.Add("RemoveTimersFromDisk", RemoveTimersFromDisk)
		.Add("SpawnNextDailyChest", HwDailyChestsManager::FastForwardToNextChest);
}

} // namespace ConsoleCommandsNew
