// Moving objects, keeping them on the board, and putting back what animations have changed.

#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Renderer.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

// ---- Setting ----

void DrawnObject::SetRootPosition(Vec2 pos) {
	// Only x and y are taken from the caller; the root keeps its depth.
	Vec2 sound = Globals::InfinityAndNaNCheck(pos);
	m_root->SetPosition({sound.x, sound.y, Z()});
}

void DrawnObject::SetRootPosition(Vec3 pos) {
	SetRootPosition(pos.XY());
}

void DrawnObject::SetRootPosition(float x, float y, float z) {
	m_root->SetPosition(Globals::InfinityAndNaNCheck(Vec3(x, y, z)));
}

// Places the root so that the animated part, not the root, ends up at pos. If that part is offset
// by (1, 0), a wanted (5, 5) puts the root at (4, 5). The z of pos is ignored.
void DrawnObject::SetDrawnPosition(Vec3 pos) {
	Vec2 root = pos.XY() - m_localPositionAnimTarget->LocalPosition().XY();
	m_root->SetPosition({root.x, root.y, Z()});
}

void DrawnObject::SetLocalRootPosition(Vec2 pos) {
	m_root->SetLocalPosition({pos.x, pos.y, m_root->LocalPosition().z});
}

void DrawnObject::SetLocalRootPosition(Vec3 pos) {
	SetLocalRootPosition(pos.XY());
}

void DrawnObject::SetLocalRootPosition(float x, float y, float z) {
	m_root->SetLocalPosition({x, y, z});
}

// This moves the animated part within the root, unlike the setters above, so the object's root
// position stays the same.
void DrawnObject::SetLocalPosition(float x, float y, float z) {
	m_localPositionAnimTarget->SetLocalPosition({x, y, z});
}

// ---- Moving ----

void DrawnObject::MoveRootPosition(Vec2 movementVector) {
	m_root->SetPosition({X() + movementVector.x, Y() + movementVector.y, Z()});
}

// Only the direction of the vector counts; its length is dropped by normalizing. The step is the
// speed times the frame time.
void DrawnObject::MoveRootPositionAtSpeedInDirection(Vec2 movementVector, float speed) {
	MoveRootPosition(movementVector.Normalized() * engine::Clock::Delta() * speed);
}

// The step depends on speed and frame time alone, not on how near the destination is.
void DrawnObject::MoveRootTowardAtSpeed(Vec2 destination, float speed) {
	MoveRootPositionAtSpeedInDirection(destination - Position2D(), speed);
}

// The root goes the same share of the rest in each frame, but never faster than that.
void DrawnObject::MoveRootToward_WithRubberBand(Vec2 destination, float ratioOfDistanceToCoverPerFrame,
												float maxSpeed) {
	float seconds = engine::Clock::Delta();
	// The speed is worked out by dividing by the frame time, so a paused clock has to end here.
	if (seconds <= 0)
		return;
	Vec2 rest = destination - Position2D();
	Vec2 move = rest * ratioOfDistanceToCoverPerFrame;
	// The speed is how much nearer the root gets per second. With 10 to go, a ratio of 0.5 and a
	// frame of 0.1 seconds, the move is 5 and the speed 50. A limit of 20 scales the move by 0.4
	// to 2, which is 20 times 0.1.
	float speed = std::abs(rest.Length() - (rest - move).Length()) / seconds;
	MoveRootPosition(speed > maxSpeed ? move * (maxSpeed / speed) : move);
}

void DrawnObject::MoveOffGridObjInBoundsIfNeeded() {
	const engine::Bounds &bounds = Board::Instance()->m_bounds;
	// Objects that need a cell are left alone here. Others that are out of bounds get a random
	// spot anywhere on the board, not the nearest point inside.
	if (RequiresCellPlacement() || bounds.Contains(Position2D()))
		return;
	float x = Globals::Random(bounds.min.x, bounds.max.x);
	SetRootPosition(Vec2{x, Globals::Random(bounds.min.y, bounds.max.y)});
}

// ---- Back to rest ----

void DrawnObject::RestoreLocalPositionScaleRotation() {
	RestoreLocalScale();
	RestoreLocalRotation();
	if (m_localPositionAnimTarget)
		m_localPositionAnimTarget->SetLocalPosition(m_originalPosition);
	// An offset of the object itself, as opposed to its animated part, is only reported and not
	// put back. Objects that are merely drawn may have one.
	if (_matchState != MatchStateID::DrawOnly && Object()->LocalPosition() != Vec3())
		engine::Log::Warning("Drawn Object's local position is non-zero: " + ToString());
}

void DrawnObject::RestoreLocalRotation() {
	Object()->SetLocalRotation(m_originalRotation);
}

void DrawnObject::RestoreLocalScale() {
	Object()->SetLocalScale(m_restingScale);
}

void DrawnObject::ScaleRestingScale(float scaleAmount) {
	// The new scale shows only after the next RestoreLocalScale. Calls multiply: 2 and then 0.5
	// lead back to the start.
	m_restingScale *= scaleAmount;
}

void DrawnObject::SetLocalScaleToXOnLargestSide(float largestSideTargetSize) {
	Globals::SetLocalScaleToXOnLargestSide(Object(), largestSideTargetSize);
}

// ---- Questions ----

bool DrawnObject::Intersects(Ref<DrawnObject> target) const {
	// An object without a renderer has no bounds to compare, so it intersects nothing.
	if (!Renderer() || !target->Renderer())
		return false;
	engine::Bounds mine = m_renderer->WorldBounds();
	engine::Bounds others = target->m_renderer->WorldBounds();
	// Depth is compared separately, and ranges that just touch count as overlapping.
	return mine.Overlaps(others) && mine.min.z <= others.max.z && mine.max.z >= others.min.z;
}

Ref<DrawnObject> DrawnObject::GetClosest(const DrawnObjects &objs) const {
	Ref<DrawnObject> closest;
	float shortest = 0;
	for (const Ref<DrawnObject> &object : objs) {
		// Squared distances are enough for comparing and save the root.
		float distance = (object->Position2D() - Position2D()).LengthSquared();
		// The first object is taken whatever its distance, as shortest means nothing before that.
		// On a tie the earlier one stays, and an empty list gives null. This object isn't skipped
		// if the list holds it.
		if (!closest || distance < shortest) {
			closest = object;
			shortest = distance;
		}
	}
	return closest;
}
