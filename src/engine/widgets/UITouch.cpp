#include "engine/widgets/UITouch.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/TouchGate.h"
#include "engine/widgets/Widget.h"

#include <algorithm>

namespace engine::UITouch {

namespace {

constexpr double LONG_PRESS_SECONDS = 0.5;
constexpr double DOUBLE_CLICK_SECONDS = 0.35;
constexpr float DOUBLE_CLICK_INCHES = 0.25f;
// What a click does may hold a frame up. The hand goes on meanwhile and sees nothing of it, so the rest doesn't count.
constexpr float LONGEST_FRAME_SECONDS = 0.2f;
// A touch that moves less is no drag. A quick hand clicks before its mouse rests.
constexpr float SLACK_INCHES = 0.1f;
// A pressed widget keeps the finger a little beyond its edges, in layout units.
constexpr float EDGE_SLACK = 24;

struct Hit {
	Ref<SceneObject> object;
	Ref<Camera> camera;
};

// What a finger that is down has on it.
struct Finger {
	int id;
	Vec2 start;
	Vec2 last;
	double since;
	Ref<SceneObject> pressed;
	// The nearest thing around that which can close under a finger, if any.
	Ref<SceneObject> panel;
	Ref<SceneObject> dragged;
	Ref<Camera> camera;
	// Whether the finger is still on what it pressed.
	bool over = true;
	bool moved = false;
	// Whether the finger has had its effect already.
	bool done = false;
	// Whether it was meant for what the last tap has closed.
	bool late = false;
};

struct Tap {
	float secondsAgo;
	Vec2 place;
	Ref<SceneObject> panel;
};

std::vector<Finger> s_fingers;
Ref<SceneObject> s_hovered;
Ref<SceneObject> s_lastClicked;
double s_lastClickTime = -1;
Tap s_lastTap;
// Whether the first finger is late, also in the frame in which it lifts.
bool s_isLate = false;
Vec2 s_worldPoint;

// The last look at the screen, which is good for this frame, until something changes there.
Vec2 s_lookedAt{-1, -1};
uint32_t s_lookVersion = 0;
uint64_t s_lookFrame = 0;
Hit s_looked;

// Calls all listeners on an object that may act; answers whether one of the calls answered yes.
template <class F>
bool Tell(Ref<SceneObject> object, const char *what, F &&call) {
	if (!object || !object->IsActive())
		return false;
	bool yes = false;
	// A call may end the object.
	for (Ref<Component> component : object->GetAll<Component>())
		if (component && component->IsActiveAndEnabled())
			if (auto *listener = dynamic_cast<TouchListener *>(component.Get()))
				Guarded(std::string(what) + " of " + component->Name(), [&] {
					if constexpr (std::is_void_v<decltype(call(*listener))>)
						call(*listener);
					else
						yes |= call(*listener);
				});
	return yes;
}

// The nearest object at or above this one that answers yes.
template <class F>
Ref<SceneObject> TellUpwards(Ref<SceneObject> object, const char *what, F &&call) {
	for (; object; object = object->Parent())
		if (Tell(object, what, call))
			return object;
	return nullptr;
}

Hit Look(Vec2 screenPoint) {
	PanelOrder::Update();
	if (s_lookedAt == screenPoint && s_lookVersion == PanelOrder::Version() && s_lookFrame == Clock::FrameCount())
		return s_looked;
	s_lookedAt = screenPoint;
	s_lookVersion = PanelOrder::Version();
	s_lookFrame = Clock::FrameCount();
	s_looked = {};
	const std::vector<Camera *> &cameras = Camera::InOrder();
	for (size_t i = cameras.size(); i-- > 0 && !s_looked.object;) {
		Vec2 world = cameras[i]->ScreenToWorld(Vec3(screenPoint)).XY();
		// A panel without a widget is touched wherever its window is.
		auto accepts = [&](const SceneObject &object, const Widget *widget) {
			return widget ? widget->ReceivesTouches() && widget->Covers(world) : bool(object.Get<TouchListener>());
		};
		s_looked = {PanelOrder::FindFromTop(*cameras[i], world, accepts), cameras[i]};
	}
	return s_looked;
}

// Whether the finger is still on what it pressed.
bool IsOver(const Finger &finger, Vec2 screenPoint) {
	if (!finger.pressed || !finger.camera || !finger.pressed->IsActive())
		return false;
	Vec2 world = finger.camera->ScreenToWorld(Vec3(screenPoint)).XY();
	Ref<Widget> widget = finger.pressed->Get<Widget>();
	return !widget || widget->Covers(world, EDGE_SLACK);
}

// Whether the widget that the finger pressed lies under something else by now, or can no longer be seen.
bool IsCovered(const Finger &finger, Vec2 screenPoint) {
	Ref<SceneObject> top = Look(screenPoint).object;
	if (!finger.pressed || top == finger.pressed || (top && top->IsBelow(*finger.pressed)))
		return false;
	Ref<Widget> widget = finger.pressed->Get<Widget>();
	return widget && widget->Covers(finger.camera->ScreenToWorld(Vec3(screenPoint)).XY());
}

void SetWorldPoint(const Finger &finger, Vec2 place) {
	if (finger.camera)
		s_worldPoint = finger.camera->ScreenToWorld(Vec3(place)).XY();
}

// Whatever can close under a finger has a gate.
Ref<SceneObject> PanelAround(Ref<SceneObject> object) {
	while (object && !object->Get<TouchGate>())
		object = object->Parent();
	return object;
}

// The second click of a double click isn't meant for what lay behind a panel that the first has closed.
bool ComesLate(Vec2 place) {
	const Ref<SceneObject> &panel = s_lastTap.panel;
	return panel.WasSet() && !(panel && panel->IsActive()) && s_lastTap.secondsAgo <= DOUBLE_CLICK_SECONDS &&
		   Distance(place, s_lastTap.place) <= DOUBLE_CLICK_INCHES * Screen::Dpi();
}

void Press(int id, Vec2 place) {
	Hit hit = Look(place);
	Finger &finger = s_fingers.emplace_back(
		Finger{id, place, place, Clock::RealNow(), hit.object, PanelAround(hit.object), nullptr, hit.camera});
	finger.late = ComesLate(place);
	if (s_fingers.size() == 1)
		s_isLate = finger.late;
	finger.done = finger.late || (hit.object && IsHeldBack(*hit.object));
	// One finger at a time presses a widget; the second has no say.
	for (const Finger &other : s_fingers)
		if (&other != &finger && hit.object && other.pressed == hit.object)
			finger.done = true;
	SetWorldPoint(finger, place);
	if (!finger.done && TellUpwards(hit.object, "OnTouch", [](TouchListener &listener) { return listener.OnTouch(); }))
		finger.done = true;
	if (!finger.done)
		Tell(hit.object, "OnPress", [](TouchListener &listener) { listener.OnPress(true); });
}

void Drag(Finger &finger, Vec2 place) {
	if (!finger.dragged || !finger.camera)
		return;
	Vec3 from = finger.camera->ScreenToWorld(Vec3(finger.last)), to = finger.camera->ScreenToWorld(Vec3(place));
	Ref<SceneObject> parent = finger.dragged->Parent();
	Vec2 delta = parent ? (parent->ToLocal(to) - parent->ToLocal(from)).XY() : (to - from).XY();
	Tell(finger.dragged, "OnDrag", [&](TouchListener &listener) { listener.OnDrag(delta); });
}

void Move(Finger &finger, Vec2 place) {
	if (!finger.moved) {
		Vec2 way = place - finger.start;
		if (way.Length() > SLACK_INCHES * Screen::Dpi()) {
			finger.moved = true;
			finger.dragged =
				TellUpwards(finger.pressed, "WantsDrag", [&](TouchListener &l) { return l.WantsDrag(way); });
			if (finger.dragged) {
				// What isn't dragged itself is let go.
				if (!finger.done && finger.dragged != finger.pressed)
					Tell(finger.pressed, "OnPress", [](TouchListener &listener) { listener.OnPress(false); });
				finger.done = true;
				Tell(finger.dragged, "OnDragStart", [](TouchListener &listener) { listener.OnDragStart(); });
			}
		}
	}
	if (place != finger.last)
		Drag(finger, place);
	finger.last = place;

	if (bool over = IsOver(finger, place); !finger.done && over != finger.over) {
		finger.over = over;
		Tell(finger.pressed, "OnPress", [&](TouchListener &listener) { listener.OnPress(over); });
	}
	if (!finger.done && finger.over && Clock::RealNow() - finger.since >= LONG_PRESS_SECONDS && finger.since >= 0) {
		finger.since = -1;
		if (Tell(finger.pressed, "OnLongPress", [](TouchListener &listener) { return listener.OnLongPress(); })) {
			finger.done = true;
			Tell(finger.pressed, "OnPress", [](TouchListener &listener) { listener.OnPress(false); });
		}
	}
}

void Click(Ref<SceneObject> object) {
	bool twice = s_lastClicked == object && Clock::RealNow() - s_lastClickTime <= DOUBLE_CLICK_SECONDS;
	s_lastClicked = object;
	// A third one begins anew.
	s_lastClickTime = twice ? -1 : Clock::RealNow();
	Tell(object, "OnClick", [](TouchListener &listener) { listener.OnClick(); });
	if (twice)
		Tell(object, "OnDoubleClick", [](TouchListener &listener) { listener.OnDoubleClick(); });
}

void Release(const Finger &finger, bool clicks) {
	// It may have closed its panel already when it came down.
	if (clicks && !finger.moved && !finger.late)
		s_lastTap = {0, finger.last, finger.panel};
	if (finger.dragged)
		Tell(finger.dragged, "OnDragEnd", [](TouchListener &listener) { listener.OnDragEnd(); });
	if (!finger.done || finger.dragged == finger.pressed)
		Tell(finger.pressed, "OnPress", [](TouchListener &listener) { listener.OnPress(false); });
	if (!finger.done && finger.over && clicks && !IsCovered(finger, finger.last))
		Click(finger.pressed);
}

void StepMouse() {
	Ref<SceneObject> over = ObjectUnderMouse();
	if (over != s_hovered) {
		Ref<SceneObject> left = s_hovered;
		s_hovered = over;
		Tell(left, "OnHover", [](TouchListener &listener) { listener.OnHover(false); });
		Tell(over, "OnHover", [](TouchListener &listener) { listener.OnHover(true); });
	}
	if (float notches = Input::Wheel())
		TellUpwards(Look(Input::MousePosition()).object, "OnWheel",
					[&](TouchListener &l) { return l.OnWheel(notches); });
}

} // namespace

void Step() {
	s_lastTap.secondsAgo += std::min(Clock::RealDelta(), LONGEST_FRAME_SECONDS);
	for (const Touch &touch : std::vector<Touch>(Input::Touches())) {
		auto found =
			std::find_if(s_fingers.begin(), s_fingers.end(), [&](const Finger &f) { return f.id == touch.id; });
		if (touch.phase == TouchPhase::Began && found == s_fingers.end()) {
			Press(touch.id, touch.position);
			continue;
		}
		if (found == s_fingers.end())
			continue;
		// Listeners may cancel all touches, so the finger is worked on apart from the list.
		Finger finger = *found;
		SetWorldPoint(finger, touch.position);
		Move(finger, touch.position);
		if (std::erase_if(s_fingers, [&](const Finger &f) { return f.id == touch.id; }) == 0)
			continue;
		if (touch.IsDown()) {
			s_fingers.push_back(finger);
			s_isLate &= !finger.moved;
		} else {
			Release(finger, touch.phase == TouchPhase::Ended);
		}
	}
	StepMouse();
}

void CancelAll() {
	std::vector<Finger> fingers = std::move(s_fingers);
	s_fingers.clear();
	for (const Finger &finger : fingers)
		Release(finger, false);
}

void Reset() {
	s_fingers.clear();
	s_hovered = s_lastClicked = nullptr;
	s_lastClickTime = -1;
	s_lastTap = {};
	s_looked = {};
}

Ref<SceneObject> ObjectAt(Vec2 screenPoint) {
	return Look(screenPoint).object;
}

Ref<SceneObject> ObjectUnderTouch() {
	return Input::Touches().empty() ? nullptr : Look(Input::Touches().front().position).object;
}

Ref<SceneObject> ObjectUnderMouse() {
	return Input::UsesMouse() ? Look(Input::MousePosition()).object : nullptr;
}

bool IsHeldBack(const SceneObject &object) {
	for (Ref<SceneObject> above = const_cast<SceneObject *>(&object); above; above = above->Parent())
		if (Ref<TouchGate> gate = above->Get<TouchGate>(); gate && gate->HoldsBack(object))
			return true;
	return false;
}

bool IsLate() {
	return s_isLate && !Input::Touches().empty();
}

Vec2 WorldPoint() {
	return s_worldPoint;
}

} // namespace engine::UITouch
