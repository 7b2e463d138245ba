#pragma once

#include "engine/core/Engine.h"
#include "engine/web/Web.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

// Runs the game until something has happened. What it waits for may take real time: a web reply, a file.
template <class F>
void StepUntil(F happened, float seconds = 1 / 60.0f) {
	for (int i = 0; i < 20'000 && !happened(); i++) {
		engine::Web::Poll();
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		engine::Engine::Step(seconds);
	}
	EXPECT_TRUE(happened());
}
