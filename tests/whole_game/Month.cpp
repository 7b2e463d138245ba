/*
 * Plays a scripted player's days as a chain of game runs, and goes on after each kill where the
 * killed run stopped. PlayDays sets day and clock in the notebook, PlayVisit starts one Life after
 * another until one notes that it has closed, and Life::Run starts the game and sends a Keeper
 * through the errands. Step, clock and counts pass from run to run through the notebook, so
 * CatchUp must open it before the first note and read it again after each life. Begin announces a
 * step before its work starts, and lights the fuse of a life that is to be killed.
 */
#include "whole_game/Month.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/random/Random.h"
#include "engine/random/RandomStream.h"
#include "engine/time/DateTime.h"
#include "platform/local/LoopbackServer.h"
#include "support/Journey.h"
#include "support/Pictures.h"
#include "support/players/Moves.h"
#include "support/players/View.h"
#include "whole_game/Fuse.h"
#include "whole_game/Holdings.h"
#include "whole_game/Notebook.h"
#include "world/camera/CameraManager.h"

#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <map>
#include <set>

namespace WholeGame {

namespace {

constexpr int64_t HOUR = 3600, DAY = 24 * HOUR;
const int64_t FIRST_MIDNIGHT = int64_t(engine::DateTime(2026, 3, 25, 0, 0, 0).UnixSeconds());
constexpr int HOURS_OF_VISITS[] = {8, 13, 20};
// A visit's steps are its start, the errands, and the closing of the window.
const int START = 0;
// With ten errands the start is step 0, ERRANDS[0] is step 1 and closing is step 11.
int Closing() {
	return int(Keeper::ERRANDS.size()) + 1;
}

const char *const SERVICES_BEYOND_SIGN_IN[] = {
	"abtests",     "analytics",  "content",        "crm",     "data_policy", "game_backend",
	"game_server", "id_mapping", "instruments",    "metrics", "moderation",  "parent_firm",
	"partner",     "risk",       "social_network", "time",    "tracker"};

int64_t Now() {
	return int64_t(engine::DateTime(engine::Clock::UtcTicks()).UnixSeconds());
}

int64_t TimeOfVisit(int day, int hour) {
	return FIRST_MIDNIGHT + (day - 1) * DAY + hour * HOUR;
}

// The five largest of the counts under the prefix, such as "Plum 12, Grass_1 9".
std::string Most(const std::string &prefix) {
	// The notes are text, so the counts become numbers first; sorted as text, 9 would come before
	// 12. Equal counts fall in reverse order of their names.
	std::vector<std::pair<int, std::string>> counts;
	for (const auto &[kind, count] : Notebook::All(prefix))
		counts.emplace_back(std::atoi(count.c_str()), kind);
	std::ranges::sort(counts, std::greater());
	std::string text;
	for (size_t i = 0; i < std::min(counts.size(), size_t(5)); i++)
		text += (i ? ", " : "") + counts[i].second + " " + std::to_string(counts[i].first);
	return text;
}

void PrintDay(int day) {
	std::string line, news;
	for (std::string name : {"levels", "stars", "power", "coins", "stone", "gems", "land", "free squares", "fogs",
							 "goals", "kinds", "quests", "banks", "kB of memory"})
		line += name + " " + std::to_string(Notebook::Number("stock/" + name)) + ", ";
	// Notes under "met/" hold the day of the first meeting, so comparing them with this day picks
	// out what was new on it.
	int tips = 0;
	for (const auto &[what, when] : Notebook::All("met/")) {
		if (when == std::to_string(day) && what.starts_with("tip "))
			tips++;
		else if (when == std::to_string(day))
			news += (news.empty() ? "; new: " : ", ") + what;
	}
	std::cout << "day " << day << ": " << line << "camp merges " << Notebook::Number("merges/" + std::to_string(day))
			  << " (" << Most("merged/" + std::to_string(day) + "/") << "), the camp holds " << Most("things/")
			  << ", tips " << tips << news << std::endl;
}

// One life of the game. It goes on with the step of the visit at which the last life was killed.
class Life {
public:
	// A life with a fatal step lights the fuse there.
	Life(const Month &month, int fatalStep)
		: m_month(month), m_fatalStep(fatalStep), m_whim(month.seed * 100'003 + uint64_t(Notebook::Number("lives"))) {}

	void Run() {
		// A life must have told something, and this one may end at any moment. Its clock stands in the notebook.
		Tell(std::string(sizeof(int64_t), 0));
		// A kill drops what stdio still holds in its buffers, so that is written out before a fuse
		// can be lit.
		std::fflush(nullptr);
		Fuse::WatchWrites();
		Moves::frame = 0.1f;
		Begin(START, "the start");
		for (const char *service : SERVICES_BEYOND_SIGN_IN)
			if (m_month.habits.isOffline)
				LoopbackServer::SetMode(service, "offline");
		Journey journey(
			{.isStranger = true, .offers = true, .unixTime = Notebook::Number("clock"), .events = true, .gifts = true});
		engine::Random::SetSeed(uint64_t(m_whim.Range(1, 1'000'000'000)));
		engine::SecondRandom().SetSeed(uint64_t(m_whim.Range(1, 1'000'000'000)));
		// An exception ends the visit but not the life. It still reaches the note that it has
		// closed, so PlayVisit doesn't take it for a kill.
		try {
			Visit(journey);
			PlayOn(journey);
		} catch (const Keeper::HasLeft &) {
			Notebook::Count("left early");
		} catch (const std::exception &failure) {
			Notebook::Fault(failure.what());
		}
		Begin(Closing(), "closing the window");
		engine::Engine::Quit();
		Glance(journey);
		// Must stay last: a life that ends before this leaves the note empty, and PlayVisit counts
		// it as killed.
		Notebook::Write("has closed", 1);
	}

private:
	// The visits after the first, as long as the window stays open.
	void PlayOn(Journey &journey) {
		int firstDay = int(Notebook::Number("day"));
		// With daysOpen 0 the last day lies before the first, and the loop does nothing. With 3
		// days open from day 6 of a month of 7, min(8, 7) ends it on day 7.
		int lastDay = std::min(firstDay + m_month.daysOpen - 1, m_month.days);
		for (int day = firstDay; day <= lastDay; day++) {
			for (int hour : HOURS_OF_VISITS) {
				if (day == firstDay && hour == HOURS_OF_VISITS[0])
					continue;
				engine::Engine::Pause(true);
				// The visit before may have run past this hour. The wait is then 0, and the clock
				// doesn't go back.
				journey.SkipTime(double(std::max(TimeOfVisit(day, hour) - Now(), int64_t(0))));
				engine::Engine::Pause(false);
				Notebook::Write("day", day);
				// The visit before left the closing step here, with which Visit would skip the
				// errands.
				Notebook::Write("step", START);
				Visit(journey);
			}
			if (day < lastDay)
				PrintDay(day);
		}
	}

	void Visit(Journey &journey) {
		Keeper keeper(m_month.habits, uint64_t(m_whim.Range(1, 1'000'000'000)));
		keeper.onGlance = [&] { Glance(journey); };
		keeper.mayLeave = m_month.daysOpen == 0;
		keeper.Arrive();
		Notebook::Count("starts");
		// A life with an open window comes here at each visit. Without the removal, each further
		// visit would count every merge once more.
		DrawnObject::OnMergeStart.Remove(m_mergeCounter);
		m_mergeCounter = DrawnObject::OnMergeStart.Add([](engine::Ref<DrawnObject> thing) {
			// Only the thing that is its own match target counts, so the others drawn into a merge
			// don't add to the number.
			if (!Game::InHomeCampArea() || thing->m_matchTarget != thing)
				return;
			Notebook::Count("merges/" + Notebook::Text("day"));
			Notebook::Count("merged/" + Notebook::Text("day") + "/" + thing->Definition->PrefabName);
		});
		Holdings::CheckAfterStart();
		if (Game::InHomeCampArea())
			Holdings::CheckDragons();
		keeper.Settle(1);
		keeper.CheckLeftLevel();
		// A life killed in step 4 left a 4 in the notebook, so the next one repeats ERRANDS[3] and
		// goes on from there. A killed start left 0, which max raises to the first errand.
		for (int step = std::max(1, int(Notebook::Number("step"))); step < Closing(); step++) {
			const Keeper::Errand &errand = Keeper::ERRANDS[size_t(step - 1)];
			Notebook::Write("step", step);
			Begin(step, errand.name);
			(keeper.*errand.run)();
			keeper.Settle();
		}
		// From here on a kill repeats no errand: the next life finds the closing step and skips
		// the loop.
		Notebook::Write("step", Closing());
		keeper.TakeStock();
		// The program keeps no journal in memory.
		LoopbackServer::ClearJournal();
		struct mallinfo2 memory = mallinfo2();
		// Bytes in use on the heap plus those in mapped blocks, shifted by 10 to give kB.
		Notebook::Write("stock/kB of memory", int64_t((memory.uordblks + memory.hblkhd) >> 10));
		TakePicture("day-" + Notebook::Text("day"));
		if (ArePicturesWanted() && Game::InHomeCampArea()) {
			View::ZoomTo(CameraManager::k_zoomWidest_InLevel);
			View::MoveTo({20, 17});
			TakePicture("day-" + Notebook::Text("day") + "-far");
			View::ZoomTo(5);
			View::MoveTo({14, 12});
			TakePicture("day-" + Notebook::Text("day") + "-near");
		}
	}

	void Begin(int step, const std::string &doing) {
		Notebook::Write("doing", doing);
		if (std::getenv("DIARY"))
			std::cout << "-- " << doing << " (" << std::clock() / 1000 << " ms)" << std::endl;
		// Later steps pass this test too, not just the fatal one. A life may resume beyond its
		// fatal step, and a draw that leaves the kill to the next deal lights nothing, so the next
		// step draws again.
		if (m_fatalStep < 0 || step < m_fatalStep || Fuse::IsLit())
			return;
		// A third of the kills wait for the next deal, and meet its write.
		int sort = m_whim.Range(0, 3);
		if (sort == 0 && step != START && Notebook::Text("kill in deal").empty())
			Notebook::Write("kill in deal", m_whim.Range(0, 40));
		// Without killsByClock a 1 goes on to the writes below, as does a 0 at the start.
		if (sort == 1 && m_month.killsByClock)
			Fuse::BlowAfterWork(m_whim.Range(0.0f, step == START ? 0.3f : 0.05f));
		else if (sort != 0 || step == START)
			Fuse::BlowAfterWrites(m_whim.Range(0, 60));
	}

	void Glance(Journey &journey) {
		for (const std::string &report : journey.Reports())
			// A level that is saved in its first frames sets its director up at its next load.
			if (!report.starts_with("NullEnemyDirector"))
				Notebook::Fault("Reported: " + report);
		Notebook::Write("clock", Now() + 1);
		// The exchange hands back the count of the last glance, so what is stored is noted again
		// only after a write.
		if (std::exchange(m_writes, Fuse::Writes()) != Fuse::Writes())
			Holdings::NoteWhatIsStored();
		int64_t seconds = Now() - (FIRST_MIDNIGHT + HOURS_OF_VISITS[0] * HOUR);
		for (auto [what, isThere] :
			 {std::pair("a dragon", Monster::NumMonsters() > 0), {"the camp", Game::InHomeCampArea()}})
			if (isThere && Notebook::Text(std::string("seconds until/") + what).empty())
				Notebook::Write(std::string("seconds until/") + what, seconds);
	}

	const Month &m_month;
	int m_fatalStep;
	engine::RandomStream m_whim;
	long m_writes = 0;
	engine::ListenerHandle m_mergeCounter = 0;
};

// Lives follow each other until one has closed its window. The answer is how many were killed.
int PlayVisit(const Month &month, int kills, engine::RandomStream &whim) {
	// The set keeps the steps in order and the smallest is taken first, since a visit only moves
	// forward. With 5 and 3 drawn, the first life gets 3, the second 5, and the third gets -1,
	// which lights no fuse.
	std::multiset<int> fatalSteps;
	while (int(fatalSteps.size()) < kills)
		fatalSteps.insert(whim.Range(START, Closing() + 1));
	Notebook::Write("step", START);
	Notebook::Write("has closed", "");
	for (int killed = 0;; killed++) {
		Notebook::Count("lives");
		Notebook::Write("kill in deal", "");
		int fatalStep = fatalSteps.empty() ? -1 : fatalSteps.extract(fatalSteps.begin()).value();
		Live([&] { Life(month, fatalStep).Run(); });
		Notebook::CatchUp();
		// A fuse that hasn't blown in time lets its life close, and the steps still in the set are
		// dropped. The answer can therefore be less than the kills asked for.
		if (Notebook::Number("has closed"))
			return killed;
		Notebook::Count("kills");
		Notebook::Count("killed at/" + Notebook::Text("doing"));
		Notebook::Count("clock", 20);
	}
}

// The window stays open over the camp, and nobody touches the board. Each hour tells what has gathered since the
// evening. A tip would stop the game until it is read, and so they are answered each minute.
void SpendNight(int hours) {
	Live([hours] {
		Journey journey(
			{.isStranger = true, .offers = true, .unixTime = Notebook::Number("clock"), .events = true, .gifts = true});
		Keeper keeper({}, 1);
		keeper.mayLeave = false;
		keeper.Arrive();
		keeper.Settle(1);
		journey.Enter("Level_Home");
		keeper.Settle(1);
		std::map<std::string, size_t> evening;
		for (const auto &[kind, things] : DrawnObject::DrawnObjectLists)
			evening[kind->PrefabName] = things.size();
		for (int hour = 0; hour <= hours; hour++) {
			for (int minute = 0; hour > 0 && minute < 60; minute++) {
				journey.Run(60, 0.1f);
				keeper.Settle();
			}
			std::cout << "hour " << hour << ": " << Board::Instance()->EmptyLivingCells.size() << " squares are free";
			// A kind that was absent in the evening gets a 0 from the map, so all its things count
			// as growth. The sizes are unsigned, so the comparison must come before the
			// subtraction.
			for (const auto &[kind, things] : DrawnObject::DrawnObjectLists)
				if (size_t before = evening[kind->PrefabName]; things.size() > before)
					std::cout << ", " << kind->PrefabName << " +" << things.size() - before;
			std::cout << std::endl;
			TakePicture("hour-" + std::to_string(hour));
		}
	});
}

} // namespace

Month Month::FromEnvironment(Habits habits, int days) {
	Month month{.habits = habits, .days = days};
	if (const char *asked = std::getenv("DAYS")) {
		month.days = std::atoi(asked);
	} else {
		month.habits.secondsInCamp = 40;
		month.habits.secondsOnIsland = 40;
	}
	if (const char *seed = std::getenv("SEED"))
		month.seed = std::stoull(seed);
	if (const char *open = std::getenv("DAYS_OPEN"))
		month.daysOpen = std::atoi(open);
	return month;
}

void Month::Play() const {
	PlayDays();
	if (const char *hours = std::getenv("NIGHT"))
		SpendNight(std::atoi(hours));
}

void Month::PlayDays() const {
	Notebook::CatchUp();
	engine::RandomStream whim(seed);
	if (daysOpen > 0) {
		// Each round is one life. With 7 days and daysOpen 3 they begin on days 1, 4 and 7.
		for (int day = 1; day <= days; day += daysOpen) {
			Notebook::Write("day", day);
			Notebook::Write("clock", std::max(Notebook::Number("clock"), TimeOfVisit(day, HOURS_OF_VISITS[0])));
			PlayVisit(*this, 0, whim);
			// PlayOn has moved the day on and printed the earlier ones, so this prints the day on
			// which the life ended.
			PrintDay(int(Notebook::Number("day")));
		}
		return;
	}
	int killsLeft = kills, visitsLeft = days * int(std::size(HOURS_OF_VISITS));
	for (int day = 1; day <= days; day++) {
		Notebook::Write("day", day);
		for (int hour : HOURS_OF_VISITS) {
			Notebook::Write("clock", std::max(Notebook::Number("clock"), TimeOfVisit(day, hour)));
			// Rounds up, so kills come early: 2 kills over 3 visits give 4 / 3 = 1, then 2 / 2 =
			// 1, then 0. What one visit falls short of is spread over the rest. The divisor is at
			// least 1, as it starts with one for each round of the two loops.
			killsLeft -= PlayVisit(*this, (killsLeft + visitsLeft - 1) / visitsLeft, whim);
			visitsLeft--;
		}
		// A fuse may outlast its visit, so the last evening goes on until all have blown.
		for (int more = 0; day == days && killsLeft > 0 && more < 100; more++)
			killsLeft -= PlayVisit(*this, killsLeft, whim);
		PrintDay(day);
	}
}

} // namespace WholeGame
