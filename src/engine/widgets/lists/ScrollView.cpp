#include "engine/widgets/lists/ScrollView.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/lists/ScrollBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

// How fast speed dies away, and how fast a spring closes the rest of its way; both a second.
constexpr float FRICTION = 3;
constexpr float SPRING = 11;
// How fast the speed of a thrown list follows that of the finger.
constexpr float GRIP = 40;
// What would move more slowly, in units a second, stands still.
constexpr float SLOWEST = 60;
// What glides no faster can be read under the finger, and pressed.
constexpr float READABLE = 300;
// So far from its end, in units, a list that springs back has nearly arrived.
constexpr float NEARLY_BACK = 30;
// For so long after a press has stopped a list, another may be the second of a double click.
constexpr double STOPPING_SECONDS = 0.5;
constexpr float WHEEL_STEP = 160;
// A press that comes so soon after a turn of the wheel was meant for what stood there before.
constexpr double WHEEL_SECONDS = 0.2;
// Beyond the ends the content follows the finger by this share.
constexpr float RUBBER = 0.4f;

// How far content (from low to high) has to move so that a window is full, or so that it begins at its start.
float WayInto(float contentLow, float contentHigh, float low, float high, bool startsLow) {
	if (contentHigh - contentLow <= high - low)
		return startsLow ? low - contentLow : high - contentHigh;
	if (contentLow > low)
		return low - contentLow;
	return contentHigh < high ? high - contentHigh : 0;
}

// Of a way, as much as leaves no gap at an end. What is smaller than its window comes to the middle of it.
float WithoutGap(float way, float contentLow, float contentHigh, float low, float high) {
	if (contentHigh - contentLow <= high - low)
		return (low + high - contentLow - contentHigh) / 2;
	return std::clamp(way, high - contentHigh, low - contentLow);
}

// How much of what the window hides lies before it, from 0 to 1.
Vec2 AmountOf(Rect content, Rect window) {
	Vec2 hidden{content.width - window.width, content.height - window.height};
	return {hidden.x > 0 ? std::clamp((window.x - content.x) / hidden.x, 0.0f, 1.0f) : 0,
			hidden.y > 0 ? std::clamp((content.y + content.height - window.y - window.height) / hidden.y, 0.0f, 1.0f)
						 : 0};
}

} // namespace

void ScrollView::Start() {
	if (m_verticalBar)
		m_verticalBar->Moved.Add({Ref(this), [this](float place) { SetDragAmount(DragAmount().x, place, false); }});
	if (m_horizontalBar)
		m_horizontalBar->Moved.Add({Ref(this), [this](float place) { SetDragAmount(place, DragAmount().y, false); }});
	for (Ref<ScrollBar> bar : {m_verticalBar, m_horizontalBar})
		if (bar)
			bar->Turned.Add({Ref(this), [this](float notches) { OnWheel(notches); }});
	// Grids below lay themselves out in the same step.
	m_resetting = true;
}

Rect ScrollView::ContentBounds() const {
	const SceneObject &top = *Object();
	Bounds bounds;
	top.Visit(
		[&](const SceneObject &object) {
			if (&object != &top)
				for (Component *component : object.Components())
					if (auto *widget = dynamic_cast<Widget *>(component); widget && widget->Enabled())
						bounds.Grow(widget->WorldBounds());
			return true;
		},
		false);
	if (bounds.IsEmpty())
		return {};
	Vec3 low = top.ToLocal(bounds.min), high = top.ToLocal(bounds.max);
	return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 ScrollView::WayBack() const {
	Rect content = ContentBounds(), window = Get<Panel>()->Window();
	if (content.width <= 0 && content.height <= 0)
		return {};
	Vec2 way;
	if (Moves(ScrollDirection::Horizontal))
		way.x = WayInto(content.x, content.x + content.width, window.x, window.x + window.width, true);
	if (Moves(ScrollDirection::Vertical))
		way.y = WayInto(content.y, content.y + content.height, window.y, window.y + window.height, false);
	return way;
}

Vec2 ScrollView::WithoutGaps(Vec2 way) const {
	Rect content = ContentBounds(), window = Get<Panel>()->Window();
	if (Moves(ScrollDirection::Horizontal))
		way.x = WithoutGap(way.x, content.x, content.x + content.width, window.x, window.x + window.width);
	if (Moves(ScrollDirection::Vertical))
		way.y = WithoutGap(way.y, content.y, content.y + content.height, window.y, window.y + window.height);
	return way;
}

bool ScrollView::ShouldMove() const {
	Rect content = ContentBounds(), window = Get<Panel>()->Window();
	return (Moves(ScrollDirection::Horizontal) && content.width > window.width + 1) ||
		   (Moves(ScrollDirection::Vertical) && content.height > window.height + 1);
}

Vec2 ScrollView::DragAmount() const {
	return AmountOf(ContentBounds(), Get<Panel>()->Window());
}

void ScrollView::SetDragAmount(float x, float y, bool updateScrollBars) {
	Halt();
	Rect content = ContentBounds(), window = Get<Panel>()->Window();
	Vec2 hidden{std::max(0.0f, content.width - window.width), std::max(0.0f, content.height - window.height)};
	Vec2 way;
	if (Moves(ScrollDirection::Horizontal))
		way.x = window.x - x * hidden.x - content.x;
	if (Moves(ScrollDirection::Vertical))
		way.y = window.y + window.height + y * hidden.y - content.y - content.height;
	MoveBy(way);
	if (updateScrollBars)
		ShowBars();
}

void ScrollView::MoveBy(Vec2 way) {
	if (way == Vec2())
		return;
	SceneObject &object = *Object();
	object.SetLocalPosition(object.LocalPosition() + Vec3(way));
	Ref<Panel> panel = Get<Panel>();
	Vec3 scale = object.LocalScale();
	panel->SetClipOffset(panel->ClipOffset() - Vec2{way.x / scale.x, way.y / scale.y});
}

void ScrollView::SpringTo(Vec2 place, Callback<> arrived) {
	Halt();
	m_target = place;
	m_arrived = std::move(arrived);
}

void ScrollView::Halt() {
	m_speed = m_dragged = {};
	m_target = std::nullopt;
	m_restricting = false;
}

void ScrollView::RestrictWithinBounds(bool instant) {
	if (instant)
		MoveBy(WayBack());
	else
		m_restricting = true;
}

// Motion

void ScrollView::LateUpdate() {
	if (std::exchange(m_resetting, false))
		ResetPosition();
	FollowWindow();
	// Dialogs move while the game's time stands still.
	float seconds = Clock::RealDelta();
	if (seconds <= 0)
		return;
	float close = 1 - std::exp(-SPRING * seconds);
	// On a slow machine a finger may drag and let go within one frame.
	if (m_dragging || m_dragged != Vec2()) {
		m_speed = Lerp(m_speed, m_dragged / seconds, 1 - std::exp(-GRIP * seconds));
		m_dragged = {};
	} else if (m_target) {
		Vec2 rest = *m_target - Object()->LocalPosition().XY();
		bool there = rest.Length() < 1;
		MoveBy(there ? rest : rest * close);
		if (there) {
			m_target = std::nullopt;
			std::exchange(m_arrived, nullptr)();
		}
	} else if (m_speed != Vec2() || m_restricting) {
		MoveBy(m_speed * seconds);
		Vec2 back = WayBack();
		m_speed *= std::exp(-FRICTION * seconds);
		if (back.x != 0)
			m_speed.x *= 1 - close;
		if (back.y != 0)
			m_speed.y *= 1 - close;
		if (m_speed.Length() < SLOWEST)
			m_speed = {};
		bool there = back.Length() < 1;
		MoveBy(there ? back : back * close);
		m_restricting = !there;
	}
	// The content may also change by itself.
	if (m_shownVersion != PanelOrder::Version())
		ShowBars();
}

// Where the content stood in its window, it stands again when the window has got another size.
void ScrollView::FollowWindow() {
	Rect window = Get<Panel>()->Window();
	Vec2 size{window.width, window.height};
	Vec2 change = size - m_windowSize;
	if (std::max(std::abs(change.x), std::abs(change.y)) < 1)
		return;
	m_windowSize = size;
	if (m_dragging || m_target)
		return;
	SetDragAmount(m_shownAmount.x, m_shownAmount.y, false);
}

void ScrollView::ShowBars() {
	Rect content = ContentBounds(), window = Get<Panel>()->Window();
	Vec2 amount = m_shownAmount = AmountOf(content, window);
	// Content that is as large as its window may come out a hair larger, and needs no bar for that.
	if (m_verticalBar)
		m_verticalBar->Show(amount.y, content.height > window.height + 1 ? window.height / content.height : 1);
	if (m_horizontalBar)
		m_horizontalBar->Show(amount.x, content.width > window.width + 1 ? window.width / content.width : 1);
	m_shownVersion = PanelOrder::Version();
}

// Touches

// Who stops a list that glides fast doesn't mean what lies under the finger, not even with a double click.
bool ScrollView::OnTouch() {
	if (m_speed.Length() > READABLE || (m_restricting && WayBack().Length() > NEARLY_BACK)) {
		// Beyond its end it still goes back.
		m_restricting = true;
		m_pressableFrom = Clock::RealNow() + STOPPING_SECONDS;
	}
	m_speed = {};
	return Clock::RealNow() < m_pressableFrom;
}

bool ScrollView::WantsDrag(Vec2 way) const {
	bool across = std::abs(way.x) > std::abs(way.y);
	return Moves(across ? ScrollDirection::Horizontal : ScrollDirection::Vertical) && ShouldMove();
}

void ScrollView::OnDragStart() {
	Halt();
	m_dragging = true;
	DragStarted.Fire();
}

void ScrollView::OnDrag(Vec2 delta) {
	if (!Moves(ScrollDirection::Horizontal))
		delta.x = 0;
	if (!Moves(ScrollDirection::Vertical))
		delta.y = 0;
	Vec2 back = WayBack();
	if (back.x * delta.x < 0)
		delta.x *= RUBBER;
	if (back.y * delta.y < 0)
		delta.y *= RUBBER;
	m_dragged += delta;
	MoveBy(delta);
}

void ScrollView::OnDragEnd() {
	m_dragging = false;
	m_restricting = true;
	DragEnded.Fire();
}

bool ScrollView::OnWheel(float notches) {
	if (!ShouldMove())
		return false;
	Halt();
	float way = -notches * WHEEL_STEP;
	MoveBy(Moves(ScrollDirection::Vertical) ? Vec2{0, way} : Vec2{-way, 0});
	RestrictWithinBounds(true);
	m_pressableFrom = Clock::RealNow() + WHEEL_SECONDS;
	return true;
}

void ScrollView::Describe(Description<ScrollView> &d) {
	d.Field("direction", &ScrollView::m_direction);
	d.Field("verticalBar", &ScrollView::m_verticalBar);
	d.Field("horizontalBar", &ScrollView::m_horizontalBar);
	d.Operation("ResetPosition", &ScrollView::ResetPosition);
}

REGISTER_COMPONENT(ScrollView)

} // namespace engine
