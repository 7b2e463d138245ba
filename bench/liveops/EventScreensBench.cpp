// What the live event's widgets add to a frame, and whether anything of its dialogs stays behind.

#include "engine/core/Engine.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "support/SceneCount.h"
#include "support/services/LiveEvents.h"
#include "ui/dialogs/PopupManager.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

namespace {

constexpr int FRAMES_A_SECOND = 60, TURNS = 20;

// The island, with shop and gacha open from the start.
EventDeparture WithAllWidgets() {
	EventDeparture departure;
	departure.data.CustomParameters->shopUnlockThreshold = 0;
	departure.data.CustomParameters->gachaUnlockThreshold = 1;
	return departure;
}

// By this thread's work. A whole second holds the widgets' look at the event once.
double MicrosecondsOfAFrame() {
	timespec start, end;
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &start);
	engine::Engine::Steps(FRAMES_A_SECOND, 1.0f / FRAMES_A_SECOND);
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &end);
	return (double(end.tv_sec - start.tv_sec) * 1e6 + double(end.tv_nsec - start.tv_nsec) * 1e-3) / FRAMES_A_SECOND;
}

double Middle(std::vector<double> values) {
	std::ranges::sort(values);
	return values[values.size() / 2];
}

// Without a loaded event the island has the HUD of an ordinary level. The two take turns, so that a busy machine slows
// both. The frames are stepped, not drawn.
void EventLevelFrame(benchmark::State &state) {
	EventJourney journey(WithAllWidgets());
	for (auto _ : state) {
		std::vector<double> with, without;
		for (int turn = 0; turn < 2 * TURNS; turn++) {
			HwEventManager::eventFetchStatus = turn % 2 ? EventFetchStatus::Success : EventFetchStatus::Error;
			journey.Run(3.5f);
			if (IsShown("EventCountdown/Mission") != bool(turn % 2))
				return state.SkipWithError("the HUD hasn't changed its mode");
			(turn % 2 ? with : without).push_back(MicrosecondsOfAFrame());
		}
		state.counters["us"] = Middle(with);
		state.counters["ratio"] = Middle(with) / Middle(without);
	}
}
BENCHMARK(EventLevelFrame)->Iterations(1)->Unit(benchmark::kMillisecond);

void EventDialogsOpenAndClose(benchmark::State &state) {
	EventJourney journey(WithAllWidgets());
	auto objectsAfter = [&](int times) {
		for (int i = 0; i < times; i++)
			for (const char *dialog : {EventScreens::k_liveEvent, EventScreens::k_gacha}) {
				PopupManager::Show(dialog, PopupAdditionMode::ENQUEUE);
				journey.Run(0.2f);
				PressBack();
			}
		// The players of the sounds stay until the last page has been turned.
		journey.Run(6);
		return double(CountSceneObjects());
	};
	for (auto _ : state) {
		double afterTwo = objectsAfter(2);
		state.counters["more objects"] = objectsAfter(98) - afterTwo;
	}
}
BENCHMARK(EventDialogsOpenAndClose)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
