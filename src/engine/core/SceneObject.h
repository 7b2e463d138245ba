#pragma once

#include "engine/core/Component.h"
#include "engine/core/ComponentType.h"
#include "engine/core/Vector.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Hears that an object may have moved in the world, or that it hangs elsewhere in the tree. Both come in the middle of
// the change: take a note and look later.
class PlaceListener {
public:
	virtual void PlaceChanged() {}
	virtual void TreeChanged() {}

protected:
	~PlaceListener() = default;

private:
	friend class SceneObject;
	PlaceListener *m_next = nullptr;
};

// A named object in the tree of a scene: a place, children in order, and components that give it behaviour.
//
// The place has three dimensions; z is drawing depth, and smaller is nearer.
class SceneObject final : public Referable {
public:
	// An empty object, at the top of the scene or below a parent.
	static Ref<SceneObject> Create(std::string_view name, Ref<SceneObject> parent = nullptr);

	const std::string &Name() const { return m_name; }
	void SetName(std::string_view name) { m_name = name; }

	// The layer tells cameras what to draw: one of Layers.h or the game's own. A new object begins with its parent's.
	int Layer() const { return m_layer; }
	void SetLayer(int layer) { m_layer = layer; }
	void SetLayerBelow(int layer);

	// Tree
	Ref<SceneObject> Parent() const { return m_parent; }
	void SetParent(Ref<SceneObject> parent, bool keepWorldPlace = true);
	Ref<SceneObject> Topmost();
	bool IsBelow(const SceneObject &ancestor) const;
	size_t ChildCount() const { return m_children.size(); }
	Ref<SceneObject> Child(size_t index) const { return m_children.at(index); }
	// The first direct child of that name, or the one at a path such as "Header/Label"; else none.
	Ref<SceneObject> Find(std::string_view path) const;
	size_t SiblingIndex() const;
	void SetSiblingIndex(size_t index);
	// Survives the next scene changes. For topmost objects.
	void KeepOverScenes() { m_kept = true; }

	// Place
	Vec3 LocalPosition() const { return m_localPosition; }
	Quat LocalRotation() const { return m_localRotation; }
	Vec3 LocalScale() const { return m_localScale; }
	void SetLocalPosition(Vec3 position);
	void SetLocalRotation(Quat rotation);
	void SetLocalScale(Vec3 scale);
	Vec3 Position() const;
	Quat Rotation() const;
	// The scale in the world, exact while no parent is both turned and scaled unevenly.
	Vec3 Scale() const;
	void SetPosition(Vec3 position);
	void SetRotation(Quat rotation);
	Vec3 ToWorld(Vec3 local) const;
	Vec3 ToLocal(Vec3 world) const;
	// Counts up whenever the place in the world may have changed.
	uint32_t PlaceVersion() const;
	void AddPlaceListener(PlaceListener &listener);
	void RemovePlaceListener(PlaceListener &listener);

	// Activity
	bool IsActiveSelf() const { return m_activeSelf; }
	bool IsActive() const { return m_active; }
	void SetActive(bool active);

	// Components. T may also be an interface that components implement.
	template <class T>
	Ref<T> Add() {
		return static_cast<T *>(AddComponent(TypeOf<T>()));
	}
	Component *AddComponent(const ComponentType &type);
	template <class T>
	Ref<T> Get() const;
	template <class T>
	Ref<T> GetOrAdd() {
		Ref<T> found = Get<T>();
		return found ? found : Add<T>();
	}
	// Looks on the object, and then below it in scene order.
	template <class T>
	Ref<T> GetBelow(bool withInactive = false) const;
	template <class T>
	std::vector<Ref<T>> GetAll() const;
	template <class T>
	std::vector<Ref<T>> GetAllBelow(bool withInactive = false) const;
	// Looks on the object, and then on its ancestors, nearest first.
	template <class T>
	Ref<T> GetAbove() const;
	const std::vector<Component *> &Components() const { return m_components; }

	// Like those of a component. They end with this object, or when it is deactivated.
	RoutineHandle StartRoutine(Routine routine, std::string_view name = {});
	void StopRoutine(std::string_view name);
	void StopAllRoutines();

	// Visits the object and all below it in scene order until the visitor answers false.
	template <class F>
	bool Visit(F &&visitor, bool withInactive = true) const;

private:
	friend class Component;
	friend struct SceneAccess;
	friend struct StepLists;

	explicit SceneObject(std::string_view name) : m_name(name) {}
	~SceneObject() override;

	struct Place {
		Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;
	};
	const Place &World() const;
	void MarkMoved();
	void TellTreeChanged();

	std::string m_name;
	SceneObject *m_parent = nullptr;
	std::vector<SceneObject *> m_children;
	std::vector<Component *> m_components;

	Vec3 m_localPosition;
	Quat m_localRotation;
	Vec3 m_localScale{1, 1, 1};
	mutable Place m_world;
	mutable bool m_worldKnown = false;
	mutable uint32_t m_placeVersion = 0;
	PlaceListener *m_listeners = nullptr;

	int m_layer = 0;
	bool m_activeSelf = true;
	bool m_active = false;
	bool m_kept = false;
	bool m_ownsRoutines = false;
	// Whether a template still puts the object together, so that no callback runs yet.
	bool m_assembling = false;
};

template <class T>
Ref<T> SceneObject::Get() const {
	for (Component *component : m_components)
		if (T *found = dynamic_cast<T *>(component))
			return found;
	return nullptr;
}

template <class F>
bool SceneObject::Visit(F &&visitor, bool withInactive) const {
	if (!withInactive && !m_active)
		return true;
	if (!visitor(*this))
		return false;
	for (size_t i = 0; i < m_children.size(); i++)
		if (!m_children[i]->Visit(visitor, withInactive))
			return false;
	return true;
}

template <class T>
Ref<T> SceneObject::GetBelow(bool withInactive) const {
	Ref<T> found;
	Visit([&](const SceneObject &object) { return !(found = object.Get<T>()); }, withInactive);
	return found;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAll() const {
	std::vector<Ref<T>> all;
	for (Component *component : m_components)
		if (T *found = dynamic_cast<T *>(component))
			all.push_back(found);
	return all;
}

template <class T>
std::vector<Ref<T>> SceneObject::GetAllBelow(bool withInactive) const {
	std::vector<Ref<T>> all;
	Visit(
		[&](const SceneObject &object) {
			for (Component *component : object.m_components)
				if (T *found = dynamic_cast<T *>(component))
					all.push_back(found);
			return true;
		},
		withInactive);
	return all;
}

template <class T>
Ref<T> SceneObject::GetAbove() const {
	for (const SceneObject *object = this; object; object = object->m_parent)
		if (Ref<T> found = object->Get<T>())
			return found;
	return nullptr;
}

template <class T>
Ref<T> Component::Get() const {
	return m_object->Get<T>();
}

} // namespace engine
