#include "support/Built.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <future>
#include <string>

namespace {

// What the game holds in memory on the evening of the thirtieth day, if it was closed only every so many evenings. The
// thirty days are those of the tests, which judge them too; here only their end counts.
double MegabytesOfMonth(int daysOpen) {
	std::string month = Ask("DAYS=30 DAYS_OPEN=" + std::to_string(daysOpen) + " " +
							(BuildFolder() / "test_whole_game").string() + " --gtest_filter='*AreFullWithoutMoney'")
							.text;
	const std::string figure = "kB of memory ";
	size_t place = month.find(figure, month.find("day 30: "));
	return place == month.npos ? 0 : std::atof(&month[place + figure.size()]) / 1024;
}

void MonthInOneProcess(benchmark::State &state) {
	for (auto _ : state) {
		std::future<double> lastDay = std::async(std::launch::async, MegabytesOfMonth, 1);
		double month = MegabytesOfMonth(30), day = lastDay.get();
		if (month <= 0 || day <= 0)
			return state.SkipWithError("the thirty days have no end");
		state.counters["MB"] = month;
		state.counters["times the last day"] = month / day;
	}
}
BENCHMARK(MonthInOneProcess)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
