#pragma once

#include "compliance/moderation/ReportReason.h"

#include <cstdint>
#include <vector>

struct UserStateData;

// The reasons for which this game lets a player be reported, their texts, and the time between two reports.
namespace FriendReportManager {

std::vector<ReportReason> REPORT_REASONS();
// In seconds, for each reported player.
inline int64_t GetReportCooldown() {
	return 86400;
}

// The term of one of our reasons. For any other, the first gives the id and the second the reason's text.
std::string GetReasonLocalizationKey(const std::string &id);
std::string GetReasonLocalizationKey(const ReportReason &reason);
// The reason of a ban or warning in the player's language. An id that the game doesn't know is given as it came.
std::string GetReportReason(const UserStateData &userStateData);

} // namespace FriendReportManager
