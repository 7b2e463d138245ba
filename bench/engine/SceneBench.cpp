// What a frame and an instantiated template cost.

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>

using namespace engine;

namespace {

// Overrides Update, so each frame has a call to make on it, while BenchIdle has no such override.
// FrameOf10000Components compares the two.
class BenchStep : public Component {
public:
	int steps = 0;

private:
	void Update() override { steps++; }
};

class BenchIdle : public Component {
public:
	float a = 0, b = 0;
	std::string text;
	Ref<SceneObject> parent;

	static void Describe(Description<BenchIdle> &d) {
		d.Field("a", &BenchIdle::a).Field("b", &BenchIdle::b);
		d.Field("text", &BenchIdle::text).Field("parent", &BenchIdle::parent);
	}
};
REGISTER_COMPONENT(BenchIdle)

void Begin() {
	Engine::Start({.dataFolder = "", .picture = false, .sound = false});
}

void FrameOf10000Components(benchmark::State &state) {
	Begin();
	for (int i = 0; i < 10000; i++) {
		Ref<SceneObject> object = SceneObject::Create("object");
		if (state.range(0))
			object->Add<BenchStep>();
		else
			object->Add<BenchIdle>();
	}
	// Two frames pass untimed, so that whatever new components do at their start stays out of the
	// loop.
	Engine::Steps(2);
	double best = 1;
	for (auto _ : state) {
		double start = Clock::Stopwatch();
		Engine::Step(1 / 60.0f);
		best = std::min(best, Clock::Stopwatch() - start);
	}
	// What it takes when the machine does nothing else.
	state.counters["best ms"] = best * 1000;
	state.counters["components"] = 10000;
	Engine::Stop();
}
BENCHMARK(FrameOf10000Components)->ArgName("with frame step")->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);

void InstantiateAndDestroy(benchmark::State &state) {
	Begin();
	std::string text = "template Bench\n";
	// Nine children with two BenchIdle each, and two more on the root, make 10 objects and 9 * 2 +
	// 2 = 20 components. The counters below repeat these numbers by hand and must change with the
	// text.
	for (int i = 0; i < 9; i++)
		text += "\tobject Child" + std::to_string(i) +
				"\n\t\tposition: 1, 2\n\t\tBenchIdle\n\t\t\ta: 1\n\t\t\tparent: ..\n\t\tnew BenchIdle\n\t\t\ttext: "
				"some text\n";
	text += "\tBenchIdle\n\tnew BenchIdle\n";
	Ref<Template> source =
		static_cast<Template *>(Resources::Add("template", TemplateFile(text, "bench").Read("Bench")).Get());
	Engine::Step(1 / 60.0f);
	// A first hundred copies come and go before the heap is read, so that memory kept after first
	// use already counts in `before`.
	for (int i = 0; i < 100; i++)
		DestroyNow(Instantiate(source));
	Engine::Step(1 / 60.0f);
	size_t before = mallinfo2().uordblks;
	double best = 1;
	for (auto _ : state) {
		double start = Clock::Stopwatch();
		for (int i = 0; i < 100; i++) {
			// A frame follows each Destroy, so the time for each copy includes one step of the
			// engine. A batch of 0.005 s gives 50 us each.
			Destroy(Instantiate(source));
			Engine::Step(1 / 60.0f);
		}
		best = std::min(best, Clock::Stopwatch() - start);
	}
	double after = double(mallinfo2().uordblks);
	state.counters["best us each"] = best * 1e6 / 100;
	state.counters["objects"] = 10;
	state.counters["components"] = 20;
	// Both sides are doubles, since the difference is negative when less memory is in use than
	// before; size_t would wrap round.
	state.counters["bytes left"] = after - double(before);
	Engine::Stop();
}
// The fixed count makes "bytes left" comparable between runs: it stands for 100 * 100 = 10,000
// copies.
BENCHMARK(InstantiateAndDestroy)->Iterations(100)->Unit(benchmark::kMicrosecond);

} // namespace
