// Dead land that is healed, land that comes out of the fog, and the meters over both.

#include "board/grid/Cell.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_SpeedUpButton.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widget.h"
#include "level/Level.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "support/DrawnBoard.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using testing::IsEmpty;

namespace {

// Levels 1 to 3 have 5, 10 and 15 points of death; 10, 20 and 30 points are won with them.
TEST(DeadLand, HealsStepByStepAndGivesItsPoints) {
	DrawnBoard board(". .\n");
	Ref<Cell> cell = board.At(0, 0);
	// Level 3 starts with 15 points of death.
	cell->MakeDead(3);
	Ref<Component_FilledWithDeath> death = cell->DeathComponent();
	death->HitByLifeParticle(6, 1);
	// The target drops at once, 15 - 6 = 9, while m_HP follows it frame by frame.
	EXPECT_EQ(death->m_HP_Target, 9);
	board.Run(30);
	EXPECT_GT(death->m_HP, 9);
	// The level goes by the HP shown and not by the target: below 15 it is 2, and below the 10 of
	// level 2 it is 1.
	EXPECT_EQ(death->m_deadLevel->Level_, 2);
	board.Run(30);
	EXPECT_EQ(death->m_HP, 9);
	EXPECT_EQ(death->m_deadLevel->Level_, 1);
	board.Run(60);
	EXPECT_FALSE(death->Enabled()) << "what rests takes no frame step";

	// The hit wakes the resting component again and takes the last 9 points.
	death->HitByLifeParticle(9, 1);
	board.Run(60);
	EXPECT_FALSE(cell->Dead());
	EXPECT_EQ(DrawnObject::CurrentLevel()->Points, 30);

	cell->MakeDead(2);
	cell->DeathComponent()->InstantHeal(0.5f);
	board.Run(2);
	// Nothing showed, yet the meter's time is not waited for.
	EXPECT_FALSE(cell->Dead());
	// Level 2 is worth 20 points. With the 0.5 given to InstantHeal only 10 are added, 30 + 10 =
	// 40.
	EXPECT_EQ(DrawnObject::CurrentLevel()->Points, 40);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

TEST(Fog, LiftsTileByTileOnceItsGoalIsReached) {
	// L covers two by two squares and lies wholly under the fog, so the four fogged cells form one
	// area with a single thing on them.
	DrawnBoard board(". ? ?\n"
					 ". ?L ?~\n",
					 {.objects = "Prefab | W | H\nL | 2 | 2"});
	board.Run(2);
	Ref<Component_FogArea> area = board->m_fogMap->GetFogAreaAt(1, 0);
	ASSERT_TRUE(area);
	EXPECT_EQ(area->Fog.size(), 4u);
	EXPECT_TRUE(area->Object()->IsActive());

	Goal &land = board.AddGoal(GameActionTypeID::HaveHealedLand, 9);

	area->m_fogGoal->m_completed = true;
	area->GoalComplete();
	area->Tapped();
	board.Run(6);
	// Six frames after the tap nothing has lifted yet, and the drawing shows fog without what lies
	// beneath it.
	EXPECT_EQ(board.Text(), Drawing(". ? ?\n. ? ?"));
	// The first tile bears a thing of four squares, so all four come at once.
	board.Run(10);
	EXPECT_EQ(board.Text(), Drawing(". + +\n. L ~+"));
	board.Run(20);
	EXPECT_FALSE(area) << "an area without fog ends";
	EXPECT_EQ(board->m_fogMap->FogAreas.Count(), 0);
	EXPECT_EQ(board->m_fogMap->GetFogGroupId(2, 1), FogGroupID::NONE);
	// Five of the six cells count, which leaves out the one drawn with ~.
	EXPECT_EQ(land.TimesDoneSoFar, 5);
}

TEST(Fog, OverLandThatIsSoldOpensOnlyOnceItIsBought) {
	DrawnBoard board(". ? ?\n");
	board.Run(2);
	Ref<Component_FogArea> area = board->m_fogMap->GetFogAreaAt(1, 0);
	// The type is changed on the finished area, so that only the purchase stands between the goal
	// and the opening.
	area->m_fogGoal->GoalType = GameActionTypeID::PremiumLand;
	area->m_fogGoal->m_completed = true;
	area->GoalComplete();
	area->Tapped();
	board.Run(20);
	EXPECT_EQ(board.Text(), Drawing(". ? ?"));

	ShopSaveManager::DidPurchasePremiumLand = true;
	// The first tap is not remembered; after the purchase the area has to be tapped again.
	area->Tapped();
	board.Run(30);
	EXPECT_EQ(board.Text(), Drawing(". . ."));
	// The flag is static and would outlast this board into the next test.
	ShopSaveManager::DidPurchasePremiumLand = false;
}

// The # keeps the fog at 0 away from the land at 2, so its area exists but stays inactive. A cell
// without fog has no area, and a place off the map counts as clear but is reported.
TEST(Fog, IsOfferedOnlyWhereLandTouchesIt) {
	DrawnBoard board("? # .\n");
	EXPECT_FALSE(board->m_fogMap->GetFogAreaAt(0, 0)->Object()->IsActive());
	EXPECT_FALSE(board->m_fogMap->GetFogAreaAt(2, 0));
	EXPECT_FALSE(board->m_fogMap->FoggedAt(-1, 0));
	EXPECT_THAT(board.Reports(), testing::ElementsAre(testing::HasSubstr("Fog Map x index out of bounds: -1")));
}

TEST(Meter, FollowsItsThingUntilItsBarIsGone) {
	DrawnBoard board("a .\n");
	Ref<DrawnObject> thing = board.Thing(0, 0);
	Ref<engine::SceneObject> bar = engine::SceneObject::Create("Bar");
	// The bar gets its widget and slider before the meter's Init is given it.
	bar->Add<engine::Widget>();
	bar->Add<engine::Slider>();
	Ref<Component_ProgressMeter> meter = thing->Object()->Add<Component_ProgressMeter>();
	meter->Init(thing->Root(), bar, 0.5f, false);
	thing->SetRootPosition(3, 4);
	board.Run(1);
	// The meter keeps the bar 0.8 above the root and 1 in front of it along z, after the thing has
	// moved.
	EXPECT_EQ(bar->Position(), thing->Root()->Position() + engine::Vec3(0, 0.8f, -1));

	meter->TryInitSpeedUpButton({});
	EXPECT_THAT(board.Reports(), testing::ElementsAre(testing::HasSubstr("that doesn't have a speed up button.")));
	// The button is hung below the bar, where the second attempt finds it.
	Ref<Component_SpeedUpButton> button = engine::SceneObject::Create("Faster", bar)->Add<Component_SpeedUpButton>();
	int clicks = 0;
	meter->TryInitSpeedUpButton({meter, [&clicks] { clicks++; }});
	EXPECT_FALSE(button->Object()->IsActive()) << "the camp was never played";
	// The callback is wired even though the button is hidden.
	button->Clicked();
	EXPECT_EQ(clicks, 1);

	// The bar belongs to no one but itself here; once it is gone the meter removes itself, while
	// the thing stays.
	engine::Destroy(bar);
	board.Run(2);
	EXPECT_FALSE(meter);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

} // namespace
