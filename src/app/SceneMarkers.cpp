/*
 * Gives the small scene components their behaviour, their editable fields and their registration.
 * One spins its object each frame, one keeps its object across scene changes, and the others only
 * carry data or mark an object.
 */
#include "app/SceneMarkers.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

void LoadingIndicator::Update() {
	// Scaling by the frame time keeps the speed independent of the frame rate: at 200 degrees per
	// second, a frame of 0.05 seconds turns the object by 10 degrees.
	Object()->SetLocalRotation(Object()->LocalRotation() * engine::Quat::AboutZ(speed * engine::Clock::Delta()));
}

void LoadingIndicator::Describe(engine::Description<LoadingIndicator> &d) {
	d.Field("speed", &LoadingIndicator::speed);
}

void Component_SurvivesBetweenScenes::Start() {
	Object()->KeepOverScenes();
}

// A template has nothing to set in it.
void Component_SurvivesBetweenScenes::Describe(engine::Description<Component_SurvivesBetweenScenes> &) {}

void TimescaleOverride::Describe(engine::Description<TimescaleOverride> &d) {
	d.Field("ShouldLogTime", &TimescaleOverride::ShouldLogTime);
}

REGISTER_COMPONENT(LoadingIndicator)
REGISTER_COMPONENT(Component_SurvivesBetweenScenes)
REGISTER_COMPONENT(Component_Lumo_Loading)
REGISTER_COMPONENT(Component_SpellButtonData)
REGISTER_COMPONENT(TimescaleOverride)
