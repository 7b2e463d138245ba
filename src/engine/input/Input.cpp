/*
 * Collects what SDL reports between frames and shows it frame by frame. HandleEvent turns events
 * into calls of the Feed functions, which put keys, buttons, text and touches aside in one shared
 * State; Step, meant for once a frame, makes them what the queries answer. Sensor values, the
 * composition and the choice between mouse and touch take effect at once. The queries also look at
 * the overlay, which keeps touches, mouse or keys for itself, except while an OverlayView lives.
 */
#include "engine/input/Input.h"

#include "engine/graphics/Screen.h"
#include "engine/input/Overlay.h"
#include "engine/input/ReservedKey.h"
#include "engine/text/Strings.h"

#include <SDL.h>

#include <algorithm>
#include <functional>
#include <utility>

namespace engine::Input {

namespace {

// A key or mouse button, with what happened to it in this frame.
struct Switch {
	int code = 0;
	bool held = false;
	bool pressed = false;
	bool released = false;
	// Set by repeats of a held key as well, while pressed needs a real change.
	bool typed = false;
};

// What the device has reported of a touch and this frame has not shown yet.
struct TouchNews {
	int id;
	TouchPhase phase;
	Vec2 position;
};

struct Overlay {
	bool keepsKeys = false;
	std::vector<Rect> areas;
	int views = 0;
	// A touch belongs to whom it began with, wherever it moves.
	std::vector<int> ownTouches;
	// Copies made anew in each Step, so a pointer from FindTouch is good until the next one.
	std::vector<Touch> othersTouches;

	bool Covers(Vec2 position) const {
		return std::ranges::any_of(areas, [=](const Rect &area) { return area.Contains(position); });
	}
};

struct State {
	std::optional<Key> reservedKey;
	Overlay overlay;
	std::vector<Touch> touches;
	std::vector<TouchNews> news;

	// Matches nextKeys place by place, which works because new keys are added at the end and stay
	// there.
	std::vector<Switch> keys;
	Switch buttons[3];
	// What came in since the last frame.
	std::vector<Switch> nextKeys;
	Switch nextButtons[3];

	Vec2 mouse;
	Vec2 mouseDelta;
	Vec2 nextMouse;
	float wheel = 0;
	float nextWheel = 0;
	bool usesMouse = true;

	std::string text;
	std::string nextText;
	std::vector<Stroke> strokes;
	std::vector<Stroke> nextStrokes;
	std::string composition;
	bool textInput = false;

	Vec3 acceleration;
	Vec3 rotationRate;
	bool hasRotationRate = false;
};

State &Now() {
	static State state;
	return state;
}

// An unknown key is added, which may move the others, so the reference holds until the next call.
Switch &FindSwitch(std::vector<Switch> &switches, int code) {
	for (Switch &one : switches)
		if (one.code == code)
			return one;
	switches.push_back({.code = code});
	return switches.back();
}

bool HoldsControl(const std::vector<Switch> &keys) {
	return std::ranges::any_of(
		keys, [](const Switch &key) { return key.held && (key.code == SDLK_LCTRL || key.code == SDLK_RCTRL); });
}

const Switch NEVER;

bool AreKeysKept() {
	return Now().overlay.keepsKeys && Now().overlay.views == 0;
}

// A press that began outside the overlay stays with the others even above it, as FindTouch then
// finds the mouse's touch among theirs. One that began on the overlay stays its own after it has
// left.
bool IsMouseKept() {
	const Overlay &overlay = Now().overlay;
	return overlay.views == 0 && !FindTouch(MOUSE_TOUCH) &&
		   (overlay.Covers(Now().mouse) || std::ranges::count(overlay.ownTouches, MOUSE_TOUCH));
}

const Switch &ButtonState(MouseButton button) {
	return IsMouseKept() ? NEVER : Now().buttons[int(button)];
}

const Switch &KeyState(Key key, bool evenIfReserved = false) {
	if (AreKeysKept())
		return NEVER;
	for (const Switch &one : Now().keys)
		if (one.code == int(key) && (evenIfReserved || key != Now().reservedKey))
			return one;
	return NEVER;
}

// A switch that goes down and up between two frames ends with held false but pressed and released
// both true, so neither is lost. A repeat of the same state changes nothing.
void Turn(Switch &next, bool down) {
	(down ? next.pressed : next.released) |= next.held != down;
	next.held = down;
}

// Makes a switch's news this frame's state.
void Show(Switch &now, Switch &next) {
	now = next;
	next.pressed = next.released = next.typed = false;
}

// Whether the news has to wait for another frame. A touch shows where it began before it moves or ends, and the last
// finger's lift is followed by a frame without any, or two quick presses would look like one.
bool IsTooEarly(const TouchNews &news, const Touch *touch, bool allHaveJustLifted) {
	if (news.phase == TouchPhase::Began)
		return touch || allHaveJustLifted;
	return touch && (touch->phase == TouchPhase::Began || !touch->IsDown());
}

// Says whether the last finger lifted in the frame before.
bool ShowTouches(State &state) {
	bool allHaveJustLifted = std::erase_if(state.touches, std::not_fn(&Touch::IsDown)) > 0 && state.touches.empty();
	for (Touch &touch : state.touches) {
		touch.delta = {};
		touch.phase = TouchPhase::Stationary;
	}

	std::vector<TouchNews> later;
	for (const TouchNews &news : state.news) {
		auto found = std::ranges::find(state.touches, news.id, &Touch::id);
		Touch *touch = found == state.touches.end() ? nullptr : &*found;
		// Once one piece of a finger's news waits, what follows from that finger waits too, so the
		// order holds. Of two taps that came at once, with no other finger down, the first begins
		// in frame 1, ends in 2 and is gone in 3, and the second begins in 4.
		if (std::ranges::count(later, news.id, &TouchNews::id) > 0 || IsTooEarly(news, touch, allHaveJustLifted)) {
			later.push_back(news);
		} else if (touch) {
			// Several moves in one frame add up, so the delta covers the whole way.
			touch->delta += news.position - touch->position;
			touch->position = news.position;
			touch->phase = news.phase;
		} else if (news.phase == TouchPhase::Began) {
			state.touches.push_back({news.id, news.phase, news.position, {}});
		}
	}
	state.news = std::move(later);
	return allHaveJustLifted;
}

// On a slow machine somebody may tap faster than frames come. So that no tap meets what has come long after it, only
// the last two of a finger wait.
void DropStaleTap(std::vector<TouchNews> &waiting, int id) {
	auto begins = [id](const TouchNews &news) { return news.id == id && news.phase == TouchPhase::Began; };
	auto first = std::ranges::find_if(waiting, begins);
	if (first == waiting.end())
		return;
	// With two taps waiting, a third drops the first: of begin, end, begin, end the first two go.
	// Other fingers' news between them is kept, as remove_if moves it forward.
	auto second = std::find_if(first + 1, waiting.end(), begins);
	if (second != waiting.end())
		waiting.erase(std::remove_if(first, second, [id](const TouchNews &news) { return news.id == id; }), second);
}

void ShareTouches(State &state) {
	Overlay &overlay = state.overlay;
	// The owner is settled when a touch begins, and afterwards taken over from the frame before.
	std::vector<int> before = std::exchange(overlay.ownTouches, {});
	overlay.othersTouches.clear();
	for (const Touch &touch : state.touches) {
		if (touch.phase == TouchPhase::Began ? overlay.Covers(touch.position)
											 : std::ranges::count(before, touch.id) > 0)
			overlay.ownTouches.push_back(touch.id);
		else
			overlay.othersTouches.push_back(touch);
	}
}

// The mouse keeps step with the touch, which may be some frames behind the device. It also rests where that lifted for
// the frame in which nothing is down any more: a tap or a drop counts there, however far the mouse has gone by then.
void ShowMouse(State &state, bool allHaveJustLifted) {
	for (int i = 0; i < 3; i++)
		Show(state.buttons[i], state.nextButtons[i]);
	// Without the view FindTouch would miss a mouse touch that the overlay owns.
	OverlayView view;
	const Touch *touch = FindTouch(MOUSE_TOUCH);
	Switch &left = state.buttons[int(MouseButton::Left)];
	// The left button follows the touch and not the switch shown above, so a quick click is spread
	// over frames as a tap is.
	left.held = touch && touch->IsDown();
	left.pressed = touch && touch->phase == TouchPhase::Began;
	left.released = touch && !touch->IsDown();
	Vec2 position = state.nextMouse;
	if (!state.touches.empty())
		position = state.touches.front().position;
	else if (allHaveJustLifted)
		position = state.mouse;
	state.mouseDelta = position - state.mouse;
	state.mouse = position;
}

// The size of a window's picture in pixels, and how many of them its own units have.
struct Window {
	Vec2 size;
	float pixels = 1;
	explicit Window(uint32_t id) {
		SDL_Window *window = SDL_GetWindowFromID(id);
		// An unknown window leaves a size of 1 by 1, with one pixel to a unit.
		int width = 1, height = 1, units = 1, ignored;
		if (window) {
			SDL_GL_GetDrawableSize(window, &width, &height);
			SDL_GetWindowSize(window, &units, &ignored);
		}
		size = {float(width), float(height)};
		pixels = float(width) / float(std::max(units, 1));
	}
	float Top() const { return size.y - float(Screen::BarHeight()); }
	// SDL counts y down from the top, the engine up: at 2 pixels a unit and a top of 1000, (10,
	// 20) becomes (20, 960).
	Vec2 Pixel(int x, int y) const { return {float(x) * pixels, Top() - float(y) * pixels}; }
};

void ReadSensor(const SDL_SensorEvent &event) {
	SDL_Sensor *sensor = SDL_SensorFromInstanceID(event.which);
	Vec3 value{event.data[0], event.data[1], event.data[2]};
	// SDL gives metres per second squared; the division makes it multiples of gravity.
	if (SDL_SensorGetType(sensor) == SDL_SENSOR_ACCEL)
		FeedAcceleration(value / SDL_STANDARD_GRAVITY);
	else if (SDL_SensorGetType(sensor) == SDL_SENSOR_GYRO)
		FeedRotationRate(value);
}

Key KeyOf(SDL_Keycode code) {
	return code == SDLK_AC_BACK ? Key::Back : code == SDLK_KP_ENTER ? Key::Return : Key(code);
}

} // namespace

const std::vector<Touch> &Touches() {
	return Now().overlay.views > 0 ? Now().touches : Now().overlay.othersTouches;
}

const Touch *FindTouch(int id) {
	for (const Touch &touch : Touches())
		if (touch.id == id)
			return &touch;
	return nullptr;
}

Vec2 MousePosition() {
	return Now().mouse;
}
Vec2 MouseDelta() {
	return Now().mouseDelta;
}
bool MouseHeld(MouseButton button) {
	return ButtonState(button).held;
}
bool MousePressed(MouseButton button) {
	return ButtonState(button).pressed;
}
bool MouseReleased(MouseButton button) {
	return ButtonState(button).released;
}
float Wheel() {
	return IsMouseKept() ? 0 : Now().wheel;
}
bool UsesMouse() {
	return Now().usesMouse;
}

bool KeyHeld(Key key) {
	return KeyState(key).held;
}
bool KeyPressed(Key key) {
	return KeyState(key).pressed;
}
bool KeyReleased(Key key) {
	return KeyState(key).released;
}
bool KeyTyped(Key key) {
	return KeyState(key).typed;
}
void ReserveKey(std::optional<Key> key) {
	Now().reservedKey = key;
}
bool ReservedKeyReleased() {
	// KeyReleased would answer NEVER for the reserved key, so it is asked for expressly here.
	return Now().reservedKey && KeyState(*Now().reservedKey, true).released;
}
bool ControlHeld() {
	return !AreKeysKept() && HoldsControl(Now().keys);
}
bool ShiftHeld() {
	return KeyHeld(Key(SDLK_LSHIFT)) || KeyHeld(Key(SDLK_RSHIFT));
}

const std::vector<Stroke> &Strokes() {
	static const std::vector<Stroke> NONE;
	return AreKeysKept() ? NONE : Now().strokes;
}
const std::string &Text() {
	static const std::string NONE;
	return AreKeysKept() ? NONE : Now().text;
}
const std::string &Composition() {
	return Now().composition;
}
bool IsTextInputOn() {
	return Now().textInput;
}

void SetTextInput(bool on, Rect place) {
	State &state = Now();
	state.textInput = on;
	if (!on)
		state.composition.clear();
	SDL_Window *window = SDL_GetKeyboardFocus();
	if (!window)
		return;
	if (!on) {
		SDL_StopTextInput();
		return;
	}
	Window measures(SDL_GetWindowID(window));
	// SDL wants the upper left corner in window units: with a top of 1000, y 100, height 50 and 2
	// pixels a unit, that is 850 / 2 = 425.
	SDL_Rect area{int(place.x / measures.pixels), int((measures.Top() - place.y - place.height) / measures.pixels),
				  int(place.width / measures.pixels), int(place.height / measures.pixels)};
	SDL_SetTextInputRect(&area);
	// Otherwise an unfinished text of more than 31 bytes would come in pieces.
	SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
	SDL_StartTextInput();
}

void OpenSensors() {
	if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0)
		return;
	for (int i = 0; i < SDL_NumSensors(); i++)
		if (SDL_SensorType type = SDL_SensorGetDeviceType(i); type == SDL_SENSOR_ACCEL || type == SDL_SENSOR_GYRO)
			SDL_SensorOpen(i);
}

bool HasGyroscope() {
	// True from the first reading on, not from the opening of the sensor.
	return Now().hasRotationRate;
}
Vec3 Acceleration() {
	return Now().acceleration;
}
Vec3 RotationRate() {
	return Now().rotationRate;
}

// Answers whether the event was input and needs no further handling. Window events are passed on
// even when they release the keys.
bool HandleEvent(const SDL_Event &event) {
	switch (event.type) {
	case SDL_FINGERDOWN:
	case SDL_FINGERMOTION:
	case SDL_FINGERUP: {
		// A touch pad's fingers move the mouse already.
		if (SDL_GetTouchDeviceType(event.tfinger.touchId) != SDL_TOUCH_DEVICE_DIRECT)
			return true;
		Window window(event.tfinger.windowID);
		// SDL's finger numbers have 64 bits; the mask keeps an int that isn't negative.
		FeedTouch(int(event.tfinger.fingerId & 0x7FFFFFFF),
				  event.type == SDL_FINGERDOWN ? TouchPhase::Began
				  : event.type == SDL_FINGERUP ? TouchPhase::Ended
											   : TouchPhase::Moved,
				  {event.tfinger.x * window.size.x, window.Top() - event.tfinger.y * window.size.y});
		return true;
	}
	case SDL_MOUSEMOTION:
		// SDL also makes mouse events out of touches, which would count the finger twice.
		if (event.motion.which != SDL_TOUCH_MOUSEID)
			FeedMouseMove(Window(event.motion.windowID).Pixel(event.motion.x, event.motion.y));
		return true;
	case SDL_MOUSEBUTTONDOWN:
	case SDL_MOUSEBUTTONUP: {
		int button = event.button.button;
		if (event.button.which == SDL_TOUCH_MOUSEID || button > SDL_BUTTON_RIGHT)
			return true;
		// The move comes first, so that the press lands where the event happened and not where the
		// mouse was last seen.
		FeedMouseMove(Window(event.button.windowID).Pixel(event.button.x, event.button.y));
		FeedMouseButton(button == SDL_BUTTON_LEFT    ? MouseButton::Left
						: button == SDL_BUTTON_RIGHT ? MouseButton::Right
													 : MouseButton::Middle,
						event.type == SDL_MOUSEBUTTONDOWN);
		return true;
	}
	case SDL_MOUSEWHEEL:
		FeedWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.preciseY : event.wheel.preciseY);
		return true;
	case SDL_KEYDOWN:
	case SDL_KEYUP:
		FeedKey(KeyOf(event.key.keysym.sym), event.type == SDL_KEYDOWN);
		return true;
	case SDL_TEXTINPUT:
		FeedText(event.text.text);
		return true;
	case SDL_TEXTEDITING:
		Now().composition = event.edit.text;
		return true;
	case SDL_TEXTEDITING_EXT:
		Now().composition = event.editExt.text;
		// The text of this event belongs to the receiver, who has to free it after copying.
		SDL_free(event.editExt.text);
		return true;
	case SDL_SENSORUPDATE:
		ReadSensor(event.sensor);
		return true;
	case SDL_WINDOWEVENT:
		// Key-up events go elsewhere once the focus is lost, and held keys would hang.
		if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
			Release();
		return false;
	default:
		return false;
	}
}

void Step() {
	State &state = Now();
	// Sharing goes by the touches just shown, and so does the mouse, so this has to run first.
	bool allHaveJustLifted = ShowTouches(state);
	ShareTouches(state);
	state.keys.resize(state.nextKeys.size());
	for (size_t i = 0; i < state.keys.size(); i++)
		Show(state.keys[i], state.nextKeys[i]);
	ShowMouse(state, allHaveJustLifted);
	state.wheel = std::exchange(state.nextWheel, 0.0f);
	state.text = std::exchange(state.nextText, {});
	state.strokes = std::exchange(state.nextStrokes, {});
}

void Release() {
	State &state = Now();
	for (Switch &key : state.nextKeys)
		Turn(key, false);
	for (Switch &button : state.nextButtons)
		Turn(button, false);
	// Touches that are still to begin end as well; whatever is over takes no notice.
	std::vector<TouchNews> ends;
	// Gathered apart, as adding to the news while walking through it would break the loop. The
	// ends wait in line like other news, so a touch that hasn't begun yet still shows its
	// beginning.
	for (const Touch &touch : state.touches)
		ends.push_back({touch.id, TouchPhase::Cancelled, touch.position});
	for (const TouchNews &news : state.news)
		ends.push_back({news.id, TouchPhase::Cancelled, news.position});
	state.news.insert(state.news.end(), ends.begin(), ends.end());
}

void SetOverlay(bool keepsKeys, std::vector<Rect> areas) {
	Now().overlay.keepsKeys = keepsKeys;
	Now().overlay.areas = std::move(areas);
}

OverlayView::OverlayView() {
	Now().overlay.views++;
}

OverlayView::~OverlayView() {
	Now().overlay.views--;
}

void Reset() {
	Now() = State();
}

void FeedTouch(int id, TouchPhase phase, Vec2 position) {
	State &state = Now();
	if (phase == TouchPhase::Began)
		DropStaleTap(state.news, id);
	state.news.push_back({id, phase, position});
	// The mouse's own touch leaves usesMouse and nextMouse as the mouse functions set them.
	if (id == MOUSE_TOUCH)
		return;
	state.usesMouse = false;
	// Whoever asks for the mouse alone finds the finger there.
	state.nextMouse = position;
}

void FeedMouseMove(Vec2 position) {
	State &state = Now();
	// An event without a move doesn't switch from touch back to the mouse.
	if (position == state.nextMouse)
		return;
	state.usesMouse = true;
	state.nextMouse = position;
	if (state.nextButtons[int(MouseButton::Left)].held)
		FeedTouch(MOUSE_TOUCH, TouchPhase::Moved, position);
}

void FeedMouseButton(MouseButton button, bool down) {
	State &state = Now();
	Switch &next = state.nextButtons[int(button)];
	state.usesMouse = true;
	// Compared before Turn, which makes both equal. A second press without a release begins no
	// second touch.
	if (button == MouseButton::Left && next.held != down)
		FeedTouch(MOUSE_TOUCH, down ? TouchPhase::Began : TouchPhase::Ended, state.nextMouse);
	Turn(next, down);
}

void FeedWheel(float notches) {
	Now().nextWheel += notches;
}

void FeedKey(Key key, bool down) {
	Switch &next = FindSwitch(Now().nextKeys, int(key));
	next.typed |= down;
	Turn(next, down);
	// While a composition is open its keys belong to the input method and make no strokes. Repeats
	// of a held key do make them.
	if (down && Now().composition.empty())
		Now().nextStrokes.push_back({.key = key, .control = HoldsControl(Now().nextKeys)});
}

void FeedText(const std::string &text) {
	Now().nextText += text;
	// Texts and keys share one list, so their order of arrival is kept.
	Now().nextStrokes.push_back({.text = text});
	Now().composition.clear();
}

void FeedAcceleration(Vec3 acceleration) {
	Now().acceleration = acceleration;
}

void FeedRotationRate(Vec3 rate) {
	Now().rotationRate = rate;
	Now().hasRotationRate = true;
}

} // namespace engine::Input
