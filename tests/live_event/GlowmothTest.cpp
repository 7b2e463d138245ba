// The listed event as the game's own data describes it, played by a scripted player who spends no gems.

#include "support/LiveEvents.h"
#include "support/Wayfarer.h"

#include "board/grid/Board.h"
#include "economy/Currencies.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/event/HwEventManager.h"
#include "save/records/SaveData_Retention.h"

#include <gmock/gmock.h>

#include <iostream>
#include <map>

using testing::Contains;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Key;

namespace {

constexpr int MINUTE = 60, ROUNDS = 3;

// One round on the island, with the second at which each thing first came about.
class Visit {
public:
	// Until all of these have come about, or the island's clock shows so many seconds.
	void PlayUntil(const std::vector<std::string> &wanted, int seconds) {
		constexpr int STEP = 10;
		auto isThere = [this](const std::string &what) { return when.contains(what); };
		for (int now = Seconds(); now < seconds && !std::ranges::all_of(wanted, isThere); now += STEP) {
			m_player.Play(float(now + STEP));
			ASSERT_EQ(Journey::Place(), TestEvent::LEVEL) << m_player.diary;
			Look();
		}
	}

	std::map<std::string, int> when;

private:
	static int Seconds() { return int(Journey::Current()->PlayerTime().Time()); }

	void Look() {
		const HwEventDefinition &event = *HwEventManager::eventDefinition;
		const Board &board = *Board::Instance();
		int living = board.GetHealedCellCount();
		Note("shop", living > event.GetShopUnlockThreshold());
		Note("gacha", living > event.GetGachaUnlockThreshold());
		Note("offer", living >= board.GetInitialHealedCellCount() + event.GetOfferNotificationThreshold());
		for (const HwEventRewardTier &tier : event.GetRewardTiers())
			Note("prize " + std::to_string(tier.level + 1),
				 HwEventManager::GetCurrentEventCurrency() >= tier.scoreThreshold);
		for (int goal = 1; goal <= Journey::Current()->Data->GoalsCompleteInAllChains(); goal++)
			Note("goal " + std::to_string(goal), true);
		Note("mission", TestEvent::Record()->m_userReceivedFinalMissionReward);
	}

	void Note(const std::string &what, bool isSo) {
		if (isSo && when.emplace(what, Seconds()).second)
			std::cout << Seconds() / MINUTE << " min " << Seconds() % MINUTE << " s: " << what << std::endl;
	}

	Wayfarer m_player{Wayfarer::Manner::Careful};
};

// The player comes back to the map when the round is live, and finds the island as it was at first.
void BeginRound(EventJourney &journey, int round) {
	std::string last = HwEventManager::eventDefinition->GetID();
	EventJourney::SkipTo(TestEvent::NOW + round * TestEvent::ROUND_SECONDS);
	journey.LeaveForMap();
	EventJourney::WaitForFetch();
	ASSERT_NE(HwEventManager::eventDefinition->GetID(), last);
	journey.Enter(TestEvent::LEVEL);
	EXPECT_EQ(HwEventManager::GetCurrentEventCurrency(), 0);
	EXPECT_EQ(Journey::Current()->Data->GoalsCompleteInAllChains(), 0);
	EXPECT_EQ(Board::Instance()->GetHealedCellCount(), 23);
}

} // namespace

TEST(Glowmoth, OpensShopGachaAndOfferOneByOneAndEachRoundBeginsAfresh) {
	EventJourney journey({.listed = {"glowmoth"}});
	Visit visit;
	visit.PlayUntil({"shop", "gacha", "offer", "prize 1", "goal 4"}, 10 * MINUTE);
	TakePicture("glowmoth-begun");
	ASSERT_THAT(visit.when, IsSupersetOf({Key("shop"), Key("gacha"), Key("offer"), Key("prize 1"), Key("goal 4")}));
	EXPECT_GE(visit.when["gacha"], visit.when["shop"] + MINUTE / 2);
	EXPECT_GE(visit.when["offer"], visit.when["gacha"] + MINUTE / 2);

	for (int round = 1; round < ROUNDS; round++) {
		BeginRound(journey, round);
		Visit next;
		next.PlayUntil({"goal 1"}, 3 * MINUTE);
		EXPECT_THAT(next.when, Contains(Key("goal 1")));
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// It plays for hours, so it runs only with --gtest_also_run_disabled_tests, and tells when each thing came about.
TEST(Glowmoth, DISABLED_IsWonWithoutGemsInEveryRound) {
	EventJourney journey({.listed = {"glowmoth"}});
	for (int round = 0; round < ROUNDS; round++) {
		if (round > 0)
			BeginRound(journey, round);
		int gems = Currencies::Premium();
		Visit visit;
		visit.PlayUntil({"prize 6", "mission"}, 240 * MINUTE);
		TakePicture("glowmoth-won");
		ASSERT_THAT(visit.when, IsSupersetOf({Key("prize 6"), Key("goal 12"), Key("mission")}));
		EXPECT_LE(visit.when["prize 4"], 60 * MINUTE);
		EXPECT_GT(visit.when["prize 5"], 60 * MINUTE);
		EXPECT_EQ(Currencies::Premium(), gems);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
