// Fingers on a board: taking hold, dragging, pushing and dropping, and what the camera makes of them.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "support/DrawnBoard.h"
#include "support/Hand.h"
#include "ui/dialogs/DialogClosers.h"
#include "world/input/InputManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using engine::Ref;
using engine::Vec2;
using testing::IsEmpty;

namespace {

// R can be selected but not dragged; L can be dragged and covers two cells by two. Drawings have
// row y = 0 at the bottom, with L on the lower left cell of its square and + on the other three.
const DrawnBoard::Tables KINDS = {.objects = "Prefab | Can Drag | Can Select | W | H\n"
											 "R      |          | x          | 1 | 1\n"
											 "L      | x        | x          | 2 | 2\n"};

} // namespace

TEST(Touch, Drops) {
	struct Case {
		const char *name;
		const char *before;
		Vec2 from, to;
		const char *after;
	};
	// Places are column and row from the lower left. In the second case {3, 1} holds an a with
	// another above it, so the one that is dropped makes three and they become A. In the third
	// there are only two, and nothing merges. In the fourth b goes to the cell that a has just
	// left, the one free cell there is.
	const Case cases[] = {
		{"on free land", ". . .\n. . .\na . .\n", {0, 0}, {2, 1}, ". . .\n. . a\n. . .\n"},
		{"over its like beside another", ". . . a\n. . . a\na . R .\n", {0, 0}, {3, 1}, ". . . .\n. . . A\n. . R .\n"},
		{"over its like alone", "R R R\nR R R\na a R\n", {0, 0}, {1, 0}, "R R R\nR R R\na a R\n"},
		{"over another thing", "R R R\nR R R\na b R\n", {0, 0}, {1, 0}, "R R R\nR R R\nb a R\n"},
		{"no place beside what can't be moved",
		 "R R R R R\na . R R R\nR R R R R\n",
		 {0, 1},
		 {4, 1},
		 "R R R R R\n. a R R R\nR R R R R\n"},
		{"a place beside what can't be moved",
		 ". . . . .\na . . R .\n. . . . .\n",
		 {0, 1},
		 {3, 1},
		 ". . . . .\n. . a R .\n. . . . .\n"},
		{"on dead land", ". . ~\na . ~\n. . ~\n", {0, 1}, {2, 1}, ". . ~\n. a ~\n. . ~\n"},
		{"on no land", ". . #\na . #\n. . #\n", {0, 1}, {2, 1}, ". . #\n. a #\n. . #\n"},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		DrawnBoard board(c.before, KINDS);
		Hand hand(board);
		hand.Drag(c.from.x, c.from.y, c.to.x, c.to.y);
		EXPECT_EQ(board.Text(), Drawing(c.after));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

// ---- In the hand ----

// An object flies to its places by the same rule at every frame rate.
TEST(Touch, AThingFollowsTheFingerFromPlaceToPlace) {
	for (int frames : {30, 60, 120}) {
		SCOPED_TRACE(frames);
		DrawnBoard board("a . . .\n", KINDS);
		Hand hand(board, frames);
		Ref<DrawnObject> thing = board.Thing(0, 0);
		Vec2 home = thing->Position2D();

		hand.Press(0.2f, 0);
		EXPECT_TRUE(thing->Selected());
		EXPECT_TRUE(thing->Highlighted());
		EXPECT_EQ(thing->Position2D(), home);
		// 16 pixels are a tenth of an inch: not yet a drag.
		Vec2 finger = hand.Over(0.2f, 0);
		hand.MoveTo(finger + Vec2{16, 0});
		EXPECT_EQ(thing->Position2D(), home);
		// Within its own place it sticks to the finger, where it was taken hold of.
		hand.MoveTo(finger + Vec2{20, 0});
		hand.Frame();
		// The finger has gone 20 pixels, and at 72 pixels to the world unit that is 0.28 units.
		// The thing makes up the whole way from the press, also the part that it took to begin the
		// drag.
		EXPECT_NEAR(engine::Distance(thing->Position2D(), home), 20 / 72.0f, 0.02f);
		EXPECT_EQ(board.Text(), Drawing("a . . ."));

		// The next free place is its own at once, and it flies there.
		hand.MoveTo(hand.Over(2.2f, 0));
		// The cell changes hands before the picture gets there: the drawing shows the grid, while
		// Position2D is still on its way to the centre of the new cell.
		EXPECT_EQ(board.Text(), Drawing(". . a ."));
		Vec2 goal = thing->m_metaCell.Center;
		float way = engine::Distance(thing->Position2D(), goal);
		hand.Run(5 / 60.0f);
		// At 30 frames a second 5/60 s is two and a half frames, so the tolerance is wide. If half
		// the way is left after 5/60 s, then 0.5^(17/5), about 0.1, is left after the 12/60 s that
		// follow.
		EXPECT_NEAR(engine::Distance(thing->Position2D(), goal) / way, 0.5f, 0.09f);
		hand.Run(12 / 60.0f);
		EXPECT_NEAR(engine::Distance(thing->Position2D(), goal) / way, 0.1f, 0.03f);
		hand.Run(1);
		EXPECT_EQ(thing->Position2D(), goal);
		// Arriving doesn't end the hold. The thing becomes idle when the finger lifts, not when
		// the flight is over.
		EXPECT_EQ(thing->MatchState(), MatchStateID::PostSwoopStillSelected);
		hand.Lift();
		EXPECT_TRUE(thing->Idle());
		EXPECT_FALSE(thing->Highlighted());
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
}

TEST(Touch, AThingThatIsLetGoWithinItsPlaceStandsStraightAgain) {
	DrawnBoard board("a .\n", KINDS);
	Hand hand(board);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	Vec2 home = thing->Position2D();
	hand.Press(0, 0);
	hand.MoveTo(hand.Over(0, 0) + Vec2{25, 0});
	hand.Frame();
	hand.Lift();
	// The way back is a flight too, so right after the lift the thing still stands askew.
	EXPECT_NE(thing->Position2D(), home);
	hand.Run(1);
	EXPECT_EQ(thing->Position2D(), home);
	EXPECT_TRUE(thing->Idle());
}

TEST(Touch, WhatHasNoRoomAnyMoreGoesIntoAnOrb) {
	// The board is three cells by two, so L fits in two places, and both need the cell (1, 1).
	// Once a has taken that one, no place is left for L anywhere.
	DrawnBoard board("a + +\n. L +\n", KINDS);
	Hand hand(board);
	hand.Drag(0, 1, 1, 1);
	EXPECT_EQ(board.Thing(1, 1)->Definition->PrefabName, "a");
	std::vector<Ref<LootOrb>> orbs = engine::Scenes::FindAll<LootOrb>();
	ASSERT_EQ(orbs.size(), 1u);
	EXPECT_THAT(orbs[0]->Get<DrawnObject>()->CustomLootBundle()->Kinds(), testing::ElementsAre(board.Kind("L")));
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// Nothing packs an orb into another one.
TEST(Touch, AnOrbThatLosesTheLastPlaceInFlightWaitsInTheAir) {
	DrawnBoard board("a .\n", KINDS);
	Ref<DrawnObject> orb = LootOrb::Create("a");
	const MetaCell near = board.Thing(0, 0)->m_metaCell;
	orb->ForcePushHomelessObjectToNewLocationOrOrb(near);
	ASSERT_EQ(orb->MatchState(), MatchStateID::SwoopingToCell);
	// The orb was flying to (1, 0), the one free cell. It has to give that up before Put can fill
	// it, and then the second push finds a full board.
	orb->VacateMetaCell();
	ASSERT_TRUE(board.Put("a", 1, 0));
	orb->ForcePushHomelessObjectToNewLocationOrOrb(near);
	board.Run(30);
	EXPECT_TRUE(orb->Idle());
	EXPECT_THAT(board.Reports(), IsEmpty());
}

// A chain of merges may claim what the player is just holding.
TEST(Touch, WhatAMergeHasClaimedStaysWithIt) {
	DrawnBoard board("a . . .\n", KINDS);
	Hand hand(board);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	hand.Press(0, 0);
	hand.Slide(1, 0);
	// The state is set by hand in place of a real merge. From here on neither the slide nor the
	// lift may move the thing, and letting go must not turn the claim back into Idle.
	thing->SetMatchState(MatchStateID::ReservedForMatch);
	hand.Slide(3, 0);
	EXPECT_EQ(board.Text(), Drawing(". a . ."));
	hand.Lift();
	hand.Run(1);
	EXPECT_EQ(board.Text(), Drawing(". a . ."));
	EXPECT_EQ(thing->MatchState(), MatchStateID::ReservedForMatch);
	EXPECT_FALSE(thing->Selected());
}

// ---- Taps ----

namespace {

// Writes down which of the four calls the input makes, and in what order. Select and Deselect pass
// on to DrawnObject, so that the selection itself works as usual. Each word ends with a space, and
// so do the expected strings.
class Listening : public DrawnObject {
public:
	static void Describe(engine::Description<Listening> &d) {}
	std::string heard;

private:
	void Select() override {
		heard += "Select ";
		DrawnObject::Select();
	}
	void Tapped() override { heard += "Tapped "; }
	void DoubleTapped() override { heard += "DoubleTapped "; }
	void Deselect() override {
		heard += "Deselect ";
		DrawnObject::Deselect();
	}
};
REGISTER_COMPONENT(Listening)

Ref<Listening> PutListening(DrawnBoard &board, int x, int y) {
	Ref<Listening> thing = engine::SceneObject::Create("Listening")->Add<Listening>();
	thing->SetDefinition("a");
	thing->OccupyMetaCell(MetaCell(x, y, 1, 1));
	// Occupying claims the cell in the grid; the position is set as well, so that the thing starts
	// at rest in the middle of it.
	thing->SetRootPosition(thing->m_metaCell.Center);
	board.Run(3);
	return thing;
}

} // namespace

TEST(Touch, Taps) {
	struct Case {
		const char *name;
		void (*touch)(Hand &);
		const char *heard;
		bool staysSelected;
	};
	// A press selects what isn't selected yet, and the lift decides the rest. A quick second tap
	// is a double tap, and one after 0.7 s deselects. A double tap uses up both taps, so a third
	// quick one starts afresh. A slow tap that deselected still counts as the first half of a
	// double tap: the next press selects again and its lift is heard as DoubleTapped alone.
	const Case cases[] = {
		{"one tap", [](Hand &hand) { hand.Tap(1, 0); }, "Select Tapped ", true},
		{"two quick taps",
		 [](Hand &hand) {
			 hand.Tap(1, 0);
			 hand.Tap(1, 0);
		 },
		 "Select Tapped DoubleTapped Deselect ", false},
		{"a third quick tap",
		 [](Hand &hand) {
			 for (int i = 0; i < 3; i++)
				 hand.Tap(1, 0);
		 },
		 "Select Tapped DoubleTapped Deselect Select Tapped ", true},
		{"two slow taps",
		 [](Hand &hand) {
			 hand.Tap(1, 0);
			 hand.Run(0.7f);
			 hand.Tap(1, 0);
		 },
		 "Select Tapped Deselect ", false},
		{"three slow taps",
		 [](Hand &hand) {
			 for (int i = 0; i < 3; i++) {
				 hand.Tap(1, 0);
				 hand.Run(0.7f);
			 }
		 },
		 "Select Tapped Deselect Select Tapped ", true},
		{"a double click on what has been selected for a while",
		 [](Hand &hand) {
			 hand.Tap(1, 0);
			 hand.Run(0.7f);
			 hand.Tap(1, 0);
			 hand.Tap(1, 0);
		 },
		 "Select Tapped Deselect Select DoubleTapped ", true},
		{"a click, after which the mouse goes on at once",
		 [](Hand &hand) {
			 // All four events come before the next frame, when the pointer is far away already.
			 // The tap has to count where the button went down and up, not where the pointer is
			 // when the frame runs.
			 engine::Input::FeedMouseMove(hand.Over(1, 0));
			 engine::Input::FeedMouseButton(engine::MouseButton::Left, true);
			 engine::Input::FeedMouseButton(engine::MouseButton::Left, false);
			 engine::Input::FeedMouseMove({1000, 600});
			 hand.Run(0.2f);
		 },
		 "Select Tapped ", true},
		{"a still press",
		 [](Hand &hand) {
			 hand.Press(1, 0);
			 // After 0.6 s the lift is no tap any more, but what the press selected stays
			 // selected.
			 hand.Run(0.6f);
			 hand.Lift();
		 },
		 "Select ", true},
		{"a tap on no land",
		 [](Hand &hand) {
			 hand.Tap(1, 0);
			 hand.Tap(2, 4);
		 },
		 "Select Tapped ", true},
		{"a tap on a free place",
		 [](Hand &hand) {
			 hand.Tap(1, 0);
			 hand.Tap(0, 0);
			 hand.Run(1);
		 },
		 "Select Tapped Deselect ", false},
	};
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		DrawnBoard board(". . . a\n", KINDS);
		Ref<Listening> thing = PutListening(board, 1, 0);
		Hand hand(board);
		c.touch(hand);
		EXPECT_EQ(thing->heard, c.heard);
		EXPECT_EQ(thing->Selected(), c.staysSelected);
		// The thing's own flag and the mover's active object must agree after every case.
		EXPECT_EQ(MasterObjectMover::Instance().m_activeObject == thing, c.staysSelected);
	}
}

TEST(Touch, PressesAtTheEdgeOfTheScreenSelectNothing) {
	for (bool isLocked : {false, true}) {
		DrawnBoard board("a\n", KINDS);
		Hand hand(board);
		Game::Instance->ScrollLock_SavedState = isLocked;
		// 3.4 % from the left.
		hand.camera->bounds = {};
		// The camera goes 596 pixels to the right of the thing, which puts it at pixel 44 of 1280.
		// There a press is ignored while the board can scroll, and selects as usual under the
		// scroll lock.
		hand.camera->Object()->SetPosition(
			engine::Vec3(board.Thing(0, 0)->Position2D() + Vec2{(640 - 44) / 72.0f, 0}, -10));
		hand.Press(0, 0);
		EXPECT_EQ(board.Thing(0, 0)->Selected(), isLocked);
	}
}

TEST(Touch, ATapOnAFreePlaceSendsTheSelectedThingThere) {
	DrawnBoard board(". . b\n. . ~\na . .\n", KINDS);
	Hand hand(board);
	hand.Tap(0, 0);
	hand.Tap(2, 0);
	// No frame is run in between by the test: the tap itself claims the new place and ends the
	// selection, and the flight comes after.
	EXPECT_EQ(board.Text(), Drawing(". . b\n. . ~\n. . a\n"));
	EXPECT_FALSE(board.Thing(2, 0)->Selected());
	hand.Run(1);
	EXPECT_TRUE(board.Thing(2, 0)->Idle());
	// Not onto dead land, which only lets it go.
	hand.Tap(2, 0);
	hand.Tap(2, 1);
	hand.Run(1);
	EXPECT_EQ(board.Text(), Drawing(". . b\n. . ~\n. . a\n"));
	EXPECT_FALSE(board.Thing(2, 0)->Selected());
}

// Developers can switch this on.
TEST(Touch, ATapOnAnotherThingTradesPlaces) {
	struct Case {
		const char *name, *before;
		Vec2 first, second;
		const char *after;
	};
	// A trade needs room for both. In the fourth case L moves to (0, 0), where its square takes in
	// the cell that a leaves, and a gets the tapped cell. In the fifth L can't stand at (3, 1),
	// since it would reach over the right edge, so both stay. Likes don't trade: they merge when
	// there are three, or nothing happens.
	const Case cases[] = {
		{"another thing", "a . b\n", {0, 0}, {2, 0}, "b . a\n"},
		{"its like beside another", "a . a a\n", {0, 0}, {2, 0}, ". . A .\n"},
		{"its like alone", "a . a\n", {0, 0}, {2, 0}, "a . a\n"},
		{"a larger one", "a . + +\n. . L +\n", {0, 1}, {2, 0}, "+ + . .\nL + a .\n"},
		{"where a larger one has no room", "+ + . a\nL + . .\n", {0, 0}, {3, 1}, "+ + . a\nL + . .\n"},
		{"what can't be moved", "a . R\n", {0, 0}, {2, 0}, "a . R\n"},
	};
	// Both switches are static and outlive the test, so they are set back at the end. The loop has
	// only EXPECTs, which go on after a failure; an ASSERT would return early and leave the
	// switches changed for the tests that follow.
	MasterObjectMover::MouseDownOnNewObjectAlwaysSelectsNewObject = false;
	MasterObjectMover::AllowTapTapToSwapObjects = true;
	for (const Case &c : cases) {
		SCOPED_TRACE(c.name);
		DrawnBoard board(c.before, KINDS);
		Hand hand(board);
		hand.Tap(c.first.x, c.first.y);
		hand.Tap(c.second.x, c.second.y);
		hand.Run(2);
		// Where no trade took place something may still be selected. It is let go and given time
		// to settle before the board is compared.
		MasterObjectMover::Instance().DeselectActiveObject(false);
		hand.Run(1);
		EXPECT_EQ(board.Text(), Drawing(c.after));
		EXPECT_THAT(board.Reports(), IsEmpty());
	}
	MasterObjectMover::MouseDownOnNewObjectAlwaysSelectsNewObject = true;
	MasterObjectMover::AllowTapTapToSwapObjects = false;
}

TEST(Touch, TwoFingersMoveNoThing) {
	DrawnBoard board("a . . . .\n", KINDS);
	Hand hand(board);
	// With the view locked, two fingers can't shift the board, and a cell stays at the same pixel
	// throughout.
	hand.camera->isLocked = true;
	hand.Press(0, 0);
	hand.Slide(1, 0);
	EXPECT_EQ(board.Text(), Drawing(". a . . ."));
	hand.PressAt({600, 600}, 2);
	hand.Slide(3, 0);
	EXPECT_EQ(board.Text(), Drawing(". a . . ."));
	hand.LiftFinger(2);
	// The drag was only held up by the second finger. As soon as that lifts, the thing catches up
	// with the first, which has been over (3, 0) all along.
	EXPECT_EQ(board.Text(), Drawing(". . . a ."));
	// What the first one lets go stays there, and doesn't follow the other.
	hand.PressAt(hand.Over(0, 0), 2);
	hand.MoveTo(hand.Over(3, 0));
	hand.Lift();
	hand.Run(1);
	EXPECT_EQ(board.Text(), Drawing(". . . a ."));
	EXPECT_FALSE(board.Thing(3, 0)->Selected());
}

// Each finger came down on a thing, and the last one goes on.
TEST(Touch, APinchMovesNoThing) {
	for (int first : {1, 2}) {
		DrawnBoard board(". . . . .\n. a . b .\n. . . . .\n", KINDS);
		Hand hand(board);
		Vec2 places[] = {hand.Over(1, 1), hand.Over(3, 1)};
		for (int finger : {1, 2})
			hand.PressAt(places[finger - 1], finger);
		// The fingers go 100 pixels apart, five at a time, far more than a drag needs. Later the
		// one that remains goes another 100 pixels up, and must not pick up its thing after all.
		for (int i = 0; i < 20; i++)
			for (int finger : {1, 2})
				hand.MoveTo(places[finger - 1] += Vec2{finger == 1 ? -5.0f : 5.0f, 0}, finger);
		engine::Input::FeedTouch(first, engine::TouchPhase::Ended, places[first - 1]);
		hand.Run(0.1f);
		for (int i = 0; i < 20; i++)
			hand.MoveTo(places[2 - first] += Vec2{0, 5}, 3 - first);
		hand.LiftFinger(3 - first);
		hand.Run(1);
		EXPECT_EQ(board.Text(), Drawing(". . . . .\n. a . b .\n. . . . .\n")) << first << " lifts first";
		EXPECT_FALSE(board.Thing(1, 1)->Selected());
	}
}

TEST(Touch, APopupHoldsADragUntilTheFingerLifts) {
	DrawnBoard board("a . . . .\n", KINDS);
	Hand hand(board);
	Ref<DrawnObject> thing = board.Thing(0, 0);
	hand.Press(0, 0);
	hand.Slide(1, 0);
	Ref<engine::SceneObject> popup = engine::SceneObject::Create("Popup");
	popup->Add<ModalDialogCounter>();
	// While the popup is there the thing stays at (1, 0). Closing it doesn't revive the drag: the
	// finger is still down and the thing still selected, but it follows no more.
	hand.Slide(2, 0);
	engine::DestroyNow(popup);
	hand.Slide(3, 0);
	EXPECT_EQ(board.Text(), Drawing(". a . . ."));
	EXPECT_TRUE(thing->Selected());
	hand.Lift();
	hand.Run(1);
	EXPECT_EQ(board.Text(), Drawing(". a . . ."));
	EXPECT_TRUE(thing->Idle() && !thing->Selected());
}

// A dialog comes, or the window loses the focus. What a press has selected is let go, and what was selected before
// stays so.
TEST(Touch, WhatAFingerHadBegunWhenItWasInterruptedIsOver) {
	struct Case {
		const char *name;
		bool isSelected;
		float pressed;
		const char *heard;
		bool staysSelected;
	};
	// Each case runs with each interruption. Pressed is the column the finger comes down on: 1 is
	// the thing, 0 is free land. With isSelected a whole tap goes before, which explains the
	// Tapped in the last two.
	const Case cases[] = {{"a press", false, 1, "Select Deselect ", false},
						  {"a second press", true, 1, "Select Tapped Deselect ", false},
						  {"a press on free land", true, 0, "Select Tapped ", true}};
	enum class Interruption { PopupWhileDown, PopupAfterLift, LostFocus };
	for (Interruption interruption :
		 {Interruption::PopupWhileDown, Interruption::PopupAfterLift, Interruption::LostFocus})
		for (const Case &c : cases) {
			SCOPED_TRACE(testing::Message() << c.name << ", " << int(interruption));
			DrawnBoard board(". . . . a\n", KINDS);
			Ref<Listening> thing = PutListening(board, 1, 0);
			Hand hand(board);
			if (c.isSelected)
				hand.Tap(1, 0);
			hand.Press(c.pressed, 0);
			if (interruption == Interruption::LostFocus) {
				engine::Input::Release();
			} else {
				if (interruption == Interruption::PopupAfterLift) {
					// The finger is up, but the popup comes one frame later, before the tap has
					// been told. So even here no Tapped is heard for a first press.
					engine::Input::FeedTouch(1, engine::TouchPhase::Ended, hand.Over(c.pressed, 0));
					hand.Frame();
				}
				Ref<engine::SceneObject> popup = engine::SceneObject::Create("Popup");
				popup->Add<ModalDialogCounter>();
				hand.Lift();
				// The button that closes it lies over free land.
				hand.Tap(3, 0);
				engine::DestroyNow(popup);
			}
			hand.Run(1);
			EXPECT_EQ(thing->heard, c.heard);
			// If the tap under the popup got through to the board, a thing that is still selected
			// would fly to (3, 0).
			EXPECT_EQ(board.Text(), Drawing(". a . . a"));
			EXPECT_EQ(thing->Selected(), c.staysSelected);
		}
}

TEST(Touch, ATapBeforeAPopupAndOneAfterItAreNoDoubleTap) {
	DrawnBoard board(". . . . a\n", KINDS);
	Ref<Listening> thing = PutListening(board, 1, 0);
	Hand hand(board);
	hand.Tap(1, 0);
	Ref<engine::SceneObject> popup = engine::SceneObject::Create("Popup");
	popup->Add<ModalDialogCounter>();
	// The popup is up for longer than the 0.7 s that part two slow taps. The second tap must
	// therefore deselect, just as it would without a popup.
	hand.Run(1);
	engine::DestroyNow(popup);
	hand.Frame();
	hand.Tap(1, 0);
	EXPECT_EQ(thing->heard, "Select Tapped Deselect ");
}

// It has been merged or sold, or the player has left for another scene.
TEST(Touch, TheFingerOfAThingThatIsGoneTakesHoldOfNoOther) {
	for (bool isSceneNew : {false, true}) {
		DrawnBoard board("a b . .\n", KINDS);
		Hand hand(board);
		hand.Press(0, 0);
		// The thing goes while the finger is still down. The slides then pass over b, which must
		// stay, and the drag after the lift shows that a new press works again.
		board.Thing(0, 0)->DestroyDrawnObject();
		if (isSceneNew)
			MasterObjectMover::Instance().SceneChangeCleanup();
		hand.Slide(1, 0);
		hand.Slide(3, 0);
		hand.Lift();
		hand.Run(1);
		EXPECT_EQ(board.Text(), Drawing(". b . ."));
		hand.Drag(1, 0, 2, 0);
		EXPECT_EQ(board.Text(), Drawing(". . b ."));
	}
}

// ---- The view ----

TEST(Touch, TheWheelZooms) {
	DrawnBoard board("a .\n", KINDS);
	Hand hand(board);
	float size = hand.camera->Zoom();
	engine::Input::FeedWheel(1);
	hand.Frame();
	// A notch multiplies the zoom by 0.88 or 1.12. These don't cancel out: one in and one out
	// leave 0.9856 of the size. Smaller is closer, and fifty notches either way end exactly at a
	// limit, 12 or 1.
	EXPECT_FLOAT_EQ(hand.camera->Zoom(), size * 0.88f);
	engine::Input::FeedWheel(-1);
	hand.Frame();
	EXPECT_FLOAT_EQ(hand.camera->Zoom(), size * 0.88f * 1.12f);
	for (float way : {-1.0f, 1.0f}) {
		for (int i = 0; i < 50; i++) {
			engine::Input::FeedWheel(way);
			hand.Frame();
		}
		EXPECT_EQ(hand.camera->Zoom(), way < 0 ? 12 : 1);
	}
}

TEST(Touch, AFingerOnFreeLandPansAndGlidesOn) {
	DrawnBoard board(". . . . . .\n. . . . . .\n. . . . . .\n. . . . . .\n", KINDS);
	Hand hand(board);
	Vec2 start = hand.camera->Position2D();
	Vec2 finger = hand.Over(3, 2);
	hand.PressAt(finger);
	// The view needs 24 pixels to begin a drag, and these are not made up for later. The six moves
	// of 12 pixels are 72, which shift the camera by one unit against the finger.
	hand.MoveTo(finger + Vec2{23, 0});
	EXPECT_EQ(hand.camera->State, CameraStateID::PreDragBuffer);
	hand.MoveTo(finger + Vec2{24, 0});
	EXPECT_EQ(hand.camera->State, CameraStateID::Drag);
	for (int i = 1; i <= 6; i++)
		hand.MoveTo(finger + Vec2{24 + 12 * float(i), 0});
	EXPECT_NEAR(hand.camera->X(), start.x - 72 / 72.0f, 0.001f);
	hand.Lift();
	float lifted = hand.camera->X();
	hand.Run(0.2f);
	EXPECT_LT(hand.camera->X(), lifted - 0.3f);
	hand.Run(0.35f);
	EXPECT_EQ(hand.camera->State, CameraStateID::Idle);

	// With the scroll lock nothing moves.
	hand.camera->isLocked = true;
	start = hand.camera->Position2D();
	hand.PressAt(finger);
	hand.SlideTo(finger + Vec2{100, 50});
	hand.Lift();
	EXPECT_EQ(hand.camera->Position2D(), start);
}

// At ten frames a second a swipe has two or three frames, or only the one in which it ends.
TEST(Touch, AQuickSwipeMovesTheViewAndNotTheSelectedThing) {
	for (int framesHeld : {0, 1, 2}) {
		SCOPED_TRACE(framesHeld);
		DrawnBoard board("a . . . . . . . . . . .\n", KINDS);
		Hand hand(board, 10);
		hand.camera->bounds = {};
		hand.Tap(0, 0);
		float start = hand.camera->X();
		Vec2 finger = hand.Over(9, 0);
		// With no frame held, the whole swipe reaches the game in one frame. Taken for a tap on
		// free land, it would send the selected thing there.
		engine::Input::FeedTouch(1, engine::TouchPhase::Began, finger);
		engine::Input::FeedTouch(1, engine::TouchPhase::Moved, finger - Vec2{100, 0});
		board.Run(framesHeld, 0.1f);
		engine::Input::FeedTouch(1, engine::TouchPhase::Moved, finger - Vec2{200, 0});
		engine::Input::FeedTouch(1, engine::TouchPhase::Ended, finger - Vec2{200, 0});
		// The glide starts within a few frames, depending on framesHeld. The camera is measured
		// right then, before it has gone beyond the swipe's own 176 pixels.
		for (int frame = 0; frame < 4 && hand.camera->State != CameraStateID::DragResidual; frame++)
			hand.Frame();
		// What it takes to begin a drag is left out.
		EXPECT_NEAR(hand.camera->X(), start + (200 - 24) / 72.0f, 0.001f);
		hand.Run(1);
		EXPECT_GT(hand.camera->X(), start + 200 / 72.0f);
		EXPECT_TRUE(board.Thing(0, 0) && board.Thing(0, 0)->Selected());
	}
}

TEST(Touch, ThePointUnderAPinchStaysThere) {
	// The first finger drags the view, rests on the land, or rests on a thing.
	for (auto [way, isOnThing] : {std::pair(60.0f, false), {30.0f, false}, {30.0f, true}}) {
		SCOPED_TRACE(testing::Message() << way << " " << isOnThing);
		DrawnBoard board(". . . . . . . .\n. . . . . . . .\n. . . . . . . .\n. . . . . . . .\n", KINDS);
		Hand hand(board);
		Vec2 middle{700, 380};
		// Asks anew at each call which world point lies under the same pixel, since both place and
		// zoom of the camera change. The distance from the first answer is turned into pixels with
		// the zoom of that moment.
		auto point = [&] { return CameraManager::Camera()->ScreenToWorld(engine::Vec3(middle)).XY(); };
		if (isOnThing) {
			Vec2 square =
				Board::MapWorldToGrid(CameraManager::Camera()->ScreenToWorld(engine::Vec3(middle - Vec2{30, 0})).XY());
			ASSERT_TRUE(board.Put("L", int(square.x), int(square.y)));
			hand.Run(1);
		}
		// From 60 pixels away the first finger moves 30, enough to begin a drag of the view. From
		// 30 away it doesn't move at all before the second one comes down.
		hand.PressAt(middle - Vec2{way, 0});
		hand.MoveTo(middle - Vec2{30, 0});
		hand.PressAt(middle + Vec2{30, 0}, 2);
		hand.Frame();
		Vec2 under = point();
		float size = hand.camera->Zoom();
		for (int i = 0; i < 30; i++) {
			engine::Input::FeedTouch(2, engine::TouchPhase::Moved, middle + Vec2{30 + 3 * float(i), 0});
			hand.MoveTo(middle - Vec2{30 + 3 * float(i), 0});
			EXPECT_LT(engine::Distance(point(), under) * 720 / (2 * hand.camera->Zoom()), 6) << "pixels, frame " << i;
		}
		EXPECT_LT(hand.camera->Zoom(), size * 0.8f);
	}
}

TEST(Touch, AThingThatIsHeldNearTheEdgeScrollsTheBoard) {
	DrawnBoard board("a . . . . . . . . . . . . . . . . . . .\n", KINDS);
	Hand hand(board);
	hand.camera->Object()->SetPosition(engine::Vec3(board.Thing(0, 0)->Position2D(), -10));
	hand.Press(0, 0);
	hand.SlideTo({1279, 360});
	float start = hand.camera->X();
	hand.Run(0.5f);
	// 0.275 of the width in half a second is about 4.9 world units. The finger doesn't move
	// meanwhile; being near the edge is enough.
	float screenWidths = (hand.camera->X() - start) * 72 / 1280;
	EXPECT_NEAR(screenWidths, 0.275f, 0.02f);
	hand.camera->isLocked = true;
	start = hand.camera->X();
	hand.Run(0.5f);
	EXPECT_EQ(hand.camera->X(), start);
}

TEST(Touch, AThingThatAPopupTookFromTheHandScrollsNoBoard) {
	DrawnBoard board("a . . . . . . . . . . . . . . . . . . .\n", KINDS);
	Hand hand(board);
	hand.camera->Object()->SetPosition(engine::Vec3(board.Thing(0, 0)->Position2D(), -10));
	hand.Press(0, 0);
	hand.Slide(1, 0);
	Ref<engine::SceneObject> popup = engine::SceneObject::Create("Popup");
	popup->Add<ModalDialogCounter>();
	hand.Lift();
	float start = hand.camera->X();
	// The mouse goes to the popup's close box.
	engine::Input::FeedMouseMove({1279, 360});
	hand.Run(0.5f);
	EXPECT_EQ(hand.camera->X(), start);
}

TEST(Touch, TheCameraSpringsBackIntoItsBounds) {
	DrawnBoard board(". . .\n", KINDS);
	Hand hand(board);
	float edge = hand.camera->bounds.min.x;
	hand.camera->Object()->SetPosition({edge - 1, board->CenterY(), -10});
	hand.Frame();
	// A third of what is left goes in each frame: 1 becomes 0.67, and then 0.67 times 0.67, which
	// is 0.4489.
	EXPECT_NEAR(hand.camera->X(), edge - 0.67f, 0.0001f);
	hand.Frame();
	EXPECT_NEAR(hand.camera->X(), edge - 0.4489f, 0.0001f);
}

TEST(Touch, TheMouseDragsAsAFingerDoes) {
	DrawnBoard board("a . . .\n", KINDS);
	Hand hand(board);
	engine::Input::FeedMouseMove(hand.Over(0, 0));
	engine::Input::FeedMouseButton(engine::MouseButton::Left, true);
	hand.Frame();
	EXPECT_TRUE(board.Thing(0, 0)->Selected());
	engine::Input::FeedMouseMove(hand.Over(2, 0));
	hand.Run(1);
	engine::Input::FeedMouseButton(engine::MouseButton::Left, false);
	hand.Run(1);
	EXPECT_EQ(board.Text(), Drawing(". . a ."));
	EXPECT_FALSE(board.Thing(2, 0)->Selected());
}

// Some screens give 16 millimetres for their width.
TEST(Touch, AScreenOfAnImpossibleSizeStillDrags) {
	DrawnBoard board("a . . .\n", KINDS);
	Hand hand(board);
	// This gives 3048 dots to the inch. A tenth of an inch, which a drag has to exceed, would be
	// some 305 pixels, and the short way across two cells must still be enough.
	engine::Screen::SetDpi(1920 / (16 / 25.4f));
	hand.Drag(0, 0, 2, 0);
	EXPECT_EQ(board.Text(), Drawing(". . a ."));
}
