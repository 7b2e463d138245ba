#include "social/HwFriendUtils.h"

#include "board/object/DrawnObject.h"
#include "framework/HwServices.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"

namespace HwFriendUtils {

bool IsFriendModeRequirementMet() {
	constexpr int DRAGON_POWER_TO_EXCEED = 7;
	return DrawnObject::TotalDragonPower > DRAGON_POWER_TO_EXCEED;
}

std::shared_ptr<const HwUserModel> GetMyProfile() {
	ISocialModuleFriendService *friends = HwServices::isReady() ? HwServices::GetFriendService() : nullptr;
	return friends && friends->HasCampProfileBeenSet() ? friends->GetMyUserModel() : nullptr;
}

void UpdateMyProfile(const HwUserModel &profile) {
	HwServices::GetFriendService()->SetUserStats(profile.DragonPower, profile.StarCount, profile.Score,
												 profile.DragonsDiscovered, profile.BestLevelId, nullptr, nullptr);
}

} // namespace HwFriendUtils
