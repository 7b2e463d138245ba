// What fingers do to things that have no place on the grid.

#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "support/Hand.h"
#include "world/input/Component_DragMomentum.h"
#include "world/input/GameObjectTouchScale.h"
#include "world/input/InputManager.h"

#include <gtest/gtest.h>

using engine::Ref;

namespace {

// Writes down what it is told in the order it is told, so that one comparison checks both which
// calls came and which came first.
class Listener : public engine::Component, public IGameObjectInputListener {
public:
	static void Describe(engine::Description<Listener> &d) {}
	void On_GameObject_Tapped() override { heard += "Tapped "; }
	void On_GameObject_DoubleTapped() override { heard += "DoubleTapped "; }
	// Kept out of the list, because even a short press calls it and it would stand in each of the
	// expected texts.
	void On_GameObject_Held() override { isHeld = true; }
	void On_GameObject_Released() override { heard += "Released "; }
	std::string heard;
	bool isHeld = false;
};
REGISTER_COMPONENT(Listener)

} // namespace

TEST(SceneTouch, ThingsOfTheSceneHearTaps) {
	DrawnBoard board(". . .\n");
	Hand hand(board);
	Ref<engine::SceneObject> object = engine::SceneObject::Create("Sign");
	object->SetPosition({board->CenterX(), board->CenterY(), 0});
	object->Add<engine::BoxCollider>();
	Ref<Listener> listener = object->Add<Listener>();
	engine::Vec2 middle{640, 360};
	// The list is cleared before the press, so the result holds this press alone. The finger moves
	// only just before the lift, which makes a drag if the way is long enough.
	auto tap = [&](float seconds, engine::Vec2 way) {
		listener->heard.clear();
		hand.PressAt(middle);
		hand.Run(seconds);
		hand.MoveTo(middle + way);
		hand.Lift();
		return listener->heard;
	};
	// The release is told first and the tap after it. A second tap soon after is told as a double
	// tap in place of a tap, not in addition.
	EXPECT_EQ(tap(0.1f, {}), "Released Tapped ");
	EXPECT_TRUE(listener->isHeld);
	EXPECT_EQ(tap(0.1f, {}), "Released DoubleTapped ");
	// A second of rest, so that the next press doesn't count as part of a double tap.
	hand.Run(1);
	EXPECT_EQ(tap(0.7f, {}), "Released ") << "held";
	EXPECT_EQ(tap(0.1f, {20, 0}), "Released ") << "dragged";
}

TEST(SceneTouch, WhatStandsFreeGlidesOnAfterADrag) {
	DrawnBoard board(". . . . . . . .\n", {.objects = "Prefab | Cell Placed\nf |\na | x\n"});
	Ref<DrawnObject> thing = DrawnObject::Create("a");
	thing->SetRootPosition(board.At(2, 0)->Center());
	Ref<Component_DragMomentum> momentum = thing->Object()->Add<Component_DragMomentum>();
	// Two fast pulls of 5 and then three slow ones of 0.3. Only the recent ones may count: the
	// glide starts at 0.3 * 0.9 = 0.27, while the mean of all five would be 2.18.
	for (int i = 0; i < 5; i++)
		momentum->OnDrag({i < 2 ? 5 : 0.3f, 0});
	momentum->DragReleased();
	float place = thing->X();
	board.Run(1);
	EXPECT_NEAR(thing->X() - place, 0.27f, 0.0001f);
	place = thing->X();
	board.Run(1);
	// Each frame keeps nine tenths of the speed, and a fade over 120 frames is laid on top: 0.27 *
	// 0.9 * 119 / 120, about 0.241.
	EXPECT_NEAR(thing->X() - place, 0.27f * 0.9f * (1 - 1 / 120.0f), 0.0001f);
	board.Run(120);
	EXPECT_FALSE(momentum->MomentumActive());
	// Without the fade the steps from here on would add up to 0.27 * 0.9 / 0.1 = 2.43, so 2.5
	// can't be reached.
	EXPECT_LT(thing->X() - place, 2.5f);
}

TEST(SceneTouch, APressedPlaceSwellsAndShrinksBack) {
	DrawnBoard board(".\n");
	Ref<engine::SceneObject> object = engine::SceneObject::Create("Place");
	object->SetLocalScale({2, 2, 1});
	Ref<GameObjectTouchScale> swelling = object->Add<GameObjectTouchScale>();
	for (int i = 0; i < 30; i++) {
		// Has to be called in each frame while the finger is down. No call tells of the lift: the
		// swelling notices that the calls have stopped.
		swelling->Pressed();
		board.Run(1);
	}
	EXPECT_FLOAT_EQ(object->LocalScale().x, 2.35f);
	// Two frames without a call still count as pressed, and the third begins to shrink. A call
	// that comes a little late therefore doesn't make the place flicker.
	board.Run(2);
	EXPECT_FLOAT_EQ(object->LocalScale().x, 2.35f);
	board.Run(1);
	EXPECT_LT(object->LocalScale().x, 2.35f);
	board.Run(30);
	// It comes back to exactly its own scale of 2, not to 1, and then switches itself off.
	EXPECT_EQ(object->LocalScale(), engine::Vec3(2, 2, 1));
	EXPECT_FALSE(swelling->Enabled());
}
