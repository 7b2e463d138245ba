// What goes between the records of the player's settings and discoveries and the running game.

#include "app/player/Owners.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_Settings.h"
#include "ui/hud/Menu_ItemsDiscovered.h"

#include <algorithm>

std::shared_ptr<SaveData_Settings> SaveData_Settings::GetSaveDataObject() {
	return std::static_pointer_cast<SaveData_Settings>(Owners::Save(HwSaveLoad::SETTINGS));
}

// Sound and music follow in the load script that brings their managers.
void SaveData_Settings::InitSettingsFromSaveData() const {
	Owners::Load(LoadScriptID::LoadSettings, *this);
}

// Builds the record from the live definitions. A kind in a state other than the two tested here
// goes into neither list, so the save doesn't mention its state.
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

// A saved name without a definition is skipped, so a save may name kinds that the game no longer
// has. A kind that none of the lists names keeps the state it had before the call.
void SaveData_ObjectDefState::InitObjectDefStateFromSaveData() const {
	auto forEachKnown = [](const std::vector<std::string> &names, auto &&act) {
		for (const std::string &name : names)
			if (auto *definition = MatchObjectDefinition::Definitions.TryGetValue(name))
				act(*definition);
	};
	using Kind = engine::Def<MatchObjectDefinition>;
	forEachKnown(m_discoveredItems, [](Kind kind) { kind->m_discoveryState = DiscoveryItemStateID::Discovered; });
	// This pass comes after the discovered ones, so a name in both lists ends as just discovered.
	// These kinds also go back into the menu's list of new discoveries.
	forEachKnown(m_justDiscoveredItems, [](Kind kind) {
		kind->m_discoveryState = DiscoveryItemStateID::JustDiscoveredAndUnlockable;
		Menu_ItemsDiscovered::AddToNewDiscoveryList(kind);
	});
	// The list is emptied first, or a second load would add the same names again. It then holds
	// only names with a definition, and the next save writes just those.
	MatchObjectDefinition::TapArrow_EverTappedList.clear();
	forEachKnown(m_everTappedForTapArrows, [](Kind kind) {
		kind->EverTapped = true;
		MatchObjectDefinition::TapArrow_EverTappedList.push_back(kind->PrefabName);
	});
}
