#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/time/DateTime.h"

#include <cstdint>
#include <string>
#include <string_view>

// Turns moments into whole seconds since 1970, in UTC, and back.
namespace TimeUtils {
// The moment is taken as it stands, so hand in UTC.
int64_t ToEpochSeconds(engine::DateTime timestamp);
engine::DateTime FromEpochSeconds(int64_t totalSeconds);
int64_t GetEpochTimestamp();
int64_t GetTime();
engine::DateTime GetCurrentDate();
} // namespace TimeUtils

// Small helpers that belong to no service.
namespace HwUtils {
inline constexpr const char *k_dragonNameBaseLocKey = "DragonName/Name_";
inline constexpr int k_maxDragonNameIndex = 277;

void CreateFPSCounter();
// Gives the counter's last sample, which is empty while nothing counts.
std::string GetFramesPerSecond();
// Gives a number below 0 when version A is older than B, and 0 when they are the same. An empty text stands for this
// app's own version.
int CompareAppVersions(std::string_view versionNumberA, std::string_view versionNumberB);
void OpenBrightmarrowStorePage();
std::string GenerateRandomPlayerName();
void ShowGemsAwardedPopup(int gemAmount, int coinAmount, int stoneAmount, bool is30DayOffer);
} // namespace HwUtils

namespace HwDeviceInfo {
// No window has a notch.
inline bool IsPhoneX() {
	return false;
}
} // namespace HwDeviceInfo

// Counts frames, and takes a sample twice a second.
class FPSCounterMB : public engine::Component {
public:
	const std::string &FramePerSecond() const { return m_sFPS; }

	static void Describe(engine::Description<FPSCounterMB> &d);

	int nbDecimal = 1;
	float frequency = 0.5f;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	engine::Routine Sample();

	float m_accum = 0;
	int m_frames = 0;
	std::string m_sFPS;
};

// Tells others when the app goes to the background (true) and when it is back.
class ApplicationPauseNotifier : public engine::Component {
public:
	engine::Event<bool> OnApplicationPauseStatus;

	static void Describe(engine::Description<ApplicationPauseNotifier> &d);

private:
	void OnApplicationPause(bool paused) override { OnApplicationPauseStatus.Fire(paused); }
};
