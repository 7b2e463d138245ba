/*
 * Taps the intro away, reads the tips, then waits until less time is left than before the tap.
 */
#include "support/Challenges.h"

#include "level/HwChallengeLevelController.h"
#include "support/Journey.h"
#include "support/players/Merger.h"

#include <stdexcept>

void StartTheClock() {
	engine::Ref<HwChallengeLevelController> clock = HwChallengeLevelController::Instance();
	float before = clock->TimeLeftInSeconds();
	Tap("ModalChallengeIntro/Start");
	Merger::ReadTips();
	// A challenge that has ended already counts too, or this would wait in vain.
	auto runs = [&] {
		return clock->TimeLeftInSeconds() < before ||
			   clock->levelState == HwChallengeLevelController::LevelState::Finished;
	};
	if (!Journey::Wait(runs, 10))
		throw std::runtime_error("The challenge's clock doesn't start.");
}
