#include "level/HwChallengeLevelController.h"

#include "engine/core/Description.h"

void HwChallengeLevelController::Init(float totalTime) {
	totalTimeInSeconds = totalTime;
	if (timeLeftInSeconds < 0)
		timeLeftInSeconds = totalTime;
	levelState = LevelState::Running;
}

void HwChallengeLevelController::SetPaused(bool isPaused) {
	if (levelState != LevelState::Finished && levelState != LevelState::Disabled)
		levelState = isPaused ? LevelState::Paused : LevelState::Running;
}

void HwChallengeLevelController::Deactivate() {
	levelState = LevelState::Disabled;
}

void HwChallengeLevelController::Describe(engine::Description<HwChallengeLevelController> &d) {}
REGISTER_COMPONENT(HwChallengeLevelController)
