/*
 * Holds the steps behind the friends' dialogs: handing out gifts, blocking a player, showing
 * errors and sending the player's own figures. ShowBlockOrReportUserPopup opens its dialog with
 * the block action that the caller passes, and GetDefaultBlockAction makes a ready one. When
 * blocking fails, ShowGenericError tells the player, with a text that depends on
 * IsConnectionActive.
 */
#include "social/HwFriendUtils.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/web/Web.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "platform/Deployment.h"
#include "play_events/HwAnalyticsHelper.h"
#include "social/HwUserModel.h"
#include "social/ISocialModuleFriendService.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"

namespace HwFriendUtils {

engine::Ref<DrawnObject> DropGiftsInCamp(const std::vector<std::string> &giftIds) {
	std::vector<std::shared_ptr<SaveData_DrawnObject>> gifts;
	for (const std::string &id : giftIds) {
		if (const auto *kind = MatchObjectDefinition::Definitions.TryGetValue(id))
			gifts.push_back(DrawnObject::Create_SaveData(*kind));
		else
			Globals::ReportError("Tried to collect friend gift but definition does not exist: " + id);
	}
	// With no gift left there is no orb to make or drop, and the caller gets null. An ID without a
	// definition is only reported, so the other gifts still go into the orb.
	engine::Ref<DrawnObject> orb = gifts.empty() ? nullptr : Level::CreateLevelLootOrb(gifts);
	if (orb) {
		orb->SetLabel("Dialogs/Friend_Gift_Orb_Label");
		Level::DropLevelLootOrb(orb);
	}
	return orb;
}

engine::Callback<> GetDefaultBlockAction(std::shared_ptr<HwUserModel> userModel) {
	// The callbacks share ownership of the model, so it lives as long as they do.
	return [userModel] {
		// Set before the service answers, so ShowBlockOrReportUserPopup turns this friend away
		// from then on.
		if (auto asFriend = std::dynamic_pointer_cast<HwUserModel::Friend>(userModel))
			asFriend->IsBlocked = true;
		HwServices::GetFriendService()->BlockPlayer(
			userModel,
			[userModel] {
				HwAnalyticsHelper::SendFriendsEvent("block_friend", userModel->TarnquillId, userModel->Tag);
			},
			ShowGenericError);
	};
}

bool ShowBlockOrReportUserPopup(std::shared_ptr<HwUserModel> userModel, engine::Callback<> onBlockAction) {
	auto asFriend = std::dynamic_pointer_cast<HwUserModel::Friend>(userModel);
	// A model that is no Friend, a built-in or already blocked one, and a switched-off feature all
	// give false without a popup.
	if (!asFriend || asFriend->ProfileType == HwUserModel::Friend::BUILT_IN || asFriend->IsBlocked ||
		!BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED())
		return false;
	PopupManager::Show(std::make_shared<ModalBlockOrReportDefinition>(userModel, onBlockAction),
					   PopupAdditionMode::STACK);
	return true;
}

void ShowGenericError() {
	ShowGenericErrorWithMode(PopupAdditionMode::STACK);
}

void ShowGenericErrorWithMode(PopupAdditionMode mode) {
	using namespace ScriptLocalization;
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   Script::Dialog_Purchase_Fail_Title(),
						   IsConnectionActive() ? Script::Friend_Generic_Error() : Dialogs::Friends_Connection_Error(),
						   Script::Button_Okay()),
					   mode);
}

bool IsConnectionActive() {
	const Deployment &deployment = Deployment::Get();
	// Asks for the host that serves the friends, which is either the game backend or the game
	// server.
	return engine::Web::Reachable(deployment.friends.AreAtGameBackend() ? deployment.game_backend.address
																		: deployment.game_server.Address());
}

bool IsFriendModeRequirementMet() {
	constexpr int DRAGON_POWER_TO_EXCEED = 7;
	// The power must be greater, not equal: 7 is not enough, 8 is.
	return DrawnObject::TotalDragonPower > DRAGON_POWER_TO_EXCEED;
}

std::shared_ptr<const HwUserModel> GetMyProfile() {
	// The friend service is fetched only once the services are ready; before that, or with no
	// profile set, the caller gets null.
	ISocialModuleFriendService *friends = HwServices::isReady() ? HwServices::GetFriendService() : nullptr;
	return friends && friends->HasCampProfileBeenSet() ? friends->GetMyUserModel() : nullptr;
}

// Needs the services to be ready, as the friend service is used without a check.
void UpdateMyProfile(const HwUserModel &profile) {
	HwServices::GetFriendService()->SetUserStats(profile.DragonPower, profile.StarCount, profile.Score,
												 profile.DragonsDiscovered, profile.BestLevelId, nullptr, nullptr);
}

} // namespace HwFriendUtils
