// Energy for a video, on the map. The names here call energy a chalice.

#include "ads_crm/ads/HwAds.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/SceneObject.h"
#include "framework/BrightmarrowAppConfig.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace {

// Marks the request for a video, is compared when the result returns, and names the funnel events.
constexpr const char *TAG = "chalice";

} // namespace

void WorldMap_UIEventHandler::OnVideoWatched(const std::string &tag, const std::any &) {
	if (tag != TAG)
		return;
	PopupManager::Show("ModalGotChaliceWithVideo", PopupAdditionMode::REPLACE);
	// Energy and count change before the button is refreshed, since it depends on both, and before
	// the save, so that the save comes after them.
	Currencies::Credit(CurrencyID::Energy, BrightmarrowAppConfig::RV_CHALICE_REWARD(), EnumEconEarnType::REWARDED);
	Game::Instance->player.IncrementRvChaliceCount();
	if (Exists())
		Instance()->UpdateRewardedVideoButton();
	HwSaveLoad::SaveEssentials();
	HwAnalyticsHelper::SendRewardedFunnelEvent(TAG, "success");
}

bool WorldMap_UIEventHandler::IsChaliceUnderThreshold(int amount) {
	// With a cap of 5, an amount of 4 is under it, while 5 or more counts as full.
	return amount < Currencies::CurrencyCaps[CurrencyID::Energy];
}

bool WorldMap_UIEventHandler::IsChaliceFull() {
	return !IsChaliceUnderThreshold(Currencies::Energy());
}

void WorldMap_UIEventHandler::UpdateRewardedVideoButton() {
	if (!BrightmarrowAppConfig::REWARDED_VIDEO_ENABLED() || !rewardedVideoButton)
		return;
	// With a daily limit of 3 and 3 videos watched, 0 are left and the button is hidden.
	int videosLeft = BrightmarrowAppConfig::RV_CHALICE_DAILY_THRESHOLD() - Game::Instance->player.rvChaliceWatchCount;
	bool isShown = HwAds::CanShowRewardedVideo() && !IsChaliceFull() && videosLeft > 0;
	// Reported only on the change from hidden to shown, not on each refresh.
	if (isShown && !rewardedVideoButton->IsActiveSelf())
		HwAnalyticsHelper::SendRewardedFunnelEvent(TAG, "visible");
	rewardedVideoButton->SetActive(isShown);
}

void WorldMap_UIEventHandler::Update() {
	// This only ever hides the button; showing it again takes a call to UpdateRewardedVideoButton.
	if (rewardedVideoButton && rewardedVideoButton->IsActiveSelf() &&
		(IsChaliceFull() || !HwAds::CanShowRewardedVideo()))
		rewardedVideoButton->SetActive(false);
}

void WorldMap_UIEventHandler::WatchRewardedVideoButtonClicked() {
	PopupManager::Show(ModalDialogDefinition::Create("ModalEarnChaliceWithVideo")
						   ->SetCallbacks({this, &WorldMap_UIEventHandler::WatchRewardedVideoConfirmed}, nullptr),
					   PopupAdditionMode::STACK);
}

void WorldMap_UIEventHandler::WatchRewardedVideoConfirmed() {
	HwAnalyticsHelper::SendRewardedFunnelEvent(TAG, "confirm");
	// OnVideoWatched is static, so the callback doesn't depend on this object.
	HwAds::ShowRewardedVideo(TAG, {}, OnVideoWatched);
}
