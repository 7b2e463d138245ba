#include "world/map/HwCinematicController.h"

#include "engine/core/Description.h"

// No cinematic plays yet.
bool HwCinematicController::TryStartCinematic(engine::Def<CinematicsData>, engine::Callback<>) {
	return false;
}

bool HwCinematicController::TryStartCinematic(const std::string &, engine::Callback<>, bool, float, float) {
	return false;
}

bool HwCinematicController::TryStartCinematic(float, float, float, engine::Callback<>, bool, float, float) {
	return false;
}

bool HwCinematicController::TryStartCinematic(engine::Ref<engine::SceneObject>, engine::Callback<>, bool, float,
											  float) {
	return false;
}

bool HwCinematicController::TryStartCinematic(engine::Callback<>) {
	return false;
}

void HwCinematicController::EndCinematic(float) {}

void HwCinematicController::Describe(engine::Description<HwCinematicController> &) {}

REGISTER_COMPONENT(HwCinematicController)
