// What the looks of 150 dragons cost: their clips, and the pieces that are drawn.

#include "app/Game.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Graphics.h"
#include "engine/motion/Animator.h"
#include "support/Dragons.h"

#include <benchmark/benchmark.h>

extern size_t s_allocations;

namespace {

// So many dragons only hover, so that their rules hardly count. Their clips run also out of view.
void HoveringDragons(benchmark::State &state) {
	Journey journey({.place = "Level_Home", .tips = false, .isDrawn = true});
	Game::CampAutonomyOn = false;
	journey.Run(2);
	engine::Graphics::Capture();
	int callsWithout = engine::Graphics::LastFrame().drawCalls;
	const char *const breeds[] = {"Crimson", "Grass", "Rock", "Sharp", "Butterfly", "Pegasus", "Moon"};
	for (int i = 0; i < state.range(0); i++) {
		engine::Ref<Monster> dragon =
			Hatch(std::string("Dragon_") + breeds[i % 7] + "_" + std::to_string(1 + i % 4) + "_Root");
		for (engine::Ref<engine::Animator> animator : dragon->Object()->GetAllBelow<engine::Animator>())
			animator->restsWith = nullptr;
	}
	journey.Run(20);
	size_t before = s_allocations;
	for (auto _ : state)
		engine::Engine::Steps(1, 1 / 60.0f);
	state.counters["allocations a frame"] = double(s_allocations - before) / double(state.iterations());
	engine::Graphics::Capture();
	state.counters["more draw calls"] = engine::Graphics::LastFrame().drawCalls - callsWithout;
	state.counters["ms to draw"] = engine::Graphics::LastFrame().seconds * 1000;
}
BENCHMARK(HoveringDragons)->Arg(0)->Arg(150)->Iterations(600)->Unit(benchmark::kMillisecond);

} // namespace
