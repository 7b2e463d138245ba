#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Runs one life of the program in a process of its own, and kills it at its end as the system would: without a word.
// The next life, or a journey of the test itself, is the restart; it finds the data folder and the clock as they were
// left. The answer is what the life has told. A life that fails or crashes ends the test.
//
//	std::string gems = Live([] {
//		Journey journey;
//		engine::Engine::Pause(true);
//		Tell(engine::ToText(Currencies::Premium()));
//	});
//	Journey journey;
//	EXPECT_EQ(engine::ToText(Currencies::Premium()), gems);
std::string Live(const std::function<void()> &life);
// A life on the device of that name. Each device has a data folder of its own, and all share one set of services.
std::string LiveOn(const std::string &device, const std::function<void()> &life);
// Hands a text out of a life, whose variables go with it.
void Tell(std::string_view text);
// Ends a life early, for example from a callback in the middle of a frame.
[[noreturn]] void Kill();

namespace Lives {

bool IsInOne();
// What the wall clock showed when the last life ended, in ticks.
std::optional<int64_t> LastMoment();

} // namespace Lives
