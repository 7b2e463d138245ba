/*
 * Gives epoch seconds, version comparison, random player names and a frame rate text. The current
 * time comes from HwDate::UtcNow and is measured as a distance from EPOCH. The frame rate needs
 * CreateFPSCounter first: it puts an FPSCounterMB on an object of its own, where Update sums up
 * rates and the Sample routine turns them into text. GetFramesPerSecond reads that text through
 * s_fpsCounter.
 */
#include "framework/HwUtils.h"

#include "engine/bytes/SecureRandom.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/Exception.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/text/Utf.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "foundation/values/HwDate.h"
#include "framework/HwApp.h"
#include "platform/Links.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

const engine::DateTime EPOCH(1970, 1, 1, 0, 0, 0, engine::DateTime::Kind::Utc);

engine::Ref<FPSCounterMB> s_fpsCounter;

// Major, minor, build and revision; what is left out is older than 0.
std::array<int, 4> ParseVersion(std::string_view text) {
	std::vector<std::string_view> parts = engine::Split(text, '.');
	std::array<int, 4> version = {-1, -1, -1, -1};
	for (size_t i = 0; i < parts.size(); i++) {
		int part = engine::ParseInt(parts[i]).value_or(-1);
		// The count is tested before the write, so a fifth part throws on the first pass instead
		// of landing past the array. "1.2" becomes {1, 2, -1, -1}, and a lone "7" throws.
		if (parts.size() < 2 || parts.size() > version.size() || part < 0)
			throw engine::Exception("\"" + std::string(text) + "\" is no version number.");
		version[i] = part;
	}
	return version;
}

} // namespace

int64_t TimeUtils::ToEpochSeconds(engine::DateTime timestamp) {
	int64_t ticks = timestamp.Ticks() - EPOCH.Ticks();
	int64_t seconds = ticks / engine::TimeSpan::TICKS_PER_SECOND;
	// Division cuts toward zero, so moments before 1970 need a step down: half a second before
	// EPOCH divides to 0 with a negative remainder, and gives -1.
	return ticks % engine::TimeSpan::TICKS_PER_SECOND < 0 ? seconds - 1 : seconds;
}

engine::DateTime TimeUtils::FromEpochSeconds(int64_t totalSeconds) {
	return EPOCH + engine::TimeSpan(totalSeconds * engine::TimeSpan::TICKS_PER_SECOND);
}

int64_t TimeUtils::GetEpochTimestamp() {
	return ToEpochSeconds(GetCurrentDate());
}

int64_t TimeUtils::GetTime() {
	return GetEpochTimestamp();
}

engine::DateTime TimeUtils::GetCurrentDate() {
	return HwDate::UtcNow();
}

void HwUtils::CreateFPSCounter() {
	s_fpsCounter = engine::SceneObject::Create("_vesk_fps_counter")->Add<FPSCounterMB>();
}

std::string HwUtils::GetFramesPerSecond() {
	return s_fpsCounter ? s_fpsCounter->FramePerSecond() : "";
}

int HwUtils::CompareAppVersions(std::string_view versionNumberA, std::string_view versionNumberB) {
	std::string own = AppSettings::version();
	auto a = ParseVersion(versionNumberA.empty() ? own : versionNumberA);
	auto b = ParseVersion(versionNumberB.empty() ? own : versionNumberB);
	// Arrays compare part by part as numbers, so "1.10" is newer than "1.9", and "1.2" is older
	// than "1.2.0".
	return a < b ? -1 : a > b;
}

void HwUtils::OpenBrightmarrowStorePage() {
	engine::Log::Info("Opening app store page.");
	Links::Open("market://details?id=" + AppSettings::bundleIdentifier());
}

std::string HwUtils::GenerateRandomPlayerName() {
	int index = Globals::RandomInt(0, k_maxDragonNameIndex);
	std::string name = ScriptLocalization::Get(k_dragonNameBaseLocKey + std::to_string(index));
	std::erase(name, '"');
	// The random tail gives way to a long name: 15 characters leave room for 5 of its 8, and 20
	// for none.
	return std::string(engine::FirstCharacters(name + engine::NewGuid().substr(0, 8), 20));
}

void FPSCounterMB::Awake() {
	Object()->KeepOverScenes();
}

void FPSCounterMB::Start() {
	StartRoutine(Sample());
}

void FPSCounterMB::Update() {
	m_frames++;
	m_accum += engine::Clock::TimeScale() / engine::Clock::Delta();
}

engine::Routine FPSCounterMB::Sample() {
	while (true) {
		// The mean of the rates that Update has summed: frames at 50 and 100 give 75. Both sums
		// restart below, so a sample covers just the frames since the one before.
		m_sFPS = engine::ToText(m_accum / float(m_frames), "F" + std::to_string(std::clamp(nbDecimal, 0, 10)));
		m_accum = 0;
		m_frames = 0;
		// This is a wait in seconds, so a greater frequency samples less often.
		co_await engine::Seconds{frequency};
	}
}

void FPSCounterMB::Describe(engine::Description<FPSCounterMB> &d) {
	d.Field("nbDecimal", &FPSCounterMB::nbDecimal);
	d.Field("frequency", &FPSCounterMB::frequency);
}
REGISTER_COMPONENT(FPSCounterMB)

// A template has nothing to set in it.
void ApplicationPauseNotifier::Describe(engine::Description<ApplicationPauseNotifier> &) {}
REGISTER_COMPONENT(ApplicationPauseNotifier)
