// The device's clock ran ahead for one session, and is right again.

#include "DailyRewards.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/text/Format.h"
#include "foundation/values/HwDate.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/chests/VictoryChestManager.h"
#include "support/Dragons.h"

using namespace DailyRewards;
using engine::Ref;

namespace {

// Starts every kind of wait while the clock is wrong: no energy, a claimed daily chest, an
// unlocking victory chest, a watched video and a tired dragon that has gone home.
void PlayInCampAt(double hoursAhead) {
	EmptyCamp camp;
	camp.SkipTime(hoursAhead * HOUR);
	// Leaving and entering again lets the camp begin under the wrong clock.
	camp.LeaveForMap();
	camp.Enter(CAMP);
	Currencies::SetEnergy(0);
	EXPECT_NE(HwDailyChestsManager::TryClaimChest(), "");
	VictoryChestManager::AddNewChestToInventory("VictoryChest_Crag_T2");
	VictoryChestManager::StartUnlocking(0);
	Game::Instance->player.IncrementRvDragonSleepCount();
	Ref<Monster> dragon = Hatch();
	dragon->m_workCapacityLeft = 0;
	EXPECT_TRUE(camp.Wait([&] { return bool(dragon->HomeCurrentlyInside); }));
	camp.Run(0.1f);
	engine::Engine::Pause(true);
}

// All that is still to be waited for, in hours where nothing else is said.
std::string WaitsInCampAfter(double hours) {
	// The hours count from the clock of the process before, so a negative number sets it back.
	return Live([hours] {
		Journey journey({.place = CAMP, .tips = false, .later = hours * HOUR});
		journey.Run(0.1f);
		Tell(engine::Format(
			"daily chest {0:0}, merchant {1:0}, victory chest {2:0}, energy {3:0} min, {4} asleep, {5} videos",
			HwDailyChestsManager::GetTimeUntilDailyChestUnlocked().TotalHours(),
			(Quests().GetNextRefreshTime() - HwDate::UtcNow()).TotalHours(),
			VictoryChestManager::chestsInventory[0].TimeToUnlockInSeconds() / HOUR,
			Currencies::s_nextEnergyTime->SecondsLeft() / 60.0,
			Component_MonsterHome::GetAllMonsterHomes().at(0)->Sleepers.size(),
			Game::Instance->player.rvDragonSleepWatchCount));
		EXPECT_THAT(journey.Reports(), testing::IsEmpty());
	});
}

} // namespace

TEST(WrongClock, ThatWasYearsAheadMakesNobodyWaitForYears) {
	constexpr double TEN_YEARS = 3652 * 24;
	Live([] { PlayInCampAt(TEN_YEARS); });
	// The clock is one hour past the true start. The victory chest has its full 3 hours before it
	// again, not ten years.
	EXPECT_EQ(WaitsInCampAfter(1 - TEN_YEARS),
			  "daily chest 23, merchant 24, victory chest 3, energy 30 min, 0 asleep, 1 videos");
	// The waits have begun anew, and that is stored.
	EXPECT_EQ(WaitsInCampAfter(2), "daily chest 21, merchant 22, victory chest 1, energy 30 min, 0 asleep, 1 videos");
	// The third visit is 23 hours after the second: 21 - 23 = -2, so the daily chest has been due
	// for two hours. The merchant's 22 hours are over too, and he has begun a new 24.
	EXPECT_EQ(WaitsInCampAfter(23), "daily chest -2, merchant 24, victory chest 0, energy 30 min, 0 asleep, 0 videos");
}

TEST(WrongClock, ThatWasHoursAheadLengthensTheWait) {
	Live([] { PlayInCampAt(30); });
	// The clock goes back by 29 hours, and each wait grows by just that: 3 + 29 = 32 hours for the
	// victory chest, and 30 + 29 * 60 = 1770 minutes for energy. The dragon therefore still
	// sleeps.
	EXPECT_EQ(WaitsInCampAfter(1 - 30),
			  "daily chest 52, merchant 53, victory chest 32, energy 1770 min, 1 asleep, 1 videos");
}
