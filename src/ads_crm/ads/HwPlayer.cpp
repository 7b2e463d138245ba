/*
 * Keeps two separate counts of watched videos, each with the time at which its window opened.
 * Nothing runs in the background: that a window has ended is noticed only when a reset or an
 * increment is called.
 */
#include "ads_crm/ads/HwPlayer.h"

#include "foundation/Reports.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"

bool HwPlayer::IsTimerExpired(int64_t timestamp, int minutes) {
	try {
		engine::DateTime end = engine::DateTime::FromFileTime(timestamp) + engine::TimeSpan::FromMinutes(minutes);
		return HwDate::UtcNow() >= end;
	} catch (const std::exception &failure) {
		Globals::RecordException(failure);
		// A failed calculation counts as expired, so a reset clears the count.
		return true;
	}
}

void HwPlayer::ResetRvChaliceCount() {
	if (IsTimerExpired(rvChaliceWatchTime, BrightmarrowAppConfig::RV_CHALICE_COOLDOWN()))
		rvChaliceWatchCount = 0;
}

void HwPlayer::ForceResetChaliceCount() {
	rvChaliceWatchCount = 0;
}

// The first video of a window opens it.
void HwPlayer::IncrementRvChaliceCount() {
	ResetRvChaliceCount();
	// The old count is tested, so only the step from 0 to 1 stamps the time, and later videos
	// don't prolong the window.
	if (rvChaliceWatchCount++ == 0)
		rvChaliceWatchTime = HwDate::UtcNow().FileTime();
}

void HwPlayer::ResetRvDragonSleepCount() {
	if (IsTimerExpired(rvDragonSleepWatchTime, BrightmarrowAppConfig::RV_DRAGON_SLEEP_COOLDOWN()))
		rvDragonSleepWatchCount = 0;
}

// The first video of a window opens it.
void HwPlayer::IncrementRvDragonSleepCount() {
	ResetRvDragonSleepCount();
	if (rvDragonSleepWatchCount++ == 0)
		rvDragonSleepWatchTime = HwDate::UtcNow().FileTime();
}
