/*
 * Works out how long a home's dragons sleep, what waking them costs and what bonus they get, and
 * turns the home into save data and back. The appointment covers the current sleeper alone, so
 * times and prices count everyone behind it with a full sleep. A save holds the dragons as GUIDs.
 * Loading puts these into tables that all homes share, and leaves the home's own lists alone.
 */
#include "creatures/homes/Component_MonsterHome.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "save/records/SaveData_Monster.h"

#include <algorithm>

using engine::Ref;

namespace {

// The order of the list is kept, so the queue of sleepers is saved in the order in which they will
// wake.
std::vector<uint64_t> GuidsOf(const Component_MonsterHome::Dragons &dragons) {
	std::vector<uint64_t> guids;
	for (const Ref<Monster> &dragon : dragons)
		if (dragon)
			guids.push_back(dragon->GUID());
	return guids;
}

// A dragon that two homes claim belongs to the first.
void Expect(const std::vector<uint64_t> &dragons, uint64_t home, UberDictionary<uint64_t, uint64_t> &table,
			const std::string &tableName) {
	for (uint64_t dragon : dragons) {
		// The table spans all homes, so this catches a dragon listed twice in one home as well as
		// one listed in two. Loading goes on after the warning.
		if (table.ContainsKey(dragon))
			engine::Log::Warning("Tried to add duplicate monster to Monster." + tableName + ": " +
								 engine::ToText(dragon));
		else
			table.Add(dragon, home);
	}
}

} // namespace

void Component_MonsterHome::Awake() {
	m_drawnObject = Get<DrawnObject>();
}

// A hidden control has no frame in which it could miss its home.
void Component_MonsterHome::OnDestroy() {
	engine::Destroy(m_sleepControl);
}

Component_MonsterHome::Homes Component_MonsterHome::GetAllMonsterHomes() {
	Homes homes;
	// The lookup gives null when there is no entry for the category, and the answer is then an
	// empty list.
	if (const DrawnObject::DrawnObjects *objects = DrawnObject::CategoryObjects.TryGetValue(CategoryID::MonsterHouse))
		for (const Ref<DrawnObject> &object : *objects)
			if (Ref<Component_MonsterHome> home = object ? object->Get<Component_MonsterHome>() : nullptr)
				homes.push_back(home);
	return homes;
}

// ---- Times, bonuses and the price ----

float Component_MonsterHome::SleepSeconds() const {
	// The reduction is in percent: 25 gives a share of 0.75, so a register of 20 minutes becomes
	// 900 seconds. A reduction of 100 gives 0, which is returned as 1.
	float share = 1 + float(HwAlarmClockManager::totalSleepReduction) / -100;
	float seconds = m_drawnObject->Definition->FloatRegister2 * 60 * share;
	// The appointment counts its cycles in whole seconds.
	return int(seconds) == 0 ? 1 : seconds;
}

int Component_MonsterHome::SoftCapacity() const {
	return int(m_drawnObject->Strength());
}

float Component_MonsterHome::GetSleepSecondsLeftForAllOccupants() const {
	// An overdue appointment counts as 0, or it would shorten the sleep of the others. With three
	// sleepers, 600 seconds for each and 100 left, the sum is 100 + 2 * 600 = 1300.
	float seconds = currentSleeper ? float(std::max(SecondsLeft(), 0)) : 0;
	if (Sleepers.size() > 1)
		seconds += SleepSeconds() * float(Sleepers.size() - 1);
	return seconds;
}

int Component_MonsterHome::GetNewPlayerBonusEnergyForSingleDragon() {
	// The bonus shrinks as the power of all dragons grows, and ends at 10. With power 5 and two
	// dragons, half of 35 is 17.5, each share is 8.75, and cutting and adding one gives 9. A
	// single dragon would get 18, which is capped at 15.
	int powerToGo = k_NEW_PLAYER_BONUS_ENDS_AT_DRAGON_POWER - DrawnObject::TotalDragonPower;
	if (Monster::NumMonsters() == 0 || powerToGo <= 0)
		return 0;
	float forAll =
		float(powerToGo) / k_NEW_PLAYER_BONUS_ENDS_AT_DRAGON_POWER * k_NEW_PLAYER_BONUS_OVERALL_WORK_CAPACITY;
	return std::min(int(forAll / float(Monster::NumMonsters())) + 1, k_BONUS_WORK_CAPACITY_CAP_PER_DRAGON);
}

int Component_MonsterHome::CalculateBonusWorkCapacityPerDragonForPurchaseWakeAll(int forNumDragons) {
	// The number of dragons to wake only decides whether there is a bonus. The check of the total
	// keeps the division below from dividing by zero.
	if (forNumDragons == 0 || Monster::NumMonsters() == 0)
		return 0;
	// Eight dragons get 12 each, five are capped at 15 instead of 20, and with more than 100 each
	// still gets 1.
	return std::clamp(k_BONUS_WORK_CAPACITY_WHEN_PAYING_TO_WAKE / Monster::NumMonsters(), 1,
					  k_BONUS_WORK_CAPACITY_CAP_PER_DRAGON);
}

// Those who wait cost a gem for each minute of a full sleep.
int Component_MonsterHome::GetSpeedUpCost() const {
	if (Sleepers.empty())
		return 0;
	// Whole minutes only: 119 seconds count as one.
	int minutesLeft = SecondsLeft() / 60;
	// With three sleepers, a sleep of 30 minutes and 10 minutes left, the price is 30 * 2 + 0.5 *
	// 10 = 65.
	float cost = SleepSeconds() / 60 * float(Sleepers.size() - 1) + m_speedUpCostPerMinute * float(minutesLeft);
	// The last sleeper's final minute would cost nothing, so the price is at least one gem.
	return std::max(int(cost), 1);
}

// ---- Saving ----

SaveData_MonsterHome Component_MonsterHome::GetSaveDataObject() const {
	SaveData_MonsterHome data;
	data.m_sleeperGuids = GuidsOf(Sleepers);
	data.m_relaxerGuids = GuidsOf(Relaxers);
	// The appointment outlives the last sleeper, so it is saved only while someone still sleeps.
	data.m_existsSleepAppt = sleepAppointmentFinishTime && !Sleepers.empty();
	if (data.m_existsSleepAppt)
		data.m_sleepTimeAppointment = sleepAppointmentFinishTime->GetSaveDataObject();
	return data;
}

void Component_MonsterHome::InitFromSaveData(const SaveData_MonsterHome &data) {
	// A home that comes out of an orb has let its dragons go when it went in.
	if (m_drawnObject->DroppedFromInstanceLoot)
		return;
	uint64_t home = m_drawnObject->GUID();
	Expect(data.m_sleeperGuids, home, Monster::LoadingSleeperToHomeGuidMap, "LoadingSleeperToHomeGuidMap");
	Expect(data.m_relaxerGuids, home, Monster::LoadingRelaxerToHomeGuidMap, "LoadingRelaxerToHomeGuidMap");
	if (data.m_existsSleepAppt)
		sleepAppointmentFinishTime = TimeStamp::OfSave(data.m_sleepTimeAppointment, 0);
}

void Component_MonsterHome::Describe(engine::Description<Component_MonsterHome> &d) {
	d.Field("m_doorLocator", &Component_MonsterHome::m_doorLocator);
	d.Field("m_chimneyLocator", &Component_MonsterHome::m_chimneyLocator);
}
REGISTER_COMPONENT(Component_MonsterHome)
