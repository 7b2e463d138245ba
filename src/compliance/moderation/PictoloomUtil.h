#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"

#include <string>

// Routines that call an action once, later.
namespace PictoloomUtil {

// These two wait in the game's time, which may stand still.
inline engine::Routine delayedActionWithRegularWait(float delay, engine::Callback<> action) {
	co_await engine::Seconds{delay};
	action();
}
inline engine::Routine delayedActionWithRegularWait(float delay, engine::Callback<const std::string &> action,
													std::string text) {
	co_await engine::Seconds{delay};
	action(text);
}

inline engine::Routine delayedAction(float delay, engine::Callback<> action) {
	co_await engine::RealSeconds{delay};
	action();
}

} // namespace PictoloomUtil
