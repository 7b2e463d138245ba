// What creatures do to things: harvests, damage and building. The tests stand in for them.

#include "support/Lawn.h"
#include "support/Lives.h"
#include "support/Tapping.h"

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_DrawnObject.h"
#include "save/records/SaveData_Level.h"
#include "support/Dragons.h"

#include <gmock/gmock.h>

using engine::Def;
using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr auto BY_ITSELF = AutonomyLevelID::Autonomous;
constexpr auto ORDERED = AutonomyLevelID::UserDirected;

// What is written through the result changes the kind itself and not one thing of it. The tests do
// so before they put the thing on the board.
Def<MatchObjectDefinition> Kind(const std::string &name) {
	return MatchObjectDefinition::Definitions[name];
}

// None when the plant refuses it.
Ref<Monster> SendHarvester(Ref<DrawnObject> plant, AutonomyLevelID autonomy) {
	Ref<Monster> dragon = Hatch();
	if (!plant->TryReserveForHarvest(dragon, autonomy))
		return nullptr;
	dragon->InitiateHarvestOnReservedObject(plant, autonomy);
	return dragon;
}

// The crop is taken off the board again, so that it fills no cell and isn't counted. Its name has
// to be read before that.
std::string HarvestFrom(Ref<DrawnObject> plant) {
	Ref<DrawnObject> crop = plant->Harvest();
	std::string kind = crop->Definition->PrefabName;
	crop->DestroyDrawnObject();
	return kind;
}

size_t BarsOnTheBoard() {
	return Board::InWorldUIRoot()->GetAllBelow<engine::Slider>().size();
}

// It takes two and a half minutes, or 7 gems.
Ref<DrawnObject> PutSite(const std::string &site, const std::string &building) {
	BuildMenu_ItemDefinition item;
	item.ObjectDef = Kind(building);
	item.BuildTime_Mins = 2;
	item.BuildTime_Seconds = 30;
	item.SpeedUpCost = 7;
	Ref<DrawnObject> thing = Lawn::PutAt(site, 3, 2);
	thing->Constructible->Init(&item);
	Journey::Run(1);
	return thing;
}

// Builders rest while the game does.
void Build(Ref<DrawnObject> site, float seconds, float step = 0.25f) {
	for (; seconds > 0 && site; seconds -= step) {
		if (!Game::IsSimulationPaused())
			site->Constructible->AddProgress(step);
		engine::Engine::Step(Journey::FRAME);
	}
}

} // namespace

TEST(Harvest, ATreeRestsBetweenItsHarvestsAndGoesWithTheLast) {
	Lawn lawn;
	Kind("Green_Tree_2")->HarvestCharges = 2;
	Kind("Green_Tree_2")->HarvestTimeoutSeconds = 5;
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_2", 4, 3);
	lawn.Run(20);
	float height = tree->Height();
	ASSERT_TRUE(tree->HasActionsAvailable(BY_ITSELF));

	EXPECT_EQ(HarvestFrom(tree), "Magic_Coin_1_Root");
	lawn.Run(4.9f);
	// After 4.9 of its 5 seconds the tree refuses even an order, and it stands lower while it
	// rests. The second harvest takes the last charge, and the tree goes with it.
	EXPECT_FALSE(tree->Harvest_IsAvailable(ORDERED));
	EXPECT_LT(tree->Height(), 0.8f * height);
	lawn.Run(0.2f);
	ASSERT_TRUE(tree->Harvest_IsAvailable(BY_ITSELF));
	HarvestFrom(tree);
	lawn.Run(1);
	EXPECT_FALSE(tree);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Harvest, DragonsThatComeByThemselvesLeaveSomeThingsAlone) {
	Lawn lawn;
	Ref<DrawnObject> flower = Lawn::PutAt("Dreamflower_2", 4, 3);
	lawn.Run(1);
	EXPECT_FALSE(flower->Harvest_IsAvailable(BY_ITSELF)) << "all land lives";
	EXPECT_TRUE(flower->Harvest_IsAvailable(ORDERED));
	// A dragon by itself takes the flower only when there is dead land somewhere; an order works
	// without. An enemy's claim, or dead land under the flower itself, stops both.
	Lawn::At(0, 3)->MakeDead(1);
	EXPECT_TRUE(flower->Harvest_IsAvailable(BY_ITSELF));
	ASSERT_TRUE(flower->TryClaimForEnemyAction());
	EXPECT_FALSE(flower->Harvest_IsAvailable(ORDERED));
	flower->UnclaimByEnemy();
	Lawn::At(4, 3)->MakeDead(1);
	EXPECT_FALSE(flower->Harvest_IsAvailable(ORDERED));

	lawn.Enter("Level_Home");
	Ref<DrawnObject> tree = PutAtRest("Green_Tree_3");
	EXPECT_FALSE(tree->Harvest_IsAvailable(BY_ITSELF));
	EXPECT_TRUE(tree->Harvest_IsAvailable(ORDERED));
}

TEST(Harvest, ADragonUnderOrdersPushesOutOneThatCameByItself) {
	Lawn lawn;
	Kind("Green_Tree_3")->MaxConcurrentHarvesters = 2;
	Kind("Green_Tree_3")->HarvestCharges = 1;
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_3", 4, 3);
	lawn.Run(1);
	ASSERT_TRUE(SendHarvester(tree, BY_ITSELF));
	EXPECT_FALSE(SendHarvester(tree, BY_ITSELF)) << "the only charge is spoken for";
	Ref<Monster> first = SendHarvester(tree, ORDERED);
	Ref<Monster> second = SendHarvester(tree, ORDERED);
	// Two dragons under orders get in although there is one charge, and the one that came by
	// itself has to leave. A third is turned away without a report, while adding to the full list
	// directly makes one.
	EXPECT_THAT(tree->m_harvesters, ElementsAre(first, second));
	EXPECT_FALSE(SendHarvester(tree, ORDERED));
	EXPECT_FALSE(tree->AddReserverToHarvestList(first, ORDERED));
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("full of all user-directed monsters")));

	tree->ReleaseFromHarvestReservation(first);
	tree->ReleaseFromHarvestReservation(second);
	EXPECT_FALSE(tree->HasUsers());
	// Nobody has harvested, so the charge is still there once the places are free.
	EXPECT_TRUE(tree->Harvest_IsAvailable(BY_ITSELF));
}

TEST(HitPoints, TheBarTellsWhatIsLeftAndGoesAfterSixQuietSeconds) {
	Lawn lawn;
	MatchObjectDefinition::s_maxStartingHPFound = 200;
	Ref<DrawnObject> boulder = Lawn::PutAt("Cracked_Boulder", 4, 3);
	lawn.Run(20);
	ASSERT_EQ(boulder->HP, 50);
	EXPECT_FALSE(boulder->DoDamage(0.0005f));
	EXPECT_FALSE(boulder->HasProgressMeter());

	EXPECT_FALSE(boulder->DoDamage(20));
	lawn.Run(4);
	TakePicture("hit-points");
	// Half a point is left of 50, and the label shows 1, not 0, for a thing that still stands.
	// This hit also starts the six seconds again: after 5.8 more the first one is 9.8 seconds old,
	// and the bar is still up.
	EXPECT_FALSE(boulder->DoDamage(29.5f));
	Ref<Component_ProgressMeter> meter = boulder->GetProgressBar();
	EXPECT_EQ(meter->ProgressBar->Get<engine::Widget>()->Width(), 150);
	EXPECT_THAT(meter->OptionalLabel->PlainText(), EndsWith(" 1/50"));
	lawn.Run(5.8f);
	EXPECT_EQ(BarsOnTheBoard(), 1u);
	lawn.Run(0.4f);
	EXPECT_EQ(BarsOnTheBoard(), 0u);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(HitPoints, AThingBreaksOnceAlsoInTheGripOfAnEnemy) {
	Lawn lawn;
	for (bool isClaimed : {false, true}) {
		Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_3", 4, 3);
		lawn.Run(1);
		ASSERT_TRUE(!isClaimed || tree->TryClaimForEnemyAction());
		EXPECT_TRUE(tree->DoDamage(1000));
		// The first blow has broken it, and a second in the same frame must not do so again: there
		// would be four pieces instead of two.
		EXPECT_FALSE(tree->DoDamage(1000));
		lawn.Run(2);
		EXPECT_FALSE(tree);
		EXPECT_THAT(ThingsOf("Green_Tree_2"), SizeIs(2));
		EXPECT_EQ(BarsOnTheBoard(), 0u);
		ClearBoard();
	}
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(HitPoints, AThingThatBreaksOnAFullBoardLeavesItsPiecesInOrbs) {
	Lawn lawn;
	Ref<DrawnObject> tree = Lawn::PutAt("Green_Tree_3", 4, 3);
	// The loop goes over a copy, because each latchkey fills a cell and so changes the list of
	// empty ones.
	for (Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		Lawn::PutAt("Brass_Latchkey", cell->m_xIndex, cell->m_yIndex);
	lawn.Run(1);
	EXPECT_TRUE(tree->DoDamage(1000));
	lawn.Run(3);
	EXPECT_FALSE(tree);
	EXPECT_THAT(ThingsOf("Green_Tree_2"), IsEmpty());
	EXPECT_THAT(Journey::Record(), testing::ContainsRegex("Green_Tree_2.*Green_Tree_2"));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Meters, OneThatIsTakenAwayLeavesNothingAndMakesRoomAtOnce) {
	Lawn lawn;
	Lawn::At(0, 3)->AddDeadeningProgress(0.5f, 1);
	EXPECT_EQ(BarsOnTheBoard(), 1u);
	lawn.Run(Cell::k_deadingMeterTimout + 0.2f);
	EXPECT_EQ(BarsOnTheBoard(), 0u);

	constexpr const char *BAR = "Lumo_InWorld_ProgressMeter_Emit";
	Ref<DrawnObject> pillar = PutAtRest("Old_Pillar");
	Ref<Component_ProgressMeter> first = pillar->AttachProgressBar(BAR, false, 0);
	first->DetachProgressBar();
	// No frame runs between taking the bar away and this check. The old one must make room at
	// once, or the next attach would return it and make a report.
	EXPECT_FALSE(pillar->HasProgressMeter());
	Ref<Component_ProgressMeter> second = pillar->AttachProgressBar(BAR, false, 0);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
	EXPECT_EQ(pillar->AttachProgressBar(BAR, false, 0), second);
	EXPECT_THAT(lawn.Reports(), ElementsAre(HasSubstr("there already is one")));
	lawn.Run(1);
	EXPECT_EQ(pillar->GetProgressBar(), second);
	EXPECT_EQ(BarsOnTheBoard(), 1u);
}

TEST(Site, TakesItsTimeOfWorkAlsoAcrossARestart) {
	Live([] {
		Lawn lawn;
		Ref<DrawnObject> site = PutSite("Building_Site_2x2", "Green_Tree_5");
		EXPECT_TRUE(site->HasActionsAvailable(BY_ITSELF));
		Build(site, 100);
		EXPECT_NEAR(site->GetProgressBar()->ProgressBarSlider->Value(), 100 / 150.0f, 0.01f);
		EXPECT_FALSE(IsShown("SpeedUp")) << "the player has never been to the camp";
		lawn.Run(60);
		EXPECT_EQ(BarsOnTheBoard(), 0u);
		engine::Engine::Pause(true);
	});
	Journey journey;
	journey.Run(1);
	Ref<DrawnObject> site = ThingsOf("Building_Site_2x2").at(0);
	// 100 seconds before the restart and 49.75 after it leave a quarter of a second, so the site
	// must still stand. The minute of waiting in between has added nothing.
	Build(site, 49.75f);
	ASSERT_TRUE(site);
	Build(site, 0.25f);
	journey.Run(1);
	EXPECT_FALSE(site);
	// The site was put at (3, 2) and covers two cells by two, so (4, 3) is its far corner. The
	// building must fill that one too.
	EXPECT_EQ(Lawn::At(4, 3)->Occupant(), ThingsOf("Green_Tree_5").at(0));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Site, IsSavedAsItsBuildingInTheFrameOfItsLastWork) {
	Live([] {
		Lawn lawn;
		// All the work comes in one call, and the engine is paused before another frame runs. What
		// is stored then must already be the building.
		PutSite("Building_Site_2x2", "Green_Tree_5")->Constructible->AddProgress(150);
		engine::Engine::Pause(true);
	});
	Journey journey;
	journey.Run(1);
	EXPECT_THAT(ThingsOf("Building_Site_2x2"), IsEmpty());
	EXPECT_THAT(ThingsOf("Green_Tree_5"), ElementsAre(Lawn::At(4, 3)->Occupant()));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Site, IsSpedUpForGemsOnlyOnce) {
	Lawn lawn;
	// The button is offered only to a player who has been to the camp, so the journey goes there
	// first.
	lawn.Enter("Level_Home");
	lawn.Enter(Lawn::LEVEL);
	Currencies::SetPremium(20);
	Ref<DrawnObject> site = PutSite("Building_Site_1x1", "Old_Pillar");
	Build(site, 60);
	TakePicture("site");
	// The finger takes some frames, and the bar stays only while the work goes on.
	engine::Vec2 button = OnScreen(Shown("SpeedUp"));
	for (engine::TouchPhase phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
		engine::Input::FeedTouch(1, phase, button);
		Build(site, 0.5f);
		EXPECT_FALSE(site->Selected());
	}
	// With the dialog open the game is paused, so these rounds add no work and the bar goes away.
	Build(site, 5);
	TakePicture("speed-up");
	EXPECT_EQ(BarsOnTheBoard(), 0u);
	Tap("Confirm");
	lawn.Run(1);
	EXPECT_EQ(Currencies::Premium(), 13);

	// The gems don't finish the site; they leave about a second of work. After 0.75 it still
	// stands, and another 0.25 completes it. Confirming again in between costs nothing.
	Build(site, 0.75f);
	EXPECT_EQ(BarsOnTheBoard(), 1u);
	EXPECT_FALSE(IsShown("SpeedUp"));
	site->Constructible->Event_SpeedUpConfirmed();
	Build(site, 0.25f);
	EXPECT_FALSE(site);
	EXPECT_EQ(Currencies::Premium(), 13);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Site, ThatIsGoneUnderItsDialogCostsNothing) {
	Lawn lawn;
	Currencies::SetPremium(20);
	Ref<DrawnObject> site = PutSite("Building_Site_1x1", "Old_Pillar");
	site->Constructible->m_timeLeft.TimeTravelTo(0.5f);
	site->Constructible->Event_SpeedUpConfirmed();
	EXPECT_EQ(Currencies::Premium(), 20) << "half a second is no wait";

	site->Constructible->Event_SpeedUpClicked();
	lawn.Run(1);
	// The site is sold while the dialog is still asking. Neither the confirmation nor work that
	// comes late may take gems or put up a building.
	site->TrySetToSetToDying(DeathReasonID::Sold);
	Tap("Confirm");
	site->Constructible->AddProgress(1000);
	lawn.Run(2);
	EXPECT_EQ(Currencies::Premium(), 20);
	EXPECT_THAT(ThingsOf("Old_Pillar"), IsEmpty());
}

TEST(Site, WhoseBuildingIsUnknownStaysAsItIs) {
	Lawn lawn;
	PutSite("Building_Site_1x1", "Old_Pillar");
	lawn.LeaveForMap();
	std::shared_ptr<SaveData_Level> save = HwSaveLoad::LoadLevelData(Lawn::LEVEL);
	// The name is changed in the save while the level is closed, so that the site is loaded with a
	// building no kind matches. It takes no work, but the name is kept in the next save.
	for (auto &object : save->m_drawnObjectsData)
		object->m_constructibleData.m_targetPrefabName = "Lost_Tower";
	HwSaveLoad::SaveLevelData(save, Lawn::LEVEL);

	lawn.Enter(Lawn::LEVEL);
	EXPECT_THAT(lawn.Reports(), Contains(HasSubstr("Lost_Tower")));
	Ref<DrawnObject> site = ThingsOf("Building_Site_1x1").at(0);
	EXPECT_FALSE(site->Build_IsAvailable());
	Build(site, 200, 10);
	ASSERT_TRUE(site);
	EXPECT_THAT(Journey::Record(), HasSubstr("Lost_Tower"));
}

TEST(Sale, AsksFirstWhereTheKindWantsThatAndPaysOnlyInTheCamp) {
	Lawn lawn;
	Kind("Old_Pillar")->m_baseSellValue = 12;
	Kind("Old_Pillar")->ConfirmSell = true;
	// Returns whether the question names the price of 12, whether the pillar still stands, and
	// what was paid. The text is read before the answer closes the dialog.
	auto sell = [&](const char *answer) {
		Ref<DrawnObject> pillar = PutAtRest("Old_Pillar");
		Currencies::SetEmblems(0);
		pillar->TrySell(false, false);
		lawn.Run(1);
		std::string question = TextOnScreen();
		TakePicture("sale-in-" + Journey::Place());
		Tap(answer);
		lawn.Run(2);
		return std::tuple(question.find("12") != std::string::npos, bool(pillar), Currencies::Emblems());
	};
	EXPECT_EQ(sell("Green"), std::tuple(false, false, 0));
	lawn.Enter("Level_Home");
	EXPECT_EQ(sell("Red"), std::tuple(true, true, 0));
	EXPECT_EQ(sell("Green"), std::tuple(true, false, 12));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Sale, LeavesTheLastOfACategoryHoweverQuickThePlayerIs) {
	Lawn lawn;
	Kind("Cracked_Boulder")->PreventSellIfLastInThisCategory = CategoryID::LifelessRocks;
	std::vector boulders = {PutAtRest("Cracked_Boulder"), PutAtRest("Cracked_Boulder")};
	boulders[0]->TrySell(true, false);
	EXPECT_FALSE(boulders[0]->IsDying()) << "it has no price";
	// Both are asked for before the first has left the board. Counting only what still stands
	// there would find two each time and let both go.
	for (Ref<DrawnObject> boulder : boulders)
		boulder->TrySell(true, true);
	Tap("Confirm");
	lawn.Run(2);
	EXPECT_THAT(ThingsOf("Cracked_Boulder"), ElementsAre(boulders[1]));
}

TEST(Sale, ThatIsAskedForTwicePaysOnceAndIsSavedAtOnce) {
	Live([] {
		Journey journey({.place = "Level_Home", .tips = false});
		Kind("Old_Pillar")->m_baseSellValue = 12;
		Kind("Old_Pillar")->ConfirmSell = true;
		ClearBoard();
		Ref<DrawnObject> pillar = PutAtRest("Old_Pillar");
		Currencies::SetEmblems(0);
		pillar->TrySell(false, false);
		pillar->TrySell(false, false);
		journey.Run(1);
		Tap("Green");
		// This is a second yes to the same sale, before the pillar is gone. The next life must
		// find 12 emblems, not 24, and no pillar, though no frame is run by the test before the
		// pause.
		pillar->Event_TrySellConfirmed();
		engine::Engine::Pause(true);
	});
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	EXPECT_EQ(Currencies::Emblems(), 12);
	EXPECT_THAT(ThingsOf("Old_Pillar"), IsEmpty());
}
