/*
 * Keeps the game's time, which moves only by BeginFrame, and tells the date and time of day. All
 * frame values sit in one state without a lock; only the held moment is atomic. UtcTicks takes the
 * held moment first, then a set clock that runs on with the frames, and the system's clock last.
 */
#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <optional>

namespace engine::Clock {

namespace {

// A tick is 100 nanoseconds.
constexpr int64_t TICKS_PER_SECOND = 10'000'000;
constexpr int64_t UNIX_EPOCH_TICKS = 621'355'968'000'000'000;

struct State {
	float delta = 0;
	float realDelta = 0;
	double now = 0;
	double realNow = 0;
	float scale = 1;
	uint64_t frame = 0;
	int targetFrameRate = 60;
	// Where a set clock began: the ticks at RealNow() = 0.
	std::optional<int64_t> utcAtStart;
	std::optional<int> localOffsetMinutes;
} s_state;

// The moment at which the clock is held, or 0. Other threads ask for the time too.
std::atomic<int64_t> s_heldUtc = 0;

// Counts real time, so a set clock runs on at normal speed when the time scale slows or stops the
// game.
int64_t TicksOfFrames() {
	return int64_t(s_state.realNow * double(TICKS_PER_SECOND));
}

} // namespace

float Delta() {
	return s_state.delta;
}
double Now() {
	return s_state.now;
}
float RealDelta() {
	return s_state.realDelta;
}
double RealNow() {
	return s_state.realNow;
}
float TimeScale() {
	return s_state.scale;
}
void SetTimeScale(float scale) {
	s_state.scale = scale < 0 ? 0 : scale;
}
uint64_t FrameCount() {
	return s_state.frame;
}
int TargetFrameRate() {
	return s_state.targetFrameRate;
}
void SetTargetFrameRate(int framesPerSecond) {
	s_state.targetFrameRate = framesPerSecond;
}

int64_t UtcTicks() {
	if (int64_t held = s_heldUtc)
		return held;
	if (s_state.utcAtStart)
		return *s_state.utcAtStart + TicksOfFrames();
	auto sinceUnix = std::chrono::system_clock::now().time_since_epoch();
	// Nanoseconds divided by 100 are ticks; the constant moves their start from 1970 to that of
	// the ticks.
	return UNIX_EPOCH_TICKS + std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnix).count() / 100;
}

int64_t LocalOffsetTicks(int64_t utcTicks) {
	if (s_state.localOffsetMinutes)
		return *s_state.localOffsetMinutes * 60 * TICKS_PER_SECOND;
	time_t unixSeconds = time_t((utcTicks - UNIX_EPOCH_TICKS) / TICKS_PER_SECOND);
	tm local{};
	// The system's offset is the one in force at the given moment, so summer time counts. If it
	// can't be found, the offset is 0.
	return localtime_r(&unixSeconds, &local) ? int64_t(local.tm_gmtoff) * TICKS_PER_SECOND : 0;
}

// Stays the same from frame to frame while a set clock runs, since both sides then grow together.
int64_t UtcLead() {
	return UtcTicks() - TicksOfFrames();
}

// 0 means that nothing is held, so that moment itself can't be held.
void HoldUtcTicks(int64_t ticks) {
	s_heldUtc = ticks;
}
void ReleaseUtcTicks() {
	s_heldUtc = 0;
}

void SetUtcTicks(int64_t ticks) {
	// Takes off the time already run, so that UtcTicks gives these ticks now: 2 seconds in, the
	// start lies 20'000'000 ticks earlier.
	s_state.utcAtStart = ticks - TicksOfFrames();
}
void SetLocalOffsetMinutes(int minutes) {
	s_state.localOffsetMinutes = minutes;
}
void UseSystemTime() {
	s_state.utcAtStart.reset();
	s_state.localOffsetMinutes.reset();
}

// The steady clock never jumps back, but its start means nothing: only differences between two
// calls are of use.
double Stopwatch() {
	return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void BeginFrame(float realSeconds) {
	s_state.frame++;
	s_state.realDelta = realSeconds;
	// The scale counts from this frame on; time that has already been added up keeps its value.
	s_state.delta = realSeconds * s_state.scale;
	s_state.realNow += double(s_state.realDelta);
	s_state.now += double(s_state.delta);
}

void Reset() {
	s_state = State();
}

} // namespace engine::Clock
