#pragma once

#include <string>

// Builds the custom events of the play metrics and hands them to their port, unless the player has switched them off.
// Game code calls Track, which calls this.
namespace CorvaCustomEventSender {

void Kestrune_LevelWon_FirstTime(const std::string &levelID);
void Kestrune_Home_Unfog(const std::string &fogID);
// Sends nothing for less than one gem.
void Kestrune_SpendGems(const std::string &spendOn, int amount);
void Kestrune_ItemBoughtForGems(const std::string &itemID);
void Kestrune_Rating_PreDialog(const std::string &response);
void Kestrune_RatingDialog(const std::string &response);
void Kestrune_UnirateError(const std::string &error);
// Once the metrics have refused an event as one too many, this most frequent one rests until the app resumes.
void Kestrune_LoadLevel(const std::string &levelID, bool success);
void Kestrune_GemPurchase(int purchaseNumber, int gems);

void Application_UnSuspended();

} // namespace CorvaCustomEventSender
