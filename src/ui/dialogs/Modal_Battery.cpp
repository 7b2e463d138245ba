#include "ui/dialogs/Modal_Battery.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Log.h"

#include <string>

void Modal_Battery::SetApplicationFrameRate() {
	int target = IsHighPerformance ? 60 : 30;
	engine::Log::Info("Setting Target FPS to: " + std::to_string(target));
	engine::Clock::SetTargetFrameRate(target);
}

// A template has nothing to set in it.
void Modal_Battery::Describe(engine::Description<Modal_Battery> &d) {}
REGISTER_COMPONENT(Modal_Battery)
