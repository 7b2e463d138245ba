// Between the player's settings and discoveries and the running game.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "liveops/event/HwLeaderboardController.h"
#include "save/records/SaveData_Settings.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"

#include <algorithm>

std::shared_ptr<SaveData_Settings> SaveData_Settings::GetSaveDataObject() {
	auto data = std::make_shared<SaveData_Settings>();
	data->m_soundOn = AudioManager::IsSoundOn;
	data->m_musicOn = MusicManager::IsMusicOn;
	data->m_tutorialOn = Game::TutorialOn;
	data->m_noPurchaseModeOn = Game::NoPurchaseModeOn;
	data->m_performanceVsBatteryRatio = Modal_Battery::GetPerformanceAsFloat();
	data->m_tapConfirmOn = Game::TapConfirmSettingOn;
	data->m_campAutonomyOn = Game::CampAutonomyOn;
	data->m_playerName = HwLeaderboardController::PlayerName;
	data->m_preferDragonMerge = Game::PreferDragonMerge5;
	if (const Game *game = Game::Instance.Get()) {
		data->m_rvChaliceWatchCount = game->player.rvChaliceWatchCount;
		data->m_rvChaliceWatchTime = game->player.rvChaliceWatchTime;
		data->m_rvDragonSleepWatchCount = game->player.rvDragonSleepWatchCount;
		data->m_rvDragonSleepWatchTime = game->player.rvDragonSleepWatchTime;
	}
	return data;
}

// Sound and music follow in the load script that brings their managers.
void SaveData_Settings::InitSettingsFromSaveData() const {
	Game::TutorialOn = m_tutorialOn;
	Game::NoPurchaseModeOn = m_noPurchaseModeOn;
	Modal_Battery::InitPerformanceWithFloat(m_performanceVsBatteryRatio);
	Game::TapConfirmSettingOn = m_tapConfirmOn;
	Game::CampAutonomyOn = m_campAutonomyOn;
	Game::PreferDragonMerge5 = m_preferDragonMerge;
	if (Game *game = Game::Instance.Get()) {
		game->player.rvChaliceWatchCount = m_rvChaliceWatchCount;
		game->player.rvChaliceWatchTime = m_rvChaliceWatchTime;
		game->player.ResetRvChaliceCount();
		game->player.rvDragonSleepWatchCount = m_rvDragonSleepWatchCount;
		game->player.rvDragonSleepWatchTime = m_rvDragonSleepWatchTime;
		game->player.ResetRvDragonSleepCount();
	}
	HwLeaderboardController::PlayerName = m_playerName;
}

std::shared_ptr<SaveData_ObjectDefState> SaveData_ObjectDefState::GetSaveDataObject() {
	auto data = std::make_shared<SaveData_ObjectDefState>();
	for (const auto &[name, definition] : MatchObjectDefinition::Definitions) {
		if (definition->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable)
			data->m_justDiscoveredItems.push_back(definition->PrefabName);
		else if (definition->m_discoveryState == DiscoveryItemStateID::Discovered)
			data->m_discoveredItems.push_back(definition->PrefabName);
	}
	data->m_everTappedForTapArrows = MatchObjectDefinition::TapArrow_EverTappedList;
	return data;
}

void SaveData_ObjectDefState::InitObjectDefStateFromSaveData() const {
	auto forEachKnown = [](const std::vector<std::string> &names, auto &&act) {
		for (const std::string &name : names)
			if (auto *definition = MatchObjectDefinition::Definitions.TryGetValue(name))
				act(*definition);
	};
	using Kind = engine::Def<MatchObjectDefinition>;
	forEachKnown(m_discoveredItems, [](Kind kind) { kind->m_discoveryState = DiscoveryItemStateID::Discovered; });
	forEachKnown(m_justDiscoveredItems, [](Kind kind) {
		kind->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
		Menu_ItemsDiscovered::AddToNewDiscoveryList(kind);
	});
	MatchObjectDefinition::TapArrow_EverTappedList.clear();
	forEachKnown(m_everTappedForTapArrows, [](Kind kind) {
		kind->EverTapped = true;
		MatchObjectDefinition::TapArrow_EverTappedList.push_back(kind->PrefabName);
	});
}
