// How often the running clock of a challenge has its text laid out.

#include "engine/core/Engine.h"
#include "engine/widgets/Label.h"
#include "level/Component_Lumo_LevelTimer.h"
#include "support/Challenges.h"
#include "support/DataFolder.h"
#include "support/Journey.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <benchmark/benchmark.h>

namespace {

// The frames are stepped, not drawn. A label lays out each new text, so it is emptied before every frame, and whatever
// the clock then writes into it counts.
void RunningChallengeClock(benchmark::State &state) {
	constexpr int SECONDS = 20, FRAMES_A_SECOND = 60;
	DataFolder folder;
	Journey journey({.place = "Level_Grasslands_4_Challenge1", .tips = false});
	StartTheClock();
	engine::Ref<engine::Label> label = InLevel_UIEventHandler::Instance()->LevelTimer->TimerLabel;
	for (auto _ : state) {
		int layouts = 0;
		for (int frame = 0; frame < SECONDS * FRAMES_A_SECOND; frame++) {
			label->SetText("");
			engine::Engine::Step(1.0f / FRAMES_A_SECOND);
			layouts += !label->Text().empty();
		}
		state.counters["layouts a second"] = double(layouts) / SECONDS;
	}
}
BENCHMARK(RunningChallengeClock)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
