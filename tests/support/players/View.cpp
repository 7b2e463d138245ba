#include "support/players/View.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/widgets/UITouch.h"
#include "support/Journey.h"
#include "support/players/Reach.h"
#include "world/camera/CameraManager.h"

#include <algorithm>
#include <cmath>

using engine::Vec2;

namespace {

constexpr int STEPS = 4;
// A hand that is still moving when it lifts would let the view glide on.
constexpr int STEPS_AT_REST = 5;
constexpr float CLOSEST = 80;
// The share of the screen, to each side of its middle, in which the interface leaves room for the fingers.
constexpr float FREE = 0.3f;
// Half the height of what they like to see, in units of the board.
constexpr float USUAL_ZOOM = 4.5f;
constexpr int MOST_DRAGS = 12;

CameraManager &Camera() {
	return *CameraManager::Instance;
}

Vec2 ScreenSize() {
	return {float(engine::Screen::Width()), float(engine::Screen::Height())};
}

void Frame() {
	Journey::Run(1 / 60.0f, 1 / 60.0f);
}

// Where both fingers land on the board and not on a widget, such as the meters that stand over things.
Vec2 FreeSpotNear(Vec2 middle, float width) {
	Vec2 side(width * 0.5f, 0);
	for (float up : {0.0f, 45.0f, -45.0f, 90.0f, -90.0f})
		for (float right : {0.0f, 70.0f, -70.0f, 140.0f, -140.0f})
			if (Vec2 spot = middle + Vec2(right, up);
				!engine::UITouch::ObjectAt(spot - side) && !engine::UITouch::ObjectAt(spot + side))
				return spot;
	return middle;
}

// The point between the fingers moves from about one place to about the other, and so does the way between them.
void Slide(Vec2 from, Vec2 to, float widthBefore, float widthAfter) {
	Vec2 shift = FreeSpotNear(from, widthBefore) - from;
	from += shift;
	to += shift;
	auto feed = [&](engine::TouchPhase phase, float share) {
		Vec2 side(std::lerp(widthBefore, widthAfter, share) * 0.5f, 0);
		engine::Input::FeedTouch(0, phase, engine::Lerp(from, to, share) - side);
		engine::Input::FeedTouch(1, phase, engine::Lerp(from, to, share) + side);
		Frame();
	};
	feed(engine::TouchPhase::Began, 0);
	for (int step = 1; step <= STEPS + STEPS_AT_REST; step++)
		feed(engine::TouchPhase::Moved, std::min(float(step) / STEPS, 1.0f));
	feed(engine::TouchPhase::Ended, 1);
	Frame();
}

} // namespace

// It may still glide to what has just been bought or found.
void View::AwaitRest() {
	constexpr int MOST_FRAMES = 40;
	Vec2 last(INFINITY, INFINITY);
	for (int i = 0; i < MOST_FRAMES && Camera().Position2D() != last; i++) {
		last = Camera().Position2D();
		Frame();
	}
}

bool View::Holds(Vec2 place) {
	// Closer to the edge the board scrolls under what is carried, and takes no taps.
	constexpr float NEAR_THE_EDGE = 0.1f;
	Vec2 pixel = CameraManager::Camera()->WorldToScreen(engine::Vec3(place)).XY();
	Vec2 share(pixel.x / ScreenSize().x, pixel.y / ScreenSize().y);
	return std::min({share.x, share.y, 1 - share.x, 1 - share.y}) > NEAR_THE_EDGE && !engine::UITouch::ObjectAt(pixel);
}

void View::MoveTo(Vec2 place) {
	constexpr float CLOSE_ENOUGH = 30;
	if (engine::Ref<engine::SceneObject> lock = Camera().isLocked ? WithinReach("HUD/ScrollLock") : nullptr) {
		TapAt(OnScreen(lock));
		Journey::Run(0.1f);
	}
	const engine::Bounds &bounds = Camera().bounds;
	if (!bounds.IsEmpty())
		place = {std::clamp(place.x, bounds.min.x, bounds.max.x), std::clamp(place.y, bounds.min.y, bounds.max.y)};
	for (int drags = 0; drags < MOST_DRAGS; drags++) {
		Vec2 before = Camera().Position2D(), reach = ScreenSize() * (2 * FREE);
		Vec2 way = (before - place) * CameraManager::Camera()->PixelsPerUnit();
		way = {std::clamp(way.x, -reach.x, reach.x),
			   Camera().LockedToHorizontal ? 0 : std::clamp(way.y, -reach.y, reach.y)};
		if (way.Length() < CLOSE_ENOUGH)
			return;
		Slide((ScreenSize() - way) * 0.5f, (ScreenSize() + way) * 0.5f, CLOSEST, CLOSEST);
		// The view is locked after all, or somebody speaks.
		if (engine::Distance(Camera().Position2D(), before) < 0.01f)
			return;
	}
}

void View::ZoomTo(float zoom) {
	constexpr float CLOSE_ENOUGH = 0.1f;
	// So many widths of the screen's mean side between the fingers would take the view to nothing.
	constexpr float WIDTHS = 1 / 3.0f;
	zoom = std::clamp(zoom, Camera().zoomMin, Camera().zoomMax);
	for (int pinches = 0; pinches < 3; pinches++) {
		float share = zoom / Camera().Zoom();
		if (std::abs(share - 1) < CLOSE_ENOUGH)
			return;
		float side = (ScreenSize().x + ScreenSize().y) * 0.5f;
		float growth = (1 - std::pow(share, 1.0f / STEPS)) * STEPS * WIDTHS * side;
		Slide(ScreenSize() * 0.5f, ScreenSize() * 0.5f, CLOSEST + std::max(-growth, 0.0f),
			  CLOSEST + std::max(growth, 0.0f));
	}
}

void View::Show(Vec2 one, Vec2 other) {
	AwaitRest();
	Vec2 way = other - one;
	float needed = std::max(std::abs(way.y), std::abs(way.x) * ScreenSize().y / ScreenSize().x) / (4 * FREE) * 1.1f;
	float zoom = std::max(needed, USUAL_ZOOM);
	if (Camera().Zoom() < needed || Camera().Zoom() > 1.5f * zoom)
		ZoomTo(zoom);
	// At the end of the land the view may go no further, and the interface lies over one of them. From afar it doesn't.
	for (; (!Holds(one) || !Holds(other)) && zoom < Camera().zoomMax; zoom *= 1.3f) {
		MoveTo((one + other) * 0.5f);
		if (!Holds(one) || !Holds(other))
			ZoomTo(zoom * 1.3f);
	}
}
