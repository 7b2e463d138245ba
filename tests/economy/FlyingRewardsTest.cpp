// Jeweled eggs and event points arrive at the HUD, though the last tap has taken their tap component away.

#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/Component_Lumo_EventBar.h"
#include "save/records/SaveData_Retention.h"
#include "support/Journey.h"
#include "support/Tapping.h"
#include "support/services/LiveEvents.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::IsEmpty;

namespace {

// Taps rewards on the board and follows them until they are counted. An egg is banked at the tap,
// but Updated comes later, when the egg has arrived, so the tests wait for that and for the Ref to
// turn empty. Event points are tried first without an event and then with one.
TEST(FlyingRewards, SixEggsAreBankedAndTheSeventhPaysCoins) {
	Journey journey({.place = "Level_Home", .tips = false});
	Currencies::SetEmblems(0);
	int updates = 0;
	HwEggBankManager::Updated.Add([&] { updates++; });
	for (int egg = 1; egg <= 7; egg++) {
		SCOPED_TRACE(egg);
		ClearBoard();
		Ref<DrawnObject> jewel = PutAtRest("JeweledEggNormal");
		jewel->ConfirmedTap();
		EXPECT_EQ(HwEggBankManager::GetCollectedEggsCount(), std::min(egg, 6));
		// The count above has already grown with the tap, while the update for this egg is still
		// on its way.
		EXPECT_EQ(updates, egg - 1);
		ASSERT_TRUE(journey.Wait([&] { return updates == egg; }, 5));
		// The sixth egg opens the bank, and the board rests until that is closed.
		InLevel_UIEventHandler::Instance()->HideEggBank();
		ASSERT_TRUE(journey.Wait([&] { return !jewel; }, 5));
		EXPECT_EQ(updates, egg);
		// Each of the first six eggs leaves one coin on the board and nothing in the purse. The
		// seventh finds the bank full at six and pays 50 straight into the purse.
		EXPECT_EQ(ThingsOf("Magic_Coin_4_Root").size() + ThingsOf("Magic_Coin_5_Root").size(), egg < 7 ? 1u : 0u);
		EXPECT_EQ(Currencies::Emblems(), egg < 7 ? 0 : 50);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(FlyingRewards, EventPointsCountOnlyInAnEvent) {
	Journey journey({.place = "Level_Grasslands_1", .tips = false});
	ClearBoard();
	Ref<DrawnObject> early = PutAtRest("Event_MothLamp_2");
	TapThing(early);
	EXPECT_THAT(RisingWords(), testing::Not(testing::Contains("+5")));

	TestEvent::MakeCurrent(TestEvent::Data());
	// The level was entered without an event, so its bar is switched on by hand to give the points
	// a place to fly to.
	InLevel_UIEventHandler::Instance()->EventProgressBar->Object()->SetActive(true);
	Ref<DrawnObject> lamp = PutAtRest("Event_MothLamp_2");
	TapThing(lamp);
	EXPECT_TRUE(journey.Wait([&] { return !lamp; }, 5));
	EXPECT_EQ(HwEventManager::userEventData.back()->m_eventProgress, 5);
	// The lamp that was tapped before the event began must not have been used up by that tap.
	EXPECT_TRUE(early);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
