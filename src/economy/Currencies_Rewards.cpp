// Sums of coins or stone as objects of the board.

#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "liveops/SpareOrb.h"

#include <algorithm>
#include <functional>

namespace Currencies {

std::vector<std::string> GetCurrencyRewards(const std::unordered_map<int, std::string> &currencyToPrefabDict,
											int targetCurrency) {
	std::vector<int> values;
	for (const auto &[value, prefab] : currencyToPrefabDict)
		if (value > 0)
			values.push_back(value);
	std::ranges::sort(values, std::greater());
	std::vector<std::string> rewards;
	for (int value : values) {
		int count = std::max(targetCurrency / value, 0);
		rewards.insert(rewards.end(), size_t(count), currencyToPrefabDict.at(value));
		targetCurrency -= count * value;
	}
	return rewards;
}

void CreateCurrencyInCamp(CurrencyID currency, int amount) {
	if (amount <= 0) {
		Globals::ReportError("CreateCurrencyInCamp() has requested value of " + engine::ToText(amount));
		return;
	}
	if (currency != CurrencyID::Emblems && currency != CurrencyID::Stone) {
		Globals::ReportError("Only Coins and Stone are supported by CreateCurrencyInCamp()");
		return;
	}
	CategoryID category = currency == CurrencyID::Emblems ? CategoryID::Coins : CategoryID::StoneBricks;
	std::unordered_map<int, std::string> prefabs;
	for (const auto &[name, definition] : MatchObjectDefinition::Definitions)
		if (definition->HasCategory(category) && int(definition->Strength) > 0)
			prefabs.try_emplace(int(definition->Strength), name);

	std::vector<std::string> rewards = GetCurrencyRewards(prefabs, amount);
	if (rewards.empty())
		return;
	if (!Handover::IsCampAtHand()) {
		for (const std::string &reward : rewards)
			SaveLoad::AddItemToSavedBringHomeRewards(reward);
		return;
	}
	engine::Vec2 centre = Globals::GetScreenCenter_WorldSpace().XY();
	if (engine::Ref<LootOrb> spare = SpareOrbNear(centre)) {
		for (const std::string &reward : rewards)
			spare->AddTreasure(reward);
		return;
	}
	engine::Ref<DrawnObject> orb = LootOrb::Create(rewards.front());
	engine::Ref<LootOrb> contents = orb->Get<LootOrb>();
	for (size_t i = 1; i < rewards.size(); i++)
		contents->AddTreasure(rewards[i]);
	orb->SetRootPosition(centre);
	orb->UpdateZ(true);
	// The orb takes its square now, so that the next one of this frame knows whether any is left.
	Globals::SwoopDropToFreeMetaCell(orb);
}

} // namespace Currencies
