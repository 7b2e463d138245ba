/*
 * Springs a scroll view until a chosen child stands in the middle of its window. While enabled,
 * the end of a drag leads to CenterOnNearest and on to CenterOn, which trims the way from WayTo
 * and passes it to SpringTo.
 */
#include "engine/widgets/lists/CenterOnChild.h"

#include "engine/core/Description.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/lists/ScrollView.h"

namespace engine {

void CenterOnChild::OnEnable() {
	// Kept so that OnDisable takes the callback off the same view, even if the object has moved
	// since.
	m_view = Object()->GetAbove<ScrollView>();
	if (m_view)
		m_view->DragEnded.Add({this, &CenterOnChild::CenterOnNearest});
}

void CenterOnChild::OnDisable() {
	if (m_view)
		m_view->DragEnded.Remove(Callback<>(this, &CenterOnChild::CenterOnNearest));
}

// The way that would centre the child, in the space in which the scroll view moves.
Vec2 CenterOnChild::WayTo(const ScrollView &view, const SceneObject &child) const {
	Vec3 middle = child.Position();
	if (Ref<Widget> widget = child.Get<Widget>())
		middle = widget->WorldBounds().Center();
	const SceneObject &panel = *view.Object();
	Vec2 way = view.Panel_()->Window().Center() - panel.ToLocal(middle).XY();
	// The way was measured inside the panel, but the view moves in its parent's space: 30 units at
	// scale 2 are 60 there.
	return {way.x * panel.LocalScale().x, way.y * panel.LocalScale().y};
}

void CenterOnChild::CenterOn(Ref<SceneObject> child) {
	Ref<ScrollView> view = Object()->GetAbove<ScrollView>();
	if (!view || !child)
		return;
	Vec2 place = view->Object()->LocalPosition().XY() + view->WithoutGaps(WayTo(*view, *child));
	view->SpringTo(place, {Ref(this), [this, child] { Centered.Fire(child); }});
}

void CenterOnChild::CenterOnNearest() {
	Ref<ScrollView> view = Object()->GetAbove<ScrollView>();
	Ref<SceneObject> nearest;
	float shortest = 0;
	for (size_t i = 0; view && i < Object()->ChildCount(); i++) {
		Ref<SceneObject> child = Object()->Child(i);
		float way = WayTo(*view, *child).Length();
		// On a tie the earlier child wins. With no active child, nearest stays empty and CenterOn
		// does nothing.
		if (child->IsActive() && (!nearest || way < shortest)) {
			nearest = child;
			shortest = way;
		}
	}
	CenterOn(nearest);
}

void CenterOnChild::Describe(Description<CenterOnChild> &d) {
	d.Operation("CenterOnNearest", &CenterOnChild::CenterOnNearest);
}

REGISTER_COMPONENT(CenterOnChild)

} // namespace engine
