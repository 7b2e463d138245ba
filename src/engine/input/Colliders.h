#pragma once

#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Vector.h"

#include <vector>

namespace engine {

// An area of an object that a finger can hit. A switched-off one, or one of an inactive object, can't be hit.
class Collider : public Component {
public:
	// Whether the point of the world lies in it; the edge counts as inside.
	bool Contains(Vec2 worldPoint) const;
	// The box around the area in the world, flat in z.
	const Bounds &WorldBounds() const;

	// How far the area lies from the object's place, in the object's own measure.
	Vec2 Offset() const { return m_offset; }
	void SetOffset(Vec2 offset);

	static void Describe(Description<Collider> &d);

protected:
	virtual bool Hits(Vec2 worldPoint) const = 0;
	virtual Bounds Measure() const = 0;
	// Call it after every change of the area.
	void Changed() { m_boundsKnown = false; }
	// Whether the area has changed without a call of Changed. Only a few kinds of area can.
	virtual bool HasChanged() const { return false; }
	static bool Encloses(const std::vector<Vec2> &polygon, Vec2 point);
	// As one looks at it, along z. From the offset on; false when the object shows no area.
	bool ToOwn(Vec2 worldPoint, Vec2 &own) const;
	// Does the same for any object, measured from the object's place.
	static bool ToOwnOf(const SceneObject &object, Vec2 worldPoint, Vec2 &own);
	Vec2 ToWorld(Vec2 own) const;

private:
	friend struct ColliderList;
	void OnEnable() override;
	void OnDisable() override;

	Vec2 m_offset;
	mutable Bounds m_worldBounds;
	mutable uint32_t m_placeVersion = 0;
	mutable bool m_boundsKnown = false;
	// The collider's place in the list of those that can be hit, counted from 1.
	uint32_t m_listPlace = 0;
};

// A rectangle that turns and grows with its object.
class BoxCollider : public Collider {
public:
	Vec2 Size() const { return m_size; }
	void SetSize(Vec2 size);

	static void Describe(Description<BoxCollider> &d);

private:
	bool Hits(Vec2 worldPoint) const override;
	Bounds Measure() const override;

	Vec2 m_size{1, 1};
};

// The radius follows the larger of the object's two scales, so that the area stays a circle.
class CircleCollider : public Collider {
public:
	float Radius() const { return m_radius; }
	void SetRadius(float radius);

	static void Describe(Description<CircleCollider> &d);

private:
	bool Hits(Vec2 worldPoint) const override;
	Bounds Measure() const override;
	float WorldRadius() const;

	float m_radius = 0.5f;
};

// An area with any number of corners.
class PolygonCollider : public Collider {
public:
	const std::vector<Vec2> &Points() const { return m_points; }
	void SetPoints(const std::vector<Vec2> &points);

	static void Describe(Description<PolygonCollider> &d);

private:
	bool Hits(Vec2 worldPoint) const override;
	Bounds Measure() const override;
	const std::vector<float> &Coordinates() const;
	void SetCoordinates(const std::vector<float> &coordinates);

	std::vector<Vec2> m_points;
};

// What lies under a point of the world. Nearer comes first: smaller z, then the higher sorting layer and order of the
// object's picture, then what comes later in the scene.
namespace Picking {

Ref<Collider> HitAt(Vec2 worldPoint, int layerMask = ~0);
std::vector<Ref<Collider>> AllHitsAt(Vec2 worldPoint, int layerMask = ~0);

} // namespace Picking

} // namespace engine
