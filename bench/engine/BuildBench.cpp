// How long people wait for a build: a clean one with all tests, and one after a change in a single file.

#include "engine/core/Clock.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <string>

namespace {

namespace fs = std::filesystem;

size_t CountSources(const fs::path &folder) {
	size_t count = 0;
	for (const auto &file : fs::recursive_directory_iterator(folder))
		count += file.path().extension() == ".cpp";
	return count;
}

// In a copy of the checkout and without the compiler's cache. It keeps the machine busy for minutes, so it has to be
// asked for, with the number of cores.
void CleanBuild(benchmark::State &state) {
	const char *cores = std::getenv("BUILD_CORES");
	if (!cores)
		return state.SkipWithError("runs with BUILD_CORES=8 or the like");
	char *program = SDL_GetBasePath();
	fs::path checkout = fs::path(program).parent_path().parent_path();
	SDL_free(program);
	fs::path copy = fs::temp_directory_path() / ("build-" + std::to_string(std::random_device()()));
	fs::create_directory(copy);
	for (const char *part : {"CMakeLists.txt", "CMakePresets.json", "bench", "data", "src", "tests", "tools"})
		fs::copy(checkout / part, copy / part, fs::copy_options::recursive);

	std::string begin = "cd " + copy.string() + " && CCACHE_DISABLE=1 ";
	std::string build = begin + "cmake --build build -- -j" + std::to_string(std::atoi(cores)) + " >build.log";
	auto secondsOf = [&](const std::string &command) {
		double start = engine::Clock::Stopwatch();
		if (std::system(command.c_str()) != 0)
			state.SkipWithError(("it failed: " + command).c_str());
		return engine::Clock::Stopwatch() - start;
	};
	for (auto _ : state) {
		double seconds = secondsOf(begin + "cmake --preset dev >configure.log") + secondsOf(build);
		state.SetIterationTime(seconds);
		state.counters["seconds"] = seconds;
	}
	std::ofstream(copy / "src/engine/text/Format.cpp", std::ios::app) << "static_assert(true);\n";
	state.counters["seconds after a change"] = secondsOf(build);
	state.counters["files"] = double(CountSources(copy));
	fs::remove_all(copy);
}
BENCHMARK(CleanBuild)->UseManualTime()->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
