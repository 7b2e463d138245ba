// What the wayfarer does in the camp, where there is no end to play for and always more to do than time.

#include "support/players/Wayfarer.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "support/Journey.h"
#include "support/players/Reach.h"

#include <algorithm>
#include <cstdlib>

using engine::Ref;

namespace {

// With fewer free squares than this they make room before they open anything.
constexpr size_t ROOM_TO_WORK = 6;

bool HasRoom() {
	return Board::Instance()->EmptyLivingCells.size() >= ROOM_TO_WORK;
}

// The free squares right around one, also at its corners.
long FreeAround(Ref<Cell> cell) {
	return std::ranges::count_if(Board::Instance()->EmptyLivingCells, [cell](Ref<Cell> free) {
		return free != cell && std::abs(free->m_xIndex - cell->m_xIndex) <= 1 &&
			   std::abs(free->m_yIndex - cell->m_yIndex) <= 1;
	});
}

bool IsAny(const DrawnObject &thing, std::initializer_list<CategoryID> categories) {
	return std::ranges::any_of(categories, [&](CategoryID category) { return thing.HasCategory(category); });
}

} // namespace

// What is urgent comes first, and the daily work in the order in which it catches their eye.
std::vector<Wayfarer::Sort> Wayfarer::SortsOfCamp() {
	using W = Wayfarer;
	std::vector work{&W::MergeWell,     &W::Merge,         &W::Merge,        &W::Unpack,  &W::Unpack,
					 &W::SpendOrb,      &W::FillPurse,     &W::TapForGoal,   &W::Harvest, &W::LayOutFive,
					 &W::BringTogether, &W::CatchFromWind, &W::ClearBramble, &W::GiveRoom};
	for (size_t i = 1; i < work.size(); i++)
		std::swap(work[i], work[size_t(m_whim.Range(0, int(i) + 1))]);
	work.insert(work.begin(), {&W::OpenNextGoal, &W::LiftFog, &W::HatchEggs, &W::RingBell, &W::TurnKey});
	work.insert(m_whim.Range(0, 3) == 0 ? work.begin() : work.end(), &W::SellSomething);
	return work;
}

bool Wayfarer::HatchEggs() {
	auto isEgg = [](Kind kind) { return kind->IsEgg || kind->HasCategory(CategoryID::Eggs); };
	return Make(BestMove(true, false, isEgg)) || Make(BestMove(false, false, isEgg));
}

bool Wayfarer::Unpack() {
	for (Thing thing : Things()) {
		const std::string &kind = thing->Definition->PrefabName;
		bool isPrecious = kind.starts_with("Premium_") || kind.starts_with("JeweledEgg") || kind.starts_with("Energy_");
		bool isPacked = thing->HasCustomLoot() || kind.find("Chest") != kind.npos || kind.starts_with("EggBank") ||
						IsAny(*thing, {CategoryID::TreasureChests, CategoryID::EggChests, CategoryID::Nests,
									   CategoryID::FruitTrees});
		bool isOffer = thing->m_lock || kind.starts_with("TimedBundleChest") || kind == "Gold_Vault_1";
		if ((isPrecious || (isPacked && HasRoom())) && !isOffer && !kind.ends_with("Plinth") &&
			Moves::IsWorthATap(*thing))
			return Tap(thing);
	}
	return false;
}

// Small change is merged first, unless it is in the way. Orbs are spent here too.
bool Wayfarer::FillPurse() {
	std::vector<Thing> things = Things();
	std::ranges::stable_sort(things, std::greater(), [](Thing thing) { return thing->Definition->ItemLevel; });
	for (Thing thing : things) {
		bool isOfUse = (thing->HasCategory(CategoryID::Coins) && !Currencies::IsFull(CurrencyID::Emblems)) ||
					   (thing->HasCategory(CategoryID::StoneBricks) && !Currencies::IsFull(CurrencyID::Stone)) ||
					   (thing->HasCategory(CategoryID::LifeOrbs) && Board::Instance()->HasDeadCells());
		bool canGrow = thing->Definition->Matchable() && thing->Definition->ItemLevel < 2;
		if (isOfUse && (!canGrow || !HasRoom()) && Moves::IsWorthATap(*thing))
			return Tap(thing);
	}
	return false;
}

bool Wayfarer::IsSavedUpInCamp(Kind kind) {
	return Game::InHomeCampArea() && kind->HarvestIsExhaustible() &&
		   std::ranges::any_of(GoalManager::StarGoals(), [&](engine::Def<Goal> goal) {
			   Kind wish = MatchObjectDefinition::TryGetDef(goal->PrefabName);
			   return !goal->Complete() && goal->GoalType == GameActionTypeID::Have && wish &&
					  wish->ChainObj == kind->ChainObj;
		   });
}

// A dragon is sent to one of the larger things that give something.
bool Wayfarer::Harvest() {
	if (!HasRoom() ||
		Monster::CountNumInState(MonsterStateID::Idle) + Monster::CountNumInState(MonsterStateID::Wander) == 0)
		return false;
	Move best;
	for (Thing thing : Things())
		if (thing->m_metaCell && thing->HasActionsAvailable(AutonomyLevelID::UserDirected) &&
			!Moves::IsWorthATap(*thing) && !thing->HasCategory(CategoryID::MonsterHouse) &&
			!IsSavedUpInCamp(thing->Definition))
			if (float worth = float(thing->Definition->ItemLevel) + m_whim.Range(0.0f, 4.0f); worth > best.worth)
				best = {thing, {}, worth};
	return best.thing && Tap(best.thing, 2);
}

// What goes on bringing things rests while the squares around it are full, so it is taken to where there is room.
bool Wayfarer::GiveRoom() {
	const std::vector<Ref<Cell>> &free = Board::Instance()->EmptyLivingCells;
	for (Thing thing : Things()) {
		engine::Def<SpawnBehaviorDefinition> spawns = thing->Definition->SpawnDefinition;
		if (!spawns || !spawns->HasInfiniteSpawns() || !thing->m_metaCell || !thing->IsInADraggableState() ||
			FreeAround(thing->m_metaCell.Anchor()) > 0 || !HasRoom())
			continue;
		Ref<Cell> place = std::ranges::max(free, {}, FreeAround);
		return Make({thing, MetaCell(place->m_xIndex, place->m_yIndex, 1, 1)});
	}
	return false;
}

// The least of what lies about, when the land is full.
bool Wayfarer::SellSomething() {
	std::vector<Thing> things = Things();
	std::erase_if(things, [](Thing thing) {
		return !thing->m_metaCell || !thing->IsInASellableState(false) || thing->Definition->ConfirmSell ||
			   thing->Definition->IsEgg || thing->HasCustomLoot() || thing->Constructible ||
			   IsAny(*thing, {CategoryID::MonsterHouse, CategoryID::CoinStorage, CategoryID::StoneStorage}) ||
			   Moves::IsWorthATap(*thing);
	});
	if (HasRoom() || things.empty())
		return false;
	Thing least = std::ranges::min(things, {}, [](Thing thing) { return thing->Definition->ItemLevel; });
	Tap(least);
	if (least && least->Selected() && WithinReach("InfoBar/Sell")) {
		::Tap("InfoBar/Sell");
		Journey::Run(0.7f, 0.1f);
	}
	return true;
}
