/*
 * Finds which areas of the scene lie under a point. A collider stands in one shared list while it
 * is enabled; picking walks that list, sifts by layer, and asks for the box in the world before
 * the exact shape. The shapes supply Hits and Measure, and the base keeps the measured box until
 * the object's place version moves or the area is reported as changed, so a setter that alters an
 * area has to call Changed.
 */
#include "engine/input/Colliders.h"

#include "engine/graphics/Renderer.h"

#include <algorithm>

namespace engine {

// The colliders that can be hit right now.
struct ColliderList {
	// Plain pointers that own nothing, so a collider has to leave the list before it is destroyed.
	static inline std::vector<Collider *> s_colliders;

	static void Add(Collider &collider) {
		s_colliders.push_back(&collider);
		collider.m_listPlace = uint32_t(s_colliders.size());
	}
	static void Remove(Collider &collider) {
		if (!collider.m_listPlace)
			return;
		Collider *last = s_colliders.back();
		// The last one fills the gap, which saves moving the rest but mixes the order, so picking
		// can't go by it. When the collider is itself the last, its place is written once more,
		// and the 0 has to come after that.
		s_colliders[collider.m_listPlace - 1] = last;
		last->m_listPlace = collider.m_listPlace;
		collider.m_listPlace = 0;
		s_colliders.pop_back();
	}
};

void Collider::OnEnable() {
	ColliderList::Add(*this);
}
void Collider::OnDisable() {
	ColliderList::Remove(*this);
}

void Collider::SetOffset(Vec2 offset) {
	m_offset = offset;
	Changed();
}

const Bounds &Collider::WorldBounds() const {
	uint32_t version = Object()->PlaceVersion();
	if (!m_boundsKnown || version != m_placeVersion || HasChanged()) {
		m_worldBounds = Measure();
		m_placeVersion = version;
		m_boundsKnown = true;
	}
	return m_worldBounds;
}

bool Collider::Contains(Vec2 worldPoint) const {
	return WorldBounds().Contains(worldPoint) && Hits(worldPoint);
}

Vec2 Collider::ToWorld(Vec2 own) const {
	return Object()->ToWorld(Vec3(own + m_offset)).XY();
}

bool Collider::ToOwn(Vec2 worldPoint, Vec2 &own) const {
	if (!ToOwnOf(*Object(), worldPoint, own))
		return false;
	own = own - m_offset;
	return true;
}

bool Collider::ToOwnOf(const SceneObject &object, Vec2 worldPoint, Vec2 &own) {
	Vec2 origin = object.ToWorld({}).XY();
	Vec2 x = object.ToWorld({1, 0}).XY() - origin;
	Vec2 y = object.ToWorld({0, 1}).XY() - origin;
	Vec2 way = worldPoint - origin;
	// Solves way = own.x * x + own.y * y. The area is 0 when the object is scaled flat or seen
	// edge on, and there is no answer then. With x (2, 0), y (0, 1) and way (4, 1) the area is 2
	// and own is (2, 1).
	float area = x.x * y.y - x.y * y.x;
	if (area == 0)
		return false;
	own = Vec2{way.x * y.y - way.y * y.x, way.y * x.x - way.x * x.y} / area;
	return true;
}

bool Collider::Encloses(const std::vector<Vec2> &polygon, Vec2 point) {
	// A line to the right crosses the outline an odd number of times.
	bool inside = false;
	// The first edge joins the last point to the first. Without points the size minus one wraps
	// round, but the loop doesn't run.
	for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
		Vec2 a = polygon[i], b = polygon[before];
		// Level edges are skipped by the first test, which also keeps the division from 0.
		if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
			inside = !inside;
	}
	return inside;
}

void Collider::Describe(Description<Collider> &d) {
	d.Field("offset", &Collider::Offset, &Collider::SetOffset);
}
REGISTER_COMPONENT(Collider)

namespace {

Bounds BoundsOf(std::initializer_list<Vec2> corners, float z) {
	Bounds bounds;
	for (Vec2 corner : corners)
		bounds.Grow(Vec3(corner, z));
	return bounds;
}

} // namespace

// Box

void BoxCollider::SetSize(Vec2 size) {
	m_size = size;
	Changed();
}

bool BoxCollider::Hits(Vec2 worldPoint) const {
	Vec2 own;
	return ToOwn(worldPoint, own) && std::abs(own.x) * 2 <= m_size.x && std::abs(own.y) * 2 <= m_size.y;
}

Bounds BoxCollider::Measure() const {
	Vec2 half = m_size * 0.5f;
	// All four corners are needed once the object is turned: at 45 degrees two opposite ones of a
	// square lie on one upright line.
	return BoundsOf({ToWorld(half), ToWorld(-half), ToWorld({half.x, -half.y}), ToWorld({-half.x, half.y})},
					Object()->Position().z);
}

void BoxCollider::Describe(Description<BoxCollider> &d) {
	d.Base<Collider>();
	d.Field("size", &BoxCollider::Size, &BoxCollider::SetSize);
}
REGISTER_COMPONENT(BoxCollider)

// Circle

void CircleCollider::SetRadius(float radius) {
	m_radius = radius;
	Changed();
}

float CircleCollider::WorldRadius() const {
	Vec3 scale = Object()->Scale();
	// The sign is dropped, because a mirrored object has a negative scale.
	return m_radius * std::max(std::abs(scale.x), std::abs(scale.y));
}

bool CircleCollider::Hits(Vec2 worldPoint) const {
	return Distance(worldPoint, ToWorld({})) <= WorldRadius();
}

Bounds CircleCollider::Measure() const {
	float size = WorldRadius() * 2;
	return Bounds::Around(Vec3(ToWorld({}), Object()->Position().z), {size, size, 0});
}

void CircleCollider::Describe(Description<CircleCollider> &d) {
	d.Base<Collider>();
	d.Field("radius", &CircleCollider::Radius, &CircleCollider::SetRadius);
}
REGISTER_COMPONENT(CircleCollider)

// Polygon

void PolygonCollider::SetPoints(const std::vector<Vec2> &points) {
	m_points = points;
	Changed();
}

bool PolygonCollider::Hits(Vec2 worldPoint) const {
	Vec2 own;
	return ToOwn(worldPoint, own) && Encloses(m_points, own);
}

Bounds PolygonCollider::Measure() const {
	Bounds bounds;
	for (Vec2 point : m_points)
		bounds.Grow(Vec3(ToWorld(point), Object()->Position().z));
	return bounds;
}

// The points as one list of numbers: x and y in turn.
void PolygonCollider::SetCoordinates(const std::vector<float> &coordinates) {
	std::vector<Vec2> points;
	// An odd number at the end has no partner and is left out.
	for (size_t i = 0; i + 1 < coordinates.size(); i += 2)
		points.push_back({coordinates[i], coordinates[i + 1]});
	SetPoints(points);
}

const std::vector<float> &PolygonCollider::Coordinates() const {
	// One list for all polygons, filled anew by each call, so the result holds until the next one.
	static std::vector<float> coordinates;
	coordinates.clear();
	for (Vec2 point : m_points)
		coordinates.insert(coordinates.end(), {point.x, point.y});
	return coordinates;
}

void PolygonCollider::Describe(Description<PolygonCollider> &d) {
	d.Base<Collider>();
	d.Field("points", &PolygonCollider::Coordinates, &PolygonCollider::SetCoordinates);
}
REGISTER_COMPONENT(PolygonCollider)

// Picking

namespace {

// The place in the tree from the top down, to compare two objects of one scene.
std::vector<size_t> ScenePath(const SceneObject &object) {
	std::vector<size_t> path;
	for (const SceneObject *part = &object; part; part = part->Parent().Get())
		path.push_back(part->SiblingIndex());
	std::reverse(path.begin(), path.end());
	return path;
}

// Layer and order of its picture.
std::pair<int, int> SortingOf(const SceneObject &object) {
	Ref<Renderer> picture = object.GetBelow<Renderer>();
	return picture ? std::pair(picture->SortingLayer(), picture->SortingOrder()) : std::pair(0, 0);
}

// Says whether a comes before b; each test decides where those before it are equal. Paths are
// compared from the top down and a longer one wins over its own beginning, so {0, 2, 1} comes
// before {0, 2}: a child is nearer than its parent. Among colliders of one object the later
// component wins.
bool IsNearer(const Collider *a, const Collider *b) {
	const SceneObject &first = *a->Object();
	const SceneObject &second = *b->Object();
	float firstZ = first.Position().z;
	float secondZ = second.Position().z;
	if (firstZ != secondZ)
		return firstZ < secondZ;
	std::pair<int, int> firstOrder = SortingOf(first);
	std::pair<int, int> secondOrder = SortingOf(second);
	if (firstOrder != secondOrder)
		return firstOrder > secondOrder;
	if (&first != &second)
		return ScenePath(first) > ScenePath(second);
	const auto &components = first.Components();
	return std::find(components.begin(), components.end(), a) > std::find(components.begin(), components.end(), b);
}

template <class F>
void VisitHits(Vec2 worldPoint, int layerMask, F &&visitor) {
	// The layer is held to 0 to 31, the bits of the mask. The list mustn't change while a visitor
	// runs.
	for (Collider *collider : ColliderList::s_colliders)
		if (layerMask >> (collider->Object()->Layer() & 31) & 1 && collider->Contains(worldPoint))
			visitor(collider);
}

} // namespace

namespace Picking {

Ref<Collider> HitAt(Vec2 worldPoint, int layerMask) {
	Collider *nearest = nullptr;
	VisitHits(worldPoint, layerMask, [&](Collider *hit) {
		if (!nearest || IsNearer(hit, nearest))
			nearest = hit;
	});
	return nearest;
}

std::vector<Ref<Collider>> AllHitsAt(Vec2 worldPoint, int layerMask) {
	std::vector<Collider *> hits;
	VisitHits(worldPoint, layerMask, [&](Collider *hit) { hits.push_back(hit); });
	std::sort(hits.begin(), hits.end(), IsNearer);
	return {hits.begin(), hits.end()};
}

} // namespace Picking

} // namespace engine
