#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Ref.h"
#include "ui/dialogs/PopupAdditionMode.h"

#include <memory>
#include <string>
#include <vector>

class DrawnObject;
class HwUserModel;

// What the screens about friends share.
namespace HwFriendUtils {

// Drops one orb that holds a thing of each of these kinds. Gives none when no kind is known.
engine::Ref<DrawnObject> DropGiftsInCamp(const std::vector<std::string> &giftIds);
// The action marks a friend as blocked at once, and then tells the service.
engine::Callback<> GetDefaultBlockAction(std::shared_ptr<HwUserModel> userModel);
// Asks whether to block or to report the user. False, without a dialog, for anybody who can't be blocked.
bool ShowBlockOrReportUserPopup(std::shared_ptr<HwUserModel> userModel, engine::Callback<> onBlockAction);
void ShowGenericError();
void ShowGenericErrorWithMode(PopupAdditionMode mode);
// Whether the server that keeps the player's friends can be reached.
bool IsConnectionActive();
// Whether the player has come far enough to have friends.
bool IsFriendModeRequirementMet();

// The player as friends see them. None before their camp has a name, and while there are no friends.
std::shared_ptr<const HwUserModel> GetMyProfile();
// Friends see these figures from now on.
void UpdateMyProfile(const HwUserModel &profile);

} // namespace HwFriendUtils
