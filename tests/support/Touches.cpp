/*
 * Finds shown objects by name and feeds touches and keys to the engine's input, running frames in
 * between so that the game can react. ShownAs turns a name into objects, IsWithinReach tells
 * whether a finger at an object's middle would land on it, and Tap waits until exactly one
 * candidate stands still there. Lookups that must succeed throw an error that lists the objects
 * concerned. All touches share one finger, so one gesture must end before the next begins.
 */
#include "support/Touches.h"

#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/lists/ScrollView.h"
#include "support/Journey.h"
#include "support/players/Moves.h"
#include "support/players/Reach.h"

#include <algorithm>
#include <stdexcept>

using engine::Ref;
using engine::SceneObject;
using engine::TouchPhase;
using engine::Vec2;

namespace {

using Objects = std::vector<Ref<SceneObject>>;

constexpr int FINGER = 0;
constexpr float PATIENCE_SECONDS = 5;

void Frames(int count) {
	for (int i = 0; i < count; i++)
		Journey::Run(1 / 60.0f, 1 / 60.0f);
}

bool IsFadedOut(const SceneObject &object) {
	// An object without a widget, such as a thing in the world, never counts as faded out.
	Ref<engine::Widget> widget = object.GetAbove<engine::Widget>();
	return widget && widget->FinalAlpha() < 0.01f;
}

// Given a name, only those that bear it.
Objects AllShown(std::string_view name = {}) {
	Objects shown;
	for (SceneObject *root : engine::Scenes::Roots())
		root->Visit(
			[&](const SceneObject &object) {
				if ((name.empty() || object.Name() == name) && !IsFadedOut(object))
					shown.push_back(const_cast<SceneObject *>(&object));
				return true;
			},
			false);
	return shown;
}

// Whether a finger on its middle lands on it, on one of its parts, or on the button that it belongs to, and may act.
bool TakesTap(Ref<SceneObject> object) {
	if (!object || !object->IsActive())
		return false;
	Ref<SceneObject> hit = engine::UITouch::ObjectAt(OnScreen(object));
	// For a button's label the finger hits the button above it, which counts. Without the question
	// for a button, a bare panel that merely contains the object would count as well.
	return hit && !engine::UITouch::IsHeldBack(*hit) &&
		   (hit == object || hit->IsBelow(*object) || (object->IsBelow(*hit) && engine::UITouch::CarriesButton(*hit)));
}

std::string PathOf(Ref<SceneObject> object) {
	return object->Parent() ? PathOf(object->Parent()) + "/" + object->Name() : object->Name();
}

[[noreturn]] void Fail(std::string why, const Objects &objects) {
	for (Ref<SceneObject> object : objects)
		why += "\n  " + PathOf(object);
	throw std::runtime_error(why);
}

// As the camera sees it that draws the object.
Vec2 PixelOf(Ref<SceneObject> object, engine::Vec3 place) {
	// The pay window lies apart, before a camera of its own.
	for (const engine::Camera *camera : engine::Camera::InOrder())
		if (Ref<SceneObject> home = camera->Object()->Parent();
			home && object->IsBelow(*home) && camera->Draws(object->Layer()))
			return camera->WorldToScreen(place).XY();
	// No camera with a parent of its own holds the object, so the first one that draws its layer
	// serves.
	for (const engine::Camera *camera : engine::Camera::InOrder())
		if (camera->Draws(object->Layer()))
			return camera->WorldToScreen(place).XY();
	Fail("No camera sees:", {object});
}

// The finger comes to rest before it lifts, and what it has dragged then settles.
void Swipe(Vec2 from, Vec2 to) {
	// Steps 0 to 5 travel. For steps 6 to 13 the minimum holds the finger at its goal, so eight
	// frames pass without movement before it lifts.
	constexpr int STEPS = 5, STEPS_AT_REST = 8, FRAMES_TO_SETTLE = 20;
	for (int step = 0; step <= STEPS + STEPS_AT_REST; step++) {
		engine::Input::FeedTouch(FINGER, step == 0 ? TouchPhase::Began : TouchPhase::Moved,
								 engine::Lerp(from, to, std::min(float(step) / STEPS, 1.0f)));
		Frames(1);
	}
	engine::Input::FeedTouch(FINGER, TouchPhase::Ended, to);
	Frames(FRAMES_TO_SETTLE);
}

// Each check asks for the candidates anew and keeps those within reach. It succeeds when exactly
// one is left, twice running, less than 2 pixels from where it was. A check that finds none or
// several empties last, so the comparison starts over. That keeps a tap from missing a widget that
// is still sliding in.
void TapOneOf(std::string_view name, const std::function<Objects()> &candidates) {
	Objects reached;
	std::optional<Vec2> last;
	auto standsStill = [&] {
		reached = candidates();
		std::erase_if(reached, std::not_fn(IsWithinReach));
		std::optional<Vec2> before = std::exchange(last, std::nullopt);
		if (reached.size() == 1)
			last = OnScreen(reached.front());
		return before && last && (*last - *before).Length() < 2;
	};
	if (Journey::Wait(standsStill, PATIENCE_SECONDS))
		return TapAt(*last);
	// Time is up, and reached still holds what the last check found. Several mean an ambiguous
	// name; otherwise the error lists the buttons that could have been tapped.
	if (reached.size() > 1)
		Fail("Several widgets are called \"" + std::string(name) + "\":", reached);
	Objects buttons = AllShown();
	std::erase_if(buttons,
				  [](auto object) { return !engine::UITouch::CarriesButton(*object) || !IsWithinReach(object); });
	Fail("No finger can tap \"" + std::string(name) + "\". It could tap:", buttons);
}

} // namespace

Objects ShownAs(std::string_view name) {
	// An empty last part, as in "Shop/", has to be caught here, for AllShown takes an empty name
	// to mean every shown object.
	auto names = engine::Split(name, '/');
	if (names.empty() || names.back().empty())
		return {};
	Objects found = AllShown(names.back());
	std::erase_if(found, [&](Ref<SceneObject> object) {
		// Walks up from the object and ticks off the names from last to first, passing over
		// objects that don't match. For "Shop/Confirm" and the path Shop/Dialog/Confirm, Confirm
		// leaves one name, Dialog changes nothing and Shop leaves none, so the object is kept.
		size_t left = names.size();
		for (; object && left > 0; object = object->Parent())
			left -= object->Name() == names[left - 1];
		return left > 0;
	});
	return found;
}

bool IsWithinReach(Ref<SceneObject> object) {
	if (!TakesTap(object))
		return false;
	Vec2 pixel = OnScreen(object);
	// The far edges are outside: on a screen 1280 wide, x may be 0 but not 1280.
	return pixel.x >= 0 && pixel.y >= 0 && pixel.x < float(engine::Screen::Width()) &&
		   pixel.y < float(engine::Screen::Height());
}

// Gives the first match a finger can reach, or null, without waiting.
Ref<SceneObject> WithinReach(std::string_view name) {
	Objects shown = ShownAs(name);
	auto found = std::ranges::find_if(shown, IsWithinReach);
	return found == shown.end() ? nullptr : *found;
}

// Drags the nearest list above the widget until a finger can reach it. It gives up after 40 drags,
// or when one moves the widget by less than a pixel, as at the end of a list. Without a list it
// only tells whether the widget is within reach.
bool ScrollTo(Ref<SceneObject> widget) {
	constexpr int MOST_DRAGS = 40;
	constexpr float REACH = 0.7f;
	Ref<engine::ScrollView> list = widget->GetAbove<engine::ScrollView>();
	for (int drags = 0; drags < MOST_DRAGS && list && !IsWithinReach(widget); drags++) {
		const engine::TouchListener &mover = *list;
		// Works as a factor for each axis, which removes the part of the way along which the list
		// can't be dragged.
		Vec2 direction(mover.WantsDrag({1, 0}), mover.WantsDrag({0, 1}));
		engine::Rect window = list->Panel_()->ClipRect();
		Vec2 low = PixelOf(widget, {window.x, window.y, 0});
		Vec2 high = PixelOf(widget, {window.x + window.width, window.y + window.height, 0});
		Vec2 middle = (low + high) * 0.5f, reach = (high - low) * REACH, before = OnScreen(widget);
		Vec2 way = middle - before;
		// One drag covers at most 0.7 of the list's window. If that is 400 pixels high and the
		// widget lies 1000 below its middle, the finger goes up by 280, from 140 below the middle
		// to 140 above, and so stays inside. Further drags do the rest.
		way = {std::clamp(way.x, -reach.x, reach.x) * direction.x, std::clamp(way.y, -reach.y, reach.y) * direction.y};
		Swipe(middle - way * 0.5f, middle + way * 0.5f);
		if (engine::Distance(before, OnScreen(widget)) < 1)
			break;
	}
	return IsWithinReach(widget);
}

bool IsShown(std::string_view name) {
	return !ShownAs(name).empty();
}

Ref<SceneObject> Shown(std::string_view name) {
	Objects found = ShownAs(name);
	// A dialog "Text" and its label "Text" thus count as one object. A second one elsewhere
	// remains and makes the lookup fail.
	if (!found.empty())
		std::erase_if(found, [whole = found.front()](Ref<SceneObject> object) { return object->IsBelow(*whole); });
	if (found.size() != 1)
		Fail(std::to_string(found.size()) + " shown objects are called \"" + std::string(name) + "\".", found);
	return found.front();
}

std::string TextOf(std::string_view name) {
	for (Ref<engine::Label> label : Shown(name)->GetAllBelow<engine::Label>())
		if (!IsFadedOut(*label->Object()))
			return label->PlainText();
	Fail("\"" + std::string(name) + "\" shows no label.", {});
}

std::string TextOnScreen() {
	std::string text;
	for (Ref<SceneObject> object : AllShown())
		if (Ref<engine::Label> label = object->Get<engine::Label>(); label && !label->PlainText().empty())
			text += label->PlainText() + "\n";
	return text;
}

void Tap(std::string_view name) {
	// The name is looked up again at each check, so the widget may appear, or be replaced, during
	// the wait.
	TapOneOf(name, [&] { return ShownAs(name); });
}

void Tap(Ref<SceneObject> widget) {
	TapOneOf(PathOf(widget), [&] { return Objects{widget}; });
}

Vec2 OnScreen(Ref<SceneObject> object) {
	Ref<engine::Widget> widget = object->Get<engine::Widget>();
	// A widget's position need not be its middle, so its bounds are used.
	return PixelOf(object, widget ? widget->WorldBounds().Center() : object->Position());
}

void TapAt(Vec2 pixel) {
	// The board sees a finger one frame later than the interface does.
	for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
		engine::Input::FeedTouch(FINGER, phase, pixel);
		Frames(2);
	}
}

void DragFromTo(Vec2 from, Vec2 to) {
	constexpr int STEPS = 12;
	for (int step = 0; step <= STEPS; step++) {
		engine::Input::FeedTouch(FINGER, step == 0 ? TouchPhase::Began : TouchPhase::Moved,
								 engine::Lerp(from, to, float(step) / STEPS));
		Frames(1);
	}
	// The finger stays down meanwhile, because what it carries trails behind it and would
	// otherwise be let go short of the goal.
	Journey::Run(0.8f, Moves::frame);
	engine::Input::FeedTouch(FINGER, TouchPhase::Ended, to);
	Frames(2);
}

void PressBack() {
	engine::Input::FeedKey(engine::Key::Back, true);
	// A frame between press and release lets the game see the key held down.
	Frames(1);
	engine::Input::FeedKey(engine::Key::Back, false);
	Frames(2);
}
