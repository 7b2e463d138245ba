#pragma once

#include <memory>

class HwUserModel;

namespace HwFriendUtils {

// Whether the player has come far enough to have friends.
bool IsFriendModeRequirementMet();
// The player as friends see them. None before their camp has a name, and while there are no friends.
std::shared_ptr<const HwUserModel> GetMyProfile();
// Friends see these figures from now on.
void UpdateMyProfile(const HwUserModel &profile);

} // namespace HwFriendUtils
