/*
 * Keeps the banked eggs in one list, capped at MaxEggs, and tells listeners of changes through
 * Updated.
 */
#include "liveops/retention/HwEggBankManager.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Log.h"
#include "engine/text/Numbers.h"
#include "framework/BrightmarrowAppConfig.h"

std::vector<HwEggBankItemDefinition> HwEggBankManager::CollectedEggs;
engine::Event<> HwEggBankManager::Updated;

namespace HwEggBankManager {

bool IsFeatureActive() {
	return BrightmarrowAppConfig::EGG_BANK_DATA().isEnabled;
}

// The new egg starts as InitialEgg, the default of its Name. Without updateInstantly, listeners
// hear nothing until ConfirmUpdate.
bool AddEgg(bool updateInstantly) {
	if (GetCollectedEggsCount() >= MaxEggs)
		return false;
	CollectedEggs.emplace_back();
	if (updateInstantly)
		ConfirmUpdate();
	return true;
}

void ConfirmUpdate() {
	Updated.Fire();
}

void LoadEggsFromSaveData(const std::vector<std::string> &listEggs) {
	CollectedEggs.clear();
	if (listEggs.size() > MaxEggs)
		engine::Log::Error("[EggBank] Tried to load more than MaxEggs from save data, count=" +
						   engine::ToText(int(listEggs.size())));
	// The cap counts names before unknown ones are skipped: of 8 names with one unknown among the
	// first 6, 5 eggs remain.
	for (size_t i = 0; i < std::min<size_t>(listEggs.size(), MaxEggs); i++)
		if (MatchObjectDefinition::Definitions.ContainsKey(listEggs[i]))
			CollectedEggs.push_back({listEggs[i]});
}

} // namespace HwEggBankManager
