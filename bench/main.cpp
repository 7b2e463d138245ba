// Runs the measurements. Those that the whole game is held to stand together at the end. The clean build is among them
// only when it is given its cores:
//
//	BUILD_CORES=8 ./benchmarks
//	./benchmarks --benchmark_filter=Camp

#include "engine/log/LogSink.h"
#include "support/DataFolder.h"

#include <benchmark/benchmark.h>

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <functional>
#include <optional>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace {

// Runs the asked benchmarks one after another, each in a forked child, and compares their counters
// with fixed limits. NamesOfAsked lists the names, and main starts a child for each through Apart.
// Inside the child, Reporter prints the usual table and writes a goal's index and figure into the
// pipe; the parent stores the figure in s_goals, since a child's own changes to memory are lost
// with it. PrintGoals shows the result at the end. The listing has to come before
// benchmark::Initialize in main, which takes the flags it knows out of argv.
struct Goal {
	// Compared as a prefix, because the library appends settings to a name: Iterations(1) turns
	// EventLevelFrame into EventLevelFrame/iterations:1. If several runs fit, the last figure read
	// stays.
	std::string_view run;
	// Has to equal the key in state.counters exactly. A goal whose counter isn't found gets no
	// figure and is left out of the table.
	const char *counter;
	const char *text;
	// The limit itself still passes, so 0 asks for none at all.
	double atMost;
	// Empty until the parent has read a figure, which keeps a goal that wasn't measured apart from
	// one measured as 0.
	std::optional<double> measured = {};
};

// A goal's index here is its number in the pipe. Parent and child agree on it because the child is
// a copy of the parent, so entries may be added or moved freely.
Goal s_goals[] = {
	{"FrameOf10000Components/with frame step:1", "best ms", "10,000 components with a frame step, ms a frame", 0.1},
	{"FrameOf10000Components/with frame step:0", "best ms", "10,000 components without one, ms a frame", 0.01},
	{"FrameOf5000Sprites", "best ms", "5,000 moving sprites, ms of processor time a frame", 2},
	{"FrameOf5000Sprites", "draw calls", "5,000 moving sprites, draw calls", 20},
	{"InstantiateAndDestroy", "best us each", "10 objects with 20 components, made and destroyed, us", 12},
	{"InstantiateAndDestroy", "bytes left", "10,000 times that, bytes of memory left behind", 0},
	{"FirstFrame", "best ms", "start to the first drawn frame, ms", 300},
	{"StartToFirstScene", "seconds", "start to the first level, signed in, s", 2.5},
	{"StartToFirstScene", "most_work_ms", "the hardest frame of that start, ms of work", 33},
	{"LoadCampFromItsSave", "best ms", "a camp of 800 objects, from its save to the first played frame, ms", 150},
	{"QuietFrameOfCamp", "best ms", "a frame of it in which nothing moves, undrawn, ms", 0.3},
	{"QuietFrameOfCamp", "allocations", "allocations in such a frame", 0},
	{"AutoSaveOfCamp", "best ms", "its auto-save with the database, ms", 16},
	{"AutoSaveOfCamp", "times plain text", "the same up to the database, against a library's plain text", 3},
	{"QuietFrameOfBusyCamp", "best ms", "a quiet frame with 250 things that spawn, recharge or blink, ms", 0.3},
	{"QuietFrameOfBusyCamp", "allocations", "allocations in such a frame", 0},
	{"LifeParticlesChoosing", "best ms", "a frame in which 40 sparks choose among 500 dead squares, ms", 1},
	{"EarnEventInCamp", "best us", "one analytics event in it, up to the web layer, us", 50},
	{"IdleAnalyticsWorkerInCamp", "wakes", "600 frames of it, wakes of the idle analytics worker", 0},
	{"HiddenPrivacyCanvas", "running components", "the hidden canvas of the privacy dialogs, running components", 0},
	{"HiddenPrivacyCanvas", "draw calls", "the same, draw calls", 0},
	{"PrivacyCanvasOverScenes", "canvases", "50 scene changes, canvases of the privacy dialogs", 1},
	{"PrivacyCanvasOverScenes", "notifiers", "the same, pause notifiers", 1},
	{"CampHudAtRest", "allocations", "a frame of the camp with a button in every place of the HUD, allocations", 0},
	{"CampHudAtRest", "ratio", "the same frame, against one without the places", 1.2},
	{"TakeHomeMenuOpens", "best ms", "a take-home menu of 15 rows opens, ms", 50},
	{"ChainOfTenOpens", "best ms", "a chain of 10 opens, ms", 50},
	{"ChainOfTenOpens", "first ms", "the same for the first time in a run, ms", 50},
	{"ChainOfTenOpens", "more objects", "100 times that, scene objects left behind", 0},
	{"SettingsOpen", "more objects", "the settings opened and closed 100 times, scene objects left behind", 0},
	{"ShopPipsInCamp", "best ms", "the shops count 40 rows in the camp of 800 objects, ms", 0.1},
	{"ShopPurchaseInCamp", "writes", "a purchase there, writes to the database", 1},
	{"ShopPurchaseInCamp", "times an auto-save", "the same, against an auto-save", 1.5},
	{"PackGrantInCamp", "writes", "a paid pack with five objects there, writes to the database", 1},
	{"PackGrantInCamp", "times an auto-save", "the same, against an auto-save", 1.5},
	{"ShopTabsInCamp", "first writes", "the first opening of a view of limited rows, writes", 1},
	{"ShopTabsInCamp", "more objects", "100 times every tab, scene objects left behind", 0},
	{"OffersCountDown", "writes", "five offers count down for a minute, writes to the key-value store", 0},
	{"OffersWithSilentServices", "more frames", "entering the camp while every service is silent, frames more", 0},
	{"OfferDialogOpens", "more objects", "the offers' menu and dialog opened 100 times, scene objects left behind", 0},
	{"OfferDialogOpens", "more textures", "the same, textures made anew", 0},
	{"OfferDialogOpens", "more listeners", "the same, listeners left on the bus", 0},
	{"CloudUploadInCamp", "writes, inactive", "an auto-save there without a cloud copy, writes", 1},
	{"CloudUploadInCamp", "writes, active", "the same with one", 1},
	{"CloudUploadInCamp", "writes an answer", "the answer to an upload, writes", 1},
	{"CloudUploadInCamp", "times an auto-save", "the hardest frame of an upload, against an auto-save", 2},
	{"StartWithSilentBackend", "more frames", "a silent backend delays the first level by, frames", 0},
	{"StartWithSilentBackend", "quit ms", "the quit then takes, ms", 500},
	{"StartWithSlowGameServer", "more frames", "a slow game server delays the first level by, frames", 0},
	{"StartWithSlowCompliance", "more frames", "five slow services of privacy delay the first level by, frames", 0},
	{"DrawingDeadLand", "more materials", "2,000 dead squares, materials beyond one for each look", 0},
	{"DrawingDeadLand", "more draw calls", "2,000 dead squares, draw calls beyond those of living ones", 0},
	{"RunningChallengeClock", "layouts a second", "the running clock of a challenge, layouts of its text a second", 1},
	{"CampWithClockRewards", "ratio", "a camp's frame with ship, plinth, chest and alarms, against one without", 1.1},
	{"CampWithClockRewards", "more frames that allocate",
	 "the same, frames a second that allocate for their five clocks", 5},
	{"EventLevelFrame", "ratio", "a frame of the event's level with all widgets, against an ordinary level", 1.1},
	{"EventDialogsOpenAndClose", "more objects", "100 times the event's and the gacha's dialog, objects left", 0},
	{"GameActionsInAnEvent", "allocations outside", "1,000 game actions outside the event's level, allocations", 0},
	{"GameActionsInAnEvent", "writes", "33 that score, writes to the database", 0},
	{"GameActionsInAnEvent", "writes of a tier", "one that wins a prize, writes", 1},
	{"CampOfBreeds/breeds:100/card:1", "draw calls", "a camp with all breeds, draw calls on a graphics card", 4},
	{"RoundsOfLevelAndMap", "more objects", "50 times level and map, scene objects left behind", 0},
	// The allocator itself keeps some small pieces back.
	{"RoundsOfLevelAndMap", "more kB", "50 times level and map, memory left behind, kB", 32},
	{"VisitOfLargeCampLoads", "times the level",
	 "a visited camp of 800 objects and 20 dragons loads, against the level", 1},
	{"FrameOfAVisit", "best ms", "a frame of that visit, undrawn, ms", 0.3},
	{"RoundsOfVisitAndHome", "more objects", "20 times visit and home, scene objects left behind", 0},
	{"RoundsOfVisitAndHome", "more textures", "the same, textures left behind", 0},
	{"FinishedMapAtRest", "best ms", "a frame of the finished map at rest, undrawn, ms", 0.3},
	{"FinishedMapAtRest", "allocations", "allocations in such a frame", 0},
	// The short map of eight places took 2 calls, and about 7 ms to come.
	{"FinishedMapAtRest", "draw calls", "the most draw calls of any view of it", 3},
	{"FinishedMapAtRest", "MB of pictures", "its pictures, MB", 64},
	{"FromALevelToTheMap", "best ms", "from a level to it, ms", 14},
	{"CampWith150Dragons", "out ms", "a frame of the camp with 150 dragons out, undrawn, ms", 1.5},
	{"CampWith150Dragons", "out allocations", "allocations in such a frame", 0},
	{"CampWith150Dragons", "more draw calls", "draw calls beyond those without dragons, on a graphics card", 2},
	{"CampWith150Dragons", "asleep times none", "a frame with all of them asleep, against none", 1.2},
	{"CampWith150Dragons", "entering times none", "entering that camp, against none", 1.5},
	{"CampWith150Dragons", "auto-save times none", "its auto-save, against none", 1.5},
	{"HourOfTheWholeCamp", "frame ms", "a frame of the camp with 30 dragons and every widget, undrawn, ms", 0.5},
	{"HourOfTheWholeCamp", "draw calls", "the same, drawn: draw calls on a graphics card", 40},
	{"HourOfTheWholeCamp", "worst frame ms", "the worst frame of an hour there, with its auto-saves, ms", 16},
	{"FrameWithoutGraphicsCard", "times a card's",
	 "a drawn frame there without a graphics card, against the draw calls for one", 0.2},
	{"MonthInOneProcess", "times the last day", "memory after thirty days in one process, against the last day alone",
	 1.1},
	{"OpenBookOn150Cards", "first ms", "the dragon book opens on 150 cards for the first time, ms", 50},
	{"DeveloperConsoleFrames", "frames of ImGui without it", "frames of ImGui in a game without the console", 0},
	{"DeveloperConsoleFrames", "100,000 lines times 100", "a frame of the console with 100,000 lines, against 100", 2},
	{"DeveloperConsoleFrames", "keystroke ms", "a keystroke in it among 5,000 names, ms", 2},
	{"CleanBuild", "seconds", "clean build with tests, s", 300},
	{"CleanBuild", "seconds after a change", "build after a change in one file, s", 10},
};

// Each measurement runs in a process of its own, for one that needs the whole game leaves much behind. The answer is
// what it writes into the pipe that it is given.
std::optional<std::string> Apart(const std::function<void(int pipe)> &work) {
	int ends[2];
	// Text still in the buffer would be copied by fork and printed by both processes.
	std::fflush(stdout);
	if (pipe(ends) != 0)
		return std::nullopt;
	pid_t child = fork();
	if (child == 0) {
		work(ends[1]);
		// _exit flushes no stdio buffers, so what the work printed has to go out here. The list
		// that NamesOfAsked waits for reaches the pipe this way.
		std::fflush(stdout);
		// Ends the child without exit handlers or destructors of statics, and keeps it from going
		// on with the parent's code below.
		_exit(0);
	}
	// read reports the end only when no process holds the writing end any more. With the parent's
	// copy open, the loop below would never finish.
	close(ends[1]);
	std::string answer;
	char bytes[4096];
	// Reads to the end before waiting: a child whose answer fills the pipe blocks until someone
	// reads, and would never exit.
	for (ssize_t count; (count = read(ends[0], bytes, sizeof bytes)) > 0;)
		answer.append(bytes, size_t(count));
	close(ends[0]);
	// Stays 0 if waitpid fails, which is why a failed fork, with child at -1, is checked for
	// separately below.
	int status = 0;
	waitpid(child, &status, 0);
	// A crash or an exit code other than 0 gives no answer. An empty answer is still a success, as
	// from a measurement that no goal names.
	return child > 0 && status == 0 ? std::optional(answer) : std::nullopt;
}

// Asks the library for its list in a child, since Initialize would otherwise leave the list flag
// set for the real runs. The caller's own flags are passed along, so a filter narrows the list. If
// the child fails, the list is empty and nothing is measured.
std::vector<std::string> NamesOfAsked(int argc, char **argv) {
	std::string list = "--benchmark_list_tests=true";
	// A copy with one more entry, so that main's argv stays whole. The string list has to outlive
	// its use, as only its address is stored.
	std::vector<char *> arguments(argv, argv + argc);
	arguments.push_back(list.data());
	std::istringstream lines(Apart([&](int pipe) {
								 dup2(pipe, STDOUT_FILENO);
								 int count = int(arguments.size());
								 benchmark::Initialize(&count, arguments.data());
								 benchmark::RunSpecifiedBenchmarks();
							 }).value_or(""));
	std::vector<std::string> names;
	// A name registered twice, such as RecordsToText, is kept once, because its filter in main
	// runs both benchmarks together. The order of the library's list is kept.
	for (std::string name; std::getline(lines, name);)
		if (std::find(names.begin(), names.end(), name) == names.end())
			names.push_back(name);
	return names;
}

// Passes on what the game is held to: the goal's place in the list, and the figure.
class Reporter : public benchmark::ConsoleReporter {
public:
	Reporter(int pipe, bool isFirst) : m_pipe(pipe), m_isFirst(isFirst) {}

	// Only the first child prints the description of the machine; the others take over just the
	// column width that ConsoleReporter needs for its table. Returning false would keep the
	// benchmarks from running.
	bool ReportContext(const Context &context) override {
		if (m_isFirst)
			return ConsoleReporter::ReportContext(context);
		name_field_width_ = context.name_field_width;
		return true;
	}
	void ReportRuns(const std::vector<Run> &runs) override {
		ConsoleReporter::ReportRuns(runs);
		// One run can serve several goals, as FinishedMapAtRest does with four. Each match becomes
		// a line of index and figure, and 17 digits bring a double back unchanged. dprintf goes
		// straight to the descriptor, past the stdio buffers.
		for (const Run &run : runs)
			for (const Goal &goal : s_goals)
				if (auto counter = run.counters.find(goal.counter);
					run.benchmark_name().starts_with(goal.run) && counter != run.counters.end())
					dprintf(m_pipe, "%td %.17g\n", &goal - s_goals, double(counter->second));
	}

private:
	int m_pipe;
	bool m_isFirst;
};

void PrintGoals() {
	bool first = true;
	for (const Goal &goal : s_goals) {
		if (!goal.measured)
			continue;
		// The heading waits for the first goal with a figure, so a run without any prints no
		// table.
		if (first)
			std::printf("\n%-64s %10s %10s\n", "Held to", "measured", "at most");
		first = false;
		// A figure above its limit is marked here but leaves the exit code as it is.
		std::printf("%-64s %10.3f %10g%s\n", goal.text, *goal.measured, goal.atMost,
					*goal.measured > goal.atMost ? "  too much" : "");
	}
}

} // namespace

int main(int argc, char **argv) {
	std::vector<std::string> names = NamesOfAsked(argc, argv);
	benchmark::Initialize(&argc, argv);
	if (benchmark::ReportUnrecognizedArguments(argc, argv))
		return 1;
	// Set before the measurements are forked, so each of them inherits it.
	engine::Log::ShowInTerminal(engine::Log::Terminal::Errors);
	int result = 0;
	for (const std::string &name : names) {
		std::optional<std::string> figures = Apart([&](int pipe) {
			// No measurement may meet the player's own save, or what another has left.
			DataFolder folder;
			Reporter reporter(pipe, &name == &names.front());
			// The anchors keep DocumentToText from also running DocumentToTextByTheLibrary. The
			// filter given here takes the place of the one from the command line.
			benchmark::RunSpecifiedBenchmarks(&reporter, nullptr, "^" + name + "$");
		});
		// The other measurements still run, and the failed one shows in the exit code.
		if (!figures) {
			std::printf("%s ended badly\n", name.c_str());
			result = 1;
			continue;
		}
		// Each pair is an index and a figure: "2 1.75" puts 1.75 into the third goal.
		std::istringstream lines(*figures);
		double figure;
		for (size_t goal; lines >> goal >> figure;)
			s_goals[goal].measured = figure;
	}
	PrintGoals();
	return result;
}
