// What is claimed or paid for in the very moment in which the player leaves the camp.

#include "DailyRewards.h"
#include "economy/Currencies.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/chests/HwDailyChestsManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/egg_bank/Modal_EggBank.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "support/Shops.h"
#include "support/services/LiveEvents.h"

using namespace DailyRewards;

// The board is stored by then, and what still came onto it would be lost.
TEST(LeavingTheCamp, LosesNothingThatIsPaidFor) {
	Journey journey({.place = CAMP, .tips = false});
	BringMerchant(journey);
	// Each row names what is owed and what the player owns of it afterwards. The rows share one
	// journey and run in turn, so each counts an item of its own.
	struct {
		const char *name;
		std::function<void()> prepare, take;
		// Both are functions because they are read only after the return to the camp. The
		// merchant, for example, owes 3 * 1 lanterns once his quest counts as completed.
		std::function<int()> due, got;
	} const table[] = {
		{"the merchant's pay",
		 [] { Quests().quest.activeQuestInfo = {.rewardedItemId = "Sun_Lantern_2", .rewardItemCount = 3}; },
		 [] { Quests().CompleteQuest(); }, [] { return 3 * Quests().quest.numOfQuestsCompleted; },
		 [] { return Owned("Sun_Lantern_2"); }},
		{"the daily chest", [] {}, [] { Living("Daily_Chest_Plinth").at(0)->TriggerTapBehavior(); },
		 HwDailyChestsManager::GetTotalChestsCollected, [] { return Owned("Daily_Chest_1"); }},
		{"the egg bank",
		 [] {
			 // The bank needs an egg to sell and gems to pay with. It owes its goods only if fewer
			 // than the 200 gems are left.
			 HwEggBankManager::LoadEggsFromSaveData({"Dragon_Ice_0"});
			 Currencies::SetPremium(200);
		 },
		 [] { InLevel_UIEventHandler::Instance()->Modal_EggBank_->CompletePurchase(); },
		 [] { return int(Currencies::Premium() < 200); }, [] { return Owned("EggBank"); }},
		{"an alarm clock", [] {}, [] { HwAlarmClockManager::OnPurchaseAlarm("alarm_bonus_1"); }, [] { return 1; },
		 [] { return Owned("Alarm_Bonus_1"); }},
	};
	for (const auto &row : table) {
		SCOPED_TRACE(row.name);
		row.prepare();
		journey.Run(0.1f);
		// This only asks for the map, so the camp is still there when the row takes its item.
		Game::Instance->Request_LoadWorldMap();
		// No frame passes, as with a second finger.
		row.take();
		// Going to the map and back loads the camp again, so only what was kept beyond the old
		// board is counted.
		journey.Arrive();
		journey.Enter(CAMP);
		journey.Run(3, 0.1f);
		EXPECT_EQ(row.got(), row.due());
	}
}

TEST(LeavingTheCamp, LosesNeitherAnEventsOfferNorThePrizeOfItsPoints) {
	EventJourney journey({.place = CAMP});
	Game::Instance->Request_LoadWorldMap();
	HwTimedEventOfferManager::OnPurchaseEventOffer(HwEventManager::eventDefinition);
	journey.Arrive();
	// The player is on the map now, so both things have to be waiting for the camp. Others may
	// wait beside them.
	EXPECT_THAT(TestEvent::WaitingForCamp(),
				testing::IsSupersetOf(std::vector<std::string>{TestEvent::PRIZES[0], TestEvent::EGG}));
}
