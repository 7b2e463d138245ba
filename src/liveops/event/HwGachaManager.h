#pragma once

#include "engine/core/Callback.h"
#include "engine/time/DateTime.h"
#include "liveops/event/LiveEventGachaRO.h"

#include <memory>
#include <string>
#include <vector>

// Sells the pulls of the live event's gacha. Each is a chest with event currency and weighted draws in it. The small
// pull is free once in a while, by the server's clock.
namespace HwGachaManager {

enum class GachaLevel { Small, Medium, Large, ExtraLarge };

// None while the event has no gacha.
inline std::shared_ptr<LiveEventGachaRO> gachaDefinition;
// The time between two free pulls.
inline engine::TimeSpan gachaUnlockPeriod;

inline void SetGachaUnlockPeriod(engine::TimeSpan span) {
	gachaUnlockPeriod = span;
}
inline void SetGachaDefinition(std::shared_ptr<LiveEventGachaRO> definition) {
	gachaDefinition = std::move(definition);
}
inline std::shared_ptr<LiveEventGachaRO> GetGachaDefinition() {
	return gachaDefinition;
}
// The pull of that size. None without a gacha, when it lacks the size, or when the size's chest is no known kind.
const LiveEventGachaTierRO *FindTier(GachaLevel level);

// The year 1601 when there was none.
engine::DateTime GetTimeOfLastFreeGacha();
// Notes now as the time of the last free pull, and saves the player.
void ResetGachaTimer();
bool IsGachaFree();
std::string GetGachaCountdownText();

// A free pull comes at once, and any other after a confirmation. The callback gets true after a pull and false when
// there can be none. It isn't called when the player cancels.
void TryPurchaseGacha(GachaLevel level, engine::Callback<bool> onComplete);
// One weighted draw. Without an entry that has a weight, it gives no name and a quantity of 0.
void GetRewardsFromGachaEntries(const std::vector<LiveEventGachaEntryRO> &entries, std::string &rewardId,
								int &quantity);

// What is sold when a pull is asked for without a gacha.
LiveEventGachaRO GenerateDummyGachaDefinition();
std::vector<LiveEventGachaEntryRO> GenerateDummyItems(const std::vector<std::string> &names, int count);

} // namespace HwGachaManager
