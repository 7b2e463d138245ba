/*
 * Ties a part to the DrawnObject one step above it when it awakes, so that the owner can show and
 * hide the part through ObjContainer.
 */
#include "board/behaviours/Component_ObjectContainer.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"

void Component_ObjectContainer::Awake() {
	m_owner = Object()->Parent() ? Object()->Parent()->Get<DrawnObject>() : nullptr;
	// Each owner has a single slot, so of two containers below it only the last to awake stays
	// reachable.
	if (m_owner)
		m_owner->ObjContainer = this;
	else
		Globals::ReportError(
			"Component_ObjectContainer is trying to find its DrawnObject but it cannot find it. Make sure this is "
			"exactly one step below the DrawnObject in the hierarchy, or update the functionality of how we search for "
			"the DrawnObject.");
}

void Component_ObjectContainer::SetActive(bool active) {
	// With no m_object set, showing and hiding do nothing.
	if (m_object)
		m_object->SetActive(active);
}

void Component_ObjectContainer::Describe(engine::Description<Component_ObjectContainer> &d) {
	d.Field("m_object", &Component_ObjectContainer::m_object);
}
REGISTER_COMPONENT(Component_ObjectContainer)
