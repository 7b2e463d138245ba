// Runs the measurements. Those that the whole game is held to stand together at the end:
//
//	BUILD_CORES=8 ./benchmarks --benchmark_filter=10000Components\|InstantiateAndDestroy\|5000Sprites\|FirstFrame\|Camp\|DeadLand\|Rounds\|CleanBuild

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
	{"LoadCampFromItsSave", "best ms", "a camp of 800 objects, from its save to the first played frame, ms", 150},
	{"QuietFrameOfCamp", "best ms", "a frame of it in which nothing moves, undrawn, ms", 0.3},
	{"QuietFrameOfCamp", "allocations", "allocations in such a frame", 0},
	{"AutoSaveOfCamp", "best ms", "its auto-save with the database, ms", 16},
	{"AutoSaveOfCamp", "times plain text", "the same up to the database, against a library's plain text", 3},
	{"DrawingDeadLand", "more materials", "2,000 dead squares, materials beyond one for each look", 0},
	{"DrawingDeadLand", "more draw calls", "2,000 dead squares, draw calls beyond those of living ones", 0},
	{"RoundsOfLevelAndMap", "more objects", "50 times level and map, scene objects left behind", 0},
	// The allocator itself keeps some small pieces back.
	{"RoundsOfLevelAndMap", "more kB", "50 times level and map, memory left behind, kB", 32},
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
