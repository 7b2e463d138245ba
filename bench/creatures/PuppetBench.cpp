// What the looks of 150 dragons cost: their clips, and the pieces that are drawn.

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Graphics.h"
#include "engine/motion/Animator.h"
#include "support/Dragons.h"
#include "support/GraphicsCard.h"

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

// A hundred dragons of so many breeds, with their eggs and nests, between the things of the camp.
void CampOfBreeds(benchmark::State &state) {
	if (state.range(1))
		PretendGraphicsCard();
	Journey journey({.place = "Level_Home", .tips = false, .isDrawn = true});
	Game::CampAutonomyOn = false;
	std::vector<std::string> breeds;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->IsAMonsterDef() && name.ends_with("_1_Root") && int(breeds.size()) < state.range(0))
			breeds.push_back(name.substr(0, name.size() - 6));
	for (size_t i = 0; i < 100; i++)
		Hatch(breeds[i % breeds.size()] + std::to_string(1 + i / 24 % 4) + "_Root");
	for (size_t i = 0; i < 16; i++)
		journey.Put(breeds[i * 5 % breeds.size()] + (i % 2 ? "0" : "Nest"));
	journey.Run(20);
	TakePicture("camp-of-breeds");
	// The first picture waits for the pages and the shaders.
	engine::Graphics::Capture();
	for (auto _ : state)
		engine::Graphics::Capture();
	state.counters["breeds"] = double(breeds.size());
	state.counters["draw calls"] = engine::Graphics::LastFrame().drawCalls;
}
BENCHMARK(CampOfBreeds)
	->ArgNames({"breeds", "card"})
	->ArgsProduct({{1, 100}, {0, 1}})
	->Iterations(1)
	->MeasureProcessCPUTime()
	->Unit(benchmark::kMillisecond);

} // namespace
