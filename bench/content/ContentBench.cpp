// What the steps cost that make the content.

#include "support/Built.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

// Times the content target of the CMake build through the shell, with one source file touched
// beforehand or none, and reports how many files the data folder of the build holds.
double FilesBelow(const fs::path &folder) {
	double files = 0;
	for (const fs::directory_entry &entry : fs::recursive_directory_iterator(folder))
		files += entry.is_regular_file();
	return files;
}

// A build in which nothing changed, and one after a change of this file.
void Build(benchmark::State &state, const char *changed) {
	std::string build = BuildFolder().string();
	for (auto _ : state) {
		// Touching renews only the file's time, not its text. The && makes a failed touch fail the
		// whole command, which the check below reports.
		std::string touch = *changed ? "touch " + build + "/../data/" + changed + " && " : "";
		if (std::system((touch + "cmake --build " + build + " --target content >/dev/null").c_str()))
			state.SkipWithError("the build is red");
	}
	state.counters["files"] = FilesBelow(BuildFolder() / "data");
}

// The work happens in child processes, so real time is used instead of this process's own CPU
// time.
BENCHMARK_CAPTURE(Build, Content_NothingChanged, "")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Build, Content_Sheet, "sheets/plants.txt")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Build, Content_Map, "maps/Level_Start_1.tmx")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Build, Content_Text, "texts/game.txt")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(Build, Content_Picture, "art/kinds/Wild_Seed.svg")->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
