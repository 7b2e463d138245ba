// The dragon book on a breed of 150 cards.

#include "creatures/book/DragonBookView.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "support/DataFolder.h"
#include "support/Dragons.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

// From the tap until the pictures on the first cards are laid out, less what the camp's own frames take meanwhile.
void OpenBookOn150Cards(benchmark::State &state) {
	constexpr int FRAMES = 3;
	DataFolder folder;
	EmptyCamp camp;
	for (int i = 0; i < 150; i++)
		Hatch();
	camp.Run(5);
	auto frames = [] {
		double begin = engine::Clock::Stopwatch();
		engine::Engine::Steps(FRAMES);
		return (engine::Clock::Stopwatch() - begin) * 1000;
	};
	std::vector<double> openings;
	for (auto _ : state) {
		double without = frames();
		InLevel_UIEventHandler::Instance()->ShowDragonBook();
		openings.push_back(frames() - without);

		state.PauseTiming();
		camp.Run(0.5f);
		engine::Ref<DragonBookView> book = Shown(DragonBookView::k_templateName)->Get<DragonBookView>();
		state.counters["cards"] = double(book->GetItems().size());
		state.counters["open frame ms"] = frames() / FRAMES;
		book->OnClose();
		camp.Run(0.5f);
		state.ResumeTiming();
	}
	state.counters["first ms"] = openings.front();
	state.counters["best ms"] = std::ranges::min(openings);
	state.counters["worst ms"] = std::ranges::max(openings);
}
BENCHMARK(OpenBookOn150Cards)->Unit(benchmark::kMillisecond)->Iterations(10);

} // namespace
