// The lid is closed over the open window: no frame runs, and only the device's clock goes on.

#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "support/services/Arrivals.h"

#include <gmock/gmock.h>

using engine::Ref;

namespace {

constexpr double NIGHT = 8 * 3600;

void CloseTheLid(double seconds) {
	// Nothing tells the game about the gap. It has to notice by the clock when the next frame
	// runs.
	Journey::SkipTime(seconds);
}

void Minimise(double seconds) {
	// The time passes between the two calls, so the game hears of both the leaving and the return.
	engine::Engine::Pause(true);
	Journey::SkipTime(seconds);
	engine::Engine::Pause(false);
}

// What a player finds in the camp who has left five tired dragons, a countdown and no energy there.
std::string FindAfter(const char *device, void (*away)(double seconds)) {
	return LiveOn(device, [away] {
		EmptyCamp camp;
		Currencies::SetEnergy(0);
		// The countdown lasts 600 seconds and the night 28800, so it ends while nobody is there.
		HwServices::GetTimerService()->AddTimer(std::make_shared<TimerData>("vault", HwDate::UtcNow(), 600), true);
		int ends = 0;
		HwServices::GetTimerService()->AddListener("vault",
												   [&](const std::string &, double, double, EnumTimerStatus status) {
													   // Counts each message of the end, so a countdown
													   // reported twice would show as 2.
													   ends += status == EnumTimerStatus::EXPIRED;
												   });
		for (int i = 0; i < 5; i++)
			Hatch()->m_workCapacityLeft = 0;
		Ref<Component_MonsterHome> home = Component_MonsterHome::GetAllMonsterHomes().at(0);
		// All five must be asleep first, or "0 asleep" in the morning would prove nothing.
		ASSERT_TRUE(camp.Wait([&] { return home->Sleepers.size() == 5; }));
		// Drops what the start of this life sent, so that just the login after the night is
		// counted.
		ForgetArrivals();

		away(NIGHT);
		// Sleepers and energy are read after a tenth of a second, so they show what the absence
		// brought and not what the following frames add.
		camp.Run(0.1f);
		size_t asleep = home->Sleepers.size();
		int energy = Currencies::Energy();
		camp.Run(1.5f);
		// A worker writes the records, and gets little time on a busy machine.
		int64_t logins = 0;
		// The result of the wait is not needed: if no login comes in time, the count stays 0 and
		// shows in the text.
		camp.Wait([&] {
			logins = std::ranges::count_if(ArrivedAt("analytics"), [](const std::string &record) {
				return engine::Contains(record, R"("e":"l")");
			});
			return logins > 0;
		});
		Tell(engine::Format("{0} asleep, {1} energy, {2} countdowns over, {3} logins", asleep, energy, ends, logins));
		EXPECT_THAT(camp.Reports(), testing::IsEmpty());
	});
}

} // namespace

// The minimised window is held to a written result, and the sleeping machine then to the very same
// text.
TEST(SleepingMachine, BringsAllThatAMinimisedWindowBrings) {
	std::string found = FindAfter("minimised", Minimise);
	EXPECT_EQ(found, "0 asleep, 7 energy, 1 countdowns over, 1 logins");
	EXPECT_EQ(FindAfter("asleep", CloseTheLid), found);
}

TEST(SleepingMachine, TakesNothingOutOfThePlayersHand) {
	// The seed from column 2 is held over column 6, beside the one in column 5. Letting go there
	// merges the three, so the merge at the end shows that the seed was still in the hand after
	// the night.
	Lawn journey;
	for (int x : {2, 5, 6})
		Lawn::PutAt("Wild_Seed", x, 3);
	journey.Run(1);
	Ref<DrawnObject> seed = Lawn::At(2, 3)->Occupant();
	engine::Input::FeedTouch(1, engine::TouchPhase::Began, OnScreen(seed->Object()));
	journey.Run(0.1f);
	engine::Input::FeedTouch(1, engine::TouchPhase::Moved, OnScreen(Lawn::At(6, 3)->Occupant()->Object()));
	journey.Run(0.8f);
	MatchStateID held = seed->State();

	CloseTheLid(NIGHT);
	journey.Run(1);
	EXPECT_EQ(seed->State(), held);
	engine::Input::FeedTouch(1, engine::TouchPhase::Ended, {});
	journey.Run(2);
	EXPECT_THAT(ThingsOf("Wild_Seed"), testing::IsEmpty()) << "they have merged";
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}
