#pragma once

#include "engine/core/Vector.h"

#include <string>
#include <vector>

union SDL_Event;

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
	// A touch keeps its id for as long as the finger stays down.
	int id = 0;
	TouchPhase phase = TouchPhase::Began;
	Vec2 position;
	// How far the finger has moved since the last frame.
	Vec2 delta;

	bool IsDown() const { return phase != TouchPhase::Ended && phase != TouchPhase::Cancelled; }
};

enum class MouseButton { Left, Right, Middle };

// Printable keys are their own lower-case character: Key('a'), Key(' ').
enum class Key : int {
	Backspace = 8,
	Tab = 9,
	Return = 13,
	// Escape, or the back key of a phone.
	Back = 27,
	Space = 32,
	Delete = 127,
	Right = 0x4000004F,
	Left = 0x40000050,
	Down = 0x40000051,
	Up = 0x40000052,
	Home = 0x4000004A,
	End = 0x4000004D,
	F1 = 0x4000003A,
	F12 = 0x40000045,
};

// What the player's fingers, mouse and keys do in this frame. Positions are pixels from the lower left.
//
// Every change lasts for a whole frame. When a press and its release arrive together, a key counts as both pressed and
// released, and a touch begins in this frame and ends in the next.
namespace Input {

// The mouse is a touch while its left button is down.
constexpr int MOUSE_TOUCH = -1;
const std::vector<Touch> &Touches();
// The touch with that id, or none. The pointer is good until the next frame.
const Touch *FindTouch(int id);

Vec2 MousePosition();
// How far the mouse has moved since the last frame, also without a button.
Vec2 MouseDelta();
bool MouseHeld(MouseButton button);
bool MousePressed(MouseButton button);
bool MouseReleased(MouseButton button);
// Notches in this frame, positive away from the player.
float Wheel();
// Whether the last touch or move came from a mouse and not from a finger.
bool UsesMouse();

bool KeyHeld(Key key);
bool KeyPressed(Key key);
bool KeyReleased(Key key);
// Pressed, or repeated by holding it.
bool KeyTyped(Key key);
bool ControlHeld();
bool ShiftHeld();

// A piece of text that was typed, or a key that was pressed or repeated.
struct Stroke {
	std::string text;
	Key key{};
	// Whether Control was held with the key.
	bool control = false;
};
// What was typed in this frame, in its order. It leaves out the keys with which the player worked an input method.
const std::vector<Stroke> &Strokes();
// The text of it alone, and the unfinished one of an input method.
const std::string &Text();
const std::string &Composition();
// While on, typing arrives as text; a phone shows its keyboard. The place is where the input method shows its list.
void SetTextInput(bool on, Rect place = {});
bool IsTextInputOn();

// In g, and in radians a second; zero without the sensor. The engine opens what the device has.
void OpenSensors();
bool HasGyroscope();
Vec3 Acceleration();
Vec3 RotationRate();

// Takes what concerns input; says whether it did.
bool HandleEvent(const SDL_Event &event);
// Makes all that has come in since the last frame this frame's input. Called by the engine.
void Step();
// Nothing is down any more, as when the window loses the focus.
void Release();
void Reset();

// What tests play with. It takes effect in the next frame, as if it came from the device.
void FeedTouch(int id, TouchPhase phase, Vec2 position);
void FeedMouseMove(Vec2 position);
void FeedMouseButton(MouseButton button, bool down);
void FeedWheel(float notches);
void FeedKey(Key key, bool down);
void FeedText(const std::string &text);
void FeedAcceleration(Vec3 acceleration);
void FeedRotationRate(Vec3 rate);

} // namespace Input

} // namespace engine
