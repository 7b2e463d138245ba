/*
 * Carries the offer of a video from the button through a question to the waking of a dragon.
 * ShowRewardedVideoButton claims the static activeRewardedVideoButton, and hiding or destroying
 * the bar that holds it gives it free. A click asks about the best sleeper, a yes starts the video
 * with the home as its data, and OnVideoWatched works from that data rather than from a bar. The
 * steps are reported to analytics along the way.
 */
#include "creatures/homes/Component_SleepingBar.h"

#include "ads_crm/ads/HwAds.h"
#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "creatures/homes/Component_Lumo_ModalWakeDragon.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "level/Level.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/PopupManager.h"

using engine::Ref;

namespace {

constexpr const char *VIDEO_TAG = "wake_dragons";

void SendStep(const std::string &step) {
	HwAnalyticsHelper::SendRewardedFunnelEvent("wake_up", step);
}

} // namespace

void Component_SleepingBar::Awake() {
	// A bar that was given the offer before this call keeps its button showing.
	rewardedVideoButton->SetActive(activeRewardedVideoButton == this);
}

void Component_SleepingBar::Update() {
	if (rewardedVideoButton->IsActiveSelf() && !Monster::ActiveMonsters.empty())
		HideRewardedVideoButton();
}

void Component_SleepingBar::OnDestroy() {
	// Only its own claim is given up, so the end of one bar doesn't cancel the offer on another.
	if (activeRewardedVideoButton == this)
		activeRewardedVideoButton = nullptr;
}

void Component_SleepingBar::ShowRewardedVideoButton(Ref<Component_MonsterHome> forHome) {
	// This also turns away the bar that already holds the offer, so "visible" is sent once for
	// each claim.
	if (activeRewardedVideoButton)
		return;
	SendStep("visible");
	rewardedVideoButton->SetActive(true);
	showingForHome = forHome;
	activeRewardedVideoButton = this;
}

void Component_SleepingBar::HideRewardedVideoButton() {
	rewardedVideoButton->SetActive(false);
	showingForHome = nullptr;
	if (activeRewardedVideoButton == this)
		activeRewardedVideoButton = nullptr;
}

void Component_SleepingBar::OnRewardedButtonClicked() {
	Ref<Monster> dragon = showingForHome ? showingForHome->GetBestMonster() : nullptr;
	if (!dragon)
		return;
	auto question = std::make_shared<ModalWakeDragonDefinition>(dragon);
	question->SetCallbacks({this, &Component_SleepingBar::WatchRewardedVideoConfirmed},
						   {this, &Component_SleepingBar::WatchRewardedVideoCancelled});
	PopupManager::Show(question, PopupAdditionMode::STACK);
}

void Component_SleepingBar::WatchRewardedVideoConfirmed() {
	SendStep("confirm");
	HwAds::ShowRewardedVideo(VIDEO_TAG, showingForHome, OnVideoWatched);
}

void Component_SleepingBar::WatchRewardedVideoCancelled() {
	SendStep("cancel");
}

void Component_SleepingBar::OnVideoWatched(const std::string &tag, const std::any &data) {
	if (tag != VIDEO_TAG)
		return;
	SendStep("success");
	// The cast gives null unless the data holds exactly this type of reference, so what is passed
	// to ShowRewardedVideo must keep it.
	const auto *home = std::any_cast<Ref<Component_MonsterHome>>(&data);
	// The best sleeper is looked up again, since the queue may have changed during the video.
	if (Ref<Monster> dragon = home && *home ? (*home)->GetBestMonster() : nullptr) {
		(*home)->ForceWakeUpDragon(dragon);
		// Counted towards the daily threshold only when a dragon was really woken.
		Game::Instance->player.IncrementRvDragonSleepCount();
		Ref<Level> level = Game::Instance->CurrentLevel;
		HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Rewarded, EnumEconSpendType::WAKE_UP, level ? level->ID : "",
											  nullptr, -1, 1, "", "");
	}
	// Another home may have taken the button during the video, and its offer stands.
	if (activeRewardedVideoButton && (!home || activeRewardedVideoButton->showingForHome == *home))
		activeRewardedVideoButton->showingForHome = nullptr;
}

void Component_SleepingBar::Describe(engine::Description<Component_SleepingBar> &d) {
	d.Field("rewardedVideoButton", &Component_SleepingBar::rewardedVideoButton);
	d.Operation("OnRewardedButtonClicked", &Component_SleepingBar::OnRewardedButtonClicked);
}
REGISTER_COMPONENT(Component_SleepingBar)
