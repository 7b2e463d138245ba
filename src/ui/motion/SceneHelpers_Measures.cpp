/*
 * Answers questions about the size, place and children of scene objects, and scales an object to a
 * wanted size. The two bounds functions merge the world boxes of everything they find below an
 * object and fall back to fixed boxes, so callers don't receive an empty one.
 */
#include "engine/core/SceneObject.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/input/Colliders.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "ui/GuiManager.h"

#include <algorithm>

using engine::Bounds;
using engine::Ref;
using engine::SceneObject;

namespace Globals {

Bounds GetTotalBounds(Ref<SceneObject> obj) {
	// An inactive object isn't measured; it gets a fixed box around the origin, without a report.
	if (!obj->IsActive())
		return Bounds::Around({}, {1, 1, 1});
	Bounds total;
	// Kept apart from an empty total: renderers whose boxes add up to nothing yield the zero box
	// without a report.
	bool isAnyThere = false;
	for (const Ref<engine::Renderer> &renderer : obj->GetAllBelow<engine::Renderer>()) {
		isAnyThere = true;
		total.Grow(renderer->WorldBounds());
	}
	if (!isAnyThere)
		Globals::ReportError("Trying to get the bounds of something with no sprite or mesh renderers: " + obj->Name());
	return total.IsEmpty() ? Bounds::Around({}, {}) : total;
}

Bounds GetTotalColliderBounds(Ref<SceneObject> obj) {
	if (!obj->IsActive())
		return Bounds::Around({}, {1, 1, 1});
	Bounds total;
	for (const Ref<engine::Collider> &collider : obj->GetAllBelow<engine::Collider>())
		total.Grow(collider->WorldBounds());
	if (!total.IsEmpty())
		return total;
	// Here the total alone decides, so colliders with empty boxes are reported too.
	Globals::ReportError("Trying to get the collider bounds of something with no colliders: " + obj->Name());
	return Bounds::Around({}, {});
}

void SetLocalScaleToXOnLargestSide(Ref<SceneObject> obj, float largestSideTargetSize) {
	Ref<engine::Renderer> renderer = obj->Get<engine::Renderer>();
	engine::Vec3 size = renderer ? renderer->WorldBounds().Size() : engine::Vec3();
	// Covers a missing renderer as well as a flat one, and keeps the division below from dividing
	// by zero.
	if (size.x == 0 || size.y == 0) {
		obj->SetLocalScale({1, 1, 1});
		return;
	}
	// The world size already contains the current scale, so the factor multiplies that scale. An
	// object 4 by 2 with target 6 gets 6 / 4 = 1.5 and becomes 6 by 3; z keeps its scale.
	float factor = largestSideTargetSize / std::max(size.x, size.y);
	obj->SetLocalScale(InfinityAndNaNCheck(obj->LocalScale().Times({factor, factor, 1})));
}

std::vector<Ref<SceneObject>> GetChildren(Ref<SceneObject> parent) {
	std::vector<Ref<SceneObject>> children;
	// The parent is tested before its children are counted, so null gives an empty list.
	for (size_t i = 0; parent && i < parent->ChildCount(); i++)
		children.push_back(parent->Child(i));
	return children;
}

float DistanceBetween(Ref<SceneObject> a, Ref<SceneObject> b) {
	// Depth is left out: objects that differ only in z are 0 apart.
	return engine::Distance(a->Position().XY(), b->Position().XY());
}

engine::Vec3 GetScreenCenter_Screenpace() {
	// Converted before halving, so an odd height of 1081 gives 540.5 and not 540.
	return {float(engine::Screen::Width()) / 2, float(engine::Screen::Height()) / 2, 0};
}

engine::Vec3 GetScreenCenter_WorldSpace() {
	return GuiManager::GetScreenCenterInWorldSpace();
}

} // namespace Globals
