#pragma once

#include <cstdint>

namespace engine {

// All time that the game knows. Nothing else asks the system, so a test can run a day in a second.
namespace Clock {

// Scaled time, which drives play: seconds of this frame, and since the start.
float Delta();
double Now();
// Unscaled time, which goes on while the game's time stands still.
float RealDelta();
double RealNow();

float TimeScale();
void SetTimeScale(float scale);

// Frames since the start; the first one is 1.
uint64_t FrameCount();
int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// The device's clock, in steps of 100 ns since the start of year 1, in UTC. It moves on between frames too.
int64_t UtcTicks();
// What local time is ahead of UTC at that moment, in the same steps.
int64_t LocalOffsetTicks(int64_t utcTicks);

// How far that clock has run ahead of the frames, in the same steps. Only its change means something.
int64_t UtcLead();
// The device's clock shows that moment until it is released.
void HoldUtcTicks(int64_t ticks);
void ReleaseUtcTicks();

// From here on the device's clock starts there and follows the frames (RealNow) instead of the system.
void SetUtcTicks(int64_t ticks);
void SetLocalOffsetMinutes(int minutes);
void UseSystemTime();

// A high-resolution count for measuring code, in seconds; it can't be set.
double Stopwatch();

// Begins a frame that lasts that long. Called by the engine.
void BeginFrame(float realSeconds);
void Reset();

} // namespace Clock

} // namespace engine
