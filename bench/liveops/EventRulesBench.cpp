// What the live event costs a game action.

#include "board/object/DrawnObject.h"
#include "level/goals/GameActionTypeID.h"
#include "liveops/event/HwEventManager.h"
#include "save/records/SaveData_Retention.h"
#include "support/DatabaseWrites.h"
#include "support/services/LiveEvents.h"

#include <benchmark/benchmark.h>

#include <stdexcept>

// Counts the allocations of 1,000 game actions outside the event's level, then enters that level
// and counts the database writes of actions that score. WritesOfScoring also checks the event's
// recorded progress, so a run in which nothing scored can't pass as a cheap one.
extern size_t s_allocations;

namespace {

// Each such action earns 3 points on the island.
void Act(engine::Ref<DrawnObject> thing, int times) {
	for (int i = 0; i < times; i++)
		HwEventManager::OnGameAction(GameActionTypeID::Match5Groups, thing, 1);
}

// pointsThen is the running total, not the gain: 33 actions give 99, and one more gives 102. Two
// frames run inside During, so that what they write is counted too.
int WritesOfScoring(engine::Ref<DrawnObject> thing, int actions, int pointsThen) {
	int writes = DatabaseWrites::During([&] {
		Act(thing, actions);
		Journey::Run(2 * Journey::FRAME);
	});
	if (TestEvent::Record()->m_eventProgress != pointsThen)
		throw std::runtime_error("The actions haven't scored");
	return writes;
}

void GameActionsInAnEvent(benchmark::State &state) {
	DatabaseWrites::Watch();
	EventJourney journey({.place = "Level_Home"});
	for (auto _ : state) {
		engine::Ref<DrawnObject> thing = journey.Put("Event_Reeds_1");
		size_t before = s_allocations;
		Act(thing, 1000);
		size_t allocations = s_allocations - before;
		state.counters["allocations outside"] = double(allocations);

		journey.Enter(TestEvent::LEVEL);
		thing = journey.Put("Event_Reeds_1");
		journey.Run(0.5f);
		state.counters["writes"] = WritesOfScoring(thing, 33, 99);
		state.counters["writes of a tier"] = WritesOfScoring(thing, 1, 102);
	}
}
BENCHMARK(GameActionsInAnEvent)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
