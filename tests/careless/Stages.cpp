/*
 * Builds the saved games from which the careless careers start. A table says how far each has
 * come, and Prepare turns one row into files. It empties the data folder and then runs a short
 * life, which wins levels, enters the camp, sets up dragons, land and currencies there, and quits.
 */
#include "careless/Stages.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/HwSaveLoad.h"
#include "support/services/LiveEvents.h"

namespace careless {

namespace {

constexpr Stage STAGES[] = {
	{.name = "neighbour",
	 .levelsWon = 12,
	 .dragonPower = 60,
	 .gems = 3000,
	 .hasWideCamp = true,
	 .tips = false,
	 .hasOlderFriendService = true},
	{.name = "stranger"},
	{.name = "veteran", .levelsWon = 100, .dragonPower = 160, .gems = 20000, .hasWideCamp = true, .tips = false},
	{.name = "beginner", .levelsWon = 4, .dragonPower = 3, .gems = 200},
	{.name = "pauper", .levelsWon = 9, .dragonPower = 26, .gems = 0, .hasOlderFriendService = true},
};

void WinLevels(size_t count) {
	for (const auto &[id, level] : LevelDataManager::LevelData) {
		// Homes, event levels and challenges don't use up the count: 4 wins the first four other
		// levels in the order of LevelData.
		if (count == 0 || level->IsAHomeArea || level->IsEventLevel() || level->IsChallenge)
			continue;
		count--;
		level->TimesWon = 1;
		level->MaxStarsAchieved = level->MaxStars();
		HwSaveLoad::SaveLevelStats(level->GetSaveDataObject(), level->LevelID);
	}
}

void WidenCamp() {
	engine::Ref<Board> board = Board::Instance();
	for (auto &[group, area] : board->m_fogMap->FogAreas)
		area->DEBUG_UnfogInstantly();
	Journey::Run(1);
	int count = 0;
	// Each eighth dead cell stays dead: of 20 cells, the 8th and the 16th are left and 18 are
	// healed.
	for (engine::Ref<Cell> cell : Board::Cells(board->DeadCells))
		if (++count % 8 != 0)
			cell->TryInstantHeal();
	Journey::Run(1);
}

} // namespace

std::span<const Stage> Stages() {
	return STAGES;
}

void Prepare(const Stage &stage) {
	using namespace engine;
	Files::Delete(Files::DataFolder());
	Files::MakeFolder(Files::DataFolder());
	// This follows the emptying of the folder, so that the preferences of the former game don't
	// live on in memory.
	Preferences::Reload();
	Live([&] {
		// Even a stranger's clock is set back to the beginning.
		Journey journey({.tips = false, .isStranger = stage.levelsWon == 0, .unixTime = TestEvent::NOW});
		// A stranger gets a single frame. The dragons, land and currencies of its row aren't
		// applied.
		if (stage.levelsWon == 0)
			return Engine::Step(Journey::FRAME);
		WinLevels(stage.levelsWon);
		journey.Enter("Level_Home");
		EventJourney::RaiseCampPowerTo(stage.dragonPower);
		if (stage.hasWideCamp)
			WidenCamp();
		Currencies::SetPremium(stage.gems);
		// The one number of gems serves for these currencies as well, so the pauper has none of
		// the three.
		for (CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone})
			Currencies::SetCurrencyAmount(currency, stage.gems, false);
		// Tips are off while the game is being prepared. The stage's own choice is set last.
		Game::TutorialOn = stage.tips;
		Engine::Quit();
	});
}

} // namespace careless
