#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"

// Answers a caller in the next frame, as remote services do.
inline void CallNextFrame(engine::Callback<> callback) {
	struct Later {
		static engine::Routine Call(engine::Callback<> callback) {
			co_await engine::NextFrame{};
			callback();
		}
	};
	engine::Routines::Start(Later::Call(std::move(callback)), "CallNextFrame");
}
