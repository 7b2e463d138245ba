// The whole game in careless hands, life after life. tests/README.md says how to run it at length.

#include "careless/Fumbler.h"
#include "careless/Secrets.h"
#include "careless/Stages.h"
#include "engine/files/Files.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/LogSink.h"
#include "support/Journey.h"
#include "support/services/Arrivals.h"

#include <gmock/gmock.h>

#include <cstdlib>

using namespace careless;
using namespace testing;

namespace {

constexpr int TOUCHES_OF_A_CAREER = 10'000, TOUCHES_OF_A_LIFE = 2'000;

int Asked(const char *variable, int otherwise) {
	const char *value = std::getenv(variable);
	return value ? std::atoi(value) : otherwise;
}

// One data folder, from the stage that the seed chooses, through as many lives as the touches take.
Diary PlayCareer(int seed, int touches, bool isPatient) {
	// The stages take turns by seed. With five of them, seeds 0 and 5 start from the same stage
	// and differ in their chance.
	const Stage &stage = Stages()[size_t(seed) % Stages().size()];
	// What a life has noted comes back through this file. It lies outside the data folder, which
	// Prepare empties.
	const std::string file = engine::Files::Join(engine::Files::DataFolder(), "../diary.json");
	engine::RandomStream chance{uint64_t(seed)};
	Diary career;
	Prepare(stage);
	// The touches that the diaries report are counted, not those that were planned, so a life that
	// ends early is followed by another.
	for (int life = 1; career.deeds["touches"] < touches; life++) {
		// The life fills the low 20 bits of its seed: seed 3 and life 2 give 3 * 1048576 + 2 =
		// 3145730. The last life gets no more touches than are left.
		Fumbler::Life plan{.seed = uint64_t(seed) << 20 | uint64_t(life),
						   .touches = std::min(chance.Range(1, TOUCHES_OF_A_LIFE), touches - career.deeds["touches"]),
						   .isPatient = chance.Next() < 0.5 || isPatient,
						   .hasOlderFriendService = stage.hasOlderFriendService,
						   .widgets = career.widgets,
						   .diaryFile = file};
		std::string end;
		// A life that ends before it writes a diary would otherwise be credited with that of the
		// life before.
		engine::Files::Delete(file);
		try {
			Live([&] { Fumbler(plan).Play(); });
		} catch (const std::runtime_error &failure) {
			end = failure.what();
		}
		career.Add(Diary::Read(file));
		NoteSettledSecrets(career);
		SearchLogsForSecrets(career);
		if (!end.empty()) {
			career.faults.emplace(end, "in life " + std::to_string(life));
			break;
		}
	}
	// Just the number of secrets goes back. The exchange empties the collection, so the values
	// don't reach the caller's diary.
	career.deeds["secrets searched for"] = int(std::exchange(career.secrets, {}).size());
	return career;
}

TEST(RoughHandling, MeetsNoFaultAndLeavesNoSecretInALog) {
	const bool isLong = std::getenv("TOUCHES");
	const int touches = Asked("TOUCHES", 2000);
	if (!std::getenv("WHOLE_LOG"))
		engine::Log::ShowInTerminal(engine::Log::Terminal::Nothing);
	// Without TOUCHES the 2000 touches are shared out: five stages get 400 each, and the seeds 0
	// to 4 play each stage once.
	const int share = isLong ? std::min(touches, TOUCHES_OF_A_CAREER) : touches / int(Stages().size());
	Diary all;
	for (int seed = Asked("SEED", 0), left = touches; left > 0; seed++, left -= share) {
		Diary career = PlayCareer(seed, share, !isLong);
		// A fault that an earlier career has met isn't reported again, so this check has to come
		// before the career is added to the rest.
		for (const auto &[fault, circumstances] : career.faults)
			if (!all.faults.contains(fault))
				ADD_FAILURE() << "SEED=" << seed << ": " << fault << "\n" << circumstances;
		all.Add(career);
		std::printf("SEED=%d, %s: %d touches so far, %zu faults\n", seed, Stages()[size_t(seed) % Stages().size()].name,
					all.deeds["touches"], career.faults.size());
		std::fflush(stdout);
	}
	for (const auto &[title, counts] : {std::pair("Deeds", all.deeds),
										{"Places", all.places},
										{"Dialogs", all.dialogs},
										{"Excused reports", all.excused}})
		std::printf("\n%s (%zu): %s\n", title, counts.size(), Diary::TextOf(counts).c_str());
	for (const auto &[title, counts] : {std::pair("Widgets", all.widgets), {"Kinds", all.kinds}})
		std::printf("\n%s (%zu): %s\n", title, counts.size(), isLong ? Diary::TextOf(counts).c_str() : "...");

	// A player who gets nowhere finds no fault either.
	EXPECT_THAT(all.places, IsSupersetOf({Key("Level_Home"), Key("Scene_WorldMap")}));
	EXPECT_GT(all.dialogs.size(), 10u);
}

// Shows that the search can fail at all: the logs must first be free of the noted secrets, and
// then each one is written into a log and has to be found.
TEST(RoughHandling, TheSearchFindsASecretThatIsPutIntoALog) {
	Journey journey({.isStranger = true});
	Tap("Login");
	journey.Arrive();
	ArrivedAt("game_backend");
	Diary diary;
	NoteSentSecrets(diary);
	NoteSettledSecrets(diary);
	SearchLogsForSecrets(diary);
	EXPECT_THAT(diary.faults, IsEmpty());

	// The space and the full stop set the secret apart. A short one that touched a letter or digit
	// wouldn't be found.
	for (const auto &[secret, name] : diary.secrets)
		engine::CrashReporter::RecordException("Careless", "It was " + secret + ".", "");
	SearchLogsForSecrets(diary);
	// The names without separators come from requests, where Note strips them. The last two are
	// settled secrets, whose names stay as they are.
	for (std::string name : {"openid", "accesstoken", "authorization", "deviceid", "rest.shared_secret", "risk.key"})
		EXPECT_THAT(diary.faults, Contains(Key("crash-reports.log holds " + name)));
}

} // namespace
