/*
 * Keeps a step's flag and the visibility of its marker equal, whether a change comes through
 * SetActive or as list data through SetData.
 */
#include "board/meters/Component_ProgressMeterState.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

void Component_ProgressMeterState::SetActive(bool active) {
	_active = active;
	ActiveMarker->SetActive(active);
}

void Component_ProgressMeterState::Describe(engine::Description<Component_ProgressMeterState> &d) {
	d.Field("ActiveMarker", &Component_ProgressMeterState::ActiveMarker);
}
REGISTER_COMPONENT(Component_ProgressMeterState)
