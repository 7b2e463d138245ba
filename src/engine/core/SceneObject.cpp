/*
 * Keeps named objects in a tree and works out their places in the world, their activity and the
 * routines that they and their components own. A new local place or parent goes through MarkMoved,
 * which only marks cached world places as unknown and tells the listeners; World() computes them
 * again when somebody asks. Sibling lists, activity and the life of components are handled through
 * SceneAccess, and routines through Routines.
 */
#include "engine/core/SceneObject.h"

#include "engine/core/SceneAccess.h"

#include <algorithm>

namespace engine {

Ref<SceneObject> SceneObject::Create(std::string_view name, Ref<SceneObject> parent) {
	SceneObject *object = SceneAccess::New(name, parent.Get());
	SceneAccess::Finish(*object);
	return object;
}

SceneObject::~SceneObject() = default;

void SceneObject::SetLayerBelow(int layer) {
	m_layer = layer;
	for (SceneObject *child : m_children)
		child->SetLayerBelow(layer);
}

// Tree

void SceneObject::SetParent(Ref<SceneObject> parent, bool keepWorldPlace) {
	if (parent == m_parent)
		return;
	// Either case would close a ring in the parent chain, and walks up it, as in Topmost, would
	// never end.
	if (parent && (parent == this || parent->IsBelow(*this)))
		throw Exception("an object can't go below itself: " + m_name);

	// Read while the old parent still counts. Position() also leaves the world place known;
	// otherwise MarkMoved below would return at once and tell no listener.
	Vec3 position = Position();
	Quat rotation = Rotation();
	Vec3 scale = Scale();

	// Most are new, and stand at the end.
	auto &siblings = SceneAccess::Siblings(*this);
	// base() points one past the element found from the back, hence the step back. The object must
	// be in the list.
	siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
	m_parent = parent.Get();
	SceneAccess::Siblings(*this).push_back(this);
	MarkMoved();
	if (keepWorldPlace) {
		SetPosition(position);
		SetRotation(rotation);
		// A world scale of 6 under a parent's 2 becomes a local 3. Under 0 nothing could restore
		// it, so the value stays undivided.
		Vec3 outer = m_parent ? m_parent->Scale() : Vec3(1, 1, 1);
		auto divide = [](float a, float b) { return b != 0 ? a / b : a; };
		SetLocalScale({divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)});
	}
	TellTreeChanged();
	SceneAccess::UpdateActive(*this);
}

void SceneObject::TellTreeChanged() {
	for (PlaceListener *listener = m_listeners; listener; listener = listener->m_next)
		listener->TreeChanged();
	for (SceneObject *child : m_children)
		child->TellTreeChanged();
}

Ref<SceneObject> SceneObject::Topmost() {
	SceneObject *top = this;
	while (top->m_parent)
		top = top->m_parent;
	return top;
}

bool SceneObject::IsBelow(const SceneObject &ancestor) const {
	for (const SceneObject *object = m_parent; object; object = object->m_parent)
		if (object == &ancestor)
			return true;
	return false;
}

// Takes one part of the path per call. The first child that matches decides; a later one of the
// same name isn't tried.
Ref<SceneObject> SceneObject::Find(std::string_view path) const {
	size_t slash = path.find('/');
	std::string_view first = path.substr(0, slash);
	for (SceneObject *child : m_children)
		if (child->m_name == first)
			return slash == path.npos ? Ref<SceneObject>(child) : child->Find(path.substr(slash + 1));
	return nullptr;
}

size_t SceneObject::SiblingIndex() const {
	const auto &siblings = SceneAccess::Siblings(const_cast<SceneObject &>(*this));
	return size_t(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

// The index counts without the object itself: in A, B, C, moving A to 2 gives B, C, A. Larger ones
// also mean the end.
void SceneObject::SetSiblingIndex(size_t index) {
	auto &siblings = SceneAccess::Siblings(*this);
	std::erase(siblings, this);
	siblings.insert(siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size())), this);
	TellTreeChanged();
}

// Place

void SceneObject::MarkMoved() {
	// World() makes the parent's place known before the child's, so below an unknown place all are
	// unknown and the walk can stop. Listeners therefore hear of the first move only, until
	// somebody reads the place again.
	if (!m_worldKnown)
		return;
	m_worldKnown = false;
	for (PlaceListener *listener = m_listeners; listener; listener = listener->m_next)
		listener->PlaceChanged();
	for (SceneObject *child : m_children)
		child->MarkMoved();
}

// The link sits in the listener itself, so it can hang on one object at a time, be added only
// once, and must be removed before it dies.
void SceneObject::AddPlaceListener(PlaceListener &listener) {
	listener.m_next = m_listeners;
	m_listeners = &listener;
}

void SceneObject::RemovePlaceListener(PlaceListener &listener) {
	for (PlaceListener **link = &m_listeners; *link; link = &(*link)->m_next) {
		if (*link == &listener) {
			*link = listener.m_next;
			return;
		}
	}
}

void SceneObject::SetLocalPosition(Vec3 position) {
	if (position == m_localPosition)
		return;
	m_localPosition = position;
	MarkMoved();
}

void SceneObject::SetLocalRotation(Quat rotation) {
	if (rotation == m_localRotation)
		return;
	m_localRotation = rotation;
	MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
	if (scale == m_localScale)
		return;
	m_localScale = scale;
	MarkMoved();
}

// The axes carry rotation and scale together. A child at x = 3 below a parent at x = 10 with scale
// 2 gets 2 * 3 + 10 = 16.
const SceneObject::Place &SceneObject::World() const {
	if (m_worldKnown)
		return m_world;

	Place local;
	if (m_localRotation.IsNone()) {
		local.x = {m_localScale.x, 0, 0};
		local.y = {0, m_localScale.y, 0};
		local.z = {0, 0, m_localScale.z};
	} else {
		local.x = m_localRotation * Vec3(m_localScale.x, 0, 0);
		local.y = m_localRotation * Vec3(0, m_localScale.y, 0);
		local.z = m_localRotation * Vec3(0, 0, m_localScale.z);
	}
	local.origin = m_localPosition;

	if (m_parent) {
		const Place &outer = m_parent->World();
		auto turn = [&](Vec3 v) { return outer.x * v.x + outer.y * v.y + outer.z * v.z; };
		m_world = {turn(local.x), turn(local.y), turn(local.z), turn(local.origin) + outer.origin};
	} else {
		m_world = local;
	}
	m_worldKnown = true;
	m_placeVersion++;
	return m_world;
}

uint32_t SceneObject::PlaceVersion() const {
	// Moves are counted when the place is computed, so a pending one must be settled first.
	// Several moves between two reads count as one.
	World();
	return m_placeVersion;
}

Vec3 SceneObject::Position() const {
	return World().origin;
}

Quat SceneObject::Rotation() const {
	return m_parent ? m_parent->Rotation() * m_localRotation : m_localRotation;
}

Vec3 SceneObject::Scale() const {
	return m_parent ? m_parent->Scale().Times(m_localScale) : m_localScale;
}

void SceneObject::SetPosition(Vec3 position) {
	SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(Quat rotation) {
	SetLocalRotation(m_parent ? m_parent->Rotation().Inverse() * rotation : rotation);
}

Vec3 SceneObject::ToWorld(Vec3 local) const {
	const Place &world = World();
	return world.x * local.x + world.y * local.y + world.z * local.z + world.origin;
}

// Solves for the offset along the three world axes by Cramer's rule, which also holds when they
// are skewed. With the parent at x = 10 and scale 2, x = 16 gives an offset of 6, then 6 * 4 / 8 =
// 3.
Vec3 SceneObject::ToLocal(Vec3 point) const {
	const Place &world = World();
	Vec3 offset = point - world.origin;
	Vec3 yz = Cross(world.y, world.z);
	Vec3 zx = Cross(world.z, world.x);
	Vec3 xy = Cross(world.x, world.y);
	float determinant = Dot(world.x, yz);
	// An object squashed flat has no inside to be in.
	if (determinant == 0)
		return {};
	return Vec3(Dot(offset, yz), Dot(offset, zx), Dot(offset, xy)) / determinant;
}

// Activity and components

void SceneObject::SetActive(bool active) {
	if (active == m_activeSelf)
		return;
	m_activeSelf = active;
	SceneAccess::UpdateActive(*this);
}

Component *SceneObject::AddComponent(const ComponentType &type) {
	Component *component = SceneAccess::Add(*this, type);
	// While the object is inactive or being assembled the component is only added, and doesn't run
	// yet.
	if (m_active && !m_assembling)
		SceneAccess::Run(*component);
	return component;
}

RoutineHandle SceneObject::StartRoutine(Routine routine, std::string_view name) {
	// Set before the start, since the routine's first segment runs inside StartFor and may already
	// act on this object.
	m_ownsRoutines = true;
	return Routines::StartFor(*this, std::move(routine), name);
}

void SceneObject::StopRoutine(std::string_view name) {
	Routines::StopNamed(*this, name);
}

void SceneObject::StopAllRoutines() {
	Routines::StopOwnedBy(*this);
}

// Component

Component::~Component() = default;

Ref<SceneObject> Component::Object() const {
	return m_object;
}

const std::string &Component::Name() const {
	static const std::string none = "(no object)";
	return m_object ? m_object->Name() : none;
}

void Component::SetEnabled(bool enabled) {
	if (enabled == m_enabled)
		return;
	m_enabled = enabled;
	// Here the flag alone is kept; there is nothing running to halt, and nothing may run yet.
	if (!m_object || !m_object->m_active || m_object->m_assembling)
		return;
	if (enabled)
		SceneAccess::Run(*this);
	else
		SceneAccess::Halt(*this);
}

RoutineHandle Component::StartRoutine(Routine routine, std::string_view name) {
	m_ownsRoutines = true;
	return Routines::StartFor(*this, std::move(routine), name);
}

void Component::StopRoutine(std::string_view name) {
	Routines::StopNamed(*this, name);
}

void Component::StopAllRoutines() {
	Routines::StopOwnedBy(*this);
}

} // namespace engine
