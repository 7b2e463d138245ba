// What idle motion costs in each frame.

#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/motion/Tweens.h"
#include "support/DrawnBoard.h"
#include "ui/motion/Component_BaseAnimTween.h"

#include <benchmark/benchmark.h>

namespace {

// A frame of a board with 200 things; with the argument they bob and sway.
void IdlingThings(benchmark::State &state) {
	std::string drawing;
	for (int y = 0; y < 10; y++)
		for (int x = 0; x < 20; x++)
			drawing += std::string(1, "abcdefgh"[(x * 3 + y * 5) % 8]) + (x < 19 ? " " : "\n");
	DrawnBoard board(drawing);
	for (engine::Ref<DrawnObject> thing : engine::Scenes::FindAll<DrawnObject>()) {
		if (!state.range(0))
			break;
		engine::Ref<Component_BaseAnimTween> idle = thing->Object()->Add<Component_BaseAnimTween>();
		idle->m_animTimePos = idle->m_animTimeRot = 1;
		idle->m_TweenPosY = 0.1f;
		idle->m_TweenRot = 3;
	}
	// They begin after three seconds.
	board.Run(240);
	for (auto _ : state)
		engine::Engine::Step(1 / 60.0f);
	state.counters["tweens"] = engine::Tweens::CountAll();
}
BENCHMARK(IdlingThings)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

} // namespace
