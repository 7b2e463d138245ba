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

namespace {

using Prefabs = std::unordered_map<int, std::string>;

// The objects that are worth the target together, as pairs of a value and a count. The dearest come first.
std::vector<std::pair<int, int>> Change(const Prefabs &prefabs, int target) {
	// Splits greedily from the largest value down. With values 20, 5 and 1, a target of 47 gives
	// two, one and two objects. A rest smaller than the least value is dropped, so the sum may
	// stay below the target.
	std::vector<std::pair<int, int>> change;
	// Skipping values of 0 and less keeps the division below from dividing by zero.
	for (const auto &[value, prefab] : prefabs)
		if (value > 0)
			change.emplace_back(value, 0);
	// The greedy split relies on this order, since the map has none. Values are unique keys, so
	// the counts never decide it.
	std::ranges::sort(change, std::greater());
	for (auto &[value, count] : change) {
		// A negative target would give negative counts; with the lower bound it gives no objects
		// at all.
		count = std::max(target / value, 0);
		target -= count * value;
	}
	return change;
}

Prefabs ObjectsOf(CurrencyID currency) {
	// Every currency other than Emblems is looked up as stone bricks, so a caller has to sort out
	// the others itself.
	CategoryID category = currency == CurrencyID::Emblems ? CategoryID::Coins : CategoryID::StoneBricks;
	Prefabs prefabs;
	// If several kinds share a strength, the first one met stays and the later ones are ignored,
	// as one object per value is enough for the split.
	for (const auto &[name, definition] : MatchObjectDefinition::Definitions)
		if (definition->HasCategory(category) && int(definition->Strength) > 0)
			prefabs.try_emplace(int(definition->Strength), name);
	return prefabs;
}

} // namespace

namespace Currencies {

std::vector<std::string> GetCurrencyRewards(const Prefabs &currencyToPrefabDict, int targetCurrency) {
	std::vector<std::string> rewards;
	// The values come from this same dictionary, so at() finds each of them.
	for (auto [value, count] : Change(currencyToPrefabDict, targetCurrency))
		rewards.insert(rewards.end(), size_t(count), currencyToPrefabDict.at(value));
	return rewards;
}

// Gives the number of objects and not their worth, from the same split as GetCurrencyRewards but
// without building the names.
int64_t CountCurrencyRewards(const Prefabs &currencyToPrefabDict, int targetCurrency) {
	int64_t sum = 0;
	for (auto [value, count] : Change(currencyToPrefabDict, targetCurrency))
		sum += count;
	return sum;
}

int64_t CountOverflowInCamp(CurrencyID currency, int amount) {
	// The sum is made in 64 bits so that a large amount can't overflow. With 90 held, 30 coming
	// and a cap of 100, the overflow is 20.
	int64_t overflow = int64_t(GetCurrencyAmount(currency)) + amount - CurrencyCaps[currency];
	if (currency == CurrencyID::Premium || overflow <= 0)
		return 0;
	// A purse that is already above its cap would count its old surplus too. With 120 held, 10
	// coming and a cap of 100 the overflow is 30, but only the 10 that are coming can turn into
	// objects.
	return CountCurrencyRewards(ObjectsOf(currency), int(std::min<int64_t>(overflow, amount)));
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
	std::vector<std::string> rewards = GetCurrencyRewards(ObjectsOf(currency), amount);
	// The list is empty when the amount is less than the smallest object or no kind fits, and
	// rewards.front() below needs at least one entry.
	if (rewards.empty())
		return;
	// While the camp can't be reached, the rewards go into the save instead of onto the board.
	if (!Handover::IsCampAtHand())
		return SaveLoad::AddItemsToSavedBringHomeRewards(rewards);
	engine::Vec2 centre = Globals::GetScreenCenter_WorldSpace().XY();
	// An orb that is already near the centre takes the whole list, so no further one has to find a
	// square.
	if (engine::Ref<LootOrb> spare = SpareOrbNear(centre)) {
		for (const std::string &reward : rewards)
			spare->AddTreasure(reward);
		return;
	}
	// The first reward goes in as the orb is created, which is why the loop below starts at 1.
	engine::Ref<DrawnObject> orb = LootOrb::Create(rewards.front());
	engine::Ref<LootOrb> contents = orb->Get<LootOrb>();
	for (size_t i = 1; i < rewards.size(); i++)
		contents->AddTreasure(rewards[i]);
	orb->SetRootPosition(centre);
	orb->UpdateZ(true);
	// The orb takes its square now, so that the next one of this frame knows whether any is left.
	Globals::SwoopDropToFreeMetaCell(orb);
}

void CreditInFull(CurrencyID currency, int amount, EnumEconEarnType type, std::shared_ptr<QDCRMOffer> offer) {
	// What arrived is measured by the purse itself, as the credit's own result stays inside the
	// lambda. With 95 of 100 held and 20 credited, the purse gains 5 and the other 15 become
	// objects in the camp.
	int before = GetCurrencyAmount(currency);
	// The purse has the amount before anybody hears of it.
	Handover::Garnish([&] { Credit(currency, amount, type, nullptr, nullptr, std::move(offer)); });
	int rest = amount - (GetCurrencyAmount(currency) - before);
	if (rest > 0 && currency != CurrencyID::Premium)
		CreateCurrencyInCamp(currency, rest);
}

} // namespace Currencies
