/*
 * Answers questions about dragons: totals and rankings over all of them, and for a single one
 * where it is and whether it may harvest or build. The totals are worked out from the shared list
 * Monsters at each call, so there is no stored sum to keep in step. The harvester limits rest on
 * CountNumInState, and therefore on each dragon's MonsterState being up to date.
 */
#include "creatures/dragons/Monster.h"

#include "app/Game.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/core/Description.h"
#include "foundation/Globals.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_Level.h"

#include <algorithm>

using engine::Def;
using engine::Ref;

UberDictionary<uint64_t, uint64_t> Monster::LoadingSleeperToHomeGuidMap{"LoadingSleeperToHomeGuidMap", "Monster"};
UberDictionary<uint64_t, uint64_t> Monster::LoadingRelaxerToHomeGuidMap{"LoadingRelaxerToHomeGuidMap", "Monster"};

namespace {

// Takes a pointer to the member to add up, so that one loop serves both capacity totals.
int SumOf(int Monster::*count) {
	int sum = 0;
	for (const Ref<Monster> &dragon : Monster::Monsters)
		sum += (*dragon).*count;
	return sum;
}

// A dragon in DropItem still takes up a harvester's place: two that harvest and one that drops
// make 3, which hits a cap of 3.
int CountHarvesters() {
	return Monster::CountNumInState(MonsterStateID::Harvest) + Monster::CountNumInState(MonsterStateID::DropItem);
}

// Takes the strongest out of the list, and gives its kind. A coin decides between equals.
std::string TakeStrongest(Monster::Dragons &dragons) {
	Ref<Monster> best;
	for (const Ref<Monster> &dragon : dragons) {
		// The first dragon gets a lead of 1 and is taken whatever its power. With powers 3, 5 and
		// 5 the leads are 1, 2 and 0, so the coin decides only whether the third replaces the
		// second.
		int lead = best ? dragon->Definition->DragonPower - best->Definition->DragonPower : 1;
		if (lead > 0 || (lead == 0 && Globals::CoinFlip()))
			best = dragon;
	}
	// Taking the winner out is what lets the next call find the runner-up. An empty list gives an
	// empty kind.
	std::erase(dragons, best);
	return best ? best->Definition->PrefabName : "";
}

} // namespace

// ---- All dragons ----

int Monster::CountNumInState(MonsterStateID state) {
	return int(
		std::ranges::count_if(Monsters, [state](const Ref<Monster> &dragon) { return dragon->MonsterState == state; }));
}

int Monster::GetTotalWorkCapacity() {
	return SumOf(&Monster::m_workCapacityInitial);
}

int Monster::GetTotalRemainingWorkCapacity() {
	return SumOf(&Monster::m_workCapacityLeft);
}

int Monster::GetTotalDragonsDiscovered() {
	int count = 0;
	// Counts kinds by their discovery state, not living dragons, so a kind counts even when no
	// such dragon is on the board.
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		count +=
			kind->IsAMonsterDef() && (kind->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable ||
									  kind->m_discoveryState == DiscoveryItemStateID::Discovered);
	return count;
}

int Monster::TryGetCampTotalStars() {
	Def<LevelData> *camp = LevelDataManager::LevelData.TryGetValue(Globals::k_homeLevelID);
	if (!camp) {
		Globals::ReportError("Could not find level with ID: Level_Home");
		return 0;
	}
	// A missing camp is reported above, but a camp without HomeStats simply has zero stars.
	return (*camp)->HomeStats ? (*camp)->HomeStats->m_starsEarned : 0;
}

void Monster::SetBestDragons(SaveData_HomeStats &stats) {
	// Works on a copy, because TakeStrongest removes what it picks. With two dragons the third
	// record is set to empty.
	Dragons dragons = Monsters;
	for (std::string *best : {&stats.m_bestDragon1, &stats.m_bestDragon2, &stats.m_bestDragon3})
		*best = TakeStrongest(dragons);
}

// ---- What it is ----

Def<MonsterDefinition> Monster::MonsterDef() const {
	return Definition ? Definition->AsMonsterDef() : nullptr;
}

bool Monster::IsActive() const {
	return std::ranges::any_of(ActiveMonsters, [this](const Ref<Monster> &dragon) { return dragon == this; });
}

bool Monster::IsHome() const {
	return HasAHome() && CurrentLevel() && CurrentLevel()->ID == m_homeLevelID;
}

Ref<Enemy> Monster::EnemyTarget() const {
	return m_actionTarget ? m_actionTarget->AsEnemy() : nullptr;
}

bool Monster::HasWorkCapacityAvailable() const {
	return m_workCapacityLeft >= 1 || !Game::InAHomeArea();
}

bool Monster::HarvesterCapHit() const {
	return CountHarvesters() >= NumConcurrentHarvestersAllowed();
}

bool Monster::HarvesterCapForHomeStartHit() const {
	// Stricter than HarvesterCapHit: a single harvester is enough, however many are allowed.
	return CountHarvesters() > 0;
}

bool Monster::IsFreeToBuild() const {
	// Only these two states qualify, whereas CanInterruptToBuild accepts every state but Sleep and
	// Relax as long as Idle() holds.
	return Idle() && (MonsterState == MonsterStateID::Idle || MonsterState == MonsterStateID::Wander);
}

void Monster::Describe(engine::Description<Monster> &d) {
	d.Base<DrawnObject>();
}
REGISTER_COMPONENT(Monster)

Ref<Monster> Globals::GetRandomMonsterFromList(const std::vector<Ref<DrawnObject>> &list) {
	std::vector<Ref<Monster>> dragons;
	// Null entries and objects that are no dragons drop out first, so the draw is among dragons
	// alone.
	for (const Ref<DrawnObject> &object : list)
		if (Ref<Monster> dragon = object ? object->AsMonster() : nullptr)
			dragons.push_back(dragon);
	return RandomElement(dragons);
}
