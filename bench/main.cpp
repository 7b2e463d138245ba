// Runs the measurements. Those that the whole game is held to stand together at the end:
//
//	BUILD_CORES=8 ./benchmarks --benchmark_filter=10000Components\|InstantiateAndDestroy\|5000Sprites\|FirstFrame\|CleanBuild

#include <benchmark/benchmark.h>

#include <cstdio>
#include <optional>
#include <string>
#include <string_view>

namespace {

struct Goal {
	std::string_view run;
	const char *counter;
	const char *text;
	double atMost;
	std::optional<double> measured = {};
};

Goal s_goals[] = {
	{"FrameOf10000Components/with frame step:1", "best ms", "10,000 components with a frame step, ms a frame", 0.1},
	{"FrameOf10000Components/with frame step:0", "best ms", "10,000 components without one, ms a frame", 0.01},
	{"FrameOf5000Sprites", "best ms", "5,000 moving sprites, ms of processor time a frame", 2},
	{"FrameOf5000Sprites", "draw calls", "5,000 moving sprites, draw calls", 20},
	{"InstantiateAndDestroy", "best us each", "10 objects with 20 components, made and destroyed, us", 12},
	{"InstantiateAndDestroy", "bytes left", "10,000 times that, bytes of memory left behind", 0},
	{"FirstFrame", "best ms", "start to the first drawn frame, ms", 300},
	{"CleanBuild", "seconds", "clean build with tests, s", 120},
	{"CleanBuild", "seconds after a change", "build after a change in one file, s", 5},
};

class Reporter : public benchmark::ConsoleReporter {
public:
	void ReportRuns(const std::vector<Run> &runs) override {
		ConsoleReporter::ReportRuns(runs);
		for (const Run &run : runs)
			for (Goal &goal : s_goals)
				if (auto counter = run.counters.find(goal.counter);
					run.benchmark_name().starts_with(goal.run) && counter != run.counters.end())
					goal.measured = counter->second;
	}
	void Finalize() override {
		bool first = true;
		for (const Goal &goal : s_goals) {
			if (!goal.measured)
				continue;
			if (first)
				std::printf("\n%-64s %10s %10s\n", "Held to", "measured", "at most");
			first = false;
			std::printf("%-64s %10.3f %10g%s\n", goal.text, *goal.measured, goal.atMost,
				*goal.measured > goal.atMost ? "  too much" : "");
		}
	}
};

} // namespace

int main(int argc, char **argv) {
	benchmark::Initialize(&argc, argv);
	if (benchmark::ReportUnrecognizedArguments(argc, argv))
		return 1;
	Reporter reporter;
	benchmark::RunSpecifiedBenchmarks(&reporter);
	benchmark::Shutdown();
}
