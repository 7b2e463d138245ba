// The alarm clocks that the camp's stars bring on offer.

#include "../economy/Offers.h"
#include "DailyRewards.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/Component_ProgressMeterRider.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Scenes.h"
#include "engine/widgets/Label.h"
#include "framework/Context.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "liveops/alarms/Component_AlarmBonus.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/Shops.h"
#include "support/services/Payments.h"

using namespace DailyRewards;
using namespace HwAlarmClockManager;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

// A clock on offer is this kind, a paid one is the next, and three paid ones merge into
// Alarm_Bonus_2.
constexpr const char *OFFER = "Alarm_Bonus_0";
constexpr const char *BOUGHT = "Alarm_Bonus_1";
const Departure IN_CAMP{.place = CAMP, .tips = false};

// A star count reached while this is off brings no offer, so it comes before ReachStars, or
// OnStarCountUpdated has to look at the count again.
void SwitchOn() {
	ContextBuilder().BeginContext("qdsettingsctx").PutData("abonus_enabled", true);
}

// Completes the camp's goals without a word, but for the last one, which is skipped as the player does it.
void ReachStars(int stars) {
	LevelData &camp = *Journey::Current()->Data;
	// ForceComplete stops one star short of the target and passes over the active goals, so that
	// one of these is still open for the Skip below. For 10 stars it stops at 9, and the skipped
	// goal brings the tenth. The count is read anew before each goal, so stars already earned are
	// included.
	for (GoalChainID chain : {GoalChainID::A, GoalChainID::B, GoalChainID::C})
		for (engine::Def<Goal> goal : camp.GoalChain(chain))
			if (GetStarCount() < stars - 1 && !std::ranges::count(camp.ActiveStarGoals, goal))
				goal->ForceComplete();
	(*std::ranges::find_if_not(camp.ActiveStarGoals, [](auto goal) { return goal->Complete(); }))->Skip();
	ASSERT_EQ(GetStarCount(), stars);
}

// An alarm that waits in an orb is missing here, though GetAlarmBonusCountOnBoard counts it.
std::vector<std::string> OnOffer() {
	std::vector<std::string> ids;
	for (Ref<Component_AlarmBonus> offer : GetAlarmBonusesOnBoard())
		ids.push_back(offer->AlarmID());
	return ids;
}

void OpenOffer(const std::string &id) {
	TapThing(GetInGameAlarmBonusWithId(id)->Get<DrawnObject>());
	Journey::Run(0.5f);
}

// Without any alarm this is 300 seconds, from which the expected values below are worked out.
float SleepSeconds() {
	return engine::Scenes::FindFirst<Component_MonsterHome>()->SleepSeconds();
}

} // namespace

TEST(AlarmClocks, ComeWithTheTenthStarWhenSwitchedOnAndGoWithTheirTime) {
	Live([] {
		EmptyCamp camp;
		ReachStars(10);
		EXPECT_THAT(ThingsOf(OFFER), IsEmpty());
		SwitchOn();
		OnStarCountUpdated();
		camp.Run(2);
		TakePicture("alarm-on-board");
		ASSERT_THAT(OnOffer(), ElementsAre("alarm_bonus_1"));
		OpenOffer("alarm_bonus_1");
		TakePicture("alarm-offer");
		EXPECT_EQ(TextOf("AlarmOffer/Stamp"), "-75%");
		// The offer lasts 1800 seconds, of which some two and a half have run, so the last digit
		// is left open.
		EXPECT_THAT(TextOf("AlarmOffer/Time"), testing::StartsWith("29m 5"));
		EXPECT_THAT(TextOf("AlarmOffer/Buy/Label"), HasSubstr("6"));
		// The mall names another price.
		PackOf("alarm_bonus_1")->SetCost(7);
		camp.Run(0.1f);
		EXPECT_THAT(TextOf("AlarmOffer/Buy/Label"), HasSubstr("7"));
		Tap("AlarmOffer/Close");
		HwSaveLoad::AutoSaveLevel();
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	Live([] {
		// Of the 1800 seconds 1780 pass between the two lives, which leaves 20 less the few that
		// ran before the save.
		Journey journey({.place = CAMP, .tips = false, .later = 1780});
		journey.Run(0.1f);
		Ref<DrawnObject> offer = ThingsOf(OFFER).at(0);
		float left = offer->Get<Component_AlarmBonus>()->GetTimeRemaining();
		EXPECT_TRUE(left > 3 && left < 20) << left;
		EXPECT_THAT(offer->GetProgressBar()->ProgressBar->Get<Component_ProgressMeterRider>()->OptionalLabel_1->Text(),
					testing::MatchesRegex("[0-9]+s"));
		OpenOffer("alarm_bonus_1");
		// The dialog is open as the time runs out, and has to close together with the clock that
		// it sells.
		journey.Run(left, 0.25f);
		EXPECT_FALSE(offer || IsShown("AlarmOffer"));
	});
	// That life saved nothing, so the clock is loaded once more, after its time.
	Journey journey(IN_CAMP);
	journey.Run(0.1f);
	EXPECT_THAT(ThingsOf(OFFER), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(AlarmClocks, ShortenTheSleepByEachPurchaseAndHalveItMerged) {
	Live([] {
		Spy &spy = Spy::Hire();
		EmptyCamp camp;
		SwitchOn();
		ASSERT_EQ(SleepSeconds(), 300);
		ReachStars(22);
		camp.Run(2);
		ASSERT_THAT(OnOffer(), UnorderedElementsAre("alarm_bonus_1", "alarm_bonus_2", "alarm_bonus_3"));
		EXPECT_FALSE(CanSpawnAlarm());
		// Each purchase takes another 15 percent off the 300 seconds: 300 * 0.85 = 255, 300 * 0.7
		// = 210 and 300 * 0.55 = 165. The 165 also marks the third round, whose offer bears no
		// stamp.
		for (auto [id, price, percent, sleep] : {std::tuple("alarm_bonus_1", "6", "15%", 255),
												 {"alarm_bonus_2", "18", "30%", 210},
												 {"alarm_bonus_3", "24", "45%", 165}}) {
			OpenOffer(id);
			EXPECT_THAT(TextOf("AlarmOffer/Text"), HasSubstr(percent));
			EXPECT_THAT(TextOf("AlarmOffer/Buy/Label"), HasSubstr(price));
			EXPECT_EQ(IsShown("AlarmOffer/Stamp"), sleep != 165);
			Tap("AlarmOffer/Buy");
			PayInWindow();
			camp.Run(0.5f);
			TakePicture("alarm-bought");
			EXPECT_THAT(TextOnScreen(), HasSubstr(percent));
			PressBack();
			camp.Run(0.5f);
			EXPECT_FLOAT_EQ(SleepSeconds(), sleep);
		}
		EXPECT_THAT(ThingsOf(OFFER), IsEmpty());
		EXPECT_THAT(ThingsOf(BOUGHT), SizeIs(3));
		std::vector<std::string> steps = spy.Values("alarm_funnel", "type alarm_id");
		std::erase_if(steps, [](const std::string &step) { return !step.ends_with('2'); });
		EXPECT_THAT(steps, ElementsAre("get alarm_bonus_2", "click alarm_bonus_2", "buyClick alarm_bonus_2",
									   "success alarm_bonus_2"));

		// Neither a picture of the merged clock nor its record is the clock.
		DrawnObject::CreateIcon_ForInWorld("Alarm_Bonus_2");
		DrawnObject::Create_SaveData(MatchObjectDefinition::TryGetDef("Alarm_Bonus_2"));
		// The stars of the goals may have fallen on the squares of the merge.
		for (const char *kind : {BOUGHT, "Fallen_Star_1"})
			for (Ref<DrawnObject> thing : ThingsOf(kind))
				thing->DestroyDrawnObject();
		camp.Run(0.2f);
		// The bought clocks are destroyed and the 45 percent stays, so the reduction follows the
		// purchases and not the things on the board. Had the icon or the record counted as a
		// merged clock, it would be 50.
		EXPECT_EQ(GetSleepReduction(), 45);
		MergeThree(BOUGHT, 11, 7);
		EXPECT_FLOAT_EQ(SleepSeconds(), 150);
		HwSaveLoad::AutoSaveLevel();
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	Journey journey(IN_CAMP);
	// If the merged clock were not found again after loading, the three purchases alone would give
	// 165.
	EXPECT_FLOAT_EQ(SleepSeconds(), 150);
	EXPECT_THAT(ThingsOf("Alarm_Bonus_2"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(AlarmClocks, WaitUnboundInAnOrbAndAreBoughtOnceOnAFullBoard) {
	Live([] {
		DatabaseWrites::Watch();
		EmptyCamp camp;
		SwitchOn();
		// The board is filled before the stars come, so that the offer finds no square and waits
		// in an orb.
		FillTheBoard();
		ReachStars(10);
		camp.Run(1);
		// An hour is twice the offer's time, yet nearly all of the 1800 seconds are left below,
		// because they start to run only when the clock leaves its orb.
		camp.SkipTime(HOUR);
		EXPECT_THAT(OnOffer(), IsEmpty());
		ASSERT_EQ(GetAlarmBonusCountOnBoard(), 1);
		MakeRoomAndOpenOrbs();
		ASSERT_THAT(OnOffer(), ElementsAre("alarm_bonus_1"));
		EXPECT_NEAR(GetAlarmBonusesOnBoard()[0]->GetTimeRemaining(), 1800, 2);

		// The second alarm has no offer that would make room for it.
		FillTheBoard();
		HwSaveLoad::AutoSaveLevel();
		Order("alarm_bonus_2");
		// The board was saved just before, so this one write has to hold the whole purchase. The
		// next life finds both the clock and its 15 percent from it.
		EXPECT_EQ(DatabaseWrites::During(PayInWindow), 1);
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	Journey journey(IN_CAMP);
	// The clock still lies in an orb, where Living does not see it and Owned does.
	EXPECT_THAT(Living(BOUGHT), IsEmpty());
	EXPECT_EQ(Owned(BOUGHT), 1);
	EXPECT_EQ(GetSleepReduction(), 15);
}

TEST(AlarmClocks, ThreeAtOnceShareTheOrbsOfAFullBoardAndAllCountAsOut) {
	EmptyCamp camp;
	SwitchOn();
	FillTheBoard();
	ReachStars(22);
	camp.Run(1);
	EXPECT_EQ(GetAlarmBonusCountOnBoard(), 3);
	EXPECT_THAT(camp.Reports(), IsEmpty());
	MakeRoomAndOpenOrbs();
	MakeRoomAndOpenOrbs();
	EXPECT_THAT(OnOffer(), UnorderedElementsAre("alarm_bonus_1", "alarm_bonus_2", "alarm_bonus_3"));
}

TEST(AlarmClocks, OnePaidAwayFromTheCampComesHomeAndIsNotSoldAgain) {
	Live([] {
		EmptyCamp camp;
		SwitchOn();
		ReachStars(10);
		// It is saved before its first frame.
		camp.LeaveForMap();
		camp.Enter(CAMP);
		camp.Run(0.1f);
		EXPECT_THAT(OnOffer(), ElementsAre("alarm_bonus_1"));
		camp.LeaveForMap();
		// This is paid on the map, so the offer that was saved in the camp has to give way to the
		// bought clock at the next loading.
		Order("alarm_bonus_1");
		PayInWindow();
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	Journey journey(IN_CAMP);
	journey.Run(3);
	EXPECT_THAT(ThingsOf(OFFER), IsEmpty());
	EXPECT_EQ(Owned(BOUGHT), 1);
	// A second purchase has to be refused before a payment starts, with a report that says why.
	Billing::Instance->TryMakePurchase(PackOf("alarm_bonus_1"));
	EXPECT_FALSE(Billing::Instance->PackBeingPaid());
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("would give nothing")));
}

TEST(AlarmClocks, EnteringTheCampUsesUpTheLowerCountsWithoutAnOffer) {
	EmptyCamp camp;
	ReachStars(22);
	camp.LeaveForMap();
	SwitchOn();
	camp.Enter(CAMP);
	EXPECT_THAT(ThingsOf(OFFER), IsEmpty());
	// The counts passed while the alarms were off are noted as used, though nothing was offered
	// for them.
	EXPECT_THAT(spawnedStarGoals, ElementsAre(10, 15, 22));
	// With one alarm already bought, 130 stars give two further counts, 40 and 55, and none of the
	// three used ones.
	purchasedAlarmIds = {"alarm_bonus_1"};
	EXPECT_THAT(GetAwardingStarGoals(130), ElementsAre(40, 55));
}
