#include "social/HwFriendUtils.h"

#include "framework/HwServices.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"

namespace HwFriendUtils {

std::shared_ptr<const HwUserModel> GetMyProfile() {
	ISocialModuleFriendService *friends = HwServices::isReady() ? HwServices::GetFriendService() : nullptr;
	return friends && friends->HasCampProfileBeenSet() ? friends->GetMyUserModel() : nullptr;
}

void UpdateMyProfile(const HwUserModel &profile) {
	HwServices::GetFriendService()->SetUserStats(profile.DragonPower, profile.StarCount, profile.Score,
												 profile.DragonsDiscovered, profile.BestLevelId, nullptr, nullptr);
}

} // namespace HwFriendUtils
