/*
 * Holds the player's eggs in one global list, where an egg's state is nothing more than its name.
 * Adding, revealing, buying and loading change that list, and the queries derive names, state and
 * cost from it afresh. Updated tells listeners to read the list again; loading doesn't fire it,
 * and AddEgg does so only on request.
 */
#include "liveops/egg_bank/HwEggBankManager.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"

#include <algorithm>
#include <climits>

std::vector<HwEggBankManager::Egg> HwEggBankManager::CollectedEggs;
engine::Event<> HwEggBankManager::Updated;

namespace HwEggBankManager {

HwEggBankVariant GetAbTestVariant() {
	return BrightmarrowAppConfig::EGG_BANK_DATA();
}

bool IsFeatureActive() {
	return GetAbTestVariant().isEnabled;
}

// The price comes from a server, and no price may pay the player.
int GetCost() {
	HwEggBankVariant::Pricing pricing = GetAbTestVariant().pricing;
	// A price of 50 with 4 eggs costs 200, or 50 when flat. The product is taken in 64 bits so
	// that it can't overflow before the clamp brings it back into the range of an int.
	int64_t cost = int64_t(pricing.value) * (pricing.isFlat ? 1 : GetCollectedEggsCount());
	return int(std::clamp<int64_t>(cost, 0, INT_MAX));
}

Egg GetEggAt(int index) {
	return index >= 0 && index < GetCollectedEggsCount() ? CollectedEggs[size_t(index)] : nullptr;
}

std::vector<std::string> GetEggNames() {
	std::vector<std::string> names;
	for (const Egg &egg : CollectedEggs)
		names.push_back(egg->Name);
	return names;
}

std::string GetRandomEggName() {
	return Globals::RandomElement(GetEggNames());
}

bool HasUnopenedEggs() {
	return std::ranges::any_of(GetEggNames(), HwEggBankItemDefinition::IsUnopened);
}

bool HasDecisionEggs() {
	return std::ranges::any_of(GetEggNames(), HwEggBankItemDefinition::IsDecision);
}

bool AddEgg(bool updateInstantly) {
	if (GetCollectedEggsCount() >= MaxEggs)
		return false;
	CollectedEggs.push_back(std::make_shared<HwEggBankItemDefinition>());
	if (updateInstantly)
		ConfirmUpdate();
	return true;
}

void ConfirmUpdate() {
	Updated.Fire();
}

void Open(Egg data, const std::string &name) {
	data->Name = name;
	Updated.Fire();
}

HwRoyalEggBankContents OpenBank() {
	// The contents are taken before the clear, after which there would be no names and IsFull
	// would be false.
	HwRoyalEggBankContents contents{GetEggNames(), IsFull()};
	CollectedEggs.clear();
	Updated.Fire();
	return contents;
}

void LoadEggsFromSaveData(const std::vector<std::string> &listEggs) {
	CollectedEggs.clear();
	if (listEggs.size() > MaxEggs)
		engine::Log::Error("[EggBank] Tried to load more than MaxEggs from save data, count=" +
						   engine::ToText(int(listEggs.size())));
	// The limit counts saved entries, not accepted ones: if one of the first six names is unknown,
	// five eggs are loaded and a seventh doesn't move up.
	for (size_t i = 0; i < std::min<size_t>(listEggs.size(), MaxEggs); i++)
		if (MatchObjectDefinition::Definitions.ContainsKey(listEggs[i]))
			CollectedEggs.push_back(std::make_shared<HwEggBankItemDefinition>(listEggs[i]));
}

} // namespace HwEggBankManager
