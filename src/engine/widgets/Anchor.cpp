/*
 * Keeps an object in place relative to a rectangle that belongs to another object or to the
 * screen, and works it out anew in every LateUpdate. UpdateAnchors first finds that rectangle, the
 * hold, and then either moves the object to one side of it or stretches the object's widget
 * between edges. A side wins over edges, and the setters for the two clear each other. Points go
 * from the hold's space through the world into the space of the object's parent, so the two
 * objects may sit anywhere in the scene.
 */
#include "engine/widgets/Anchor.h"

#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UIRoot.h"

namespace engine {

std::optional<EdgeAnchor> FieldType<std::optional<EdgeAnchor>>::Read(std::string_view text, FieldContext &context) {
	if (text == "none")
		return std::nullopt;
	Vec2 numbers = FieldType<Vec2>::Read(text, context);
	return EdgeAnchor{numbers.x, numbers.y};
}

std::string FieldType<std::optional<EdgeAnchor>>::Print(const std::optional<EdgeAnchor> &value) {
	return value ? ToText(value->relative) + ", " + ToText(value->absolute) : "none";
}

void Anchor::OnEnable() {
	UpdateAnchors();
}
void Anchor::LateUpdate() {
	UpdateAnchors();
}

void Anchor::SetTarget(Ref<SceneObject> target) {
	m_target = target;
}

void Anchor::SetSide(Side side, Vec2 offset) {
	m_side = side;
	m_offset = offset;
	m_left = m_right = m_top = m_bottom = std::nullopt;
}

void Anchor::SetEdges(std::optional<EdgeAnchor> left, std::optional<EdgeAnchor> right, std::optional<EdgeAnchor> top,
					  std::optional<EdgeAnchor> bottom) {
	m_side = std::nullopt;
	m_left = left;
	m_right = right;
	m_top = top;
	m_bottom = bottom;
}

// Changes nothing for an anchor without a lower edge. The new offset shows with the next
// UpdateAnchors.
void Anchor::SetBottomOffset(float absolute) {
	if (m_bottom)
		m_bottom->absolute = absolute;
}

void Anchor::SetTopOffset(float absolute) {
	if (m_top)
		m_top->absolute = absolute;
}

Anchor::Hold Anchor::HoldOfScreen() {
	Ref<UIRoot> root = UIRoot::Current();
	if (!root)
		return {};
	Vec2 size = root->ScreenSize();
	// The root's origin is the middle of the screen: a size of 1000 by 600 gives a rectangle from
	// -500, -300.
	return {root->Object().Get(), {-size.x / 2, -size.y / 2, size.x, size.y}};
}

Anchor::Hold Anchor::HoldOf(const SceneObject &target) {
	if (Ref<Widget> widget = target.Get<Widget>())
		return {&target, widget->LocalRect()};
	if (Ref<Panel> panel = target.Get<Panel>())
		return panel->Clips() ? Hold{&target, panel->Window()} : HoldOfScreen();
	// With neither widget nor panel the rectangle is empty, so only the offsets count, from the
	// target's own place.
	return {&target, {}};
}

Anchor::Hold Anchor::FindHold() const {
	// A target that was set but is gone gives no hold, and UpdateAnchors then leaves the object
	// alone. It must not fall through to the parent or the screen, or the object would jump there.
	if (m_target.WasSet())
		return m_target ? HoldOf(*m_target) : Hold();
	if (Ref<SceneObject> parent = Object()->Parent(); parent && !m_toScreen)
		if (Ref<Widget> above = parent->GetAbove<Widget>())
			return HoldOf(*above->Object());
	return HoldOfScreen();
}

void Anchor::UpdateAnchors() {
	Hold hold = FindHold();
	if (!hold.object)
		return;
	if (m_side)
		ClingToSide(hold);
	else
		ClingToEdges(hold);
}

void Anchor::ClingToSide(const Hold &hold) {
	Vec2 fraction = FractionOf(*m_side);
	const Rect &rect = hold.rect;
	// With a hold from x -100 that is 200 wide, the right side (fraction 1) and an offset of -40
	// give x 60.
	Vec3 place = hold.object->ToWorld(
		{rect.x + rect.width * fraction.x + m_offset.x, rect.y + rect.height * fraction.y + m_offset.y});
	SceneObject &object = *Object();
	Vec3 local = object.Parent() ? object.Parent()->ToLocal(place) : place;
	object.SetLocalPosition({local.x, local.y, object.LocalPosition().z});
}

void Anchor::ClingToEdges(const Hold &hold) {
	Widget *widget = Get<Widget>().Get();
	if (!widget)
		return;
	SceneObject &object = *Object();
	const Rect &rect = hold.rect;
	auto toParent = [&](float x, float y) {
		Vec3 world = hold.object->ToWorld({x, y});
		return object.Parent() ? object.Parent()->ToLocal(world) : world;
	};
	// Where the widget is now, as seen from its parent.
	Vec3 place = object.LocalPosition();
	Rect now = widget->LocalRect();
	float left = place.x + now.x, right = left + now.width, bottom = place.y + now.y, top = bottom + now.height;
	// One edge alone moves the widget, two opposite ones stretch it. Say it reaches from 10 to 110
	// and the left edge goes to 30: without a right anchor the right becomes 130, with one it
	// stays until the next block sets it.
	if (m_left) {
		float edge = toParent(rect.x + rect.width * m_left->relative + m_left->absolute, 0).x;
		right = m_right ? right : right + edge - left;
		left = edge;
	}
	if (m_right) {
		float edge = toParent(rect.x + rect.width * m_right->relative + m_right->absolute, 0).x;
		left = m_left ? left : left + edge - right;
		right = edge;
	}
	if (m_bottom) {
		float edge = toParent(0, rect.y + rect.height * m_bottom->relative + m_bottom->absolute).y;
		top = m_top ? top : top + edge - bottom;
		bottom = edge;
	}
	if (m_top) {
		float edge = toParent(0, rect.y + rect.height * m_top->relative + m_top->absolute).y;
		bottom = m_bottom ? bottom : bottom + edge - top;
		top = edge;
	}
	// Edges that have crossed give a size of 0, never a negative one.
	widget->SetRect(left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom));
}

void Anchor::Describe(Description<Anchor> &d) {
	d.Field("target", &Anchor::m_target);
	d.Field("toScreen", &Anchor::m_toScreen);
	d.Field("side", &Anchor::m_side);
	d.Field("offset", &Anchor::m_offset);
	d.Field("left", &Anchor::m_left);
	d.Field("right", &Anchor::m_right);
	d.Field("top", &Anchor::m_top);
	d.Field("bottom", &Anchor::m_bottom);
}

REGISTER_COMPONENT(Anchor)

} // namespace engine
