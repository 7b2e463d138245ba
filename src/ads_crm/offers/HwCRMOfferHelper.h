#pragma once

#include <string>

// The five moments of play at which the game asks for an offer. Each has an experiment of its own at the assignment
// service, and tells it what kind of player this is.
namespace HwCRMOfferHelper {

inline constexpr const char *EXPERIMENT__DRAGON_POWER = "qd_dragon_power_offer";
inline constexpr const char *EXPERIMENT__CAMP_ENTRY = "qd_camp_entry_offer";
inline constexpr const char *EXPERIMENT__LEVEL_COMPLETE = "qd_level_complete_offer";
inline constexpr const char *EXPERIMENT__LOYALTY = "qd_loyalty_offer";
inline constexpr const char *EXPERIMENT__WELCOME_BACK = "qd_welcome_back_offer";

void RequestDragonPowerOffer();
void RequestCampEntryOffer();
void RequestLevelCompletedOffer(const std::string &completedLevel);
// Both counts are days, and travel as texts.
void RequestLoyaltyOffer(const std::string &currentLoginCount);
void RequestWelcomeBackOffer(const std::string &currentDayCount);

} // namespace HwCRMOfferHelper
