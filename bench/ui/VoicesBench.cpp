// What words over the board and sounds cost.

#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "support/Built.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "ui/text/FloatingText.h"

#include <benchmark/benchmark.h>

namespace {

// Neither draws nor plays, so the benchmarks below time the game's own work.
void StartWithData() {
	engine::Engine::Start({.dataFolder = BuiltData(), .picture = false, .sound = false});
}

// A frame of them while they grow and rise. Half are numbers, the others can follow the language.
void FrameOf300FloatingTexts(benchmark::State &state) {
	StartWithData();
	auto number = engine::Resources::Get<engine::Template>("FloatingTextPro_Points");
	auto words = engine::Resources::Get<engine::Template>("FloatingTextPro_Chain_3");
	int frame = 0;
	for (auto _ : state) {
		// True at frames 0, 100 and 200, so the same texts serve for 100 timed frames before new
		// ones take their place.
		if (frame++ % 100 == 0) {
			state.PauseTiming();
			// With the clock stopped, the old texts get 150 steps to run out before 300 new ones
			// are made.
			engine::Engine::Steps(150);
			for (int i = 0; i < 150; i++) {
				FloatingText::CreateDeathHealedPointsText(i, number, {float(i), 0});
				FloatingText::Create("Misc/Combo_4B", TextTypeID::LocKey, words, {float(i), 3}, 1, 0.2f, 6, 1);
			}
			// The first frame of the new texts is left out of the timing.
			engine::Engine::Step(1 / 60.0f);
			state.ResumeTiming();
		}
		engine::Engine::Step(1 / 60.0f);
	}
	// Counted after the last timed frame, to show how many texts the frames really had to move.
	state.counters["texts"] = double(engine::Scenes::FindAll<FloatingText>().size());
	engine::Engine::Stop();
}
BENCHMARK(FrameOf300FloatingTexts)->Unit(benchmark::kMicrosecond);

void Making300FloatingTexts(benchmark::State &state) {
	StartWithData();
	auto number = engine::Resources::Get<engine::Template>("FloatingTextPro_Points");
	for (auto _ : state) {
		// Gives each text its own number and its own place, from 0 to 299.
		for (int i = 0; i < 300; i++)
			FloatingText::CreateDeathHealedPointsText(i, number, {float(i), 0});
		state.PauseTiming();
		// Lets these texts end untimed, so that they don't pile up from one iteration to the next.
		engine::Engine::Steps(150);
		state.ResumeTiming();
	}
	engine::Engine::Stop();
}
BENCHMARK(Making300FloatingTexts)->Unit(benchmark::kMicrosecond);

// All in one frame, and the frame.
void Starting100Sounds(benchmark::State &state) {
	StartWithData();
	engine::Ref<AudioManager> manager = engine::Instantiate("AudioManager")->Get<AudioManager>();
	// Played once before the loop, so that the cost of a first use stays out of the timing.
	manager->Play(manager->SFX_Unlock);
	size_t players = 0;
	for (auto _ : state) {
		for (int i = 0; i < 100; i++)
			manager->PlayAt(manager->SFX_Unlock, engine::Vec3(float(i), 0));
		engine::Engine::Step(1 / 60.0f);
		state.PauseTiming();
		// Has to be counted before the 300 steps below, which give the players time to go. Each
		// iteration overwrites it, so the counter tells of the last one.
		players = engine::Scenes::FindAll<Component_PlayingAudio>().size();
		engine::Engine::Steps(300);
		state.ResumeTiming();
	}
	state.counters["players"] = double(players);
	engine::Engine::Stop();
}
BENCHMARK(Starting100Sounds)->Unit(benchmark::kMicrosecond);

} // namespace
