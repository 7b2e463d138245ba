// The way from the map into a level, and its price in energy.

#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "engine/text/Format.h"
#include "foundation/AndroidBackPathItem.h"
#include "foundation/Globals.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"

#include <algorithm>
#include <utility>

// Each exit without an end adds to the price, as long as there is something to come back to.
static int CostAfter(int exits, const LevelData &level) {
	// With a base cost of 5 and two exits the price is 7, unless the energy cap is lower. A level
	// that costs nothing stays free however often it is left.
	return level.EnergyCost < 1 ? 0 : std::min(level.EnergyCost + exits, Currencies::CurrencyCaps[CurrencyID::Energy]);
}

// Exits count only while a save file exists; without one the level begins anew at its base cost.
int WorldMapManager::GetEnergyCost(const std::string &levelID) {
	engine::Def<LevelData> level = LevelDataManager::LevelData[levelID];
	return CostAfter(Level::LevelSaveFileExists(levelID) ? level->TimesExitedWithoutEnd : 0, *level);
}

// Tells the price of coming back after an exit that isn't counted yet, hence the added 1: a base
// cost of 5 with one earlier exit gives 7. Starting over, or a level that doesn't save, gives 5.
int WorldMapManager::GetEnergyCostOfReturn(const LevelData &level, bool startsOver) {
	return CostAfter(level.Saves && !startsOver ? level.TimesExitedWithoutEnd + 1 : 0, level);
}

// Returns true once the level is being loaded, and false if a dialog was shown instead, in which
// case no energy has been taken.
bool WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(const std::string &levelID, bool addToBackStack,
															 engine::Ref<Component_Lumo_UITransition> transitionToHide,
															 Location location) {
	engine::Def<LevelData> level = LevelDataManager::LevelData[levelID];
	if (Level::LevelSaveFileExists(levelID)) {
		if (level->IsAHomeArea)
			Component_Lumo_PremiumCurrencyMenu::FetchPrices();
		int savedVersion = Level::GetSaveFileMapVersion_IfSaveExists(levelID);
		if (savedVersion != level->MapVersion && !level->IsAHomeArea) {
			if (transitionToHide)
				transitionToHide->Hide();
			// A save made for another version of the map is given up, so the next try finds no
			// save and pays the base cost.
			Level::DeleteSaveFileAndBackup(levelID);
			if (location)
				location->HideInProgressText();
			PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
								   ScriptLocalization::Script::Dialog_LevelUpdated_Title(),
								   ScriptLocalization::Script::Dialog_LevelUpdated_Body()),
							   PopupAdditionMode::STACK);
			return false;
		}
		// Only a home area gets here with a differing version. Its save is kept, and the entry
		// goes on after the report.
		if (savedVersion != level->MapVersion)
			Globals::RecordException(
				"UnexpectedLevelVersion",
				engine::Format("Camp had unexpected version={0}, expected={1}", savedVersion, level->MapVersion));
	}

	int cost = GetEnergyCost(levelID);
	if (cost > 0) {
		if (!Currencies::CanAfford(CurrencyID::Energy, cost)) {
			Currencies::ShowNotEnoughEnergyDialog(cost);
			return false;
		}
		Currencies::Charge(CurrencyID::Energy, cost);
		HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Energy, EnumEconSpendType::PLAY_LEVEL, levelID, nullptr, -1,
											  cost, "", "");
	}
	// Set for a free entry too, so that 0 replaces the price of an earlier entry and
	// ReturnEnergyOfEntry can't pay that one back.
	EnergyOfEntry = cost;
	// A level may be entered while no map manager exists; then there is nowhere to note it.
	if (Exists())
		Instance()->mostRecentLevelId = levelID;
	if (addToBackStack)
		AndroidBackPathItem::AddWorldMap();
	Game::Instance->LoadLevel(levelID);
	return true;
}

void WorldMapManager::ReturnEnergyOfEntry() {
	// The exchange leaves 0 behind, so a second call for the same entry returns nothing.
	if (int energy = std::exchange(EnergyOfEntry, 0))
		Currencies::SetEnergy(Currencies::Energy() + energy);
}
