/*
 * Keeps a widget's rectangle, colour and panel, and tells PanelOrder what a change touches: a new
 * size, pivot or colour marks the look, a new depth or panel marks the tree. Enabling looks the
 * panel up through FindPanel and disabling drops it; without one, changes are stored and
 * MarkChanged does nothing. FinalAlpha and RenderQueue rest on the order of drawing, so they let
 * PanelOrder catch up before they answer.
 */
#include "engine/widgets/Widget.h"

#include "engine/core/Description.h"
#include "engine/input/Colliders.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/TouchListener.h"

namespace engine {

Vec2 FractionOf(Side side) {
	// Indexed by the value of Side, so the order here must stay that of the enum: TopLeft is 1 and
	// gives (0, 1).
	constexpr Vec2 FRACTIONS[] = {{0.5f, 0.5f}, {0, 1}, {0.5f, 1}, {1, 1}, {0, 0.5f},
								  {1, 0.5f},    {0, 0}, {0.5f, 0}, {1, 0}};
	return FRACTIONS[size_t(side)];
}

// Rectangle

void Widget::SetSize(Vec2 size) {
	if (size == m_size)
		return;
	m_size = size;
	m_sizeVersion++;
	MarkChanged();
}

void Widget::SetPivot(Side pivot) {
	if (pivot == m_pivot)
		return;
	m_pivot = pivot;
	m_sizeVersion++;
	MarkChanged();
}

Rect Widget::LocalRect() const {
	Vec2 held = FractionOf(m_pivot);
	// The pivot is the origin here: 100 by 100 held at its Center gives {-50, -50, 100, 100}, held
	// at TopLeft {0, -100, 100, 100}.
	return {-held.x * m_size.x, -held.y * m_size.y, m_size.x, m_size.y};
}

void Widget::SetRect(float x, float y, float width, float height) {
	SetSize({width, height});
	Vec2 held = FractionOf(m_pivot);
	// The object sits at the pivot, not at the corner: x 10 and width 100 held at the Center put
	// it at 60. Its z stays.
	Object()->SetLocalPosition({x + held.x * width, y + held.y * height, Object()->LocalPosition().z});
}

Bounds Widget::WorldBounds() const {
	Rect rect = LocalRect();
	const SceneObject &object = *Object();
	Bounds bounds;
	// All four corners are needed, because on a turned object two opposite ones don't span the
	// whole box.
	for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}})
		bounds.Grow(object.ToWorld({rect.x + corner.x * rect.width, rect.y + corner.y * rect.height}));
	return bounds;
}

// Touches

void Widget::LookAtComponents() const {
	const std::vector<Component *> &components = Object()->Components();
	if (components.size() == m_componentCount)
		return;
	m_componentCount = components.size();
	m_hasListener = m_hasCollider = false;
	for (Component *component : components) {
		m_hasListener |= dynamic_cast<TouchListener *>(component) != nullptr;
		m_hasCollider |= dynamic_cast<Collider *>(component) != nullptr;
	}
}

bool Widget::ReceivesTouches() const {
	LookAtComponents();
	return m_takesTouches || m_hasListener;
}

bool Widget::Covers(Vec2 world, float slack) const {
	LookAtComponents();
	if (m_hasCollider) {
		bool isEnabled = false;
		for (Component *component : Object()->Components()) {
			auto *collider = dynamic_cast<Collider *>(component);
			if (!collider)
				continue;
			isEnabled |= collider->Enabled();
			if (collider->Enabled() && collider->Contains(world))
				return true;
		}
		// One enabled collider is enough to replace the rectangle, and slack then has no effect.
		// With all of them disabled the rectangle counts again.
		if (isEnabled)
			return false;
	}
	Rect rect = LocalRect();
	Vec3 place = Object()->ToLocal(Vec3(world));
	return place.x >= rect.x - slack && place.x <= rect.x + rect.width + slack && place.y >= rect.y - slack &&
		   place.y <= rect.y + rect.height + slack;
}

// Look

void Widget::SetDepth(int depth) {
	if (depth == m_depth)
		return;
	m_depth = depth;
	if (m_panel)
		PanelOrder::TreeChanged(*m_panel);
}

void Widget::SetColor(Color color) {
	if (color == m_color)
		return;
	if (color.a != m_color.a) {
		PanelOrder::AlphaChanged();
		// What lies below looks different too.
		if (m_panel && Object()->ChildCount() > 0)
			PanelOrder::LookChanged(*m_panel);
	}
	m_color = color;
	MarkChanged();
}

float Widget::FinalAlpha() const {
	PanelOrder::Update();
	// Worked out once for each alpha version. The recursion climbs from widget to widget, and the
	// topmost takes the panel's alpha: 0.5 below 0.5 in a panel of 1 gives 0.25.
	if (m_alphaVersion != PanelOrder::AlphaVersion()) {
		m_alphaVersion = PanelOrder::AlphaVersion();
		m_finalAlpha = m_color.a * (m_above ? m_above->FinalAlpha() : m_panel ? m_panel->FinalAlpha() : 1);
	}
	return m_finalAlpha;
}

std::optional<int> Widget::RenderQueue() {
	if (!m_panel)
		return std::nullopt;
	// Just the first call marks the widget as changed; the flag is never taken back here.
	if (!m_drawnAlone) {
		m_drawnAlone = true;
		MarkChanged();
	}
	PanelOrder::Update();
	return m_queue;
}

void Widget::MarkChanged() {
	if (m_panel)
		PanelOrder::LookChanged(*this);
}

// Tree

Ref<Panel> Widget::Panel_() const {
	return m_panel;
}

void Widget::OnEnable() {
	Object()->AddPlaceListener(*this);
	FindPanel();
}

void Widget::OnDisable() {
	Object()->RemovePlaceListener(*this);
	// The panel must hear of it before the pointer is cleared, or it would keep its old order.
	if (m_panel)
		PanelOrder::TreeChanged(*m_panel);
	m_panel = nullptr;
	m_above = nullptr;
}

void Widget::FindPanel() {
	Panel *panel = PanelOrder::PanelOf(*Object());
	// A widget that moves between panels changes both trees, so the old one is told here and the
	// new one below.
	if (m_panel && m_panel != panel)
		PanelOrder::TreeChanged(*m_panel);
	m_panel = panel;
	// The widget above may belong to the old tree, so it is forgotten until PanelOrder sets it
	// again.
	m_above = nullptr;
	if (m_panel)
		PanelOrder::TreeChanged(*m_panel);
}

void Widget::PlaceChanged() {
	MarkChanged();
}

void Widget::TreeChanged() {
	FindPanel();
}

void Widget::Describe(Description<Widget> &d) {
	d.Field("width", &Widget::Width, &Widget::SetWidth);
	d.Field("height", &Widget::Height, &Widget::SetHeight);
	d.Field("pivot", &Widget::Pivot, &Widget::SetPivot);
	d.Field("depth", &Widget::Depth, &Widget::SetDepth);
	d.Field("color", &Widget::Color_, &Widget::SetColor);
	d.Field("alpha", &Widget::Alpha, &Widget::SetAlpha);
	d.Field("takesTouches", &Widget::m_takesTouches);
}

REGISTER_COMPONENT(Widget)

} // namespace engine
