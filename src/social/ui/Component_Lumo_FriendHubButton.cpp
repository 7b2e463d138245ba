/*
 * Decides whether the camp shows the friend button and keeps its signs current. Awake hides
 * everything, OnLevelReady may bring the object back, and the first Update with a loaded level
 * settles the visibility once. From then on Update polls the ban and the remaining gifts at a
 * fixed interval. A press opens the hub and retires the help arrow for good, since _tipShown is
 * also written to the database.
 */
#include "social/ui/Component_Lumo_FriendHubButton.h"

#include "app/Game.h"
#include "compliance/moderation/IPictoloomService.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "platform/Deployment.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/ui/Component_Lumo_FriendHub.h"
#include "social/ui/FriendScreens.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/tips/BouncingArrow.h"

using FriendScreens::Service;
using HubButton = Component_Lumo_FriendHubButton;

namespace {

// What moderation has said, if that is a ban. It may have run out.
std::optional<UserStateData> Ban() {
	UserStateData state = HwServices::GetPictoloomService()->GetUserState();
	return state.IsBanned() || state.IsBannedPermanently() ? std::optional(state) : std::nullopt;
}

// The device's clock is corrected by the timer service's offset before comparing. With a local
// time of 1000 and an offset of 50, a ban ending at 1040 has run out. A ban without an end time
// never does.
bool HasRunOut(const UserStateData &ban) {
	double now = double(TimeUtils::GetEpochTimestamp()) + HwServices::GetTimerService()->RemoteLocalTimeDelta();
	return ban.expireTimestamp && double(*ban.expireTimestamp) < now;
}

} // namespace

void HubButton::Awake() {
	Object()->SetActive(false);
	FriendHubButton->SetActive(false);
	// Due at once, so the signs are right from the first full Update instead of one interval
	// later.
	_nextUpdateTime = engine::Clock::Now();
	if (!Service())
		return;
	_tipShown = HwServices::GetDB()->GetBool(FriendTipShownKey);
	// The answer fills the inbox, whose length the pips show.
	Service()->GetRequestsList([](const ISocialModuleFriendService::Requests &) {}, nullptr);
}

// Only the outer object comes back here. FriendHubButton stays hidden until DecideVisibility
// approves the level.
void HubButton::OnLevelReady() {
	if (Deployment::Get().friends.AreAtGameBackend() && !BrightmarrowAppConfig::CHILD_MODE_ON())
		Object()->SetActive(true);
}

bool HubButton::DecideVisibility() {
	// The service is tested for null before it is asked anything, so keep this order.
	if (!Game::InHomeCampArea() || !Service() || !Service()->IsSocialModuleEnabled() ||
		!HwFriendUtils::IsFriendModeRequirementMet()) {
		Object()->SetActive(false);
		return false;
	}
	FriendHubButton->SetActive(true);
	if (_tipShown)
		BouncingArrow::Disable(HelpArrowTypeID::Friends);
	else
		BouncingArrow::Enable(HelpArrowTypeID::Friends);
	return true;
}

void HubButton::Update() {
	if (!_didLoadLevel) {
		if (!Game::Instance || !Game::Instance->CurrentLevel)
			return;
		// Set before the decision, so visibility is decided once for this component, whatever the
		// outcome.
		_didLoadLevel = true;
		if (!DecideVisibility())
			return;
	}
	if (engine::Clock::Now() < _nextUpdateTime)
		return;
	// Adding to the due time instead of to the present keeps the beat even: due at 10 and run at
	// 10.3, the next is due at 11. After a gap it catches up frame by frame.
	_nextUpdateTime += UpdateInterval;
	std::optional<UserStateData> ban = Ban();
	// The icon needs a ban that is still running and a player who is not signed in.
	FriendsHubBannedIcon->SetActive(ban && !HasRunOut(*ban) && !Service()->IsAuthenticated());
	FriendNoGiftCooldownPipContainer->SetActive(Service()->GetNumberOfGiftsLeftToSend() < 1);
}

void HubButton::OnFriendButtonClicked() {
	if (Ban())
		return;
	// Only the first press writes to the database.
	if (!std::exchange(_tipShown, true))
		HwServices::GetDB()->SetBool(FriendTipShownKey, true, true);
	BouncingArrow::Disable(HelpArrowTypeID::Friends);
	// A player who is not signed in passes this test and gets the hub's offline half.
	if (Service()->IsAuthenticated() && Service()->GetMyUserModel() && !Service()->HasCampProfileBeenSet())
		return;
	PopupManager::Show(
		ModalDialogDefinition::Create(Component_Lumo_FriendHub::TEMPLATE)->SetPersist(true)->SetExternalTapClose(false),
		PopupAdditionMode::STACK);
}

void HubButton::OnBanIconClicked() {
	if (std::optional<UserStateData> ban = Ban())
		PopupManager::Show(std::make_shared<ModalBanReceivedDefinition>(*ban), PopupAdditionMode::STACK);
}

void HubButton::Describe(engine::Description<HubButton> &d) {
	d.Field("FriendsHubBannedIcon", &HubButton::FriendsHubBannedIcon);
	d.Field("FriendHubButton", &HubButton::FriendHubButton);
	d.Field("FriendNoGiftCooldownPipContainer", &HubButton::FriendNoGiftCooldownPipContainer);
	d.Operation("OnFriendButtonClicked", &HubButton::OnFriendButtonClicked);
	d.Operation("OnBanIconClicked", &HubButton::OnBanIconClicked);
}
REGISTER_COMPONENT(Component_Lumo_FriendHubButton)
