// The two events as the game's own data describes them. The listed one is played by somebody who spends no gems.

#include "support/Shops.h"
#include "support/players/Wayfarer.h"
#include "support/services/LiveEvents.h"

#include "board/grid/Board.h"
#include "economy/Currencies.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/GameActionHandler.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

#include <iostream>
#include <map>

using testing::Contains;
using testing::ElementsAre;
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
		Note("shop", IsShown("Place_Shop/Shop"));
		Note("gacha", IsShown("Place_Gacha/Gacha"));
		Note("offer", HwTimedEventOfferManager::CurrentOfferShown());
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
	EXPECT_LT(visit.when["shop"], visit.when["gacha"]);
	EXPECT_LT(visit.when["gacha"], visit.when["offer"]);

	// The last prize may still be on its way to the screen.
	for (journey.Run(5); !PopupManager::ModalDialogs.empty(); journey.Run(2))
		Tap("Modals/Close");
	OpenShop("Chests");
	TakePicture("glowmoth-shop");
	EXPECT_THAT(CardsShown(), ElementsAre("Event_Reeds_1", "Dragon_Grass_0", "Life_Orb_4_Root", "Event_Reeds_3"));
	CloseShop();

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

TEST(ComboCarnival, PaysForFivesAndCombosInTheCampOnceItIsListed) {
	EventJourney journey({.place = "Level_Home", .listed = {"combos"}});
	EXPECT_TRUE(HwEventManager::eventDefinition->GetEventTeaserTexture());
	GameActionHandler::RegisterAction(GameActionTypeID::Match5Groups, Journey::Put("Dreamflower_1"), 1);
	GameActionHandler::RegisterAction(GameActionTypeID::MatchCombo, Journey::Put("Dreamflower_2"), 3);
	journey.Run(4);
	TakePicture("combo-carnival");
	EXPECT_EQ(HwEventManager::GetCurrentEventCurrency(), 3 + 40);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
