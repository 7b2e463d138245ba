/*
 * Keeps the last steps of a drag and turns their mean into a velocity at the release. Update then
 * moves the object by it, a little less each frame, until it is too slow or leaves the wide
 * bounds.
 */
#include "world/input/Component_DragMomentum.h"

#include "board/grid/Board.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"

using engine::Vec2;
using engine::Vec3;

void Component_DragMomentum::Awake() {
	m_drawnObject = Get<DrawnObject>();
	if (!m_drawnObject) {
		Globals::ReportError(
			"Component_DragMomentum must be added to an object that has a DrawnObject component. Can't "
			"find one on " +
			Name());
		engine::Destroy(this);
	}
}

void Component_DragMomentum::OnDrag(Vec2 dragDelta) {
	// A finger that drags again ends the glide, or both would move the object.
	SetMomentumActive(false);
	m_dragDisplacementHistory.push_back(dragDelta);
	// Steps of 1, 2, 3 and 4 leave 2, 3 and 4, so a release now gives a velocity of 3 a frame.
	if (m_dragDisplacementHistory.size() > size_t(k_dragDisplacementHistorySize))
		m_dragDisplacementHistory.pop_front();
}

void Component_DragMomentum::DragReleased() {
	SetMomentumActive(true);
	m_residualDragTime.Reset();
	Vec2 sum;
	for (Vec2 step : m_dragDisplacementHistory)
		sum += step;
	m_residualVelocity =
		m_dragDisplacementHistory.empty() ? Vec3() : Vec3(sum / float(m_dragDisplacementHistory.size()));
}

void Component_DragMomentum::Update() {
	if (!_momentumActive)
		return;
	// The loss compounds: each frame takes its tenth, and the timer's rest a growing part besides.
	m_residualVelocity *= m_residualDragTime.PercentLeft() * k_residualVelocityDieoff;
	Displace(m_residualVelocity);
	m_residualDragTime.Update(engine::Clock::Delta());
	if (m_residualVelocity.Length() <= k_residualVelocityMagnitudeTolerance)
		SetMomentumActive(false);
}

void Component_DragMomentum::Displace(Vec3 moveBy) {
	Vec2 place = m_drawnObject->Position2D() + moveBy.XY();
	// The step that would leave the bounds isn't taken. With the history cleared, a release that
	// follows has no velocity.
	if (!m_drawnObject->Definition->CanDropFarOutOfBounds && Board::Exists() &&
		!Board::Instance()->InWideBounds_WorldSpace(Vec3(place))) {
		SetMomentumActive(false);
		m_dragDisplacementHistory.clear();
		return;
	}
	m_drawnObject->SetRootPosition(place);
}

void Component_DragMomentum::SetMomentumActive(bool value) {
	// The flag is kept in both cases, since without the optimisation Update goes on being called.
	_momentumActive = value;
	if (BrightmarrowAppConfig::UPDATE_OPTIMISATION_ENABLED())
		SetEnabled(value);
}

// A template has nothing to set in it.
void Component_DragMomentum::Describe(engine::Description<Component_DragMomentum> &d) {}
REGISTER_COMPONENT(Component_DragMomentum)
