// Help with scene and board objects: places, pictures, what lies under a point, and what happens later.
#include "board/grid/Placement.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "engine/resources/Resources.h"
#include "foundation/SceneHelpers.h"
#include "support/DrawnBoard.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

using engine::Ref;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The drawing leaves two squares free, and yet the thing goes into an orb, which takes one of them
// for itself. The call returns what now stands on the board: the orb here, the thing itself
// further down, when there is room again.
TEST(Placement, AFullBoardPutsWhatIsMovedIntoAnOrb) {
	DrawnBoard board("a a a\n"
					 "a . .\n",
					 {.objects = "Prefab | On Tap: Create | On Tap: Num Taps\na | b | 5\nb | |\n"});
	board.Run(1);
	Ref<DrawnObject> fresh = DrawnObject::Create("a");
	Ref<DrawnObject> orb = Globals::SwoopDropToFreeMetaCell_OrShoveIntoOrb(fresh, true);
	ASSERT_TRUE(orb->Get<LootOrb>());
	// The thing is marked as dead at once but goes only with the next frame, so a reference to it
	// still works until then.
	EXPECT_EQ(fresh->State(), MatchStateID::Death);
	EXPECT_TRUE(orb->m_metaCell);
	board.Run(1);
	EXPECT_FALSE(fresh);

	// It comes out as its first frame had made it.
	board.Thing(0, 0)->DestroyDrawnObject();
	// Together with the one before, this frees enough squares for the orb to give its thing back
	// without it being put into an orb again.
	board.Thing(0, 1)->DestroyDrawnObject();
	board.Run(1);
	Ref<DrawnObject> back = orb->CustomLootBundle()->TryDrop_CheckFreeCells();
	ASSERT_TRUE(back);
	EXPECT_EQ(Globals::SwoopDropToFreeMetaCell_OrShoveIntoOrb(back, true), back);
	// The 5 is the Num Taps of the table for this kind. A thing fresh out of an orb must have it
	// without waiting for a frame.
	EXPECT_EQ(back->m_tapsLeft, 5);
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// Here f may fly, k is off the grid too but keeps to where it was born, and a belongs on the grid
// and is refused with a report.
TEST(Placement, ThingsOffTheGridFlyAnywhere) {
	DrawnBoard board("a . . .\n",
					 {.objects = "Prefab | Off-Grid | Uses Dynamic Strength | On Creation: Keep At Birth Point\n"
								 "f | x | |\nk | x | | x\ncoin | | x |\n"});
	engine::Vec2 goal = board.At(3, 0)->Center();
	Ref<DrawnObject> flying = DrawnObject::Create("f");
	Ref<DrawnObject> rooted = DrawnObject::Create("k");
	for (Ref<DrawnObject> object : {flying, rooted})
		Globals::SwoopOffGridObjectToLocationInCellRadius(object, 0, goal);
	// One second is enough for the flight to end. With a radius of 0 the landing place is the goal
	// itself, so it can be checked closely.
	board.Run(60);
	EXPECT_LT(engine::Distance(flying->Position2D(), goal), 1e-4f);
	EXPECT_EQ(rooted->Position2D(), engine::Vec2());
	EXPECT_THAT(board.Reports(), IsEmpty());
	Globals::SwoopOffGridObjectToLocationInCellRadius(board.Thing(0, 0), 0, goal);
	EXPECT_THAT(board.Reports(), ElementsAre(HasSubstr("non-off-grid")));

	// The remainder isn't rounded into whole coins: one coin carries all 2.5 as its strength,
	// which works because its kind uses dynamic strength.
	Globals::HandleCurrencyRemainderCreation({}, "coin", 2.5f);
	board.Run(1);
	// The coin is looked up in the list of its kind, which it is expected to have joined by the
	// end of the frame above.
	const auto *coins = DrawnObject::DrawnObjectLists.TryGetValue(DrawnBoard::Kind("coin"));
	ASSERT_TRUE(coins);
	EXPECT_EQ(coins->front()->Strength(), 2.5f);
}

TEST(Placement, WhatLiesUnderAPoint) {
	DrawnBoard board("a . b\n");
	board.Run(1);
	Ref<engine::Camera> camera = SceneObject::Create("Camera")->Add<engine::Camera>();
	// Goes from the middle of a square to the pixel that shows it, and asks for the thing there,
	// so the camera's conversion is tested along the way.
	auto at = [&](int column) {
		engine::Vec3 screen = camera->WorldToScreen(engine::Vec3(board.At(column, 0)->Center()));
		return Globals::GetObjectUnderScreenPoint(int(screen.x), int(screen.y));
	};
	// Without anything to hit, the land knows who stands there.
	EXPECT_EQ(at(2), board.Thing(2, 0));
	// Free land gives null, not the nearest thing.
	EXPECT_FALSE(at(1));
	// A tall thing reaches over its neighbour's land.
	board.Thing(0, 0)->Object()->Add<engine::BoxCollider>()->SetSize({3, 3});
	// The box reaches 1.5 units to each side of column 0, and so over the middle of column 1. A
	// collider that is hit goes before the land, which would have said that nobody is there.
	EXPECT_EQ(at(1), board.Thing(0, 0));
	EXPECT_THAT(Globals::GetObjectsUnderWorldPoint(board.Thing(0, 0)->X(), 0), ElementsAre(board.Thing(0, 0)));
}

TEST(SceneHelpers, SortOrdersMoveWithTheirLayer) {
	// The first case has its lowest order at -2, so all move up by 3: -2, 0, 5 become 1, 3, 8. In
	// the second the lowest is 2 already, and nothing moves. The steps between the pictures are
	// kept in both.
	struct {
		SortOrderTransferTypeID type;
		std::vector<int> before;
		std::vector<int> after;
	} cases[] = {{SortOrderTransferTypeID::RemapTo1AsMinimum, {-2, 0, 5}, {1, 3, 8}},
				 {SortOrderTransferTypeID::RemapTo1AsMinimum, {2, 3}, {2, 3}},
				 {SortOrderTransferTypeID::LeaveAlone, {-2, 4}, {-2, 4}},
				 {SortOrderTransferTypeID::CollapseToZ, {-2, 4}, {0, 0}}};
	SmallKinds engineAlone;
	for (auto &orders : cases) {
		Ref<SceneObject> root = SceneObject::Create("Root");
		EXPECT_THAT(Globals::GetChildren(root), IsEmpty());
		for (int order : orders.before)
			SceneObject::Create("Picture", root)->Add<engine::SpriteRenderer>()->SetSortingOrder(order);
		Globals::SetSortingLayerOnAll(root, "Flying Objects", orders.type);
		std::vector<int> after;
		for (Ref<SceneObject> child : Globals::GetChildren(root))
			after.push_back(child->Get<engine::SpriteRenderer>()->SortingOrder());
		EXPECT_EQ(after, orders.after);
		// The orders are all 0 now, so depth has to keep the pictures apart. The second picture
		// had order 4 and stands at z = -2, half a unit for each step and with the sign turned.
		if (orders.type == SortOrderTransferTypeID::CollapseToZ)
			EXPECT_EQ(root->Child(1)->Position().z, -2);
	}
	Ref<SceneObject> hidden = SceneObject::Create("Hidden");
	// There is nothing visible to measure here, so a fixed box around the origin comes back, and
	// callers needn't deal with an empty one.
	hidden->SetActive(false);
	EXPECT_EQ(Globals::GetTotalBounds(hidden), engine::Bounds::Around({}, {1, 1, 1}));
}

TEST(SceneHelpers, FireworksAndDelays) {
	SmallKinds engineAlone;
	// Stands in for the real effect. Each firework leaves one root called Burst, and as nothing in
	// the template ends it, counting the roots counts all fireworks so far.
	auto burst = std::make_unique<engine::Template>("FireworksFX");
	burst->objects.push_back({.name = "Burst"});
	engine::Resources::Add("template", std::move(burst));
	SceneObject::Create("Camera")->Add<engine::Camera>();
	auto bursts = [] {
		return std::ranges::count_if(engine::Scenes::Roots(),
									 [](SceneObject *root) { return root->Name() == "Burst"; });
	};
	bool done = false;
	Globals::WaitThenDo(0.5f, [&] { done = true; }, true);
	Globals::PlayFireworksAt(3, {1, 1});
	// The first of the three goes off within the call. The others follow one by one, so after ten
	// steps there is still one, and after seventy there are three.
	EXPECT_EQ(bursts(), 1);
	engine::Engine::Steps(10);
	EXPECT_EQ(bursts(), 1);
	EXPECT_FALSE(done);
	engine::Engine::Steps(60);
	EXPECT_EQ(bursts(), 3);
	EXPECT_TRUE(done);
}

// Also when one level is left for another: their scenes have one name.
TEST(SceneHelpers, DelaysEndWithTheirScene) {
	SmallKinds engineAlone;
	engine::TemplateFile file("scene Level\n\tobject Eye\n\t\tCamera\n\t\tCameraManager\n", "test.txt");
	engine::Resources::Add("scene", file.Read("Level"));
	engine::Scenes::Load("Level");
	engine::Engine::Steps(2);
	std::string done;
	// Both waits belong to the scene. The short one ends within the first 30 steps, while the long
	// one is still waiting when the scene is left and must be dropped.
	for (float seconds : {0.1f, 2.0f})
		Globals::WaitThenDo(seconds, [&] { done += "here "; }, true);
	// Waits as long as the dropped one but isn't bound to the scene, so it still runs after the
	// second load.
	Globals::WaitThenDo(2, [&] { done += "anywhere"; }, false);
	engine::Engine::Steps(30);
	engine::Scenes::Load("Level");
	// Long enough for both two-second waits to have run out, so a "here" that is missing was
	// dropped and isn't just late.
	engine::Engine::Steps(150);
	EXPECT_EQ(done, "here anywhere");
}
