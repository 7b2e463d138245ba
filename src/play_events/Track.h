#pragma once

#include "engine/core/Ref.h"
#include "foundation/ids/CurrencyID.h"

#include <string>
#include <string_view>

class DrawnObject;
class LevelData;
class MatchObjectDefinition;
class PremiumCurrencyPackDefinition;

// Tells the play metrics of a few moments of play, as custom events. Of all that the game reports, only these obey the
// player's data switch.
namespace Track {

inline constexpr const char *k_SpendLocation_BuildSpeedUp = "Build Speed Up";
inline constexpr const char *k_SpendLocation_SleepSpeedUp = "Sleep Speed Up";
inline constexpr const char *k_SpendLocation_UnlockChest = "Unlock Chest";
inline constexpr const char *k_SpendLocation_BringHome = "Take Home";
inline constexpr const char *k_SpendLocation_RefillChalices = "Refill Chalices";

// The data switch is saved with the player's metrics.
bool Enabled();
bool Disabled();
void Enable();
void Disable();
void OptInOutChanged(bool optedOut);

void LevelLoadSuccessful(const std::string &levelID);
void ErrorLoadingLevel(const std::string &levelID);
void LevelWin_FirstTime(engine::Def<LevelData> level);
void Unfog(engine::Def<LevelData> level, const std::string &fogID);
// Sends nothing, but reports an error for a kind that isn't marked for tracking.
void ObjectCreated(const std::string &homeLevelID, engine::Ref<DrawnObject> object, int count);

// The purchase number counts all of the player's purchases.
void PurchaseGems(engine::Def<PremiumCurrencyPackDefinition> pack, int purchaseNumber, int gemsBought);
// Only what was bought for gems is sent.
void PurchasedStoreOrBuildItem(const std::string &item, int amount, CurrencyID currency);
void SpendGems_UnlockChest(int amount);
void SpendGems_RefillChalices(int amount);
void SpendGems_SpeedUpSleep(int amount);
void SpendGems_SpeedUpBuild(int amount);
void SpendGems_TakeHome(int amount);

void PreRatingPopup_Meh();
void PreRatingPopup_LoveIt();
void RatingPopUp_Okay();
void RatingPopUp_RemindMe();
void RatingPopUp_Never();
void UnirateError(const std::string &errorType);

// Gives the chain's name with the visible level, such as "Dragon Egg-3".
std::string GetDrawnObjDisplayName(engine::Def<MatchObjectDefinition> definition);
std::string GetDrawnObjDisplayName(engine::Ref<DrawnObject> object);

// The metrics take no event for the following moments. The calls mark where one would be sent.
inline void TutorialStepComplete(const std::string & /*step*/) {}
inline void LevelWin_Time(engine::Def<LevelData>, int /*minutes*/) {}
inline void LevelWin_Points(engine::Def<LevelData>, int /*points*/) {}
inline void LevelLose(engine::Def<LevelData>, int /*minutes*/) {}
inline void LevelReset(engine::Def<LevelData>, int /*minutes*/) {}
inline void DragonPowerIncreased(const std::string & /*homeLevelID*/, engine::Ref<DrawnObject>, int /*total*/) {}
inline void PurchaseGemsDeferred(engine::Def<PremiumCurrencyPackDefinition>) {}
inline void PurchaseGems_Failed(engine::Def<PremiumCurrencyPackDefinition>) {}
inline void SpendGems(std::string_view /*location*/, int /*amount*/, const std::string & /*item*/) {}
inline void SettingChanged(std::string_view /*settingName*/, bool /*switchedItOn*/) {}
inline void TutorialSettingChanged(bool /*switchedItOn*/) {}
inline void ResetTutorial() {}
inline void TrackCurrencies() {}

} // namespace Track

// The steps of the offer of a duplicate.
namespace HwAnalyticsProgressionDupe {
inline constexpr const char *VISIBLE = "visible";
inline constexpr const char *CLICK = "click";
inline constexpr const char *PURCHASE_SUCCESS = "purchase_success";
inline constexpr const char *EXPIRED = "expired";
inline constexpr const char *PURCHASE_FAIL = "purchase_fail";
} // namespace HwAnalyticsProgressionDupe
