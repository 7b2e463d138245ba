#pragma once

#include "engine/core/Vector.h"
#include "support/DrawnBoard.h"
#include "world/camera/CameraManager.h"

// A finger on a drawn board. The picture has 1280 x 720 pixels, 160 to an inch, and the camera looks at the board's
// middle. Places are cells, also between them: (1, 0) is the middle of cell (1, 0).
//
//	Hand hand(board);
//	hand.Press(0, 0);
//	hand.Slide(2, 0);
//	hand.Lift();
class Hand {
public:
	explicit Hand(DrawnBoard &board, int framesPerSecond = 60);
	~Hand();

	void Press(float x, float y) { PressAt(Over(x, y)); }
	// In a quarter of a second, in a straight line.
	void Slide(float x, float y) { SlideTo(Over(x, y)); }
	void Lift();
	// Takes a tenth of a second.
	void Tap(float x, float y);
	// Waits until what it carries has arrived, then lets go and waits again.
	void Drag(float fromX, float fromY, float toX, float toY);
	void Run(float seconds);
	void Frame() { Run(0); }

	void PressAt(engine::Vec2 screen, int finger = 1);
	void MoveTo(engine::Vec2 screen, int finger = 1);
	void SlideTo(engine::Vec2 screen);
	void LiftFinger(int finger);
	engine::Vec2 Over(float x, float y) const;

	engine::Ref<CameraManager> camera;

private:
	float m_frame;
	engine::Vec2 m_place;
};
