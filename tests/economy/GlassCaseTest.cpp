// The copy that a merge may leave in a glass case.

#include "Offers.h"

#include "app/Game.h"
#include "board/meters/Component_ProgressMeter.h"
#include "economy/Currencies.h"
#include "economy/bundles/HwProgressionDupeController.h"
#include "economy/bundles/Modal_ProgressionDupeOffer.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Slider.h"
#include "foundation/ConsoleCommandsNew.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/HwSaveLoad.h"
#include "support/DatabaseWrites.h"
#include "support/Dragons.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Follows the copy in its glass case from the merge until it is bought, runs out or is lost. A
// merge leaves the case and starts its countdown, a tap opens the offer, and OnPurchase takes the
// gems and puts a bought case in its place, which a tap shatters to set the copy free. The board,
// the timer service and the purse have to agree, so the tests compare them after restarts, jumps
// of the clock and a kill as well.
constexpr const char *CASE = "ProgressionDupe_Case_1x1";
constexpr const char *BOUGHT = "ProgressionDupe_Case_Purchased_1x1";
constexpr const char *FLOWER = "Dreamflower_4";
constexpr int PRICE = 10;

void MergeInCamp(const std::string &kind) {
	MergeThree(kind, 11, 7);
	// A first merge of its kind may be celebrated.
	Journey::Run(5);
}

// By the kind's own chance, which is made certain.
Ref<DrawnObject> MergeWithLuck() {
	// The chance belongs to the kind that the merge makes, not to the three that go into it. It is
	// set in the shared definition, so later merges in the same run have it too.
	MatchObjectDefinition::TryGetDef(FLOWER)->m_dupeChance = 1;
	MergeInCamp("Dreamflower_3");
	return ThingsOf(CASE).at(0);
}

void OpenOffer(Ref<DrawnObject> glassCase) {
	TapThing(glassCase);
	Journey::Run(0.5f);
}

// These tests expect no timer but the case's own, so an empty list means that its countdown has
// gone.
std::vector<std::string> Countdowns() {
	return HwServices::GetTimerService()->GetTimerIDList();
}

std::vector<std::string> Steps(const Spy &spy) {
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "progression_dupe_funnel")
			steps.push_back(report.Values("step amount"));
	return steps;
}

TEST(GlassCase, IsBoughtOnceAndShattersOnce) {
	Live([] {
		DatabaseWrites::Watch();
		Spy &spy = Spy::Hire();
		EmptyCamp camp;
		Ref<DrawnObject> glassCase = MergeWithLuck();
		TakePicture("glass-case");
		Currencies::SetPremium(25);
		OpenOffer(glassCase);
		// Who taps on in one place hasn't seen the price.
		for (int taps = 0; taps < 3; taps++) {
			TapAt(OnScreen(Shown("DupeOffer/Buy")));
			camp.Run(0.6f);
		}
		EXPECT_EQ(Currencies::Premium(), 25);
		std::shared_ptr<TimerData> timer = HwServices::GetTimerService()->GetTimer(Countdowns().at(0));
		// Brings the countdown to 899.5 seconds however long the steps before took. With the run
		// after it, a quarter of the hour is over: 45 minutes left and a bar at 0.75.
		camp.SkipTime(899.5 - timer->TimeSinceUnlockStarted().TotalSeconds());
		camp.Run(0.1f);
		TakePicture("glass-case-dialog");
		EXPECT_EQ(TextOf("DupeOffer/Time"), "45m 0s");
		EXPECT_NEAR(Shown("DupeOffer/Bar")->Get<engine::Slider>()->Value(), 0.75, 0.001);
		EXPECT_EQ(TextOf("DupeOffer/Buy"), "10");

		// Nine gems are one too few, and with 25 the purchases are off. Neither may cost anything
		// or take the offer away. Just the first leads on to the gem store, which then has to be
		// closed.
		for (auto [gems, purchasesAreOff] : {std::pair(PRICE - 1, false), {25, true}}) {
			Currencies::SetPremium(gems);
			Game::NoPurchaseModeOn = purchasesAreOff;
			Tap("DupeOffer/Buy");
			camp.Run(0.5f);
			PressBack();
			if (!purchasesAreOff)
				Tap("GemStore/Close");
			EXPECT_EQ(Currencies::Premium(), gems);
			Game::NoPurchaseModeOn = false;
			OpenOffer(glassCase);
		}
		Ref<Modal_ProgressionDupeOffer> offer = Shown("DupeOffer")->Get<Modal_ProgressionDupeOffer>();
		EXPECT_EQ(DatabaseWrites::During([&] {
					  // Two calls with no frame between them act as a double tap. They must charge
					  // once and write once.
					  offer->OnPurchase();
					  offer->OnPurchase();
				  }),
				  1);
		// The three clicks are the three times the offer was opened. The amount is -1 until gems
		// are paid, and the second purchase call leaves no step.
		EXPECT_THAT(Steps(spy), ElementsAre("visible -1", "click -1", "click -1", "click -1", "purchase 10"));
		EXPECT_THAT(camp.Reports(), IsEmpty());
	});
	// Two hours are twice the time of an offer. A bought case has no countdown any more and must
	// still be there.
	Journey journey({.place = "Level_Home", .tips = false, .later = 7200});
	journey.Run(1);
	EXPECT_EQ(Currencies::Premium(), 25 - PRICE);
	EXPECT_THAT(Countdowns(), IsEmpty());
	EXPECT_THAT(ThingsOf(CASE), IsEmpty());
	Ref<DrawnObject> bought = ThingsOf(BOUGHT).at(0);
	TakePicture("glass-case-bought");

	size_t flowers = ThingsOf(FLOWER).size();
	TapThing(bought);
	journey.Run(0.5f);
	// A second tap into the shattering must neither hurry it nor free a second flower. The flower
	// comes between 1.1 and 1.4 seconds after this tap.
	bought->ConfirmedTap();
	journey.Run(0.65f);
	TakePicture("glass-case-shatters");
	journey.Run(0.45f);
	EXPECT_THAT(ThingsOf(FLOWER), SizeIs(flowers));
	journey.Run(0.3f);
	EXPECT_THAT(ThingsOf(FLOWER), SizeIs(flowers + 1));
	journey.Run(3);
	EXPECT_THAT(ThingsOf(FLOWER), SizeIs(flowers + 1));
	EXPECT_FALSE(bought);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GlassCase, GoesWhenItsHourIsOverAlsoWhileThePlayerIsAway) {
	Live([] {
		DatabaseWrites::Watch();
		EmptyCamp camp;
		MergeWithLuck();
		Currencies::SetPremium(25);
		// Puts the case into the save while it is still on offer, so that the state before the
		// purchase is there to come back to.
		HwSaveLoad::AutoSaveLevel();
		// A kill in the middle of its purchase leaves it on offer.
		OpenOffer(ThingsOf(CASE).at(0));
		// The kill strikes just before the purchase is written. Neither the payment nor the bought
		// case may then be found in the next session.
		DatabaseWrites::BeforeNext(Kill);
		Shown("DupeOffer")->Get<Modal_ProgressionDupeOffer>()->OnPurchase();
		ADD_FAILURE() << "Nothing was written.";
	});
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false, .later = 1800});
		journey.LeaveForMap();
		journey.Enter("Level_Home");
		journey.Run(3);
		Ref<DrawnObject> glassCase = ThingsOf(CASE).at(0);
		// 1800 of the 3600 seconds are left. Leaving the camp and coming back must not start the
		// hour afresh.
		EXPECT_NEAR(glassCase->GetProgressBar()->ProgressBarSlider->Value(), 0.5, 0.01);
		EXPECT_EQ(Currencies::Premium(), 25);
		EXPECT_THAT(journey.Reports(), IsEmpty());
	});
	Spy &spy = Spy::Hire();
	// The second half hour completes the hour while the game is closed. The case must go at the
	// start and still report that it has expired.
	Journey journey({.place = "Level_Home", .tips = false, .later = 1800});
	journey.Run(1);
	EXPECT_THAT(ThingsOf(CASE), IsEmpty());
	EXPECT_THAT(Countdowns(), IsEmpty());
	EXPECT_THAT(Steps(spy), ElementsAre("expire -1"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(GlassCase, ThatHasGoneIsNotChargedFor) {
	EmptyCamp camp;
	Currencies::SetPremium(25);
	Ref<DrawnObject> glassCase = MergeWithLuck();
	OpenOffer(glassCase);
	// No frame runs after the jump, so the dialog and the case still stand. The purchase has to
	// find out for itself that the hour is over.
	camp.SkipTime(3600);
	Shown("DupeOffer")->Get<Modal_ProgressionDupeOffer>()->OnPurchase();
	camp.Run(2);
	EXPECT_FALSE(glassCase);

	ClearBoard();
	glassCase = MergeWithLuck();
	OpenOffer(glassCase);
	// This time the case is lost under an open dialog, with its hour hardly begun.
	glassCase->DestroyDrawnObject();
	Shown("DupeOffer")->Get<Modal_ProgressionDupeOffer>()->OnPurchase();
	camp.Run(1);
	EXPECT_FALSE(IsShown("DupeOffer"));
	EXPECT_EQ(Currencies::Premium(), 25);
	EXPECT_THAT(ThingsOf(BOUGHT), IsEmpty());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(GlassCase, KeepsItsTimeInAnOrb) {
	EmptyCamp camp;
	ASSERT_TRUE(MergeWithLuck()->GoIntoLootOrb());
	camp.Run(2);
	// The hour goes on inside the orb. The case comes out with less than 30 seconds left, so it is
	// there after two and gone after another thirty.
	camp.SkipTime(3570);
	std::vector<Ref<DrawnObject>> things = DrawnObject::GetAllDrawnObjects();
	TapThing(*std::ranges::find_if(things, [](auto thing) { return thing->HasCategory(CategoryID::LootOrbs); }));
	camp.Run(2);
	EXPECT_THAT(ThingsOf(CASE), SizeIs(1));
	camp.Run(30);
	EXPECT_THAT(ThingsOf(CASE), IsEmpty());
	EXPECT_THAT(Countdowns(), IsEmpty());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(GlassCase, FitsEveryFootprint) {
	EmptyCamp camp;
	for (const auto &[name, kind] : MatchObjectDefinition::Definitions)
		if (kind->ChainPosition > 1)
			for (bool bought : {false, true})
				EXPECT_TRUE(MatchObjectDefinition::Definitions.ContainsKey(
					HwProgressionDupeController::GetPrefabForWidthAndHeight(kind, bought)))
					<< name;

	ConsoleCommandsNew::TEST_ALWAYS_PROGRESSION_DUPE = true;
	Currencies::SetPremium(500);
	for (auto [input, output, size] : {std::tuple("Green_Tree_4", "Green_Tree_5", "2x2"),
									   {"Wyrm_Statue_3", "Wyrm_Statue_4", "2x1"},
									   {"Dragon_Ice_0", "Dragon_Ice_1_Root", "1x1"}}) {
		ClearBoard();
		MergeInCamp(input);
		Ref<DrawnObject> glassCase = ThingsOf(std::string("ProgressionDupe_Case_") + size).at(0);
		TakePicture(std::string("glass-case-") + output);
		// What the merge has made may stand in front of its case.
		ThingsOf(output).back()->DestroyDrawnObject();
		OpenOffer(glassCase);
		Tap("DupeOffer/Buy");
		camp.Run(1);
		TakePicture(std::string("glass-case-bought-") + output);
		// The wind may carry a seed past it.
		for (Ref<DrawnObject> seed : ThingsOf("Drift_Seed"))
			seed->DestroyDrawnObject();
		TapThing(ThingsOf(std::string("ProgressionDupe_Case_Purchased_") + size).at(0));
		camp.Run(2);
		// The flower, tree or dragon of the merge itself was removed above, so the one found here
		// has come out of the case.
		EXPECT_THAT(ThingsOf(output), SizeIs(1)) << output;
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(GlassCase, IsMadeInNoOrdinaryLevelAndLastsTenMinutesInAnEvent) {
	Lawn lawn;
	// Even with the switch that forces a case, an ordinary level must not make one.
	ConsoleCommandsNew::TEST_ALWAYS_PROGRESSION_DUPE = true;
	MergeThree("Dreamflower_3", 2, 3);
	EXPECT_THAT(ThingsOf(FLOWER), SizeIs(1));
	EXPECT_THAT(ThingsOf(CASE), IsEmpty());

	ConsoleCommandsNew::TEST_ALWAYS_PROGRESSION_DUPE = false;
	Ref<DrawnObject> flower = ThingsOf(FLOWER).at(0);
	// With the usual chance at 0 and the event's at 1, a case can come from the event's chance
	// alone.
	flower->Definition->m_dupeChance = 0;
	flower->Definition->m_eventDupeChance = 1;
	lawn.Current()->Data->EventType = EventTypeID(1);
	HwProgressionDupeController::Instance()->CreateCase(flower);
	flower->DestroyDrawnObject();
	lawn.Run(1);
	OpenOffer(ThingsOf(CASE).at(0));
	// Ten minutes less the moments since the case was made. The price differs too: 8 here, 10 in
	// the camp.
	EXPECT_THAT(TextOf("DupeOffer/Time"), testing::StartsWith("9m 5"));
	EXPECT_EQ(TextOf("DupeOffer/Buy"), "8");
}

} // namespace
