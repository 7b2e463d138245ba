// Things that make other things, and the shrines among them that gems upgrade.

#include "support/Lawn.h"
#include "support/Tapping.h"

#include "app/Game.h"
#include "board/behaviours/DirectUpgradeObject.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/input/Input.h"
#include "engine/widgets/Slider.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pointwise;
using testing::SizeIs;

namespace {

// It has 3 charges, and gives 2 things every 10 seconds.
constexpr const char *PUFFBALL = "Puffball_2";

// What it gives merges with nothing, so that all of it can be counted.
Ref<DrawnObject> PutPuffball() {
	// This changes the definition that all things of the kind share, so it is done before the
	// puffball is put down.
	MatchObjectDefinition::Definitions[PUFFBALL]->SpawnDefinition->_spawnNearby_LootTableRef =
		LootTableRef("Old_Pillar");
	return Lawn::PutAt(PUFFBALL, 4, 3);
}

// Gives one time for each new pillar, counted in seconds from this call. Two that come together
// give the same time twice.
std::vector<float> TimesOfPillars(float seconds) {
	return Lawn::TimesOfGrowth([] { return ThingsOf("Old_Pillar").size(); }, seconds);
}

// Allows a quarter of a second either way. Pointwise also wants as many times as expected, so one
// thing too many or too few fails as well.
auto About(std::vector<float> times) {
	return Pointwise(FloatNear(0.25f), times);
}

// The gems are set before the shrine is put down, and the second that follows lets it come to rest
// before anything taps it.
Ref<DrawnObject> PutShrine(int gems) {
	Currencies::SetPremium(gems);
	Ref<DrawnObject> shrine = Lawn::PutAt("Quiet_Shrine_1", 4, 3);
	Journey::Run(1);
	return shrine;
}

void AskForUpgrade(Ref<DrawnObject> shrine) {
	TapThing(shrine);
	Tap("Lumo_InWorld_DirectUpgrade/Button");
	Journey::Run(1);
}

} // namespace

TEST(Spawner, GivesItsChargesAndThenNever) {
	Lawn lawn;
	PutPuffball();
	lawn.Run(5);
	TakePicture("spawner");
	// Five seconds have passed, so the pulses at 10, 20 and 30 are seen at 5, 15 and 25. Three
	// charges of two things make six, and the remaining half minute must bring nothing.
	EXPECT_THAT(TimesOfPillars(60), About({5, 5, 15, 15, 25, 25}));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Spawner, KeepsItsChargesButNotItsTimeWhileThePlayerIsAway) {
	Lawn lawn;
	PutPuffball();
	lawn.Run(15);
	lawn.LeaveForMap();
	lawn.Enter(Lawn::LEVEL);
	// The 15 seconds before leaving used one charge and 5 seconds of the next wait. Two charges
	// are left, and the wait starts anew, so the pulses come at 10 and 20 and not at 5 and 15.
	EXPECT_THAT(TimesOfPillars(60), About({10, 10, 20, 20}));
}

TEST(Spawner, StandsStillOnDeadLandAndUnderAPopup) {
	Lawn lawn;
	PutPuffball();
	lawn.Run(4);
	Lawn::At(4, 3)->MakeDead(1);
	EXPECT_THAT(TimesOfPillars(20), IsEmpty());
	Lawn::At(4, 3)->TryInstantHeal();
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("Tea", "Take your time."),
					   PopupAdditionMode::ENQUEUE);
	EXPECT_THAT(TimesOfPillars(20), IsEmpty());
	PressBack();
	// 4 seconds had passed before the land died, and 4 + 7 = 11 is just over the 10 that a pulse
	// needs. Had the wait begun anew after either halt, 7 seconds would bring nothing.
	EXPECT_THAT(TimesOfPillars(7), SizeIs(2));
}

TEST(Spawner, APulseThatIsCutShortUsesNoCharge) {
	Lawn lawn;
	Ref<DrawnObject> puffball = PutPuffball();
	// Of three free squares only one is within its reach.
	for (Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		if (cell != Lawn::At(5, 3) && cell != Lawn::At(0, 3) && cell != Lawn::At(8, 3))
			Lawn::PutAt("Brass_Latchkey", cell->m_xIndex, cell->m_yIndex);
	// The loop goes over a copy of the free squares, since putting things down changes the list.
	// The pulse at 10 seconds then finds room for one of its two things, and the later one finds
	// none.
	EXPECT_THAT(TimesOfPillars(25), About({10}));
	EXPECT_EQ(puffball->m_spawnChargesLeft, 3);
}

TEST(Spawner, AnEndlessOneFillsItsBarAndTheSquaresAroundIt) {
	Lawn lawn;
	engine::Def<SpawnBehaviorDefinition> spawns = MatchObjectDefinition::Definitions["Puffball_3"]->SpawnDefinition;
	spawns->_spawnNearby_LootTableRef = LootTableRef("Old_Pillar");
	// Both ends of the range are the same, so that the pulse comes every 4 seconds and the bar can
	// be foretold.
	spawns->SpawnPulseSecondsRange = {4, 4};
	Ref<DrawnObject> puffball = Lawn::PutAt("Puffball_3", 4, 3);
	lawn.Run(7);
	TakePicture("endless-spawner");
	// After 7 seconds one pulse is over and the next is 3 seconds old: 3 / 4 = 0.75.
	EXPECT_NEAR(puffball->GetProgressBar()->ProgressBarSlider->Value(), 0.75f, 0.05f);
	lawn.Run(60);
	// A minute brings far more than eight pillars, but there are eight squares around it, and when
	// they are full it must wait without a report.
	EXPECT_THAT(ThingsOf("Old_Pillar"), SizeIs(8));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Upgrade, TellsWhatItBringsAndIsPaidWhenItHappens) {
	Lawn lawn;
	Ref<DrawnObject> shrine = PutShrine(15);
	// The first tap on the shrine shows the button and the second hides it again.
	for (bool isShown : {true, false}) {
		TapThing(shrine);
		lawn.Run(0.5f);
		EXPECT_EQ(IsShown("Lumo_InWorld_DirectUpgrade"), isShown);
		if (isShown) {
			EXPECT_EQ(TextOf("Lumo_InWorld_DirectUpgrade"), "15");
			TakePicture("upgrade-button");
		}
	}
	AskForUpgrade(shrine);
	EXPECT_THAT(TextOnScreen(), HasSubstr("Orb of Life x10"));
	TakePicture("upgrade-dialog");
	Tap("Confirm");
	lawn.Run(3);
	TakePicture("upgrade-light");
	lawn.Run(1.7f);
	// 3 + 1.7 = 4.7 seconds after the confirmation the gems are still there, and at 5.2 they are
	// gone. They are paid with the change itself, not with the click.
	EXPECT_EQ(Currencies::Premium(), 15);
	lawn.Run(0.5f);
	EXPECT_EQ(Currencies::Premium(), 0);
	EXPECT_FALSE(shrine);
	EXPECT_EQ(Lawn::At(4, 3)->Occupant(), ThingsOf("Quiet_Shrine_2").at(0));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Upgrade, ThatLapsesCostsNothingAndCanBeAskedForAgain) {
	Lawn lawn;
	Ref<DrawnObject> shrine = PutShrine(15);
	// Each of these comes 4 seconds after the confirmation, before the upgrade falls due. The one
	// that sets the shrine dying stands last, because the loop puts back only the gems and the
	// state.
	const std::function<void()> hindrances[] = {
		[] { Currencies::SetPremium(14); },
		[&] { shrine->SetMatchState(MatchStateID::ReservedForMatch); },
		[&] { shrine->TrySetToSetToDying(DeathReasonID::Sold, false, 3); },
	};
	for (const auto &hinder : hindrances) {
		Currencies::SetPremium(15);
		shrine->SetMatchState(MatchStateID::Idle);
		AskForUpgrade(shrine);
		Tap("Confirm");
		lawn.Run(4);
		hinder();
		lawn.Run(2);
		// The first hindrance takes one gem itself, so 14 is what may be left there. An upgrade
		// that was paid would leave none.
		EXPECT_GE(Currencies::Premium(), 14);
		EXPECT_THAT(ThingsOf("Quiet_Shrine_2"), IsEmpty());
	}
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

// The level is saved when the player asks to leave, and stays for some frames more.
TEST(Upgrade, ThatFallsDueWhileThePlayerLeavesIsPaidOnlyIfItIsKept) {
	Lawn lawn;
	// Neighbouring frame counts, so that the leaving falls just before, on and just after the
	// moment when the upgrade is due.
	for (int frames = 146; frames <= 151; frames++) {
		AskForUpgrade(PutShrine(15));
		Tap("Confirm");
		for (int i = 0; i < frames; i++)
			lawn.Run(Journey::FRAME);
		lawn.LeaveForMap();
		lawn.Enter(Lawn::LEVEL);
		// Either outcome is fine as long as the two agree: the old shrine with 15 gems, or the new
		// one with none. A mix would mean that the gems and the board were saved at different
		// moments.
		EXPECT_EQ(Currencies::Premium(), ThingsOf("Quiet_Shrine_2").empty() ? 15 : 0) << frames;
		// Frees the square for the shrine of the next round.
		ClearBoard();
	}
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Upgrade, TakesTheShrineOutOfThePlayersHand) {
	Lawn lawn;
	Ref<DrawnObject> shrine = PutShrine(15);
	AskForUpgrade(shrine);
	Tap("Confirm");
	lawn.Run(3);
	engine::Vec2 finger = OnScreen(shrine->Object()) + engine::Vec2(0, 30);
	engine::Input::FeedTouch(1, engine::TouchPhase::Began, finger);
	// 30 steps of 0.1 seconds, after the 3 that have passed already, take the drag beyond the 5 or
	// so at which the upgrade happens. The shrine is thus replaced while the finger still holds
	// it.
	for (int step = 0; step < 30; step++) {
		lawn.Run(0.1f);
		// Checked once, after about a second of dragging, to be sure that the shrine really was in
		// the hand before it changed.
		ASSERT_TRUE(step != 10 || shrine->Selected());
		finger.x += 5;
		engine::Input::FeedTouch(1, engine::TouchPhase::Moved, finger);
	}
	engine::Input::FeedTouch(1, engine::TouchPhase::Ended, finger);
	lawn.Run(2);
	EXPECT_EQ(Currencies::Premium(), 0);
	Ref<DrawnObject> upgraded = ThingsOf("Quiet_Shrine_2").at(0);
	// The new shrine and its square must name each other, wherever the drag had carried the old
	// one.
	EXPECT_EQ(upgraded->m_metaCell.Anchor()->Occupant(), upgraded);
	// One square is taken and all others are free, so the old shrine has left nothing occupied
	// behind it.
	EXPECT_EQ(Board::Instance()->EmptyLivingCells.size() + 1, Board::Instance()->AllCells.size());
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Upgrade, OfAShrineThatIsGoneUnderItsDialogCostsNothing) {
	Lawn lawn;
	Ref<DrawnObject> shrine = PutShrine(15);
	AskForUpgrade(shrine);
	// The dialog is still open and now asks about a shrine that is gone. Its button must do no
	// more than close it.
	shrine->DestroyDrawnObject();
	lawn.Run(1);
	Tap("Confirm");
	lawn.Run(6);
	EXPECT_EQ(Currencies::Premium(), 15);
	EXPECT_FALSE(IsShown("Lumo_InWorld_DirectUpgrade"));
	// The dialog paused the game, and that pause has to end even though there was nothing to
	// upgrade.
	EXPECT_FALSE(Game::IsSimulationPaused());
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Upgrade, OfTheLastOfAChainIsReported) {
	Lawn lawn;
	// The component is added by hand to the last shrine of the chain. With nothing to turn it
	// into, the click must end in a report and open no dialog.
	Ref<DirectUpgradeObject> upgrade = PutAtRest("Quiet_Shrine_3")->Object()->Add<DirectUpgradeObject>();
	upgrade->OnUpgradeClicked();
	lawn.Run(1);
	EXPECT_FALSE(IsShown("Confirm"));
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("Quiet_Shrine_3 can't be upgraded")));
}
