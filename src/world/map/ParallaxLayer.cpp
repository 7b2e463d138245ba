/*
 * Shifts a layer of scenery each frame by a share of the camera's distance from an origin point,
 * then brings children that have left a box around the camera back in by whole box lengths. Start
 * keeps the layer's resting position and measures the box from the children, and LateUpdate works
 * from both. The shift must come before the wrapping, because the wrapping reads the children's
 * world positions, which the shift has just changed.
 */
#include "world/map/ParallaxLayer.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "foundation/Reports.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::Vec3;

namespace {

// The whole lengths of the box by which a child must move to lie in it again.
float WayBack(float place, float low, float high, bool mayFromLow, bool mayFromHigh) {
	float size = high - low;
	// In a box from -18 to 18 the size is 36. A place of -20 gives trunc(2 / 36) + 1 = 1 length
	// and lands at 16; a place of -60 gives trunc(42 / 36) + 1 = 2 lengths and lands at 12.
	if (place < low && mayFromLow)
		return size * (std::trunc((low - place) / size) + 1);
	if (place > high && mayFromHigh)
		return -size * (std::trunc((place - high) / size) + 1);
	return 0;
}

} // namespace

void ParallaxLayer::Start() {
	// Update_Parallax reads this point in every frame without a test, so a layer that lacks it
	// must not get that far.
	if (!m_cameraOriginPoint) {
		Globals::ReportError("Parallax Layer's Origin Point is not set. (" + Name() + ")");
		SetEnabled(false);
		engine::Destroy(Ref<engine::Component>(this));
		return;
	}
	// Each frame's offset is added to this place and not to the current one, so the shifts don't
	// pile up.
	m_startingLocalPosition = Object()->LocalPosition();
	SetUpBounds();
}

void ParallaxLayer::SetUpBounds() {
	// Without children there is nothing to measure, and Child(0) below needs one.
	if (Object()->ChildCount() == 0)
		m_wrapX = m_wrapY = false;
	if (!m_wrapX && !m_wrapY)
		return;
	Vec3 low = Object()->Child(0)->Position(), high = low;
	for (size_t i = 1; i < Object()->ChildCount(); i++) {
		Vec3 place = Object()->Child(i)->Position();
		low = {std::min(low.x, place.x), std::min(low.y, place.y), 0};
		high = {std::max(high.x, place.x), std::max(high.y, place.y), 0};
	}
	// Children at 0, 12 and 24 give a box from -6 to 30, which is 36 long. A single child still
	// gets a box of 12, so WayBack doesn't divide by zero.
	constexpr float BEYOND = k_wrapBuffer / 2;
	m_bounds = UberBounds(low.x - BEYOND, high.x + BEYOND, low.y - BEYOND, high.y + BEYOND);
}

void ParallaxLayer::LateUpdate() {
	if (!engine::Camera::Main())
		return;
	Update_Parallax();
	Update_Wrapping();
}

void ParallaxLayer::Update_Parallax() {
	Vec3 offset = engine::Camera::Main()->Object()->Position() - m_cameraOriginPoint->Position();
	// With a factor of 0.5 and the camera 10 to the right of the origin, a background moves 5 to
	// the right and a foreground 5 to the left.
	float factor = m_parallaxType == ParallaxTypeID::Foreground ? -m_movementFactor : m_movementFactor;
	Vec3 place = m_startingLocalPosition + Vec3(m_lockX ? 0 : offset.x * factor, m_lockY ? 0 : offset.y * factor, 0);
	if (place != Object()->LocalPosition())
		Object()->SetLocalPosition(place);
}

void ParallaxLayer::Update_Wrapping() {
	if (!m_wrapX && !m_wrapY)
		return;
	Vec3 camera = engine::Camera::Main()->Object()->Position();
	// The box has to follow the camera before the loop, for the OkayToWrap methods read its edges
	// too.
	m_bounds.CenterOn(camera.x, camera.y);
	for (size_t i = 0; i < Object()->ChildCount(); i++) {
		Ref<engine::SceneObject> child = Object()->Child(i);
		Vec3 place = child->Position(), way;
		if (m_wrapX)
			way.x = WayBack(place.x, m_bounds.Left, m_bounds.Right, OkayToWrap_FromLeft(), OkayToWrap_FromRight());
		if (m_wrapY)
			way.y = WayBack(place.y, m_bounds.Bottom, m_bounds.Top, OkayToWrap_FromBottom(), OkayToWrap_FromTop());
		if (way != Vec3())
			child->SetLocalPosition(child->LocalPosition() + way);
	}
}

// The limits themselves belong to the region, and without a limit every x does.
bool ParallaxLayer::IsInRegionX(float x) const {
	return !m_limitWrappingToRegionX || (m_wrapLimitLeft <= x && x <= m_wrapLimitRight);
}

bool ParallaxLayer::IsInRegionY(float y) const {
	return !m_limitWrappingToRegionY || (m_wrapLimitBottom <= y && y <= m_wrapLimitTop);
}

void ParallaxLayer::Describe(engine::Description<ParallaxLayer> &d) {
	d.Field("m_cameraOriginPoint", &ParallaxLayer::m_cameraOriginPoint);
	d.Field("m_parallaxType", &ParallaxLayer::m_parallaxType);
	d.Field("m_movementFactor", &ParallaxLayer::m_movementFactor);
	d.Field("m_lockX", &ParallaxLayer::m_lockX);
	d.Field("m_lockY", &ParallaxLayer::m_lockY);
	d.Field("m_wrapX", &ParallaxLayer::m_wrapX);
	d.Field("m_wrapY", &ParallaxLayer::m_wrapY);
	d.Field("m_limitWrappingToRegionX", &ParallaxLayer::m_limitWrappingToRegionX);
	d.Field("m_wrapLimitLeft", &ParallaxLayer::m_wrapLimitLeft);
	d.Field("m_wrapLimitRight", &ParallaxLayer::m_wrapLimitRight);
	d.Field("m_limitWrappingToRegionY", &ParallaxLayer::m_limitWrappingToRegionY);
	d.Field("m_wrapLimitBottom", &ParallaxLayer::m_wrapLimitBottom);
	d.Field("m_wrapLimitTop", &ParallaxLayer::m_wrapLimitTop);
}
REGISTER_COMPONENT(ParallaxLayer)
