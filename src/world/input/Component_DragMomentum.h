#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/values/Timer.h"

#include <deque>

class DrawnObject;

// Lets a board object without a place on the grid glide on after it was dragged.
class Component_DragMomentum : public engine::Component {
public:
	static constexpr float k_residualVelocityDieoff = 0.9f;
	static constexpr int k_dragDisplacementHistorySize = 3;
	static constexpr float k_residualVelocityMagnitudeTolerance = 0.0025f;

	void OnDrag(engine::Vec2 dragDelta);
	void DragReleased();
	bool MomentumActive() const { return _momentumActive; }
	void SetMomentumActive(bool value);
	void Displace(engine::Vec3 moveBy);

	static void Describe(engine::Description<Component_DragMomentum> &d);

private:
	void Awake() override;
	void Update() override;

	Timer m_residualDragTime{2.0f};
	std::deque<engine::Vec2> m_dragDisplacementHistory;
	// How far the object glides in a frame, in units of the world.
	engine::Vec3 m_residualVelocity;
	engine::Ref<DrawnObject> m_drawnObject;
	bool _momentumActive = false;
};
