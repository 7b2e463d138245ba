/*
 * Draws a panel's widgets in order, faded and clipped, and passes changes on to PanelOrder. The
 * setters mark what has changed; the entries and the links to the panel and widget above are
 * renewed later by PanelOrder::Update, which FinalAlpha, ClipRect and Draw call before they read
 * them. Alpha and clip rectangle are worked out upwards through those links. Draw then goes
 * through the entries in runs, and DrawWidgets records those that are due.
 */
#include "engine/widgets/Panel.h"

#include "engine/core/Description.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/WidgetCanvas.h"

#include <utility>

namespace engine {

namespace {

// Letters, outlines and shadows may reach a little over a widget's edges.
constexpr float OVERHANG = 24;

// Rectangles that don't meet give a size of 0, not a negative one: 0 to 10 and 20 to 30 give x 20
// and width max(0, 10 - 20) = 0.
Rect Common(Rect a, Rect b) {
	float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
	return {x, y, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - x),
			std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - y)};
}

} // namespace

Panel::Panel() : m_drawing(std::make_unique<Drawing>(*this)) {}
Panel::~Panel() = default;

void Panel::SetDepth(int depth) {
	if (depth == m_depth)
		return;
	m_depth = depth;
	// The depth sorts this panel among the entries of the outer one, so that one has to be
	// gathered anew too.
	TreeChanged();
}

void Panel::SetAlpha(float alpha) {
	if (alpha == m_alpha)
		return;
	m_alpha = alpha;
	PanelOrder::AlphaChanged();
	PanelOrder::LookChanged(*this);
}

// Goes on with the widget above if there is one, otherwise with the outer panel, so that no factor
// counts twice. A panel of 0.5 directly in another of 0.5 gives 0.25.
float Panel::FinalAlpha() const {
	PanelOrder::Update();
	const Drawing &drawing = *m_drawing;
	return m_alpha * (drawing.above ? drawing.above->FinalAlpha() : drawing.outer ? drawing.outer->FinalAlpha() : 1);
}

// Clipping

void Panel::SetClips(bool clips) {
	m_clips = clips;
	PanelOrder::LookChanged(*this);
}

void Panel::SetWindow(Vec2 center, Vec2 size) {
	m_windowCenter = center;
	m_windowSize = size;
	// Window() prefers the frame, so the new place and size would have no effect while it is set.
	m_windowOf = nullptr;
	PanelOrder::LookChanged(*this);
}

void Panel::SetClipOffset(Vec2 offset) {
	m_clipOffset = offset;
	PanelOrder::LookChanged(*this);
}

Rect Panel::Window() const {
	if (const Widget *frame = m_windowOf.Get()) {
		Bounds bounds = frame->WorldBounds();
		Vec3 low = Object()->ToLocal(bounds.min), high = Object()->ToLocal(bounds.max);
		return {low.x, low.y, high.x - low.x, high.y - low.y};
	}
	// The clip offset counts here but not for a frame. Center (0, 0), offset (0, 50) and size 400
	// by 400 give the corner (-200, -150).
	Vec2 corner = m_windowCenter + m_clipOffset - m_windowSize * 0.5f;
	return {corner.x, corner.y, m_windowSize.x, m_windowSize.y};
}

Rect Panel::ClipRect() const {
	constexpr float FAR = 1e9f;
	// Without a window of its own the panel starts from a practically endless one, so the overlap
	// with the outer panel's is just the outer panel's.
	Rect seen{-FAR, -FAR, 2 * FAR, 2 * FAR};
	if (m_clips) {
		Rect window = Window();
		Vec3 low = Object()->ToWorld({window.x, window.y});
		Vec3 high = Object()->ToWorld({window.x + window.width, window.y + window.height});
		seen = {low.x, low.y, high.x - low.x, high.y - low.y};
	}
	PanelOrder::Update();
	return m_drawing->outer ? Common(seen, m_drawing->outer->ClipRect()) : seen;
}

bool Panel::Shows(const Bounds &worldBounds) const {
	Rect seen = ClipRect();
	return worldBounds.Overlaps({{seen.x, seen.y}, {seen.x + seen.width, seen.y + seen.height}});
}

// Tree

void Panel::OnEnable() {
	Object()->AddPlaceListener(*this);
	PanelOrder::Add(*this);
	m_drawing->Show();
	TreeChanged();
	TakeWidgets();
}

void Panel::OnDisable() {
	Object()->RemovePlaceListener(*this);
	// The outer panel still has an entry that points here, so it has to be told before the link is
	// cleared.
	if (m_drawing->outer)
		PanelOrder::TreeChanged(*m_drawing->outer);
	m_drawing->outer = nullptr;
	m_drawing->above = nullptr;
	m_drawing->gathered = false;
	m_drawing->Hide();
	PanelOrder::Remove(*this);
	TakeWidgets();
}

// Widgets that were there before the panel, or outlive it, look for theirs again.
void Panel::TakeWidgets() {
	Object()->Visit(
		[](const SceneObject &object) {
			for (Component *component : object.Components())
				if (auto *widget = dynamic_cast<Widget *>(component); widget && widget->IsActiveAndEnabled())
					widget->FindPanel();
			return true;
		},
		false);
}

void Panel::PlaceChanged() {
	PanelOrder::LookChanged(*this);
}

// After a move the old and the new outer panel can differ: the one has to drop its entry, the
// other to gain one. A disabled panel has nothing to tell, since OnDisable did so already.
void Panel::TreeChanged() {
	if (!IsActiveAndEnabled())
		return;
	if (m_drawing->outer)
		PanelOrder::TreeChanged(*m_drawing->outer);
	// The search starts at the parent, because from its own object it would find this panel.
	if (Ref<SceneObject> parent = Object()->Parent())
		if (Panel *outer = PanelOrder::PanelOf(*parent))
			PanelOrder::TreeChanged(*outer);
	PanelOrder::TreeChanged(*this);
}

// Drawing

void Panel::Drawing::Draw(DrawList &list) {
	PanelOrder::Update();
	float alpha = panel.FinalAlpha();
	// Returning here leaves m_changed set, so a change made while the panel is hidden is still
	// drawn later.
	if (!list.Draws(panel.Object()->Layer()) || alpha <= 0)
		return;
	Rect seen = panel.ClipRect();
	// Changes in the panels above mark only those panels; here they show as another alpha or
	// rectangle.
	bool changed = m_changed || alpha != m_alpha || seen != m_seen;
	m_changed = false;
	m_alpha = alpha;
	m_seen = seen;
	// With 300 entries the runs cover 0 to 127, 128 to 255 and 256 to 299.
	for (size_t i = 0; i < m_runs.size(); i++) {
		Run &run = m_runs[i];
		// A widget that is still waiting for its picture says so again while it is drawn.
		bool isDue = std::exchange(run.changed, false) || changed;
		size_t first = i * Run::LENGTH;
		list.Draw(run.record, isDue,
				  [&] { DrawWidgets(list, seen, first, std::min(first + Run::LENGTH, entries.size())); });
	}
}

void Panel::Drawing::DrawWidgets(DrawList &list, const Rect &seen, size_t first, size_t end, const SceneObject *top) {
	Bounds view{{std::max(seen.x, list.View().min.x), std::max(seen.y, list.View().min.y)},
				{std::min(seen.x + seen.width, list.View().max.x), std::min(seen.y + seen.height, list.View().max.y)}};
	// This has to be asked before the overhang is added, which could make an empty view look
	// filled.
	if (view.IsEmpty())
		return;
	float overhang = OVERHANG * std::abs(panel.Object()->Scale().x);
	view.min = view.min - Vec3(overhang, overhang);
	view.max = view.max + Vec3(overhang, overhang);

	bool begun = false;
	for (size_t i = first; i < end; i++) {
		const Entry &entry = entries[i];
		// A panel inside draws its own widgets. Here it only ends the batch, so that the next
		// widget begins one with a queue that lies after them.
		if (entry.panel) {
			begun = false;
			continue;
		}
		Widget &widget = *entry.widget;
		if (top && widget.Object() != top && !widget.Object()->IsBelow(*top))
			continue;
		// Such a widget parts its neighbours also when it isn't seen itself.
		if (widget.m_drawnAlone)
			begun = false;
		float alpha = widget.FinalAlpha();
		if (alpha <= 0 || !view.Overlaps(widget.WorldBounds()))
			continue;
		// The batch takes the queue of its first visible widget, and the ones that follow join it
		// until something parts them.
		if (!begun) {
			list.Begin({.queue = widget.m_queue});
			if (panel.m_clips || panel.m_drawing->outer) {
				// Letters keep to whole pixels, so the tails of a last line may reach one further down than the line.
				float pixel = 1 / list.PixelsPerUnit();
				list.Clip(Rect{seen.x, seen.y - pixel, seen.width, seen.height + pixel});
			}
		}
		// A widget drawn alone leaves no batch open for the next one.
		begun = !widget.m_drawnAlone;
		WidgetCanvas canvas(list, *widget.Object(), alpha);
		widget.Draw(canvas);
	}
}

void Panel::Describe(Description<Panel> &d) {
	d.Field("depth", &Panel::Depth, &Panel::SetDepth);
	d.Field("alpha", &Panel::Alpha, &Panel::SetAlpha);
	d.Field("clips", &Panel::Clips, &Panel::SetClips);
	d.Field("windowCenter", &Panel::m_windowCenter);
	d.Field("windowSize", &Panel::m_windowSize);
	d.Field("windowOf", &Panel::m_windowOf);
}

REGISTER_COMPONENT(Panel)

} // namespace engine
