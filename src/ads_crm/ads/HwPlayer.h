#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Counts the videos that the player watched for energy and to wake dragons, each in a window that closes by itself.
// Times are file times in UTC.
class HwPlayer {
public:
	void IncrementRvChaliceCount();
	void ResetRvChaliceCount();
	void ForceResetChaliceCount();
	void IncrementRvDragonSleepCount();
	void ResetRvDragonSleepCount();
	static bool IsTimerExpired(int64_t timestamp, int minutes);

	int socialDragonClaimed = 0;
	int invitesSent = 0;
	int64_t inviteResetTime = 0;
	int giftsSent = 0;
	int64_t giftResetTime = 0;
	int64_t findFriendsResetTime = 0;
	std::vector<std::string> cachedFindFriendsIds;
	int rvChaliceWatchCount = 0;
	int64_t rvChaliceWatchTime = 0;
	int rvDragonSleepWatchCount = 0;
	int64_t rvDragonSleepWatchTime = 0;
};
