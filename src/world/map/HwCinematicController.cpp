/*
 * Answers requests for cinematics without playing them: the five ways to start one and the one to
 * end it just call NotBuilt. Each start returns false and leaves its callback uncalled, so a
 * caller that waits for the callback must go on by itself when it gets false.
 */
#include "world/map/HwCinematicController.h"

#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"

// No cinematic plays yet.
bool HwCinematicController::TryStartCinematic(engine::Def<CinematicsData>, engine::Callback<>) {
	NotBuilt("world map");
	return false;
}

bool HwCinematicController::TryStartCinematic(const std::string &, engine::Callback<>, bool, float, float) {
	NotBuilt("world map");
	return false;
}

bool HwCinematicController::TryStartCinematic(float, float, float, engine::Callback<>, bool, float, float) {
	NotBuilt("world map");
	return false;
}

bool HwCinematicController::TryStartCinematic(engine::Ref<engine::SceneObject>, engine::Callback<>, bool, float,
											  float) {
	NotBuilt("world map");
	return false;
}

bool HwCinematicController::TryStartCinematic(engine::Callback<>) {
	NotBuilt("world map");
	return false;
}

void HwCinematicController::EndCinematic(float) {
	NotBuilt("world map");
}

void HwCinematicController::Describe(engine::Description<HwCinematicController> &) {}

REGISTER_COMPONENT(HwCinematicController)
