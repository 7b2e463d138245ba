// What fingers, mouse and keys do, frame by frame.

#include "engine/input/Input.h"
#include "engine/core/Engine.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// What is fed waits until the next Step shows it, so a test feeds first, steps, and then looks.
class InputTest : public testing::Test {
protected:
	InputTest() { Engine::Start({.dataFolder = "", .picture = false, .sound = false}); }
	~InputTest() override { Engine::Stop(); }
	static void Step() { Engine::Step(1 / 60.0f); }

	// The phase of the only touch, or -1.
	static int Phase() {
		// No touch gives -1 and two give -3, so a failure shows how many there were.
		const auto &touches = Input::Touches();
		return touches.size() == 1 ? int(touches[0].phase) : -int(touches.size() + 1);
	}
};

TEST_F(InputTest, ATouchShowsEveryPhaseForAFrame) {
	Input::FeedTouch(4, TouchPhase::Began, {10, 20});
	EXPECT_TRUE(Input::Touches().empty());
	Step();
	EXPECT_EQ(Phase(), int(TouchPhase::Began));
	Input::FeedTouch(4, TouchPhase::Moved, {12, 20});
	Input::FeedTouch(4, TouchPhase::Moved, {15, 21});
	Step();
	EXPECT_EQ(Phase(), int(TouchPhase::Moved));
	// Both moves fall into one frame, which shows their sum: 15 - 10 and 21 - 20.
	EXPECT_EQ(Input::FindTouch(4)->delta, Vec2(5, 1));
	Step();
	EXPECT_EQ(Phase(), int(TouchPhase::Stationary));
	Input::FeedTouch(4, TouchPhase::Ended, {15, 22});
	Step();
	EXPECT_EQ(Phase(), int(TouchPhase::Ended));
	EXPECT_EQ(Input::FindTouch(4)->position, Vec2(15, 22));
	Step();
	EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, TapsThatFitIntoOneFrameAreNotLost) {
	for (int i = 0; i < 2; i++) {
		Input::FeedMouseButton(MouseButton::Left, true);
		Input::FeedMouseButton(MouseButton::Left, false);
	}
	Input::FeedKey(Key::Back, true);
	Input::FeedKey(Key::Back, false);
	Step();
	// A key shows press and release in the same frame; touches are spread over several instead.
	EXPECT_TRUE(Input::KeyPressed(Key::Back) && Input::KeyReleased(Key::Back) && !Input::KeyHeld(Key::Back));
	// The mouse keeps step with its touch, and a frame without any lies between the taps.
	constexpr int BEGAN = int(TouchPhase::Began), ENDED = int(TouchPhase::Ended);
	for (int phase : {BEGAN, ENDED, -1, BEGAN, ENDED}) {
		EXPECT_EQ(Phase(), phase);
		EXPECT_EQ(Input::MousePressed(MouseButton::Left), phase == BEGAN);
		EXPECT_EQ(Input::MouseHeld(MouseButton::Left), phase == BEGAN);
		EXPECT_EQ(Input::MouseReleased(MouseButton::Left), phase == ENDED);
		Step();
		EXPECT_FALSE(Input::KeyPressed(Key::Back));
	}
	EXPECT_TRUE(Input::Touches().empty());
}

// Taps are numbered 10 * frame + tap and wait in a queue that keeps two. Frame 0 shows 1; its end
// and the empty frame follow, while newer taps push out older ones. Frame 3 has 31 and 32 waiting
// and shows 31; frame 4 leaves 41 and 42, which nothing pushes out any more, so both are shown.
TEST_F(InputTest, OfTapsFasterThanFramesOnlyTheLastTwoWait) {
	std::vector<float> shown;
	for (int frame = 0; frame < 20; frame++) {
		for (int tap = 0; tap < 3 && frame < 5; tap++) {
			Vec2 place(float(10 * frame + tap), 0);
			Input::FeedTouch(1, TouchPhase::Began, place);
			// Finger 2 never began, so its moves must neither show a touch nor keep the taps
			// around them from being dropped.
			Input::FeedTouch(2, TouchPhase::Moved, place);
			Input::FeedTouch(1, TouchPhase::Ended, place);
		}
		Step();
		if (Phase() == int(TouchPhase::Began))
			shown.push_back(Input::Touches()[0].position.x);
	}
	EXPECT_EQ(shown, (std::vector<float>{1, 31, 41, 42}));
}

TEST_F(InputTest, LosingTheFocusEndsEverything) {
	Input::FeedTouch(1, TouchPhase::Began, {1, 1});
	Input::FeedKey(Key('a'), true);
	Step();
	EXPECT_TRUE(Input::KeyHeld(Key('a')));
	// Touch 2 has not been in a frame yet, and the end of touch 1 is still fed after it was
	// cancelled; neither may leave a touch behind.
	Input::FeedTouch(2, TouchPhase::Began, {2, 2});
	Input::Release();
	Step();
	EXPECT_EQ(Input::FindTouch(1)->phase, TouchPhase::Cancelled);
	EXPECT_TRUE(Input::KeyReleased(Key('a')));
	Input::FeedTouch(1, TouchPhase::Ended, {1, 1});
	Step();
	Step();
	EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, TakesWhatTheSystemSends) {
	SDL_Event event{};
	event.type = SDL_KEYDOWN;
	event.key.keysym.sym = SDLK_AC_BACK;
	EXPECT_TRUE(Input::HandleEvent(event));
	event = {};
	event.type = SDL_TEXTINPUT;
	// The character takes three bytes in UTF-8; the fourth copied is the closing zero.
	std::copy_n("龙", 4, event.text.text);
	EXPECT_TRUE(Input::HandleEvent(event));
	event = {};
	event.type = SDL_MOUSEWHEEL;
	event.wheel.preciseY = 1.5f;
	EXPECT_TRUE(Input::HandleEvent(event));
	event.type = SDL_QUIT;
	EXPECT_FALSE(Input::HandleEvent(event));
	Step();
	EXPECT_TRUE(Input::KeyPressed(Key::Back));
	EXPECT_EQ(Input::Text(), "龙");
	EXPECT_EQ(Input::Wheel(), 1.5f);
	// A key that is held repeats for text fields alone.
	event = {};
	event.type = SDL_KEYDOWN;
	event.key.repeat = 1;
	// Escape and the system's back key both arrive as Key::Back.
	event.key.keysym.sym = SDLK_ESCAPE;
	Input::HandleEvent(event);
	Step();
	EXPECT_TRUE(Input::KeyTyped(Key::Back));
	EXPECT_FALSE(Input::KeyPressed(Key::Back));
	EXPECT_EQ(Input::Text(), "");
	EXPECT_EQ(Input::Wheel(), 0);
}

} // namespace
